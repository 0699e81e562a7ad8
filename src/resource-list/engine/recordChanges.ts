import type { ListPaging, ListResponse } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

/** Records that were saved (`savedRows`) or deleted, by row id. */
export interface RecordChange {
  readonly savedRows: ReadonlyMap<string, Row>;
  readonly deletedIds: ReadonlySet<string>;
  /** The saved records didn't exist on the server before. */
  readonly areNew: boolean;
}

type RowIdOf = (row: Row) => string;

/**
 * Returns the rows with the change applied. `addsMissing`: whether saved records that aren't among the rows are added.
 */
export function applyRecordChange(
  rows: readonly Row[],
  { savedRows, deletedIds }: RecordChange,
  readId: RowIdOf,
  addsMissing = true,
): readonly Row[] {
  const missing = new Map(addsMissing ? savedRows : []);
  const changed = rows
    .filter((row) => !deletedIds.has(readId(row)))
    .map((row) => {
      const id = readId(row);
      missing.delete(id);
      return savedRows.get(id) ?? row;
    });
  return [...changed, ...missing.values()];
}

/** By how many records a change makes the server's list longer. Negative if it gets shorter. */
export function countAddedRecords(
  rows: readonly Row[],
  { savedRows, deletedIds, areNew }: RecordChange,
  idOf: RowIdOf,
): number {
  const held = new Set(rows.map(idOf));
  const created = areNew ? [...savedRows.keys()].filter((id) => !held.has(id)).length : 0;
  return created - [...deletedIds].filter((id) => held.has(id)).length;
}

/** Adjusts the server's count after records were added or deleted. Its sums are dropped until the next answer. */
export function adjustPaging<P extends ListPaging | null | undefined>(paging: P, growth: number): P | ListPaging {
  return paging && growth !== 0 ? { matched: Math.max(0, paging.matched + growth), totals: {} } : paging;
}

/** Applies changes made after the answer was requested, because the server may not have known them yet. */
export function applyMissedChanges(answer: ListResponse, missed: readonly RecordChange[], idOf: RowIdOf): ListResponse {
  return missed.reduce(
    ({ rows, paging, ...rest }, change) => ({
      ...rest,
      rows: applyRecordChange(rows, change, idOf),
      paging: adjustPaging(paging, countAddedRecords(rows, change, idOf)),
    }),
    answer,
  );
}
