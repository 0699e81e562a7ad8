import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { createFaults } from './faults';
import { sumOf } from './listPages';
import { accountWithRole, SIGN_IN_PASSWORD } from './records/accounts';
import { createSeed } from './records/seed';
import { createReviewApp } from './reviewApp';
import { createSide } from './side';
import { type ReviewService, startReviewService } from './startReviewService';

let service: ReviewService;

beforeAll(async () => {
  service = await startReviewService(0);
});
afterAll(() => service.close());
afterEach(() => {
  service.faults.clear();
  jest.useRealTimers();
});

async function ask(method: string, path: string, options: { token?: string; body?: object; key?: string } = {}) {
  const reply = await fetch(`http://127.0.0.1:${service.port}/api${path}`, {
    method,
    headers: {
      'Content-Type': 'application/json',
      ...(options.token && { Authorization: `Bearer ${options.token}` }),
      ...(options.key && { 'Idempotency-Key': options.key }),
    },
    body: options.body && JSON.stringify(options.body),
  });
  return { status: reply.status, body: await reply.json() };
}

async function signIn(identifier = accountWithRole(service.review.records.accounts, 'Clerk').email): Promise<string> {
  const { body } = await ask('POST', '/login', { body: { identifier, password: SIGN_IN_PASSWORD } });
  return body.data.token;
}

it('signs in by phone and by e-mail, and refuses a wrong password', async () => {
  const { phone_number, email, id } = accountWithRole(service.review.records.accounts, 'Driver');
  for (const identifier of [phone_number, email]) {
    expect((await ask('GET', '/user', { token: await signIn(identifier) })).body.data).toMatchObject({
      id,
      role_names: ['Driver'],
    });
  }
  const wrong = await ask('POST', '/login', { body: { identifier: email, password: 'Karibu' } });
  expect(wrong).toEqual({ status: 401, body: { success: false, message: expect.stringContaining('wrong') } });
});

