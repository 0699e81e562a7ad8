import type { ListAnswer, ListPaging } from '@/resource-list/contract/listSource';
import type { Row } from '@/resource-list/contract/row';

/** What was done to single records, by their row ids. */
export interface RecordChange {
  readonly put: ReadonlyMap<string, Row>;
  readonly removed: ReadonlySet<string>;
  /** The server has the records that were put only since then. */
  readonly areNew: boolean;
}

type RowIdOf = (row: Row) => string;

/** The rows with a change made to them: nothing but its own records differs. */
export function withChange(
  rows: readonly Row[],
  { put, removed }: RecordChange,
  idOf: RowIdOf,
  adds = true,
): readonly Row[] {
  const missing = new Map(adds ? put : []);
  const changed = rows
    .filter((row) => !removed.has(idOf(row)))
    .map((row) => {
      const id = idOf(row);
      missing.delete(id);
      return put.get(id) ?? row;
    });
  return [...changed, ...missing.values()];
}

/** By how many records a change makes the server's list longer; negative when it makes it shorter. */
export function growthBy(rows: readonly Row[], { put, removed, areNew }: RecordChange, idOf: RowIdOf): number {
  const held = new Set(rows.map(idOf));
  const created = areNew ? [...put.keys()].filter((id) => !held.has(id)).length : 0;
  return created - [...removed].filter((id) => held.has(id)).length;
}

/** The server's sums hold for its own rows only: after a change they wait for its next answer. */
export function pagingAfter<P extends ListPaging | null | undefined>(paging: P, growth: number): P | ListPaging {
  return paging && growth !== 0 ? { matched: Math.max(0, paging.matched + growth), totals: {} } : paging;
}

/** An answer that the server began before some records changed, as it would be now. */
export function withMissedChanges(answer: ListAnswer, missed: readonly RecordChange[], idOf: RowIdOf): ListAnswer {
  return missed.reduce(
    ({ rows, paging, ...rest }, change) => ({
      ...rest,
      rows: withChange(rows, change, idOf),
      paging: pagingAfter(paging, growthBy(rows, change, idOf)),
    }),
    answer,
  );
}
