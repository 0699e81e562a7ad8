import { randomUUID } from 'node:crypto';

import { createFaults } from './faults';
import { sumOf } from './listPages';
import { PROVIDER_FEE } from './payoutProvider';
import { accountWithRole, SIGN_IN_PASSWORD } from './records/accounts';
import { TZS_PER_USD } from './records/corridors';
import { countedExpenses } from './records/expenses';
import { owedOnBill } from './records/hrBills';
import { outstandingOf as mileageOwed } from './records/hrMileage';
import { deductAdvance, paidOf } from './records/hrPayroll';
import type { PaymentRequest } from './records/paymentRequests';
import { unpaidBills } from './reports/debts';
import { outstandingOf } from './requestPayments';
import { createReviewApp } from './reviewApp';
import { createSide } from './side';

const side = createSide('review');
const { records } = side;
const app = createReviewApp({ live: side, review: side }, createFaults());
const tokens = new Map<string, string>();
let openedWithAtSelcom: number;
/** The last day in the test's books. */
const TODAY = '2026-12-30';

beforeAll(async () => {
  for (const role of ['Accountant', 'CEO', 'Supplier Expense Entry']) {
    const { email } = accountWithRole(records.accounts, role);
    const { token } = await ask(role, '/login', { identifier: email, password: SIGN_IN_PASSWORD });
    tokens.set(role, token);
  }
  openedWithAtSelcom = (await ask('CEO', '/payments/selcom/statement')).opening_balance;
});

async function ask(role: string, path: string, body?: object, method = body ? 'POST' : 'GET') {
  const token = tokens.get(role);
  const reply = await app.request(`/api${path}`, {
    method,
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
    body: body && JSON.stringify(body),
  });
  const answer = await reply.json();
  if (!answer.success) throw new Error(`${path}: ${JSON.stringify(answer)}`);
  return answer.data;
}

/** All the money the company can spend, in shillings: in its accounts, at its suppliers and at Selcom. */
function funds(): number {
  return (
    sumOf(records.bankAccounts, ({ current_balance, currency }) => {
      return current_balance * (currency === 'USD' ? TZS_PER_USD : 1);
    }) +
    sumOf(records.suppliers, ({ available_amount }) => available_amount) +
    records.selcom.books
  );
}

/** The first row that fits, for the test to pay. */
function found<Row extends { readonly id: string }>(rows: readonly Row[], isIt: (row: Row) => boolean): Row {
  const row = rows.find(isIt);
  if (!row) throw new Error('The test records have nothing like this to pay.');
  return row;
}

interface Debt {
  readonly id: string;
  readonly supplier_id: string | null;
  readonly unpaid_amount: number;
}

/** An unpaid bill that its supplier's funds can cover, and a function for what is still owed on it. */
function billAmong(rows: readonly Debt[]) {
  const { id, unpaid_amount: amount } = found(
    rows,
    (row) =>
      row.unpaid_amount > 0 &&
      records.suppliers.some((one) => one.id === row.supplier_id && one.available_amount >= row.unpaid_amount),
  );
  return { id, amount, owed: () => rows.find((row) => row.id === id)?.unpaid_amount ?? 0 };
}

function payoutOf(provider: string) {
  const {
    id,
    approved_amount: amount,
    requester,
  } = found(
    records.paymentRequests,
    (one) =>
      one.type === 'owner_payout' && one.is_approved && outstandingOf(records, one) > 0 && one.provider === provider,
  );
  const owed = async () => (await ask('CEO', `/reports/truck-owners/${requester.id}`)).closing_balance_tzs;
  return { id, amount, owed };
}

const account = found(records.bankAccounts, (one) => one.currency === 'TZS' && one.current_balance > 2e7).id;
const dollars = found(records.bankAccounts, (one) => one.currency === 'USD' && one.current_balance > 2e4).id;
const supplier = found(records.suppliers, (one) => one.available_amount > 2e7).id;

function settle(funding: string, kind: string, id: string, amount: number, from = account) {
  return ask('Accountant', '/payments/selcom/settlement/execute', {
    funding,
    account_id: from,
    payment_date: TODAY,
    items: [{ kind, id, amount }],
  });
}

