/*
 * Gathers HR records in one in-memory book and fills it with starting data. Employees are made
 * first, because loans, cost groups, papers, payroll and mileage are built from them, and payroll
 * also needs the loans. The arrays and maps are shared, not copied: payroll functions change
 * loans, periods and employees in place, so whoever holds the book sees the result. Imports,
 * photos, prepared workbooks and shared expenses start empty.
 */
import type { Account } from './accounts';
import { type HrBills, seedHrBills } from './hrBills';
import { type MileageStage, seedMileage } from './hrMileage';
import { type HrPaper, type StoredFile, seedHrPapers } from './hrPapers';
import { type PayrollPeriod, seedPayroll } from './hrPayroll';
import { createSalaryCosts, type SalaryCosts } from './hrSalaryCosts';
import {
  type HrEmployee,
  type HrLoan,
  type SalaryCostGroup,
  seedHrEmployees,
  seedHrLoans,
  seedSalaryCostGroups,
} from './hrStaff';
import { type MileageSetup, seedMileageSetup } from './mileageSetup';
import type { Person } from './people';
import type { Route } from './routes';
import type { Seed } from './seed';
import type { Employee } from './staff';
import type { Supplier } from './suppliers';
import type { Truck } from './trucks';

/** An employee's request for an advance or salary. Approving the request doesn't pay it. */
export interface PayRequest {
  readonly id: string;
  readonly employeeId: string;
  readonly kind: 'advance' | 'salary';
  readonly amount: number;
  readonly reason: string;
  /**
   * Can change after creation, unlike the rest of the request. Seeding uses only "requested" and
   * "approved".
   */
  status: 'requested' | 'approved' | 'rejected' | 'paid';
  /** The id of the user account that sent the request. */
  readonly requestedBy: string;
  /** The saved account that should receive the money. */
  readonly destinationId?: string | null;
}

export interface LeaveRequest {
  readonly id: string;
  readonly employeeId: string;
  readonly from: string;
  readonly days: number;
  status: 'requested' | 'approved' | 'rejected';
}

/** A cost besides salaries that a cost group pays in one month. */
export interface MonthCost {
  readonly id: string;
  name: string;
  amount: number;
  /**
   * Seeding puts the cost group's name here, not its id.
   */
  readonly destination: string;
  /** YYYY-MM. */
  readonly month: string;
}

export interface WorkbookLine {
  /** The row number in the workbook. */
  readonly row: number;
  /** The employee's name or number. */
  readonly name: string;
  readonly truck: string;
  readonly salary: number;
}

export interface SalaryImport {
  readonly id: string;
  readonly filename: string;
  readonly lines: readonly WorkbookLine[];
  readonly uploadedAt: string;
  approvedAt?: string;
}

export interface HrBook {
  /**
   * `deductAdvance` adds to an employee's `advance` here when no unapproved payroll line is left
   * to take the money, and `deductWaitingAdvance` sets it back to 0 once a new month has deducted
   * it.
   */
  readonly employees: HrEmployee[];
  readonly groups: SalaryCostGroup[];
  readonly costs: SalaryCosts;
  readonly bills: HrBills;
  readonly imports: SalaryImport[];
  /** Who uploaded each replacement workbook first, by the file's hash. Only a different user can save it. */
  readonly preparedWorkbooks: Map<string, string>;
  /**
   * The same objects that `seedPayroll` worked on, so they already hold the recoveries from fully
   * paid months.
   */
  readonly loans: HrLoan[];
  readonly papers: HrPaper[];
  /** Keyed by employee id. */
  readonly photos: Map<string, StoredFile>;
  /** Oldest month first. */
  readonly periods: PayrollPeriod[];
  readonly payRequests: PayRequest[];
  readonly leave: LeaveRequest[];
  readonly mileage: MileageStage[];
  readonly monthCosts: MonthCost[];
  readonly mileageSetup: MileageSetup;
  /** Ids of expenses whose cost was split between trucks. */
  readonly sharedExpenses: string[];
}

/**
 * What the HR records are derived from. The `employees` here have a different type from those in
 * the book, which `seedHrEmployees` makes.
 */
interface Staff {
  readonly accounts: readonly Account[];
  readonly employees: readonly Employee[];
  readonly trucks: readonly Truck[];
  readonly routes: readonly Route[];
  readonly suppliers: readonly Supplier[];
  readonly owners: readonly Person[];
}

export function seedHrBook(seed: Seed, staff: Staff): HrBook {
  const employees = seedHrEmployees(seed, staff);
  const loans = seedHrLoans(seed, employees);
  // Skips the first five employees with a user account and takes up to seven. The first four of
  // their requests are still open and the rest are approved; the third and sixth ask for salary,
  // the others for an advance.
  const asking = employees.filter(({ user_id }) => user_id).slice(5, 12);
  // `payRequests` and `leave` both draw from these dice, in that order, so moving one property
  // above the other changes which draws each gets.
  const dice = seed.dice('pay request');
  const groups = seedSalaryCostGroups(seed, employees, staff.trucks);
  return {
    employees,
    groups,
    monthCosts: groups.slice(0, 2).map(({ name }, index) => ({
      id: seed.id('month cost', index),
      name: 'Uniforms',
      amount: 450_000,
      destination: name,
      month: seed.daysAgo(0).slice(0, 7),
    })),
    costs: createSalaryCosts(),
    bills: seedHrBills(seed, staff.owners, staff.trucks),
    imports: [],
    preparedWorkbooks: new Map(),
    loans,
    papers: seedHrPapers(seed, employees),
    photos: new Map(),
    periods: seedPayroll(seed, employees, loans),
    mileage: seedMileage(seed, { ...staff, employees }),
    mileageSetup: seedMileageSetup(seed, staff.suppliers),
    sharedExpenses: [],
    payRequests: asking.map(({ id, user_id }, index) => ({
      id: seed.id('pay request', index),
      employeeId: id,
      kind: index % 3 === 2 ? 'salary' : 'advance',
      amount: dice.whole(5, 30) * 10_000,
      reason: dice.pick(['School fees', 'Hospital', 'Rent', 'A funeral at home']),
      status: index < 4 ? 'requested' : 'approved',
      requestedBy: user_id ?? '',
    })),
    leave: employees
      .filter((_, index) => index % 23 === 8)
      .map(({ id }, index) => ({
        id: seed.id('leave request', index),
        employeeId: id,
        from: seed.daysAgo(dice.whole(-20, 60)),
        days: dice.whole(2, 21),
        status: index % 3 === 0 ? 'requested' : 'approved',
      })),
  };
}
