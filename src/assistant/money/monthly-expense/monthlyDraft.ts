import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { mergeSlipHints } from '@/records/documents/mergeSlipHints';
import type { SlipHints } from '@/records/documents/slipHints';
import { normTruckPlate } from '@/records/trucks/plates';

import { collapseWhitespace, escapeRegExp } from '../../language/phrases';
import { removeCostName } from '../../reading/fixedCosts';
import { isFullBalanceReply } from '../../reading/fullBalance';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readNote } from '../../reading/readNote';
import { readReplyShillings } from '../../reading/readReplyAmount';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { createReplyPartsReader } from '../../reading/replyParts';
import { readStoredDraft } from '../storedDraft';
import { buildTruckChoice, readChosenPlate, type TruckChoice } from '../trucks';
import { type CostSharing, readCostSharing, removeSharingWords } from './costSharing';
import { type FoundExpense, parseExpenseSearchQuery, readFoundExpense } from './monthlySearch';
import { detectStartMode, isRegistrationSplitPayStart, MONTHLY_OPENINGS, type MonthlyMode } from './monthlyStart';
import { readMonthNumber, removeMonth } from './months';
import { type RegistrationSplitTruck, selectedRegistrationSplitTrucks } from './registrationSplit';
import { readTruckChanges } from './truckChanges';

/** The payment for one truck, if a draft pays for several. */
export type TruckPayment = {
  readonly truckId: string;
  readonly plate: string;
  readonly name?: string;
  readonly expenseId: string;
  readonly amount: number;
  readonly paidBefore: number;
};

/** A truck's monthly cost: a new one, a correction, or a payment. */
export type MonthlyExpenseDraft = TruckChoice & {
  readonly mode: MonthlyMode;
  readonly target?: 'truck' | 'registration_name';
  readonly registrationNameId?: string;
  readonly registrationNameLabel?: string;
  readonly expenseName?: string;
  /** Amount of the cost or of its payment, in whole shillings. */
  readonly amount?: number;
  /** For several trucks: whether the amount is for each or for all together. */
  readonly sharing?: CostSharing;
  /** Plates in the last reply that the draft couldn't use, with the reason. */
  readonly untaken?: string;
  /** 1 to 12. */
  readonly month?: number;
  /** Date of the cost or of its payment. In a correction, it's empty unless the user changes the date. */
  readonly date: string;
  readonly description?: string;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  readonly accountId?: string;
  readonly accountLabel?: string;
  readonly slipUri?: string;
  /** Words to find the cost that will be corrected or paid. */
  readonly expenseSearchQuery?: string;
  readonly expense?: FoundExpense;
  /** All trucks that may share the cost, and the ids of those that do. */
  readonly splitTrucks?: readonly RegistrationSplitTruck[];
  readonly splitTruckIds?: readonly string[];
  /**
   * Plates that don't share the cost. Cleared as soon as the trucks are loaded, because `splitTruckIds` then leaves
   * them out.
   */
  readonly leftOut?: readonly string[];
  /** Plates that share the cost, even if they belong to different companies. */
  readonly sharedPlates?: readonly string[];
  readonly payments?: readonly TruckPayment[];
};

const NAMES = [
  ...(['truckQuery', 'truckLabel', 'truckId', 'registrationNameId', 'registrationNameLabel', 'expenseName'] as const),
  ...(['description', 'supplierId', 'supplierLabel', 'accountId', 'accountLabel', 'slipUri'] as const),
  'expenseSearchQuery',
] as const;

export function readMonthlyDraft(stored: JsonRecord): MonthlyExpenseDraft {
  const mode = (['edit', 'pay'] as const).find((known) => known === stored.mode) ?? 'create';
  const texts = (value: unknown) => (Array.isArray(value) ? value.map(fieldText) : undefined);
  return {
    ...readStoredDraft(stored, ...NAMES),
    mode,
    date: fieldText(stored.date) || (mode === 'edit' ? '' : businessDay()),
    target: (['truck', 'registration_name'] as const).find((known) => known === stored.target),
    month: Number(stored.month) || undefined,
    sharing: (['each', 'whole'] as const).find((known) => known === stored.sharing),
    nearPlates: texts(stored.nearPlates),
    expense: isJsonRecord(stored.expense) ? readFoundExpense(stored.expense) : undefined,
    splitTrucks: readRecords(stored.splitTrucks).map(({ id, plate }) => ({
      id: fieldText(id),
      plate: fieldText(plate),
    })),
    splitTruckIds: texts(stored.splitTruckIds),
    leftOut: texts(stored.leftOut),
    sharedPlates: texts(stored.sharedPlates),
    payments: readRecords(stored.payments).map((payment) => ({
      truckId: fieldText(payment.truckId),
      plate: fieldText(payment.plate),
      name: fieldText(payment.name),
      expenseId: fieldText(payment.expenseId),
      amount: Number(payment.amount) || 0,
      paidBefore: Number(payment.paidBefore) || 0,
    })),
  };
}

