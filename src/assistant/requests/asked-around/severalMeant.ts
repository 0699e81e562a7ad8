import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import type { AskedBefore } from '../../turn/conversationMemory';
import { isAnythingOpen } from '../../turn/draftSlots';
import { createTurn, type Turn } from '../../turn/turn';
import { eachOneAsked, requestsBefore } from '../follow-ups/allOfThem';
import { NAMES_KIND } from '../followUp';
import { readMessage } from '../readMessage';
import { NO_SUBJECT, SENDS } from '../talkBefore';

/** "Kila mmoja", "wote watatu", "each", "both", "the two", but "each truck" and "wote waliolipa" */
const SEVERAL = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?<each>kila m(?:moja|tu)(?:\s+wao)?|each(?:\s+one)?(?:\s+of (?:them|these|those))?
        (?=\s+(?:ha(?:s|ve|d)|is|are|was|were|do(?:es)?|did|ow(?:es?|ed)|pa(?:id|ys?)|still|got|this|last)\b|\W*$))|
      (?<both>both(?:\s+of them)?(?!\s+(?:months?|weeks?|days?)\b))|
      (?:(?:hao|hawa)\s+)?(?:wote|hao|hawa)\s+(?<people>wa(?:wili|tatu|nne|tano))|
      (?:all|the|these|those)\s+(?<count>two|three|four|five)(?:\s+of them)?(?!\s+(?:months?|weeks?|days?|\p{L}+est)\b)
    )(?!\p{L})
  `,
  'iu',
);
const ENGLISH = /^(?:each|both|all|the|these|those)\b/i;
const SAYS_HOW: readonly string[] = [...NO_SUBJECT, ...SENDS, ...NAMES_KIND, 'each', 'most', 'least', 'all'];

/** Whom the last request named, or the last few named one by one. */
function whoWereNamed(before: AskedBefore, count: number | undefined): readonly string[] {
  const firms = before.names.filter(({ kind }) => !isPlace(kind));
  if (firms.length > 1) return count === undefined || count === firms.length ? firms.map(({ name }) => name) : [];
  const requests = count === undefined ? [] : [...requestsBefore(before), before].slice(-count);
  const names = requests.length === count ? eachOneAsked(requests)?.names : undefined;
  return names?.flatMap(({ meant }) => meant.filter(({ kind }) => !isPlace(kind)).map(({ name }) => name)) ?? [];
}

/** "Wapi gari ya Jackson?", "na Frank yuko wapi?": one truck was told of each, and its driver has the phone. */
function driversTold(before: AskedBefore, count: number): readonly string[] {
  const requests = [...requestsBefore(before), before].map((asked) => asked.told?.plates ?? []);
  const told = requests.some(({ length }) => length !== 1) ? [] : [...new Set(requests.flat())];
  return told.length === count ? told.map((plate, at) => (at === 0 ? `madereva wa ${plate}` : plate)) : [];
}

/**
 * "Tunadaiwa ngapi na kila mmoja?", "which of the two has more trucks?": a new question about those who were named is asked of
 * them by their names, and never of everybody.
 */
export async function withSeveralMeant(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const before = session.conversationMemory.lastAsked;
  const { 0: said = '', groups = {} } = SEVERAL.exec(words) ?? {};
  if (!said || !before || !options.token || isAnythingOpen(session)) return turn;
  const read = await readMessage(turn);
  // "Operations inatosha kuwalipa wote wawili?": an account is none of them.
  const others = read.names.filter(({ meant }) => !meant.every(({ kind }) => kind === 'bank'));
  const isNamed = others.length + read.plates.length + read.numbers.length > 0;
  const hasSubject = [...read.says].some((meaning) => !SAYS_HOW.includes(meaning));
  if (isNamed || !hasSubject) return turn;
  const count = groups.each
    ? undefined
    : groups.both
      ? 2
      : (countWord(groups.people ?? '') ?? countWord(groups.count ?? ''));
  const asksPhones = read.says.has('contact') || read.says.has('call');
  const named = whoWereNamed(before, count);
  const names = named.length === 0 && count && asksPhones ? driversTold(before, count) : named;
  // One who drives two trucks is still one.
  if (names.length < 2 || new Set(names).size < names.length) return turn;
  const joined = `${names.slice(0, -1).join(', ')} ${ENGLISH.test(said) ? 'and' : 'na'} ${names.at(-1)}`;
  return createTurn(words.replace(said, joined), session, options);
}
