import type { JsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { fetchExpenseMatchingIds, fetchExpensesMatchingForExport } from './matchingExpenses';
import { fetchCompleteList, fetchExpensesListPaged, fetchInvoicesListPaged } from './pagedLists';
import { expenseListPagingFromPayload, findNextPageUrl, personalListPagingFromPayload } from './pagedReplies';

const rowsOf = (count: number): readonly JsonRecord[] =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1 }));

/** Simulates a server that returns the requested pages. */
function serve(rows: readonly JsonRecord[], withPaging = false): void {
  answerRequests(({ url }) => {
    const query = new URLSearchParams(url.split('?')[1]);
    const offset = Number(query.get('offset'));
    const items = rows.slice(offset, offset + Number(query.get('limit')));
    const paging = { matched: rows.length, complete: offset + items.length >= rows.length };
    return { data: withPaging ? { data: { items, paging } } : { data: items } };
  });
}

beforeEach(() => {
  jest.useFakeTimers();
});

it('hands over each page and says when every row is here', async () => {
  serve(rowsOf(170));
  const pages: (readonly [number, boolean])[] = [];
  const list = await fastForward(
    fetchExpensesListPaged('t', {
      maxPages: 3,
      onPage: ({ rows, complete }) => pages.push([rows.length, complete]),
    }),
  );
  expect(pages).toEqual([
    [80, false],
    [160, false],
    [170, true],
  ]);
  expect(list.complete).toBe(true);
  expect(await fastForward(fetchExpensesListPaged('t'))).toMatchObject({ rows: rowsOf(80), complete: false });
});

it.each<readonly [string, number, boolean, number]>([
  ['ignores the offset', 500, false, 2],
  ['ignores the page size too', 700, true, 1],
])('stops at a server that %s', async (_case, count, complete, requests) => {
  answerRequests(() => ({ data: rowsOf(count) }));
  expect(await fastForward(fetchInvoicesListPaged('t'))).toMatchObject({ rows: rowsOf(count), complete });
  expect(sentRequests).toHaveLength(requests);
});

it.each(['results', 'rows'])('finds the rows of a page under "%s"', async (name) => {
  answerRequests(() => ({ data: { data: { [name]: rowsOf(3) } } }));
  expect(await fastForward(fetchExpensesListPaged('t'))).toMatchObject({ rows: rowsOf(3), complete: true });
});

it('stops at a server that repeats its last page', async () => {
  const rows = rowsOf(1000);
  answerRequests(({ url }) => ({ data: url.includes('offset=0') ? rows.slice(0, 500) : rows.slice(500) }));
  expect(await fastForward(fetchInvoicesListPaged('t'))).toMatchObject({ rows, complete: false });
});

it('goes on after a short page while the server counts more, and finds its count wherever it stands', async () => {
  const rows = rowsOf(250);
  const serveShort = (most: number) =>
    answerRequests(({ url }) => {
      const offset = Number(/offset=(\d+)/.exec(url)?.[1]);
      const items = rows.slice(offset, Math.min(offset + 100, most));
      const paging = { matched: rows.length };
      return { data: offset === 0 ? { data: items, paging } : { data: { items, paging } } };
    });
  serveShort(250);
  expect(await fastForward(fetchInvoicesListPaged('t'))).toMatchObject({ rows, complete: true });
  expect(sentRequests.map(({ url }) => /offset=(\d+)/.exec(url)?.[1])).toEqual(['0', '100', '200']);
  // Now the server counts 250 rows, but sends only 200.
  serveShort(200);
  expect(await fastForward(fetchInvoicesListPaged('t'))).toMatchObject({ rows: rowsOf(200), complete: false });
});

it('ends as incomplete at a short page that brings nothing new', async () => {
  answerRequests(() => ({ data: { data: { items: rowsOf(50), paging: { matched: 120 } } } }));
  const list = await fastForward(fetchExpensesListPaged('t', { maxPages: 9 }));
  expect([list.rows.length, list.complete, sentRequests.length]).toEqual([50, false, 2]);
});

