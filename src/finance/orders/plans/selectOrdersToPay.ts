/*
 * Decides which orders go into a new payment plan and how much of each is to be paid. The
 * selection is a Map from order id to a TZS amount, and it is written only through `select`, which
 * also resets part of the form. Orders can be toggled singly, taken all at once, matched by age
 * group, or proposed from a budget. All four routes keep out orders that already have a plan.
 * Apart from the single toggle, a route that succeeds replaces the earlier selection instead of
 * adding to it.
 */
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { DEBT_AGE_BUCKETS, debtAgeBucketId, readOrderDebtAgeDays } from '@/records/orders/orderAges';
import { proposeOrdersWithinBudget, proposeSuggestedPaymentPlan } from '@/records/orders/orderBudget';
import { readOrderUnpaidTzs, readStockOrderId, sumVerifiedOutstandingDebtTzs } from '@/records/orders/stockOrders';
import { getPlannedOrderIds, NO_PROPOSAL_NOTES } from './orderPlansState';
import type { OrderPlansViewModel } from './orderPlansViewModel';
import {
  buildFullPaymentSelection,
  filterOrdersByRegistration,
  type OrderSelection,
  parseBudget,
  sortPayableOrdersOldestFirst,
} from './orderSelection';

/** Also clears the installment, so that the form proposes a new one. */
function select({ store }: OrderPlansViewModel, selection: OrderSelection): void {
  // The other form fields survive because the old form is spread first. `selectOrdersWithinBudget`
  // relies on this when it sets `count` just before it selects.
  store.setState(({ form }) => ({ selection, form: { ...form, orderId: '', amount: '' } }));
}

export function clearOrderSelection(viewModel: OrderPlansViewModel): void {
  // `select` doesn't touch the results of the last budget proposal, so they are emptied
  // separately.
  select(viewModel, new Map());
  viewModel.store.setState({ suggestions: [], unusedBudget: null });
}

export function toggleOrderToPay(viewModel: OrderPlansViewModel, order: JsonRecord): void {
  const { selection } = viewModel.store.getState();
  const id = readStockOrderId(order);
  // The id is the key of the selection, so an order without one can't be selected.
  if (!id) return;
  // Checked before the toggle, so an order with a plan gets the alert and the selection stays as
  // it was.
  if (getPlannedOrderIds(viewModel.store.getState()).has(id)) {
    void showAlert('Plan exists', 'This order already has an active payment plan — pay it in step 5 below.');
    return;
  }
  // A new Map is built because the store's subscribers notice a change by reference. With A: 500
  // and B: 300 selected, toggling A leaves B: 300, while toggling C with 200 unpaid adds C: 200.
  const others = [...selection].filter(([other]) => other !== id);
  select(viewModel, new Map(selection.has(id) ? others : [...others, [id, readOrderUnpaidTzs(order)]]));
}

/** Leaves out orders that already have a payment plan. Oldest first. */
function unplannedOrders(viewModel: OrderPlansViewModel, orders: readonly JsonRecord[]): readonly JsonRecord[] {
  const state = viewModel.store.getState();
  const planned = getPlannedOrderIds(state);
  // Filtering keeps the order of the sorted list, so the result is still oldest first.
  return filterOrdersByRegistration(sortPayableOrdersOldestFirst(orders), state.registration).filter((order) => {
    const id = readStockOrderId(order);
    return id !== '' && !planned.has(id);
  });
}

export function selectAllUnplannedOrders(viewModel: OrderPlansViewModel): void {
  // Works on the orders that are in the store now and loads no further pages, unlike
  // `selectOrdersByAge`.
  const orders = unplannedOrders(viewModel, viewModel.store.getState().orders);
  if (orders.length > 0) select(viewModel, buildFullPaymentSelection(orders));
  else void showAlert('No orders', 'No unpaid orders available for a new payment plan.');
}

