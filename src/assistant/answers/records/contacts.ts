import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { customerDisplayName } from '@/records/matching/customers';
import type { NamedEntity } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { loadTruckList } from '@/records/trucks/truckList';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';

import { loadCustomers, loadOwners, loadRegistrationNames } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { withCountries } from '../logistics/places';
import { SUPPLIER_TYPE_FILTERS } from './balances';
import type { RecordList } from './recordList';
import type { RecordQuestionHandler } from './recordsAnswer';

const FIELDS: readonly (readonly [name: string, ...fields: string[]])[] = [
  ['Simu', 'phone_number', 'driver_phone_number'],
  ['Lori', 'registration_number'],
  ['Mtu wa kuwasiliana', 'contact_person_name'],
  ['Simu yake', 'contact_person_phone'],
  ['Email', 'email'],
  ['Mahali', 'location', 'address'],
  ['TIN', 'tin'],
  ['VRN', 'vrn'],
];

const isActive = ({ status }: JsonRecord) => !/inactive|closed|blocked/i.test(fieldText(status));

const textIn = (row: JsonRecord, ...fields: readonly string[]) =>
  fields.map((field) => (field.includes('phone') ? formatPhoneDisplay : fieldText)(row[field])).find(Boolean) ?? '';
const phoneOf = (row: JsonRecord) => textIn(row, 'phone_number', 'contact_person_phone');
const placeOf = (row: JsonRecord) => textIn(row, 'location', 'address');

type Partner = 'customer' | 'supplier' | 'owner';

/** A list of customers, suppliers or truck owners with their contact details. */
function partners(
  title: string,
  moduleId: ModuleId,
  kind: Partner,
  nameOf: (row: JsonRecord) => string,
  read: RecordList<JsonRecord>['read'],
): RecordList<JsonRecord> {
  return {
    title,
    fields: {
      contact: { called: 'simu', of: phoneOf },
      contactPerson: {
        called: 'mhusika',
        of: (row) => joinFilled([fieldText(row.contact_person_name), fieldText(row.contact_person_phone)], ' '),
      },
      email: { called: 'email', of: (row) => fieldText(row.email) },
      where: { called: 'mahali', by: ['address'], of: placeOf },
      tin: { called: 'TIN', of: (row) => fieldText(row.tin) },
      vrn: { called: 'VRN', of: (row) => fieldText(row.vrn) },
      isOpen: { called: '', by: ['inactive'], of: (row) => (isActive(row) ? 'active' : 'inactive') },
    },
    moduleId,
    oneFor: kind,
    read,
    only: [
      { noPhone: ['bila simu', (row) => !phoneOf(row)] },
      { noEmail: ['bila email', (row) => !fieldText(row.email)] },
      { noTin: ['bila TIN', (row) => !fieldText(row.tin)] },
      { isOpen: ['active', isActive], inactive: ['inactive', (row) => !isActive(row)] },
    ],
    of: {
      [kind]: (row: JsonRecord) => [nameOf(row), fieldText(row.id)],
      // Takes the town from an address such as "Lubumbashi, P.O. Box 5244".
      place: (row) => withCountries([placeOf(row).split(',')[0] ?? '']),
    },
    lineOf: (row) =>
      joinFilled(
        [
          nameOf(row),
          fieldText(row.supplier_type),
          phoneOf(row) || 'hakuna simu',
          fieldText(row.email),
          placeOf(row),
          !isActive(row) && 'inactive',
        ],
        ' · ',
      ),
    cellsOf: (row) => row,
  };
}

export const customers = partners('Wateja', 'customers', 'customer', customerDisplayName, loadCustomers);
const anySuppliers = partners('Suppliers', 'suppliers', 'supplier', supplierDisplayName, (token) =>
  loadSuppliersForAssistant(token),
);
export const suppliers: RecordList<JsonRecord> = {
  ...anySuppliers,
  only: [...SUPPLIER_TYPE_FILTERS, ...(anySuppliers.only ?? [])],
};
export const owners = partners('Wamiliki wa lori', 'truck-owners', 'owner', truckOwnerDisplayName, async (token) => {
  return (await loadOwners(token)).owners;
});

/** Tells the contact details of the people and companies that the question names. */
export const answerContactQuestion: RecordQuestionHandler = async (token, { names }) => ({
  message: [...new Set(await Promise.all(names.map((name) => contactOf(token, name, areSeveral(names)))))].join('\n\n'),
});

/**
 * "Charles Fungo wa Mto Copper" (of Mto Copper) names the same customer twice: by its contact person and by its own
 * name.
 */
const areSeveral = (names: readonly NamedEntity[]) =>
  new Set(names.map(({ kind, id, name }) => `${kind} ${id || name}`)).size > 1;

const CALLED: Readonly<Record<string, string>> = {
  customer: 'mteja',
  supplier: 'supplier',
  owner: 'mmiliki',
  driver: 'dereva',
  company: 'kampuni',
};

function nameIn(row: JsonRecord, kind: NamedEntity['kind']): string {
  if (kind === 'customer') return customerDisplayName(row);
  if (kind === 'supplier') return supplierDisplayName(row);
  if (kind === 'company') return fieldText(row.name);
  return kind === 'owner' ? truckOwnerDisplayName(row) : fieldText(row.driver_name);
}

const READ: { readonly [Kind in NamedEntity['kind']]?: (token: string) => Promise<readonly JsonRecord[]> } = {
  customer: loadCustomers,
  supplier: (token) => loadSuppliersForAssistant(token),
  owner: async (token) => (await loadOwners(token)).owners,
  company: loadRegistrationNames,
};

const IDS = ['id', 'driver_id', 'driver_phone_number'];

async function contactOf(token: string, { kind, id, name }: NamedEntity, isOneOfMany: boolean): Promise<string> {
  const rows = await (READ[kind] ?? loadTruckList)(token);
  const called = rows.filter((each) => nameIn(each, kind) === name);
  // Two drivers may have the same name, so their id decides. Names that come from a table of sums have no id.
  const row = rows.find((each) => id !== '' && IDS.some((field) => fieldText(each[field]) === id)) ?? called[0];
  const lines = row ? linesOf(row) : [];
  return [
    `${name}${isOneOfMany ? ` (${CALLED[kind]})` : ''}:`,
    ...(lines.length > 0 ? lines : ['Hakuna mawasiliano kwenye mfumo.']),
  ].join('\n');
}

function linesOf(row: JsonRecord): readonly string[] {
  const known = FIELDS.flatMap(([label, ...fields]) => {
    const value = textIn(row, ...fields);
    return value ? `• ${label}: ${value}` : [];
  });
  // Says that there is no phone number, because most users ask in order to call.
  const canCall = textIn(row, 'phone_number', 'driver_phone_number', 'contact_person_phone') !== '';
  return canCall || known.length === 0 ? known : ['• Simu: hakuna kwenye rekodi', ...known];
}
