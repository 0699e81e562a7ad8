import { fetchBalanceTransferList } from '@/core/server-calls/balanceTransferList';
import { fetchBankAccountStatementRows, peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { fetchCorridorExpenseAnomaliesReport } from '@/core/server-calls/corridorAnomalies';
import { fetchOrderPaymentsList } from '@/core/server-calls/orderPayments';
import {
  fetchExpensesListPaged,
  fetchInvoicesListPaged,
  fetchPersonalFinanceListPaged,
} from '@/core/server-calls/pagedLists';
import { fetchProfitLossByRegistrationReport } from '@/core/server-calls/profitLossReport';
import { fetchRoutesGoingReturnWithoutInvoiceUncached } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { readAccountStatementLines } from '@/records/treasury/statementLines';
import { enrichBankStatementRowsForExport } from '@/reports/bank/statementEnrichment';

import { fastForward } from '../test/fastForward';
import { answerRequests } from '../test/platform/httpTransport';
import { createFaults } from './faults';
import { sumOf } from './listPages';
import { accountWithRole, SIGN_IN_PASSWORD } from './records/accounts';
import { countedExpenses } from './records/expenses';
import { createReviewApp } from './reviewApp';
import type { ServerAge } from './serverAges';
import { createSide } from './side';

const side = createSide('review');
const app = createReviewApp({ live: side, review: side }, createFaults());
let token: string;

beforeAll(async () => {
  const { email } = accountWithRole(side.records.accounts, 'Clerk');
  const { data } = await send('POST', '/login', {}, { identifier: email, password: SIGN_IN_PASSWORD });
  token = data.data.token;
  // The app waits between its requests.
  jest.useFakeTimers();
});

async function send(method: string, path: string, headers: Readonly<Record<string, string>>, body?: unknown) {
  const reply = await app.request(`/api${path}`, {
    method,
    headers: { ...headers, 'Content-Type': 'application/json' },
    body: method === 'GET' ? undefined : JSON.stringify(body),
  });
  return { status: reply.status, data: await reply.json() };
}

const passOn: Parameters<typeof answerRequests>[0] = ({ method, url, headers, body }) =>
  send(method, url.replace(/^.*?\/api/, ''), headers, body);

it.each<ServerAge>(['new', 'old', 'oldest'])('gives the app the same figures as the %s server', async (age) => {
  side.age = age;
  answerRequests(passOn);
  const { bankAccounts, bankLines, invoices, routes, orderPayments } = side.records;

  const { id: accountId = '', current_balance: balance } = bankAccounts[0] ?? {};
  const lines = await fastForward(fetchBankAccountStatementRows(token, accountId, { from: '2000-01-01' }));
  expect(lines.map(({ id }) => id).sort()).toEqual(
    bankLines.flatMap(({ id, account_id }) => (account_id === accountId ? [id] : [])).sort(),
  );
  const { opening_balance, receipts, payments, closing_balance } = peekBankStatementSummary(accountId) ?? {};
  const totals = [Number(opening_balance) + Number(receipts) - Number(payments), closing_balance];
  expect(totals).toEqual(age === 'new' ? [balance, balance] : [Number.NaN, undefined]);

  const { rows } = await fastForward(fetchProfitLossByRegistrationReport(token, '/reports/pl-by-registration'));
  const total = (field: string) => sumOf(rows, (row) => Number(row[field]));
  expect(total('invoice_tzs_in_period')).toBe(sumOf(invoices, ({ total_amount }) => total_amount));
  if (age !== 'oldest') {
    expect(total('expense_tzs_in_period')).toBe(
      sumOf(countedExpenses(side.records), ({ total_amount }) => total_amount),
    );
  }

  const anomalies = await fastForward(
    fetchCorridorExpenseAnomaliesReport(token, '/reports/corridor-expense-anomalies'),
  );
  expect(anomalies.rows.length > 0).toBe(age !== 'oldest');
  expect(anomalies.summary.corridor_api_mismatch).toBe(age === 'oldest' ? true : undefined);

  const unbilled = await fastForward(fetchRoutesGoingReturnWithoutInvoiceUncached(token));
  expect(unbilled.map(({ id }) => id)).toEqual(
    routes.filter(({ status, invoice_number }) => status === 'open' && !invoice_number).map(({ id }) => id),
  );
  expect(await fastForward(fetchOrderPaymentsList(token))).toHaveLength(orderPayments.length);
});

it.each<ServerAge>(['new', 'old', 'oldest'])('adds up every statement of the %s server', async (age) => {
  side.age = age;
  answerRequests(passOn);
  for (const { id, current_balance } of side.records.bankAccounts.slice(0, 2)) {
    const read = await fastForward(fetchBankAccountStatementRows(token, id));
    const lines = await fastForward(enrichBankStatementRowsForExport(token, read));
    const posted = readAccountStatementLines(lines).filter(({ balance }) => balance !== null);
    const moved = posted.map(({ isCredit, amount }) => (isCredit ? amount : -amount));
    const steps = posted.map(({ balance }, index) => Number(balance) - Number(posted[index - 1]?.balance));
    expect(steps.slice(1)).toEqual(moved.slice(1));
    expect(posted.at(-1)?.balance ?? current_balance).toBe(current_balance);
  }
});

it('gives the app the same totals, and each row once, however it puts them', async () => {
  side.age = 'new';
  answerRequests(passOn);
  const { balanceTransfers, expenses, personalExpenses, invoices } = side.records;
  const inShillings = personalExpenses.filter(({ currency }) => currency === 'TZS');
  for (const style of ['plain', 'loose'] as const) {
    side.style = style;
    const transfers = await fastForward(fetchBalanceTransferList(token, { forceRefresh: true }));
    const spent = await fastForward(fetchExpensesListPaged(token, { includeQa: true }));
    const personal = await fastForward(fetchPersonalFinanceListPaged(token, { kind: 'expenses' }));
    const billed = await fastForward(fetchInvoicesListPaged(token));
    expect([
      transfers.paging?.totals.amount,
      spent.paging?.totals?.amount,
      personal.paging?.totals.tzs,
      billed.rows.length,
    ]).toEqual([
      sumOf(balanceTransfers, ({ amount }) => amount),
      sumOf(expenses, ({ total_amount }) => total_amount),
      sumOf(inShillings, ({ amount }) => amount),
      invoices.length,
    ]);
  }
});
