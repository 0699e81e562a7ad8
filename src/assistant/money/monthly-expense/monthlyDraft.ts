import type { TruckChoice } from '@/assistant/money/names/trucks';
import { isCalendarDay } from '@/assistant/reading/amounts-days/readReplyDate';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readStoredDraft } from '../storedDraft';
import { type FoundExpense, readFoundExpense } from './monthlySearch';
import type { MonthlyMode } from './monthlyStart';
import type { OwnShares } from './ownShares';
import type { RegistrationSplitTruck } from './registrationSplit';
import type { Sharing } from './sharing';

/** One payment of a truck's cost, made with the summary. */
export type TruckPayment = {
  readonly truckId: string;
  readonly plate: string;
  /** Of the cost. */
  readonly name?: string;
  readonly expenseId: string;
  readonly amount: number;
  readonly paidBefore: number;
  /** Whose funds pay it. */
  readonly supplierId?: string;
  readonly supplier?: string;
};

/** A truck's cost of a month: a new one, a correction, or its payment. */
export type MonthlyExpenseDraft = TruckChoice & {
  readonly mode: MonthlyMode;
  readonly target?: 'truck' | 'registration_name';
  readonly registrationNameId?: string;
  readonly registrationNameLabel?: string;
  readonly expenseName?: string;
  /** What the books call a new cost that people call otherwise: it is booked as that. */
  readonly nameInBooks?: string;
  /** Of the cost or of its payment, in whole shillings. */
  readonly amount?: number;
  /** Of several trucks: whose amount it is. */
  readonly sharing?: Sharing;
  readonly ownShares?: OwnShares;
  /** What the last reply named and the draft didn't take. */
  readonly untaken?: string;
  /** 1 to 12. */
  readonly month?: number;
  /** Of the cost or of its payment. Of a correction, empty unless the user has named another one. */
  readonly date: string;
  readonly description?: string;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** It is paid from what the company has with its supplier; else a new one stays owed. */
  readonly isFromFunds?: boolean;
  readonly accountId?: string;
  readonly accountLabel?: string;
  readonly slipUri?: string;
  /** Its slip is the truck's own card or cover, and tells what that costs. */
  readonly isOfPaper?: boolean;
  /** What finds the cost that is corrected or paid. */
  readonly expenseSearchQuery?: string;
  readonly expense?: FoundExpense;
  /** The trucks under the company name on that day, and those that take part. */
  readonly splitTrucks?: readonly RegistrationSplitTruck[];
  readonly splitTruckIds?: readonly string[];
  /** Plates of an order that take no part; once the trucks are known, they are out. */
  readonly leftOut?: readonly string[];
  /** Plates of an order that share the cost, whatever company they run under. */
  readonly sharedPlates?: readonly string[];
  readonly payments?: readonly TruckPayment[];
};

const NAMES = [
  ...(['truckQuery', 'truckLabel', 'truckId', 'registrationNameId', 'registrationNameLabel', 'expenseName'] as const),
  ...(['description', 'supplierId', 'supplierLabel', 'accountId', 'accountLabel', 'slipUri'] as const),
  ...(['expenseSearchQuery', 'nameInBooks'] as const),
] as const;

