import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import type { DriverText } from '@/core/language/driverTexts';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';

/** Describes the loan deductions for a trip that was started or completed. Null if there are none. */
function loanNoticeText(answer: unknown, t: DriverText): string | null {
  const loans = isJsonRecord(answer) && isJsonRecord(answer.loan_repayment) ? answer.loan_repayment : null;
  if (loans?.show_deduction_step !== true) return null;
  const blocks = readRecords(loans.employees).flatMap((employee) => employeeLines(employee, t) ?? []);
  return blocks.length > 0 ? blocks.join('\n\n') : null;
}

function employeeLines(
  { loanBalance, proposedTripDeduction, loanReference }: JsonRecord,
  t: DriverText,
): string | null {
  const [balance, deduction] = [amountOrZero(loanBalance), amountOrZero(proposedTripDeduction)];
  if (!(balance > 0 || deduction > 0)) return null;
  const reference = fieldText(loanReference);
  const lines = [
    `${t('Mkopo uliobaki', 'Loan Balance')} ${formatMoneyWhole(balance)}`,
    `${t('Makato yanayopendekezwa kwa safari hii', 'Proposed Trip Deduction')} ${formatMoneyWhole(deduction)}${reference && ` · ${reference}`}`,
  ];
  return lines.join('\n');
}

export async function alertTripLoanNotice(answer: unknown, t: DriverText): Promise<void> {
  const text = loanNoticeText(answer, t);
  if (text) await showAlert(t('Makato ya mkopo kwenye safari hii', 'Employee loan deduction on this trip'), text);
}
