import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { type PayrollPlanRow, type PlanDeduction, readPayrollPlanRow } from '@/records/payroll/planRow';

interface BucketPart {
  readonly total: number | null;
  readonly employees: number;
}

/** What can be paid of an installment, according to the server. Planned and draft amounts are separate. */
export interface PayableBucket extends BucketPart {
  readonly exclusions: number;
  readonly planned: BucketPart | null;
  readonly calculated: BucketPart | null;
}

export interface FundingNeed {
  readonly label: string;
  readonly dueOn: string;
  readonly amountPaid: number;
  readonly paidEmployees: number;
  readonly amountRequired: number | null;
  readonly employees: number | null;
  readonly scheduledAmount: number | null;
  readonly zeroAmounts: number;
  readonly missing: number;
  readonly note: string;
}

export interface BlockedEmployee {
  readonly employeeId: string;
  readonly employeeCode: string;
  readonly employeeName: string;
  readonly reason: string;
}

export interface OwnerCorrection {
  readonly employeeId: string;
  readonly field: string;
  readonly newValue: number | null;
  readonly note: string;
  readonly createdAt: string;
}

/** The payroll of one month, in shillings. Null means that the server didn't send the value. */
export interface PayrollPlan {
  /** YYYY-MM. */
  readonly month: string;
  readonly rows: readonly PayrollPlanRow[];
  /** Empty until the month has been prepared. */
  readonly periodId: string;
  readonly periodStatus: string;
  readonly periodLabel: string;
  readonly periodStart: string;
  readonly periodEnd: string;
  readonly fifteenthOn: string;
  readonly secondInstallmentOn: string;
  readonly companyName: string;
  readonly preparedOn: string;
  readonly counts: {
    readonly records: number | null;
    readonly salaryConfigured: number | null;
    readonly calculated: number | null;
    readonly ready: number | null;
    readonly blocked: number | null;
  };
  readonly monthlyNetTotal: number | null;
  readonly payable: Readonly<Record<InstallmentChoice, PayableBucket | null>> | null;
  readonly funding: readonly FundingNeed[];
  readonly notes: readonly string[];
  readonly blockedEmployees: readonly BlockedEmployee[];
  readonly ownerCorrections: readonly OwnerCorrection[];
}

const BLOCKED_BY = fieldList('problem', 'explanation', 'badge', 'required');

/** `month` is used if the reply doesn't name one. */
export function readPayrollPlan(reply: unknown, month: string): PayrollPlan {
  if (!isJsonRecord(reply) || !Array.isArray(reply.rows)) throw new Error("Couldn't load the payroll plan.");
  const stages = nestedRecord(reply, 'stages') ?? {};
  const payable = nestedRecord(reply, 'payable');
  return {
    month: fieldText(reply.periodStart).slice(0, 7) || month,
    rows: readRecords(reply.rows).map(readPayrollPlanRow),
    periodId: fieldText(reply.periodId),
    periodStatus: fieldText(reply.periodStatus),
    periodLabel: fieldText(reply.periodLabel),
    periodStart: fieldText(reply.periodStart),
    periodEnd: fieldText(reply.periodEnd),
    fifteenthOn: fieldText(reply.fifteenthOn),
    secondInstallmentOn: fieldText(reply.secondInstallmentOn),
    companyName: fieldText(reply.companyName),
    preparedOn: fieldText(reply.preparedOn),
    counts: {
      records: amountOrNull(stages.employee_records),
      salaryConfigured: amountOrNull(stages.salary_configured),
      calculated: amountOrNull(stages.calculated),
      ready: amountOrNull(reply.ready) ?? amountOrNull(stages.ready_to_prepare),
      blocked: amountOrNull(reply.blocked) ?? amountOrNull(stages.missing),
    },
    monthlyNetTotal: amountOrNull(reply.monthlyNetTotal),
    payable: payable && {
      '15th': readBucket(payable.fifteenth),
      'Month end': readBucket(payable.monthEnd),
      Monthly: readBucket(payable.monthly),
    },
    funding: readRecords(reply.funding).map(readFundingNeed),
    notes: [fieldText(reply.statutoryNote), fieldText(reply.salaryAsOfNote)].filter(Boolean),
    blockedEmployees: readRecords(reply.blockedEmployees).map((row) => ({
      employeeId: fieldText(row.employeeId),
      employeeCode: fieldText(row.employeeCode),
      employeeName: fieldText(row.employeeName),
      reason: firstFilledText(row, BLOCKED_BY) || 'blocked',
    })),
    ownerCorrections: readRecords(reply.ownerCorrections).map((row) => ({
      employeeId: fieldText(row.employeeId),
      field: fieldText(row.field),
      newValue: amountOrNull(row.newValue),
      note: fieldText(row.note),
      createdAt: fieldText(row.createdAt),
    })),
  };
}

function readBucket(value: unknown): PayableBucket | null {
  if (!isJsonRecord(value)) return null;
  return {
    ...bucketPart(value),
    exclusions: countOf(value.exclusions),
    planned: isJsonRecord(value.planned) ? bucketPart(value.planned) : null,
    calculated: isJsonRecord(value.calculated) ? bucketPart(value.calculated) : null,
  };
}

function bucketPart({ total, employees }: JsonRecord): BucketPart {
  return { total: amountOrNull(total), employees: countOf(employees) };
}

function countOf(list: unknown): number {
  return Array.isArray(list) ? list.length : 0;
}

function readFundingNeed(row: JsonRecord): FundingNeed {
  return {
    label: fieldText(row.label),
    dueOn: fieldText(row.dueOn),
    amountPaid: amountOrNull(row.amountPaid) ?? 0,
    paidEmployees: amountOrNull(row.paidEmployeeCount) ?? 0,
    amountRequired: amountOrNull(row.amountRequired),
    employees: amountOrNull(row.employeeCount),
    scheduledAmount: amountOrNull(row.scheduledAmount),
    zeroAmounts: amountOrNull(row.zeroAmountCount) ?? 0,
    missing: amountOrNull(row.missingCount) ?? 0,
    note: fieldText(row.note),
  };
}

export interface Payslip {
  readonly documentStatus: string;
  readonly employeeName: string;
  readonly employeeCode: string;
  readonly periodLabel: string;
  readonly installmentLabel: string;
  readonly dueOn: string;
  readonly gross: number | null;
  readonly allowances: number | null;
  readonly monthlyNet: number | null;
  readonly deductions: readonly PlanDeduction[];
  readonly installmentAmount: number | null;
  readonly paid: number | null;
  readonly remaining: number | null;
}

export function readPayslip(reply: unknown): Payslip {
  if (!isJsonRecord(reply)) throw new Error("Couldn't load the payslip.");
  return {
    documentStatus: fieldText(reply.documentStatus),
    employeeName: fieldText(reply.employeeName),
    employeeCode: fieldText(reply.employeeCode),
    periodLabel: fieldText(reply.periodLabel),
    installmentLabel: fieldText(reply.installmentLabel),
    dueOn: fieldText(reply.dueOn),
    gross: amountOrNull(reply.gross),
    allowances: amountOrNull(reply.allowances),
    monthlyNet: amountOrNull(reply.monthlyNet),
    deductions: readRecords(reply.deductions).map(({ label, amount }) => ({
      label: fieldText(label),
      amount: amountOrNull(amount),
    })),
    installmentAmount: amountOrNull(reply.installmentAmount),
    paid: amountOrNull(reply.paid),
    remaining: amountOrNull(reply.remaining),
  };
}
