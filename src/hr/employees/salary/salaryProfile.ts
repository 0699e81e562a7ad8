/*
 * Turns the server's salary reply into a SalaryProfile and words its values for the screen. A
 * reply that isn't a record throws, but a missing or unknown value inside it becomes null, an
 * empty string or a shorter list. An incomplete record can therefore still be shown, with its gaps
 * visible as "not configured".
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

export type PaySchedule = 'monthly' | 'split';
export type SplitMode = 'equal' | 'custom';

export const PAYMENT_SCHEDULES: readonly { readonly id: PaySchedule; readonly label: string }[] = [
  { id: 'monthly', label: 'Monthly' },
  { id: 'split', label: 'Split' },
];

export interface SalaryEvent {
  readonly amount: number;
  readonly effectiveOn: string;
}

interface SalaryHistoryEntry {
  readonly effectiveOn: string;
  readonly recordedOn: string;
  /**
   * Old and new values stay text and are shown as received, not formatted as money.
   */
  readonly oldValue: string;
  readonly newValue: string;
}

export interface SalaryProfile {
  /** Today's monthly salary in shillings. Null if none is set. */
  readonly amount: number | null;
  /**
   * Empty if the server sends anything but the two known schedules.
   */
  readonly schedule: PaySchedule | '';
  /** The day from which today's salary applies. Null if the server doesn't say. */
  readonly appliesFrom: string | null;
  readonly history: readonly SalaryHistoryEntry[];
  /** Salaries that start after the last recorded one. While there are any, that one isn't the current salary. */
  readonly laterEvents: readonly SalaryEvent[];
  /**
   * After a lost answer, recordSalaryEvent compares this with the salary it sent to find out
   * whether that was saved.
   */
  readonly lastRecorded: SalaryEvent | null;
  readonly splitMode: SplitMode | '';
  /** The amount paid on the 15th, for a custom split. */
  readonly fifteenth: number | null;
  /** NSSF (pension) and loan deductions of this month. */
  readonly nssf: number | null;
  readonly loanDeduction: number | null;
}

export function readSalaryProfile(reply: unknown): SalaryProfile {
  if (!isJsonRecord(reply)) throw new Error("Couldn't load the salary record.");
  const split = nestedRecord(reply, 'installment_split');
  const preview = nestedRecord(reply, 'preview');
  const current = nestedRecord(reply, 'current_event');
  const schedule = fieldText(reply.payment_schedule);
  const mode = fieldText(split?.mode);
  // A current event without a date gives "the saved event", which fits the sentence "Applies from
  // the saved event." The last recorded event is wrapped in a list so that it passes the same
  // checks as later events, and an unusable one ends up as null. The 15th amount is read for a
  // custom split only, so an equal split never carries one.
  return {
    amount: amountOrNull(reply.salary_amount),
    schedule: isPaySchedule(schedule) ? schedule : '',
    appliesFrom: current && (fieldText(current.effectiveOn) || 'the saved event'),
    history: readRecords(reply.history).map((row) => ({
      effectiveOn: (fieldText(row.effectiveOn) || fieldText(row.at)).slice(0, 10),
      recordedOn: fieldText(row.recordedOn).slice(0, 10),
      oldValue: fieldText(row.oldValue),
      newValue: fieldText(row.newValue),
    })),
    laterEvents: readSalaryEvents(reply.later_events),
    lastRecorded: readSalaryEvents([reply.last_recorded_event])[0] ?? null,
    splitMode: mode === 'equal' || mode === 'custom' ? mode : '',
    fifteenth: mode === 'custom' ? amountOrNull(split?.fifteenth) : null,
    nssf: amountOrNull(preview?.nssf),
    loanDeduction: amountOrNull(preview?.loanDeduction),
  };
}

/**
 * The match is exact, so "Monthly" with a capital is refused.
 */
export function isPaySchedule(text: string): text is PaySchedule {
  return text === 'monthly' || text === 'split';
}

/**
 * Leaves out events that lack a readable amount or a date, so the result can be shorter than the
 * reply. Dates are cut to 10 characters: "2026-03-01T00:00:00Z" becomes "2026-03-01".
 */
export function readSalaryEvents(events: unknown): readonly SalaryEvent[] {
  return readRecords(events).flatMap((event: JsonRecord) => {
    const amount = amountOrNull(event.amount);
    const effectiveOn = fieldText(event.effectiveOn).slice(0, 10);
    // Only null is dropped, so an amount of 0 is kept.
    return amount === null || !effectiveOn ? [] : { amount, effectiveOn };
  });
}

export function salaryHistoryText({ effectiveOn, recordedOn, oldValue, newValue }: SalaryHistoryEntry): string {
  // An empty date makes this whole part empty, separator included.
  const recorded = recordedOn && ` · Recorded on ${recordedOn}`;
  return `Effective from ${effectiveOn}${recorded} · ${oldValue || '—'} → ${newValue}`;
}

/**
 * Needs both a schedule and an amount: monthly without an amount still counts as not configured,
 * while an amount of 0 is enough.
 */
export function salarySetupLabel({ schedule, amount }: Pick<SalaryProfile, 'schedule' | 'amount'>): string {
  const label = PAYMENT_SCHEDULES.find(({ id }) => id === schedule)?.label;
  return label && amount !== null ? label : 'Salary not configured';
}

export function savedSalaryText(amount: number | null | undefined): string {
  return amount === null || amount === undefined ? 'Not configured' : formatMoneyWhole(amount);
}
