import { fieldText } from '@/core/json/jsonRecord';
import { isTruckOwnerUserRecord } from '@/core/roles/roles';
import { fetchPersonalFinanceListPaged } from '@/core/server-calls/pagedLists';
import { normalizeTruckOwnerPickerRow, parseTruckOwnersListRows } from '@/records/owners/ownerDirectory';

import { fetchAssistantListCached, loadList, type Rows } from './listCache';

/** The company's bank accounts. */
export function loadBanks(token: string): Promise<Rows> {
  return fetchAssistantListCached(token, 'bank-accounts', loadList(token, '/bank-accounts'));
}

export function loadCustomers(token: string): Promise<Rows> {
  return fetchAssistantListCached(token, 'customers', loadList(token, '/customers'));
}

export function loadRegistrationNames(token: string): Promise<Rows> {
  return fetchAssistantListCached(token, 'registration-names', loadList(token, '/registration-names'));
}

/** Everybody who may own a truck, also without one. */
export async function loadPossibleOwners(token: string): Promise<Rows> {
  const rows = await fetchAssistantListCached(token, 'possible-owners', loadList(token, '/trucks/owners/all'));
  return parseTruckOwnersListRows(rows).map(normalizeTruckOwnerPickerRow);
}

const DAY_MS = 24 * 60 * 60_000;

/** What owners' money is booked for again and again: "Family support", "Farm harvest". */
export function loadOwnersPurposes(token: string): Promise<Rows> {
  const load = async () => {
    const lists = await Promise.all(
      (['expenses', 'revenues'] as const).map((kind) => fetchPersonalFinanceListPaged(token, { kind, maxPages: 1 })),
    );
    const said = lists.flatMap(({ rows }) =>
      rows.map((row) => fieldText(row.expense_name) || fieldText(row.description)),
    );
    return [...new Set(said)]
      .filter((purpose) => said.indexOf(purpose) !== said.lastIndexOf(purpose))
      .map((purpose) => ({ purpose }));
  };
  return fetchAssistantListCached(token, 'owners-purposes', load, DAY_MS);
}

export interface KnownOwners {
  readonly owners: Rows;
  /** From the list of truck owners itself: who isn't there is none. */
  readonly isComplete: boolean;
}

export async function loadOwners(token: string): Promise<KnownOwners> {
  try {
    const rows = await fetchAssistantListCached(token, 'truck-owners', loadList(token, '/reports/truck-owners'));
    return { owners: parseTruckOwnersListRows(rows).map(normalizeTruckOwnerPickerRow), isComplete: true };
  } catch {
    const users = await loadList(token, '/users')();
    return { owners: users.filter(isTruckOwnerUserRecord), isComplete: false };
  }
}
