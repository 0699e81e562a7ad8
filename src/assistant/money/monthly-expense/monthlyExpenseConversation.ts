/*
 * Runs the dialogue for recording, correcting and paying monthly truck costs, with most of its own
 * logic in how several trucks share one cost. The configuration gives the general money
 * conversation its texts and callbacks. Replies that add or remove trucks, confirm a plate or name
 * just an account are handled before ordinary reading of the text. After that, names are matched
 * to records, missing fields are asked for, and a last check compares the draft with the books
 * before the summary is confirmed. A shared cost belongs either to a company name or to a list of
 * plates, and the presence of sharedPlates tells the two apart.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normTruckPlate } from '@/records/trucks/plates';

import { isRecordViewRequest } from '../../language/questionChecks';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { findUnexplainedWords } from '../../reading/findUnexplainedWords';
import { canMeanCost, isCostMentioned } from '../../reading/fixedCosts';
import { FULL_BALANCE_REPLIES } from '../../reading/fullBalance';
import { readNote } from '../../reading/readNote';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { readYesOrNo } from '../../reading/readYesOrNo';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { knownNames, loadPartyNames } from '../knownNames';
import { createMoneyConversation } from '../moneyConversation';
import type { MoneyConversationConfig, ResolvedDraft } from '../moneyConversationConfig';
import { readSingleAccountName } from '../namedParties';
import { supplierNameSuggestions } from '../suppliers';
import { canConfirmSuggestedPlate } from '../trucks';
import { withPlateCompletion } from '../withPlateCompletion';
import { readCostSharing, removeSharingWords } from './costSharing';
import { monthlyCostCommandFrame, monthlyPaymentCommandFrame } from './monthlyCommandFrames';
import {
  applySlipHintsToMonthlyExpense,
  buildSharedCostFields,
  draftMissingField,
  MONTHLY_PHRASES,
  type MonthlyExpenseDraft,
  mergeMonthlyExpenseFromText,
  monthlyExpenseTotal,
  readMonthlyDraft,
  readMonthlyExpenseFacts,
  readSelectedSplitTrucks,
  removeMonthAndTrucks,
  startMonthlyExpenseDraft,
} from './monthlyDraft';
import { correctMonthlyExpense, createMonthlyExpense, payMonthlyExpenses } from './monthlyPosting';
import { hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { detectStartMode, isBareMonthlyExpenseStart } from './monthlyStart';
import {
  formatMonthlyExpenseEditSummary,
  formatMonthlyExpenseIntro,
  formatMonthlyExpensePaySummary,
  formatMonthlyExpenseSummary,
  promptForMissing,
  SHARING_SUGGESTIONS,
} from './monthlyTexts';
import { isSplitTruckAdjustCommand } from './registrationSplit';
import {
  applyTruckChanges,
  ensureRegistrationSplitLoaded,
  loadMonthlyExpensesOnce,
  resolveExpenseForMutate,
  resolveMonthlyExpenseDraft,
  resolveSharedTrucks,
} from './resolveMonthly';
import { buildRegistrationSplitPayRequests } from './sharedPayment';
import { readAddedTrucks, readTruckChanges } from './truckChanges';

type Draft = MonthlyExpenseDraft;

/**
 * The draft's mode selects one entry for the summary, the device check and the posting, so what
 * the user confirms and what is sent come from the same entry.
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
const CONFIRM_SPLIT =
  'Thibitisha? Jibu ndio (+ Face ID). Rekebisha split: "iondoe truck …" · "ongeza truck …" · "magari yote".';

/** Only the named trucks share the cost: "ni T 810 DVD na T 402 DAB tu" (it's only T 810 DVD and T 402 DAB). */
const ONLY_THESE = /(?<!\p{L})(?:tu|only|just|pekee|peke yake|iwe|ni)(?!\p{L})/iu;
/**
 * Follows the plates in the message. It is used when a reply names trucks of the split without
 * saying whether they leave or are the ones to stay.
 */
const OUT_OR_ONLY = 'unataka kuondoa, au kubaki na haya tu? Andika "iondoe …" au "… tu".';
const WHICH_TRUCK = 'Andika namba ya lori — mfano "iondoe truck T 125 DEF" au "ongeza truck T 999 AAA".';
const NOT_SHARED =
  'Hakuna mgawanyo hapa: gharama hii ni ya lori moja. Kubadilisha lori, andika namba yake, mfano "lori T 125 DEF".';

