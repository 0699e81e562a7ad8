import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import type { PayrollPaymentRow } from '@/records/payroll/payEligibility';
import type { PayFact, PayFacts } from '@/records/payroll/payFacts';
import type { PayMethod } from '@/records/payroll/payMethods';
import { moneyInt } from '@/records/payroll/payrollAmounts';

import type { PayableEmployees } from './workforceRules';

interface Known {
  readonly people: readonly EmployeeWorkspaceRow[];
  readonly payById: PayFacts;
  /** The employee's preferred payment method. */
  methodOf(employeeId: string): PayMethod | null;
}

/** The chosen employees who still have a balance for this installment. */
export function buildUnpaidEmployeeRows(choice: PayableEmployees, known: Known): readonly PayrollPaymentRow[] {
  return buildSelectedEmployeeRows(choice, known).filter(({ remaining }) => remaining > 0);
}

/** Due, paid and remaining amounts of the chosen employees, in the order of `ids`. */
export function buildSelectedEmployeeRows(
  { ids, installment }: PayableEmployees,
  known: Known,
): readonly PayrollPaymentRow[] {
  return ids.flatMap((id) => {
    const person = known.people.find((row) => row.id === id);
    const { due, paid } = partOf(known.payById.get(id), installment);
    const remaining = Math.max(0, due - paid);
    if (!person) return [];
    const { employeeCode, fullName: employeeName, allocationLabel } = person;
    const preferredMethod = known.methodOf(id);
    return { employeeId: id, employeeCode, employeeName, allocationLabel, due, paid, remaining, preferredMethod };
  });
}

const PARTS = {
  '15th': ['fifteenth', 'fifteenthPaid'],
  'Month end': ['monthEnd', 'monthEndPaid'],
  Monthly: ['monthly', 'monthlyPaid'],
} as const;

function partOf(fact: PayFact | undefined, installment: InstallmentChoice) {
  const [due, paid] = PARTS[installment];
  return { due: moneyInt(fact?.[due]), paid: moneyInt(fact?.[paid]) };
}
