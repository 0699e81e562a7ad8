import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { fetchAssistantListCached, invalidateAssistantListCache } from './listCache';

const MINUTE = 60_000;
const TOKEN = 'the first twenty-four letters, then others';
const OFFLINE = async () => Promise.reject(new Error('Offline.'));

const read = (load: () => Promise<readonly JsonRecord[]>, list = 'suppliers') =>
  fetchAssistantListCached(TOKEN, list, load);
const rows = (id: string) => async () => [{ id }];

beforeAll(() => jest.useFakeTimers());
beforeEach(async () => {
  invalidateAssistantListCache();
  await jest.advanceTimersByTimeAsync(0);
});

test('a list serves for two minutes; its copy on the device for a day, while nobody answers', async () => {
  await read(rows('old'));
  await jest.advanceTimersByTimeAsync(2 * MINUTE - 1);
  expect(await read(OFFLINE)).toEqual([{ id: 'old' }]);
  await jest.advanceTimersByTimeAsync(1);
  expect(await read(rows('new'))).toEqual([{ id: 'new' }]);
  await jest.advanceTimersByTimeAsync(23 * 60 * MINUTE);
  expect(await read(OFFLINE)).toEqual([{ id: 'new' }]);
  await jest.advanceTimersByTimeAsync(2 * 60 * MINUTE);
  await expect(read(OFFLINE)).rejects.toThrow('Offline.');
});

test.each([
  ['another session', () => beginAuthSessionChange()],
  ['a write', () => invalidateAssistantListCache(TOKEN, ['suppliers'])],
])('%s drops lists and searches, and what is still on its way stores nothing', async (_, drop) => {
  await read(rows('known'), 'suppliers:q:pu');
  let answer = (_: readonly JsonRecord[]) => {};
  const late = read(() => new Promise((resolve) => (answer = resolve)));
  drop();
  answer([{ id: 'late' }]);
  expect(await late).toEqual([{ id: 'late' }]);
  await jest.advanceTimersByTimeAsync(0);
  await expect(read(OFFLINE)).rejects.toThrow('Offline.');
  await expect(read(OFFLINE, 'suppliers:q:pu')).rejects.toThrow('Offline.');
});
