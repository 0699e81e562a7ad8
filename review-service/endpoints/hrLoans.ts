/*
 * Keeps employees' loans: it suggests a truck, records a loan, pays it out, sets how it is repaid,
 * and reports the loan account. A new loan has no disbursement day; the disburse endpoint books
 * the debit and then sets that day, which moves the loan from approved to active in the account.
 * The endpoints change the loan objects in the records directly. Balances are worked out from
 * those objects at the time of each request, so the order of reading and changing matters.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, reply } from '../call';
import {
  amount,
  day,
  flag,
  idIn,
  oneOf,
  optional,
  quantity,
  readFields,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { type HrEmployee, type HrLoan, owedOf } from '../records/hrStaff';
import type { Truck } from '../records/trucks';
import { bookDebit, sourcesOf } from './hrSalaryPayments';

export const hrLoanEndpoints = endpoints()
  .get('/hr/loans/truck-suggestions', (call) => {
    const employee = recordIn(call.var.side.records.hr.employees)(call.req.query('hr_employee_id'), 'employee');
    const options = trucksOf(call, employee);
    // Two or more options make the choice ambiguous, and suggested is null. With no options, first
    // is undefined and ambiguous is false.
    const [first, ...others] = options;
    return reply(call, { options, suggested: others.length === 0 ? first : null, ambiguous: others.length > 0 });
  })
  .post('/hr/loans/additional', async (call) => {
    const { hr, trucks } = call.var.side.records;
    const sent = await readFields(call, {
      hr_employee_id: recordIn(hr.employees),
      loan_date: day,
      principal: amount,
      change_deduction: flag,
      installment_amount: optional(quantity),
      truck_id: optional(idIn(trucks)),
    });
    if (sent.change_deduction && sent.installment_amount === null) {
      throw wrongField('installment_amount', 'Enter the monthly deduction.');
    }
    const employee = sent.hr_employee_id;
    const options = trucksOf(call, employee);
    // A truck that was sent wins, and a sole option is used without asking. If there are several
    // and none was sent, the reply asks for a choice before anything has changed, so the same
    // request can be sent again with truck_id. With no options the loan is recorded without a
    // truck.
    const truckId = sent.truck_id ?? (options.length === 1 ? (options[0]?.truckId ?? null) : null);
    if (!truckId && options.length > 0) return reply(call, { requires_truck_selection: true, options });
    // The opening balance must be read before the new loan is pushed, because accountOf adds up
    // the loans that are in the records at that moment.
    const before = accountOf(call, employee.id);
    // The new monthly deduction repays all the employee's loans together, so the old ones are set to 0.
    if (sent.change_deduction) for (const loan of loansOf(call, employee.id)) loan.monthlyDeduction = 0;
    const loan: HrLoan = {
      id: randomUUID(),
      employeeId: employee.id,
      datedOn: sent.loan_date,
      approved: sent.principal,
      disbursedOn: null,
      monthlyDeduction: sent.change_deduction ? (sent.installment_amount ?? 0) : 0,
      truckId,
      recoveries: [],
    };
    hr.loans.push(loan);
    const truck = trucks.find(({ id }) => id === truckId);
    // The closing balance equals the opening one because the new loan isn't paid out yet.
    // summaryOf runs after the push: with 200,000 approved earlier but not paid out and 300,000
    // now, approvedUndisbursed is 500,000.
    return reply(call, {
      id: loan.id,
      principal: loan.approved,
      loan_date: loan.datedOn,
      statement: {
        openingBalance: before.outstanding,
        newLoans: loan.approved,
        repayments: 0,
        closingDisbursedBalance: before.outstanding,
        ...summaryOf(call, employee.id),
      },
      truck: truck && { truckId: truck.id, plate: truck.registration_number },
    });
  })
  .post('/hr/loans/:id/disburse', async (call) => {
    const { records } = call.var.side;
    const loan = recordAt(call, records.hr.loans, 'loan');
    const sent = await readFields(call, {
      funding_kind: oneOf('bank', 'cash', 'supplier'),
      funding_id: recordIn(sourcesOf(records)),
      paid_on: day,
    });
    // A repeated request ends here, before the debit, so the loan isn't booked twice and keeps its
    // first disbursement day.
    if (loan.disbursedOn) return reply(call, { alreadyDisbursed: true });
    const source = sent.funding_id;
    // Sources that have no currency field pass this check. The others must be in TZS, since the
    // debit below is booked in it.
    if ('currency' in source && source.currency !== 'TZS') {
      throw wrongField('funding_id', 'Loans can only be paid out in shillings.');
    }
    // The debit comes first. If booking it throws, the loan has no disbursement day and can still
    // be paid out later.
    bookDebit(records, source, { amount: loan.approved, currency: 'TZS', date: sent.paid_on, purpose: 'Loans' });
    loan.disbursedOn = sent.paid_on;
    return reply(call, { alreadyDisbursed: false });
  })
  .post('/hr/loans/:id/repayment-plan', async (call) => {
    const loan = recordAt(call, call.var.side.records.hr.loans, 'loan');
    const sent = await readFields(call, {
      method: oneOf('payroll', 'per_trip'),
      amount,
      effective_on: day,
      note: optional(text),
    });
    // Choosing one method clears the other's amount. accountOf reports per_trip whenever
    // perTripAmount is set, so a value left over from before would show the wrong method.
    loan.perTripAmount = sent.method === 'per_trip' ? sent.amount : undefined;
    loan.monthlyDeduction = sent.method === 'payroll' ? sent.amount : 0;
    return reply(call, {});
  })
  .get('/hr/employees/:id/loan-account', (call) => {
    const employee = recordAt(call, call.var.side.records.hr.employees, 'employee');
    return reply(call, accountOf(call, employee.id));
  })
  .post('/hr/employees/:id/nssf-setting', async (call) => {
    const employee = recordAt(call, call.var.side.records.hr.employees, 'employee');
    const sent = await readFields(call, { deduct: flag, effective_on: day });
    employee.paysNssf = sent.deduct;
    return reply(call, {});
  });

/**
 * The array is new, but its elements are the stored loans. Setting monthlyDeduction on them, as
 * the endpoint for additional loans does, changes the records.
 */
