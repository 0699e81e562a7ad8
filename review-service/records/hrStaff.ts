import { addCalendarDays } from '@/core/time/calendarDays';

import type { Account } from './accounts';
import { inventName, inventPhone } from './people';
import type { Dice, Seed } from './seed';
import type { Employee } from './staff';
import type { Truck } from './trucks';

export type PayoutMethod = 'bank' | 'mobile_money' | 'cash';
export type PaySchedule = 'monthly' | 'split';

export interface SalaryEvent {
  readonly amount: number;
  readonly effectiveOn: string;
  readonly recordedOn: string;
}

/** An employee on the payroll. Fields with an underscore are named as in the company's server. */
export interface HrEmployee {
  readonly id: string;
  employee_code: string;
  full_name: string;
  phone: string | null;
  email: string | null;
  job_title: string | null;
  department: string | null;
  employment_type: string | null;
  employment_status: string;
  joined_on: string | null;
  /** The id of the employee's user account. */
  user_id: string | null;
  /** The id in the staff list. */
  employee_id: string | null;
  payout_method: PayoutMethod | null;
  bank_name: string | null;
  bank_account_holder: string | null;
  bank_account: string | null;
  mobile_provider: string | null;
  mobile_recipient_name: string | null;
  mobile_phone: string | null;
  /** Sorted by the day on which each salary starts. Empty if the employee has no salary. */
  salaries: SalaryEvent[];
  /**
   * The salary that was entered last, if it was entered since the service started. It may start earlier than others.
   */
  lastSalary?: SalaryEvent;
  schedule: PaySchedule | null;
  /** How much of a split salary is paid on the 15th. Null means half. */
  fifteenth: number | null;
  allowance: number;
  paysNssf: boolean;
  /** Money from an advance that the next payroll deducts. */
  advance: number;
  /** Payroll doesn't pay this employee until somebody has checked who it is. */
  isHeld: boolean;
  /** The truck that pays for this employee. Null for office staff and members of a cost group. */
  truckId: string | null;
}

/** Employees whose cost is shared by several trucks. */
export interface SalaryCostGroup {
  readonly id: string;
  name: string;
  method: 'equal' | 'percent' | 'weight' | 'fixed';
  effectiveFrom: string;
  isActive: boolean;
  trucks: { readonly truckId: string; readonly percent: number | null; readonly weight: number | null }[];
  members: CostGroupMember[];
  isArchived?: boolean;
}

export interface CostGroupMember {
  readonly employeeId: string;
  readonly from: string;
  readonly to: string | null;
  /** How much of the employee's cost this group pays. Null means all of it. */
  readonly percent?: number | null;
  /** Only for groups with the method "fixed". */
  readonly fixed?: readonly { readonly truckId: string; readonly amount: number }[];
}

export interface LoanRecovery {
  readonly on: string;
  readonly amount: number;
  /** The payroll month that the money was deducted from. Missing for months before the oldest payroll. */
  readonly payrollMonth?: string;
}

export interface HrLoan {
  readonly id: string;
  readonly employeeId: string;
  readonly datedOn: string;
  readonly approved: number;
  /** Null until the loan is paid out. */
  disbursedOn: string | null;
  monthlyDeduction: number;
  /** Only for loans that are repaid with each trip instead of through payroll. */
  perTripAmount?: number;
  readonly truckId: string | null;
  recoveries: LoanRecovery[];
}

interface Job {
  readonly title: string;
  readonly department: string;
  readonly salary: readonly [from: number, to: number];
  readonly people: number;
}

/**
 * Employees besides those in the staff list, so that there are about 600 in total. Salaries are in thousands of
 * shillings.
 */
