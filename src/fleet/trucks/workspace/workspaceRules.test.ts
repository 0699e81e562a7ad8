/*
 * Checks the rules behind the truck workspace: what an edit sends, how invoices and payments are
 * found, which trucks stay open, and which figures a period shows. Nearly all tests pass plain
 * records to functions and compare the result. Only the one about a colleague's change needs a
 * view model, fake timers and a server that answers.
 */
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { buildTruckChange, EMPTY_TRUCK_DRAFT, truckCreateDraftForNextTruck } from '../forms/truckDrafts';
import { mergeOpenTrucks, NO_OPEN_TRUCKS, removeOpenTruck, withOpenTruck } from '../tabs/openTrucks';
import { getAppliedDateRange, isPeriodPending, NO_REPORT_PERIOD } from './reportPeriod';
import { buildTripCardFigures } from './tripFigures';
import { EMPTY_TRUCK_DATA } from './truckData';
import { saveTruckExpenseEdit, startExpenseEdit, updateTruckExpenseDraft } from './truckExpenseActions';
import { buildTruckExpenseBody, buildTruckExpenseDraft } from './truckExpenseForm';
import { buildTruckForm } from './truckForm';
import {
  formatInvoicePaymentDateAndAmounts,
  searchedInvoicePayments,
  searchInvoicesByNumber,
} from './truckInvoicePayments';
import { createTrucksViewModel } from './trucksViewModel';
import { createTruckViewBuilder } from './truckView';
import { createTruckWorkspaceViewModel } from './truckWorkspaceViewModel';

it('leaves an untouched amount alone; another one changes the price and not the quantity', () => {
  const expense = {
    id: 1,
    expense_type_id: 'd',
    total_amount: '1250.50',
    amount: 3,
    item_number: 2.5,
    item_price: 500.2,
  };
  const draft = buildTruckExpenseDraft(expense);
  // The field shows 1250.50 rounded. An untouched draft must therefore send nothing, or merely
  // saving would turn the amount into 1251.
  expect(draft.amount).toBe('1,251');
  expect(buildTruckExpenseBody(expense, draft)).toEqual({});
  // The price follows from the new amount and the old quantity: 2000 / 2.5 = 800.
  expect(buildTruckExpenseBody(expense, { ...draft, amount: '2,000' })).toEqual({
    total_amount: 2000,
    item_number: 2.5,
    item_price: 800,
  });
});

it("puts another amount over a colleague's only with the second save", async () => {
  jest.useFakeTimers();
  const expense = { id: 'e1', truck_id: 'k1', expense_type_id: 'd', item_number: 2, total_amount: 1000 };
  // Each read returns quantity 4, while the edit below starts from quantity 2, as if a colleague
  // had changed it meanwhile.
  answerRequests(({ method }) => ({ data: method === 'GET' ? { data: [{ ...expense, item_number: 4 }] } : {} }));
  const viewModel = createTruckWorkspaceViewModel(createTrucksViewModel('token', 'u1'));
  startExpenseEdit(viewModel, expense);
  updateTruckExpenseDraft(viewModel, 'e1', { amount: '2,000' });
  // Returns the bodies of all PUT requests so far, not just those of this save. The save isn't
  // awaited, because it can only go on while the fake clock moves.
  const save = async () => {
    void saveTruckExpenseEdit(viewModel, 'k1', expense);
    await jest.advanceTimersByTimeAsync(60_000);
    return sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []));
  };
  // The first save finds that the expense has changed and writes nothing.
  expect(await save()).toEqual([]);
  // The second save goes through and uses the colleague's quantity: 2000 / 4 = 500.
  expect(await save()).toEqual([{ item_number: 4, item_price: 500, total_amount: 2000 }]);
});

it('keeps the owner for the next truck, but neither the plate, the trailer nor the GPS device', () => {
  const own = { registration_number: 'T 1', trailer_id: 't', gps_device_id: '77' };
  const next = truckCreateDraftForNextTruck({ ...EMPTY_TRUCK_DRAFT, ...own, owner_id: 'a' });
  // Comparing the whole draft also shows that nothing else was carried over.
  expect(next).toEqual({ ...EMPTY_TRUCK_DRAFT, owner_id: 'a' });
});

it('tells another owner of the same name from the present one', () => {
  const truck = { id: 't', owner_id: 'a', owner_display_name: 'Asha Juma', registration_name_id: 'n' };
  const { names } = buildTruckForm('t', truck, 'card');
  expect(buildTruckChange(truck, names, [])).toEqual({});
  // Only the id differs and the label stays the same, so a comparison of names would miss this
  // change.
  const toOther = { ...names, owner_id: 'b' };
  expect(buildTruckChange(truck, toOther, [])).toEqual({ owner: { id: 'b', label: 'Asha Juma', user: null } });
  // If the truck lacks the id of its registration name, the id is sent too, so that the name stays.
  const { registration_name_id: _, ...nameless } = truck;
  expect(buildTruckChange(nameless, toOther, [])).toMatchObject({ registrationName: { id: 'n', lastDayBefore: '' } });
});

