import { combineStageInput } from '@/records/tracking/stageClock';

import type { WhenDraft } from './routeDrafts';

const CLOCK = /^\d\d:\d\d$/;

/** What is sent for a typed day and clock; null for a clock that is written otherwise than HH:MM. */
export function readTypedWhen({ date = '', time = '' }: WhenDraft): string | null {
  const clock = time.trim();
  return clock === '' || CLOCK.test(clock) ? combineStageInput(date, clock) : null;
}
