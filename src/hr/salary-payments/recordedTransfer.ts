import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { SHORT_MONTHS } from '@/core/time/businessTime';
import { getBuildSetting } from '@/platform/buildConfig';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { moneyInt } from '@/records/payroll/payrollAmounts';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

/** A transfer to the salary account from before the app recorded salaries. It pays the salaries of its month. */
interface RecordedTransfer {
  /** Format YYYY-MM. */
  readonly month: string;
  readonly paidOn: string;
  readonly paidTzs: number;
  readonly description: string;
  readonly from: string;
  readonly to: string;
  /** The whole second installment, and below it the part that the list of payable salaries shows. */
  readonly scheduled: { readonly employees: number; readonly amount: string };
  readonly displayed: { readonly employees: number; readonly amount: string };
  /** Code of a test employee who isn't in the list of payable salaries. */
  readonly qaCode: string;
  readonly qaAmount: string;
}

/** The transfer from this deployment's settings. Most deployments have none. */
function recordedTransfer(): RecordedTransfer | null {
  const transfer = parseJsonRecord(getBuildSetting('recordedSalaryTransfer'));
  const month = fieldText(transfer?.month).slice(0, 7);
  if (!transfer || !month) return null;
  const money = (value: unknown) => formatMoneyWhole(parseMoneyDigitsOnly(value));
  return {
    month,
    paidOn: fieldText(transfer.paidOn),
    paidTzs: parseMoneyDigitsOnly(transfer.paidTzs),
    description: fieldText(transfer.transferDescription),
    from: fieldText(transfer.transferFrom),
    to: fieldText(transfer.transferTo),
    scheduled: {
      employees: parseMoneyDigitsOnly(transfer.monthEndEmployees),
      amount: money(transfer.monthEndOutstandingTzs),
    },
    displayed: {
      employees: parseMoneyDigitsOnly(transfer.displayedEmployees),
      amount: money(transfer.displayedOutstandingTzs),
    },
    qaCode: fieldText(transfer.qaCode),
    qaAmount: money(transfer.qaTzs),
  };
}

/** Writes 2027-11-09 as "9 Nov". */
function dayAndMonth(day: string): string {
  const [, month = 0, date = 0] = day.split('-').map(Number);
  return `${date} ${SHORT_MONTHS[month - 1] ?? ''}`;
}

/** Tells the user what recording a salary does not do. */
export function noSecondTransferMessage(): string {
  const transfer = recordedTransfer();
  const once = 'This record posts the salary expense once. It does not send Selcom';
  return transfer ? `${once} and does not repeat the ${dayAndMonth(transfer.paidOn)} funding transfer.` : `${once}.`;
}

/** Compares a batch with the transfer that pays for it. Empty if there is no such transfer. */
export function recordedTransferWarning(
  month: string,
  installment: InstallmentChoice,
  allocation: number,
): readonly string[] {
  const transfer = recordedTransfer();
  if (transfer?.month !== month.slice(0, 7) || installment !== 'Month end') return [];
  const paid = formatMoneyWhole(transfer.paidTzs);
  const day = `${dayAndMonth(transfer.paidOn)} ${transfer.paidOn.slice(0, 4)}`;
  return [
    `The ${paid} transfer on ${day}, ${transfer.description}, moved money from ${transfer.from} into ${transfer.to}. That transfer is already recorded. It is funding, not the employee payment, and must not be entered again.`,
    allocationCopy(transfer, Math.max(0, moneyInt(allocation))),
  ];
}

function allocationCopy(transfer: RecordedTransfer, allocation: number): string {
  const { paidTzs, displayed, scheduled, qaCode, qaAmount } = transfer;
  const [paid, allocated] = [formatMoneyWhole(paidTzs), formatMoneyWhole(allocation)];
  if (allocation === paidTzs) {
    return `This allocation matches the ${paid} already paid. Salary amounts stay as they are. Nothing is posted, and SALARY ACCOUNT is not debited, until you confirm.`;
  }
  if (allocation > paidTzs) {
    return `This allocation is ${allocated}, which is ${formatMoneyWhole(allocation - paidTzs)} above the ${paid} you paid. Reduce it before recording. Nothing is posted until you confirm.`;
  }
  return `This month-end allocation is ${allocated}. The payable list shows ${displayed.amount} for ${displayed.employees} employees. The full month-end schedule is ${scheduled.amount} for ${scheduled.employees} employees. ${qaCode} is ${qaAmount} and is kept out of the payable total. You paid ${paid}. The difference is not allocated automatically. Nothing is posted until you confirm.`;
}
