/*
 * Checks that the seller's name above decides whether a seal is a border cost or a spare part.
 */
import { costKindIn } from '@/records/expenses/costKind';
import { withCustomsSeals } from './customsSeals';

it.each([
  ['RUSUMO BORDER SERVICES', 'Seal 45,000', 'border'],
  ['KASUMBALESA TRANSIT DESK', '2 x Bolt seals 45,000', 'border'],
  ['RUSUMO BORDER SERVICES', 'Customs seal 45,000', 'border'],
  ['FUNDI TRUCK SPARES', 'Seal 45,000', 'spares'],
])('at %s, "%s" is a cost of kind %s', (seller, line, kind) => {
  // Leaves out the seller's line, so that only the item's own words are classified.
  const [, read = ''] = withCustomsSeals(`${seller}\n${line}`).split('\n');
  expect(costKindIn(read)).toBe(kind);
});
