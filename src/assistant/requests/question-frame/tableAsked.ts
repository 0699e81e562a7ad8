import { canTell, choicesIn, isOfMoney, isRegister } from '@/assistant/answers/records/tellRecords';
import type { AssistantAction, RecordTopic } from '@/assistant/requests/assistantAction';
import { NAMES_KIND } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { NO_SUBJECT } from '@/assistant/requests/talkBefore';
import { understand } from '@/assistant/requests/understand';
import type { Turn } from '@/assistant/turn/turn';
import { textWords } from '@/records/matching/mentions';
import { SENT, tellOrSend } from './answerFrame';
import { clausesIn } from './clauses';
import { findAnswer, listOf } from './findAnswer';

/** What only says how each is meant. */
const OF_EACH: readonly Meaning[] = [...NO_SUBJECT, 'each'];
const OF_EACH_ROW = /\b(?:kila|each|every)\s+(\w+)/i;
/** From where to where it went. */
const ROUTE = /\b(?:routes?|njia)\b/i;

const HOW_PAID: readonly Meaning[] = ['paid', 'unpaid', 'half', 'owing', 'balance', 'debt'];
/** "With date and amount, only those not paid", "… ambazo hazijalipwa": it chooses among them. */
const CHOOSES_OPEN =
  /(?<!\p{L})(?:amba\p{L}+|zisizo\p{L}*|ha(?:zi|i|ya)ja\p{L}+|(?:that|which)\s+(?:are|have)|not|only|tu|pekee)(?!\p{L})/iu;

/** "With truck, amount and what is unpaid": beside what each row tells, it is a sum of each, too. */
function withoutOpenSum({ words }: ReadRequest, wanted: readonly Meaning[]): readonly Meaning[] {
  const others = wanted.filter((said) => !HOW_PAID.includes(said));
  return others.length > 0 && !CHOOSES_OPEN.test(words) ? others : wanted;
}

/** What each row of a list shall tell; null where the words choose among its rows, or it can't tell all of that. */
export function columnsIn(part: ReadRequest, about: RecordTopic): readonly Meaning[] | null {
  const said = [...part.says].filter((said) => !OF_EACH.includes(said));
  const wanted = isOfMoney(about) ? withoutOpenSum(part, said) : said;
  // "Dereva wa kila gari" is the driver.
  const ofWhat = meaningAt([OF_EACH_ROW.exec(part.words)?.[1]?.toLowerCase() ?? ''])?.says;
  const labels = wanted.length > 1 && ofWhat ? [ofWhat] : [];
  const isOfRoad = ROUTE.test(part.words);
  const columns = wanted
    .filter((said) => !labels.includes(said))
    .map((said) => (isOfRoad && said === 'trips' ? 'ways' : said));
  const chooses = columns.some((said) => choicesIn(about).some((words) => words.includes(said)));
  return chooses || !canTell(about, columns) ? null : columns;
}

/** "… with truck, date and amount", "… na mteja wa kila moja" */
const BEHIND = /(?<!\p{L})(?:with|including|showing|pamoja na|na|and)\s+/giu;
const JOINS = /^(?:na|and)\s/i;
/** "… na gari, supplier, kiasi na kilichobaki": three or more are the columns of a table. */
const LISTED = /^[^,.;?]+,[^,.;?]+(?:,|\s(?:na|and)\s)[^,.;?]+/iu;
const OF_THEM = /(?<!\p{L})(?:(?:kila|each|every)(?!\p{L})|(?:[ywzl]|ch|vy)a(?:ke|o)(?!\p{L})|their\s|its\s)/iu;

/** "…, kila moja na gari yake", "…, each with its truck": each row is meant, and no sum of them. */
const ONE_BY_ONE = /[\s,]+(?:kila\s+m?moja|moja\s+moja|mmoja\s+mmoja|each(?:\s+one)?|one by one)\s*$/i;
/** "Na namba ya invoice kama imeshatoka", "with the invoice number if there is one": where there is none, the row says so. */
const IF_ANY =
  /\s+(?:(?:kama|ikiwa)\s+(?:i|zi|li|ya)(?:po|me\w+)|if\s+(?:any|there (?:is|are)(?: (?:one|any))?|(?:it|they)\s[^,;]*))(?=\s*(?:[,;]|$))/gi;

