/*
 * Moves fake time through the warm-up's start delay and the age limit of cached lists, then
 * compares the requests sent with the rows left in the store. Saved lists have nine rows and the
 * server answers with two, or none for customers, so a count tells whether a list was replaced.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { longTexts } from '../../../test/platform/longTextStore';
import { beginAuthSessionChange } from '../http/sessionEpoch';
import { clearModuleListMemory, loadModuleListCache, saveModuleListCache } from './listCaches';
import { type CommonList, scheduleCommonListWarmup } from './listWarmup';

const HOUR = 60 * 60_000;
const LISTS: readonly CommonList[] = ['/trucks', '/suppliers', '/customers', '/expenses', '/balance-transfer'];
const rows = (count: number) => Array.from({ length: count }, (_, id) => ({ id: id + 1 }));

beforeAll(() => {
  jest.useFakeTimers();
});

beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  longTexts.clear();
  clearModuleListMemory();
  answerRequests(({ url }) => ({ data: { data: url.includes('/customers') ? [] : rows(2) } }));
});

const sentLists = () => sentRequests.map(({ url }) => url.replace(/^.*\/api|\?.*$/g, ''));
const savedCount = async (endpoint: string) => (await loadModuleListCache(endpoint, '7'))?.items.length;

it('fills what is missing or old, cuts no list short and saves no empty one', async () => {
  await saveModuleListCache('/suppliers', rows(9), '7');
  await saveModuleListCache('/expenses', rows(9), '7');
  await saveModuleListCache('/customers', rows(9), '7');
  // After 11 hours and one more, the first three lists are 12 hours old and due again, while
  // `/trucks` is one hour old and is skipped.
  await jest.advanceTimersByTimeAsync(11 * HOUR);
  await saveModuleListCache('/trucks', rows(9), '7');
  await jest.advanceTimersByTimeAsync(HOUR);
  clearModuleListMemory();

  scheduleCommonListWarmup('token', '7', LISTS);
  // One millisecond short of the start delay.
  await jest.advanceTimersByTimeAsync(29_999);
  expect(sentRequests).toEqual([]);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(sentLists()).toEqual(['/suppliers', '/customers', '/expenses', '/balance-transfers']);
  const lists = ['/trucks', '/suppliers', '/customers', '/expenses', '/balance-transfer'];
  // Only suppliers shrink to the 2 new rows. Customers keep 9 because the answer was empty,
  // expenses keep 9 although they were asked for, and the missing transfers get 2.
  expect(await Promise.all(lists.map(savedCount))).toEqual([9, 2, 9, 9, 2]);
});

it.each([
  ['before it began', 0, 0],
  ['while it was reading', 30_000, 1],
])('asks and saves nothing for a session that ended %s', async (_case, ms, asked) => {
  // With no answer, the first request is still open when the session ends at 30 seconds; no second
  // one may follow.
  answerRequests(() => new Promise(() => {}));
  scheduleCommonListWarmup('token', '7', LISTS);
  await jest.advanceTimersByTimeAsync(ms);
  beginAuthSessionChange();
  await jest.advanceTimersByTimeAsync(HOUR);
  expect([sentRequests.length, [...longTexts]]).toEqual([asked, []]);
});
