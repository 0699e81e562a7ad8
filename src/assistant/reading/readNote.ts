import { tidy } from '../language/phrases';

const NOTE = /(?:^|[\s,;.])(?:maelezo|notes?|description|kumbuka)\b\s*(?:ni\b\s*)?[:–—-]*\s*([\s\S]*)$/i;

export interface ReadNote {
  /** Null when the reply has none. */
  readonly note: string | null;
  /** What other readers may look at: the words of a note fill no other field. */
  readonly rest: string;
}

/** The note that ends a reply: "kiasi 500000 maelezo mafuta ya safari". */
export function readNote(words: string): ReadNote {
  const found = NOTE.exec(words);
  const note = tidy(found?.[1] ?? '');
  return found && note ? { note, rest: words.slice(0, found.index).trim() } : { note: null, rest: words.trim() };
}
