import { isTruckOwnerUserRecord } from '@/core/roles/roles';
import { normalizeTruckOwnerPickerRow, parseTruckOwnersListRows } from '@/records/owners/ownerDirectory';

import { fetchAssistantListCached, loadList, type Rows } from './listCache';

export function loadBanks(token: string): Promise<Rows> {
  return fetchAssistantListCached(token, 'bank-accounts', loadList(token, '/bank-accounts'));
}

export function loadCustomers(token: string): Promise<Rows> {
  return fetchAssistantListCached(token, 'customers', loadList(token, '/customers'));
}

export function loadRegistrationNames(token: string): Promise<Rows> {
  return fetchAssistantListCached(token, 'registration-names', loadList(token, '/registration-names'));
}

/** Everyone who can own a truck, including people who have none. */
export async function loadPossibleOwners(token: string): Promise<Rows> {
  const rows = await fetchAssistantListCached(token, 'possible-owners', loadList(token, '/trucks/owners/all'));
  return parseTruckOwnersListRows(rows).map(normalizeTruckOwnerPickerRow);
}

export interface KnownOwners {
  readonly owners: Rows;
  /**
   * True if the list contains all truck owners. If it couldn't be loaded, the owners come from the user list, which may
   * lack some.
   */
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
