import { memoizeByObject } from '@/core/json/memoizeByObject';
import {
  buildPersonalFinanceRefLookups,
  enrichPersonalFinanceItemWithRefs,
  type PersonalFinanceRefLookups,
} from '@/records/expenses/personal/personalRefs';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import type { ReferenceName } from '@/resource-list/engine/referenceSources';

const lookupsOf = memoizeByObject((owners: readonly Row[]) =>
  memoizeByObject((suppliers: readonly Row[]) =>
    memoizeByObject((accounts: readonly Row[]) => buildPersonalFinanceRefLookups(owners, suppliers, accounts)),
  ),
);

/** The names of owners, suppliers and accounts, because personal records may contain only their ids. */
export function getPersonalNameLookups(list: OpenList): PersonalFinanceRefLookups {
  const rowsOf = (name: ReferenceName) => readReferenceList(list, name).rows;
  return lookupsOf(rowsOf('truckOwners'))(rowsOf('suppliers'))(rowsOf('bankAccounts'));
}

/**
 * Adds the names of owner, supplier and account to a record. Returns the same copy each time, so that its row isn't
 * redrawn.
 */
export const createPersonalNameCompleter = memoizeByObject((names: PersonalFinanceRefLookups) =>
  memoizeByObject((record: Row) => enrichPersonalFinanceItemWithRefs(record, names)),
);
