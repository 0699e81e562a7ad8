import { inspect } from 'node:util';

import { createDieselRequestViewModel } from '@/driver/diesel/dieselRequestViewModel';
import { createLoadingWaitViewModel } from '@/driver/money/loadingWaitViewModel';
import { createApprovalsViewModel } from '@/finance/approvals/approvalsViewModel';
import { readCargoJobs } from '@/finance/cargo-jobs/cargoJobs';
import { createCargoViewModel } from '@/finance/cargo-jobs/cargoViewModel';
import { invoiceSelectionSlice } from '@/finance/invoices/list/invoiceSelection';
import { createOrderPlansViewModel } from '@/finance/orders/plans/orderPlansViewModel';
import { createPaymentViewModel } from '@/finance/payments/workspace/paymentViewModel';
import { createStaffExpenseViewModel } from '@/finance/staff-expenses/staffExpenseViewModel';
import { overpaymentFixSlice } from '@/finance/suppliers/overpaid/fixOverpaid';
import { paySelectionSlice } from '@/finance/suppliers/payments/paySelection';
import { createMaintenanceViewModels } from '@/fleet/maintenance/maintenanceViewModels';
import { createPlannerNoticeStore } from '@/fleet/planner/plannerNoticeStore';
import { readPlannerTask } from '@/fleet/planner/plannerTask';
import { createTasksViewModel } from '@/fleet/planner/tasksViewModel';
import { openInvoiceForm, updateRouteInvoiceDraft } from '@/fleet/trips/invoices/invoiceFormActions';
import { createTripsViewModel } from '@/fleet/trips/screen/tripsViewModel';
import { createDocumentsViewModel } from '@/fleet/truck-documents/documentsViewModel';
import { createRenewalViewModel } from '@/fleet/truck-documents/renewalViewModel';
import { createPayrollViewModel } from '@/hr/payroll/summary/payrollViewModel';
import { typedPayRequest } from '@/hr/self-service/typedPayRequest';
import { createMileageApprovalsViewModel } from '@/hr/shell/mileage-approvals/mileageApprovalsViewModel';
import { readMileageRequest } from '@/hr/shell/mileage-approvals/mileageRequests';
import { readTruckDocument } from '@/records/trucks/truckDocument';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';

const TOKEN = 'token';
const LEFT = 'left over';
const tell = () => {};
const vehicle = (id: string) => ({ kind: 'truck', id, label: id, detail: '' }) as const;
const documents = () => createDocumentsViewModel(TOKEN, '', 'expired', '');
const choice = (id: string) => ({ id, label: id });
const plansOf = (supplierId: string) => ({ token: TOKEN, supplierId, status: 'all', registration: '' }) as const;

// These modules would load React Native.
jest.mock('@/core/navigation/navigationRef', () => ({}));
jest.mock('@/ui/pages/Notice', () => ({ NOTHING_TOLD: {} }));
beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(() => ({ data: { success: true, data: [] } }));
});
afterEach(closeTestLists);

function staffExpenses() {
  const rights = { enters: true, approvesExpenses: false, approvesPayments: false, approvesTransfers: false };
  return createStaffExpenseViewModel(TOKEN, rights);
}

interface Work {
  readonly store: { getState(): unknown };
  /** Ends the work. After that, nothing typed or selected may be left. */
  end(): unknown;
}

