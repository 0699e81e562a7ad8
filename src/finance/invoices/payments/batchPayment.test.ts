import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests } from '../../../../test/platform/httpTransport';
import { batchPaymentForms, changeBatchPaymentLine, openBatchPaymentForm, submitBatchPayment } from './batchPayment';
import { buildInvoiceBatchPayRow } from './batchPaymentLines';

const BROKE_DOWN: Answer = { status: 500, data: { message: 'An unexpected error occurred.' } };

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

/** Opens the window for these invoices. `pay` presses "Pay selected" and returns the messages that the user reads. */
function openBatch(invoices: readonly JsonRecord[]) {
  const list = openTestList({ endpoint: '/invoices' });
  const rows = invoices.map(buildInvoiceBatchPayRow);
  const form = () => batchPaymentForms.getForm(list, NEW_RECORD_ID);
  openBatchPaymentForm(list, rows);
  form().updateDraft({ account: { id: 'bank', label: 'Bank' } });
  const pay = async (tzs: string) => {
    for (const row of rows) changeBatchPaymentLine(list, row, 'tzs', tzs);
    void submitBatchPayment(list);
    const read: string[] = [];
    await jest.advanceTimersByTimeAsync(400_000);
    for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
      read.push(`${dialog.title}: ${dialog.message}`);
      dialog.answer({ label: 'OK', value: undefined });
      await jest.advanceTimersByTimeAsync(1000);
    }
    return read;
  };
  return { form, pay };
}

it('tells that an earlier payment was booked when it got in before what is sent now', async () => {
  const invoice = { id: 'i', invoice_number: 'INV-7', invoice_type: 'tzs', unpaid_amount: 900 };
  const tried: JsonRecord[] = [];
  const booked: JsonRecord[] = [];
  let isOnline = true;
  answerRequests(({ method, body }): Answer => {
    if (!isOnline) return { status: 503 };
    if (method === 'GET') return { data: { data: { ...invoice, transactions: booked } } };
    tried.push(isJsonRecord(body) ? body : {});
    return BROKE_DOWN;
  });
  const { form, pay } = openBatch([invoice]);
  const unconfirmed = ['Not confirmed: Unconfirmed: INV-7. Look at the list before you pay again.'];
  expect(await pay('500')).toEqual(unconfirmed);
  isOnline = false;
  expect(await pay('500')).toEqual(unconfirmed);
  isOnline = true;
  booked.push({ id: 'late', ...tried[0] });
  expect(await pay('700')).toEqual([
    'Batch payment failed: Failed invoices: INV-7',
    expect.stringMatching(/^Recorded once: The payment of TZS 500 on invoice INV-7 /),
  ]);
  // The window closes, because its amounts don't include the earlier payment.
  expect(form().state.isOpen).toBe(false);
});

it('tells refused payments from unconfirmed ones', async () => {
  const answers: Readonly<Record<string, Answer>> = {
    paid: { data: { success: true } },
    locked: { status: 422, data: { message: 'This invoice is locked.' } },
    lost: BROKE_DOWN,
  };
  answerRequests(({ method, url }) =>
    method === 'GET'
      ? { data: { data: { unpaid_amount: 900 } } }
      : (answers[url.split('/').at(-1) ?? ''] ?? BROKE_DOWN),
  );
  const { pay } = openBatch(Object.keys(answers).map((id) => ({ id, invoice_type: 'tzs', unpaid_amount: 900 })));
  expect(await pay('500')).toEqual([
    'Partial success: Paid 1 invoice(s). Failed to post: locked\nUnconfirmed: lost. Look at the list before you pay again.',
  ]);
  // Nothing is sent, because the first payment may still have been recorded.
  const later = openBatch([{ id: 'lost', invoice_type: 'tzs', unpaid_amount: 900 }]);
  expect(await later.pay('400')).toEqual(['Not confirmed: Unconfirmed: lost. Look at the list before you pay again.']);
});

it('converts what is typed for an invoice at its own rate', async () => {
  answerRequests(() => ({ status: 422 }));
  const dollars = { invoice_type: 'usd', unpaid_amount_usd: 100 };
  const { form, pay } = openBatch([
    { ...dollars, id: 'old', unpaid_amount: 250_000 },
    { ...dollars, id: 'new', unpaid_amount: 500_000 },
  ]);
  await pay('50,000');
  expect(form().state.draft.lines).toMatchObject({ old: { usd: '20' }, new: { usd: '10' } });
});
