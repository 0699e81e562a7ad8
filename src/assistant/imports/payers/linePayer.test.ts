/*
 * Runs each letterhead through the payer lookup and checks that an account counts as payer only
 * where the wording before its name says it paid.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { payersOf, withPayer } from './linePayer';

const PAYERS = payersOf([
  { id: 'ops', account_name: 'HARBO LOGISTICS operations' },
  { id: 'dar', account_name: 'Petty cash Dar es Salaam' },
]);

// "All from" or "yote kutoka" right before the name counts; "for" doesn't, nor does "not yet
// paid,".
test.each([
  ['Malipo ya ofisi (yote kutoka HARBO LOGISTICS operations)', 'ops'],
  ['Office payments, all from HARBO LOGISTICS operations', 'ops'],
  ['Office payments, not yet paid, HARBO LOGISTICS operations', undefined],
  ['Diesel for HARBO LOGISTICS operations', undefined],
])('below "%s", the account that has paid is %s', (letterhead, payer) => {
  // The supplier stays empty, since withPayer skips the letterhead's accounts once one is named.
  const file = {
    letterhead,
    description: 'Rent',
    expenseTypeName: 'Rent',
    supplierName: '',
    total: 9000,
  } as ExpenseFileRow;
  expect(withPayer(file, PAYERS, { words: '', title: '', isOfSeller: false }).paidBy?.id).toBe(payer);
});
