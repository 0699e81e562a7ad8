import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';
import { normTruckPlate } from '@/records/trucks/plates';

import { asksForRecords } from '../../language/questionTests';
import { loadBanks } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { withWholePlates } from '../../lists/wholePlates';
import { withPlacesNamed } from '../../reading/chosenPlace';
import { leavesOneOut } from '../../reading/leavesOut';
import { monthIn, withoutMonth } from '../../reading/months';
import { readAnswer } from '../../reading/readAnswer';
import { readNote } from '../../reading/readNote';
import { readShillings } from '../../reading/readReplyAmount';
import { askForRealDay, DAY_WORDS, readReplyDate } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { isCostCalled, isCostNamed, isSameCostName } from '../../reading/standingCosts';
import { WHOLE_BALANCE } from '../../reading/wholeBalance';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { accountNames, rateNeeded } from '../accounts';
import { partyNames } from '../knownNames';
import { type MoneyConversation, moneyConversation } from '../moneyConversation';
import type { MoneyKind, Resolved } from '../moneyKind';
import { moneyRefusal } from '../moneyRights';
import { accountIn } from '../namedParties';
import { supplierNames } from '../suppliers';
import { deniesMoney } from '../talk/wrongFields';
import { yesTakesPlate } from '../trucks';
import { asMuchAsIn } from './asMuchAsIn';
import { notTaken, withCostsOfTrucks, withOwnPayment, withoutCosts } from './fewerCosts';
import { readTruckChanges, trucksJoiningIn, trucksPaidAfter } from './leftOutTrucks';
import {
  applySlipHintsToMonthlyExpense,
  besidesMonthAndTrucks,
  carriedBy,
  draftMissingField,
  factsIn,
  lacksPayer,
  MONTHLY_PHRASES,
  type MonthlyExpenseDraft,
  mergeMonthlyExpenseFromText,
  namesItsFunds,
  paymentsTotal,
  paysSeveral,
  readMonthlyDraft,
  sharedBy,
  splitOf,
  startMonthlyExpenseDraft,
  totalOf,
  withFundsSaid,
  withOwnShares,
} from './monthlyDraft';
import { monthlyCostOrder, monthlyPaymentOrder } from './monthlyOrder';
import { correctMonthlyExpense, createMonthlyExpense, payMonthlyExpenses } from './monthlyPosting';
import { hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { detectStartMode, isBareMonthlyExpenseStart } from './monthlyStart';
import {
  formatMonthlyExpenseEditSummary,
  formatMonthlyExpenseIntro,
  formatMonthlyExpensePaySummary,
  formatMonthlyExpenseSummary,
  promptForMissing,
  WHOSE_AMOUNT,
} from './monthlyTexts';
import { truckSharesIn } from './ownShares';
import { topupsFor } from './paidCosts';
import { isSplitTruckAdjustCommand } from './registrationSplit';
import {
  applyTruckChanges,
  ensureRegistrationSplitLoaded,
  findSharedTrucks,
  readMonthlyExpenses,
  resolveExpenseForMutate,
  resolveMonthlyExpenseDraft,
} from './resolveMonthly';
import { buildRegistrationSplitPayRequests } from './sharedPayment';
import { readSharing, withoutSharing } from './sharing';

type Draft = MonthlyExpenseDraft;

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

/** "Ni kwa miezi miwili", "for 3 months" */
const SEVERAL_MONTHS =
  /\bmiezi\s+(?:\d|yote|miwili|mitatu|minne|mitano|sita)|\b(?:\d+|two|three|four|five|six)\s+months\b/i;
const oneMonth = ({ month }: Draft) =>
  `Gharama hurekodiwa mwezi mmoja mmoja: hii ni ya mwezi ${month} tu, sijabadilisha kitu. Ya mwezi mwingine iandike baada ya hii.`;

/** "Ni T 810 DVD na T 402 DAB tu": the others carry nothing. */
const ONLY_THESE = /(?<!\p{L})(?:tu|only|just|pekee|peke yake|iwe|ni)(?!\p{L})/iu;
/** "T 403 DGH 30,000 tu" says what that one costs. */
const ONLY_TRUCKS =
  /(?<!\p{L})(?:only|just)\s+(?:(?:for|lori|gari|truck)\s+)*t\s?\d{3}|t\s?\d{3}\s?[a-z]{3}\s+(?:tu|only|pekee|peke yake|alone)(?!\p{L})/iu;
const OUT_OR_ONLY = 'ziondolewe, au gharama ni ya hizo tu? Andika "iondoe …" au "… tu".';
const EACH_SHARE =
  'Mengine yanabeba kiasi gani? Andika kiasi cha kila lori, mfano "T 125 DEF 480000, T 999 AAA 420000".';
const WHICH_TRUCK = 'Andika namba ya lori — mfano "iondoe truck T 125 DEF" au "ongeza truck T 999 AAA".';
const MAY_NOT_TOP_UP =
  'Gharama hii hukatwa kwenye salio letu kwa supplier wake, na huna ruhusa ya kuongeza salio hilo. Kama pesa imo tayari, andika "kutoka salio lao".';
const NOT_SHARED =
  'Hakuna mgawanyo hapa: gharama hii ni ya lori moja. Kubadilisha lori, andika namba yake, mfano "lori T 125 DEF".';

/** "Na T 783 DXA parking 30k" below another cost */
const otherCost = (plates: string) =>
  `${plates}: hiyo ni gharama nyingine, kwa hiyo sijabadilisha kitu. Iandike baada ya kuthibitisha hii.`;

/** "Na T 321 DVG pia" costs as much. */
const ALSO =
  /\b(?:pia|(?:vile|hivyo|hiyo|hicho|ile|kile) ?(?:vile|hivyo|hiyo|hicho|ile|kile)|nayo|nalo|too|also|as well|same)\b/i;
/** "150,000 kwa zote mbili" */
const OF_ALL_TRUCKS = /\b(?:zote|yote|both|all|sasa|now)\b/i;
const whoseAmount = (plates: string) =>
  `${plates}: kiasi hicho ni cha lori hilo tu? Andika "na ${plates}, jumla …" au "na ${plates}, … kila lori". Lenye kiasi chake liandike baada ya gharama hii.`;
const ADDS_TRUCK = /(?:^|,\s*)(?:ongeza|iongeze|add|include|jumuisha|pamoja na|na|pia)\b/i;

function isShared({ target }: Draft): boolean {
  return target === 'registration_name';
}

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
  starts: (turn) => !asksForRecords(turn) && (detectStartMode(turn.words) ?? detectStartMode(turn.text)) !== null,
  isBareStart: ({ words }) => isBareMonthlyExpenseStart(words),
  start: ({ text, words }) => startMonthlyExpenseDraft(text, undefined, words),
  merge: (draft, { text, words }) => mergeMonthlyExpenseFromText(draft, text, words),
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToMonthlyExpense(draft, slip), slipUri }),
  besides: besidesMonthAndTrucks,
  adjusts: (draft, words) =>
    changesTrucks(words) || trucksJoiningIn(words).length > 0 || isOnlySharing(words) || namesItsFunds(draft, words),
  own: ownReply,
  joins: async (draft, { words, options }) =>
    trucksSharing(draft, await withWholePlates(words, options.token)).length > 0,
  async resolve(started, turn) {
    const token = turn.options.token ?? '';
    const draft = await asPaymentOfOwed(withFundsSaid(started, turn.words), turn);
    const looksUp = draft.mode !== 'create' && !isShared(draft);
    const found = looksUp ? await resolveExpenseForMutate(draft, turn) : null;
    if (found?.errors.length === 0 && paysSeveral(found.draft)) return withPayerNamed(found, token);
    if (found && (found.errors.length > 0 || !found.draft.expense)) return found;
    const sharing = await findSharedTrucks(found?.draft ?? draft, token);
    if (sharing.errors.length > 0) return sharing;
    const named = await resolveMonthlyExpenseDraft(sharing.draft, token);
    if (named.errors.length > 0) return named;
    const loaded = isShared(named.draft) ? await ensureRegistrationSplitLoaded(named.draft, turn) : named;
    const shared = draftMissingField(loaded.draft) === 'sharing' ? await withSharingOfBooks(loaded, turn) : loaded;
    const asksAmount = draft.mode === 'create' && draftMissingField(shared.draft) === 'amount';
    const suppliers = asksAmount ? await loadSuppliersForAssistant(token).catch(() => []) : [];
    const names = draftMissingField(shared.draft) === 'sharing' ? WHOSE_AMOUNT : shared.names;
    const payers = await payersOffered(shared.draft, token);
    return { ...shared, names: [...names, ...payers], notes: [supplierNames(suppliers).join(', ')] };
  },
  missing: draftMissingField,
  prompt(field, { draft, notes }, isFirst) {
    if (field === 'date') return askForRealDay(draft.date);
    const question = promptForMissing(field, draft);
    const [suppliers] = notes;
    if (field === 'amount' && suppliers) return `${question}\n\nMfano suppliers: ${suppliers}`;
    return isFirst && field === 'target' ? `${formatMonthlyExpenseIntro()}\n\n${question}` : question;
  },
  lastCheck: async (at, turn) => {
    const checked = await (isShared(at.draft) ? checkShares(at, turn) : at);
    return checkPayer(checked.errors.length > 0 ? checked : await asInBooks(checked, turn), turn);
  },
  summary({ draft, notes }) {
    const { summary, confirm } = MODES[draft.mode];
    return [summary(draft), ...notes, isShared(draft) ? CONFIRM_SPLIT : confirm].filter(Boolean).join('\n\n');
  },
  // Each truck has its own.
  isBeside: (sent) => sent.mode === 'create' || isShared(sent) || topupsFor(sent).length > 0,
  paidFrom: ({ mode, accountId, supplierId }) =>
    mode === 'pay' && accountId ? { accountId } : { accountId, supplierId },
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

