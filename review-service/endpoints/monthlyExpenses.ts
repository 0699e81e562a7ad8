import { endpoints, reply } from '../call';
import { datedWithin } from '../listPages';

/** What trucks cost by the month. */
export const monthlyExpenseEndpoints = endpoints()
  .get('/monthly-expenses', (call) => reply(call, call.var.side.records.monthlyExpenses))
  .get('/monthly-expenses/trucks/:id', (call) => {
    const { monthlyExpenses } = call.var.side.records;
    return reply(
      call,
      monthlyExpenses.filter(({ truck_id }) => truck_id === call.req.param('id')),
    );
  })
  .get('/reports/truck-indirect-expenses', (call) => {
    const { from, to } = call.req.query();
    return reply(
      call,
      datedWithin(call.var.side.records.monthlyExpenses, ({ expense_date }) => expense_date, from, to),
    );
  })
  .get('/monthly-expense-payments', (call) => {
    const paid = call.var.side.records.monthlyExpenses.filter(({ status }) => status === 'paid');
    return reply(
      call,
      paid.map(({ id, expense_date, amount, expense_name, truck_registration_number, supplier_name }) => ({
        id,
        expense_name,
        truck_registration_number,
        supplier_name,
        amount_paid: amount,
        date: expense_date,
        status: 'paid',
      })),
    );
  });
