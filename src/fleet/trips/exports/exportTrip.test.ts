import { read } from '@e965/xlsx';

import { currentDialog } from '@/platform/dialogs';

import { fastForward } from '../../../../test/fastForward';
import { storedFiles } from '../../../../test/platform/fileStore';
import { answerAddresses } from '../../../../test/platform/httpTransport';
import { createTripsViewModel } from '../screen/tripsViewModel';
import { exportTrip } from './exportTrip';

const TRIP = { id: '41', truck_id: '7', trip_number: 'T/7', routes: [{ id: 'r', trip_id: '41', route_type: 'going' }] };
const rows = (...data: readonly object[]) => ({ data: { data } });
const ANSWERS = {
  '/trips/41/workspace': { data: { data: { exportRows: [['=== Notes ==='], ['Weighbridge', 3]] } } },
  '/trips/41': { data: { data: TRIP } },
  '/expenses/trucks/7': rows({ id: 'e', route_id: 'r', amount: 1250, paid_amount: 1250, supplier_id: 's' }),
  '/trips/trucks/7': rows({ ...TRIP, routes: [{ id: 'r', expenses: [{ id: 'e', supplier_name: 'Mkuki Energies' }] }] }),
  '/expense-payments?expense_ids=e': rows({ expense_id: 'e', amount_paid: 1250, payment_date: '2026-03-04' }),
  '/invoices/trucks/7': rows({ id: 'i', route_id: 'r', amount: 5000 }, { id: 'j', trip_id: '41', amount: 700 }),
};

beforeAll(() => {
  jest.useFakeTimers();
});

it('reads all of a trip before it leaves, and lets no part of it go', async () => {
  const viewModel = createTripsViewModel('token');
  const close = viewModel.start();
  answerAddresses({ ...ANSWERS, '/expenses/trucks/7': { status: 400, data: { message: 'Not today.' } } }, rows());
  await fastForward(exportTrip(viewModel, TRIP, 'xlsx'));
  expect(storedFiles.size).toBe(0);
  expect(currentDialog()).toMatchObject({ title: 'Export Excel', message: expect.stringContaining('Not today.') });

  answerAddresses(ANSWERS, rows());
  await fastForward(exportTrip(viewModel, TRIP, 'xlsx'));
  const [[location = '', bytes = ''] = []] = storedFiles;
  expect(location).toMatch(/\/trip_T_7-\d+\.xlsx$/);
  const { Trip_T_7: sheet = {} } = read(bytes).Sheets;
  const [labels, values] = ['A', 'B'].map((column) => (row: number) => sheet[`${column}${row}`]?.v);
  expect([3, 4, 5, 6, 7, 8, 9].map((row) => labels?.(row))).toEqual([
    'Trip number',
    'Generated',
    'Truck',
    'Routes count',
    'Tracking last posted',
    'GPS location',
    'Driver',
  ]);
  expect([values?.(6), values?.(13), values?.(14), values?.(15)]).toEqual(['1', 5700, 1250, 4450]);
  const text = JSON.stringify(sheet);
  for (const fact of ['Weighbridge', 'Mkuki Energies', '2026-03-04']) expect(text).toContain(fact);
  close();
});
