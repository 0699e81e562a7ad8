import { type Call, Refusal } from './call';
import { isDay } from './fields';

/**
 * The page of a list that `limit` and `offset` ask for. Without a limit, and in the loose answer style, it is the whole
 * list.
 */
export function pageOf<Row>(call: Call, rows: readonly Row[]) {
  const { limit: asked, offset: start } = call.var.side.style === 'loose' ? {} : call.req.query();
  const limit = Number(asked) || rows.length;
  const offset = Number(start) || 0;
  const items = rows.slice(offset, offset + limit);
  return {
    items,
    paging: {
      limit,
      offset,
      returned: items.length,
      matched: rows.length,
      complete: offset + items.length >= rows.length,
    },
  };
}

/** Rows that contain the searched text in any of their fields. Upper and lower case don't matter. */
export function searched<Row extends object>(rows: readonly Row[], search: string | undefined): readonly Row[] {
  const text = search?.trim().toLowerCase();
  if (!text) return rows;
  return rows.filter((row) =>
    Object.values(row).some(
      (value) => (typeof value === 'string' || typeof value === 'number') && String(value).toLowerCase().includes(text),
    ),
  );
}

/** Rows between two dates, both included. Without `from` or `to`, that side is open. */
export function datedWithin<Row>(
  rows: readonly Row[],
  dayOf: (row: Row) => string,
  from = '',
  to = '',
): readonly Row[] {
  return rows.filter((row) => (!from || dayOf(row) >= from) && (!to || dayOf(row) <= to));
}

/** Rows between the dates in the request's query. */
export function rowsInAskedPeriod<Row>(call: Call, rows: readonly Row[], dayOf: (row: Row) => string): readonly Row[] {
  const { from, to } = call.req.query();
  for (const bound of [from, to]) {
    if (bound && !isDay(bound)) throw new Refusal(422, `${bound} isn't a date such as 2026-03-21.`);
  }
  if (from && to && from > to) throw new Refusal(422, 'The end date is before the start date.');
  return datedWithin(rows, dayOf, from, to);
}

export function sumOf<Row>(rows: readonly Row[], amountOf: (row: Row) => number): number {
  return rows.reduce((sum, row) => sum + amountOf(row), 0);
}

export function groupedBy<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key): ReadonlyMap<Key, readonly Row[]> {
  const groups = new Map<Key, Row[]>();
  for (const row of rows) {
    const key = keyOf(row);
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  return groups;
}