it('keeps what has come when a later page fails', async () => {
  const refused: Answer = { status: 400 };
  answerRequests(({ url }) => (url.includes('offset=80') ? refused : { data: [...rowsOf(79), { name: 'no id' }] }));
  expect(await fastForward(fetchExpensesListPaged('t', { maxPages: 3 }))).toMatchObject({
    rows: { length: 80 },
    complete: false,
  });

  answerRequests(() => refused);
  await expect(fetchExpensesListPaged('t')).rejects.toThrow('400');
});

it('ends a whole list at a server that ignores the offset, also if the rows have no ids', async () => {
  const rows = Array.from({ length: 300 }, (_, index) => ({ name: `Supplier ${index}` }));
  answerRequests(() => ({ data: rows }));
  expect(await fastForward(fetchCompleteList('t', '/suppliers?limit=300'))).toEqual(rows);
  answerRequests(() => ({ data: { items: rows, paging: { matched: 301 } } }));
  await expect(fastForward(fetchCompleteList('t', '/invoices'))).rejects.toThrow('whole list');
});

it('loads all pages of a whole list, and fails if one of them is missing', async () => {
  const servePages = (last: Answer) =>
    answerRequests(({ url }) => {
      if (url.includes('offset=2')) return last;
      return { data: { data: { items: rowsOf(2), paging: { matched: 3, complete: false } } } };
    });
  servePages({ data: { data: { items: [{ id: 3 }], paging: { matched: 3, complete: true } } } });
  expect(await fastForward(fetchCompleteList('t', '/invoices'))).toEqual(rowsOf(3));
  servePages({ status: 400 });
  await expect(fastForward(fetchCompleteList('t', '/invoices'))).rejects.toThrow('400');
});

it('tells when an export would lack rows', async () => {
  serve(rowsOf(5000), true);
  const { rows, ...rest } = await fastForward(
    fetchExpensesMatchingForExport('t', {
      payStatus: 'all',
      search: ' a b ',
      includeQa: true,
    }),
  );
  expect(rows).toHaveLength(4000);
  expect(rest).toEqual({ matched: 5000, truncated: true, includeQa: true });
  expect(sentRequests[0]?.url).toMatch(/\/expenses\?limit=200&offset=0&search=a\+b&include_qa=1$/);
});

it('reads the ids of all matching expenses', async () => {
  answerRequests(() => ({ data: { data: { ids: [7, ' 8 ', ''], paging: { matched: 9, truncated: true } } } }));
  expect(await fetchExpenseMatchingIds('t')).toEqual({ ids: ['7', '8'], matched: 9, truncated: true });
});

it('knows where each list keeps its paging', () => {
  const reply = { paging: { matched: 1 }, data: { items: [] } };
  expect(expenseListPagingFromPayload(reply)?.matched).toBe(1);
  expect(personalListPagingFromPayload(reply)).toBeNull();
});

it.each<readonly [JsonRecord, string | null]>([
  [{ results: [], next: 'http://inside/a?page=2&size=3' }, 'page=2&size=3'],
  [{ data: { data: [], current_page: 2, last_page: 3 } }, 'page=3'],
  [{ data: { items: [], has_more: true } }, 'limit=200&offset=3'],
  [{ data: { items: [], limit: 3, total: 7 } }, 'limit=200&offset=3'],
  [{ data: [], meta: { page: 1, total: 7 } }, 'page=2'],
  [{ data: [], meta: { current_page: 3, last_page: 3, total: 3 } }, null],
  [{ items: [], paging: { matched: 7, complete: true } }, null],
  // A total of money.
  [{ data: { items: [], total: 4500 } }, null],
])('finds the next page after three rows and %j', (reply, query) => {
  expect(findNextPageUrl('/a?status=open', reply, 3)).toBe(query && `/a?status=open&${query}`);
});
