import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { readTrackingRouteTypeRaw } from '../tracking/trackingFacts';
import { trackingSummaryRecord } from '../tracking/trackingSummary';

export type RouteType = 'going' | 'return' | 'service' | 'other';

const TYPES = ['going', 'return', 'service'] as const;

export function normalizedRouteType(text: string): RouteType {
  const words = text.toLowerCase();
  return TYPES.find((type) => words.includes(type)) ?? 'other';
}

/** The lowest comes first: expenses rather belong to a route there or back than to a service. */
export function routeTypePickScore(route: JsonRecord): number {
  const type = normalizedRouteType(fieldText(route.route_type));
  if (type === 'other') return 1;
  return type === 'service' ? 2 : 0;
}

/** "GOING", "RETURN", "SERVICE", or empty. If the route's own type is none of these, the type in its summary counts. */
export function readOpenRouteGoReturnLabel(route: JsonRecord): string {
  const texts = [readTrackingRouteTypeRaw(route), fieldText(trackingSummaryRecord(route)?.route_type)];
  const type = texts.map(normalizedRouteType).find((found) => found !== 'other');
  return type?.toUpperCase() ?? '';
}
