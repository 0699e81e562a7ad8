/*
 * Tests the list, the lookups and the writes of balance transfers against scripted server answers.
 * answerRequests answers by a function and answerAddresses by a part of the URL, while
 * sentRequests records what went out, so a test can check the number, order and headers of the
 * requests as well as the results. The list's cache is module state that outlives a test, so it is
 * emptied before each one.
 */
import { setApiEnvironment } from '@/core/environment/apiEnvironment';
import { TransportFailure } from '@/platform/httpTransport';
import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import {
  type Answer,
  answerAddresses,
  answerRequests,
  routeMissing,
  sentRequests,
} from '../../../test/platform/httpTransport';
import {
  balanceTransferListQuery,
  fetchAllMatchingBalanceTransfers,
  fetchBalanceTransferList,
  invalidateBalanceTransferListApiCache,
} from './balanceTransferList';
import { checkUnconfirmedTransfer } from './balanceTransferLookups';
import {
  mutateBalanceTransferCreate,
  mutateBalanceTransferDelete,
  mutateBalanceTransferUpdate,
} from './balanceTransferWrites';

const ids = (from: number, count: number) => Array.from({ length: count }, (_, index) => ({ id: from + index }));

function sent(): readonly string[] {
  return sentRequests.map(({ method, url }) => `${method} ${url.slice(url.indexOf('/balance-transfer'))}`);
}

beforeEach(() => {
  jest.useFakeTimers();
  invalidateBalanceTransferListApiCache();
});

it('writes the query of a list', () => {
  const filters = { q: 'x', fromSupplierId: ' 7 ', fromDate: '2026-01-02T10:00', limit: 500, includeQa: true };
  // The limit of 500 is capped at 200, the id loses its blanks, the date its time, and the single
  // letter in q is not sent.
  expect(balanceTransferListQuery(filters)).toBe(
    'limit=200&offset=0&from_supplier_id=7&from_date=2026-01-02&include_qa=1',
  );
});

it('keeps the first page for a moment, for the same session and filters, until something is written', async () => {
  const rows = [
    { id: 1, date: '2026-01-01' },
    { id: 2, date: '2026-01-03 08:00:00' },
  ];
  answerRequests(() => ({ data: rows }));

  expect((await fetchBalanceTransferList('a')).rows.map(({ id }) => id)).toEqual([2, 1]);
  await fetchBalanceTransferList('a');
  expect(sentRequests).toHaveLength(1);

  await fetchBalanceTransferList('b');
  await fetchBalanceTransferList('b', { q: 'fuel' });
  await fastForward(mutateBalanceTransferDelete('b', '1'));
  await fetchBalanceTransferList('b', { q: 'fuel' });
  // One request for session a, two for b without and with the filter, the delete, and the filtered
  // list again because the delete emptied the cache: five.
  expect(sentRequests).toHaveLength(5);
});

it('leaves a server without the list alone for a minute, and only that one', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://live.test/api', reviewApiBase: 'http://review.test/api' } });
  answerAddresses({ 'http://review.test/api/balance-transfers?': { data: [] } });
  // The first call tries both spellings of the address. The second fails with the same error but
  // sends nothing, so the count stays at 2.
  for (const requests of [2, 2]) {
    await expect(fetchBalanceTransferList('t')).rejects.toThrow('Balance transfer list route not found.');
    expect(sentRequests).toHaveLength(requests);
  }
  await setApiEnvironment('synthetic');
  expect((await fetchBalanceTransferList('t')).rows).toEqual([]);
  await setApiEnvironment('live');
  // Clearing the cached lists must not clear the memory of the missing route: the count stays at
  // 3, which the other server's request had brought it to.
  invalidateBalanceTransferListApiCache();
  await expect(fetchBalanceTransferList('t')).rejects.toThrow('Balance transfer list route not found.');
  expect(sentRequests).toHaveLength(3);

  // Just past the minute the server is asked again, and now its singular address answers.
  jest.setSystemTime(Date.now() + 60_001);
  answerAddresses({ '/balance-transfer?': { data: [] } });
  expect((await fetchBalanceTransferList('t')).rows).toEqual([]);
});

