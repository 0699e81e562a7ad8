import { readVerb } from '@/assistant/language/swahiliVerbs';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { textWords } from '@/records/matching/mentions';
import { EACH } from '../../answers/records/recordList';
import { hasQuestionWord } from '../../language/questionTests';
import type { Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { isAnsweredWhole, isWhole } from '../question-frame/askedApart';
import { tellsSomething } from '../question-frame/clauses';
import { isParty } from '../question-frame/standsAlone';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { saysAny } from '../settled/settling';
import { any, WORD } from './asking';
import { beginsWithPlan } from './reasons';

const STOPS = /\s*[,;.–-]\s+/g;
/** "I am writing …", "im doing …", "i need 2 for …": whoever asks is at it, or has use for as many. */
const IS_AT_IT = new RegExp(
  wrapped`
    ^(?:(?:and|as|because|since)\s+)?${any('i, we')}(?:
      (?:['’]?(?:m|re)|\s+(?:am|are))\s+(?:\p{L}+\s+)?\p{L}+ing|
      \s+(?:need|want|have)\s+(?:\d{1,2}|an?|one|two|three|some)\s+(?:\p{L}+\s+){0,2}(?:for|to)
    )(?!\p{L})
  `,
  'iu',
);
/** "Kuna mteja anataka …", "our agent needs …", "boss anahitaji …" */
const SOMEBODY_WANTS = new RegExp(
  wrapped`
    ^(?:${WORD}\s+){0,9}?(?:
      (?:a|wa|i|u|zi)na(?:taka|hitaji|omba|subiri|ngoja)|
      wants?|needs?|is\s+(?:waiting|asking)|are\s+(?:waiting|asking)
    )(?!\p{L})
  `,
  'iu',
);
/** "…, boss anataka zile za dola", "… wants the numbers, too": it says more of what is asked. */
const SAYS_MORE =
  /(?<!\p{L})(?:those|ones?(?= (?:with|that|of|for|in|at))|only|also|too|tu|pia|pekee|bila|without|except|isipokuwa|not|sio|(?:zi|i|ya|wa|hi)le|[zywl]enye|[zywl]ale|amba\p{L}+|each|every|kila)(?!\p{L})/iu;
/** With them a further thing is asked for. */
const ASKS_MORE: readonly Meaning[] = ['contact', 'amount', 'count', 'which', 'who', 'where', 'when', 'howLong'];
/** What has its own days ahead. */
const COMES: readonly Meaning[] = ['expiring', 'expired'];

/** "Tunawadai", "nadhani ya tarehe nane": it chooses. */
const SAYS_OF_RECORDS: readonly string[] = ['dai', 'sem'];

/** "Naandika barua", "tutaenda benki" */
function isOurDeed(words: string): boolean {
  const [first] = textWords(words);
  const verb = first && readVerb(first.word);
  if (!verb || verb.isDone || verb.isNegative || verb.isPassive || SAYS_OF_RECORDS.includes(verb.root)) return false;
  // In speech, "naandika" needs no "ni".
  return verb.by === 'us' || first.word.startsWith('na');
}

/** "…, nataka kujua yard itapokea ngapi", "i want to know how many can load tomorrow": what is yet to happen, no record tells. */
const WONDERS_AHEAD = new RegExp(
  wrapped`
    ^(?:(?:na|and|so)\s+)?(?:(?:n|t)(?:a|ina|una)taka\s+(?:kujua|kuona)|nijue|tujue|(?:i|we)\s+(?:want|need)\s+to\s+(?:know|see))(?!\p{L})
    .*(?<!\p{L})(?:(?:a|wa|i|zi|li|ya|u|tu)ta(?!baki|tosh)\p{L}{3,}|will|can)(?!\p{L})
  `,
  'iu',
);
const KNOWN_AHEAD: readonly Meaning[] = ['willPay', 'willCost', 'expiring', 'expired', 'balance'];

/** Of days to come there is no record. */
const isAhead = ({ periods, says }: ReadRequest) =>
  periods.length > 0 && periods.every(({ from }) => from > businessDay()) && !saysAny(says, COMES);

const namedIn = ({ names, plates, numbers }: ReadRequest) => [
  ...plates,
  ...numbers,
  ...names.filter(isParty).flatMap(({ meant }) => meant.map(({ name }) => name)),
];

/**
 * "…, i need 2 for a load to Lusaka", "…, kuna mteja anataka gari", "…, i'm writing them a reminder": what somebody will do with
 * the answer chooses nothing of it, as long as the question before it is understood by itself. Null where nothing is told so.
 */
export async function withoutPurpose(turn: Turn): Promise<string | null> {
  const { words } = turn;
  for (const { index, 0: stop } of words.matchAll(STOPS)) {
    const [asked, behind] = [words.slice(0, index), words.slice(index + stop.length)];
    const wonders = WONDERS_AHEAD.test(behind);
    if (SAYS_MORE.test(behind) || (hasQuestionWord(behind) && !wonders)) continue;
    const told = await readPart(turn, behind);
    if (wonders && saysAny(told.says, KNOWN_AHEAD)) continue;
    const isPurpose =
      wonders ||
      [IS_AT_IT, SOMEBODY_WANTS].some((form) => form.test(behind)) ||
      beginsWithPlan(behind) ||
      isOurDeed(behind) ||
      (isAhead(told) && tellsSomething(behind));
    const isLimited = told.limit || told.format || told.currency || told.except.length + told.leftOut.length > 0;
    if (!isPurpose || isLimited || (!wonders && saysAny(told.says, ASKS_MORE))) continue;
    const read = await readPart(turn, asked);
    const ofQuestion = namedIn(read);
    // "Suppliers we owe" asks, "Kopa Ridge say they have paid" tells.
    const isAsked =
      isWhole(read) || (ofQuestion.length === 0 && EACH.some(([kind]) => read.says.has(kind)) && isAnsweredWhole(read));
    if (isAsked && namedIn(told).every((one) => ofQuestion.includes(one))) return asked;
  }
  return null;
}
