/*
 * Finds what stands out in trip costs: routes that took too much diesel, costs or payments entered
 * twice, and routes whose costs differ from those of their peers. The route checks need groups
 * from groupExpensesByRoute and take the peers from findCorridor, while the duplicate checks read
 * plain rows and share countSame. Corridors are cached, so their arrays are filtered into new ones
 * before anything is sorted.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

import { corridorNormalTypes, findCorridor, type RouteExpenseGroup, type RouteGroups } from './routeGroups';
import type { TripCost } from './tripCost';

export function median(values: readonly number[]): number {
  // The filter also makes a copy, so sorting doesn't reorder the caller's array.
  return middleOf(values.filter(Number.isFinite).sort((a, b) => a - b));
}

/** Median of sorted values, without the value at the index `leaveOut` if it is given. */
function middleOf(sorted: readonly number[], leaveOut = sorted.length): number {
  const count = sorted.length - (leaveOut < sorted.length ? 1 : 0);
  if (count === 0) return 0;
  // Places from `leaveOut` on move up by one, which skips that value without copying the array for
  // each route. Leaving index 0 out of [400, 500, 600, 700] makes place 1 read 600.
  const at = (place: number) => sorted[place < leaveOut ? place : place + 1] ?? 0;
  // With an odd count both places are the same; with an even count they are the two in the middle.
  return (at(Math.floor((count - 1) / 2)) + at(Math.floor(count / 2))) / 2;
}

export interface FuelAnomaly {
  readonly route: RouteExpenseGroup;
  readonly litres: number;
  readonly peerMedian: number;
  readonly ratio: number;
}

interface FuelOptions {
  /** Older routes are only used for comparison. */
  readonly sinceIso: string;
  readonly ratio?: number;
  readonly minPeers?: number;
}

/** Finds routes that took far more diesel than others between the same places, the worst first. */
export function findFuelAnomalies(
  groups: RouteGroups,
  { sinceIso, ratio: least = 1.4, minPeers = 3 }: FuelOptions,
): readonly FuelAnomaly[] {
  const anomalies: FuelAnomaly[] = [];
  for (const corridor of new Set([...groups.values()].map((group) => group.corridor))) {
    if (!corridor) continue;
    const fuelled = findCorridor(groups, corridor)
      .groups.filter(({ dieselLitres }) => dieselLitres > 0)
      .sort((a, b) => a.dieselLitres - b.dieselLitres);
    // The route itself is no peer, so 3 peers take 4 fuelled routes.
    if (fuelled.length - 1 < minPeers) continue;
    const litres = fuelled.map(({ dieselLitres }) => dieselLitres);
    // `place` fits both arrays only because `litres` was mapped after the sort.
    for (const [place, route] of fuelled.entries()) {
      // Dates compare as ISO text. A route without a date can't be shown to be older, so it is
      // still judged.
      if (route.firstDate && route.firstDate < sinceIso) continue;
      const peerMedian = middleOf(litres, place);
      // With at least one peer the median is above 0, because routes without litres were dropped.
      // 700 litres against 500 gives 1.4, which just reaches the default limit.
      const ratio = route.dieselLitres / peerMedian;
      if (ratio >= least) anomalies.push({ route, litres: route.dieselLitres, peerMedian, ratio });
    }
  }
  return anomalies.sort((a, b) => b.ratio - a.ratio);
}

export interface DuplicateSet<Row> {
  readonly count: number;
  readonly amount: number;
  /** The first of the duplicates. */
  readonly sample: Row;
}

function countSame<Row>(rows: readonly Row[], keyOf: (row: Row) => readonly [string, number] | null) {
  const sets = new Map<string, { count: number; readonly amount: number; readonly sample: Row }>();
  for (const row of rows) {
    // A row without a key gets the empty one, which is never stored, so such rows don't count as
    // duplicates of each other.
    const [key, amount] = keyOf(row) ?? ['', 0];
    const known = sets.get(key);
    if (known) known.count += 1;
    else if (key) sets.set(key, { count: 1, amount, sample: row });
  }
  return [...sets.values()].filter(({ count }) => count > 1);
}

/** Finds duplicate costs: same route or truck, type, amount and date. */
export function findDuplicateExpenses(costs: readonly TripCost[]): readonly DuplicateSet<TripCost>[] {
  // The type is compared by its key, so different spellings still match. Sets are ranked by their
  // whole sum: 3 × 100,000 comes before 2 × 140,000.
  return countSame(costs, ({ routeId, plate, day, typeKey, amount: exact }) => {
    // Rounded before it enters the key, so that 150,000.4 and 150,000 are the same cost.
    const amount = Math.round(exact);
    const subject = routeId || plate;
    return amount > 0 && subject && day ? [[subject, typeKey, amount, day].join('|'), amount] : null;
  }).sort((a, b) => b.amount * b.count - a.amount * a.count);
}

