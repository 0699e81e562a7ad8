import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const KEY = fieldList('uuid', 'id', 'supplier_id');

/** Under which an opened supplier's details are kept; the id for the server is `readSupplierId`. */
export function supplierListDetailsKey(supplier: JsonRecord): string {
  return firstFilledText(supplier, KEY);
}
