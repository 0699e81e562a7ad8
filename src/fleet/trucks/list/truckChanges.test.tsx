import { clearModuleListMemory } from '@/core/caches/listCaches';
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { changeTruckTrailer, saveTruck, setTruckActive } from '@/records/trucks/truckWrites';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';
import { truckKind } from './truckKind';

const A = { id: 'a', registration_number: 'T 1', brand_id: 'b', owner_id: 'asha', owner_display_name: 'Asha' };
const B = { id: 'b', registration_number: 'T 2', brand_id: 'b', trailer_id: 't', trailer_registration_number: 'T 9' };

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  beginAuthSessionChange();
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(closeTestLists);

const settle = (ms = 1000) => jest.advanceTimersByTimeAsync(ms);

/** Opens two truck lists on a test server whose rows the test can change. */
async function openTrucks(replyOf: (truck: JsonRecord) => JsonRecord = () => ({})) {
  const server = { rows: [A, B] as readonly JsonRecord[] };
  answerRequests(({ method, url }) => {
    const truck = server.rows.find(({ id }) => url.endsWith(`/trucks/${id}`));
    if (method === 'GET') return { data: { data: truck ?? server.rows } };
    return { data: { data: replyOf(truck ?? {}) } };
  });
  const lists = [openTestList({ endpoint: '/trucks', kinds: [truckKind] })];
  lists.push(openTestList({ endpoint: '/trucks', kinds: [truckKind] }));
  await settle();
  const shown = (name: string) => lists.map((list) => list.rows('loaded').map((row) => row[name] ?? null));
  const reload = async () => {
    for (const list of lists) void list.reload();
    await settle();
  };
  return { server, lists, shown, reload };
}

const gps = { supplierId: 'safari', deviceId: '77' };
const toJuma = { gps, owner: { id: 'juma', label: 'Juma', user: null } };

it('shows a change in every list until the server has it, and then what colleagues change', async () => {
  const { server, shown, reload } = await openTrucks((truck) => truck);
  await saveTruck('token', A, toJuma);
  expect(shown('owner_display_name')).toEqual([
    ['Juma', null],
    ['Juma', null],
  ]);
  await reload();
  expect(shown('owner_id')[0]).toEqual(['juma', null]);
  expect(shown('gps_device_id')[0]).toEqual(['77', null]);

  server.rows = [{ ...A, owner_id: 'juma', owner_display_name: 'Juma K.' }, B];
  await reload();
  expect(shown('owner_display_name')[1]).toEqual(['Juma K.', null]);
  server.rows = [A, B];
  await reload();
  expect(shown('owner_display_name')[0]).toEqual(['Asha', null]);
});

it('leaves what a colleague changed meanwhile as it is', async () => {
  const { server, shown, reload } = await openTrucks();
  server.rows = [{ ...A, registration_name_id: 'new', truck_value: '1,500', truck_description: 'Tanker' }, B];
  await saveTruck('token', A, toJuma);
  expect(sentRequests.at(-1)?.body).toEqual(
    expect.objectContaining({
      owner_id: 'juma',
      registration_name: 'new',
      truck_value: 1500,
      truck_description: 'Tanker',
    }),
  );
  server.rows = [{ ...A, owner_id: 'neema', owner_display_name: 'Neema' }, B];
  await reload();
  expect(shown('owner_display_name')[0]).toEqual(['Neema', null]);
});

it('takes a trailer out of the row of the truck that had it, and forgets it all with the session', async () => {
  const { lists, shown, reload } = await openTrucks();
  const trucks = lists[0]?.rows('loaded') ?? [];
  await changeTruckTrailer('token', A, { trailer: { id: 't', label: 'T 9' }, isTakenOver: true, trucks });
  await setTruckActive('token', B, false);
  await reload();
  expect(shown('trailer_registration_number')[1]).toEqual(['T 9', null]);
  expect(shown('status')[0]).toEqual([null, 'inactive']);
  beginAuthSessionChange();
  await reload();
  expect(shown('trailer_registration_number')[1]).toEqual([null, 'T 9']);
});
