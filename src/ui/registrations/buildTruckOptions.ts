import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import type { TypeaheadOption } from '@/ui/typeahead/types';

const PLATE = fieldList('registration_number', 'truck_no');

/** Trucks sorted by plate, each with its current registration name. */
export function buildTruckOptions(rows: readonly JsonRecord[]): readonly TypeaheadOption[] {
  return rows
    .map((row) => ({
      id: fieldText(row.id),
      label: firstPresentText(row, PLATE),
      subtitle: fieldText(row.registration_name),
    }))
    .filter(({ id, label }) => id && label)
    .sort((a, b) => compareIgnoringCase(a.label, b.label));
}
