import { isJsonRecord } from '@/core/json/jsonRecord';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createPaymentDesk } from './paymentDesk';
import type { PaymentTarget } from './paymentForm';

beforeEach(() => setBuildConfig({ settings: {} }));

const target = (remaining: number): PaymentTarget => ({
  month: '2027-03',
  payrollMonth: 'March 2027',
  installment: '15th',
  installmentDueOn: '2027-03-15',
  periodStart: '2027-03-01',
  periodEnd: '2027-03-31',
  rows: [
    {
      employeeId: 'e1',
      employeeCode: 'E1',
      employeeName: 'Asha',
      due: 500,
      paid: 500 - remaining,
      remaining,
      preferredMethod: 'bank',
    },
  ],
});

it('pays no second half out of the withdrawal that has paid the first', async () => {
  let used = 0;
  answerRequests(({ url, method, body }) => {
    const withdrawal = { id: 'w1', paidOn: '2027-03-15', amount: 250, alreadyAllocated: used };
    const item = { employeeId: 'e1', employeeName: 'Asha', outcome: 'ready', recording: 250, remaining: 500 };
    if (url.includes('funding-sources')) {
      return ok({ banks: [{ id: 'b1', name: 'SALARY ACCOUNT', currency: 'TZS', available: 9000 }] });
    }
    if (method === 'GET') return ok({ withdraws: [withdrawal] });
    if (isJsonRecord(body) && body.confirm) used = 250;
    return ok({ items: [item], wrote: true });
  });
  const host = { onMessage: jest.fn(), onRecorded: async () => desk.follow(target(250), host) };
  const desk = createPaymentDesk('token', target(500), host);
  await desk.load();
  const links = () => desk.store.getState().form.links;
  desk.change({ amounts: { e1: '250' } });
  desk.chooseSalaryAccount('historical');
  await until(() => links().salaryWithdrawId === 'w1');
  await desk.review();
  await desk.record();
  await until(() => !desk.store.getState().isLookingForLinks);
  expect(desk.store.getState().form.amounts).toEqual({ e1: '250' });
  await desk.review();
  const sent = sentRequests.flatMap(({ method, body }) => (method === 'POST' && isJsonRecord(body) ? [body] : []));
  expect(sent.map((batch) => batch.link_withdrawal_id)).toEqual(['w1', 'w1', null]);
});

function ok(data: object) {
  return { data: { success: true, data } };
}

async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) await new Promise((resolve) => setTimeout(resolve, 5));
}
