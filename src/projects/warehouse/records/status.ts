import type { Status } from './basics';

export const COMPLETED = 900;

/** Some replies write a status as text. */
export const isDone = (status: unknown): boolean => Number(status) === COMPLETED;

export const isOpen = ({ status }: { status: Status }): boolean => !isDone(status);