/** The added truck costs the same amount: "na T 321 DVG pia" (T 321 DVG, too). */
const ALSO = /\b(?:pia|vile ?vile|hivyo ?hivyo|nayo|nalo|too|also|as well|same)\b/i;
/**
 * Count words that notTaken treats as known, so "zote mbili" isn't reported back as something that
 * had no effect.
 */
const COUNTS = 'zote, yote, mbili, mawili, tatu, matatu, nne, manne, both, all, two, three, four';
/** The amount is for all trucks: "150,000 kwa zote mbili" (150,000 for both). */
const OF_ALL_TRUCKS = /\b(?:zote|yote|both|all|sasa|now)\b/i;
/**
 * Offers three ways out: the amount is a total for all trucks, it is the amount for each truck, or
 * the added truck has its own cost that is recorded afterwards.
 */
const whoseAmount = (plates: string) =>
  `${plates}: kiasi hicho ni cha lori hilo tu? Andika "na ${plates}, jumla …" au "na ${plates}, … kila lori". Kama lori hilo lina kiasi chake, liandike baada ya gharama hii.`;
/**
 * The word must open the reply or follow a comma. "Na T 402 DAB" adds a truck, while the "na" in
 * "lori T 810 DVD na T 402 DAB" just joins two plates.
 */
const ADDS_TRUCK = /(?:^|,\s*)(?:ongeza|iongeze|add|include|jumuisha|pamoja na|na|pia)\b/i;

/**
 * This target also covers a cost of a few listed trucks, not just one of a whole company.
 */
function isShared({ target }: Draft): boolean {
  return target === 'registration_name';
}

const kind: MoneyConversationConfig<Draft> = {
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
    ...['kiasi', 'amount', 'tarehe', 'date', 'maelezo', 'note', 'month', 'mwezi', 'expense name', 'jina la gharama'],
    ...['supplier', 'benk', 'kutoka'],
  ],
  loneWords: [...RELATIVE_DAY_WORDS, ...FULL_BALANCE_REPLIES, 'rudisha', 'all trucks'],
  isFor: 'lori',
  verbs: 'gaw-, gawany-, split, gharama, expenses?, matumizi, cost, lip-, pay, kila mwezi, every month',
  frames: [monthlyCostCommandFrame, monthlyPaymentCommandFrame],
  vocabulary: `${MONTHLY_PHRASES}, sehemu, part, zote, yote, mbili, tatu, all, both, two, ambazo, ambayo, zilizobaki, hazijalipwa, haijalipwa, inadaiwa, zinadaiwa, unpaid, owed`,
  read: readMonthlyDraft,
  // The typed text is tried first, and the normalized text only if that gives no mode. Requests to
  // view records are kept out, because they can use the same words.
  starts: (turn) =>
    !isRecordViewRequest(turn) && (detectStartMode(turn.typedText) ?? detectStartMode(turn.normalizedText)) !== null,
  isBareStart: ({ typedText }) => isBareMonthlyExpenseStart(typedText),
  start: ({ normalizedText, typedText }) => startMonthlyExpenseDraft(normalizedText, undefined, typedText),
  merge: (draft, { normalizedText, typedText }) => mergeMonthlyExpenseFromText(draft, normalizedText, typedText),
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToMonthlyExpense(draft, slip), slipUri }),
  besides: removeMonthAndTrucks,
  adjusts: (_, words) => changesTrucks(words) || isOnlySharing(words),
  own: ownReply,
  async resolve(draft, turn) {
    const token = turn.options.token ?? '';
    // Only a correction or payment of a single truck's cost is matched to one record. Shared costs
    // find their records through the trucks.
    const looksUp = draft.mode !== 'create' && !isShared(draft);
    const found = looksUp ? await resolveExpenseForMutate(draft, turn) : null;
    // Stops if the record wasn't settled, since the steps below would otherwise complete a draft
    // without its expense.
    if (found && (found.errors.length > 0 || !found.draft.expense)) return found;
    const sharing = await resolveSharedTrucks(found?.draft ?? draft, token);
    // Each step hands its errors straight back, so the next one doesn't work on names that failed
    // to match.
    if (sharing.errors.length > 0) return sharing;
    const named = await resolveMonthlyExpenseDraft(sharing.draft, token);
    if (named.errors.length > 0) return named;
    const loaded = isShared(named.draft) ? await ensureRegistrationSplitLoaded(named.draft, turn) : named;
    // The guess from the books is made only if the sharing is what is missing. An answer from the
    // user is left as it is.
    const shared = draftMissingField(loaded.draft) === 'sharing' ? await withSharingOfBooks(loaded, turn) : loaded;
    const asksAmount = draft.mode === 'create' && draftMissingField(shared.draft) === 'amount';
    // A failed load gives an empty list, so the amount is still asked for, just without example
    // suppliers.
    const suppliers = asksAmount ? await loadSuppliersForAssistant(token).catch(() => []) : [];
    const names = draftMissingField(shared.draft) === 'sharing' ? SHARING_SUGGESTIONS : shared.names;
    return { ...shared, names, notes: [supplierNameSuggestions(suppliers).join(', ')] };
  },
  missing: draftMissingField,
  prompt(field, { draft, notes }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.date);
    const question = promptForMissing(field, draft);
    // This is the joined supplier list from resolve. It is an empty string unless a new cost lacks
    // its amount, so the examples appear with that question alone.
    const [suppliers] = notes;
    if (field === 'amount' && suppliers) return `${question}\n\nMfano suppliers: ${suppliers}`;
    return isFirst && field === 'target' ? `${formatMonthlyExpenseIntro()}\n\n${question}` : question;
  },
  // A shared cost has its shares checked, and a single truck's cost is compared with what is
  // already owed. No draft goes through both.
  lastCheck: (at, turn) => (isShared(at.draft) ? checkShares(at, turn) : tellOwed(at, turn)),
  summary({ draft, notes }) {
    const { summary, confirm } = MODES[draft.mode];
    return [summary(draft), ...notes, isShared(draft) ? CONFIRM_SPLIT : confirm].filter(Boolean).join('\n\n');
  },
  // A new cost doesn't replace one that was already sent, because each truck has its own.
  isBeside: (sent) => sent.mode === 'create' || isShared(sent),
  paidFrom: ({ accountId, supplierId }) => ({ accountId, supplierId }),
  deviceCheck: ({ mode }) => MODES[mode].deviceCheck,
  post: (draft, { options }, sendOnce) => MODES[draft.mode].post(options.token ?? '', draft, sendOnce),
};

