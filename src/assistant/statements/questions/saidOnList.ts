/*
 * Uses the words that a customer wrote beside the lines of a list to find the invoice a question
 * means. Both exported functions take what readRequest leaves over from the message and look for
 * it in those words: one quotes the lines found, the other puts the invoice number into the
 * question for the books to answer.
 */
import { literally } from '@/assistant/language/phrases';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { type CustomerStatementDraft, openStatement } from '@/assistant/statements/statementDraft';
import { createTurn, type Turn } from '@/assistant/turn/turn';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';

type Line = CustomerStatementDraft['lines'][number];

/**
 * Letters on either side rule out a match, so "POD" is found in "waiting pod" but not in "podium".
 */
const has = (word: string) => new RegExp(`(?<!\\p{L})${literally(word)}(?!\\p{L})`, 'iu');

/** The lines beside which their customer has written these words, but not beside all: "waiting POD", "dispute". */
function linesSaying(words: readonly string[], { lines }: CustomerStatementDraft): readonly Line[] {
  // All words must stand beside the same line. Without words every line would match, hence the
  // length check; words found beside all lines single out none, so a list of one line never
  // matches.
  const found = lines.filter((line) => words.every((word) => has(word).test(line.words ?? '')));
  return words.length > 0 && found.length < lines.length ? found : [];
}

/**
 * The two functions use this in opposite ways: tellSaidOnList refuses a question with any other
 * meaning, withInvoiceSaidOnList needs one.
 */
const ONLY_WHICH: readonly Meaning[] = ['which', 'waiting', 'that', 'invoices'];
const LONGEST = 120;
const lineText = ({ invoiceNumber, words = '' }: Line) =>
  `• ${invoiceNumber}: "${words.replace(/\s+/g, ' ').trim().slice(0, LONGEST)}"`;

/** "Which ones are waiting for POD?", "HC-0367 inasubiri nini?": only their own list tells. */
export function tellSaidOnList(words: string, draft: CustomerStatementDraft): string | null {
  const { says, left, numbers, plates } = readRequest(words);
  const isOfList = says.has('which') && plates.length === 0 && [...says].every((each) => ONLY_WHICH.includes(each));
  const keys = numbers.map(normalizeInvoiceNumberKey);
  const named = draft.lines.filter(({ invoiceNumber }) => keys.includes(normalizeInvoiceNumberKey(invoiceNumber)));
  const isReason = says.has('waiting') && left.length === 0;
  // Once a number is given, only a bare question about waiting is answered, with all lines of
  // those numbers or none.
  const meant = !isOfList ? [] : numbers.length > 0 ? named.filter(() => isReason) : linesSaying(left, draft);
  const texts = meant.filter((line) => line.words).map(lineText);
  return texts.length > 0 ? [`Kwenye orodha ya ${draft.customerLabel}:`, ...texts].join('\n') : null;
}

/** "Hiyo ya POD gari gani na dereva nani?" asks the books about the only invoice beside which their list has that. */
export function withInvoiceSaidOnList(turn: Turn): Turn {
  const { words, session, options } = turn;
  const draft = openStatement(session);
  const { left, numbers, plates, says } = readRequest(words);
  const [line, another] = draft && numbers.length + plates.length === 0 ? linesSaying(left, draft) : [];
  const isPointedAt = says.has('that') && [...says].some((each) => !ONLY_WHICH.includes(each));
  if (!line || another || !isPointedAt) return turn;
  // With HC-0367 as the line, "Hiyo ya POD gari gani" becomes "Hiyo ya HC-0367 gari gani", and
  // then "HC-0367 gari gani".
  const said = left.reduce((rest, word) => rest.replace(has(word), line.invoiceNumber), words);
  return createTurn(
    said.replace(/(?<!\p{L})(?:hiyo|ile|that one|the one)\s+(?:ya|of|with)\s+/iu, ''),
    session,
    options,
  );
}
