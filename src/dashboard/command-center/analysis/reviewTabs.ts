import {
  buildGpsTarget,
  buildTripTarget,
  type OpenTargetHandler,
  operationsOpenTarget,
} from '@/navigation/opening/openTargets';
import type {
  CommandCenterReviews,
  ReviewIssueRow,
  ReviewMapPoint,
  ReviewSearchRow,
} from '@/records/command-center/payload';
import { joinWithDots } from '../cardTexts';

type NoteName = Extract<keyof CommandCenterReviews, `${string}Note`>;
type IssueListName = {
  [Name in keyof CommandCenterReviews]-?: readonly ReviewIssueRow[] extends CommandCenterReviews[Name] ? Name : never;
}[keyof CommandCenterReviews];

/** A tab with a note, a list, or both. */
interface ReviewTab {
  readonly label: string;
  readonly note?: NoteName;
  readonly list?: IssueListName;
  readonly emptyText?: string;
  /** What else the tab shows. */
  readonly special?: 'briefing' | 'map' | 'utilization' | 'invoices' | 'handover' | 'search';
}

export const REVIEW_TABS: readonly ReviewTab[] = [
  { label: 'Briefing', special: 'briefing' },
  { label: 'Inbox', list: 'inbox', emptyText: 'No verified exception was returned.' },
  { label: 'Map', note: 'mapNote', special: 'map', emptyText: 'No fleet positions were returned.' },
  { label: 'Journey', note: 'journeyNote' },
  { label: 'Deviation', note: 'deviationNote' },
  { label: 'Idle', note: 'idleNote', list: 'idle', emptyText: 'No open long stop was returned.' },
  {
    label: 'GPS quality',
    list: 'gpsQuality',
    emptyText: 'No GPS quality issue was found in the returned points.',
  },
  {
    label: 'Coverage',
    list: 'gpsCoverage',
    emptyText: 'No truck is missing a location or marked stale in this response.',
  },
  { label: 'Borders', list: 'borderQueue', emptyText: 'No truck is near a configured border.' },
  { label: 'Completion', list: 'tripCompletion', emptyText: 'No completed-trip inconsistency was returned.' },
  { label: 'POD', note: 'podNote', list: 'pod', emptyText: 'No delivery follow-up row was returned.' },
  { label: 'Customers', list: 'customers', emptyText: 'Customer cargo is empty or not included for this role.' },
  {
    label: 'Delivery',
    list: 'customerDelivery',
    emptyText: 'Customer delivery statistics are empty or not included for this role.',
  },
  { label: 'Utilization', special: 'utilization' },
  { label: 'Capacity', note: 'capacityNote', list: 'capacity', emptyText: 'No available truck was returned.' },
  {
    label: 'Trailers',
    list: 'trailers',
    emptyText: 'No trailer conflict was found. Trips without a trailer are listed when the trailer field is empty.',
  },
  {
    label: 'Drivers',
    note: 'driverNote',
    list: 'drivers',
    emptyText: 'No driver is assigned to more than one open trip.',
  },
  {
    label: 'Driver history',
    note: 'driverHistoryNote',
    list: 'driverHistory',
    emptyText: 'No open trip has a stored driver.',
  },
  { label: 'Maintenance', note: 'maintenanceNote' },
  { label: 'Fuel', note: 'fuelNote' },
  { label: 'Expenses', note: 'expensesNote' },
  { label: 'Invoices', note: 'invoicesNote', special: 'invoices' },
  { label: 'Receivables', note: 'receivablesNote' },
  { label: 'Data quality', list: 'dataQuality', emptyText: 'No missing trip field or document alert was returned.' },
  {
    label: 'Consistency',
    list: 'consistency',
    emptyText: 'No conflicting trip state was found in the returned trips.',
  },
  {
    label: 'Compliance',
    list: 'documents',
    emptyText: 'No expired, expiring, or unreadable document was returned. A valid document is not listed as an issue.',
  },
  {
    label: 'Turnaround',
    note: 'turnaroundNote',
    list: 'turnaround',
    emptyText: 'No stored completion and later trip start were both available.',
  },
  { label: 'Handover', special: 'handover' },
  { label: 'Search', special: 'search' },
];

export function openReviewIssue(row: ReviewIssueRow, open: OpenTargetHandler): void {
  if (row.tripId) open(buildTripTarget(row.plate, row.tripId));
  else if (row.documentId) open(documentOf(row));
  else open(buildGpsTarget(row.plate));
}

export function openReviewSearchResult(row: ReviewSearchRow, open: OpenTargetHandler): void {
  if (row.kind === 'invoice') open({ openModuleId: 'invoices', openSearchQuery: '' });
  else if (row.kind === 'document') open(documentOf(row));
  else open(row.tripId ? buildTripTarget(row.plate, row.tripId) : buildGpsTarget(row.plate));
}

function documentOf({ plate, documentId }: Pick<ReviewIssueRow, 'plate' | 'documentId'>) {
  return operationsOpenTarget({ kind: 'smartAlert', alertKind: 'document', plate, documentId });
}

export function searchReviewRows(rows: readonly ReviewSearchRow[] = [], search: string): readonly ReviewSearchRow[] {
  const wanted = search.trim().toLowerCase();
  return rows.filter(({ kind, label, plate }) => [kind, label, plate].join(' ').toLowerCase().includes(wanted));
}

export function formatFleetUtilization({ utilization = {} }: CommandCenterReviews): string {
  const { period, active, available, inactive, note } = utilization;
  return `Period: ${period || 'current snapshot'}. Active ${active ?? '—'}. Available ${available ?? '—'}. Inactive ${inactive ?? 'not stored'}. ${note ?? ''}`.trim();
}

/** Turns a map point into a list row, with or without coordinates. */
export function buildMapPointRow(point: ReviewMapPoint): ReviewIssueRow {
  return {
    plate: point.plate,
    tripId: point.tripId,
    title: point.plate,
    detail: joinWithDots([
      point.stale ? 'Stale' : point.movement,
      point.placeName || 'Location pending',
      point.gpsTimeLabel || 'GPS time was not stored',
      point.tripNumber,
      point.customerName,
    ]),
  };
}
