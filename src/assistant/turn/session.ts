import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { isModuleId } from '@/core/navigation/moduleIds';

import { type AssistantDataSnapshot, readDataSnapshot } from '../actions/dataSnapshot';
import type { AssistantAction } from '../requests/assistantAction';
import { type ConversationMemory, emptyConversationMemory } from './conversationMemory';
import type { ExportableAnswer } from './exportableAnswer';
import type { AssistantTrailEntry } from './trail';

/** A draft as it is saved between two messages. Only the conversation that it belongs to knows its fields. */
export type SavedDraft = JsonRecord;

/** `askedWith` is the user's request, which may mention WhatsApp. */
export type PendingAction = AssistantAction & { readonly askedWith?: string };

export interface LastCommand {
  /** The slot of the conversation that has saved the record. */
  readonly slot: string;
  readonly draft: JsonRecord;
  /** Whether the user has said nothing since. */
  readonly isNew: boolean;
}

function lastOrderIn(stored: unknown): LastCommand | null {
  return isJsonRecord(stored) && isJsonRecord(stored.draft)
    ? { slot: fieldText(stored.slot), draft: stored.draft, isNew: stored.isNew === true }
    : null;
}

/** Everything that the assistant has to know for the next message. */
export interface AssistantSession {
  readonly balanceTransferDraft: SavedDraft | null;
  readonly invoiceCreateDraft: SavedDraft | null;
  readonly invoicePaymentDraft: SavedDraft | null;
  readonly supplierBalanceAddDraft: SavedDraft | null;
  readonly personalFinanceDraft: SavedDraft | null;
  readonly cashWithdrawDraft: SavedDraft | null;
  readonly supplierTopupDraft: SavedDraft | null;
  readonly truckEditDraft: SavedDraft | null;
  readonly slipBatchDraft: SavedDraft | null;
  readonly monthlyExpenseDraft: SavedDraft | null;
  /** The last saved records, for their vouchers. */
  readonly lastBalanceTransfer: JsonRecord | null;
  readonly lastPersonalFinance: JsonRecord | null;
  /** The rows of the last answer, for an export. */
  readonly lastDataSnapshot: AssistantDataSnapshot | null;
  /** What the last answer can be exported as. Null if there is nothing to export. */
  readonly handsOut: ExportableAnswer | null;
  /** An action that was shown to the user and waits for a yes. */
  readonly pendingAction: PendingAction | null;
  readonly expenseImport: SavedDraft | null;
  readonly customerInvoiceExpenseDraft: SavedDraft | null;
  readonly conversationMemory: ConversationMemory;
  /** Newest first. */
  readonly auditTrail: readonly AssistantTrailEntry[];
  readonly batchInvoicePayDraft: SavedDraft | null;
  readonly bankReconDraft: SavedDraft | null;
  readonly invoiceBatchCheckDraft: SavedDraft | null;
  readonly customerInvoiceStatementDraft: SavedDraft | null;
  /**
   * Whether another reply stands below the summary that waits for a yes. The next yes then only shows the summary
   * again.
   */
  readonly isSummaryPast: boolean;
  /** The remaining requests of a message. They wait because an earlier one needs an answer. */
  readonly laterRequests: readonly string[];
  /** The last saved record, for requests such as "the same for Gurudumu". */
  readonly lastOrder: LastCommand | null;
  /** Whether the reconciliation may save small records without asking. */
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

/** Reads a saved session. Missing fields get their default value. */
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

function openDraftIn(stored: unknown): SavedDraft | null {
  return isJsonRecord(stored) ? stored : null;
}

/**
 * Checks little, because the app itself saved the action, and never runs one of an unknown kind. But an update may have
 * removed the module.
 */
function isStoredAction(stored: unknown): stored is PendingAction {
  if (!isJsonRecord(stored) || typeof stored.kind !== 'string') return false;
  return stored.moduleId === undefined || isModuleId(fieldText(stored.moduleId));
}

function trailIn(stored: unknown): readonly AssistantTrailEntry[] {
  const entries: readonly unknown[] = Array.isArray(stored) ? stored : [];
  return entries.filter(isTrailEntry);
}

function isTrailEntry(stored: unknown): stored is AssistantTrailEntry {
  return isJsonRecord(stored) && ['at', 'userLabel', 'command'].every((field) => typeof stored[field] === 'string');
}
