import { compareTexts } from '@/core/text/compareTexts';
import { normalizedRouteType, type RouteType } from '@/records/routes/routeTypes';
import { readTrackingCustomerName, readTrackingRouteTypeRaw } from '@/records/tracking/trackingFacts';
import type { Row } from '@/resource-list/contract/row';

export function countRowsByRouteType(rows: readonly Row[]): Readonly<Record<RouteType | 'all', number>> {
  const counts = { all: rows.length, going: 0, return: 0, service: 0, other: 0 };
  for (const row of rows) counts[normalizedRouteType(readTrackingRouteTypeRaw(row))] += 1;
  return counts;
}

export interface CustomerCount {
  readonly name: string;
  readonly count: number;
}

/** The customers in these rows. Those with the most rows come first. */
export function countRowsByCustomer(rows: readonly Row[]): readonly CustomerCount[] {
  const counts = new Map<string, number>();
  for (const row of rows) {
    const name = readTrackingCustomerName(row);
    if (name && name !== '-' && name !== '—') counts.set(name, (counts.get(name) ?? 0) + 1);
  }
  return [...counts]
    .map(([name, count]) => ({ name, count }))
    .sort((a, b) => b.count - a.count || compareTexts(a.name, b.name));
}
