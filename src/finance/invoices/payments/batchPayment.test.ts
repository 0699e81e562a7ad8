import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests } from '../../../../test/platform/httpTransport';

import { batchPayRow } from './batchLines';
import { batchPaymentForms, fillBatchForm, submitInvoiceBatch, typeBatchLine } from './batchPayment';

const BROKE_DOWN: Answer = { status: 500, data: { message: 'An unexpected error occurred.' } };

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

it('tells that an earlier payment was booked when it got in before what is sent now', async () => {
  const invoice = { id: 'i', invoice_number: 'INV-7', invoice_type: 'tzs', unpaid_amount: 900 };
  const tried: JsonRecord[] = [];
  const booked: JsonRecord[] = [];
  answerRequests(({ method, body }): Answer => {
    if (method === 'GET') return { data: { data: { ...invoice, transactions: booked } } };
    tried.push(isJsonRecord(body) ? body : {});
    return BROKE_DOWN;
  });
  const list = openTestList({ endpoint: '/invoices' });
  const row = batchPayRow(invoice);
  const form = () => batchPaymentForms.at(list, NEW_RECORD);
  fillBatchForm(list, [row]);
  form().type({ account: { id: 'bank', label: 'Bank' } });

  const pay = async (tzs: string) => {
    typeBatchLine(list, row, 'tzs', tzs);
    void submitInvoiceBatch(list);
    const read: string[] = [];
    await jest.advanceTimersByTimeAsync(200_000);
    for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
      read.push(`${dialog.title}: ${dialog.message}`);
      dialog.answer({ label: 'OK', value: undefined });
      await jest.advanceTimersByTimeAsync(1000);
    }
    return read;
  };
  expect(await pay('500')).toEqual(['Batch payment failed: Failed invoices: INV-7']);
  booked.push({ id: 'late', ...tried[0] });
  expect(await pay('700')).toEqual([
    'Batch payment failed: Failed invoices: INV-7',
    expect.stringMatching(/^Recorded once: The payment of TZS 500 on invoice INV-7 /),
  ]);
  // The window closes, because its amounts don't include the earlier payment.
  expect(form().state.isOpen).toBe(false);
});
