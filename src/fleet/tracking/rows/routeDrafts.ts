import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import type { TrackingMilestone } from '../records/trackingStages';

/** A day and a clock as they are typed; what is missing follows the record. */
export interface WhenDraft {
  readonly date?: string;
  readonly time?: string;
}

/** What somebody has typed or opened on one route. It stays after a save. */
export interface RouteDraft {
  readonly isPositionOpen?: boolean;
  readonly areBordersOpen?: boolean;
  readonly isTimelineOpen?: boolean;
  readonly position?: string;
  readonly positionDate?: string;
  readonly stage?: string;
  readonly border?: string;
  readonly milestones?: Readonly<Partial<Record<TrackingMilestone, WhenDraft>>>;
  /** The border that is being added. */
  readonly crossing?: WhenDraft & { readonly name?: string };
  /** By the id of the border that the truck has left. */
  readonly departures?: Readonly<Record<string, WhenDraft>>;
  /** Why the last press on the switch changed nothing. */
  readonly autoUpdateError?: string;
}

interface RouteDrafts {
  readonly drafts: Readonly<Record<string, RouteDraft>>;
  /** The route that is being written, and what of it. */
  readonly running: { readonly routeId: string; readonly action: string } | null;
}

export const routeDraftSlice: ListSlice<RouteDrafts> = {
  id: 'routeDrafts',
  first: () => ({ drafts: {}, running: null }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { drafts: {} }),
};

const ROUTE_ID = fieldList('id', 'route_id', 'trip_route_id', 'uuid');
const UNTOUCHED: RouteDraft = {};

/** By which the server knows the route; empty for a row that can't be written. */
export function trackingRouteId(row: JsonRecord): string {
  return firstFilledText(row, ROUTE_ID);
}

export function routeDraft(list: OpenList, routeId: string): RouteDraft {
  return list.read(routeDraftSlice).drafts[routeId] ?? UNTOUCHED;
}

export function changeRouteDraft(list: OpenList, routeId: string, change: RouteDraft): void {
  list.write(routeDraftSlice, ({ drafts }) => ({
    drafts: { ...drafts, [routeId]: { ...drafts[routeId], ...change } },
  }));
}

/** What is being written of this route just now; empty for nothing. */
export function runningRouteAction(list: OpenList, routeId: string): string {
  const { running } = list.read(routeDraftSlice);
  return running?.routeId === routeId ? running.action : '';
}
