/*
 * Serves people their own HR data and handles requests for pay, next to dashboard counts and loan
 * statements. ownRecord ties the signed-in account to an employee, and seesSalaries widens the
 * view to everybody's requests and loans. A request starts as "requested" in the shared list and
 * is decided once, by another account than the one that made it. The workspace and the statement
 * endpoint both build on loanStatement, so their loan figures agree.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, Refusal, reply } from '../call';
import { amount, oneOf, optional, readFields, recordAt, text, wrongField } from '../fields';
import type { PayRequest } from '../records/hrBook';
import { paidOf } from '../records/hrPayroll';
import { type HrEmployee, type HrLoan, owedOf } from '../records/hrStaff';
import { askedPeriod } from './hrPayroll';
import { hrEmployeeRecord } from './hrStaff';

/**
 * One of these roles is enough to see the pay requests and loans of other people.
 */
const SALARY_VIEWERS = ['CEO', 'Super Admin', 'Admin', 'Accountant', 'Finance', 'HR Manager'];

export const hrSelfServiceEndpoints = endpoints()
  .get('/hr/me/workspace', (call) => reply(call, workspaceOf(call, ownRecord(call))))
  .get('/hr/pay-requests', (call) => {
    const { payRequests } = call.var.side.records.hr;
    // Ownership goes by the account that made the request, not by the employee it is for.
    const own = payRequests.filter(({ requestedBy }) => requestedBy === call.var.account.id);
    return reply(call, (seesSalaries(call) ? payRequests : own).map(payRequestRecord));
  })
  .post('/hr/pay-requests', async (call) => {
    const employee = ownRecord(call);
    const sent = await readFields(call, {
      hr_employee_id: text,
      kind: oneOf('advance', 'salary'),
      amount,
      reason: text,
      saved_destination_id: optional(text),
    });
    // An account without a linked employee is refused too. The id is compared instead of being
    // replaced silently, so a request meant for somebody else fails visibly.
    if (!employee || sent.hr_employee_id !== employee.id) {
      throw wrongField('hr_employee_id', 'You can only request for your linked employee record.');
    }
    const request: PayRequest = {
      id: randomUUID(),
      employeeId: employee.id,
      kind: sent.kind,
      amount: sent.amount,
      reason: sent.reason,
      status: 'requested',
      requestedBy: call.var.account.id,
      destinationId: sent.saved_destination_id,
    };
    // New requests go to the front, so the list reads newest first without sorting.
    call.var.side.records.hr.payRequests.unshift(request);
    return reply(call, payRequestRecord(request));
  })
  .post('/hr/pay-requests/:id/decide', async (call) => {
    const request = call.var.side.records.hr.payRequests.find(({ id }) => id === call.req.param('id'));
    // Keep the words "not found": they make the app look for an advance with this id.
    if (!request) throw new Refusal(404, 'Pay request not found.');
    const { decision } = await readFields(call, { decision: oneOf('approved', 'rejected') });
    // Compared by account, so no role gets round it.
    if (request.requestedBy === call.var.account.id)
      throw wrongField('decision', "You can't approve or reject your own request.");
    // Only an open request can be decided. Once approved, it can't be rejected here, nor the other
    // way round.
    if (request.status !== 'requested') throw wrongField('decision', `This request is ${request.status} already.`);
    request.status = decision;
    return reply(call, payRequestRecord(request));
  })
  .get('/hr/dashboard', (call) => {
    const { hr } = call.var.side.records;
    const present = askedPeriod(call, businessDay());
    // A line counts once, however many installments are open: with the first one settled and 0 of
    // 300,000 paid on the second, it adds one to payrollUnpaid. Without a period for today, the
    // count is 0.
    const open = present?.lines.filter((line) => line.installments.some((each) => paidOf(each) < each.amount)) ?? [];
    return reply(call, {
      activeEmployees: hr.employees.filter(({ employment_status: status }) => status === 'active').length,
      payrollDue: present?.lines.length ?? 0,
      payrollUnpaid: open.length,
      loansOutstanding: hr.loans.filter((loan) => owedOf(loan) > 0).length,
      leaveRequests: hr.leave.filter(({ status }) => status === 'requested').length,
      mileagePending: hr.mileage.filter(({ status }) => status === 'requested').length,
      mileageApprovedUnpaid: hr.mileage.filter(({ status }) => status === 'approved').length,
    });
  })
  .get('/hr/loans/:id/statement', (call) => {
    const loan = recordAt(call, call.var.side.records.hr.loans, 'loan');
    // Without one of the viewing roles, the loan must belong to the caller's own employee record.
    // An account with no such record is refused.
    if (!seesSalaries(call) && loan.employeeId !== ownRecord(call)?.id)
      throw wrongField('id', 'This loan is not yours.');
    return reply(call, loanStatement(loan));
  });

