/*
 * Runs push registration against the test platform and compares the requests it sends, then checks
 * the pure helpers for notification taps. The registration module and `pushDevice` are shared by
 * the tests, so several tests undo their changes at the end.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import * as network from '../../../test/platform/httpTransport';
import * as device from '../../../test/platform/keyValueStore';
import { loggedLines } from '../../../test/platform/log';
import { pushDevice } from '../../../test/platform/pushService';
import { setApiEnvironment } from '../environment/apiEnvironment';
import { beginAuthSessionChange } from '../http/sessionEpoch';
import { claimOpen, destinationFromAuthorizedOpen, nextTapStep, notificationIdFromPush } from './notificationTaps';
import { registerPushTokenWithServer, unregisterPushTokenWithServer } from './pushRegistration';

const { answerRequests, sentRequests } = network;
const ID = '11111111-2222-4333-8444-555555555555';
/**
 * The space in " ceo" is deliberate input: the registration below must send the variant unchanged.
 */
const settings = { pushProjectId: 'project', appBuildVariant: ' ceo', defaultApiBase: 'http://api.test/api' };

function sentCalls() {
  return sentRequests.map(({ method, headers, body }) => [method, headers.Authorization, body]);
}

it('registers each device token once for each user, and removes it with the token of the session that ended', async () => {
  setBuildConfig({ settings });
  answerRequests(() => ({ data: { success: true } }));
  const registration = { expo_push_token: 'device-token', platform: 'android', app_variant: ' ceo' };

  // Both calls start before either has finished, so remembering only completed registrations would
  // send two PUTs.
  await Promise.all([registerPushTokenWithServer('juma'), registerPushTokenWithServer('juma')]);
  // The removal is still running when the next user signs in.
  await Promise.all([unregisterPushTokenWithServer('juma'), registerPushTokenWithServer('asha')]);
  // The order matters. Both users have the same device token, so a DELETE that arrived after
  // asha's PUT could remove her registration too.
  expect(sentCalls()).toEqual([
    ['PUT', 'Bearer juma', registration],
    ['DELETE', 'Bearer juma', { expo_push_token: 'device-token' }],
    ['PUT', 'Bearer asha', registration],
  ]);
  await unregisterPushTokenWithServer('asha');
});

// A new session registers again without a DELETE for the one before it.
it('registers the device anew for each session, and not at all for one that has ended', async () => {
  setBuildConfig({ settings });
  answerRequests(() => ({ data: { success: true } }));
  for (const token of ['juma', 'asha']) {
    beginAuthSessionChange();
    await registerPushTokenWithServer(token);
  }
  // Not awaited yet, so that the session ends while this registration is still under way. It must
  // then send no PUT.
  const late = registerPushTokenWithServer('neema');
  beginAuthSessionChange();
  await late;
  expect(sentCalls().map(([method, token]) => `${method} ${token}`)).toEqual(['PUT Bearer juma', 'PUT Bearer asha']);
  await unregisterPushTokenWithServer('asha');
});

// The driver and the reviewer register with different services. Signing out the reviewer must not
// make the app forget that the driver's service still knows the device.
it('takes the device back from each service that knows it, also after a restart', async () => {
  setBuildConfig({ settings });
  answerRequests(() => ({ data: { success: true } }));
  await registerPushTokenWithServer('driver');
  await setApiEnvironment('synthetic');
  beginAuthSessionChange();
  await registerPushTokenWithServer('reviewer');
  await unregisterPushTokenWithServer('reviewer');
  await setApiEnvironment('live');

  // Loads the registration module afresh, as a restart does, so it can know about the driver only
  // from what was stored.
  await jest.isolateModulesAsync(async () => {
    // Without these two mocks, the fresh module would get its own empty store and its own list of
    // requests.
    jest.doMock('@/platform/keyValueStore', () => device);
    jest.doMock('@/platform/httpTransport', () => network);
    const restarted = await import('./pushRegistration');
    await restarted.unregisterPushTokenWithServer('driver', 'http://api.test/api');
    // The repeated call must send nothing, because the first one has already removed the device.
    await restarted.unregisterPushTokenWithServer('driver', 'http://api.test/api');
  });
  // Skips the two PUTs of the driver and the reviewer.
  expect(sentCalls().slice(2)).toEqual([
    ['DELETE', 'Bearer reviewer', { expo_push_token: 'device-token' }],
    ['DELETE', 'Bearer driver', { expo_push_token: 'device-token' }],
  ]);
});

