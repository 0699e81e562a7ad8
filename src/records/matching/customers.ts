/*
 * Finds the customer that a typed name means. The shared matcher gives the points, and a pick also
 * needs a clear lead, so that similar names give null instead of a guess.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText } from '@/core/json/recordFields';
import { createNameMatcher, formatNameSuggestions } from './nameMatcher';

const NAME = fieldList('customer_name', 'name', 'full_name');
const SEARCHED = fieldList('customer_name', 'name', 'full_name', 'phone_number', 'email', 'location', 'id');

/** How many points ahead the best customer must be. For suppliers and truck owners, less can be enough. */
const CLEAR_LEAD = 10;

export function customerDisplayName(row: JsonRecord): string {
  return firstPresentText(row, NAME);
}

const matcher = createNameMatcher({
  fillers: new Set(
    'customer customers mteja wateja kwa the statement invoice ankara taarifa kagua check post from ya'.split(' '),
  ),
  displayName: customerDisplayName,
  // A word found only in the phone number, email, location or id still earns its 12 points, but
  // none for the name.
  haystack: (row) => fieldTexts(row, SEARCHED).join(' ').toLowerCase(),
  points: { everyWord: 0, wordInName: 0, wholeName: 40 },
  shortestPhrase: 2,
});

export const scoreCustomerMatch = matcher.score;

export function pickBestCustomer<Row extends JsonRecord>(rows: readonly Row[], query: string): Row | null {
  const match = matcher.best(rows, query);
  // "gamma" fits Gamma Stores and Gamma Traders equally, so the lead is 0 and nobody is picked. A
  // lone match has an infinite lead.
  return match && match.lead >= CLEAR_LEAD ? match.row : null;
}

export function customerMatchHints(rows: readonly JsonRecord[]): string {
  return formatNameSuggestions(rows, customerDisplayName, 6);
}