it.each<readonly [what: string, begin: () => Work]>([
  [
    'for a cargo job when another one is opened',
    () => {
      const viewModel = createCargoViewModel(TOKEN);
      const [first = null, second] = readCargoJobs({ jobs: [{ id: 'j1' }, { id: 'j2' }] });
      viewModel.store.setState({ selected: first, charge: { kind: 'clearing', quantity: '3', rate: LEFT } });
      return { store: viewModel.store, end: () => second && viewModel.refreshJob(second) };
    },
  ],
  [
    'for the orders of a supplier when another one is chosen',
    () => {
      const viewModel = createOrderPlansViewModel();
      viewModel.open(plansOf('s1'));
      viewModel.store.setState({ selection: new Map([[LEFT, 900]]), planIdsToPay: new Set([LEFT]) });
      return { store: viewModel.store, end: () => viewModel.open(plansOf('s2')) };
    },
  ],
  [
    'for the service of a truck when another one is chosen',
    () => {
      const viewModels = createMaintenanceViewModels(
        TOKEN,
        { canManage: true, canApprove: true, canPost: true },
        false,
      );
      viewModels.chooseVehicle(vehicle('k1'));
      viewModels.service.change({ odometer: LEFT });
      return { store: viewModels.service.store, end: () => viewModels.chooseVehicle(vehicle('k2')) };
    },
  ],
  [
    'for a tyre of a truck when another one is chosen',
    () => {
      const viewModels = createMaintenanceViewModels(
        TOKEN,
        { canManage: true, canApprove: true, canPost: true },
        false,
      );
      viewModels.tyres.store.setState({ selectedId: LEFT, target: { carrier: vehicle('k1'), position: LEFT } });
      return { store: viewModels.tyres.store, end: () => viewModels.chooseVehicle(vehicle('k2')) };
    },
  ],
  [
    'among papers when others are listed',
    () => {
      const viewModel = documents();
      viewModel.store.setState({ selected: new Set([LEFT]) });
      return { store: viewModel.store, end: () => viewModel.setFilter('missing') };
    },
  ],
  [
    'among papers when they are renewed',
    () => {
      const viewModel = documents();
      const renewals = createRenewalViewModel(viewModel);
      viewModel.store.setState({ selected: new Set([LEFT]) });
      renewals.open([readTruckDocument({ id: LEFT, truck_id: 'k1' })]);
      return { store: viewModel.store, end: renewals.save };
    },
  ],
  [
    'among requests when others are listed',
    () => {
      const viewModel = createApprovalsViewModel(TOKEN, tell);
      viewModel.store.setState({ selection: new Set([LEFT]) });
      return { store: viewModel.store, end: () => viewModel.choose('diesel_fuel') };
    },
  ],
  [
    'among payments when others are listed',
    () => {
      const viewModel = createPaymentViewModel();
      viewModel.store.setState({ selected: new Set([LEFT]) });
      return { store: viewModel.store, end: () => viewModel.chooseTab('transfers') };
    },
  ],
  [
    'among salaries when another month is chosen',
    () => {
      const viewModel = createPayrollViewModel(TOKEN, '2026-02', tell);
      viewModel.store.setState({
        employeeId: LEFT,
        selected: [LEFT],
        correction: { field: 'salary', amount: LEFT, note: LEFT },
      });
      return { store: viewModel.store, end: () => viewModel.chooseMonth('2026-03') };
    },
  ],
  [
    'for the mileage of a driver when that of another one is paid',
    () => {
      const viewModel = createMileageApprovalsViewModel(TOKEN, { status: 'approved', noticedId: '' }, tell);
      void viewModel.openPayment(readMileageRequest({ id: 'm1' }));
      viewModel.store.setState({ amount: LEFT });
      return { store: viewModel.store, end: () => viewModel.openPayment(readMileageRequest({ id: 'm2' })) };
    },
  ],
  [
    'for the route of a truck when an expense is for another truck',
    () => {
      const viewModel = staffExpenses();
      viewModel.change({ chargeTo: 'trip', truck: choice('k1') });
      viewModel.change({ route: LEFT });
      return { store: viewModel.store, end: () => viewModel.change({ truck: choice('k2') }) };
    },
  ],
  [
    'in the invoice of a route when another route gets its invoice',
    () => {
      const viewModel = createTripsViewModel(TOKEN);
      viewModel.start();
      openInvoiceForm(viewModel, 'r1');
      updateRouteInvoiceDraft(viewModel, { invoice_number: LEFT });
      return { store: { getState: () => viewModel.read().forms }, end: () => openInvoiceForm(viewModel, 'r2') };
    },
  ],
  [
    'in a list when another user signs in',
    () => {
      const list = openTestList({ endpoint: '/suppliers' });
      const selection = new Set([LEFT]);
      list.write(paySelectionSlice, { supplierPaySelection: selection });
      list.write(overpaymentFixSlice, { fixSelection: selection });
      list.write(invoiceSelectionSlice, { invoiceSelection: selection });
      const getState = () => [
        list.read(paySelectionSlice),
        list.read(overpaymentFixSlice),
        list.read(invoiceSelectionSlice),
      ];
      return { store: { getState }, end: () => list.change({ userId: '8' }) };
    },
  ],
])('nothing stays typed or selected %s', async (_what, begin) => {
  const { store, end } = begin();
  expect(inspect(store.getState(), { depth: 5 })).toContain(LEFT);
  void end();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(inspect(store.getState(), { depth: 5 })).not.toContain(LEFT);
});

