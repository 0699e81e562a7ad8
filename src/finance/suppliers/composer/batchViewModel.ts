/*
 * Carries out the actions of the batch form on the supplier's draft and supplies the routes and
 * trips they need. An action reads the current draft from the form, works out new lines with the
 * functions of `expenseBatchLines`, and writes them back as a new array. Lines whose submission is
 * unconfirmed are spared when the month changes or lines are added from it, because a changed or
 * repeated line could book the same expense twice.
 */
import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { getExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { buildExpenseTruckPickOptions } from '@/records/routes/routePickOptions';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';

import {
  buildBatchLinesFromMonthTrucks,
  emptySupplierExpenseBatchLine,
  type RoutesAndTrips,
  redateSupplierBatchLines,
  resolveExpenseDateForTruckSelection,
  type SupplierExpenseBatchLine,
} from './expenseBatchLines';
import { getSupplierExpenseForm } from './supplierComposer';

/**
 * Takes whatever is loaded at the moment, which may be nothing yet. Check
 * `areRoutesAndTripsLoaded` before concluding from a missing record.
 */
export function getRoutesAndTrips(list: OpenList): RoutesAndTrips {
  return { routes: getExpenseRoutes(list), trips: readReferenceList(list, 'trips').rows };
}

/** Until all routes and trips are loaded, a truck may only seem to have no route. */
export function areRoutesAndTripsLoaded(list: OpenList): boolean {
  return readReferenceList(list, 'routes').status === 'ready' && readReferenceList(list, 'trips').status === 'ready';
}

/** Ids of unconfirmed lines, which may already be booked. */
function unansweredLines(): ReadonlySet<string> {
  // Batch lines are recognised by their `lineId`, so a line must keep its id for as long as its
  // answer is open.
  return new Set(getUnconfirmedSubmissions().map(({ form }) => form));
}

/** Also clears the line's error, which was about the old values. */
export function changeExpenseBatchLine(
  list: OpenList,
  supplier: Row,
  lineId: string,
  change: Partial<SupplierExpenseBatchLine>,
): void {
  const form = getSupplierExpenseForm(list, supplier);
  const { lines } = form.state.draft;
  // `change` is spread last, so a caller that passes a `problem` sets it instead of clearing it.
  // An unknown `lineId` leaves the lines as they are.
  form.updateDraft({
    lines: lines.map((line) => (line.lineId === lineId ? { ...line, problem: '', ...change } : line)),
  });
}

/** Removing the only line leaves an empty one. */
export function removeExpenseBatchLine(list: OpenList, supplier: Row, lineId: string): void {
  const form = getSupplierExpenseForm(list, supplier);
  const others = form.state.draft.lines.filter((line) => line.lineId !== lineId);
  form.updateDraft({ lines: others.length > 0 ? others : [emptySupplierExpenseBatchLine()] });
}

export function addExpenseBatchLine(list: OpenList, supplier: Row): void {
  const form = getSupplierExpenseForm(list, supplier);
  // The new line starts with the bill's own date. If that is blank,
  // `emptySupplierExpenseBatchLine` uses today's business day.
  const { lines, expense_date } = form.state.draft;
  form.updateDraft({ lines: [...lines, emptySupplierExpenseBatchLine(expense_date)] });
}

export function changeExpenseBatchMonth(list: OpenList, supplier: Row, typed: string): void {
  const form = getSupplierExpenseForm(list, supplier);
  // Keeps digits and hyphens, at most seven characters: a pasted "2026-08-15" becomes "2026-08".
  const month = typed.replace(/[^\d-]/g, '').slice(0, 7);
  const { lines } = form.state.draft;
  // A function, so that the lookup runs only for a complete month. While the month is being typed,
  // the lines keep their dates.
  const redated = () => redateSupplierBatchLines(lines, month, getRoutesAndTrips(list), unansweredLines());
  form.updateDraft({ month, ...(isCompleteMonth(month) && { lines: redated() }) });
}

/**
 * Also sets the line's date: the day on which the truck started its trip in the chosen month, or its current or latest
 * route if no month is chosen.
 */
export function selectBatchLineTruck(list: OpenList, supplier: Row, lineId: string, truck: ListChoice): void {
  const { month } = getSupplierExpenseForm(list, supplier).state.draft;
  // Empty if the truck has no start in the month. The line then takes the truck but keeps its old
  // date, and an alert below may explain why.
  const day = resolveExpenseDateForTruckSelection(truck, month, getRoutesAndTrips(list));
  changeExpenseBatchLine(list, supplier, lineId, {
    truck_filter_id: truck.id,
    truck_query: truck.label,
    ...(day && { expense_date: day }),
  });
  if (!isCompleteMonth(month)) {
    void showAlert(
      'Set month first',
      'Enter month as YYYY-MM (e.g. 2026-08) above, then pick the truck — expense date will be the route start date in that month.',
    );
  } else if (!day && areRoutesAndTripsLoaded(list)) {
    // Reached only when routes and trips are both ready, as the truck's records might otherwise
    // still be loading.
    const text = `No route starting in ${month} for ${truck.label}. Check Trips or pick another month.`;
    void showAlert('No route in month', text);
  }
}

/** Replaces all lines except unconfirmed ones, which may already be booked. */
export function addSupplierBatchLinesFromMonth(list: OpenList, supplier: Row): void {
  const form = getSupplierExpenseForm(list, supplier);
  const { month, monthTruckIds, lines } = form.state.draft;
  if (!isCompleteMonth(month)) return void showAlert('Month', 'Enter month as YYYY-MM (e.g. 2026-08).');
  if (monthTruckIds.length === 0) return void showAlert('Trucks', 'Select at least one truck for that month.');
  const ways = getRoutesAndTrips(list);
  // Built from all routes, not just those of the month, to turn the chosen ids back into labels. A
  // truck missing here is shown by its id.
  const options = new Map(buildExpenseTruckPickOptions(ways.routes).map((truck) => [truck.id, truck]));
  const picked = monthTruckIds.map((id) => options.get(id) ?? { id, label: id });
  const added = buildBatchLinesFromMonthTrucks(picked, month, ways);
  // Trucks without a start in the month have been left out by now. If none remains, the draft
  // stays as it was, selection included, and a failure to load trips is reported in preference to
  // "no routes".
  if (added.length === 0) {
    const text = `No routes/trips starting in ${month} for the selected trucks. Check Trips module.`;
    return void showAlert('No routes', readReferenceList(list, 'trips').error ?? text);
  }
  const unanswered = unansweredLines();
  const unconfirmed = lines.filter(({ lineId }) => unanswered.has(lineId));
  // A new line has a new `lineId`, so the server couldn't tell that it repeats an unconfirmed one.
  // If a1 on 2026-03-03 is unconfirmed, picking a1 and b2 adds just b2. The same truck on another
  // day counts as a different expense.
  const isWaiting = ({ truck_filter_id, expense_date }: SupplierExpenseBatchLine) =>
    unconfirmed.some((line) => line.truck_filter_id === truck_filter_id && line.expense_date === expense_date);
  form.updateDraft({ lines: [...unconfirmed, ...added.filter((line) => !isWaiting(line))], monthTruckIds: [] });
}
