/*
 * Runs the booking, checking and correcting of payments against a fake server whose answers can
 * fail even though it has booked the payment. The tests then look at what was booked and sent, not
 * just at what the calls return. The tested module remembers booked payments by form for as long
 * as it is loaded, and clearing the stored texts doesn't reach that memory, so each new payment
 * here needs a form name of its own.
 */
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';
import { bookInvoicePayment, checkUnconfirmedPayment, correctInvoicePayment } from './bookInvoicePayment';

/**
 * Neither this nor the status 500 below tells whether the payment was booked, so the code under
 * test has to look at the invoice.
 */
const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const BROKE_DOWN: Answer = { status: 500, data: { success: false, message: 'An unexpected error occurred.' } };
const payment = (form: string, amount_paid: number) => ({ form, fields: { amount_paid }, file: null });

// Retries wait between attempts. With fake timers, settled can skip those waits.
beforeAll(() => jest.useFakeTimers());
beforeEach(() => storedTexts.clear());

/** A server that books each payment once per key, and then sends the given answer. */
function serve(invoice: { unpaid: number; tellsPayments?: boolean }, answer: { now: Answer | null; books: boolean }) {
  // Keyed by request key, so a retry with the same key adds nothing. The map is returned so that a
  // test can read it or add a late payment by hand.
  const booked = new Map<string, JsonRecord>();
  answerRequests(({ method, body }) => {
    if (method === 'GET') {
      const paid = [...booked.values()].reduce((sum, { amount_paid }) => sum + Number(amount_paid), 0);
      // Without the list, only the lower balance shows a payment: 900 becomes 400 after 500 is
      // booked.
      const transactions = invoice.tellsPayments ? [...booked.values()] : undefined;
      return { data: { data: { id: 'i', unpaid_amount: invoice.unpaid - paid, transactions } } };
    }
    const { client_request_key, ...sent } = isJsonRecord(body) ? body : {};
    const key = String(client_request_key);
    if (answer.books && !booked.has(key)) booked.set(key, { id: `p${booked.size}`, ...sent });
    // Read at each request, so a test can change the answer halfway. Null means a clear answer
    // with the booked record.
    return answer.now ?? { data: { data: booked.get(key) } };
  });
  return booked;
}

/** Skips the pauses between retries. */
async function settled<T>(work: Promise<T>): Promise<T | string> {
  // The catch is attached before the clock moves, so a failure during the retries becomes its
  // message and not an unhandled rejection.
  const done = work.catch((error: Error) => error.message);
  await jest.advanceTimersByTimeAsync(120_000);
  return done;
}

const keysSent = () =>
  new Set(sentRequests.filter(({ method }) => method === 'POST').map(({ headers }) => headers['Idempotency-Key']));

it.each([
  ['a lost answer', LOST, true],
  ['an unexpected error', BROKE_DOWN, true],
  ['an unexpected error, seen by the balance alone', BROKE_DOWN, false],
])('reports a payment as recorded after %s when the invoice shows it', async (_case, now, tellsPayments) => {
  const answer = { now, books: true };
  const booked = serve({ unpaid: 900, tellsPayments }, answer);
  expect(await settled(bookInvoicePayment('t', 'i', payment(`${_case} 1`, 500)))).toMatchObject({ isEarlier: false });
  // This is a second payment, not a retry.
  await settled(bookInvoicePayment('t', 'i', payment(`${_case} 2`, 400)));
  // Had the second payment reused the first one's key, the server would have skipped it and only
  // 500 would be here.
  expect([...booked.values()].map(({ amount_paid }) => amount_paid)).toEqual([500, 400]);
});

it('keeps the key while nobody knows, and tells which payment it was in the end', async () => {
  const answer: { now: Answer | null; books: boolean } = { now: BROKE_DOWN, books: false };
  const booked = serve({ unpaid: 900, tellsPayments: true }, answer);
  expect(await settled(bookInvoicePayment('t', 'i', payment('first', 500)))).toMatch(/not known/);
  expect(await settled(checkUnconfirmedPayment('t', 'i'))).toBeNull();

  const [key] = keysSent();
  // The first attempt turns out to be booked after all, under the key taken from the requests.
  booked.set(String(key), { id: 'late', amount_paid: 500 });
  answer.now = null;
  const earlier = { amounts: { tzs: 500, usd: 0 }, isEarlier: true };
  // The 300 is never sent. The invoice shows the 500 first, so that one is reported as the earlier
  // payment.
  expect(await settled(bookInvoicePayment('t', 'i', payment('second', 300)))).toEqual(earlier);
  // The first form doesn't know yet that its payment was booked. Sending it again must not pay twice.
  expect(await settled(bookInvoicePayment('t', 'i', payment('first', 500)))).toMatchObject({ isEarlier: false });
  // The repeated form is answered from memory, so one payment remains.
  expect(booked.size).toBe(1);
});

it('pays nothing else on an invoice while nobody knows the end of a payment', async () => {
  serve({ unpaid: 900, tellsPayments: true }, { now: BROKE_DOWN, books: false });
  await settled(bookInvoicePayment('t', 'open', payment('here', 500)));
  const sent = sentRequests.length;
  expect(await settled(bookInvoicePayment('t', 'open', payment('elsewhere', 300)))).toMatch(/TZS 500\. Send that one/);
  // The invoice is read again to look for the 500, but no POST goes out for the 300.
  expect(sentRequests.slice(sent).map(({ method }) => method)).toEqual(['GET']);
});

it('judges a correction by the record of the payment', async () => {
  const record = { id: 'p', amount_paid: 500, payment_date: '2026-03-05' };
  // Each write fails and each read shows 500, so only the comparison with the saved record can
  // decide.
  answerRequests(({ method }) => (method === 'GET' ? { data: { data: { transactions: [record] } } } : BROKE_DOWN));
  const correct = (amount_paid: number) =>
    settled(correctInvoicePayment('t', 'i', 'p', { fields: { amount_paid, payment_date: '2026-03-05' }, file: null }));
  // The record already has 500, which counts as saved. It doesn't have 600, so that correction
  // stays unknown.
  expect(await correct(500)).toBeUndefined();
  expect(await correct(600)).toMatch(/not known/);
});
