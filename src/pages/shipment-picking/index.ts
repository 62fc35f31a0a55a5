import { pickingVerificationPages } from './verification/verification-pages';

export const shipmentPickingPages = [...pickingVerificationPages];