const JOBS: readonly Job[] = [
  { title: 'Driver', department: 'Operations', salary: [480, 720], people: 150 },
  { title: 'Turn boy', department: 'Operations', salary: [220, 300], people: 190 },
  { title: 'Mechanic', department: 'Workshop', salary: [450, 850], people: 60 },
  { title: 'Tyre man', department: 'Workshop', salary: [280, 380], people: 30 },
  { title: 'Loader', department: 'Yard', salary: [200, 260], people: 45 },
  { title: 'Guard', department: 'Yard', salary: [220, 280], people: 28 },
  { title: 'Office assistant', department: 'Office', salary: [380, 700], people: 18 },
];
const ROSTER_SALARY = { Driver: [480, 720], other: [650, 2400] } as const;
const BANKS = ['Benki ya Pwani', 'Kilimo Savings Bank', 'Ziwa Commercial Bank'] as const;
const WALLETS = ['Selcom Pesa', 'Pwani Pesa'] as const;
const GROUPS = ['Southern corridor', 'Lake corridor', 'Fuel tankers', 'Workshop', 'Yard'] as const;

interface Hired {
  readonly name: string;
  readonly phone: string | null;
  readonly title: string;
  readonly department: string;
  readonly salary: readonly [from: number, to: number];
  readonly account?: Account;
  readonly roster?: Employee;
  readonly truck?: Truck;
}

interface Staff {
  readonly accounts: readonly Account[];
  readonly employees: readonly Employee[];
  readonly trucks: readonly Truck[];
}

export function seedHrEmployees(seed: Seed, { accounts, employees, trucks }: Staff): HrEmployee[] {
  const dice = seed.dice('hr employee');
  const roster = employees.map((employee): Hired => {
    const account = accounts.find(({ id }) => id === employee.id);
    const drives = employee.designation_name === 'Driver' || account?.role_names.includes('Driver') === true;
    return {
      name: employee.name,
      phone: employee.phone_number,
      title: drives ? 'Driver' : (account?.role_name ?? 'Officer'),
      department: drives ? 'Operations' : 'Office',
      salary: drives ? ROSTER_SALARY.Driver : ROSTER_SALARY.other,
      account,
      roster: employee,
      truck: trucks.find(({ driver_id }) => driver_id === employee.id),
    };
  });
  const others = JOBS.flatMap(({ title, people, ...job }) =>
    Array.from({ length: people }, (): Hired => {
      const { first_name, last_name } = inventName(dice);
      return { ...job, title, name: `${first_name} ${last_name}`, phone: inventPhone(dice, '0700 4') };
    }),
  );
  return [...roster, ...others].map((hired, index) => hire(seed, dice, hired, index));
}

function hire(seed: Seed, dice: Dice, hired: Hired, index: number): HrEmployee {
  const { name, phone, title, department, account, roster, truck } = hired;
  const joined = seed.daysAgo(dice.whole(120, 2600));
  const salary = dice.whole(...hired.salary) * 1000;
  const isMissing = !account && dice.happens(0.02);
  const method = dice.happens(0.04)
    ? null
    : dice.pick(['bank', 'bank', 'mobile_money', 'mobile_money', 'cash'] as const);
  const isSplit = dice.happens(0.7);
  return {
    id: seed.id('hr employee', index),
    employee_code: `HB-${String(index + 1).padStart(4, '0')}`,
    full_name: name,
    phone,
    email: account?.email ?? null,
    job_title: title,
    department,
    employment_type: dice.pick(['permanent', 'permanent', 'contract', 'casual']),
    employment_status: !account && dice.happens(0.03) ? dice.pick(['inactive', 'suspended', 'archived']) : 'active',
    joined_on: joined,
    user_id: account?.id ?? null,
    employee_id: roster?.id ?? null,
    payout_method: method,
    bank_name: method === 'bank' ? dice.pick(BANKS) : null,
    bank_account_holder: method === 'bank' ? name : null,
    bank_account: method === 'bank' ? `01${dice.whole(10_000_000, 99_999_999)}` : null,
    mobile_provider: method === 'mobile_money' ? dice.pick(WALLETS) : null,
    mobile_recipient_name: method === 'mobile_money' ? name : null,
    mobile_phone: method === 'mobile_money' ? phone : null,
    salaries: isMissing ? [] : salaryHistory(seed, dice, salary, joined),
    schedule: isMissing ? null : isSplit ? 'split' : 'monthly',
    fifteenth: isSplit && dice.happens(0.15) ? Math.round(salary / 4000) * 1000 : null,
    allowance: dice.happens(0.2) ? dice.whole(1, 8) * 10_000 : 0,
    paysNssf: dice.happens(0.7),
    advance: !account && dice.happens(0.05) ? dice.whole(2, 8) * 10_000 : 0,
    isHeld: !account && dice.happens(0.01),
    truckId: truck?.id ?? null,
  };
}

