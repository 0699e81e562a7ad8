import { type Period, thisMonth, yearOf } from '@/assistant/language/periods/calendarPeriods';
import { hearsChoices } from '@/assistant/requests/answer-checks/choicesHeard';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { continued } from '@/assistant/requests/follow-ups/continuedRequest';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { onlyGuessesMoney, run } from '@/assistant/requests/runAsked';
import { ofTheirTrucks } from '@/assistant/requests/spoken-of/earnedAndSpent';
import { TELLS, type Understood, understand } from '@/assistant/requests/understand';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { businessDay } from '@/core/time/businessTime';
import { asOneReply } from './severalAnswers';

/** "Mwezi uliopita?", "na Kopa Ridge?", "top 10 for both", "linganisha na Novemba" below several questions: each of them, with what this one changes. */
export function allAskedAgain(asked: ReadRequest, before: AskedBefore | undefined): readonly Understood[] | null {
  const read = ofTheirTrucks(asked, before);
  const isOnlyChange =
    (read.names.length + read.plates.length + read.periods.length > 0 || read.first !== undefined) &&
    [...read.says].every((said) => said === 'compare' || (said === 'most' && read.first !== undefined));
  if (!before?.beside || !isOnlyChange) return null;
  const all = [...before.beside, before].map((one) => understand(read, one));
  return all.every((one) => one?.isCompleted && 'action' in one.found && tells(one.found.action))
    ? all.filter((one) => one !== null)
    : null;
}

export const tells = ({ kind }: AssistantAction) => TELLS.includes(kind);

/** "Wapi T 938 DBQ na T 160 DXJ?": what no list holds against each other is told of each. */
export async function ofEach(turn: Turn, asked: ReadRequest): Promise<AssistantTurnResult | null> {
  const before = turn.session.conversationMemory.lastAsked;
  const read = (asked.says.has('compare') && continued(asked, before)) || asked;
  const comparesNames = (read.says.has('compare') || read.says.has('or')) && read.names.length > 1;
  const isOfSeveral = read.plates.length > 1 || read.periods.length > 1 || comparesNames;
  if (!isOfSeveral || read.left.length > 0 || read.says.size === 0) return null;
  const says = new Set([...read.says].filter((said) => said !== 'compare'));
  const plates = read.plates.length > 1 ? read.plates.map((plate) => [plate]) : [read.plates];
  const periods = read.periods.length > 1 ? read.periods.map((period) => [period]) : [read.periods];
  const names = comparesNames ? read.names.map((name) => [name]) : [read.names];
  const each = plates.flatMap((own) =>
    periods.flatMap((days) => names.map((named) => ({ ...read, says, plates: own, periods: days, names: named }))),
  );
  const questions = each.flatMap((one) => {
    const found = findAnswer(one);
    const isTold = found && 'action' in found && TELLS.includes(found.action.kind);
    return isTold && !onlyGuessesMoney(found.action, one, turn) ? { found, read: one, isCompleted: false } : [];
  });
  return questions.length === each.length ? answerEach(questions, turn) : null;
}

export interface Answered extends Partial<Pick<Understood, 'found'>> {
  /** Without an answer yet, it is about what the one before it will tell: "… na simu yake". */
  readonly read: ReadRequest;
  /** Words that its answer doesn't heed. */
  readonly untaken?: readonly string[];
}

const asksWhoTheyAre = ({ says, words }: ReadRequest) =>
  says.has('who') && /\b(?:them|those|these|hizo|hayo)\b/i.test(words);

const COME_IN: readonly string[] = ['received', 'invoices'];

const inDays = (question: Answered, period: Period): Answered => {
  const { found, read } = question;
  return found && 'action' in found && 'about' in found.action
    ? { ...question, read: { ...read, periods: [period] }, found: { ...found, action: { ...found.action, period } } }
    : question;
};

