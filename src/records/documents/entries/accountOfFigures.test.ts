/*
 * Checks single costs against the line they were read from. Each case starts from the same diesel
 * cost, changes what was read, and names only what the check must alter.
 */
import type { ExpenseFileRow } from '../expenseFileRow';
import { withFiguresTaken } from './accountOfFigures';

const cost: ExpenseFileRow = {
  ...{ rowIndex: 0, expenseDate: '2026-10-19', description: 'Diesel', expenseTypeName: 'Diesel', qty: 1 },
  ...{ unitPrice: 95_000, total: 95_000, routeHint: '', truckHint: 'T 748 DUG', supplierName: '' },
};

// In the fifth case 374,400 is left over beside the total of 95,000 and is no running balance, so
// both amounts are offered.
test.each<[string, Partial<ExpenseFileRow>, Partial<ExpenseFileRow>]>([
  ['19/10 T 748 DUG tairi 95,000', {}, {}],
  ['19/10 T 748 DUG/T 614 ETC tairi 95,000', {}, {}],
  ['T748DUG 780 ltrs at', { total: 780 }, { doubt: 'amount' }],
  ['919 DBP nimelipa mizani', { total: 919 }, { doubt: 'amount' }],
  ['T 748 DUG 120L = 374,400 / T 928 DVC 95,000', {}, { doubt: 'amount', amounts: [95_000, 374_400] }],
  ['19/10 T 748 DUG tairi 95,000, sorry ni 90,000 sio 95,000', {}, { doubt: 'amount' }],
  ['gari 928 DVC 95,000', {}, { truckHint: '', truckChoices: ['T 928 DVC'] }],
  ['tar 7 gari 748 DUG 95,000', {}, { doubt: 'no day', isUndated: true }],
  ['95,000 ya 18 okt 2026', { isUndated: true }, { expenseDate: '2026-10-18', isUndated: undefined }],
])('what stands in "%s" is taken, or its cost waits', (line, read, waits) => {
  const row = { ...cost, ...read };
  // An undefined `isUndated` equals a missing one here.
  expect(withFiguresTaken([row], [line])).toEqual([{ ...row, ...waits }]);
});
