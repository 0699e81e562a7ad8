import { compareTexts } from '@/core/text/compareTexts';
import { itemTimestamp } from '@/records/rowDates';
import type { Row } from '@/resource-list/contract/row';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

interface RankedRow {
  readonly row: Row;
  readonly time: number;
  title(): string;
}

/** Sorts by the list's own rule, then newest first, then by title. Titles are only read if they decide. */
export function sortRows(
  rows: readonly Row[],
  endpoint: string,
  primaryKey: string,
  rule?: (a: Row, b: Row) => number,
): readonly Row[] {
  const ranked = rows.map((row): RankedRow => {
    let title: string | undefined;
    return {
      row,
      time: itemTimestamp(row),
      title() {
        title ??= endpointAwarePrimary(row, endpoint, primaryKey);
        return title;
      },
    };
  });
  ranked.sort((a, b) => rule?.(a.row, b.row) || b.time - a.time || compareTexts(a.title(), b.title()));
  return ranked.map(({ row }) => row);
}
