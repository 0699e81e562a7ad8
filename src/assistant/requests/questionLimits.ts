import { formatMoneyWhole } from '@/core/money/moneyText';
import { readCountWord } from '@/core/money/numberWords';
import { phrasePattern } from '../language/phrases';
import { type MentionedAmount, readMentionedAmounts } from '../reading/mentionedAmounts';
import type { AmountLimit } from './assistantAction';

interface Place {
  readonly from: number;
  readonly to: number;
}

const IS_OVER = phrasePattern(
  'kubwa kuliko, zilizozidi, iliyozidi, yaliyozidi, waliozidi, zimezidi, wamezidi, zaidi ya, inayozidi, zinazozidi, yanayozidi, wanaozidi, kuzidi, over, above, more than, greater than, exceeding',
);
const IS_UNDER = phrasePattern(
  'chini ya, pungufu ya, isiyozidi, zisizozidi, yasiyozidi, wasiozidi, below, under, less than, fewer than',
);
const OVER = new RegExp(`\\b${IS_OVER}\\s*$`, 'i');
const UNDER = new RegExp(`\\b${IS_UNDER}\\s*$`, 'i');
/** "More than 3 trips" limits the number of records. */
const COUNT_LIMIT = new RegExp(
  `\\b(?:(${IS_OVER})|${IS_UNDER})\\s+(\\d{1,3}|[a-z]+)\\b(?!\\s*(?:days?|weeks?|months?|%))`,
  'dgi',
);
/** "5 or more trips" is a minimum. */
const AT_LEAST = /\b(\d{1,3}|[a-z]+)\s+(?:au zaidi|or more)\b/gi;
const MOST_COUNTED = 1000;
const LITRES_BEFORE = /\b(?:lita|litres?|liters?)\s*$/i;
const LITRES_BEHIND = /^\s*(?:lita|litres?|liters?)\b/i;

/** Finds a limit such as "over 5000 dollars". It chooses records: the amount isn't money to book. */
export function findAmountLimit(
  words: string,
  amounts: readonly MentionedAmount[],
): (Place & { limit: AmountLimit }) | null {
  for (const { from, to, value, currency } of amounts) {
    const before = words.slice(0, from);
    const [over, under] = [OVER.exec(before), UNDER.exec(before)];
    const start = over?.index ?? under?.index;
    const inBooks = currency === 'USD' || currency === 'TZS' ? currency : undefined;
    const isCount = !currency && value !== null && value < MOST_COUNTED;
    // "Lita zaidi ya laki moja" (over 100,000 litres) isn't an amount of money.
    const isOfLitres = LITRES_BEFORE.test(words.slice(0, start)) || LITRES_BEHIND.test(words.slice(to));
    if (start === undefined || value === null || isCount || isOfLitres || (currency && !inBooks)) continue;
    const name = `${over ? 'zaidi ya' : 'chini ya'} ${formatMoneyWhole(value, inBooks)}`;
    const limit = {
      ...(over ? { over: value } : { under: value }),
      ...(inBooks === 'USD' && { currency: inBooks }),
      name,
    };
    return { from: start, to, limit };
  }
  return null;
}

/** Finds a limit for a number of records, as in "with more than 10 invoices". */
export function findCountLimit(
  words: string,
  isTaken: (place: Place) => boolean,
): (Place & { limit: AmountLimit }) | null {
  for (const found of words.matchAll(COUNT_LIMIT)) {
    const [, over, said = ''] = found;
    const place = { from: found.index, to: found.index + found[0].length };
    const count = readCountWord(said);
    const [numberFrom, numberTo] = found.indices?.[2] ?? [0, 0];
    if (!count || isTaken({ from: numberFrom, to: numberTo })) continue;
    const name = `${over ? 'zaidi ya' : 'chini ya'} ${count}`;
    return { ...place, limit: { ...(over ? { over: count } : { under: count }), isCount: true, name } };
  }
  for (const { 0: text, 1: said = '', index } of words.matchAll(AT_LEAST)) {
    const place = { from: index, to: index + text.length };
    const count = readCountWord(said);
    if (count && !isTaken(place)) return { ...place, limit: { over: count - 1, isCount: true, name: text } };
  }
  return null;
}

