import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { findRecordAmountReaders } from '@/resource-list/labels/recordAmountReaders';
import { endpointAwareMeta } from '@/resource-list/labels/rowMeta';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';
import { endpointAwareSecondary } from '@/resource-list/labels/rowSubtitle';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

import { buildCardTexts } from './buildCardTexts';

const labelsIn = memoizeByObject((props: ResourceListScreenProps) => {
  const { endpoint, primaryKey = 'name', secondaryKey = '', financialExportLedgerResolver } = props;
  return memoizeByObject((row: Row) => {
    const status = endpointAwareStatus(row, endpoint);
    return {
      primary: endpointAwarePrimary(row, endpoint, primaryKey),
      secondary: endpointAwareSecondary(row, endpoint, secondaryKey),
      meta: endpointAwareMeta(row, endpoint, financialExportLedgerResolver),
      rawStatus: status,
      status,
    };
  });
});

const PLAIN = {
  subtitleAfterPrimary: '',
  subtitleTone: null,
  amountAfterPrimary: '',
  amountNote: '',
  alwaysShowMeta: false,
  titleAction: null,
  lines: [],
  detailsLabel: 'Details',
  actions: [],
  isSelected: false,
  moreActions: [],
  moreAccessibilityLabel: 'More actions',
} satisfies Partial<CardHeader>;

/** A row's default texts, replaced by what its kinds define. If several define the same text, the first wins. */
export function readCardHeader(list: OpenList, row: Row): CardHeader {
  const own = list.kinds().map(({ card }) => card?.header?.(row, list));
  const header: CardHeader = Object.assign({ ...PLAIN, ...labelsIn(list.getSetup().props)(row) }, ...own.reverse());
  return { ...header, ...buildCardTexts(row, header, findRecordAmountReaders(list)) };
}
