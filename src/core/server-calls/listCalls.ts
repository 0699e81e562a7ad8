import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';

/** The query of a list request. Filters without a value are left out. */
export function buildListQuery(filters: Readonly<Record<string, string | number | null | undefined>>): string {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(filters)) {
    const text = String(value ?? '').trim();
    if (text) query.append(name, text);
  }
  return query.toString();
}

/** Reads a whole number from the server's paging object. Returns `fallback` if it is missing or unreadable. */
export function readPagingNumber(value: unknown, fallback = 0): number {
  const number = Math.round(amountValue(value ?? fallback));
  return Number.isFinite(number) ? number : fallback;
}

/** Removes rows whose id has occurred before. Rows without an id all stay. */
export function dedupeRows(rows: readonly JsonRecord[], readId: (row: JsonRecord) => string): readonly JsonRecord[] {
  const seen = new Set<string>();
  return rows.filter((row) => {
    const id = readId(row);
    if (!id) return true;
    if (seen.has(id)) return false;
    seen.add(id);
    return true;
  });
}