const partsOf = createReplyPartsReader(
  MONTHLY_OPENINGS,
  ['bank', 'kutoka benk, kutoka akaunti, from bank, benk, bank, akaunti, account'],
  ['supplier', 'kutoka supplier, from supplier, supplier, wasambazaji, kutoka, from'],
  ['name', 'expense name, jina la gharama, jina la expense, name, jina'],
  [
    'registration',
    'kwa registration, registration name, registration, reg name, reg, jina la usajili, usajili, magari yote ya, magari ya, malori yote ya, malori ya, trucks of, magari yote, malori yote, all trucks',
  ],
  ['truck', 'kwa truck, kwa lori, truck, lori, gari, plate, namba'],
);
export const MONTHLY_PHRASES = partsOf.vocabulary;
/** Words before a plate that belong to it, such as "kwa" (for) or "na" (and). */
const JOINS_PLATE = String.raw`(?:(?:\s*,|\s+(?:kwa|na|and|between|kati ya))+\s+)?`;
const SHARES =
  /[–—-]?\s*\b(?:gawa|igawanywe|mgawanyo|split|shared|equally|kila|each|every|per)\b(?:\s+(?:kwa|kwenye|magari|malori|lori|gari|truck|trucks|yote|zote|hizi|moja))*/gi;

/** Starts a draft. Its mode can't change later. */
export function startMonthlyExpenseDraft(text: string, mode?: MonthlyMode, words = text): MonthlyExpenseDraft {
  const started = mode ?? detectStartMode(words) ?? detectStartMode(text) ?? 'create';
  const isShared = started === 'pay' && (isRegistrationSplitPayStart(words) || isRegistrationSplitPayStart(text));
  const empty: MonthlyExpenseDraft = {
    mode: started,
    date: started === 'edit' ? '' : businessDay(),
    ...(isShared && { target: 'registration_name' }),
    ...(started === 'create' && { month: Number(businessDay().slice(5, 7)) }),
  };
  return mergeMonthlyExpenseFromText(empty, text, words);
}

/**
 * Whether several costs are paid in full: "lipa gharama zote za mwezi za T 504 DWS" (pay all monthly costs of T 504
 * DWS).
 */
export function hasSeveralPayments({ target, payments = [] }: MonthlyExpenseDraft): boolean {
  return target !== 'registration_name' && payments.length > 0;
}

/** Whether the cost to correct or pay still has to be found. Until then, replies only search for it. */
function isSearching(draft: MonthlyExpenseDraft): boolean {
  const { mode, target, expense } = draft;
  return mode !== 'create' && target !== 'registration_name' && !expense && !hasSeveralPayments(draft);
}

/** The facts in a reply that aren't names. */
export function readMonthlyExpenseFacts(words: string): Partial<MonthlyExpenseDraft> {
  const { note, rest } = readNote(words);
  const [month, date, sharing] = [readMonthNumber(rest), readReplyDate(rest), readCostSharing(rest)];
  return {
    ...readReplyShillings(rest),
    ...(sharing && { sharing }),
    ...(month !== null && { month }),
    ...(date && { date }),
    ...(note && { description: note }),
  };
}

/** Adds what a reply says to the draft. */
export function mergeMonthlyExpenseFromText(
  draft: MonthlyExpenseDraft,
  text: string,
  words = text,
): MonthlyExpenseDraft {
  const { note, rest } = readNote(words);
  const month = readMonthNumber(rest);
  const date = readReplyDate(rest);
  const facts = {
    ...readMonthlyExpenseFacts(words),
    ...(draft.mode === 'pay' && draft.expense && isFullBalanceReply(rest) && { amount: draft.expense.unpaid }),
  };
  if (isSearching(draft)) {
    const said = parseExpenseSearchQuery(rest, draft.mode);
    // "Ya mwezi wa tisa" (the one of September) narrows down the costs found so far.
    const named = draft.mode === 'pay' ? (draft.expenseName ?? '') : '';
    const expenseSearchQuery = said ? `${named} ${said}`.trim() : draft.expenseSearchQuery;
    // For a payment, an amount only helps to find the cost at this stage.
    return {
      ...draft,
      expenseSearchQuery,
      ...(draft.mode === 'edit' ? facts : { ...(note && { description: note }), ...(date && { date }) }),
    };
  }
  const [plate] = platesIn(rest);
  const { expense } = draft;
  const isOfOther =
    (plate && normTruckPlate(plate) !== normTruckPlate(expense?.plate ?? '')) ||
    (month !== null && !date && month !== expense?.month);
  if (draft.mode === 'pay' && expense && isOfOther) {
    // "Nilimaanisha T 103 DNG" (I meant T 103 DNG) looks for the same cost of another truck.
    const expenseSearchQuery = `${expense.name} ${plate ?? expense.plate} month ${month ?? expense.month}`;
    return { ...draft, expense: undefined, amount: undefined, expenseSearchQuery };
  }
  const changes = readTruckChanges(rest);
  if (hasSeveralPayments(draft)) {
    const isOut = (plate: string) => changes.out.some((each) => normTruckPlate(each) === normTruckPlate(plate));
    const payments = draft.payments?.filter(({ plate }) => !isOut(plate));
    return { ...draft, payments, ...(date && { date }), ...(note && { description: note }) };
  }
  const named = { ...draft, ...facts, ...namesIn(draft, changes.withAll) };
  // A cost for a single truck has no exceptions.
  if (named.target !== 'registration_name') return { ...draft, ...facts, ...namesIn(draft, rest) };
  return changes.out.length > 0 ? { ...named, leftOut: changes.out } : named;
}

