/*
 * Checks the funding rules from raw records to the texts on screen, through exported functions
 * only. `draft` and `source` supply complete defaults, so a case names just the fields that it is
 * about. The tables hold input and expected result side by side, and several cases differ in one
 * value to pin down a boundary or a precedence. The build configuration is the one piece of shared
 * state that is set here, and its test ends with empty settings.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { dailyWorkCardLine } from './dailyWorkCard';
import { isDisbursementLabel } from './disbursementAccount';
import {
  applyExpenseFundingCarry,
  type ExpenseFundingContext,
  type ExpensePaymentDraft,
  emptyExpensePayment,
  expensePaymentPayload,
} from './expensePaymentDraft';
import { expensePaymentReviewLines, fundingSearchEmptyHint } from './expensePaymentTexts';
import { fundingPickerOptions } from './fundingPicker';
import { type FundingSource, fundingUnavailableReason, rowsToFundingSources } from './fundingSources';
import { paymentChannelIssue } from './paymentChannels';

/**
 * Starts as `record_payment`, because an unpaid draft is returned unchanged by the carry and posts
 * nothing but its intent. The fields come last, so a case can still set it back to unpaid.
 */
const draft = (fields: Partial<ExpensePaymentDraft>): ExpensePaymentDraft => ({
  ...emptyExpensePayment('2026-03-02'),
  intent: 'record_payment',
  ...fields,
});
/**
 * The 500 shillings are the limit around which the cases for too little money are built.
 */
const source = (fields: Partial<FundingSource>): FundingSource => ({
  id: '1',
  name: 'Yard',
  kind: 'bank',
  currency: 'TZS',
  available: 500,
  ...fields,
});

it('reads the sources of an expense in its own currency', () => {
  // The second supplier has no dollar figure, so it counts as 0 dollars and its shillings are not
  // used. The third has no id and drops out.
  const suppliers = [
    { id: 1, supplier_name: 'Dollars', available_amount: 9_000_000, available_amount_usd: '1,200' },
    { supplier_id: 2, name: 'Shillings', available_amount: 9_000_000 },
    { supplier_name: 'Nameless id' },
  ];
  // The first account is cash only through its bank name. An unreadable balance has to stay NaN,
  // so that it can be told from an empty account.
  const accounts = [
    { id: 3, account_name: 'Petty', bank_name: 'CASH OFFICE', current_balance: '70,000.4' },
    { id: 4, name: 'Float', currency: 'USD', balance: 'n/a' },
  ];
  const figures = (expenseCurrency?: string) =>
    rowsToFundingSources(suppliers, accounts, { expenseCurrency }).map(({ id, kind, currency, available }) =>
      [id, kind, currency, available].join(' '),
    );
  expect(figures('USD')).toEqual(['1 supplier USD 1200', '2 supplier USD 0', '3 cash TZS 70000', '4 bank USD NaN']);
  // Only the suppliers are compared, because the accounts keep their own currency whatever the
  // expense uses.
  expect(figures().slice(0, 2)).toEqual(['1 supplier TZS 9000000', '2 supplier TZS 9000000']);
});

// The last two cases differ on purpose: "0" can be read and is left out of the body, while
// "1.250.000" can't be read and is sent as typed.
it.each<[string, Partial<ExpensePaymentDraft>, object]>([
  ['an unpaid cost', { intent: 'unpaid', sourceId: '7', amount: '5' }, { payment_intent: 'unpaid' }],
  [
    'a partial payment',
    { funding: 'cash', sourceId: '7', amount: '12,500' },
    {
      payment_intent: 'record_payment',
      funding_method: 'cash',
      funding_source_id: '7',
      payment_amount: 12_500,
      payment_date: '2026-03-02',
    },
  ],
  [
    'a request over everything',
    { intent: 'request_payment', funding: 'selcom_disbursement', amount: '0', payDate: '' },
    { payment_intent: 'request_payment', funding_method: 'selcom_disbursement' },
  ],
  [
    'an amount that the server has to refuse',
    { amount: '1.250.000', payDate: '' },
    { payment_intent: 'record_payment', funding_method: 'supplier_available_funds', payment_amount: '1.250.000' },
  ],
])('posts %s', (_case, fields, body) => {
  expect(expensePaymentPayload(draft(fields))).toEqual(body);
});

// The fourth column holds the previous expense amount and the source carried before; the last
// holds funding, source id and amount. With R carried before, T counts as the user's choice and
// stays, but R is replaced by S. Likewise "10,000" equals the previous expense and grows to
// "12,000", while "4,000" is a part and stays.
it.each<[string, Partial<ExpensePaymentDraft>, ExpenseFundingContext, string[], string[]]>([
  ['a supplier before an account', {}, { supplierId: 'S', accountId: 'A' }, [], ['supplier_available_funds', 'S', '']],
  ['an account into supplier funds', {}, { accountId: 'A', accountLabel: 'Main Cash' }, [], ['cash', 'A', '']],
  ['no supplier into Cash/Bank', { funding: 'bank' }, { supplierId: 'S' }, [], ['bank', '', '']],
  ['nothing over a choice', { sourceId: 'T' }, { supplierId: 'S' }, ['', 'R'], ['supplier_available_funds', 'T', '']],
  [
    'the next over the one before',
    { sourceId: 'R' },
    { supplierId: 'S' },
    ['', 'R'],
    ['supplier_available_funds', 'S', ''],
  ],
  [
    'a grown amount',
    { amount: '10,000' },
    { expenseAmount: 12_000 },
    ['10,000'],
    ['supplier_available_funds', '', '12,000'],
  ],
  [
    'no amount over a part',
    { amount: '4,000' },
    { expenseAmount: 12_000 },
    ['10,000'],
    ['supplier_available_funds', '', '4,000'],
  ],
])('carries %s', (_case, fields, expense, [amountBefore, carriedBefore], expected) => {
  // A short or empty column yields undefined here, which brings in the function's own defaults.
  const { funding, sourceId, amount } = applyExpenseFundingCarry(draft(fields), expense, amountBefore, carriedBefore);
  expect([funding, sourceId, amount]).toEqual(expected);
});

