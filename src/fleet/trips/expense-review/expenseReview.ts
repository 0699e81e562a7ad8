/*
 * Compares the expenses of a trip with those of similar completed routes, and suggests costs that
 * may be missing or a diesel quantity that looks low. `findComparableRoutes` prepares the fleet's
 * routes once, and `reviewTripExpenses` then picks the peers of one route from that list and
 * relies on its order. Routes and expense names are first reduced to plain words, so spelling,
 * case and punctuation matter less. These readings are memoized by object, so a record should not
 * be changed in place after it has been read.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { compareTexts } from '@/core/text/compareTexts';
import { readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { isOperationalQaRecord } from '@/records/testRecords';

type Rows = readonly JsonRecord[];

/** A route with the expenses that we compare. */
export interface RouteExpenseSample {
  readonly route: JsonRecord;
  readonly expenses: Rows;
}

export interface TripExpenseFinding {
  readonly title: string;
  readonly detail: string;
}

export interface TripExpenseReview {
  /** Number of completed routes in the comparison. */
  readonly peerCount: number;
  readonly findings: readonly TripExpenseFinding[];
}

export const MIN_COMPARABLE_ROUTES = 5;
const MOST_PEERS = 20;
/** A cost is common if at least this share of similar routes has it. */
const COMMON = 0.8;
/**
 * Diesel is low below this share of the median: with a median of 1000 litres, 699 is flagged and
 * 700 is not.
 */
const LOW_DIESEL = 0.7;

const ROUTE_ID = fieldList('id', 'route_id', 'trip_route_id');
const FROM = fieldList('initial_location', 'origin');
const TO = fieldList('final_location', 'destination');
const TYPE = fieldList('route_type', 'trip_type');
const CARGO = fieldList('cargo_type', 'load_type');
const STATUS = fieldList('route_status', 'status', 'trip_status');
const DAY = fieldList('end_date', 'start_date');
const COST_NAME = fieldList('expense_name', 'name');
const UNIT = fieldList('unit', 'item_unit');
const QUANTITY = fieldList('item_number', 'quantity', 'items');

const COMPLETED = ['closed', 'completed', 'complete'];
/**
 * The empty text is here on purpose: a diesel row without a unit counts as litres.
 */
const LITRES = ['', 'l', 'lt', 'ltr', 'litres', 'liters', 'litre', 'liter'];
/**
 * Only names with one of these whole words can be suggested as missing. A toll is ignored, however
 * many routes have it.
 */
const PRIORITY = /\b(border|diesel|fuel|mileage)\b/;
const DIESEL = /\b(diesel|fuel)\b/;

/**
 * Runs of other characters become one space, so "BORDER  charges" and "Border-charges" both give
 * "border charges".
 */
const plainWords = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

/**
 * Brings variants of a name together after the cleaning: "Boda charges" becomes "border charges",
 * and "milage" or "millage" becomes "mileage". The word patterns above rely on these forms.
 */
const costName = memoizeByObject((expense: JsonRecord) =>
  plainWords(readExpenseRowTypeName(expense) || firstPresentText(expense, COST_NAME))
    .replace(/\bmill?age\b/g, 'mileage')
    .replace(/\bboda\b/g, 'border'),
);

const readRoute = memoizeByObject((route: JsonRecord) => {
  // One blank part is enough to leave the corridor empty, because a route without a start, an end
  // or a direction would match the wrong peers.
  const way = [FROM, TO, TYPE].map((fields) => plainWords(firstPresentText(route, fields)));
  return {
    id: firstPresentText(route, ROUTE_ID),
    /** Start, end and direction; empty if the route can't be compared. */
    corridor: way.includes('') || isOperationalQaRecord(route) ? '' : way.join('|'),
    cargo: plainWords(firstPresentText(route, CARGO)),
    isCompleted: COMPLETED.includes(plainWords(firstPresentText(route, STATUS))),
    day: firstPresentText(route, DAY),
  };
});

/** The completed routes for comparisons, without duplicates, latest first. */
export function findComparableRoutes(samples: readonly RouteExpenseSample[]): readonly RouteExpenseSample[] {
  const byId = new Map<string, RouteExpenseSample>();
  for (const sample of samples) {
    const { id, corridor, isCompleted } = readRoute(sample.route);
    // The first sample with an id wins. Routes without expenses are left out, as they would lower
    // the share of each cost without telling anything about it.
    if (id && corridor && isCompleted && sample.expenses.length > 0 && !byId.has(id)) byId.set(id, sample);
  }
  const dayOf = ({ route }: RouteExpenseSample) => readRoute(route).day;
  // The arguments are swapped to put the latest day first. The days are compared as text.
  return [...byId.values()].sort((a, b) => compareTexts(dayOf(b), dayOf(a)));
}

