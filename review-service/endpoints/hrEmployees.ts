import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type Call, endpoints, refuse, reply } from '../call';
import {
  day,
  email,
  flag,
  idIn,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { calculateLine, paidOf } from '../records/hrPayroll';
import { type HrEmployee, owedOf, type SalaryEvent, salaryOn } from '../records/hrStaff';
import { papersOf } from './hrPapers';
import { hrEmployeeRecord } from './hrStaff';

const SCHEDULE = oneOf('monthly', 'split');

export const hrEmployeeEndpoints = endpoints()
  .get('/hr/user-accounts', (call) => {
    const asked = (call.req.query('q') ?? '').toLowerCase();
    const accounts = call.var.side.records.accounts.map((account) => ({
      id: account.id,
      label: `${account.first_name} ${account.last_name}`,
      subtitle: [account.email, account.phone_number].filter(Boolean).join(' · '),
      roles: account.role_names,
    }));
    const fits = (account: object) => Object.values(account).join(' ').toLowerCase().includes(asked);
    return reply(call, accounts.filter(fits).slice(0, 30));
  })
  .post('/hr/employees', async (call) => {
    const { employees } = call.var.side.records.hr;
    const sent = await readEmployee(call);
    const employee: HrEmployee = {
      ...BLANK,
      ...sent,
      id: randomUUID(),
      employee_code: sent.employee_code ?? `HB-${String(employees.length + 1).padStart(4, '0')}`,
    };
    employees.push(employee);
    return reply(call, hrEmployeeRecord(call, employee), 'Employee created.');
  })
  .put('/hr/employees/:id', async (call) => {
    const employee = employeeAt(call);
    const { employee_code, ...sent } = await readEmployee(call, employee);
    if (sent.employment_status !== employee.employment_status) {
      await readFields(call, { employment_status_effective_on: day });
    }
    Object.assign(employee, sent, { employee_code: employee_code ?? employee.employee_code });
    return reply(call, hrEmployeeRecord(call, employee));
  })
  .post('/hr/employees/:id/salary', async (call) => {
    const employee = employeeAt(call);
    const sent = await readFields(call, {
      salary_amount: quantity,
      effective_on: day,
      payment_schedule: SCHEDULE,
      supersede_later: flag,
    });
    const { effective_on: effectiveOn, salary_amount: amount } = sent;
    const others = employee.salaries.filter((event) =>
      sent.supersede_later ? event.effectiveOn < effectiveOn : event.effectiveOn !== effectiveOn,
    );
    employee.lastSalary = { amount, effectiveOn, recordedOn: businessDay() };
    employee.salaries = [...others, employee.lastSalary].sort((a, b) => a.effectiveOn.localeCompare(b.effectiveOn));
    employee.schedule = sent.payment_schedule;
    const later = laterEvents(employee);
    return reply(call, {
      salary_amount: amount,
      current_salary: salaryOn(employee, businessDay())?.amount ?? null,
      later_events: later,
      applies_as_current: later.length === 0 && effectiveOn <= businessDay(),
    });
  })
  .post('/hr/employees/:id/schedule', async (call) => {
    const employee = employeeAt(call);
    employee.schedule = (await readFields(call, { payment_schedule: SCHEDULE })).payment_schedule;
    return reply(call, {});
  })
  .post('/hr/employees/:id/salary-schedule', async (call) => {
    const employee = employeeAt(call);
    const sent = await readFields(call, {
      payment_schedule: SCHEDULE,
      split_mode: optional(oneOf('equal', 'custom')),
      fifteenth_amount: optional(quantity),
      nssf: quantity,
      loan_deduction: quantity,
      effective_on: optional(day),
    });
    if (sent.payment_schedule === 'split' && !sent.split_mode)
      throw wrongField('split_mode', 'Choose how the salary is split.');
    if (sent.split_mode === 'custom' && sent.fifteenth_amount === null) {
      throw wrongField('fifteenth_amount', 'Enter the 15th amount.');
    }
    employee.schedule = sent.payment_schedule;
    employee.fifteenth = sent.fifteenth_amount;
    employee.paysNssf = sent.nssf > 0;
    const line = monthOf(call, employee);
    return reply(call, {
      preview: line && {
        schedule: employee.schedule,
        fifteenth: line.installments.find(({ label }) => label === '15th')?.amount ?? 0,
        monthEnd: line.installments.at(-1)?.amount,
        gross: line.gross,
        monthlyNet: line.net,
        nssf: sent.nssf,
      },
    });
  })
  .get('/hr/employees/:id/removal', (call) => {
    const employee = employeeAt(call);
    const reasons = historyOf(call, employee);
    return reply(call, {
      canDelete: reasons.length === 0,
      message:
        reasons.length === 0
          ? 'This employee has no history and can be deleted.'
          : "This employee has payroll records or a loan and can't be deleted. Archive the record instead.",
      name: employee.full_name,
      code: employee.employee_code,
      reasons,
    });
  })
  .post('/hr/employees/:id/delete', (call) => {
    const { employees } = call.var.side.records.hr;
    const employee = employeeAt(call);
    if (historyOf(call, employee).length > 0)
      return refuse(
        call,
        422,
        "This employee has payroll records or a loan and can't be deleted. Archive the record instead.",
      );
    employees.splice(employees.indexOf(employee), 1);
    return reply(call, {});
  })
  .post('/hr/employees/:id/archive', (call) => {
    employeeAt(call).employment_status = 'archived';
    return reply(call, {});
  })
  .post('/hr/employee-workspace/:id/end-direct', async (call) => {
    const employee = employeeAt(call);
    await readFields(call, { effective_to: day });
    employee.truckId = null;
    return reply(call, {});
  })
  .post('/hr/salary-cost-groups/:id/members/end', async (call) => {
    const { employees, groups } = call.var.side.records.hr;
    const group = recordAt(call, groups, 'cost group');
    const sent = await readFields(call, { hr_employee_id: idIn(employees), effective_to: day });
    group.members = group.members.map((member) =>
      member.employeeId === sent.hr_employee_id && !member.to ? { ...member, to: sent.effective_to } : member,
    );
    return reply(call, {});
  })
  .post('/hr/payroll/plan/exclusions/reinstate', async (call) => {
    const { employees } = call.var.side.records.hr;
    const sent = await readFields(call, { month: text, employee_id: recordIn(employees), confirm: flag });
    if (!sent.confirm) throw wrongField('confirm', 'Confirm that you have checked who this is.');
    sent.employee_id.isHeld = false;
    return reply(call, {});
  });

const BLANK = {
  employee_id: null,
  salaries: [],
  schedule: null,
  fifteenth: null,
  allowance: 0,
  paysNssf: false,
  advance: 0,
  isHeld: false,
  truckId: null,
};

function employeeAt(call: Call): HrEmployee {
  return recordAt(call, call.var.side.records.hr.employees, 'employee');
}

async function readEmployee(call: Call, known?: HrEmployee) {
  const { accounts, hr } = call.var.side.records;
  const sent = await readFields(call, {
    employee_code: optional(text),
    full_name: text,
    phone: optional(text),
    email: optional(email),
    job_title: optional(text),
    department: optional(text),
    employment_type: optional(oneOf('permanent', 'contract', 'casual', 'probation')),
    employment_status: orElse(oneOf('active', 'inactive', 'suspended', 'terminated', 'archived'), 'active'),
    joined_on: optional(day),
    user_id: optional(idIn(accounts)),
    payout_method: optional(oneOf('bank', 'mobile_money', 'cash')),
    bank_name: optional(text),
    bank_account_holder: optional(text),
    bank_account: optional(text),
    mobile_provider: optional(text),
    mobile_recipient_name: optional(text),
    mobile_phone: optional(text),
  });
  const twin = hr.employees.find(({ employee_code: code }) => code === sent.employee_code);
  if (twin && twin !== known) throw wrongField('employee_code', `${twin.full_name} has this number.`);
  return sent;
}

/** Salaries that start after the one entered last. */
function laterEvents({ salaries, lastSalary }: HrEmployee): readonly SalaryEvent[] {
  return lastSalary ? salaries.filter(({ effectiveOn }) => effectiveOn > lastSalary.effectiveOn) : [];
}

function monthOf({ var: { side } }: Call, employee: HrEmployee) {
  const month = businessDay().slice(0, 7);
  const monthEnd = payrollMonthPeriod(`${month}-01`)?.monthEnd ?? '';
  return calculateLine(employee, side.records.hr.loans, month, monthEnd);
}

/** The records that keep an employee from being deleted. */
function historyOf({ var: { side } }: Call, { id }: HrEmployee): readonly string[] {
  const { periods, loans } = side.records.hr;
  const lines = periods.flatMap((period) => period.lines).filter(({ employeeId }) => employeeId === id);
  const isPaid = lines.some(({ installments }) => installments.some((each) => paidOf(each) > 0));
  return [
    lines.length > 0 && `${lines.length} payroll lines`,
    isPaid && 'Recorded salary payments',
    loans.some(({ employeeId }) => employeeId === id) && 'A loan',
  ].filter((reason) => reason !== false);
}

const PROFILE_TABS: readonly (readonly [string, (call: Call, employee: HrEmployee) => unknown])[] = [
  ['overview', hrEmployeeRecord],
  ['employment', hrEmployeeRecord],
  ['salary', salaryProfile],
  ['loans', loansOf],
  ['documents', (call, employee) => papersOf(call, employee).documents],
  ['allocation', allocationOf],
  ['history', (_call, employee) => salaryHistory(employee)],
  ['advances', payRequestsOf],
  ['leave', leaveOf],
  ['attendance', () => []],
];

for (const [tab, answer] of PROFILE_TABS) {
  hrEmployeeEndpoints.get(`/hr/employees/:id/profile/${tab}`, (call) => reply(call, answer(call, employeeAt(call))));
}

function salaryProfile(call: Call, employee: HrEmployee) {
  const current = salaryOn(employee, businessDay());
  const line = monthOf(call, employee);
  const deduction = (word: RegExp) => line?.deductions.find(({ label }) => word.test(label))?.amount ?? 0;
  const last = employee.lastSalary ?? employee.salaries.at(-1);
  return {
    salary_amount: current?.amount ?? null,
    payment_schedule: employee.schedule,
    current_event: current && { effectiveOn: current.effectiveOn },
    history: salaryHistory(employee),
    later_events: laterEvents(employee),
    last_recorded_event: last && { amount: last.amount, effectiveOn: last.effectiveOn },
    installment_split:
      employee.schedule === 'split'
        ? { mode: employee.fifteenth === null ? 'equal' : 'custom', fifteenth: employee.fifteenth }
        : null,
    preview: { nssf: deduction(/nssf/i), loanDeduction: deduction(/loan/i) },
  };
}

function salaryHistory({ salaries }: HrEmployee) {
  return salaries.map((event, index) => ({
    effectiveOn: event.effectiveOn,
    recordedOn: event.recordedOn,
    oldValue: salaries[index - 1]?.amount ?? null,
    newValue: event.amount,
  }));
}

function loansOf({ var: { side } }: Call, { id }: HrEmployee) {
  const own = side.records.hr.loans.filter(({ employeeId }) => employeeId === id);
  return own.map((loan) => ({
    id: loan.id,
    loan_date: loan.datedOn,
    principal: loan.approved,
    outstanding: owedOf(loan),
    monthly_deduction: loan.monthlyDeduction,
  }));
}

function allocationOf({ var: { side } }: Call, { id, truckId }: HrEmployee) {
  const { hr, trucks } = side.records;
  return {
    truck: trucks.find((truck) => truck.id === truckId)?.registration_number ?? null,
    groups: hr.groups
      .filter(({ members }) => members.some(({ employeeId }) => employeeId === id))
      .map(({ name }) => name),
  };
}

function payRequestsOf({ var: { side } }: Call, { id }: HrEmployee) {
  const own = side.records.hr.payRequests.filter(({ employeeId }) => employeeId === id);
  return own.map(({ requestedBy, employeeId, ...request }) => request);
}

function leaveOf({ var: { side } }: Call, { id }: HrEmployee) {
  return side.records.hr.leave.filter(({ employeeId }) => employeeId === id).map(({ employeeId, ...leave }) => leave);
}
