import { type Call, endpoints, reply } from '../call';
import { paidOf } from '../records/hrPayroll';
import { askedPeriod } from './hrPayroll';

/** What HR takes along. The files hold plain lines, whatever their name says. */
export const hrFileEndpoints = endpoints()
  .get('/hr/templates/salary', (call) => file(call, 'salary-template.xlsx', ['Employee code\tSalary\tEffective on']))
  .get('/hr/templates/salary.xlsx', (call) => file(call, 'salary-template.xlsx', ['Employee\tTruck\tSalary']))
  .get('/hr/templates/truck-allocation.xlsx', (call) =>
    file(call, 'truck-allocation-template.xlsx', ['Employee\tTruck\tShare']),
  )
  .get('/hr/templates/employees', (call) => file(call, 'employee-template.xlsx', ['Full name\tPhone\tJob title']))
  .get('/hr/payroll/export', (call) => {
    const { period_start = '', scope = 'month', format = 'xlsx' } = call.req.query();
    const lines = askedPeriod(call, period_start)?.lines ?? [];
    const rows = lines.flatMap(({ employeeId, installments }) =>
      installments.map((each) => [employeeId, each.label, each.amount, paidOf(each)].join('\t')),
    );
    return file(call, `payroll-${period_start.slice(0, 7)}-${scope}.${format}`, rows);
  });

function file(call: Call, filename: string, lines: readonly string[]) {
  return reply(call, { file_base64: Buffer.from(lines.join('\n')).toString('base64'), filename });
}
