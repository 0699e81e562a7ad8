import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import { readBorderTimes } from './borderTimes';
import { idleLabel } from './stageStamp';
import { readTrackedRoute, type TrackedRoute } from './trackedRoute';

/** One step of a truck's route, such as "Loading start". An unknown date or idle time is a dash. */
export interface TrackingStageEvent {
  readonly stage: string;
  readonly date: string;
  /** Days since the last step that has a date. */
  readonly idle: string;
  readonly border?: { readonly name: string; readonly side: 'arrive' | 'depart' };
}

const SIDES = ['arrive', 'depart'] as const;

export function trackingStageEvents(
  row: JsonRecord,
  { stages }: TrackedRoute = readTrackedRoute(row),
): readonly TrackingStageEvent[] {
  const passed: readonly Omit<TrackingStageEvent, 'idle'>[] = [
    { stage: 'Loading start', date: stages.loading.stamp },
    { stage: 'Loading end', date: stages.loadingEnd.stamp },
    { stage: 'Departure', date: stages.departure.stamp },
    ...readBorderTimes(row).flatMap((border) =>
      SIDES.map((side) => ({
        stage: `${border.name} ${side}`,
        date: border[side],
        border: { name: border.name, side },
      })),
    ),
    { stage: 'Arrive', date: stages.arrival.stamp },
    { stage: 'Offloading start', date: stages.offloading.stamp },
    { stage: 'Offloading end', date: stages.offloadingEnd.stamp },
  ];
  let lastDay = '';
  return passed.map((event) => {
    const idle = idleLabel(lastDay, event.date);
    lastDay = readIsoDay(event.date) || lastDay;
    return { ...event, date: event.date || '—', idle };
  });
}

interface RouteEnd {
  readonly offloadingEnd?: string;
  readonly now?: Date;
}

/** Days from the first date to the end of offloading. For a route that is still under way, the days up to today. */
export function totalRouteDaysLabel(
  events: readonly TrackingStageEvent[],
  { offloadingEnd, now }: RouteEnd = {},
): string {
  const [first] = events
    .map(({ date }) => readIsoDay(date))
    .filter(Boolean)
    .sort();
  if (!first) return '';
  const end = readIsoDay(offloadingEnd) || businessDay(now);
  return end >= first ? idleLabel(first, end) : '0 days';
}
