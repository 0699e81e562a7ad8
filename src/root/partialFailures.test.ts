import { readOrderPaymentPlan } from '@/finance/orders/plans/orderPlan';
import { createOrderPlanDraft } from '@/finance/orders/plans/orderPlansState';
import { createOrderPlansViewModel } from '@/finance/orders/plans/orderPlansViewModel';
import { paySelectedPlanInstallments } from '@/finance/orders/plans/payInstallments';
import { createPlan } from '@/finance/orders/plans/savePlans';
import { getSupplierLedger, supplierLedgerSlice } from '@/finance/suppliers/ledger/supplierLedger';
import { fixSelectedOverpayments, selectOverpaidExpenses } from '@/finance/suppliers/overpaid/fixOverpaid';
import { currentDialog } from '@/platform/dialogs';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests } from '../../test/platform/httpTransport';

const IDS = ['r1', 'r2', 'r3'];
const UNPAID = IDS.map((id) => ({
  id,
  order_id: id,
  status: 'active',
  next_payment_date: '2026-01-05',
  total_amount: 900,
  unpaid_amount: 900,
}));
const OVERPAID = IDS.map((id) => ({ id, total_amount: 900, paid_amount: 1000, unpaid_amount: 0 }));

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(() => {
  closeTestLists();
  for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
    dialog.choices.filter(({ tone }) => tone === 'cancel').forEach(dialog.answer);
  }
});

it.each<readonly [what: string, press: () => unknown]>([
  [
    'corrected payments',
    () => {
      const list = openTestList({ endpoint: '/suppliers' });
      // This one was corrected after it was selected. Its rest is unpaid.
      const corrected = { id: 'corrected', total_amount: 900, paid_amount: 500, unpaid_amount: 400 };
      const rows = [corrected, ...OVERPAID];
      list.write(supplierLedgerSlice, { ledgers: { s1: { ...getSupplierLedger(list, 's1'), rows } } });
      selectOverpaidExpenses(list, [{ ...corrected, paid_amount: 1000, unpaid_amount: 0 }, ...OVERPAID]);
      return fixSelectedOverpayments(list, 's1', async () => {});
    },
  ],
  [
    'payment plans',
    () => {
      const viewModel = createOrderPlansViewModel();
      viewModel.open({ token: 'token', supplierId: 's1', status: 'all', registration: '' });
      const form = { ...createOrderPlanDraft(), amount: '300' };
      viewModel.store.setState({ arePlansLoaded: true, selection: new Map(IDS.map((id) => [id, 900])), form });
      return createPlan(viewModel, { supplierName: 'A' });
    },
  ],
  [
    'installments',
    () => {
      const viewModel = createOrderPlansViewModel();
      viewModel.open({ token: 'token', supplierId: 's1', status: 'all', registration: '' });
      // This one was paid after it was selected. Its next installment isn't due yet.
      const paid = { ...UNPAID[0], id: 'paid', next_payment_date: '2027-02-05' };
      const plans = [paid, ...UNPAID].map(readOrderPaymentPlan);
      viewModel.store.setState({ arePlansLoaded: true, plans, planIdsToPay: new Set(['paid', ...IDS]) });
      return paySelectedPlanInstallments(viewModel, { supplierName: 'A' });
    },
  ],
])('of three %s, one that is refused is told as such', async (_what, press) => {
  let writes = 0;
  answerRequests(({ method }) => {
    if (method === 'GET') return { data: { success: true, data: UNPAID } };
    writes += 1;
    return writes === 2 ? { status: 422, data: { message: 'Period closed.' } } : { data: { success: true, data: {} } };
  });
  void press();
  await jest.advanceTimersByTimeAsync(5000);
  const question = currentDialog();
  question?.choices.filter(({ tone }) => tone !== 'cancel').forEach(question.answer);
  await jest.advanceTimersByTimeAsync(20_000);
  expect(writes).toBe(3);
  expect(currentDialog()?.message).toMatch(/\b2\b.*(1 failed|failed: 1)/is);
});
