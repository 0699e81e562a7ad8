/*
 * Checks when a stored time counts as too old and how often activity is saved, with the clock
 * fixed at `NOW`.
 */
import { storedTexts } from '../../../test/platform/keyValueStore';
import { isSessionInactiveBeyondLimit, touchLastActiveThrottled } from './sessionActivity';

const KEY = 'qim_last_active_at_v1';
/**
 * Five days of 86,400,000 milliseconds each. Written out, so that a change of the limit in the
 * code makes the test fail.
 */
const LIMIT = 432_000_000;
const NOW = 1_800_000_000_000;

beforeEach(() => {
  jest.useFakeTimers({ now: NOW });
  storedTexts.clear();
});
afterEach(() => jest.useRealTimers());

it.each([
  [undefined, false],
  ['0', false],
  ['-5', false],
  ['abc', false],
  [String(NOW - LIMIT), false],
  [String(NOW - LIMIT - 1), true],
])('judges the stamp %j as inactive: %s', async (stamp, inactive) => {
  if (stamp) storedTexts.set(KEY, stamp);
  await expect(isSessionInactiveBeyondLimit()).resolves.toBe(inactive);
});

it('stamps frequent activity at most once a minute', async () => {
  const stamps: (string | undefined)[] = [];
  // The calls come 0, 59,999 and 60,000 milliseconds after `NOW`. The second is one millisecond
  // too early and leaves the old stamp.
  for (const wait of [0, 59_999, 1]) {
    jest.advanceTimersByTime(wait);
    await touchLastActiveThrottled();
    stamps.push(storedTexts.get(KEY));
  }
  expect(stamps).toEqual([String(NOW), String(NOW), String(NOW + 60_000)]);
});
