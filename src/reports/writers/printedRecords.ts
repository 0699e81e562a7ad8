import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { codeWords } from '@/core/text/codeWords';
import { previewCellValue } from '@/records/owners/reportPayload';

import { printedField } from './recordSheet';
import type { ReportRow } from './reportModel';

/** More columns than these don't fit on an upright page. */
export const MOST_UPRIGHT = 7;

export interface PrintedRecords {
  readonly rows: readonly ReportRow[];
  /** Of each record, as its amounts don't say it. */
  readonly currencies: readonly string[];
}

/** Records of any kind as a table for paper: the fields by their names in words. Yields wherever the work may pause. */
export function* printedRecords(
  records: readonly JsonRecord[],
  columns: readonly string[],
): Generator<void, PrintedRecords> {
  const rows: ReportRow[] = [columns.map(codeWords)];
  for (const record of records) {
    rows.push(columns.map((column) => printedField(column, record[column], previewCellValue(column, record))));
    yield;
  }
  return { rows, currencies: records.map(({ currency }) => fieldText(currency).toUpperCase() || 'TZS') };
}