/** An approved payment request for a supplier's diesel, with the unpaid amount of its expense. */
function dieselAskedIn(currency: string) {
  const isAsked = (one: PaymentRequest) => one.type === 'supplier_payment' && one.currency === currency;
  const { id, approved_amount, expense_id } = found(records.paymentRequests, (one) => isAsked(one) && one.is_approved);
  const owed = () => found(records.expenses, (one) => one.id === expense_id).unpaid_amount;
  return { id, approved_amount, amount: owed(), owed };
}

/** A request for salary or an advance, and what payroll still owes the employee. */
function salaryAsked(type: PaymentRequest['type']) {
  const request = found(records.paymentRequests, (one) => one.type === type && outstandingOf(records, one) > 0);
  request.is_approved = true;
  const { id, approved_amount: amount, requester } = request;
  const employee = found(records.hr.employees, ({ user_id }) => user_id === requester.id);
  const lines = () => records.hr.periods.flatMap((one) => one.lines.filter((line) => line.employeeId === employee.id));
  const owed = () =>
    sumOf(
      lines().flatMap(({ installments }) => installments),
      (one) => one.amount - paidOf(one),
    );
  return { amount, owed, pay: () => settle('cash_bank', 'payment_request', id, amount) };
}

interface Payment {
  readonly amount: number;
  /** What is still owed, according to the books. */
  readonly owed: () => number | Promise<number>;
  readonly pay: () => Promise<unknown>;
  /** Selcom's fee for this payment. */
  readonly fee?: number;
}

