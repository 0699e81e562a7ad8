import { currentDialog, subscribeDialogs } from '@/platform/dialogs';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { createOrderPlansViewModel } from './orderPlansViewModel';
import { payAllDueForSupplier, payPlanInstallment } from './payInstallments';

it('pays no due instalments while one of them waits for its answer', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  const plan = { id: 'p1', order_id: 'o1', status: 'active', next_payment_date: '2026-01-05', installment_amount: 10 };
  answerRequests(({ method, url }) => {
    if (method === 'POST') return new TransportFailure('ECONNABORTED', 'timeout');
    if (url.includes('/order-payment-plans')) return { data: { data: [plan] } };
    return { data: { data: { items: [], offset: 0, total: 0 } } };
  });
  const told: string[] = [];
  const stop = subscribeDialogs(() => {
    const dialog = currentDialog();
    if (!dialog) return;
    told.push(`${dialog.title}: ${dialog.message}`);
    const agreed = dialog.choices.filter(({ label }) => ['Pay', 'Pay all due', 'OK'].includes(label));
    queueMicrotask(() => agreed.forEach(dialog.answer));
  });
  const viewModel = createOrderPlansViewModel();
  viewModel.open({ token: 'token', supplierId: 's1', status: 'all', registration: '' });
  await viewModel.reload();
  const [due] = viewModel.store.getState().plans;
  if (!due) throw new Error('The plan was not read.');

  await payPlanInstallment(viewModel, { supplierName: 'A' }, due);
  await payAllDueForSupplier(viewModel, { supplierName: 'A' });
  stop();
  expect(sentRequests.filter(({ method }) => method === 'POST').map(({ url }) => url.split('/').at(-1))).toEqual([
    'pay-now',
  ]);
  expect(told).toEqual([
    expect.stringMatching('^Pay installment: '),
    expect.stringMatching('^Not confirmed: '),
    expect.stringMatching('^Pay due installments: '),
    expect.stringMatching('Send that one again first.'),
  ]);
});
