/** Words that mean the same as others, which all readers know. */
export type OtherWords = readonly [written: RegExp, meant: string];
