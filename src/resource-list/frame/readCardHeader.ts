import type { CardAction, CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { endpointAwareMeta } from '@/resource-list/labels/rowMeta';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';
import { endpointAwareSecondary } from '@/resource-list/labels/rowSubtitle';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

/** What a row says of itself, and what its kinds say otherwise; the first of them has the last word. */
export function readCardHeader(list: OpenList, row: Row): CardHeader {
  const { endpoint, primaryKey = 'name', secondaryKey = '', financialExportLedgerResolver } = list.opening().props;
  const rawStatus = endpointAwareStatus(row, endpoint);
  const own = list.kinds('header').map(({ card }) => card?.header?.(row, list));
  const header: CardHeader = Object.assign(
    {
      primary: endpointAwarePrimary(row, endpoint, primaryKey),
      subtitleAfterPrimary: '',
      amountAfterPrimary: '',
      secondary: endpointAwareSecondary(row, endpoint, secondaryKey),
      meta: endpointAwareMeta(row, endpoint, financialExportLedgerResolver),
      alwaysShowMeta: false,
      rawStatus,
      status: rawStatus,
      titleAction: null,
      lines: [],
      detailsLabel: 'Details',
      actions: [],
      moreActions: [],
    },
    ...own.reverse(),
  );
  const works = ({ name }: CardAction) => list.handlers[name] !== undefined;
  return {
    ...header,
    // A card says nothing twice.
    secondary: header.secondary === header.rawStatus ? '' : header.secondary,
    meta: header.meta === header.secondary ? '' : header.meta,
    titleAction: header.titleAction && works(header.titleAction) ? header.titleAction : null,
    actions: header.actions.filter(works),
    moreActions: header.moreActions.filter(works),
  };
}
