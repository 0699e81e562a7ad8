import { countWaitDays, formatWaitPreview } from './loadingWait';
import {
  filterRequestsByKind,
  findRequestsForAllowance,
  mileageStageRequestKey,
  readMileageSnapshot,
  translateMileageStage,
} from './mileageSnapshot';

const snapshot = readMileageSnapshot({
  stages: [{ id: 's1', action: { canRequest: 'true' } }],
  requests: [
    { id: 'b', stageId: 's1', status: 'Rejected' },
    { id: 'a', stageId: 's1', status: 'declined' },
    { id: 'c', stageId: 's2', status: 'requested', kind: 'mileage' },
  ],
  overstay: { locations: [{ id: 'l1', name: 'Tunduma' }], requests: [{ id: 'o', kind: 'overstay', name: 'Tunduma' }] },
});

const t = (_: string, en: string) => en;

it('keys a stage anew after each refusal, whatever their order', () => {
  expect([mileageStageRequestKey(snapshot, 's1'), mileageStageRequestKey(snapshot, 's2')]).toEqual([
    'mileage-stage:s1:a:b',
    'mileage-stage:s2',
  ]);
  expect(snapshot.stages[0]?.action.canRequest).toBe(false);
});

it('finds the requests of a stage, a location and a kind', () => {
  const ids = (requests: readonly { readonly id: string }[]) => requests.map(({ id }) => id).join('');
  expect([ids(filterRequestsByKind(snapshot, 'mileage')), ids(filterRequestsByKind(snapshot, 'overstay'))]).toEqual([
    'bac',
    'o',
  ]);
  expect([
    ids(findRequestsForAllowance(snapshot, 'mileage', 's1')),
    ids(findRequestsForAllowance(snapshot, 'mileage', 's2')),
    ids(findRequestsForAllowance(snapshot, 'overstay', 'l1')),
  ]).toEqual(['ba', 'c', 'o']);
});

it.each([
  ['2026-02-27', '2026-03-01', 3, 'Days 3 · Daily rate TZS 30,000 · Total TZS 90,000'],
  ['2026-03-01', '2026-03-01', 1, 'Days 1 · Daily rate TZS 30,000 · Total TZS 30,000'],
  ['2026-03-02', '2026-03-01', 0, 'Days — · Daily rate TZS 30,000 · Total —'],
  ['2026-03-02', '', 0, 'Days — · Daily rate TZS 30,000 · Total —'],
])('counts both days from %s to %s', (from, to, days, line) => {
  const location = { id: '1', name: '', isReady: true, dailyRate: 30_000, countRule: '' };
  expect([countWaitDays(from, to), formatWaitPreview(location, countWaitDays(from, to), t)]).toEqual([days, line]);
  expect(formatWaitPreview(undefined, 3, t)).toBe('Days 3 · Daily rate — · Total —');
});

it.each([
  [{ status: 'eligible', display: 'Due now' }, 'Unaweza kuomba sasa', ''],
  [{ status: 'waiting', display: 'Soon', action: { reason: 'Not there.' } }, 'Bado', 'Lori bado halijafika hatua hii.'],
  [{ status: 'on_hold', display: 'Held', action: { reason: 'Ask HR.' } }, 'Held', 'Ask HR.'],
])('tells the stage %j by its status, and in the server’s words where it has none', (stage, display, reason) => {
  const [read] = readMileageSnapshot({ stages: [stage] }).stages;
  expect(read && translateMileageStage(read, (sw) => sw)).toEqual({ display, reason });
  expect(read && translateMileageStage(read, t).display).toBe(stage.display);
});
