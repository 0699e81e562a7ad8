import { THE_OTHERS } from '@/assistant/requests/follow-ups/allOfThem';
import { isMeaning, type Meaning } from '@/assistant/requests/meanings';
import { findAnswer, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { askedAgain, NO_SUBJECT, SENDS } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { CompanyName } from '@/records/matching/mentions';

/** The list before a question about one of its trucks, firms or records; it stays known while that one is spoken of. */
export function pickedFrom(now: AskedBefore, before: AskedBefore | undefined): AskedBefore | undefined {
  const [plate, anotherPlate] = now.plates;
  const [name, anotherName] = now.names;
  const [number, anotherNumber] = now.numbers;
  const isOne = number ? !anotherNumber : plate ? !anotherPlate : name !== undefined && !anotherName;
  // A list of somebody's own has told nobody else of whom he is one.
  const isName = (each: CompanyName) => each.name === name?.name;
  const holdsIt = ({ shown, names }: AskedBefore) =>
    number
      ? (shown?.records?.length ?? 0) > 1 && shown?.records?.some((record) => record.number === number)
      : plate
        ? (shown?.plates.length ?? 0) > 1 && shown?.plates.includes(plate)
        : (shown?.names?.length ?? 0) > 1 && shown?.names?.some(isName) && !names.some(isName);
  const list = isOne ? [before, before?.pickedFrom].find((each) => each && holdsIt(each)) : undefined;
  return list && { ...list, after: undefined, beside: undefined, pickedFrom: undefined };
}

const ALL_OF_THOSE =
  /\b(?:hizo|hizi|hao|hawa|hayo|haya|zile|wale|yale|those|these)\s+(?:\p{L}+\s+)?(?:[zwy]ote|all)\b|\b[zwy]ote\s+(?:hizo|hizi|hao|hawa|hayo)\b|\ball\s+(?:of\s+)?(?:them|those|these)\b/iu;
const ALL = /\b(?:[zwy]ote|all)\b/i;
/** "Nipe hiyo orodha ya yanayorudi": a list has more than one row. */
const THAT_LIST = /\b(?:hiyo|hii|ile|that|the)\s+(?:orodha|lista?)\b|\b(?:orodha|lista?)\s+(?:hiyo|hii|ile)\b/i;
const RANKS: readonly Meaning[] = ['most', 'least', 'last'];
const HOW_THEY_STAND: readonly Meaning[] = [...NO_SUBJECT, ...SENDS, 'paid', 'unpaid'];

/** "Zimekaa siku ngapi hapo?", "how long have they been there?" */
const THEY_ARE =
  /^\W*(?:(?:na|sasa|and|so)\s+)*(?:zi|ya)(?:me(?:sha)?|na|po|ko|li)\p{L}*|\b(?:are|were|have) they\b|\bthey(?:['’]re| are| have)\b/iu;
const OF_THEIR_ROAD: readonly Meaning[] = [
  ...NO_SUBJECT,
  ...(['howLong', 'where', 'standing', 'when', 'arrived', 'late', 'began'] as const),
];

/** "Yaliyoidhinishwa je?", "the approved ones?": one record is none of several. */
const SOME_OF_THOSE =
  /^\W*(?:(?:na|je|vipi|and|what about|how about)\s+)*(?:(?:zi|ya|wa)(?:li|na|si)(?:zo|yo|o(?!n[dg]))\p{L}+|the\s+\p{L}+\s+ones)(?!\p{L})/iu;

/**
 * "Nitumie hizo zote", "zote jumla ngapi?", "yaliyoidhinishwa je?" below one record of a list: that list, and not the record.
 */
export function listOfAllThose(words: string, { pickedFrom: list, ...one }: AskedBefore): AskedBefore | undefined {
  const isOneRow = (one.shown?.lines.length ?? 1) < 2;
  if (!list || !isOneRow) return undefined;
  if (SOME_OF_THOSE.test(words)) return list;
  if (one.numbers.length + one.plates.length !== 1) return undefined;
  if (THAT_LIST.test(words)) return list;
  const { says: asked, first = 1 } = readRequest(words);
  // "Put the top 10 in a pdf": one record has no ten.
  if (first > 1 && [...asked].every((said) => HOW_THEY_STAND.includes(said) || RANKS.includes(said)))
    return { ...list, first };
  const isOfRoad = list.says.some((said) => said === 'trips' || said === 'trucks') && asked.has('howLong');
  if (isOfRoad && THEY_ARE.test(words) && [...asked].every((said) => OF_THEIR_ROAD.includes(said))) return list;
  if (!ALL.test(words)) return undefined;
  if (ALL_OF_THOSE.test(words)) return list;
  const { says, left, periods, plates, numbers } = readRequest(words);
  const isBare = left.length + periods.length + plates.length + numbers.length === 0;
  return isBare && !IS_ITS_OWN.test(words) && [...says].every((said) => HOW_THEY_STAND.includes(said))
    ? list
    : undefined;
}

/** "Gharama zake zote" */
const IS_ITS_OWN = /\b(?:[zywl]a(?:ke|o)|its|his|her|their)\b/i;

const SAID_OF_OTHERS: readonly Meaning[] = [
  ...(['others', 'where', 'balance', 'trucks', 'trips', 'customers', 'suppliers'] as const),
  ...NO_SUBJECT,
];

/** "Na zile nyingine mbili?" below one truck of a list: where the rest of these are. */
export function restOfList(read: ReadRequest, before: AskedBefore): { found: Weighed; read: ReadRequest } | null {
  const list = before.pickedFrom;
  const isOfThem =
    (read.says.has('others') || THE_OTHERS.test(read.words)) &&
    read.left.length + read.plates.length + read.numbers.length + read.periods.length === 0 &&
    read.names.every(({ meant }) => list?.names.some(({ name }) => meant.some((each) => each.name === name)));
  if (!list || !isOfThem || ![...read.says].every((said) => SAID_OF_OTHERS.includes(said))) return null;
  // What calls them the rest chooses nothing more.
  const words = read.words.replace(THE_OTHERS, '');
  const whole = askedAgain({ ...read, words, names: [], pointsBack: false }, list);
  // The open trips of all trucks were told; of named ones, the closed ones would be told as well.
  const ofNow = list.says.includes('trips') && list.periods.length === 0 ? (['underWay'] as const) : [];
  const says = new Set([...ofNow, ...list.says.filter(isMeaning).filter((said) => said !== 'count'), 'which' as const]);
  const asNumbers = before.numbers.map((name) => ({
    from: 0,
    to: 0,
    meant: [{ kind: 'number' as const, name, id: '' }],
  }));
  const rest =
    before.plates[0] && asNumbers.length === 0
      ? { ...whole, says, plates: list.shown?.plates.filter((plate) => !before.plates.includes(plate)) ?? [] }
      : {
          ...whole,
          says,
          leftOut:
            asNumbers.length > 0
              ? [...whole.leftOut, ...asNumbers]
              : [...whole.leftOut, ...before.names.map((name) => ({ from: 0, to: 0, meant: [name] }))],
        };
  const found = findAnswer(rest, 'loosely');
  return found && { found, read: rest };
}
