import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import type { Mention } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import { saysAny } from '../settled/settling';
import { isPlace } from './placeRoles';

const PLATE = String.raw`t\s?\d{3}\s?[a-z]{3}`;
/** "Safari ya T 103 DQC", "safari ambayo T 103 DQC ipo", "the T 103 DQC trip", but "safari za T 103 DQC" are all of them. */
const ONE_TRIP = new RegExp(
  wrapped`
    \b(?:safari|trip)\s+(?:(?:ya|of|for)\s+)?(?:(?:gari|lori|truck)\s+)?${PLATE}\b|
    \bsafari\s+amba\w+\s+${PLATE}\s+(?:ipo|iko|yupo|yuko)\b|
    \b${PLATE}(?:['’]s)?\s+trip\b
  `,
  'i',
);

const THERE_AND_BACK = /\bkwenda\b.*\bna kurudi\b|\bthere and back\b|\bround trip\b/i;
const WAYS: readonly Meaning[] = ['goingTo', 'returning'];

/** "Trip 1108 kwenda Lubumbashi na kurudi": both of its ways, and not only the one to that town. */
export function withBothWays(
  words: string,
  says: Set<Meaning>,
  names: readonly Mention[],
  numbers: readonly unknown[],
): readonly Mention[] {
  if (numbers.length === 0 || !THERE_AND_BACK.test(words)) return names;
  for (const way of WAYS) says.delete(way);
  return names.filter(({ meant }) => !meant.every(({ kind }) => isPlace(kind)));
}

/** Where no days are named, the trip of a truck that costs something is its present one. */
export function settleTripOfTruck(words: string, says: Set<Meaning>): void {
  if (!says.has('trips') || !saysAny(says, ['expenses', ...COST_TYPES]) || !ONE_TRIP.test(words)) return;
  says.delete('trips');
  says.add('thisTrip');
}
