import { isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';

const FIGURE = fieldList('value', 'amount', 'total', 'balance');

/** A figure of an owner's report: a number, a text, or a record around one. Null when it can't be read. */
export function coerceNumber(value: unknown): number | null {
  return isJsonRecord(value) ? coerceNumber(firstPresent(value, FIGURE)) : amountOrNull(value);
}

/** The first of some fields that holds a number. */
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

/** What a report counts or values twice, in the report itself and in its valuation: the larger one holds. */
export function pickLarger(root: JsonRecord, names: readonly string[], valuationNames: readonly string[]): number {
  const valuation = firstPresentRecord(root, VALUATION) ?? {};
  return Math.max(pickNumber(root, names), pickNumber(valuation, valuationNames));
}

/** Lists come alone or in an envelope; an amount in their place is no list. */
export function asInvoiceRows(value: unknown): readonly JsonRecord[] {
  return recordsIn(isJsonRecord(value) ? value.data : value);
}
