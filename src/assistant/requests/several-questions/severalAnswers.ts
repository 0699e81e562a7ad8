import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { namedBack } from '@/assistant/reading/words-left/namedBack';
import { eachOneAsked, OF_TWO, requestsBefore } from '@/assistant/requests/follow-ups/allOfThem';
import { NO_SUBJECT } from '@/assistant/requests/followUp';
import { askedApart } from '@/assistant/requests/question-frame/askedApart';
import { askedIfBothSo } from '@/assistant/requests/question-frame/bothSo';
import { countedParts } from '@/assistant/requests/question-frame/countedParts';
import { readPart } from '@/assistant/requests/readMessage';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { withRowsOfAll } from '@/assistant/turn/handOut';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';

export const alone = (asked: AskedBefore | undefined) => asked && { ...asked, after: undefined, beside: undefined };

const REMEMBERED = 3;

/** So many messages back, "hawa wanne" may still have been named. */
export const fewBefore = (asked: AskedBefore | undefined, left = REMEMBERED): AskedBefore | undefined =>
  asked && { ...asked, after: left > 1 ? fewBefore(asked.after, left - 1) : undefined, beside: undefined };

/** All that was asked is still spoken of, and not only the last of it. */
function withAllAsked(sessions: readonly AssistantSession[], last: AssistantSession): AssistantSession {
  const { lastAsked } = last.conversationMemory;
  const beside = sessions.flatMap(({ conversationMemory: { lastAsked: asked } }) =>
    asked && asked !== lastAsked ? (alone(asked) ?? []) : [],
  );
  if (!lastAsked || beside.length === 0) return last;
  return { ...last, conversationMemory: { ...last.conversationMemory, lastAsked: { ...lastAsked, beside } } };
}

const headOf = (message: string) => message.split('\n', 1)[0] ?? '';
const linesIn = (message: string) => message.split('\n').length;
/** "Safari zilizo wazi: 12": these rows, and no others. */
const COUNTED = /: \d/;

/** "Zipo ngapi, na zimefika wapi?" asks twice of the same rows: the longer list tells both. */
function toldOnce(messages: readonly string[]): readonly string[] {
  const each = [...new Set(messages)];
  const isLongerSame = (message: string) => (other: string) =>
    headOf(other) === headOf(message) && linesIn(other) > linesIn(message);
  return each.filter((message) => !(COUNTED.test(headOf(message)) && each.some(isLongerSame(message))));
}

/** The answers to all questions of a message, with the words that none of them has heeded. */
export function asOneReply(
  results: readonly AssistantTurnResult[],
  last: AssistantTurnResult,
  { session: before }: Turn,
  untaken: readonly string[] = [],
): AssistantTurnResult {
  const messages = [...toldOnce(results.map(({ message }) => message)), ...namedBack('Sijazingatia', untaken)];
  const sessions = results.map(({ session }) => session);
  const session = withRowsOfAll(before, results, withAllAsked(sessions, last.session));
  const made = results.flatMap((result) => result.files ?? []);
  const files = [...new Map(made.map((file) => [file.name, file])).values()];
  const exported = results.some((result) => result.exported);
  return { ...last, session, exported, files, message: messages.join('\n\n') };
}

type Answer = (turn: Turn) => Promise<AssistantTurnResult | null>;

/** Questions that have nothing to do with each other are each answered as if they stood alone. */
export async function answerApart(turn: Turn, answer: Answer): Promise<AssistantTurnResult | null> {
  const counted = namesFileFormat(turn.words) ? null : await countedParts(turn);
  return answerAlone((await askedApart(turn)) ?? counted ?? [], turn, answer);
}

export async function answerAlone(parts: readonly string[], turn: Turn, answer: Answer) {
  const results: AssistantTurnResult[] = [];
  for (const words of parts) {
    const { session } = results.at(-1) ?? turn;
    const conversationMemory = { ...session.conversationMemory, lastAsked: undefined };
    const result = await answer({ ...turn, words, session: { ...session, conversationMemory } });
    if (!result) return null;
    results.push(result);
  }
  const last = results.at(-1);
  return last ? asOneReply(results, last, turn) : null;
}

