import { deleteMasterDataRecord } from '@/administration/master-data/masterData';
import { toggleUserActive } from '@/administration/users/users';
import { deleteCustomer, toggleCustomerStatus } from '@/finance/customers/customers';
import { deleteMonthlyExpense } from '@/finance/expenses/monthly/monthlyExpenseActions';
import { readExpensePlan } from '@/finance/expenses/plans/expensePlan';
import { createExpensePlansViewModel } from '@/finance/expenses/plans/expensePlansViewModel';
import { deleteRouteExpense as deleteListedExpense } from '@/finance/expenses/route/routeExpenseActions';
import { confirmAndDeleteInvoice } from '@/finance/invoices/edit/invoiceActions';
import { createLongDueViewModel } from '@/finance/long-due-orders/longDueViewModel';
import { payDueOrders } from '@/finance/long-due-orders/payDueOrders';
import { deleteStockOrder } from '@/finance/orders/form/deleteStockOrder';
import { readOrderPaymentPlan } from '@/finance/orders/plans/orderPlan';
import { createOrderPlanDraft } from '@/finance/orders/plans/orderPlansState';
import { createOrderPlansViewModel } from '@/finance/orders/plans/orderPlansViewModel';
import { cancelPlan, payAllDueForSupplier, payPlanInstallment } from '@/finance/orders/plans/payInstallments';
import { createPlan } from '@/finance/orders/plans/savePlans';
import { deletePersonalFinanceRecord } from '@/finance/personal/forms/personalActions';
import { getSupplierLedger, supplierLedgerSlice } from '@/finance/suppliers/ledger/supplierLedger';
import { closeSupplierTrip } from '@/finance/suppliers/list/closeSupplierTrip';
import {
  fixExpenseOverpayment,
  fixSelectedOverpayments,
  selectOverpaidExpenses,
} from '@/finance/suppliers/overpaid/fixOverpaid';
import { deleteSupplier, toggleSupplierActive } from '@/finance/suppliers/records/supplierWrites';
import { deleteBankAccount, toggleBankAccountStatus } from '@/finance/treasury/accounts/bankAccounts';
import { deleteCashMovement } from '@/finance/treasury/movements/cashCorrections';
import { deleteStatementLine } from '@/finance/treasury/statement/statementCorrections';
import { deleteTransfer } from '@/finance/treasury/transfers/transferCorrections';
import { runListRouteStatusAction } from '@/fleet/tracking/list/routeStatusActions';
import { postCurrentGpsPosition } from '@/fleet/tracking/rows/trackingWrites';
import { deleteRouteExpense } from '@/fleet/trips/expenses/expenseFormActions';
import { confirmAndRunLifecycleAction } from '@/fleet/trips/forms/confirmAndRunLifecycleAction';
import { reopenTripRoute } from '@/fleet/trips/forms/reopenRoute';
import { createTripsViewModel } from '@/fleet/trips/screen/tripsViewModel';
import { createDocumentsViewModel } from '@/fleet/truck-documents/documentsViewModel';
import { readDocumentTruck } from '@/fleet/truck-documents/documentVehicles';
import { deactivateTruck } from '@/fleet/trucks/list/truckEdits';
import { deleteTrailer } from '@/fleet/trucks/trailers/trailers';
import {
  deleteTruckExpense,
  openExpenseVoidForm,
  reopenRouteForExpense,
  updateVoidReason,
  voidUnpaidExpense,
} from '@/fleet/trucks/workspace/truckExpenseActions';
import { createTrucksViewModel } from '@/fleet/trucks/workspace/trucksViewModel';
import { createTruckWorkspaceViewModel } from '@/fleet/trucks/workspace/truckWorkspaceViewModel';
import { createEmployeeRemovalViewModel } from '@/hr/employees/profile/employeeRemovalViewModel';
import { readOverstayLocation } from '@/hr/mileage-setup/driverPayRates';
import { createMileageSetupViewModel } from '@/hr/mileage-setup/mileageSetupViewModel';
import { readMileageTemplate } from '@/hr/mileage-setup/template';
import { currentDialog } from '@/platform/dialogs';
import { readTruckDocument } from '@/records/trucks/truckDocument';
import { buildBankStatementDisplayRows } from '@/reports/bank/statementDisplayRows';
import type { RowAction } from '@/resource-list/contract/cardHeader';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';

