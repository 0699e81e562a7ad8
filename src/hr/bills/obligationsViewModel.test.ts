import { closeSubmission, getUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';

import { createObligationsViewModel } from './obligationsViewModel';

const SOURCE = { id: 'qim', name: 'QIM', kind: 'supplier', currency: 'TZS', available: 9_000_000 } as const;

beforeEach(() => setBuildConfig({ settings: {} }));

/** A server with one expense of 300,000. It books only one payment for each key. */
async function openViewModel() {
  const server = { paid: 0, losesNext: false, late: 0, onReview: () => {}, keys: new Map<unknown, number>() };
  answerRequests(({ method, body }) => {
    if (method === 'GET') {
      const row = { id: 'fees', beneficiary: 'Asha', classification: 'Fees', outstanding: 300_000 - server.paid };
      return { data: { success: true, data: { personal_expenses: [row] } } };
    }
    const sent = isJsonRecord(body) ? body : {};
    const amount = Number(readRecords(sent.extras)[0]?.amount);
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
  const viewModel = createObligationsViewModel('token', true, (text) => said.push(text));
  await viewModel.load();
  viewModel.form.change({ source: SOURCE, reference: 'FEES', selected: new Set(['fees']) });
  return { server, viewModel, said };
}

it('tells which of two tries is in the books, when the first arrives late', async () => {
  const { server, viewModel, said } = await openViewModel();
  viewModel.typeAmount('fees', '100,000');
  await viewModel.form.review();
  server.losesNext = true;
  await viewModel.form.confirm();
  expect(said.at(-1)).toMatch(/^We're not sure whether the payment was recorded/);
  viewModel.typeAmount('fees', '250,000');
  await viewModel.form.review();
  await Promise.all([viewModel.form.confirm(), viewModel.form.confirm()]);
  expect(said.at(-1)).toMatch(/^1 bill, TZS 100,000: this payment was recorded, although the connection dropped/);
  expect([server.paid, server.keys.size, viewModel.store.getState().typed]).toEqual([100_000, 1, {}]);
});

it('waits for the end of what another tab pays, and is a payment of its own then', async () => {
  const { server, viewModel, said } = await openViewModel();
  const path = '/hr/payroll/unified-payments';
  void submitOnce('token', { path, content: {}, title: '2 bills', form: 'bills', send: () => new Promise(() => {}) });
  await viewModel.form.review();
  await viewModel.form.confirm();
  expect([server.paid, said.at(-1)]).toEqual([0, expect.stringMatching(/still being recorded: 2 bills/)]);
  const key = getUnconfirmedSubmissions()[0]?.key ?? '';
  server.keys.set(key, 0);
  await closeSubmission(key);
  await viewModel.form.confirm();
  expect([server.paid, said.at(-1)]).toEqual([300_000, expect.stringMatching(/^Payment recorded/)]);
});

it('drops the answer to a review of what is no longer to be paid', async () => {
  const { viewModel, said, server } = await openViewModel();
  server.onReview = () => viewModel.typeAmount('fees', '-5');
  await viewModel.form.review();
  expect([viewModel.store.getState().review, said.at(-1)]).toEqual([
    null,
    expect.stringMatching(/^The payment changed/),
  ]);
  const before = sentRequests.length;
  await viewModel.form.confirm();
  await viewModel.form.review();
  expect([sentRequests.length, said.at(-1)]).toEqual([
    before,
    'Select an expense, enter the amount, date, and reference.',
  ]);
});

it('pays no bills as they were before a colleague has paid a part', async () => {
  const { server, viewModel, said } = await openViewModel();
  await viewModel.form.review();
  server.paid = 100_000;
  await viewModel.load();
  await viewModel.form.confirm();
  expect([server.paid, said.at(-1)]).toEqual([100_000, expect.stringMatching(/^The bills have changed/)]);
});

it('gives way to what is left where more was typed, once a part is paid', async () => {
  const { viewModel } = await openViewModel();
  viewModel.typeAmount('fees', '200,000');
  viewModel.form.change({ paidOn: '2026-01-05', reference: ' ' });
  await viewModel.form.review();
  expect(viewModel.store.getState()).toMatchObject({ lacksReference: true, review: null });
  viewModel.form.change({ reference: 'FEES' });
  await viewModel.form.review();
  await viewModel.form.confirm();
  expect(viewModel.store.getState()).toMatchObject({
    typed: {},
    selected: new Set(),
    rows: { value: [{ outstanding: 100_000 }] },
  });
  const paid = sentRequests.find(({ body }) => isJsonRecord(body) && body.confirm === true);
  expect(paid?.body).toMatchObject({ funding_kind: 'supplier', funding_id: 'qim', paid_on: '2026-01-05' });
});