function seesSalaries({ var: { account } }: Call): boolean {
  return account.role_names.some((role) => SALARY_VIEWERS.includes(role));
}

/**
 * Undefined if no employee is linked to this account; callers have to handle that.
 */
function ownRecord({ var: { side, account } }: Call): HrEmployee | undefined {
  return side.records.hr.employees.find(({ user_id }) => user_id === account.id);
}

/**
 * destinationId is taken out only to keep it from the spread below, so the reply doesn't contain
 * it.
 */
function payRequestRecord({ requestedBy, employeeId, destinationId: _to, ...request }: PayRequest) {
  const { amount: asked, status } = request;
  // Both amounts follow from the status, since approval is always for the full sum. A request for
  // 100,000 shows 0 and 0 while requested, 100,000 and 0 once approved, and 100,000 twice once
  // paid.
  return {
    ...request,
    approved_amount: status === 'approved' || status === 'paid' ? asked : 0,
    paid_amount: status === 'paid' ? asked : 0,
    hr_employee_id: employeeId,
    requested_by: requestedBy,
  };
}

function workspaceOf(call: Call, employee: HrEmployee | undefined) {
  // An unlinked account gets the same set of fields, empty, instead of an error.
  if (!employee) return { employee: null, payslip: null, loans: [], leave: [], documents: [], attendance: [] };
  const { hr } = call.var.side.records;
  const period = askedPeriod(call, businessDay());
  const line = period?.lines.find(({ employeeId }) => employeeId === employee.id);
  // Without a payroll line for this month the list is empty and the payslip is undefined.
  const payments = (line?.installments ?? []).map((each) => {
    const paid = paidOf(each);
    // The label goes back to the wording that payment batches use. With 100,000 of 300,000 paid
    // the status is partially_paid; with nothing paid it is that of the line. The source shown is
    // that of the last payment added, even if earlier ones came from elsewhere.
    return {
      label: each.label === 'Second installment' ? 'Month end' : each.label,
      amount: each.amount,
      paid,
      remaining: each.amount - paid,
      status: paid >= each.amount ? 'paid' : paid > 0 ? 'partially_paid' : line?.status,
      fundingSourceName: each.payments.at(-1)?.fundingSourceName,
    };
  });
  const paid = payments.reduce((sum, each) => sum + each.paid, 0);
  // What remains is the net pay less all payments across the installments. Papers are listed only
  // if they are marked visible.
  return {
    employee: hrEmployeeRecord(call, employee),
    payslip: line && {
      gross: line.gross,
      allowances: line.allowances,
      employeeDeductions: line.deductions.reduce((sum, deduction) => sum + deduction.amount, 0),
      net: line.net,
      paid,
      remaining: line.net - paid,
      payments,
    },
    loans: hr.loans
      .filter(({ employeeId }) => employeeId === employee.id)
      .map((loan) => ({ id: loan.id, statement: loanStatement(loan) })),
    leave: hr.leave.filter(({ employeeId }) => employeeId === employee.id),
    documents: hr.papers
      .filter(({ employeeId, isVisible }) => employeeId === employee.id && isVisible)
      .map(({ id, type, expiryDate }) => ({ id, document_type: type, expiry_date: expiryDate })),
    attendance: [],
  };
}

export function loanStatement(loan: HrLoan) {
  const recovered = loan.recoveries.reduce((sum, recovery) => sum + recovery.amount, 0);
  // Until there is a disbursement date nothing counts as handed out: an approved loan of 600,000
  // shows 0 disbursed and 600,000 undisbursed.
  const disbursed = loan.disbursedOn ? loan.approved : 0;
  // The next deduction is capped by the debt: with 100,000 a month and 60,000 owed, plannedFuture
  // is 60,000.
  return {
    loanId: loan.id,
    datedOn: loan.datedOn,
    approvedAmount: loan.approved,
    disbursedAmount: disbursed,
    undisbursedAmount: loan.approved - disbursed,
    disbursedOn: loan.disbursedOn,
    openingBalance: disbursed,
    postedRecoveries: recovered,
    remaining: owedOf(loan),
    plannedFuture: Math.min(loan.monthlyDeduction, owedOf(loan)),
    movements: loan.recoveries.map((recovery) => ({
      date: recovery.on,
      kind: 'recovery',
      amount: recovery.amount,
      reason: 'Payroll deduction',
      posted: true,
    })),
  };
}
