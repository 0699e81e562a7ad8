import { readCargoJobs } from '@/finance/cargo-jobs/cargoJobs';
import { createCargoViewModel } from '@/finance/cargo-jobs/cargoViewModel';
import { readDieselRequest } from '@/finance/office-diesel/dieselRequest';
import { createFuelOrderViewModel } from '@/finance/office-diesel/fuelOrderViewModel';
import { createNewDieselViewModel } from '@/finance/office-diesel/newDieselViewModel';
import { createOrderPlansViewModel } from '@/finance/orders/plans/orderPlansViewModel';
import { createPlan } from '@/finance/orders/plans/savePlans';
import { createMaintenanceViewModels } from '@/fleet/maintenance/maintenanceViewModels';
import { createPlannerNoticeStore } from '@/fleet/planner/plannerNoticeStore';
import { createTasksViewModel } from '@/fleet/planner/tasksViewModel';
import { createAdditionalLoanViewModel } from '@/hr/loans/additionalLoanViewModel';
import { createEmployeeLoansViewModel } from '@/hr/loans/employeeLoansViewModel';
import { createMileageSetupViewModel } from '@/hr/mileage-setup/mileageSetupViewModel';
import { currentDialog } from '@/platform/dialogs';

import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';

type Press = () => Promise<unknown>;

const TOKEN = 'token';
const YESTERDAY = '2026-03-04';
const TODAY = '2026-03-05';
const choice = (id: string) => ({ id, label: `Choice ${id}` });
const tell = () => {};
const TYRE = { serial: 'S7', brand: 'Nyota', size: '315', cost: '1,500', condition: 'retread' };

// These modules would load React Native.
jest.mock('@/core/navigation/navigationRef', () => ({}));
jest.mock('@/ui/pages/Notice', () => ({ NOTHING_TOLD: {} }));
// In UTC, this is still yesterday.
beforeAll(() => jest.useFakeTimers({ now: new Date(`${TODAY}T01:30:00+03:00`) }));
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ method }) => ({ data: { success: true, data: method === 'GET' ? [] : { id: 'new' } } }));
});

/** Confirms every question and closes every message, but says no to saving the same record again. */
async function agreeToAll(): Promise<void> {
  for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
    const [no, ...others] = dialog.choices;
    const answer = dialog.title === 'Save another one?' ? no : (others.at(-1) ?? no);
    if (answer) dialog.answer(answer);
    await jest.advanceTimersByTimeAsync(10_000);
  }
}

interface Form {
  readonly what: string;
  /** Gives every field a value that differs from the form's default. Returns what the form's button does. */
  fill(): Press;
  readonly path: string;
  readonly sent: object;
  /** The form keeps what was typed, for the next record. */
  readonly isKept?: true;
}

function loans() {
  return createEmployeeLoansViewModel(TOKEN, 'e1', tell, tell);
}

function cargo() {
  const viewModel = createCargoViewModel(TOKEN);
  const [job = null] = readCargoJobs({ jobs: [{ id: 'j1' }] });
  viewModel.store.setState({ selected: job });
  return viewModel;
}

function mileage() {
  return createMileageSetupViewModel(TOKEN, { onMessage: tell, goTo: tell });
}

