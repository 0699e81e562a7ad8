import { setServerClockFromToken } from '@/core/session/serverClock';
import { registerSessionTokenBridge } from '@/core/session/tokenBridge';
import { TransportFailure } from '@/platform/httpTransport';

import { accessTokenWith } from '../../../test/accessTokens';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { setDeviceInfo } from '../../../test/platform/deviceInfo';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { secureItems } from '../../../test/platform/secureStore';
import { createHttpClient } from './apiClient';
import type { ApiReply, ApiRequestOptions } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { SECURITY_CHECK_MESSAGE } from './replyDetection';
import { beginAuthSessionChange } from './sessionEpoch';
import { isUnconfirmedWriteError } from './unconfirmedWrite';

const MINUTES = 60_000;
const offline = () => new TransportFailure('ERR_NETWORK', 'Network Error');
const page = (status: number): Answer => ({ status, data: '<!doctype html><title>Just a moment...</title>' });
const never = () => new Promise<Answer>(() => {});

function tokenFor(minutes: number): string {
  return accessTokenWith({ sub: '7', exp: Date.now() / 1000 + minutes * 60 });
}

let client: ReturnType<typeof createHttpClient>;
let sessionToken: string | null;

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Math, 'random').mockReturnValue(0);
  setBuildConfig({});
  secureItems.clear();
  storedTexts.clear();
  beginAuthSessionChange();
  sessionToken = null;
  registerSessionTokenBridge(
    () => sessionToken,
    async (token) => {
      sessionToken = token;
    },
  );
  client = createHttpClient();
});

/** Runs the clock until the request has ended. Returns its reply or its error. */
async function endOf(request: Promise<ApiReply>): Promise<ApiReply | ApiRequestError> {
  const end = settled(request);
  await jest.advanceTimersByTimeAsync(30 * MINUTES);
  return end;
}

function settled(request: Promise<ApiReply>): Promise<ApiReply | ApiRequestError> {
  return request.catch((error) => {
    if (error instanceof ApiRequestError) return error;
    throw error;
  });
}

function sentTokens(): readonly string[] {
  return sentRequests.map(({ url, headers }) => `${url} ${headers.Authorization?.replace('Bearer ', '')}`);
}

function answerByPath(answers: Record<string, (token: string | undefined) => Answer | Promise<Answer>>): void {
  answerRequests(({ url, headers }) => answers[url]?.(headers.Authorization?.replace('Bearer ', '')) ?? {});
}

describe('what a request carries', () => {
  it('adds what the server expects and leaves the form its own content type', async () => {
    answerRequests(() => ({ data: 'ok' }));
    const headers = { 'x-request-id': 'mine', 'content-type': 'multipart/form-data' };
    await endOf(client.api.post('/files', new FormData(), { headers }));
    setDeviceInfo({ os: 'web' });
    await endOf(client.api.get('/files'));
    setDeviceInfo({});

    const [phone, browser] = sentRequests.map((request) => request.headers);
    expect(phone).toMatchObject({ 'x-request-id': 'mine', Accept: 'application/json', Referer: '/' });
    expect(Object.keys(phone ?? {})).not.toContain('content-type');
    expect(Object.keys(browser ?? {}).sort()).toEqual(['Accept', 'X-Request-Id', 'X-Requested-With']);
  });

  it('sends the freshest token of the device and renews by that one, not by what a screen passed', async () => {
    const [expiring, stored] = [tokenFor(0.1), tokenFor(60)];
    sessionToken = tokenFor(30);
    secureItems.set('qim_auth_token', stored);
    answerRequests(() => ({}));
    await endOf(client.api.get('/trucks', { headers: { Authorization: `Bearer ${expiring}` } }));
    expect(sentTokens()).toEqual([`/trucks ${stored}`]);
  });
});

