import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';

import { formatTimelineWhen } from './timelineClock';

export interface TimelineEventLine {
  readonly key: string;
  readonly line: string;
  /** Text that is only shown among the technical details. */
  readonly detail: string;
}

const STAGE_TITLES: ReadonlyMap<string, string> = new Map([
  ['loading', 'Loading cargo'],
  ['departure', 'Departure'],
  ['border', 'Border'],
  ['arrival', 'Arrival'],
  ['unloading', 'Unloading'],
  ['return', 'Return'],
]);
const NOT_RECORDED = 'Not recorded';
const QUALITY = fieldList('quality', 'qualityLabel');
const DETAILS = fieldList('detail', 'label', 'durationFromPrevious', 'at', 'routeId');
/** Recognises times that were written for machines, not for people. */
const RAW_TIME = /GMT\+|Coordinated Universal Time|no timestamp/i;
const QUALITY_WORD = /^(recorded|confirmed|estimated|missing)$/i;

export function timelineQualityLabel(value: unknown): 'Confirmed' | 'Estimated' | typeof NOT_RECORDED {
  const quality = fieldText(value).toLowerCase();
  if (quality === 'recorded' || quality === 'confirmed') return 'Confirmed';
  return quality === 'estimated' ? 'Estimated' : NOT_RECORDED;
}

export function timelineStageTitle(kind: unknown): string {
  const name = fieldText(kind);
  return STAGE_TITLES.get(name.toLowerCase()) ?? (name || 'Stage');
}

/** Describes one stage of a trip in a line: what happened, where, when, and how sure that is. */
export function presentTimelineEvent(event: JsonRecord, place: number): TimelineEventLine {
  const own = fieldText(event.line);
  const line = own && !RAW_TIME.test(own) ? own : eventLine(event);
  const details = fieldTexts(event, DETAILS).filter((text) => text !== line && !QUALITY_WORD.test(text));
  return { key: `tl-${place}`, line, detail: joinFilled(details, ' · ') };
}

function eventLine(event: JsonRecord): string {
  const quality = timelineQualityLabel(firstPresentText(event, QUALITY));
  const when = fieldText(event.whenLabel) || formatTimelineWhen(event.at, event.dateOnly === true);
  const isBorder = fieldText(event.kind).toLowerCase() === 'border';
  return joinFilled(
    [
      fieldText(event.title) || timelineStageTitle(event.kind),
      isBorder && fieldText(event.borderName),
      quality !== NOT_RECORDED && when,
      quality,
    ],
    ' · ',
  );
}
