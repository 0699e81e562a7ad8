import { isSameData } from '@/core/json/isSameData';

import { buildTripExpenseDraft, EMPTY_TRIP_EXPENSE_DRAFT } from '../expenses/tripExpenseDraft';
import { EMPTY_ROUTE_INVOICE_DRAFT } from '../invoices/routeInvoiceDraft';
import { buildRouteBody, buildRouteDraft, EMPTY_ROUTE_DRAFT } from './routeDraft';
import { EMPTY_TRIP_DRAFT, type TripForms } from './tripForms';

/** Returns true if an open form contains something that the user has typed or chosen, and not saved. */
export function hasHalfTypedForm(forms: TripForms): boolean {
  const { editedRoute, assignedTruck, assignedDriver } = forms;
  const assigned = { truck_id: assignedTruck.id, driver_id: assignedDriver.id };
  return (
    hasHalfTypedExpense(forms) ||
    (forms.isTripOpen && !isSameData(forms.trip, EMPTY_TRIP_DRAFT)) ||
    (forms.newRouteTripId !== '' && !isSameData(forms.newRoute, EMPTY_ROUTE_DRAFT)) ||
    (forms.isInvoiceOpen && !isSameData(forms.invoice, EMPTY_ROUTE_INVOICE_DRAFT)) ||
    (forms.assignedRouteId !== '' && !isSameData(assigned, forms.assignedBefore)) ||
    // The customer's name may have loaded after the form was opened, so only the id counts.
    (editedRoute !== null &&
      !isSameData(buildRouteBody('', forms.routeEdit), buildRouteBody('', buildRouteDraft(editedRoute, new Map())))) ||
    [...forms.proofs.values()].some(
      ({ isSaved, receiver, received, loaded, note }) => !isSaved && `${receiver}${received}${loaded}${note}` !== '',
    )
  );
}

export function hasHalfTypedExpense({ newExpense, editedExpense, expenseEdit }: TripForms): boolean {
  const unchanged = editedExpense === null ? EMPTY_TRIP_EXPENSE_DRAFT : buildTripExpenseDraft(editedExpense);
  return !isSameData(newExpense, EMPTY_TRIP_EXPENSE_DRAFT) || !isSameData(expenseEdit, unchanged);
}
