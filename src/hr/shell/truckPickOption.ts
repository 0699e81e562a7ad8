import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

const PLATE = fieldList('registration_number', 'truck_no', 'plate');
const MODEL = fieldList('truck_model', 'model');

/** A truck as an option in a search field. Null if it has no id. */
export function truckPickOption(row: JsonRecord): TypeaheadOption | null {
  const id = fieldText(row.id);
  if (!id) return null;
  return {
    id,
    label: firstPresentText(row, PLATE) || 'Truck',
    subtitle: joinFilled([firstPresentText(row, MODEL), fieldText(row.registration_name)], ' · ') || undefined,
    detail: fieldText(row.owner_name).replace(/\s+/g, ' ') || undefined,
  };
}
