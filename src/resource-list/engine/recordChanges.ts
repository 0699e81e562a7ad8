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
