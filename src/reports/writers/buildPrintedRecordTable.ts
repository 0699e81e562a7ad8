import type { JsonRecord } from '@/core/json/jsonRecord';
import { codeToWords } from '@/core/text/codeToWords';
import { previewCellValue } from '@/records/owners/reportPayload';
import { readFieldCurrency, readRowCurrency } from '@/records/treasury/readRowCurrency';

import { printedFieldCell } from './recordSheet';
import { amountCell, isReportAmount, type ReportRow } from './reportModel';
import { isMoneyHeading } from './tableTotals';

/**
 * A printed table of any records, with field names as words. Amounts show their currency, unless all are in shillings.
 * Run it with `runInSlices`.
 */
export function* buildPrintedRecordTable(
  records: readonly JsonRecord[],
  columns: readonly string[],
): Generator<void, readonly ReportRow[]> {
  const isMixed = new Set(records.map(readRowCurrency)).size > 1;
  const rows: ReportRow[] = [columns.map(codeToWords)];
  for (const record of records) {
    rows.push(
      columns.map((column) => {
        const cell = printedFieldCell(column, record[column], previewCellValue(column, record));
        if (!isReportAmount(cell) || !isMoneyHeading(codeToWords(column))) return cell;
        const currency = readFieldCurrency(record, column);
        return isMixed || currency !== 'TZS' ? amountCell(`${currency} ${cell.text}`, cell.amount) : cell;
      }),
    );
    yield;
  }
  return rows;
}
