import { wrapped } from '@/core/text/wrapped';
import { COST_TYPES } from '../../answers/records/expenses';
import type { Meaning } from '../meanings';
import { saysAny } from '../settled/settling';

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

/** Where no days are named, the trip of a truck that costs something is its present one. */
export function settleTripOfTruck(words: string, says: Set<Meaning>): void {
  if (!says.has('trips') || !saysAny(says, ['expenses', ...COST_TYPES]) || !ONE_TRIP.test(words)) return;
  says.delete('trips');
  says.add('thisTrip');
}
