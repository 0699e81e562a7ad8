import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';

import { isPayMethod, methodLabel } from './payMethods';
import { moneyInt } from './payrollAmounts';
import { findInstallmentByLabel, findMonthEndInstallment, type PayrollPlanRow } from './planRow';

/** The owner has excluded the employee from the month's payments until their identity is confirmed. */
export const IDENTITY_EXCLUSION_FLAG = 'Temporarily excluded by owner — pending identity confirmation';
export const IDENTITY_HOLD_MESSAGE = `${IDENTITY_EXCLUSION_FLAG}. Pay stays off until identity is confirmed.`;

/** An employee's pay in one month, for the employee screens. Amounts that nobody has set are null. */
export interface PayFact {
  readonly employeeId: string;
  readonly code: string;
  readonly name: string;
  readonly fifteenth: number | null;
  readonly monthEnd: number | null;
  readonly monthly: number | null;
  readonly fifteenthPaid: number;
  readonly monthEndPaid: number;
  readonly monthlyPaid: number;
  readonly paid: number;
  /** Such as "Mobile Money". */
  readonly method: string;
  readonly gross: number | null;
  /** Take-home pay. */
  readonly net: number | null;
  readonly nssf: number;
  /** True if the employee is in the month's salary workbook. */
  readonly linked: boolean;
  readonly place: string;
  readonly identityHeld: boolean;
  readonly identityReason: string;
  /** True if these amounts were approved. Null if unknown: only the payroll plan says so. */
  readonly approvedSnapshot: boolean | null;
  readonly flags: readonly string[];
}

export type PayFacts = ReadonlyMap<string, PayFact>;

const APPROVED = ['approved', 'partially_paid', 'paid'];

export function isApprovedStage(stage: string): boolean {
  return APPROVED.includes(stage);
}

export function needsIdentityConfirmation(flags: readonly string[]): boolean {
  return flags.some((flag) => /pending identity confirmation/i.test(flag));
}

export function payFactFromPlanRow(row: PayrollPlanRow): PayFact {
  const fifteenth = findInstallmentByLabel(row, '15th');
  const monthEnd = findMonthEndInstallment(row);
  const monthly = findInstallmentByLabel(row, 'Monthly');
  const identityHeld = needsIdentityConfirmation(row.flags);
  return {
    employeeId: row.employeeId,
    code: row.employeeCode,
    name: row.employeeName,
    fifteenth: fifteenth?.amount ?? null,
    monthEnd: monthEnd?.amount ?? null,
    monthly: monthly?.amount ?? null,
    fifteenthPaid: fifteenth?.paid ?? 0,
    monthEndPaid: monthEnd?.paid ?? 0,
    monthlyPaid: monthly?.paid ?? 0,
    paid: moneyInt(row.paidTotal),
    method: payFactMethod(row.preferredMethod),
    gross: row.configuredSalary,
    net: row.monthlyNet,
    nssf: moneyInt(row.deductions.find(({ label }) => /nssf/i.test(label))?.amount),
    linked: true,
    place: '',
    identityHeld,
    identityReason: identityHeld ? IDENTITY_EXCLUSION_FLAG : '',
    approvedSnapshot: row.calculated && isApprovedStage(row.lineStatus || row.stage),
    flags: row.flags,
  };
}

function payFactMethod(method: string | null): string {
  return isPayMethod(method) ? methodLabel(method) : 'Needs confirmation';
}

/** An employee in the summary of the month, which also has those without a line in the payroll plan. */
export function readRosterPayFact(row: JsonRecord): PayFact {
  const amounts = { fifteenth: amountOrNull(row.fifteenth), monthEnd: amountOrNull(row.monthEnd) };
  const gross = amountOrNull(row.gross);
  const net = amountOrNull(row.net);
  // The employee has pay but no installments, so nobody has set them yet.
  const isUnset = !amounts.fifteenth && !amounts.monthEnd && (moneyInt(gross) > 0 || moneyInt(net) > 0);
  return {
    employeeId: fieldText(row.employeeId),
    code: fieldText(row.code),
    name: fieldText(row.name),
    ...(isUnset ? { fifteenth: null, monthEnd: null } : amounts),
    monthly: amountOrNull(row.monthly),
    fifteenthPaid: amountOrNull(row.fifteenthPaid) ?? 0,
    monthEndPaid: amountOrNull(row.monthEndPaid) ?? 0,
    monthlyPaid: amountOrNull(row.monthlyPaid) ?? 0,
    paid: moneyInt(amountOrNull(row.paid)),
    method: fieldText(row.method) || payFactMethod(null),
    gross,
    net,
    nssf: moneyInt(amountOrNull(row.nssf)),
    linked: row.linked === true,
    place: fieldText(row.place),
    identityHeld: false,
    identityReason: '',
    approvedSnapshot: null,
    flags: Array.isArray(row.flags) ? row.flags.map(fieldText).filter(Boolean) : [],
  };
}

/**
 * Amounts come from the plan, even if they aren't set there. Only the roster says who is in the workbook and where they
 * work.
 */
export function mergePayFacts(plan: PayFacts, roster: PayFacts): PayFacts {
  const merged = new Map(roster);
  for (const [id, fact] of plan) {
    const known = roster.get(id);
    merged.set(id, known ? { ...fact, linked: known.linked, place: known.place || fact.place } : fact);
  }
  return merged;
}

export interface IdentityHold {
  readonly held: boolean;
  readonly label: string;
  /** Why the employee can't be paid. `resolve` says who can change that. */
  readonly next: string;
  readonly resolve: string;
}

export function identityHold(fact: PayFact | undefined): IdentityHold {
  const held = fact !== undefined && (fact.identityHeld || needsIdentityConfirmation(fact.flags));
  if (!held) return { held, label: '', next: '', resolve: '' };
  return {
    held,
    label: 'Identity review',
    next: fact.identityReason || IDENTITY_EXCLUSION_FLAG,
    resolve:
      'An authorised payroll user can confirm identity for this month. That returns the person to the payable list. It does not record a payment.',
  };
}

/** A warning if the two installments don't add up to the take-home pay. Empty if they do or can't be compared. */
export function installmentMismatch(fact: PayFact | undefined): string {
  if (!fact || moneyInt(fact.monthly) > 0 || fact.approvedSnapshot === false) return '';
  const { fifteenth, monthEnd, net } = fact;
  if (fifteenth === null || monthEnd === null || net === null) return '';
  if (fifteenth === 0 && monthEnd === 0) return '';
  const total = moneyInt(fifteenth) + moneyInt(monthEnd);
  if (total === moneyInt(net)) return '';
  return `Installment total ${formatWhole(total)} does not match take-home ${formatWhole(net)}. Salaries were not changed.`;
}
