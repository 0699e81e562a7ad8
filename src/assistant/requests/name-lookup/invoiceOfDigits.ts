/*
 * Puts the full number of an invoice in place of the last digits by which a message about paying
 * names it. Tests on the text come first, and the invoices are read only once a single customer is
 * settled. Whatever stays in doubt gives the words back as they were.
 */
import { invoices } from '@/assistant/answers/records/costs-invoices/invoices';
import { rowsOf } from '@/assistant/answers/records/recordList';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';
import { type KnownName, mentionsIn, textWords } from '@/records/matching/mentions';

/** "Ile ya 381", "invoice 0381", "the 381 one", but no truck, amount or time */
const DIGITS = new RegExp(
  wrapped`
    (?<=(?:^|[^\p{L}\d])(?:[yz]a|[Ii]nvoices?|[Aa]nkara|namba|number|no|for|the|na)\.?\s+)
    0?\d{3}(?![\d\p{L}]|\s*(?:[.,/%:-]\s*\d|[A-Z]{3}\b|(?:k|m|elfu|laki|milioni|tzs|tsh|usd|dola|shilingi|siku|days?)\b))
  `,
  'u',
);
const OF_PAYING = /lip[aiw]|maliz|baki|dai|deni|\b(?:invoices?|ankara|pa(?:y|id)|owe[sd]?|settled?|cleared)\b/i;
const WAS_OF_PAYING: readonly string[] = ['invoices', 'received', 'paid', 'unpaid', 'owed'];

/**
 * "Umoja wamelipa ile ya 381?": of a customer who has an invoice that ends so, that is meant, and no truck whose plate begins so.
 */
export async function withInvoiceOfDigits(
  words: string,
  known: readonly KnownName[],
  before: AskedBefore | undefined,
  token: string,
): Promise<string> {
  const [digits = ''] = DIGITS.exec(words) ?? [];
  // A bare "ile ya 381" passes too, if the question before it was about paying.
  const isOfPaying = OF_PAYING.test(words) || before?.says.some((said) => WAS_OF_PAYING.includes(said));
  if (!digits || !isOfPaying || !token) return words;
  const named = mentionsIn(textWords(words), known, isCommonWord).flatMap(({ meant }) => meant);
  // Names in the message go before those last spoken of, and two of them settle nothing.
  const [customer, another] = named.length > 0 ? named : (before?.names ?? []);
  if (customer?.kind !== 'customer' || another) return words;
  // A failed read counts as no invoices, so the message stays as typed.
  const rows = await rowsOf(invoices, token, { says: [], names: [customer] }).catch(() => []);
  const numbers = rows.flatMap((row) => invoices.of?.number?.(row, []).slice(0, 1) ?? []);
  // "381" and "0381" both seek "-0381": HC-0381 fits and HC-1381 does not.
  const [number, other] = numbers.filter((each) => each.endsWith(`-${digits.padStart(4, '0')}`));
  return number && !other ? words.replace(DIGITS, number) : words;
}
