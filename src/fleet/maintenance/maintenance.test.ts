import { ready } from '@/core/actions/loaded';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import type { FleetVehicle } from './maintenanceVehicle';
import { createMaintenanceViewModels } from './maintenanceViewModels';
import { readServiceHistoryRow } from './serviceHistory';
import {
  calculateServiceTotals,
  changeServiceLineSource,
  emptyLine,
  missingExternalSupplierMessage,
} from './serviceLines';
import { fillServiceLineFromSource, readServiceSourceOptions } from './serviceOptions';
import { buildServiceBody, readServiceForm, validateServiceForm } from './serviceRecord';
import { FIT_TYRE_MOVEMENT, FITTED_TYRE_MOVEMENTS, filterTyresForVehicle, readFleetTyre } from './tyreRecords';

const TRUCK: FleetVehicle = { kind: 'truck', id: 't1', label: 'T 1', detail: '', plate: 'T 1', trailer: null };
const TRAILER: FleetVehicle = { ...TRUCK, kind: 'trailer', id: 'r1', label: 'Trailer T 9', plate: 'T 9' };
const RIGHTS = { canManage: true, canApprove: true, canPost: true };
const CHOSEN = { id: 's1', label: 'Garage' };

const line = (item: string, unitPrice: string, quantity = '1') => ({ ...emptyLine(), item, unitPrice, quantity });

beforeEach(() => setBuildConfig({ settings: {} }));

it('adds up a service, and counts no item without a name', () => {
  const oil = { ...line('Oil', '1,000', '2.5'), supplier: CHOSEN };
  const stock = { ...line('Filter', '300'), source: 'stock' as const };
  const totals = calculateServiceTotals([oil, stock, line(' ', '9,999')], '50,000', '');
  expect(totals).toMatchObject({ purchased: 2500, stock: 300, labour: 50_000, grand: 52_800 });
  expect(totals.suppliers).toEqual([
    { name: 'Garage', amount: 2500 },
    { name: 'No supplier', amount: 300 },
  ]);
});

it('asks for a supplier only where something is bought', () => {
  const lines = [line('Oil', '1000'), line('Cloth', ''), changeServiceLineSource(line('Filter', '5'), 'order')];
  expect(missingExternalSupplierMessage(lines, '1', '', '')).toBe(
    'Select a supplier on: Labour / other charges; Oil. Drafts can still be saved. Nothing was sent for approval.',
  );
  expect(missingExternalSupplierMessage(lines.slice(1), '1', '', 's1')).toBeNull();
});

it.each([
  ['', 'Oil filter'],
  ['Worn tyre', 'Worn tyre'],
])('describes an item by the stock item that was chosen last, unless the user has typed "%s"', (typed, described) => {
  const { stock } = readServiceSourceOptions({
    stock: [
      { id: 1, item: 'Tyre' },
      { id: 2, item: 'Oil filter' },
    ],
  });
  const chosen = stock.reduce((item, option) => fillServiceLineFromSource(item, option, stock), line(typed, ''));
  expect(chosen).toMatchObject({ item: described, sourceRef: { id: '2' } });
});

describe('a service record', () => {
  const route = { id: 'w1', tripId: '7', label: '' };

  it('leaves out what a stored one did not tell, until it is typed', () => {
    const { form, untold } = readServiceForm(
      { serviceType: 'brakes', chargeTo: 'trip', routeId: 'w1', lines: [{ item: 'Pads', quantity: 2, unitPrice: 10 }] },
      { supplier: () => '', sourceRef: () => '' },
    );
    const body = buildServiceBody(form, TRUCK, [route], untold);
    expect(body).toMatchObject({ kind: 'truck', truck_id: 't1', route_id: 'w1', trip_id: '7', odometer_km: '' });
    expect(Object.keys(body)).not.toEqual(expect.arrayContaining(['supplier_id']));
    expect(buildServiceBody({ ...form, intervalKm: '10,000' }, TRUCK, [route], untold)).toMatchObject({
      interval_km: 10_000,
    });
  });

  it.each([
    ['one route, not confirmed', TRUCK, [route], 'Choose an open route'],
    ['several routes', TRUCK, [route, route], 'Confirm one open route.'],
    ['a trailer', TRAILER, [], 'Trailer-only maintenance'],
    ['no vehicle', null, [], 'Select a truck or trailer first.'],
  ])('is not saved on a route with %s', (_case, vehicle, routes, start) => {
    const { form } = readServiceForm({ chargeTo: 'trip' }, { supplier: () => '', sourceRef: () => '' });
    expect(validateServiceForm(form, vehicle, routes)).toMatch(new RegExp(`^${start}`));
  });
});

