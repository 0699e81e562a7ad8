import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import { type ReportRow, reportCellText } from '@/reports/writers/reportModel';

const NAME = fieldList('customer_name', 'name', 'full_name');

/** A customer's fields with their titles in the customer list. In the profile, `profileTitle` replaces the title. */
const FIELDS: readonly (readonly [name: string, title: string, profileTitle?: string])[] = [
  ['customer_name', 'Customer name'],
  ['phone_number', 'Phone'],
  ['email', 'Email'],
  ['location', 'Location', 'Location / address'],
  ['customer_type', 'Customer type'],
  ['contact_person_name', 'Contact person name'],
  ['contact_person_phone', 'Contact person phone'],
  ['tin', 'TIN'],
  ['vrn', 'VRN'],
  ['status', 'Status'],
  ['id', 'Record ID'],
  ['created_at', 'Created'],
  ['updated_at', 'Updated'],
  ['added_by', 'Added by'],
  ['updated_by', 'Updated by'],
];
const TIMES = ['created_at', 'updated_at'];
/** Fields such as "id", "added_by" and "account_manager_id" are internal. The customer's profile leaves them out. */
const ONLY_OFFICE = /(?:^|_)(?:id|by)$/;
const KNOWN = new Set(FIELDS.map(([name]) => name));

export function readCustomerName(customer: JsonRecord): string {
  return firstFilledText(customer, NAME);
}

export function buildCustomerListSheet(customers: readonly JsonRecord[]): readonly ReportRow[] {
  const [, ...others] = FIELDS;
  return [
    ['#', ...FIELDS.map(([, title]) => title)],
    ...customers.map((customer, index) => [
      index + 1,
      readCustomerName(customer),
      ...others.map(([name]) => fieldText(customer[name])),
    ]),
  ];
}

/** The customer's profile, for the customer to read. Includes fields that this app doesn't know. */
export function buildCustomerFullDetailRows(customer: JsonRecord): readonly ReportRow[] {
  const further = Object.keys(customer)
    .filter((name) => !KNOWN.has(name))
    .sort()
    .map((name) => [name, humanizeKey(name)] as const);
  const lines = [...FIELDS, ...further].flatMap(([name, title, profileTitle = title]) => {
    const value = customer[name];
    if (value === null || value === undefined || typeof value === 'object' || ONLY_OFFICE.test(name)) return [];
    return [[profileTitle, TIMES.includes(name) ? formatExportDateCell(value) : reportCellText(value)]];
  });
  return [['Field', 'Value'], ...lines];
}

/** Turns "credit_limit" into "Credit Limit". */
function humanizeKey(name: string): string {
  return name.replaceAll('_', ' ').replace(/(^|\s)\S/g, (start) => start.toUpperCase());
}