export function readMonthlyDraft(stored: JsonRecord): MonthlyExpenseDraft {
  const mode = (['edit', 'pay'] as const).find((known) => known === stored.mode) ?? 'create';
  const texts = (value: unknown) => (Array.isArray(value) ? value.map(fieldText) : undefined);
  return {
    ...readStoredDraft(stored, ...NAMES),
    mode,
    isFromFunds: stored.isFromFunds === true || undefined,
    isOfPaper: stored.isOfPaper === true || undefined,
    date: fieldText(stored.date) || (mode === 'edit' ? '' : businessDay()),
    target: (['truck', 'registration_name'] as const).find((known) => known === stored.target),
    month: Number(stored.month) || undefined,
    sharing: (['each', 'whole'] as const).find((known) => known === stored.sharing),
    nearPlates: texts(stored.nearPlates),
    expense: isJsonRecord(stored.expense) ? readFoundExpense(stored.expense) : undefined,
    splitTrucks: recordsIn(stored.splitTrucks).map(({ id, plate }) => ({ id: fieldText(id), plate: fieldText(plate) })),
    splitTruckIds: texts(stored.splitTruckIds),
    ownShares: isJsonRecord(stored.ownShares) ? readOwnShares(stored.ownShares) : undefined,
    leftOut: texts(stored.leftOut),
    sharedPlates: texts(stored.sharedPlates),
    payments: recordsIn(stored.payments).map((payment) => ({
      truckId: fieldText(payment.truckId),
      plate: fieldText(payment.plate),
      name: fieldText(payment.name),
      expenseId: fieldText(payment.expenseId),
      amount: Number(payment.amount) || 0,
      paidBefore: Number(payment.paidBefore) || 0,
      supplierId: fieldText(payment.supplierId),
      supplier: fieldText(payment.supplier),
    })),
  };
}

function readOwnShares({ beside, shares }: JsonRecord): OwnShares {
  return {
    beside: Number(beside) || 0,
    shares: recordsIn(shares).map(({ plate, amount }) => ({ plate: fieldText(plate), amount: Number(amount) || 0 })),
  };
}

/** Several trucks carry it: those of a company name, or those that were named. */
export function isShared({ target }: MonthlyExpenseDraft): boolean {
  return target === 'registration_name';
}

/** Several costs are paid in full: "lipa gharama zote za mwezi za T 504 DWS". */
export function paysSeveral(draft: MonthlyExpenseDraft): boolean {
  return !isShared(draft) && (draft.payments ?? []).length > 0;
}

export function paymentsTotal(payments: readonly TruckPayment[]): number {
  return payments.reduce((sum, { amount }) => sum + amount, 0);
}

/** What a correction changes, by the names under which the server takes it. */
export function changesOf(draft: MonthlyExpenseDraft): JsonRecord {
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

/** A slip shows that money went out: it came from an account or from the supplier's funds, and nobody has said which. */
export function lacksPayer({ mode, slipUri, accountLabel, isFromFunds }: MonthlyExpenseDraft): boolean {
  return mode === 'pay' && Boolean(slipUri) && !accountLabel && !isFromFunds;
}

/** The field to ask for. */
export function draftMissingField(draft: MonthlyExpenseDraft) {
  return draft.mode === 'create' || isShared(draft) ? missingOfNew(draft) : missingOfFound(draft);
}

/** Of a cost that the books have: what is paid of it, or corrected. */
function missingOfFound(draft: MonthlyExpenseDraft) {
  const { mode, expense, amount = 0, date } = draft;
  const isOne = !paysSeveral(draft);
  if (isOne && !expense) return 'expense';
  const isDay = isCalendarDay(date);
  if (mode === 'edit') return Object.keys(changesOf(draft)).length > 0 ? (!date || isDay ? null : 'date') : 'change';
  if (isOne && !(amount > 0 && amount <= (expense?.unpaid ?? 0))) return 'amount';
  return lacksPayer(draft) ? 'payer' : isDay ? null : 'date';
}

/** Of a new cost, or of the payment that several trucks share. */
function missingOfNew(draft: MonthlyExpenseDraft) {
  const { mode, target, truckQuery, registrationNameLabel, expenseName, amount = 0, month = 0 } = draft;
  const { sharedPlates = [], sharing } = draft;
  if (!target) return 'target';
  if (target === 'truck' && !truckQuery) return 'truck';
  if (isShared(draft) && !registrationNameLabel) return 'registration';
  if (!expenseName) return 'expense_name';
  if (!(amount > 0)) return 'amount';
  if (mode === 'create' && sharedPlates.length > 1 && !sharing) return 'sharing';
  if (draft.isFromFunds && !draft.supplierLabel) return 'supplier';
  if (mode === 'create' && !(month >= 1 && month <= 12)) return 'month';
  return isCalendarDay(draft.date) ? null : 'date';
}
