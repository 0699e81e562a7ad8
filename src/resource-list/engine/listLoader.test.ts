import { clearModuleListMemory, loadModuleListCache, saveModuleListCache } from '@/core/caches/listCaches';
import { writeEndListeners } from '@/core/http/trackWrite';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ListResponse, ListSource } from '@/resource-list/contract/listSource';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { connect } from '../../../test/platform/connection';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { longTexts } from '../../../test/platform/longTextStore';
import { loadStateSlice } from './loadStateSlice';
import { viewStateSlice } from './viewStateSlice';

const MINUTE = 60_000;
const OFFLINE = new TransportFailure('ERR_NETWORK', 'Network Error');

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(closeTestLists);

const rowsOf = (...ids: readonly number[]): Answer => ({ data: { data: ids.map((id) => ({ id })) } });
const shown = (list: OpenList) => list.rows('loaded').map(({ id }) => id);
const load = (list: OpenList) => list.read(loadStateSlice);
const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const kept = async (path: string) => {
  const entry = await loadModuleListCache(path, '7');
  return entry && { ids: entry.items.map(({ id }) => id), partial: entry.partial === true };
};

/** A server that answers each request only when the test says so. */
function heldAnswers() {
  const waiting: ((answer: Answer) => void)[] = [];
  answerRequests(() => new Promise((resolve) => waiting.push(resolve)));
  return async (index: number, answer: Answer) => {
    waiting[index]?.(answer);
    await settle();
  };
}

function kindWith(source: ListSource): RecordKind {
  return { source: () => source };
}

/** A kind that searches on the server. The test decides when each search is answered. */
function searchedKind() {
  const calls: { readonly search: string; answer(answer: ListResponse): void }[] = [];
  const kind = kindWith({
    filters: (list) => ({ search: list.read(viewStateSlice).query.trim() }),
    fetch: ({ filters }) =>
      new Promise((answer) => {
        calls.push({ search: filters.search ?? '', answer });
      }),
  });
  return { kind, calls };
}

describe('an answer that is no longer wanted', () => {
  it('never enters the list of another path or user, whose own load starts at once', async () => {
    const answer = heldAnswers();
    const list = openTestList({ endpoint: '/suppliers' });
    await settle();
    list.change({ endpoint: '/customers' });
    await settle();
    list.change({ userId: '8' });
    await settle();
    expect(sentRequests.map(({ url }) => url.split('/').pop())).toEqual(['suppliers', 'customers', 'customers']);

    await answer(0, rowsOf(1));
    await answer(1, rowsOf(2));
    expect([shown(list), load(list).loading]).toEqual([[], 'first']);
    await answer(2, rowsOf(3));
    expect([shown(list), load(list).loading]).toEqual([[3], null]);
  });

  it('never enters the list of a newer search', async () => {
    const { kind, calls } = searchedKind();
    const list = openTestList({ endpoint: '/expenses', kinds: [kind] });
    await settle();
    for (const query of ['f', 'fu', 'fuel']) {
      list.write(viewStateSlice, { query });
      await settle(100);
    }
    calls[0]?.answer({ rows: [{ id: 1 }], extent: 'whole' });
    await settle(300);
    expect([shown(list), calls.map(({ search }) => search)]).toEqual([[], ['', 'fuel']]);

    // The row doesn't contain the word that the server found it by.
    calls[1]?.answer({ rows: [{ id: 2 }], extent: 'page' });
    await settle();
    expect(list.rows('visible')).toEqual([{ id: 2 }]);
    list.write(viewStateSlice, { query: 'fuels' });
    expect([list.rows('visible'), load(list).loading]).toEqual([[], 'reload']);
    expect(await kept('/expenses')).toBeNull();
  });

  it.each([
    ['a reload that came after it', ['more', 'reload']],
    ['a reload that had seemed lost', ['reload', 'more']],
  ])('does not join the next page to a list that was loaded anew: %s', async (_case, order) => {
    const answers: ((answer: ListResponse) => void)[] = [];
    const source: ListSource = { fetch: () => new Promise((answer) => answers.push(answer)) };
    const list = openTestList({ endpoint: '/expenses', kinds: [kindWith(source)] });
    await settle();
    answers[0]?.({ rows: [{ id: 1 }], extent: 'page' });
    await settle();
    for (const step of order) {
      void (step === 'more' ? list.loadMore() : list.reload());
      await settle(18_000);
    }
    answers[1 + order.indexOf('reload')]?.({ rows: [{ id: 3 }], extent: 'page' });
    await settle();
    answers[1 + order.indexOf('more')]?.({ rows: [{ id: 2 }], extent: 'whole' });
    await settle();
    expect([shown(list), load(list).loadedCount, load(list).hasMore]).toEqual([[3], 1, true]);
  });
});

