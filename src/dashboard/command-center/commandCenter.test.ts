import { operationsOpenTarget } from '@/navigation/opening/openTargets';
import { borderClock, formatDar, formatDarClock, parseGpsMs, parseUtc } from '@/records/command-center/gpsClock';
import { readCommandCenter } from '@/records/command-center/payload';
import { attentionRows, attentionTarget } from './attention';
import { daysFromYmd, daysLabel, durationLabel } from './cardTexts';
import { documentCards, documentReason, documentTarget, withMatchingDocumentFilter } from './documentAlerts';
import { gpsDetailLines, movementLine } from './gpsDetailLines';
import { fleetCounts, gpsAgeLabel } from './presentedTruck';

const NOW = Date.parse('2026-10-05T09:00:00Z');

it.each([
  ['2026-10-05 08:30:00', '05 Oct 2026, 11:30'],
  ['2026-10-05T08:30:00+03:00', '05 Oct 2026, 08:30'],
  ['2026-10-05 08:30:00+0300', '05 Oct 2026, 08:30'],
  ['2026-09-04T21:05:00Z', '05 Sep 2026, 00:05'],
  ['2026-10-05', '05 Oct 2026, 03:00'],
  ['yesterday', ''],
  ['', ''],
])('reads the server time %p on the clock in Dar es Salaam', (time, expected) => {
  expect([formatDar(time), formatDarClock(time)]).toEqual([expected, expected]);
  expect(parseUtc(time)).toBe(parseGpsMs(time));
});

it('says how long ago something was, and what is not yet', () => {
  expect(['2026-10-05 08:01', '2026-10-05T07:59Z', '2026-10-05 09:01', ''].map((t) => durationLabel(t, NOW))).toEqual([
    '59 min',
    '1 h 1 min',
    '',
    '',
  ]);
  expect([-2, -1, 0, 1, null].map(daysLabel)).toEqual([
    '2 days overdue',
    '1 day overdue',
    'Due today',
    '1 day remaining',
    'Data unavailable',
  ]);
  expect(daysFromYmd('2026-10-05', NOW)).toBe('Due today');
  expect([1, -3 * 3_600_000].map((ahead) => gpsAgeLabel(NOW + ahead, NOW, true))).toEqual([
    'Untrusted',
    'Offline · last seen 3 h ago',
  ]);
  expect(borderClock('soon', '2026-10-05 08:30')).toEqual({
    label: 'Last GPS update',
    value: '05 Oct 2026, 11:30 Dar',
  });
});

it('counts a truck by its signal of the last 30 minutes, and what runs against the rules besides', () => {
  const truck = (plate: string, minutes: number, speedKmh?: number, movement = 'moving') => {
    return { plate, gpsTime: new Date(NOW - minutes * 60_000).toISOString(), speedKmh, movement };
  };
  const document = readCommandCenter({
    speedMonitor: {
      trucks: [truck('A 1', 29, 12), truck('A 2', 30, 12), truck('A 3', 1, 0), truck('A 4', 1), truck('A 5', -1, 9)],
      activeOverspeed: [{ plate: 'a-1' }],
    },
  });
  expect(fleetCounts(document?.speedMonitor, NOW)).toEqual({
    moving: 2,
    stopped: 1,
    offline: 2,
    overspeed: 1,
    night: 0,
  });
});

it('tells what the server left out from what it does not know', () => {
  const { longStops: [bare = {}, known = {}] = [] } =
    readCommandCenter({
      longStops: [{ plate: 'T 1' }, { plate: 'T 2', gpsTime: '2026-10-05 08:50:00', stopped: true }],
    }) ?? {};
  expect(gpsDetailLines(bare, NOW, true)).toEqual([
    { label: 'Details', value: 'Not included in this command center response' },
  ]);
  expect(movementLine(known, NOW)).toBe('Stopped');
  expect(gpsDetailLines({ gpsTime: '' }, NOW, true).map(({ value }) => value)).toEqual([
    'Stop start time was not stored',
    'Stop clock was not stored',
    'No open trip',
  ]);
});

it('puts what needs attention in the order of its weight, each matter once, on the way to its record', () => {
  const items = attentionRows(
    readCommandCenter({
      speedMonitor: {
        activeOverspeed: [{ plate: 'T 9', startedAt: 'x', speedKmh: 96 }],
        activeNight: [{ plate: 'T 8' }],
      },
      smartAlerts: [
        { id: 1, kind: 'overdue_trip', severity: 'information', title: 'late', plate: 'T 1', tripId: 7 },
        { id: 2, kind: 'overdue_trip', severity: 'critical', title: 'again', plate: 't 1', tripId: '7' },
        {
          id: 3,
          kind: 'document',
          severity: 'medium',
          title: 'paper',
          plate: 'T 2',
          documentId: 'd',
          assetKind: 'trailer',
        },
        { id: 4, kind: 'border', severity: 'critical', title: 'Border', plate: 'T 3', tripId: 8 },
        { id: 5, kind: 'overdue_trip', title: 'no trip', plate: 'T 4' },
      ],
    }),
  );
  expect(items.map((item) => [item.category, item.title, attentionTarget(item)])).toEqual([
    ['critical', 'Border', { openModuleId: 'trips', openSearchQuery: 'T 3', openItemId: '8' }],
    ['critical', 'T 9 overspeed', { openModuleId: 'gps-ops', openSearchQuery: 'T 9' }],
    ['action', 'late', { openModuleId: 'trips', openSearchQuery: 'T 1', openItemId: '7' }],
    ['action', 'no trip', { openModuleId: 'gps-ops', openSearchQuery: 'T 4' }],
    ['action', 'T 8 night driving', { openModuleId: 'gps-ops', openSearchQuery: 'T 8' }],
    [
      'information',
      'paper',
      {
        openModuleId: 'trailer-documents',
        openSearchQuery: 'T 2',
        openItemId: 'd',
        openTruckDocumentFilter: 'expiring',
      },
    ],
  ]);
});

it('lists each paper once, the most urgent first, and opens the list that holds it', () => {
  const paper = (documentId: string, reason: string, daysRemaining: number | null, status = 'Active') => {
    return { documentId, plate: 'T 1', reason, daysRemaining, status };
  };
  const papers = documentCards(
    [
      paper('soon', 'expiring', 3),
      paper('odd', 'status_inconsistency', 90),
      paper('over', 'expired', -2),
      paper('far', '', 90),
    ],
    [
      { documentId: 'soon', rawDate: '?' },
      { documentId: 'blurred', rawDate: '31/02' },
    ],
  );
  const list = papers.map((row) => [
    row.documentId,
    documentReason(row),
    withMatchingDocumentFilter(operationsOpenTarget({ ...row, kind: 'smartAlert' }), papers).openTruckDocumentFilter,
  ]);
  expect(list).toEqual([
    ['over', 'Expired', 'expired'],
    ['odd', 'Recorded status Active does not match the date', 'all'],
    ['soon', 'Expiring soon', 'expiring'],
    ['blurred', 'Unreadable date', 'all'],
    ['far', 'Not expiring soon', 'all'],
  ]);
  expect(documentTarget({ reason: 'unreadable', expiredDate: '31/02' }).openTruckDocumentFilter).toBe('all');
});
