import { fieldText } from '@/core/json/jsonRecord';
import { tripSlice } from '@/fleet/trips/list/tripSlice';
import {
  isPendingNotPostedTodayTrackingRow,
  isPostedTodayTrackingRow,
  trackingRowInDateRange,
} from '@/records/tracking/trackingDays';
import {
  isOpenRouteRowForTrackingReport,
  readTrackingRouteTypeRaw,
  resolveOpenTrackingRowRouteId,
} from '@/records/tracking/trackingFacts';
import {
  trackingCustomerSearchText,
  trackingDriverSearchText,
  trackingTripSearchText,
  trackingTruckSearchText,
} from '@/records/tracking/trackingSearch';
import { trackingIdleDays } from '@/records/tracking/trackingSummary';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { createTextSearch } from '@/resource-list/engine/searchStage';

import {
  isLiveTrackingListEndpoint,
  isOpenRoutesEndpoint,
  isTrackingReportsListEndpoint,
  readTrackingReportFilter,
} from './trackingLists';
import { type TrackingListState, type TrackingSearchMode, trackingSlice } from './trackingSlice';

/** A truck counts as idle if it hasn't moved for this many days. */
export const MIN_IDLE_DAYS = 3;

type RowTest = (row: Row) => boolean;

const SCOPES: Readonly<Record<string, RowTest>> = {
  open_routes: isOpenRouteRowForTrackingReport,
  posted_today: isPostedTodayTrackingRow,
  pending_today: isPendingNotPostedTodayTrackingRow,
};

const SEARCHES: Readonly<Record<Exclude<TrackingSearchMode, 'all'>, (text: string) => RowTest>> = {
  customer: createTextSearch(trackingCustomerSearchText),
  truck: createTextSearch(trackingTruckSearchText),
  driver: createTextSearch(trackingDriverSearchText),
  trip: createTextSearch(trackingTripSearchText),
};

interface TrackingInputs
  extends Pick<TrackingListState, 'trackingSearchMode' | 'trackingRouteTypeFilter' | 'trackingIdleOnly'> {
  readonly scope: string;
  readonly from: string;
  readonly to: string;
}

export const trackingRows: RowPipeline<TrackingInputs> = {
  getInputs(list) {
    const { trackingDateFrom = '', trackingDateTo = '' } = list.getSetup().props;
    const { trackingSearchMode, trackingRouteTypeFilter, trackingIdleOnly } = list.read(trackingSlice);
    return {
      scope: scopeOf(list),
      from: trackingDateFrom,
      to: trackingDateTo,
      trackingSearchMode,
      trackingRouteTypeFilter,
      trackingIdleOnly,
    };
  },
  narrow(rows, { scope, from, to, trackingIdleOnly }) {
    const tests = [
      SCOPES[scope],
      (from.trim() || to.trim()) && ((row: Row) => trackingRowInDateRange(row, from, to)),
      trackingIdleOnly && ((row: Row) => trackingIdleDays(row) >= MIN_IDLE_DAYS),
    ].filter((test) => typeof test === 'function');
    return tests.length > 0 ? rows.filter((row) => tests.every((test) => test(row))) : rows;
  },
  search: (rows, text, { trackingSearchMode }) =>
    trackingSearchMode === 'all' ? undefined : rows.filter(SEARCHES[trackingSearchMode](text)),
  focus: (focusId) => (row) => resolveOpenTrackingRowRouteId(row) === focusId || fieldText(row.id) === focusId,
  present(rows, { trackingRouteTypeFilter }) {
    if (trackingRouteTypeFilter === 'all') return rows;
    return rows.filter((row) => readTrackingRouteTypeRaw(row).toLowerCase().includes(trackingRouteTypeFilter));
  },
};

/** The address of the list with all routes, if the user wants to see more than the open ones. */
export function getAllRoutesPath(list: OpenList): string | undefined {
  const { props } = list.getSetup();
  const { statusFilter } = list.read(tripSlice);
  const isWanted =
    (isLiveTrackingListEndpoint(props.endpoint) && statusFilter === 'closed') ||
    (isOpenRoutesEndpoint(props.endpoint) && !['open', 'active'].includes(statusFilter));
  return (isWanted && props.trackingClosedListEndpoint?.trim()) || undefined;
}

function scopeOf(list: OpenList): string {
  const { props, flags } = list.getSetup();
  const isNarrowed = isLiveTrackingListEndpoint(props.endpoint) || isTrackingReportsListEndpoint(flags);
  if (!isNarrowed || getAllRoutesPath(list)) return '';
  return props.trackingDataScope ?? readTrackingReportFilter(props.endpoint) ?? '';
}
