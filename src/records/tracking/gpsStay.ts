import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { trackingSummaryPaths } from './trackingSummary';

/** What the GPS data says about a truck that isn't moving. */
export interface GpsStay {
  readonly status: string;
  readonly line: string;
  readonly compact: string;
  readonly lastConfirmed: string;
}

const stayField = (name: string) => fieldList(...trackingSummaryPaths(name), name);
const STATUS = stayField('gps_stay_status');
const LINE = stayField('gps_stay_line');
const COMPACT = stayField('gps_stay_compact');
const LAST_CONFIRMED = stayField('gps_stay_last_confirmed');

export function readGpsStay(row: JsonRecord): GpsStay {
  return {
    status: firstFilledText(row, STATUS),
    line: firstFilledText(row, LINE),
    compact: firstFilledText(row, COMPACT),
    lastConfirmed: firstFilledText(row, LAST_CONFIRMED),
  };
}

/** One sentence about where the truck stands. Empty while it moves. */
export function trackingStayHeadline(row: JsonRecord, livePlace = ''): string {
  const { status, line, compact } = readGpsStay(row);
  if (status === 'stopped') return line || (livePlace && compact && `${livePlace} — ${compact}`);
  if (status === 'offline') return line || (livePlace && `Last known: ${livePlace} — GPS offline`);
  return '';
}