const PAYMENTS: Readonly<Record<string, () => Payment>> = {
  'what a clerk has entered': () => {
    const line = found(records.staffExpenses.lines, (one) => one.status === 'posted');
    const amount = Math.floor(line.line_total / 3);
    const isPosted = ({ id }: Debt) => id === line.posted_expense_id;
    return {
      amount,
      owed: () => found(records.expenses, isPosted).unpaid_amount,
      pay: async () => {
        const request = await ask('Supplier Expense Entry', '/staff-expenses/payment-requests', {
          staff_expense_entry_id: line.id,
          amount,
          payout_channel: 'internal',
          payment_intent: 'request_payment',
          funding_method: 'supplier_available_funds',
          client_request_id: 'a part',
        });
        await ask('Accountant', `/staff-expenses/payment-requests/${request.id}/approve`, {});
        await ask('Accountant', `/staff-expenses/payment-requests/${request.id}/settle`, { payment_date: TODAY });
      },
    };
  },
  'an expense': () => {
    const bill = billAmong(records.expenses);
    const payment = { amount_paid: bill.amount, payment_date: TODAY };
    return { ...bill, pay: () => ask('Accountant', `/expense-payments/${bill.id}`, payment) };
  },
  'a monthly expense': () => {
    const bill = billAmong(records.monthlyExpenses);
    const payment = { amount_paid: bill.amount, payment_date: TODAY };
    return { ...bill, pay: () => ask('Accountant', `/monthly-expense-payments/${bill.id}`, payment) };
  },
  'an order': () => {
    const bill = billAmong(records.stockOrders);
    return { ...bill, pay: () => ask('Accountant', '/order-payments', { order_ids: [bill.id] }) };
  },
  'an order, out of an account': () => {
    const bill = billAmong(records.stockOrders);
    return { ...bill, pay: () => settle('cash_bank', 'stock_order', bill.id, bill.amount) };
  },
  'an order, by Selcom': () => {
    const bill = billAmong(records.stockOrders);
    return {
      ...bill,
      pay: () => settle('selcom_disbursement', 'stock_order', bill.id, bill.amount),
      fee: PROVIDER_FEE,
    };
  },
  'a truck owner': () => {
    const payout = payoutOf('accepts');
    const from = { payment_date: TODAY, funding_kind: 'supplier_available_funds', supplier_id: supplier };
    return { ...payout, pay: () => ask('Accountant', `/truck-owner/payout-requests/${payout.id}/settle`, from) };
  },
  'a truck owner, by Selcom': () => {
    const payout = payoutOf('stays silent');
    return {
      ...payout,
      pay: () => settle('selcom_disbursement', 'owner_payout', payout.id, payout.amount),
      fee: PROVIDER_FEE,
    };
  },
  'a salary': () => {
    const dues = records.hr.periods.flatMap(({ month, lines }) =>
      lines.flatMap(({ employeeId: id, status, installments }) =>
        installments.map((one) => ({ id, month, status, one })),
      ),
    );
    const held = records.hr.employees.filter(({ isHeld }) => isHeld).map(({ id }) => id);
    const { id, month, one } = found(
      dues,
      (due) => due.status === 'approved' && paidOf(due.one) === 0 && !held.includes(due.id),
    );
    return {
      amount: one.amount,
      owed: () => one.amount - paidOf(one),
      pay: () =>
        ask('Accountant', '/hr/payroll/payments', {
          confirm: true,
          period_start: `${month}-01`,
          period_end: `${month}-28`,
          installment: one.label === 'Second installment' ? 'Month end' : one.label,
          paid_on: TODAY,
          method: 'bank',
          funding_kind: 'bank',
          funding_id: account,
          selection: 'one',
          employee_ids: [id],
        }),
    };
  },
  'a salary that was asked for': () => salaryAsked('salary_payment'),
  'an advance, which comes off a later salary': () => salaryAsked('salary_advance'),
  'a supplier who has asked': () => {
    const bill = dieselAskedIn('TZS');
    return { ...bill, pay: () => settle('cash_bank', 'payment_request', bill.id, bill.amount) };
  },
  'a supplier who has asked for dollars': () => {
    const bill = dieselAskedIn('USD');
    return { ...bill, pay: () => settle('cash_bank', 'payment_request', bill.id, bill.approved_amount, dollars) };
  },
  "a driver's mileage": () => {
    const stage = found(records.hr.mileage, ({ status }) => status === 'approved');
    return {
      amount: stage.amount,
      owed: () => mileageOwed(stage),
      pay: () => ask('Accountant', `/mileage/requests/${stage.id}/pay`, { payment_date: TODAY }),
    };
  },
  'a bill of HR': () => {
    const bill = found(records.hr.bills.bills, (one) => !one.state && owedOnBill(one) > 0);
    const amount = owedOnBill(bill);
    return {
      amount,
      owed: () => owedOnBill(bill),
      pay: () =>
        ask('Accountant', '/hr/payroll/unified-payments', {
          confirm: true,
          paid_on: TODAY,
          batch_reference: 'HR-1',
          client_request_key: 'a bill',
          funding_kind: 'bank',
          funding_id: account,
          extras: [
            {
              kind: bill.kind,
              id: bill.id,
              amount,
              expected_outstanding: amount,
              beneficiary: bill.name,
              classification: bill.classification,
            },
          ],
        }),
    };
  },
};

it.each(Object.entries(PAYMENTS))(
  'pays %s once: so much leaves the funds, and so much less is owed',
  async (_what, find) => {
    const { amount, owed, pay, fee = 0 } = find();
    const before = { funds: funds(), owed: await owed() };
    await pay();
    expect({ funds: funds(), owed: await owed() }).toEqual({
      funds: before.funds - amount - fee,
      owed: before.owed - amount,
    });
  },
);

/** Totals that every payment must keep in balance: the company's money, all costs, and unpaid bills. */
function books() {
  const costs = [
    ...countedExpenses(records).map(({ total_amount }) => total_amount),
    ...records.monthlyExpenses.map(({ amount }) => amount),
    ...records.personalExpenses.map(({ amount }) => amount),
  ];
  return {
    funds: funds(),
    costs: sumOf(costs, (cost) => cost),
    debts: sumOf(unpaidBills(records), ({ unpaid_amount }) => unpaid_amount),
  };
}

/** Uploads a document of 600,000 shillings and posts it with the confirmed details. */
async function postDocument(confirmed: object) {
  const id = randomUUID();
  const review = {
    id,
    fileName: 'slip.pdf',
    amount: 600_000,
    reference: '',
    date: TODAY,
    payment: null,
    postedAs: null,
  };
  records.documentReviews.push(review);
  const facts = { amount: 600_000, date: TODAY, currency: 'TZS', bank_currency: 'TZS', paid_from: 'none' };
  const { action_type, ...names } = { action_type: '', ...confirmed };
  const body = { action_type, confirmed: { ...facts, ...names }, acknowledge_soft_duplicate: true };
  await ask('Accountant', `/document-reviews/${id}/confirm`, body);
  await ask('Accountant', `/document-reviews/${id}/post`, body);
}

