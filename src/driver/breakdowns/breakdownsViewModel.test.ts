import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { breakdownPhotos } from '@/records/breakdowns/breakdownPhotos';
import { loadUnsentMessage } from '@/records/breakdowns/unsentMessages';

import { accessTokenWith } from '../../../test/accessTokens';
import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { createBreakdownsViewModel } from './breakdownsViewModel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const t = (_sw: string, en: string) => en;
const TRIP = { truckId: 't1', tripId: null };

let reports: JsonRecord[];
/** Writes to an address that ends with `at` get no answer. With `isDone`, the server saves them anyway. */
let trouble: { readonly at: string; readonly isDone: boolean } | null;

function serve(): void {
  answerRequests(({ method, url, body }): Answer => {
    if (method === 'GET') return { data: { success: true, data: reports } };
    const isStruck = trouble !== null && url.endsWith(trouble.at);
    if (isStruck && !trouble?.isDone) return LOST;
    const sent: unknown = typeof body === 'string' ? JSON.parse(body) : body;
    const report = reports.find(({ key }) => isJsonRecord(sent) && key === sent.client_request_key);
    const stored = report ?? {
      id: `r${reports.length}`,
      key: isJsonRecord(sent) && sent.client_request_key,
      ...Object(sent),
    };
    if (url.endsWith('/faults') && !report) reports.push(stored);
    return isStruck ? LOST : { data: { success: true, data: stored } };
  });
}

async function openPanel(token = 'token') {
  const viewModel = createBreakdownsViewModel(token);
  await fastForward(viewModel.restore(t));
  return viewModel;
}

const waiting = () => breakdownPhotos.getState().photos.map(({ place }) => place);
const posted = (end: string) => sentRequests.filter(({ method, url }) => method === 'POST' && url.endsWith(end));

beforeEach(() => {
  jest.useFakeTimers();
  setBuildConfig({ settings: {} });
  storedTexts.clear();
  reports = [];
  trouble = null;
  serve();
});

it('finds a report whose answer was lost when the phone has died since, and sends its photo', async () => {
  const viewModel = await openPanel();
  viewModel.type({ description: 'A rear tyre has burst' });
  await fastForward(viewModel.takePhoto(t));
  trouble = { at: '/faults', isDone: true };
  // Loading the list fails too.
  answerRequests(({ method }) => {
    if (method === 'POST' && reports.length === 0) reports.push({ id: 'r0', description: 'A rear tyre has burst' });
    return LOST;
  });
  await fastForward(viewModel.send(t, TRIP));
  expect(viewModel.store.getState()).toMatchObject({ isFormOpen: true, message: { isError: true } });
  expect(waiting()).toEqual(['form']);

  trouble = null;
  serve();
  const again = await openPanel();
  expect(again.store.getState()).toMatchObject({ isFormOpen: false, draft: { description: '' } });
  expect([reports.length, posted('/faults').length, posted('/r0/photos').length, waiting()]).toEqual([1, 0, 1, []]);
});

it('never says that a saved report was not sent, only because the list cannot be loaded afterwards', async () => {
  const viewModel = await openPanel();
  viewModel.type({ description: 'A rear tyre has burst' });
  answerRequests(({ method }) => (method === 'POST' ? { status: 201, data: '' } : LOST));
  await fastForward(viewModel.send(t, TRIP));
  expect(viewModel.store.getState().message?.text).toMatch(/^We're not sure the office received/);
});

it('keeps a photo that did not arrive with its report, under its own key', async () => {
  const viewModel = await openPanel();
  viewModel.type({ description: 'The engine runs hot' });
  await fastForward(viewModel.takePhoto(t));
  trouble = { at: '/photos', isDone: false };
  await fastForward(viewModel.send(t, TRIP));
  expect(viewModel.store.getState().toldOn.r0?.isError).toBe(true);
  expect(waiting()).toEqual(['report r0']);

  trouble = null;
  await fastForward((await openPanel()).sendPhotos('r0', t));
  expect([waiting(), reports.length]).toEqual([[], 1]);
  expect(new Set(posted('/photos').map(({ headers }) => headers['Idempotency-Key'])).size).toBe(1);
});

it('puts what was changed after a lost answer into the conversation of the report that had arrived', async () => {
  const viewModel = await openPanel();
  viewModel.type({ description: 'The brakes drag' });
  trouble = { at: '/faults', isDone: true };
  answerRequests(({ method }) => {
    if (method === 'POST' && reports.length === 0) reports.push({ id: 'r0', description: 'The brakes drag' });
    return LOST;
  });
  await fastForward(viewModel.send(t, TRIP));
  trouble = null;
  serve();
  viewModel.type({ description: 'The brakes smoke' });
  await fastForward(viewModel.send(t, TRIP));
  expect([reports.length, await loadUnsentMessage('r0')]).toEqual([1, 'The brakes smoke']);
  expect(viewModel.store.getState().message.text).toMatch(/^The office has received your first report/);
});

it('tells the driver that "not fixed" got lost', async () => {
  reports = [{ id: 'r0', status: 'awaiting_driver' }];
  const viewModel = await openPanel();
  trouble = { at: '/driver-confirm', isDone: false };
  await fastForward(viewModel.decide('r0', false, t));
  expect(viewModel.store.getState().toldOn.r0?.text).toMatch(/\w/);
});

it('keeps the reason why a problem remains until the office has received it', async () => {
  reports = ['r0', 'r1'].map((id) => ({ id, status: 'awaiting_driver' }));
  (await openPanel()).typeReason('r0', 'It still leaks');
  const viewModel = await openPanel();
  // The driver has left the panel and opened it again before the answer comes.
  (await openPanel()).typeReason('r1', 'It smokes');
  await fastForward(viewModel.decide('r0', false, t));
  expect(posted('/driver-confirm').map(({ body }) => body)).toEqual([{ resolved: false, reason: 'It still leaks' }]);
  expect((await openPanel()).store.getState().reasons).toEqual({ r1: 'It smokes' });
  expect((await openPanel(accessTokenWith({ sub: 'asha' }))).store.getState().reasons).toEqual({});
});

it("sends no photo of another driver's report", async () => {
  await fastForward((await openPanel(accessTokenWith({ sub: 'juma' }))).takePhoto(t));
  const viewModel = await openPanel(accessTokenWith({ sub: 'asha' }));
  viewModel.type({ description: 'A light is out' });
  await fastForward(viewModel.send(t, TRIP));
  expect([reports.length, posted('/photos'), waiting()]).toEqual([1, [], ['form juma']]);
});
