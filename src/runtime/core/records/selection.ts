/** One choice of a selection dialog; the dialog gives back these very records. */
export interface SelectionOption {
  value: unknown;
  /** What the operator reads, translated on display. */
  description?: string;
  /** The mark at the start; a single choice without one starts at its first. Of several, also that of the operator. */
  selected?: boolean;
  /** For each character of the description its readings, in letters without tone marks. */
  pinyinName?: readonly (readonly string[])[];
}

export interface SelectionSettings {
  /** Several options may be chosen. */
  multiple?: boolean;
  /** With `multiple`: OK is allowed with nothing marked. */
  optional?: boolean;
  /** Shows the search box. */
  filter?: boolean;
  /** Style properties of the dialog. */
  styles?: Readonly<Record<string, string>>;
}

/** What a selection dialog gives: the option, the list of them for a multiple choice, or nothing for Cancel. */
export type Selected<O, S> = (S extends { multiple: true } ? O[] : O) | null | undefined;