/** Nobody knows how much of it is for which truck. */
const whichPayment = ({ payments = [] }: Draft) =>
  `Hapa zinalipwa gharama ${payments.length}: kiasi hicho ni cha ipi? Andika na lori lake, mfano "ya ${payments[0]?.plate} iwe …". Andika ndio kuona muhtasari tena.`;

const whichOut = ({ payments = [] }: Draft) =>
  `Ipi iachwe? Andika lori lake, mfano "toa ${payments[0]?.plate}". Andika ndio kuona muhtasari tena.`;

const PAYS_ALL =
  /^(?:(?:basi|sawa|ok|ndio)\s+)*(?:(?:tu)?lip[ae]\s+|pay\s+)?(?:zote(?: (?:mbili|tatu))?|both(?: of them)?|them (?:all|both)|all of them)\W*$/i;
const WHICH_OTHERS =
  'Hapa kuna gharama moja tu. Taja magari ya nyingine, mfano "na T 125 DEF pia". Andika ndio kuona muhtasari tena.';

/** "Bado hatujalipa" asks nobody to wait: the cost is booked as it is owed. */
const NOT_PAID =
  /^(?:bado\s+)?(?:ha\p{L}*ja\p{L}*lip\p{L}+|(?:it['’]?s\s+|it is\s+)?not (?:yet )?paid|unpaid)(?:\s+(?:bado|yet))?\W*$/iu;

/** "Ya oktoba", "no, the September one": another cost than the one that is paid, and no note of it. */
const namesOtherMonth = (words: string, paid: number) =>
  ![null, paid].includes(monthIn(words)) &&
  readReplyDate(words) === null &&
  /^(?:(?:hapana|no|ni|ile|hiyo|iwe|[yz]a|for|of|the|it['’]?s|one|kwanza|tu)(?:[\s,.;]+|$)|[\s,.;]+)*$/i.test(
    withoutMonth(words),
  );

/** A yes takes the plate that was proposed; "iondoe truck …" and its like name no truck of the cost. */
async function ownReply(draft: Draft, turn: Turn) {
  if (yesTakesPlate(draft) && readAnswer(turn.words) === 'yes')
    return { draft: mergeMonthlyExpenseFromText(draft, '1') };
  if (namesItsFunds(draft, turn.words)) {
    return { draft: { ...draft, accountLabel: undefined, accountId: undefined, isFromFunds: true } };
  }
  if (draft.mode === 'create' && NOT_PAID.test(turn.words)) {
    const owed = { ...draft, accountLabel: undefined, accountId: undefined, isFromFunds: undefined };
    return { draft: owed, note: 'Sawa, itaandikwa kama deni.' };
  }
  const account = draft.mode === 'edit' || deniesMoney(turn.words) ? '' : await payerIn(draft, turn);
  if (account) {
    const said = draft.mode === 'pay' ? mergeMonthlyExpenseFromText(draft, turn.words) : draft;
    const { supplierLabel, supplierId } = draft;
    return { draft: { ...said, supplierLabel, supplierId, accountLabel: account, accountId: undefined } };
  }
  if (draft.mode === 'pay' && draft.expense && namesOtherMonth(turn.words, draft.expense.month)) {
    return { draft: mergeMonthlyExpenseFromText(draft, turn.words) };
  }
  const asMuch = await asMuchAsIn(draft, turn);
  if (asMuch) return asMuch;
  if (draft.mode === 'create' && SEVERAL_MONTHS.test(readNote(turn.words).rest))
    return { draft, note: oneMonth(draft) };
  const replaced = withTrucksReplaced(draft, await withWholePlates(turn.words, turn.options.token));
  if (replaced) return { draft: replaced };
  const shares = draft.mode === 'create' && isShared(draft) ? truckSharesIn(readNote(turn.words).rest) : [];
  if (shares.length > 0 && shares.every(({ plate }) => isAmong(plate, splitOf(draft)))) {
    const shared = withOwnShares(draft, shares);
    return shared ? { draft: shared } : { draft, message: EACH_SHARE };
  }
  const joined = withTrucksJoined(draft, turn.words);
  if (joined?.message) return joined;
  // "Elfu 60 kila moja" says how much each of them costs.
  if (joined) return { ...joined, left: await notTaken(joined.draft, { ...turn, words: withoutSharing(turn.words) }) };
  // "Lipa zote" below others that were asked about
  if (draft.expense && turn.session.isSummaryPast && PAYS_ALL.test(turn.words)) return { draft, message: WHICH_OTHERS };
  const changed = paysSeveral(draft) ? withOwnPayment(draft, turn.words) : null;
  if (changed) return { draft: changed };
  const more = await withCostsOfTrucks(draft, turn);
  if (more) return more;
  const named = draft.mode === 'create' && !draft.target ? platesIn(readNote(turn.words).rest) : [];
  // Asked for the truck: "yako manne: T 402 DAB, … gawa sawa, tarehe leo"
  if (named.length > 1 && readTruckChanges(turn.words).out.length === 0) {
    return { draft: { ...draft, ...factsIn(turn.words), ...sharedBy(named) } };
  }
  const isCommand = isSplitTruckAdjustCommand(turn.words);
  const said = factsIn(turn.words);
  // "80,000 for both", once there are two
  if (draft.sharedPlates && said.amount && !said.sharing && /\b(?:zote|yote|both|all)\b/i.test(turn.words)) {
    return { draft: { ...draft, ...said, sharing: 'whole' as const } };
  }
  const { amount: typed } = paysSeveral(draft) ? readShillings(readNote(turn.words).rest) : {};
  if (typed && typed !== paymentsTotal(draft.payments ?? []) && platesIn(turn.words).length === 0) {
    return { draft, message: whichPayment(draft) };
  }
  const fewer = paysSeveral(draft) && (await withoutCosts(draft, turn));
  if (fewer) return fewer;
  if (paysSeveral(draft) && leavesOneOut(turn.words)) return { draft, message: whichOut(draft) };
  if (!isShared(draft)) return ofOneTruck(draft, turn.words, isCommand);
  if (!changesTrucks(turn.words)) {
    const named = platesIn(turn.words);
    const isOfSplit = named.length > 0 && named.every((plate) => isAmong(plate, draft.splitTrucks));
    if (isOfSplit && !ONLY_THESE.test(turn.words)) return { draft, message: `${named.join(', ')}: ${OUT_OR_ONLY}` };
    return isCommand ? { draft, message: WHICH_TRUCK } : null;
  }
  const changes = readTruckChanges(turn.words);
  const others = draft.sharedPlates ? changes.back.filter((plate) => !isAmong(plate, draft.splitTrucks)) : [];
  if (others.length > 0) {
    const isOut = (plate: string) => changes.out.some((each) => normTruckPlate(each) === normTruckPlate(plate));
    const staying = splitOf(draft).flatMap(({ plate }) => (isOut(plate) ? [] : plate));
    return { draft: { ...draft, ...sharedBy([...staying, ...others]) } };
  }
  const { draft: next, messages, error } = applyTruckChanges(draft, changes);
  if (error) return { draft: next, message: error };
  const rest = changes.rest ? mergeMonthlyExpenseFromText(next, changes.rest) : next;
  return { draft: rest, note: messages.join('\n') };
}

const OF_ACCOUNT = /^(?:\s|(?:ku)?toka|from|benki?|bank|akaunti|account|[yk]wa|ya)*$/i;

/** "Petty cash Dar", "kutoka operations". Of a payment, whatever else is said: no account pays what its supplier's funds do. */
async function payerIn({ mode }: Draft, turn: Turn): Promise<string> {
  const { rest } = readNote(turn.words);
  const account = accountIn(rest, await partyNames(turn));
  return mode === 'pay' || OF_ACCOUNT.test(turn.words.replace(account, ' ')) ? account : '';
}

const isAmong = (typed: string, trucks: Draft['splitTrucks'] = []) =>
  trucks.some(({ plate }) => normTruckPlate(plate) === normTruckPlate(typed));

const platesOf = (draft: Draft) =>
  isShared(draft) ? splitOf(draft).map(({ plate }) => plate) : platesIn(draft.truckLabel ?? '');

/** "Badala ya T 321 DVG iwe lori 403", "not T 671 DXT, T 403 DGH", "only T 403 DGH" */
function withTrucksReplaced(draft: Draft, words: string): Draft | null {
  const before = platesOf(draft).map(normTruckPlate);
  const isOfCompany = isShared(draft) && !draft.sharedPlates;
  if (draft.mode !== 'create' || isOfCompany || before.length === 0) return null;
  const now = trucksPaidAfter(readNote(words).rest, before) ?? before;
  const isReplaced = !before.every((plate) => now.includes(plate)) && !now.every((plate) => before.includes(plate));
  const isFewer = now.length < before.length && ONLY_TRUCKS.test(words);
  if (!isReplaced && !isFewer) return null;
  // What they carried together may not be what is left: the user is asked.
  const amount = isFewer && draft.sharing === 'whole' ? undefined : draft.amount;
  return { ...draft, amount, ...factsIn(words), ...carriedBy(now) };
}

/** The trucks that join those of a cost: "na T 229 DFC gps pia" is another one. */
const trucksSharing = ({ expenseName = '' }: Draft, words: string) =>
  isCostCalled(expenseName, words) ? trucksJoiningIn(words) : [];

/** "Na T 514 DFL pia, jumla sasa 1,410,000": the trucks before it stay, and the new total is that of all. */
function withTrucksJoined(draft: Draft, words: string): { readonly draft: Draft; readonly message?: string } | null {
  const before = platesOf(draft);
  const isOther = (plate: string) => !before.some((each) => normTruckPlate(each) === normTruckPlate(plate));
  const joining = trucksSharing(draft, readNote(words).rest).filter(isOther);
  const isOfCompany = isShared(draft) && !draft.sharedPlates;
  if (draft.mode !== 'create' || isOfCompany || before.length === 0 || joining.length === 0) return null;
  const said = factsIn(words);
  const isOfAll = said.sharing === 'whole' || (said.sharing !== 'each' && OF_ALL_TRUCKS.test(words));
  // What another truck alone costs is no amount of those before it.
  if (said.amount && !isOfAll && !said.sharing && said.amount !== draft.amount) {
    return { draft, message: whoseAmount(joining.join(' na ')) };
  }
  const isAsMuch = !isShared(draft) && (said.amount !== undefined || ALSO.test(words));
  const sharing = isOfAll && said.amount ? 'whole' : (said.sharing ?? (isAsMuch ? 'each' : draft.sharing));
  return { draft: { ...draft, ...said, ...sharedBy([...before, ...joining]), sharing } };
}

/** "Ongeza T 748 DUG" shares the cost of one truck with another; none can be taken out of it. */
function ofOneTruck(draft: Draft, words: string, isCommand: boolean) {
  const { out, back: added } = readTruckChanges(words);
  const [own] = platesIn(draft.truckLabel ?? '');
  const isAdding = ADDS_TRUCK.test(words);
  const back = isAdding && out.length + added.length === 0 ? platesIn(words) : added;
  if (own && back.length > 0 && isAdding && draft.mode === 'create') {
    if (!isCostCalled(draft.expenseName ?? '', words)) return { draft, message: otherCost(back.join(', ')) };
    const sharing = ALSO.test(words) ? ('each' as const) : draft.sharing;
    return { draft: { ...draft, ...sharedBy([own, ...back]), sharing } };
  }
  return isCommand || (out.length > 0 && back.length === 0 && platesIn(words).length === out.length)
    ? { draft, message: NOT_SHARED }
    : null;
}

/** "Kila lori": the amount that was shown is that of each. */
const isOnlySharing = (words: string) => readSharing(words) !== null && /^[\s,.]*$/.test(withoutSharing(words));

function changesTrucks(words: string): boolean {
  const { out, back, isAll } = readTruckChanges(words);
  return isAll || out.length + back.length > 0;
}

/** Of what such a cost comes to in the books, an amount is that of each truck, or of all: else the user is asked. */
async function withSharingOfBooks(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { expenseName = '', amount = 0, sharedPlates = [] } = at.draft;
  const rows = (await readMonthlyExpenses(turn).catch(() => [])).map(hydrateMonthlyExpenseFromRow);
  const alike = rows.filter(({ name }) => isCostCalled(name, expenseName)).map((each) => each.amount);
  const usual = alike.toSorted((a, b) => a - b)[Math.floor(alike.length / 2)] ?? 0;
  const isNear = (count: number) => amount > 0.6 * usual * count && amount < 1.5 * usual * count;
  const fitting = (
    [
      ['each', 1],
      ['whole', sharedPlates.length],
    ] as const
  ).filter(([, count]) => isNear(count));
  const [only, another] = fitting;
  return only && !another ? { ...at, draft: { ...at.draft, sharing: only[0] } } : at;
}

/** Only its supplier's funds pay such a cost: can money of this account come there? */
async function checkPayer(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { mode, accountId, accountLabel = '' } = at.draft;
  if (mode !== 'pay' || !accountId) return at;
  const refusal = moneyRefusal(turn, ['supplier-topups'], { signIn: '', refusal: MAY_NOT_TOP_UP });
  const account = (await loadBanks(turn.options.token ?? '')).find(({ id }) => fieldText(id) === accountId);
  const error = refusal ?? (isInDollars(account) ? rateNeeded(accountLabel, 'supplier-topups') : null);
  return error === null ? at : { ...at, errors: [error], names: ['kutoka salio lao'] };
}

/** Of several costs, the books have every other name. */
async function withPayerNamed(at: Resolved<Draft>, token: string): Promise<Resolved<Draft>> {
  const { mode, date, accountId, accountLabel } = at.draft;
  const {
    draft: payer,
    errors,
    names,
  } = await resolveMonthlyExpenseDraft({ mode, date, accountId, accountLabel }, token);
  const draft = { ...at.draft, accountId: payer.accountId, accountLabel: payer.accountLabel };
  return { ...at, draft, errors, names: [...names, ...(await payersOffered(draft, token))] };
}

const MOST_ACCOUNTS = 3;

/** What may have paid what a slip shows */
async function payersOffered(draft: Draft, token: string): Promise<readonly string[]> {
  if (!lacksPayer(draft)) return [];
  const accounts = accountNames(await loadBanks(token).catch(() => []), '', 'TZS');
  return [...accounts.filter((name) => name.endsWith('TZS')).slice(0, MOST_ACCOUNTS), 'kutoka salio lao'];
}

const isInDollars = (account: JsonRecord | undefined) => accountCurrencyOf(account?.currency) === 'USD';

/** A slip proves a payment: of a cost that the books have as owed, it is no second one. */
async function asPaymentOfOwed(draft: Draft, turn: Turn): Promise<Draft> {
  const { mode, slipUri, truckQuery = '', expenseName, amount = 0, month } = draft;
  if (mode !== 'create' || !slipUri || isShared(draft) || !truckQuery || !amount) return draft;
  const costs = (await readMonthlyExpenses(turn)).map(hydrateMonthlyExpenseFromRow);
  const owed = costs.filter(
    ({ plate, name, unpaid, supplierId }) =>
      supplierId !== '' &&
      normTruckPlate(plate) === normTruckPlate(truckQuery) &&
      (expenseName ? unpaid >= amount && isCostNamed(name, expenseName) : unpaid === amount),
  );
  const alike = owed.filter(({ unpaid }) => unpaid === amount);
  const [expense, another] = alike.length > 0 ? alike : owed.filter((cost) => cost.month === month);
  if (!expense || another) return draft;
  const { date, description, accountLabel, isFromFunds } = draft;
  return { mode: 'pay', expense, amount, date, description, slipUri, accountLabel, isFromFunds };
}

/** A new cost goes by the name that the books have for it, and whoever has it there already is told: it would be there twice. */
async function asInBooks(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { mode, truckLabel, expenseName = '', month } = at.draft;
  if (mode !== 'create') return at;
  const costs = (await readMonthlyExpenses(turn).catch(() => [])).map(hydrateMonthlyExpenseFromRow);
  const names = costs.map(({ name }) => name).filter((name) => isSameCostName(name, expenseName));
  const [nameInBooks, another] = new Set(names);
  const plates = (isShared(at.draft) ? splitOf(at.draft).map(({ plate }) => plate) : [truckLabel]).map(normTruckPlate);
  const notes = costs
    .filter(
      (cost) =>
        cost.month === month && plates.includes(normTruckPlate(cost.plate)) && isCostNamed(cost.name, expenseName),
    )
    .toSorted((one, other) => other.unpaid - one.unpaid)
    .map(({ name, plate, unpaid, amount }) =>
      unpaid > 0
        ? `⚠️ ${name} ya ${plate}, mwezi ${month}, imo tayari na inadaiwa ${formatMoneyWhole(unpaid)}. Kuilipa andika "lipa monthly expense ${name} ${plate}".`
        : `⚠️ ${name} ya ${plate}, mwezi ${month}, imo tayari: ${formatMoneyWhole(amount)}, imelipwa. Ndio itaandika nyingine.`,
    );
  return {
    ...at,
    draft: { ...at.draft, nameInBooks: another ? undefined : nameInBooks },
    notes: [...at.notes, ...notes.slice(0, MOST_NOTES)],
  };
}

const MOST_NOTES = 3;

/** "Weka 321 pia" names a truck: nothing that is paid by the month costs so few shillings. */
const LEAST_SHARE = 1000;

/** Every truck is looked at before the first request goes out. */
async function checkShares(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { draft } = at;
  const trucks = splitOf(draft);
  if (draft.mode === 'pay') {
    const shared = buildRegistrationSplitPayRequests(draft, await readMonthlyExpenses(turn));
    if ('payments' in shared) return { ...at, draft: { ...draft, payments: shared.payments } };
    const { plates } = shared;
    const names = plates.length < trucks.length ? [`iondoe truck ${plates.join(', ')}`] : [];
    return { ...at, errors: [shared.refusal], names };
  }
  if (Math.round(totalOf(draft)) >= trucks.length * LEAST_SHARE) return at;
  return { ...at, errors: [`Kiasi ni kidogo mno kwa magari ${trucks.length}.`], names: [] };
}

const talk = moneyConversation(kind);

/** "Ongeza 321": no cost grows by so few shillings. */
const ADDS_FIGURES =
  /^(ongeza|iongeze|add|include|jumuisha)\s+(?=\d{3}(?:\s*$|[\s,]+(?:na|and|pia|too|also)(?!\p{L})))/iu;

/** "Only 221", "leave 810, pay 221", "810 badala ya 221": no part of a cost is as odd as that. */
const SAYS_WHICH = /(?<![\d.,])\d\d[1-9](?![\d.,]*\d)/;
const NOT_TRUCK = /(?<!\p{L})(?:sio|siyo|si|not|i?ache?|leave)\s+(?=T \d{3} [A-Z]{3}(?!\p{L}))/giu;
/** "Si T 537 DPK. Ni T 632 DFU" is read as one. */
const SAYS_INSTEAD = /(?<!\p{L})(?:ni|iwe|bali)\s+(?:lori\s+)?t?\s?\d{3}/iu;

/** "Na 321 pia", "514 iondoe": of a truck, people say the digits. */
async function withPlates(turn: Turn): Promise<Turn> {
  const draft = talk.openIn(turn.session);
  if (!draft || !/\p{L}{2}/u.test(turn.words)) return turn;
  const isPaid = draft.mode === 'pay' && !isShared(draft);
  const placed = withPlacesNamed(turn.words, (isPaid && draft.payments?.map(({ plate }) => plate)) || []);
  const typed = placed.replace(ADDS_FIGURES, '$1 lori ');
  const whole = await withWholePlates(typed, turn.options.token, isPaid && SAYS_WHICH.test(typed));
  const words =
    isPaid || (draft.sharedPlates && !SAYS_INSTEAD.test(whole)) ? whole.replace(NOT_TRUCK, 'ondoa ') : whole;
  return words === turn.words ? turn : { ...turn, words, text: words };
}

/** A cost of trucks needs no word that calls it so. */
export const monthlyExpense: MoneyConversation<Draft> = {
  ...talk,
  answer: async (turn) => talk.answer(await withPlates(turn)),
  takes: async (turn) => (await talk.takes?.(await withPlates(turn))) ?? null,
};

const LEAVES_OUT = /\b(?:iondoe|ondoa)\s+(?:truck|lori|gari)\b|\b(?:truck|lori|gari)\b.*\b(?:split|mgawanyo)\b/i;

/** "Iondoe truck …" while no cost is shared: it names no truck to look for. */
export async function answerWithoutSplit({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  if (!LEAVES_OUT.test(words)) return null;
  const message =
    'Hakuna mgawanyo unaosubiri. Anza na gharama au malipo ya registration, mfano ' +
    '"Monthly expense registration Qim Permit 2 milioni", kisha ondoa lori.';
  return { message, session, suggestions: ['Monthly expense registration {company}', 'Fungua monthly expenses'] };
}
