import { formatWhole } from '@/core/money/moneyText';
import type { DateFilterRules, RecordKind } from '@/resource-list/contract/recordKind';
import { dateRangeHelpText } from '@/resource-list/engine/dateFilter';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import {
  openPersonalForm,
  personalPostingForm,
  personalRecordId,
  watchSlipsForPersonalForm,
} from '../forms/personalForms';
import { restorePersonalSubmission } from '../submission/restorePersonalDraft';
import { PersonalCreateForm } from './PersonalCreateForm';
import { PersonalOwnerFilter } from './PersonalOwnerFilter';
import { PersonalSummary, selectedOwnerName } from './PersonalSummary';
import { personalCard } from './personalCard';
import { personalExports } from './personalExports';
import { isPersonalListExact, personalRecordPlural } from './personalLists';
import { personalRows } from './personalRows';
import { personalSource } from './personalSource';
import { personalVoucherSlice } from './personalVouchers';

const PersonalDetails = createLazyComponent(async () => (await import('../forms/PersonalDetails')).PersonalDetails);
const PersonalVoucherPicture = createLazyComponent(
  async () => (await import('@/reports/personal/PersonalVoucherPicture')).PersonalVoucherPicture,
);

function PictureWhenAsked() {
  const { picture } = useListState((list) => list.read(personalVoucherSlice));
  return picture && <PersonalVoucherPicture picture={picture} />;
}

const reportDates: DateFilterRules = {
  help: dateRangeHelpText('expense or revenue date falls in the range (server-side; leave blank for all dates).'),
};
const pagedDates: DateFilterRules = { ...reportDates, hidesNoRows: true };

/** Private expenses and revenues of truck owners, outside the company's books. */
export const personalKind: RecordKind = {
  references: ['truckOwners', 'suppliers', 'bankAccounts'],
  source: (flags) => (isPersonalListExact(flags) ? personalSource : undefined),
  dates: (flags) => (isPersonalListExact(flags) ? pagedDates : reportDates),
  rows: personalRows,
  searchPlaceholder: 'Search description, reference, supplier or truck plate…',
  rowId: personalRecordId,
  start(list) {
    const stops = [watchSlipsForPersonalForm(list), restorePersonalSubmission(list)];
    return () => {
      for (const stop of stops) stop();
    };
  },
  header: { pickers: PersonalOwnerFilter, createForm: PersonalCreateForm },
  activeFilters: selectedOwnerName,
  summary: PersonalSummary,
  loadMoreLabel(list) {
    const { loadedCount, paging } = list.read(loadStateSlice);
    return `Load more matching ${personalRecordPlural(list.getSetup().flags)} (${formatWhole(loadedCount)} of ${formatWhole(paging?.matched ?? loadedCount)})`;
  },
  card: { ...personalCard, details: PersonalDetails },
  exports: personalExports,
  create: openPersonalForm,
  posting: personalPostingForm,
  overlays: PictureWhenAsked,
};

/** Personal records that are neither expenses nor revenues. The server stores no owner and no payer for them. */
export const otherPersonalKind: RecordKind = {
  rowId: personalRecordId,
  card: { details: PersonalDetails },
};
