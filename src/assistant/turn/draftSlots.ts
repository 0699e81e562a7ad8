import type { JsonRecord } from '@/core/json/jsonRecord';

import { readYesOrNo } from '../reading/readYesOrNo';
import { findExportableAnswer } from './exportableAnswer';
import { type AssistantSession, emptyAssistantSession } from './session';

export type DraftSlot = {
  [Slot in keyof AssistantSession]: Slot extends `${string}Draft` | 'expenseImport' ? Slot : never;
}[keyof AssistantSession];

/**
 * "Money" drafts lead to a record in the books. "Work", such as a reconciliation, stays open while the user completes a
 * money draft that was started from it.
 */
type DraftSort = 'money' | 'slips' | 'work';

interface SlotRules {
  readonly sort: DraftSort;
  /** What the note calls the draft when another request closes it. Empty if no other request may close it. */
  label(draft: JsonRecord): string;
}

function slot(sort: DraftSort, label: string | SlotRules['label']): SlotRules {
  return { sort, label: typeof label === 'string' ? () => label : label };
}

/** If several drafts are open, the first one in this order is named. */
const SLOTS: Readonly<Record<DraftSlot, SlotRules>> = {
  expenseImport: slot('work', 'kuagiza faili ya matumizi'),
  customerInvoiceExpenseDraft: slot('work', ''),
  slipBatchDraft: slot('slips', (draft) => (draft.awaitingActionChoice ? 'kuchagua aina ya slip' : '')),
  balanceTransferDraft: slot('money', 'balance transfer'),
  invoiceCreateDraft: slot('money', 'kuunda invoice'),
  invoicePaymentDraft: slot('money', 'kulipa invoice'),
  supplierBalanceAddDraft: slot('money', 'kuongeza salio la supplier'),
  personalFinanceDraft: slot('money', ({ kind }) => (kind === 'revenue' ? 'personal revenue' : 'personal expense')),
  cashWithdrawDraft: slot('money', 'cash withdraw'),
  supplierTopupDraft: slot('money', 'supplier topup'),
  truckEditDraft: slot('money', 'kubadilisha lori'),
  monthlyExpenseDraft: slot('money', ({ mode }) => {
    if (mode === 'edit') return 'kubadilisha monthly expense';
    return mode === 'pay' ? 'kulipa monthly expense' : 'monthly expense';
  }),
  batchInvoicePayDraft: slot('work', ''),
  bankReconDraft: slot('work', ''),
  invoiceBatchCheckDraft: slot('work', ''),
  customerInvoiceStatementDraft: slot('work', ''),
};

const CLOSES: Readonly<Record<DraftSort, readonly DraftSort[]>> = {
  money: ['money', 'slips'],
  slips: ['money'],
  work: ['money', 'slips', 'work'],
};

function isDraftSlot(name: string): name is DraftSlot {
  return name in SLOTS;
}

const SLOT_NAMES: readonly DraftSlot[] = Object.keys(SLOTS).filter(isDraftSlot);

/** The audit looks for an open draft in this order. */
export const DRAFT_SLOT_ORDER: readonly DraftSlot[] = [
  'balanceTransferDraft',
  'invoiceCreateDraft',
  'invoicePaymentDraft',
  'supplierBalanceAddDraft',
  'personalFinanceDraft',
  'cashWithdrawDraft',
  'supplierTopupDraft',
  'truckEditDraft',
  'slipBatchDraft',
  'monthlyExpenseDraft',
  'batchInvoicePayDraft',
  'bankReconDraft',
  'customerInvoiceExpenseDraft',
  'expenseImport',
];

export function activeDraftKind(session: AssistantSession): DraftSlot | undefined {
  return DRAFT_SLOT_ORDER.find((name) => session[name]);
}

function openSlots(session: AssistantSession, sorts: readonly DraftSort[]): readonly DraftSlot[] {
  return SLOT_NAMES.filter((name) => session[name] && sorts.includes(SLOTS[name].sort));
}

/** Name of the draft that would close if the user started something else. Undefined if there is none. */
export function describeActiveAssistantDraft(
  session: AssistantSession,
  asked: 'money' | 'work' = 'money',
): string | undefined {
  for (const name of openSlots(session, CLOSES[asked])) {
    const draft = session[name];
    const label = draft && SLOTS[name].label(draft);
    if (label) return label;
  }
  return session.pendingAction ? 'uthibitisho wa export/email' : undefined;
}

export function draftInterruptedNote(label: string | undefined): string {
  return label ? `\n\n(Draft ya ${label} imeghairiwa — anza tena ikiwa unahitaji.)` : '';
}

/** Whether a draft is open that another request closes. Slips and work only end when the user says so. */
export function hasClosableDraft(session: AssistantSession): boolean {
  return openSlots(session, ['money']).length > 0;
}

/** The open drafts in the order in which they get the user's replies: work comes last. */
export function findOpenDraftSlots(session: AssistantSession): readonly DraftSlot[] {
  return [...openSlots(session, ['money', 'slips']), ...openSlots(session, ['work'])];
}

