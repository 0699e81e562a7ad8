import { type PayrollPlanRow, readPayrollPlanRow } from '@/records/payroll/planRow';

import { exportChoice } from './exportChoice';
import { installmentTotals } from './installmentTotals';
import { selectEligibleEmployees } from './payrollSelection';
import { type PayrollFilters, visibleRows } from './visibleRows';

function row(code: string, fields: object = {}, installment: object = {}): PayrollPlanRow {
  return readPayrollPlanRow({
    employeeId: code,
    employeeCode: code,
    employeeName: `Name ${code}`,
    stage: 'approved',
    calculated: true,
    configuredSalary: 1,
    installments: [{ label: 'Second installment', amount: 100, paid: 0, remaining: 100, ...installment }],
    ...fields,
  });
}

const ALL: PayrollFilters = {
  search: '',
  sort: 'name',
  onlyMissingSalary: false,
  withQa: false,
  payFilter: 'all',
  installment: 'Month end',
};

it.each([
  [{ search: 't123abc' }, ['A']],
  [{ search: 'mechanic' }, ['B']],
  [{ search: 'Office' }, ['C']],
  [{ search: 'unallocated' }, ['B']],
  [{ payFilter: 'paid' }, ['C']],
  [{ onlyMissingSalary: true }, ['B']],
  [{ withQa: true, sort: 'allocation' }, ['C', 'D', 'B', 'A']],
] as const)('narrows the list to %j', (filters, codes) => {
  const rows = [
    row('D', { flags: ['Disposable QA'] }),
    row('A', { assignedTruck: 'T 123 ABC' }),
    row('C', { allocationGroup: 'Head office' }, { paid: 100, remaining: 0 }),
    row('B', { jobTitle: 'Mechanic', configuredSalary: null }),
  ];
  expect(visibleRows(rows, { ...ALL, ...filters }).map(({ employeeCode }) => employeeCode)).toEqual(codes);
});

it('selects who can be paid, and names some of the others', () => {
  const drafts = Array.from({ length: 10 }, (_, index) => row(`D${index}`, { stage: 'reviewed' }));
  const { selected, said } = selectEligibleEmployees([row('A'), ...drafts], 'Month end');
  expect(selected).toEqual(['A']);
  expect(said).toMatch(/^Selected 1 employees, TZS 100 outstanding Month end\. Excluded 10: D0 .* …and 2 more\.$/);
});

it('exports no more than the list shows, and names whom it leaves out', () => {
  const asked = { exportScope: 'visible', exportView: 'second', employeeId: 'X', month: 'March 2027' } as const;
  const monthly = Array.from({ length: 10 }, (_, index) => row(`M${index}`, { installments: [{ label: 'Monthly' }] }));
  const list = [row('A'), row('Q', { flags: ['Disposable QA'] }), ...monthly];
  const exported = exportChoice(list, { ...asked, selected: new Set() });
  expect(exported.rows?.map(({ employeeCode }) => employeeCode)).toEqual(['A']);
  expect(exported.rows && exported.note).toMatch(/March 2027 .* all 12 employees .* M0, .*M7, and 2 more\.$/);
  // If the chosen employee is hidden by a filter, the export is refused. It doesn't fall back to all employees.
  expect(exportChoice(list, { ...asked, exportScope: 'one', selected: new Set() }).refusal).toMatch(/^Choose one/);
  expect(exportChoice(list, { ...asked, exportScope: 'selected', selected: new Set(['X']) }).refusal).toMatch(
    /^Select/,
  );
});

it("adds up an installment, and lets the server's outstanding count", () => {
  const rows = [
    row('A'),
    row('B', {}, { paid: 40, remaining: 60 }),
    row('C', {}, { paid: 100, remaining: 0 }),
    row('D', { stage: 'calculated' }),
    row('E', {}, { amount: null }),
  ];
  const bucket = { total: 150, employees: 2, exclusions: 0, planned: null, calculated: null };
  expect(installmentTotals(rows, 'Month end', null)).toMatchObject({ due: 300, paid: 140, outstanding: 160 });
  expect(installmentTotals(rows, 'Month end', bucket)).toMatchObject({
    due: 300,
    outstanding: 150,
    partialRemaining: 60,
    calculated: 1,
    calculatedAmount: 100,
    blocked: ['E Name E: Installment amounts are missing.'],
  });
});