/** "Truck no, date and amount" */
const NUMBER = /(?<=\p{L}\s)nos?\b\.?(?=\s*(?:[,;&]|$|(?:and|na)\s))/giu;

const NAMES = /\b(?:ma)?jina\b|\bnames?\b/i;
/** "Posho za madereva pamoja na majina yao": those of the drivers. */
function whoseNames(part: ReadRequest, rest: ReadRequest): readonly Meaning[] {
  const isSaid = NAMES_KIND.some((kind) => part.says.has(kind));
  const kinds = textWords(rest.words).map(({ word }) => meaningAt([word])?.says);
  return NAMES.test(part.words) && !isSaid ? NAMES_KIND.filter((kind) => kinds.includes(kind)) : [];
}

/** As it would be told: how it leaves is no part of the table. */
const withoutWay = (read: ReadRequest): ReadRequest => ({
  ...read,
  says: new Set([...read.says].filter((said) => !SENT.includes(said))),
  format: undefined,
  isByMail: false,
});

const isNamed = ({ names, plates, numbers, periods, left, amounts, except, leftOut, limit, currency }: ReadRequest) =>
  [names, plates, numbers, periods, left, amounts, except, leftOut].some(({ length }) => length > 0) ||
  limit !== undefined ||
  currency !== undefined;

/**
 * What stands behind "with" at the end of a question may be what each row shall tell: then it neither chooses among them, nor
 * are they summed up by it.
 */
export async function tableAsked(
  turn: Turn,
  asked: ReadRequest,
): Promise<{ readonly action: AssistantAction; readonly read: ReadRequest } | null> {
  // "Who is on the road, and their phone numbers": drivers tell that of themselves.
  const plain = listOf(findAnswer(asked, 'loosely'));
  if (plain && isRegister(plain)) return null;
  // "… so that I can match it with their statement"
  const why = clausesIn(asked.words, false).find(({ isReason, from }) => isReason && from > 0);
  const words = asked.words.slice(0, why?.from);
  for (const { 0: joint, index } of words.matchAll(BEHIND)) {
    const behind = words
      .slice(index + joint.length)
      .replace(IF_ANY, '')
      .replace(NUMBER, 'number');
    const head = words.slice(0, index).replace(ONE_BY_ONE, '');
    const areOfEach = head.length < words.slice(0, index).trimEnd().length;
    if (head === '' || (JOINS.test(joint) && !areOfEach && !OF_THEM.test(behind) && !LISTED.test(behind))) continue;
    const part = withoutWay(await readPart(turn, behind));
    if (part.says.size === 0 || isNamed(part)) continue;
    const sent = SENT.filter((way) => asked.says.has(way));
    const rest = withoutWay(await readPart(turn, head));
    const above = turn.session.conversationMemory.lastAsked;
    // "List this month's ones with plate and driver" goes on with the talk.
    const whole = findAnswer(rest) ? rest : (understand(rest, above)?.read ?? rest);
    // "Walio na deni kubwa, pamoja na namba zao": people are ranked by all that is theirs, and no rows.
    if (whole.says.has('most') || whole.says.has('least')) continue;
    const about = listOf(findAnswer(whole)) ?? listOf(findAnswer(whole, 'loosely', 'any'));
    const columns =
      about &&
      !isRegister(about) &&
      columnsIn({ ...part, says: new Set([...part.says, ...whoseNames(part, rest)]) }, about);
    const read = columns && columns.length > 0 && { ...whole, columns };
    const found = read && (findAnswer(read, 'closely', about) ?? findAnswer(read, 'loosely', about));
    if (!about || !read || !found || !('action' in found) || found.action.kind !== 'tell_records') continue;
    const { format, isByMail } = asked;
    const says = [...found.asked.says, ...sent];
    const sends = tellOrSend(about)({ ...found.asked, says, format, isByMail });
    const isSent = sent.length > 0 || format !== undefined || isByMail;
    return {
      action: (isSent && sends) || found.action,
      read: { ...read, format, isByMail, says: new Set([...read.says, ...sent]) },
    };
  }
  return null;
}
