/*
 * Turns the server's daily-work reply into a fully populated summary and formats its salary
 * entries as text. Reading starts from an unknown value and replaces missing or malformed parts
 * with defaults, so callers need no shape checks of their own. The same reader, given null, yields
 * the empty summary that is used before the first answer. The formatters work on the objects that
 * the reader produced.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { DailyWorkCard } from '@/records/funding/dailyWorkCard';

/**
 * `key` falls back to the label when the server sends none, and it serves as the React key in the
 * salary history. Two rows without keys therefore need different labels.
 */
export interface SalaryInstallment {
  readonly key: string;
  readonly label: string;
  readonly dueOn: string;
  readonly employeeCount: number;
  /** In shillings. */
  readonly outstanding: number;
}

export interface NextSalaryPayment extends SalaryInstallment {
  readonly isVisible: boolean;
  readonly isUnavailable: boolean;
  readonly isReady: boolean;
  readonly isOverdue: boolean;
  /** Why the salaries can't be paid yet. May be empty. */
  readonly message: string;
  readonly otherInstallments: readonly SalaryInstallment[];
  /** What the user should do next. May be empty. */
  readonly action: string;
}

type CounterName = 'awaitingApproval' | 'makePayment' | 'ready' | 'attention' | 'processing';

export interface DailyWorkSummary {
  /** `ready` and `attention` are parts of `makePayment`. A counter that the server left out is null. */
  readonly cards: Readonly<Record<CounterName, DailyWorkCard | null>>;
  readonly nextSalary: NextSalaryPayment;
  /**
   * Stays true unless the server sends exactly `false`; a missing permissions record leaves it
   * true. `canPay` and `canFinance` follow the same rule.
   */
  readonly canApprove: boolean;
  readonly canPay: boolean;
  readonly canFinance: boolean;
  /** True if the server answered, but couldn't count the payments. */
  readonly loadFailed: boolean;
  readonly qaIncluded: boolean;
}

/**
 * Flags are compared with exact booleans, so the text "true" doesn't set `loadFailed`, and the
 * text "false" doesn't withdraw a permission. A reply that isn't a record is read as an empty one.
 */
export function readDailyWorkSummary(reply: unknown): DailyWorkSummary {
  const summary = isJsonRecord(reply) ? reply : {};
  const cards = nestedRecord(summary, 'cards');
  const permissions = nestedRecord(summary, 'permissions');
  return {
    cards: {
      awaitingApproval: readCard(cards?.awaitingApproval),
      makePayment: readCard(cards?.makePayment),
      ready: readCard(cards?.ready),
      attention: readCard(cards?.attention),
      processing: readCard(cards?.processing),
    },
    nextSalary: readNextSalary(nestedRecord(summary, 'nextSalary') ?? {}),
    canApprove: permissions?.canApprove !== false,
    canPay: permissions?.canPay !== false,
    canFinance: permissions?.canFinance !== false,
    loadFailed: summary.loadFailed === true,
    qaIncluded: summary.qaIncluded === true,
  };
}

/** Used until the first answer arrives. */
export const EMPTY_DAILY_WORK_SUMMARY = readDailyWorkSummary(null);

/**
 * Must stay a function declaration: the empty summary above calls it while the module loads, which
 * works only because declarations are hoisted. The same holds for the salary readers below.
 */
function readCard(value: unknown): DailyWorkCard | null {
  if (!isJsonRecord(value)) return null;
  return {
    count: amountOrZero(value.count),
    amountByCurrency: nestedRecord(value, 'amountByCurrency') ?? {},
    hidden: value.hidden === true,
    unavailable: value.unavailable === true,
  };
}

function readInstallment(row: JsonRecord): SalaryInstallment {
  const label = fieldText(row.label);
  return {
    key: fieldText(row.key) || label,
    label,
    dueOn: fieldText(row.dueOn),
    employeeCount: amountOrZero(row.employeeCount),
    outstanding: amountOrZero(row.outstanding),
  };
}

/**
 * The list of installments may contain the next one too, so rows with its label are left out. If
 * the next label is "May", the rows "May" and "June" leave just "June". The comparison uses the
 * label, not the key.
 */
function readNextSalary(row: JsonRecord): NextSalaryPayment {
  const next = readInstallment(row);
  return {
    ...next,
    isVisible: row.visible !== false,
    isUnavailable: row.unavailable === true,
    isReady: row.ready === true,
    isOverdue: row.overdue === true,
    message: fieldText(row.message),
    otherInstallments: readRecords(row.installments)
      .map(readInstallment)
      .filter(({ label }) => label !== next.label),
    action: fieldText(row.action),
  };
}

/** Such as "December month end · due 2026-12-30 · 42 · TZS 18,900,000". */
export function formatNextSalary({ label, dueOn, isReady, isOverdue, message, ...salary }: NextSalaryPayment): string {
  // Until the payroll is ready, the server's reason takes the place of the whole line, so neither
  // date nor amount is shown.
  if (!isReady) return message || 'Next payroll not ready';
  const { employeeCount, outstanding } = salary;
  const parts = [label, `due ${dueOn}`, isOverdue && 'Overdue', String(employeeCount), formatMoneyWhole(outstanding)];
  return joinFilled(parts, ' · ');
}

/**
 * Fills gaps with fixed text, so the line keeps its four parts. An empty label and date with 3
 * employees give "Salary · due — · 3", followed by the amount.
 */
export function formatSalaryInstallment({ label, dueOn, employeeCount, outstanding }: SalaryInstallment): string {
  return [label || 'Salary', `due ${dueOn || '—'}`, employeeCount, formatMoneyWhole(outstanding)].join(' · ');
}