export interface PaidInvoiceAmount {
  readonly invoiceNumber: string;
  readonly amount: number;
  readonly currency: 'TZS' | 'USD';
  readonly day: string;
}

export function findDuplicatePayments(
  payments: readonly JsonRecord[],
  since: string,
): readonly DuplicateSet<PaidInvoiceAmount>[] {
  const read = payments.map((row) => {
    // Shillings win if both amounts are filled; dollars are read only when the shillings round to
    // 0.
    const shillings = Math.round(amountOrZero(row.amount_paid));
    const paid: PaidInvoiceAmount = {
      invoiceNumber: fieldText(row.invoice_number),
      amount: shillings || Math.round(amountOrZero(row.amount_paid_usd)),
      currency: shillings ? 'TZS' : 'USD',
      day: fieldText(row.payment_date).slice(0, 10),
    };
    return { paid, invoice: fieldText(row.invoice_id) || paid.invoiceNumber };
  });
  // The currency is in the key, so 1,500 shillings and 1,500 dollars on one day stay apart. A
  // payment made on the day `since` itself counts.
  return countSame(read, ({ invoice, paid: { amount, currency, day } }) =>
    invoice && amount > 0 && day && day >= since ? [[invoice, currency, amount, day].join('|'), amount] : null,
  )
    .map(({ sample, ...set }) => ({ ...set, sample: sample.paid }))
    .sort((a, b) => b.amount - a.amount);
}

export interface ComparedCost {
  readonly label: string;
  readonly amount: number;
  /** 0 if no other route has this type of cost. */
  readonly median: number;
  readonly flag: 'ok' | 'high' | 'low' | 'extra';
}

export interface PeerComparison {
  readonly route: RouteExpenseGroup;
  readonly peers: number;
  readonly totalMedian: number;
  /** The largest amount first. */
  readonly lines: readonly ComparedCost[];
  /** Types of cost that other routes between these places usually have, and this one doesn't. */
  readonly missing: readonly string[];
}

/**
 * Two peers are already enough, in spite of the name: only fewer give an empty comparison.
 */
const TOO_FEW = 2;
const RARE_SHARE = 0.15;

/** Compares the costs of a route with others between the same places. Null if these places aren't known. */
export function compareRouteWithPeers(groups: RouteGroups, routeId: string): PeerComparison | null {
  const route = groups.get(routeId);
  if (!route?.corridor) return null;
  // Comparing by identity works because corridors hold the very objects that are in `groups`.
  const peers = findCorridor(groups, route.corridor).groups.filter((peer) => peer !== route && peer.total > 0);
  if (peers.length < TOO_FEW) return { route, peers: peers.length, totalMedian: 0, lines: [], missing: [] };
  const lines = [...route.byType].map(([key, { label, amount }]): ComparedCost => {
    // Peers without this type are left out and not counted as 0, so the median tells what those
    // who had the cost paid.
    const others = peers.flatMap(({ byType }) => byType.get(key)?.amount ?? []);
    const usual = median(others);
    return { label, amount, median: usual, flag: flagOf(amount, usual, others.length / peers.length) };
  });
  // Stricter than the peers above: only routes with two or more types of cost count here, so this
  // can be empty although there are lines.
  const usualTypes = corridorNormalTypes(groups, route.corridor, routeId, { minPeers: TOO_FEW });
  return {
    route,
    peers: peers.length,
    totalMedian: median(peers.map(({ total }) => total)),
    lines: lines.sort((a, b) => b.amount - a.amount),
    missing: findMissingCostTypes(usualTypes, route),
  };
}

function flagOf(amount: number, usual: number, share: number): ComparedCost['flag'] {
  // Comes first, so that a rare type isn't judged by a median of very few. One holder among 7
  // peers is 0.14 and gives "extra"; one among 6 is 0.17 and goes on to the median.
  if (share < RARE_SHARE) return 'extra';
  // If 400,000 is usual, 600,000 and more is high, and 200,000 and less is low.
  if (usual > 0 && amount >= 1.5 * usual) return 'high';
  return usual > 0 && amount <= usual / 2 ? 'low' : 'ok';
}

export function findMissingCostTypes(
  usual: ReadonlyMap<string, string>,
  route: RouteExpenseGroup | undefined,
): string[] {
  // Without a route, all usual types are missing.
  return [...usual].flatMap(([key, label]) => (route?.byType.has(key) ? [] : label));
}
