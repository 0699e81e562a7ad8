/*
 * Brings in new employees from an Excel workbook and checks a sheet of salary allocations. The
 * preview and approve endpoints both read the uploaded file with sentRows and check it with
 * newcomers. Nothing is kept between them, so approve needs the file again and finds codes taken
 * since the preview. The allocation preview reports issues and saves nothing.
 */
import { randomUUID } from 'node:crypto';

import { read, utils } from '@e965/xlsx';

import { businessDay } from '@/core/time/businessTime';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type Call, endpoints, reply } from '../call';
import { isDay, readFields, wrongField } from '../fields';
import { madeFile } from '../madeFiles';
import { base64File } from './hrPapers';

/**
 * newcomers looks up cells by these exact headings, written out again there. Change both places
 * together.
 */
const COLUMNS = ['Full name', 'Employee code', 'Job title', 'Phone', 'Joining date'] as const;

export const hrOnboardingEndpoints = endpoints()
  .get('/hr/templates/employees.xlsx', async (call) => {
    // newcomers skips names that begin with EXAMPLE, so this row does no harm if it is left in the
    // workbook.
    const example = ['EXAMPLE Asha Mfano', '', 'Driver', '0712345678', businessDay()];
    return reply(call, await madeFile('employee-template', 'xlsx', [COLUMNS, example]));
  })
  .post('/hr/employees/onboarding/preview', async (call) =>
    reply(call, { rows: newcomers(call, await sentRows(call)) }),
  )
  .post('/hr/employees/onboarding/approve', async (call) => {
    const { employees } = call.var.side.records.hr;
    const rows = newcomers(call, await sentRows(call));
    // One row with an issue stops the whole workbook, and its first issue becomes the message. A
    // workbook that holds just the example row counts as empty.
    const wrong = rows.find(({ issues }) => issues.length > 0);
    if (wrong || rows.length === 0) throw wrongField('file_base64', wrong?.issues[0] ?? 'This workbook has no rows.');
    const [like] = employees;
    if (!like) throw wrongField('file_base64', 'There is no payroll yet.');
    // The first employee supplies the fields that aren't set here, so the spread must come first
    // and the resets after it. A personal field added to the employee record later must be reset
    // here too, or newcomers would inherit that person's value. With 12 employees, a second row
    // without a code gets HB-0014, because its index is 1.
    const created = rows.map((row, index) => ({
      ...like,
      id: randomUUID(),
      full_name: row.full_name,
      employee_code: row.employee_code || `HB-${String(employees.length + index + 1).padStart(4, '0')}`,
      job_title: row.job_title || null,
      phone: row.phone || null,
      joined_on: row.joined_on || null,
      employment_status: 'active',
      ...{ email: null, user_id: null, employee_id: null, truckId: null, salaries: [], schedule: null },
      ...{ payout_method: null, bank_name: null, bank_account_holder: null, bank_account: null },
      ...{ mobile_provider: null, mobile_recipient_name: null, mobile_phone: null },
      ...{ fifteenth: null, allowance: 0, paysNssf: false, advance: 0, isHeld: false },
    }));
    employees.push(...created);
    const told = created.map(({ id, full_name, employee_code }) => ({ id, full_name, employee_code }));
    return reply(call, { employees: told, created: told });
  })
  .post('/hr/salary-allocations/sheet-preview', async (call) => {
    const { employees } = call.var.side.records.hr;
    const rows = (await sentRows(call)).map((row, index) => {
      const [employeeCode = '', payrollMonth = ''] = [row['Employee code'], row['Payroll month']];
      const method = row.Method ?? '';
      // Each check gives a message or false, and the filter keeps the messages. The month is cut
      // to seven characters, so 2026-12 and 2026-12-15 are both checked as 2026-12-01.
      const issues = [
        !employees.some(({ employee_code }) => employee_code === employeeCode) && 'This employee code does not exist.',
        !payrollMonthPeriod(`${payrollMonth.slice(0, 7)}-01`) && 'Enter the payroll month, such as 2026-12.',
        !isDay(row['Effective date'] ?? '') && 'Enter the effective date.',
        !method && 'Enter the method.',
      ].filter((issue) => issue !== false);
      return { rowNumber: index + 2, employeeCode, payrollMonth, method, truck: row.Truck ?? '', issues };
    });
    return reply(call, { rows });
  });

type Row = Readonly<Partial<Record<string, string>>>;

async function sentRows(call: Call): Promise<readonly Row[]> {
  const { file_base64: content } = await readFields(call, { file_base64: base64File });
  // Excel workbooks are ZIP files, which begin with "PK".
  if (content.toString('latin1', 0, 2) !== 'PK') throw wrongField('file_base64', "This file isn't an Excel workbook.");
  const { SheetNames, Sheets } = read(content);
  const sheet = Sheets[SheetNames[0] ?? ''];
  // Only the first sheet is read. With raw set to false, cells arrive as formatted text, not as
  // numbers or dates. The default value gives empty cells a key, so a column can be detected even
  // where its cells are blank.
  return sheet ? utils.sheet_to_json<Record<string, string>>(sheet, { raw: false, defval: '' }) : [];
}

function newcomers(call: Call, rows: readonly Row[]) {
  const { employees } = call.var.side.records.hr;
  const codes = employees.map(({ employee_code }) => employee_code);
  return rows.flatMap((row, index) => {
    const [name = '', code = '', joined = ''] = [row['Full name'], row['Employee code'], row['Joining date']];
    // The row is dropped, but the index still counts it. With the example in row 2, the first real
    // employee is reported as row 3, as in the workbook.
    if (name.startsWith('EXAMPLE')) return [];
    // A row isn't compared with itself, and blank codes don't clash. When two rows share a code,
    // both get the issue.
    const isTwin = rows.some((other, at) => at !== index && code && other['Employee code'] === code);
    const issues = [
      !name.trim() && 'Full name is required.',
      code && (codes.includes(code) || isTwin) && `The code ${code} is taken.`,
      joined && !isDay(joined) && 'The joining date must be a day such as 2026-03-21.',
      'Role' in row && 'Remove the Role column. Roles are set in the user accounts.',
    ].filter((issue): issue is string => Boolean(issue));
    return {
      row_number: index + 2,
      full_name: name.trim(),
      employee_code: code,
      job_title: row['Job title'] ?? '',
      phone: row.Phone ?? '',
      joined_on: joined,
      code_note: code ? '' : 'A code is assigned when the employee is created.',
      issues,
    };
  });
}
