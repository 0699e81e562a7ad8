import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import type { DeliveryProofForm } from '../delivery/deliveryProof';
import { EMPTY_TRIP_EXPENSE_DRAFT, type TripExpenseDraft } from '../expenses/tripExpenseDraft';
import { EMPTY_ROUTE_INVOICE_DRAFT, type RouteInvoiceDraft } from '../invoices/routeInvoiceDraft';
import { EMPTY_ROUTE_DRAFT, type FieldErrors, NO_CHOICE, type RouteDraft } from './routeDraft';

export interface TripDraft {
  readonly truck: ListChoice;
  readonly driver: ListChoice;
  readonly startDate: string;
  readonly description: string;
}

/**
 * Everything that is typed on the trips screen, because its cards are removed when they are scrolled away. Only one
 * form of each kind can be open.
 */
export interface TripForms {
  readonly isTripOpen: boolean;
  readonly trip: TripDraft;
  readonly tripErrors: FieldErrors;
  /** The trip to which the user is adding a route. */
  readonly newRouteTripId: string;
  readonly newRoute: RouteDraft;
  readonly newRouteErrors: FieldErrors;
  readonly editedRoute: JsonRecord | null;
  readonly routeEdit: RouteDraft;
  readonly routeEditErrors: FieldErrors;
  /** The route whose truck or driver the user is changing. */
  readonly assignedRouteId: string;
  readonly assignedTruck: ListChoice;
  readonly assignedDriver: ListChoice;
  /** The route's truck and driver when the form was opened. */
  readonly assignedBefore: JsonRecord;
  readonly stages: ReadonlyMap<string, string>;
  readonly borders: ReadonlyMap<string, string>;
  readonly proofs: ReadonlyMap<string, DeliveryProofForm>;
  /** The route to which the user is adding an expense. */
  readonly newExpenseRouteId: string;
  readonly newExpense: TripExpenseDraft;
  readonly newExpenseErrors: FieldErrors;
  /** Identifies the new expense while its form is open, even if the user changes all its values. */
  readonly newExpenseForm: string;
  readonly editedExpense: JsonRecord | null;
  readonly expenseEdit: TripExpenseDraft;
  readonly expenseEditErrors: FieldErrors;
  /** The route of the typed invoice. It stays when the form is closed. */
  readonly invoicedRouteId: string;
  readonly isInvoiceOpen: boolean;
  readonly invoice: RouteInvoiceDraft;
  readonly invoiceErrors: FieldErrors;
  /** The numbers of the invoices that were just created, by the id of their route. */
  readonly savedInvoices: ReadonlyMap<string, string>;
}

/** The name of the change that creates a trip. */
export const SAVING_NEW_TRIP = 'new-trip';

export const EMPTY_TRIP_DRAFT: TripDraft = { truck: NO_CHOICE, driver: NO_CHOICE, startDate: '', description: '' };

export const EMPTY_TRIP_FORMS: TripForms = {
  isTripOpen: false,
  trip: EMPTY_TRIP_DRAFT,
  tripErrors: {},
  newRouteTripId: '',
  newRoute: EMPTY_ROUTE_DRAFT,
  newRouteErrors: {},
  editedRoute: null,
  routeEdit: EMPTY_ROUTE_DRAFT,
  routeEditErrors: {},
  assignedRouteId: '',
  assignedTruck: NO_CHOICE,
  assignedDriver: NO_CHOICE,
  assignedBefore: {},
  stages: new Map(),
  borders: new Map(),
  proofs: new Map(),
  newExpenseRouteId: '',
  newExpense: EMPTY_TRIP_EXPENSE_DRAFT,
  newExpenseErrors: {},
  newExpenseForm: '',
  editedExpense: null,
  expenseEdit: EMPTY_TRIP_EXPENSE_DRAFT,
  expenseEditErrors: {},
  invoicedRouteId: '',
  isInvoiceOpen: false,
  invoice: EMPTY_ROUTE_INVOICE_DRAFT,
  invoiceErrors: {},
  savedInvoices: new Map(),
};