/**
 * Removes the month and the trucks that the draft already has. If a truck should be left out but isn't yet, the text
 * stays as it is.
 */
export function removeMonthAndTrucks(words: string, draft: MonthlyExpenseDraft): string {
  const isTaken = draft.month !== undefined || draft.mode === 'pay';
  const named = draft.expense?.name ?? draft.payments?.map(({ name }) => name).join(' ') ?? '';
  const rest = removeCostName(removeSharingWords(isTaken ? removeMonth(words) : words), named);
  if (hasSeveralPayments(draft)) {
    const isPaid = (plate: string) =>
      draft.payments?.some((each) => normTruckPlate(each.plate) === normTruckPlate(plate));
    const sums = [...(draft.payments ?? []).map(({ amount }) => amount), paymentsTotal(draft.payments ?? [])];
    // Amounts that the user repeats from the summary.
    const said = readMentionedAmounts(rest).filter(({ value }) => value !== null && sums.includes(value));
    const left = said.reduce((words, { from, to }) => words.replace(rest.slice(from, to), ' '), rest);
    return platesIn(left).reduce((words, plate) => (isPaid(plate) ? words.replace(plate, ' ') : words), left);
  }
  if (draft.target !== 'registration_name') return rest;
  const changes = readTruckChanges(rest);
  const charged = readSelectedSplitTrucks(draft).map(({ plate }) => normTruckPlate(plate));
  if (changes.out.some((plate) => charged.includes(normTruckPlate(plate)))) return rest;
  const isCharged = (plate: string) => charged.includes(normTruckPlate(plate));
  return platesIn(changes.rest)
    .filter(isCharged)
    .reduce((left, plate) => left.replace(plate, ' '), changes.rest);
}

const ONE_TRUCK = 'gharama ni ya lori moja, au ya magari yote ya registration name';

export function buildSharedCostFields(plates: readonly string[]): Partial<MonthlyExpenseDraft> {
  const nobody = { truckId: undefined, truckQuery: undefined, truckLabel: undefined, nearPlates: undefined };
  const anew = { registrationNameId: undefined, registrationNameLabel: undefined, splitTruckIds: undefined };
  return { ...nobody, ...anew, target: 'registration_name', sharedPlates: plates };
}

/** Without such a word, a plate after a shared cost may be one to leave out. */
const NAMES_TRUCK = /^(?:sasa\s+)?(?:iwe\s+|ni\s+|kwa\s+)*(?:truck|lori|gari)\b/i;

