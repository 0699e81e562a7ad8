import type { JsonRecord } from '@/core/json/jsonRecord';
import { codeWords } from '@/core/text/codeWords';
import { previewCellValue } from '@/records/owners/reportPayload';
import { fieldCurrency, rowCurrency } from '@/records/treasury/rowCurrency';

import { printedField } from './recordSheet';
import { amountCell, isReportAmount, type ReportRow } from './reportModel';
import { isMoneyHeading } from './tableTotals';

/**
 * A printed table of any records, with field names as words. Amounts show their currency, unless all are in shillings.
 * Run it with `runInSlices`.
 */
export function* printedRecords(
  records: readonly JsonRecord[],
  columns: readonly string[],
): Generator<void, readonly ReportRow[]> {
  const isMixed = new Set(records.map(rowCurrency)).size > 1;
  const rows: ReportRow[] = [columns.map(codeWords)];
  for (const record of records) {
    rows.push(
      columns.map((column) => {
        const cell = printedField(column, record[column], previewCellValue(column, record));
        if (!isReportAmount(cell) || !isMoneyHeading(codeWords(column))) return cell;
        const currency = fieldCurrency(record, column);
        return isMixed || currency !== 'TZS' ? amountCell(`${currency} ${cell.text}`, cell.amount) : cell;
      }),
    );
    yield;
  }
  return rows;
}
