import { createUser, userForms } from '@/administration/users/users';
import { startMonthlyExpenseDraft } from '@/assistant/money/monthly-expense/monthlyDraft';
import { createCustomer, customerForms } from '@/finance/customers/customers';
import {
  getMonthlyExpenseForm,
  monthlyExpensePostingForm,
  openMonthlyExpenseForm,
} from '@/finance/expenses/monthly/monthlyExpenseForm';
import { monthlyPaymentForms, recordMonthlyExpensePayment } from '@/finance/expenses/monthly/monthlyExpensePayment';
import { submitIndirectExpense } from '@/finance/expenses/monthly/saveMonthlyExpense';
import { getRouteExpenseForm, openExpenseComposer } from '@/finance/expenses/route/routeExpenseForm';
import { saveRouteExpense } from '@/finance/expenses/route/saveRouteExpense';
import { buildInvoicePaymentContext } from '@/finance/invoices/payments/paymentAmounts';
import { createInitialPaymentSource } from '@/finance/invoices/payments/paymentSource';
import {
  EMPTY_INVOICE_PAYMENT,
  invoicePaymentForms,
  submitInvoicePayment,
} from '@/finance/invoices/payments/savePayment';
import { saveStockOrder, stockOrderForms } from '@/finance/orders/form/saveStockOrder';
import { buildStockOrderDraft } from '@/finance/orders/form/stockOrderForm';
import { createOrderPlanDraft } from '@/finance/orders/plans/orderPlansState';
import { createPersonalFinanceRecord } from '@/finance/personal/forms/personalActions';
import { closePersonalForm, getNewPersonalForm, openPersonalForm } from '@/finance/personal/forms/personalForms';
import { getSupplierExpenseForm, toggleSupplierExpenseComposer } from '@/finance/suppliers/composer/supplierComposer';
import {
  addSupplierBalanceEntry,
  balanceEntryForms,
  toggleSupplierBalanceEntry,
} from '@/finance/suppliers/details/manualBalance';
import type { SupplierFormDraft } from '@/finance/suppliers/records/supplierForm';
import { createSupplier, supplierForms } from '@/finance/suppliers/records/supplierWrites';
import { bankAccountForms, createBankAccount } from '@/finance/treasury/accounts/bankAccounts';
import {
  closeMovementForm,
  movementForms,
  openMovementForm,
  submitBankFlowCreate,
} from '@/finance/treasury/movements/accountFlows';
import {
  accountTransferForms,
  cashMovementFormId,
  cashMovementForms,
  openAccountTransferForm,
  openCashMovementForm,
  submitAccountTransfer,
  submitCashMovement,
} from '@/finance/treasury/movements/accountMoney';
import {
  openTransferForm,
  submitBalanceTransfer,
  transferForms,
} from '@/finance/treasury/transfers/balanceTransferForm';
import type { TrailerDraft } from '@/fleet/trucks/forms/trailerDraft';
import type { TruckCreateDraft } from '@/fleet/trucks/forms/truckDrafts';
import { createTruck } from '@/fleet/trucks/list/createTruck';
import { truckCreateForms } from '@/fleet/trucks/list/truckForms';
import { createTrailer, trailerForms } from '@/fleet/trucks/trailers/trailers';
import { createBillPaymentDraft } from '@/hr/bills/billPaymentActions';
import { saveTruck } from '@/records/trucks/truckWrites';
import type { UserFormDraft } from '@/records/users/userForm';
import type { OpenList } from '@/resource-list/contract/openList';
import { closeDatedForm } from '@/resource-list/forms/datedForms';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../test/platform/httpTransport';