describe('what the device keeps', () => {
  it('is shown at once, however young, and replaced by what the server says now', async () => {
    await saveModuleListCache('/suppliers', [{ id: 1 }], '7');
    answerRequests(() => rowsOf(2));
    const list = openTestList({ endpoint: '/suppliers' });
    expect([shown(list), load(list).loading]).toEqual([[1], 'reload']);
    await settle();
    expect([shown(list), await kept('/suppliers')]).toEqual([[2], { ids: [2], partial: false }]);
  });

  it('shows the first of thousands before it reads the others, where these come behind them', async () => {
    heldAnswers();
    const newestFirst = Array.from({ length: 5000 }, (_, index) => ({
      id: 5000 - index,
      note: 'Delivered in full. '.repeat(12),
    }));
    const sights = async (rows: readonly JsonRecord[]) => {
      await saveModuleListCache('/suppliers', rows, '7');
      clearModuleListMemory();
      const list = openTestList({ endpoint: '/suppliers' });
      const seen = new Map<number, Row | undefined>();
      // Like views, which read the list after a change, not during it.
      list.subscribe(async () => {
        await null;
        seen.set(list.rows('visible').length, list.rows('visible')[0]);
      });
      await settle();
      return [...seen];
    };
    const [first, all, ...more] = await sights(newestFirst);
    expect([first?.[0], all?.[0], more]).toEqual([expect.any(Number), 5000, []]);
    expect(first?.[1]).toBe(all?.[1]);
    const sizes = (await sights(newestFirst.toReversed())).map(([size]) => size);
    expect(sizes).toEqual([0, 5000]);
  });

  it('takes the first rows back when the others are gone from the device', async () => {
    heldAnswers();
    const rows = Array.from({ length: 5000 }, (_, index) => ({ id: 5000 - index, note: 'Delivered. '.repeat(20) }));
    await saveModuleListCache('/suppliers', rows, '7');
    clearModuleListMemory();
    const list = openTestList({ endpoint: '/suppliers' });
    const sizes: number[] = [];
    list.subscribe(() => {
      sizes.push(list.rows('visible').length);
      longTexts.clear();
    });
    await settle();
    expect(Math.max(...sizes)).toBeGreaterThan(0);
    expect([shown(list), load(list).loading]).toEqual([[], 'first']);
  });

  it('is no answer to the search that a list opens with', async () => {
    await saveModuleListCache('/expenses', [{ id: 1 }], '7');
    const { kind, calls } = searchedKind();
    openTestList({ endpoint: '/expenses', kinds: [kind], initialQuery: 'fuel' });
    await settle();
    expect(calls.map(({ search }) => search)).toEqual(['fuel']);
  });

  it('keeps the first page as a part, and always asks after showing it', async () => {
    const fetch = jest.fn(async (): Promise<ListResponse> => ({ rows: [{ id: 1 }], extent: 'page' }));
    const kinds = [kindWith({ fetch })];
    openTestList({ endpoint: '/expenses', kinds });
    await settle();
    expect(await kept('/expenses')).toEqual({ ids: [1], partial: true });
    openTestList({ endpoint: '/expenses', kinds });
    await settle();
    expect(fetch).toHaveBeenCalledTimes(2);
  });

  it('takes a copy that lacks what this list asks for only where it has no other, and as a first sight', async () => {
    const answer = heldAnswers();
    const kinds = [kindWith({ requestPath: (path) => `${path}?include_finance=1` })];
    await saveModuleListCache('/trucks', [{ id: 1 }], '7');
    const list = openTestList({ endpoint: '/trucks', kinds });
    await settle();
    expect([shown(list), load(list).loading]).toEqual([[1], 'reload']);
    await answer(0, rowsOf(2));
    expect([shown(list), await kept('/trucks'), await kept('/trucks?include_finance=1')]).toEqual([
      [2],
      { ids: [1], partial: false },
      { ids: [2], partial: false },
    ]);

    // After a restart, another screen may have loaded the plain list first.
    clearModuleListMemory();
    await saveModuleListCache('/trucks', [{ id: 1 }], '7');
    const next = openTestList({ endpoint: '/trucks', kinds });
    await settle();
    expect(shown(next)).toEqual([2]);
  });

  it('keeps the first rows of a long list for whoever leaves before the rest, and asks for no more of it', async () => {
    const asked: number[] = [];
    const source: ListSource = {
      async fetch({ onProgress }) {
        for (const page of [1, 2, 3]) {
          asked.push(page);
          await new Promise((resolve) => setTimeout(resolve, 1000));
          onProgress([{ id: page }]);
        }
        return { rows: [], extent: 'whole' };
      },
    };
    const list = openTestList({ endpoint: '/invoices', kinds: [kindWith(source)] });
    await settle(1500);
    list.close();
    await settle(5000);
    expect([asked, await kept('/invoices')]).toEqual([[1, 2], { ids: [1], partial: true }]);
  });

  it('forgets a list that the server refuses', async () => {
    await saveModuleListCache('/suppliers', [{ id: 1 }], '7');
    answerRequests(() => ({ status: 403, data: {} }));
    const list = openTestList({ endpoint: '/suppliers' });
    void list.reload();
    await settle();
    expect([shown(list), load(list).loadError, await kept('/suppliers')]).toEqual([
      [],
      'You do not have permission for this action.',
      null,
    ]);
  });
});

