import { readPersonalFinanceOwnerId, rowMatchesPersonalOwnerFilter } from '@/records/expenses/personal/personalOwner';
import { findRecordById, type PersonalFinanceRefLookups } from '@/records/expenses/personal/personalRefs';
import { personName } from '@/records/expenses/personal/personName';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { createDateRangeTest } from '@/resource-list/engine/dateFilter';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

import { isPersonalListExact } from './personalLists';
import { createPersonalNameCompleter, getPersonalNameLookups } from './personalNames';
import { personalSource } from './personalSource';

interface PersonalInputs {
  readonly names: PersonalFinanceRefLookups;
  /** The owner and dates to filter by on the device, because the rows on screen still belong to an earlier filter. */
  readonly ownerId: string;
  readonly from: string;
  readonly to: string;
}

export const personalRows: RowPipeline<PersonalInputs> = {
  getInputs(list) {
    const { appliedFilters } = list.read(loadStateSlice);
    const wanted = personalSource.filters?.(list) ?? {};
    const open = (name: string) => (appliedFilters[name] === wanted[name] ? '' : (wanted[name] ?? ''));
    // Reports about personal records arrive complete. Their dates are filtered as in any other list of money.
    const isPaged = isPersonalListExact(list.getSetup().flags);
    return {
      names: getPersonalNameLookups(list),
      ownerId: open('ownerId'),
      from: isPaged ? open('from') : '',
      to: isPaged ? open('to') : '',
    };
  },
  filter(rows, { names, ownerId, from, to }) {
    const isInRange = createDateRangeTest(from, to);
    if (!ownerId && !isInRange) return rows;
    const owner = findRecordById(names.usersById, ownerId);
    const isOwners = (row: Row) => {
      const known = findRecordById(names.usersById, readPersonalFinanceOwnerId(row));
      // Owners can share a name, so names are compared only if the record's owner isn't known by id.
      return owner && known ? known === owner : rowMatchesPersonalOwnerFilter(row, ownerId, personName(owner), names);
    };
    return rows.filter((row) => (!ownerId || isOwners(row)) && (isInRange?.(row) ?? true));
  },
  present: (rows, { names }) => rows.map(createPersonalNameCompleter(names)),
};
