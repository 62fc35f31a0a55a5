/** What a form may show: what its page is given and what it reports. */
export type FieldOf<Body, Result> = keyof (Body & Result) & string;

/** What an entry that is a choice offers. */
export interface EntryOption {
  /** Shown translated. */
  name: string;
  value: unknown;
}

type OptionsOf<Body> = {
  [Key in keyof Body & string]: Body[Key] extends readonly EntryOption[] ? Key : never;
}[keyof Body & string];

/** One field of a form, with the cell it stands in. Its place in the list is its place in the Enter chain. */
export interface Entry<Body, Result> {
  /** The value that the entry shows and changes. Two entries may share one. */
  field: FieldOf<Body, Result>;
  /** Translation key of the caption. */
  label: string;
  /** Columns of the twelve that a row has. */
  span: 3 | 4 | 6;
  /** What is typed; text when absent. */
  kind?: 'number';
  /** Makes the entry a choice: the key of the page's body that holds the options. */
  options?: OptionsOf<Body>;
  required?: true;
  /** Shows its value only, always or for some bodies. */
  locked?: true | ((body: Body) => boolean);
  /** Takes what is typed or scanned, nothing from the clipboard. */
  noPaste?: true;
}

/** A form as data: `EntryForm` draws it. */
export interface FormView<Body = any, Result = any> {
  /** Its name among the forms, such as "LPNForm". */
  name: string;
  entries: readonly Entry<Body, Result>[];
  /** What the form reports, in this order; the fields of the entries when absent. */
  fields?: readonly FieldOf<Body, Result>[];
  /** Where the cursor starts; at the first entry that takes input when absent. */
  focusField?: FieldOf<Body, Result>;
}