/** About a third of the employees got a raise after they joined. */
function salaryHistory(seed: Seed, dice: Dice, salary: number, joined: string): SalaryEvent[] {
  const first = { amount: salary, effectiveOn: joined, recordedOn: joined };
  if (!dice.happens(0.3)) return [first];
  const raised = seed.daysAgo(dice.whole(100, 118));
  const before = Math.round((salary * 0.9) / 1000) * 1000;
  return [
    { ...first, amount: before },
    { amount: salary, effectiveOn: raised, recordedOn: raised },
  ];
}

/** Employees without their own truck are split between the groups. Office staff aren't in any group. */
export function seedSalaryCostGroups(
  seed: Seed,
  employees: readonly HrEmployee[],
  trucks: readonly Truck[],
): SalaryCostGroup[] {
  const from = seed.daysAgo(110);
  const shared = employees.filter(
    ({ truckId, department, employment_status }) =>
      !truckId && department !== 'Office' && employment_status === 'active',
  );
  return GROUPS.map((name, index) => {
    const own = trucks.filter((truck, at) => truck.is_active && at % GROUPS.length === index);
    return {
      id: seed.id('salary cost group', index),
      name,
      method: index === 1 ? 'weight' : 'equal',
      effectiveFrom: from,
      isActive: true,
      trucks: own.map(({ id }, at) => ({ truckId: id, percent: null, weight: index === 1 ? 1 + (at % 3) : null })),
      members: shared
        .filter((_, at) => at % (GROUPS.length + 1) === index)
        .map(({ id }) => ({ employeeId: id, from, to: null })),
    };
  });
}

/** The first loans belong to people with a test account, so that they see one. */
export function seedHrLoans(seed: Seed, employees: readonly HrEmployee[]): HrLoan[] {
  const dice = seed.dice('hr loan');
  const own = employees.filter(({ job_title, user_id }) => user_id && ['Employee', 'Driver'].includes(job_title ?? ''));
  const others = employees.filter((_, index) => index % 11 === 5 && !own.some(({ id }) => id === employees[index]?.id));
  return [...own, ...others].map((employee, index) => {
    const approved = dice.whole(2, 15) * 100_000;
    const monthlyDeduction = Math.round(approved / 10_000) * 1000;
    // Early enough that the first repayments are older than the oldest payroll month.
    const datedOn = seed.daysAgo(dice.whole(155, 285));
    const isPaidOut = index < own.length || dice.happens(0.9);
    const months = isPaidOut ? dice.whole(1, 2) : 0;
    return {
      id: seed.id('hr loan', index),
      employeeId: employee.id,
      datedOn,
      approved,
      disbursedOn: isPaidOut ? addCalendarDays(datedOn, 2) : null,
      monthlyDeduction,
      truckId: employee.truckId,
      recoveries: Array.from({ length: months }, (_, at) => ({
        on: addCalendarDays(datedOn, 30 * (at + 1)),
        amount: monthlyDeduction,
      })),
    };
  });
}

/** What the employee still owes. 0 if the loan hasn't been paid out. */
export function owedOf({ approved, disbursedOn, recoveries }: HrLoan): number {
  if (!disbursedOn) return 0;
  return approved - recoveries.reduce((sum, { amount }) => sum + amount, 0);
}

/** The salary on a given day. Null if none has started yet. */
export function salaryOn({ salaries }: HrEmployee, day: string): SalaryEvent | null {
  return salaries.findLast(({ effectiveOn }) => effectiveOn <= day) ?? null;
}