/** Answers the writes in this order. Every GET returns an empty list. */
function answerWrites(...answers: readonly Answer[]): void {
  const left = [...answers];
  answerRequests(({ method }) => (method === 'GET' ? { data: { data: [] } } : (left.shift() ?? { status: 500 })));
}

function writes(): readonly string[] {
  return sentRequests
    .filter(({ method }) => method !== 'GET')
    .map(({ method, url }) => `${method} ${url.replace(/^.*fleet/, '')}`);
}

const saved = (data: object): Answer => ({ data: { success: true, data } });

it('keeps a record with its vehicle, and posts it once', async () => {
  answerWrites(saved({ id: 'a' }), saved({}), saved({ expenseIds: ['e1'] }), saved({ id: 'b' }));
  const { fleet, service, chooseVehicle } = createMaintenanceViewModels('token', RIGHTS, false);
  const message = () => fleet.store.getState().message;
  chooseVehicle(TRUCK);
  service.change({ lines: [line('Oil', '')], odometer: '120,000' });
  expect(service.hasUnsavedItems()).toBe(true);
  await service.saveService();
  await service.takeStep('submit');
  service.change({ notes: 'More' });
  await service.postServiceExpense();
  expect(message()).toMatch(/^Save the changes first/);
  service.change(service.store.getState().record.saved ?? {});
  service.store.setState(({ record }) => ({ form: record.saved ?? undefined }));
  await service.postServiceExpense();
  expect(message()).toMatch('Expense e1.');
  await service.saveService();
  expect(message()).toMatch(/^This record is posted/);
  chooseVehicle(TRUCK);
  expect(service.hasUnsavedItems()).toBe(false);
  await service.saveService();
  expect(service.store.getState()).toMatchObject({ record: { id: 'b', postedIds: [] }, form: { odometer: '' } });
  expect(writes()).toEqual(['POST /services', 'POST /services/a/submit', 'POST /services/a/post', 'POST /services']);
});

it('asks for a supplier before the approval, and posts what was approved without one', async () => {
  answerWrites(saved({ id: 'a' }), saved({ expenseIds: ['e1'] }));
  const { fleet, service, chooseVehicle } = createMaintenanceViewModels('token', RIGHTS, false);
  chooseVehicle(TRUCK);
  service.change({ lines: [line('Oil', '')], labour: '50,000' });
  await service.saveService();
  await service.takeStep('submit');
  expect(fleet.store.getState().message).toMatch(/^Select a supplier on: Labour/);
  await service.postServiceExpense();
  expect(writes()).toEqual(['POST /services', 'POST /services/a/post']);
});

it('stores a draft once though the answer was lost, with what was changed since', async () => {
  answerWrites(new TransportFailure('ERR_NETWORK', 'Network Error'), saved({ id: 'a' }), saved({ id: 'a' }));
  const { service, chooseVehicle } = createMaintenanceViewModels('token', RIGHTS, false);
  chooseVehicle(TRUCK);
  service.change({ lines: [line('Oil', '')] });
  await service.saveService();
  await service.saveService();
  expect(writes()).toEqual(['POST /services', 'POST /services', 'PUT /services/a']);
});

it('stays with its record when another one could not be opened', async () => {
  answerWrites(saved({ id: 'a' }));
  const { service, chooseVehicle } = createMaintenanceViewModels('token', RIGHTS, false);
  chooseVehicle(TRUCK);
  service.change({ lines: [line('Oil', '')] });
  await service.saveService();
  answerRequests(({ url }) => (url.endsWith('/b') ? { status: 404 } : saved({ id: 'a', lines: [{ item: 'Oil' }] })));
  expect(await service.openServiceDraft(readServiceHistoryRow({ id: 'b', status: 'draft' }), false)).toBe(false);
  await service.saveService();
  expect(writes()).toEqual(['PUT /services/a']);
});

