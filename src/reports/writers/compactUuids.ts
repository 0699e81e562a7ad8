import type { ReportRow, ReportSection } from './reportModel';

const UUID = /\b([0-9a-f]{8})-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}\b/gi;

/** Shortens each UUID to its first 8 characters, which are enough to find the record. */
export function compactUuidCellForPdf(text: string): string {
  return text.replace(UUID, '$1…');
}

export function compactUuids(
  sections: readonly ReportSection[],
  skipColumns: readonly number[] = [],
): readonly ReportSection[] {
  return sections.map((section) => ({ ...section, rows: shortenUuids(section.rows, skipColumns) }));
}

export function shortenUuids(rows: readonly ReportRow[], skipColumns: readonly number[] = []): readonly ReportRow[] {
  return rows.map((row) =>
    row.map((cell, column) =>
      typeof cell !== 'string' || skipColumns.includes(column) ? cell : compactUuidCellForPdf(cell),
    ),
  );
}
