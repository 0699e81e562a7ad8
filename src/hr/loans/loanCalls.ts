import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { holdsLatest } from '@/core/http/openSubmission';
import { submissionFailure } from '@/core/http/requireBooked';
import { type Outcome, openSubmissions, type Submission, submitOnce } from '@/core/http/submissionMemory';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { wholeShillings } from '@/hr/self-service/wholeShillings';
import type { FundingSource } from '@/records/funding/fundingSources';
import { controlMonth } from '@/records/payroll/controlMonth';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type EmployeeLoanAccount, type LoanTruck, readLoanAccount, readLoanTrucks } from './loanAccount';

export interface WithLoanAccount {
  readonly account: Loaded<EmployeeLoanAccount>;
}

export const UNREAD_ACCOUNT = { account: LOADING } as const;

/** The loan account that the user has on view. */
export interface ShownAccount {
  now(): Loaded<EmployeeLoanAccount>;
  read(): Promise<Loaded<EmployeeLoanAccount>>;
}

async function fetchLoanAccount(token: string, employeeId: string): Promise<EmployeeLoanAccount> {
  const { periodStart = '', periodEnd = '' } = payrollMonthPeriod(controlMonth().start) ?? {};
  const days = new URLSearchParams({ period_start: periodStart, period_end: periodEnd });
  return readLoanAccount(
    await fetchAuthedResource(`${apiPath`/hr/employees/${employeeId}/loan-account`}?${days}`, token),
  );
}

/** Keeps the loan account of an employee in a desk. */
export function readAccountInto(desk: Desk<WithLoanAccount>, token: string, employeeId: string): ShownAccount {
  const read = readInto(desk, 'account', {
    of: ['/hr/employees'],
    ask: () => fetchLoanAccount(token, employeeId),
    failure: 'The loan account could not be loaded.',
  });
  return { now: () => desk.store.getState().account, read };
}

export interface NewLoan {
  readonly employeeId: string;
  readonly datedOn: string;
  readonly principal: number;
  /** What is taken off each month from now on; null keeps the present deduction. */
  readonly deduction: number | null;
  /** Undefined where none can be chosen. */
  readonly truckId?: string | null;
}

export type LoanEnd =
  | { readonly status: 'approved'; readonly loan: JsonRecord }
  /** An earlier try is, as it was typed then, and this one isn't. */
  | { readonly status: 'approved before'; readonly loan: JsonRecord }
  /** Nothing was approved: one of these trucks has to be named first. */
  | { readonly status: 'needs truck'; readonly trucks: readonly LoanTruck[] };

/** Approves a loan, once. It pays nothing out. */
export async function approveLoan(token: string, loan: NewLoan, shown: ShownAccount): Promise<LoanEnd> {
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
      title: `A loan of ${wholeShillings(principal)}`,
      // Whichever screen sends it: until its end is known, it is the same loan.
      form: `loan of ${employeeId}`,
      judge: (answer, contents) => {
        if (needsTruck(answer)) return 'refused';
        return holdsLatest(answer, contents) ? 'booked' : 'booked before';
      },
    },
    shown,
  );
  const answer = 'answer' in outcome && isJsonRecord(outcome.answer) ? outcome.answer : {};
  if (needsTruck(answer)) return { status: 'needs truck', trucks: readLoanTrucks(answer.options) };
  if (outcome.status === 'booked') return { status: 'approved', loan: answer };
  if (outcome.status !== 'booked before') throw submissionFailure(outcome);
  return { status: 'approved before', loan: answer };
}

export const APPROVED_BEFORE =
  'The loan of the earlier try is approved, as it was typed then, and nothing new was. Look at the loan account.';

function needsTruck(answer: unknown): boolean {
  return isJsonRecord(answer) && answer.requires_truck_selection === true;
}

/** Pays an approved loan out of an account, once. Gives what the user reads. */
export async function disburseLoan(
  token: string,
  loanId: string,
  source: FundingSource,
  shown: ShownAccount,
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
  if (outcome.status !== 'booked before') throw submissionFailure(outcome);
  return wasDisbursed(outcome.answer)
    ? 'This loan was already disbursed. The funding source was not reduced again.'
    : 'Loan disbursed once. An earlier try had no answer and may have named another account: look at the accounts.';
}

function wasDisbursed(answer: unknown): boolean {
  return isJsonRecord(answer) && answer.alreadyDisbursed === true;
}

/**
 * Sends what the loan account will show. After a try without a clear answer the account is read, so that the user sees
 * it before the next one.
 */
async function submitAndLook(
  token: string,
  submission: Submission & { readonly form: string },
  shown: ShownAccount,
): Promise<Outcome> {
  const isRepeat = openSubmissions().some(({ form }) => form === submission.form);
  if (isRepeat && shown.now().status !== 'ready') throw new Error(await lookAgain(shown));
  const outcome = await submitOnce(token, submission);
  if (outcome.status === 'unknown') throw new Error(await lookAgain(shown));
  return outcome;
}

async function lookAgain({ read }: ShownAccount): Promise<string> {
  return (await read()).status === 'ready'
    ? 'There was no clear answer. Look at the loan account as it is now, then press again: it counts once.'
    : "There was no clear answer, and the loan account can't be read now. Try again to look at it.";
}
