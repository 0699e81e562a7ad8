import type { RecordName } from '@/core/http/unconfirmedSubmission';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrNull, amountValue } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { isRequestKind, type RequestKind } from '@/records/requests/requestKinds';
import { readTimestamp } from '@/records/rowDates';
import { isDisposableQaRecord } from '@/records/testRecords';

/** A request in the approvals list. Texts may be empty, and amounts that can't be read are NaN. */
export interface ApprovalItem {
  /** Unique, even if the same request is in two lists. */
  readonly key: string;
  readonly id: string;
  /** Null if the server has a new kind of request. This version of the app can show it, but not decide it. */
  readonly category: RequestKind | null;
  readonly kind: string;
  readonly reference: string;
  readonly requesterId: string;
  readonly requesterName: string;
  readonly requesterRole: string;
  readonly purpose: string;
  readonly expenseType: string;
  readonly classification: string;
  readonly linkedExpense: string;
  readonly payee: string;
  /** "supplier", "requester" or another kind of recipient. */
  readonly recipientKind: string;
  readonly truck: string;
  readonly trailer: string;
  readonly route: string;
  readonly attachment: string;
  readonly currentStatus: string;
  readonly currentStatusLabel: string;
  readonly paymentState: string;
  readonly paymentStateLabel: string;
  /** Whether the signed-in user may approve the request now. Only the server decides this. */
  readonly isEligible: boolean;
  readonly ineligibleReason: string;
  readonly history: readonly string[];
  /** Day on which the request was made, as YYYY-MM-DD. Empty if the request has no history. */
  readonly requestedOn: string;
  readonly currency: string;
  readonly requested: number;
  readonly approved: number;
  readonly paid: number;
  readonly outstanding: number;
  /** Null if unknown. */
  readonly isDelivered: boolean | null;
  readonly recordedInLedger: number;
  readonly sent: number;
  readonly settlementFunding: string;
  readonly fundingSource: string;
  /** In shillings, like `totalDebit`. Null without a quote. */
  readonly fees: number | null;
  readonly totalDebit: number;
  readonly feePayer: string;
  /** The server's description of what the request books. */
  readonly postingEffect: string;
  /** What the truck owner can still withdraw, in shillings. Null for other requests. */
  readonly ownerAvailable: number | null;
  readonly ownerReserved: number;
  readonly availability: JsonRecord | null;
  /** True if the owner hasn't confirmed a payout account yet. */
  readonly lacksPayoutDetails: boolean;
  readonly payoutDestination: string;
  readonly verification: string;
  readonly blockedReason: string;
  /** True if Selcom pays this request after a separate review. */
  readonly hasOwnReview: boolean;
  readonly receipt: string;
  /** The search looks in `searchText`, the kind filter in `kindText`. Both are in lower case. */
  readonly searchText: string;
  readonly kindText: string;
  readonly isTestRecord: boolean;
  /** The request as the server sent it, for its summary. Always has a `category`. */
  readonly row: JsonRecord;
}

const PAYEE = fieldList('supplier_name', 'payee');
const RECEIPT = fieldList('provider_receipt', 'receipt');
const SEARCHED = fieldList(
  'requester_name',
  'purpose',
  'supplier_name',
  'truck',
  'payee',
  'classification_label',
  'current_status_label',
  'display_reference',
);
const KIND_TEXTS = fieldList(
  'kind',
  'classification',
  'classification_label',
  'expense_type',
  'purpose',
  'linked_expense_label',
);

/** `list` is the category in which the server lists the request. */
export function readApprovalItem(row: JsonRecord, list: string): ApprovalItem {
  const text = (name: string) => fieldText(row[name]);
  const category = text('category') || list;
  const amount = (name: string) => amountValue(row[name]);
  const searched = fieldTexts(row, SEARCHED).join(' ');
  const history = readRecords(row.approval_history);
  const times = history.flatMap(({ at }) => readTimestamp(at) ?? []);
  return {
    key: `${list}:${text('id')}`,
    id: text('id'),
    category: isRequestKind(category) ? category : null,
    kind: text('kind'),
    reference: text('display_reference'),
    requesterId: text('requester_id'),
    requesterName: text('requester_name'),
    requesterRole: text('requester_role'),
    purpose: text('purpose'),
    expenseType: text('expense_type'),
    classification: text('classification_label'),
    linkedExpense: text('linked_expense_label'),
    payee: firstFilledText(row, PAYEE),
    recipientKind: text('recipient_kind'),
    truck: text('truck'),
    trailer: text('trailer'),
    route: text('route'),
    attachment: text('attachment_name'),
    currentStatus: text('current_status'),
    currentStatusLabel: text('current_status_label'),
    paymentState: text('payment_state').toLowerCase(),
    paymentStateLabel: text('payment_state_label'),
    isEligible: row.eligible === true,
    ineligibleReason: text('ineligible_reason'),
    history: history.map(({ action, at }) => joinFilled([action, at].map(fieldText), ' ')),
    requestedOn: times.length > 0 ? businessDay(Math.min(...times)) : '',
    currency: text('currency') || 'TZS',
    requested: amount('requested_amount'),
    approved: amount('approved_amount'),
    paid: amount('paid_amount'),
    outstanding: amount('outstanding_amount'),
    isDelivered: typeof row.money_delivered === 'boolean' ? row.money_delivered : null,
    recordedInLedger: amount('ledger_recorded_amount'),
    sent: amount('money_sent_amount'),
    settlementFunding: text('settlement_funding'),
    fundingSource: text('funding_source'),
    fees: amountOrNull(row.fees_amount),
    totalDebit: amount('total_debit'),
    feePayer: text('fee_payer_label'),
    postingEffect: text('posting_effect'),
    ownerAvailable: amountOrNull(row.owner_available),
    ownerReserved: amount('owner_reserved'),
    availability: isJsonRecord(row.availability) ? row.availability : null,
    lacksPayoutDetails: row.payout_details_required === true,
    payoutDestination: text('payout_destination'),
    verification: text('verification_label'),
    blockedReason: text('payment_blocked_reason'),
    hasOwnReview: row.named_selcom_execute === true,
    receipt: firstFilledText(row, RECEIPT),
    searchText: searched.toLowerCase(),
    kindText: fieldTexts(row, KIND_TEXTS).join(' ').toLowerCase(),
    isTestRecord: isDisposableQaRecord(searched),
    row: { ...row, category },
  };
}

type RequestRecord = 'request' | 'diesel-request' | 'staff-expense' | 'transfer-request';

const RECORD_KINDS: Readonly<Record<RequestKind, RequestRecord>> = {
  salary_payment: 'request',
  salary_advance: 'request',
  mileage_overstay: 'request',
  diesel_fuel: 'diesel-request',
  expense_approval: 'staff-expense',
  supplier_payment: 'request',
  supplier_transfer: 'transfer-request',
  owner_payout: 'request',
};

/** The request's name in unconfirmed submissions, which must be the same on all screens. */
export function approvalRecordName({ category, id }: Pick<ApprovalItem, 'category' | 'id'>): RecordName {
  return `${category ? RECORD_KINDS[category] : 'request'}:${id}`;
}
