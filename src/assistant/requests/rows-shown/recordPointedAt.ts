import { isWithinLimit } from '@/assistant/answers/records/recordList';
import type { ShownRecord, ShownRows } from '@/assistant/answers/records/recordsAnswer';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Place } from '@/assistant/requests/reader/places';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantSession } from '@/assistant/turn/session';
import { wrapped } from '@/core/text/wrapped';
import { isNearWord, type TextWord, textWords } from '@/records/matching/mentions';

/** "Hiyo ya Fundi ya milioni saba", "the 7 million one from Fundi" */
const POINTS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:hiyo|ile|hilo|lile|yule|that one|the one)\s+(?:(?:invoice|ankara|order|oda)\s+)?(?=(?:[ylw]a|of|for|from|to|in|at)\s)|
      (?:the|that)\s+(?=[^,;?]{2,40}?\sone(?!\p{L}))
    )
  `,
  'iu',
);
/** "Ya Mlima imetoka Dar lini?", "wa Bujumbura amefika?" below some trucks */
const ITS_DEED = /^\W*(?:na\s+)?(?=[ylw]a\s+\p{L}+\s+\p{L})/iu;
const areTrucks = ([record]: readonly ShownRecord[]) => /^T /.test(record?.number ?? '');
const JOINS = /^(?:[yl]a|wa|za|kwa|of|for|from|to|in|at|on|one|tarehe)$/;
const SHORTEST_NAME = 4;

/** What may tell a record from the others, where it stands. */
interface Fact extends Place {
  /** "Ile ya jana", but "ile ya 3.9m leo" is paid today. */
  readonly isDay?: true;
  readonly fits: (record: ShownRecord) => boolean;
}

/** "Kabanga" is the town, and no misspelt "Karanga Oils" beside it. */
function isInName({ word }: TextWord, records: readonly ShownRecord[]): Fact['fits'] {
  const isCalled = (isIt: (part: string) => boolean) => (record: ShownRecord) =>
    record.names.some((name) => textWords(name).some((part) => isIt(part.word)));
  const isJustSo = isCalled((part) => part === word);
  return records.some(isJustSo) ? isJustSo : isCalled((part) => isNearWord(word, part));
}

function factsIn(words: string, records: readonly ShownRecord[]): readonly Fact[] {
  // "The 7 million one" isn't 7,000,001, and that "from 18 December" is of one day.
  const figures = words.replace(/(?<!\p{L})(?:one|from)(?!\p{L})/giu, (word) => ' '.repeat(word.length));
  const amounts = readNamedAmounts(figures).flatMap(({ from, to, value, currency }): readonly Fact[] => {
    const limit = { exactly: value ?? 0, name: '', ...(currency === 'USD' && { currency }) };
    return value ? [{ from, to, fits: ({ sums }) => sums.some((money) => isWithinLimit(money, limit)) }] : [];
  });
  const days = periodPlacesIn(figures).map(
    ({ from, to, period }): Fact => ({
      from,
      to,
      isDay: true,
      fits: ({ day }) => period.from <= day && day <= period.to,
    }),
  );
  const names = textWords(words).flatMap((word): readonly Fact[] => {
    const fits = isInName(word, records);
    return word.word.length >= SHORTEST_NAME && records.some(fits) ? [{ ...word, fits }] : [];
  });
  return [...amounts, ...days, ...names];
}

const PLACES = ['first', 'second', 'third', 'fourth', 'fifth'];
/** "Who's driving the first one?"; "the first one" alone shows it. */
const IN_ITS_PLACE =
  /(?<=\p{L}\s+\S+\s.*)\bthe (first|second|third|fourth|fifth) (?:one|truck|trip|invoice|order)\b(?!\s+(?:to|that|which|we|they)\b)/iu;
export const withPlaceNamed = (words: string, numbers: readonly string[] = []): string =>
  words.replace(IN_ITS_PLACE, (said, place: string) => numbers[PLACES.indexOf(place.toLowerCase())] ?? said);

/** The places of a list hold until another list of several is told. */
export function withPlacesTold(session: AssistantSession, shown: ShownRows | undefined): AssistantSession {
  const placesTold = shown?.records?.map(({ number }) => number) ?? [];
  const { conversationMemory } = session;
  return placesTold.length > 1 ? { ...session, conversationMemory: { ...conversationMemory, placesTold } } : session;
}

/**
 * Whoever points at one record of a list by whose it is, by its day or by about how much it is means its number,
 * whatever shall be done with it: "hiyo ya Gurudumu ya 266,000 imelipwa leo" pays SO-0121.
 */
export function withRecordNamed(words: string, { records = [] }: ShownRows): string {
  const pointer = POINTS.exec(words) ?? (areTrucks(records) ? ITS_DEED.exec(words) : null);
  if (!pointer || records.length === 0) return words;
  const { index } = pointer;
  const start = index + pointer[0].length;
  const facts = factsIn(words, records);
  const said: Fact[] = [];
  let end = start;
  let isJoined = false;
  for (const word of textWords(words).filter(({ from }) => from >= start)) {
    if (word.from < end) continue;
    const fact = facts.find(({ from, to }) => from <= word.from && word.to <= to);
    if (fact ? fact.isDay && !isJoined : !JOINS.test(word.word)) break;
    if (fact) said.push(fact);
    isJoined = !fact;
    end = fact?.to ?? (word.word === 'one' ? word.to : end);
  }
  const [meant, another] = said.length > 0 ? records.filter((record) => said.every(({ fits }) => fits(record))) : [];
  return meant && !another ? words.slice(0, index) + meant.number + words.slice(end) : words;
}

const ITS_NUMBER = /(?<!\p{L})(?:(?:namba|number)\s+yake|its\s+number)(?!\s+ya\s+simu)(?!\p{L})/iu;
const ITS_PAPER = /(?<!\p{L})(?:pdf\s+yake|its\s+pdf)(?!\p{L})/iu;
const ASKED_WHO: readonly string[] = ['who', 'customers', 'suppliers', 'drivers', 'contact'];

/** "Namba yake?", "nitumie pdf yake" below the one invoice of a truck: the invoice's, and nothing of the truck. */
export function withItsNumber(words: string, { shown, numbers, says }: AskedBefore): string {
  const [record, another] = shown?.records ?? [];
  // Whoever has typed its number, or asked whose it is, wants to reach somebody.
  const isNews = numbers.length === 0 && !says.some((said) => ASKED_WHO.includes(said));
  if (!record || another || areTrucks([record])) return words;
  const named = words.replace(ITS_PAPER, `pdf ya ${record.number}`);
  return isNews ? named.replace(ITS_NUMBER, record.number) : named;
}
