/*
 * Turns the recorded figures of one installment into a title and six lines of text. It works out
 * only one figure, the number of employees with a recorded payment. The amounts are shown as
 * given, so they must already agree with each other.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';

/** What is recorded in the books for one installment, in shillings. */
export interface SavedInstallmentFigures {
  readonly due: number;
  readonly paid: number;
  readonly paidEmployees: number;
  readonly paidAmount: number;
  readonly partialEmployees: number;
  readonly partialPaid: number;
  /**
   * Covers the partly paid employees only, so it can be 0 while `outstanding` is not.
   */
  readonly partialRemaining: number;
  readonly unpaidEmployees: number;
  readonly unpaidAmount: number;
  readonly outstanding: number;
}

export function describeSavedInstallmentStatus(figures: SavedInstallmentFigures) {
  const { paidEmployees, partialEmployees, unpaidEmployees } = figures;
  // A partly paid employee has a recorded payment too: 3 fully and 2 partly paid give "5
  // employees", 1 and 0 give "1 employee".
  const people = paidEmployees + partialEmployees;
  const money = (amount: number) => formatMoneyWhole(amount);
  return {
    title: 'Saved installment status',
    lines: [
      `Total approved amount due ${money(figures.due)}.`,
      `Already paid (saved payments only): ${money(figures.paid)} · ${people} ${people === 1 ? 'employee' : 'employees'} with a recorded payment.`,
      `Fully paid employees ${paidEmployees}. Amount ${money(figures.paidAmount)}.`,
      partialEmployees === 0
        ? 'Partially paid employees: none. Do not read a remaining-balance of TZS 0 here as the installment outstanding.'
        : `Partially paid employees ${partialEmployees}. Amount paid ${money(figures.partialPaid)}. Remaining on those partial payments ${money(figures.partialRemaining)}.`,
      `Completely unpaid employees ${unpaidEmployees}. Outstanding ${money(figures.unpaidAmount)}.`,
      `Total outstanding now ${money(figures.outstanding)}. This is saved payroll, not a preview.`,
    ],
  };
}
