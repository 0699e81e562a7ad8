/*
 * Manages an employee's loan account, the form for changing a loan's repayment, and the setup of a
 * new loan. Both writes run under the busy key 'change' and are told apart by the values
 * 'repayment' and 'loan'. Each one checks its input, sends it, and reports success through
 * onChanged as well as the inline message. The account loader is handed to both, so that the
 * account can be read again around a write.
 */
import type { Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatWholeAmountTyping, parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import { type EmployeeLoan, type EmployeeLoanAccount, type RepaymentMethod, readLinkedTruckPlate } from './loanAccount';
import { approveLoan, createLoanAccountLoader, EARLIER_LOAN_APPROVED_MESSAGE, LOADING_LOAN_ACCOUNT } from './loanCalls';
import { EMPTY_LOAN_TERMS, hasValidLoanTerms, type LoanTerms, validateLoanTerms } from './loanTerms';

/**
 * A new way to repay a loan, starting on `effectiveOn`. Keeps both amounts while the user switches between the methods.
 */
export interface RepaymentForm {
  readonly loanId: string;
  readonly method: RepaymentMethod;
  readonly per_trip: string;
  readonly payroll: string;
  readonly effectiveOn: string;
  readonly note: string;
  /**
   * Belongs to the amount field. An empty string means there is no error.
   */
  readonly error: string;
}

/**
 * `repayment` is null while no loan is being edited.
 */
export interface EmployeeLoansState {
  readonly account: Loaded<EmployeeLoanAccount>;
  readonly terms: LoanTerms;
  readonly loanDate: string;
  readonly repayment: RepaymentForm | null;
}

export interface EmployeeLoansViewModel extends ViewModel<EmployeeLoansState> {
  editRepayment(loan: EmployeeLoan): void;
  changeRepayment(typed: Partial<RepaymentForm>): void;
  approveRepayment(): Promise<void>;
  saveLoan(): Promise<void>;
}

export const REPAYMENT_METHOD_LABELS: Readonly<Record<RepaymentMethod, string>> = {
  per_trip: 'Per Trip',
  payroll: 'Payroll',
};

/**
 * `extra` is given only when a saved loan has a known monthly deduction.
 */
type OnChanged = (message: string, extra?: { readonly loanDeduction: number }) => void;

/** An employee's loans, their repayment and new loans. Nothing here moves money. */
export function createEmployeeLoansViewModel(
  token: string,
  employeeId: string,
  showInlineMessage: ShowInlineMessage,
  onChanged: OnChanged,
): EmployeeLoansViewModel {
  const viewModel = createViewModel<EmployeeLoansState>(
    { ...LOADING_LOAN_ACCOUNT, terms: EMPTY_LOAN_TERMS, loanDate: businessDay(), repayment: null },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;
  const shown = createLoanAccountLoader(viewModel, token, employeeId);

  function changeRepayment(typed: Partial<RepaymentForm>): void {
    const { repayment } = getState();
    // The order matters: an edit such as { payroll: '5' } clears the old error, while { error:
    // '...' } overrides the cleared value and sets a new one. With no open form, nothing happens.
    if (repayment) setState({ repayment: { ...repayment, error: '', ...typed } });
  }

  function refuse(errors: LoanTerms['errors']): void {
    setState({ terms: { ...getState().terms, errors } });
    focusFirstInvalidField();
  }

  return {
    ...viewModel,
    editRepayment(loan) {
      // Opening another loan while the form is open keeps the day and the reason already entered.
      // Only the loan, the method and the amounts are replaced.
      const { effectiveOn = businessDay(), note = '' } = getState().repayment ?? {};
      const { id: loanId, repaymentMethod: method, perTripAmount, installmentAmount } = loan;
      // A missing or zero amount becomes an empty input, so the placeholder shows instead of 0.
      const [per_trip = '', payroll = ''] = [perTripAmount, installmentAmount].map((amount) =>
        amount ? formatWholeAmountTyping(String(amount)) : '',
      );
      setState({ repayment: { loanId, method, per_trip, payroll, effectiveOn, note, error: '' } });
    },
    changeRepayment,
    async approveRepayment() {
      const { repayment } = getState();
      if (!repayment) return;
      const { loanId, method, effectiveOn } = repayment;
      // Only the amount of the selected method is read and sent; the other one stays in the form.
      const amount = parseAmountInput(repayment[method]);
      // Written as a negation so that NaN is caught as well, because NaN > 0 is false. Zero asks
      // for an amount, while NaN says that the text can't be read.
      if (!(amount > 0)) {
        changeRepayment({ error: Number.isNaN(amount) ? UNREADABLE_AMOUNT : 'Enter the amount to deduct.' });
        focusFirstInvalidField();
        return;
      }
      const note = repayment.note.trim();
      await viewModel.runAction(
        'change',
        async () => {
          // A blank reason is left out of the body: spreading an empty string adds no property.
          const end = await sendStepOnce(
            token,
            {
              record: `loan:${loanId}`,
              path: apiPath`/hr/loans/${loanId}/repayment-plan`,
              body: { method, amount, effective_on: effectiveOn, ...(note && { note }) },
              title: 'The repayment method',
            },
            async () => {
              const { status } = await shown.read();
              // A read that doesn't end as 'ready' has to throw, otherwise a failed reload would
              // pass for a successful one.
              if (status !== 'ready') throw new Error('unread');
            },
          );
          // An unclear outcome is raised as an error, so neither onChanged nor the success
          // sentence claims that the method was saved.
          if (end.status === 'unclear')
            throw new Error(formatUnconfirmedStep(end, 'This page shows the current method.'));
          const told = `Repayment method approved: ${REPAYMENT_METHOD_LABELS[method]} from ${effectiveOn}.`;
          onChanged(told);
          return told;
        },
        (error) => {
          // Only an error for `amount` has a place in this form. For other failures the field
          // error is emptied and the general message has to explain.
          changeRepayment({ error: parseApiValidationFieldMap(error).amount ?? '' });
          return parseApiError(error, 'Repayment method was not saved.');
        },
        'repayment',
      );
    },
    async saveLoan() {
      const { terms, account, loanDate } = getState();
      const checked = validateLoanTerms(terms, account);
      if (!hasValidLoanTerms(checked)) return refuse(checked);
      await viewModel.runAction(
        'change',
        async () => {
          setState({ terms: { ...terms, errors: {} } });
          // No truck is sent from here. If one is needed, the save ends with an error that sends
          // the user to HR Loans.
          const end = await approveLoan(token, { ...checked, employeeId, datedOn: loanDate }, shown);
          if (end.status === 'needs truck') {
            // An empty list of trucks joins to an empty string, which selects the sentence without
            // options.
            const plates = end.trucks.map(({ plate }) => plate).join(', ');
            throw new Error(
              plates
                ? `Choose the truck for this loan in HR Loans (options: ${plates}), then save again with that truck.`
                : 'Choose the truck for this loan in HR Loans before it can appear on the owner report.',
            );
          }
          // Cleared so that a second press doesn't record a second loan.
          setState({ terms: { ...getState().terms, principal: '' } });
          // This skips onChanged, so the caller isn't told of a new deduction for a loan that had
          // been approved before.
          if (end.status === 'approved before') throw new Error(EARLIER_LOAN_APPROVED_MESSAGE);
          const truck = readLinkedTruckPlate(end.loan);
          const told = `Loan setup saved.${truck && ` Linked to ${truck}.`} It was not disbursed and no payment or recovery was recorded.`;
          // The deduction in the approved statement takes precedence over the typed one. A typed 0
          // is kept, because ?? only replaces null and undefined; null means that no figure is
          // known, and then onChanged gets no second argument.
          const deduction = amountOrNull(nestedRecord(end.loan, 'statement')?.monthlyDeduction) ?? checked.deduction;
          onChanged(told, deduction === null ? undefined : { loanDeduction: deduction });
          return told;
        },
        (error) => {
          refuse(parseApiValidationFieldMap(error));
          return parseApiError(error, 'The loan setup was not saved.');
        },
        'loan',
      );
    },
  };
}
