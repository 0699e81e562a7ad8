import { changedFields } from '@/core/json/sentFields';
import { emptyExpensePayment } from '@/records/funding/expensePaymentDraft';
import {
  buildPersonalFinanceForm,
  buildPersonalRecordBody,
  copyEarlierRecord,
  emptyPersonalForm,
  validatePersonalWebFields,
} from './personalForm';
import {
  buildAccountAndDollarsChange,
  buildDollarAmountChange,
  buildExchangeRateChange,
  buildPersonalSupplierChange,
  buildShillingAmountChange,
} from './personalFormChanges';

const id = (digit: number) => `${digit}1111111-1111-4111-8111-111111111111`;
const OWNER = id(1);
const DOLLARS = id(2);
const SHILLINGS = id(3);
const SUPPLIER = id(4);
const accounts = [
  { id: DOLLARS, currency: 'USD' },
  { id: SHILLINGS, currency: 'TZS' },
];
const expense = { isExpense: true, accounts };
const form = { ...emptyPersonalForm, owner_id: OWNER, amount: '250,000', recordDate: '2026-03-05' };
const fromDollars = { ...form, account_id: DOLLARS, account_book_amount: '100', exchange_rate_tzs_per_usd: '2,500' };
const record = {
  owner_id: OWNER,
  amount: '250000.00',
  description: 'Roof',
  account_id: DOLLARS,
  account_book_amount: 100,
  expense_date: '2026-03-05T00:00:00Z',
};

it('keeps shillings, dollars and rate in step', () => {
  const rated = { ...form, ...buildExchangeRateChange(form, '2500') };
  expect(rated.account_book_amount).toBe('100');
  expect(buildDollarAmountChange(rated, '40').amount).toBe('100,000');
  expect(buildShillingAmountChange(rated, '500000', true).account_book_amount).toBe('200');
  expect(buildExchangeRateChange({ ...fromDollars, amount: '' }, '2600').amount).toBe('260,000');
  expect(buildAccountAndDollarsChange(rated, { id: SHILLINGS, label: 'Till' }, false).account_book_amount).toBe('');
});

it('names what a form lacks', () => {
  const payment = { ...emptyExpensePayment('2026-03-05'), intent: 'record_payment' as const };
  expect(Object.keys(validatePersonalWebFields(emptyPersonalForm, expense))).toEqual([
    'owner_id',
    'amount',
    'recordDate',
  ]);
  const both = { ...fromDollars, supplier_id: SUPPLIER, account_book_amount: '', exchange_rate_tzs_per_usd: '' };
  expect(Object.keys(validatePersonalWebFields(both, expense))).toEqual([
    'supplier_or_account',
    'account_book_amount',
    'exchange_rate_tzs_per_usd',
  ]);
  expect(validatePersonalWebFields(form, { ...expense, payment }).supplier_or_account).toMatch(/who pays from/);
  // Without this error, the server would record the full amount as paid.
  const nothing = { ...payment, sourceId: SUPPLIER, amount: '0' };
  expect(Object.keys(validatePersonalWebFields(form, { ...expense, payment: nothing }))).toEqual(['payment']);
  expect(validatePersonalWebFields({ ...both, supplier_id: '' }, { isExpense: false, accounts })).toEqual({});
});

it.each([
  ['nothing', {}, {}],
  ['the description', { description: ' ' }, { description: '' }],
  ['the account', { account_id: '' }, { account_id: null, account_book_amount: null }],
  [
    'the account for a supplier',
    { account_id: '', supplier_id: SUPPLIER },
    { supplier_id: SUPPLIER, account_id: null, account_book_amount: null },
  ],
  ['dollars for shillings', { account_id: SHILLINGS }, { account_id: SHILLINGS, account_book_amount: null }],
])('an edit that takes away or exchanges %s says so', (_what, change, changes) => {
  const opened = buildPersonalFinanceForm(record);
  expect(
    changedFields(buildPersonalRecordBody(opened, expense), buildPersonalRecordBody({ ...opened, ...change }, expense)),
  ).toEqual(changes);
});

it.each([
  ['a misspelt supplier', '', { account_id: DOLLARS, account_book_amount: 100, supplier_id: null }],
  ['a picked supplier', SUPPLIER, { account_id: null, account_book_amount: null, supplier_id: SUPPLIER }],
])('%s: only a picked one takes the place of the account', (_what, supplierId, sent) => {
  const typed = buildPersonalSupplierChange({ id: supplierId, label: 'Gurudmu Tyres' });
  expect(buildPersonalRecordBody({ ...fromDollars, ...typed }, expense)).toMatchObject(sent);
});

it('keeps the dollars of a record while the accounts are not here yet', () => {
  const body = buildPersonalRecordBody(buildPersonalFinanceForm(record), { isExpense: true, accounts: [] });
  expect(body.account_book_amount).toBe(100);
});

it('works the dollars out anew when an earlier record fills the form', () => {
  const earlier = { ...record, amount: 500_000, account_book_amount: 7 };
  expect(copyEarlierRecord(fromDollars, earlier, '').account_book_amount).toBe('200');
  const withoutRate = { ...fromDollars, exchange_rate_tzs_per_usd: '' };
  expect(copyEarlierRecord(withoutRate, earlier, '').account_book_amount).toBe('');
  expect(buildPersonalRecordBody({ ...fromDollars, supplier_id: SUPPLIER }, expense).account_id).toBeNull();
});
