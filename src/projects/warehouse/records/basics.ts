/** Set or not set: the server writes 1 and 0 as well as true and false. */
export type Flag = boolean | number;

/** 900 means completed, and some replies write it as text. */
export type Status = number | string;