function loansOf({ var: { side } }: Call, employee: string): readonly HrLoan[] {
  return side.records.hr.loans.filter(({ employeeId }) => employeeId === employee);
}

function summaryOf(call: Call, employee: string) {
  const loans = loansOf(call, employee);
  const sum = (of: (loan: HrLoan) => number) => loans.reduce((total, loan) => total + of(loan), 0);
  return {
    outstanding: sum(owedOf),
    monthlyDeduction: sum(({ monthlyDeduction }) => monthlyDeduction),
    approvedUndisbursed: sum((loan) => (loan.disbursedOn ? 0 : loan.approved)),
  };
}

/**
 * A loan without a disbursement day is approved, whatever owedOf returns. After that it is active
 * while more than 0 is owed, then repaid. The reference uses the first six characters of the id,
 * so 3fa9c1d2 gives LN-3FA9C1.
 */
function accountOf(call: Call, employee: string) {
  return {
    ...summaryOf(call, employee),
    loans: loansOf(call, employee).map((loan) => ({
      id: loan.id,
      datedOn: loan.datedOn,
      principal: loan.approved,
      repaymentMethod: loan.perTripAmount ? 'per_trip' : 'payroll',
      perTripAmount: loan.perTripAmount ?? 0,
      installmentAmount: loan.monthlyDeduction,
      status: loan.disbursedOn ? (owedOf(loan) > 0 ? 'active' : 'repaid') : 'approved',
      loanBalance: owedOf(loan),
      disbursedOn: loan.disbursedOn,
      loanReference: `LN-${loan.id.slice(0, 6).toUpperCase()}`,
    })),
  };
}

/** Trucks whose owner's report can include the loan: the employee's own truck, otherwise those of their cost groups. */
function trucksOf({ var: { side } }: Call, { id, truckId }: HrEmployee) {
  const { trucks, hr } = side.records;
  const groups = hr.groups.filter(({ members }) => members.some(({ employeeId }) => employeeId === id));
  const option = (source: string) => (truck: Truck) => ({
    truckId: truck.id,
    plate: truck.registration_number,
    registrationName: truck.registration_name,
    source,
  });
  const own = trucks.filter((truck) => truck.id === truckId).map(option('Assigned truck'));
  if (own.length > 0) return own;
  // The set lists a truck once even if several of the employee's groups share it. The result may
  // be empty.
  const shared = new Set(groups.flatMap((group) => group.trucks.map((truck) => truck.truckId)));
  return trucks.filter((truck) => shared.has(truck.id)).map(option('Cost group'));
}
