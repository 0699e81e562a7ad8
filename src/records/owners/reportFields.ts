import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';

const FIGURE = fieldList('value', 'amount', 'total', 'balance');

/** Reads a figure of an owner's report: a number, a text, or a record that contains one. Null if it can't be read. */
export function coerceNumber(value: unknown): number | null {
  return isJsonRecord(value) ? coerceNumber(firstPresent(value, FIGURE)) : amountOrNull(value);
}

/** The first number in the given fields. */
export function pickNumber(record: JsonRecord, names: readonly string[]): number;
export function pickNumber<Fallback>(
  record: JsonRecord,
  names: readonly string[],
  fallback: Fallback,
): number | Fallback;
export function pickNumber(record: JsonRecord, names: readonly string[], fallback: unknown = 0): unknown {
  for (const name of names) {
    const number = coerceNumber(record[name]);
    if (number !== null) return number;
  }
  return fallback;
}

const VALUATION = fieldList('assetValuation');

/** The report and its valuation may both have a figure. We take the larger one. */
export function pickLargerNumber(
  root: JsonRecord,
  names: readonly string[],
  valuationNames: readonly string[],
): number {
  const valuation = firstPresentRecord(root, VALUATION) ?? {};
  return Math.max(pickNumber(root, names), pickNumber(valuation, valuationNames));
}

/** The server sends a list, alone or inside `data`. Without a list, this is empty. */
export function asInvoiceRows(value: unknown): readonly JsonRecord[] {
  return readRecords(isJsonRecord(value) ? value.data : value);
}
