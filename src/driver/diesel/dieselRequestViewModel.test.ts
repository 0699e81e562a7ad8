import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import { accessTokenWith } from '../../../test/accessTokens';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createDieselRequestViewModel } from './dieselRequestViewModel';
import { dieselNumberError, isDieselFieldMissing } from './dieselState';

const ROAD = { token: 'token', truckId: 't', tripId: '4' };
const t = (_: string, en: string) => en;

/** Opens a new panel and sends a request, with these litres or those of the saved draft. */
async function ask(routeId: string, litres?: string, token = ROAD.token) {
  const viewModel = createDieselRequestViewModel({ ...ROAD, token, routeId });
  await Promise.all([viewModel.restore(), viewModel.load()]);
  if (litres) viewModel.type({ litres, reason: 'Detour', additional: 'The road is closed' });
  await viewModel.send(t);
  return viewModel.store.getState();
}

const keyOf = (body: unknown) => (isJsonRecord(body) ? fieldText(body.client_request_key) : '');
const postedKeys = () => sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => keyOf(body));

it('asks under one key until the request has arrived, then under another', async () => {
  let isLost = true;
  let unresolved: object | undefined;
  answerRequests(({ method }) => {
    if (method === 'GET') return { data: { success: true, data: { unresolved } } };
    if (!isLost) unresolved = { id: 1 };
    return isLost ? new TransportFailure('ERR_NETWORK', 'Network Error') : { data: { success: true, data: { id: 1 } } };
  });
  expect(await ask('7', '1,200')).toMatchObject({ sendState: 'unclear' });
  isLost = false;
  // The phone was restarted, and the draft is still there.
  expect(await ask('7')).toMatchObject({ sendState: 'sent', draft: { litres: '' } });
  await ask('7', '300');
  expect(new Set(postedKeys().slice(0, -1))).toEqual(new Set(['dsl-4-7']));
  expect(postedKeys().at(-1)).toMatch(/^dsl-4-7-\d+$/);
});

it.each([
  ['is still open', { id: 5, status: 'requested' }, ''],
  [
    'is over by now',
    null,
    'The office has already received your first request, as you first wrote it. Request again only if you need more diesel.',
  ],
])('a later request on the route is not answered with the lost one, which %s', async (_, unresolved, said) => {
  const answers = new Map<string, object>();
  let isLost = true;
  answerRequests(({ method, body }) => {
    if (method === 'GET') return { data: { success: true, data: isLost ? {} : { unresolved } } };
    const key = keyOf(body);
    if (!answers.has(key)) answers.set(key, { id: answers.size, status: 'requested' });
    return isLost
      ? new TransportFailure('ERR_NETWORK', 'Network Error')
      : { data: { success: true, data: answers.get(key) } };
  });
  const route = said ? '11' : '12';
  await ask(route, '80');
  isLost = false;
  if (said) expect(await ask(route)).toMatchObject({ sendState: 'draft', error: said });
  expect(await ask(route, '80')).toMatchObject({ sendState: 'sent' });
  expect(answers.size).toBe(2);
});

it.each([
  ['an open request', { unresolved: { id: 5, status: 'requested' } }, () => ({ id: 6, status: 'requested' }), 1],
  // The server has already used the first key for an old request, and answers with that one.
  ['one that is over', {}, (key: string) => ({ id: 5, status: key === 'dsl-4-8' ? 'issued' : 'requested' }), 2],
])('is not taken for %s on a new phone', async (_, snapshot, answer, count) => {
  const route = count === 1 ? '9' : '8';
  answerRequests(({ method, body }) => {
    const data = method === 'GET' ? snapshot : answer(keyOf(body));
    return { data: { success: true, data } };
  });
  expect(await ask(route, '80')).toMatchObject({ sendState: 'sent' });
  expect(postedKeys()).toHaveLength(count);
  expect(postedKeys().at(-1)).toMatch(/-\d{9,}$/);
});

it('says at the fields what a second request lacks, and which number is wrong', async () => {
  answerRequests(() => ({ data: { success: true, data: { unresolved: { id: 5, status: 'requested' } } } }));
  const viewModel = createDieselRequestViewModel({ ...ROAD, routeId: '10' });
  await viewModel.load();
  viewModel.type({ litres: '80', reason: 'Detour', odometer: '12O' });
  await viewModel.send(t);
  expect(isDieselFieldMissing(viewModel.store.getState(), 'additional')).toBe(true);
  expect(dieselNumberError(viewModel.store.getState(), 'odometer')).toMatch(/digits/);
  expect(postedKeys()).toHaveLength(0);
});

it('finds a request whose answer was lost, and doesn’t ask for it a second time', async () => {
  let unresolved: unknown = null;
  let isSilent = false;
  answerRequests(({ method }) => {
    if (method === 'POST') [unresolved, isSilent] = [{ id: 9, status: 'requested' }, true];
    return isSilent
      ? new TransportFailure('ERR_NETWORK', 'Network Error')
      : { data: { success: true, data: { unresolved } } };
  });
  expect(await ask('11', '90')).toMatchObject({ sendState: 'unclear', draft: { litres: '90' } });
  isSilent = false;
  // The phone was restarted.
  const viewModel = createDieselRequestViewModel({ ...ROAD, routeId: '11' });
  await Promise.all([viewModel.restore(), viewModel.load()]);
  await new Promise((resolve) => setTimeout(resolve));
  expect(viewModel.store.getState()).toMatchObject({ sendState: 'sent', draft: { litres: '', reason: 'Detour' } });
});

it('asks for another driver on the same phone under a key of his own, and shows him no draft', async () => {
  let isLost = true;
  answerRequests(({ method }) => {
    if (method === 'GET') return { data: { success: true, data: {} } };
    return isLost ? new TransportFailure('ERR_NETWORK', 'Network Error') : { data: { success: true, data: { id: 1 } } };
  });
  await ask('13', '80', accessTokenWith({ sub: 'juma' }));
  isLost = false;
  const asha = accessTokenWith({ sub: 'asha' });
  expect(await ask('13', undefined, asha)).toMatchObject({ draft: { litres: '' } });
  await ask('13', '80', asha);
  const [ofJuma, ofAsha] = [postedKeys()[0], postedKeys().at(-1)];
  expect(ofAsha).not.toBe(ofJuma);
});

it.each([
  ['it is sent again', false, { sendState: 'draft', draft: { litres: '300' } }],
  ['the phone is restarted', true, { sendState: 'sent', draft: { litres: '300', additional: '' } }],
])('keeps what was typed after a lost answer once the first request shows, if %s', async (_, isRestarted, kept) => {
  let unresolved: object | undefined;
  let isReadable = true;
  answerRequests(({ method }) => {
    if (method !== 'GET') return new TransportFailure('ERR_NETWORK', 'Network Error');
    return isReadable ? { data: { success: true, data: { unresolved } } } : { status: 400 };
  });
  const trip = { ...ROAD, routeId: isRestarted ? '15' : '14' };
  let viewModel = createDieselRequestViewModel(trip);
  await Promise.all([viewModel.restore(), viewModel.load()]);
  viewModel.type({ litres: '500', reason: 'Detour', additional: 'The road is closed' });
  await viewModel.send(t);
  unresolved = { id: 5 };
  viewModel.type({ litres: '300' });
  // Before the restart, the second press doesn't get as far as sending.
  isReadable = !isRestarted;
  await viewModel.send(t);
  if (isRestarted) {
    isReadable = true;
    viewModel = createDieselRequestViewModel(trip);
    await Promise.all([viewModel.restore(), viewModel.load()]);
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(viewModel.store.getState()).toMatchObject(kept);
});
