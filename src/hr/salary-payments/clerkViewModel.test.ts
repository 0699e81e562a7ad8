import { ready } from '@/core/actions/loaded';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { readPayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import type { ClerkHost } from './clerkInternals';
import { createClerkViewModel } from './clerkViewModel';

type Left = Readonly<Record<string, number>>;

const period = payrollMonthPeriod('2027-03-01');
const nextPeriod = payrollMonthPeriod('2027-04-01');

function summaryOf(installments: Readonly<Record<string, Left>>) {
  return ready(
    readPayrollMonthSummary({
      installments: Object.entries(installments).map(([label, left]) => ({
        label,
        employees: Object.entries(left).map(([employeeId, remaining]) => ({
          employeeId,
          employeeName: employeeId,
          remaining,
        })),
      })),
    }),
  );
}

/** Opens the form. The server can pay everybody except `unpaid`. */
async function openViewModel(summary: ClerkHost['summary'], unpaid = '') {
  setBuildConfig({ settings: {} });
  answerRequests(({ url, method, body }) => {
    const banks = [{ id: 'b1', name: 'SALARY ACCOUNT', currency: 'TZS', available: 9000 }];
    const amounts = isJsonRecord(body) && Array.isArray(body.amounts) ? body.amounts : [];
    const items = amounts.map(({ employee_id, amount }) => ({
      employeeId: employee_id,
      outcome: employee_id === unpaid ? 'failed' : 'ready',
      recording: amount,
    }));
    return { data: { success: true, data: method === 'POST' ? { items } : url.includes('funding') ? { banks } : {} } };
  });
  if (!period) throw new Error('March has no payroll month.');
  const host: ClerkHost = {
    period,
    summary,
    readSummary: async () => host.summary,
    employeeId: '',
    onMessage: jest.fn(),
  };
  const viewModel = createClerkViewModel('token', host);
  viewModel.followBatches();
  await viewModel.load();
  viewModel.change({ fundingId: 'b1' });
  return { viewModel, host };
}

/** The employees and amounts of each sent batch, and whether it was previewed or recorded. */
function sentBatches() {
  const sent = sentRequests.flatMap(({ method, body }) => (method === 'POST' && isJsonRecord(body) ? [body] : []));
  return sent.map(({ confirm, employee_ids, amounts }) => [
    confirm ? 'recorded' : 'previewed',
    employee_ids,
    Array.isArray(amounts) && amounts.map(({ amount }) => amount),
  ]);
}

it('sends just whom it shows, each with what was typed or is still owed', async () => {
  const second = { Asha: 700, Chacha: 700 };
  const { viewModel, host } = await openViewModel(
    summaryOf({ '15th': { Asha: 500, Baraka: 500, Chacha: 500 }, 'Month end': second }),
  );
  const ticked = ['Asha', 'Baraka'].map((id) => ({ id, name: id }));
  viewModel.change({ selection: 'selected', ticked });
  viewModel.change({ amounts: { Asha: '200', Baraka: '100' } });
  await viewModel.review();
  await viewModel.record();
  const left = { Asha: 300, Baraka: 400, Chacha: 500 };
  viewModel.follow({ ...host, summary: summaryOf({ '15th': left, 'Month end': second }) });
  viewModel.change({ selection: 'all' });
  viewModel.change({ amounts: { Chacha: '50' } });
  await viewModel.review();
  viewModel.change({ selection: 'selected' });
  viewModel.change({ selection: 'all' });
  await viewModel.review();
  viewModel.change({ selection: 'selected', installment: 'Month end' });
  expect(viewModel.store.getState().form.unticked).toEqual(['Baraka']);
  await viewModel.review();
  expect(sentBatches()).toEqual([
    ['previewed', ['Asha', 'Baraka'], [200, 100]],
    ['recorded', ['Asha', 'Baraka'], [200, 100]],
    ['previewed', ['Asha', 'Baraka', 'Chacha'], [300, 400, 50]],
    ['previewed', ['Asha', 'Baraka', 'Chacha'], [300, 400, 500]],
    ['previewed', ['Asha'], [700]],
  ]);
});

it('records nobody with those who cannot be paid, and the others with one press', async () => {
  const { viewModel } = await openViewModel(summaryOf({ '15th': { Asha: 500, Baraka: 500 } }), 'Baraka');
  viewModel.change({ selection: 'all', amounts: { Asha: '20' } });
  await viewModel.review();
  await viewModel.record();
  await viewModel.leaveOut();
  expect(sentBatches()).toEqual([
    ['previewed', ['Asha', 'Baraka'], [20, 500]],
    ['previewed', ['Asha'], [20]],
    ['recorded', ['Asha'], [20]],
  ]);
});

it('drops what was typed for one month when the clerk turns to another', async () => {
  const { viewModel, host } = await openViewModel(summaryOf({ '15th': { Asha: 500, Baraka: 500 } }));
  viewModel.change({ selection: 'all', amounts: { Asha: '20' } });
  await viewModel.review();
  if (nextPeriod) viewModel.follow({ ...host, period: nextPeriod });
  await viewModel.review();
  expect(sentBatches()).toEqual([
    ['previewed', ['Asha', 'Baraka'], [20, 500]],
    ['previewed', ['Asha', 'Baraka'], [500, 500]],
  ]);
});

it('records a payment as the clerk has described it, with the expense that has paid it', async () => {
  const { viewModel } = await openViewModel(summaryOf({ '15th': { Asha: 500 }, 'Month end': { Asha: 700 } }));
  viewModel.change({ selection: 'all', installment: 'Month end' });
  viewModel.change({
    amounts: { Asha: '200' },
    methods: { Asha: 'mobile_money' },
    method: 'bank',
    paidOn: '2027-03-30',
    reference: 'R7',
    receipt: 'C9',
    linked: { id: 'e1', label: 'Salaries' },
  });
  await viewModel.review();
  await viewModel.record();
  expect(sentRequests.at(-1)?.body).toEqual({
    confirm: true,
    period_start: '2027-03-01',
    period_end: '2027-03-31',
    installment: 'Month end',
    paid_on: '2027-03-30',
    method: 'bank',
    batch_reference: 'R7',
    receipt: 'C9',
    funding_kind: 'bank',
    funding_id: 'b1',
    selection: 'selected',
    employee_ids: ['Asha'],
    amounts: [{ employee_id: 'Asha', amount: 200, expected_remaining: 700 }],
    payouts: [{ employee_id: 'Asha', method: 'mobile_money' }],
    linked_expense_payment_id: 'e1',
  });
});
