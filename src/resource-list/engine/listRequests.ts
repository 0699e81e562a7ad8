import { toArray } from '@/core/http/envelope';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { assetValueSummaryRows } from '@/records/replyRows';
import type { ListRequest, ListResponse } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

/** Loads a list with a plain GET, for kinds without a `fetch` of their own. Some servers send it in pages. */
export async function fetchPlainList(request: ListRequest, timeoutMs?: number): Promise<ListResponse> {
  const { path, token } = request;
  let rows: readonly Row[] = [];
  const onProgress = (loaded: readonly Row[]) => {
    rows = loaded;
    request.onProgress(rows);
  };
  const readRows = (reply: unknown) => readReplyRows(path, reply);
  try {
    // More pages, such as those of an old log, would take too long.
    const options = { priority: true, timeoutMs, maxPages: 20, readRows, onProgress };
    return { rows: await fetchCompleteList(token, path, options), extent: 'whole' };
  } catch (error) {
    if (rows.length === 0) throw error;
    return { rows, extent: 'cut' };
  }
}

/** Converts the result of a function that loads page after page. */
export function buildPagedListResponse({ rows, matched, truncated }: PagesRead): ListResponse {
  return { rows, extent: truncated ? 'page' : 'whole', paging: matched === null ? null : { matched, totals: {} } };
}

interface PagesRead {
  readonly rows: readonly Row[];
  readonly matched: number | null;
  readonly truncated: boolean;
}

export function readReplyRows(path: string, reply: unknown): readonly Row[] {
  const rows = toArray(reply);
  return rows.length === 0 && path === '/dashboard/owners/asset-values' ? assetValueSummaryRows(reply) : rows;
}
