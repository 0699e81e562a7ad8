import { formatWhole } from '@/core/money/moneyText';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { openPersonalForm, personalPosting, personalRecordId } from '../forms/personalForms';
import { restorePersonalSubmission } from '../submission/restorePersonalDraft';
import { PersonalCreateForm } from './PersonalCreateForm';
import { PersonalOwnerFilter } from './PersonalOwnerFilter';
import { PersonalSummary } from './PersonalSummary';
import { personalCard } from './personalCard';
import { personalExports } from './personalExports';
import { personalRows } from './personalRows';
import { personalSource } from './personalSource';
import { personalVoucherSlice } from './personalVouchers';

const PersonalDetails = lazyPart(async () => (await import('../forms/PersonalDetails')).PersonalDetails);
const PersonalVoucherPicture = lazyPart(async () => (await import('./PersonalVoucherPicture')).PersonalVoucherPicture);

function PictureWhenAsked() {
  return useListState((list) => list.read(personalVoucherSlice).picture !== null) && <PersonalVoucherPicture />;
}

/** What truck owners spend and earn beside the company's books. */
export const personalKind: RecordKind = {
  id: 'personal',
  fits: (flags) => flags.isPersonalList,
  references: ['truckOwners', 'suppliers', 'bankAccounts'],
  source: (flags) => (flags.isPersonalListExact ? personalSource : undefined),
  rows: personalRows,
  searchPlaceholder: 'Search personal expenses (description, reference, supplier, truck plate)…',
  rowId: personalRecordId,
  start: restorePersonalSubmission,
  header: { pickers: PersonalOwnerFilter, createForm: PersonalCreateForm },
  summary: PersonalSummary,
  loadMoreLabel(list) {
    const { loadedCount, paging } = list.read(loadSlice);
    return `Load more matching expenses (${formatWhole(loadedCount)} of ${formatWhole(paging?.matched ?? loadedCount)})`;
  },
  card: { ...personalCard, details: PersonalDetails },
  exports: personalExports,
  create: openPersonalForm,
  posting: personalPosting,
  overlays: PictureWhenAsked,
};

/** Personal records that are neither: the server keeps no owner and no source for them. */
export const otherPersonalKind: RecordKind = {
  id: 'otherPersonal',
  fits: (flags) => flags.isPersonalEndpoint && !flags.isPersonalList,
  rowId: personalRecordId,
  card: { details: PersonalDetails },
};
