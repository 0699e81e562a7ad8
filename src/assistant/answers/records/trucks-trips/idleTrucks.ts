/*
 * Builds on the general truck list, narrowing its rows to trucks without a trip and ordering them
 * by the day their last one ended.
 */
import type { RecordList } from '@/assistant/answers/records/recordList';

import { LONG_AGO } from '@/assistant/language/periods/calendarPeriods';
import { joinFilled } from '@/core/json/recordFields';
import { endOf, idleSince, type Truck, trucks } from './trucks';

/** Trucks in use that have no trip, and since when each of them waits. */
export const idleTrucks: RecordList<Truck> = {
  ...trucks,
  title: 'Lori zisizo na safari',
  fields: { ...trucks.fields, howLong: { called: '', by: ['when', 'noTrip', 'free'], of: idleSince } },
  // Both words are already met by every row that read returns.
  meant: (asked) => ({ ...asked, says: asked.says.filter((said) => said !== 'noTrip' && said !== 'free') }),
  // The asked period and words are replaced, so they don't reach the underlying read.
  read: async (token, asked) =>
    (await trucks.read(token, { ...asked, period: undefined, says: ['where'] })).filter(
      (truck) => truck.trip === undefined && !trucks.isUnused?.(truck),
    ),
  // Without an end day, a truck counts as waiting longest.
  dayOf: (truck) => endOf(truck) || LONG_AGO,
  isOldestFirst: true,
  count: (all) => `${all.length}`,
  lineOf: (truck) =>
    joinFilled([trucks.of?.truck?.(truck, [])[0], trucks.of?.driver?.(truck, [])[0], idleSince(truck)], ' · '),
  briefOf: undefined,
  // No LONG_AGO here: that day serves only as a fallback for dayOf.
  cellsOf: (truck) => ({ ...trucks.cellsOf(truck), last_trip_ended: endOf(truck) }),
};
