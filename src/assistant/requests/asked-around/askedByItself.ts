import { isOfNow } from '@/assistant/requests/reader/askedDays';
import { hasQuestionWord } from '../../language/questionTests';
import { createTurn, type Turn } from '../../turn/turn';
import { isWhole } from '../question-frame/askedApart';
import { asks, clausesIn } from '../question-frame/clauses';
import { isStaff } from '../question-frame/namedInTale';
import { isParty } from '../question-frame/standsAlone';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { isOfDaysTold, limitsRecords } from './bareQuestion';
import { withoutUnknown } from './stories';

/** "Na ya Twiga", "lakini za dola tu", "zimelipwa", "I mean …": it says more of what is asked. */
const SAYS_MORE =
  /^\W*(?:na|and|pia|also|au|or|lakini|but|ila|sio|siyo|not|bila|tu|only|kama|if|yaani|(?:i )?mean|(?:na|nili)maanisha|(?:ha)?(?:i|zi|ya|li)(?:me|li|na|ja)\p{L}+|[ywzl]a)(?!\p{L})/iu;

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.some(isParty) || plates.length + numbers.length > 0;
const spokenOf = ({ names, plates, numbers }: ReadRequest) => [
  ...plates,
  ...numbers,
  ...names.filter((name) => isParty(name) && !isStaff(name)).flatMap(({ meant }) => meant.map(({ name }) => name)),
];

/** "Nimetoka likizo jana" only tells, "Novemba ilikuwa mbaya" and "walituma pesa jana" say of which days it is asked. */
const isOfItsDays = (asked: ReadRequest, told: ReadRequest) =>
  !isOfNow(asked) &&
  isOfDaysTold(asked, told) &&
  (told.says.has('received') || told.periods.some(({ from, to }) => from !== to));

/** Does a part around the question choose nothing of what that asks for? */
function isAside(told: ReadRequest, asked: ReadRequest): boolean {
  const ofQuestion = spokenOf(asked);
  return (
    !hasQuestionWord(withoutUnknown(told.words)) &&
    !limitsRecords(told) &&
    !(told.currency && !asked.currency) &&
    !isOfItsDays(asked, told) &&
    spokenOf(told).every((one) => ofQuestion.includes(one))
  );
}

/**
 * Of a message that nobody has understood, the one part that says by itself what it asks, and of whom. What people tell around
 * it needs no understanding, as long as it names nobody else and sets no limit.
 */
export async function askedByItself(turn: Turn): Promise<Turn | null> {
  const { words, session, options } = turn;
  const clauses = clausesIn(words, false);
  const spans = clauses
    .flatMap((first, at) => clauses.slice(at).map(({ to }) => ({ from: first.from, to })))
    .filter(({ from, to }) => to - from < words.trim().length)
    .sort((a, b) => b.to - b.from - (a.to - a.from));
  for (const { from, to } of spans) {
    const part = words.slice(from, to).replace(/[\s,;]+$/, '');
    const asked = await readPart(turn, part);
    if (!isNamed(asked) || !(asks(asked) || hasQuestionWord(part)) || !isWhole(asked)) continue;
    const [before, behind] = [words.slice(0, from), words.slice(to)];
    const around = await Promise.all([before, behind].map((told) => readPart(turn, told)));
    if (SAYS_MORE.test(behind) || !around.every((told) => isAside(told, asked))) continue;
    const conversationMemory = { ...session.conversationMemory, lastAsked: undefined };
    return createTurn(part, { ...session, conversationMemory }, options);
  }
  return null;
}
