import type { SelectionOption } from '../records/selection';

/** Where a search has got to in an option's readings. */
interface Place {
  character: number;
  reading: number;
  letter: number;
}

interface Match<O> {
  option: O;
  place: Place;
}

type Readings = readonly (readonly string[])[];

const START: Place = { character: 0, reading: 0, letter: -1 };

/** Where a letter stands in a text, from a position on; -1 for nowhere. */
export type IndexOfLetter = (text: string, letter: string, from: number) => number;

const exactly: IndexOfLetter = (text, letter, from) => text.indexOf(letter, from);

/** The next place of a letter: in the same reading, in a later one of the character, in a later character. */
function findLetter(
  readings: Readings,
  letter: string,
  after: Place,
  indexOf: IndexOfLetter,
): Place | undefined {
  let { reading, letter: last } = after;
  for (let character = after.character; character < readings.length; character++) {
    for (; reading < readings[character].length; reading++) {
      const found = indexOf(readings[character][reading], letter, last + 1);
      if (found >= 0) return { character, reading, letter: found };
      last = -1;
    }
    reading = 0;
  }
  return undefined;
}

/**
 * Finds the options in which the typed letters occur in this order, not necessarily side by side. Options
 * with pinyin readings are searched by those. The matches of every typed beginning are kept, so that one
 * more letter looks only at what is left, and one letter less at nothing.
 */
export class SelectionSearch<O extends SelectionOption> {
  private readonly readingsOf: (option: O) => Readings;
  private readonly all: Match<O>[];
  private typed = '';
  /** The matches after each letter of `typed`. */
  private matches: Match<O>[][] = [];

  constructor(
    private readonly options: readonly O[],
    private readonly indexOf = exactly,
  ) {
    this.readingsOf = options[0]?.pinyinName?.length
      ? option => option.pinyinName ?? []
      : option => [[option.description ?? '']];
    this.all = options.map(option => ({ option, place: START }));
  }

  find(text: string): readonly O[] {
    const wanted = text.trim();
    let kept = 0;
    while (kept < wanted.length && wanted[kept] === this.typed[kept]) kept++;
    this.matches.length = kept;
    for (const letter of wanted.slice(kept).split('')) this.matches.push(this.narrow(letter));
    this.typed = wanted;
    return wanted ? this.matches[wanted.length - 1].map(({ option }) => option) : this.options;
  }

  private narrow(letter: string): Match<O>[] {
    return (this.matches.at(-1) ?? this.all).flatMap(({ option, place }) => {
      const next = findLetter(this.readingsOf(option), letter, place, this.indexOf);
      return next ? [{ option, place: next }] : [];
    });
  }
}
