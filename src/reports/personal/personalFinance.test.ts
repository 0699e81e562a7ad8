/*
 * Checks that a personal finance entry reads the same on its voucher, in its file name and in the
 * list. The entries are raw records as they might arrive, with ids in place of names, blank texts
 * and amounts with commas. One set of lookups covers an owner, a supplier and an account.
 */
import { buildPersonalFinanceRefLookups } from '@/records/expenses/personal/personalRefs';
import { reportCellText } from '@/reports/writers/reportModel';
import { buildPersonalFinanceListSheet } from './personalFinanceSheet';
import { getPersonalFinanceVoucherModel, personalFinanceVoucherFileBase } from './personalFinanceVoucher';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';
const LOOKUPS = buildPersonalFinanceRefLookups(
  [{ user_id: 'A1', first_name: 'Asha', last_name: 'Juma' }],
  [{ id: 2, name: 'Pwani Fuel' }],
  [{ uuid: 'C3', bank_name: 'CRDB' }],
);

it('finds by id the names that an entry lacks', () => {
  // The supplier name is a bare UUID, so the name found through `supplier_id` has to win. The ids
  // also differ in form from the lookups: "a1" must match "A1", and the text "2" the number 2.
  const entry = { owner_id: 'a1', supplier_name: UUID, supplier_id: '2', account_id: 'c3', revenue_date: '2026-03-05' };
  const model = getPersonalFinanceVoucherModel(entry, 'description', 'revenue', LOOKUPS);
  expect(model).toMatchObject({ ownerName: 'Asha Juma', supplierName: 'Pwani Fuel', accountName: 'CRDB' });
  const nameless = getPersonalFinanceVoucherModel(entry, 'description', 'revenue');
  expect([nameless.ownerName, nameless.supplierName, nameless.accountName]).toEqual(['—', '—', '—']);
});

// The file name prefers the truck's owner: with Asha as owner and Ali as truck owner it starts
// with "Ali". The amount 2,500.4 is rounded to 2500, and an amount of 0 is left out.
it.each([
  ['an owner of the truck alone', { truck: { owner: { name: 'Ali' } } }, 'Ali', null, 'Ali'],
  ['the same person twice', { owner_name: 'Ali', truck_owner_name: 'Ali', amount: 0 }, 'Ali', null, 'Ali'],
  ['two people', { owner_name: 'Asha', truck_owner_name: 'Ali', amount: '2,500.4' }, 'Asha', 'Ali', 'Ali 2500'],
  ['nobody', {}, '—', null, 'personal expense'],
])('names %s', (_case, entry, ownerName, truckOwnerName, fileBase) => {
  expect(getPersonalFinanceVoucherModel(entry, 'name', 'expense')).toMatchObject({ ownerName, truckOwnerName });
  expect(personalFinanceVoucherFileBase(entry, 'name', 'expense')).toBe(fileBase);
});

// A title of one space gives the default name, not "Rent", while null lets the search go on to
// `expense_name`.
it.each([
  [{ title: ' ', expense_name: 'Rent' }, 'Personal expense'],
  [{ title: null, expense_name: 'Rent' }, 'Rent'],
  [{ expense_name: `payroll-cost:${UUID}`, description: 'Payroll salary cost' }, 'Payroll Salary Cost'],
])('titles %j', (entry, title) => {
  expect(getPersonalFinanceVoucherModel(entry, 'title', 'expense').entryTitle).toBe(title);
});

it('reads amounts in the list as on the voucher, and shows none as zero', () => {
  const entries = [{ amount: '1,500,000' }, { amount: null, total_amount: 20.5, currency: 'USD' }, { amount: ' ' }];
  const [header, ...rows] = buildPersonalFinanceListSheet(entries, 'description');
  const column = header?.indexOf('Amount') ?? -1;
  // The list marks a missing amount with a hyphen, the voucher with a long dash.
  expect(rows.map((row) => reportCellText(row[column]))).toEqual(['TZS 1,500,000.00', 'USD 20.50', '-']);
  const vouchers = entries.map((entry) => getPersonalFinanceVoucherModel(entry, 'description', 'expense').amountStr);
  expect(vouchers).toEqual(['TZS 1,500,000.00', 'USD 20.50', '—']);
});