function namesIn(draft: MonthlyExpenseDraft, words: string): Partial<MonthlyExpenseDraft> {
  const chosen = readChosenPlate(draft, words);
  if (chosen) return chosen;
  const plates = platesIn(words);
  const others = plates.slice(1);
  const cleared = plates.reduce(
    (left, plate) => left.replace(new RegExp(`${JOINS_PLATE}${escapeRegExp(plate)}`), ' '),
    removeSharingWords(removeMonth(words).replace(SHARES, ' ')),
  );
  const { opening, bare, tail, named } = partsOf(cleared);
  const { mode, registrationNameId, expenseName } = draft;
  const isShared = mode === 'create' && others.length > 0 && named.registration === undefined;
  const wasOfCompany = draft.target === 'registration_name';
  // Only a new cost can change between a truck and a company.
  const isOfCompany =
    mode === 'create'
      ? named.registration !== undefined || (wasOfCompany && !opening && !(plates[0] && NAMES_TRUCK.test(words)))
      : wasOfCompany;
  const target =
    isOfCompany || isShared ? 'registration_name' : plates.length > 0 || named.truck !== undefined ? 'truck' : null;
  const lacksCompany = isOfCompany && !isShared && !registrationNameId && !draft.sharedPlates;
  // "QIM" alone answers the question for the company.
  const isCompany = lacksCompany && !named.registration && !opening;
  const company = named.registration || (isCompany ? bare : '');
  // "Bima ya gari" (truck insurance) is the name of a cost. It names no truck.
  const isName = draftMissingField(draft) === 'expense_name' && plates.length === 0 && named.truck === '';
  const other = isName ? collapseWhitespace(words) : [bare, named.truck, tail].find((part) => part && part !== company);
  // Once the cost has a name, only "expense name …" changes it.
  const name = named.name || (mode !== 'edit' && (!expenseName || opening) ? other : '');
  return {
    ...(mode === 'create' && target && { target }),
    ...(isShared && buildSharedCostFields(plates)),
    ...(plates[0] && !isOfCompany && !isShared && buildTruckChoice(plates[0])),
    ...(others.length > 0 && !isOfCompany && !isShared && { untaken: `${others.join(', ')}: ${ONE_TRUCK}` }),
    ...(company && { registrationNameLabel: company, registrationNameId: undefined, splitTruckIds: undefined }),
    ...(name && {
      expenseName: collapseWhitespace(name.replace(/(?:\s+(?:of|for|ya|za|kwa|tzs|tsh|shilingi))+$/i, '')),
    }),
    ...(named.supplier && { supplierLabel: named.supplier, supplierId: undefined }),
    ...(named.bank && { accountLabel: named.bank, accountId: undefined }),
  };
}

export function applySlipHintsToMonthlyExpense(draft: MonthlyExpenseDraft, slip: SlipHints): MonthlyExpenseDraft {
  const typed = { amount: draft.amount, description: draft.description };
  const { amount, description } = mergeSlipHints(typed, slip, { accumulateAmount: true });
  return { ...draft, amount, description, date: slip.date || draft.date };
}

export function readSelectedSplitTrucks({
  splitTrucks = [],
  splitTruckIds,
}: MonthlyExpenseDraft): readonly RegistrationSplitTruck[] {
  return selectedRegistrationSplitTrucks(splitTrucks, splitTruckIds);
}

/** The total for all trucks that share the cost. */
export function monthlyExpenseTotal(draft: MonthlyExpenseDraft): number {
  const isOfEach = draft.target === 'registration_name' && draft.sharing === 'each';
  return (draft.amount ?? 0) * (isOfEach ? readSelectedSplitTrucks(draft).length : 1);
}

/** The corrected fields, with the names that the server uses. */
export function buildMonthlyExpenseChanges(draft: MonthlyExpenseDraft): JsonRecord {
  const { expense, truckId, supplierId, accountId, month, amount, expenseName, date, description } = draft;
  return {
    ...(truckId && truckId !== expense?.truckId && { truck_id: truckId }),
    ...(supplierId && { supplier_id: supplierId }),
    ...(accountId && { account_id: accountId }),
    ...(month && month !== expense?.month && { month }),
    ...(amount && Math.round(amount) !== expense?.amount && { amount: Math.round(amount) }),
    ...(expenseName && expenseName !== expense?.name && { expense_name: expenseName }),
    ...(date && date !== expense?.date && { expense_date: date }),
    ...(description && description !== expense?.description && { description }),
  };
}

export function draftMissingField(draft: MonthlyExpenseDraft) {
  const { mode, target, expense, truckQuery, registrationNameLabel, expenseName, amount = 0, month = 0, date } = draft;
  const { sharedPlates = [], sharing } = draft;
  const isDay = isValidDate(date);
  if (mode !== 'create' && target !== 'registration_name') {
    if (hasSeveralPayments(draft)) return isDay ? null : 'date';
    if (!expense) return 'expense';
    if (mode === 'edit')
      return Object.keys(buildMonthlyExpenseChanges(draft)).length > 0 ? (!date || isDay ? null : 'date') : 'change';
    return amount > 0 && amount <= expense.unpaid ? (isDay ? null : 'date') : 'amount';
  }
  if (!target) return 'target';
  if (target === 'truck' && !truckQuery) return 'truck';
  if (target === 'registration_name' && !registrationNameLabel) return 'registration';
  if (!expenseName) return 'expense_name';
  if (!(amount > 0)) return 'amount';
  if (mode === 'create' && sharedPlates.length > 1 && !sharing) return 'sharing';
  if (mode === 'create' && !(month >= 1 && month <= 12)) return 'month';
  return isDay ? null : 'date';
}

export function paymentsTotal(payments: readonly TruckPayment[]): number {
  return payments.reduce((sum, { amount }) => sum + amount, 0);
}
