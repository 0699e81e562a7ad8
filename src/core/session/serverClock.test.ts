/*
 * Starts the app three times, with the device's clock in 1970, one day ahead and three days ahead,
 * and expects the day of `now` after each start. The server clock lives in module variables, so
 * what one start learns is still there at the next, and the order of the starts matters.
 */
import { accessTokenWith } from '../../../test/accessTokens';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerAddresses, TransportFailure } from '../../../test/platform/httpTransport';
import { secureItems } from '../../../test/platform/secureStore';
import { businessDay } from '../time/businessTime';
import { createSession } from './session';

const now = Date.parse('2026-05-20T09:00:00Z');

function tokenOf(time: number): string {
  return accessTokenWith({ sub: '7', iat: time / 1000, exp: now / 1000 + 30 * 24 * 3600 });
}

/**
 * Starts the app again with the stored session and the given time on the device. Returns the day that the app takes for
 * today.
 */
async function dayAfterRestart(deviceTime: string, user: Answer): Promise<string> {
  jest.setSystemTime(Date.parse(deviceTime));
  answerAddresses({ '/user': user, '/refresh': { data: { token: tokenOf(now) } } }, { data: { data: [] } });
  const stop = createSession().start();
  await jest.advanceTimersByTimeAsync(3000);
  stop();
  return businessDay();
}

it('is known after a restart, whatever the device says', async () => {
  jest.useFakeTimers();
  setBuildConfig({ settings: { defaultApiBase: 'http://live.test/api' } });
  secureItems.set('qim_auth_token', tokenOf(now - 3_600_000));
  const offline = new TransportFailure('ERR_NETWORK', 'Network Error');
  // Without an answer, only the stored token tells the time. It was issued at 08:00 UTC on 20 May,
  // and that lower limit wins over 1970.
  expect(await dayAfterRestart('1970-01-01T00:00:00Z', offline)).toBe('2026-05-20');
  const profile = { data: { data: { id: '7' } } };
  // This profile has no date header, so the server's time has to come from the renewed token,
  // issued at `now`.
  expect(await dayAfterRestart('2026-05-21T09:00:00Z', profile)).toBe('2026-05-20');
  const headers = { date: new Date(now).toUTCString() };
  expect(await dayAfterRestart('2026-05-23T09:00:00Z', { headers, ...profile })).toBe('2026-05-20');
});
