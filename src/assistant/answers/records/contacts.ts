import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { customerDisplayName } from '@/records/matching/customers';
import type { CompanyName } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { readTruckList } from '@/records/trucks/truckList';

import { loadCustomers, loadOwners } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { firstLines } from '../reading/answerTexts';
import { rowsBehind, type TellRecords } from './recordsAnswer';

const FIELDS: readonly (readonly [name: string, ...fields: string[]])[] = [
  ['Simu', 'phone_number', 'driver_phone_number'],
  ['Mtu wa kuwasiliana', 'contact_person_name'],
  ['Simu yake', 'contact_person_phone'],
  ['Email', 'email'],
  ['Mahali', 'location', 'address'],
  ['TIN', 'tin'],
  ['VRN', 'vrn'],
];

const LISTS = [
  [
    'owners',
    'truck-owners',
    'Wamiliki',
    async (token: string) => (await loadOwners(token)).owners,
    truckOwnerDisplayName,
  ],
  ['suppliers', 'suppliers', 'Suppliers', loadSuppliersForAssistant, supplierDisplayName],
  ['customers', 'customers', 'Wateja', loadCustomers, customerDisplayName],
] as const;
const MOST_LINES = 20;

/** How somebody can be reached, or all of a kind. */
export const tellContacts: TellRecords = async (token, { names, says }) => {
  if (names.length > 0) {
    return { message: (await Promise.all(names.map((name) => contactOf(token, name, names.length > 1)))).join('\n\n') };
  }
  const [, moduleId, title, load, nameOf] = LISTS.find(([word]) => says.includes(word)) ?? LISTS[2];
  const rows = await load(token);
  const lines = rows.map(
    (row) => `• ${nameOf(row)}: ${fieldText(row.phone_number) || fieldText(row.contact_person_phone) || 'hakuna simu'}`,
  );
  return {
    message: [`${title}: ${rows.length}`, ...firstLines(lines, MOST_LINES)].join('\n'),
    ...rowsBehind(moduleId, title, rows),
  };
};

const CALLED: Readonly<Record<string, string>> = {
  customer: 'mteja',
  supplier: 'supplier',
  owner: 'mmiliki',
  driver: 'dereva',
};

async function contactOf(token: string, { kind, id, name }: CompanyName, isOneOfMany: boolean): Promise<string> {
  const rows = await {
    customer: () => loadCustomers(token),
    supplier: () => loadSuppliersForAssistant(token),
    owner: async () => (await loadOwners(token)).owners,
    driver: () => readTruckList(token),
  }[kind === 'customer' || kind === 'supplier' || kind === 'owner' ? kind : 'driver']();
  const row = rows.find((each) =>
    kind === 'driver' ? fieldText(each.driver_name) === name : id !== '' && fieldText(each.id) === id,
  );
  const lines = row ? linesOf(row) : [];
  return [
    `${name}${isOneOfMany ? ` (${CALLED[kind]})` : ''}:`,
    ...(lines.length > 0 ? lines : ['Hakuna mawasiliano kwenye mfumo.']),
  ].join('\n');
}

function linesOf(row: JsonRecord): readonly string[] {
  return FIELDS.flatMap(([label, ...fields]) => {
    const value = fields.map((field) => fieldText(row[field])).find(Boolean);
    return value ? `• ${label}: ${value}` : [];
  });
}