/** "… zipo ngapi? Za Arusha pia", "… how much do they owe? And Twiga?" */
const ADDITION =
  /^(.*\S[.?!])\s+((?:(?:na|and|vipi|what about|how about)\s+\S[^.?!]*|[^.?!]*\s(?:pia|too|as well|nao|nazo|nayo|je)(?:\s+(?:please|tafadhali))?)\W*)$/isu;
const LONGEST_ADDITION = 6;

/** What only names somebody, some town or time more, behind a whole question, asks all of it once more. */
export async function answerWithAddition(turn: Turn, answer: Answer): Promise<AssistantTurnResult | null> {
  const [, question = '', addition = ''] = ADDITION.exec(turn.words) ?? [];
  // "Vizuri. Na Lusaka?" goes on with what was asked before.
  if (!(question.endsWith('?') || hasQuestionWord(question)) || addition.split(/\s+/).length > LONGEST_ADDITION)
    return null;
  const { says, names, plates, periods, left } = await readPart(turn, addition);
  const onlyNames = names.length + plates.length + periods.length > 0 && says.size + left.length === 0;
  const first = onlyNames ? await answer({ ...turn, words: question }) : null;
  const more = first && (await answer({ ...turn, words: addition, session: first.session }));
  return more && asOneReply([first, more], more, turn);
}

/** Both halves of "mzigo wa Safina umefika, na bado wanadaiwa?": the second goes on with the first. */
export async function answerBothSo(turn: Turn, answer: Answer): Promise<AssistantTurnResult | null> {
  const [first, next] = (await askedIfBothSo(turn)) ?? [];
  const one = first ? await answer({ ...turn, words: first }) : null;
  const other = one && next ? await answer({ ...turn, words: next, session: one.session }) : null;
  return one && other && asOneReply([one, other], other, turn);
}

const EITHER = /(?<!\p{L})(\p{L}+)\s+(?:au|ama|or|na|and)\s+(\p{L}+)(?!\p{L})/giu;

/** "Mkopo au advance ya Juma Mwinyi ipo?": no list has both, but each has one. Kinds of cost are told together. */
export async function answerEither(turn: Turn, answer: Answer): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  for (const { 0: both, 1: one = '', 2: other = '', index } of words.matchAll(EITHER)) {
    const [said, saidNext] = [one, other].map((word) => meaningAt([word.toLowerCase()])?.says);
    const areSubjects = [said, saidNext].every((each) => each && !NO_SUBJECT.includes(each));
    const areKinds = [said, saidNext].every((each) => each && COST_TYPES.some((type) => type === each));
    if (!areSubjects || areKinds || said === saidNext) continue;
    const parts = [one, other].map((word) => words.slice(0, index) + word + words.slice(index + both.length));
    const told = await answerAlone(parts, turn, answer);
    if (told) return told;
  }
  return null;
}

const DANGLES = /\s+(?:kwa|[ywzl]a|for|of|on|na|and)\s*(?=\W*$)/iu;

/**
 * "Bila diesel, hizo route mbili?" after what a trip costs on one road, and then on another: one average tells neither, so
 * each is asked by itself.
 */
export async function answerOfBothBefore(turn: Turn, answer: Answer): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const { lastAsked } = session.conversationMemory;
  const rest = words.replace(OF_TWO, ' ').replace(DANGLES, '').trim();
  if (!lastAsked?.says.includes('average') || rest === words.trim() || !/\p{L}/u.test(rest)) return null;
  const both = [...requestsBefore(lastAsked), lastAsked].slice(-2);
  if (both.length < 2 || !eachOneAsked(both)) return null;
  const results: AssistantTurnResult[] = [];
  for (const one of both) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: alone(one) };
    const result = await answer({ ...turn, words: rest, session: { ...session, conversationMemory } });
    if (!result) return null;
    results.push(result);
  }
  const last = results.at(-1);
  return last ? asOneReply(results, last, turn) : null;
}
