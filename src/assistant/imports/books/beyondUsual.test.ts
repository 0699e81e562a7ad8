import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { applyRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { usualCosts, withBeyondUsualAsked } from './beyondUsual';

const usual = usualCosts([
  ...Array.from({ length: 20 }, () => ({ typeName: 'Parking', total: 15_000 })),
  ...Array.from({ length: 20 }, () => ({ typeName: 'Diesel', total: 3_000_000 })),
]);

const lineOf = (expenseTypeLabel: string, total: number): ExpenseImportRow => ({
  status: 'not_posted',
  expenseTypeLabel,
  file: {
    ...{ rowIndex: 0, expenseDate: '2026-12-29', description: expenseTypeLabel, expenseTypeName: expenseTypeLabel },
    ...{ qty: 1, unitPrice: total, total, routeHint: '', truckHint: 'T 315 DXS', supplierName: '' },
  },
});
const doubtOf = (row: ExpenseImportRow) => withBeyondUsualAsked(row, usual).file.doubt;

it.each([
  ['Parking', 150_000, undefined],
  ['Parking', 1_500_000, 'beyond usual'],
  ['Diesel', 3_600_000, undefined],
  ['Diesel', 3_060, 'beyond usual'],
  ['Diesel', 62_000, undefined],
  ['Repair', 8_000_000, undefined],
  ['Repair', 273_600 * 2600, 'beyond usual'],
] as const)('asks about %s of %d where the books have nothing that comes near to it', (type, total, doubt) => {
  expect(doubtOf(lineOf(type, total))).toBe(doubt);
});

it('takes the word of its user for that amount alone', () => {
  const asked = withBeyondUsualAsked(lineOf('Parking', 1_500_000), usual);
  const sure = applyRowEdit(asked, { isCost: true });
  expect(doubtOf(sure)).toBeUndefined();
  expect(doubtOf(applyRowEdit(sure, { total: 2_500_000 }))).toBe('beyond usual');
  expect(doubtOf(applyRowEdit(asked, { total: 15_000 }))).toBeUndefined();
});
