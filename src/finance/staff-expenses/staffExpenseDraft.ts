/*
 * Holds the typed state of an expense line and turns it into errors, key parts and a request body.
 * Amounts stay text while the user types and are parsed by each function that needs a number. The
 * total is calculated in one place for the check of the requested payment and for its default, so
 * the two agree. The module also compares listed lines with a body and reads the open routes of a
 * truck. Its functions are pure and leave the store to their callers.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import type { StaffExpenseLine } from './staffExpenseLine';

/**
 * `expense_and_pay` also requests a payment. Only then is the `asked` amount checked and sent.
 */
export type StaffExpenseIntent = 'expense_only' | 'expense_and_pay';

export interface StaffExpenseDraft {
  readonly intent: StaffExpenseIntent;
  readonly supplier: PickerChoice;
  readonly item: string;
  readonly quantity: string;
  readonly price: string;
  readonly currency: string;
  /**
   * The payment wanted, as typed. If it is empty, the body requests the full total.
   */
  readonly asked: string;
  readonly date: string;
  readonly truck: PickerChoice;
  /**
   * Only `trip` needs a route, and only then are the route and the expense type sent.
   */
  readonly chargeTo: 'indirect' | 'trip';
  readonly expenseType: string;
  readonly route: string;
  readonly sourceKind: string;
  readonly sourceRef: string;
  readonly attachment: string;
}

/**
 * An empty id means that nothing is chosen, even if the label holds typed text.
 */
export const EMPTY_CHOICE: PickerChoice = { id: '', label: '' };

export function createStaffExpenseDraft(date: string): StaffExpenseDraft {
  return {
    intent: 'expense_only',
    supplier: EMPTY_CHOICE,
    item: '',
    quantity: '1',
    price: '',
    currency: 'TZS',
    asked: '',
    date,
    truck: EMPTY_CHOICE,
    chargeTo: 'indirect',
    expenseType: '',
    route: '',
    sourceKind: 'purchase',
    sourceRef: '',
    attachment: '',
  };
}

/** NaN if the quantity or the price isn't a number. */
export function calculateExpenseTotal({ quantity, price }: StaffExpenseDraft): number {
  // Rounds the product and not the factors, so a quantity of 0.5 at 1,001 gives 500.5 and then
  // 501.
  return Math.round(parseAmountInput(quantity) * parseAmountInput(price));
}

export type StaffExpenseDraftErrors = Partial<Readonly<Record<keyof StaffExpenseDraft, string>>>;

/** Returns an error message for each invalid field, in the order of the form. `noRoute` says why there is no route. */
export function validateStaffExpenseDraft(entry: StaffExpenseDraft, noRoute: string): StaffExpenseDraftErrors {
  const total = calculateExpenseTotal(entry);
  const [quantity, price] = [parseAmountInput(entry.quantity), parseAmountInput(entry.price)];
  const asked = parseAmountInput(entry.asked);
  // A price of zero is allowed, but the quantity must be above zero. NaN fails both comparisons,
  // so unreadable text is refused as well.
  const isPriced = quantity > 0 && price >= 0;
  const isAsked = entry.intent === 'expense_and_pay';
  // The message for quantity and price goes to the field at fault: with a quantity of 3 and an
  // unreadable price it is `price`, without a quantity it is `quantity`. If the total is NaN,
  // `asked > total` is false, so the user sees only the message about the price or quantity.
  return {
    ...(!entry.supplier.id && { supplier: 'Choose an assigned supplier.' }),
    ...(!entry.item.trim() && { item: 'Enter the item description.' }),
    ...(!isPriced && { [quantity > 0 ? 'price' : 'quantity']: 'Enter quantity and unit price.' }),
    ...(!entry.truck.id && { truck: 'Choose the truck this line charges.' }),
    ...(entry.chargeTo === 'trip' &&
      !entry.route && { route: noRoute || 'Choose the correct open route. HARBO will not pick one.' }),
    ...(isAsked && Number.isNaN(asked) && { asked: UNREADABLE_AMOUNT }),
    ...(isAsked && asked > total && { asked: 'Requested payment cannot exceed the expense amount.' }),
  };
}

/** The values that identify a line, so that a retry doesn't save it twice. */
export function expenseKeyParts(entry: StaffExpenseDraft): readonly string[] {
  const { supplier, truck, date, item, price, quantity, intent, route } = entry;
  return [supplier.id, truck.id, date, item, price, quantity, intent, route];
}

export function buildStaffExpenseBody(entry: StaffExpenseDraft, requestId: string): JsonRecord {
  // Guards the route and the expense type, so values left over from a trip are not sent with an
  // indirect charge.
  const isOfTrip = entry.chargeTo === 'trip';
  // Optional references that are empty are sent as null. The caller must validate first, because
  // an unreadable quantity or price would go into the body as NaN.
  return {
    request_id: requestId || null,
    supplier_id: entry.supplier.id,
    truck_id: entry.truck.id,
    route_id: (isOfTrip && entry.route) || null,
    item_description: entry.item,
    quantity: parseAmountInput(entry.quantity),
    unit_price: parseAmountInput(entry.price),
    expense_date: entry.date,
    attachment_name: entry.attachment,
    source_kind: entry.sourceKind,
    source_ref: entry.sourceRef || null,
    charge_to: entry.chargeTo,
    entry_intent: entry.intent,
    currency: entry.currency,
    requested_payment_amount:
      entry.intent === 'expense_and_pay'
        ? entry.asked
          ? parseAmountInput(entry.asked)
          : calculateExpenseTotal(entry)
        : null,
    expense_type_id: (isOfTrip && entry.expenseType) || null,
  };
}

/** Whether a listed line has the values of this request, as far as the list shows them. */
export function matchesExpenseRequest(line: StaffExpenseLine, body: JsonRecord): boolean {
  // Calculated from the body in the same way as the total of the draft. A quantity of 3 at 1000
  // matches a listed total of 3000. If either number is missing or unreadable, the result is NaN
  // and no line matches.
  const total = Math.round(Number(body.quantity) * Number(body.unit_price));
  return (
    line.supplierId === body.supplier_id &&
    plain(line.item) === plain(String(body.item_description)) &&
    line.date === body.expense_date &&
    Math.round(line.total) === total
  );
}

/**
 * Makes descriptions equal that differ only in case or outer spaces, such as `Oil ` and `oil`.
 */
function plain(text: string): string {
  return text.trim().toLowerCase();
}

export interface OpenRouteOptions {
  readonly routes: readonly PickerChoice[];
  /** Why there are no routes, or empty. */
  readonly message: string;
}

/**
 * Used when no routes are needed, so there is no reason to explain either.
 */
export const EMPTY_ROUTE_OPTIONS: OpenRouteOptions = { routes: [], message: '' };

/**
 * A reply that is not a record gives empty values instead of an error.
 */
export function readOpenRouteOptions(reply: unknown): OpenRouteOptions {
  const { routes, none_open_message } = isJsonRecord(reply) ? reply : {};
  return {
    routes: readRecords(routes).map((route) => ({ id: fieldText(route.id), label: routeText(route) })),
    message: fieldText(none_open_message),
  };
}

function routeText(route: JsonRecord): string {
  const text = (name: string) => fieldText(route[name]);
  const path = [text('trip_reference'), text('route_reference'), text('origin'), '→', text('destination')];
  // The server's own label wins. The text built from references, places and status is used only if
  // that label is empty.
  return text('label') || joinFilled([...path, text('route_status')], ' ');
}
