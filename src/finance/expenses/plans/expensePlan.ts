/*
 * Holds the plan record and the pure calculations around it: reading a server record, turning
 * typed text into a monthly shilling amount, and summing up a month. resolveInstallmentTzs returns
 * either a full calculation or an error sentence, and formatInstallmentConversion takes only the
 * former. The month summary relies on readExpensePlan having cut dates to ten characters, because
 * it compares them as text.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { LONG_MONTHS } from '@/core/time/businessTime';

/** The server posts this cost every month, until all installments are posted. */
export interface MonthlyExpenseInstallmentPlan {
  readonly id: string;
  readonly truckId: string;
  readonly truck: string;
  readonly supplierId: string;
  readonly supplier: string;
  readonly name: string;
  readonly description: string;
  /** In whole shillings, like all amounts of a plan. */
  readonly monthlyAmount: number;
  readonly months: number;
  readonly postedMonths: number;
  readonly postedAmount: number;
  readonly remainingMonths: number;
  readonly remainingAmount: number;
  /** YYYY-MM-DD, or empty. */
  readonly nextPostDate: string;
  readonly status: string;
}

export function readExpensePlan(plan: JsonRecord): MonthlyExpenseInstallmentPlan {
  // Amounts may arrive as text with decimals: '100.00' becomes 100.
  const whole = (name: string) => Math.round(amountOrZero(plan[name]));
  return {
    id: fieldText(plan.id),
    truckId: fieldText(plan.truck_id),
    truck: fieldText(plan.truck_registration_number),
    supplierId: fieldText(plan.supplier_id),
    supplier: fieldText(plan.supplier_name),
    name: fieldText(plan.expense_name),
    description: fieldText(plan.description),
    monthlyAmount: whole('monthly_amount'),
    months: whole('installment_count'),
    postedMonths: whole('installments_posted'),
    postedAmount: whole('posted_amount'),
    remainingMonths: whole('remaining_installments'),
    remainingAmount: whole('remaining_amount'),
    nextPostDate: fieldText(plan.next_post_date).slice(0, 10),
    status: fieldText(plan.status),
  };
}

export interface InstallmentAmountDraft {
  readonly amountRaw: string;
  readonly countRaw: string;
  readonly mode: 'monthly' | 'total';
  readonly currency: 'TZS' | 'USD';
  /** Shillings for one dollar. */
  readonly rateRaw: string;
}

export interface InstallmentCalculation {
  /** The amount posted each month. */
  readonly monthlyTzs: number;
  readonly months: number;
  /** The typed amount, in its own currency. */
  readonly entered: number;
  /**
   * Null for an amount typed in shillings, which is how the preview and the description tell that
   * nothing was converted.
   */
  readonly rate: number | null;
  /** The typed amount in shillings. */
  readonly sourceTzs: number;
}

/** NaN if the text isn't a number. */
export function parseMonthCount(text: string): number {
  // Number('') is 0, so blank text has to be caught first. A fraction is rounded: '2.5' becomes 3.
  return text.trim() ? Math.round(Number(text)) : Number.NaN;
}

/**
 * NaN fails both comparisons, so an unreadable count is refused too.
 */
export const isValidMonthCount = (months: number) => months >= 1 && months <= 360;

/** The monthly amount is rounded, so all months together may differ slightly from a typed total. */
export function resolveInstallmentTzs(
  entry: InstallmentAmountDraft,
): InstallmentCalculation | { readonly error: string } {
  const entered = parseAmountInput(entry.amountRaw);
  const months = parseMonthCount(entry.countRaw);
  const isTotal = entry.mode === 'total';
  // Negated so that NaN is refused along with zero and negative numbers; entered <= 0 would let
  // NaN through.
  if (!(entered > 0)) return { error: isTotal ? 'Enter the total amount.' : 'Enter the monthly amount.' };
  if (!isValidMonthCount(months)) return { error: 'Number of months must be between 1 and 360.' };
  const rate = entry.currency === 'USD' ? parseAmountInput(entry.rateRaw) : null;
  if (rate !== null && !(rate > 0)) return { error: 'Enter the USD to TZS exchange rate.' };
  // Rounded to whole shillings before the division, so the source amount shown is the very one
  // that was divided: USD 10,000 × 2650 = 26,500,000, and ÷ 36 gives 736,111.
  const sourceTzs = Math.round(entered * (rate ?? 1));
  const monthlyTzs = isTotal ? Math.round(sourceTzs / months) : sourceTzs;
  // A small total over many months can round to zero: 100 ÷ 360 is about 0.28.
  if (!(monthlyTzs >= 1)) {
    return { error: 'Each month must be at least TZS 1. Increase the amount or reduce the months.' };
  }
  return { monthlyTzs, months, entered, rate, sourceTzs };
}

/** Explains how the monthly amount was calculated. Empty if the user typed exactly that amount. */
export function formatInstallmentConversion({ mode }: InstallmentAmountDraft, amount: InstallmentCalculation): string {
  const source = formatMoneyWhole(amount.sourceTzs);
  const monthly = formatMoneyWhole(amount.monthlyTzs);
  // The rate is checked before the mode, since a dollar amount needs explaining even when it was
  // typed per month.
  if (amount.rate !== null) {
    const span = mode === 'total' ? 'total' : 'each month';
    return `USD ${amount.entered} × rate ${amount.rate} = ${source} ${span}. Posted installment is ${monthly} each month.`;
  }
  return mode === 'total' ? `Total ${source} ÷ ${amount.months} months = ${monthly} each month.` : '';
}

export interface PlanMonthSummary {
  /** For example "March 2025". */
  readonly label: string;
  readonly activeCount: number;
  readonly total: number;
  readonly dueCount: number;
  /** Plans that still have to post this month's amount, or an earlier one. */
  readonly toPostCount: number;
  readonly toPostTotal: number;
}

export function filterActivePlans(plans: readonly MonthlyExpenseInstallmentPlan[]) {
  return plans.filter(({ status }) => status === 'active');
}

export function buildPlanMonthSummary(
  plans: readonly MonthlyExpenseInstallmentPlan[],
  today: string,
): PlanMonthSummary {
  const active = filterActivePlans(plans);
  const sum = (some: typeof active) => some.reduce((total, { monthlyAmount }) => total + monthlyAmount, 0);
  // '2026-03-10' gives '2026-03'. Days and months in this form sort as text in date order, so the
  // comparisons below need no date parsing.
  const month = today.slice(0, 7);
  // An empty string sorts before any date, so an undated plan would otherwise count as due. It
  // still counts in activeCount and total.
  const dated = active.filter(({ nextPostDate }) => nextPostDate !== '');
  // Compares months, not days: on 10 March a plan dated 11 March isn't due but still has March to
  // post. A plan adds one monthly amount, however many months it is behind.
  const toPost = dated.filter(({ nextPostDate }) => nextPostDate.slice(0, 7) <= month);
  // Month numbers start at 1 and the list at 0, so '03' takes index 2.
  return {
    label: `${LONG_MONTHS[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`,
    activeCount: active.length,
    total: sum(active),
    dueCount: dated.filter(({ nextPostDate }) => nextPostDate <= today).length,
    toPostCount: toPost.length,
    toPostTotal: sum(toPost),
  };
}
