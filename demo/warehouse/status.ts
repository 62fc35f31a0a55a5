/**
 * Numbers rise with progress; summaries take the least of them.
 */
export const OPEN = 100;
export const COMPLETED = 900;
