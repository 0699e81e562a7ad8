import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { handOutAfter } from './handOut';
import { type AssistantSession, emptyAssistantSession } from './session';

export type DraftSlot = {
  [Slot in keyof AssistantSession]: Slot extends `${string}Draft` | 'expenseImport' ? Slot : never;
}[keyof AssistantSession];

/** Money is posted from the first; work stays open behind a money draft that was started from it. */
type DraftSort = 'money' | 'slips' | 'work';

interface SlotRules {
  readonly sort: DraftSort;
  /** Of a file with lines that wait for a word: replies about something else name it so. */
  readonly called?: string;
  /** What the note calls the draft when another request closes it; empty while none may. */
  label(draft: JsonRecord): string;
}

function slot(sort: DraftSort, label: string | SlotRules['label'], called?: string): SlotRules {
  return { sort, label: typeof label === 'string' ? () => label : label, called };
}

/** In the order in which an open draft is named. */
const SLOTS: Readonly<Record<DraftSlot, SlotRules>> = {
  expenseImport: slot('work', 'kuagiza faili ya matumizi', 'Faili ya matumizi'),
  customerInvoiceExpenseDraft: slot('work', ''),
  slipBatchDraft: slot('slips', (draft) => (draft.awaitingActionChoice ? 'kuchagua aina ya slip' : '')),
  balanceTransferDraft: slot('money', 'balance transfer'),
  invoiceCreateDraft: slot('money', 'kuunda invoice'),
  invoicePaymentDraft: slot('money', 'kulipa invoice'),
  batchInvoicePayDraft: slot('money', 'kulipa invoice'),
  supplierBalanceAddDraft: slot('money', 'kuongeza salio la supplier'),
  personalFinanceDraft: slot('money', ({ kind }) => (kind === 'revenue' ? 'personal revenue' : 'personal expense')),
  cashWithdrawDraft: slot('money', 'cash withdraw'),
  supplierTopupDraft: slot('money', 'supplier topup'),
  truckEditDraft: slot('money', 'kubadilisha lori'),
  monthlyExpenseDraft: slot('money', ({ mode }) => {
    if (mode === 'edit') return 'kubadilisha monthly expense';
    return mode === 'pay' ? 'kulipa monthly expense' : 'monthly expense';
  }),
  bankReconDraft: slot('work', '', 'Bank reconciliation'),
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

export function openSlots(session: AssistantSession, sorts: readonly DraftSort[]): readonly DraftSlot[] {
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

/** A list or statement gets the next message, and no draft with a question of its own. */
export function isOnlyWorkOpen(session: AssistantSession): boolean {
  const [first] = openDrafts(session);
  return session.pendingAction === null && first !== undefined && isWork(first);
}

/** The file whose lines still wait, where a reply has left it as it was. */
export function workBehind(before: AssistantSession, after: AssistantSession) {
  const isBehindDraft = hasClosableDraft(after) || after.pendingAction !== null;
  const name = openSlots(after, ['work']).find((each) => SLOTS[each].called && after[each] === before[each]);
  return name && !isBehindDraft ? { name, called: SLOTS[name].called } : undefined;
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
  // Nobody has agreed to a summary of a new file yet.
  const ofWork = isWork(name) ? { selcomReport: '', summedUp: [] } : {};
  return { ...session, ...Object.fromEntries(closed), ...ofWork, pendingAction: null, [name]: draft };
}

/** A session with nothing but the work that is open, and the trail: a reply about money starts from it. */
export function onlyOpenWork(session: AssistantSession): AssistantSession {
  const work = openSlots(session, ['work']).map((name) => [name, session[name]]);
  // What the user has allowed the reconciliation holds until it ends.
  const autonomousPostEnabled = session.autonomousPostEnabled && session.bankReconDraft !== null;
  const { auditTrail, selcomReport, unheard } = session;
  const kept = { autonomousPostEnabled, auditTrail, selcomReport, unheard };
  return { ...emptyAssistantSession(), ...Object.fromEntries(work), ...kept };
}

/** What lay open before goes on behind the work that was opened since. Nothing of it waits for a yes until it is summed up anew. */
export function withWorkBehind(session: AssistantSession, before: AssistantSession): AssistantSession {
  const behind = openSlots(before, ['work']).filter((name) => !session[name]);
  return {
    ...session,
    ...Object.fromEntries(behind.map((name) => [name, { ...before[name], awaitingConfirmation: false }])),
  };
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
  const heldPapers = papersAfter(before, session);
  return { ...session, isSummaryPast, bankReconDraft, heldPapers, handsOut: handOutAfter(before, session) };
}

const MOST_SINCE_PAPERS = 5;

/** What was asked of them stands above the next message alone. After a few about something else, nobody means them any more. */
function papersAfter(before: AssistantSession, { heldPapers: held, expenseImport }: AssistantSession) {
  if (!held || held !== before.heldPapers) return held;
  const since = expenseImport ? 0 : Number(held.since ?? 0) + 1;
  return since < MOST_SINCE_PAPERS ? { ...held, which: undefined, since } : null;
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
      const { expenseImport: costs } = next;
      const asksForCosts = costs !== session.expenseImport && costs?.awaitingConfirmation === true;
      const isBack = !next.pendingAction && !asksForCosts && openSlots(next, ['money', 'slips']).length === 0;
      return { next: isBack ? { ...next, ...only(session) } : next, isBack };
    },
  };
}

/** At most one thing waits for a yes: whoever shows a summary or a preview ends all other waits. */
export function askToConfirm(session: AssistantSession, asking: DraftSlot | 'pendingAction'): AssistantSession {
  const others = openDrafts(session).filter((name) => name !== asking && session[name]?.awaitingConfirmation === true);
  const quiet = others.map((name) => [name, { ...session[name], awaitingConfirmation: false }]);
  const { bankReconDraft } = session;
  const reconciliation = bankReconDraft && { bankReconDraft: withNothingAsked(bankReconDraft) };
  const pendingAction = asking === 'pendingAction' ? session.pendingAction : null;
  return { ...session, ...Object.fromEntries(quiet), ...reconciliation, pendingAction };
}