const owner = records.owners[1]?.id;
const truck = records.trucks[0]?.id;
const PERSONAL = { owner_id: owner, amount: 260_000, expense_date: TODAY, payment_amount: 260_000 };
const FROM_DOLLARS = {
  ...PERSONAL,
  account_id: dollars,
  account_book_amount: 100,
  payment_intent: 'record_payment',
  funding_source_id: dollars,
};

/** New costs whose form also requests their payment. */
const ASKING = {
  '/personal-expenses': { ...PERSONAL, payment_intent: 'request_payment' },
  '/monthly-expenses': {
    truck_id: truck,
    expense_name: 'Parking',
    expense_date: TODAY,
    amount: 90_000,
    supplier_id: supplier,
    payment_intent: 'request_payment',
  },
};

async function payOnRequest(path: keyof typeof ASKING) {
  const { id } = await ask('Accountant', path, ASKING[path]);
  const request = found(records.paymentRequests, ({ expense_id }) => expense_id === id);
  await ask('CEO', '/requests-approvals/approve-only', { category: 'supplier_payment', id: request.id });
  await settle('cash_bank', 'payment_request', request.id, outstandingOf(records, request));
}

const POSTINGS: Readonly<Record<string, readonly [post: () => Promise<unknown>, Partial<ReturnType<typeof books>>]>> = {
  "a truck's cost by document, paid from an account": [
    () => postDocument({ action_type: 'monthly_expense', truck_id: truck, from_account_id: account }),
    { funds: -600_000, costs: 600_000 },
  ],
  "a trip's cost by document, owed to its supplier": [
    () => {
      const route = found(records.routes, ({ status }) => status === 'open');
      const names = { truck_id: route.truck_id, route_id: route.id, expense_type_id: records.expenseTypes[0]?.id };
      return postDocument({ action_type: 'route_expense', ...names, to_supplier_id: supplier });
    },
    { costs: 600_000, debts: 600_000 },
  ],
  'diesel that was ordered and issued': [
    async () => {
      const { id } = found(records.dieselRequests, ({ status }) => status === 'approved');
      const path = `/fleet/diesel-requests/${id}`;
      const order_person = records.pickLists.registrationNames[0]?.id;
      const fuel = { fuel_type_id: 'diesel', litres: 100, unit_price: 3_000, currency: 'TZS', order_date: TODAY };
      const { orders } = await ask('CEO', `${path}/fuel-order`, { ...fuel, supplier_id: supplier, order_person });
      const issue = { supplier_name: 'Depot', issued_on: '2026-01-02', stock_order_id: orders[0].stockOrderId };
      await ask('CEO', `${path}/issue`, { ...issue, litres: 60 });
      await ask('CEO', `${path}/issue`, { ...issue, litres: 40 });
    },
    { costs: 300_000, debts: 300_000 },
  ],
  "an owner's cost, paid in dollars": [
    () => ask('Accountant', '/personal-expenses', FROM_DOLLARS),
    { funds: -100 * TZS_PER_USD, costs: 260_000 },
  ],
  "an owner's cost, corrected to another amount and account": [
    async () => {
      const { id } = await ask('Accountant', '/personal-expenses', FROM_DOLLARS);
      const change = { amount: 300_000, account_id: account, account_book_amount: null };
      await ask('Accountant', `/personal-expenses/${id}`, change, 'PUT');
    },
    { funds: -300_000, costs: 300_000 },
  ],
  "an owner's cost, deleted again": [
    async () => {
      const { id } = await ask('Accountant', '/personal-expenses', FROM_DOLLARS);
      await ask('Accountant', `/personal-expenses/${id}`, undefined, 'DELETE');
    },
    {},
  ],
  "an owner's cost, paid on request": [() => payOnRequest('/personal-expenses'), { funds: -260_000, costs: 260_000 }],
  "a month's cost, paid on request": [() => payOnRequest('/monthly-expenses'), { funds: -90_000, costs: 90_000 }],
};

