/*
 * Reads diesel requests and their fuel orders from the server's JSON, and sends the steps that
 * change a request. Replies become flat records of texts, which the formatters and the issue body
 * then work on. A step goes out through `sendDieselRequestAction`, which gives back a text only if
 * the step stays unconfirmed. That text is built from the request as it was reloaded, so the user
 * sees where the request stands.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay } from '@/core/time/businessTime';

/** A fuel order for a diesel request. Numbers are texts, as the server sends them. Missing values are ''. */
export interface FuelOrder {
  readonly id: string;
  readonly orderNumber: string;
  readonly date: string;
  readonly supplierName: string;
  readonly fuelType: string;
  readonly litres: string;
  readonly unitPrice: string;
  readonly currency: string;
  readonly total: string;
  readonly fuelingLocation: string;
  readonly instructions: string;
  /**
   * Sent as `stock_order_id` when issued litres are confirmed, which ties the issue to this order.
   */
  readonly stockOrderId: string;
}

/**
 * A driver's or the office's request for diesel. Suggested, approved, ordered and issued litres are separate
 * quantities.
 */
export interface DieselRequest {
  readonly id: string;
  readonly status: string;
  readonly origin: string;
  readonly suggestedLitres: string;
  readonly approvedLitres: string;
  readonly orderedLitres: string;
  readonly issuedLitres: string;
  readonly remainingToIssue: string;
  /**
   * The first choice for the litres in a new fuel order; if it is empty, the approved litres are
   * used.
   */
  readonly remainingToOrder: string;
  readonly truckPlate: string;
  readonly driverName: string;
  readonly tripNumber: string;
  readonly routeLabel: string;
  readonly orders: readonly FuelOrder[];
}

export async function fetchDieselRequest(token: string, id: string): Promise<DieselRequest> {
  const reply = await fetchAuthedResource(apiPath`/fleet/diesel-requests/${id}`, token);
  // Without this check, a reply of another shape would have no fields to read. The error leaves
  // the caller without a request instead of with a blank one.
  if (!isJsonRecord(reply)) throw new Error('Diesel request could not be loaded.');
  return readDieselRequest(reply);
}

export function readDieselRequest(row: JsonRecord): DieselRequest {
  const text = (name: string) => fieldText(row[name]);
  return {
    id: text('id'),
    status: text('status'),
    origin: text('origin'),
    suggestedLitres: text('suggestedLitres'),
    approvedLitres: text('approvedLitres'),
    orderedLitres: text('orderedLitres'),
    issuedLitres: text('issuedLitres'),
    remainingToIssue: text('remainingToIssue'),
    remainingToOrder: text('remainingToOrder'),
    truckPlate: text('truckPlate'),
    driverName: text('driverName'),
    tripNumber: text('tripNumber'),
    routeLabel: text('routeLabel'),
    orders: readRecords(row.orders).map(readFuelOrder),
  };
}

function readFuelOrder(row: JsonRecord): FuelOrder {
  const text = (name: string) => fieldText(row[name]);
  return {
    id: text('id'),
    orderNumber: text('orderNumber'),
    date: text('date'),
    supplierName: text('supplierName'),
    fuelType: text('fuelType'),
    litres: text('litres'),
    unitPrice: text('unitPrice'),
    currency: text('currency'),
    total: text('total'),
    fuelingLocation: text('fuelingLocation'),
    instructions: text('instructions'),
    stockOrderId: text('stockOrderId'),
  };
}

export function formatDieselQuantities({
  origin,
  orderedLitres,
  issuedLitres,
  remainingToIssue,
}: DieselRequest): string {
  // Only an empty quantity is replaced: '' becomes '0 L', while the text '0' is truthy and stays
  // as it is.
  const litres = (quantity: string) => `${quantity || '0'} L`;
  return `Origin: ${origin || 'driver'} · ordered ${litres(orderedLitres)} · issued ${litres(issuedLitres)} · remaining to issue ${litres(remainingToIssue)}`;
}