/** Replies that need special handling: a yes to a suggested plate, and trucks that join or leave a shared cost. */
async function ownReply(draft: Draft, turn: Turn) {
  // A yes is merged as the reply "1", as if the user had picked the first suggestion. This comes
  // first, before the yes can be read as anything else.
  if (canConfirmSuggestedPlate(draft) && readYesOrNo(turn.typedText) === 'yes')
    return { draft: mergeMonthlyExpenseFromText(draft, '1') };
  // Account names are loaded only for a payment. In the other modes the empty string skips the
  // next line.
  const account = draft.mode === 'pay' ? await onlyAccountIn(turn) : '';
  // The old id is cleared with the new label, because it would still point to the account chosen
  // before.
  if (account) return { draft: { ...draft, accountLabel: account, accountId: undefined } };
  const joined = withTrucksJoined(draft, turn.typedText);
  // A message here is a question about the amount, so the draft is unchanged and there is nothing
  // to report as left out.
  if (joined) return joined.message ? joined : { ...joined, note: await notTaken(joined.draft, turn) };
  const isCommand = isSplitTruckAdjustCommand(turn.typedText);
  // Everything below this line can rely on the cost being shared.
  if (!isShared(draft)) return ofOneTruck(draft, turn.typedText, isCommand);
  if (!changesTrucks(turn.typedText)) {
    const named = platesIn(turn.typedText);
    // The length test is needed because every() is true for an empty list, and a reply without
    // plates would count as naming trucks of the split.
    const isOfSplit = named.length > 0 && named.every((plate) => isAmong(plate, draft.splitTrucks));
    if (isOfSplit && !ONLY_THESE.test(turn.typedText)) return { draft, message: `${named.join(', ')}: ${OUT_OR_ONLY}` };
    // A command to change trucks that gave no readable change gets a question back. Null means the
    // reply needs no special handling here.
    return isCommand ? { draft, message: WHICH_TRUCK } : null;
  }
  const changes = readTruckChanges(turn.typedText);
  // Trucks outside the split can join only a cost with listed plates. For a company's cost this
  // list stays empty, and applyTruckChanges deals with the reply.
  const others = draft.sharedPlates ? changes.back.filter((plate) => !isAmong(plate, draft.splitTrucks)) : [];
  if (others.length > 0) {
    const isOut = (plate: string) => changes.out.some((each) => normTruckPlate(each) === normTruckPlate(plate));
    // Leaves out the trucks that the same reply removes. With T 810 DVD and T 402 DAB selected,
    // taking out T 402 DAB and adding T 999 AAA shares the cost between T 810 DVD and T 999 AAA.
    const staying = readSelectedSplitTrucks(draft).flatMap(({ plate }) => (isOut(plate) ? [] : plate));
    return { draft: { ...draft, ...buildSharedCostFields([...staying, ...others]) } };
  }
  const { draft: next, messages, error } = applyTruckChanges(draft, changes);
  if (error) return { draft: next, message: error };
  // What remains of the reply, such as a new amount, is merged after the truck changes so that it
  // lands on the changed draft.
  const rest = changes.rest ? mergeMonthlyExpenseFromText(next, changes.rest) : next;
  return { draft: rest, note: messages.join('\n') };
}

