import { EACH, RANKS } from '@/assistant/answers/records/recordList';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import { alternativesTo, askedAgain, type FollowUp, type Step, topicOf } from '@/assistant/requests/talkBefore';
import type { Mention } from '@/records/matching/mentions';
import { inOneTime } from './askedTogether';

/** Times are held against each other, or one against the time before it. */
export const COMPARES: readonly Meaning[] = ['compare', 'changed'];

const TOO = /^\W*pamoja na\s/i;
/** Below several trucks, "na T 103 DQC pia" wants one more. */
const ONE_MORE = /^\W*(?:na|and)\s.*\s(?:pia|too|also|as well)\W*$/i;

/** "Pamoja na za mwezi uliopita": both times, each with its sum. A file has them in one list, and "jumla" is one sum. */
function bothTimes({ read, before, was, saidBefore }: FollowUp): ReadRequest | null {
  const periods = [...read.periods, ...before.periods];
  const says = new Set(saidBefore);
  if (!before.format && !read.says.has('amount'))
    return { ...read, ...was, periods, comparesTimes: true, says: says.add('compare') };
  const whole = inOneTime(periods);
  return whole && { ...read, ...was, periods: [whole], format: before.format, says };
}

/** "Pamoja na za Twiga Tiles" below those of another customer. */
function isOfSuch({ meant }: Mention, { before }: FollowUp): boolean {
  return before.names.some(({ kind }) => meant.some((name) => name.kind === kind));
}

/** "Pamoja na T 281 DWZ" below what two trucks have earned: what was asked, of all three. */
function withThatTruck({ read, before, was, subject, saidBefore }: FollowUp): ReadRequest | undefined {
  const isOnlyTruck = subject.length + read.names.length + read.numbers.length + read.periods.length === 0;
  if (!isOnlyTruck || before.plates.length === 0) return undefined;
  const plates = [...new Set([...before.plates, ...read.plates])];
  return { ...read, ...was, plates, periods: before.periods, format: before.format, says: new Set(saidBefore) };
}

/** "Pamoja na tairi" below the diesel: the same list, with both kinds. */
export const andThatToo: Step = (talk) => {
  const { read, before, was, subject, saidBefore, isNamed } = talk;
  const isOneMore = read.plates.length > 0 && before.plates.length > 1 && ONE_MORE.test(read.words);
  if (!isOneMore && !TOO.test(read.words)) return undefined;
  const { periods, format } = before;
  if (read.plates.length > 0) return withThatTruck(talk);
  if (isNamed) {
    const areSuch = subject.length === 0 && read.names.length > 0 && read.names.every((name) => isOfSuch(name, talk));
    const isOnlyThat = read.numbers.length + read.periods.length === 0;
    if (!areSuch || !isOnlyThat) return undefined;
    return { ...read, names: [...was.names, ...read.names], periods, format, says: new Set(saidBefore) };
  }
  const areTimes = subject.length === 0 && read.periods.length === 1 && before.periods.length === 1;
  const areKinds = subject.length > 0 && subject.every((said) => alternativesTo([said], { read, before }).length > 0);
  if (!areTimes && (!areKinds || read.periods.length > 0)) return undefined;
  const says = settled(read.words, new Set([...saidBefore, ...subject]));
  const whole = areTimes ? bothTimes(talk) : { ...read, ...was, periods, format, says };
  return whole && findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "And October?" below two months that were held against each other: all three. */
export const oneMoreTime: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const wereCompared = before.periods.length > 1 && COMPARES.some((said) => saidBefore.includes(said));
  const [time, another] = read.periods;
  const isOther = time && !another && before.periods.every(({ from, to }) => to < time.from || time.to < from);
  if (!wereCompared || !isOther || isNamed || subject.length > 0) return undefined;
  return { ...askedAgain(read, before), ...was, periods: [...before.periods, time], comparesTimes: true };
};

const SAME_OF =
  /^\W*(?:(?:na|and|now|sasa|then)\s+)*(?:the\s+)?(?:same(?:\s+thing)?\s+(?:for|with|on)|(?:hivyo|vivyo)\s*hivyo\s+(?:kwa|na))\s/i;
/** How it was asked for, whatever it was. */
const HOW: readonly string[] = [...COMPARES, ...RANKS, 'average'];

/** "Same for the amount invoiced" below the trips of two weeks: of the same two weeks, and held against each other as well. */
export const sameOfOther: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  if (!SAME_OF.test(read.words) || isNamed || subject.length === 0) return undefined;
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  const list = topicOf(askedAgain(read, before));
  const isGroup = (said: Meaning) =>
    EACH.some(([word]) => word === said) && topicOf({ ...read, says: new Set([said]) }) !== list;
  const says = new Set([...saidBefore.filter((said) => HOW.includes(said) || isGroup(said)), ...read.says]);
  return { ...read, ...was, periods, comparesTimes: periods.length > 1, pointsBack: false, first: before.first, says };
};
