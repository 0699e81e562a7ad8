import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** A field of an invoice as documents and cards show it; empty when it holds neither text nor number. */
export function cell(row: JsonRecord, key: string): string {
  return fieldText(row[key]);
}

/** A whole amount; null where none is stored, which documents leave empty. */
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
