import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readPersonalFinanceOwnerDisplayName } from '@/records/expenses/personalOwner';
import type { RowStages } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { rangeTest } from '@/resource-list/engine/dateFilter';
import { loadSlice } from '@/resource-list/engine/loadSlice';

import { personalSlice } from './personalSlice';
import { personalSource } from './personalSource';

const OWNER_ID = fieldList('owner_id', 'person_id', 'user_id', 'owner.id', 'person.id');

/** The filters that the server has not applied to the rows on screen. */
interface PersonalInputs {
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
      ownerId: open('ownerId').toLowerCase(),
      ownerLabel: ownerKey(list.read(personalSlice).personalOwnerFilterLabel),
      from: isPaged ? open('from') : '',
      to: isPaged ? open('to') : '',
    };
  },
  filter(rows, { ownerId, ownerLabel, from, to }) {
    const isInRange = rangeTest(from, to, '');
    if (!ownerId && !isInRange) return rows;
    return rows.filter((row) => (!ownerId || belongsTo(row, ownerId, ownerLabel)) && (isInRange?.(row) ?? true));
  },
};

function belongsTo(row: Row, ownerId: string, ownerLabel: string): boolean {
  if (firstFilledText(row, OWNER_ID).toLowerCase() === ownerId) return true;
  return ownerLabel !== '' && ownerKey(readPersonalFinanceOwnerDisplayName(row)).includes(ownerLabel);
}

function ownerKey(name: string): string {
  return name.trim().toLowerCase().replace(/\s+/g, ' ');
}
