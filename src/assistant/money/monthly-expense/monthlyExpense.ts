/*
 * Turns what a user says about a monthly truck cost into a draft that can be confirmed, and then
 * into a new record, a correction or a payment. One configuration object holds the texts, word
 * lists and callbacks, and the draft's mode picks the summary, device check and posting function
 * from one table. Each turn is rewritten against the open draft before the general conversation
 * sees it. Names are then matched to records in a fixed order, where every step works on the draft
 * that the step before it returned.
 */
import { supplierNames } from '@/assistant/money/names/suppliers';
import { isTruckPaper } from '@/assistant/money/slips/on-papers/noPayment';
import { askForRealDay, DAY_WORDS } from '@/assistant/reading/amounts-days/readReplyDate';
import { WHOLE_BALANCE } from '@/assistant/reading/amounts-days/wholeBalance';
import { asksForRecords } from '../../language/questionTests';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { withWholePlates } from '../../lists/wholePlates';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { type MoneyConversation, moneyConversation } from '../moneyConversation';
import type { MoneyKind, Resolved } from '../moneyKind';
import { besidesMonthAndTrucks } from './besidesCost';
import { checkPayer, namesItsFunds, payersOffered, withFundsSaid, withPayerNamed } from './costPayers';
import { applySlipHintsToMonthlyExpense, mergeMonthlyExpenseFromText, startMonthlyExpenseDraft } from './fillMonthly';
import { asInBooks, asPaymentOfOwed, checkShares, withSharingOfBooks } from './heldToBooks';
import { trucksJoiningIn } from './leftOutTrucks';
import { draftMissingField, isShared, type MonthlyExpenseDraft, paysSeveral, readMonthlyDraft } from './monthlyDraft';
import { MONTHLY_PHRASES } from './monthlyNames';
import { monthlyCostOrder, monthlyPaymentOrder } from './monthlyOrder';
import { correctMonthlyExpense, createMonthlyExpense, payMonthlyExpenses } from './monthlyPosting';
import { ownReply } from './monthlyReplies';
import { withoutCostNamed } from './monthlySearch';
import { detectStartMode, isBareMonthlyExpenseStart } from './monthlyStart';
import {
  formatMonthlyExpenseEditSummary,
  formatMonthlyExpenseIntro,
  formatMonthlyExpensePaySummary,
  formatMonthlyExpenseSummary,
  promptForMissing,
  WHOSE_AMOUNT,
} from './monthlyTexts';
import { topupsFor } from './paidCosts';
import {
  ensureRegistrationSplitLoaded,
  findSharedTrucks,
  resolveExpenseForMutate,
  resolveMonthlyExpenseDraft,
} from './resolveMonthly';
import { changesTrucks, isOnlySharing } from './splitReplies';
import { trucksSharing } from './truckReplies';
import { withTypedTrucks } from './typedTrucks';

type Draft = MonthlyExpenseDraft;

/**
 * Keyed by the draft's mode. The summary, the device check and the posting function are all looked
 * up with the same key, so a new mode needs an entry with all four fields.
 */
const MODES = {
  create: {
    deviceCheck: 'monthly_expense',
    summary: formatMonthlyExpenseSummary,
    confirm:
      'Thibitisha? Jibu ndio (+ Face ID). Unaweza kubadilisha: "kiasi …" · "month 5" · "expense name …" · "maelezo …".',
    post: createMonthlyExpense,
  },
  edit: {
    deviceCheck: 'monthly_expense_edit',
    summary: formatMonthlyExpenseEditSummary,
    confirm: 'Thibitisha? Jibu ndio (+ Face ID). Unaweza kubadilisha: "kiasi …" · "month 5" · "expense name …".',
    post: correctMonthlyExpense,
  },
  pay: {
    deviceCheck: 'monthly_expense_pay',
    summary: formatMonthlyExpensePaySummary,
    confirm: 'Thibitisha? Jibu ndio (+ Face ID). Unaweza kubadilisha: "kiasi …" · "tarehe …" · "maelezo …".',
    post: payMonthlyExpenses,
  },
} as const;
/**
 * Takes the place of the mode's own confirm text as soon as the cost is shared, whichever mode the
 * draft is in.
 */
const CONFIRM_SPLIT =
  'Thibitisha? Jibu ndio (+ Face ID). Rekebisha split: "iondoe truck …" · "ongeza truck …" · "magari yote".';

/**
 * In changeWords, "iondoe" and "ondoa" count on their own, while verbs such as "ongeza" or "add"
 * count only together with "truck" or "lori". The flatMap spells out those pairs, so "ongeza"
 * gives "ongeza truck" and "ongeza lori".
 */
