import { type Account, accountWithRole } from './accounts';
import type { Supplier } from './suppliers';
import type { Truck } from './trucks';

/** The suppliers, trucks and trailers that a user can see, independent of their roles. */
export interface UserScope {
  supplierIds: readonly string[];
  supplierListScope: 'assigned' | 'all';
  truckIds: readonly string[];
  trailerIds: readonly string[];
}

/** Keyed by user id. Users without an entry see everything. */
export type UserScopes = Map<string, UserScope>;

export const UNRESTRICTED: UserScope = { supplierIds: [], supplierListScope: 'all', truckIds: [], trailerIds: [] };

export function seedUserScopes(
  accounts: readonly Account[],
  suppliers: readonly Supplier[],
  trucks: readonly Truck[],
): UserScopes {
  const workshop = trucks.slice(0, 3);
  return new Map([
    [
      accountWithRole(accounts, 'Supplier Expense Entry').id,
      { ...UNRESTRICTED, supplierIds: suppliers.slice(0, 3).map(({ id }) => id), supplierListScope: 'assigned' },
    ],
    [
      accountWithRole(accounts, 'Maintenance Officer').id,
      {
        ...UNRESTRICTED,
        truckIds: workshop.map(({ id }) => id),
        trailerIds: workshop.flatMap(({ trailer_id }) => trailer_id ?? []),
      },
    ],
  ]);
}
