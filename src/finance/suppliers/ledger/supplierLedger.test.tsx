/*
 * Tests how a supplier's expenses are loaded page by page, with a fake transport and fake timers.
 * The helper opens a list, answers each request according to the offset in its address, and
 * returns the ledger. It also returns `run`, which loads again on the same list, so a test can
 * fail a page first and then continue.
 */
import { readExpenseId } from '@/records/expenses/expenseId';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';

import { getSupplierLedger, loadAllSupplierExpenses } from './supplierLedger';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

/**
 * Ids run from `from` to `from + count - 1`, so overlapping ranges produce the same expense twice.
 */
const rows = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: String(from + index), expense_date: '2026-03-05' }));

async function load(answers: (offset: number) => Answer, forced = false) {
  const list = openTestList({ endpoint: '/customers' });
  const run = async (isForced: boolean) => {
    // An address without an offset is answered as -1, which can't be mistaken for the first page.
    answerRequests(({ url }) => answers(Number(/offset=(\d+)/.exec(url)?.[1] ?? -1)));
    const done = loadAllSupplierExpenses(list, 's1', { forced: isForced });
    // Moves the fake clock on by ten minutes before waiting. Timers don't advance by themselves
    // here, so a load that depends on one would otherwise never finish.
    await jest.advanceTimersByTimeAsync(600_000);
    await done;
    return getSupplierLedger(list, 's1');
  };
  return { run, ledger: await run(forced) };
}

const offsets = () => sentRequests.flatMap(({ url }) => /suppliers\/s1.*offset=(\d+)/.exec(url)?.[1] ?? []);

it('holds an expense once that comes again, and goes on behind the rows that were sent', async () => {
  // A colleague has posted 2 expenses meanwhile, so the second page repeats 2 rows of the first.
  const { ledger } = await load((offset) => ({
    data: { data: { items: offset === 0 ? rows(0, 150) : rows(148, 52), total: 202 } },
  }));
  // The next offset counts received rows, not distinct ones: 150 + 52 reaches the server's 202.
  // Ids 148 and 149 came twice, so 200 expenses remain, and that becomes the total.
  expect(offsets()).toEqual(['0', '150']);
  expect(ledger).toMatchObject({ isComplete: true, total: 200, error: '' });
  expect(new Set(ledger.rows.map(readExpenseId)).size).toBe(200);
});

it('asks a server that counts nothing until a page is short', async () => {
  const { ledger } = await load((offset) => ({ data: { data: rows(offset, offset === 0 ? 150 : 10) } }));
  // The second page has 10 rows instead of 150, which ends the load: 150 + 10 = 160.
  expect(ledger).toMatchObject({ isComplete: true, total: 160 });
});

it('keeps what has come when a page fails, and continues there', async () => {
  let isDown = true;
  const { run, ledger } = await load((offset) =>
    offset > 0 && isDown
      ? new TransportFailure('ERR_NETWORK', 'Network Error')
      : { data: { data: { items: rows(offset, 150), total: 300 } } },
  );
  expect(ledger).toMatchObject({ isComplete: false, error: expect.stringMatching(/^Showing 150 of 300\. /) });
  isDown = false;
  expect(await run(false)).toMatchObject({ isComplete: true, total: 300, error: '' });
  // Only the missing page is requested; the first 150 rows are not read again.
  expect(offsets()).toEqual(['150']);
  isDown = true;
  const reread = await run(true);
  // A forced load starts from nothing read, but the 300 old rows stay visible when its second page
  // fails.
  expect([reread.rows.length, reread.isComplete]).toEqual([300, false]);
});
