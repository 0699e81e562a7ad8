import { recordsIn } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { type Call, endpoints, readBody, refuse, reply, textField } from '../call';
import { sumOf } from '../listPages';
import type { StockOrder } from '../records/stock';

/** What the provider takes for one payout, in TZS. */
const FEE = 1_500;

interface Payment {
  readonly order: StockOrder;
  readonly amount: number;
}

/** The company's account at Selcom, and the settlement of what it owes. */
export const settlementEndpoints = endpoints()
  .get('/payments/selcom/funding-dashboard', (call) => {
    const { selcom, bankAccounts, stockOrders } = call.var.side.records;
    const principal = Number(call.req.query('selected_principal'));
    const knowsFees = call.req.query('fees_known') === 'true';
    const total = principal + Number(call.req.query('selected_fees'));
    const missing = Math.max(0, total - selcom.available);
    const unpaid = stockOrders.filter(({ unpaid_amount }) => unpaid_amount > 0);
    return reply(call, {
      selcomDisbursement: {
        available: known(selcom.available, selcom.checkedAt),
        books: known(selcom.books),
        difference: known(selcom.available - selcom.books),
      },
      harboOperatingBank: { books: known(bankAccounts[0]?.current_balance ?? 0) },
      queues: {
        approvedUnpaidSelcom: queue(unpaid.slice(0, 3)),
        waitingApprovalSelcomForecast: queue(unpaid.slice(3, 5)),
        reservedInFlight: queue([]),
      },
      selectedFunding: {
        principal,
        fees: knowsFees ? known(Number(call.req.query('selected_fees'))) : { known: false, label: 'Not quoted yet' },
        totalDebit: knowsFees ? known(total) : { known: false },
        message: missing > 0 ? `Deposit ${formatMoneyWhole(missing)} before these payments can leave.` : '',
      },
      depositRequiredForSelectedPayments: knowsFees ? known(missing) : { known: false },
    });
  })
  .get('/payments/selcom/balance', (call) => {
    const { selcom } = call.var.side.records;
    selcom.checkedAt = new Date().toISOString();
    return reply(call, known(selcom.available, selcom.checkedAt));
  })
  .post('/payments/selcom/settlement/preview', async (call) => {
    const body = await readBody(call);
    const payments = readPayments(call, body);
    if (typeof payments === 'string') return refuse(call, 422, payments);
    const total = sumOf(payments, ({ amount }) => amount) + FEE;
    const isCovered =
      textField(body, 'funding') !== 'selcom_disbursement' || call.var.side.records.selcom.available >= total;
    const quote = `Fees ${formatMoneyWhole(FEE)}, total debit ${formatMoneyWhole(total)}.`;
    return reply(call, {
      can_execute: isCovered,
      quote_complete: true,
      note: isCovered ? `${quote} Nothing was sent.` : `${quote} The account at Selcom holds less.`,
    });
  })
  .post('/payments/selcom/settlement/execute', async (call) => {
    const body = await readBody(call);
    const payments = readPayments(call, body);
    if (typeof payments === 'string') return refuse(call, 422, payments);
    for (const { order, amount } of payments) {
      order.paid_amount += amount;
      order.unpaid_amount -= amount;
      order.payment_status = order.unpaid_amount > 0 ? 'partial' : 'paid';
      takeFrom(call, body, order, amount);
    }
    return reply(call, {
      sent: true,
      results: payments.map(({ order }) => ({ id: order.id, payee: order.supplier.supplier_name, paid: true })),
      succeeded: payments.length,
      failed: 0,
      skipped: 0,
    });
  });

/** The orders that are to be paid, or why they can't be. */
function readPayments(call: Call, body: Readonly<Record<string, unknown>>): readonly Payment[] | string {
  const items = recordsIn(body.items);
  if (items.length === 0) return 'Choose what to pay.';
  if (!/^\d{4}-\d\d-\d\d$/.test(textField(body, 'payment_date'))) return 'The payment date is required.';
  const payments: Payment[] = [];
  for (const item of items) {
    const order = call.var.side.records.stockOrders.find(({ id }) => id === textField(item, 'id'));
    const amount = Number(textField(item, 'amount'));
    if (!order) return 'This order no longer exists.';
    if (!(amount > 0) || amount > order.unpaid_amount) {
      return `${order.order_number} has ${formatMoneyWhole(order.unpaid_amount)} outstanding.`;
    }
    payments.push({ order, amount });
  }
  return payments;
}

function takeFrom(call: Call, body: Readonly<Record<string, unknown>>, order: StockOrder, amount: number): void {
  const { selcom, suppliers, bankAccounts } = call.var.side.records;
  const supplier = suppliers.find(({ id }) => id === order.supplier_id);
  const account = bankAccounts.find(({ id }) => id === textField(body, 'account_id'));
  switch (textField(body, 'funding')) {
    case 'selcom_disbursement':
      selcom.available -= amount;
      selcom.books -= amount;
      break;
    case 'supplier_available_funds':
      if (supplier) supplier.available_amount -= amount;
      break;
    default:
      if (account) account.current_balance -= amount;
  }
}

function known(amount: number, asOf?: string) {
  return { known: true, amount, asOf, stale: false };
}

function queue(orders: readonly StockOrder[]) {
  return { count: orders.length, amountByCurrency: { TZS: sumOf(orders, ({ unpaid_amount }) => unpaid_amount) } };
}
