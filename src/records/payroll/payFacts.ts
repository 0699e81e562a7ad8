import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';

import { isPayMethod, methodLabel } from './payMethods';
import { moneyInt } from './payrollAmounts';
import { installmentLabelled, monthEndInstallment, type PayrollPlanRow } from './planRow';

/** The owner keeps somebody out of the month's payable list until it is clear who this is. */
export const IDENTITY_EXCLUSION_FLAG = 'Temporarily excluded by owner — pending identity confirmation';
/** Why nobody pays them meanwhile. */
export const IDENTITY_HOLD = `${IDENTITY_EXCLUSION_FLAG}. Pay stays off until identity is confirmed.`;

/** What the employee screens need to know of somebody's pay in a month. Null is what nobody has set. */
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
  /** In words. */
  readonly method: string;
  readonly gross: number | null;
  /** The take-home pay. */
  readonly net: number | null;
  readonly nssf: number;
  /** Whether the person is in the month's salary workbook. */
  readonly linked: boolean;
  readonly place: string;
  readonly identityHeld: boolean;
  readonly identityReason: string;
  /** Whether the amounts are those that were approved. Only the plan knows: null elsewhere. */
  readonly approvedSnapshot: boolean | null;
  readonly flags: readonly string[];
}

export type PayFacts = ReadonlyMap<string, PayFact>;

const APPROVED = ['approved', 'partially_paid', 'paid'];

export function isApprovedStage(stage: string): boolean {
  return APPROVED.includes(stage);
}

export function isIdentityFlagged(flags: readonly string[]): boolean {
  return flags.some((flag) => /pending identity confirmation/i.test(flag));
}

export function payFactFromPlanRow(row: PayrollPlanRow): PayFact {
  const fifteenth = installmentLabelled(row, '15th');
  const monthEnd = monthEndInstallment(row);
  const monthly = installmentLabelled(row, 'Monthly');
  const identityHeld = isIdentityFlagged(row.flags);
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

/** From the board of the month, which also knows people who have no line in the plan. */
export function payFactFromRoster(row: JsonRecord): PayFact {
  const amounts = { fifteenth: amountOrNull(row.fifteenth), monthEnd: amountOrNull(row.monthEnd) };
  const gross = amountOrNull(row.gross);
  const net = amountOrNull(row.net);
  // Somebody with pay and without installments: they aren't set yet.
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

/** The plan knows the amounts, also that one isn't set; the roster who is in the workbook, and where they work. */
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
  /** Why, and who can end it. */
  readonly next: string;
  readonly resolve: string;
}

export function identityHold(fact: PayFact | undefined): IdentityHold {
  const held = fact !== undefined && (fact.identityHeld || isIdentityFlagged(fact.flags));
  if (!held) return { held, label: '', next: '', resolve: '' };
  return {
    held,
    label: 'Identity review',
    next: fact.identityReason || IDENTITY_EXCLUSION_FLAG,
    resolve:
      'An authorised payroll user can confirm identity for this month. That returns the person to the payable list. It does not record a payment.',
  };
}

/** Two installments that don't add up to the take-home pay, in words; empty when they do or can't be compared. */
export function installmentMismatch(fact: PayFact | undefined): string {
  if (!fact || moneyInt(fact.monthly) > 0 || fact.approvedSnapshot === false) return '';
  const { fifteenth, monthEnd, net } = fact;
  if (fifteenth === null || monthEnd === null || net === null) return '';
  if (fifteenth === 0 && monthEnd === 0) return '';
  const total = moneyInt(fifteenth) + moneyInt(monthEnd);
  if (total === moneyInt(net)) return '';
  return `Installment total ${formatWhole(total)} does not match take-home ${formatWhole(net)}. Salaries were not changed.`;
}