/**
 * Finds common costs that a trip may lack. `current` has the expenses of its whole trip, and `comparable` comes from
 * `findComparableRoutes`.
 */
export function reviewTripExpenses(
  current: RouteExpenseSample,
  comparable: readonly RouteExpenseSample[],
): TripExpenseReview {
  const { id, corridor, cargo } = readRoute(current.route);
  if (!id || !corridor) return { peerCount: 0, findings: [] };
  // The limit is applied after the filter, so it keeps the latest 20 routes of this corridor, not
  // of the fleet. If the current route has no cargo, peers with any cargo match; if it has one,
  // peers without a cargo are left out.
  const peers = comparable
    .filter(({ route }) => {
      const peer = readRoute(route);
      return peer.id !== id && peer.corridor === corridor && (cargo === '' || peer.cargo === cargo);
    })
    .slice(0, MOST_PEERS);
  const peerCount = peers.length;
  if (peerCount < MIN_COMPARABLE_ROUTES) return { peerCount, findings: [] };
  return { peerCount, findings: [...missingCosts(current.expenses, peers), ...lowDiesel(current.expenses, peers)] };
}

function missingCosts(expenses: Rows, peers: readonly RouteExpenseSample[]): readonly TripExpenseFinding[] {
  const recorded = new Set(expenses.map(costName));
  // Diesel and fuel count as the same cost here. A trip with "fuel" isn't told that "diesel" is
  // missing, even if all its peers use that name.
  const hasDiesel = [...recorded].some((name) => DIESEL.test(name));
  const counts = new Map<string, number>();
  for (const peer of peers) {
    // The set counts a cost once per route, so five border payments on one route don't look like
    // five routes.
    for (const name of new Set(peer.expenses.map(costName))) {
      if (PRIORITY.test(name)) counts.set(name, (counts.get(name) ?? 0) + 1);
    }
  }
  return [...counts]
    .filter(
      ([name, count]) => count / peers.length >= COMMON && !recorded.has(name) && !(hasDiesel && DIESEL.test(name)),
    )
    .map(([name, count]) => ({
      title: `Review ${name}`,
      detail: `Recorded on ${count} of ${peers.length} similar completed routes across the fleet; absent from the loaded expenses across this trip's routes. It may still be due later in the journey.`,
    }));
}

function lowDiesel(expenses: Rows, peers: readonly RouteExpenseSample[]): readonly TripExpenseFinding[] {
  const usual = peers
    .map((peer) => dieselLitres(peer.expenses))
    .filter((litres) => litres > 0)
    .sort((a, b) => a - b);
  const litres = dieselLitres(expenses);
  // Peers without a usable quantity were dropped, so the minimum is checked again for those that
  // are left. A trip with no litres at all is left to `missingCosts`.
  if (usual.length < MIN_COMPARABLE_ROUTES || litres === 0) return [];
  // Averages the two middle values, which are the same one for an odd count: five values use index
  // 2 twice, and six use indexes 2 and 3.
  const median = ((usual[Math.floor((usual.length - 1) / 2)] ?? 0) + (usual[Math.floor(usual.length / 2)] ?? 0)) / 2;
  if (litres >= LOW_DIESEL * median) return [];
  const [own, others] = [litres, median].map((value) => formatDeviceNumber(value, 0, 3));
  return [
    {
      title: 'Review recorded diesel quantity',
      detail: `${own} litres recorded across this trip's loaded routes; the median on ${usual.length} comparable completed routes is ${others} litres. Confirm the load, route stage and remaining fuel entries.`,
    },
  ];
}

/** A quantity of 1 means one purchase, not one litre. */
function dieselLitres(expenses: Rows): number {
  // Rows in another unit, and quantities that aren't finite numbers, add nothing to the sum. The
  // result is 0 if no row counts.
  return expenses
    .filter((expense) => DIESEL.test(costName(expense)) && LITRES.includes(plainWords(firstPresentText(expense, UNIT))))
    .map((expense) => amountValue(fieldText(firstPresent(expense, QUANTITY))))
    .filter((quantity) => Number.isFinite(quantity) && quantity > 1)
    .reduce((sum, quantity) => sum + quantity, 0);
}