interface Form {
  save(): unknown;
  type(text: string): void;
  /** What the form shows as not saved yet. */
  read(): string;
}

it.each<readonly [what: string, fill: () => Form]>([
  [
    'a request to HR',
    () => {
      const request = typedPayRequest(TOKEN);
      request.updateDraft({ amount: '5,000', reason: 'School' });
      const own = { getLoaded: () => [], reload: async () => {}, formatRequest: () => '' };
      return {
        save: () => request.send({}, own, (_, en) => en),
        type: (reason) => request.updateDraft({ reason }),
        read: () => request.store.getState().draft.reason,
      };
    },
  ],
  [
    'diesel',
    () => {
      const viewModel = createDieselRequestViewModel({ token: TOKEN, truckId: 'k1', tripId: 't1', routeId: 'r1' });
      viewModel.type({ litres: '300', reason: 'Long way round' });
      return {
        save: () => viewModel.send((_, en) => en),
        type: (additional) => viewModel.type({ additional }),
        read: () => viewModel.store.getState().draft.additional,
      };
    },
  ],
  [
    'days of waiting',
    () => {
      const viewModel = createLoadingWaitViewModel(TOKEN);
      viewModel.fill({ locationId: 'port', from: '2026-03-02', to: '2026-03-04' });
      return {
        save: () => viewModel.request({ saved_destination_id: 'd1' }, (_, en) => en),
        type: (note) => viewModel.fill({ note }),
        read: () => viewModel.store.getState().form.note,
      };
    },
  ],
  [
    'the renewal of a paper',
    () => {
      const list = documents();
      const renewals = createRenewalViewModel(list);
      list.store.setState({ selected: new Set(['d1']) });
      renewals.open([readTruckDocument({ id: 'd1', truck_id: 'k1' })]);
      const read = () => renewals.store.getState().rows[0];
      const type = (documentNumber: string) => {
        const row = read();
        if (row) renewals.change(row, { documentNumber });
      };
      return { save: renewals.save, type, read: () => (read()?.isSent ? '' : (read()?.documentNumber ?? '')) };
    },
  ],
  [
    'a comment on a task',
    () => {
      const viewModel = createTasksViewModel(
        { token: TOKEN, id: 'u1', isTruckOwner: false },
        createPlannerNoticeStore(),
      );
      const task = readPlannerTask({ id: 't1', visibility: 'company' });
      const type = (comment: string) => viewModel.store.setState({ more: { task, comment, complaint: '' } });
      type('Call first');
      return { save: viewModel.addComment, type, read: () => viewModel.store.getState().more?.comment ?? '' };
    },
  ],
  [
    'an expense',
    () => {
      const viewModel = staffExpenses();
      viewModel.change({ supplier: choice('s1'), truck: choice('k1'), item: 'Tyres', price: '900' });
      return {
        save: viewModel.save,
        type: (item) => viewModel.change({ item }),
        read: () => (viewModel.store.getState().saveStatus === 'saved' ? '' : viewModel.store.getState().draft.item),
      };
    },
  ],
])('what is typed while %s is being sent is not lost, and does not count as sent', async (_what, fill) => {
  const form = fill();
  answerRequests(async ({ method }) => {
    if (method === 'POST') await new Promise((resolve) => setTimeout(resolve, 5000));
    return { data: { success: true, data: method === 'POST' ? { id: 'new' } : [] } };
  });
  void form.save();
  await jest.advanceTimersByTimeAsync(2000);
  form.type(LEFT);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(form.read()).toBe(LEFT);
});
