import type { RouteFacts } from '../reading/routeFacts';
import { routeAgeDays } from '../reading/routeFacts';
import type { RouteExpenseGroup, RouteGroups } from '../trip-costs/routeGroups';
import { isZambiaText } from './places';

/** Trips of the last 120 days show which costs are usual. */
export const COST_HISTORY_DAYS = 120;
/** Cost types that count as usual until there are enough past trips to learn from. */
const FIRST_USUAL = new Map(['diesel', 'border', 'millage'].map((type) => [type, type]));
const USUAL_SHARE = 0.4;
const RARE_SHARE = 0.15;
const MOST_NOTES = 6;

export interface ZambiaCostNote {
  readonly truck: string;
  readonly destination: string;
  readonly missing: readonly string[];
  readonly odd: readonly string[];
}

/** Labels of a trip's cost types, by type. */
type Types = ReadonlyMap<string, string>;

/** Staff name the same cost differently, so "border" and "border fees" count as one type. */
function hasType(types: Types, type: string): boolean {
  if (types.has(type)) return true;
  return [...types.keys()].some(
    (each) => each.length >= 3 && type.length >= 3 && (each.includes(type) || type.includes(each)),
  );
}

/** Leaves out "other", which doesn't tell what the money was spent on. */
function typesOf(group: RouteExpenseGroup | undefined): Types {
  const types = new Map<string, string>();
  for (const [key, { label }] of group?.byType ?? [])
    if (key !== 'other' && !hasType(types, key)) types.set(key, label);
  return types;
}

function usualTypes(trips: readonly Types[]): Types {
  const counts = new Map<string, number>();
  const labels = new Map<string, string>();
  for (const types of trips) {
    for (const [key, label] of types) {
      counts.set(key, (counts.get(key) ?? 0) + 1);
      if (!labels.has(key)) labels.set(key, label);
    }
  }
  const isUsual = (key: string) => (counts.get(key) ?? 0) >= Math.max(2, USUAL_SHARE * trips.length);
  return new Map([...labels].filter(([key]) => isUsual(key)));
}

/** Finds open trips to Zambia that lack a usual cost or have an unusual one. */
export function zambiaCostNotes(
  openRoutes: readonly RouteFacts[],
  groups: RouteGroups,
  today: string,
): readonly ZambiaCostNote[] {
  const open = openRoutes.filter(({ from, to }) => isZambiaText(`${from} ${to}`));
  if (open.length === 0) return [];
  const openIds = new Set(open.map(({ id }) => id));
  const past = [...groups.values()]
    .filter(({ routeId, from, to }) => !openIds.has(routeId) && isZambiaText(`${from} ${to}`))
    .map(typesOf)
    .filter((types) => types.size >= 2);
  const learned = usualTypes(past);
  const usual = learned.size > 0 ? learned : FIRST_USUAL;
  const isOdd = (type: string) =>
    learned.size > 0 &&
    !hasType(learned, type) &&
    past.filter((types) => hasType(types, type)).length < RARE_SHARE * past.length;

  const notes: ZambiaCostNote[] = [];
  for (const route of open) {
    if (notes.length === MOST_NOTES) break;
    if (routeAgeDays(route, today) < 1) continue;
    const types = typesOf(groups.get(route.id));
    const missing = labelsOf(usual, (type) => !hasType(types, type)).slice(0, 4);
    const odd = labelsOf(types, isOdd).slice(0, 3);
    if (missing.length + odd.length === 0) continue;
    notes.push({ truck: route.truck || 'Lori', destination: route.to || 'Zambia', missing, odd });
  }
  return notes;
}

function labelsOf(types: Types, fits: (type: string) => boolean): readonly string[] {
  return [...types].flatMap(([type, label]) => (fits(type) ? label : []));
}
