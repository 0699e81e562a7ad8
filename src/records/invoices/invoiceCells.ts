import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** Text of an invoice field. Empty if it has neither text nor a number. */
export function cell(row: JsonRecord, key: string): string {
  return fieldText(row[key]);
}

/** The rounded amount. Null if there is none, so that documents leave the cell empty. */
export function parseMoneyForExport(value: unknown): number | null {
  const text = fieldText(value);
  const amount = amountValue(text);
  return text && Number.isFinite(amount) ? Math.round(amount) : null;
}

export function moneyCellTzs(row: JsonRecord, key: string): string {
  return moneyCell(row[key], 'TZS');
}

export function moneyCellUsd(row: JsonRecord, key: string): string {
  return moneyCell(row[key], 'USD');
}

function moneyCell(value: unknown, currency: string): string {
  const amount = parseMoneyForExport(value);
  return amount === null ? '' : formatMoneyWhole(amount, currency);
}