it('gathers every matching transfer once', async () => {
  // The second page repeats ids 191 to 200, so 410 rows arrive but only 400 differ. The offset
  // divided by 200 picks the page: 400 gives the third.
  const pages = [ids(1, 200), ids(191, 200), ids(391, 10)];
  answerRequests(({ url }) => {
    const items = pages[Number(/offset=(\d+)/.exec(url)?.[1]) / 200];
    return { data: { data: { items, paging: { matched: 400 } } } };
  });
  const { rows, ...rest } = await fetchAllMatchingBalanceTransfers('t');
  expect(rows).toHaveLength(400);
  expect(rest).toEqual({ matched: 400, complete: false, truncated: false });
});

const transfer = { id: 'x/1', amount: 500 };
/**
 * A 404 about the record is a real no, whereas routeMissing leaves the question open. The cases
 * expect 'none' only when the lookups by id and by content both say no.
 */
const recordMissing: Answer = { status: 404, data: { message: 'No such transfer.' } };
const nothing: Answer = { data: { success: true, data: null } };

it.each<readonly [string, Readonly<Record<string, Answer>>, Answer, unknown]>([
  [
    'found by its id',
    { '/balance-transfer/x%2F1': { data: { data: transfer } } },
    routeMissing,
    { status: 'found', transfer },
  ],
  ['found by its content', { '/match?': { data: transfer } }, recordMissing, { status: 'found', transfer }],
  ['not there', { '/match?': nothing }, recordMissing, { status: 'none' }],
  ['unknown when one question stays open', { '/match?': nothing }, routeMissing, { status: 'notAsked' }],
  ['unknown when the server fails', { '/match?': { status: 500 } }, recordMissing, { status: 'notAsked' }],
])('says that a doubtful transfer is %s', async (_case, answers, otherwise, lookup) => {
  answerAddresses(answers, otherwise);
  const content = { fromId: '1', toId: '2', amount: '500', date: '2026-01-02' };
  expect(await checkUnconfirmedTransfer('t', 'x/1', content)).toEqual(lookup);
});

it('does not take silence for "none"', async () => {
  // Answering 'none' here could lead a caller to send a transfer again that was in fact booked.
  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  const lookup = checkUnconfirmedTransfer('t', '1', { fromId: '1', toId: '2', amount: 5 });
  expect(await fastForward(lookup)).toEqual({ status: 'notAsked' });
});

it('creates a transfer under the key of its submission', async () => {
  // Only the plural address is missing; the singular one gets the default answer. Both attempts
  // must carry the same key, since they are one submission.
  answerAddresses({ '/balance-transfers': routeMissing }, { data: { data: transfer } });
  expect(await mutateBalanceTransferCreate('t', { client_request_id: 'k' })).toEqual(transfer);
  expect(sent()).toEqual(['POST /balance-transfers', 'POST /balance-transfer']);
  expect(sentRequests.map(({ headers }) => headers['Idempotency-Key'])).toEqual(['k', 'k']);
});

it('updates through whichever address the server knows', async () => {
  // The slash in the id must arrive as %2F, or '../7' would change the path. The plural PUT
  // address isn't tried, because the third attempt succeeds.
  answerRequests(({ method }) => (method === 'POST' ? { status: 405 } : { data: transfer }));
  expect(await fastForward(mutateBalanceTransferUpdate('t', '../7', {}))).toEqual(transfer);
  expect(sent()).toEqual([
    'POST /balance-transfer/..%2F7/update',
    'POST /balance-transfers/..%2F7/update',
    'PUT /balance-transfer/..%2F7',
  ]);
});

it('reports a write that the server refuses with status 200', async () => {
  answerRequests(() => ({ data: { success: false, message: 'Already settled.' } }));
  await expect(fastForward(mutateBalanceTransferDelete('t', '7'))).rejects.toThrow('Already settled.');
  await expect(mutateBalanceTransferCreate('t', { id: '7' })).rejects.toThrow('Already settled.');
});
