import { recordsIn } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { type Call, endpoints, readBody, refuse, reply, textField } from '../call';
import { sumOf } from '../listPages';
import { PROVIDER_FEE as FEE, outstandingOf } from '../payoutProvider';
import type { StockOrder } from '../records/stock';

/** An order or a request, as far as it is settled. */
interface Debt {
  readonly id: string;
  readonly name: string;
  readonly payee: string;
  readonly supplierId: string | null;
  readonly outstanding: number;
  pay(amount: number): void;
}

interface Payment {
  readonly debt: Debt;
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
  .post('/payments/selcom/settlement/export', async (call) => {
    const body = await readBody(call);
    const lines = recordsIn(body.items).map((item) => `${textField(item, 'id')} ${textField(item, 'amount')}`);
    const format = textField(body, 'format');
    const file_base64 = Buffer.from(lines.join('\n')).toString('base64');
    return reply(call, { file_base64, filename: `schedule.${format}`, mime: 'application/octet-stream' });
  })
  .post('/payments/selcom/settlement/execute', async (call) => {
    const body = await readBody(call);
    const payments = readPayments(call, body);
    if (typeof payments === 'string') return refuse(call, 422, payments);
    for (const { debt, amount } of payments) {
      debt.pay(amount);
      takeFrom(call, body, debt, amount);
    }
    return reply(call, {
      sent: true,
      results: payments.map(({ debt: { id, payee } }) => ({ id, payee, paid: true })),
      succeeded: payments.length,
      failed: 0,
      skipped: 0,
    });
  });

/** What is to be paid, or why it can't be. */
function readPayments(call: Call, body: Readonly<Record<string, unknown>>): readonly Payment[] | string {
  const items = recordsIn(body.items);
  if (items.length === 0) return 'Choose what to pay.';
  if (!/^\d{4}-\d\d-\d\d$/.test(textField(body, 'payment_date'))) return 'The payment date is required.';
  const payments: Payment[] = [];
  for (const item of items) {
    const id = textField(item, 'id');
    const debt = textField(item, 'kind') === 'stock_order' ? findOrder(call, id) : findRequest(call, id);
    const amount = Number(textField(item, 'amount'));
    if (!debt) return 'This payment no longer exists.';
    if (!(amount > 0) || amount > debt.outstanding) {
      return `${debt.name} has ${formatMoneyWhole(debt.outstanding)} outstanding.`;
    }
    payments.push({ debt, amount });
  }
  return payments;
}

function findOrder(call: Call, id: string): Debt | null {
  const order = call.var.side.records.stockOrders.find((one) => one.id === id);
  if (!order) return null;
  return {
    id,
    name: order.order_number,
    payee: order.supplier.supplier_name,
    supplierId: order.supplier_id,
    outstanding: order.unpaid_amount,
    pay(amount) {
      order.paid_amount += amount;
      order.unpaid_amount -= amount;
      order.payment_status = order.unpaid_amount > 0 ? 'partial' : 'paid';
    },
  };
}

function findRequest(call: Call, id: string): Debt | null {
  const request = call.var.side.records.paymentRequests.find((one) => one.id === id);
  if (!request?.is_approved) return null;
  return {
    id,
    name: request.reference,
    payee: request.payee,
    supplierId: request.supplier_id,
    outstanding: request.payment?.state === 'pending' ? 0 : outstandingOf(request),
    pay(amount) {
      request.paid_amount += amount;
    },
  };
}

function takeFrom(call: Call, body: Readonly<Record<string, unknown>>, debt: Debt, amount: number): void {
  const { selcom, suppliers, bankAccounts } = call.var.side.records;
  const supplier = suppliers.find(({ id }) => id === debt.supplierId);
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
