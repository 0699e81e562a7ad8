/*
 * Adds up the expenses of each route, groups the routes by name and reports those whose cost
 * exceeds the group's median by more than the given ratio.
 */
import { groupedBy, sumOf } from '../listPages';
import type { Expense } from '../records/expenses';
import type { Route } from '../records/routes';

/** Routes that cost much more than others between the same two places. */
export function corridorAnomalies(routes: readonly Route[], expenses: readonly Expense[], highRatio: number) {
  const expensesByRoute = groupedBy(expenses, ({ route_id }) => route_id);
  // Routes without costs are left out before the grouping. They would pull the median down,
  // possibly to 0, by which the ratio is divided.
  const costs = routes
    .map((route) => ({ route, cost: sumOf(expensesByRoute.get(route.id) ?? [], ({ total_amount }) => total_amount) }))
    .filter(({ cost }) => cost > 0);
  const rows = [...groupedBy(costs, ({ route }) => route.route_name)].flatMap(([corridor, peers]) => {
    // For an even number of routes this is the upper of the two middle costs: 10, 20, 30 and 40
    // give 30. The sort works on the new array from map, so the peers keep their order.
    const median = peers.map(({ cost }) => cost).sort((a, b) => a - b)[Math.floor(peers.length / 2)] ?? 0;
    return peers
      .filter(({ cost }) => cost > median * highRatio)
      .map(({ route, cost }) => ({
        row_kind: 'anomaly',
        severity: 'high',
        reason_code: 'above_peers',
        corridor_key: corridor.toLowerCase(),
        corridor_label: corridor,
        route_id: route.id,
        route_number: route.trip_number,
        truck_registration_number: route.truck_registration_number,
        truck_registration_name: route.registration_name,
        start_date: route.start_date,
        expense_tzs_route: cost,
        peer_median_tzs: median,
        peer_route_count: peers.length - 1,
        ratio_vs_median: Math.round((cost / median) * 100) / 100,
      }));
  });
  return { summary: { routes_loaded: costs.length, anomaly_count: rows.length, high_ratio: highRatio }, rows };
}
