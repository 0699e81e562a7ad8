import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';

import { normalizeReportDate } from './ownerReportDates';
import { formatAmount } from './ownerReportLabels';

/**
 * What the company owes an owner. Below zero, the owner owes the company. Null means that the server didn't tell, which
 * is never the same as 0.
 */
export type SignedPosition = number | null;

export interface OwnerPositions {
  /** After all unpaid invoices have been collected. */
  readonly positionWhenPaid: SignedPosition;
  readonly currentPosition: SignedPosition;
}

export interface DebtStatement {
  readonly kind: 'unavailable' | 'period_result' | 'balanced' | 'owner_owes' | 'harbo_owes';
  /** Empty for the result of a period, as is `swahili`. */
  readonly english: string;
  readonly swahili: string;
  readonly explanation: string;
  /** Only the result of a period can be negative. */
  readonly amount: number | null;
}

export interface OwnerFigures {
  readonly income: number;
  readonly directExpenses: number;
  readonly indirectExpenses: number;
  readonly personalRevenue: number;
  readonly personalExpenses: number;
  readonly outstandingInvoices: number;
}

export const PROJECTED_POSITION_LABEL = 'Projected position after outstanding invoices are collected';

export const CURRENT_POSITION_MEANING =
  'Current owner position is a debt figure for the selected report period: operating result + personal revenue ' +
  '− personal expenses − outstanding invoices in that period. Negative means the owner owes HARBO. Positive means ' +
  "HARBO owes the owner. This isn't the cash in the owner's account, and not the amount that the owner can request. " +
  'That amount is the cash in the account, minus what is reserved for open requests and still owed on employee loans.';

export const WHEN_PAID_MEANING =
  'Projected position after outstanding invoices are collected. Those invoices are neither available cash nor ' +
  'payments already made to the owner. The current account balance excludes them.';

const PERIOD_RESULT_LABEL = 'Result of the chosen days, less unpaid invoices';

const PERIOD_RESULT_MEANING =
  'Income and personal revenue in the selected period, minus costs, personal expenses and unpaid invoices. ' +
  "This isn't the account balance, and not the amount that can be requested.";

/** Smaller amounts count as 0. */
const TOLERANCE = 0.005;

/** Older servers have other names for the position when paid. */
const WHEN_PAID = [
  'owner_position_when_paid',
  'balance_available',
  'available_balance',
  'owner_amount',
  'truck_owner_amount',
];

export function resolveOwnerPositions(root: JsonRecord): OwnerPositions {
  const whenPaid = WHEN_PAID.map((name) => amountOrNull(root[name])).find((amount) => amount !== null) ?? null;
  const current = amountOrNull(root.current_owner_position);
  // If the first field exists, the second one doesn't count, even if the first can't be read.
  const outstanding = amountOrNull(
    'unpaid_invoices_amount' in root ? root.unpaid_invoices_amount : root.unpaid_invoices,
  );
  return { positionWhenPaid: whenPaid, currentPosition: current ?? (outstanding === 0 ? whenPaid : null) };
}

/** For rows that were loaded earlier, because their positions may have changed. */
export function removeOwnerPositions(row: JsonRecord): JsonRecord {
  const stated = ['current_owner_position', ...WHEN_PAID];
  return Object.fromEntries(Object.entries(row).filter(([name]) => !stated.includes(name)));
}

/**
 * If a report has a first day, the server leaves out everything before it. Its positions are then the result of the
 * period, and don't tell who owes whom.
 */
export function hasReportStartDate(from: string): boolean {
  return normalizeReportDate(from) !== '';
}

/** The label of the current position in a report that begins on the day `from`. */
export function currentPositionLabel(fromDate: string, debtLabel = 'Current position'): string {
  return hasReportStartDate(fromDate) ? PERIOD_RESULT_LABEL : debtLabel;
}

/** The note below the current position in a report that begins on the day `from`. */
export function currentPositionNote(fromDate: string, debtMeaning = CURRENT_POSITION_MEANING): string {
  return hasReportStartDate(fromDate) ? PERIOD_RESULT_MEANING : debtMeaning;
}

const STATEMENTS = {
  unavailable: {
    english: 'POSITION UNAVAILABLE',
    swahili: 'SALIO HALIJAPATIKANA',
    explanation: 'The owner position was not returned. A missing figure is not zero.',
  },
  period_result: {
    english: '',
    swahili: '',
    explanation: "Anything before the selected period isn't included.",
  },
  balanced: {
    english: 'BALANCED / NO AMOUNT DUE',
    swahili: 'HAKUNA DENI KATI YA OWNER NA HARBO',
    explanation: 'Hakuna kiasi kinachodaiwa kati ya mwenye gari na HARBO.',
  },
  owner_owes: {
    english: 'This owner owes HARBO',
    swahili: 'HARBO inamdai mwenye gari',
    explanation: 'Mwenye gari anatakiwa kulipa/kurejesha HARBO kiasi hiki.',
  },
  harbo_owes: {
    english: 'HARBO owes this owner',
    swahili: 'Mwenye gari anaidai HARBO',
    explanation: 'HARBO inatakiwa kumlipa mwenye gari kiasi hiki.',
  },
} as const;

/** `from` is the first day of the report, if it has one. */
export function debtStatement(position: SignedPosition, fromDate = ''): DebtStatement {
  if (position === null || !Number.isFinite(position)) {
    return { kind: 'unavailable', ...STATEMENTS.unavailable, amount: null };
  }
  const amount = Math.abs(position);
  if (hasReportStartDate(fromDate)) {
    return { kind: 'period_result', ...STATEMENTS.period_result, amount: amount < TOLERANCE ? 0 : position };
  }
  if (amount < TOLERANCE) return { kind: 'balanced', ...STATEMENTS.balanced, amount: 0 };
  const kind = position < 0 ? 'owner_owes' : 'harbo_owes';
  return { kind, ...STATEMENTS[kind], amount };
}

/** Who owes whom how much, in one line. If the report has a first day, it's only the amount. */
export function ownerPositionText(position: SignedPosition, fromDate = ''): string {
  const { kind, english, swahili, amount } = debtStatement(position, fromDate);
  if (kind === 'unavailable') return english;
  const words = joinFilled([english, swahili], ' / ');
  return kind === 'balanced' ? words : joinFilled([words, `TZS ${formatAmount(amount)}`], ' · ');
}

/** Null if a position is missing. */
export function sumSignedPositions(positions: readonly SignedPosition[]): SignedPosition {
  if (positions.length === 0) return null;
  return positions.reduce((sum, position) => (sum === null || position === null ? null : sum + position));
}

export function profitLoss(result: unknown): {
  readonly label: 'PROFIT' | 'LOSS' | 'BREAK EVEN';
  readonly amount: number;
} {
  const value = amountOrZero(result);
  if (Math.abs(value) < TOLERANCE) return { label: 'BREAK EVEN', amount: 0 };
  return { label: value < 0 ? 'LOSS' : 'PROFIT', amount: Math.abs(value) };
}

/** Calculates an owner's positions. */
export function ownerPositionFigures(figures: OwnerFigures) {
  const netOperatingResult = figures.income - figures.directExpenses - figures.indirectExpenses;
  const positionWhenPaid = figures.personalRevenue + netOperatingResult - figures.personalExpenses;
  return { netOperatingResult, positionWhenPaid, currentPosition: positionWhenPaid - figures.outstandingInvoices };
}