/** Selects all orders in the chosen age groups. Loads the remaining pages first. */
export async function selectOrdersByAge(viewModel: OrderPlansViewModel): Promise<void> {
  // Read before the loading starts, so age groups toggled meanwhile don't count. The registration
  // filter and the planned orders are read afterwards, in `unplannedOrders`.
  const { ageGroups } = viewModel.store.getState();
  if (ageGroups.size === 0) {
    const help = 'Select one or more age buckets first. This only selects — it does not pay.';
    return showAlert('Choose age group', help);
  }
  try {
    const all = await viewModel.loadAllPayableOrders();
    // Without a list there is nothing to select or report, so the action ends without an alert and
    // keeps the earlier selection.
    if (!all) return;
    const orders = unplannedOrders(viewModel, all).filter((order) =>
      ageGroups.has(debtAgeBucketId(readOrderDebtAgeDays(order))),
    );
    if (orders.length === 0) {
      return showAlert('No matching unpaid', 'No unpaid records in the selected age groups for this filter.');
    }
    select(viewModel, buildFullPaymentSelection(orders));
    const told = `${orders.length} unpaid record(s) selected. Review amounts, then confirm. Nothing was paid.`;
    return showAlert('Selected for Payment Plan', told);
  } catch (error) {
    return showAlert('Could not load', parseApiError(error, 'Could not load all matching unpaid records.'));
  }
}

export function toggleAgeGroup(viewModel: OrderPlansViewModel, id: (typeof DEBT_AGE_BUCKETS)[number]['id']): void {
  const { ageGroups } = viewModel.store.getState();
  // A bucket stays if exactly one of the two conditions holds, which flips the given id and keeps
  // the rest. With only X chosen, toggling Y gives X and Y, and toggling X gives none. The ids
  // come out in the order of the bucket list.
  const chosen = DEBT_AGE_BUCKETS.filter((bucket) => ageGroups.has(bucket.id) !== (bucket.id === id));
  viewModel.store.setState({ ageGroups: new Set(chosen.map((bucket) => bucket.id)) });
}

/** Selects the oldest orders that the typed budget can pay. */
export function selectOrdersWithinBudget(viewModel: OrderPlansViewModel): void {
  const state = viewModel.store.getState();
  const budget = parseBudget(state.budget);
  // Orders with a plan are still in this list. They count towards the debt check below and are
  // kept out of the proposal by `excludeOrderIds`.
  const orders = filterOrdersByRegistration(sortPayableOrdersOldestFirst(state.orders), state.registration);
  // Comes before the budget check, so if nothing is owed the user learns that even with no budget
  // typed.
  if (sumVerifiedOutstandingDebtTzs(orders) === 0) {
    select(viewModel, new Map());
    // The two fields after the spread override the blank notes. Nothing is paid, so the whole
    // budget is reported as unused.
    viewModel.store.setState({
      ...NO_PROPOSAL_NOTES,
      priorityNote: 'No outstanding orders to pay.',
      unusedBudget: budget,
    });
    void showAlert('No outstanding orders to pay', 'Outstanding Debt is TZS 0. Proposed payment: TZS 0.');
    return;
  }
  // This exit and the next one leave the earlier selection and notes in place.
  if (budget === 0) {
    void showAlert('Enter budget', 'Enter a positive TZS budget to build the plan.');
    return;
  }
  const registrationName = state.registration.text.trim();
  if (state.mode === 'by_registration' && !registrationName) {
    void showAlert('Choose Registration Name', 'Select a Registration Name, then build the plan.');
    return;
  }
  const options = { allowPartialLast: true, excludeOrderIds: [...getPlannedOrderIds(state)] };
  // Only the suggestion mode returns groups by registration. The other branch adds an empty list,
  // so that both have the same shape and old suggestions are cleared below.
  const proposal =
    state.mode === 'suggest'
      ? proposeSuggestedPaymentPlan(orders, budget, options)
      : { ...proposeOrdersWithinBudget(orders, budget, { ...options, registrationName }), byRegistration: [] };
  const { lines, priorityNote, unusedBudget, byRegistration, emptyReason } = proposal;
  // If the budget covers only a part of an order, that part is paid in a single installment.
  if (lines.some(({ partial }) => partial)) {
    viewModel.store.setState(({ form }) => ({ form: { ...form, count: '1' } }));
  }
  // Takes the proposed amount, which for a partial line is less than the order's debt. A proposal
  // without lines empties the selection.
  select(viewModel, new Map(lines.map(({ orderId, proposed }) => [orderId, proposed])));
  viewModel.store.setState({ priorityNote, unusedBudget, suggestions: byRegistration });
  // The alerts come last, when the store already holds the outcome they describe.
  if (emptyReason === 'no_outstanding') void showAlert('No outstanding orders to pay', 'Proposed payment: TZS 0.');
  if (emptyReason === 'no_fit') void showAlert('Budget too small', priorityNote);
}
