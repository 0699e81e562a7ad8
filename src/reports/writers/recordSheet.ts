import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrNull, amountValue } from '@/core/money/amounts';
import { formatDeviceNumber, groupThousands } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';

import { formatExportDateCell } from './exportDates';
import { amountCell, type ReportCell, type ReportRow, reportCellText } from './reportModel';
import { isNumericHeading } from './tableTotals';

const CODE = /^[a-z]+(?:_[a-z]+)+$/;
const DATE = fieldList('tracking_date', 'date', 'invoice_date', 'expense_date', 'payment_date', 'created_at');

export function exportListDateCell(row: JsonRecord): string {
  return formatExportDateCell(firstFilledText(row, DATE));
}

/** A number as the device formats it. Text that isn't a number stays unchanged. */
export function numericCell(value: unknown): ReportCell {
  const text = isJsonRecord(value) ? '' : fieldText(value);
  const amount = amountValue(text);
  return text !== '' && Number.isFinite(amount) ? amountCell(formatDeviceNumber(amount, 0, 3), amount) : text;
}

/** A table with all fields of all records, for data whose fields only the server knows. */
export function buildDynamicObjectRowsSheet(rows: readonly JsonRecord[]): readonly ReportRow[] {
  if (rows.length === 0) return [['(no rows)']];
  const names = [...new Set(rows.flatMap((row) => Object.keys(row)))].sort();
  return [names.map(codeToWords), ...rows.map((row) => names.map((name) => fieldCell(row[name])))];
}

/**
 * A field's value as it is printed. Amounts get thousands separators, and codes such as "not_started" become words. Any
 * other value is printed as `text`.
 */
export function printedFieldCell(name: string, value: unknown, text: string): ReportCell {
  const isFigure = isNumericHeading(codeToWords(name));
  const amount = typeof value === 'number' || isFigure ? amountOrNull(value) : null;
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  if (amount === null) return CODE.test(text) ? codeToWords(text) : withoutClock(text);
  // Years and trip numbers get no thousands separators.
  return amountCell(isFigure ? formatWithThousandsSeparators(amount) : text, amount);
}

/** Adds thousands separators and keeps the decimals. */
export function formatWithThousandsSeparators(amount: number): string {
  const [whole = '', decimals] = String(amount).split('.');
  return decimals ? `${groupThousands(whole)}.${decimals.padEnd(2, '0')}` : groupThousands(whole);
}

function fieldCell(value: unknown): ReportCell {
  // We can't tell whether the number is an amount.
  if (typeof value === 'number') return amountCell(String(value), value);
  if (typeof value === 'object' && value !== null) return JSON.stringify(value);
  return withoutClock(reportCellText(value));
}

/** Shortens a timestamp such as "2026-03-05T09:00:00Z" to its date. */
function withoutClock(text: string): string {
  return /^\s*\d{4}-\d\d-\d\dT/.test(text) ? formatExportDateCell(text) : text;
}
