import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const SUPPLIER = fieldList('supplier_name', 'name');

export function supplierNameFromTransactionRecord(transaction: JsonRecord): string {
  return firstFilledText(transaction, SUPPLIER);
}

export function stringifyTransactionJsonSafe(record: unknown): string {
  try {
    return JSON.stringify(record, null, 2) ?? '';
  } catch {
    return '[Could not serialize record]';
  }
}
