import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { readVerb } from '@/assistant/language/swahiliVerbs';
import { isOfNow } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { asksWhatIsWrong } from '@/assistant/requests/reader/unnamedSubject';
import { wrapped } from '@/core/text/wrapped';
import { textWords } from '@/records/matching/mentions';
import { hasQuestionWord } from '../../language/questionTests';
import { truckSpokenOf } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { isHalf, LABELS } from '../followUp';
import type { Meaning } from '../meanings';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { LIES_WITH_THEM } from '../settled/balances';
import { KINDS_OF_PAPER, PAYABLE, saysAny, saysOnly } from '../settled/settling';
import { ASKING } from './heeding';
import { asksItsNumber, withNameTold } from './namedInTale';

const WANTS =
  "(?:i (?:need|want|would like)|i['’]d like|naomba|nataka|ninataka|nahitaji|ninahitaji|nipe|nipatie|nitolee|nitumie|nionyeshe|niambie)\\b";
const PARTED = new RegExp(
  [
    '(?<=[.!?])\\s+',
    // "… na sikuwa na karatasi, sasa naomba excel ya …", "…, je kuna …"
    `(?<=[,;–-])\\s*(?=(?:so|sasa|now|kwa ?hiyo|hivyo|basi)\\s+${WANTS}|je\\b)`,
    // "I'm preparing the board pack and I'd like …"
    `\\s+(?:and|na)\\s+(?=${WANTS}|need\\b)`,
    // "For the fuel reconciliation I need …", "kabla ya kikao nataka …"
    `(?<=^\\W*(?:for|before|after|kabla|baada ya|kwa ajili ya)\\s[^.!?]{3,60})\\s+(?=${WANTS})`,
  ].join('|'),
  'i',
);
/**
 * "Dereva wa 103 DNG hapokei simu, nipe namba yake": only where a word of it says nothing of the records. What begins with
 * a wish ("nitafutie methali, nataka …") is no tale: what follows tells why.
 */
const AFTER_TALE = new RegExp(`(?<=,)\\s*(?=${WANTS})`, 'i');
const LEADS_ON = /^\W*(?:so|sasa(?! hivi)|now|kwa ?hiyo|hivyo|basi|je)\s+/i;
const ASKS = new RegExp(
  wrapped`
    \?|
    (?<!\p{L})(?:
      (?:ni|tu)?na?(?:taka|omba|hitaji) (?:ku(?:jua|ona|pata)|ni\p{L}+e)|u?ni(?:pe|patie|onyeshe|ambie|tumie)|
      (?:show|tell|give|send) (?:me|us)|i (?:need|want|would like) to (?:know|see)
    )(?!\p{L})
  `,
  'iu',
);
const GOES_ON =
  /^\W*(?:na|and|pia|also|au|or|then|halafu|kisha|lakini|but|ila|sio|siyo|not|bila|ni\s+(?:zipi|ipi|yapi))\b/i;
/** "Tunawadai au wanatudai? Mean bili ambazo hatujalipa": it puts anew what was asked before it. */
const PUTS_ANEW = /^\W*(?:(?:i\s+)?mean|i meant|yaani|(?:na|nili)maanisha|nina maana)\b[\s,:]*/i;

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;

const THERE = /\b(?:hapo|huko|pale|kule|there)\b/i;

const onlyNamesPlaces = ({ says, names, plates, numbers, left }: ReadRequest) =>
  says.size + plates.length + numbers.length + left.length === 0 &&
  names.length > 0 &&
  names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));

const REST = /^(?<tale>.+?)[.?!,;]\s+(?:(?:je|ni kweli|is (?:it|that) (?:true|so|right))\W+)?(?<asked>[^.?!,;]+)\W*$/is;
const SETTLES: readonly Meaning[] = ['pay', 'paid', 'unpaid', 'received', 'owed', 'owing', 'paidOut'];
const IS_LEFT: readonly Meaning[] = ['balance', 'unpaid'];
const OF_REST: readonly Meaning[] = [...IS_LEFT, ...ASKING, 'that'];

