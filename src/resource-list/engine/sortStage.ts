import { compareTexts } from '@/core/text/compareTexts';
import { itemTimestamp } from '@/records/rowDates';
import type { Row } from '@/resource-list/contract/row';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

interface RankedRow {
  readonly row: Row;
  readonly time: number;
  title(): string;
}

/**
 * Sorts rows by a rule of their list, then the newest first, then by title. Each row's time and title are
 * read once, and the title only where it decides.
 */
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
