import { invoiceBatchCheckQueriesFromText } from '../statements/invoiceBatchCheck';

/** Longest text that is read, in characters. A request with a pasted invoice or letter fits in. */
const READ = 4_000;

export interface ShortenedMessage {
  readonly text: string;
  /** Whether the end of the message was ignored. False if its invoice numbers are still in `text`. */
  readonly isCut: boolean;
}

/** The beginning of a long text, up to the end of a line or at least of a word. */
function beginningOf(typed: string): string {
  const most = typed.slice(0, READ);
  const end = [most.lastIndexOf('\n'), most.search(/\s\S*$/)].find((at) => at > READ / 2);
  return most.slice(0, end);
}

/** Shortens a long message: keeps its beginning, and from the rest only the invoice numbers, one on each line. */
export function shortenLongMessage(message: string): ShortenedMessage {
  const typed = message.trim();
  if (typed.length <= READ) return { text: typed, isCut: false };
  const beginning = beginningOf(typed);
  const known = new Set(invoiceBatchCheckQueriesFromText(beginning));
  const numbers = invoiceBatchCheckQueriesFromText(typed).filter((number) => !known.has(number));
  return { text: [beginning, ...numbers].join('\n'), isCut: numbers.length === 0 };
}
