import type { RecordName } from '@/core/http/unconfirmedSubmission';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { isPayAttemptPending, type PayAttempt, readPayAttempt } from '@/records/payouts/payAttempt';

export type ObligationKind = 'payment_request' | 'owner_payout' | 'stock_order';

export interface RequestEvent {
  readonly at: string;
  readonly action: string;
  readonly by: string;
}

/** An approved request or order that the company still has to pay. Amounts are whole numbers. */
export interface PaymentQueueItem {
  readonly kind: ObligationKind;
  readonly id: string;
  readonly amount: number;
  readonly outstanding: number;
  readonly currency: string;
  readonly payee: string;
  readonly reference: string;
  readonly paid: number;
  readonly original: number;
  readonly supplierId: string;
  readonly supplierAvailable: number;
  /** True if the request can only be paid after a separate review with Selcom. */
  readonly namedSelcom: boolean;
  /** Whether the item can be paid together with others. */
  readonly batchEligible: boolean;
  readonly note: string;
  readonly ineligibleReason: string;
  readonly purpose: string;
  readonly attachmentName: string;
  readonly history: readonly RequestEvent[];
  readonly requesterId: string;
  readonly requesterRole: string;
  readonly institutionCode: string;
  /** Contains digits of the recipient's account, to tell accounts apart. */
  readonly destinationFingerprint: string;
  readonly paymentState: string;
  readonly lastAttempt: PayAttempt | null;
  readonly selcomDestinationReady: boolean;
  readonly fundingSource: string;
  readonly feePayer: string;
  readonly requestType: string;
  /** Id of the stock order that this request pays. May be empty. */
  readonly linkedOrderId: string;
  readonly orderDate: string;
  readonly description: string;
  /** The payment provider's receipt. May be empty. */
  readonly receipt: string;
  readonly isDelivered: boolean;
}

const AMOUNT = fieldList('outstanding_amount', 'approved_amount', 'amount');
const KIND = fieldList('category', 'type', 'kind');
const ORIGINAL = fieldList('requested_amount', 'amount');
const PAYEE = fieldList('payee', 'requester_name');
const REFERENCE = fieldList('display_reference', 'purpose');
const LINKED_ORDER = fieldList('order_id', 'linked_order_id');
const DATE = fieldList('order_date', 'created_at');
const DESCRIPTION = fieldList('item_description', 'purpose', 'display_reference');
const RECEIPT = fieldList('provider_receipt', 'receipt', 'providerRef');
const EVENT_TIME = fieldList('created_at', 'at');
const EVENT_ACTOR = fieldList('actor_id', 'by');

/** Unique among all items. An order and a request may have the same id. */
export function paymentItemKey({ kind, id }: Pick<PaymentQueueItem, 'kind' | 'id'>): string {
  return `${kind}:${id}`;
}

/**
 * The item's name in unconfirmed submissions. "payment_request" and "owner_payout" share a name, because lists mix them
 * up.
 */
export function obligationRecordName({ kind, id }: { readonly kind: string; readonly id: string }): RecordName {
  return kind === 'stock_order' ? `stock-order:${id}` : `request:${id}`;
}

/** Reads a row of the settlement list, which already has our field names. */
export function readPaymentQueueItem(row: JsonRecord): PaymentQueueItem {
  const text = (name: string) => fieldText(row[name]);
  const outstanding = wholeAmount(row.outstanding ?? row.amount);
  return {
    kind:
      text('kind') === 'stock_order' || text('kind') === 'owner_payout' ? readKind(text('kind')) : 'payment_request',
    id: text('id'),
    amount: wholeAmount(row.amount ?? row.outstanding),
    outstanding,
    currency: text('currency') || 'TZS',
    payee: text('payee'),
    reference: text('reference') || text('id'),
    paid: wholeAmount(row.paid),
    original: wholeAmount(row.original ?? outstanding),
    supplierId: text('supplierId'),
    supplierAvailable: wholeAmount(row.supplierAvailable),
    namedSelcom: row.namedSelcom === true,
    batchEligible: row.batchEligible !== false,
    note: text('note'),
    ineligibleReason: text('ineligibleReason'),
    purpose: text('purpose'),
    attachmentName: text('attachmentName'),
    history: readRequestEvents(row.history),
    requesterId: text('requesterId'),
    requesterRole: text('requesterRole'),
    institutionCode: text('institutionCode'),
    destinationFingerprint: text('destinationFingerprint'),
    paymentState: text('paymentState'),
    lastAttempt: readPayAttempt(row.lastAttempt),
    selcomDestinationReady: row.selcomDestinationReady === true,
    fundingSource: text('fundingSource').toLowerCase() || 'selcom_disbursement',
    feePayer: text('feePayer').toLowerCase(),
    requestType: text('requestType'),
    linkedOrderId: text('linkedOrderId'),
    orderDate: text('orderDate').slice(0, 10),
    description: text('description'),
    receipt: firstFilledText(row, RECEIPT),
    isDelivered: row.money_delivered === true,
  };
}