/** "Safina wanasema wamelipa invoice zote za Septemba, kuna iliyobaki?": what is left of just these. */
export async function restOfTale(turn: Turn): Promise<ReadRequest | null> {
  const { tale = '', asked = '' } = REST.exec(turn.words)?.groups ?? {};
  if (!tale || ASKS.test(tale) || hasQuestionWord(tale)) return null;
  const [told, rest] = [await readPart(turn, tale), await readPart(turn, asked)];
  const things = [...told.says].filter((said) => PAYABLE.includes(said));
  const isOfRest =
    IS_LEFT.some((said) => rest.says.has(said)) &&
    [...rest.says].every((said) => OF_REST.includes(said)) &&
    rest.left.length + rest.periods.length === 0 &&
    !isNamed(rest);
  const isSettled = things.length > 0 && SETTLES.some((said) => told.says.has(said)) && told.left.length === 0;
  if (!isOfRest || !isSettled) return null;
  return { ...told, says: new Set([...things, 'unpaid', ...ASKING.filter((said) => rest.says.has(said))]) };
}

const PAID: readonly Meaning[] = [...SETTLES, ...OF_REST, 'took', 'payments'];

/** What a tale may speak of, so that its question needn't name it again. */
export const PAID_FOR: readonly Meaning[] = [...COST_TYPES, 'debt'];

const RUNS_OUT: readonly Meaning[] = ['when', 'howLong', 'expiring', 'expired', 'that'];

/** "Anasema hajapewa posho, tumempa ngapi?", "… bima imeisha. Until when is it good?": what it is about, only the tale says. */
export const isOfThingTold = (
  { says: told }: Pick<ReadRequest, 'says'>,
  { says, words }: Pick<ReadRequest, 'says' | 'words'>,
) =>
  (saysAny(told, PAID_FOR) && saysOnly(says, PAID) && !LIES_WITH_THEM.test(words)) ||
  (saysAny(told, KINDS_OF_PAPER) && saysOnly(says, RUNS_OUT));

async function partsOf(turn: Turn): Promise<readonly string[]> {
  const words = turn.words.trim();
  const [tale = '', ...rest] = words.split(AFTER_TALE);
  const isWished = readVerb(textWords(tale)[0]?.word ?? '')?.isWish;
  const isTold = rest.length > 0 && !isWished && (await readPart(turn, tale)).left.length > 0;
  return isTold ? [tale, rest.join(' ')] : words.split(PARTED);
}

/**
 * "Gurudumu wanataka tulipe …, na sikumbuki bei. SO-0122 ni ngapi?" only asks with its last sentence. Whom that one calls
 * "he" or "they", the tale has named, and also the day where it tells none itself. Null where it needs more of the tale.
 */
export async function questionBehindTale(turn: Turn): Promise<string | null> {
  const parts = await partsOf(turn);
  const isPutAnew = PUTS_ANEW.test(parts.at(-1) ?? '');
  const last = (parts.at(-1) ?? '').replace(LEADS_ON, '').replace(PUTS_ANEW, '');
  const tale = parts.slice(0, -1).join(' ');
  if (!tale || GOES_ON.test(last)) return null;
  const [told, asked] = [await readPart(turn, tale), await readPart(turn, last)];
  // "Arusha kupitia Iringa?? Haya. Nani dereva" wonders at where the truck goes, and asks of that one.
  const asksWhose = !isNamed(asked) && asked.says.size > 0 && saysOnly(asked.says, [...LABELS, 'who', 'contact']);
  const isOfTruck = asksWhose && truckSpokenOf(turn.session.conversationMemory) !== undefined;
  if (isOfTruck && onlyNamesPlaces(told) && !THERE.test(last)) return last;
  if (ASKS.test(tale) && !isPutAnew) return null;
  if (isHalf(asked) || asked.says.size === 0 || (!isNamed(asked) && asksWhatIsWrong(asked))) return null;
  if (!isNamed(asked) && (isOfThingTold(told, asked) || asksItsNumber(told, last))) return null;
  const whole = withNameTold({ ...asked, words: last }, told);
  if (asked.pointsBack && !whole) return null;
  const asksWho = asked.says.has('who') && asked.says.has('most');
  const isOfTold = !isPutAnew && isNamed(told) && !isNamed(asked) && !whole && !asksWho && !asked.says.has('open');
  if (isOfTold) return null;
  const asksWhen = asked.says.has('when') || asked.says.has('howLong');
  const isThen = told.periods.length > 0 && asked.periods.length === 0 && !asksWhen && !isOfNow(asked);
  const question = whole ?? last;
  if (!isThen) return question;
  const [day, another] = periodPlacesIn(tale);
  return day && !another ? `${question.replace(/[\s.?!]+$/, '')} ${tale.slice(day.from, day.to)}?` : null;
}
