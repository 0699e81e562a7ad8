import { LOADING, ready } from '@/core/actions/loaded';

import { buildOwnerTruckAlerts, buildPayoutAvailabilityLines, getOwnerHomeTrucks } from './ownerHome';
import { readOwnerCommandCenter, readOwnerPayoutAvailability } from './ownerPortalRecords';
import {
  buildOwnerTruckLists,
  filterOwnerTrucks,
  formatOwnerTruckDocument,
  formatOwnerTruckFacts,
} from './ownerTruckList';

const TRUCKS = [
  { id: 1, registration: 'T 101 ABC', documentBadge: { kind: 'missing' }, route: 'Dar – Lusaka' },
  { id: 2, registration: 'T 102 XYZ', driver: 'Abcon Juma', documentBadge: { kind: 'expiring' } },
  { id: 3, registration: 'SHARED YARD', kind: 'cost_allocation' },
  { id: 4, registration: 'T 104 OLD', active: false },
];
const centerOf = (reply: object) => readOwnerCommandCenter(reply);

it('takes an empty list of trucks as none on the home, and looks further on the list of trucks', () => {
  const center = centerOf({ operationalTrucks: [], trucks: TRUCKS });
  expect(getOwnerHomeTrucks(center)).toEqual([]);
  expect(buildOwnerTruckLists(center)).toMatchObject({
    trucks: [{ id: '1' }, { id: '2' }],
    costEntities: [{ id: '3' }],
  });
  expect(buildOwnerTruckLists(centerOf({ trucks: [] }))).toBeNull();
});

it('finds trucks by plate, driver and what is wrong with them', () => {
  const trucks = getOwnerHomeTrucks(centerOf({ trucks: TRUCKS }));
  const ids = (...[search, filter]: [string, Parameters<typeof filterOwnerTrucks>[2]]) =>
    filterOwnerTrucks(trucks, search, filter).map(({ id }) => id);
  expect([ids(' abc ', 'all'), ids('', 'trip'), ids('', 'docs'), ids('abc', 'offline')]).toEqual([
    ['1', '2'],
    ['1'],
    ['1', '2'],
    [],
  ]);
  expect(buildOwnerTruckAlerts(trucks)).toEqual(['1 truck needs document attention.']);
});

it('says where a truck is as far as it is known, and whose paper is missing', () => {
  const [truck] = getOwnerHomeTrucks(centerOf({ trucks: [{ gps: { location: 'Mbeya', speed: 62 }, trailer: 'T 9' }] }));
  expect(truck && formatOwnerTruckFacts(truck)).toEqual([
    'Driver: No current driver',
    'Route: No open route',
    'GPS: Mbeya · 62',
  ]);
  expect(truck?.trailer).toBeNull();
  const paper = { key: '1', trailerLabel: 'T 9 EAA', label: 'Insurance', state: 'expiring' };
  expect(formatOwnerTruckDocument(paper)).toBe('Trailer T 9 EAA — Insurance: Expiring 30d');
});

it.each([
  [{ unavailable: true, reservedPending: 5000 }, ['Unavailable', 'TZS 5,000', 'Unavailable']],
  [{ ledgerCash: 1_250_000.6, availableToRequest: 'soon' }, ['TZS 1,250,001', '—', 'Unavailable']],
  [[], ['—', '—', '—']],
])('never shows 0 for a figure that %j lacks', (reply, texts) => {
  expect(buildPayoutAvailabilityLines(ready(readOwnerPayoutAvailability(reply))).map(({ text }) => text)).toEqual(
    texts,
  );
});

it('shows dashes until the first figures are loaded', () => {
  expect(buildPayoutAvailabilityLines(LOADING).map(({ text }) => text)).toEqual(['—', '—', '—']);
});
