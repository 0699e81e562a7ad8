import { currentDialog } from '@/platform/dialogs';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { filterDueOrders, NO_DUE_FILTERS } from './longDueOrders';
import { createLongDueViewModel } from './longDueViewModel';
import { payDueOrders } from './payDueOrders';

beforeAll(() => jest.useFakeTimers({ now: Date.parse('2026-06-30T09:00:00Z') }));
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

function order(id: string, supplier: string, unpaid: number) {
  const day = `2026-05-0${id.slice(-1)}`;
  return { id, supplier_id: supplier, supplier_name: `Firm ${supplier}`, unpaid_amount: unpaid, order_date: day };
}

const ORDERS = [order('a2', 'A', 20), order('a1', 'A', 10), order('b1', 'B', 5), order('c1', '', 7)];

interface Run {
  /** The server's answers, by the id of the first order in each payment. */
  readonly answers: Readonly<Record<string, Answer>>;
  /** Ids of the orders that are unpaid afterwards. Null if the list can't be reloaded. */
  readonly unpaid: readonly string[] | null;
}

/** Pays all orders. Returns the question, the requests and the final message. */
async function pay({ answers, unpaid }: Run) {
  let isSent = false;
  answerRequests(({ method, url, body }) => {
    if (method === 'POST') {
      isSent = true;
      const { order_ids: ids } = JSON.parse(JSON.stringify(body));
      return answers[ids[0]] ?? LOST;
    }
    if (!url.includes('summary=1') || (isSent && !unpaid)) return { status: 404 };
    const listed = ORDERS.map((one) => (isSent && !unpaid?.includes(one.id) ? { ...one, unpaid_amount: 0 } : one));
    return { data: { data: listed } };
  });
  const viewModel = createLongDueViewModel('token');
  await viewModel.load();
  const run = payDueOrders(viewModel, viewModel.store.getState().orders);
  await jest.advanceTimersByTimeAsync(0);
  const question = currentDialog();
  void payDueOrders(viewModel, viewModel.store.getState().orders);
  question?.answer({ label: 'Pay', value: true });
  await jest.advanceTimersByTimeAsync(200_000);
  const told = currentDialog();
  told?.answer({ label: 'OK', value: false });
  await run;
  const sent = sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
  return { viewModel, question: question?.message, sent, title: told?.title, told: told?.message };
}

it('pays supplier by supplier, and asks only about what it will send', async () => {
  const { question, sent, title, told } = await pay({
    answers: {
      a1: { data: { data: { paid_count: 1, skipped_count: 1, total_paid: 10, paid_order_ids: ['a1'] } } },
      b1: { status: 422, data: { message: 'This supplier is closed.' } },
    },
    unpaid: ['a2', 'b1', 'c1'],
  });
  expect(question).toContain('3 order(s) · TZS 35.\n1 order(s) without a supplier are left out.');
  expect(sent).toMatchObject([{ order_ids: ['a1', 'a2'] }, { order_ids: ['b1'] }]);
  expect(title).toBe('Paid');
  expect(told).toContain('Firm A: paid 1 · TZS 10 · skipped 1\nFirm B: This supplier is closed.');
});

it('reads from the list what became of a payment whose answer was lost', async () => {
  const nameless: Answer = { data: { data: { paid_count: 1, total_paid: 5 } } };
  const { title, told } = await pay({ answers: { b1: nameless }, unpaid: ['a2', 'b1', 'c1'] });
  expect([title, told]).toEqual([
    'Paid',
    expect.stringContaining('Firm A: paid 1 · TZS 10 · skipped 1\nFirm B: paid 0'),
  ]);
});

it('pays nothing more until the list was read after a lost answer', async () => {
  const { viewModel, title, told } = await pay({ answers: {}, unpaid: null });
  expect(title).toBe('Pay orders');
  expect(told).toContain("Firm A: we don't know whether 2 order(s) were paid");
  await payDueOrders(viewModel, viewModel.store.getState().orders);
  expect(currentDialog()).toBeNull();
  answerRequests(() => ({ data: { data: ORDERS } }));
  await viewModel.load();
  void payDueOrders(viewModel, viewModel.store.getState().orders);
  expect(currentDialog()?.title).toBe('Pay orders');
});

it('narrows the list by supplier, type and age', () => {
  const typed = ORDERS.map((one, index) => ({ ...one, order_type: index === 0 ? 'Stock' : 'direct' }));
  const found = (filters: Partial<typeof NO_DUE_FILTERS>) =>
    filterDueOrders(typed, { ...NO_DUE_FILTERS, ...filters }).map(({ id }) => id);
  expect(found({ supplierId: 'A', supplierText: 'Firm A' })).toEqual(['a2', 'a1']);
  expect(found({ supplierId: 'gone', supplierText: 'firm b' })).toEqual(['b1']);
  expect([found({ type: 'stock' }), found({ age: '60' }), found({ age: '90' })]).toEqual([
    ['a2'],
    ['a1', 'b1', 'c1'],
    [],
  ]);
});
