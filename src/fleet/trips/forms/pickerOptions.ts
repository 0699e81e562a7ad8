import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import type { TypeaheadOption } from '@/ui/typeahead/types';

type Rows = readonly JsonRecord[];
type Options = readonly TypeaheadOption[];

const CUSTOMER = fieldList('customer_name', 'name');
const TRUCK = fieldList('registration_number', 'registration_name');
const CONTACT = fieldList('phone_number', 'license_number');

export const customerOptions = oncePer(
  (customers: Rows): Options =>
    optionsOf(
      customers,
      (row) => firstPresentText(row, CUSTOMER) || 'Customer',
      (row) => fieldText(row.phone_number),
    ),
);

export const truckOptions = oncePer(
  (trucks: Rows): Options =>
    optionsOf(
      trucks,
      (row) => firstPresentText(row, TRUCK) || 'Truck',
      (row) => fieldText(row.truck_model),
    ),
);

export const driverOptions = oncePer(
  (drivers: Rows): Options => optionsOf(drivers, driverName, (row) => firstPresentText(row, CONTACT)),
);

export function driverName(driver: JsonRecord): string {
  const parts = [fieldText(driver.first_name), fieldText(driver.last_name)];
  return fieldText(driver.name) || joinFilled(parts, ' ') || 'Driver';
}

function optionsOf(rows: Rows, labelOf: (row: JsonRecord) => string, subtitleOf: (row: JsonRecord) => string): Options {
  return rows
    .filter(({ id }) => fieldText(id))
    .map((row) => ({ id: fieldText(row.id), label: labelOf(row), subtitle: subtitleOf(row) || undefined }));
}
