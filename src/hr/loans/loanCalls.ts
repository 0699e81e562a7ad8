import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { buildSubmissionError } from '@/core/http/requireBooked';
import {
  getUnconfirmedSubmissions,
  type Submission,
  type SubmissionOutcome,
  submitOnce,
} from '@/core/http/submissionMemory';
import { hasLatestContent } from '@/core/http/unconfirmedSubmission';
import { isJsonRecord, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { FundingSource } from '@/records/funding/fundingSources';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type EmployeeLoanAccount, type LoanTruck, readLoanAccount, readLoanTrucks } from './loanAccount';

export interface LoanAccountState {
  readonly account: Loaded<EmployeeLoanAccount>;
}

export const LOADING_LOAN_ACCOUNT = { account: LOADING } as const;

/** The loan account that the user sees. */
export interface LoanAccountLoader {
  now(): Loaded<EmployeeLoanAccount>;
  read(): Promise<Loaded<EmployeeLoanAccount>>;
}

async function fetchLoanAccount(token: string, employeeId: string): Promise<EmployeeLoanAccount> {
  const { periodStart = '', periodEnd = '' } = payrollMonthPeriod(getDefaultPayrollMonth().start) ?? {};
  const days = new URLSearchParams({ period_start: periodStart, period_end: periodEnd });
  return readLoanAccount(
    await fetchAuthedResource(`${apiPath`/hr/employees/${employeeId}/loan-account`}?${days}`, token),
  );
}

export function createLoanAccountLoader(
  viewModel: ViewModel<LoanAccountState>,
  token: string,
  employeeId: string,
): LoanAccountLoader {
  const read = autoLoadField(viewModel, 'account', {
    dependsOn: ['/hr/employees'],
    load: () => fetchLoanAccount(token, employeeId),
    failure: 'The loan account could not be loaded.',
  });
  return { now: () => viewModel.store.getState().account, read };
}

export interface NewLoan {
  readonly employeeId: string;
  readonly datedOn: string;
  readonly principal: number;
  /** New monthly deduction. Null keeps the current one. */
  readonly deduction: number | null;
  /** Undefined on screens where no truck can be chosen. */
  readonly truckId?: string | null;
}

export type LoanApprovalResult =
  | { readonly status: 'approved'; readonly loan: JsonRecord }
  /** An earlier attempt was approved with its own amounts. The latest one wasn't. */
  | { readonly status: 'approved before'; readonly loan: JsonRecord }
  /** Nothing was approved. The user has to choose one of these trucks first. */
  | { readonly status: 'needs truck'; readonly trucks: readonly LoanTruck[] };

/** Approves a loan once. This doesn't pay it out. */
export async function approveLoan(token: string, loan: NewLoan, shown: LoanAccountLoader): Promise<LoanApprovalResult> {
  const { employeeId, datedOn, principal, deduction, truckId } = loan;
  const outcome = await submitAndLook(
    token,
    {
      path: '/hr/loans/additional',
      content: {
        hr_employee_id: employeeId,
        loan_date: datedOn,
        principal,
        change_deduction: deduction !== null,
        installment_amount: deduction,
        truck_id: truckId,
      },
      title: `A loan of ${formatWholeShillings(principal)}`,
      // The same on every screen, so that an unconfirmed loan can be retried from any of them.
      form: `loan of ${employeeId}`,
      judge: (answer, contents) => {
        if (needsTruck(answer)) return 'refused';
        return hasLatestContent(answer, contents) ? 'booked' : 'booked before';
      },
    },
    shown,
  );
  const answer = 'answer' in outcome && isJsonRecord(outcome.answer) ? outcome.answer : {};
  if (needsTruck(answer)) return { status: 'needs truck', trucks: readLoanTrucks(answer.options) };
  if (outcome.status === 'booked') return { status: 'approved', loan: answer };
  if (outcome.status !== 'booked before') throw buildSubmissionError(outcome);
  return { status: 'approved before', loan: answer };
}

export const EARLIER_LOAN_APPROVED_MESSAGE =
  "Your earlier loan was approved with the amounts you entered then. This one wasn't approved. Check the loan account.";

function needsTruck(answer: unknown): boolean {
  return isJsonRecord(answer) && isYesValue(answer.requires_truck_selection);
}

/** Returns the message for the user. */
export async function disburseLoan(
  token: string,
  loanId: string,
  source: FundingSource,
  shown: LoanAccountLoader,
): Promise<string> {
  const outcome = await submitAndLook(
    token,
    {
      path: apiPath`/hr/loans/${loanId}/disburse`,
      content: { funding_kind: source.kind, funding_id: source.id, paid_on: businessDay() },
      title: 'The disbursement of a loan',
      records: [`loan:${loanId}`],
      form: `disbursement ${loanId}`,
      judge: (answer, contents) => (!wasDisbursed(answer) && contents.length === 1 ? 'booked' : 'booked before'),
    },
    shown,
  );
  if (outcome.status === 'booked') return 'Loan disbursed once.';
  if (outcome.status !== 'booked before') throw buildSubmissionError(outcome);
  return wasDisbursed(outcome.answer)
    ? 'This loan was already disbursed. The funding source was not reduced again.'
    : 'Loan disbursed once, but possibly from the account that you chose first. Check both accounts.';
}

function wasDisbursed(answer: unknown): boolean {
  return isJsonRecord(answer) && isYesValue(answer.alreadyDisbursed);
}

/** Sends a change to a loan. If it stays unconfirmed, the loan account is reloaded for the user to check. */
async function submitAndLook(
  token: string,
  submission: Submission & { readonly form: string },
  shown: LoanAccountLoader,
): Promise<SubmissionOutcome> {
  const isRepeat = getUnconfirmedSubmissions().some(({ form }) => form === submission.form);
  if (isRepeat && shown.now().status !== 'ready') throw new Error(await lookAgain(shown));
  const outcome = await submitOnce(token, submission);
  if (outcome.status === 'unknown') throw new Error(await lookAgain(shown));
  return outcome;
}

async function lookAgain({ read }: LoanAccountLoader): Promise<string> {
  return (await read()).status === 'ready'
    ? "We're not sure whether this was saved. Check the loan account, then press again. It won't be saved twice."
    : "We're not sure whether this was saved, and couldn't load the loan account. Press again to check.";
}
