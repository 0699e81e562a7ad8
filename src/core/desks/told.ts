/** What became of the last press, where it was made: `tellInLine` of a desk gives it. */
export interface Told {
  readonly text: string;
  readonly isError: boolean;
  /** Neither done nor failed: it asks to be looked at. */
  readonly isWarning?: boolean;
}

export const NOTHING_TOLD: Told = { text: '', isError: false };
