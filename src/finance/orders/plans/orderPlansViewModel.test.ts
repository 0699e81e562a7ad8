import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { writeEndListeners } from '@/core/http/trackWrite';
import { currentDialog } from '@/platform/dialogs';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';

import { readOrderPaymentPlan } from './orderPlan';
import { getShownForm, showLoadedPlans } from './orderPlansState';
import { createOrderPlansViewModel } from './orderPlansViewModel';
import { paySelectedOrdersNow } from './payOrders';
import { createPlan } from './savePlans';
import { selectAllUnplannedOrders, selectOrdersWithinBudget, toggleOrderToPay } from './selectOrdersToPay';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));

const FOCUS = { token: 'token', supplierId: 's1', status: 'all', registration: '' } as const;

/** 250 unpaid orders of 10 shillings. A search finds ids that start with the text. Writes get no answer. */
function answerOrders(): string[] {
  const asked: string[] = [];
  answerRequests(({ method, url }) => {
    if (method !== 'GET') return new TransportFailure('ERR_NETWORK', 'Network Error');
    const { pathname, searchParams } = new URL(url, 'http://api.test');
    if (!pathname.endsWith('/stock-orders/suppliers/s1')) return { data: { data: [] } };
    asked.push(String(searchParams));
    const ids = searchParams.get('ids')?.split(',') ?? Array.from({ length: 250 }, (_, index) => `o${index}`);
    const found = ids.filter((id) => id.startsWith(searchParams.get('search') ?? ''));
    const offset = Number(searchParams.get('offset'));
    const items = found.slice(offset, offset + Number(searchParams.get('limit')));
    const total = found.length;
    return {
      data: { data: { items: items.map((id) => ({ id, order_person_name: id, unpaid_amount: 10 })), offset, total } },
    };
  });
  return asked;
}

it('drops all pages of a search that has changed meanwhile', async () => {
  answerOrders();
  const viewModel = createOrderPlansViewModel();
  viewModel.open(FOCUS);
  await jest.advanceTimersByTimeAsync(1000);
  const all = viewModel.loadAllPayableOrders();
  viewModel.searchRegistration({ text: 'o24', isExact: false });
  await jest.advanceTimersByTimeAsync(5000);
  expect(await all).toBeNull();
  expect(viewModel.store.getState().orders).toHaveLength(11);
  // The text is changed and changed back at once, so the orders on screen still match.
  viewModel.searchRegistration({ text: 'o2', isExact: false });
  viewModel.searchRegistration({ text: 'o24', isExact: false });
  const asked = answerOrders();
  await jest.advanceTimersByTimeAsync(1000);
  expect(asked).toEqual([]);
  viewModel.searchRegistration({ text: 'o249', isExact: false });
  await jest.advanceTimersByTimeAsync(1000);
  expect(viewModel.store.getState().orders).toHaveLength(1);
});

it('reads the funds again when one comes back from a top-up', async () => {
  answerOrders();
  const viewModel = createOrderPlansViewModel();
  const stop = viewModel.followedFunds.start();
  viewModel.open(FOCUS);
  await jest.advanceTimersByTimeAsync(1000);
  viewModel.followedFunds.setVisible(false);
  writeEndListeners.tell('/supplier-topup');
  answerRequests(() => ({ data: { data: { available_amount: 900 } } }));
  viewModel.followedFunds.setVisible(true);
  await jest.advanceTimersByTimeAsync(1000);
  stop();
  expect(viewModel.store.getState().funds).toBe(900);
});

it('selects no orders that already have a payment plan, also if the plans load later', () => {
  const viewModel = createOrderPlansViewModel();
  const orders = ['planned', 'other'].map((id) => ({ id, unpaid_amount: 10 }));
  const selected = () => [...viewModel.store.getState().selection.keys()];
  viewModel.store.setState({ orders });
  selectOrdersWithinBudget(viewModel);
  expect(selected()).toEqual(['other', 'planned']);
  viewModel.store.setState(showLoadedPlans([readOrderPaymentPlan({ order_id: 'planned', status: 'active' })]));
  expect(selected()).toEqual(['other']);
  selectOrdersWithinBudget(viewModel);
  expect(selected()).toEqual(['other']);
});

