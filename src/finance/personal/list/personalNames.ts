import { oncePer } from '@/core/json/oncePer';
import {
  buildPersonalFinanceRefLookups,
  enrichPersonalFinanceItemWithRefs,
  type PersonalFinanceRefLookups,
} from '@/records/expenses/personalRefs';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { referenceSlice } from '@/resource-list/engine/referenceLists';

const lookupsOf = oncePer(
  ({ truckOwners, suppliers, bankAccounts }: ReturnType<typeof referenceSlice.first>): PersonalFinanceRefLookups =>
    buildPersonalFinanceRefLookups(truckOwners.rows, suppliers.rows, bankAccounts.rows),
);

/** The people, suppliers and accounts that personal records name by id alone. */
export function personalNames(list: OpenList): PersonalFinanceRefLookups {
  return lookupsOf(list.read(referenceSlice));
}

/** Gives a record its names; the same copy each time, so that nothing is drawn or read again for it. */
export const namedBy = oncePer((names: PersonalFinanceRefLookups) =>
  oncePer((record: Row) => enrichPersonalFinanceItemWithRefs(record, names)),
);
