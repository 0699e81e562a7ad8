import { runInSlices } from '@/core/actions/runInSlices';
import { memoizeByObject } from '@/core/json/memoizeByObject';

import { corridorKey, OTHER_COST_TYPE, type TripCost } from './tripCost';

interface CostOfType {
  readonly label: string;
  readonly amount: number;
}

/** All costs of one route. */
export interface RouteExpenseGroup {
  readonly routeId: string;
  readonly routeNumber: string;
  readonly truck: string;
  readonly plate: string;
  readonly from: string;
  readonly to: string;
  readonly corridor: string;
  readonly corridorLabel: string;
  /** Date of the earliest cost; empty if no cost has a date. */
  readonly firstDate: string;
  readonly total: number;
  readonly dieselLitres: number;
  readonly dieselAmount: number;
  readonly byType: ReadonlyMap<string, CostOfType>;
}

export type RouteGroups = ReadonlyMap<string, RouteExpenseGroup>;

type Changing<Group> = { -readonly [Name in keyof Group]: Group[Name] };

const COSTS_AT_ONCE = 200;

/** Groups thousands of costs in slices, so that the app still responds to taps. */
export function groupExpensesByRoute(costs: readonly TripCost[]): Promise<RouteGroups> {
  return runInSlices(grouping(costs));
}

function* grouping(costs: readonly TripCost[]): Generator<void, RouteGroups> {
  const groups = new Map<string, Changing<RouteExpenseGroup> & { readonly byType: Map<string, CostOfType> }>();
  for (const [place, cost] of costs.entries()) {
    if (place % COSTS_AT_ONCE === 0) yield;
    if (!cost.routeId) continue;
    let group = groups.get(cost.routeId);
    if (!group) {
      const { routeId, routeNumber, truck, plate, from, to } = cost;
      group = {
        ...{ routeId, routeNumber, truck, plate, from, to },
        corridor: corridorKey(from, to),
        corridorLabel: `${from || '—'} → ${to || '—'}`,
        firstDate: '',
        total: 0,
        dieselLitres: 0,
        dieselAmount: 0,
        byType: new Map(),
      };
      groups.set(routeId, group);
    }
    const { typeKey } = cost;
    const known = group.byType.get(typeKey);
    const label = known?.label ?? (cost.type || OTHER_COST_TYPE);
    group.byType.set(typeKey, { label, amount: (known?.amount ?? 0) + cost.amount });
    group.total += cost.amount;
    if (typeKey === 'diesel') {
      group.dieselAmount += cost.amount;
      group.dieselLitres += cost.quantity;
    }
    if (cost.day && (!group.firstDate || cost.day < group.firstDate)) group.firstDate = cost.day;
  }
  return groups;
}

/** All routes from one place to another, and which of them had which type of cost. */
export interface Corridor {
  readonly groups: readonly RouteExpenseGroup[];
  /** Routes with at least two types of cost. If only one was recorded, the route can't show what is usual. */
  readonly complete: readonly RouteExpenseGroup[];
  readonly holders: ReadonlyMap<string, readonly RouteExpenseGroup[]>;
}

const NO_CORRIDOR: Corridor = { groups: [], complete: [], holders: new Map() };

/** Cached, because every open route is compared with its corridor. */
const corridorsOf = memoizeByObject((groups: RouteGroups): ReadonlyMap<string, Corridor> => {
  const roads = new Map<string, RouteExpenseGroup[]>();
  for (const group of groups.values()) {
    const road = roads.get(group.corridor);
    if (road) road.push(group);
    else roads.set(group.corridor, [group]);
  }
  return new Map([...roads].map(([corridor, members]) => [corridor, describe(members)]));
});

function describe(groups: readonly RouteExpenseGroup[]): Corridor {
  const complete = groups.filter(({ byType }) => byType.size >= 2);
  const holders = new Map<string, RouteExpenseGroup[]>();
  for (const group of complete) {
    for (const key of group.byType.keys()) {
      const known = holders.get(key);
      if (known) known.push(group);
      else holders.set(key, [group]);
    }
  }
  return { groups, complete, holders };
}

export function findCorridor(groups: RouteGroups, corridor: string): Corridor {
  return corridorsOf(groups).get(corridor) ?? NO_CORRIDOR;
}

interface UsualOptions {
  readonly minPeers?: number;
  readonly share?: number;
}

/** Types of cost that routes in this corridor usually have. Leaves out the route that is compared with them. */
export function corridorNormalTypes(
  groups: RouteGroups,
  corridor: string,
  leaveOut: string,
  { minPeers = 3, share = 0.6 }: UsualOptions = {},
): ReadonlyMap<string, string> {
  const { complete, holders } = findCorridor(groups, corridor);
  const own = groups.get(leaveOut);
  const isPeer = own !== undefined && own.corridor === corridor && own.byType.size >= 2;
  const peers = complete.length - (isPeer ? 1 : 0);
  const usual = new Map<string, string>();
  if (peers < minPeers) return usual;
  for (const [key, having] of holders) {
    const count = having.length - (isPeer && own.byType.has(key) ? 1 : 0);
    const label = having.find(({ routeId }) => routeId !== leaveOut)?.byType.get(key)?.label;
    if (label !== undefined && count / peers >= share) usual.set(key, label);
  }
  return usual;
}
