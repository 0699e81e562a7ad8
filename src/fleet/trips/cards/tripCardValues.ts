import type { Loaded } from '@/core/actions/loaded';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { formatTripDurationSuffix } from '@/records/trips/tripDuration';

import { lookupTripExpenses } from '../data/groupedFinanceRows';
import type { TruckFinances } from '../data/tripDetailRequests';
import { formatTripGoReturnCustomerLine, type NamesById } from '../finding/tripSummaries';
import { tripStatusLabel } from '../records/lifecycle';
import { readTripStableId } from '../records/recordIdentity';
import { rowTruckPlate, sumRowAmounts } from '../records/rowDisplay';
import type { CompactTripCardProps } from '../workspace/CompactTripCard';
import { type ScopedMoney, tripRouteLinkedTotal } from '../workspace/scopedMoney';
import { findUnbilledRoutes } from './findUnbilledRoutes';
import type { TripTrackingLines } from './trackingLines';

type Rows = readonly JsonRecord[];

export interface TripCardInput {
  readonly trip: JsonRecord;
  /** Sorted by direction: the way there comes before the way back. */
  readonly routes: Rows;
  readonly money: Loaded<TruckFinances>;
  readonly workspacePack: JsonRecord | null;
  readonly customerNames: NamesById;
  readonly tracking: TripTrackingLines;
  readonly isTest: boolean;
  readonly isMoneyLoading: boolean;
}

type TripCardTexts = Omit<CompactTripCardProps, 'formatMoney' | 'expanded' | 'onOpen'>;

const STATUS = fieldList('status', 'trip_status');
const START = fieldList('initial_location', 'origin');
const END = fieldList('final_location', 'destination');
const TEST_TRIP = 'Test record — review separately from operational trips';

export function buildTripCardTexts(sources: TripCardInput): TripCardTexts {
  const { trip, routes, customerNames, tracking } = sources;
  const [first] = routes;
  return {
    plate: rowTruckPlate(trip),
    tripNumber: fieldText(trip.trip_number),
    customer: formatTripGoReturnCustomerLine(routes, customerNames) || fieldText(trip.customer_name),
    corridor: first ? joinFilled([firstPresentText(first, START), firstPresentText(first, END)], ' → ') : '',
    stage: tripStatusLabel(firstPresentText(trip, STATUS)) + formatTripDurationSuffix(trip),
    gps: tracking.gps === '—' ? '' : `GPS: ${tracking.gps}`,
    warnings: tripWarnings(sources),
    expenses: tripExpenses(sources),
  };
}

function tripWarnings({ routes, money, isTest }: TripCardInput): readonly string[] {
  const missing = money.value ? findUnbilledRoutes(routes, money.value.invoices, { activeOnly: true }).length : 0;
  return [...(isTest ? [TEST_TRIP] : []), ...(missing > 0 ? [`Missing GO/RETURN invoices: ${missing}`] : [])];
}

/** Uses the server's total or adds up all expenses of the trip. It never shows the sum of only some of them. */
function tripExpenses({ trip, routes, money, workspacePack, isMoneyLoading }: TripCardInput): ScopedMoney {
  const finance = workspacePack?.finance;
  const hasFinance = isJsonRecord(finance);
  const expenses = money.value ? lookupTripExpenses(money.value.expenses, readTripStableId(trip), routes) : [];
  const total = tripRouteLinkedTotal({
    workspaceReady: hasFinance && finance.totalsReady !== false,
    recordedExpenses: hasFinance ? finance.recordedExpenses : undefined,
    loading: isMoneyLoading && !hasFinance,
    routeRows: routes,
    lookedUpCount: expenses.length,
    lookedUpAmount: sumRowAmounts(expenses),
  });
  return total.state === 'incomplete' && money.status === 'failed' ? { ...total, state: 'error' } : total;
}