it('lets a sign-out pass after half a minute when the phone gets no device token', async () => {
  jest.useFakeTimers();
  setBuildConfig({ settings });
  answerRequests(() => ({ data: { success: true } }));
  // This promise never settles, so only the time limit can let the sign-out finish.
  pushDevice.token = new Promise(() => {});
  registerPushTokenWithServer('juma');
  const signedOut = unregisterPushTokenWithServer('juma');
  // The async variant also runs promise callbacks between the timers, which the waiting sign-out
  // needs.
  await jest.advanceTimersByTimeAsync(30_000);
  await signedOut;
  expect(sentRequests).toHaveLength(0);
  // Later tests share `pushDevice` and would wait forever for a token.
  pushDevice.token = 'device-token';
  jest.useRealTimers();
});

it('tries again after a failure, and writes no token into the log', async () => {
  setBuildConfig({ settings });
  // A refused registration must not count as done, so each of the two calls sends its own request.
  answerRequests(() => ({ status: 422, data: { message: 'Not now' } }));
  await registerPushTokenWithServer('secret');
  await registerPushTokenWithServer('secret');
  expect(sentRequests).toHaveLength(2);
  expect(loggedLines.at(-1)).toContain('[push] register failed:');
  expect(loggedLines.join()).not.toMatch(/secret|device-token/);
});

// Each row breaks one condition and leaves the others as they are in a registration that works.
it.each([
  ['the child-school build', { ...settings, appVariant: 'child' }, true],
  ['a build without a push project', { ...settings, pushProjectId: '' }, true],
  ['a user who allows no notifications', settings, false],
])('registers nothing for %s', async (_case, build, allowed) => {
  setBuildConfig({ settings: build });
  pushDevice.allowed = allowed;
  answerRequests();
  await registerPushTokenWithServer('juma');
  // Restored before the check, so that a failing check can't leave notifications forbidden for
  // later tests.
  pushDevice.allowed = true;
  expect(sentRequests).toHaveLength(0);
});

// Spaces around an id are dropped. The second id differs from `ID` only in the digit 9 that starts
// its third group, and is rejected.
it.each([
  [{ notificationId: ` ${ID} ` }, ID],
  [{ notificationId: '11111111-2222-9333-8444-555555555555' }, null],
  [{ notificationId: '42' }, null],
  [undefined, null],
])('reads the notification id of %p', (data, id) => {
  expect(notificationIdFromPush(data)).toBe(id);
});

// `claimOpen` returns a new set instead of changing the old one, so the second claim has to use
// `first.opened`. An opened id is ignored even before a sign-in, where a new one would be stored.
it('opens a claimed notification no second time', () => {
  const first = claimOpen(new Set(), ID);
  expect([first.accepted, claimOpen(first.opened, ID).accepted]).toEqual([true, false]);
  expect(nextTapStep(ID, false, false, first.opened)).toBe('ignore');
});

// The screen and the record id are both required. The number 17 becomes text, and a blank category
// counts as missing; `toEqual` doesn't mind that it is present as undefined.
it('takes a destination only from a whole reply', () => {
  expect(destinationFromAuthorizedOpen({ screen: ' leave ', record_id: 17, category: ' ' })).toEqual({
    screen: 'leave',
    recordId: '17',
    eventType: '',
  });
  expect([{ screen: 'leave' }, { record_id: 17 }, [], null].map(destinationFromAuthorizedOpen)).toEqual(
    Array(4).fill(null),
  );
});