describe('a load that fails', () => {
  it('keeps the rows on screen, never goes back to older ones, and says so', async () => {
    answerRequests(() => rowsOf(1));
    const list = openTestList({ endpoint: '/suppliers' });
    await settle();
    await saveModuleListCache('/suppliers', [{ id: 9 }], '7');
    answerRequests(() => OFFLINE);
    void list.reload();
    await settle(MINUTE);
    expect(shown(list)).toEqual([1]);
    expect(load(list)).toMatchObject({
      loading: null,
      loadError: 'Could not reach the server. If this device is online, the server may be unavailable.',
    });
  });

  it('shows saved rows of any age rather than none, and how old they are', async () => {
    await saveModuleListCache('/suppliers', [{ id: 1 }], '7');
    await settle(8 * 24 * 60 * MINUTE);
    clearModuleListMemory();
    answerRequests(() => OFFLINE);
    const list = openTestList({ endpoint: '/suppliers' });
    await settle();
    expect([shown(list), load(list).loading]).toEqual([[], 'first']);
    await settle(MINUTE);
    expect([shown(list), load(list).loadError]).toEqual([[1], expect.stringContaining('Showing last saved data.')]);
  });

  it('is silent about a busy server when the list only opens, but not to whoever asked for a reload', async () => {
    await saveModuleListCache('/suppliers', [{ id: 1 }], '7');
    await settle(6 * MINUTE);
    answerRequests(() => ({ status: 429, data: {} }));
    const list = openTestList({ endpoint: '/suppliers' });
    await settle(5 * MINUTE);
    expect([shown(list), load(list).loadError]).toEqual([[1], null]);
    void list.reload();
    await settle(5 * MINUTE);
    expect([shown(list), load(list).loadError]).toEqual([[1], expect.stringContaining('The server is busy')]);
  });

  it('stops looking busy when nothing comes, and forgets that once the answer is here', async () => {
    answerRequests(() => rowsOf(1));
    const list = openTestList({ endpoint: '/suppliers' });
    await settle();
    const answer = heldAnswers();
    void list.reload();
    await settle(18_000);
    expect(load(list)).toMatchObject({ loading: null, loadError: expect.stringContaining('Refresh did not finish.') });
    await answer(0, rowsOf(2));
    expect([shown(list), load(list).loadError]).toEqual([[2], null]);
  });
});

