/** Keeps each code in one line, where a browser would break it at its hyphens. */
export const unbroken = (codes: unknown): string => String(codes ?? '').replaceAll('-', '-\u2060');

/** A line may break behind each comma. */
export const listOfCodes = (codes: unknown): string => unbroken(codes).replaceAll(',', ',\u200b');

/** Nobody sees the marks for that, but whoever copies a code has them with it. */
export const withoutMarks = (text: string): string => text.replace(/[\u2060\u200b]/g, '');
