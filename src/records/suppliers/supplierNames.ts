import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';

const UUID_INSIDE = /[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f-]{4}/i;
const SUPPLIER_WITH_ID = /^supplier\s+[0-9a-f-]{8}/i;
const PLACEHOLDERS = new Set(['supplier', 'suppliers', 'untitled', 'unknown', 'n/a', 'na', '—', '-']);

const NAME = fieldList(
  'supplier_name',
  'full_name',
  'company_name',
  'company',
  'display_name',
  'supplierName',
  'trading_name',
  'legal_name',
  'name',
);
const ID = fieldList('id', 'supplier_id', 'uuid');
const WRAPPERS = ['data', 'supplier', 'item', 'record', 'result', 'payload'] as const;
const MAX_DEPTH = 6;

/** False for ids and placeholders, which some records have instead of a supplier's name. */
export function isAuthorisedSupplierDisplayName(value: unknown): boolean {
  const name = fieldText(value);
  return (
    name !== '' &&
    !looksLikeUuid(name) &&
    !UUID_INSIDE.test(name) &&
    !SUPPLIER_WITH_ID.test(name) &&
    !PLACEHOLDERS.has(name.toLowerCase())
  );
}

/** The first text that may be shown as a supplier's name, or an empty one. */
export function firstAuthorisedSupplierLabel(...candidates: readonly unknown[]): string {
  return fieldText(candidates.find(isAuthorisedSupplierDisplayName));
}

export function readSupplierId(row: JsonRecord): string {
  return firstFilledText(row, ID);
}

function ownName(record: JsonRecord): string {
  return firstFilledText(record, NAME, (text) => !isAuthorisedSupplierDisplayName(text));
}

/** The name to show for a supplier. Empty if there is none. */
export function pickAuthorisedSupplierName(record: JsonRecord | null | undefined): string {
  let level = record;
  while (level) {
    const name = ownName(level);
    if (name) return name;
    level = nestedRecord(level, 'supplier') ?? nestedRecord(level, 'data');
  }
  return '';
}

/** Finds the supplier's record in a reply, even if it is nested. */
export function unwrapSupplierRecord(value: unknown, depth = 0): JsonRecord | null {
  if (depth > MAX_DEPTH) return null;
  if (Array.isArray(value)) return unwrapSupplierRecord(value.find(isJsonRecord), depth + 1);
  if (!isJsonRecord(value)) return null;
  if (ownName(value)) return value;
  for (const wrapper of WRAPPERS) {
    const record = unwrapSupplierRecord(value[wrapper], depth + 1);
    if (record) return record;
  }
  return readSupplierId(value) ? value : null;
}
