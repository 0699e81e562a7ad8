import { trackingLines } from './trackingLines';

const NOW = Date.parse('2026-03-05T11:19:00Z');
const vehicle = {
  id: 1,
  name: 'T 103 DNG',
  latitude: -6.8,
  longitude: 39.2,
  speed: 41.6,
  status: 'online',
  lastUpdate: '2026-03-05 11:07:00',
  locationLabel: 'Chalinze',
} as const;
const truck = {
  truck_no: 'T 103 DNG',
  active_stage: { stage: 'Border', source: 'gps_auto', updated_at: '2026-03-05T09:19:00+00:00' },
  current_position_name: 'Tunduma',
};
const STAGE = 'Stage: Border · source GPS automatic · updated 05 Mar, 12:19 EAT (2h ago)';
const STOPPED = { gps_stay_status: 'stopped', gps_stay_compact: '3 h' };
const OFFLINE = { gps_stay_status: 'offline', gps_stay_last_confirmed: 'Mbeya' };

it.each([
  ['moves', {}, ['GPS: Chalinze · 42 km/h · 05 Mar, 14:07 EAT (12 min ago)', STAGE, 'Posted position: Tunduma']],
  [
    'stands',
    STOPPED,
    ['Chalinze — 3 h', 'GPS: Chalinze · 42 km/h · 05 Mar, 14:07 EAT (12 min ago)', STAGE, 'Posted position: Tunduma'],
  ],
  [
    'is out of reach',
    OFFLINE,
    ['Last known: Chalinze — GPS offline', 'Last confirmed stop: Mbeya', STAGE, 'Posted position: Tunduma'],
  ],
])('says where a truck is that %s', (_what, stay, lines) => {
  expect(trackingLines({ ...truck, ...stay }, [vehicle], 'ready', NOW)).toEqual(lines);
});

it('says why there is no place', () => {
  const rest = ['Stage: —', 'Posted position: —'];
  expect(trackingLines({}, [], 'loading', NOW)).toEqual(['GPS: loading…', ...rest]);
  expect(trackingLines({}, [], 'failed', NOW)).toEqual(['GPS: did not load', ...rest]);
});