/**
 * Matches text made up of nothing but filler words and spaces, and also empty text.
 */
const OF_ACCOUNT = /^(?:\s|(?:ku)?toka|from|benki?|bank|akaunti|account|[yk]wa|ya)*$/i;

/** The account, if the reply names nothing else: "kutoka operations" (from operations). */
async function onlyAccountIn(turn: Turn): Promise<string> {
  const account = readSingleAccountName(turn.typedText, await loadPartyNames(turn));
  // Removes the account's name and looks at what is left. "Kutoka operations" leaves a filler word
  // and counts. "Operations 200,000" leaves a figure, so the result is empty and the reply is read
  // in the ordinary way.
  return OF_ACCOUNT.test(turn.typedText.replace(account, ' ')) ? account : '';
}

/**
 * Plates are compared in normalized form, so different spacing doesn't matter. A draft without
 * loaded trucks gives false.
 */
const isAmong = (typed: string, trucks: Draft['splitTrucks'] = []) =>
  trucks.some(({ plate }) => normTruckPlate(plate) === normTruckPlate(typed));

/** Tells the user which figures and names had no effect when trucks were added. */
async function notTaken(draft: Draft, turn: Turn): Promise<string | undefined> {
  const names = await knownNames(turn);
  // The total is added to the fields of the draft so that a typed sum for all trucks is
  // recognized, and not just the amount stored in the draft.
  const result = { ...draft, total: monthlyExpenseTotal(draft) };
  const left = findUnexplainedWords(turn.typedText, { result, vocabulary: `${MONTHLY_PHRASES}, ${COUNTS}`, names });
  // Leftover words that can't change the meaning are passed over in silence.
  const weighty = left.filter(({ mayChangeMeaning }) => mayChangeMeaning).map(({ text }) => `"${text}"`);
  return weighty.length > 0 ? `Sijachukua: ${weighty.join(', ')}.` : undefined;
}

/**
 * Adds trucks to the cost: "na T 514 DFL pia, jumla 1,410,000" (T 514 DFL, too, total 1,410,000). The new total is for
 * all trucks.
 */
function withTrucksJoined(draft: Draft, words: string): { readonly draft: Draft; readonly message?: string } | null {
  // The trucks that carry the cost now: the selected ones of a shared cost, or the plate in the
  // label of a single truck's cost.
  const before = isShared(draft)
    ? readSelectedSplitTrucks(draft).map(({ plate }) => plate)
    : platesIn(draft.truckLabel ?? '');
  const isOther = (plate: string) => !before.some((each) => normTruckPlate(each) === normTruckPlate(plate));
  // Plates inside a note don't count as added, and neither do trucks that already carry the cost.
  const joining = readAddedTrucks(readNote(words).rest).filter(isOther);
  // A company's cost takes its trucks from the company, so plates are not joined to it here.
  const isOfCompany = isShared(draft) && !draft.sharedPlates;
  // "Na T 229 DFC gps pia" (and GPS for T 229 DFC) is a different cost.
  const isSameCost = canMeanCost(draft.expenseName ?? '', words);
  // Null sends the reply on to the other checks. Without a truck to start from, a new truck or the
  // same kind of cost, there is nothing to join.
  if (draft.mode !== 'create' || isOfCompany || before.length === 0 || joining.length === 0 || !isSameCost) return null;
  const said = readMonthlyExpenseFacts(words);
  // "Kila lori" wins over words such as "zote": once the reply says each, a count word can't turn
  // the amount into a total.
  const isOfAll = said.sharing === 'whole' || (said.sharing !== 'each' && OF_ALL_TRUCKS.test(words));
  // A different amount may be only for the added truck, so the user is asked.
  if (said.amount && !isOfAll && !said.sharing && said.amount !== draft.amount) {
    // The draft goes back unchanged, so neither the truck nor the amount is taken until the user
    // has answered.
    return { draft, message: whoseAmount(joining.join(' na ')) };
  }
  // Going from one truck to several, a repeated amount or a word like "pia" means that each truck
  // costs as much. A draft of 470,000 for one truck and "na T 514 DFL pia" gives 470,000 for each
  // of the two.
  const isAsMuch = !isShared(draft) && (said.amount !== undefined || ALSO.test(words));
  // A total for all comes first: 150,000 for one truck, then "na T 321 DVG, 300,000 kwa zote
  // mbili", is shared as a whole. A word like "zote" without an amount doesn't change the sharing
  // by itself.
  const sharing = isOfAll && said.amount ? 'whole' : (said.sharing ?? (isAsMuch ? 'each' : draft.sharing));
  // The sharing is written last so that it replaces the value that came with the facts read from
  // the reply.
  return { draft: { ...draft, ...said, ...buildSharedCostFields([...before, ...joining]), sharing } };
}