describe('renewing the token', () => {
  it('renews once for all requests, even while refused ones hold every slot', async () => {
    const [old, renewed] = [tokenFor(60), tokenFor(120)];
    sessionToken = old;
    const list = (token?: string) => ({ status: token === renewed ? 200 : 401 });
    answerByPath({ '/a': list, '/b': list, '/c': list, '/refresh': () => ({ data: { token: renewed } }) });

    const requests = Promise.all(['/a', '/b', '/c'].map((path) => settled(client.api.get(path))));
    await jest.advanceTimersByTimeAsync(2000);
    const ends = await requests;

    expect(ends.map(({ status }) => status)).toEqual([200, 200, 200]);
    expect(sentTokens().filter((sent) => sent.startsWith('/refresh'))).toEqual([`/refresh ${old}`]);
    expect(client.limiter.countUsedSlots()).toBe(0);
  });

  it('tries a fresher stored token first, then one renewal, and then gives up', async () => {
    const [old, stored, renewed] = [tokenFor(30), tokenFor(60), tokenFor(90)];
    sessionToken = old;
    answerByPath({
      '/user': () => {
        secureItems.set('qim_auth_token', stored);
        return { status: 401 };
      },
      '/refresh': () => ({ data: { data: { access_token: ` ${renewed} ` } } }),
    });
    const end = await endOf(client.api.get('/user'));
    expect(end.status).toBe(401);
    expect(sentTokens()).toEqual([`/user ${old}`, `/user ${stored}`, `/refresh ${stored}`, `/user ${renewed}`]);
  });

  it('lets a request go on with the old token when the renewal takes too long', async () => {
    const expiring = tokenFor(0.1);
    const renewed = tokenFor(60);
    sessionToken = expiring;
    answerByPath({
      '/refresh': () => new Promise((resolve) => setTimeout(() => resolve({ data: { token: renewed } }), 11_000)),
    });
    const end = client.api.get('/user');
    await jest.advanceTimersByTimeAsync(8_500);
    expect(sentTokens()).toEqual([`/refresh ${expiring}`, `/user ${expiring}`]);
    expect(client.refresh.isSessionRefreshWaitTimedOut()).toBe(true);

    await endOf(end);
    expect(sessionToken).toBe(renewed);
    expect(client.refresh.isSessionRefreshWaitTimedOut()).toBe(false);
  });
});

it('renews no token because the device runs fast', async () => {
  const issued = Date.now() / 1000 - 2 * 3600;
  const token = accessTokenWith({ sub: '7', iat: issued, exp: issued + 3600 });
  sessionToken = token;
  setServerClockFromToken(token);
  answerRequests(() => ({}));
  await endOf(client.api.get('/user'));
  setServerClockFromToken(accessTokenWith({ iat: Date.now() / 1000 }));
  expect(sentTokens()).toEqual([`/user ${token}`]);
});

describe('a failing server', () => {
  it('tries every base four times while no server is reached', async () => {
    setBuildConfig({ settings: { apiUrl: 'https://one.test/api', furtherApiBases: 'https://two.test/api' } });
    answerRequests();
    const end = await endOf(client.api.get('/user'));
    expect(end).toMatchObject({ code: 'ERR_NETWORK', message: 'Network Error' });
    expect(sentRequests.map(({ url }) => new URL(url).host)).toEqual([
      ...Array(4).fill('one.test'),
      ...Array(4).fill('two.test'),
    ]);
    expect(new Set(sentRequests.map(({ headers }) => headers['X-Request-Id'])).size).toBe(1);
  });

  it.each<[string, Answer, ApiRequestOptions, { sent: number; cooldown: number }]>([
    ['a busy server', { status: 429 }, {}, { sent: 3, cooldown: 45_000 }],
    [
      'a busy server that is not to be asked again',
      { status: 503 },
      { __qimMax429Retries: 0 },
      { sent: 1, cooldown: 0 },
    ],
    ['a security check that refuses', page(403), {}, { sent: 1, cooldown: 90_000 }],
    ['a page in place of data', page(200), {}, { sent: 1, cooldown: 0 }],
  ])('holds newcomers back after %s', async (_case, answer, options, expected) => {
    answerRequests(() => answer);
    const end = settled(client.api.get('/user', options));
    await jest.advanceTimersByTimeAsync(0);
    const cooldown = client.limiter.getWafCooldownRemainingMs();
    await jest.advanceTimersByTimeAsync(MINUTES);

    expect(await end).toBeInstanceOf(ApiRequestError);
    expect({ sent: sentRequests.length, cooldown }).toEqual(expected);
    expect(client.limiter.countUsedSlots()).toBe(0);
  });

  it('says why a page is no answer', async () => {
    answerRequests(() => page(200));
    expect(await endOf(client.api.get('/user'))).toMatchObject({
      message: SECURITY_CHECK_MESSAGE,
      code: 'ERR_BAD_RESPONSE',
    });
  });
});

