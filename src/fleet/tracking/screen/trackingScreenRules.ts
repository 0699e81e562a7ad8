import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { compareTexts } from '@/core/text/compareTexts';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readTrackingCustomerName } from '@/records/tracking/trackingFacts';
import type { TypeaheadOption } from '@/ui/typeahead/types';

export type TrackingScreenMode = 'open' | 'report' | 'live_map' | 'daily_km';
export type TrackingReportFilter = 'status_open' | 'open_routes' | 'posted_today' | 'pending_today' | 'all';

/** With this search text, other modules open the full report on open routes. */
export const OPEN_ROUTES_QUERY = '__routes_status_open__';

export const TRACKING_SCREEN_MODES: readonly { readonly value: TrackingScreenMode; readonly label: string }[] = [
  { value: 'open', label: 'Open (live)' },
  { value: 'report', label: 'Full report' },
  { value: 'live_map', label: 'Live map' },
  { value: 'daily_km', label: 'Daily km' },
];
export const TRACKING_REPORT_FILTERS: readonly { readonly value: TrackingReportFilter; readonly label: string }[] = [
  { value: 'status_open', label: 'Status open' },
  { value: 'open_routes', label: 'Open, not started, not complete' },
  { value: 'posted_today', label: 'Posted today' },
  { value: 'pending_today', label: 'Not posted today' },
  { value: 'all', label: 'All tracked' },
];

export function buildTrackingReportPath(filter: TrackingReportFilter, customerId: string): string {
  return `/reports/tracking?${buildListQuery({ filter, customer: customerId })}`;
}

const CUSTOMER_ID = fieldList('customer_id', 'customer.id', 'route.customer_id', 'trip.customer_id');
const CUSTOMER_NAME = fieldList('customer_name', 'name');

export function customerFromOpenRouteRow(row: JsonRecord): ListChoice | null {
  const label = readTrackingCustomerName(row);
  return ['', '-', '—'].includes(label) ? null : { id: firstFilledText(row, CUSTOMER_ID), label };
}

/** The customers of these routes without duplicates, sorted by name. */
export const getRouteCustomers = memoizeByObject((routes: readonly JsonRecord[]): readonly ListChoice[] => {
  const customers = new Map<string, ListChoice>();
  for (const customer of routes.map(customerFromOpenRouteRow)) {
    if (customer && !customers.has(customer.id)) customers.set(customer.id, customer);
  }
  return [...customers.values()].sort((a, b) => compareTexts(a.label, b.label));
});

/** All customers, with a note if they have an open route. While they load, only those with an open route. */
export function customerOptions(
  customers: readonly JsonRecord[],
  onOpenRoutes: readonly ListChoice[],
): readonly (TypeaheadOption & ListChoice)[] {
  const keyOf = ({ label }: ListChoice) => label.trim().toLowerCase();
  const open = new Set(onOpenRoutes.map(keyOf));
  const known = customers
    .map((customer) => {
      const id = fieldText(customer.id);
      return { id, label: firstFilledText(customer, CUSTOMER_NAME) || id };
    })
    .filter(({ id }) => id !== '');
  if (known.length === 0) return onOpenRoutes.filter(({ id }) => id !== '');
  return known
    .map((customer) => ({ ...customer, subtitle: open.has(keyOf(customer)) ? 'Open route' : '' }))
    .sort((a, b) => compareTexts(a.label, b.label));
}

/** Adds the addresses that the user has typed or pasted, without duplicates. */
export function addEmailAddresses(addresses: readonly string[], typed: string): readonly string[] {
  const all = [...addresses];
  for (const address of typed.split(/[\s,;]+/).filter(Boolean)) {
    if (!all.some((known) => isSameEmailAddress(known, address))) all.push(address);
  }
  return all;
}

export function isSameEmailAddress(a: string, b: string): boolean {
  return a.trim().toLowerCase() === b.trim().toLowerCase();
}

/** Tells the user how many live positions were posted, and why others weren't. */
export function formatPositionPostingReport(reply: JsonRecord): string {
  const count = (name: string) => Number(reply[name] ?? 0);
  const lines = Array.isArray(reply.postedLines) ? reply.postedLines.map(fieldText).slice(0, 8) : [];
  const problems: readonly unknown[] = Array.isArray(reply.problems) ? reply.problems : [];
  const blocks = [
    [
      `Posted successfully: ${count('posted')}`,
      `Skipped - no Live GPS: ${count('noLive')}`,
      `Skipped - stale/offline: ${count('stale')}`,
      `Skipped - already posted: ${count('duplicate')}`,
      `Failed: ${count('failed')}`,
    ],
    lines,
    problems.flatMap(problemLine).slice(0, 12),
  ];
  return blocks
    .filter((block) => block.length > 0)
    .map((block) => block.join('\n'))
    .join('\n\n');
}

function problemLine(problem: unknown): readonly string[] {
  const { plate, outcome, reason }: JsonRecord = typeof problem === 'object' ? { ...problem } : {};
  const kind = fieldText(outcome);
  return kind && kind !== 'eligible' ? [`${fieldText(plate) || 'Truck'} — ${kind} — ${fieldText(reason)}`] : [];
}
