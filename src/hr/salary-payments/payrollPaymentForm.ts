import { businessDay } from '@/core/time/businessTime';
import type { PayrollPaymentPanelProps } from '@/hr/shell/hrPanelProps';
import { isPayMethod, type PayMethod } from '@/records/payroll/payMethods';

import type { FundingKind } from '../funding/fundingLists';
import type { DollarPaymentDraft } from './fundingIssues';
import {
  type HistoricalLinks,
  NO_HISTORICAL_LINKS,
  proposedPaymentDay,
  suggestedHistoricalReference,
} from './historicalLinks';
import { EMPTY_SALARY_AMOUNTS, type SalaryAmountsDraft, updateTypedAmounts } from './salaryAmountsDraft';

/** The employees and the installment that the panel pays. */
export type PaymentTarget = Pick<
  PayrollPaymentPanelProps,
  'month' | 'payrollMonth' | 'installment' | 'installmentDueOn' | 'periodStart' | 'periodEnd' | 'rows' | 'chosen'
>;

export interface PayrollPaymentForm extends SalaryAmountsDraft {
  readonly paidOn: string;
  /** The date that the form has proposed. If `paidOn` differs, the user has chosen it. */
  readonly proposedOn: string;
  readonly reference: string;
  readonly receipt: string;
  readonly fundingKind: FundingKind;
  /** Empty if no account is selected. */
  readonly fundingId: string;
  readonly dollars: DollarPaymentDraft;
  /** For employees without a saved payment method. */
  readonly fallbackMethod: PayMethod;
  /** By employee id. Empty means the saved method. */
  readonly methods: Readonly<Record<string, PayMethod | ''>>;
  /** The entry in the books that already covers these salaries. */
  readonly links: HistoricalLinks;
  /** The user has asked to search the books for such an entry. */
  readonly seeksLinks: boolean;
}

export function createInitialPayrollPaymentForm(target: PaymentTarget): PayrollPaymentForm {
  const { month, installment } = target;
  const day = proposedDay(target);
  return {
    paidOn: day,
    proposedOn: day,
    reference: suggestedHistoricalReference(month, installment),
    receipt: '',
    fundingKind: 'bank',
    fundingId: '',
    dollars: { amount: '', rate: '' },
    fallbackMethod: 'bank',
    methods: savedMethods(target, {}),
    ...EMPTY_SALARY_AMOUNTS,
    links: NO_HISTORICAL_LINKS,
    seeksLinks: false,
  };
}

/** The day the installment was due, or today if it isn't due yet. */
function proposedDay({ month, installment, installmentDueOn }: PaymentTarget): string {
  const [due, today] = [proposedPaymentDay(month, installment, installmentDueOn), businessDay()];
  return due && due < today ? due : today;
}

function savedMethods({ rows }: PaymentTarget, chosen: PayrollPaymentForm['methods']): PayrollPaymentForm['methods'] {
  return Object.fromEntries(
    rows.map(({ employeeId, preferredMethod }) => {
      const saved = isPayMethod(preferredMethod) ? preferredMethod : '';
      return [employeeId, chosen[employeeId] || saved];
    }),
  );
}

export function isSameInstallment(one: PaymentTarget, other: PaymentTarget): boolean {
  return one.month === other.month && one.installment === other.installment;
}

/** Updates the form for another selection. Another installment or month clears the typed amounts. */
export function updatePayrollPaymentForm(
  form: PayrollPaymentForm,
  before: PaymentTarget,
  now: PaymentTarget,
): PayrollPaymentForm {
  const isSame = isSameInstallment(before, now);
  return {
    ...form,
    ...((!isSame || before.installmentDueOn !== now.installmentDueOn) && dayAndReference(form, now)),
    methods: savedMethods(now, form.methods),
    ...(isSame ? updateTypedAmounts(form, before.chosen, now.chosen) : EMPTY_SALARY_AMOUNTS),
  };
}

/** Keeps the user's own reference, and a payment date that they have chosen outside the month. Resets all others. */
function dayAndReference({ paidOn, proposedOn, reference }: PayrollPaymentForm, target: PaymentTarget) {
  const { month, installment } = target;
  const isOwnDay = !['', proposedOn, businessDay()].includes(paidOn) && !paidOn.startsWith(month.slice(0, 7));
  const isOwnReference = reference !== '' && !reference.startsWith('HIST-');
  const day = proposedDay(target);
  return {
    paidOn: isOwnDay ? paidOn : day,
    proposedOn: day,
    reference: isOwnReference ? reference : suggestedHistoricalReference(month, installment),
    links: NO_HISTORICAL_LINKS,
    seeksLinks: false,
  };
}