const uuid = (end: number) => `6f1c2d3e-0000-4000-8000-00000000000${end}`;
const choice = (end: number) => ({ id: uuid(end), label: `Choice ${end}` });
const ACCOUNT = { id: uuid(1), currency: 'TZS', account_name: 'Till' };
const COST = { id: uuid(2), total_amount: 9000, unpaid_amount: 9000, amount: 9000 };
const YESTERDAY = '2026-03-04';
const PARTY = {
  phone_number: '0711000001',
  email: 'a@maua.test',
  location: 'Tanga',
  contact_person_name: 'Asha',
  contact_person_phone: '0711000002',
  tin: '123-456-789',
  vrn: '40-012345-X',
};
const BANK = {
  bank_name: 'Ziwa',
  branch_name: 'Mbeya',
  branch_code: '077',
  account_name: 'Fuel',
  account_number: '0150-77',
  currency: 'USD',
  swift_bic: 'ZIWATZTZ',
  iban: 'TZ77ZIWA0150077',
};
const USER = {
  role_id: uuid(1),
  additional_role_ids: [uuid(2)],
  first_name: 'Asha',
  middle_name: 'Juma',
  last_name: 'Mushi',
  phone_number: '0711000003',
  gender: 'female',
  email: 'a@harbo.test',
  password: 'Secret-77',
};
const VEHICLE = {
  brand_id: uuid(1),
  owner_id: uuid(2),
  registration_name: uuid(3),
  registration_number: 'T 1 AAA',
};
const TRUCK = {
  ...VEHICLE,
  truck_description: 'Long',
  trailer_id: uuid(4),
  tracking_provider_profile_id: uuid(5),
  gps_device_id: 'G-7',
};

// The navigation would load React Native.
jest.mock('@/core/navigation/navigationRef', () => ({}));
beforeAll(() => jest.useFakeTimers({ now: new Date('2026-03-05T12:00:00') }));
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ method, url }) => ({
    data: { success: true, data: method === 'GET' ? (url.includes(COST.id) ? COST : []) : { id: 'new' } },
  }));
});
afterEach(closeTestLists);

/** The compiler asks for a new field of the form here. Texts in pickers aren't sent. */
type Filled<Draft> = Omit<Draft, `${string}_query`>;

interface NewRecord {
  readonly what: string;
  readonly endpoint: string;
  /** Gives every field a value that differs from the form's default. */
  fill(list: OpenList): void;
  send(list: OpenList): unknown;
  readonly path: string;
  readonly sent: object;
}

const MOVED = { amount: '1,500', date: YESTERDAY, note: 'Tyres' };
const MOVEMENT = { amount: 1500, total_amount: 1500, date: YESTERDAY, status: 'pending', ...noted('Tyres') };

function noted(text: string) {
  return { note: text, notes: text, description: text, reference: 'R7', reference_id: 'R7' };
}

function fillMovement(list: OpenList): void {
  movementForms.getForm(list, NEW_RECORD_ID).updateDraft({
    ...MOVED,
    status: 'pending',
    reference: 'R7',
    method: 'Mobile',
    account: choice(1),
    fromAccount: choice(2),
    toAccount: choice(3),
    supplier: choice(4),
  });
}

function fillAccountTransfer(target: 'bank' | 'supplier') {
  return (list: OpenList) => {
    openAccountTransferForm(list, ACCOUNT);
    accountTransferForms
      .getForm(list, ACCOUNT.id)
      .updateDraft({ ...MOVED, target, toAccount: choice(3), supplier: choice(4) });
  };
}

