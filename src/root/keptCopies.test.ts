import { createTripsViewModel } from '@/driver/trips/tripsViewModel';
import { createOwnerReportViewModel } from '@/finance/report-center/owners/report/ownerReportViewModel';
import { REPORT_CENTER_CATALOG } from '@/finance/report-center/reportCatalogue';
import { createReportViewModel } from '@/finance/report-center/reportViewModel';
import { createTrucksViewModel } from '@/fleet/trucks/workspace/trucksViewModel';

import { accessTokenWith } from '../../test/accessTokens';
import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests } from '../../test/platform/httpTransport';

const QUARTER = { from: '2026-01-01', to: '2026-03-31' };
const TRIP_DETAIL = REPORT_CENTER_CATALOG.find(({ title }) => title === 'Trip Detail');

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

/** Opens the record with this id. Returns a function that reads what the screen shows. */
type Show = (id: string) => () => unknown;

it.each<readonly [what: string, show: Show]>([
  [
    'the list of a user',
    (userId) => {
      const list = openTestList({ endpoint: '/customers', userId });
      return () => list.rows('loaded');
    },
  ],
  [
    'a list',
    (id) => {
      const list = openTestList({ endpoint: `/${id}` });
      return () => list.rows('loaded');
    },
  ],
  [
    'a truck',
    (truckId) => {
      const viewModel = createTrucksViewModel('token', 'u1');
      void viewModel.open(truckId);
      return () => viewModel.store.getState().dataByTruckId.get(truckId);
    },
  ],
  [
    "somebody's truck",
    (userId) => {
      const viewModel = createTrucksViewModel('token', userId);
      void viewModel.open('k1');
      return () => viewModel.store.getState().dataByTruckId.get('k1');
    },
  ],
  [
    'the report of an owner',
    (id) => {
      const viewModel = createOwnerReportViewModel('token', { id, name: 'Owner' }, QUARTER);
      void viewModel.refresh();
      return () => viewModel.store.getState().report.value;
    },
  ],
  [
    'the days of an owner',
    (id) => {
      const viewModel = createOwnerReportViewModel(
        'token',
        { id: 'o1', name: 'Owner' },
        { ...QUARTER, to: `2026-0${id.length}-28` },
      );
      void viewModel.refresh();
      return () => viewModel.store.getState().report.value;
    },
  ],
  [
    'the report of a trip',
    (recordId) => {
      const viewModel = createReportViewModel('token');
      const read = async () => {
        if (TRIP_DETAIL) await viewModel.choose(TRIP_DETAIL);
        viewModel.store.setState({ recordId });
        await viewModel.read();
      };
      void read();
      return () => viewModel.store.getState().shown;
    },
  ],
  [
    "a driver's trips",
    (driver) => {
      const viewModel = createTripsViewModel(accessTokenWith({ sub: driver }));
      void viewModel.restore().then(viewModel.load);
      return () => viewModel.store.getState().trips.value;
    },
  ],
])('without a connection, the kept copy of %s stands for no other', async (_what, show) => {
  const row = { id: 'r1', name: 'KEPT', trip_number: 'KEPT', registration_number: 'KEPT', customer_name: 'KEPT' };
  answerRequests(() => ({ data: { data: [row] } }));
  show('first');
  await jest.advanceTimersByTimeAsync(60_000);
  answerRequests();
  const [known, other] = [show('first'), show('other one')];
  await jest.advanceTimersByTimeAsync(120_000);
  expect(JSON.stringify(known())).toContain('KEPT');
  expect(JSON.stringify(other()) ?? '').not.toContain('KEPT');
});
