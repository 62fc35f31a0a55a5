/** 1 or 0, however the server has written it. */
export type Flag = number;

/** 900 means completed, and some replies write it as text. */
export type Status = number | string;
