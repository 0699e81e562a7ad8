import type { ReportSection } from './reportModel';

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;

/** A whole UUID as its first characters, so that wide lists fit on paper; any other text as it is. */
export function compactUuidCellForPdf(text: string): string {
  const trimmed = text.trim();
  return UUID.test(trimmed) ? `${trimmed.slice(0, 8)}…` : text;
}

export function compactUuids(
  sections: readonly ReportSection[],
  skipColumns: readonly number[] = [],
): readonly ReportSection[] {
  return sections.map((section) => ({
    ...section,
    rows: section.rows.map((row) =>
      row.map((cell, column) =>
        typeof cell !== 'string' || skipColumns.includes(column) ? cell : compactUuidCellForPdf(cell),
      ),
    ),
  }));
}
