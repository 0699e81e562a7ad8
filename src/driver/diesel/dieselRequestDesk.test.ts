import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createDieselDesk } from './dieselRequestDesk';

const ROAD = { token: 'token', truckId: 't', tripId: '4' };
const t = (_: string, en: string) => en;

/** Sends these litres from a panel that has just been opened. */
async function ask(routeId: string, litres?: string) {
  const desk = createDieselDesk({ ...ROAD, routeId });
  await Promise.all([desk.restore(), desk.load()]);
  if (litres) desk.type({ litres });
  await desk.send(t);
  return desk.store.getState();
}

const keyOf = (body: unknown) => (isJsonRecord(body) ? fieldText(body.client_request_key) : '');
const postedKeys = () => sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => keyOf(body));

it('asks under one key until the request has arrived, then under another', async () => {
  let isLost = true;
  answerRequests(({ method }) => {
    if (method === 'GET') return { data: { success: true, data: {} } };
    return isLost ? new TransportFailure('ERR_NETWORK', 'Network Error') : { data: { success: true, data: { id: 1 } } };
  });
  expect(await ask('7', '1,200')).toMatchObject({ sendState: 'unclear' });
  isLost = false;
  // The phone was off in between: the draft is there.
  expect(await ask('7')).toMatchObject({ sendState: 'sent', draft: { litres: '' } });
  await ask('7', '300');
  expect(new Set(postedKeys().slice(0, -1))).toEqual(new Set(['dsl-4-7']));
  expect(postedKeys().at(-1)).toMatch(/^dsl-4-7-\d+$/);
});

it.each([
  ['an open request', { unresolved: { id: 5, status: 'requested' } }, () => ({ id: 6, status: 'requested' }), 1],
  // The plain key was used up long ago, and the server answers with what was issued then.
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
