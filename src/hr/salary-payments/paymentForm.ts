import { businessDay } from '@/core/time/businessTime';
import type { PayrollPaymentPanelProps } from '@/hr/shell/hrPanelProps';
import { isPayMethod, type PayMethod } from '@/records/payroll/payMethods';

import { type AmountEntry, followPeople, NOTHING_TYPED } from './amountEntry';
import { type HistoricalLinks, NO_LINKS, proposedPaymentDay, suggestedHistoricalReference } from './booksLinks';
import type { DollarEntry } from './fundingIssues';
import type { FundingKind } from './fundingLists';

/** Whose salaries the panel is about, and of which installment. */
export type PaymentTarget = Pick<
  PayrollPaymentPanelProps,
  'month' | 'payrollMonth' | 'installment' | 'installmentDueOn' | 'periodStart' | 'periodEnd' | 'rows' | 'chosen'
>;

export interface PaymentForm extends AmountEntry {
  readonly paidOn: string;
  /** The day that the form has proposed: any other is the user's own. */
  readonly proposedOn: string;
  readonly reference: string;
  readonly receipt: string;
  readonly fundingKind: FundingKind;
  /** Empty for none. */
  readonly fundingId: string;
  readonly dollars: DollarEntry;
  /** For whoever has no method of their own. */
  readonly fallbackMethod: PayMethod;
  /** By employee; empty for the saved one. */
  readonly methods: Readonly<Record<string, PayMethod | ''>>;
  /** Where the books have the money as spent already. */
  readonly links: HistoricalLinks;
  /** Whether the user wants that looked for. */
  readonly seeksLinks: boolean;
}

export function firstPaymentForm(target: PaymentTarget): PaymentForm {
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
    ...NOTHING_TYPED,
    links: NO_LINKS,
    seeksLinks: false,
  };
}

/** The day on which the installment was due; nobody was paid on a day that is still to come. */
function proposedDay({ month, installment, installmentDueOn }: PaymentTarget): string {
  const [due, today] = [proposedPaymentDay(month, installment, installmentDueOn), businessDay()];
  return due && due < today ? due : today;
}

function savedMethods({ rows }: PaymentTarget, chosen: PaymentForm['methods']): PaymentForm['methods'] {
  return Object.fromEntries(
    rows.map(({ employeeId, preferredMethod }) => {
      const saved = isPayMethod(preferredMethod) ? preferredMethod : '';
      return [employeeId, chosen[employeeId] || saved];
    }),
  );
}

/** Whether both are about the same installment of the same month. */
export function isSameInstallment(one: PaymentTarget, other: PaymentTarget): boolean {
  return one.month === other.month && one.installment === other.installment;
}

/** The form for another target. Another installment or month starts anew. */
export function followTarget(form: PaymentForm, before: PaymentTarget, now: PaymentTarget): PaymentForm {
  const isSame = isSameInstallment(before, now);
  return {
    ...form,
    ...((!isSame || before.installmentDueOn !== now.installmentDueOn) && dayAndReference(form, now)),
    methods: savedMethods(now, form.methods),
    ...(isSame ? followPeople(form, before.chosen, now.chosen) : NOTHING_TYPED),
  };
}

/** What the user has chosen on purpose stays: a day outside the month, and a reference of their own. */
function dayAndReference({ paidOn, proposedOn, reference }: PaymentForm, target: PaymentTarget) {
  const { month, installment } = target;
  const isOwnDay = !['', proposedOn, businessDay()].includes(paidOn) && !paidOn.startsWith(month.slice(0, 7));
  const isOwnReference = reference !== '' && !reference.startsWith('HIST-');
  const day = proposedDay(target);
  return {
    paidOn: isOwnDay ? paidOn : day,
    proposedOn: day,
    reference: isOwnReference ? reference : suggestedHistoricalReference(month, installment),
    links: NO_LINKS,
    seeksLinks: false,
  };
}