it('pays no order before it is known which ones have a payment plan', async () => {
  answerOrders();
  const viewModel = createOrderPlansViewModel();
  viewModel.open(FOCUS);
  await jest.advanceTimersByTimeAsync(1000);
  viewModel.store.setState({ arePlansLoaded: false, isLoadingPlans: true, selection: new Map([['o1', 10]]) });
  void paySelectedOrdersNow(viewModel, { supplierName: 'Fundi' });
  await jest.advanceTimersByTimeAsync(5000);
  expect(currentDialog()).toBeNull();
});

it('pays and plans only selected orders that the registration name filter shows', async () => {
  answerOrders();
  const viewModel = createOrderPlansViewModel();
  viewModel.open(FOCUS);
  await jest.advanceTimersByTimeAsync(1000);
  selectAllUnplannedOrders(viewModel);
  viewModel.searchRegistration({ text: 'o1', isExact: false });
  await jest.advanceTimersByTimeAsync(1000);
  for (const [act, count] of [
    [paySelectedOrdersNow, 'Pay 11 order(s) · TZS 110 '],
    [createPlan, 'Records: 11\n'],
  ] as const) {
    const action = act(viewModel, { supplierName: 'Fundi' });
    await jest.advanceTimersByTimeAsync(1000);
    const question = currentDialog();
    expect(question?.message).toContain(count);
    question?.answer({ label: 'Cancel', value: false });
    await action;
  }
});

it('pays selected orders from later pages, and checks them if no answer comes', async () => {
  answerOrders();
  const viewModel = createOrderPlansViewModel();
  viewModel.open(FOCUS);
  for (const text of ['o24', '']) {
    viewModel.searchRegistration({ text, isExact: false });
    await jest.advanceTimersByTimeAsync(1000);
    if (text) selectAllUnplannedOrders(viewModel);
  }
  void paySelectedOrdersNow(viewModel, { supplierName: 'Fundi' });
  await jest.advanceTimersByTimeAsync(1000);
  const question = currentDialog();
  expect(question?.message).toContain('Pay 11 order(s) · TZS 110 ');

  // The user looks for other orders before the payment fails.
  question?.choices.filter(({ label }) => label === 'Pay').forEach(question.answer);
  viewModel.searchRegistration({ text: 'o1', isExact: false });
  await jest.advanceTimersByTimeAsync(200_000);
  expect(currentDialog()?.message).toContain('11 of these 11 orders are still unpaid.');
  expect(getUnconfirmedSubmissions()).toHaveLength(1);
});

it('proposes the installment of the only selected order that the filter shows', () => {
  const viewModel = createOrderPlansViewModel();
  const orders = ['Simba', 'Twiga'].map((name, index) => ({
    id: name,
    order_person_name: name,
    unpaid_amount: 900 - 600 * index,
  }));
  viewModel.store.setState({ orders });
  const proposed = [...orders, ...orders].map((order, index) => {
    viewModel.searchRegistration({ text: order.id, isExact: true });
    if (index < orders.length) toggleOrderToPay(viewModel, order);
    return getShownForm(viewModel.store.getState()).amount;
  });
  expect(proposed).toEqual(['300', '100', '300', '100']);
});

it('adds up what more than 100 orders owe by now', async () => {
  const asked = answerOrders();
  const viewModel = createOrderPlansViewModel();
  viewModel.open(FOCUS);
  await jest.advanceTimersByTimeAsync(1000);
  asked.length = 0;
  const refresh = viewModel.refreshOrders(Array.from({ length: 250 }, (_, index) => `o${index}`));
  await jest.advanceTimersByTimeAsync(5000);
  expect((await refresh).unpaid).toBe(2500);
  expect(asked).toHaveLength(3);
});
