import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import type { Row } from '@/resource-list/contract/row';

/**
 * Loads a row as it is on the server now. `path` is the address of the record, or of its whole list if the server can't
 * send this kind of record alone. `readId` must be the function that finds the id for saving.
 */
export async function loadLatestRow(token: string, path: string, row: Row, readId: (row: Row) => string): Promise<Row> {
  const reply = await requireLatestRecord(fetchAuthedResource(path, token, { priority: true }));
  const id = readId(row);
  const latest = [reply, ...normalizeApiListResponse(reply)].find((each) => isJsonRecord(each) && readId(each) === id);
  if (!isJsonRecord(latest)) throw new Error(LATEST_NOT_LOADED);
  // The address of a record may leave out fields that its list has.
  return { ...row, ...latest };
}