it("sends a draft with a colleague's corrections, and asks before it replaces one", async () => {
  const [pads, oil] = [
    { item: 'Pads', quantity: 2 },
    { item: 'Oil', quantity: 1 },
  ];
  const stored = { serviceType: 'brakes', labour: 50_000, other: 0, notes: '', lines: [pads, oil] };
  answerRequests(({ method }) => saved(method === 'GET' ? stored : {}));
  const { fleet, service } = createMaintenanceViewModels('token', RIGHTS, false);
  fleet.store.setState({ vehicles: ready([TRUCK]) });
  await service.openServiceDraft(readServiceHistoryRow({ id: 'a', truckNumber: 'T 1', status: 'draft' }), false);
  Object.assign(stored, { labour: 40_000, notes: 'Call first', lines: [pads, { ...oil, quantity: 5 }] });
  const { lines } = service.store.getState().form;
  service.change({
    labour: '60,000',
    lines: lines.map((line) => (line.item === 'Pads' ? { ...line, quantity: '4' } : line)),
  });
  await service.saveService();
  expect(fleet.store.getState().message).toBe(
    'A colleague has changed this meanwhile: Labour charge (40,000). What you typed is still here. Save again to use it.',
  );
  expect(writes()).toEqual([]);
  await service.saveService();
  const [write] = sentRequests.filter(({ method }) => method === 'PUT');
  expect(write?.body).toMatchObject({
    labour_amount: 60_000,
    notes: 'Call first',
    lines: [
      { item: 'Pads', quantity: 4 },
      { item: 'Oil', quantity: 5 },
    ],
  });
});

it('opens a stored service with its own vehicle, or gives it the next one chosen', async () => {
  answerRequests(() => ({ data: { data: { serviceType: 'brakes', lines: [] } } }));
  const { fleet, service, chooseVehicle } = createMaintenanceViewModels('token', RIGHTS, false);
  fleet.store.setState({ vehicles: ready([TRUCK]) });
  const row = (truckNumber: string, status: string) => readServiceHistoryRow({ id: 'a', truckNumber, status });
  expect(await service.openServiceDraft(row('T 1', 'posted'), true)).toBe(false);
  expect(await service.openServiceDraft(row('T 1', 'submitted'), false)).toBe(false);
  await service.openServiceDraft(row('T 1', 'draft'), false);
  expect(fleet.store.getState().vehicle?.id).toBe('t1');
  await service.openServiceDraft(row('T 404', 'rejected'), false);
  expect(fleet.store.getState().vehicle).toBeNull();
  chooseVehicle(TRUCK);
  expect(service.store.getState().record.id).toBe('a');
});

describe('a tyre', () => {
  const tyres = [
    readFleetTyre({ id: '1', identifier: 'A', status: 'Fitted', position: 'fl', truckId: 't1' }),
    readFleetTyre({ id: '2', identifier: 'B', status: 'stock' }),
    readFleetTyre({ id: '3', identifier: 'C', status: 'fitted', position: 'A1-L', trailer_id: 'r1' }),
  ];

  it('is listed with its own vehicle or the stock only', () => {
    expect(filterTyresForVehicle(tyres, TRUCK, '').map(({ id }) => id)).toEqual(['1', '2']);
    expect(filterTyresForVehicle(tyres, null, 'b').map(({ id }) => id)).toEqual(['2']);
  });

  it('goes where a position was tapped; what happens to it in place needs none', async () => {
    answerWrites(saved({}), saved({}));
    const { fleet, tyres: viewModel, chooseVehicle } = createMaintenanceViewModels('token', RIGHTS, false);
    fleet.store.setState({ tyres: ready(tyres) });
    chooseVehicle(TRAILER);
    viewModel.store.setState({ selectedId: '2' });
    await viewModel.runTyreEvent(FIT_TYRE_MOVEMENT, '');
    expect(fleet.store.getState().message).toBe('Tap a position on the diagram.');
    viewModel.store.setState({ selectedId: '3' });
    const [repair] = FITTED_TYRE_MOVEMENTS.filter(({ type }) => type === 'repair');
    if (repair) await viewModel.runTyreEvent(repair, '');
    expect(fleet.store.getState().message).toMatch(/^Enter a reason/);
    expect(writes()).toEqual([]);
  });
});
