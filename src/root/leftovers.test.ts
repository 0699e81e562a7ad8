import { inspect } from 'node:util';

import { createApprovalsDesk } from '@/finance/approvals/approvalsDesk';
import { createCargoDesk } from '@/finance/cargo-jobs/cargoDesk';
import { readCargoJobs } from '@/finance/cargo-jobs/cargoJobs';
import { createOrderPlansDesk } from '@/finance/orders/plans/orderPlansDesk';
import { createPaymentDesk } from '@/finance/payments/workspace/paymentDesk';
import { createMaintenanceDesks } from '@/fleet/maintenance/maintenanceDesks';
import { createDocumentsDesk } from '@/fleet/truck-documents/documentsDesk';
import { createRenewalDesk } from '@/fleet/truck-documents/renewalDesk';
import { createPayrollDesk } from '@/hr/payroll/summary/payrollDesk';
import { readTruckDocument } from '@/records/trucks/truckDocument';

import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests } from '../../test/platform/httpTransport';

const TOKEN = 'token';
const LEFT = 'left over';
const tell = () => {};
const vehicle = (id: string) => ({ kind: 'truck', id, label: id, detail: '' }) as const;
const documents = () => createDocumentsDesk(TOKEN, '', 'expired', '');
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
      const desk = createCargoDesk(TOKEN);
      const [first = null, second] = readCargoJobs({ jobs: [{ id: 'j1' }, { id: 'j2' }] });
      desk.store.setState({ selected: first, charge: { kind: 'clearing', quantity: '3', rate: LEFT } });
      return { store: desk.store, end: () => second && desk.refreshJob(second) };
    },
  ],
  [
    'for the orders of a supplier when another one is chosen',
    () => {
      const desk = createOrderPlansDesk();
      desk.open(plansOf('s1'));
      desk.store.setState({ selection: new Map([[LEFT, 900]]), planIdsToPay: new Set([LEFT]) });
      return { store: desk.store, end: () => desk.open(plansOf('s2')) };
    },
  ],
  [
    'for the service of a truck when another one is chosen',
    () => {
      const desks = createMaintenanceDesks(TOKEN, { canManage: true, canApprove: true, canPost: true }, false);
      desks.chooseVehicle(vehicle('k1'));
      desks.service.change({ odometer: LEFT });
      return { store: desks.service.store, end: () => desks.chooseVehicle(vehicle('k2')) };
    },
  ],
  [
    'for a tyre of a truck when another one is chosen',
    () => {
      const desks = createMaintenanceDesks(TOKEN, { canManage: true, canApprove: true, canPost: true }, false);
      desks.tyres.store.setState({ selectedId: LEFT, target: { carrier: vehicle('k1'), position: LEFT } });
      return { store: desks.tyres.store, end: () => desks.chooseVehicle(vehicle('k2')) };
    },
  ],
  [
    'among papers when others are listed',
    () => {
      const desk = documents();
      desk.store.setState({ selected: new Set([LEFT]) });
      return { store: desk.store, end: () => desk.setFilter('missing') };
    },
  ],
  [
    'among papers when they are renewed',
    () => {
      const desk = documents();
      const renewals = createRenewalDesk(desk);
      desk.store.setState({ selected: new Set([LEFT]) });
      renewals.open([readTruckDocument({ id: LEFT, truck_id: 'k1' })]);
      return { store: desk.store, end: renewals.save };
    },
  ],
  [
    'among requests when others are listed',
    () => {
      const desk = createApprovalsDesk(TOKEN, tell);
      desk.store.setState({ selection: new Set([LEFT]) });
      return { store: desk.store, end: () => desk.choose('diesel_fuel') };
    },
  ],
  [
    'among payments when others are listed',
    () => {
      const desk = createPaymentDesk();
      desk.store.setState({ selected: new Set([LEFT]) });
      return { store: desk.store, end: () => desk.chooseTab('transfers') };
    },
  ],
  [
    'among salaries when another month is chosen',
    () => {
      const desk = createPayrollDesk(TOKEN, '2026-02', tell);
      desk.store.setState({
        employeeId: LEFT,
        selected: [LEFT],
        correction: { field: 'salary', amount: LEFT, note: LEFT },
      });
      return { store: desk.store, end: () => desk.chooseMonth('2026-03') };
    },
  ],
])('nothing stays typed or selected %s', async (_what, begin) => {
  const { store, end } = begin();
  expect(inspect(store.getState(), { depth: 5 })).toContain(LEFT);
  void end();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(inspect(store.getState(), { depth: 5 })).not.toContain(LEFT);
});
