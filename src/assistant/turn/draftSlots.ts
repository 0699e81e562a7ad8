import type { JsonRecord } from '@/core/json/jsonRecord';

import { readAnswer } from '../reading/readAnswer';
import { handOutAfter } from './handOut';
import { type AssistantSession, emptyAssistantSession } from './session';

export type DraftSlot = {
  [Slot in keyof AssistantSession]: Slot extends `${string}Draft` | 'expenseImport' ? Slot : never;
}[keyof AssistantSession];

/** Money is posted from the first; work stays open behind a money draft that was started from it. */
type DraftSort = 'money' | 'slips' | 'work';

interface SlotRules {
  readonly sort: DraftSort;
  /** What the note calls the draft when another request closes it; empty while none may. */
  label(draft: JsonRecord): string;
}

function slot(sort: DraftSort, label: string | SlotRules['label']): SlotRules {
  return { sort, label: typeof label === 'string' ? () => label : label };
}

/** In the order in which an open draft is named. */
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

/** The order in which the audit looks for an open draft. */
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

/** What the user would lose by asking for something else, such as other work; nothing when nothing is open. */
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

/** The drafts that another request closes. Slips and work end only by their own words. */
export function hasClosableDraft(session: AssistantSession): boolean {
  return openSlots(session, ['money']).length > 0;
}

/** The draft to which replies go first, then the work behind it. */
export function openDrafts(session: AssistantSession): readonly DraftSlot[] {
  return [...openSlots(session, ['money', 'slips']), ...openSlots(session, ['work'])];
}

export function isAnythingOpen(session: AssistantSession): boolean {
  return session.pendingAction !== null || openDrafts(session).length > 0;
}

export function isWork(name: DraftSlot): boolean {
  return SLOTS[name].sort === 'work';
}

/** Opens a draft and closes whatever else could claim the next message. */
export function openDraft<Slot extends DraftSlot>(
  session: AssistantSession,
  name: Slot,
  draft: NonNullable<AssistantSession[Slot]>,
): AssistantSession {
  const closed = openSlots(session, CLOSES[SLOTS[name].sort]).map((other) => [other, null]);
  return { ...session, ...Object.fromEntries(closed), pendingAction: null, [name]: draft };
}

/** A session with nothing but the work that is open, and the trail: a reply about money starts from it. */
export function onlyOpenWork(session: AssistantSession): AssistantSession {
  const work = openSlots(session, ['work']).map((name) => [name, session[name]]);
  // What the user has allowed the reconciliation holds until it ends.
  const autonomousPostEnabled = session.autonomousPostEnabled && session.bankReconDraft !== null;
  const { auditTrail } = session;
  return { ...emptyAssistantSession(), ...Object.fromEntries(work), autonomousPostEnabled, auditTrail };
}

type Waiting = DraftSlot | 'pendingAction';

/** What a yes is for. */
export function waitingIn(session: AssistantSession): Waiting | null {
  // A reconciliation knows itself what it has asked.
  const names = openDrafts(session).filter((name) => name !== 'bankReconDraft');
  const draft = names.find((name) => session[name]?.awaitingConfirmation === true);
  return draft ?? (session.pendingAction ? 'pendingAction' : null);
}

/**
 * The session after a reply. Whoever sums up what waits holds it anew, or at least proposes a yes: else the reply was
 * about something else.
 */
export function afterReply(
  before: AssistantSession,
  session: AssistantSession,
  chips: readonly string[] = [],
): AssistantSession {
  const asksYes = chips.some((chip) => readAnswer(chip) === 'yes');
  const waiting = waitingIn(session);
  const isSummaryPast = waiting !== null && session[waiting] === before[waiting] && !asksYes;
  const bankReconDraft = reconciliationBehind(before, session);
  return { ...session, isSummaryPast, bankReconDraft, handsOut: handOutAfter(before, session) };
}

/** A reply that left the reconciliation as it was stands below whatever it had asked: a yes brings its summary back. */
function reconciliationBehind(before: AssistantSession, { bankReconDraft }: AssistantSession) {
  return bankReconDraft && bankReconDraft === before.bankReconDraft ? withNothingAsked(bankReconDraft) : bankReconDraft;
}

function withNothingAsked(reconciliation: JsonRecord): JsonRecord {
  const { proposal, orderedFirst } = reconciliation;
  const nothingAsked = { proposal: undefined, orderedFirst: undefined, askedLine: undefined, offersRest: false };
  return { ...reconciliation, ...nothingAsked, awaitingConfirmation: Boolean(proposal ?? orderedFirst) };
}

/** A session in which nothing but work is open, for a question beside it, and the way back. */
export function besideDrafts(session: AssistantSession) {
  const names: readonly Waiting[] = [...openSlots(session, ['money', 'slips']), 'pendingAction'];
  const only = (source: AssistantSession | null) =>
    Object.fromEntries(names.map((name) => [name, source?.[name] ?? null]));
  return {
    session: { ...session, ...only(null) },
    /** What the answer has opened itself takes their place. */
    backIn(next: AssistantSession): { readonly next: AssistantSession; readonly isBack: boolean } {
      const isBack = !next.pendingAction && openSlots(next, ['money', 'slips']).length === 0;
      return { next: isBack ? { ...next, ...only(session) } : next, isBack };
    },
  };
}

/** At most one thing waits for a yes: whoever shows a summary or a preview ends all other waits. */
export function askToConfirm(session: AssistantSession, asking: DraftSlot | 'pendingAction'): AssistantSession {
  const others = openDrafts(session).filter((name) => name !== asking && session[name]?.awaitingConfirmation === true);
  const quiet = others.map((name) => [
    name,
    // A batch that hasn't begun is only its preview.
    name === 'batchInvoicePayDraft' ? null : { ...session[name], awaitingConfirmation: false },
  ]);
  const { bankReconDraft } = session;
  const reconciliation = bankReconDraft && { bankReconDraft: withNothingAsked(bankReconDraft) };
  const pendingAction = asking === 'pendingAction' ? session.pendingAction : null;
  return { ...session, ...Object.fromEntries(quiet), ...reconciliation, pendingAction };
}
