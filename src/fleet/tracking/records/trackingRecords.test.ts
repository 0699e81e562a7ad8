/*
 * Checks the readers of a route's row by giving them small hand-made rows and comparing the texts
 * or records that come out. The rows mix good values with missing, misspelt and placeholder ones,
 * because what is left out matters here as much as what is shown. The last test covers
 * `applyPositionStatus`, which works on plain texts instead of rows.
 */
import { applyPositionStatus } from '@/ui/fleet/positionStatus';

import { readDriverContacts } from './driverContacts';
import { readGpsAutoUpdateStatus, readStageTimeline } from './gpsAutoUpdate';
import { readTrackingBorderStage } from './trackingStages';
import { trackingCardFactLines, trackingSummaryLines } from './trackingSummaryLines';

it('tells what is recorded of a route, and nothing that is not', () => {
  const row = {
    current_stage: 'Border',
    tracking_summary: {
      trip_no: 'N/A',
      driver_phone: '["0712 345 678"]',
      depature_date: '2024-05-03 14:20',
      arrive_when: 'N/A',
      iddle_time_depart: 1,
      gps_stay_status: 'offline',
      gps_stay_line: 'Silent since noon',
      gps_stay_last_confirmed: 'Mbeya',
    },
  };
  // The trip number keeps its "N/A", because the summary prints that field as it stands. The
  // arrival goes through `recorded`, which drops "N/A".
  expect(trackingSummaryLines(row)).toEqual([
    'Trip no: N/A',
    'Departure: 03 May 2024, 14:20 Tanzania',
    'Silent since noon',
    'Last confirmed stop: Mbeya',
  ]);
  // The same row gives other lines on the card: no trip number, but the stage, the phone and the
  // idle days. The phone is taken out of a list that arrives as text.
  expect(trackingCardFactLines(row)).toEqual([
    'Silent since noon',
    'Last confirmed stop: Mbeya',
    'Stage: Border',
    'Driver phone: 0712 345 678',
    'Departure: 03 May 2024, 14:20 Tanzania',
    'Idle: 1 day',
  ]);
});

it('keeps every border with the clocks that are known', () => {
  const borders = [
    { id: 1, border_name: 'Tunduma', arrive_at: '2025-03-12T06:30', depart_at: '2025-03-13' },
    { id: 2, name: 'Nakonde' },
    { id: 3 },
  ];
  // The first stage is passed over because it has "Border" in `name`, and only `stage` is
  // searched. The third border has no name and is dropped. "2025-03-13" holds no time, so
  // `departTime` stays empty.
  expect(
    readTrackingBorderStage({ stages: [{ name: 'Border' }, { id: 9, stage: 'border crossing', borders }] }),
  ).toEqual({
    stageId: '9',
    borders: [
      { id: '1', name: 'Tunduma', arrive: '2025-03-12', arriveTime: '06:30', depart: '2025-03-13', departTime: '' },
      { id: '2', name: 'Nakonde', arrive: '', arriveTime: '', depart: '', departTime: '' },
    ],
  });
});

// The second row is locked but has no `gps_auto_update`, so its status stays unknown. In the
// third, the lock wins over the update being on.
it.each([
  [{ gps_auto_status: ' LOCKED' }, 'locked'],
  [{ gps_auto_locked: true }, 'unavailable'],
  [{ gps_auto_update: '1', gps_auto_locked: 1 }, 'locked'],
  [{ gps_auto_update: 1 }, 'on'],
  [{ gps_auto_update: '0' }, 'off'],
])('reads %j as %s', (row, status) => {
  expect(readGpsAutoUpdateStatus(row)).toBe(status);
});

it('tells how long a stage took, and how much of it nobody has confirmed', () => {
  const event = (confirmed: number, unverified: number) => ({
    duration_confirmed_ms: confirmed,
    duration_unverified_ms: unverified,
  });
  // 90,000 ms are a minute and a half and round up to "2 min". A full hour shows no minutes.
  const stage_timeline = [event(0, 1_800_000), event(5_580_000, 0), event(90_000, 0), event(3_600_000, 0)];
  const durations = readStageTimeline({ stage_timeline }).map(({ duration }) => duration);
  expect(durations).toEqual(['— (+30 min unverified)', '1h 33m', '2 min', '1h']);
});

it('calls nobody but the driver, and writes only where a number takes it', () => {
  const contacts = [
    { e164: '+255711', isPrimaryCall: true },
    { e164: '+255722', usesWhatsApp: true },
  ];
  // No contact is marked as preferred, so the first one that uses WhatsApp is taken. The one for
  // calls is a different contact.
  expect(
    readDriverContacts({ tracking_summary: { driver_name: 'Juma', driver_contacts: { contacts } } }),
  ).toMatchObject({
    name: 'Juma',
    primary: '+255711',
    preferredWhatsApp: '+255722',
    whatsAppRefusal: '',
  });
  // The customer's phone must not turn up anywhere. The driver's own phone serves for calls but
  // not for WhatsApp.
  expect(readDriverContacts({ customer_phone: '0700', driver_phone: '0712' })).toMatchObject({
    primary: '0712',
    preferredWhatsApp: '',
    whatsAppRefusal: 'No WhatsApp number is marked for this driver.',
  });
});

// An old remark in brackets is replaced, not added to. Without a place, the word itself takes its
// position.
it.each([
  ['MOROGORO (arrived)', 'Offloaded', 'MOROGORO(offloaded)'],
  ['DAR(offloading) ', 'Loading', 'DAR(loading)'],
  ['', 'Loading', 'Loading(loading)'],
])('puts what the truck does behind "%s"', (place, word, result) => {
  expect(applyPositionStatus(place, word)).toBe(result);
});
