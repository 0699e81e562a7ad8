/*
 * Runs whole sessions against a simulated server, simulated storage and a fake clock, from the
 * start of the app to the sign-out. A test sets the answers with `serve`, puts a session into the
 * storage, starts it and moves the clock with `settle`, because requests and renewals wait for
 * timers. Then it compares three places that must agree: the store for the screens, the stored
 * items and the requests that were sent. Storage and answers are reset before each test, but the
 * clock runs on through all of them, so times must be relative to `Date.now()`.
 */
import { accessTokenWith } from '../../../test/accessTokens';
import { fastForward } from '../../../test/fastForward';
import { setForegroundState } from '../../../test/platform/appState';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { setDeviceInfo } from '../../../test/platform/deviceInfo';
import {
  type Answer,
  answerRequests,
  sentRequests,
  TransportFailure,
  type TransportRequest,
} from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { hearFromTab } from '../../../test/platform/otherTabs';
import { pushDevice } from '../../../test/platform/pushService';
import { secureItems, secureStore } from '../../../test/platform/secureStore';
import { mapTabSessionStore, setTabSessionStore } from '../../../test/platform/tabSessionStore';
import { setApiEnvironment } from '../environment/apiEnvironment';
import { saveQuickLogin } from './quickSignIn';
import { TOKEN_CHANGED } from './secureTokenStore';
import { createSession, type Session } from './session';
import { readSessionAccessToken } from './tokenBridge';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const OWNERS_ONLY =
  'Owner Harbo is only for accounts with the Truck Owner role. Use CEO-HARBO or HARBO MANAGEMENT for staff sign-in.';
const settings = {
  defaultApiBase: 'http://live.test/api',
  reviewApiBase: 'http://review.test/api',
  pushProjectId: 'project',
};

const asha = { id: '7', name: 'Asha', email: 'asha@x.tz', phone_number: '0712345678', role_name: 'Accountant' };
const juma = { ...asha, id: '8', name: 'Juma', email: 'juma@x.tz' };
const OFFLINE = new TransportFailure('ERR_NETWORK', 'Network Error');
const refused: Answer = { status: 401, data: { message: 'Invalid or expired token.' } };

/**
 * Makes each token unique. Two tokens for the same user in the same millisecond would otherwise be
 * equal, and a test could not tell a renewed token from the old one.
 */
let issued = 0;
function tokenFor(user: { readonly id: string }): string {
  issued += 1;
  // The token is valid for an hour plus one second per token made so far, so the third one lasts
  // 3603 seconds. The server's issue time (`iat`) is left out, so these tokens say nothing about
  // the server's clock.
  return accessTokenWith({ sub: user.id, exp: Date.now() / 1000 + 3600 + issued, issued });
}

type Answers = Readonly<Record<string, Answer | ((request: TransportRequest) => Answer | Promise<Answer>)>>;

/** Answers requests by their path. All other paths return an empty list. */
function serve(answers: Answers): void {
  answerRequests((request) => {
    const answer = answers[request.url.replace(/^.*\/api/, '')] ?? { data: { data: [] } };
    return typeof answer === 'function' ? answer(request) : answer;
  });
}

function signInReply(user: typeof asha, token = tokenFor(user)): Answer {
  return { data: { data: { token, user } } };
}

/** A reply that arrives only when the test calls `send`. */
function heldReply() {
  // The promise runs its callback at once, so `send` is already the real resolver when the object
  // below is built. The empty function only satisfies the compiler until then.
  let send: (answer: Answer) => void = () => {};
  const reply = new Promise<Answer>((resolve) => {
    send = resolve;
  });
  // Each call of `answer` gives the same promise, so one `send` answers all requests that wait for
  // it. Later calls of `send` have no effect.
  return { answer: () => reply, send };
}

function sentPaths(): readonly string[] {
  return sentRequests.map(({ method, url }) => `${method} ${url.replace(/^.*\/api/, '')}`);
}

/**
 * Sessions started by the current test. They are stopped after it, because their timers and
 * listeners would otherwise go on working on the shared clock during the next test.
 */
let stops: (() => void)[] = [];

async function start(): Promise<Session> {
  const session = createSession();
  stops.push(session.start());
  await settle();
  return session;
}

/**
 * Puts the token and the user's copy into the storage before the start, as an earlier run of the
 * app would have left them. Anything else that the start should find must be stored before this
 * call.
 */
