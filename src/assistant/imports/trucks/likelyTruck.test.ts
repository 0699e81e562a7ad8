/*
 * Checks which trucks share one amount: plates in the description count only when the line's own
 * truck is among them, and a plate that the company doesn't have, such as T714ERV, drops out.
 */
import { trucksSharing } from './likelyTruck';

const LINE = {
  rowIndex: 1,
  expenseDate: '2026-12-28',
  expenseTypeName: 'Spare parts',
  routeHint: '',
  supplierName: '',
  qty: 1,
  unitPrice: 110_000,
  total: 110_000,
  truckHint: 'T 403 DGH',
};

test.each([
  ['T403DGH fan belt, T221DVF fan belt', ['T 403 DGH', 'T 221 DVF']],
  ['T403DGH fan belt, trailer T714ERV', ['T 403 DGH']],
  ['Fan belt, as for T 221 DVF', ['T 403 DGH']],
])('"%s" is paid for %j', (description, trucks) => {
  const isTruck = (plate: string) => ['T 403 DGH', 'T 221 DVF'].includes(plate);
  expect(trucksSharing({ ...LINE, description }, isTruck)).toEqual(trucks);
});
