/*
 * Finds, in the words of a request, what narrows a set of records: a money bound or a small count.
 * For a bound, amounts already located in the words are tested by the text just before them; for a
 * count, patterns run over the words and each candidate number is checked for range. Both searches
 * stop at the first hit and return its offsets in the same words, or null.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWord } from '@/core/money/numberWords';
import { oneOf } from '../language/phrases';
import { type NamedAmount, readNamedAmounts } from '../reading/namedAmounts';
import type { AmountLimit } from './assistantAction';

interface Place {
  readonly from: number;
  readonly to: number;
}

/**
 * The closing `$` ties the phrase to the amount: only spaces may stand between them.
 */
const OVER = new RegExp(
  `\\b${oneOf('kubwa kuliko, zilizozidi, iliyozidi, yaliyozidi, waliozidi, zimezidi, wamezidi, zaidi ya, inayozidi, zinazozidi, yanayozidi, wanaozidi, kuzidi, over, above, more than, greater than, exceeding')}\\s*$`,
  'i',
);
const UNDER = new RegExp(
  `\\b${oneOf('chini ya, pungufu ya, isiyozidi, zisizozidi, yasiyozidi, wasiozidi, below, under, less than')}\\s*$`,
  'i',
);

/** "Zaidi ya dola 5000": which records are meant, and no money to be moved. */
export function amountLimitIn(words: string, amounts: readonly NamedAmount[]): (Place & { limit: AmountLimit }) | null {
  // `from` must index into `words` itself, since the text before it is cut there.
  for (const { from, to, value, currency } of amounts) {
    const before = words.slice(0, from);
    const [over, under] = [OVER.exec(before), UNDER.exec(before)];
    // The span opens at the phrase, not the number, so "over 5000" is covered from "over". Index 0
    // is a valid start, hence `??` and the test against undefined.
    const start = over?.index ?? under?.index;
    const inBooks = currency === 'USD' || currency === 'TZS' ? currency : undefined;
    // An amount without a currency passes; one in a currency other than USD or TZS is skipped, and
    // the next is tried.
    if (start === undefined || value === null || (currency && !inBooks)) continue;
    const name = `${over ? 'zaidi ya' : 'chini ya'} ${formatMoneyWhole(value, inBooks)}`;
    // Only USD is recorded, so a TZS limit and one with no currency look alike here.
    const limit = {
      ...(over ? { over: value } : { under: value }),
      ...(inBooks === 'USD' && { currency: inBooks }),
      name,
    };
    return { from: start, to, limit };
  }
  return null;
}

/** "Gharama zilizozidi milioni tatu" asks for records, and books nothing. */
export function limitsAmount(words: string): boolean {
  return amountLimitIn(words, readNamedAmounts(words)) !== null;
}

const MOST_FEW = 50;
const FEW = '(\\d{1,2}|[a-z]+)';
const RANKED = oneOf(
  'kubwa, ndogo, bora, best, mwisho, zamani, karibuni, juu, wakubwa, wadogo, top, last, first, biggest, largest, highest, smallest, lowest, latest, newest, oldest, recent',
);
/**
 * Group 1 must open with the number, so `oneOf` may add no capturing group. The lookaheads keep
 * "last 3 months" from counting as three records.
 */
const COUNTED = [
  // "Watatu wa kwanza" says no more than how many.
  /\b((?:\d{1,2}|[a-z]+)\s+[zyw]a\s+kwanza)\b/dgi,
  new RegExp(`\\b${RANKED}\\s+(?:zaidi\\s+|kabisa\\s+)?${FEW}\\b(?!\\s*(?:days?|weeks?|months?|[/.-]\\d))`, 'gid'),
  new RegExp(`\\b${FEW}\\s+(?:[zyw]a\\s+|zilizo\\s+)?${RANKED}\\b(?!\\s+\\d)`, 'gid'),
];

/** Undefined for what counts no few. */
export function smallNumber(word: string): number | undefined {
  // Unknown words become 0 and fail like 1 or 51; 2 to 50 pass.
  const count = countWord(word) ?? 0;
  return count > 1 && count <= MOST_FEW ? count : undefined;
}

/** "Invoice kubwa tano", "last 5 payments": so many of them. */
export function firstFewIn(words: string, isTaken: (place: Place) => boolean): (Place & { count: number }) | null {
  // Pattern order outranks position in the text. "last 5 payments" matches the second form and
  // gives from 5, to 6, count 5, unless `isTaken` claims that span and the search moves on.
  for (const form of COUNTED) {
    for (const found of words.matchAll(form)) {
      const [from, to] = found.indices?.[1] ?? [0, 0];
      const count = smallNumber(found[1]?.split(/\s/)[0] ?? '');
      if (count && !isTaken({ from, to })) return { from, to, count };
    }
  }
  return null;
}
