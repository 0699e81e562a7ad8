import { createHash, randomUUID } from 'node:crypto';

import { read, utils } from '@e965/xlsx';

import { fieldText } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { count, day, flag, idIn, listOf, orElse, readFields, record, recordAt, text, type Values } from '../fields';
import type { SalaryImport, WorkbookLine } from '../records/hrBook';
import { type HrEmployee, salaryOn } from '../records/hrStaff';

const FILE = { filename: text, file_base64: text };
const APPROVERS = ['CEO', 'Super Admin', 'Admin', 'Accountant'];

/** Imports of salaries from a workbook. Each row has an employee's name or number, a truck and a salary. */
export const hrImportEndpoints = endpoints()
  .post('/hr/salary-imports/preview', async (call) => {
    const sent = await readFields(call, { ...FILE, effective_on: day });
    const opened: SalaryImport = {
      id: randomUUID(),
      filename: sent.filename,
      lines: readWorkbook(sent.file_base64),
      uploadedAt: new Date().toISOString(),
    };
    call.var.side.records.hr.imports.push(opened);
    const found = check(call, opened, { effective_on: sent.effective_on, excluded_rows: [], resolutions: [] });
    return reply(call, { id: opened.id, filename: opened.filename, uploaded_at: opened.uploadedAt, ...found });
  })
  .post('/hr/salary-imports/:id/review', async (call) =>
    reply(call, check(call, importAt(call), await readFields(call, decisionFields(call)))),
  )
  .post('/hr/salary-imports/:id/approve', async (call) => {
    const opened = importAt(call);
    const sent = await readFields(call, { confirm: flag, ...decisionFields(call) });
    const facts = { uploaded_at: opened.uploadedAt, approved_at: opened.approvedAt };
    if (opened.approvedAt) return reply(call, { applied: 0, idempotent: true, ...facts });
    const { rows, summary } = check(call, opened, sent);
    if (!sent.confirm || summary.unresolved > 0) return refuse(call, 422, 'Some rows still need a decision.');
    const { employees } = call.var.side.records.hr;
    const changes = rows.filter((row) => !sent.excluded_rows.includes(row.rowNumber) && row.difference !== 0);
    for (const { employeeId, excelSalary } of changes) {
      const employee = employees.find(({ id }) => id === employeeId);
      if (employee) setSalary(employee, excelSalary, sent.effective_on);
    }
    opened.approvedAt = new Date().toISOString();
    return reply(call, { ...facts, applied: changes.length, idempotent: false, approved_at: opened.approvedAt });
  })
  .post('/hr/salary-imports/authoritative-preview', async (call) => {
    const { file_base64: file } = await readFields(call, FILE);
    return reply(call, { ...replacementOf(call, readWorkbook(file)), saved: false });
  })
  .post('/hr/salary-imports/authoritative-apply', async (call) => {
    const { account, side } = call.var;
    const { hr } = side.records;
    const { file_base64: file, confirm } = await readFields(call, { ...FILE, confirm: flag });
    if (!account.role_names.some((role) => APPROVERS.includes(role))) {
      return refuse(call, 403, 'Only an Admin, CEO or Accountant can save this workbook.');
    }
    if (!confirm) return refuse(call, 422, 'Confirm that you want to save this workbook.');
    const lines = readWorkbook(file);
    const digest = createHash('sha256').update(file).digest('hex');
    const preparedBy = hr.preparedWorkbooks.get(digest);
    if (!preparedBy || preparedBy === account.id) {
      hr.preparedWorkbooks.set(digest, account.id);
      return reply(call, { prepared: true });
    }
    const today = new Date().toISOString().slice(0, 8);
    for (const line of lines) {
      const [employee, another] = employeesLike(hr.employees, line);
      if (employee && !another) setSalary(employee, line.salary, `${today}01`);
    }
    return reply(call, { ...replacementOf(call, lines), saved: true });
  });

const decisionFields = ({ var: { side } }: Call) => ({
  effective_on: day,
  excluded_rows: orElse(listOf(count), []),
  resolutions: orElse(listOf(record({ row_number: count, employee_id: idIn(side.records.hr.employees) })), []),
});

function importAt(call: Call): SalaryImport {
  return recordAt(call, call.var.side.records.hr.imports, 'import');
}

/** The rows below the headings. */
function readWorkbook(base64: string): readonly WorkbookLine[] {
  const { Sheets, SheetNames } = read(Buffer.from(base64, 'base64'));
  const sheet = Sheets[SheetNames[0] ?? ''];
  const cells: unknown[][] = sheet ? utils.sheet_to_json(sheet, { header: 1 }) : [];
  const lines = cells.slice(1).flatMap(([name, truck, salary], at) => {
    const amount = amountOrNull(salary);
    return fieldText(name) && amount
      ? [{ row: at + 2, name: fieldText(name), truck: fieldText(truck), salary: amount }]
      : [];
  });
  if (lines.length === 0) throw new Refusal(422, 'This workbook has no rows with a name, a truck and a salary.');
  return lines;
}

