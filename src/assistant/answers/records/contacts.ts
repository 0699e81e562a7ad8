import { SUPPLIER_TYPES } from '@/assistant/answers/records/accounts-debts/balances';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { customerDisplayName } from '@/records/matching/customers';
import type { CompanyName } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { readTruckList } from '@/records/trucks/truckList';
import { readModuleRows } from '../../exports/moduleRows';
import { loadCustomers, loadOwners, loadRegistrationNames } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import type { AskedRecords } from '../../requests/assistantAction';
import { isTown, withCountries } from '../logistics/places';
import { loadAllRoutes } from '../reading/companyLists';
import type { RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';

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

const NOT_WRITTEN = 'hakuna kwenye rekodi';

const isActive = ({ status }: JsonRecord) => !/inactive|closed|blocked/i.test(fieldText(status));

const textIn = (row: JsonRecord, ...fields: readonly string[]) =>
  fields.map((field) => fieldText(row[field])).find(Boolean) ?? '';
const phoneOf = (row: JsonRecord) => textIn(row, 'phone_number', 'contact_person_phone');

/** By the customer's id; none where the list can't be read. */
export async function phonesOfCustomers(token: string): Promise<ReadonlyMap<unknown, string>> {
  const rows = await loadCustomers(token).catch(() => []);
  return new Map(rows.map((row) => [row.id, phoneOf(row)]));
}

const placeOf = (row: JsonRecord) => textIn(row, 'location', 'address');
/** "Lubumbashi, P.O. Box 5244"; where nothing is written, a town in the name tells it. */
const townsOf = (row: JsonRecord, name: string) =>
  placeOf(row) ? placeOf(row).split(',').slice(0, 1) : name.split(' ').filter(isTown);

type Partner = 'customer' | 'supplier' | 'owner';

/** Whom the company works with, and how they are reached. */
function partners(
  title: string,
  moduleId: string,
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
      { noAddress: ['bila anwani', (row) => !placeOf(row)] },
      { isOpen: ['active', isActive], inactive: ['inactive', (row) => !isActive(row)] },
    ],
    of: {
      [kind]: (row: JsonRecord) => [nameOf(row), fieldText(row.id)],
      place: (row) => withCountries(townsOf(row, nameOf(row))),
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

async function readCustomers(token: string, { says, period }: AskedRecords): Promise<readonly JsonRecord[]> {
  const all = await loadCustomers(token);
  if (says.includes('noTrip')) {
    const trips = (await loadAllRoutes(token)).filter(
      (route) => !period || (route.began >= period.from && route.began <= period.to),
    );
    return all.map((row) => ({
      ...row,
      has_trip: trips.some(({ customer }) => customer === customerDisplayName(row)),
    }));
  }
  if (!says.includes('noDebt')) return all;
  const unpaid = await readModuleRows(token, { moduleId: 'invoices', invoiceFilter: 'unpaid' });
  const owing = new Set(unpaid.map(({ customer_id }) => customer_id));
  return all.map((row) => ({ ...row, has_debt: owing.has(row.id) }));
}

const anyCustomers = partners('Wateja', 'customers', 'customer', customerDisplayName, readCustomers);
export const customers: RecordList<JsonRecord> = {
  ...anyCustomers,
  only: [
    { noDebt: ['wasio na deni', ({ has_debt }) => has_debt === false] },
    { noTrip: ['ambao hawajatupa safari', ({ has_trip }) => has_trip === false] },
    ...(anyCustomers.only ?? []),
  ],
};
const anySuppliers = partners('Suppliers', 'suppliers', 'supplier', supplierDisplayName, (token) =>
  loadSuppliersForAssistant(token),
);
export const suppliers: RecordList<JsonRecord> = {
  ...anySuppliers,
  only: [SUPPLIER_TYPES, ...(anySuppliers.only ?? [])],
};

async function readOwners(token: string, { says }: AskedRecords): Promise<readonly JsonRecord[]> {
  const { owners: all } = await loadOwners(token);
  if (!says.includes('noTruck')) return all;
  const having = new Set((await readTruckList(token)).map(({ owner_id }) => owner_id));
  return all.map((row) => ({ ...row, has_truck: having.has(row.id) }));
}

const anyOwners = partners('Wamiliki wa lori', 'truck-owners', 'owner', truckOwnerDisplayName, readOwners);
export const owners: RecordList<JsonRecord> = {
  ...anyOwners,
  only: [{ noTruck: ['bila lori', ({ has_truck }) => has_truck === false] }, ...(anyOwners.only ?? [])],
};

/** How somebody can be reached. */
export const tellContacts: TellRecords = async (token, { names }) => ({
  message: [...new Set(await Promise.all(names.map((name) => contactOf(token, name, areSeveral(names)))))].join('\n\n'),
});

/** "Charles Fungo wa Mto Copper" names one of them twice. */
const areSeveral = (names: readonly CompanyName[]) =>
  new Set(names.map(({ kind, id, name }) => `${kind} ${id || name}`)).size > 1;

const CALLED: Readonly<Record<string, string>> = {
  customer: 'mteja',
  supplier: 'supplier',
  owner: 'mmiliki',
  driver: 'dereva',
  company: 'kampuni',
};

function nameIn(row: JsonRecord, kind: CompanyName['kind']): string {
  if (kind === 'customer') return customerDisplayName(row);
  if (kind === 'supplier') return supplierDisplayName(row);
  if (kind === 'company') return fieldText(row.name);
  return kind === 'owner' ? truckOwnerDisplayName(row) : fieldText(row.driver_name);
}

const READ: { readonly [Kind in CompanyName['kind']]?: (token: string) => Promise<readonly JsonRecord[]> } = {
  customer: loadCustomers,
  supplier: (token) => loadSuppliersForAssistant(token),
  owner: async (token) => (await loadOwners(token)).owners,
  company: loadRegistrationNames,
};

const IDS = ['id', 'driver_id', 'driver_phone_number'];

async function contactOf(token: string, { kind, id, name }: CompanyName, isOneOfMany: boolean): Promise<string> {
  const rows = await (READ[kind] ?? readTruckList)(token);
  const called = rows.filter((each) => nameIn(each, kind) === name);
  // Drivers are known by their trucks, and two may have one name; who was told of in a sum has no id.
  const row = rows.find((each) => id !== '' && IDS.some((field) => fieldText(each[field]) === id)) ?? called[0];
  const lines = row ? linesOf(row) : [];
  return [
    `${name}${isOneOfMany ? ` (${CALLED[kind]})` : ''}:`,
    ...(lines.length > 0 ? lines : ['Hakuna mawasiliano kwenye mfumo.']),
  ].join('\n');
}

function linesOf(row: JsonRecord): readonly string[] {
  if (FIELDS.every(([, ...fields]) => textIn(row, ...fields) === '')) return [];
  const known = FIELDS.flatMap(([label, ...fields]) => {
    const value = textIn(row, ...fields);
    // Whoever wants to write reads that there is no address.
    const isLacking = label === 'Email' && 'email' in row;
    return value || isLacking ? `• ${label}: ${value || NOT_WRITTEN}` : [];
  });
  // Whoever wants to call reads that there is no number.
  const canCall = textIn(row, 'phone_number', 'driver_phone_number', 'contact_person_phone') !== '';
  return canCall ? known : [`• Simu: ${NOT_WRITTEN}`, ...known];
}