type Press = () => unknown;

const TOKEN = 'token';
const ID = '6f1c2d3e-0000-4000-8000-000000000001';
const RECORD = { id: ID, status: 'active', is_active: 1, total_amount: 900, unpaid_amount: 900, supplier_id: 's1' };
const [DEPOSIT] = buildBankStatementDisplayRows([{ ...RECORD, category: 'deposit' }]);
const OVERPAID = { ...RECORD, paid_amount: 1000, unpaid_amount: 0 };
const TRIP = { trip: { id: 't1' }, tripId: 't1', route: { id: 'r1' }, routeId: 'r1', expense: RECORD };
const INSURANCE = { id: 'd1', label: 'Insurance' };
const LACKING = { truck: readDocumentTruck({ id: 'k1' }), label: 'T 1 AAA', missing: [INSURANCE] };
const HOST = { onMessage() {}, goTo() {} };

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  const found = { ...RECORD, available: true, place: 'Mbeya' };
  answerRequests(({ method }) => ({ data: { success: true, data: method === 'GET' ? [RECORD] : found } }));
});
afterEach(() => {
  closeTestLists();
  while (currentDialog()) choose('no');
});

const settle = () => jest.advanceTimersByTimeAsync(5000);

/** Presses a button on the card of a record in a list. */
function onRow(endpoint: string, press: RowAction, record: object = {}): Press {
  return () => {
    const list = openTestList({ endpoint });
    return press(list, { ...RECORD, ...record }, list.reload);
  };
}

function onTrips(press: (viewModel: ReturnType<typeof createTripsViewModel>) => unknown): Press {
  return () => press(createTripsViewModel(TOKEN));
}

function onTruck(press: (viewModel: ReturnType<typeof createTruckWorkspaceViewModel>) => unknown): Press {
  return () => press(createTruckWorkspaceViewModel(createTrucksViewModel(TOKEN, 'u1')));
}

function onPlans(press: typeof cancelPlan): Press {
  return async () => {
    const viewModel = createOrderPlansViewModel();
    viewModel.open({ token: TOKEN, supplierId: 's1', status: 'all', registration: '' });
    viewModel.store.setState({ arePlansLoaded: true });
    await press(viewModel, { supplierName: 'A' }, readOrderPaymentPlan({ ...RECORD, order_id: 'o1' }));
  };
}

const papers = () => createDocumentsViewModel(TOKEN, 'k1', 'all', 'T 1 AAA');
const mileage = () => createMileageSetupViewModel(TOKEN, HOST);

