import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

export type PaySchedule = 'monthly' | 'split';
export type SplitMode = 'equal' | 'custom';

export const PAYMENT_SCHEDULES: readonly { readonly id: PaySchedule; readonly label: string }[] = [
  { id: 'monthly', label: 'Monthly' },
  { id: 'split', label: 'Split' },
];

/** A salary that counts from a day. */
export interface SalaryEvent {
  readonly amount: number;
  readonly effectiveOn: string;
}

interface SalaryHistoryEntry {
  readonly effectiveOn: string;
  readonly recordedOn: string;
  readonly oldValue: string;
  readonly newValue: string;
}

/** What somebody earns, and how it is paid. */
export interface SalaryProfile {
  /** The monthly salary of today in shillings; null while none is configured. */
  readonly amount: number | null;
  readonly schedule: PaySchedule | '';
  /** From when the salary of today counts; null when the server doesn't tell. */
  readonly appliesFrom: string | null;
  readonly history: readonly SalaryHistoryEntry[];
  /** Those that count from a later day than the last recorded one, which isn't the salary of today while there are any. */
  readonly laterEvents: readonly SalaryEvent[];
  readonly lastRecorded: SalaryEvent | null;
  readonly splitMode: SplitMode | '';
  /** What the 15th brings of a custom split. */
  readonly fifteenth: number | null;
  /** Of this month. */
  readonly nssf: number | null;
  readonly loanDeduction: number | null;
}

export function readSalaryProfile(reply: unknown): SalaryProfile {
  if (!isJsonRecord(reply)) throw new Error('The salary record could not be read.');
  const split = nestedRecord(reply, 'installment_split');
  const preview = nestedRecord(reply, 'preview');
  const current = nestedRecord(reply, 'current_event');
  const schedule = fieldText(reply.payment_schedule);
  const mode = fieldText(split?.mode);
  return {
    amount: amountOrNull(reply.salary_amount),
    schedule: isPaySchedule(schedule) ? schedule : '',
    appliesFrom: current && (fieldText(current.effectiveOn) || 'the saved event'),
    history: recordsIn(reply.history).map((row) => ({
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

export function isPaySchedule(text: string): text is PaySchedule {
  return text === 'monthly' || text === 'split';
}

export function readSalaryEvents(events: unknown): readonly SalaryEvent[] {
  return recordsIn(events).flatMap((event: JsonRecord) => {
    const amount = amountOrNull(event.amount);
    const effectiveOn = fieldText(event.effectiveOn).slice(0, 10);
    return amount === null || !effectiveOn ? [] : { amount, effectiveOn };
  });
}

export function salaryHistoryText({ effectiveOn, recordedOn, oldValue, newValue }: SalaryHistoryEntry): string {
  const recorded = recordedOn && ` · Recorded on ${recordedOn}`;
  return `Effective from ${effectiveOn}${recorded} · ${oldValue || '—'} → ${newValue}`;
}

export function salarySetupLabel({ schedule, amount }: Pick<SalaryProfile, 'schedule' | 'amount'>): string {
  const label = PAYMENT_SCHEDULES.find(({ id }) => id === schedule)?.label;
  return label && amount !== null ? label : 'Salary not configured';
}

export function savedSalaryText(amount: number | null | undefined): string {
  return amount === null || amount === undefined ? 'Not configured' : formatMoneyWhole(amount);
}
