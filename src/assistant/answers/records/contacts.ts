import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { CompanyName } from '@/records/matching/mentions';
import { readTruckList } from '@/records/trucks/truckList';

import { loadCustomers, loadOwners } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import type { TellRecords } from './recordsAnswer';

const FIELDS: readonly (readonly [name: string, ...fields: string[]])[] = [
  ['Simu', 'phone_number', 'driver_phone_number'],
  ['Mtu wa kuwasiliana', 'contact_person_name'],
  ['Simu yake', 'contact_person_phone'],
  ['Email', 'email'],
  ['Mahali', 'location', 'address'],
  ['TIN', 'tin'],
  ['VRN', 'vrn'],
];

/** How somebody can be reached. */
export const tellContacts: TellRecords = async (token, { names }) => ({
  message: (await Promise.all(names.map((name) => contactOf(token, name, names.length > 1)))).join('\n\n'),
});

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
