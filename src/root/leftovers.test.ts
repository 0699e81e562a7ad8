import { inspect } from 'node:util';

import { createApprovalsViewModel } from '@/finance/approvals/approvalsViewModel';
import { readCargoJobs } from '@/finance/cargo-jobs/cargoJobs';
import { createCargoViewModel } from '@/finance/cargo-jobs/cargoViewModel';
import { createOrderPlansViewModel } from '@/finance/orders/plans/orderPlansViewModel';
import { createPaymentViewModel } from '@/finance/payments/workspace/paymentViewModel';
import { createMaintenanceViewModels } from '@/fleet/maintenance/maintenanceViewModels';
import { createDocumentsViewModel } from '@/fleet/truck-documents/documentsViewModel';
import { createRenewalViewModel } from '@/fleet/truck-documents/renewalViewModel';
import { createPayrollViewModel } from '@/hr/payroll/summary/payrollViewModel';
import { readTruckDocument } from '@/records/trucks/truckDocument';

import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests } from '../../test/platform/httpTransport';

const TOKEN = 'token';
const LEFT = 'left over';
const tell = () => {};
const vehicle = (id: string) => ({ kind: 'truck', id, label: id, detail: '' }) as const;
const documents = () => createDocumentsViewModel(TOKEN, '', 'expired', '');
const plansOf = (supplierId: string) => ({ token: TOKEN, supplierId, status: 'all', registration: '' }) as const;

// The navigation would load React Native.
jest.mock('@/core/navigation/navigationRef', () => ({}));
beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(() => ({ data: { success: true, data: [] } }));
});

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
])('nothing stays typed or selected %s', async (_what, begin) => {
  const { store, end } = begin();
  expect(inspect(store.getState(), { depth: 5 })).toContain(LEFT);
  void end();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(inspect(store.getState(), { depth: 5 })).not.toContain(LEFT);
});
