/*
 * Tests how the lines of a bank account are loaded and how the totals of its statement are kept.
 * The scripted answers make addresses fail, so that the loader passes from the statement to the
 * transactions and at last to the account itself. The kept totals are module state, so the order
 * of loading and peeking within a test matters.
 */
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';

import { type Answer, answerAddresses, routeMissing, sentRequests } from '../../../test/platform/httpTransport';
import { fetchBankAccountStatementRows, peekBankStatementSummary } from './bankStatementRows';

const statement = { opening_balance: 10, receipts: 5, payments: 0, closing_balance: 15, currency: 'TZS' };
const october = { from: '2026-10-01', to: '2026-10-31' };

// The first row has an empty recipient, so its reference is displayed, and its own trip_id
// survives because links has none. In the second, the recipient replaces the old customer_name.
it('gives the rows of a statement the names that lines have', async () => {
  const rows = [
    { direction: 'credit', recipient: '', reference: 'r1', links: { invoice_id: 'i1' }, trip_id: 't1' },
    { direction: 'debit', recipient: 'Beta', reference: 'r2', customer_name: 'old' },
  ];
  answerAddresses({ '/bank-accounts/a%2Fb/statement': { data: { success: true, data: { ...statement, rows } } } });
  await expect(fetchBankAccountStatementRows('t', 'a/b', { from: ' 2026-10-01 ' })).resolves.toMatchObject([
    { transaction_type: 'credit', type: 'credit', reference_display: 'r1', invoice_id: 'i1', trip_id: 't1' },
    { type: 'debit', reference_display: 'Beta', customer_name: 'Beta' },
  ]);
  expect(sentRequests[0]?.url).toMatch(/statement\?from=2026-10-01$/);
});

it('keeps the totals for the period and the session that they were read in', async () => {
  answerAddresses({ '/statement': { data: { ...statement, rows: [] } } });
  await fetchBankAccountStatementRows('t', '1', october);
  expect(peekBankStatementSummary('1')).toMatchObject(statement);
  expect(peekBankStatementSummary('1', october)).toMatchObject(statement);
  // Periods are compared as whole queries, so the same start without an end is another period.
  expect(peekBankStatementSummary('1', { from: october.from })).toBeNull();
  expect(peekBankStatementSummary('2')).toBeNull();
  beginAuthSessionChange();
  expect(peekBankStatementSummary('1')).toBeNull();

  await fetchBankAccountStatementRows('t', '1', october);
  // No statement is found now, so the loader drops the totals it has just kept.
  answerAddresses({ '/transactions': { data: [] } });
  await fetchBankAccountStatementRows('t', '1', october);
  expect(peekBankStatementSummary('1')).toBeNull();
  answerAddresses({ '/statement': { data: { rows: [] } } });
  await fetchBankAccountStatementRows('t', '1');
  expect(peekBankStatementSummary('1')).toBeNull();
});

/**
 * One line for each way of telling lines apart: id, uuid and reference. A line with none of them,
 * such as { x: 1 }, is known by its JSON text.
 */
const [a, b, c] = [{ id: 'a' }, { uuid: 'b' }, { reference: 'c' }];
/**
 * A line found in outFlow but not in inFlow gains this direction. Where a is in both groups, it
 * stays as it is.
 */
const paidOut = { ...b, direction: 'debit' };
it.each([
  ['one list', { data: [a, b] }, [a, b]],
  ['all of them', { all: [a, b, c], inFlow: [a], outFlow: [b], transfers: [c] }, [a, paidOut, c]],
  [
    'groups, each line once',
    { all: [], inFlow: [a, { x: 1 }], outFlow: [a, b], transfers: [c, { x: 1 }] },
    [a, { x: 1 }, paidOut, c],
  ],
  ['groups in another envelope', { data: { message: 'OK', data: { outFlow: [b], transfers: [c] } } }, [paidOut, c]],
  ['another list', { results: [a] }, [a]],
])('reads the transactions of an older server: %s', async (_shape, data, lines) => {
  answerAddresses({ '/transactions': { data } });
  await expect(fetchBankAccountStatementRows('t', '1')).resolves.toEqual(lines);
});

it('takes the lines of the account itself where there is nothing else, and passes failures on', async () => {
  const lines = [
    { date: '2026-10-31 23:00' },
    { created_at: '2026-11-01T00:00' },
    { date: 'soon' },
    { date: '2026-09-30' },
  ];
  const refuseTransactions = (status: number) => {
    const account: Answer = { data: { id: 1, transactions: { all: lines } } };
    answerAddresses({ '/statement': routeMissing, '/transactions': { status, data: {} }, '/bank-accounts/1': account });
  };
  refuseTransactions(405);
  // Only the day counts, so 23:00 on the last day is inside. The second line is dated by
  // created_at and falls a day too late, while 'soon' can't be read and stays.
  await expect(fetchBankAccountStatementRows('t', '1', october)).resolves.toEqual([lines[0], lines[2]]);
  // A 403 doesn't mean that the address is unknown, so it must reach the caller instead of leading
  // on to the account.
  refuseTransactions(403);
  await expect(fetchBankAccountStatementRows('t', '1', october)).rejects.toMatchObject({ status: 403 });
});
