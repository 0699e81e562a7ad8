import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { isRealCalendarDate } from '../record/employeeChecks';
import { isPaySchedule, type PaySchedule } from './salaryProfile';

/** A new salary and its payment schedule, as typed. */
export interface SalaryDraft {
  readonly amount: string;
  /** The day from which the salary applies. May be empty. */
  readonly date: string;
  readonly schedule: PaySchedule | '';
}

export const EMPTY_SALARY_DRAFT: SalaryDraft = { amount: '', date: '', schedule: '' };

export interface SalaryEventBody {
  readonly salary_amount: number;
  readonly effective_on: string;
  readonly payment_schedule: PaySchedule;
}

type Refused = { readonly error: string; readonly field: keyof SalaryEventBody };

const UNREADABLE = 'Enter a salary amount, such as 350000 or 350,000.';

/** Accepts cents and 0. */
export function parseEnteredSalaryAmount(typed: string): number | Refused {
  const text = typed.replace(/tzs/gi, '').trim();
  const amount = text ? parseAmountInput(text) : Number.NaN;
  return amount >= 0 && !/\.\d{3}|-/.test(text) ? amount : { error: UNREADABLE, field: 'salary_amount' };
}

/** Requires a schedule, because the server has no default. */
export function explicitSalaryPayload({ amount, date, schedule }: SalaryDraft): SalaryEventBody | Refused {
  if (!isPaySchedule(schedule))
    return { error: 'Choose Monthly or Split. A schedule is not assumed.', field: 'payment_schedule' };
  if (!isRealCalendarDate(date)) return { error: 'Enter the date this salary starts.', field: 'effective_on' };
  const parsed = parseEnteredSalaryAmount(amount);
  if (typeof parsed !== 'number') return parsed;
  return { salary_amount: parsed, effective_on: date, payment_schedule: schedule };
}

export type CompensationIntent =
  | { readonly action: 'skip' }
  | { readonly action: 'schedule'; readonly schedule: PaySchedule }
  | { readonly action: 'save'; readonly body: SalaryEventBody }
  | ({ readonly action: 'error' } & Refused);

/** What to save from the salary fields of the employee form: nothing, a new schedule, or a new salary. */
export function compensationIntent(entry: SalaryDraft, savedSchedule: PaySchedule | ''): CompensationIntent {
  const { amount, date, schedule } = entry;
  if (!amount.trim() && !date.trim()) {
    return schedule && schedule !== savedSchedule ? { action: 'schedule', schedule } : { action: 'skip' };
  }
  const body = explicitSalaryPayload(entry);
  return 'error' in body ? { action: 'error', ...body } : { action: 'save', body };
}

/** Tells the user what saving the salary would change. */
export function salaryEventSummary(saved: number | null, { amount, date, schedule }: SalaryDraft): string {
  const before = saved === null ? 'Salary not configured' : formatMoneyWhole(saved);
  const parsed = amount.trim() ? parseEnteredSalaryAmount(amount) : 'no amount entered';
  const next = typeof parsed === 'number' ? formatMoneyWhole(parsed) : typeof parsed === 'string' ? parsed : amount;
  return `Salary ${before} → ${next}, effective ${date || 'no date'}, schedule ${schedule || 'unchanged'}. This records a salary event and keeps earlier history.`;
}
