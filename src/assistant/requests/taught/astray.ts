import { oddsOf } from '@/records/documents/taught/oddsOf';

import { RANKS } from '../../answers/records/recordList';
import { isShownExample } from '../../help/shownExamples';
import type { AskedBefore } from '../../turn/conversationMemory';
import { isAnythingOpen } from '../../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { isToldAgain, saysWhatLacks } from '../answer-checks/toldAgain';
import { confirmOrRun } from '../answerRequest';
import { LABELS } from '../followUp';
import { NARROWS, NO_SUBJECT } from '../talkBefore';
import { TELLS } from '../understand';
import { signsOfAnswer } from './signsOfAnswer';
import WEIGHTS from './weightsOfAnswers.json';

/** Of answers with such signs, three quarters were about something else. */
const MOSTLY = 0.75 / 0.25;

const NOT_CHOOSING: readonly string[] = [...RANKS, 'longest', 'last', ...LABELS, ...NO_SUBJECT];
const choicesOf = ({ says }: AskedBefore) => says.filter((said) => !NOT_CHOOSING.includes(said));

/** "Which of them has waited longest?", "only garages": the rows above, and one of them first, or some of them. */
function choosesAmongThose(words: string, now: AskedBefore, before: AskedBefore | undefined): boolean {
  if (!before?.answered || now.answered?.about !== before.answered.about) return false;
  const namesOf = ({ names, plates, numbers, periods }: AskedBefore) =>
    [...names.map(({ name }) => name), ...plates, ...numbers, ...periods.map(({ from }) => from)].join();
  const [said, saidBefore] = [choicesOf(now), choicesOf(before)];
  const isRanked = now.says.some(
    (word) => !before.says.includes(word) && NOT_CHOOSING.includes(word) && !NO_SUBJECT.some((each) => each === word),
  );
  return (
    (said.length === saidBefore.length ? isRanked : NARROWS.test(words)) &&
    saidBefore.every((word) => said.includes(word)) &&
    namesOf(now) === namesOf(before)
  );
}

/** Of the one truck and the road that a question names there is a single record, and what is asked of it next is told there. */
function isOfOneRecord(now: AskedBefore | undefined, before: AskedBefore | undefined): boolean {
  const [line, another] = now?.shown?.lines ?? [];
  if (!now || line === undefined || another !== undefined || now.plates.length !== 1 || now.names.length === 0)
    return false;
  return !before || (before.shown?.lines.length === 1 && before.shown.lines[0] === line);
}

/** "Which one of the two owes us more?": asked of just those who stand on the screen, by their names. */
function isOfAllShown(now: AskedBefore | undefined, before: AskedBefore | undefined): boolean {
  const shown = new Set(before?.shown?.names?.map(({ name }) => name));
  const named = new Set(now?.names.map(({ name }) => name));
  return shown.size > 1 && shown.size === named.size && [...named].every((name) => shown.has(name));
}

/** "And today so far?", "the dollars, from who?": what was asked before, of other days or of one money. */
function isSameOfOthers(now: AskedBefore | undefined, before: AskedBefore | undefined): boolean {
  if (!now || !before?.answered) return false;
  const askedOf = ({ says, names, plates, numbers }: AskedBefore) =>
    [
      ...says.filter((said) => !NOT_CHOOSING.includes(said)).sort(),
      ...names.map(({ name }) => name),
      ...plates,
      ...numbers,
    ].join();
  const daysOf = ({ periods }: AskedBefore) => periods.map(({ from, to }) => from + to).join();
  const isOfOther = daysOf(now) !== daysOf(before) || (now.currency !== undefined && now.currency !== before.currency);
  return isOfOther && askedOf(now) === askedOf(before);
}

/** "Only those going to Zambia": all that were told now stood in the list above. */
function isSomeOfShown(words: string, now: AskedBefore | undefined, before: AskedBefore | undefined): boolean {
  const shown = new Set(before?.shown?.plates);
  const chosen = now?.shown?.plates ?? [];
  return (
    NARROWS.test(words) && chosen.length > 0 && chosen.length < shown.size && chosen.every((one) => shown.has(one))
  );
}

/** "Up or down?" below one month and then another: what was told of both is held against each other. */
function isOfBothTold(now: AskedBefore | undefined, before: AskedBefore | undefined): boolean {
  const told = [before, before?.after].flatMap((asked) => (asked?.answered ? asked.periods : []));
  const areTold = now?.periods.every(({ from, to }) => told.some((each) => each.from === from && each.to === to));
  return (
    now?.periods.length === 2 && areTold === true && before?.says.every((said) => now.says.includes(said)) === true
  );
}

/**
 * A question that is understood to its last word may still mean something else. Judged answers have taught which of them mostly
 * do: these questions go to the company's server.
 */
export async function passedOnIfAstray(
  told: AssistantTurnResult,
  turn: Turn,
  stage: string,
): Promise<AssistantTurnResult> {
  const [now, before] = [told, turn].map(({ session }) => session.conversationMemory.lastAsked);
  const { lastActionKind } = told.session.conversationMemory;
  // That no record says why is said of the right ones.
  if (saysWhatLacks(told.message)) return told;
  // Something of the very rows on the screen was asked for, and told of each of them.
  if (now?.shown && (now.shown === before?.shown || choosesAmongThose(turn.words, now, before))) return told;
  if (
    isOfOneRecord(now, before) ||
    isOfAllShown(now, before) ||
    isOfBothTold(now, before) ||
    (isSameOfOthers(now, before) && !isToldAgain(told, turn)) ||
    isSomeOfShown(turn.words, now, before) ||
    isShownExample(turn.words)
  )
    return told;
  // What was carried out, handed out, refused or waits for a yes is never taken back: only what was told of the records.
  const isOnlyTold = now !== before && TELLS.some((kind) => kind === lastActionKind) && !isAnythingOpen(told.session);
  if (!isOnlyTold || told.isPassedOn || told.isUnanswered || told.exported || told.navigated) return told;
  const isAstray = oddsOf(signsOfAnswer(turn, told, stage), WEIGHTS) > MOSTLY;
  return isAstray ? confirmOrRun({ kind: 'ask_question', question: turn.words }, turn) : told;
}