export function hasOpenDraftOrAction(session: AssistantSession): boolean {
  return session.pendingAction !== null || findOpenDraftSlots(session).length > 0;
}

export function isParentDraftSlot(name: DraftSlot): boolean {
  return SLOTS[name].sort === 'work';
}

/** Opens a draft and closes those that could take its replies. */
export function withOpenDraft<Slot extends DraftSlot>(
  session: AssistantSession,
  name: Slot,
  draft: NonNullable<AssistantSession[Slot]>,
): AssistantSession {
  const closed = openSlots(session, CLOSES[SLOTS[name].sort]).map((other) => [other, null]);
  return { ...session, ...Object.fromEntries(closed), pendingAction: null, [name]: draft };
}

/** The session with only the open work and the audit trail. Replies about money start from it. */
export function keepOnlyParentDrafts(session: AssistantSession): AssistantSession {
  const work = openSlots(session, ['work']).map((name) => [name, session[name]]);
  // The permission to post automatically ends with the reconciliation.
  const autonomousPostEnabled = session.autonomousPostEnabled && session.bankReconDraft !== null;
  const { auditTrail } = session;
  return { ...emptyAssistantSession(), ...Object.fromEntries(work), autonomousPostEnabled, auditTrail };
}

type Waiting = DraftSlot | 'pendingAction';

/** The draft or action that a yes would confirm. */
export function findSlotAwaitingConfirmation(session: AssistantSession): Waiting | null {
  // A reconciliation keeps track of its own questions.
  const names = findOpenDraftSlots(session).filter((name) => name !== 'bankReconDraft');
  const draft = names.find((name) => session[name]?.awaitingConfirmation === true);
  return draft ?? (session.pendingAction ? 'pendingAction' : null);
}

/**
 * Updates the session after a reply. If the reply wasn't about the summary that waits for a yes, the next yes only
 * shows the summary again.
 */
export function updateSessionAfterReply(
  before: AssistantSession,
  session: AssistantSession,
  chips: readonly string[] = [],
): AssistantSession {
  const asksYes = chips.some((chip) => readYesOrNo(chip) === 'yes');
  const waiting = findSlotAwaitingConfirmation(session);
  const isSummaryPast = waiting !== null && session[waiting] === before[waiting] && !asksYes;
  const bankReconDraft = reconciliationBehind(before, session);
  return { ...session, isSummaryPast, bankReconDraft, handsOut: findExportableAnswer(before, session) };
}

/**
 * After a reply about something else, the reconciliation's last question no longer counts. A yes then shows its summary
 * again.
 */
function reconciliationBehind(before: AssistantSession, { bankReconDraft }: AssistantSession) {
  return bankReconDraft && bankReconDraft === before.bankReconDraft ? withNothingAsked(bankReconDraft) : bankReconDraft;
}

function withNothingAsked(reconciliation: JsonRecord): JsonRecord {
  const { proposal, orderedFirst } = reconciliation;
  const nothingAsked = { proposal: undefined, orderedFirst: undefined, askedLine: undefined, offersRest: false };
  return { ...reconciliation, ...nothingAsked, awaitingConfirmation: Boolean(proposal ?? orderedFirst) };
}

/**
 * A session without money drafts and slips, for a question that has nothing to do with them. `backIn` restores them.
 */
export function suspendDrafts(session: AssistantSession) {
  const names: readonly Waiting[] = [...openSlots(session, ['money', 'slips']), 'pendingAction'];
  const only = (source: AssistantSession | null) =>
    Object.fromEntries(names.map((name) => [name, source?.[name] ?? null]));
  return {
    session: { ...session, ...only(null) },
    /** Puts the drafts back, unless the answer has opened a new one. */
    backIn(next: AssistantSession): { readonly next: AssistantSession; readonly isBack: boolean } {
      const isBack = !next.pendingAction && openSlots(next, ['money', 'slips']).length === 0;
      return { next: isBack ? { ...next, ...only(session) } : next, isBack };
    },
  };
}

/**
 * Call this before you show a summary that needs a yes. Only one thing can wait for a yes, so all others stop waiting.
 */
export function clearOtherConfirmations(
  session: AssistantSession,
  asking: DraftSlot | 'pendingAction',
): AssistantSession {
  const others = findOpenDraftSlots(session).filter(
    (name) => name !== asking && session[name]?.awaitingConfirmation === true,
  );
  const quiet = others.map((name) => [
    name,
    // A batch payment that hasn't begun is only a preview, so it's closed.
    name === 'batchInvoicePayDraft' ? null : { ...session[name], awaitingConfirmation: false },
  ]);
  const { bankReconDraft } = session;
  const reconciliation = bankReconDraft && { bankReconDraft: withNothingAsked(bankReconDraft) };
  const pendingAction = asking === 'pendingAction' ? session.pendingAction : null;
  return { ...session, ...Object.fromEntries(quiet), ...reconciliation, pendingAction };
}