async function startSignedIn(user = asha, token = tokenFor(user)): Promise<Session> {
  secureItems.set('qim_auth_token', token);
  storedTexts.set('qim_owner_user_cache_v1', JSON.stringify(user));
  return start();
}

/** Waits long enough for a few requests, which the client sends one after another. */
function settle(ms = 2000): Promise<void> {
  // The asynchronous variant also lets promises continue between the timers. Without that, a
  // request that is sent only after another one was answered would not get its turn.
  return jest.advanceTimersByTimeAsync(ms);
}

// All tests share one clock, because the client remembers when it last sent something.
beforeAll(() => {
  jest.useFakeTimers();
});

beforeEach(async () => {
  setBuildConfig({ settings });
  setDeviceInfo({});
  setTabSessionStore(null);
  pushDevice.allowed = false;
  storedTexts.clear();
  secureItems.clear();
  await setApiEnvironment('live');
  // Cleared a second time, so that nothing the change of environment may have stored is left.
  // Several tests compare the complete contents of this storage.
  storedTexts.clear();
  serve({ '/user': { data: { data: asha } } });
});

afterEach(() => {
  for (const stop of stops) stop();
  stops = [];
  jest.restoreAllMocks();
});

describe('the start', () => {
  it('shows the sign-in screen without asking the server when nobody is signed in', async () => {
    const { store } = await start();
    expect(store.getState()).toMatchObject({ loading: false, token: null, user: null });
    expect(sentRequests).toEqual([]);
  });

  it("shows the device's copy of the user before the server has answered, then the profile", async () => {
    const profile = heldReply();
    serve({ '/user': profile.answer });
    const { store } = await startSignedIn();
    // The held reply proves that the name comes from the device's copy. The list of roles stays
    // empty until the profile arrives, because the copy names only one role.
    expect(store.getState()).toMatchObject({ loading: false, user: { name: 'Asha', role_names: [] } });
    profile.send({ data: { data: { ...asha, name: 'Asha M.', role_names: ['Accountant', 'Clerk'] } } });
    await settle();
    expect(store.getState().user).toMatchObject({ name: 'Asha M.', role_names: ['Accountant', 'Clerk'] });
    expect(storedTexts.get('qim_owner_user_cache_v1')).toContain('Asha M.');
  });

  it("takes nothing from another user's copy", async () => {
    serve({ '/user': OFFLINE });
    storedTexts.set('qim_dashboard_cache:v1', '{}');
    // The token belongs to user 7 and the copy to user 8. The id and the role are therefore taken
    // from the token, and the name stays empty rather than becoming Juma's.
    secureItems.set('qim_auth_token', accessTokenWith({ sub: '7', role: 'Clerk' }));
    storedTexts.set('qim_owner_user_cache_v1', JSON.stringify(juma));
    const { store } = await start();
    expect(store.getState().user).toMatchObject({ id: '7', name: '', role: 'Clerk' });
    // The saved dashboard goes as well as the copy of the user, since it may show the other user's
    // numbers.
    expect([...storedTexts.keys()]).toEqual([]);
  });

  it('ends a session that nobody used for more than five days, but keeps the quick sign-in', async () => {
    const tab = new Map([['qim-supplier-focus', '{}']]);
    setTabSessionStore(mapTabSessionStore(tab));
    await saveQuickLogin('asha', 'secret');
    // One millisecond past the limit. Exactly five days would still keep the session, because the
    // check asks for more than the limit.
    storedTexts.set('qim_last_active_at_v1', String(Date.now() - 5 * DAY - 1));
    const { store } = await startSignedIn();
    expect(store.getState()).toMatchObject({ loading: false, token: null, user: null });
    expect([sentRequests, [...storedTexts], [...tab]]).toEqual([[], [], []]);
    expect([...secureItems.keys()]).toEqual(['qim_biometric_quick_login_v1']);
  });
});

