import type { Loaded } from '@/core/actions/loaded';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';

import { asksDeduction, type EmployeeLoanAccount } from './loanAccount';

/** What is typed for a new loan. */
export interface LoanTerms {
  readonly principal: string;
  readonly changesDeduction: boolean;
  readonly deduction: string;
  /** What is wrong with a field, by the server's name for it. */
  readonly errors: Readonly<Partial<Record<string, string>>>;
}

export const NO_TERMS: LoanTerms = { principal: '', changesDeduction: false, deduction: '', errors: {} };

interface CheckedTerms {
  readonly principal: number;
  /** Null keeps the present one. */
  readonly deduction: number | null;
}

/** The loan that the form asks for, or what is wrong with it. */
export function checkTerms(terms: LoanTerms, account: Loaded<EmployeeLoanAccount>): CheckedTerms | LoanTerms['errors'] {
  const principal = parseAmountInput(terms.principal);
  const changes = terms.changesDeduction || asksDeduction(account);
  const deduction = changes ? parseAmountInput(terms.deduction) : null;
  const errors = {
    ...(!(principal > 0) && {
      principal: Number.isNaN(principal) ? UNREADABLE_AMOUNT : 'Enter the amount of the loan.',
    }),
    ...(changes && !terms.deduction.trim() && { installment_amount: 'Enter what is taken off each month.' }),
    ...(Number.isNaN(deduction) && { installment_amount: UNREADABLE_AMOUNT }),
  };
  return Object.keys(errors).length > 0 ? errors : { principal, deduction };
}

export function areTerms(checked: CheckedTerms | LoanTerms['errors']): checked is CheckedTerms {
  return typeof checked.principal === 'number';
}
