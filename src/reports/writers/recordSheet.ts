import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber } from '@/core/money/moneyText';

import { formatExportDateCell } from './exportDates';
import { amountCell, type ReportCell, type ReportRow, reportCellText } from './reportModel';

const DATE = fieldList('tracking_date', 'date', 'invoice_date', 'expense_date', 'payment_date', 'created_at');

/** The day of a record in an exported list. */
export function exportListDateCell(row: JsonRecord): string {
  return formatExportDateCell(firstFilledText(row, DATE));
}

/** A number as the device writes it; what is none stays as it was written. */
export function numericCell(value: unknown): ReportCell {
  const text = isJsonRecord(value) ? '' : fieldText(value);
  const amount = amountValue(text);
  return text !== '' && Number.isFinite(amount) ? amountCell(formatDeviceNumber(amount, 0, 3), amount) : text;
}

/** All fields of all records, for sheets whose columns only the server knows. */
export function buildDynamicObjectRowsSheet(rows: readonly JsonRecord[]): readonly ReportRow[] {
  if (rows.length === 0) return [['(no rows)']];
  const names = [...new Set(rows.flatMap((row) => Object.keys(row)))].sort();
  const header = names.map((name) => name.replaceAll('_', ' '));
  return [header, ...rows.map((row) => names.map((name) => fieldCell(row[name])))];
}

function fieldCell(value: unknown): ReportCell {
  // What it is called doesn't tell whether it is an amount.
  if (typeof value === 'number') return amountCell(String(value), value);
  if (typeof value === 'object' && value !== null) return JSON.stringify(value);
  const text = reportCellText(value);
  return /^\s*\d{4}-\d\d-\d\dT/.test(text) ? formatExportDateCell(text) : text;
}
