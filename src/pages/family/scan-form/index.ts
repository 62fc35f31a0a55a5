/** What a form is made of that proves the place and the goods scan by scan. */
export type { Fact } from './fact-tiles';
export { firstFailed, type ScanEntry, type ScanForm } from './scan-form';
export { ScanPagelet } from './scan-pagelet';
export { SCAN_SCREEN, ScanScreen } from './scan-screen';
