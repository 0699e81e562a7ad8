/*
 * Checks which source each total comes from: the truck's own figures, its trips or the rows of its
 * indirect costs.
 */
import { computeTotalsLikeTruckDetailScreen } from './truckTotals';

/**
 * Together 140 invoiced and 60 spent, with one amount as text.
 */
const TRIPS = [
  { total_trip_invoice: 100, total_trip_expenses: 50 },
  { total_trip_invoice: '40', total_trip_expenses: 10 },
];

// The last column is revenue, route expenses, indirect costs and net. Expenses of 20 alone keep
// the trips out. An amount of "x" counts as 0, so 140 - 60 - 15 = 65.
it.each([
  ['the truck’s own', { total_truck_invoice: 500, total_truck_expenses: 200 }, [{ amount: 30 }], [500, 200, 30, 270]],
  ['one of them 0', { total_truck_invoice: 0, total_truck_expenses: 20 }, [], [0, 20, 0, -20]],
  ['those of the trips', {}, [{ amount: 10 }, { amount: '5' }, { amount: 'x' }], [140, 60, 15, 65]],
  ['a stored net of 0 gives way', { total_truck_invoice: 0, total_truck_net_profit: 0 }, [], [140, 60, 0, 80]],
  ['a stored net stays', { total_truck_monthly_indirect: 30, total_truck_net_profit: 7 }, [], [140, 60, 30, 7]],
  ['a net of null is none', { total_truck_net_profit: null }, [], [140, 60, 0, 80]],
])('takes the totals of a truck: %s', (_name, truck, indirect, [revenue, spent, monthly, net]) => {
  expect(computeTotalsLikeTruckDetailScreen(truck, TRIPS, indirect)).toMatchObject({
    tripInvoice: revenue,
    routeExpense: spent,
    totalIndirect: monthly,
    truckNetProfit: net,
  });
});