it.each<readonly [question: string, press: Press]>([
  ['Deactivate user', onRow('/users', toggleUserActive)],
  ['Delete Records', onRow('/stock-items', deleteMasterDataRecord)],
  ['Deactivate Customer', onRow('/customers', toggleCustomerStatus)],
  ['Delete Customer', onRow('/customers', deleteCustomer)],
  ['Deactivate supplier', onRow('/suppliers', toggleSupplierActive)],
  ['Delete supplier', onRow('/suppliers', deleteSupplier)],
  ['Fix extra payment', onRow('/suppliers', fixExpenseOverpayment, OVERPAID)],
  [
    'Fix all selected',
    onRow('/suppliers', (list, _row, reload) => {
      list.write(supplierLedgerSlice, { ledgers: { s1: { ...getSupplierLedger(list, 's1'), rows: [OVERPAID] } } });
      selectOverpaidExpenses(list, [OVERPAID]);
      return fixSelectedOverpayments(list, 's1', reload);
    }),
  ],
  ['Funga trip', onRow('/suppliers', (list, _row, reload) => closeSupplierTrip(list, 't1', reload))],
  ['Delete Invoice', onRow('/invoices', confirmAndDeleteInvoice)],
  ['Delete Expense', onRow('/expenses', deleteListedExpense)],
  ['Delete indirect expense', onRow('/monthly-expenses', deleteMonthlyExpense)],
  ['Delete Personal Expense', onRow('/personal-expenses', deletePersonalFinanceRecord)],
  ['Delete order', onRow('/stock-orders', deleteStockOrder)],
  ['Deactivate Bank Account', onRow('/bank-accounts', toggleBankAccountStatus)],
  ['Delete Bank Account', onRow('/bank-accounts', deleteBankAccount)],
  ['Futa transaction', onRow('/bank-accounts', (list) => DEPOSIT && deleteStatementLine(list, 'a1', DEPOSIT))],
  ['Delete Cash Deposit', onRow('/cash-deposit', deleteCashMovement)],
  ['Delete Balance Transfer', onRow('/balance-transfers', deleteTransfer)],
  ['Deactivate truck', onRow('/trucks', deactivateTruck)],
  ['Delete trailer', onRow('/trailers', deleteTrailer)],
  ['Close Route', onRow('/reports/tracking', (list, row) => runListRouteStatusAction(list, row, 'close'))],
  ['Fail Route', onRow('/reports/tracking', (list, row) => runListRouteStatusAction(list, row, 'fail'))],
  ['Current GPS Location', onRow('/reports/tracking', postCurrentGpsPosition)],
  [
    'Review payment plan',
    onPlans((viewModel, host) => {
      viewModel.store.setState({ selection: new Map([[ID, 900]]), form: { ...createOrderPlanDraft(), amount: '300' } });
      return createPlan(viewModel, host);
    }),
  ],
  ['Pay installment', onPlans(payPlanInstallment)],
  ['Pay due installments', onPlans(payAllDueForSupplier)],
  ['Cancel plan', onPlans(cancelPlan)],
  ['Cancel plan', () => createExpensePlansViewModel().cancelPlan(TOKEN, readExpensePlan(RECORD))],
  ['Pay orders', () => payDueOrders(createLongDueViewModel(TOKEN), [RECORD])],
  ['Delete Expense', onTrips((viewModel) => deleteRouteExpense(viewModel, TRIP))],
  ['Reopen route', onTrips((viewModel) => reopenTripRoute(viewModel, TRIP))],
  ['Complete Trip', onTrips((viewModel) => confirmAndRunLifecycleAction(viewModel, 'complete', { id: 't1' }))],
  ['Delete expense', onTruck((viewModel) => deleteTruckExpense(viewModel, 'k1', RECORD))],
  [
    'Void unpaid expense',
    onTruck((viewModel) => {
      openExpenseVoidForm(viewModel, RECORD);
      updateVoidReason(viewModel, ID, 'Entered twice');
      return voidUnpaidExpense(viewModel, 'k1', RECORD);
    }),
  ],
  ['Reopen route', onTruck((viewModel) => reopenRouteForExpense(viewModel, 'k1', RECORD, 'r1'))],
  ['Delete document?', () => papers().deleteDocument(readTruckDocument(RECORD))],
  ['Ignore this requirement?', () => papers().ignoreMissing(LACKING, INSURANCE)],
  ['Ignore all requirements for this truck?', () => papers().ignoreAllMissing(LACKING)],
  ['Remove template', () => mileage().removeTemplate(readMileageTemplate(RECORD))],
  ['Deactivate overstay location', () => mileage().deactivate(readOverstayLocation(RECORD))],
  [
    'Archive / Deactivate',
    async () => {
      const viewModel = createEmployeeRemovalViewModel(
        TOKEN,
        { employeeId: 'e1', name: 'Asha', code: 'E1', onRemoved() {} },
        () => {},
      );
      await viewModel.ask();
      await viewModel.remove();
    },
  ],
])('%s: no changes nothing, yes does', async (question, press) => {
  expect(await writtenAfter('no', press, question)).toEqual([]);
  expect(await writtenAfter('yes', press, question)).not.toEqual([]);
});

async function writtenAfter(answer: 'yes' | 'no', press: Press, question: string): Promise<readonly string[]> {
  void press();
  await settle();
  expect(currentDialog()?.title).toBe(question);
  const before = sentRequests.length;
  choose(answer);
  await settle();
  // Closes the messages about the result.
  while (currentDialog()) {
    choose('no');
    await settle();
  }
  return sentRequests.slice(before).flatMap(({ method, url }) => (method === 'GET' ? [] : `${method} ${url}`));
}

function choose(answer: 'yes' | 'no'): void {
  const dialog = currentDialog();
  dialog?.choices.filter(({ tone }) => (tone === 'cancel') === (answer === 'no')).forEach(dialog.answer);
}
