/*
 * Pins down how payout requests are read, sorted into tabs and checked, and how lookup replies are
 * read. The functions are called directly with plain values, without a store or a server.
 */
import { formatOwnerAmount, type OwnerRequestTab, ownerRequestTab, readOwnerRequests } from './ownerRequest';
import {
  ownerRequestFieldErrors,
  parseOwnerAmount,
  plainOwnerFieldMessage,
  readPayoutAccountLookup,
} from './ownerRequestRules';

/**
 * The texts are written out again instead of imported, so a change of wording in the rules fails
 * here.
 */
const LIMIT = 'Available to request is TZS 1,000. Unpaid invoices are not cash.';
const UNKNOWN = 'Available cash is not known, so a request cannot be reserved.';
const NO_AMOUNT = 'Enter an amount greater than zero.';

// Amounts are whole shillings: 12.5 becomes 13, while 0.4 is refused although it is above zero.
it.each([
  ['2,000', 2000],
  [' 250 ', 250],
  ['12.5', 13],
  ['0.4', null],
  ['-5', null],
  ['', null],
  ['lots', null],
])('reads the typed amount "%s"', (text, amount) => {
  expect(parseOwnerAmount(text)).toBe(amount);
});

// The limit of 999.6 is worded as TZS 1,000. A limit of null lets 2000 pass, but an unavailable
// one refuses even with 9000 given. In the last row the zero amount is reported before the
// unavailable cash, together with the blank purpose.
it.each([
  ['1,000', 'Fees', 1000, false, {}],
  ['2000', 'Fees', 999.6, false, { amount: LIMIT }],
  ['2000', 'Fees', null, false, {}],
  ['2000', 'Fees', 9000, true, { amount: UNKNOWN }],
  ['0', ' ', 9000, true, { amount: NO_AMOUNT, purpose: 'Enter a purpose.' }],
])('checks %s for "%s" against %s', (amount, purpose, availableToRequest, isUnavailable, errors) => {
  expect(ownerRequestFieldErrors({ amount, purpose, availableToRequest, isUnavailable })).toEqual(errors);
});

it('words refusals for users, each at its own field', () => {
  expect(plainOwnerFieldMessage('amount', 'Too small: expected number to be >0')).toBe(NO_AMOUNT);
  expect(plainOwnerFieldMessage('purpose', 'must be >0')).toBe('must be >0');
});

// A single paid shilling is enough for 'partial', and a status that isn't known ends up under
// 'closed'.
it.each<[string, number, OwnerRequestTab]>([
  ['waiting_owner_acceptance', 0, 'pending'],
  ['authorised', 0, 'approved'],
  ['authorised', 1, 'partial'],
  ['settled', 0, 'paid'],
  ['', 0, 'closed'],
])('puts "%s" with %s paid under %s', (status, paid, tab) => {
  expect(ownerRequestTab(status, paid)).toBe(tab);
});

it('reads requests whose figures are missing, and money that cannot be read', () => {
  const [request] = readOwnerRequests({ items: [{ id: 7, status: 'authorised', requested_amount: '250000' }] }).items;
  expect(request).toMatchObject({ id: '7', requested: 250_000, approved: null, paid: null });
  // Null and NaN must stay apart: a missing amount reads as zero, an unreadable one as a dash.
  expect([null, 1250.4, Number.NaN].map(formatOwnerAmount)).toEqual(['TZS 0', 'TZS 1,250', '—']);
});

// An empty `lookupName` still counts as an answer, so the search stops there and never reaches
// 'ASHA'.
it('takes the first name that Selcom states, also an empty one', () => {
  expect(readPayoutAccountLookup({ lookupName: '', lookup_name: 'ASHA' }).name).toBe('');
  expect(readPayoutAccountLookup({ lookup: { name: ' ASHA ' } }).name).toBe('ASHA');
});