// Exactly 500 is still enough. The currency is judged before the amount, so even 5 is refused from
// a dollar source.
it.each([
  ['just enough', {}, 500, null],
  ['too little', {}, 501, 'Yard has TZS 500 available; this payment needs TZS 501.'],
  ['a fund that may go below zero', { allowNegativeExpensePayments: true }, 501, null],
  ['another currency, however full', { currency: ' usd ' }, 5, 'Yard is USD; this expense is TZS.'],
])('judges %s', (_case, fields, needed, reason) => {
  expect(fundingUnavailableReason(source(fields), needed)).toBe(reason);
});

it('puts the salary account first and tells accounts of one bank apart', () => {
  // "NMB" and "nmb " count as one bank, so both accounts get longer labels. The second one's
  // number repeats its bank and is shown once, in the spelling that comes first. The third has
  // neither name nor bank and is labelled by its number.
  const options = fundingPickerOptions([
    source({ id: '1', name: 'Fuel', bankName: 'NMB', accountLabel: '011' }),
    source({ id: '2', name: 'Tyres', bankName: 'nmb ', accountLabel: 'NMB' }),
    source({ id: '3', name: '', accountLabel: '033', currency: 'usd' }),
    source({ id: '4', name: 'SALARY ACCOUNT', available: 1_500 }),
    source({ id: '' }),
  ]);
  expect(options.map(({ label, subtitle }) => `${label} | ${subtitle}`)).toEqual([
    'SALARY ACCOUNT · available TZS 1,500 | TZS · available 1,500',
    'Fuel · 011 · NMB | NMB · 011 · TZS · available 500',
    'Tyres · NMB | nmb · TZS · available 500',
    '033 | 033 · USD · available 500',
  ]);
});

it('hides the account at Selcom only where a deployment names one', () => {
  setBuildConfig({ settings: { selcomDisbursementAccountNumber: '0700 555 111' } });
  // Spaces and dashes don't prevent a match, but a part of the number isn't enough.
  expect([isDisbursementLabel('Selcom 0700-555111'), isDisbursementLabel('0700')]).toEqual([true, false]);
  setBuildConfig({ settings: {} });
  expect(isDisbursementLabel('0700')).toBe(false);
});

it('reviews a dollar expense with its price in shillings', () => {
  const review = { expenseAmount: '1,000', paymentAmount: '100', payFrom: '', payDate: '2026-03-02' };
  const lines = (rate: number | null, after = -50) =>
    expensePaymentReviewLines({
      ...review,
      expenseCurrency: 'USD',
      exchangeRateTzsPerUsd: rate,
      supplierAvailableBefore: 50,
      supplierAvailableAfter: after,
    }).map(({ label, value }) => `${label}: ${value}`);
  // The slice leaves out owner and description in front, and source and date at the end.
  expect(lines(2650.5).slice(2, 8)).toEqual([
    'Expense amount: USD 1,000',
    'Payment amount: USD 100',
    'Exchange rate: 1 USD = 2,650.5 TZS',
    'Route total (TZS): 265,050',
    'Available before (USD): USD 50',
    'Available after (USD): USD -50',
  ]);
  // Without a rate, the two exchange rows go and eight of ten remain.
  expect(lines(null)).toHaveLength(8);
});

it('says why a list of sources is empty', () => {
  const carried = { funding: 'bank', sourceId: '1', sourceQuery: 'Main Cash', channel: 'bank' } as const;
  const hint = (query: string, reason: string | null = null) =>
    fundingSearchEmptyHint({ query, carried, carriedReason: reason });
  // The same query gives way to a reason once there is one. "x" isn't part of the carried name and
  // falls through to the general hint.
  expect([hint('cash'), hint('cash', 'Too little.'), hint('x').slice(0, 35)]).toEqual([
    'Main Cash is selected above as the funding source.',
    'Too little.',
    'No authorised funded source matches',
  ]);
});

// A row already loaded stays visible during loading, and also after a failure without a message. A
// message replaces it.
it.each([
  ['Loading…', { loading: true, row: null }],
  ['Loading…', { row: null }],
  ['Offline', { failed: true, error: ' Offline ' }],
  ['Unavailable', { row: { count: 3, unavailable: true } }],
  ['3 · USD 400 · TZS 1,500', { loading: true, failed: true }],
  ['0 · TZS 0', { row: { count: 0 } }],
])('shows a counter as "%s"', (line, state) => {
  // 1,499.6 is rounded to 1,500, and the currency with 0 is left out.
  const row = { count: 3, amountByCurrency: { USD: 400, TZS: 1499.6, KES: 0 } };
  expect(dailyWorkCardLine({ loading: false, failed: false, error: '', row, ...state })).toBe(line);
});

it('keeps the inner words of the server from users', () => {
  // Only `false` blocks a method, so a reason alone, with `enabled` undefined, gives no issue.
  const issue = (reason: string, enabled?: boolean) => paymentChannelIssue({ enabled, reason });
  const general = 'This payment method is not available for the selected items.';
  expect([issue('Closed'), issue('Closed', false), issue('Shared Selcom off', false)]).toEqual([
    null,
    'Closed',
    general,
  ]);
});
