import { type Call, Refusal } from './call';
import { isDay } from './fields';

/** The part of a list that `limit` and `offset` ask for; without a limit, or by a loose service, the whole list. */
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

/** The rows that hold the searched text in one of their own values, whatever its letter case. */
export function searched<Row extends object>(rows: readonly Row[], search: string | undefined): readonly Row[] {
  const text = search?.trim().toLowerCase();
  if (!text) return rows;
  return rows.filter((row) =>
    Object.values(row).some(
      (value) => (typeof value === 'string' || typeof value === 'number') && String(value).toLowerCase().includes(text),
    ),
  );
}

/** The rows of a span of days; an open end is no bound. */
export function datedWithin<Row>(
  rows: readonly Row[],
  dayOf: (row: Row) => string,
  from = '',
  to = '',
): readonly Row[] {
  return rows.filter((row) => (!from || dayOf(row) >= from) && (!to || dayOf(row) <= to));
}

/** The same for the days that the call asks for. */
export function ofAskedDays<Row>(call: Call, rows: readonly Row[], dayOf: (row: Row) => string): readonly Row[] {
  const { from, to } = call.req.query();
  for (const bound of [from, to]) {
    if (bound && !isDay(bound)) throw new Refusal(422, `${bound} is no day such as 2026-03-21.`);
  }
  if (from && to && from > to) throw new Refusal(422, 'The period ends before it begins.');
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
