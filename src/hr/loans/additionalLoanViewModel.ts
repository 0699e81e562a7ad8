/*
 * Holds the state and actions for giving an employee a further loan: suggest a truck, approve,
 * then disburse. Each action runs under its own busy key and ends in a message or an error.
 * Approval points payableId at the new loan, and findLoanToDisburse uses that to choose what
 * disburse() pays. The same account loader is passed to both the approval and the payout call.
 */
import type { Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { FactLine } from '@/ui/figures/FactLines';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import {
  buildLoanStatementLines,
  type EmployeeLoanAccount,
  type LoanTruck,
  loansAwaitingDisbursement,
  readLinkedTruckPlate,
  readLoanTrucks,
} from './loanAccount';
import {
  approveLoan,
  createLoanAccountLoader,
  disburseLoan,
  EARLIER_LOAN_APPROVED_MESSAGE,
  LOADING_LOAN_ACCOUNT,
} from './loanCalls';
import { EMPTY_LOAN_TERMS, hasValidLoanTerms, type LoanTerms, validateLoanTerms } from './loanTerms';

export interface AdditionalLoanState {
  readonly account: Loaded<EmployeeLoanAccount>;
  readonly terms: LoanTerms;
  readonly trucks: readonly LoanTruck[];
  /** Empty if no truck is chosen. */
  readonly truckId: string;
  /**
   * Empty while there is nothing special to ask; the screen then uses its ordinary heading for the
   * trucks.
   */
  readonly truckHint: string;
  /** The loan account as it was right after the last approval. */
  readonly statement: readonly FactLine[];
  /** The approved loan to pay out next. Empty means the newest one. */
  readonly payableId: string;
  /**
   * Null until the user picks a source, and again after each recorded payout.
   */
  readonly funding: FundingSource | null;
}

export interface AdditionalLoanViewModel extends ViewModel<AdditionalLoanState> {
  suggestTruck(): Promise<void>;
  approve(): Promise<void>;
  disburse(): Promise<void>;
}

const FAILED = 'HR request failed';
const SELECT_TRUCK = 'Select the truck for this loan, then approve again.';

export function createAdditionalLoanViewModel(
  token: string,
  employeeId: string,
  showInlineMessage: ShowInlineMessage,
): AdditionalLoanViewModel {
  const viewModel = createViewModel<AdditionalLoanState>(
    {
      ...LOADING_LOAN_ACCOUNT,
      terms: EMPTY_LOAN_TERMS,
      trucks: [],
      truckId: '',
      truckHint: '',
      statement: [],
      payableId: '',
      funding: null,
    },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;
  const shown = createLoanAccountLoader(viewModel, token, employeeId);

  // Puts the errors beside the fields and moves the focus there. It starts from the current terms,
  // so anything typed during a request is kept.
  function refuse(errors: LoanTerms['errors']): void {
    setState({ terms: { ...getState().terms, errors } });
    focusFirstInvalidField();
  }

  return {
    ...viewModel,
    async suggestTruck() {
      await viewModel.runAction(
        'truck',
        async () => {
          const query = new URLSearchParams({ hr_employee_id: employeeId, loan_date: businessDay() });
          const answer = await fetchAuthedResource(`/hr/loans/truck-suggestions?${query}`, token);
          // An answer that isn't a record counts as one without options, which leads to the "No
          // truck is suggested" error below.
          const { options, ambiguous, suggested } = isJsonRecord(answer) ? answer : {};
          const suggestedId = isJsonRecord(suggested) ? fieldText(suggested.truckId) : '';
          // A truck that the user chose in the meantime stays chosen.
          const truckId = getState().truckId || suggestedId;
          // The trucks are stored before any error is thrown, so the chips are there when the user
          // is asked to choose.
          setState({ trucks: readLoanTrucks(options), truckId, truckHint: '' });
          if (getState().trucks.length === 0) throw new Error('No truck is suggested for this employee.');
          // Success needs a truck and an unambiguous answer. If the answer is ambiguous, even a
          // truck that is already selected leads to the hint and the request to choose.
          if (ambiguous !== true && truckId) return undefined;
          setState({
            truckHint:
              'Choose the truck for this loan before confirming. The owner report keeps that truck until a reassignment is approved.',
          });
          throw new Error(SELECT_TRUCK);
        },
        FAILED,
      );
    },
    async approve() {
      const { terms, account, truckId } = getState();
      // Yields either terms that can be sent or a map of field errors. Errors stop here, before
      // any request is made.
      const checked = validateLoanTerms(terms, account);
      if (!hasValidLoanTerms(checked)) return refuse(checked);
      await viewModel.runAction(
        'loan',
        async () => {
          setState({ terms: { ...terms, errors: {} } });
          // The empty string that stands for no truck becomes null in the request.
          const loan = { ...checked, employeeId, datedOn: businessDay(), truckId: truckId || null };
          const end = await approveLoan(token, loan, shown);
          if (end.status === 'needs truck') {
            // The typed terms stay as they are, so the user only picks a truck and presses approve
            // again.
            setState({ trucks: end.trucks, truckHint: 'Choose the truck for this loan before confirming.' });
            throw new Error(SELECT_TRUCK);
          }
          setState({
            // Cleared so that a second press doesn't approve a second loan.
            terms: { ...getState().terms, principal: '' },
            statement: buildLoanStatementLines(nestedRecord(end.loan, 'statement') ?? {}),
            payableId: fieldText(end.loan.id),
          });
          // Thrown after the state is updated, so the statement and the payable loan are shown for
          // a loan that had been approved earlier, too.
          if (end.status === 'approved before') throw new Error(EARLIER_LOAN_APPROVED_MESSAGE);
          const truck = readLinkedTruckPlate(end.loan);
          return `Loan approved${truck && ` and linked to ${truck}`}. It was not disbursed and no bank or supplier balance was changed.`;
        },
        (error) => {
          // Errors that belong to a field go to that field, while the returned sentence becomes
          // the general message.
          refuse(parseApiValidationFieldMap(error));
          return parseApiError(error, FAILED);
        },
      );
    },
    async disburse() {
      // The loan is fixed before the action starts, so selecting another chip during the request
      // doesn't change which one is paid.
      const loan = findLoanToDisburse(getState());
      if (!loan) return;
      await viewModel.runAction(
        'disbursement',
        async () => {
          // Without a funding source the action fails before anything is sent.
          const { funding } = getState();
          if (!funding) throw new Error('Choose the bank, cash, or supplier before recording the disbursement.');
          const told = await disburseLoan(token, loan.id, funding, shown);
          // The payment has changed the account's balance, so the user chooses an account again. The statement is out
          // of date, too.
          setState({ funding: null, payableId: '', statement: [] });
          return told;
        },
        FAILED,
      );
    },
  };
}

/** The approved loan that "Record disbursement" pays out. */
export function findLoanToDisburse({ account, payableId }: Pick<AdditionalLoanState, 'account' | 'payableId'>) {
  // With loans A and B waiting and no payableId, A is taken as the first in the list. With the id
  // of a loan C that isn't listed yet, the result is undefined.
  const loans = account.value ? loansAwaitingDisbursement(account.value) : [];
  // If the account doesn't show the chosen loan yet, no other loan takes its place.
  return payableId ? loans.find(({ id }) => id === payableId) : loans[0];
}
