import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { type FieldList, fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

const ID = fieldList('id', 'uuid');

/** Records without an id are left out. */
function optionsOf(labelOf: (row: JsonRecord) => string, subtitleOf: (row: JsonRecord) => string) {
  return memoizeByObject((rows: readonly JsonRecord[]): readonly TypeaheadOption[] =>
    rows.flatMap((row) => {
      const id = firstPresentText(row, ID);
      const label = labelOf(row) || `#${id.replaceAll('-', '').slice(0, 8)}`;
      return id ? [{ id, label, subtitle: subtitleOf(row) || undefined }] : [];
    }),
  );
}

const first = (fields: FieldList) => (row: JsonRecord) => firstPresentText(row, fields);
const joined = (fields: FieldList) => (row: JsonRecord) => joinFilled(fieldTexts(row, fields), ' · ');
const contact = joined(fieldList('phone_number', 'email'));

export const orderSupplierOptions = optionsOf(first(fieldList('supplier_name', 'name')), contact);
export const orderCustomerOptions = optionsOf(first(fieldList('customer_name', 'name')), contact);
export const orderRegistrationNameOptions = optionsOf(first(fieldList('name', 'registration_name')), () => '');
export const orderItemOptions = optionsOf(
  first(fieldList('type_name', 'name', 'expense_name', 'item_name')),
  first(fieldList('type_description', 'code')),
);
export const orderTruckOptions = optionsOf(
  first(fieldList('registration_number', 'name')),
  first(fieldList('brand_name')),
);

const trip = joined(fieldList('trip_number', 'description'));
export const orderTripOptions = optionsOf((row) => trip(row) || 'Trip', first(fieldList('status', 'trip_status')));

const routeOptions = optionsOf(
  ({ route_number, initial_location, final_location }) => {
    const places = joinFilled([fieldText(initial_location), fieldText(final_location)], ' → ');
    return joinFilled([fieldText(route_number), places], ' · ') || 'Route';
  },
  first(fieldList('status')),
);

/** Empty while no trip is chosen. */
export function orderRouteOptions(routes: readonly JsonRecord[], tripId: string): readonly TypeaheadOption[] {
  return tripId ? routeOptions(routes.filter(({ trip_id }) => fieldText(trip_id) === tripId)) : [];
}
