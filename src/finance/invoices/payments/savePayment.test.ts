/*
 * Runs the correction of a saved payment from the opened form to the request body, with a faked
 * server and clock. Each case opens the form on an old copy of the payment, types a change and
 * saves while the server already returns a newer copy. Changes to different fields are merged and
 * sent at once. A change to the same field or group first shows errors and sends nothing, and a
 * second save then sends what the user typed.
 */
import { currentDialog } from '@/platform/dialogs';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';

import { buildBookedPaymentDraft } from './bookedPayment';
import { invoicePaymentForms, submitInvoicePayment } from './savePayment';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const INVOICE = { id: 'i', invoice_type: 'usd', total_amount: 26_500_000, total_amount_usd: 10_000 };
const PAYMENT = {
  id: 'p',
  account_id: 'a',
  amount_paid: 12_983_807.5,
  amount_paid_usd: 4899.55,
  payment_date: '2026-03-05',
  description: 'Advance',
};

/**
 * The body expected when nothing is typed and nobody else changed the payment; each case overrides
 * its own fields. The amounts keep their cents, 12,983,807.5 and 4,899.55, although the form shows
 * whole numbers, because untouched texts are sent as booked.
 */
const SENT = {
  transaction_id: 'p',
  payment_type_id: 'bank',
  account_id: 'a',
  payment_date: '2026-03-05',
  description: 'Advance',
  include_vat_on_bank_deposit: false,
  amount_paid: PAYMENT.amount_paid,
  amount_paid_usd: PAYMENT.amount_paid_usd,
};

// Each row holds a name, what the user types, what the colleague saved, the fields that differ in
// the body, and the expected errors. In the last row the user touches only `account`, yet
// `supplier` is marked too, because payment type, account and supplier are merged as one group.
it.each([
  [
    'another field',
    { description: '' },
    { payment_date: '2026-03-07' },
    { description: '', payment_date: '2026-03-07' },
    {},
  ],
  [
    'the same field',
    { payment_date: '2026-03-06' },
    { payment_date: '2026-03-07' },
    { payment_date: '2026-03-06' },
    { payment_date: expect.stringContaining('7 Mar 2026') },
  ],
  [
    'a supplier instead of the account',
    { account: { id: 'b', label: 'Petty cash' } },
    { account_id: null, supplier_id: 's', supplier_name: 'Puma' },
    { account_id: 'b' },
    { account: expect.stringContaining('Puma'), supplier: expect.stringContaining('Puma') },
  ],
])(
  'keeps what a colleague has corrected meanwhile, and all cents: %s',
  async (_case, typed, correction, sent, errors) => {
    const now = { ...PAYMENT, ...correction };
    // Only a GET for the invoice itself returns the colleague's version. Other requests, such as
    // the list and the correction, get an empty list.
    answerRequests(({ method, url }) => ({
      data: { data: method === 'GET' && url.endsWith('/i') ? { ...INVOICE, transactions: [now] } : [] },
    }));
    const list = openTestList({ endpoint: '/invoices' });
    const form = () => invoicePaymentForms.getForm(list, 'p');
    const bodies = () => sentRequests.flatMap(({ method, body }) => (method === 'GET' ? [] : [body]));
    const save = async () => {
      // Not awaited here, because the promise may depend on timers that only move on the next
      // line. The empty `payAgain` is enough, since a correction never reports an earlier payment.
      void submitInvoicePayment(list, 'p', () => {}, list.reload);
      await jest.advanceTimersByTimeAsync(60_000);
      currentDialog()?.answer({ label: 'OK', value: undefined });
    };
    // Built from `PAYMENT` and not from `now`, so that the form starts out behind the server.
    const opened = buildBookedPaymentDraft(list, INVOICE, PAYMENT);
    form().open({ ...opened, invoiceId: 'i', invoiceName: '', paymentId: 'p', file: null });
    form().updateDraft(typed);
    await save();
    expect(form().state.errors).toEqual(errors);
    // The first save must have stopped before the correction was sent. The second goes through
    // because the user has now seen the newer values.
    if (Object.keys(errors).length > 0) {
      expect(bodies()).toEqual([]);
      await save();
    }
    expect(bodies()).toEqual([{ ...SENT, ...sent }]);
  },
);
