import { loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import {
  type Answer,
  answerRequests,
  TransportFailure,
  type TransportRequest,
} from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';
import { getSupplierLedger, loadAllSupplierExpenses } from '../ledger/supplierLedger';
import { supplierKind } from '../list/supplierKind';
import { selectedPayRows } from './paySelection';
import { recordSupplierExpensePayments, supplierPaymentForms } from './recordPayments';
import { selectPayableExpenses } from './selectInRange';

beforeAll(() => jest.useFakeTimers());
beforeEach(async () => {
  storedTexts.clear();
  await loadUnconfirmedSubmissions();
});
afterEach(closeTestLists);

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const refusal = (message: string): Answer => ({ status: 422, data: { message } });

/** Four unpaid expenses of one supplier, 100 each. `sent` has the payments. */
async function openBooks(answer: (request: TransportRequest, book: (...ids: string[]) => void) => Answer) {
  const paid = new Set<string>();
  const sent: { readonly path: string; readonly key: unknown }[] = [];
  const state = { canRead: true, answer };
  answerRequests((request) => {
    const { method, url, body } = request;
    if (method === 'POST') {
      sent.push({
        path: url.replace(/^.*\/api/, ''),
        key: isJsonRecord(body) && body.client_request_key,
      });
      return state.answer(request, (...ids) => {
        for (const id of ids) paid.add(id);
      });
    }
    if (!url.includes('/expenses/suppliers/s1')) return { data: { data: [] } };
    if (!state.canRead) return { status: 403, data: {} };
    const items = ['a', 'b', 'c', 'd'].map((id) => ({
      id,
      supplier_id: 's1',
      total_amount: 100,
      paid_amount: paid.has(id) ? 100 : 0,
      status: paid.has(id) ? 'paid' : 'unpaid',
    }));
    return { data: { data: { items, total: 4 } } };
  });
  const list = openTestList({ endpoint: '/suppliers', kinds: [supplierKind] });
  const settle = () => jest.advanceTimersByTimeAsync(600_000);
  void loadAllSupplierExpenses(list, 's1');
  await settle();
  selectPayableExpenses(list, getSupplierLedger(list, 's1').rows);
  const pay = async (payment_date: string) => {
    supplierPaymentForms.getForm(list, NEW_RECORD_ID).open({ payment_date, description: '' });
    void recordSupplierExpensePayments(list);
    await settle();
    const dialog = currentDialog();
    if (dialog?.choices[0]) dialog.answer(dialog.choices[0]);
    return `${dialog?.title}: ${dialog?.message}`;
  };
  return { state, paid, sent, pay, left: () => selectedPayRows(list).map(({ id }) => id) };
}

it('sends nothing after a colleague has paid some of the expenses, and shows what is left', async () => {
  const { paid, sent, pay, left } = await openBooks(() => ({ data: { data: {} } }));
  paid.add('a');
  expect(await pay('2026-03-01')).toMatch(/^Amounts have changed: .*Still unpaid: 3 — TZS 300\./);
  expect([sent.length, left()]).toEqual([0, ['b', 'c', 'd']]);
  expect(await pay('2026-03-01')).toMatch(/^Success: 3 payment\(s\) recorded — TZS 300 total/);
});

it('counts payments as recorded that the books have although the answer was lost', async () => {
  const { sent, pay, left } = await openBooks((_request, book) => {
    book('a', 'b', 'c');
    return LOST;
  });
  expect(await pay('2026-03-01')).toMatch(/^Not confirmed: 3 payment\(s\) recorded — TZS 300\./);
  expect(left()).toEqual(['d']);
  expect(sent.map(({ path }) => path)).toEqual(['/expense-payments']);
});

it('sends nothing more before the books could be read, then the same rows under the same key', async () => {
  const { state, sent, pay, left } = await openBooks(() => LOST);
  state.canRead = false;
  expect(await pay('2026-03-02')).toMatch(/^Not confirmed: .*Couldn't check whether the expenses are paid/s);
  expect(await pay('2026-03-02')).toMatch(/Couldn't check whether the expenses are paid/);
  expect([sent.length, left().length]).toEqual([1, 4]);
  state.canRead = true;
  expect(await pay('2026-03-02')).toMatch(/^Last payment checked: Your last payment was not recorded/);
  state.answer = () => ({ data: { data: {} } });
  expect(await pay('2026-03-02')).toMatch(/^Success: 4 payment\(s\) recorded — TZS 400 total/);
  expect(sent.length).toBe(2);
  expect(sent[0]?.key).toBe(sent[1]?.key);
});

it('pays nothing one by one while an earlier try of the batch may still be booked', async () => {
  const { state, sent, pay, left } = await openBooks(() => LOST);
  expect(await pay('2026-03-04')).toMatch(/^Not confirmed/);
  state.answer = () => ({ status: 429, data: { message: 'Busy.' } });
  expect(await pay('2026-03-04')).toMatch(/^Not confirmed/);
  expect(new Set(sent.map(({ path, key }) => `${path} ${key}`)).size).toBe(1);
  expect(left().length).toBe(4);
});

it('pays one by one after a refusal, and names the sum that was recorded', async () => {
  const { sent, pay, left } = await openBooks(({ url }, book) => {
    const id = url.split('/').at(-1) ?? '';
    if (id === 'expense-payments') return refusal('Too many.');
    if (id === 'b') return refusal('This expense is locked.');
    book(id);
    return { data: { data: {} } };
  });
  expect(await pay('2026-03-03')).toMatch(
    /^Payment failed: This expense is locked\.\s+3 payment\(s\) recorded — TZS 300\./,
  );
  expect(left()).toEqual(['b']);
  expect(new Set(sent.map(({ key }) => key)).size).toBe(5);
});