it.each<NewRecord>([
  {
    what: 'a deposit from the row of an account',
    endpoint: '/bank-accounts',
    fill(list) {
      openCashMovementForm(list, 'deposit', ACCOUNT);
      const typed = { amount: '1,500', date: YESTERDAY, method: 'mobile', notes: 'Tyres' };
      cashMovementForms.getForm(list, cashMovementFormId('deposit', ACCOUNT)).updateDraft(typed);
    },
    send: (list) => submitCashMovement(list, 'deposit', ACCOUNT),
    path: '/cash-deposit',
    sent: { account_id: uuid(1), amount: 1500, date: YESTERDAY, method: 'mobile', notes: 'Tyres' },
  },
  {
    what: 'a transfer from the row of an account',
    endpoint: '/bank-accounts',
    fill: fillAccountTransfer('bank'),
    send: (list) => submitAccountTransfer(list, ACCOUNT),
    path: '/cash-transfers',
    sent: { from_account_id: uuid(1), to_account_id: uuid(3), amount: 1500, date: YESTERDAY, description: 'Tyres' },
  },
  {
    what: 'funds for a supplier from the row of an account',
    endpoint: '/bank-accounts',
    fill: fillAccountTransfer('supplier'),
    send: (list) => submitAccountTransfer(list, ACCOUNT),
    path: '/supplier-topups',
    sent: { from_account_id: uuid(1), supplier_id: uuid(4), amount: 1500, date: YESTERDAY, description: 'Tyres' },
  },
  {
    what: 'a withdrawal',
    endpoint: '/cash-withdraw',
    fill: fillMovement,
    send: submitBankFlowCreate,
    path: '/cash-withdraw',
    sent: { ...MOVEMENT, account_id: uuid(1), method: 'Mobile' },
  },
  {
    what: 'a transfer between accounts',
    endpoint: '/cash-transfer',
    fill: fillMovement,
    send: submitBankFlowCreate,
    path: '/cash-transfer',
    sent: { ...MOVEMENT, from_account_id: uuid(2), to_account_id: uuid(3) },
  },
  {
    what: 'a top-up',
    endpoint: '/supplier-topups',
    fill: fillMovement,
    send: submitBankFlowCreate,
    path: '/supplier-topups',
    sent: { ...MOVEMENT, from_account_id: uuid(2), supplier_id: uuid(4) },
  },
  {
    what: 'a transfer between suppliers',
    endpoint: '/balance-transfer',
    fill: (list) =>
      transferForms.getForm(list, NEW_RECORD_ID).updateDraft({ ...MOVED, from: choice(1), to: choice(2) }),
    send: (list) => submitBalanceTransfer(list, null),
    path: '/balance-transfers',
    sent: {
      from_supplier_id: uuid(1),
      to_supplier_id: uuid(2),
      amount: '1500',
      date: YESTERDAY,
      description: 'Tyres',
    },
  },
  {
    what: 'a part of an indirect cost',
    endpoint: '/monthly-expenses',
    fill: (list) =>
      monthlyPaymentForms
        .getForm(list, COST.id)
        .open({ amount: '1,500', payment_date: YESTERDAY, description: 'Part', paidBefore: null }),
    send: (list) => recordMonthlyExpensePayment(list, COST, list.reload),
    path: `/monthly-expense-payments/${COST.id}`,
    sent: { amount_paid: 1500, payment_date: YESTERDAY, description: 'Part' },
  },
  {
    what: 'a part of an invoice, with its VAT',
    endpoint: '/invoices',
    fill: (list) =>
      invoicePaymentForms.getForm(list, COST.id).open({
        ...EMPTY_INVOICE_PAYMENT,
        invoiceId: COST.id,
        account: choice(3),
        supplier: choice(4),
        payment_date: YESTERDAY,
        description: 'Part',
        include_vat_on_bank_deposit: true,
        amount_paid: '1,500',
        basis: buildInvoicePaymentContext({}, { tzs: 9000, usd: 0 }),
      }),
    send: (list) => submitInvoicePayment(list, COST.id, () => {}, list.reload),
    path: `/transactions/${COST.id}`,
    sent: {
      payment_type_id: 'bank',
      account_id: uuid(3),
      payment_date: YESTERDAY,
      description: 'Part',
      include_vat_on_bank_deposit: true,
      amount_paid: 1500,
      amount_paid_usd: 0,
    },
  },
  {
    what: 'a cost on a route',
    endpoint: '/expenses',
    fill(list) {
      openExpenseComposer(list);
      getRouteExpenseForm(list).updateDraft({
        route_id: uuid(1),
        truck_filter_id: uuid(2),
        expense_type_id: '4',
        supplier_id: uuid(5),
        amount: '1,500',
        expense_date: YESTERDAY,
        description: 'Tyres',
      });
    },
    send: (list) => saveRouteExpense(list, 'save'),
    path: '/expenses',
    sent: {
      route_id: uuid(1),
      expense_type_id: '4',
      supplier_id: uuid(5),
      item_number: 1,
      item_price: 1500,
      total_amount: 1500,
      expense_currency: 'tzs',
      expense_date: YESTERDAY,
      description: 'Tyres',
      payment_intent: 'unpaid',
      invoice_payment_from_customer: false,
    },
  },
  {
    what: 'an indirect cost of a truck',
    endpoint: '/monthly-expenses',
    fill(list) {
      openMonthlyExpenseForm(list);
      getMonthlyExpenseForm(list).updateDraft({
        truck_id: uuid(1),
        supplier_id: uuid(2),
        month: '11',
        amount: '1,500',
        expense_name: 'Permit',
        expense_date: YESTERDAY,
        description: 'Tanga',
      });
    },
    send: submitIndirectExpense,
    path: '/monthly-expenses',
    sent: {
      truck_id: uuid(1),
      supplier_id: uuid(2),
      month: 11,
      amount: 1500,
      expense_name: 'Permit',
      expense_date: YESTERDAY,
      description: 'Tanga',
      payment_intent: 'unpaid',
    },
  },
  {
    what: 'a personal expense',
    endpoint: '/personal-expenses',
    fill(list) {
      openPersonalForm(list, {
        description: 'School',
        owner_id: uuid(1),
        supplier_id: uuid(2),
        amount: '1,500',
        recordDate: YESTERDAY,
      });
    },
    send: createPersonalFinanceRecord,
    path: '/personal-expenses',
    sent: {
      description: 'School',
      owner_id: uuid(1),
      supplier_id: uuid(2),
      amount: 1500,
      expense_date: YESTERDAY,
      payment_intent: 'unpaid',
    },
  },
  {
    what: 'an order of stock',
    endpoint: '/stock-orders',
    fill: (list) =>
      stockOrderForms.getForm(list, NEW_RECORD_ID).open({
        ...buildStockOrderDraft({}),
        supplier: choice(1),
        person: choice(2),
        date: YESTERDAY,
        description: 'Tyres',
        lines: [{ key: 0, item: choice(3), qty: '2.5', price: '600' }],
      }),
    send: (list) => saveStockOrder(list, NEW_RECORD_ID),
    path: '/stock-orders',
    sent: {
      order_type: 'stock',
      supplier_id: uuid(1),
      order_person: uuid(2),
      order_date: YESTERDAY,
      description: 'Tyres',
      ordered_items: [{ id: uuid(3), quantity: 2.5, price: 600, total_price: 1500 }],
      total_order_price: 1500,
    },
  },
  {
    what: 'the balance of a supplier',
    endpoint: '/suppliers',
    fill: (list) =>
      balanceEntryForms
        .getForm(list, COST.id)
        .open({ amount: '1,500', date: YESTERDAY, description: 'Opening', currency: 'USD' }),
    send: (list) => addSupplierBalanceEntry(list, COST, list.reload),
    path: `/supplier-balances/${COST.id}`,
    sent: { amount: 1500, date: YESTERDAY, description: 'Opening', currency: 'USD' },
  },
  {
    what: 'a customer',
    endpoint: '/customers',
    fill: (list) =>
      customerForms.getForm(list, NEW_RECORD_ID).open({ ...PARTY, customer_name: 'Maua', customer_type: 'company' }),
    send: createCustomer,
    path: '/customers',
    sent: { ...PARTY, customer_name: 'Maua', customer_type: 'company' },
  },
  {
    what: 'a supplier',
    endpoint: '/suppliers',
    fill: (list) =>
      supplierForms.getForm(list, NEW_RECORD_ID).updateDraft({
        ...PARTY,
        supplier_name: 'Fundi',
        supplier_type: 'company',
        balance_books: 'usd',
        allow_negative_expense_payments: true,
      } satisfies Filled<SupplierFormDraft>),
    send: createSupplier,
    path: '/suppliers',
    sent: {
      ...PARTY,
      supplier_name: 'Fundi',
      supplier_type: 'company',
      balance_books: 'usd',
      allow_negative_expense_payments: true,
    },
  },
  {
    what: 'a user',
    endpoint: '/users',
    fill: (list) => userForms.getForm(list, NEW_RECORD_ID).updateDraft(USER satisfies Filled<UserFormDraft>),
    send: createUser,
    path: '/users',
    sent: USER,
  },
  {
    what: 'an account',
    endpoint: '/bank-accounts',
    fill: (list) => bankAccountForms.getForm(list, NEW_RECORD_ID).open({ ...BANK, initial_balance: '1,500' }),
    send: createBankAccount,
    path: '/bank-accounts',
    sent: { ...BANK, initial_balance: 1500 },
  },
  {
    what: 'a trailer',
    endpoint: '/trailers',
    fill: (list) =>
      trailerForms
        .getForm(list, NEW_RECORD_ID)
        .updateDraft({ ...VEHICLE, trailer_value: '1,500', trailer_decription: 'Flat' } satisfies Filled<TrailerDraft>),
    send: createTrailer,
    path: '/trailers',
    sent: { ...VEHICLE, trailer_value: 1500, trailer_decription: 'Flat' },
  },
  {
    what: 'a truck',
    endpoint: '/trucks',
    fill: (list) =>
      truckCreateForms
        .getForm(list, NEW_RECORD_ID)
        .updateDraft({ ...TRUCK, truck_value: '1,500', isTakenOver: true } satisfies Filled<TruckCreateDraft>),
    send: createTruck,
    path: '/trucks',
    sent: { ...TRUCK, truck_value: 1500, take_trailer_from_other_truck: true },
  },
])('$what goes out as it was filled in, and only once', async ({ endpoint, fill, send, path, sent }) => {
  const list = openTestList({ endpoint });
  fill(list);
  void send(list);
  await jest.advanceTimersByTimeAsync(10_000);
  void send(list);
  await jest.advanceTimersByTimeAsync(10_000);
  const written = sentRequests.filter(({ method }) => method !== 'GET');
  expect(written[0]?.url).toBe(path);
  const [first, ...others] = written.map(({ body }) => withoutKeys(Object(body)));
  expect(first).toEqual(sent);
  expect(others).not.toContainEqual(sent);
});