it.each<Form>([
  {
    what: 'a loan',
    fill() {
      const viewModel = loans();
      const terms = { principal: '240,000', changesDeduction: true, deduction: '40,000', errors: {} };
      viewModel.store.setState({ terms, loanDate: YESTERDAY });
      return viewModel.saveLoan;
    },
    path: '/hr/loans/additional',
    sent: {
      hr_employee_id: 'e1',
      loan_date: YESTERDAY,
      principal: 240_000,
      change_deduction: true,
      installment_amount: 40_000,
    },
  },
  {
    what: 'a further loan',
    fill() {
      const viewModel = createAdditionalLoanViewModel(TOKEN, 'e1', tell);
      const terms = { principal: '240,000', changesDeduction: true, deduction: '40,000', errors: {} };
      viewModel.store.setState({ terms, truckId: 'k1' });
      return viewModel.approve;
    },
    path: '/hr/loans/additional',
    sent: { hr_employee_id: 'e1', loan_date: TODAY, principal: 240_000, installment_amount: 40_000, truck_id: 'k1' },
  },
  {
    what: 'how a loan is repaid',
    fill() {
      const viewModel = loans();
      const amounts = { per_trip: '15,000', payroll: '40,000' };
      const repayment = {
        loanId: 'l1',
        method: 'per_trip',
        effectiveOn: YESTERDAY,
        note: 'Agreed',
        error: '',
      } as const;
      viewModel.store.setState({ repayment: { ...repayment, ...amounts } });
      return viewModel.approveRepayment;
    },
    path: '/hr/loans/l1/repayment-plan',
    sent: { method: 'per_trip', amount: 15_000, effective_on: YESTERDAY, note: 'Agreed' },
    isKept: true,
  },
  {
    what: 'a cargo job',
    fill() {
      const viewModel = cargo();
      const places = { pickup: 'Tanga', destination: 'Lusaka' };
      viewModel.store.setState({
        job: { customer: choice('c1'), registration: choice('r1'), cargo: 'Cement', quantity: '30', ...places },
      });
      return viewModel.createJob;
    },
    path: '/cargo-jobs',
    sent: {
      customer_id: 'c1',
      contracting_registration_id: 'r1',
      cargo: 'Cement',
      quantity: 30,
      unit: 't',
      pickup: 'Tanga',
      destination: 'Lusaka',
      currency: 'TZS',
    },
  },
  {
    what: 'a charge of a cargo job',
    fill() {
      const viewModel = cargo();
      viewModel.store.setState({ charge: { kind: 'clearing', quantity: '3', rate: '1,500' } });
      return viewModel.addCharge;
    },
    path: '/cargo-jobs/j1/charges',
    sent: { kind: 'clearing', description: 'clearing', quantity: 3, rate: 1500 },
  },
  {
    what: 'a part of a cargo job for somebody else',
    fill() {
      const viewModel = cargo();
      const parties = {
        registration: choice('r1'),
        relationship: 'external_supplier',
        supplier: choice('s1'),
      } as const;
      viewModel.store.setState({ subcontract: { ...parties, quantity: '3', rate: '1,500' } });
      return viewModel.allocate;
    },
    path: '/cargo-jobs/j1/subcontracts',
    sent: {
      registration_id: 'r1',
      supplier_id: 's1',
      relationship: 'external_supplier',
      quantity: 3,
      rate: 1500,
      scope: 'External subcontract',
    },
  },
  {
    what: 'the invoice of a cargo job',
    fill: () => cargo().createInvoice,
    path: '/cargo-jobs/j1/customer-invoice',
    sent: {},
  },
  {
    what: 'how an order is paid',
    fill() {
      const viewModel = createOrderPlansViewModel();
      viewModel.open({ token: TOKEN, supplierId: 's1', status: 'all', registration: '' });
      const form = { amount: '450', count: '2', firstDate: YESTERDAY };
      viewModel.store.setState({ selection: new Map([['o1', 900]]), form });
      return () => createPlan(viewModel, { supplierName: 'Fundi' });
    },
    path: '/order-payment-plans',
    sent: { order_id: 'o1', installment_amount: 450, installment_count: 2, start_date: YESTERDAY },
  },
  {
    what: 'diesel from the office',
    fill() {
      const viewModel = createNewDieselViewModel(TOKEN);
      viewModel.store.setState({ route: choice('r1'), litres: '300', reason: 'Long way round' });
      return viewModel.create;
    },
    path: '/fleet/diesel-requests/office',
    sent: { trip_id: '', route_id: 'r1', litres: 300, reason: 'Long way round' },
  },
  {
    what: 'an order of diesel',
    fill() {
      const request = readDieselRequest({ id: 'd1' });
      const viewModel = createFuelOrderViewModel(TOKEN, request);
      const typed = { supplier: 's1', fuelType: 'f1', registrationName: 'r1', litres: '300', price: '2,950' };
      viewModel.change({ ...typed, location: 'Tanga', instructions: 'Full tank' });
      return () => viewModel.createOrder(request);
    },
    path: '/fleet/diesel-requests/d1/fuel-order',
    sent: {
      supplier_id: 's1',
      fuel_type_id: 'f1',
      order_person: 'r1',
      litres: 300,
      unit_price: 2950,
      order_date: TODAY,
      fueling_location: 'Tanga',
      instructions: 'Full tank',
    },
  },
  {
    what: 'a tyre for the stock',
    fill() {
      const { tyres } = createMaintenanceViewModels(TOKEN, { canManage: true, canApprove: true, canPost: true }, false);
      tyres.store.setState({ fresh: TYRE });
      return tyres.addTyreToStock;
    },
    path: '/fleet/tyres',
    sent: { identifier: 'S7', brand: 'Nyota', size: '315', condition: 'retread', purchase_cost: 1500 },
  },
  {
    what: 'the rate of a driver',
    fill() {
      const viewModel = mileage();
      const { draft } = viewModel.store.getState();
      const rate = { driver: choice('d1'), stage: '2', amount: '15,000', from: YESTERDAY };
      viewModel.store.setState({ draft: { ...draft, id: 't1' }, rate });
      return viewModel.saveRate;
    },
    path: '/mileage/driver-rates',
    sent: {
      template_id: 't1',
      driver_employee_id: 'd1',
      stage_sequence_no: 2,
      amount: 15_000,
      effective_from: YESTERDAY,
    },
    isKept: true,
  },
  {
    what: 'what is paid for waiting',
    fill() {
      const viewModel = mileage();
      const { overstay } = viewModel.store.getState();
      const typed = { name: 'Tunduma', rate: '15,000', basis: 'per_hour', freeDays: '3', mostHours: '48' } as const;
      viewModel.store.setState({ overstay: { ...overstay, ...typed, from: YESTERDAY } });
      return viewModel.saveOverstay;
    },
    path: '/mileage/overstay/locations',
    sent: {
      location_name: 'Tunduma',
      rate_amount: 15_000,
      rate_basis: 'per_hour',
      free_waiting_days: 3,
      eligible_duration_hours: 48,
      effective_from: YESTERDAY,
    },
  },
  {
    what: 'a task',
    fill() {
      const viewModel = createTasksViewModel(
        { token: TOKEN, id: 'u1', isTruckOwner: false },
        createPlannerNoticeStore(),
      );
      viewModel.openEditor(null);
      const texts = { title: 'Call Maua', notes: 'Invoice', location: 'Tanga', personLabel: 'Asha', relatedLabel: '' };
      const times = { dueDate: YESTERDAY, dueTime: '09:15', endTime: '10:45', reminder: '1_day', recurrence: 'weekly' };
      const task = { id: '', taskType: 'call', amount: '1,500', currency: 'USD', priority: 'high', truckId: '' };
      viewModel.changeDraft({ ...task, ...texts, ...times, visibility: 'company', assignedToId: 'u2' });
      return viewModel.save;
    },
    path: '/planner/tasks',
    sent: {
      title: 'Call Maua',
      notes: 'Invoice',
      task_type: 'call',
      due_date: YESTERDAY,
      due_time: '09:15',
      end_time: '10:45',
      location: 'Tanga',
      person_label: 'Asha',
      assigned_to: 'u2',
      amount: 1500,
      currency: 'USD',
      priority: 'high',
      recurrence: 'weekly',
      reminder_offsets: ['1_day'],
      visibility: 'company',
    },
  },
])('$what goes out as it was filled in, and only once', async ({ fill, path, sent, isKept = false }) => {
  const press = fill();
  for (const _time of ['once', 'again']) {
    void press();
    await jest.advanceTimersByTimeAsync(10_000);
    await agreeToAll();
  }
  const written = sentRequests.filter(({ method }) => method !== 'GET');
  expect(written[0]?.url).toBe(path);
  const [first, ...others] = written.map(({ body }) => body);
  expect(first).toMatchObject(sent);
  if (!isKept) expect(others).not.toContainEqual(expect.objectContaining(sent));
});
