/*
 * Checks that a corrected count or price keeps the wording, count, unit price and total of a line
 * in step.
 */
import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { applyRowEdit } from './readRowEdit';

// In the first case the row counts one, but its text says two, so 1,120,000 is split into 560,000
// each before the count drops. "18 Oct" is a date.
test.each([
  ['2 tyres 315/80R22.5', 1, 1, '1 tyre 315/80R22.5', 560_000],
  ['2 tyres 315/80R22.5', 2, 3, '3 tyres 315/80R22.5', 1_680_000],
  ['18 Oct parking', 1, 2, '18 Oct parking', 2_240_000],
])('"%s", counted as %i and corrected to %i, is "%s"', (description, before, qty, text, total) => {
  const file = { description, qty: before, unitPrice: 1_120_000 / before, total: 1_120_000 };
  const row = applyRowEdit({ file } as ExpenseImportRow, { qty });
  expect(row.file).toMatchObject({ description: text, qty, unitPrice: total / qty, total });
});

// 3,050 is within three times the old price of 3,150 but not of 400 litres, so the total becomes
// 400 × 3,050.
test('so many litres as no truck takes are the price of one', () => {
  const file = { description: 'Diesel', qty: 400, unitPrice: 3150, total: 1_260_000 };
  const row = applyRowEdit({ file } as ExpenseImportRow, { qty: 3050 });
  expect(row.file).toMatchObject({ qty: 400, unitPrice: 3050, total: 1_220_000 });
});
