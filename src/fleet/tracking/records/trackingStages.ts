/*
 * Finds the stages of a route to which staff record times, and reads the border crossings with
 * their dates and times. Servers name stages in their own words, so stages are found by parts of
 * their names. `resolveTrackingMilestoneStageId` uses `trackingStageNameMatches` for this and
 * falls back to other stages, whereas `readTrackingBorderStage` has no fallback and gives an empty
 * id.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readStageClock } from '@/records/tracking/stageClock';
import { resolveActiveTrackingStageId } from '@/records/tracking/trackingFacts';

/** The times that staff record for the stages of a route. */
export type TrackingMilestone =
  'loading_start' | 'loading_end' | 'departure' | 'arrive' | 'offloading_start' | 'offloading_end';

export interface TrackingBorderRow {
  readonly id: string;
  readonly name: string;
  /** YYYY-MM-DD, or empty. */
  readonly arrive: string;
  /** HH:MM, or empty. */
  readonly arriveTime: string;
  readonly depart: string;
  readonly departTime: string;
}

export interface TrackingBorderStage {
  /** Empty if the route has no border stage. */
  readonly stageId: string;
  readonly borders: readonly TrackingBorderRow[];
}

const STAGE_NAME = fieldList('stage', 'name');
const BORDER_NAME = fieldList('border_name', 'name');
/**
 * The first filled field wins, so `arrive_date` counts only where `arrive_at` is empty.
 */
const ARRIVED = fieldList('arrive_at', 'arrive_date');
const DEPARTED = fieldList('depart_at', 'depart_date');

export function readTrackingBorderStage(row: JsonRecord): TrackingBorderStage {
  // Takes the first stage with "border" anywhere in its `stage` text, such as "border crossing".
  // Later border stages are ignored.
  const border = readRecords(row.stages).find(({ stage }) => /border/i.test(fieldText(stage)));
  return {
    stageId: fieldText(border?.id),
    borders: readRecords(border?.borders)
      .map(readCrossing)
      .filter(({ name }) => name !== ''),
  };
}

function readCrossing(border: JsonRecord): TrackingBorderRow {
  // "2025-03-12T06:30" gives the date "2025-03-12" and the time "06:30". A date alone leaves the
  // time empty, and no clock leaves both empty.
  const arrived = readStageClock(firstFilledText(border, ARRIVED));
  const departed = readStageClock(firstFilledText(border, DEPARTED));
  return {
    id: fieldText(border.id),
    name: firstFilledText(border, BORDER_NAME),
    arrive: arrived?.date ?? '',
    arriveTime: arrived?.time ?? '',
    depart: departed?.date ?? '',
    departTime: departed?.time ?? '',
  };
}

/** Some servers misspell "Departure" as "Depature". */
export function trackingStageNameMatches(milestone: TrackingMilestone, stageName: string): boolean {
  const name = stageName.toLowerCase();
  switch (milestone) {
    case 'departure':
      return /depart|depat/.test(name);
    case 'arrive':
      return name.includes('arriv');
    // Start and end share one stage, so both milestones lead to the same id.
    case 'offloading_start':
    case 'offloading_end':
      return name.includes('off') && name.includes('load');
    default:
      // "Offloading" contains "load" too. Without the check for "off", the times of loading could
      // land on the offloading stage.
      return name.includes('load') && !name.includes('off');
  }
}

/** The stage with the matching name, or else the active one, or else the first. */
export function resolveTrackingMilestoneStageId(row: JsonRecord, milestone: TrackingMilestone): string {
  const stages = readRecords(row.stages);
  const own = stages.find((stage) => trackingStageNameMatches(milestone, firstFilledText(stage, STAGE_NAME)));
  // Stages without an id are skipped, since the result must be an id.
  const first = stages.map(({ id }) => fieldText(id)).find(Boolean);
  // A matching stage without an id counts as not found. The result is empty only if no step gives
  // an id.
  return fieldText(own?.id) || resolveActiveTrackingStageId(row) || first || '';
}
