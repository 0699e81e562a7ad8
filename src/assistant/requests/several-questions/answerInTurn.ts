import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { withReasonMissing } from '@/assistant/requests/answer-checks/reasonTold';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import { saysSubject } from '@/assistant/requests/question-frame/askedApart';
import { readPart } from '@/assistant/requests/readMessage';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { asOneReply } from './severalAnswers';

const JOINERS = '(?:na|and|pia|also|then|halafu|alafu|kisha|but|lakini)';
const CUTS = new RegExp(String.raw`(?<=[?!.;])\s+|,\s+|\s+(?=${JOINERS}\s)`, 'iu');
const JOINS = new RegExp(String.raw`^(?:${JOINERS}\s+)+`, 'iu');
/** "… na kwa nini nyingi hivyo" */
const ASKS_WHY = /^(?:kwa\s?nini|mbona|why)(?!\p{L})/iu;
const ENDS = new RegExp(String.raw`[\s,]+(?:${JOINERS}\s*)*$`, 'iu');
const asks = (part: string) => part.endsWith('?') || /(?<!\p{L})je$/iu.test(part) || hasQuestionWord(part);

/** The parts of a message that each ask something. What asks nothing belongs to the question behind it. */
function questionsIn(words: string): readonly string[] {
  const questions: string[] = [];
  let begun = '';
  for (const piece of words.trim().split(CUTS)) {
    begun = begun ? `${begun} ${piece}` : piece;
    if (!asks(begun)) continue;
    questions.push(begun.replace(JOINS, ''));
    begun = '';
  }
  const last = questions.pop();
  return last === undefined ? [] : [...questions, begun ? `${last} ${begun}` : last];
}

const listTold = (result: AssistantTurnResult | null) => result?.session.conversationMemory.lastAsked?.answered?.about;

/** "Na tumebakiza ngapi kulipa?" may go on with anything. */
async function saysOfWhat(turn: Turn, question: string): Promise<boolean> {
  const read = await readPart(turn, question);
  return saysSubject(read) || read.names.length > 0;
}

/** "A na B zimebaki ngapi" */
const BOTH = new RegExp(
  wrapped`
    ^\W*(?<one>(?:[^,.;?!]|\.(?=\d))+?)\s+(?:na|and)\s+(?<other>(?:[^,.;?!]|\.(?=\d))+?)
    (?<asked>\s+(?:(?:a|wa|i|li|zi|ya|ki|vi)(?:me|mesha|li|na|[kp]o)\p{L}*|ni)\s[^.;?!]+)\??\W*$
  `,
  'iu',
);

/**
 * "Tairi za 315 na brake pads zimebaki ngapi store": where the answer knows only one of them, the same is asked of each. Null
 * where it has heard both, or where they don't lie in the store.
 */
export async function answerOfBoth(
  turn: Turn,
  toAll: AssistantTurnResult | null,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { one = '', other = '', asked = '' } = BOTH.exec(turn.words)?.groups ?? {};
  if (!asked || hasQuestionWord(`${one} ${other}`) || !hasQuestionWord(asked)) return null;
  const { says: heard = [], names: known = [] } = toAll?.session.conversationMemory.lastAsked ?? {};
  const things = await Promise.all([one, other].map((thing) => readPart(turn, thing)));
  const isHeard = things.every(({ says, names }) =>
    names.length > 0
      ? names.every(({ meant }) => meant.some(({ name }) => known.some((each) => each.name === name)))
      : [...says].every((said) => heard.includes(said)),
  );
  if (toAll && isHeard && !NONE.test(toAll.message)) return null;
  const first = await answer({ ...turn, words: one + asked });
  const next = first && !NONE.test(first.message) ? await answer({ ...turn, words: other + asked }) : null;
  // "Trip 1134 kwenda na kurudi" is one trip: only of goods is each asked for by itself.
  const areGoods = first && next && [first, next].every((result) => listTold(result) === 'stock');
  return areGoods && !NONE.test(next.message) ? asOneReply([first, next], next, turn) : null;
}

/**
 * "Brake pads je, na mara ya mwisho tuliagiza lini": what is in the store, and an order. Each question is heard as if it had
 * been sent behind the one before it. Null where one of them has no answer, or where one list tells all of them.
 */
export async function answerInTurn(
  turn: Turn,
  toAll: AssistantTurnResult | null,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const isToldOfEach = toAll?.session.conversationMemory.lastAsked?.beside !== undefined;
  const questions = isToldOfEach || namesFileFormat(turn.words) ? [] : questionsIn(turn.words);
  if (questions.length < 2) return null;
  const reason = questions.at(-1) ?? '';
  if (!toAll && ASKS_WHY.test(reason)) {
    const words = turn.words.slice(0, turn.words.lastIndexOf(reason)).replace(ENDS, '');
    const told = await answer({ ...turn, words });
    const asked = told?.session.conversationMemory.lastAsked;
    return told && asked && !NONE.test(told.message)
      ? { ...told, message: withReasonMissing(turn.words, told.message, [asked]) }
      : null;
  }
  const results: AssistantTurnResult[] = [];
  for (const words of questions) {
    const result = (await saysOfWhat(turn, words))
      ? await answer({ ...turn, words, session: results.at(-1)?.session ?? turn.session })
      : null;
    if (!result || !listTold(result) || NONE.test(result.message)) return null;
    results.push(result);
  }
  const last = results.at(-1);
  const lists = new Set(results.map(listTold));
  return last && lists.size > 1 && (!toAll || lists.has(listTold(toAll))) ? asOneReply(results, last, turn) : null;
}
