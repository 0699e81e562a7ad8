/*
 * Widens the question before by what a "pamoja na" message adds, either a second period or further
 * kinds, and gives undefined where it fits neither.
 */
import type { ReadRequest } from './readRequest';
import { settled } from './settledMeanings';
import { alternativesTo, type FollowUp, type Step, topicOf } from './talkBefore';

const TOO = /^\W*pamoja na\s/i;

/** "Pamoja na za mwezi uliopita": both times, each with its sum. */
function bothTimes({ read, before, was, saidBefore }: FollowUp): ReadRequest {
  const periods = [...read.periods, ...before.periods];
  // The order counts: `was` overrides what was just read, and the fields after it override both.
  return { ...read, ...was, periods, comparesTimes: true, says: new Set([...saidBefore, 'compare']) };
}

/** "Pamoja na tairi" below the diesel: the same list, with both kinds. */
export const andThatToo: Step = (talk) => {
  const { read, before, was, subject, saidBefore, isNamed } = talk;
  if (!TOO.test(read.words) || isNamed) return undefined;
  const areTimes = subject.length === 0 && read.periods.length === 1 && before.periods.length === 1;
  const areKinds = subject.length > 0 && subject.every((said) => alternativesTo([said], { read, before }).length > 0);
  // Kinds said along with a period are turned down, since that branch keeps only the earlier
  // periods and would drop the new one.
  if (!areTimes && (!areKinds || read.periods.length > 0)) return undefined;
  const says = settled(read.words, new Set([...saidBefore, ...subject]));
  const whole = areTimes ? bothTimes(talk) : { ...read, ...was, periods: before.periods, says };
  return topicOf(whole) ? whole : undefined;
};