function employeesLike(employees: readonly HrEmployee[], { name }: WorkbookLine): readonly HrEmployee[] {
  const wanted = name.toLowerCase();
  return employees.filter((each) => [each.employee_code, each.full_name].some((text) => text.toLowerCase() === wanted));
}

function setSalary(employee: HrEmployee, amount: number, effectiveOn: string): void {
  const event = { amount, effectiveOn, recordedOn: new Date().toISOString().slice(0, 10) };
  employee.salaries = [...employee.salaries.filter((each) => each.effectiveOn !== effectiveOn), event].sort((a, b) =>
    a.effectiveOn.localeCompare(b.effectiveOn),
  );
  employee.lastSalary = event;
}

type Decisions = Values<ReturnType<typeof decisionFields>>;

function check(call: Call, { lines }: SalaryImport, { effective_on, excluded_rows, resolutions }: Decisions) {
  const { hr, trucks } = call.var.side.records;
  const rows = lines.map((line) => {
    const alike = employeesLike(hr.employees, line);
    const chosen = resolutions.find(({ row_number }) => row_number === line.row)?.employee_id;
    const employee = chosen ? hr.employees.find(({ id }) => id === chosen) : alike.length === 1 ? alike[0] : undefined;
    const current = employee ? (salaryOn(employee, effective_on)?.amount ?? 0) : 0;
    const difference = employee ? line.salary - current : 0;
    const unmatched = alike.length > 1 ? 'DUPLICATE MATCH' : 'EMPLOYEE NOT FOUND';
    const nssf = employee?.paysNssf ? Math.round(line.salary / 10) : 0;
    return {
      rowNumber: line.row,
      status: employee ? (difference === 0 ? 'MATCHED' : 'SALARY DIFFERENT') : unmatched,
      excelName: line.name,
      employeeId: employee?.id,
      employeeName: employee?.full_name,
      employeeCode: employee?.employee_code,
      truck: line.truck,
      systemTrucks: trucks.filter(({ id }) => id === employee?.truckId).map((truck) => truck.registration_number),
      position: '',
      systemPosition: employee?.job_title,
      currentSalary: employee && current,
      excelSalary: line.salary,
      difference,
      effectiveOn: effective_on,
      paymentSchedule: employee?.schedule,
      nssf,
      advance: 0,
      loanDeduct: 0,
      excelFinal: line.salary - nssf,
      expectedNet: line.salary - nssf,
      formula: employee ? 'salary less NSSF' : 'undetermined',
      issues: employee
        ? []
        : [alike.length > 1 ? 'Several employees have this name.' : 'Nobody has this name or number.'],
      candidates: employee
        ? []
        : alike.map(({ id, full_name, employee_code }) => ({ id, label: `${employee_code} ${full_name}` })),
    };
  });
  const usable = rows.filter(({ rowNumber }) => !excluded_rows.includes(rowNumber));
  const matched = usable.filter(({ employeeId }) => employeeId);
  const sum = (field: 'excelSalary' | 'nssf' | 'expectedNet') => matched.reduce((all, row) => all + row[field], 0);
  return {
    rows,
    summary: {
      totalRows: rows.length,
      matched: matched.length,
      needsReview: usable.filter(({ status }) => status === 'DUPLICATE MATCH').length,
      unmatched: usable.filter(({ status }) => status === 'EMPLOYEE NOT FOUND').length,
      salaryChanges: matched.filter(({ difference }) => difference !== 0).length,
      totalGross: sum('excelSalary'),
      totalNssf: sum('nssf'),
      totalAdvances: 0,
      totalLoanDeductions: 0,
      expectedNet: sum('expectedNet'),
      unresolved: usable.length - matched.length,
    },
  };
}

function replacementOf({ var: { side } }: Call, lines: readonly WorkbookLine[]) {
  const { hr, trucks } = side.records;
  const plates = new Set(trucks.map(({ registration_number }) => registration_number));
  const gross = lines.reduce((sum, { salary }) => sum + salary, 0);
  const known = lines.filter((line) => employeesLike(hr.employees, line).length === 1).length;
  const money = { nssf: 0, plannedFifteenth: Math.round(gross / 2), scheduledMonthEnd: gross - Math.round(gross / 2) };
  const loans = { advance15: 0, loanDeduction: 0, loanOpening: 0, loanNew: 0, loanClosing: 0 };
  return {
    namedRows: lines.length,
    gross,
    ...money,
    ...loans,
    final30: money.scheduledMonthEnd,
    unresolvedSchedule: [],
    unmatchedPlates: lines.map(({ truck }) => truck).filter((plate) => plate && !plates.has(plate)),
    checks: [{ name: 'Employees known', pass: known === lines.length, expected: lines.length, actual: known }],
    people: lines.map(({ name }) => name),
    recordsPayments: false,
    rows: lines.map(({ row, name, truck, salary }) => ({
      excelRow: row,
      excelNo: row - 1,
      name,
      recordKind: 'Employee',
      salary,
      nssfBlank: true,
      loanOpening: 0,
      loanClosing: 0,
      allocation: { kind: truck ? 'Truck' : 'Company', plate: truck },
      schedule: 'split',
    })),
  };
}
