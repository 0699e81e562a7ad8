import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { LONG_MONTHS } from '@/core/time/businessTime';

/** A recurring cost of one truck: the server posts it each month until its months are over. */
export interface MonthlyExpenseInstallmentPlan {
  readonly id: string;
  readonly truckId: string;
  readonly truck: string;
  readonly supplierId: string;
  readonly supplier: string;
  readonly name: string;
  readonly description: string;
  /** In whole shillings, as all amounts here. */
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
  const whole = (name: string) => Math.round(readableAmount(plan[name]));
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

export interface AmountEntry {
  readonly amountRaw: string;
  readonly countRaw: string;
  readonly mode: 'monthly' | 'total';
  readonly currency: 'TZS' | 'USD';
  /** Shillings for one dollar. */
  readonly rateRaw: string;
}

export interface InstallmentTzs {
  /** Posted each month. */
  readonly monthlyTzs: number;
  readonly months: number;
  /** As it was typed, in its own currency. */
  readonly entered: number;
  readonly rate: number | null;
  /** The typed amount in shillings. */
  readonly sourceTzs: number;
}

/** Whole months; NaN where none can be read. */
export function readMonths(text: string): number {
  return text.trim() ? Math.round(Number(text)) : Number.NaN;
}

export const isMonthCount = (months: number) => months >= 1 && months <= 360;

/** What is posted each month. A remainder of the division is nobody's: the plan's total is months times amount. */
export function resolveInstallmentTzs(entry: AmountEntry): InstallmentTzs | { readonly error: string } {
  const entered = parseAmountInput(entry.amountRaw);
  const months = readMonths(entry.countRaw);
  const isTotal = entry.mode === 'total';
  if (!(entered > 0)) return { error: isTotal ? 'Enter the total amount.' : 'Enter the monthly amount.' };
  if (!isMonthCount(months)) return { error: 'Number of months must be between 1 and 360.' };
  const rate = entry.currency === 'USD' ? parseAmountInput(entry.rateRaw) : null;
  if (rate !== null && !(rate > 0)) return { error: 'Enter the USD to TZS exchange rate.' };
  const sourceTzs = Math.round(entered * (rate ?? 1));
  const monthlyTzs = isTotal ? Math.round(sourceTzs / months) : sourceTzs;
  if (!(monthlyTzs >= 1)) {
    return { error: 'Each month must be at least TZS 1. Increase the amount or reduce the months.' };
  }
  return { monthlyTzs, months, entered, rate, sourceTzs };
}

/** How the monthly amount came about, for the description of what is posted; empty where it was typed as it is. */
export function conversionNote({ mode }: AmountEntry, amount: InstallmentTzs): string {
  const source = formatMoneyWhole(amount.sourceTzs);
  const monthly = formatMoneyWhole(amount.monthlyTzs);
  if (amount.rate !== null) {
    const span = mode === 'total' ? 'total' : 'each month';
    return `USD ${amount.entered} × rate ${amount.rate} = ${source} ${span}. Posted installment is ${monthly} each month.`;
  }
  return mode === 'total' ? `Total ${source} ÷ ${amount.months} months = ${monthly} each month.` : '';
}

export interface MonthFigures {
  /** Such as "March 2025". */
  readonly label: string;
  readonly activeCount: number;
  readonly total: number;
  readonly dueCount: number;
  /** What this month, or an earlier one, has not been charged with yet. */
  readonly toPostCount: number;
  readonly toPostTotal: number;
}

export function activePlans(plans: readonly MonthlyExpenseInstallmentPlan[]) {
  return plans.filter(({ status }) => status === 'active');
}

export function monthFigures(plans: readonly MonthlyExpenseInstallmentPlan[], today: string): MonthFigures {
  const active = activePlans(plans);
  const sum = (some: typeof active) => some.reduce((total, { monthlyAmount }) => total + monthlyAmount, 0);
  const month = today.slice(0, 7);
  const dated = active.filter(({ nextPostDate }) => nextPostDate !== '');
  const toPost = dated.filter(({ nextPostDate }) => nextPostDate.slice(0, 7) <= month);
  return {
    label: `${LONG_MONTHS[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`,
    activeCount: active.length,
    total: sum(active),
    dueCount: dated.filter(({ nextPostDate }) => nextPostDate <= today).length,
    toPostCount: toPost.length,
    toPostTotal: sum(toPost),
  };
}
