import { setApiEnvironment } from '@/core/environment/apiEnvironment';
import { TransportFailure } from '@/platform/httpTransport';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { diagnoseApiConnectivity, fetchCurrentUser, loginRequest, setUserPasswordApi } from './accountCalls';
import { extractLoginPayload } from './loginPayload';

it.each([
  ['+255 712 345 678', { phone_number: '0712345678', identifier: '0712345678' }],
  ['712 345 678', { phone_number: '0712345678', identifier: '0712345678' }],
  ['0712-345-678', { phone_number: '0712345678', identifier: '0712345678' }],
  ['12 345', { phone_number: '12 345', identifier: '12 345' }],
  [' Asha@Haulage.test ', { email: 'asha@haulage.test', identifier: 'asha@haulage.test' }],
])('signs in as %s', async (typed, sent) => {
  answerRequests(() => ({ data: {} }));
  await loginRequest(typed, ' secret ');
  expect(sentRequests[0]?.body).toEqual({ ...sent, password: ' secret ' });
});

it.each<readonly [unknown, unknown]>([
  [{ data: { token: '', access_token: 'a', user: { id: 1 } } }, { token: 'a', user: { id: 1 } }],
  [
    { token: 't', user: [] },
    { token: 't', user: null },
  ],
  ['<html>', { token: null, user: null }],
])('reads the login reply %j', (body, payload) => {
  expect(extractLoginPayload(body)).toEqual(payload);
});

it.each([
  [{ user: { id: 7 } }, { id: 7 }],
  [
    { email: 'a@b.test', user: { id: 7 } },
    { email: 'a@b.test', user: { id: 7 } },
  ],
])('finds the user in %j', async (data, user) => {
  answerRequests(() => ({ data }));
  expect(await fetchCurrentUser('t')).toEqual(user);
});

it('sets a password with POST where the server does not know PUT, and only there', async () => {
  answerRequests(({ method }) => (method === 'PUT' ? { status: 405 } : { data: { id: 7 } }));
  expect(await setUserPasswordApi('t', 'a/b', 'new')).toEqual({ id: 7 });
  expect(sentRequests.map(({ method, url }) => `${method} ${url.split('/users')[1]}`)).toEqual([
    'PUT /a%2Fb/password',
    'POST /a%2Fb/password',
  ]);

  answerRequests(() => ({ status: 422 }));
  await expect(setUserPasswordApi('t', 7, 'new')).rejects.toThrow('422');
  expect(sentRequests).toHaveLength(1);
});

it.each<readonly [Answer, string]>([
  [{ status: 401 }, 'API reachable (401) from this device/network.'],
  [
    new TransportFailure('ECONNABORTED', 'timeout of 8000ms exceeded'),
    'The request timed out. Check your connection and try again.',
  ],
  [new TransportFailure('ERR_NETWORK', 'Broken pipe'), 'Connection probe failed: Broken pipe'],
])('says whether the server can be reached (%#)', async (answer, sentence) => {
  answerRequests(() => answer);
  expect(await diagnoseApiConnectivity()).toBe(sentence);
});

it('checks the connection to the service in use, and names that one', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://live.test/api', reviewApiBase: 'http://review.test/api/' } });
  await setApiEnvironment('synthetic');
  answerRequests(() => new TransportFailure('ERR_NETWORK', ''));
  expect(await diagnoseApiConnectivity()).toBe('Connection probe failed before HTTP response (review.test).');
  expect(sentRequests[0]?.url).toBe('http://review.test/api/login');
  await setApiEnvironment('live');
});
