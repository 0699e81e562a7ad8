/*
 * Lists employees and the trucks, suppliers and expenses that staff costs can be assigned to, and
 * marks an expense as shared. The lists are cut down to the fields they need, and employees pass
 * through hrEmployeeRecord, which other endpoints use as well. An expense can be shared only once,
 * which hr.sharedExpenses keeps track of.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, reply } from '../call';
import {
  amount,
  day,
  idIn,
  listOf,
  oneOf,
  optional,
  quantity,
  readFields,
  record,
  recordIn,
  wrongField,
} from '../fields';
import { countedExpenses } from '../records/expenses';
import type { HrEmployee } from '../records/hrStaff';

export const hrStaffEndpoints = endpoints()
  .get('/hr/employees', (call) =>
    reply(
      call,
      call.var.side.records.hr.employees.map((employee) => hrEmployeeRecord(call, employee)),
    ),
  )
  .get('/hr/allocation/trucks', (call) =>
    reply(
      call,
      call.var.side.records.trucks.map((truck) => ({
        id: truck.id,
        registration_number: truck.registration_number,
        registration_name: truck.registration_name,
        truck_model: truck.truck_model,
        owner_name: truck.owner_display_name,
      })),
    ),
  )
  .get('/hr/allocation/suppliers', (call) =>
    reply(
      call,
      call.var.side.records.suppliers.map(({ id, supplier_name }) => ({ id, supplier_name })),
    ),
  )
  .get('/hr/shared-costs/expenses', (call) => {
    const asked = (call.req.query('q') ?? '').toLowerCase();
    const rows = countedExpenses(call.var.side.records).map((expense) => ({
      id: expense.id,
      reference: expense.expense_name,
      supplier: expense.supplier_name,
      date: expense.expense_date,
      amount: expense.total_amount,
      type: expense.expense_type_name,
    }));
    // All values of the row are joined into one text, so a date, an amount or an id matches as
    // well as a name.
    const fits = (row: object) => Object.values(row).join(' ').toLowerCase().includes(asked);
    // Fewer than two characters give an empty list, since they would match nearly everything.
    return reply(call, asked.length < 2 ? [] : rows.filter(fits).slice(0, 30));
  })
  .post('/hr/shared-costs', async (call) => {
    const { expenses, trucks, hr } = call.var.side.records;
    const sent = await readFields(call, {
      total: amount,
      method: oneOf('equal', 'percent', 'fixed'),
      effective_from: day,
      existing_expense_id: recordIn(expenses),
      parts: listOf(record({ truckId: idIn(trucks), percent: optional(quantity), amount: optional(quantity) })),
    });
    const expenseId = sent.existing_expense_id.id;
    // Checked before the push, so each expense id enters the list at most once.
    if (hr.sharedExpenses.includes(expenseId)) {
      throw wrongField('existing_expense_id', 'This expense is allocated already.');
    }
    hr.sharedExpenses.push(expenseId);
    return reply(call, { id: randomUUID() });
  });

/** The employee without salary details, which have their own endpoints. */
export function hrEmployeeRecord({ var: { side } }: Call, employee: HrEmployee) {
  // The named fields are taken out so that the rest can be sent as it is. A new private field on
  // HrEmployee must be added to this list, or it goes out with the reply.
  const { salaries, lastSalary, schedule, fifteenth, allowance, paysNssf, advance, isHeld, truckId, ...record } =
    employee;
  // An employee without a matching account gets a null label and contact and no roles.
  const account = side.records.accounts.find(({ id }) => id === employee.user_id);
  return {
    ...record,
    user_label: account ? `${account.first_name} ${account.last_name}` : null,
    user_roles: account?.role_names ?? [],
    user_contact: account?.phone_number ?? null,
  };
}
