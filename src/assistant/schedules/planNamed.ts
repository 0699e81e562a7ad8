/*
 * Finds which saved plans a message calls off by name. Words pass only with both a verb of removal
 * and a word that points; what remains once those and filler are gone is the name, held against
 * the weekday and command of each plan. The result is places in the given array, which changePlan
 * uses as removeIndex, so the order of the plans matters.
 */
import { COURTESY } from '@/assistant/reading/yes-no/readAnswer';
import { anywhere, oneOf, tidy } from '../language/phrases';
import { readRequest } from '../requests/readRequest';
import type { ScheduledReport } from './scheduledReports';
import { WEEKDAYS } from './scheduleRequest';

const REMOVES = /\b(?:cancel|stop|remove|delete|drop|[iu]?fut[ae]|[iu]?ondo[ae]|[iu]?sitish[ae]|ghairi)\b/i;
const PLANS = 'ratiba, schedule, schedules, plan, plans';
const POINTS = anywhere(`${PLANS}, hiyo, hii, ile, the, that, this`);
const SAYS_NOT_WHICH = anywhere(
  `${COURTESY}, ${PLANS}, hiyo, hii, ile, the, that, this, one, ya, za, la, of, for, on, with, kila, every, each, siku, report, reports, ripoti`,
  'gi',
);

export const speaksOfPlans = (words: string) => anywhere(PLANS).test(words);

/** Whether the words only say when a plan comes, or of what it tells. */
function isCalled(name: string, { command, weekday }: ScheduledReport): boolean {
  const ownDays = WEEKDAYS.flatMap(([day, number]) => (number === weekday ? day : [])).join(', ');
  const rest = tidy(ownDays ? name.replace(new RegExp(`\\b(?:${oneOf(ownDays)})\\b`, 'gi'), ' ') : name);
  const [asked, planned] = [rest, command].map((text) => readRequest(text));
  const isTold = asked && planned && asked.left.length === 0 && [...asked.says].every((said) => planned.says.has(said));
  // Empty means that only the plan's own day was named. Otherwise readRequest must understand all
  // of the name, and the command must say the same things; it may say more.
  return rest === '' || (isTold === true && asked.says.size > 0);
}

/** "Hiyo ya salio ifute", "cancel the Friday one": the places of all plans that are called so. */
export function plansCalledOff(words: string, plans: readonly ScheduledReport[]): readonly number[] {
  if (!REMOVES.test(words) || !POINTS.test(words)) return [];
  const name = tidy(
    words
      .replace(REMOVES, ' ')
      .replace(SAYS_NOT_WHICH, ' ')
      .replace(/[\s,.!?]+/g, ' '),
  );
  // "Futa ratiba" leaves no name and so gives no places, not all of them.
  return name ? plans.flatMap((plan, place) => (isCalled(name, plan) ? place : [])) : [];
}
