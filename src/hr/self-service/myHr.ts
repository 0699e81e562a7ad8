import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';

import { type HrText, hrCodeToWords, hrWordsToSwahili } from './hrWords';

export interface PayslipInstallment {
  readonly label: string;
  readonly amount: number | null;
  readonly paid: number | null;
  readonly remaining: number | null;
  readonly status: string;
  readonly fundingSourceName: string;
}

export interface Payslip {
  /** From gross pay to the remaining amount, in this order. */
  readonly figures: readonly { readonly sw: string; readonly en: string; readonly text: string }[];
  /** In the order in which they are paid. */
  readonly payments: readonly PayslipInstallment[];
}

interface Leave {
  readonly status: string;
  readonly days: string;
}

interface Paper {
  readonly type: string;
  /** YYYY-MM-DD, or empty. */
  readonly expiresOn: string;
}

/** The signed-in user's HR records. */
export interface MyHrWorkspace {
  /** Null if the user isn't linked to an employee. */
  readonly employee: { readonly id: string; readonly name: string } | null;
  readonly payslip: Payslip | null;
  readonly loans: readonly JsonRecord[];
  readonly leave: readonly Leave[];
  readonly documents: readonly Paper[];
  /** One line for each working day. */
  readonly attendance: readonly string[];
}

const FIGURES = [
  ['Mshahara ghafi', 'Gross', 'gross'],
  ['Posho', 'Allowances', 'allowances'],
  ['Makato', 'Employee deductions', 'employeeDeductions'],
  ['Baada ya makato', 'Net', 'net'],
  ['Umelipwa', 'Paid', 'paid'],
  ['Bado hujalipwa', 'Remaining', 'remaining'],
] as const;

export function readMyHrWorkspace(reply: unknown): MyHrWorkspace {
  const row = isJsonRecord(reply) ? reply : {};
  const employee = nestedRecord(row, 'employee');
  const payslip = nestedRecord(row, 'payslip');
  return {
    employee: employee && { id: fieldText(employee.id), name: fieldText(employee.full_name) },
    payslip: payslip && {
      figures: FIGURES.map(([sw, en, field]) => ({ sw, en, text: formatWholeShillings(payslip[field]) })),
      payments: readRecords(payslip.payments).map(readInstallment),
    },
    loans: readRecords(row.loans),
    leave: readRecords(row.leave).map(({ status, days }) => ({ status: fieldText(status), days: fieldText(days) })),
    documents: readRecords(row.documents).map(({ document_type: type, expiry_date: expiry }) => ({
      type: fieldText(type),
      expiresOn: fieldText(expiry).slice(0, 10),
    })),
    attendance: readRecords(row.attendance).map(
      ({ work_date: day, status }) => `${fieldText(day).slice(0, 10)} · ${codeToWords(fieldText(status))}`,
    ),
  };
}

function readInstallment(row: JsonRecord): PayslipInstallment {
  return {
    label: fieldText(row.label),
    amount: amountOrNull(row.amount),
    paid: amountOrNull(row.paid),
    remaining: amountOrNull(row.remaining),
    status: fieldText(row.status),
    fundingSourceName: fieldText(row.fundingSourceName),
  };
}

function isPaid({ status }: PayslipInstallment): boolean {
  return status === 'paid';
}

export function leaveLines({ leave }: MyHrWorkspace, t: HrText): readonly string[] {
  return leave.map(({ status, days }) => `${hrCodeToWords(status, t)} · ${t(`siku ${days}`, `${days} days`)}`);
}

export function hrDocumentLines({ documents }: MyHrWorkspace, t: HrText): readonly string[] {
  return documents.map(
    ({ type, expiresOn: day }) => hrCodeToWords(type, t) + (day && ` · ${t(`mwisho ${day}`, `expires ${day}`)}`),
  );
}

/** How to show an installment's missing amounts: "follow" derives them from its status, "are 0" shows 0. */
export type MissingAmountsMode = 'follow' | 'are 0';

export function payslipInstallmentLine(
  installment: PayslipInstallment,
  missing: MissingAmountsMode,
  t: HrText,
): string {
  const { label, amount, status, fundingSourceName } = installment;
  const follows = missing === 'follow';
  const paid = installment.paid ?? (follows && isPaid(installment) ? amount : 0);
  const remaining = installment.remaining ?? (follows && !isPaid(installment) ? amount : 0);
  const figures = [
    `${t('kiasi', 'due')} ${formatWholeShillings(amount)}`,
    `${t('umelipwa', 'paid')} ${formatWholeShillings(paid)}`,
    `${t('bado', 'remaining')} ${formatWholeShillings(remaining)}`,
  ].join(' · ');
  const source = fundingSourceName && ` · ${t('kutoka', 'source')} ${fundingSourceName}`;
  return `${t(hrWordsToSwahili(label), label)}: ${figures} · ${hrCodeToWords(status, t)}${source}`;
}

export function nextPaymentLine({ payments }: Payslip, t: HrText): string {
  const next = payments.find((payment) => !isPaid(payment));
  if (!next) return t('Hakuna mshahara unaodai.', 'No unpaid salary installment.');
  const { label, status } = next;
  return `${t(`Malipo yajayo: ${hrWordsToSwahili(label)}`, `Next payment: ${label}`)} · ${hrCodeToWords(status, t)}`;
}