it('finds an invoice by its number in any spelling, the exact one first, with each payment once', () => {
  // These numbers run from 15050 to 15850 and all contain 50, so they compete with the exact
  // match, which stands last in the list.
  const others = Array.from({ length: 9 }, (_, place) => ({ id: `x${place}`, invoice_number: `15${place}50` }));
  const invoice = { id: 'i', invoice_number: '000050', transactions: [{ id: 'p1', payment_date: '2026-03-05' }] };
  // Spaces, hyphens and leading zeros don't count, so both ` 000-50 ` and `000050` come down to
  // 50.
  expect(searchInvoicesByNumber([...others, invoice], ' 000-50 ')[0]).toBe(invoice);
  const payments = searchedInvoicePayments(invoice, [
    { id: 'p1', invoice_id: 'i' },
    { id: 'p2', invoice: { invoice_number: '50' }, payment_date: '2026-01-02' },
    { id: 'p3', invoice_number: '51' },
  ]);
  // p1 is both in the invoice and in the list but appears once, with the date from the invoice. p2
  // belongs by its number and comes first as the earlier payment; p3 has another number.
  expect(payments.map(({ id }) => id)).toEqual(['p2', 'p1']);
  // The flag also works as text in capitals. The bank amount is 1,000,000 × 1.18 = 1,180,000.
  const paid = { payment_date: '2026-03-05', amount_paid: 1_000_000, include_vat_on_bank_deposit: 'TRUE' };
  expect(formatInvoicePaymentDateAndAmounts(paid)).toBe(
    '2026-03-05 — TZS 1,000,000 · bank TZS 1,180,000 (incl. 18% VAT)',
  );
});

it('joins the trucks of the last visit with one that was opened before they were read', () => {
  const stored = withOpenTruck(withOpenTruck(NO_OPEN_TRUCKS, 'a', { id: 'a' }), 'b', null);
  // Stored trucks come first in the row, but the truck opened just now stays the active one, not b
  // from the last visit.
  const open = mergeOpenTrucks(stored, withOpenTruck(NO_OPEN_TRUCKS, 'c', null));
  expect(open).toMatchObject({ tabs: [{ truckId: 'a' }, { truckId: 'b' }, { truckId: 'c' }], activeTruckId: 'c' });
  // Closing the active truck moves to its neighbour b, while closing another one leaves the active
  // truck as it is.
  expect(removeOpenTruck(open, 'c').activeTruckId).toBe('b');
  expect(removeOpenTruck(open, 'a').activeTruckId).toBe('c');
  // Opening a truck again without a summary keeps the summary it already had.
  expect(withOpenTruck(open, 'a', null).tabs[0]?.truckSummary).toEqual({ id: 'a' });
});

it('follows days only once they were loaded, and never makes 0 of what was not read', () => {
  const days = { from: '2026-03-01', to: '2026-03-31' };
  expect(isPeriodPending({ ...NO_REPORT_PERIOD, chosen: days })).toBe(true);
  // One day of difference between the chosen and the loaded period is enough to count as pending.
  expect(isPeriodPending({ chosen: { ...days, to: '2026-03-30' }, applied: days })).toBe(true);
  const applied = getAppliedDateRange({ chosen: days, applied: days });
  // The trip's own total of 999 must not show up below, where the revenue comes from the invoices.
  const trip = { id: '1', start_date: '2026-03-02', total_trip_invoice: 999 };
  // `expenses` keeps its value from `EMPTY_TRUCK_DATA`, which stands for not read. The other lists
  // are given, and an empty one counts as read.
  const file = {
    ...EMPTY_TRUCK_DATA,
    trips: [trip],
    invoices: [
      { id: 'in', trip_id: '1', route_id: 'r', route_type: 'going', invoice_date: '2026-03-04', total_amount: 70 },
      { id: 'out', trip_id: '1', invoice_date: '2026-05-04', total_amount: 900 },
    ],
    indirectExpenses: [],
    transactions: [],
  };
  const show = createTruckViewBuilder();
  const input = { truckId: 't', routes: null, changes: 0, applied };
  // With the expenses unread, a profit of 70 would be wrong, so there are no totals at all.
  expect(show({ ...input, file }).totals).toBeNull();

  const view = show({ ...input, file: { ...file, expenses: [{ id: 'e', trip_id: '1', amount: 20 }] } });
  // The invoice of May lies outside March, so 70 remains, and 70 - 20 = 50. The expense has no
  // date of its own and still counts.
  expect(view.totals).toMatchObject({ tripInvoice: 70, routeExpense: 20, truckNetProfit: 50 });
  // The expense names no route, so it counts for the trip, while the route's expenses stay null
  // instead of 0.
  expect(buildTripCardFigures(view, trip, 0)).toMatchObject({
    revenue: 70,
    expenses: 20,
    invoiceCount: 1,
    // The trip has no routes of its own. This one comes from its invoice.
    routes: [{ id: 'r', type: 'GOING', revenue: 70, expenses: null }],
  });
});
