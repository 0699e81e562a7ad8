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

const PURPOSE =
  /\bkwa ajili ya\s+(.+?)(?=$|[,;]|\s+(?:kiasi|amount|tarehe|kutoka|kwenda|benk|supplier|leo|jana|tzs|tsh|usd|\d))/i;

/** The same where money has a purpose and nobody is named by it: "500000 kwa ajili ya mafuta". */
export function readPurpose(words: string): ReadNote {
  const { note, rest } = readNote(words);
  const [purpose, named = ''] = PURPOSE.exec(rest) ?? [];
  return purpose ? { note: note ?? tidy(named), rest: tidy(rest.replace(purpose, ' ')) } : { note, rest };
}