it('asks again by itself once the device has found a network', async () => {
  answerRequests(() => OFFLINE);
  const list = openTestList({ endpoint: '/suppliers' });
  await settle(MINUTE);
  expect(load(list).loadError).not.toBeNull();
  answerRequests(() => rowsOf(1));
  connect();
  await settle();
  expect([shown(list), load(list).loadError]).toEqual([[1], null]);
});

it('puts the next page after the rows that are there', async () => {
  const days = [['2026-03-05'], ['2026-03-09']];
  const source: ListSource = {
    fetch: async ({ offset }) => ({
      rows: (days[offset] ?? []).map((date) => ({ id: date, date })),
      extent: offset === 0 ? 'page' : 'whole',
    }),
  };
  const list = openTestList({ endpoint: '/expenses', kinds: [kindWith(source)] });
  await settle();
  await list.loadMore();
  expect(list.rows('visible').map(({ id }) => id)).toEqual(['2026-03-05', '2026-03-09']);
});

it.each<readonly [string, number, (offset: number) => Answer, boolean]>([
  ['a few pages', 3, (offset) => ({ data: { items: [{ id: offset }], has_more: offset < 2 } }), false],
  ['a long history', 20, (offset) => ({ data: { items: [{ id: offset }], has_more: true } }), true],
  ['a server that repeats its page', 2, () => ({ data: { items: [{ name: 'A' }], has_more: true } }), true],
  ['a lost connection', 2, (offset) => (offset ? OFFLINE : { data: { items: [{ id: 0 }], has_more: true } }), true],
])('loads further pages, and says if rows are missing: %s', async (_case, pages, answer, isIncomplete) => {
  const offsets = new Set<number>();
  answerRequests(({ url }) => {
    const offset = Number(/offset=(\d+)/.exec(url)?.[1] ?? 0);
    offsets.add(offset);
    return answer(offset);
  });
  const list = openTestList({ endpoint: '/activity-logs' });
  await settle(MINUTE);
  const { loadError, ...state } = load(list);
  expect([offsets.size, state.isIncomplete, loadError !== null]).toEqual([pages, isIncomplete, isIncomplete]);
});

it('reads again what a write has made old, as far as the user has come, and once it is on view', async () => {
  const onServer = [1, 2, 3, 4, 5];
  const fetch = jest.fn(
    async ({ offset }: { readonly offset: number }): Promise<ListResponse> => ({
      rows: onServer.slice(offset, offset + 2).map((id) => ({ id })),
      extent: offset + 2 < onServer.length ? 'page' : 'whole',
    }),
  );
  const list = openTestList({ endpoint: '/expenses', kinds: [kindWith({ fetch })] });
  await settle();
  await list.loadMore();
  onServer[1] = 9;
  writeEndListeners.tell('/expense-payments/2');
  await settle(1000);
  expect([shown(list), load(list).hasMore]).toEqual([[1, 9, 3, 4], true]);

  list.blur();
  fetch.mockClear();
  writeEndListeners.tell('/expense-payments/2');
  await settle(1000);
  expect(fetch).not.toHaveBeenCalled();
  list.focus();
  await settle();
  expect(fetch).toHaveBeenCalledTimes(2);
});