describe('a write whose answer was lost', () => {
  const formWithKey = new FormData();
  formWithKey.append('client_request_key', 'k1');

  it.each<[string, unknown, ApiRequestOptions, { sent: number; unclear: boolean }]>([
    ['without a key', { amount: 5 }, {}, { sent: 1, unclear: true }],
    ['with a blank key', { client_request_key: ' ' }, {}, { sent: 1, unclear: true }],
    ['with a form without a key', new FormData(), {}, { sent: 1, unclear: true }],
    ['with a key in its header', {}, { headers: { 'Idempotency-Key': 'k1' } }, { sent: 4, unclear: true }],
    ['with a key in its body', { client_request_id: 'k1' }, {}, { sent: 4, unclear: true }],
    ['with a key in its form', formWithKey, {}, { sent: 4, unclear: true }],
    ['that only reads', {}, { __qimRepeatable: true }, { sent: 4, unclear: false }],
  ])('is repeated only when that is safe: %s', async (_case, body, options, expected) => {
    answerRequests();
    const end = await endOf(client.api.post('/payments', body, options));
    expect({ sent: sentRequests.length, unclear: isUnconfirmedWriteError(end) }).toEqual(expected);
  });

  it.each<[string, Answer[], { sent: number; unclear: boolean }]>([
    ['refused, then lost', [{ status: 503 }, offline()], { sent: 2, unclear: true }],
    ['timed out', [new TransportFailure('ECONNABORTED', 'timeout')], { sent: 1, unclear: true }],
    ["answered by the host's page", [page(200)], { sent: 1, unclear: true }],
    ['lost behind the gateway', [{ status: 504 }], { sent: 1, unclear: true }],
    ['given up by the host', [{ status: 408 }], { sent: 1, unclear: true }],
    ['refused by a security check', [page(403)], { sent: 1, unclear: false }],
    ['refused as busy to the end', [page(503), page(503), page(503)], { sent: 3, unclear: false }],
    ['refused by the server', [{ status: 422 }], { sent: 1, unclear: false }],
    [
      "refused after a colleague's",
      [{ status: 409, data: { message: 'Already processed.' } }],
      { sent: 1, unclear: false },
    ],
  ])('is told apart from one that was refused: %s', async (_case, answers, expected) => {
    const left = [...answers];
    answerRequests(() => left.shift() ?? {});
    const end = await endOf(client.api.post('/payments', { amount: 5 }));
    expect({ sent: sentRequests.length, unclear: isUnconfirmedWriteError(end) }).toEqual(expected);
  });

  it.each<[string, Answer, boolean]>([
    ['too busy', { status: 429 }, true],
    ['out of order', { status: 503 }, true],
    ['no longer signed in', { status: 401 }, true],
    ['stopped by a security check', page(403), true],
    ['in conflict, maybe with itself', { status: 409 }, true],
    ['found wrong', { status: 422 }, false],
    ['done', {}, false],
  ])('stays unclear until the server has judged it: %s when it is sent again', async (_case, answer, unclear) => {
    answerRequests(() => (sentRequests.length === 1 ? offline() : answer));
    const end = await endOf(client.api.post('/payments', { client_request_key: 'k1' }));
    expect(isUnconfirmedWriteError(end)).toBe(unclear);
  });
});

