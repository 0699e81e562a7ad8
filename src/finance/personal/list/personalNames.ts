import { oncePer } from '@/core/json/oncePer';
import {
  buildPersonalFinanceRefLookups,
  enrichPersonalFinanceItemWithRefs,
  type PersonalFinanceRefLookups,
} from '@/records/expenses/personal/personalRefs';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { referenceList } from '@/resource-list/engine/referenceLists';
import type { ReferenceName } from '@/resource-list/engine/referenceSources';

const lookupsOf = oncePer((owners: readonly Row[]) =>
  oncePer((suppliers: readonly Row[]) =>
    oncePer((accounts: readonly Row[]) => buildPersonalFinanceRefLookups(owners, suppliers, accounts)),
  ),
);

/** The people, suppliers and accounts that personal records name by id alone. */
export function personalNames(list: OpenList): PersonalFinanceRefLookups {
  const rowsOf = (name: ReferenceName) => referenceList(list, name).rows;
  return lookupsOf(rowsOf('truckOwners'))(rowsOf('suppliers'))(rowsOf('bankAccounts'));
}

/** Gives a record its names; the same copy each time, so that nothing is drawn or read again for it. */
export const namedBy = oncePer((names: PersonalFinanceRefLookups) =>
  oncePer((record: Row) => enrichPersonalFinanceItemWithRefs(record, names)),
);
