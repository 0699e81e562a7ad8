import { formatWhole } from '@/core/money/moneyText';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { PersonalOwnerFilter } from './PersonalOwnerFilter';
import { PersonalSummary } from './PersonalSummary';
import { personalCard } from './personalCard';
import { personalRows } from './personalRows';
import { personalSource } from './personalSource';

/** What truck owners spend and earn beside the company's books. */
export const personalKind: RecordKind = {
  id: 'personal',
  fits: (flags) => flags.isPersonalList,
  references: ['truckOwners', 'suppliers', 'bankAccounts'],
  source: (flags) => (flags.isPersonalListExact ? personalSource : undefined),
  rows: personalRows,
  searchPlaceholder: 'Search personal expenses (description, reference, supplier, truck plate)…',
  header: { pickers: PersonalOwnerFilter },
  summary: PersonalSummary,
  loadMoreLabel(list) {
    const { loadedCount, paging } = list.read(loadSlice);
    return `Load more matching expenses (${formatWhole(loadedCount)} of ${formatWhole(paging?.matched ?? loadedCount)})`;
  },
  card: personalCard,
};