it('sends all facts of a truck when one of them changes, because the server only accepts whole trucks', async () => {
  // The trailer has its own endpoint, and GPS facts are only sent if they change.
  const { trailer_id, tracking_provider_profile_id, gps_device_id, ...facts } = TRUCK;
  void saveTruck('token', { ...TRUCK, id: uuid(9), registration_name_id: TRUCK.registration_name }, {});
  await jest.advanceTimersByTimeAsync(10_000);
  expect(sentRequests.at(-1)?.body).toMatchObject(facts);
});

function withoutKeys(body: object): object {
  const keys = ['id', 'client_request_id', 'client_request_key'];
  return Object.fromEntries(Object.entries(body).filter(([name]) => !keys.includes(name)));
}

it.each([
  ['a payment of an invoice', () => createInitialPaymentSource().payment_date],
  ['a payment of bills', () => createBillPaymentDraft().paidOn],
  ['the installments of an order', () => createOrderPlanDraft().firstDate],
  ['a monthly cost by chat', () => startMonthlyExpenseDraft('').date],
  ['the month of a cost by chat', () => `2026-0${startMonthlyExpenseDraft('').month}-01`],
])("%s starts with the company's day, even if it is still yesterday in UTC and on the device", (_what, readDay) => {
  const noon = Date.now();
  jest.setSystemTime(new Date('2026-04-01T01:30:00+03:00'));
  expect(readDay()).toBe('2026-04-01');
  jest.setSystemTime(noon);
});