describe('signing in', () => {
  it('opens the session with what the login says, and stores it', async () => {
    const profile = heldReply();
    const token = tokenFor(asha);
    serve({ '/login': signInReply(asha, token), '/user': profile.answer });
    const session = await start();
    // The profile is still held back and the clock is not moved, so this line finishes only if
    // signing in waits for neither of them.
    await session.login('0712 345 678', 'secret');
    expect(session.store.getState()).toMatchObject({ token, user: { name: 'Asha' }, submitting: false });
    expect(secureItems.get('qim_auth_token')).toBe(token);
  });

  it('waits for the profile when the login names nobody', async () => {
    serve({ '/login': { data: { token: tokenFor(asha) } }, '/user': { data: { data: asha } } });
    const session = await start();
    // Here the sign-in has to wait for a second request, so the clock must move while the promise
    // is pending. A plain `await` would leave both standing still.
    await fastForward(session.login('asha@x.tz', 'secret'));
    expect(session.store.getState().user).toMatchObject({ name: 'Asha' });
    // The profile that completes the sign-in also serves the new session. It must not be read a
    // second time.
    expect(sentPaths().filter((path) => path === 'GET /user')).toHaveLength(1);
  });

  it.each<[string, Answer, string]>([
    ['a wrong password', { status: 401, data: { message: 'The password is wrong.' } }, 'The password is wrong.'],
    ['a refusal without a word', { status: 401, data: '' }, 'Unable to login right now.'],
    [
      'a refusal with status 200',
      { data: { success: false, message: 'This account is closed.' } },
      'This account is closed.',
    ],
    ['a reply without a token', { data: { data: { user: asha } } }, 'Token missing in response.'],
    [
      'no connection',
      OFFLINE,
      'Could not reach the server. If this device is online, the server may be unavailable.\n\nDiagnostics: Could not reach the server. If this device is online, the server may be unavailable.',
    ],
  ])('says what %s means, and changes nothing', async (_case, answer, sentence) => {
    serve({ '/login': answer });
    const session = await start();
    // The handler is attached before the clock moves. Otherwise the rejection would come during
    // `settle`, with nobody listening, and could fail the test as an unhandled error.
    const failure = session.login('asha@x.tz', 'secret').catch((error: Error) => error.message);
    // Read before anything is awaited: `submitting` must be set in the same step as the call, so
    // that the screen can block a second tap.
    expect(session.store.getState().submitting).toBe(true);
    await settle(MINUTE);
    expect(await failure).toBe(sentence);
    expect(session.store.getState()).toMatchObject({ token: null, user: null, submitting: false });
  });

  it('leaves nothing behind when the device cannot keep the session safely', async () => {
    serve({ '/login': signInReply(asha) });
    // Only writing fails. Reading and removing still work, so the sign-in is able to undo what it
    // began.
    jest.spyOn(secureStore, 'set').mockRejectedValue(new Error('keychain'));
    const session = await start();
    await expect(session.login('asha', 'secret')).rejects.toThrow(/^Secure storage failed/);
    expect(session.store.getState()).toMatchObject({ token: null, accessToken: null, user: null });
    expect([...secureItems.keys()]).toEqual([]);
  });
});

describe("the owners' edition", () => {
  // Runs after the outer `beforeEach` and replaces its build settings, so the order of the two
  // hooks matters.
  beforeEach(() => setBuildConfig({ settings: { ...settings, appVariant: 'owner' } }));

  it('refuses staff at the sign-in', async () => {
    serve({ '/login': signInReply(asha) });
    await saveQuickLogin('asha', 'secret');
    const session = await start();
    await expect(session.login('asha', 'secret')).rejects.toThrow(OWNERS_ONLY);
    await settle();
    expect(session.store.getState()).toMatchObject({ token: null, user: null, submitting: false });
    // The saved quick sign-in goes too, unlike after five days without use. It could only lead to
    // the same refusal again.
    expect([...secureItems.keys()]).toEqual([]);
  });

  it('keeps an owner whose token names no role, and drops staff once the profile names theirs', async () => {
    const profile = heldReply();
    serve({ '/user': profile.answer });
    // This token contains no role and there is no copy of the user, so nothing speaks against the
    // session yet. Only the profile, with the role Accountant, ends it.
    secureItems.set('qim_auth_token', tokenFor(asha));
    const { store } = await start();
    expect(store.getState().token).not.toBeNull();
    profile.send({ data: { data: asha } });
    await settle();
    expect(store.getState()).toMatchObject({ token: null, user: null });
    expect([[...secureItems.keys()], [...storedTexts.keys()]]).toEqual([[], []]);
  });
});