it('grows a long list from page to page, and loses no row when the connection breaks off', async () => {
  let calls = 0;
  const source: ListSource = {
    async fetch({ onProgress }) {
      calls += 1;
      if (calls === 1) return { rows: [1, 2, 3].map((id) => ({ id })), extent: 'whole' };
      onProgress([{ id: 3, paid: true }]);
      await new Promise((resolve) => setTimeout(resolve, 1000));
      return { rows: [{ id: 3, paid: true }, { id: 4 }], extent: 'cut' };
    },
  };
  const list = openTestList({ endpoint: '/invoices', title: 'Invoices', kinds: [kindWith(source)] });
  await settle();
  void list.reload();
  await settle();
  expect([list.rows('loaded'), load(list).loading]).toEqual([[{ id: 3, paid: true }, { id: 1 }, { id: 2 }], 'rest']);
  await settle(1000);
  expect(shown(list)).toEqual([3, 4, 1, 2]);
  expect(load(list).loadError).toBe(
    "Couldn't load all records, so there are no totals and exports. Tap Retry, or search for a record.",
  );
});

describe('a record that was changed', () => {
  const pages = (ids: readonly number[]): ListSource => ({
    fetch: async ({ offset }) => ({
      rows: ids.slice(offset, offset + 2).map((id) => ({ id })),
      extent: offset + 2 < ids.length ? 'page' : 'whole',
      paging: { matched: ids.length, totals: { amount: 9 } },
    }),
  });

  it('makes the next page skip nobody, and the count of the server follow', async () => {
    const onServer = [1, 2, 3, 4];
    const list = openTestList({ endpoint: '/expenses', kinds: [kindWith(pages(onServer))] });
    await settle();
    onServer.splice(0, 1);
    list.removeRows(['1']);
    expect(load(list).paging).toEqual({ matched: 3, totals: {} });
    await list.loadMore();
    expect(shown(list)).toEqual([2, 3, 4]);
    list.putRows([{ id: 5 }], { areNew: true });
    expect(load(list).paging?.matched).toBe(4);
  });

  it('changes on the device alone, and is not undone by a load that began before', async () => {
    await saveModuleListCache('/suppliers', [{ id: 1 }, { id: 2 }, { id: 3 }], '7');
    const answer = heldAnswers();
    const list = openTestList({ endpoint: '/suppliers' });
    await settle();
    void list.reload();
    await settle();
    list.putRows([{ id: 2, name: 'Pwani' }]);
    list.removeRows(['3']);
    await settle();
    const left = [{ id: 1 }, { id: 2, name: 'Pwani' }];
    expect((await loadModuleListCache('/suppliers', '7'))?.items).toEqual(left);
    await answer(0, rowsOf(1, 2, 3));
    expect(list.rows('loaded')).toEqual(left);
  });

  it('is not undone by the first rows of a long list that is still loading', async () => {
    const source: ListSource = {
      async fetch({ onProgress }) {
        await new Promise((resolve) => setTimeout(resolve, 1000));
        onProgress([{ id: 1 }, { id: 2 }, { id: 3 }]);
        return new Promise(() => {});
      },
    };
    const list = openTestList({ endpoint: '/invoices', kinds: [kindWith(source)] });
    await settle();
    list.putRows([{ id: 2, name: 'Pwani' }]);
    list.removeRows(['3']);
    await settle(1000);
    expect(list.rows('loaded')).toEqual([{ id: 1 }, { id: 2, name: 'Pwani' }]);
  });
});

it('takes rows without an id for records of their own', async () => {
  const rows = [{ supplier_id: 1 }, { supplier_id: 2 }];
  const source: ListSource = {
    fetch: async ({ offset }) => ({ rows: rows.slice(offset, offset + 1), extent: offset === 0 ? 'page' : 'whole' }),
  };
  const list = openTestList({ endpoint: '/expenses', kinds: [kindWith(source)] });
  await settle();
  await list.loadMore();
  expect(list.rows('loaded')).toEqual(rows);
  expect(new Set(list.rows('loaded').map(list.rowId)).size).toBe(2);
});

it('asks nothing for a truck owner on a list of the whole company', async () => {
  answerRequests(() => rowsOf(1));
  const list = openTestList({ endpoint: '/suppliers', role: 'Truck Owner' });
  await settle();
  expect([sentRequests.length, load(list).loading]).toEqual([0, null]);
  list.change({ endpoint: '/invoices/owners/all/7' });
  await settle();
  expect(shown(list)).toEqual([1]);
});
