import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { customerDisplayName } from '@/records/matching/customers';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { isPartyActive } from '@/records/parties/party';
import { normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';
import { readTruckList } from '@/records/trucks/truckList';

import type { Rows } from '../lists/listCache';
import { loadBanks, loadCustomers, loadOwners, loadRegistrationNames } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';

type NamedKind = 'supplier' | 'customer' | 'account' | 'owner' | 'truck' | 'company';

/** Names by what they are called in examples. */
export type OwnNames = Readonly<Record<string, readonly string[]>>;

/** "{supplier}" is the first of them, "{supplier 2}" the second. */
const PLACE = /\{([a-z ]+?)(?: (\d))?\}/g;

/** The text with names in its places; null where nobody is there for one of them. */
export function withNames(text: string, names: OwnNames): string | null {
  const parts = text.split(PLACE);
  const named = parts.flatMap((part, at) => {
    // Behind each text stand a kind and a number.
    if (at % 3 === 0) return part;
    return at % 3 === 1 ? names[part]?.[Number(parts[at + 1] ?? 1) - 1] : [];
  });
  return named.includes(undefined) ? null : named.join('');
}

/** Those first with whom most is done. */
function byUse(rows: Rows, field: string): Rows {
  const use = (row: JsonRecord) => amountOrNull(row[field]) ?? 0;
  return [...rows].sort((a, b) => use(b) - use(a));
}

const inShillings = (account: JsonRecord) => (normalizeBankAccountListCurrency(account) ?? 'TZS') === 'TZS';

const READERS: { readonly [Kind in NamedKind]: (token: string) => Promise<readonly string[]> } = {
  supplier: async (token) =>
    byUse((await loadSuppliersForAssistant(token)).filter(isPartyActive), 'used_amount').map(supplierDisplayName),
  customer: async (token) => (await loadCustomers(token)).filter(isPartyActive).map(customerDisplayName),
  account: async (token) =>
    (await loadBanks(token))
      .filter((account) => isPartyActive(account) && inShillings(account))
      .map(({ account_name, bank_name }) => fieldText(account_name) || fieldText(bank_name)),
  owner: async (token) => (await loadOwners(token)).owners.map(truckOwnerDisplayName),
  truck: async (token) =>
    byUse(await readTruckList(token), 'open_trip_count').map((truck) => fieldText(truck.registration_number)),
  company: async (token) => (await loadRegistrationNames(token)).map(({ name }) => fieldText(name)),
};

/** The names of the company's records, those first that an example can work with. What can't be read has none. */
export async function readOwnNames(token: string | null, isNeeded = (_kind: string) => true): Promise<OwnNames> {
  if (!token) return {};
  const lists = Object.entries(READERS).map(async ([kind, read]) => {
    const names = isNeeded(kind) ? (await read(token).catch(() => [])).filter(Boolean) : [];
    // Behind a name that two of them have stands a question.
    return [kind, names.filter((name) => names.indexOf(name) === names.lastIndexOf(name))] as const;
  });
  return Object.fromEntries(await Promise.all(lists));
}

/** Chips with names from the records; "{other supplier}" is one whom the reply above doesn't name. */
export async function inOwnNames(chips: readonly string[], reply: string, token: string | null) {
  const places = chips.join().match(PLACE)?.join() ?? '';
  if (!places) return chips;
  const names = await readOwnNames(token, (kind) => places.includes(kind));
  const others = Object.entries(names).map(([kind, all]) => [
    `other ${kind}`,
    all.filter((name) => !reply.includes(name)),
  ]);
  return chips.flatMap((chip) => withNames(chip, { ...names, ...Object.fromEntries(others) }) ?? []);
}