/** True for "gharama zilizozidi milioni tatu" (costs over three million), which asks for records and books nothing. */
export function hasAmountLimit(words: string): boolean {
  return findAmountLimit(words, readMentionedAmounts(words)) !== null;
}

/** True if the message describes existing records, such as "unpaid monthly expenses", instead of entering a new one. */
export function mentionsExistingRecords(words: string): boolean {
  const isState = /\b(?:ambazo|ambayo|zisizo\w*|zilizo\w*|ha[iz]+jalipwa|unpaid|that are|which are)\b/i.test(words);
  // A message with an amount or an invoice number reports a payment.
  return isState && !/^\W*(?:lip|rekodi|record|pay|tum|wek|ongez)|\d/i.test(words);
}

const FIRST =
  /^\W*(?:na\s+)?(?:(?:ile|yule|lile)\s+)?(?:[ywzl]a\s+(?:kwanza|juu)|(?:and\s+)?the\s+(?:first|top)(?:\s+one)?)\b/i;
const ORDINALS = [
  ['pili', 'second', '2nd'],
  ['tatu', 'third', '3rd'],
  ['nne', 'fourth', '4th'],
  ['tano', 'fifth', '5th'],
] as const;
const IN_ORDER =
  /\b(?:[wylz]a\s+(pili|tatu|nne|tano)|(?:the\s+)?(second|third|fourth|fifth|2nd|3rd|4th|5th)(?:\s+one)?)\b/gi;

/** Finds "the second one" and the like, with its place in the list. */
export function findListPosition(words: string, isTaken: (place: Place) => boolean): (Place & { nth: number }) | null {
  const [first] = FIRST.exec(words) ?? [];
  if (first && !isTaken({ from: 0, to: first.length })) return { from: 0, to: first.length, nth: 1 };
  for (const { 0: text, 1: swahili, 2: english, index } of words.matchAll(IN_ORDER)) {
    const said = (swahili ?? english ?? '').toLowerCase();
    const place = { from: index, to: index + text.length };
    const nth = ORDINALS.findIndex((names) => names.some((name) => name === said)) + 2;
    if (!isTaken(place)) return { ...place, nth };
  }
  return null;
}

const MOST_FEW = 50;
const FEW = '(\\d{1,2}|[a-z]+)';
const RANKED = phrasePattern(
  'kubwa, ndogo, bora, best, mwisho, zamani, karibuni, juu, wakubwa, wadogo, top, last, first, biggest, largest, highest, smallest, lowest, latest, newest, oldest, recent',
);
const COUNTED = [
  // "Watatu wa kwanza" (the first three) only says how many.
  /\b((?:\d{1,2}|[a-z]+)\s+[zyw]a\s+kwanza)\b/dgi,
  new RegExp(`\\b${RANKED}\\s+(?:zaidi\\s+|kabisa\\s+)?${FEW}\\b(?!\\s*(?:days?|weeks?|months?|[/.-]\\d))`, 'gid'),
  new RegExp(`\\b${FEW}\\s+(?:[zyw]a\\s+|zilizo\\s+)?${RANKED}\\b(?!\\s+\\d)`, 'gid'),
];

/** Reads a number from 2 to 50, in digits or words. Undefined for anything else. */
export function readSmallNumber(word: string): number | undefined {
  const count = readCountWord(word) ?? 0;
  return count > 1 && count <= MOST_FEW ? count : undefined;
}

/** Finds how many records are wanted, as in "last 5 payments". */
export function findRequestedCount(
  words: string,
  isTaken: (place: Place) => boolean,
): (Place & { count: number }) | null {
  for (const form of COUNTED) {
    for (const found of words.matchAll(form)) {
      const [from, to] = found.indices?.[1] ?? [0, 0];
      const count = readSmallNumber(found[1]?.split(/\s/)[0] ?? '');
      if (count && !isTaken({ from, to })) return { from, to, count };
    }
  }
  return null;
}
