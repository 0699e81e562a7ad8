/*
 * Checks how trips are joined with their trucks and how a found truck's destination follows the
 * filter. A small payload goes through the real reader, then sorting and card building, so the
 * expectations cover that whole path. The clock is fixed, which keeps ages and statuses the same
 * on each run.
 */
import { readCommandCenter } from '@/records/command-center/payload';
import { fleetActionLabel, fleetTarget } from './fleetFilters';
import { buildTripProgressCard, sortTripsByTruckStatus } from './tripProgress';

/**
 * The GPS times below have no zone and count as UTC: 08:29 is 31 minutes earlier and 08:50 is 10
 * minutes earlier.
 */
const NOW = Date.parse('2026-10-05T09:00:00Z');

it('puts each trip together from all lists, moving trucks first', () => {
  // "T 2", "t-2" and "T2" must count as one truck. Its own place is only the placeholder, so
  // Mikumi has to come from the fleet index. T 1 is marked moving, but its old GPS time makes it
  // offline and puts it second.
  const document = readCommandCenter({
    tripProgress: [
      { tripId: 1, plate: 'T 1', tripNumber: 11, gpsLatitude: '-6.8', gpsLongitude: '39.2' },
      { tripId: 2, plate: 'T 2', tripNumber: 12, placeName: 'Location pending', overdueDays: 2 },
    ],
    speedMonitor: {
      trucks: [
        { plate: 't1', speedKmh: 0, gpsTime: '2026-10-05 08:29:00', movement: 'moving' },
        { plate: 't-2', speedKmh: 96, gpsTime: '2026-10-05 08:50:00' },
      ],
      activeOverspeed: [{ plate: 'T2', durationMinutes: 61 }],
      settings: { speedLimitKmh: 70 },
    },
    fleetIndex: [{ plate: 'T 2', placeName: 'Mikumi' }],
  });
  if (!document) throw new Error('The document was not read.');
  const [first, second] = sortTripsByTruckStatus(document, NOW).map((row) => ({
    ...buildTripProgressCard(row, document, NOW),
    ...row.truck,
  }));
  expect(first).toMatchObject({
    title: 'T 2 · Trip 12',
    status: 'moving',
    place: '📍 Mikumi',
    summary: 'Customer was not stored · 2 days overdue',
    notice: 'Speed limit 70 km/h · Overspeed for 1 h 1 min',
  });
  expect(second).toMatchObject({ place: 'Location pending · Last seen 31 min ago', latitude: -6.8, longitude: 39.2 });
});

it('opens a truck by the filter under which it was found', () => {
  // The row has both flags and a trip, so only the filter can change the result.
  const row = { plate: 'T 1', tripId: '7', atBorder: true, documentAttention: true, documentId: 'd' };
  const filters = ['all', 'border', 'document', 'moving'] as const;
  expect(filters.map((filter) => [fleetTarget(row, filter).openModuleId, fleetActionLabel(row, filter)])).toEqual([
    ['trips', 'Open trip'],
    ['gps-ops', 'Open in GPS'],
    ['truck-documents', 'Open document'],
    ['trips', 'Open trip'],
  ]);
});
