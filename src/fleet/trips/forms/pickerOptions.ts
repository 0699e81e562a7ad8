import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

type Rows = readonly JsonRecord[];
type Options = readonly TypeaheadOption[];

const ID = fieldList('id', 'uuid');
const CUSTOMER = fieldList('customer_name', 'name');
const TRUCK = fieldList('registration_number', 'registration_name');
const TRUCK_FACTS = fieldList('truck_model', 'registration_name');
const CONTACT = fieldList('phone_number', 'license_number');
const SUPPLIER = fieldList('supplier_name', 'name');
const REACHED_AT = fieldList('phone_number', 'email');
const EXPENSE_TYPE = fieldList('type_name', 'expense_name');
const ACCOUNT = fieldList('bank_name', 'account_name');
const ACCOUNT_FACTS = fieldList('account_number', 'currency');
const PERSON = fieldList('registration_name', 'name');

export const customerOptions = memoizeByObject(
  (customers: Rows): Options =>
    optionsOf(
      customers,
      (row) => firstPresentText(row, CUSTOMER) || 'Customer',
      (row) => joinFilled(fieldTexts(row, REACHED_AT), ' · '),
    ),
);

export const truckOptions = memoizeByObject(
  (trucks: Rows): Options =>
    optionsOf(
      trucks,
      (row) => firstPresentText(row, TRUCK) || 'Truck',
      (row) => joinFilled(fieldTexts(row, TRUCK_FACTS), ' · '),
    ),
);

export const driverOptions = memoizeByObject(
  (drivers: Rows): Options => optionsOf(drivers, driverName, (row) => firstPresentText(row, CONTACT)),
);

export const supplierOptions = memoizeByObject(
  (suppliers: Rows): Options =>
    optionsOf(
      suppliers,
      (row) => firstPresentText(row, SUPPLIER) || 'Supplier',
      (row) => joinFilled(fieldTexts(row, REACHED_AT), ' · '),
    ),
);

export const expenseTypeOptions = memoizeByObject(
  (types: Rows): Options =>
    optionsOf(
      types,
      (row) => firstPresentText(row, EXPENSE_TYPE) || 'Expense Type',
      (row) => fieldText(row.type_description),
    ),
);

export const bankAccountOptions = memoizeByObject(
  (accounts: Rows): Options =>
    optionsOf(
      accounts,
      (row) => joinFilled(fieldTexts(row, ACCOUNT), ' - ') || 'Account',
      (row) => joinFilled(fieldTexts(row, ACCOUNT_FACTS), ' · '),
    ),
);

/** The registration names under which the company issues invoices. */
export const invoicePersonOptions = memoizeByObject(
  (persons: Rows): Options =>
    optionsOf(
      persons,
      (row) => firstFilledText(row, PERSON) || 'Registration Name',
      (row) => (fieldText(row.registration_name) ? fieldText(row.name) : ''),
    ),
);

/** Adds the name of a chosen record that the server only names by its id, once the options have loaded. */
export function withOptionLabel(choice: ListChoice, options: Options): ListChoice {
  if (!choice.id || choice.label) return choice;
  return { ...choice, label: options.find(({ id }) => id === choice.id)?.label ?? '' };
}

export function driverName(driver: JsonRecord): string {
  const parts = [fieldText(driver.first_name), fieldText(driver.last_name)];
  return fieldText(driver.name) || joinFilled(parts, ' ') || 'Driver';
}

function optionsOf(rows: Rows, labelOf: (row: JsonRecord) => string, subtitleOf: (row: JsonRecord) => string): Options {
  return rows.flatMap((row) => {
    const id = firstPresentText(row, ID);
    const [label, subtitle] = [labelOf(row), subtitleOf(row)];
    const saysMore = subtitle !== '' && subtitle.toLowerCase() !== label.toLowerCase();
    return id ? [{ id, label, subtitle: saysMore ? subtitle : undefined }] : [];
  });
}