/** Whether the litres can be ordered and issued. */
export function isDieselRequestApproved({ status }: DieselRequest): boolean {
  // A partially issued request still counts, since it can have litres left to issue. Any other
  // status, including an empty one, gives false.
  return status === 'approved' || status === 'partially_issued';
}

export type DieselRequestAction = 'decide' | 'approved-litres' | 'issue' | 'fuel-order';

/**
 * The `Record` type requires a title for each action, so a new action without one doesn't compile.
 */
const STEP_TITLES: Readonly<Record<DieselRequestAction, string>> = {
  decide: 'The decision',
  'approved-litres': 'The litre change',
  issue: 'The confirmation of issued litres',
  'fuel-order': 'The fuel order',
};

/**
 * Sends a decision, a fuel order or a confirmation of issued litres. If the step stays unconfirmed, this returns a
 * message with the current state of the request, which `reload` has reloaded. `isDone` works as in `sendStepOnce`.
 */
export async function sendDieselRequestAction(
  token: string,
  id: string,
  step: DieselRequestAction,
  body: JsonRecord,
  reload: () => Promise<DieselRequest>,
  isDone?: (now: DieselRequest) => boolean,
): Promise<string | undefined> {
  // The step is also the last part of the path: 'decide' for request 7 goes to
  // /fleet/diesel-requests/7/decide.
  const path = `${apiPath`/fleet/diesel-requests/${id}`}/${step}`;
  // All steps of one request share the same `record` value, whatever the path and the body are.
  const end = await sendStepOnce(
    token,
    { record: `diesel-request:${id}`, path, body, title: STEP_TITLES[step] },
    reload,
    isDone,
  );
  // Undefined means that there is nothing to explain. Callers take it as confirmed and empty their
  // form, so an unclear end must always give a text.
  return end.status === 'unclear' ? formatUnconfirmedStep(end, formatDieselRequestStatus(end.currentState)) : undefined;
}

/** Describes the request's current state after an unconfirmed step. */
export function formatDieselRequestStatus({
  status,
  approvedLitres,
  orderedLitres,
  issuedLitres,
}: DieselRequest): string {
  // `createOfficeDieselViewModel` compares this text before and after a step to see whether the
  // request changed. A quantity that is left out here would also drop out of that comparison.
  // Because '' is written as '0', going from one to the other doesn't count as a change.
  const litres = `${approvedLitres || '0'} L approved, ${orderedLitres || '0'} L ordered, ${issuedLitres || '0'} L issued`;
  return `The request is ${codeToWords(status) || 'there'} now: ${litres}.`;
}

interface IssueForm {
  readonly issued: string;
  readonly supplier: string;
  readonly issuedOn: string;
  readonly receipt: string;
}

/** The cost is based on the order from the typed supplier, or else on the first order. */
export function buildDieselIssueBody(
  { issued, supplier, issuedOn, receipt }: IssueForm,
  orders: readonly FuelOrder[],
): JsonRecord {
  // Trimmed here because `isSameName` trims only its first argument.
  const typed = supplier.trim();
  const order = orders.find(({ supplierName }) => isSameName(supplierName, typed)) ?? orders[0];
  // The typed name is kept even if it matches no order. With orders from Depot (A) and Border Fuel
  // (B), ' border fuel' gives 'border fuel' with B, and 'Other' gives 'Other' with A. If nothing
  // is typed, the order's supplier is used.
  const name = typed || order?.supplierName;
  // Unreadable litres stay NaN in this body, so the caller has to check for it before sending.
  // `supplier_name` is left out entirely if there is no name, while an empty receipt or stock
  // order is sent as null.
  return {
    litres: parseAmountInput(issued),
    ...(name && { supplier_name: name }),
    issued_on: issuedOn || businessDay(),
    receipt_name: receipt.trim() || null,
    stock_order_id: order?.stockOrderId || null,
  };
}

/**
 * Ignores case, and spaces around `one`. `other` must already be trimmed.
 */
function isSameName(one: string, other: string): boolean {
  return one.trim().toLowerCase() === other.toLowerCase();
}