/**
 * What came in and what was spent are told of the same days: "mwaka unaisha: tumeingiza nini, tumetumia nini?" So are both ends
 * of one ranking: "zipi zina nyingi, na zipi chache mwezi huu?"
 */
function inSameDays(questions: readonly Answered[], words: string): readonly Answered[] {
  const topics = questions.map(({ found }) =>
    found && 'action' in found && 'about' in found.action ? found.action.about : '',
  );
  const [said, another] = questions.flatMap(({ read }) => read.periods);
  const areEnds =
    new Set(topics).size === 1 &&
    (['most', 'least'] as const).every((end) => questions.some(({ read }) => read.says.has(end)));
  if (areEnds && said && !another) return questions.map((question) => inDays(question, said));
  const areBoth = topics.includes('expenses') && topics.some((topic) => COME_IN.includes(topic));
  const isOfOne = ({ read }: Answered) =>
    read.periods.length + read.plates.length + read.numbers.length > 0 || read.says.has('thisTrip');
  if (!areBoth || questions.some(isOfOne)) return questions;
  const today = businessDay();
  const ofYear = /\b(?:mwaka|year)\b/i.test(words) ? yearOf(Number(today.slice(0, 4)), 'mwaka huu') : null;
  const period = ofYear ?? thisMonth();
  return questions.map((question, at) => {
    const { says } = question.read;
    const isOfDays = [...COME_IN, 'expenses'].includes(topics[at] ?? '') && !says.has('unpaid') && !says.has('owed');
    return isOfDays ? inDays(question, period) : question;
  });
}

export async function answerEach(asked: readonly Answered[], turn: Turn): Promise<AssistantTurnResult | null> {
  const questions = inSameDays(asked, turn.words);
  const replies: {
    readonly result: AssistantTurnResult;
    readonly untaken: readonly string[];
    readonly whoAreThey: string;
  }[] = [];
  const unanswered: string[] = [];
  for (const { read } of questions) if (!(await hearsChoices(turn, read))) return null;
  for (const question of questions) {
    const { session } = replies.at(-1)?.result ?? turn;
    const now = question.found ? question : understand(question.read, session.conversationMemory.lastAsked, 'loosely');
    if (now?.found && 'action' in now.found) {
      if (onlyGuessesMoney(now.found.action, now.read, turn)) return null;
      // What the answer leaves out is no part of what was spoken of.
      const { unheeded } = now.found;
      const says = new Set([...now.read.says].filter((said) => !unheeded.includes(said)));
      const result = await run(now.found.action, { ...turn, session }, { ...now.read, says }, false);
      // A refusal has left out nothing.
      const untaken = (result.suggestions?.length && question.untaken) || [];
      replies.push({ result, untaken, whoAreThey: asksWhoTheyAre(question.read) ? question.read.words.trim() : '' });
    } else if (question.found) return null;
    else unanswered.push(question.read.words.trim());
  }
  const last = replies.at(-1)?.result;
  // Of a part that was only nearly understood, "hakuna" tells nothing beside the answer to another one.
  // Nor does that of what only points at those whom another part names: "… at Kasumbalesa, and who owns them?"
  const told = replies.filter(
    ({ result, untaken, whoAreThey }) => !((untaken.length > 0 || whoAreThey) && NONE.test(result.message)),
  );
  // "Mafuta je, wanawekewa lita ngapi?" asks once.
  const isFirst = ({ result }: (typeof replies)[number], at: number, all: typeof replies) =>
    all.findIndex((reply) => reply.result.message === result.message) === at;
  const shown = (told.length > 0 ? told : replies).filter(isFirst);
  const notTold = replies.flatMap((reply) => (shown.includes(reply) ? [] : reply.whoAreThey || []));
  const untaken = [...shown.flatMap((reply) => reply.untaken), ...notTold, ...unanswered];
  const results = shown.map(({ result }) => result);
  return last ? asOneReply(results, last, turn, untaken) : null;
}