describe('a renewed token', () => {
  it('is the same session for the screens, the freshest for the client, and counts for the next 30 minutes', async () => {
    const token = tokenFor(asha);
    const renewals: string[] = [];
    serve({
      '/user': { headers: { date: new Date().toUTCString() }, data: { data: asha } },
      '/refresh': () => {
        renewals.push(tokenFor(asha));
        return { data: { token: renewals.at(-1) } };
      },
    });
    const { store } = await startSignedIn(asha, token);
    await settle(30 * MINUTE);
    expect(renewals).toHaveLength(1);
    // Screens use this token to recognise the session. If it changed with a renewal, they would
    // take the same user for a new session.
    expect(store.getState().token).toBe(token);
    // Requests and the next start of the app need the renewed token, so memory and storage must
    // both have it.
    expect([readSessionAccessToken(), secureItems.get('qim_auth_token')]).toEqual([renewals[0], renewals[0]]);

    // Another tab renews the token after 20 minutes.
    await settle(20 * MINUTE);
    const fromTab = tokenFor(asha);
    secureItems.set('qim_auth_token', fromTab);
    // Storage is written first and the message follows, because the message itself carries no
    // token and the session has to read it from the storage.
    hearFromTab(TOKEN_CHANGED);
    await settle(29 * MINUTE);
    // This is 49 minutes after the first renewal but only 29 after the other tab's. If that one
    // did not count, a second renewal would have come at 30 minutes.
    expect([store.getState().token, readSessionAccessToken(), renewals.length]).toEqual([token, fromTab, 1]);
    await settle(MINUTE);
    expect(renewals).toHaveLength(2);
  });
});

describe('signing out', () => {
  it('clears the session, then takes back the notifications and tells the server, with the freshest token', async () => {
    serve({ '/user': { data: { data: asha } }, '/refresh': () => ({ data: { token: tokenFor(asha) } }) });
    pushDevice.allowed = true;
    const session = await startSignedIn();
    await settle(30 * MINUTE);
    const freshest = readSessionAccessToken();
    // Marks where the requests of the sign-out begin, so that the earlier profile and renewal
    // requests are left out of the comparison.
    const before = sentRequests.length;
    const ending = session.logout();
    // Checked before the promise is awaited: the screens must not wait for the server to see the
    // user signed out.
    expect(session.store.getState()).toMatchObject({ token: null, user: null });
    await ending;
    await settle();
    expect([[...secureItems], [...storedTexts]]).toEqual([[], []]);
    // The order matters. The push token is taken back while the access token is still valid, and
    // `/logout` comes last.
    expect(sentPaths().slice(before)).toEqual(['DELETE /push-token', 'POST /logout']);
    for (const { headers } of sentRequests.slice(before)) expect(headers.Authorization).toBe(`Bearer ${freshest}`);
  });

  it('reaches its own service, although the user has gone over to the other one meanwhile', async () => {
    setBuildConfig({ settings: { ...settings, apiUrl: 'http://live.test/api' } });
    const session = await startSignedIn();
    const token = readSessionAccessToken();
    serve({ '/logout': OFFLINE });
    await session.logout();
    await setApiEnvironment('synthetic');
    serve({});
    await settle();
    // The app uses the other service by now, yet the request must carry the address and token of
    // the session that ended. `toMatchObject` also compares the length of the list, so exactly one
    // request is expected.
    expect(sentRequests).toMatchObject([
      { url: 'http://live.test/api/logout', headers: { Authorization: `Bearer ${token}` } },
    ]);
  });

  it.each(['/user', '/refresh', '/login'])(
    'keeps out what %s answers afterwards, also for the next user',
    async (late) => {
      await saveQuickLogin('asha', 'secret');
      const reply = heldReply();
      // The last key replaces the refusal for one path. A refused profile leads to a renewal, and
      // a refused renewal to the saved credentials, so the refusals bring the session to the
      // request that is held.
      serve({ '/user': refused, '/refresh': refused, [late]: reply.answer });
      const session = await startSignedIn();
      expect(sentPaths().at(-1)).toContain(late);

      // The held request keeps waiting for its old promise. Only requests sent from now on get
      // Juma's answers.
      serve({ '/user': { data: { data: juma } }, '/login': signInReply(juma) });
      await session.logout();
      await session.login('juma', 'secret');
      await settle();
      const before = [session.store.getState(), [...secureItems], [...storedTexts]];
      // Contains both a token and a user, so it would be usable for each of the three requests if
      // the session still accepted it.
      reply.send(signInReply(asha));
      await settle();
      expect([session.store.getState(), [...secureItems], [...storedTexts]]).toEqual(before);
      expect(session.store.getState().user).toMatchObject({ name: 'Juma' });
    },
  );

  it('outdoes a renewed token that a browser is still writing', async () => {
    setDeviceInfo({ os: 'web' });
    jest.spyOn(secureStore, 'set').mockRejectedValue(new Error('no key store'));
    const session = await startSignedIn();
    const renewal = heldReply();
    serve({ '/refresh': renewal.answer });
    await settle(30 * MINUTE);
    // The app is still storing the renewed token when the user signs out.
    renewal.send({ data: { token: tokenFor(asha) } });
    // Gives way to one promise step at a time without moving the clock, and stops as soon as the
    // renewed token can be read while the session still has its first one. Signing out later would
    // miss the moment when the token is being written. The loop has no limit, so the renewal must
    // have been sent before.
    while (readSessionAccessToken() === session.store.getState().token) await Promise.resolve();
    await session.logout();
    await settle();
    expect([...storedTexts.keys()]).toEqual([]);
  });
});

