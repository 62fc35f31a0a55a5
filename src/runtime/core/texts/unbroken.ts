/** Keeps each code in one line, where a browser would break it at its hyphens. */
export const unbroken = (codes: string): string => codes.replaceAll('-', '-\u2060');