it.each(Object.entries(POSTINGS))('books %s', async (_what, [post, changed]) => {
  const before = books();
  await post();
  const { funds: has, costs, debts } = books();
  expect({ funds: has - before.funds, costs: costs - before.costs, debts: debts - before.debts }).toEqual({
    funds: 0,
    costs: 0,
    debts: 0,
    ...changed,
  });
});

it('has no balance that its movements do not explain', async () => {
  const statements = await Promise.all(
    records.suppliers.map(async ({ id, supplier_name, available_amount }) => {
      const { opening_funds, receipts, expenditure } = await ask('CEO', `/suppliers/${id}/statement?from=2026-12-01`);
      return [supplier_name, opening_funds + receipts - expenditure, available_amount];
    }),
  );
  expect(statements.filter(([, moved, left]) => moved !== left)).toEqual([]);

  const paidOn = (payments: readonly { readonly amount_paid: number }[]) => sumOf(payments, (one) => one.amount_paid);
  const bills = [
    ...records.expenses.map((one) => [
      one.expense_name,
      paidOn(records.expensePayments.filter(({ expense_id }) => expense_id === one.id)),
      one.paid_amount,
    ]),
    ...records.stockOrders.map((one) => [
      one.order_number,
      paidOn(records.orderPayments.filter(({ order_id }) => order_id === one.id)),
      one.paid_amount,
    ]),
  ];
  expect(bills.filter(([, moved, paid]) => moved !== paid)).toEqual([]);

  expect((await ask('CEO', '/payments/selcom/statement')).opening_balance).toBe(openedWithAtSelcom);
});

it('asks for the payment that a clerk has entered with a cost, until that is deleted', async () => {
  const { id } = await ask('Supplier Expense Entry', '/staff-expenses', {
    supplier_id: supplier,
    truck_id: records.trucks[0]?.id,
    item_description: 'Grease',
    quantity: 2,
    unit_price: 9_000,
    expense_date: TODAY,
    charge_to: 'indirect',
    entry_intent: 'expense_and_pay',
    requested_payment_amount: 18_000,
    currency: 'TZS',
    client_request_id: 'grease',
  });
  await ask('Supplier Expense Entry', `/staff-expenses/${id}/submit`, {});
  await ask('Accountant', `/staff-expenses/${id}/approve`, {});
  const [expense] = records.expenses;
  const request = records.paymentRequests.find(({ expense_id }) => expense_id === expense?.id);
  expect(request).toMatchObject({ approved_amount: 18_000, is_approved: false });
  await ask('Accountant', `/expenses/${expense?.id}`, undefined, 'DELETE');
  expect(request?.stopped).toBe('cancelled');
});

it.each(Object.entries(ASKING))('asks for the payment of %s until they are deleted', async (path, cost) => {
  const { id } = await ask('Accountant', path, cost);
  const request = found(records.paymentRequests, ({ expense_id }) => expense_id === id);
  expect(outstandingOf(records, request)).toBe(cost.amount);
  await ask('Accountant', `${path}/${id}`, undefined, 'DELETE');
  expect(outstandingOf(records, request)).toBe(0);
});

it('deducts an advance once if all prepared months were approved before it was paid', async () => {
  const { hr } = records;
  const employee = found(hr.employees, ({ isHeld, salaries }) => !isHeld && salaries.length > 0);
  for (const { lines } of hr.periods) for (const line of lines) line.status = 'approved';
  employee.advance = 0;
  deductAdvance(hr, employee, 50_000, 'Advance');
  for (const month of ['2030-01', '2030-02']) {
    const plan = { month, second_installment_on: `${month}-28`, employee_ids: [employee.id] };
    await ask('Accountant', '/hr/payroll/plan/prepare', plan);
  }
  const deducted = hr.periods.slice(-2).flatMap(({ lines }) => lines.flatMap(({ deductions }) => deductions));
  expect(deducted.flatMap(({ label, amount }) => (label === 'Advance' ? amount : []))).toEqual([50_000]);
});
