import { combineStageInput } from '@/records/tracking/stageClock';

import type { DateTimeDraft } from './routeDrafts';

const CLOCK = /^\d\d:\d\d$/;

/** Joins the typed date and time for the server. Null if the time isn't written as HH:MM. */
export function parseDateTimeDraft({ date = '', time = '' }: DateTimeDraft): string | null {
  const clock = time.trim();
  return clock === '' || CLOCK.test(clock) ? combineStageInput(date, clock) : null;
}