it('refuses a token that has run out, renews it, and forgets the session after the sign-out', async () => {
  const token = await signIn();
  jest.useFakeTimers({ now: Date.now() + 2 * 60 * 60 * 1000, doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  expect((await ask('GET', '/trucks', { token })).status).toBe(401);
  const renewed = (await ask('POST', '/refresh', { token })).body.data.token;
  expect((await ask('GET', '/trucks', { token: renewed })).status).toBe(200);
  await ask('POST', '/logout', { token: renewed });
  expect((await ask('GET', '/trucks', { token: renewed })).status).toBe(401);
  expect((await ask('POST', '/refresh', { token })).status).toBe(401);
});

it('keeps the two services apart', async () => {
  const token = await signIn();
  const live = await fetch(`http://localhost:${service.port}/api/user`, {
    headers: { Authorization: `Bearer ${token}` },
  });
  expect(live.status).toBe(401);
  expect(service.live.records.trucks[0]?.id).not.toBe(service.review.records.trucks[0]?.id);
});

it('books a keyed write once, also when its reply was lost or both attempts come together', async () => {
  const token = await signIn();
  const booked = () => service.review.bookings.filter(({ path }) => path === '/expenses').length;
  const save = (key: string) => ask('POST', '/expenses', { token, key, body: { total_amount: 50_000 } });

  service.faults.add({ path: '/expenses', fault: { kind: 'lost reply' }, times: 1 });
  await expect(save('first')).rejects.toThrow();
  expect(booked()).toBe(1);
  const [again, atOnce] = await Promise.all([save('first'), save('first')]);
  expect(again.body.data).toMatchObject({ total_amount: 50_000 });
  expect(atOnce).toEqual(again);
  expect(booked()).toBe(1);

  expect((await ask('POST', '/expenses', { token, key: 'refused', body: {} })).status).toBe(422);
  expect((await save('refused')).status).toBe(200);
  expect(booked()).toBe(2);
});

it('books a keyed write once if three attempts arrive at the same moment', async () => {
  const sides = { live: createSide('live'), review: createSide('review') };
  const { fetch: answer } = createReviewApp(sides, createFaults());
  const post = async (path: string, body: object, headers = {}) => {
    const init = { method: 'POST', headers: { 'Content-Type': 'application/json', ...headers } };
    return answer(new Request(`http://localhost/api${path}`, { ...init, body: JSON.stringify(body) }));
  };
  const { email } = accountWithRole(sides.live.records.accounts, 'Clerk');
  const { data } = await (await post('/login', { identifier: email, password: SIGN_IN_PASSWORD })).json();
  const headers = { Authorization: `Bearer ${data.token}`, 'Idempotency-Key': 'tyres' };
  await Promise.all([1, 2, 3].map(() => post('/expenses', { total_amount: 50_000 }, headers)));
  expect(sides.live.bookings).toHaveLength(1);
});

it('pages and searches the expenses with true totals', async () => {
  const token = await signIn();
  const pages = await Promise.all(
    [0, 200].map(async (offset) => (await ask('GET', `/expenses?limit=200&offset=${offset}`, { token })).body.data),
  );
  const all = service.review.records.expenses.filter(({ is_qa }) => !is_qa);
  expect(pages.map(({ items }) => items[0].id)).toEqual([all[0]?.id, all[200]?.id]);
  expect(pages[0].paging).toMatchObject({ matched: all.length, returned: 200, complete: false });

  const diesel = (await ask('GET', '/expenses?search=diesel&pay_status=unpaid', { token })).body.data;
  expect(diesel.paging.totals.unpaid).toBe(
    diesel.items.reduce((sum: number, row: { unpaid_amount: number }) => sum + row.unpaid_amount, 0),
  );
  expect(diesel.paging).toMatchObject({ complete: true, matched: diesel.items.length });
});

describe('refuses', () => {
  const { records } = createSide('review');
  const [id = '', supplierId = ''] = [records.expenses, records.suppliers].map(([row]) => row?.id ?? '');
  const [shillings, dollars] = records.bankAccounts.map(({ id: accountId }) => accountId);
  const paid = { payment_type_id: 'bank', amount_paid: 1, payment_date: '2026-03-02' };
  const moved = { from_account_id: shillings, amount: 1, date: '2026-03-02' };

  it.each<[what: string, role: string, method: string, path: string, body: object, fields: string | number]>([
    ['a driver at the bank accounts', 'Driver', 'GET', '/bank-accounts', {}, 403],
    ['a clerk who adds users', 'Clerk', 'POST', '/users', {}, 403],
    ['a deposit by personnel', 'HR Manager', 'POST', '/cash-deposit', {}, 403],
    [
      'a supplier who pays a new cost',
      'Supplier',
      'POST',
      '/expenses',
      { total_amount: 1, payment_intent: 'record_payment' },
      403,
    ],
    [
      'a day that is none',
      'Clerk',
      'POST',
      `/expense-payments/${id}`,
      { amount_paid: 1, payment_date: 'garbage' },
      'payment_date',
    ],
    [
      'a truck without a plate',
      'Clerk',
      'POST',
      '/trucks',
      {},
      'registration_number brand_id owner_id registration_name',
    ],
    [
      'an unknown account',
      'Clerk',
      'POST',
      `/transactions/${records.invoices[0]?.id}`,
      { ...paid, account_id: 'x' },
      'account_id',
    ],
    [
      'more than there is',
      'Clerk',
      'POST',
      '/supplier-topups',
      { ...moved, amount: 1e12, supplier_id: supplierId },
      'amount',
    ],
    ['dollars without a rate', 'Clerk', 'POST', '/cash-transfers', { ...moved, to_account_id: dollars }, 'rate'],
    [
      'a line without a price',
      'Clerk',
      'POST',
      '/stock-orders',
      { ordered_items: [{ quantity: 1 }] },
      'ordered_items.0.price',
    ],
  ])('%s', async (_what, role, method, path, body, fields) => {
    const token = await signIn(accountWithRole(records.accounts, role).email);
    const answer = await ask(method, path, { token, body: method === 'GET' ? undefined : body });
    if (typeof fields === 'number') expect(answer.status).toBe(fields);
    else expect(Object.keys(answer.body.errors)).toEqual(expect.arrayContaining(fields.split(' ')));
  });
});

it('takes a part of an expense, and keeps the customer of an order', async () => {
  const { expenses, suppliers, stockItems, customers, pickLists } = service.review.records;
  const token = await signIn();
  const before = expenses.find(({ unpaid_amount }) => unpaid_amount > 0);
  const changed = await ask('PUT', `/expenses/${before?.id}`, { token, body: { description: 'Corrected' } });
  expect(changed.body.data).toEqual({ ...before, description: 'Corrected' });

  const order = {
    supplier_id: suppliers[0]?.id,
    order_person: pickLists.registrationNames[0]?.id,
    order_type: 'purchase_for_customer',
    order_date: '2026-03-02',
    total_order_price: 10,
    ordered_items: [{ id: stockItems[0]?.id, quantity: 2, price: 5, total_price: 10 }],
    customer_charge: 12,
    service_charge: 2,
    currency: 'TZS',
    customer_id: customers[0]?.id,
  };
  const saved = await ask('POST', '/stock-orders', { token, body: order });
  expect(saved.body.data).toMatchObject({ customer_charge: 12, customer_name: customers[0]?.customer_name });
});

it('books what is new in a workshop service, once', async () => {
  const { trucks, suppliers } = service.review.records;
  const token = await signIn();
  const oil = { item: 'Oil', quantity: 2, unit_price: 12_000, source: 'purchase', supplier_id: suppliers[0]?.id };
  const body = {
    truck_id: trucks[0]?.id,
    service_type: 'engine_oil',
    service_on: '2026-03-02',
    labour_amount: 5000,
    other_amount: 0,
    charge_to: 'indirect',
    lines: [oil, { ...oil, item: 'Filter', source: 'stock' }],
  };
  const preview = await ask('POST', '/fleet/services/preview-costing', { token, body });
  expect(preview.body.data).toMatchObject({ newCost: 29_000, linkedOnly: 24_000 });
  const { id } = (await ask('POST', '/fleet/services', { token, body })).body.data;
  const take = async (step: string) => (await ask('POST', `/fleet/services/${id}/${step}`, { token })).body.data;
  await take('submit');
  await take('approve');
  const { expenseIds } = await take('post');
  expect(await take('post')).toEqual({ duplicate: true, expenseIds: [] });
  const costs = (await ask('GET', `/expenses/trucks/${trucks[0]?.id}`, { token })).body.data;
  expect(costs.filter((cost: { expense_date: string }) => cost.expense_date === body.service_on)).toEqual([
    expect.objectContaining({ id: expenseIds[0], unpaid_amount: 29_000, supplier_id: oil.supplier_id }),
  ]);
});

it('lowers a loan once all of a month is paid, and raises it when a part of that is reversed', async () => {
  const { accounts, hr, bankAccounts } = service.review.records;
  const { id, email } = accountWithRole(accounts, 'Employee');
  const [own, office] = [await signIn(email), await signIn(accountWithRole(accounts, 'Accountant').email)];
  const employee = hr.employees.find(({ user_id }) => user_id === id)?.id ?? '';
  const period = hr.periods.findLast(({ step }) => step === 'approved');
  const due = period?.lines.find(({ employeeId }) => employeeId === employee)?.installments.at(-1);
  const pay = (amount = 0) =>
    ask('POST', '/hr/payroll/payments', {
      token: office,
      key: `${amount}`,
      body: {
        confirm: true,
        period_start: `${period?.month}-01`,
        period_end: period?.secondInstallmentOn,
        installment: 'Month end',
        paid_on: '2026-03-02',
        method: 'bank',
        funding_kind: 'bank',
        funding_id: bankAccounts.find(({ account_name }) => account_name === 'SALARY ACCOUNT')?.id,
        selection: 'one',
        employee_ids: [employee],
        amounts: [{ employee_id: employee, amount }],
      },
    });
  const loan = async () => (await ask('GET', '/hr/me/workspace', { token: own })).body.data.loans[0].statement;

  const { remaining, plannedFuture } = await loan();
  await pay(1000);
  expect(await loan()).toMatchObject({ remaining });
  for (const _try of ['first', 'again']) {
    await pay((due?.amount ?? 0) - 1000);
    expect(await loan()).toMatchObject({ remaining: remaining - plannedFuture });
  }
  const reversal = `/hr/payroll/installment-payments/${due?.payments[0]?.id}/reverse`;
  expect((await ask('POST', reversal, { token: office, body: { reason: 'Paid twice' } })).status).toBe(200);
  expect(await loan()).toMatchObject({ remaining });
});

it("tells for any days how a supplier's funds came about", async () => {
  const token = await signIn();
  const { daysAgo } = createSeed('review');
  const periods = [`to=${daysAgo(31)}`, `from=${daysAgo(30)}&to=${daysAgo(8)}`, `from=${daysAgo(7)}`];
  for (const { id, available_amount } of service.review.records.suppliers) {
    let left = 0;
    for (const period of periods) {
      const statement = (await ask('GET', `/suppliers/${id}/statement?${period}`, { token })).body.data;
      const { opening_funds, receipts, expenditure, available_balance, rows } = statement;
      expect(opening_funds).toBe(left);
      expect(available_balance).toBe(opening_funds + receipts - expenditure);
      expect(available_balance).toBeGreaterThanOrEqual(0);
      expect(sumOf(rows, (row: { paid_amount: number }) => row.paid_amount)).toBe(expenditure);
      left = available_balance;
    }
    expect(left).toBe(available_amount);
  }
});

it('gives a supplier back what was paid twice', async () => {
  const { expenses, suppliers } = service.review.records;
  const twice = expenses.find(({ unpaid_amount }) => unpaid_amount < 0);
  const supplier = suppliers.find(({ id }) => id === twice?.supplier_id);
  const before = supplier?.available_amount ?? 0;
  const body = { amount_paid: twice?.total_amount };
  await ask('PUT', `/expense-payments/expense/${twice?.id}/actual-paid`, { token: await signIn(), body });
  expect(supplier?.available_amount).toBe(before - (twice?.unpaid_amount ?? 0));
});

it('keeps the dollars that a customer owes apart from the shillings', async () => {
  const token = await signIn();
  const { invoices } = service.review.records;
  const { customer_id } = invoices.find(({ unpaid_amount_usd }) => unpaid_amount_usd > 0) ?? {};
  const { outstanding, warning, rows } = (await ask('GET', `/customers/${customer_id}/statement`, { token })).body.data;
  const owedIn = (wanted: string) =>
    sumOf(
      rows.filter(({ currency }: { currency: string }) => currency === wanted),
      ({ unpaid_amount }: { unpaid_amount: number }) => unpaid_amount,
    );
  expect(outstanding).toBe(owedIn('TZS'));
  expect(warning).toContain(formatMoneyWhole(owedIn('USD'), 'USD'));
});

it('shows a truck owner the own trucks and their papers alone', async () => {
  const { accounts, trucks } = service.review.records;
  const { id, email } = accountWithRole(accounts, 'Truck Owner');
  const token = await signIn(email);
  const own = trucks.filter(({ owner_id }) => owner_id === id).map((truck) => truck.id);
  const idsAt = async (path: string, field: string) =>
    (await ask('GET', path, { token })).body.data.map((row: Record<string, string>) => row[field]);
  expect(await idsAt('/trucks', 'id')).toEqual(own);
  expect(own).toEqual(expect.arrayContaining(await idsAt('/trucks/documents', 'truck_id')));
});

it.each<[by: string, path: string, body: (id: string) => object]>([
  ['in her ledger', '/truck-owner/payout-requests/ID/settle', () => ({ funding_kind: 'owner_ledger' })],
  ['through Selcom', '/requests-approvals/awaiting-payment/execute', (id) => ({ ids: [id], confirm_send: true })],
  [
    'with other debts',
    '/payments/selcom/settlement/execute',
    (id) => ({ funding: 'selcom_disbursement', items: [{ kind: 'owner_payout', id, amount: 5_000 }] }),
  ],
])('takes what an owner is paid %s off her account, once', async (_by, path, body) => {
  const { accounts, personalExpenses } = service.review.records;
  const token = await signIn(accountWithRole(accounts, 'Truck Owner').email);
  const available = async () =>
    (await ask('GET', '/truck-owner/payout-availability', { token })).body.data.availableToRequest;
  const before = await available();
  const request = { client_request_id: path, kind: 'withdrawal', amount: 5_000, purpose: 'Seeds' };
  const asked = await ask('POST', '/truck-owner/payout-requests', {
    token,
    body: { ...request, payout_channel: 'internal' },
  });
  const { id } = asked.body.data;
  const office = await signIn(accountWithRole(accounts, 'Accountant').email);
  await ask('POST', '/requests-approvals/approve-only', { token: office, body: { category: 'owner_payout', id } });
  const paid = await ask('POST', path.replace('ID', id), {
    token: office,
    body: { payment_date: '2026-03-02', ...body(id) },
  });
  expect(paid.status).toBe(200);
  expect(await available()).toBe(before - 5_000);
  const { settlement_personal_expense_id } = (await ask('GET', `/truck-owner/payout-requests/${id}`, { token })).body
    .data;
  expect(personalExpenses.find((expense) => expense.id === settlement_personal_expense_id)?.amount).toBe(5_000);
});

it('pays of a request what its expense still owes, and enters each payment', async () => {
  const { records } = service.review;
  const { accounts, suppliers, paymentRequests, stockOrders } = records;
  const token = await signIn();
  const cost = { total_amount: 9_000, supplier_id: suppliers[0]?.id, payment_intent: 'request_payment' };
  const { id } = (await ask('POST', '/expenses', { token, body: cost })).body.data;
  const request = paymentRequests.find(({ expense_id }) => expense_id === id);
  const partly = { amount_paid: 2_000, payment_date: '2026-03-02' };
  await ask('POST', `/expense-payments/${id}`, { token, body: partly });

  const payer = await signIn(accountWithRole(accounts, 'Accountant').email);
  const approval = { category: 'supplier_payment', id: request?.id };
  await ask('POST', '/requests-approvals/approve-only', { token: payer, body: approval });
  const order = stockOrders.find(({ unpaid_amount }) => unpaid_amount > 1_000);
  const settle = (amount: number) =>
    ask('POST', '/payments/selcom/settlement/execute', {
      token: payer,
      body: {
        funding: 'supplier_available_funds',
        payment_date: '2026-03-02',
        items: [
          { kind: 'payment_request', id: request?.id, amount },
          { kind: 'stock_order', id: order?.id, amount: 1_000 },
        ],
      },
    });
  expect((await settle(9_000)).body.message).toMatch(/7,000 outstanding/);
  expect((await settle(7_000)).body).toMatchObject({ message: 'OK' });
  expect(records.expenses.find((expense) => expense.id === id)).toMatchObject({ paid_amount: 9_000, status: 'paid' });
  const payments = records.expensePayments.filter(({ expense_id }) => expense_id === id);
  expect(payments.map(({ amount_paid }) => amount_paid)).toEqual([2_000, 7_000]);
  expect(records.orderPayments[0]).toMatchObject({ order_id: order?.id, amount_paid: 1_000 });
});

it.each([
  ['internal', 'settled'],
  ['selcom', 'approved'],
])('lists an approved transfer over %s funds as %s', async (channel, status) => {
  const { accounts, suppliers } = service.review.records;
  const [from, to] = suppliers.map(({ id }) => id);
  const token = await signIn();
  const transfer = { from_supplier_id: from, to_supplier_id: to, amount: 1_000, reason: 'Diesel', channel };
  const asked = await ask('POST', '/staff-expenses/transfers', {
    token,
    body: { ...transfer, client_request_id: channel },
  });
  const { id } = asked.body.data;
  const approver = await signIn(accountWithRole(accounts, 'Accountant').email);
  await ask('POST', `/staff-expenses/transfers/${id}/approve`, { token: approver });
  const { categories } = (await ask('GET', '/requests-approvals/inbox', { token })).body.data;
  expect(categories.supplier_transfer).toContainEqual(expect.objectContaining({ id, current_status: status }));
});

it('tells an owner and the office the same available amount, and takes no request above it', async () => {
  const { id, email } = accountWithRole(service.review.records.accounts, 'Truck Owner');
  const token = await signIn(email);
  const office = (await ask('GET', `/reports/truck-owners/${id}`, { token })).body.data;
  const own = (await ask('GET', '/truck-owner/payout-availability', { token })).body.data;
  expect(own.availableToRequest).toBe(office.available_to_request);
  expect(own.accountBalance - own.reservedForRequests - own.outstanding_employee_loans_total_tzs).toBe(
    own.availableToRequest,
  );
  const request = { client_request_id: 'a', kind: 'withdrawal', purpose: 'Roof', payout_channel: 'internal' };
  const asked = [own.availableToRequest + 1, own.availableToRequest].map((amount) => ({ ...request, amount }));
  for (const [place, body] of asked.entries()) {
    const { status } = await ask('POST', '/truck-owner/payout-requests', { token, key: `${place}`, body });
    expect(status).toBe(place === 0 ? 422 : 200);
  }
});

it("adds no tester's expense to a sum or a report", async () => {
  const { accounts, expenses } = service.review.records;
  const token = await signIn(accountWithRole(accounts, 'Super Admin').email);
  const fuel = expenses.find(({ expense_name, status }) => expense_name === 'Diesel' && status === 'unpaid');
  if (!fuel) throw new Error('There is no unpaid fuel.');
  const paths = [
    '/dashboard/ceo-summary',
    '/stats',
    '/assistant/personal-brief',
    '/trips',
    '/trips/finance-summary',
    `/trips/${fuel.trip_id}/workspace`,
    '/reports/pl-by-registration',
    '/reports/operating-expenses',
    '/reports/financial-exceptions',
    '/reports/diesel-duplicates',
    '/reports/creditors',
    `/delivery-evidence/${fuel.route_id}/expenses`,
    '/hr/shared-costs/expenses?q=diesel',
  ];
  const read = () => Promise.all(paths.map(async (path) => [path, (await ask('GET', path, { token })).body.data]));
  const before = await read();
  expenses.unshift({ ...fuel, id: 'test', expense_date: businessDay(), is_qa: true });
  expect(await read()).toEqual(before);
});

it('has what trucks cost each month among the operating expenses, as indirect costs', async () => {
  const [{ id, amount } = { id: '', amount: 0 }] = service.review.records.monthlyExpenses;
  const { body } = await ask('GET', '/reports/operating-expenses?scope=indirect', { token: await signIn() });
  expect(body.data.rows).toContainEqual(expect.objectContaining({ id, amount, scope: 'indirect' }));
});

it('lets a driver leave for a town that no corridor joins, and has him arrive nowhere before he does', async () => {
  const { accounts, routes } = service.review.records;
  const driver = await signIn(accountWithRole(accounts, 'Driver').email);
  const [trip] = (await ask('GET', '/trips/drivers/me', { token: driver })).body.data;
  await ask('POST', `/routes/${trip.trip_routes[0].id}/start`, { token: driver });
  const { tripProgress } = (await ask('GET', '/command-center', { token: await signIn() })).body.data;
  expect(tripProgress).toContainEqual(expect.objectContaining({ tripId: trip.trip_id, plannedEndDate: null }));

  const onTheRoad = routes.filter(
    ({ status, current_stage }) => status === 'open' && /Loading|Departure|Border/.test(current_stage),
  );
  expect(onTheRoad.filter(({ tracking_summary }) => tracking_summary.arrive_date)).toEqual([]);
});

it('leaves the tracker where it is, whatever is posted', async () => {
  const token = await signIn();
  const route = service.review.records.routes.find(({ status }) => status === 'open');
  const trackedAt = async () => {
    const { vehicles } = (await ask('GET', '/tracking/vehicles/live?names=1', { token })).body.data;
    return vehicles.find(({ name }: { name: string }) => name === route?.truck_registration_number).locationLabel;
  };
  const before = await trackedAt();
  await ask('POST', `/positions/${route?.id}`, { token, body: { position: 'Nakonde', position_date: '2026-03-02' } });
  expect(await trackedAt()).toBe(before);
});