describe('an answer without a word', () => {
  const nothing: unknown[] = ['', ' \n', null, 'upstream busy', false];
  const inText = JSON.stringify({ success: true, data: [] });

  it.each<[string, number, readonly unknown[], 'fails' | 'unclear' | 'accepted']>([
    ['GET', 200, nothing, 'fails'],
    ['POST', 200, nothing, 'unclear'],
    ['GET', 200, [{ success: true, data: null }, [], inText], 'accepted'],
    ['PUT', 200, [{ success: true, data: null }, {}, inText, true], 'accepted'],
    ['POST', 204, ['', null], 'accepted'],
    ['POST', 201, [''], 'accepted'],
    ['DELETE', 200, ['', null], 'accepted'],
    ['DELETE', 200, ['upstream busy'], 'unclear'],
  ] as const)('is none: %s, %s with %j %s', async (method, status, bodies, outcome) => {
    for (const data of bodies) {
      answerRequests(() => ({ status, data }));
      const end = await endOf(client.api.request(method as 'GET', '/payments'));
      const failed = isUnconfirmedWriteError(end) ? 'unclear' : 'fails';
      expect(end instanceof ApiRequestError ? failed : 'accepted').toBe(outcome);
      expect(sentRequests).toHaveLength(1);
    }
  });
});

describe('the end of a session', () => {
  it('calls off what is under way or waits, and sends nothing of it for the next user', async () => {
    sessionToken = tokenFor(60);
    const ownSignal = new AbortController().signal;
    answerByPath({ '/slow': never, '/lost': offline });
    const paths = ['/slow', '/slow', '/lost', '/waiting'];
    const requests = paths.map((path) => client.api.get(path, path === '/lost' ? { signal: ownSignal } : {}));
    const ends = Promise.all(requests.map(settled));
    await jest.advanceTimersByTimeAsync(500);
    expect(sentRequests.map(({ url }) => url)).toEqual(['/slow', '/slow', '/lost']);

    beginAuthSessionChange();
    sessionToken = tokenFor(90);
    await jest.advanceTimersByTimeAsync(MINUTES);

    expect((await ends).map((end) => 'code' in end && end.code)).toEqual(Array(4).fill('ERR_CANCELED'));
    expect(sentRequests).toHaveLength(3);
    expect(client.limiter.countUsedSlots()).toBe(0);
  });

  it.each([
    ['in the next session', accessTokenWith({ sub: '8' })],
    ['after the sign-out', null],
  ])('refuses what the user before goes on asking for %s, and renews nothing for it', async (_case, token) => {
    answerRequests(() => ({}));
    sessionToken = token;
    const headers = { Authorization: `Bearer ${tokenFor(0.1)}` };
    const end = await endOf(client.api.post('/payments', {}, { headers }));
    expect(end).toMatchObject({ message: 'Session replaced', code: 'ERR_CANCELED' });
    expect(sentRequests).toHaveLength(0);
  });

  it('drops a renewed token that comes too late', async () => {
    sessionToken = tokenFor(60);
    let answer = (_answer: Answer) => {};
    answerRequests(() => new Promise((resolve) => (answer = resolve)));
    const renewed = client.refresh.tryRefreshSessionOnce();
    await jest.advanceTimersByTimeAsync(0);
    answer({ data: { token: tokenFor(120) } });
    beginAuthSessionChange();
    sessionToken = null;

    await expect(renewed).resolves.toBeNull();
    expect([sessionToken, storedTexts.size]).toEqual([null, 0]);
  });
});