const kind: MoneyKind<Draft> = {
  slot: 'monthlyExpenseDraft',
  action: 'monthly_expense',
  modules: ['monthly-expenses'],
  texts: {
    signIn: 'Tafadhali ingia tena.',
    refusal: 'Huna ruhusa ya monthly expenses.',
    cancelled: 'Monthly expense imeghairiwa.',
    failed: 'Imeshindikana.',
    refused: '✗ Imeshindikana.',
  },
  changeWords: [
    ...['truck', 'lori', 'registration', 'magari yote', 'iondoe', 'ondoa'],
    ...['ongeza', 'toa', 'add', 'remove', 'include', 'exclude'].flatMap((verb) => [`${verb} truck`, `${verb} lori`]),
    ...[
      'kiasi',
      'amount',
      'tarehe',
      'date',
      'maelezo',
      'note',
      'month',
      'mwezi',
      'expense name',
      'jina la gharama',
      'name it',
      'call it',
      'iitwe',
    ],
    ...['supplier', 'benk', 'kutoka'],
  ],
  loneWords: [...DAY_WORDS, ...WHOLE_BALANCE, 'rudisha', 'all trucks'],
  isFor: 'lori',
  verbs: 'gaw-, gawany-, split, gharama, expenses?, matumizi, cost, lip-, pay, kila mwezi, every month',
  frames: [monthlyCostOrder, monthlyPaymentOrder],
  vocabulary: `${MONTHLY_PHRASES}, sehemu, part, zote, yote, mbili, tatu, all, both, two, ambazo, ambayo, zilizobaki, hazijalipwa, haijalipwa, inadaiwa, zinadaiwa, unpaid, owed`,
  read: readMonthlyDraft,
  // A question about records is ruled out first, because it can contain the same cost words. The
  // second form of the text is tried only if the first gives no mode.
  starts: (turn) => !asksForRecords(turn) && (detectStartMode(turn.words) ?? detectStartMode(turn.text)) !== null,
  isBareStart: ({ words }) => isBareMonthlyExpenseStart(words),
  start: ({ text, words }) => startMonthlyExpenseDraft(text, words),
  merge: (draft, { words }) => mergeMonthlyExpenseFromText(draft, words),
  // The paper flag is written for every slip, as true or undefined, so a later slip of another
  // sort clears what an earlier one set.
  takeSlip: (draft, slip, slipUri) => ({
    ...applySlipHintsToMonthlyExpense(draft, slip),
    slipUri,
    isOfPaper: isTruckPaper(slip) || undefined,
  }),
  besides: besidesMonthAndTrucks,
  // Any one of the four tests is enough. The last one also needs the draft, since the words alone
  // don't settle it.
  adjusts: (draft, words) =>
    changesTrucks(words) || trucksJoiningIn(words).length > 0 || isOnlySharing(words) || namesItsFunds(draft, words),
  own: ownReply,
  joins: async (draft, { words, options }) =>
    trucksSharing(draft, await withWholePlates(words, options.token)).length > 0,
  resolve: resolveNames,
  missing: draftMissingField,
  prompt(field, { draft, notes }, isFirst) {
    if (field === 'date') return askForRealDay(draft.date);
    const question = promptForMissing(field, draft);
    // The first note is the supplier list that resolveNames puts there. It is an empty string when
    // there are no suppliers, and then the question goes out without examples.
    const [suppliers] = notes;
    if (field === 'amount' && suppliers) return `${question}\n\nMfano suppliers: ${suppliers}`;
    return isFirst && field === 'target' ? `${formatMonthlyExpenseIntro()}\n\n${question}` : question;
  },
  // The shares come first, because the comparison with the books is skipped once they give errors.
  // The payer check runs in either case and receives those errors.
  lastCheck: async (at, turn) => {
    const checked = await (isShared(at.draft) ? checkShares(at, turn) : at);
    return checkPayer(checked.errors.length > 0 ? checked : await asInBooks(checked, turn), turn);
  },
  summary({ draft, notes }) {
    const { summary, confirm } = MODES[draft.mode];
    // The filter drops empty notes, which would otherwise leave blank paragraphs in the message.
    return [summary(draft), ...notes, isShared(draft) ? CONFIRM_SPLIT : confirm].filter(Boolean).join('\n\n');
  },
  // Each truck has its own.
  isBeside: (sent) => sent.mode === 'create' || isShared(sent) || topupsFor(sent).length > 0,
  // A payment from an account leaves the supplier out, even if the draft has one. With an account
  // and a supplier set, "pay" gives the account alone and "create" gives both.
  paidFrom: ({ mode, accountId, supplierId }) =>
    mode === 'pay' && accountId ? { accountId } : { accountId, supplierId },
  // The amount is all that is still unpaid on the cost, not the amount typed for this payment. A
  // payment draft that holds no single expense gives null.
  owed: async ({ mode, expense }) =>
    mode === 'pay' && expense
      ? {
          name: `${expense.name} ${expense.plate}`,
          facts: [expense.supplier, expense.date],
          amount: expense.unpaid,
          currency: 'TZS',
        }
      : null,
  deviceCheck: ({ mode }) => MODES[mode].deviceCheck,
  post: (draft, { options }, sendOnce) => MODES[draft.mode].post(options.token ?? '', draft, sendOnce),
};

