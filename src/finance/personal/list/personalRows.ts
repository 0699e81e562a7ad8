import { rowMatchesPersonalOwnerFilter } from '@/records/expenses/personalOwner';
import type { PersonalFinanceRefLookups } from '@/records/expenses/personalRefs';
import type { RowStages } from '@/resource-list/contract/recordKind';
import { rangeTest } from '@/resource-list/engine/dateFilter';
import { loadSlice } from '@/resource-list/engine/loadSlice';

import { namedBy, personalNames } from './personalNames';
import { personalSlice } from './personalSlice';
import { personalSource } from './personalSource';

interface PersonalInputs {
  readonly names: PersonalFinanceRefLookups;
  /** From here on, the filters that the server has not applied to the rows on screen. */
  readonly ownerId: string;
  readonly ownerLabel: string;
  readonly from: string;
  readonly to: string;
}

export const personalRows: RowStages<PersonalInputs> = {
  inputs(list) {
    const { answered } = list.read(loadSlice);
    const wanted = personalSource.filters?.(list) ?? {};
    const open = (name: string) => (answered[name] === wanted[name] ? '' : (wanted[name] ?? ''));
    // Reports about these records come whole, and their dates are filtered like those of any money list.
    const isPaged = list.opening().flags.isPersonalListExact;
    return {
      names: personalNames(list),
      ownerId: open('ownerId'),
      ownerLabel: list.read(personalSlice).personalOwnerFilterLabel,
      from: isPaged ? open('from') : '',
      to: isPaged ? open('to') : '',
    };
  },
  filter(rows, { names, ownerId, ownerLabel, from, to }) {
    const isInRange = rangeTest(from, to, '');
    if (!ownerId && !isInRange) return rows;
    return rows.filter(
      (row) =>
        (!ownerId || rowMatchesPersonalOwnerFilter(row, ownerId, ownerLabel, names)) && (isInRange?.(row) ?? true),
    );
  },
  present: (rows, { names }) => rows.map(namedBy(names)),
};
