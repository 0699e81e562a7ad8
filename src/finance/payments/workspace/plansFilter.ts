import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

interface SupplierFilter {
  readonly id: string;
  readonly query: string;
}

const ID = fieldList('id', 'supplier_id');
const NAME = fieldList('supplier_name', 'name');

export function readSupplierOptions(rows: readonly JsonRecord[]): readonly TypeaheadOption[] {
  return rows
    .map((row) => ({ id: firstPresentText(row, ID), label: firstPresentText(row, NAME) || firstPresentText(row, ID) }))
    .filter(({ id }) => id !== '');
}

/** Whose plans are shown: the supplier that was asked for, else the first one whose name holds the text. */
export function plansFilter(wanted: SupplierFilter, suppliers: readonly TypeaheadOption[]): SupplierFilter {
  if (wanted.id || !wanted.query) return wanted;
  const query = wanted.query.toLowerCase();
  const found = suppliers.find(({ label }) => label.toLowerCase().includes(query));
  return found ? { id: fieldText(found.id), query: found.label } : wanted;
}
