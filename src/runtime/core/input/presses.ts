import { MISSING, TEXT_FIELDS, TYPED, leadsAway } from './cursor-target';
import { LABEL_MS, STUMBLE_MS, UNSEEN_MS, isCharacter, isLabel, saysNothing, type Code } from './scans';

/** A key under a glove goes down twice within this time. */
const BOUNCE_MS = 100;

/** Where a gloved finger comes down when it means the same spot. */
const FINGER_PX = 24;

/** A key or a finger that goes down, and what is noted of it. */
export interface Press {
  /** A finger has no key. The device's own one is called "Back". */
  event: Pick<Event, 'timeStamp'> & Partial<KeyboardEvent & PointerEvent>;
  /** The code that it begins, continues or ends. */
  code?: Code;
  /** What was typed last, unless a key has done something else since. */
  typedBefore?: Code;
  /** Where the cursor stood. */
  cursor?: Element | null;
  /** When the latest screen has come since. */
  screenAt?: number;
  /** When the latest screen has come, be it before this press. */
  shownAt?: number;
  /** When a page that has stayed, be it before this press, has shown other work. */
  changedAt?: number;
  /** When he has last pressed Enter by hand since, and it has confirmed nothing. */
  enteredAt?: number;
  /** Answers the message that has come since; false when that is gone. */
  answerMessage?(at: number): boolean;
}

/** What is asked of a press, and of the latest one before it that did something. */
type Question = (press: Press, latest: Press) => boolean;

export const isOn = (selector: string, target?: EventTarget | null): boolean =>
  target instanceof Element && target.matches(selector);

/** It is a character, or only helps to type one. */
export const types = (event: Press['event']): boolean =>
  saysNothing(event) || (isCharacter(event) && (event.key !== ' ' || isOn(TYPED, event.target)));

/** There is nothing new that it could confirm. */
const isAlone = ({ code, typedBefore }: Press): boolean =>
  !code && (!typedBefore?.field || !!typedBefore.isDead || typedBefore.end !== undefined);

export const isIdleEnter = (press: Press): boolean => press.event.key === 'Enter' && isAlone(press);

const isSameScan: Question = ({ event, code }, latest) =>
  !types(event) && !!code?.isScan && code.text === latest.code?.text;

const isEnterWithin =
  (ms: number) =>
  (press: Press): boolean => {
    const { at = -Infinity, end = at } = press.typedBefore ?? {};
    return isIdleEnter(press) && press.event.timeStamp - end < ms;
  };

/** Many scanners end with two Enters. No finger comes so soon. */
export const isEnterByHand = (press: Press): boolean =>
  isIdleEnter(press) && !isEnterWithin(STUMBLE_MS)(press);

/** The first one after the label, or after its second reading. */
const isForLabel: Question = (
  { event: enter, typedBefore: again },
  { event, code, enteredAt = -Infinity },
) => {
  if (!code || !isLabel(code)) return false;
  const readAt = again?.text === code.text ? Math.max(event.timeStamp, again.at) : event.timeStamp;
  return enteredAt < readAt && enter.timeStamp - readAt < LABEL_MS;
};

/**
 * The first one on the screen that a touch has brought, for which he may have waited. A question he answers as soon as he
 * can have read it.
 */
const isForTouch: Question = ({ event: enter }, { event, screenAt = -Infinity, enteredAt }) =>
  event.key === undefined &&
  enteredAt === undefined &&
  enter.timeStamp - screenAt < LABEL_MS &&
  !isOn('[acts-at-once=answer] *', enter.target);

/** What nobody presses without a look: it books, prints, switches or answers, or passes over an entry that is still missing. */
const WANTS_A_LOOK = `[acts-at-once], [acts-at-once] *, ${MISSING}`;

/**
 * He cannot have read what this Enter would do, or it is one too many: other terminals want one by hand behind each label,
 * and some things of this one want one behind a touch. Whoever is used to that presses it without a look. By the next one
 * he has looked.
 */
export const isUnseen: Question = (press, latest) => {
  const { event } = press;
  const isTooSoon = event.timeStamp - (latest.shownAt ?? -Infinity) < UNSEEN_MS;
  return (
    isIdleEnter(press) &&
    isOn(WANTS_A_LOOK, event.target) &&
    (isTooSoon || isForLabel(press, latest) || isForTouch(press, latest))
  );
};

export const isSamePage = ({ event, changedAt = -Infinity }: Press): boolean => changedAt >= event.timeStamp;

const isSameKey: Question = (press, { event: { key } }) =>
  press.event.key === key && /^(Enter| |Back)$/.test(key ?? '') && isAlone(press);

const isSameSpot: Question = ({ event }, { event: latest }) =>
  !event.key && Math.hypot(event.clientX! - latest.clientX!, event.clientY! - latest.clientY!) < FINGER_PX;

/** A button may take itself away, with its message or its list. */
const hasChangedThings = ({ event: { clientX, clientY, target }, cursor }: Press): boolean =>
  (isOn(TEXT_FIELDS, target) && target !== cursor) ||
  document.elementFromPoint(clientX!, clientY!) !== target;

/** What only repeats the latest press that did something, and for how long nobody means that on the same screen. */
const repeats: [ms: number, is: Question][] = [
  // A label is read twice: the second reading would fill in, or confirm, what comes next.
  [UNSEEN_MS, isSameScan],
  // A form that comes again for the rest looks as if it had not taken the label.
  [LABEL_MS, (press, latest) => isSamePage(latest) && isSameScan(press, latest)],
  // A blank has chosen from the list before this field.
  [UNSEEN_MS, (press, latest) => isSameKey(press, latest) && types(press.event)],
  // A key bounces. Slower it is meant: "Enter, Enter" takes what is offered.
  [BOUNCE_MS, isSameKey],
  // A finger bounces. On the same thing it is meant.
  [UNSEEN_MS, (press, latest) => isSameSpot(press, latest) && hasChangedThings(latest)],
  [0, isSameSpot],
];

/** Why a press does nothing. One reason is enough. */
const reasons: Question[] = [
  // The terminal has been at work since the code began.
  ({ code }) => !!code?.isDead,
  // The code began on a page that has gone; or on a button, which its blanks and its Enter would press.
  ({ event, code, typedBefore }) => !!code && code === typedBefore && code.field !== event.target,
  // It ends a composition: that is between the hand and its keyboard.
  ({ event }) => !!event.isComposing && /Enter$/.test(`${event.key}${event.code}`),
  // It comes right behind a code, be it by the scanner: nobody reads in that time what is offered next.
  isEnterWithin(UNSEEN_MS),
  // It bounces behind one that has confirmed nothing.
  (press, { enteredAt = -Infinity }) => isIdleEnter(press) && press.event.timeStamp - enteredAt < BOUNCE_MS,
  // The row that he means to choose lies elsewhere now.
  ({ event: { key = '', target, timeStamp } }, { changedAt = -Infinity }) =>
    /^(Enter| |)$/.test(key) && isOn('tbody *', target) && timeStamp - changedAt < UNSEEN_MS,
  // It repeats another, before anyone can have seen the screen that this has brought.
  (press, latest) => {
    const since = (press.code?.from ?? press.event.timeStamp) - (latest.screenAt ?? latest.event.timeStamp);
    const isSoon = (ms: number) => since < (latest.screenAt === undefined ? ms : Math.max(ms, UNSEEN_MS));
    return (
      !leadsAway(press.event.target ?? null) && repeats.some(([ms, is]) => isSoon(ms) && is(press, latest))
    );
  },
];

export const doesNothing: Question = (press, latest) => reasons.some(applies => applies(press, latest));
