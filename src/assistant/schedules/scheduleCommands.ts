import { padTwoDigits } from '@/core/time/businessTime';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createPhraseRegex, createStartPhraseRegex } from '../language/phrases';
import type { ReportSchedule } from '../requests/assistantAction';

/** Labels show the first name of each day. */
export const WEEKDAYS_BY_NAME: readonly (readonly [name: string, weekday: number])[] = [
  ['jumatatu', 1],
  ['monday', 1],
  ['jumanne', 2],
  ['tuesday', 2],
  ['jumatano', 3],
  ['wednesday', 3],
  ['alhamisi', 4],
  ['thursday', 4],
  ['ijumaa', 5],
  ['friday', 5],
  ['jumamosi', 6],
  ['saturday', 6],
  ['jumapili', 0],
  ['sunday', 0],
];
const SHORTEST_COMMAND = 8;
export const DEFAULT_SCHEDULE_HOUR = 8;
const SHOWN_COMMAND = 70;

const SCHEDULE = createPhraseRegex(
  'ratiba, schedule, scheduled, kila siku, kila jumatano, every day, every week, list schedules, cancel schedule',
);
const PLANS = createPhraseRegex('ratiba, schedule, weka, set, kila');
const LISTS = createPhraseRegex('onyesha, list, ratiba zangu');
const SETS = createPhraseRegex('weka, set, kila');
const DAILY = createPhraseRegex('kila siku, every day, daily');
const CLOCK_12 = /\b(\d{1,2})\s*(?::?(\d{2}))?\s*([ap])m\b/i;
const CLOCK_24 = /\b([01]?\d|2[0-3]):([0-5]\d)\b/;
const COMMAND = /\b(?:nitumie|nipe|toa|export|ripoti|report|fanya)\s+(?!ratiba\b)([\s\S]*)$/i;
const PLANNING = /^(?:weka ratiba|set schedule|ratiba)\s*[:-]?\s*/i;
const TIME_OF_DAY = /^kila\s+\S+\s+\d{1,2}(?::\d{2})?\s*(?:[ap]m)?\s+/i;
const REMOVE = /\b(?:futa|ondoa|cancel|remove)\s+ratiba\s*(?:#|namba)?\s*(\d+)/i;

export function isScheduleManageRequest(text: string): boolean {
  return SCHEDULE.test(normalizeAssistantText(text));
}

/**
 * Reads a schedule such as "kila Jumatano 8am nitumie truck owner report" (send me this report every Wednesday at 8).
 * Null if there is none.
 */
export function parseScheduleAddRequest(text: string): ReportSchedule | null {
  const said = normalizeAssistantText(text);
  if (!PLANS.test(said) || (LISTS.test(said) && !SETS.test(said))) return null;
  // "Nionyeshe ratiba" (show me the schedule) says neither when nor what to send.
  if (![SETS, DAILY, CLOCK_12, CLOCK_24, COMMAND].some((part) => part.test(said))) return null;
  const command = commandIn(text.trim());
  if (command.length < SHORTEST_COMMAND) return null;
  const { hour, minute } = timeIn(text);
  const weekday = WEEKDAYS_BY_NAME.find(([name]) => createPhraseRegex(name).test(said))?.[1];
  const daily = weekday === undefined && DAILY.test(said);
  return buildReportSchedule({ command, weekday, hour, minute, daily });
}

export function buildReportSchedule({
  command,
  weekday,
  hour,
  minute,
  daily,
}: Omit<ReportSchedule, 'label'>): ReportSchedule {
  const dayName = daily ? 'siku' : WEEKDAYS_BY_NAME.find(([, day]) => day === weekday)?.[0];
  const label = `${dayName ? `Kila ${dayName}` : 'Ratiba'} ${hour}:${padTwoDigits(minute)}`;
  return { label, command, weekday, hour, minute, daily };
}

function timeIn(text: string): { readonly hour: number; readonly minute: number } {
  const [twelve, hours, minutes, half] = CLOCK_12.exec(text) ?? [];
  if (twelve) {
    const isAfternoon = half?.toLowerCase() === 'p';
    return { hour: (Number(hours) % 12) + (isAfternoon ? 12 : 0), minute: Number(minutes ?? 0) };
  }
  const [, hour = DEFAULT_SCHEDULE_HOUR, minute = 0] = CLOCK_24.exec(text) ?? [];
  return { hour: Number(hour), minute: Number(minute) };
}

function commandIn(text: string): string {
  const command = COMMAND.exec(text)?.[1] ?? text;
  return command.replace(PLANNING, '').replace(TIME_OF_DAY, '').trim();
}

const REMOVES = createStartPhraseRegex('futa, ondoa, cancel, remove, delete');

/** "Futa ratiba" (delete the schedule) doesn't say which one, so the answer lists all schedules with their numbers. */
export function isScheduleRemoval(text: string): boolean {
  return REMOVES.test(text.trim());
}

/** Index of the schedule in the list, from 0. */
export function parseScheduleRemoveIndex(text: string): number | null {
  const number = REMOVE.exec(text)?.[1];
  return number === undefined ? null : Math.max(0, Number(number) - 1);
}

export function formatScheduleListMessage(reports: readonly ReportSchedule[]): string {
  if (reports.length === 0) {
    return (
      'Hakuna ratiba za ripoti zilizowekwa. Mfano: "Weka ratiba kila Jumatano 8am nitumie truck owner report Tuvi ' +
      'PDF".'
    );
  }
  const lines = reports.map(
    ({ label, command }, place) => `${place + 1}. ${label} — "${command.slice(0, SHOWN_COMMAND)}"`,
  );
  return ['Ratiba zako za ripoti:', '', ...lines, '', 'Futa: "Futa ratiba 1"'].join('\n');
}