/** Reads a row of the approved requests. Null if there is nothing to pay. */
export function awaitingToQueueItem(row: JsonRecord): PaymentQueueItem | null {
  const text = (name: string) => fieldText(row[name]);
  const id = text('id');
  const outstanding = Math.round(amountValue(firstPresent(row, AMOUNT)));
  const kind = firstPresentText(row, KIND) === 'owner_payout' ? 'owner_payout' : 'payment_request';
  if (!id || !(outstanding > 0 && Number.isFinite(outstanding)) || isReportedPaid(row)) return null;
  if (kind === 'payment_request' && row.pay_eligible !== true) return null;

  const institutionCode = text('destination_institution_code');
  const destinationFingerprint = text('destination_account_fingerprint');
  const reason = text('pay_ineligible_reason');
  const paysOrder = text('posted_expense_kind') === 'stock_order' && text('posted_expense_id');
  return {
    kind,
    id,
    amount: outstanding,
    outstanding,
    currency: text('currency') || 'TZS',
    payee: firstFilledText(row, PAYEE) || 'Payee',
    reference: firstFilledText(row, REFERENCE) || id,
    paid: wholeAmount(row.paid_amount),
    original: wholeAmount(firstPresent(row, ORIGINAL)),
    supplierId: text('supplier_id'),
    supplierAvailable: wholeAmount(row.supplier_available),
    namedSelcom: false,
    batchEligible: row.pay_eligible === true,
    note: reason,
    ineligibleReason: reason,
    purpose: text('purpose'),
    attachmentName: text('attachment_name'),
    history: readRequestEvents(row.approval_history),
    requesterId: text('requester_id'),
    requesterRole: text('requester_role'),
    institutionCode,
    destinationFingerprint,
    paymentState: text('payment_state'),
    lastAttempt: readPayAttempt(row.last_attempt),
    selcomDestinationReady:
      row.selcom_destination_ready === true || hasIdentifiableAccount({ institutionCode, destinationFingerprint }),
    fundingSource: text('funding_source').toLowerCase() || 'selcom_disbursement',
    feePayer: text('fee_payer_label').toLowerCase(),
    requestType: firstPresentText(row, KIND) || text('kind'),
    linkedOrderId: paysOrder || firstFilledText(row, LINKED_ORDER),
    orderDate: firstFilledText(row, DATE).slice(0, 10),
    description: firstFilledText(row, DESCRIPTION),
    receipt: firstFilledText(row, RECEIPT),
    isDelivered: false,
  };
}

/**
 * Adds the approved requests to the queue, without duplicates. If an item is in both lists, its last payment attempt
 * comes from the approved requests. Paid items are removed.
 */
export function mergePaymentQueue(
  items: readonly PaymentQueueItem[],
  awaitingRows: readonly JsonRecord[] = [],
): readonly PaymentQueueItem[] {
  let queue = [...items];
  for (const row of awaitingRows) {
    const id = fieldText(row.id);
    if (isReportedPaid(row)) {
      // A stock order with the same id is a different debt.
      queue = queue.filter((item) => item.id !== id || item.kind === 'stock_order');
      continue;
    }
    const item = awaitingToQueueItem(row);
    const index = queue.findIndex((known) => known.id === id);
    const known = queue[index];
    if (item && !known) queue.push(item);
    else if (item?.lastAttempt && known) queue[index] = { ...known, lastAttempt: item.lastAttempt };
  }
  return queue.filter(({ lastAttempt }) => lastAttempt?.result !== 'completed');
}

export function isCombinedPaySelectable(item: PaymentQueueItem): boolean {
  const { batchEligible, namedSelcom, paymentState, lastAttempt } = item;
  if (!batchEligible || namedSelcom || ['paid', 'processing'].includes(paymentState)) return false;
  return lastAttempt?.result !== 'completed' && !isPayAttemptPending(lastAttempt);
}

/** Whether Selcom can pay to the item's saved account. */
export function hasVerifiedSelcomDestination(item: PaymentQueueItem): boolean {
  return item.selcomDestinationReady || hasIdentifiableAccount(item);
}

/** Whether we know the institution and enough digits to identify the account. */
export function hasIdentifiableAccount({
  institutionCode,
  destinationFingerprint,
}: Pick<PaymentQueueItem, 'institutionCode' | 'destinationFingerprint'>): boolean {
  return institutionCode !== '' && extractDigits(destinationFingerprint).length >= 6;
}

export function extractDigits(text: string): string {
  return text.replace(/\D/g, '');
}

export function readRequestEvents(value: unknown): readonly RequestEvent[] {
  return readRecords(value).map((event) => ({
    at: textOf(event, EVENT_TIME),
    action: fieldText(event.action),
    by: textOf(event, EVENT_ACTOR),
  }));
}

function textOf(record: JsonRecord, fields: FieldList): string {
  return fieldText(firstPresent(record, fields));
}

function isReportedPaid(row: JsonRecord): boolean {
  const attempt = isJsonRecord(row.last_attempt) ? readPayAttempt(row.last_attempt) : null;
  return attempt?.result === 'completed' || row.money_delivered === true || row.payment_state === 'paid';
}

function readKind(kind: string): ObligationKind {
  return kind === 'stock_order' ? 'stock_order' : 'owner_payout';
}

function wholeAmount(value: unknown): number {
  return Math.round(amountOrZero(value));
}
