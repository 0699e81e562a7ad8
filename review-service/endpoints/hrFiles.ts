import { type Call, endpoints, reply } from '../call';
import { madeFile } from '../madeFiles';
import { paidOf } from '../records/hrPayroll';
import { askedPeriod } from './hrPayroll';

export const hrFileEndpoints = endpoints()
  .get('/hr/templates/salary', (call) => template(call, 'salary', ['Employee code', 'Salary', 'Effective on']))
  .get('/hr/templates/salary.xlsx', (call) => template(call, 'salary', ['Employee', 'Truck', 'Salary']))
  .get('/hr/templates/truck-allocation.xlsx', (call) =>
    template(call, 'truck-allocation', ['Employee', 'Truck', 'Share']),
  )
  .get('/hr/templates/employees', (call) => template(call, 'employee', ['Full name', 'Phone', 'Job title']))
  .get('/hr/payroll/export', async (call) => {
    const { period_start = '', scope = 'month', format = 'xlsx' } = call.req.query();
    const { employees } = call.var.side.records.hr;
    const lines = askedPeriod(call, period_start)?.lines ?? [];
    const rows = lines.flatMap(({ employeeId, installments }) => {
      const name = employees.find(({ id }) => id === employeeId)?.full_name;
      return installments.map((each) => [name, each.label, each.amount, paidOf(each)]);
    });
    const table = [['Employee', 'Installment', 'Amount (TZS)', 'Paid (TZS)'], ...rows];
    return reply(call, await madeFile(`payroll-${period_start.slice(0, 7)}-${scope}`, format, table));
  });

async function template(call: Call, of: string, columns: readonly string[]) {
  return reply(call, await madeFile(`${of}-template`, 'xlsx', [columns]));
}
