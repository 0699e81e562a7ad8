import { readCommandCenter } from '@/records/command-center/payload';
import { buildHomeOpsPreview, filterHomeOpsPreview, homeOpsCounts, parseLocationShares } from './homeFleet';
import { homeFleetRows, homeTruckPreviews, paginateRows } from './homeFleetRows';

const NOW = Date.parse('2026-10-05T09:00:00Z');

/** A time as the server writes it: in UTC, but without a time zone. */
const ago = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString().slice(0, 19).replace('T', ' ');

const document = readCommandCenter({
  speedMonitor: {
    trucks: [
      { plate: 'T 101 DAA', movement: 'moving', speedKmh: 62.4, gpsTime: ago(2), placeName: 'Chalinze' },
      { plate: 't-101-daa', movement: 'stopped', speedKmh: 0, gpsTime: ago(1) },
      { plate: 'T 102 DAA', movement: 'moving', speedKmh: 50, gpsTime: ago(30), placeName: '—' },
      { plate: 'T 103 DAA', movement: 'stopped', speedKmh: 0, gpsTime: ago(29), gpsLatitude: -6.8, gpsLongitude: 39 },
      { plate: 'T 104 DAA', movement: 'stopped', gpsTime: ago(1) },
      { plate: '', movement: 'moving', gpsTime: ago(1) },
    ],
    activeOverspeed: [{ plate: 'T101DAA', placeName: 'Chalinze' }],
  },
});
const shares = parseLocationShares({
  rows: [
    { truckPlate: 'T 102 DAA', placeName: 'Old place', capturedAt: ago(90) },
    { truckPlate: 'T102DAA', placeName: 'Mikumi', capturedAt: ago(2), mapUrl: 'intent://steal' },
    { plate: 'T 900 DZZ', placeName: 'Tunduma', capturedAt: ago(5), mapUrl: 'https://maps.example/?q=1,2' },
  ],
});
const trucks = document?.speedMonitor?.trucks ?? [];

it('tells where each truck is, by its tracker and by the phone of its driver', () => {
  const rows = buildHomeOpsPreview(trucks, shares, NOW);
  expect(rows.map((row) => [row.plate, row.location, row.movement, row.speedLabel, row.driverLine])).toEqual([
    ['T 101 DAA', 'Chalinze', 'moving', '62 km/h', null],
    ['T 102 DAA', 'Mikumi', 'offline', 'Speed stale', 'Driver-shared · Mikumi · Shared 2 min ago'],
    ['T 103 DAA', 'Location not stored', 'stopped', '0 km/h', null],
    ['T 104 DAA', 'Location not stored', 'offline', 'Speed not stored', null],
    ['T900DZZ', 'Tunduma', 'stopped', 'Speed not stored', 'Driver-shared · Tunduma · Shared 5 min ago'],
  ]);
  // Links from drivers' phones may only open web pages.
  expect(rows.map(({ mapUrl }) => mapUrl?.split('?')[1] ?? null)).toEqual([null, null, 'q=-6.8,39', null, 'q=1,2']);
  expect(homeOpsCounts(rows, 7)).toEqual({ moving: 1, stopped: 2, offline: 2, attention: 7 });
  expect(filterHomeOpsPreview(rows, ' MIKUMI ').map(({ plate }) => plate)).toEqual(['T 102 DAA']);
});

it('lists the trucks of one class as the tiles count them', () => {
  const monitor = document?.speedMonitor;
  const lists = { monitor, available: undefined, delayed: [], trucks, now: NOW };
  const plates = (kind: Parameters<typeof homeFleetRows>[0]) => homeFleetRows(kind, lists).map(({ plate }) => plate);
  expect(plates('moving')).toEqual(['T 101 DAA']);
  expect(plates('offline')).toEqual(['T 102 DAA', 'T 104 DAA']);
  expect(plates('overspeed')).toEqual(['T 101 DAA']);
  expect(homeTruckPreviews(monitor, [], trucks, NOW)[0]?.status).toBe('Overspeed');
  expect(paginateRows([...'abcdefghijklmnopqrstu'], 4)).toEqual({ rows: ['u'], page: 2, pageCount: 3 });
});
