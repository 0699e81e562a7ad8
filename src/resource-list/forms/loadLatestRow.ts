import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import type { Row } from '@/resource-list/contract/row';

/**
 * Loads a row as it is on the server now. `path` is the address of the record, or of its whole list if the server can't
 * send this kind of record alone. `readId` must be the function that finds the id for saving.
 */
export async function loadLatestRow(token: string, path: string, row: Row, readId: (row: Row) => string): Promise<Row> {
  const options = { priority: true };
  const reply = await requireLatestRecord(fetchAuthedResource(path, token, options));
  const id = readId(row);
  const isSame = (each: unknown): each is Row => isJsonRecord(each) && readId(each) === id;
  const latest =
    [reply, ...normalizeApiListResponse(reply)].find(isSame) ??
    // Some servers send their lists in pages, and the record may be on a later one.
    (await requireLatestRecord(fetchCompleteList(token, path, options))).find(isSame);
  if (!latest) throw new Error(LATEST_NOT_LOADED);
  // The address of a record may leave out fields that its list has.
  return { ...row, ...latest };
}