const SUPPLIER = { id: uuid(5) };
const toggleBalanceEntry = (list: OpenList) => void toggleSupplierBalanceEntry(list, SUPPLIER, async () => {});
const toggleBill = (list: OpenList) => toggleSupplierExpenseComposer(list, SUPPLIER);
const leaveMonthlyExpense = (list: OpenList) => monthlyExpensePostingForm.shell?.leave(list);

it.each([
  {
    what: 'a monthly expense',
    endpoint: '/monthly-expenses',
    open: openMonthlyExpenseForm,
    leave: leaveMonthlyExpense,
    proposed(list: OpenList) {
      const { month, expense_date, payment } = getMonthlyExpenseForm(list).state.draft;
      return [expense_date, payment.payDate, `2027-0${month}-03`];
    },
  },
  {
    what: 'a personal expense',
    endpoint: '/personal-expenses',
    open: openPersonalForm,
    leave: closePersonalForm,
    proposed: (list: OpenList) => [getNewPersonalForm(list).state.draft.payment.payDate],
  },
  {
    what: 'a transfer between accounts',
    endpoint: '/cash-transfer',
    open: openMovementForm,
    leave: closeMovementForm,
    proposed: (list: OpenList) => [movementForms.getForm(list, NEW_RECORD_ID).state.draft.date],
  },
  {
    what: 'a transfer between suppliers',
    endpoint: '/balance-transfers',
    open: openTransferForm,
    leave: (list: OpenList) => closeDatedForm(transferForms.getForm(list, NEW_RECORD_ID), 'date'),
    proposed: (list: OpenList) => [transferForms.getForm(list, NEW_RECORD_ID).state.draft.date],
  },
  {
    what: "a supplier's balance",
    endpoint: '/suppliers',
    open: toggleBalanceEntry,
    leave: toggleBalanceEntry,
    proposed: (list: OpenList) => [balanceEntryForms.getForm(list, SUPPLIER.id).state.draft.date],
  },
  {
    what: "a supplier's bill",
    endpoint: '/suppliers',
    open: toggleBill,
    leave: toggleBill,
    proposed: (list: OpenList) => [getSupplierExpenseForm(list, SUPPLIER).state.draft.expense_date],
  },
])('the form for $what, left before New Year, proposes today after it', ({ endpoint, open, leave, proposed }) => {
  const noon = Date.now();
  jest.setSystemTime(new Date('2026-12-30T12:00:00+03:00'));
  const list = openTestList({ endpoint });
  open(list);
  leave(list);
  jest.setSystemTime(new Date('2027-01-03T12:00:00+03:00'));
  open(list);
  expect(new Set(proposed(list))).toEqual(new Set(['2027-01-03']));
  jest.setSystemTime(noon);
});

