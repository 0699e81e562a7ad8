import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';
import { trackingSummaryRecord } from '@/records/tracking/trackingSummary';
import { exportStageStamp } from './stageStamp';

const NAME = fieldList('border_name', 'name');
const ARRIVED = fieldList('arrive_at', 'arrive_date');
const DEPARTED = fieldList('depart_at', 'depart_date');
const WRITTEN_BORDER = /([\p{L}\d][\p{L}\d\s.'’-]*?)\s+arrive\s+(\d{4}-\d\d-\d\d)(?:\s+depart\s+(\d{4}-\d\d-\d\d))?/giu;

/** A border on the route, with the times of arrival and departure. Unknown times are empty. */
export interface BorderTimes {
  readonly name: string;
  readonly arrive: string;
  readonly depart: string;
}

/** Takes the borders from the route's stages, else from its summary, else from the text in the summary. */
export function readBorderTimes(row: JsonRecord): readonly BorderTimes[] {
  const summary = trackingSummaryRecord(row);
  const ofStages = readRecords(row.stages).flatMap(({ borders }) => readRecords(borders));
  const listed = ofStages.length > 0 ? ofStages : readRecords(summary?.borders);
  if (listed.length === 0) return writtenBorders(fieldText(summary?.border_dates));
  const datedStamp = (clock: unknown, date: unknown) => (readIsoDay(date) ? exportStageStamp(clock, date) : '');
  return listed.map((border) => ({
    name: firstPresentText(border, NAME) || 'Border',
    arrive: datedStamp(border.arrive_when, firstPresent(border, ARRIVED)),
    depart: datedStamp(border.depart_when, firstPresent(border, DEPARTED)),
  }));
}

/** Reads text such as "Tunduma arrive 2026-01-05 depart 2026-01-06; Nakonde arrive 2026-01-06". */
function writtenBorders(text: string): readonly BorderTimes[] {
  return Array.from(text.matchAll(WRITTEN_BORDER), ([, name = '', arrive = '', depart = '']) => ({
    name: name.trim(),
    arrive,
    depart,
  }));
}

/** One short text for each border. */
export function formatBorderTimes(borders: unknown): readonly string[] {
  const stamp = (word: string, clock: unknown, date: unknown) => {
    const text = exportStageStamp(clock, date);
    return text && `${word} ${text}`;
  };
  return readRecords(borders)
    .map((border) =>
      joinFilled(
        [
          firstPresentText(border, NAME),
          stamp('arrive', border.arrive_when, firstPresent(border, ARRIVED)),
          stamp('depart', border.depart_when, firstPresent(border, DEPARTED)),
        ],
        ' ',
      ),
    )
    .filter(Boolean);
}
