import { closeSubmission, openSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';

import { createObligationsDesk } from './obligationsDesk';

const SOURCE = { id: 'qim', name: 'QIM', kind: 'supplier', currency: 'TZS', available: 9_000_000 } as const;

beforeEach(() => setBuildConfig({ settings: {} }));

/** A server with one expense of 300,000. It books only one payment for each key. */
async function openDesk() {
  const server = { paid: 0, losesNext: false, late: 0, onReview: () => {}, keys: new Map<unknown, number>() };
  answerRequests(({ method, body }) => {
    if (method === 'GET') {
      const row = { id: 'fees', beneficiary: 'Asha', classification: 'Fees', outstanding: 300_000 - server.paid };
      return { data: { success: true, data: { personal_expenses: [row] } } };
    }
    const sent = isJsonRecord(body) ? body : {};
    const amount = Number(recordsIn(sent.extras)[0]?.amount);
    if (!sent.confirm) server.onReview();
    if (!sent.confirm) return { data: { success: true, data: { combinedTotal: amount } } };
    if (server.losesNext) {
      server.losesNext = false;
      server.keys.set(sent.client_request_key, amount);
      server.late = amount;
      return new TransportFailure('ERR_NETWORK', 'Network Error');
    }
    // A delayed payment arrives before the next request.
    server.paid += server.late || (server.keys.has(sent.client_request_key) ? 0 : amount);
    server.late = 0;
    server.keys.set(sent.client_request_key, amount);
    return { data: { success: true, data: { wrote: true } } };
  });
  const said: string[] = [];
  const desk = createObligationsDesk('token', true, (text) => said.push(text));
  await desk.load();
  desk.form.change({ source: SOURCE, reference: 'FEES', selected: new Set(['fees']) });
  return { server, desk, said };
}

it('tells which of two tries is in the books, when the first arrives late', async () => {
  const { server, desk, said } = await openDesk();
  desk.typeAmount('fees', '100,000');
  await desk.form.review();
  server.losesNext = true;
  await desk.form.confirm();
  expect(said.at(-1)).toMatch(/^We're not sure whether the payment was recorded/);
  desk.typeAmount('fees', '250,000');
  await desk.form.review();
  await Promise.all([desk.form.confirm(), desk.form.confirm()]);
  expect(said.at(-1)).toMatch(/^1 bill, TZS 100,000: this payment was recorded, although the connection dropped/);
  expect([server.paid, server.keys.size, desk.store.getState().typed]).toEqual([100_000, 1, {}]);
});

it('waits for the end of what another tab pays, and is a payment of its own then', async () => {
  const { server, desk, said } = await openDesk();
  const path = '/hr/payroll/unified-payments';
  void submitOnce('token', { path, content: {}, title: '2 bills', form: 'bills', send: () => new Promise(() => {}) });
  await desk.form.review();
  await desk.form.confirm();
  expect([server.paid, said.at(-1)]).toEqual([0, expect.stringMatching(/still being recorded: 2 bills/)]);
  const key = openSubmissions()[0]?.key ?? '';
  server.keys.set(key, 0);
  await closeSubmission(key);
  await desk.form.confirm();
  expect([server.paid, said.at(-1)]).toEqual([300_000, expect.stringMatching(/^Payment recorded/)]);
});

it('drops the answer to a review of what is no longer to be paid', async () => {
  const { desk, said, server } = await openDesk();
  server.onReview = () => desk.typeAmount('fees', '-5');
  await desk.form.review();
  expect([desk.store.getState().review, said.at(-1)]).toEqual([null, expect.stringMatching(/^The payment changed/)]);
  const before = sentRequests.length;
  await desk.form.confirm();
  await desk.form.review();
  expect([sentRequests.length, said.at(-1)]).toEqual([
    before,
    'Select an expense, enter the amount, date, and reference.',
  ]);
});

it('gives way to what is left where more was typed, once a part is paid', async () => {
  const { desk } = await openDesk();
  desk.typeAmount('fees', '200,000');
  desk.form.change({ paidOn: '2026-01-05', reference: ' ' });
  await desk.form.review();
  expect(desk.store.getState()).toMatchObject({ lacksReference: true, review: null });
  desk.form.change({ reference: 'FEES' });
  await desk.form.review();
  await desk.form.confirm();
  expect(desk.store.getState()).toMatchObject({
    typed: {},
    selected: new Set(),
    rows: { value: [{ outstanding: 100_000 }] },
  });
  const paid = sentRequests.find(({ body }) => isJsonRecord(body) && body.confirm === true);
  expect(paid?.body).toMatchObject({ funding_kind: 'supplier', funding_id: 'qim', paid_on: '2026-01-05' });
});
