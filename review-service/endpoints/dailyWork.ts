/*
 * Summarises the day's open work from the stock orders that still have an unpaid amount, together
 * with the next salary run. The cards are slices of that one list, so an order can count in
 * several of them.
 */
import { endpoints, reply } from '../call';
import { sumOf } from '../listPages';

export const dailyWorkEndpoints = endpoints().get('/requests-approvals/daily-work', (call) => {
  const { stockOrders, employees } = call.var.side.records;
  const unpaid = stockOrders.filter(({ unpaid_amount }) => unpaid_amount > 0);
  const card = (orders: typeof unpaid, dollars = 0) => ({
    count: orders.length,
    amountByCurrency: { TZS: sumOf(orders, ({ unpaid_amount }) => unpaid_amount), USD: dollars },
  });
  // Rounding up gives the odd order to `ready`: of 5 unpaid orders, 3 are ready and 2 need
  // attention.
  const half = Math.ceil(unpaid.length / 2);
  const month = new Date().toLocaleString('en-GB', { month: 'long', timeZone: 'Africa/Dar_es_Salaam' });
  // The due date is nine days from now, cut to the form YYYY-MM-DD.
  const dueOn = new Date(Date.now() + 9 * 24 * 60 * 60 * 1000).toISOString().slice(0, 10);
  return reply(call, {
    cards: {
      awaitingApproval: card(unpaid.slice(0, 4), 400),
      makePayment: card(unpaid),
      ready: card(unpaid.slice(0, half)),
      attention: card(unpaid.slice(half)),
      processing: card([]),
    },
    nextSalary: {
      ready: true,
      label: `${month} month end`,
      dueOn,
      employeeCount: employees.length,
      outstanding: employees.length * 450_000,
      installments: [{ key: 'first', label: `${month} 15th`, dueOn, employeeCount: employees.length, outstanding: 0 }],
      action: 'Open Pay salaries to review the installment.',
    },
    permissions: { canApprove: true, canPay: true, canFinance: true },
  });
});
