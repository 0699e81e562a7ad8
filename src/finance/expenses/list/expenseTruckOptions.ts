import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import type { Row } from '@/resource-list/contract/row';
import type { TypeaheadOption } from '@/ui/typeahead/types';

const ID = fieldList('id', 'truck_id');
const PLATE = fieldList('registration_number', 'registrationNumber', 'truck_registration_number', 'name');

export const expenseTruckOptions = memoizeByObject((trucks: readonly Row[]): readonly TypeaheadOption[] =>
  trucks.flatMap((truck) => {
    const id = firstPresentText(truck, ID);
    return id ? { id, label: firstPresentText(truck, PLATE) || id } : [];
  }),
);
