import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const KEY = fieldList('uuid', 'id', 'supplier_id');

/** The key of an opened supplier's details. For requests, use `readSupplierId` instead. */
export function supplierListDetailsKey(supplier: JsonRecord): string {
  return firstFilledText(supplier, KEY);
}
