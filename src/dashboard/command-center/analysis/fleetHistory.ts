import { addCalendarDays } from '@/core/time/calendarDays';

import { formatDarClock, parseGpsMs } from '@/records/command-center/gpsClock';
import type { FleetHistoryRow, GpsSignalRow } from '@/records/command-center/payload';

/** The typed date, or an empty text if it isn't a valid one. An invalid date doesn't filter anything. */
export function parseDateOrEmpty(typed: string): string {
  const day = typed.trim();
  return addCalendarDays(day, 0) === day ? day : '';
}

export function filterOperationalHistory(
  rows: readonly FleetHistoryRow[],
  search: string,
  from: string,
  to: string,
): readonly FleetHistoryRow[] {
  const wanted = search.trim().toLowerCase();
  const [first, last] = [parseDateOrEmpty(from), parseDateOrEmpty(to)];
  return rows.filter(({ at = '', plate = '', title = '', source = '' }) => {
    const day = at.slice(0, 10);
    if (day && ((first && day < first) || (last && day > last))) return false;
    return [plate, title, source].join(' ').toLowerCase().includes(wanted);
  });
}

/** Time of the latest GPS signal as text; empty if no row has one. */
export function newestSignal(rows: readonly GpsSignalRow[] = []): string {
  let newest = '';
  let newestMs = Number.NEGATIVE_INFINITY;
  for (const { lastSignal = '', lastSignalLabel } of rows) {
    const text = lastSignalLabel || formatDarClock(lastSignal) || lastSignal;
    const at = parseGpsMs(lastSignal);
    if (at !== null && at >= newestMs) {
      newestMs = at;
      newest = text;
    } else newest ||= text;
  }
  return newest;
}