describe('a refused profile', () => {
  it.each<[string, Answer, typeof asha, string]>([
    ['signs the same user in again with the saved credentials', signInReply(asha), asha, 'renewed'],
    ['takes no token of another user', signInReply(juma), asha, 'kept'],
    ['keeps the user when the saved password is wrong', refused, asha, 'kept'],
  ])('%s', async (_case, login, user, outcome) => {
    await saveQuickLogin('somebody', 'secret');
    serve({ '/user': refused, '/refresh': refused, '/login': login });
    const token = tokenFor(asha);
    const { store } = await startSignedIn(asha, token);
    // All three cases keep the same session for the screens, even when the saved credentials
    // brought a new access token.
    expect(store.getState()).toMatchObject({ token, user: { name: user.name } });
    expect(readSessionAccessToken() === token).toBe(outcome === 'kept');
  });
});

it('reads the profile again when the app comes back, at most every five minutes', async () => {
  await startSignedIn();
  const profileReads = () => sentPaths().filter((path) => path === 'GET /user').length;
  const comeBack = async () => {
    setForegroundState('background');
    setForegroundState('active');
    await settle();
    return profileReads();
  };
  // The calls run from left to right. The first return reads the profile although the start has
  // just done so, and the second comes only seconds later and reads nothing.
  expect([profileReads(), await comeBack(), await comeBack()]).toEqual([1, 2, 2]);
  await settle(5 * MINUTE + 1);
  expect(await comeBack()).toBe(3);
});

it('gives each service a session of its own', async () => {
  const live = tokenFor(asha);
  const session = await startSignedIn(asha, live);
  await setApiEnvironment('synthetic');
  // Checked before `settle`, so the live session must already be gone from the screens when the
  // change of service is complete.
  expect(session.store.getState().token).toBeNull();
  await settle();
  serve({ '/login': signInReply(juma), '/user': { data: { data: juma } } });
  await session.login('juma', 'secret');
  expect(sentRequests[0]?.url).toBe('http://review.test/api/login');

  await setApiEnvironment('live');
  await settle();
  // Nobody signed in again here. The live token was kept while Juma used the other service, and
  // Juma's session does not replace it.
  expect(session.store.getState()).toMatchObject({ token: live, user: { id: '7' } });
});

it('follows another tab that signs out, or signs somebody else in, and never speaks with its token before', async () => {
  const token = tokenFor(asha);
  const { store, refreshProfile } = await startSignedIn(asha, token);
  // Another tab has stored Juma's token, but its message has not arrived. Until then, requests
  // must go on with Asha's token, or her session would act in Juma's name.
  secureItems.set('qim_auth_token', tokenFor(juma));
  await fastForward(refreshProfile());
  expect(sentRequests.at(-1)?.headers.Authorization).toBe(`Bearer ${token}`);

  secureItems.clear();
  hearFromTab(TOKEN_CHANGED);
  await settle();
  expect(store.getState()).toMatchObject({ loading: false, token: null, user: null });

  serve({ '/user': { data: { data: juma } } });
  secureItems.set('qim_auth_token', tokenFor(juma));
  hearFromTab(TOKEN_CHANGED);
  await settle();
  expect(store.getState().user).toMatchObject({ name: 'Juma' });
});
