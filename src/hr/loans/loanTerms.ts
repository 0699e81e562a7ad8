import type { Loaded } from '@/core/actions/loaded';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';

import { type EmployeeLoanAccount, needsMonthlyDeduction } from './loanAccount';

export interface LoanTerms {
  readonly principal: string;
  readonly changesDeduction: boolean;
  readonly deduction: string;
  /** Error messages by the server's field names. */
  readonly errors: Readonly<Partial<Record<string, string>>>;
}

export const EMPTY_LOAN_TERMS: LoanTerms = { principal: '', changesDeduction: false, deduction: '', errors: {} };

interface CheckedTerms {
  readonly principal: number;
  /** Null keeps the current deduction. */
  readonly deduction: number | null;
}

/** Returns the amounts of the new loan, or error messages if a field is wrong. */
export function validateLoanTerms(
  terms: LoanTerms,
  account: Loaded<EmployeeLoanAccount>,
): CheckedTerms | LoanTerms['errors'] {
  const principal = parseAmountInput(terms.principal);
  const changes = terms.changesDeduction || needsMonthlyDeduction(account);
  const deduction = changes ? parseAmountInput(terms.deduction) : null;
  const errors = {
    ...(!(principal > 0) && {
      principal: Number.isNaN(principal) ? UNREADABLE_AMOUNT : 'Enter the amount of the loan.',
    }),
    ...(changes && !terms.deduction.trim() && { installment_amount: 'Enter the monthly deduction.' }),
    ...(Number.isNaN(deduction) && { installment_amount: UNREADABLE_AMOUNT }),
  };
  return Object.keys(errors).length > 0 ? errors : { principal, deduction };
}

export function hasValidLoanTerms(checked: CheckedTerms | LoanTerms['errors']): checked is CheckedTerms {
  return typeof checked.principal === 'number';
}
