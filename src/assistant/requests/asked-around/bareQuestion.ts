import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import type { Period } from '../../language/askedPeriod';
import { asksToWrite } from '../../language/questionTests';
import { hasMoney } from '../../money/orderTests';
import { createTurn, type Turn } from '../../turn/turn';
import { isHalf, NO_SUBJECT } from '../followUp';
import { isStaff, ofWhoeverAsks, withNameTold } from '../question-frame/namedInTale';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { waysAsked } from './waysAsked';

const countNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length;

/** "Which number is it?" needs what was told before it. */
const isWhole = (read: ReadRequest) =>
  !isHalf(read) &&
  (countNamed(read) > 0 || (!read.pointsBack && [...read.says].some((said) => !NO_SUBJECT.includes(said))));

const DAYS_AHEAD = 7;
/** "Nataka kuandaa ripoti ya Novemba, nipe gharama" asks for those of then, "nataka kuwalipa leo, …" for what they are owed. */
const isOfThen = ({ from, to }: Period) => to < businessDay() || to > addCalendarDays(from, DAYS_AHEAD);

/** What is asked, without who asks it and why. A name or place that only these have stays where the question points at it. */
export async function withBareQuestion(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  if (!options.token || hasMoney(words) || asksToWrite(words)) return turn;
  const { lastAsked } = session.conversationMemory;
  for (const { asked, around, isSure } of waysAsked(words)) {
    const [story, read] = [await readPart(turn, around), await readPart(turn, asked)];
    // Below an answer, "Peter anauliza dereva wake ni nani" goes on with that one.
    const told = lastAsked ? { ...story, names: story.names.filter((name) => !isStaff(name)) } : story;
    const named = withNameTold({ ...read, words: asked }, told);
    const isAlone = isWhole(read) && (countNamed(read) > 0 || countNamed(told) === 0);
    const lacksDays = read.periods.length === 0 && told.periods.some(isOfThen);
    if (!isSure && ((!named && !isAlone) || lacksDays)) continue;
    return createTurn(named ?? (countNamed(read) > 0 ? asked : ofWhoeverAsks(asked, told)), session, options);
  }
  return turn;
}
