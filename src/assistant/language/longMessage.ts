import { invoiceBatchCheckQueriesFromText } from '../statements/invoiceBatchCheck';

/** Room for any request, with an invoice or a letter that belongs to it. */
const READ = 4_000;

export interface ReadMessage {
  readonly text: string;
  /** Something was left out that nobody reads. */
  readonly isCut: boolean;
}

/** Up to the end of a line, or else of a word. */
function beginningOf(typed: string): string {
  const most = typed.slice(0, READ);
  const end = [most.lastIndexOf('\n'), most.search(/\s\S*$/)].find((at) => at > READ / 2);
  return most.slice(0, end);
}

/**
 * What is read of a message. What people ask stands at its beginning; of a long table behind it the invoice numbers
 * count, each on a line of its own. So whatever reads a message, it is never long.
 */
export function readMessage(message: string): ReadMessage {
  const typed = message.trim();
  if (typed.length <= READ) return { text: typed, isCut: false };
  const beginning = beginningOf(typed);
  const known = new Set(invoiceBatchCheckQueriesFromText(beginning));
  const numbers = invoiceBatchCheckQueriesFromText(typed).filter((number) => !known.has(number));
  return { text: [beginning, ...numbers].join('\n'), isCut: numbers.length === 0 };
}
