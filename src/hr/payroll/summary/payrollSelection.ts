/*
 * Works out which fields of the selection must change after a user action, and stores nothing
 * itself. The caller merges the returned part into the state, so a field that is left out keeps
 * its value. Changes that move to another employee go through `makeCurrentEmployee`, which keeps a
 * typed amount from passing to the wrong person. Paying relies on `payExclusion`, which gives a
 * reason text for whoever can't be paid, while ticking only needs the installment to exist. The
 * outcome for the user travels in `said`.
 */
import { countWithNoun } from '@/core/text/countWithNoun';
import type { SalariesToPay } from '@/hr/shell/hrShell';
import { INSTALLMENT_NAMES, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { installmentPart, payExclusion } from '@/records/payroll/payEligibility';
import { needsIdentityConfirmation } from '@/records/payroll/payFacts';
import { formatPayrollAmount, moneyInt } from '@/records/payroll/payrollAmounts';
import { isPayrollDraftLine } from '@/records/payroll/payrollStatus';
import type { PayrollPlanRow } from '@/records/payroll/planRow';

import type { PayrollFilters } from './visibleRows';

export type CorrectionField = 'salary' | 'nssf' | 'advance' | 'loan';

/** The selected employees, the filters, and the correction being typed. */
export interface PayrollSelection extends PayrollFilters {
  /** Ids in the order in which the employees were selected. */
  readonly selected: readonly string[];
  /** The employee whose amount is corrected, and who is exported with "One employee". */
  readonly employeeId: string;
  /**
   * `amount` is the text as typed, such as "1,500", and not yet a number.
   */
  readonly correction: { readonly field: CorrectionField; readonly amount: string; readonly note: string };
  readonly isCorrecting: boolean;
  readonly isPaying: boolean;
  /** The part of the page to scroll to next. Null once it is visible. */
  readonly toShow: 'payment' | 'correction' | 'employee' | null;
  /** Message about the last change of the selection. */
  readonly said: string;
}

type Change = Partial<PayrollSelection>;

/**
 * The message names at most this many excluded employees and only counts the rest.
 */
const NAMED = 8;

/**
 * Makes another employee the current one. Clears a typed correction, because it was meant for the previous employee.
 */
export function makeCurrentEmployee({ employeeId, correction }: PayrollSelection, next: string): Change {
  // An empty change leaves a half-typed correction alone when the same employee is chosen again.
  if (next === employeeId) return {};
  return { employeeId: next, correction: { ...correction, amount: '', note: '' } };
}

/**
 * Toggles the employee, who becomes the current one even if the click deselects them. A new id
 * goes to the end, so ticking e1 with ["e2"] selected gives ["e2", "e1"], and ticking e2 then
 * gives ["e1"]. Without the installment, only the message changes.
 */
export function tick(state: PayrollSelection, row: PayrollPlanRow): Change {
  const { employeeId: id, employeeName } = row;
  if (!installmentPart(row, state.installment)) {
    return { said: `${employeeName} is not on this installment, so they were not selected.` };
  }
  const { selected } = state;
  return {
    ...makeCurrentEmployee(state, id),
    selected: selected.includes(id) ? selected.filter((each) => each !== id) : [...selected, id],
  };
}

/**
 * Replaces the whole selection with this employee, so a payment opened from one card can't include
 * people ticked earlier. If the employee is excluded, only the reason is returned and the
 * selection stays.
 */
export function openEmployeePayment(state: PayrollSelection, row: PayrollPlanRow): Change {
  const reason = payExclusion(row, state.installment);
  if (reason) return { said: reason };
  return { ...makeCurrentEmployee(state, row.employeeId), selected: [row.employeeId], ...openPayrollPayment() };
}

/** Selects those of the wanted employees who can be paid now, and opens their payment. */
export function openRequestedSalaryPayments(
  state: PayrollSelection,
  { installment, employeeIds }: SalariesToPay,
  rows: readonly PayrollPlanRow[],
): Change {
  const wanted = new Set(employeeIds);
  // No ids means all employees.
  const people = wanted.size > 0 ? rows.filter(({ employeeId }) => wanted.has(employeeId)) : rows;
  const chosen = selectEligibleEmployees(people, installment);
  const isAnybody = chosen.selected.length > 0;
  // No employee stays current, so a correction typed for one is cleared. The installment changes
  // together with the selection, because `chosen` was worked out for it. If nobody can be paid,
  // the payment is closed and the message still lists who was excluded and why.
  return {
    ...makeCurrentEmployee(state, ''),
    installment,
    ...chosen,
    ...(isAnybody ? openPayrollPayment() : { isPaying: false }),
  };
}

export function openPayrollPayment(): Change {
  return { isPaying: true, toShow: 'payment' };
}

export function closePayrollPayment(): Change {
  return { isPaying: false, toShow: 'employee' };
}

/**
 * Searches for the employee's code and lifts the payment filter, which could otherwise hide the
 * very card to be corrected.
 */
export function openCorrection(state: PayrollSelection, row: PayrollPlanRow): Change {
  const { employeeId, employeeCode, employeeName } = row;
  return {
    ...makeCurrentEmployee(state, employeeId),
    search: employeeCode,
    isCorrecting: true,
    toShow: 'correction',
    payFilter: 'all',
    said: `Fix / Edit opened for ${employeeCode} ${employeeName}: ${INSTALLMENT_NAMES[state.installment].title}.`,
  };
}

export function selectEligibleEmployees(
  visible: readonly PayrollPlanRow[],
  installment: InstallmentChoice,
): Pick<PayrollSelection, 'selected' | 'said'> {
  const excluded: string[] = [];
  const eligible: PayrollPlanRow[] = [];
  for (const row of visible) {
    const reason = payExclusion(row, installment);
    if (reason) excluded.push(`${row.employeeCode} ${row.employeeName}: ${reason}`);
    else eligible.push(row);
  }
  // A negative remainder counts as zero, so one employee's overpayment doesn't lower what is owed
  // to others: 100 and -20 give 100, not 80.
  const total = eligible.reduce(
    (sum, row) => sum + Math.max(0, moneyInt(installmentPart(row, installment)?.remaining)),
    0,
  );
  // With 10 excluded employees, the first 8 are named and the text ends with "…and 2 more."
  const more = excluded.length > NAMED ? ` …and ${excluded.length - NAMED} more.` : '';
  const left = ` Excluded ${excluded.length}: ${excluded.slice(0, NAMED).join(' ')}${more}`;
  return {
    selected: eligible.map(({ employeeId }) => employeeId),
    said: `Selected ${eligible.length} employees, ${formatPayrollAmount(total)} outstanding ${installment}.${
      excluded.length > 0 ? left : ''
    }`,
  };
}

/**
 * Selects by draft status alone and doesn't ask `payExclusion`, since these lines are meant for
 * approval. It doesn't open the payment either.
 */
export function selectDraftLines(visible: readonly PayrollPlanRow[]): Change {
  const selected = visible.filter(isPayrollDraftLine).map(({ employeeId }) => employeeId);
  const lines = countWithNoun(selected.length, 'visible calculated draft line');
  return { selected, said: `Selected ${lines} for review. Nothing was paid.` };
}

export function clearPayrollSelection(): Change {
  return { selected: [], isPaying: false, said: 'Selection cleared.' };
}

/** Deselects employees who aren't on the new installment. */
export function changeInstallment(
  { installment: before, selected }: PayrollSelection,
  installment: InstallmentChoice,
  rows: readonly PayrollPlanRow[],
): Change {
  if (installment === before) return {};
  // Looks at all given rows. With e1, e2 and e3 selected and only e2 missing from the new
  // installment, e1 and e3 are kept in their order and one is reported as removed.
  const onIt = new Set(rows.filter((row) => installmentPart(row, installment)).map(({ employeeId }) => employeeId));
  const kept = selected.filter((id) => onIt.has(id));
  const dropped = selected.length - kept.length;
  const people =
    dropped > 0
      ? `${countWithNoun(dropped, 'selected employee')} are not on this installment and were removed.`
      : 'The selected employees were kept.';
  return {
    installment,
    selected: kept,
    said: `Installment changed to ${INSTALLMENT_NAMES[installment].title}. ${people} Amounts to record were reset.`,
  };
}

/** Why an employee can't be paid from the card. Empty if payment is possible. */
export function paymentBlockReason(row: PayrollPlanRow, choice: InstallmentChoice): string {
  const installment = installmentPart(row, choice);
  // Checked first, so a zero installment gets this reason even if the identity is unconfirmed too.
  // A row without the installment skips this check and goes on to the next ones.
  if (installment && moneyInt(installment.amount) <= 0) return 'A zero installment cannot be paid.';
  if (needsIdentityConfirmation(row.flags)) {
    return 'Temporarily excluded by owner — pending identity confirmation. An authorised payroll user can confirm identity. This does not record a payment.';
  }
  return payExclusion(row, choice);
}
