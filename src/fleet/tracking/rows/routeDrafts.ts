import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import type { TrackingMilestone } from '../records/trackingStages';

/** The date and time that the user has typed. If one is missing, the form shows the saved one. */
export interface DateTimeDraft {
  readonly date?: string;
  readonly time?: string;
}

/** What the user has typed or opened for one route. It stays after saving. */
export interface RouteDraft {
  readonly isPositionOpen?: boolean;
  readonly areBordersOpen?: boolean;
  readonly isTimelineOpen?: boolean;
  readonly position?: string;
  readonly positionDate?: string;
  readonly stage?: string;
  readonly border?: string;
  readonly milestones?: Readonly<Partial<Record<TrackingMilestone, DateTimeDraft>>>;
  /** The border that the user is adding. */
  readonly crossing?: DateTimeDraft & { readonly name?: string };
  /** When the truck left each border, by the id of the border. */
  readonly departures?: Readonly<Record<string, DateTimeDraft>>;
  /** Why the last change of the "Auto-update" switch failed. */
  readonly autoUpdateError?: string;
}

interface RouteDrafts {
  readonly drafts: Readonly<Record<string, RouteDraft>>;
  /** The route that is being saved, and which of its changes. */
  readonly running: { readonly routeId: string; readonly action: string } | null;
}

export const routeDraftSlice: ListSlice<RouteDrafts> = {
  id: 'routeDrafts',
  createInitialState: () => ({ drafts: {}, running: null }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { drafts: {} }),
};

const ROUTE_ID = fieldList('id', 'route_id', 'trip_route_id', 'uuid');
const UNTOUCHED: RouteDraft = {};

/** The server's id of the route. Empty if the row can't be changed. */
export function trackingRouteId(row: JsonRecord): string {
  return firstFilledText(row, ROUTE_ID);
}

export function getRouteDraft(list: OpenList, routeId: string): RouteDraft {
  return list.read(routeDraftSlice).drafts[routeId] ?? UNTOUCHED;
}

export function changeRouteDraft(list: OpenList, routeId: string, change: RouteDraft): void {
  list.write(routeDraftSlice, ({ drafts }) => ({
    drafts: { ...drafts, [routeId]: { ...drafts[routeId], ...change } },
  }));
}

/** The change of this route that is being saved; empty if there is none. */
export function getRunningRouteAction(list: OpenList, routeId: string): string {
  const { running } = list.read(routeDraftSlice);
  return running?.routeId === routeId ? running.action : '';
}
