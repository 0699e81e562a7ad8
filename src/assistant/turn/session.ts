import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { type AssistantDataSnapshot, readDataSnapshot } from '../actions/dataSnapshot';
import type { AssistantAction } from '../requests/assistantAction';
import { type ConversationMemory, emptyConversationMemory } from './conversationMemory';
import type { HandOut } from './handOut';
import type { AssistantTrailEntry } from './trail';

/** What a conversation keeps between two messages: it alone knows the fields. */
export type OpenDraft = JsonRecord;

/** With the words that asked for it: they may name WhatsApp. */
export type PendingAction = AssistantAction & { readonly askedWith?: string };

export interface LastOrder {
  /** Of the conversation that has booked it. */
  readonly slot: string;
  readonly draft: JsonRecord;
  /** Nothing was said since. */
  readonly isNew: boolean;
}

function lastOrderIn(stored: unknown): LastOrder | null {
  return isJsonRecord(stored) && isJsonRecord(stored.draft)
    ? { slot: fieldText(stored.slot), draft: stored.draft, isNew: stored.isNew === true }
    : null;
}

/** All that a talk carries from one message to the next. */
export interface AssistantSession {
  readonly balanceTransferDraft: OpenDraft | null;
  readonly invoiceCreateDraft: OpenDraft | null;
  readonly invoicePaymentDraft: OpenDraft | null;
  readonly supplierBalanceAddDraft: OpenDraft | null;
  readonly personalFinanceDraft: OpenDraft | null;
  readonly cashWithdrawDraft: OpenDraft | null;
  readonly supplierTopupDraft: OpenDraft | null;
  readonly truckEditDraft: OpenDraft | null;
  readonly slipBatchDraft: OpenDraft | null;
  readonly monthlyExpenseDraft: OpenDraft | null;
  /** What was booked last, for its voucher. */
  readonly lastBalanceTransfer: JsonRecord | null;
  readonly lastPersonalFinance: JsonRecord | null;
  /** The rows that were read last, for an export. */
  readonly lastDataSnapshot: AssistantDataSnapshot | null;
  /** What the last answer can be handed out as; null where it has no rows. */
  readonly handsOut: HandOut | null;
  /** What was previewed and waits for a yes. */
  readonly pendingAction: PendingAction | null;
  readonly expenseImport: OpenDraft | null;
  readonly customerInvoiceExpenseDraft: OpenDraft | null;
  readonly conversationMemory: ConversationMemory;
  /** The newest first. */
  readonly auditTrail: readonly AssistantTrailEntry[];
  readonly batchInvoicePayDraft: OpenDraft | null;
  readonly bankReconDraft: OpenDraft | null;
  readonly invoiceBatchCheckDraft: OpenDraft | null;
  readonly customerInvoiceStatementDraft: OpenDraft | null;
  /** Another reply stands below the summary of what waits: the next yes only brings it back. */
  readonly isSummaryPast: boolean;
  /** The other requests of a message, of which the first has asked something. */
  readonly laterRequests: readonly string[];
  /** What was booked last, for "the same for Gurudumu". */
  readonly lastOrder: LastOrder | null;
  /** A reconciliation may post small records by itself. */
  readonly autonomousPostEnabled: boolean;
}

export function emptyAssistantSession(): AssistantSession {
  return {
    balanceTransferDraft: null,
    invoiceCreateDraft: null,
    invoicePaymentDraft: null,
    supplierBalanceAddDraft: null,
    personalFinanceDraft: null,
    cashWithdrawDraft: null,
    supplierTopupDraft: null,
    truckEditDraft: null,
    slipBatchDraft: null,
    monthlyExpenseDraft: null,
    lastBalanceTransfer: null,
    lastPersonalFinance: null,
    lastDataSnapshot: null,
    handsOut: null,
    pendingAction: null,
    expenseImport: null,
    customerInvoiceExpenseDraft: null,
    conversationMemory: emptyConversationMemory(),
    auditTrail: [],
    batchInvoicePayDraft: null,
    bankReconDraft: null,
    invoiceBatchCheckDraft: null,
    customerInvoiceStatementDraft: null,
    isSummaryPast: false,
    laterRequests: [],
    lastOrder: null,
    autonomousPostEnabled: false,
  };
}

/** The session as it was stored; what it lacks starts empty. */
export function readStoredSession(stored: JsonRecord): AssistantSession {
  return {
    balanceTransferDraft: openDraftIn(stored.balanceTransferDraft),
    invoiceCreateDraft: openDraftIn(stored.invoiceCreateDraft),
    invoicePaymentDraft: openDraftIn(stored.invoicePaymentDraft),
    supplierBalanceAddDraft: openDraftIn(stored.supplierBalanceAddDraft),
    personalFinanceDraft: openDraftIn(stored.personalFinanceDraft),
    cashWithdrawDraft: openDraftIn(stored.cashWithdrawDraft),
    supplierTopupDraft: openDraftIn(stored.supplierTopupDraft),
    truckEditDraft: openDraftIn(stored.truckEditDraft),
    slipBatchDraft: openDraftIn(stored.slipBatchDraft),
    monthlyExpenseDraft: openDraftIn(stored.monthlyExpenseDraft),
    lastBalanceTransfer: openDraftIn(stored.lastBalanceTransfer),
    lastPersonalFinance: openDraftIn(stored.lastPersonalFinance),
    lastDataSnapshot: readDataSnapshot(stored.lastDataSnapshot),
    handsOut: isStoredAction(stored.handsOut) ? stored.handsOut : null,
    pendingAction: isStoredAction(stored.pendingAction) ? stored.pendingAction : null,
    expenseImport: openDraftIn(stored.expenseImport),
    customerInvoiceExpenseDraft: openDraftIn(stored.customerInvoiceExpenseDraft),
    conversationMemory: isJsonRecord(stored.conversationMemory) ? stored.conversationMemory : emptyConversationMemory(),
    auditTrail: trailIn(stored.auditTrail),
    batchInvoicePayDraft: openDraftIn(stored.batchInvoicePayDraft),
    bankReconDraft: openDraftIn(stored.bankReconDraft),
    invoiceBatchCheckDraft: openDraftIn(stored.invoiceBatchCheckDraft),
    customerInvoiceStatementDraft: openDraftIn(stored.customerInvoiceStatementDraft),
    isSummaryPast: stored.isSummaryPast === true,
    laterRequests: Array.isArray(stored.laterRequests) ? stored.laterRequests.map(fieldText) : [],
    lastOrder: lastOrderIn(stored.lastOrder),
    autonomousPostEnabled: stored.autonomousPostEnabled === true,
  };
}

function openDraftIn(stored: unknown): OpenDraft | null {
  return isJsonRecord(stored) ? stored : null;
}

/** Its fields are those that this app stored; what an unknown kind asks for isn't run. */
function isStoredAction(stored: unknown): stored is PendingAction {
  return isJsonRecord(stored) && typeof stored.kind === 'string';
}

function trailIn(stored: unknown): readonly AssistantTrailEntry[] {
  const entries: readonly unknown[] = Array.isArray(stored) ? stored : [];
  return entries.filter(isTrailEntry);
}

function isTrailEntry(stored: unknown): stored is AssistantTrailEntry {
  return isJsonRecord(stored) && ['at', 'userLabel', 'command'].every((field) => typeof stored[field] === 'string');
}