it('a monthly expense with a chosen date is still for that month when its form opens again', () => {
  const noon = Date.now();
  jest.setSystemTime(new Date('2027-01-31T12:00:00+03:00'));
  const list = openTestList({ endpoint: '/monthly-expenses' });
  openMonthlyExpenseForm(list);
  getMonthlyExpenseForm(list).updateDraft({ expense_date: '2027-01-05' });
  leaveMonthlyExpense(list);
  jest.setSystemTime(new Date('2027-02-01T12:00:00+03:00'));
  openMonthlyExpenseForm(list);
  expect(getMonthlyExpenseForm(list).state.draft).toMatchObject({ month: '1', expense_date: '2027-01-05' });
  jest.setSystemTime(noon);
});

it.each([
  {
    what: 'a transfer',
    endpoint: '/cash-transfer',
    open: openMovementForm,
    fill: (list: OpenList) =>
      movementForms
        .getForm(list, NEW_RECORD_ID)
        .updateDraft({ fromAccount: choice(1), toAccount: choice(2), amount: '1,500' }),
    send: submitBankFlowCreate,
    leave: closeMovementForm,
  },
  {
    what: 'a monthly expense',
    endpoint: '/monthly-expenses',
    open: openMonthlyExpenseForm,
    fill: (list: OpenList) =>
      getMonthlyExpenseForm(list).updateDraft({ truck_id: uuid(1), amount: '1,500', expense_name: 'Permit' }),
    send: submitIndirectExpense,
    leave: leaveMonthlyExpense,
  },
  {
    what: 'a personal expense',
    endpoint: '/personal-expenses',
    open: openPersonalForm,
    fill(list: OpenList) {
      const { state, updateDraft } = getNewPersonalForm(list);
      const payment = { ...state.draft.payment, intent: 'record_payment', sourceId: uuid(3), amount: '1,500' } as const;
      const cost = { description: 'School', owner_id: uuid(1), supplier_id: uuid(2), amount: '1,500' };
      updateDraft({ ...cost, recordDate: YESTERDAY, payment });
    },
    send: createPersonalFinanceRecord,
    leave: closePersonalForm,
  },
])('after a lost answer, $what stays the same, even if it is sent again on the next day', async (form) => {
  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  const list = openTestList({ endpoint: form.endpoint });
  form.open(list);
  form.fill(list);
  void form.send(list);
  await jest.advanceTimersByTimeAsync(60_000);
  form.leave(list);
  await jest.advanceTimersByTimeAsync(24 * 60 * 60_000);
  form.open(list);
  void form.send(list);
  await jest.advanceTimersByTimeAsync(60_000);
  const written = sentRequests.filter(({ method }) => method !== 'GET').map(({ body }) => JSON.stringify(body));
  expect(written.length).toBeGreaterThan(1);
  expect(new Set(written).size).toBe(1);
});