/**
 * Shares a single truck's cost with the trucks that the reply adds: "ongeza T 748 DUG" (add T 748 DUG). The only truck
 * can't be removed.
 */
function ofOneTruck(draft: Draft, words: string, isCommand: boolean) {
  const { out, back: added } = readTruckChanges(words);
  const [own] = platesIn(draft.truckLabel ?? '');
  const isAdding = ADDS_TRUCK.test(words);
  // If no change could be read although the reply starts like an addition, all plates in it are
  // taken as the ones to add.
  const back = isAdding && out.length + added.length === 0 ? platesIn(words) : added;
  if (own && back.length > 0 && isAdding && draft.mode === 'create') {
    // A word like "pia" settles that the amount is for each truck. Otherwise the draft's own value
    // stays, and if it is undefined the sharing is still open.
    const sharing = ALSO.test(words) ? ('each' as const) : draft.sharing;
    return { draft: { ...draft, ...buildSharedCostFields([own, ...back]), sharing } };
  }
  // Also refuses a reply whose plates are all to be removed, even if it isn't worded as a command.
  // If it names further plates, null leaves it to ordinary reading.
  return isCommand || (out.length > 0 && back.length === 0 && platesIn(words).length === out.length)
    ? { draft, message: NOT_SHARED }
    : null;
}

/** "Kila lori" (each truck) alone means that the amount shown is for each truck. */
const isOnlySharing = (words: string) => readCostSharing(words) !== null && /^[\s,.]*$/.test(removeSharingWords(words));

function changesTrucks(words: string): boolean {
  // "All trucks" is a change even though it names no plate.
  const { out, back, isAll } = readTruckChanges(words);
  return isAll || out.length + back.length > 0;
}

/** Similar costs in the books may show whether the amount is for each truck or for all. Otherwise the user is asked. */
async function withSharingOfBooks(at: ResolvedDraft<Draft>, turn: Turn): Promise<ResolvedDraft<Draft>> {
  // The defaults make a missing amount fit nothing, since 0 is not above any lower limit used
  // below.
  const { expenseName = '', amount = 0, sharedPlates = [] } = at.draft;
  const rows = (await loadMonthlyExpensesOnce(turn).catch(() => [])).map(hydrateMonthlyExpenseFromRow);
  const alike = rows.filter(({ name }) => canMeanCost(name, expenseName)).map((each) => each.amount);
  // The median, so one unusual cost hardly matters. With an even number of costs it is the upper
  // of the two in the middle, and with none it is 0, which lets no amount fit.
  const usual = alike.toSorted((a, b) => a - b)[Math.floor(alike.length / 2)] ?? 0;
  // With a usual cost of 100,000 and three trucks, 290,000 is too much for one truck (under
  // 150,000) but fits the total (180,000 to 450,000), so it is shared as a whole.
  const isNear = (count: number) => amount > 0.6 * usual * count && amount < 1.5 * usual * count;
  const fitting = (
    [
      ['each', 1],
      ['whole', sharedPlates.length],
    ] as const
  ).filter(([, count]) => isNear(count));
  const [only, another] = fitting;
  // Both readings can fit: with two trucks and a usual 100,000, an amount of 140,000 passes either
  // test. The draft then stays open and the user is asked.
  return only && !another ? { ...at, draft: { ...at.draft, sharing: only[0] } } : at;
}