/** Names to records, and what the books know of the cost already. */
async function resolveNames(started: Draft, turn: Turn): Promise<Resolved<Draft>> {
  const token = turn.options.token ?? '';
  // This step may return a changed draft, so the code below reads the mode from its result and not
  // from the draft that came in.
  const draft = await asPaymentOfOwed(withFundsSaid(started, turn.words), turn);
  // A new cost has no record to find yet, and a shared one is matched through its trucks further
  // down.
  const looksUp = draft.mode !== 'create' && !isShared(draft);
  const found = looksUp ? await resolveExpenseForMutate(draft, turn) : null;
  // A payment of several costs leaves here with its payer, because the steps below deal with one
  // cost or one shared cost.
  if (found?.errors.length === 0 && paysSeveral(found.draft)) return withPayerNamed(found, token);
  // Without a found expense, the later steps would fill in a draft that is tied to no record.
  if (found && (found.errors.length > 0 || !found.draft.expense)) return found;
  const sharing = await findSharedTrucks(found?.draft ?? draft, token);
  if (sharing.errors.length > 0) return sharing;
  const named = await resolveMonthlyExpenseDraft(sharing.draft, token);
  if (named.errors.length > 0) return named;
  const loaded = isShared(named.draft) ? await ensureRegistrationSplitLoaded(named.draft, turn) : named;
  // The books are asked only while the sharing is still open, so they can't override what the user
  // said about it.
  const shared = draftMissingField(loaded.draft) === 'sharing' ? await withSharingOfBooks(loaded, turn) : loaded;
  const asksAmount = draft.mode === 'create' && draftMissingField(shared.draft) === 'amount';
  // The suppliers are just examples for the question about the amount. If loading them fails, the
  // list is empty and the question is still asked.
  const suppliers = asksAmount ? await loadSuppliersForAssistant(token).catch(() => []) : [];
  // If the books didn't settle the sharing, the suggestions answer that question instead of
  // offering the names found before.
  const names = draftMissingField(shared.draft) === 'sharing' ? WHOSE_AMOUNT : shared.names;
  const payers = await payersOffered(shared.draft, token);
  return { ...shared, names: [...names, ...payers], notes: [supplierNames(suppliers).join(', ')] };
}

const talk = moneyConversation(kind);

/** What is said to the open draft, with its trucks written whole and without what only names the cost that it pays. */
function toDraft(turn: Turn): Promise<Turn> {
  const draft = talk.openIn(turn.session);
  // A draft has an expense once its cost was found. Words that merely repeat that cost's name or
  // date would otherwise be read as new values.
  const words = draft?.expense ? withoutCostNamed(turn.words, draft.expense.date) : turn.words;
  // Both forms of the text are replaced together, so no reader still finds the removed words. An
  // unchanged turn is passed on as the same object.
  return withTypedTrucks(draft, words === turn.words ? turn : { ...turn, words, text: words });
}

/** A cost of trucks needs no word that calls it so. */
export const monthlyExpense: MoneyConversation<Draft> = {
  ...talk,
  answer: async (turn) => talk.answer(await toDraft(turn)),
  // Takes the same rewritten turn as the answer does, so both judge the same words.
  takes: async (turn) => (await talk.takes?.(await toDraft(turn))) ?? null,
};

/**
 * Matches "iondoe truck T 125 DEF" and "lori T 125 DEF split". "Ondoa T 125 DEF" doesn't match,
 * because it has no word for a truck.
 */
const LEAVES_OUT = /\b(?:iondoe|ondoa)\s+(?:truck|lori|gari)\b|\b(?:truck|lori|gari)\b.*\b(?:split|mgawanyo)\b/i;

/** "Iondoe truck …" while no cost is shared: it names no truck to look for. */
export async function answerWithoutSplit({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  if (!LEAVES_OUT.test(words)) return null;
  const message =
    'Hakuna mgawanyo unaosubiri. Anza na gharama au malipo ya registration, mfano ' +
    '"Monthly expense registration Qim Permit 2 milioni", kisha ondoa lori.';
  return { message, session, suggestions: ['Monthly expense registration {company}', 'Fungua monthly expenses'] };
}
