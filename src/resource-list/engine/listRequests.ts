import { fetchAuthedResource } from '@/core/http/authedCalls';
import { toArray } from '@/core/http/envelope';
import { assetValueSummaryRows } from '@/records/replyRows';
import type { ListRequest, ListResponse } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

/** Loads a list with a plain GET, for kinds without a `fetch` of their own. */
export async function fetchPlainList({ path, token }: ListRequest, timeoutMs?: number): Promise<ListResponse> {
  const reply = await fetchAuthedResource(path, token, { priority: true, timeoutMs });
  return { rows: readReplyRows(path, reply), extent: 'whole' };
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