/** These payments always reduce the supplier's balance, even if the user names an account. */
const notFromAccount = (account: string) =>
  `⚠️ Malipo haya hayatoki ${account}: gharama hii inakatwa kwenye salio la supplier wake.`;

/** Warns if the same cost is already in the books and unpaid, because it would be recorded twice. */
async function tellOwed(at: ResolvedDraft<Draft>, turn: Turn): Promise<ResolvedDraft<Draft>> {
  const { mode, truckLabel, expenseName = '', month, accountLabel } = at.draft;
  if (mode === 'pay' && accountLabel) return { ...at, notes: [notFromAccount(accountLabel)] };
  if (mode !== 'create') return at;
  // If the books can't be loaded there is no warning, but the new cost can still go on.
  const costs = (await loadMonthlyExpensesOnce(turn).catch(() => [])).map(hydrateMonthlyExpenseFromRow);
  // The month, the truck and the name must all match, and something must still be unpaid. A cost
  // that was paid in full doesn't lead to a warning.
  const owed = costs.find(
    (cost) =>
      cost.unpaid > 0 &&
      cost.month === month &&
      normTruckPlate(cost.plate) === normTruckPlate(truckLabel) &&
      isCostMentioned(cost.name, expenseName),
  );
  if (!owed) return at;
  const { name, plate, unpaid } = owed;
  const note = `⚠️ ${name} ya ${plate}, mwezi ${month}, imesharekodiwa na bado inadaiwa ${formatMoneyWhole(unpaid)}. Kuilipa, andika "lipa monthly expense ${name} ${plate}".`;
  // This is a note and not an error, so it appears under the summary and the user may still
  // confirm.
  return { ...at, notes: [note] };
}

/** Checks the amounts for all trucks before the first request is sent. */
async function checkShares(at: ResolvedDraft<Draft>, turn: Turn): Promise<ResolvedDraft<Draft>> {
  const { draft } = at;
  const trucks = readSelectedSplitTrucks(draft);
  if (draft.mode === 'pay') {
    // A failed load is not caught here, unlike in the other lookups, because the payments are
    // built from these rows and can't be made up without them.
    const shared = buildRegistrationSplitPayRequests(draft, await loadMonthlyExpensesOnce(turn));
    // The payments are kept in the draft, which is what the posting function receives.
    if ('payments' in shared) return { ...at, draft: { ...draft, payments: shared.payments } };
    // Offers to take out the truck that caused the refusal, but not when it is the last one
    // selected.
    const names = trucks.length > 1 ? [`iondoe truck ${shared.plate}`] : [];
    return { ...at, errors: [shared.refusal], names };
  }
  // The rounded total must give each truck at least 1. For three trucks a total of 2 is refused,
  // while 2.6 rounds to 3 and passes.
  if (Math.round(monthlyExpenseTotal(draft)) >= trucks.length) return at;
  return { ...at, errors: [`Kiasi hiki ni kidogo mno kugawanywa kwa magari ${trucks.length}.`], names: [] };
}

/** Accepts short plates, as in "na 321 pia" (321, too). */
export const monthlyExpenseConversation = withPlateCompletion(createMoneyConversation(kind), /\p{L}{2}/u);

/**
 * The first part needs the verb directly before a word for a truck, as in "ondoa lori". The second
 * needs such a word with "split" or "mgawanyo" somewhere after it.
 */
const LEAVES_OUT = /\b(?:iondoe|ondoa)\s+(?:truck|lori|gari)\b|\b(?:truck|lori|gari)\b.*\b(?:split|mgawanyo)\b/i;

/** Answers "iondoe truck …" (remove truck …) if no cost is being shared. */
export async function answerMissingTruckSplit({ typedText, session }: Turn): Promise<AssistantTurnResult | null> {
  if (!LEAVES_OUT.test(typedText)) return null;
  const message =
    'Hakuna mgawanyo unaosubiri. Anza na gharama au malipo ya registration, mfano ' +
    '"Monthly expense registration Qim Permit 2 milioni", kisha ondoa lori.';
  // The session is returned as it came, so this answer opens no draft. The suggestions offer a way
  // to start one.
  return { message, session, suggestions: ['Monthly expense registration QIM', 'Fungua monthly expenses'] };
}
