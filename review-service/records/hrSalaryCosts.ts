import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import type { HrBook } from './hrBook';
import { type HrEmployee, type SalaryCostGroup, salaryOn } from './hrStaff';

export const SPLIT_METHODS = ['equal', 'percent', 'weight', 'fixed'] as const;
export const MONTH_METHODS = ['one_truck', 'equal', 'percent', 'fixed', 'company'] as const;

export interface CostPart {
  readonly truckId: string;
  readonly percent?: number | null;
  readonly weight?: number | null;
  readonly amount?: number | null;
}

/** How HR has split one employee's cost for one month. It overrides the employee's usual trucks and cost groups. */
export interface MonthAllocation {
  readonly id: string;
  readonly employeeId: string;
  readonly month: string;
  readonly effectiveOn: string;
  version: number;
  method: (typeof MONTH_METHODS)[number];
  parts: readonly CostPart[];
  /** The cost when it was split. Payroll may change the employee's cost later. */
  sourceAmount: number;
  isProvisional: boolean;
}

export interface DirectAssignment {
  readonly id: string;
  readonly employeeId: string;
  readonly truckId: string;
  readonly role: string;
  readonly from: string;
  readonly to: string | null;
}

export interface OwnerAllocation {
  readonly id: string;
  readonly employeeId: string;
  readonly ownerId: string;
  readonly truckId: string | null;
  readonly label: string;
  readonly amount: number;
  readonly effectiveOn: string;
}

export interface CostBatch {
  readonly id: string;
  readonly month: string;
  status: 'Prepared' | 'Awaiting approval' | 'Posted';
  readonly preparedBy: string;
  submittedBy: string;
  approvedBy: string;
  /** Identifies the costs at the time of preparation. If they change, the approval is no longer valid. */
  readonly revision: string;
  inserted: number | null;
}

export interface SalaryCosts {
  readonly allocations: MonthAllocation[];
  readonly directs: DirectAssignment[];
  readonly ownerAllocations: OwnerAllocation[];
  readonly batches: CostBatch[];
}

export function createSalaryCosts(): SalaryCosts {
  return { allocations: [], directs: [], ownerAllocations: [], batches: [] };
}

/** An employee's monthly cost, from the payroll calculation if there is one, otherwise from the salary. */
export function employerCostOf(hr: HrBook, employee: HrEmployee, month: string) {
  const line = hr.periods
    .find((period) => period.month === month)
    ?.lines.find(({ employeeId }) => employeeId === employee.id);
  const monthEnd = payrollMonthPeriod(`${month}-01`)?.monthEnd ?? '';
  const salary = line?.gross ?? salaryOn(employee, monthEnd)?.amount ?? 0;
  const allowances = line?.allowances ?? 0;
  const employerStatutory = employee.paysNssf ? Math.round(salary / 10) : 0;
  return {
    grossSalary: salary + allowances,
    allowances,
    employerStatutory,
    sourceAmount: salary + allowances + employerStatutory,
    netPay: line?.net ?? null,
    fromPayrollLine: line !== undefined,
  };
}

/** For equal and weighted shares, the last truck gets the rounding difference. */
export function splitCost(total: number, method: string, parts: readonly CostPart[]): readonly number[] {
  if (method === 'fixed') return parts.map(({ amount }) => amount ?? 0);
  if (method === 'percent') return parts.map(({ percent }) => Math.round((total * (percent ?? 0)) / 100));
  const weightOf = ({ weight }: CostPart) => (method === 'weight' ? (weight ?? 0) : 1);
  const all = parts.reduce((sum, part) => sum + weightOf(part), 0);
  const shares = parts.map((part) => Math.floor((total * weightOf(part)) / all));
  const left = total - shares.reduce((sum, share) => sum + share, 0);
  return shares.map((share, index) => (index === shares.length - 1 ? share + left : share));
}

export interface CostLine {
  readonly employee: HrEmployee;
  readonly truckId: string;
  readonly amount: number;
  readonly method: string;
  /** Empty if the truck isn't paying as part of a group. */
  readonly groupName: string;
}

/** How much of each employee's cost each truck pays in a month. */
export function costLines(hr: HrBook, month: string): readonly CostLine[] {
  return hr.employees
    .filter(({ employment_status: status }) => status === 'active')
    .flatMap((employee) => linesOf(hr, employee, month));
}

function linesOf(hr: HrBook, employee: HrEmployee, month: string): readonly CostLine[] {
  const { sourceAmount } = employerCostOf(hr, employee, month);
  const lines = (total: number, method: string, parts: readonly CostPart[], groupName = '') =>
    splitCost(total, method, parts).map((amount, index) => ({
      employee,
      truckId: parts[index]?.truckId ?? '',
      amount,
      method,
      groupName,
    }));
  const saved = hr.costs.allocations.find((each) => each.employeeId === employee.id && each.month === month);
  if (saved) return lines(saved.sourceAmount, saved.method, saved.parts);
  if (employee.truckId) return lines(sourceAmount, 'one_truck', [{ truckId: employee.truckId }]);
  return hr.groups.flatMap((group) =>
    openMembers(group, month)
      .filter(({ employeeId }) => employeeId === employee.id)
      .flatMap(({ percent, fixed }) =>
        lines(
          Math.round((sourceAmount * (percent ?? 100)) / 100),
          group.method,
          group.method === 'fixed' ? (fixed ?? []) : group.trucks,
          group.name,
        ),
      ),
  );
}

/** The members of a group in a month. Without a month, those who haven't left. */
export function openMembers({ members, isArchived }: SalaryCostGroup, month?: string) {
  if (!month) return members.filter(({ to }) => to === null);
  const { periodStart = '', monthEnd = '' } = payrollMonthPeriod(`${month}-01`) ?? {};
  const inMonth = isArchived ? [] : members.filter(({ from, to }) => from <= monthEnd && (!to || to >= periodStart));
  // If somebody left and joined again in the same month, only the later membership counts.
  return inMonth.filter(
    ({ employeeId }, at) => !inMonth.slice(at + 1).some((later) => later.employeeId === employeeId),
  );
}
