import { isJsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import type { PaymentTarget } from './payrollPaymentForm';
import { calculatePaymentState } from './payrollPaymentInternals';
import { createPayrollPaymentViewModel } from './payrollPaymentViewModel';
import { salaryRecordingStore } from './recordSalaries';
import { formatColleaguePayments } from './salaryAmountsDraft';

beforeEach(() => setBuildConfig({ settings: {} }));

const DUE = 122_850;

/** Takes what is left to pay for each employee. Employees with 0 are selected, but have no row. */
const target = (left: Readonly<Record<string, number>>, fields: Partial<PaymentTarget> = {}): PaymentTarget => {
  const chosen = Object.entries(left).map(([employeeId, remaining]) => ({
    employeeId,
    employeeCode: employeeId,
    employeeName: employeeId,
    due: DUE,
    paid: DUE - remaining,
    remaining,
    preferredMethod: 'bank' as const,
  }));
  return {
    month: '2026-10',
    payrollMonth: 'October 2026',
    installment: '15th',
    installmentDueOn: '2026-10-15',
    periodStart: '2026-10-01',
    periodEnd: '2026-10-31',
    rows: chosen.filter(({ remaining }) => remaining > 0),
    chosen,
    ...fields,
  };
};

/** Reports every batch as ready to pay. `answer` can replace the reply to a request. */
function serve(answer: (url: string, body: unknown) => Answer | undefined = () => undefined) {
  answerRequests(({ url, method, body }) => {
    const own = answer(url, body);
    if (own) return own;
    if (url.includes('funding-sources')) {
      return ok({ banks: [{ id: 'b1', name: 'SALARY ACCOUNT', currency: 'TZS', available: 900_000 }] });
    }
    if (method === 'GET') return ok({});
    const amounts = isJsonRecord(body) && Array.isArray(body.amounts) ? body.amounts : [];
    const items = amounts.map(({ employee_id, amount, expected_remaining }) => ({
      employeeId: employee_id,
      employeeName: employee_id,
      outcome: 'ready',
      recording: amount,
      remaining: expected_remaining,
    }));
    return ok({ items, wrote: true });
  });
}

async function openViewModel(first: PaymentTarget) {
  const host = { onMessage: jest.fn(), onRecorded: jest.fn() };
  const viewModel = createPayrollPaymentViewModel('token', first, host);
  viewModel.followBatches(true);
  await viewModel.load();
  return { viewModel, host, form: () => viewModel.store.getState().form };
}

/** The amounts of each sent batch, both reviewed and recorded ones. */
function sentAmounts() {
  return batches().map(({ amounts }) =>
    Array.isArray(amounts) ? Object.fromEntries(amounts.map(({ employee_id, amount }) => [employee_id, amount])) : {},
  );
}

function batches() {
  return sentRequests.flatMap(({ method, body }) => (method === 'POST' && isJsonRecord(body) ? [body] : []));
}

const NOVEMBER = { month: '2026-11', installmentDueOn: '2026-11-15' };
const JANUARY = { month: '2027-01', installmentDueOn: '2027-01-15' };
const MONTH_END = { installment: 'Month end', installmentDueOn: '2026-10-31' } as const;

it.each([
  ['the day on which the next month is due', {}, NOVEMBER, '2026-11-15', 'HIST-2026-11-15'],
  ['today where that is still to come', {}, JANUARY, '2026-12-30', 'HIST-2027-01-15'],
  ['the month end in place of a day before it', { paidOn: '2026-10-20' }, MONTH_END, '2026-10-31', 'HIST-2026-10-30'],
  ['the user’s own', { paidOn: '2026-11-03', reference: 'CHQ 12' }, MONTH_END, '2026-11-03', 'CHQ 12'],
])('pays another installment with a date and a reference of its own: %s', async (_, typed, next, day, reference) => {
  serve();
  const { viewModel, host } = await openViewModel(target({ Asha: DUE }));
  viewModel.change(typed);
  viewModel.follow(target({ Asha: DUE }, next), host);
  await viewModel.review();
  expect(batches()).toMatchObject([{ paid_on: day, batch_reference: reference }]);
});

it('pays what was typed as long as it can be paid, and names whom a colleague has paid', async () => {
  serve();
  const { viewModel, host, form } = await openViewModel(target({ Asha: DUE, Baraka: DUE }));
  viewModel.change({ amounts: { Asha: '20,000', Baraka: '100,000' } });
  await viewModel.review();
  expect(viewModel.store.getState().preview?.words).toMatch(/^Preview ready/);
  viewModel.follow(target({ Asha: DUE, Baraka: DUE, Chacha: DUE }), host);
  expect(viewModel.store.getState().preview).toBeNull();
  await viewModel.review();

  const paid = target({ Asha: 50_000, Baraka: 50_000, Chacha: 0 });
  viewModel.follow(paid, host);
  expect(formatColleaguePayments(paid.chosen, form())).toEqual([
    'Asha',
    'Baraka, now TZS 50,000',
    'Chacha, nothing is left',
  ]);
  await viewModel.review();
  viewModel.follow(target({ Asha: DUE, Baraka: DUE }, { installment: 'Month end' }), host);
  await viewModel.review();
  expect(sentAmounts()).toEqual([
    { Asha: 20_000, Baraka: 100_000 },
    { Asha: 20_000, Baraka: 100_000, Chacha: DUE },
    { Asha: 20_000, Baraka: 50_000 },
    { Asha: DUE, Baraka: DUE },
  ]);
});

it('selects the salary account, unless the user begins to choose while the accounts are loading', async () => {
  serve();
  const { viewModel: untouched } = await openViewModel(target({ Asha: DUE }));
  const viewModel = createPayrollPaymentViewModel('token', target({ Asha: DUE }), {
    onMessage() {},
    async onRecorded() {},
  });
  const loading = viewModel.load();
  viewModel.chooseSource(null);
  await loading;
  expect([untouched, viewModel].map(({ store }) => store.getState().form.fundingId)).toEqual(['b1', '']);
});

it('says why no review appears if a balance changes while it is running', async () => {
  serve();
  const { viewModel, host } = await openViewModel(target({ Asha: DUE }));
  viewModel.change({ amounts: { Asha: '5,000' } });
  const review = viewModel.review();
  viewModel.follow(target({ Asha: DUE - 1 }), host);
  await review;
  const { preview, said, form } = viewModel.store.getState();
  expect([preview, said.text, form.amounts]).toEqual([null, expect.stringMatching(/Preview again/), { Asha: '5,000' }]);
});

it('still says why a payment was refused after the new balance has loaded', async () => {
  const item = { employeeId: 'Asha', employeeName: 'Asha', outcome: 'failed', reason: 'The balance has changed.' };
  serve((_, body) => (isJsonRecord(body) && body.confirm ? ok({ items: [item], wrote: false }) : undefined));
  const { viewModel, host } = await openViewModel(target({ Asha: DUE }));
  await viewModel.review();
  await viewModel.record();
  viewModel.follow(target({ Asha: DUE - 1 }), host);
  // The panel shows this message only while the form has none of its own.
  expect([viewModel.store.getState().said.text, salaryRecordingStore.getState().latest?.said]).toEqual([
    '',
    expect.stringContaining(item.reason),
  ]);
});

it.each([
  ['the rest', 'answered', DUE - 20_000],
  ['the rest', 'lost and found in the books', DUE - 20_000],
  ['the rest', 'booked long after its answer was given up', DUE - 20_000],
  ['what was typed meanwhile', 'booked long after its answer was given up', 30_000],
] as const)('begins with %s after a part that was %s', async (_, end, next) => {
  const left = DUE - 20_000;
  const isLost = end !== 'answered';
  let isBooked = !end.startsWith('booked long');
  serve((url, body) => {
    if (isLost && isJsonRecord(body) && body.confirm) return new TransportFailure('ERR_NETWORK', 'Network Error');
    if (url.includes('by-reference')) return ok({ stored: true, payments: [{ employeeName: 'Asha', amount: 20_000 }] });
    if (!url.includes('summary')) return undefined;
    const employees = [{ employeeId: 'Asha', employeeName: 'Asha', remaining: isBooked ? left : DUE }];
    return ok({ installments: [{ label: '15th', employees }] });
  });
  const { viewModel, host, form } = await openViewModel(target({ Asha: DUE, Baraka: DUE }));
  viewModel.change({ amounts: { Asha: '20,000', Baraka: '' } });
  await viewModel.review();
  // The list may be read again before the end is known.
  if (isLost) viewModel.follow(target({ Asha: DUE, Baraka: DUE }), host);
  jest.useFakeTimers();
  await fastForward(viewModel.record());
  if (next !== left) viewModel.change({ amounts: { Asha: '30,000', Baraka: '' } });
  isBooked = true;
  await jest.advanceTimersByTimeAsync(6000);
  jest.useRealTimers();
  const rest = target({ Asha: left, Baraka: DUE });
  viewModel.follow(rest, host);
  expect(formatColleaguePayments(rest.chosen, form())).toEqual([]);
  await viewModel.review();
  expect(sentAmounts()).toEqual([{ Asha: 20_000 }, { Asha: 20_000 }, { Asha: next }]);
  viewModel.change({ paidOn: '2026-10-16' });
  await viewModel.record();
  const reviewFirst = 'Review Payment first. Confirm stays off until that review matches this employee list.';
  expect(host.onMessage).toHaveBeenLastCalledWith(reviewFirst, 'err');
});

it.each([
  ['says that nothing has been recorded', DUE, / Nothing has been recorded\.$/],
  ['says no such thing of somebody whom a colleague has paid in part', DUE - 1, /employee list\.$/],
])('before the review, it %s', async (_, left, words) => {
  serve();
  const { viewModel, host } = await openViewModel(target({ Asha: left }));
  await viewModel.record();
  expect(host.onMessage).toHaveBeenLastCalledWith(expect.stringMatching(words), 'err');
});

it('leaves it to the open panel to say that a salary is recorded, and says no more of the preview', async () => {
  serve();
  const { viewModel, host } = await openViewModel(target({ Asha: DUE }));
  await viewModel.review();
  const previewed: unknown[] = [];
  const stop = salaryRecordingStore.subscribe(() => previewed.push(viewModel.store.getState().preview?.words));
  host.onMessage.mockClear();
  await viewModel.record();
  stop();
  expect(previewed).toEqual(['', '']);
  expect(host.onMessage.mock.calls.filter(([text]) => text)).toEqual([]);
});

it.each([
  ['withdrawal', 'withdraws', 'amount', 'link_withdrawal_id'],
  ['expense', 'expensePayments', 'amountPaid', 'linked_expense_payment_id'],
])('pays one half out of the %s that the books have, and no second one', async (_, list, amount, link) => {
  const half = DUE / 2;
  let used = 0;
  serve((url, body) => {
    if (isJsonRecord(body) && body.confirm) used = half;
    return url.includes('funding-matches')
      ? ok({ [list]: [{ id: 'w1', paidOn: '2026-10-15', [amount]: half, alreadyAllocated: used }] })
      : undefined;
  });
  const { viewModel, host } = await openViewModel(target({ Asha: DUE }));
  viewModel.change({ amounts: { Asha: String(half) }, receipt: 'C9' });
  viewModel.chooseSalaryAccount('historical');
  await until(() => !viewModel.store.getState().isLookingForLinks);
  await viewModel.review();
  await viewModel.record();
  viewModel.follow(target({ Asha: half }), host);
  await until(() => !viewModel.store.getState().isLookingForLinks);
  await viewModel.review();
  expect(batches().map((batch) => [batch[link], batch.receipt])).toEqual([
    ['w1', 'C9'],
    ['w1', 'C9'],
    [null, null],
  ]);
});

function ok(data: object): Answer {
  return { data: { success: true, data } };
}

async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) await new Promise((resolve) => setTimeout(resolve, 5));
}

it('takes dollars from an account in dollars', async () => {
  const bank = { id: 'b1', name: 'SALARY ACCOUNT', currency: 'USD', available: 900 };
  serve((url) => (url.includes('funding-sources') ? ok({ banks: [bank] }) : undefined));
  const { viewModel } = await openViewModel(target({ Asha: DUE }));
  viewModel.change({ dollars: { amount: '20', rate: '2,500' } });
  expect(calculatePaymentState(viewModel.store.getState()).figures).toEqual({
    available: 900,
    deducted: 20,
    after: 880,
  });
});
