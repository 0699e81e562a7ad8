import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrNull, amountValue } from '@/core/money/amounts';
import { formatDeviceNumber, groupThousands } from '@/core/money/moneyText';
import { codeWords } from '@/core/text/codeWords';

import { formatExportDateCell } from './exportDates';
import { amountCell, type ReportCell, type ReportRow, reportCellText } from './reportModel';
import { namesFigures } from './tableTotals';

const CODE = /^[a-z]+(?:_[a-z]+)+$/;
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
  return [names.map(codeWords), ...rows.map((row) => names.map((name) => fieldCell(row[name])))];
}

/** What a field says on paper: amounts are grouped, also those that came as texts, and codes are words. `text` is what it says otherwise. */
export function printedField(name: string, value: unknown, text: string): ReportCell {
  const isFigure = namesFigures(codeWords(name));
  const amount = typeof value === 'number' || isFigure ? amountOrNull(value) : null;
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  if (amount === null) return CODE.test(text) ? codeWords(text) : withoutClock(text);
  // A year or a trip's number has no thousands.
  return amountCell(isFigure ? groupedDigits(amount) : text, amount);
}

/** With the decimals that it has. */
export function groupedDigits(amount: number): string {
  const [whole = '', decimals] = String(amount).split('.');
  return decimals ? `${groupThousands(whole)}.${decimals.padEnd(2, '0')}` : groupThousands(whole);
}

function fieldCell(value: unknown): ReportCell {
  // What it is called doesn't tell whether it is an amount.
  if (typeof value === 'number') return amountCell(String(value), value);
  if (typeof value === 'object' && value !== null) return JSON.stringify(value);
  return withoutClock(reportCellText(value));
}

/** Of a moment as servers write it, only the day. */
function withoutClock(text: string): string {
  return /^\s*\d{4}-\d\d-\d\dT/.test(text) ? formatExportDateCell(text) : text;
}
