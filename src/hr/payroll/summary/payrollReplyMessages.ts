import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { countWithNoun } from '@/core/text/countWithNoun';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import type { PayrollPlanRow } from '@/records/payroll/planRow';

/** Reads how many employees were prepared, and describes the result for the user. */
export function readPayrollPreparation(reply: unknown): { readonly prepared: number; readonly words: string } {
  const answer: JsonRecord = isJsonRecord(reply) ? reply : {};
  const prepared = Math.max(0, amountOrNull(answer.prepared) ?? 0);
  const skipped = amountOrNull(answer.skippedCount) ?? (Array.isArray(answer.skipped) ? answer.skipped.length : 0);
  if (prepared === 0) {
    const words = `Nothing was prepared. Created 0, skipped ${skipped}. Draft payroll lines were not written. This is not a payment.`;
    return { prepared, words };
  }
  const calculated = amountOrNull(answer.calculated) ?? prepared;
  const words = `Prepared ${countWithNoun(prepared, 'employee')}. Skipped ${skipped}. Calculated ${calculated}. This is not a payment.`;
  return { prepared, words };
}

/** Describes a downloaded payroll file, and warns if its employees differ from those on screen. */
export function payrollDownloadMessage(answer: JsonRecord, rows: readonly PayrollPlanRow[]): string {
  const totals = nestedRecord(answer, 'totals') ?? {};
  const money = (field: string) => formatPayrollAmount(amountOrNull(totals[field]));
  const codes = Array.isArray(answer.employeeCodes) ? answer.employeeCodes.map(fieldText).join(',') : '';
  return [
    `Downloaded ${fieldText(answer.filename)}.`,
    fieldText(answer.payrollRecord) || 'Stored payroll copy.',
    `Net ${money('monthlyNet')} · installment ${money('installment')} · paid ${money('paid')} · outstanding ${money('outstanding')}.`,
    codes === rows.map(({ employeeCode }) => employeeCode).join(',')
      ? 'The file contains the employees named above.'
      : 'The downloaded employee list did not match the screen. Check the file before use.',
  ].join(' ');
}
