import { isWithinLimit } from '@/assistant/answers/records/recordList';
import type { ShownRecord, ShownRows } from '@/assistant/answers/records/recordsAnswer';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Place } from '@/assistant/requests/reader/places';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { AT_THE_END } from '@/assistant/requests/spoken-of/spokenOfBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantSession } from '@/assistant/turn/session';
import { wrapped } from '@/core/text/wrapped';
import { isNearWord, type TextWord, textWords } from '@/records/matching/mentions';

const PLACES = [
  ['kwanza', 'first'],
  ['pili', 'second'],
  ['tatu', 'third'],
  ['nne', 'fourth'],
  ['tano', 'fifth'],
  ['sita', 'sixth'],
  ['saba', 'seventh'],
  ['nane', 'eighth'],
  ['tisa', 'ninth'],
  ['kumi', 'tenth'],
] as const;
const placed = (language: 0 | 1) => PLACES.map((names) => names[language]).join('|');
const placeOf = (said: string) => PLACES.findIndex((names) => names.some((name) => name === said.toLowerCase()));
const ON_LIST = String.raw`(?:(?:kwenye|katika|ya|on|in|of)\s+)?(?:(?:hiyo|hii|ile|that|the|this)\s+)?(?:list|lista|orodha)(?:\s+(?:hiyo|hii|hapo))?|hapo(?:\s+juu)?`;
/** "Wa mwisho kwenye hiyo list", "the second one on the list", "namba ya wa tatu" */
const IN_PLACE = new RegExp(
  wrapped`
    (?<=^\W*(?:(?:je|vipi)\s+)?|\b(?:[ywzln]a|kwa|of|and|has|is|was|did|does)\s+)(?:(?:yule|wale|ile|huyo|hao|hiyo|hilo|the)\s+)?
    (?:[wyl]a\s+(${placed(0)}|mwisho)|(${placed(1)}|last)(?:\s+one)?)(?:\s+(${ON_LIST}))?(?!\p{L})[\s,]*
  `,
  'giu',
);
/** "Simu ya yule wa kwanza" */
const POINTS_AT_ONE = /^(?:(?:yule|wale|ile|huyo|hao|hiyo|hilo)\s|the\s.*\bone\b)/i;
/** "315 tu", "zile za 12.00 peke yake", "ya 315 ni ngapi", but no "315 elfu" */
const ONLY_NUMBER = new RegExp(
  wrapped`
    ^(\W*(?:(?:na|and|kwa|only|just|the|zile|ile|hizo|hiyo)\s+)*(?:[zywl]a\s+)?)(\d[\d./]+)(?![\d,%-])
    (?=\W*$|\s+(?!(?:k|m|elfu|laki|milioni|thousand|million|lita|litres?|siku|days?|km|\p{L}{3})(?!\p{L})))
  `,
  'iu',
);

const OF_TIME = /\b(?:mwezi|miezi|muhula|mihula|wiki|siku|tarehe|mara|week|month|day|time)\b/i;

/** "Ya zamani kabisa ni ipi hapo?", "nani anaongoza hapo", "zipi hapo ni za dola", but not "nani yupo hapo" */
const WHICH_THERE =
  /(?<=\b(?:ipi|lipi|yupi|zipi|yapi)|\bnani\s+\w*(?<![kp]o|\b(?:ku)?toka|\bkwa))\s+hapo(?:\s+juu)?(?=\W*$|\s+(?:ni|n[iu]a)\s)/i;

const COUNTS = [
  ['mbili', 'mawili', 'two'],
  ['tatu', 'matatu', 'three'],
  ['nne', 'manne', 'four'],
  ['tano', 'matano', 'five'],
];
const ANY_COUNT = COUNTS.flat().join('|');
/** "Hizo tatu za kwanza", "the last two trucks" */
const FIRST_FEW = new RegExp(
  wrapped`
    \b(?:(?:hizo|hizi|zile|hayo|yale|those|these|the)\s+)?
    (?:(${ANY_COUNT})\s+[zy]a\s+(kwanza|mwisho)|(first|last)\s+(${ANY_COUNT}))(?:\s+(?:trucks?|ones?|gari|lori))?(?!\p{L})
  `,
  'iu',
);

/** Of trucks that no list of records has told, the first few are named: "first" would be those of all trucks. */
const withFewNamed = (words: string, { lines, plates }: ShownRows) =>
  lines.length > 0
    ? words
    : words.replace(FIRST_FEW, (said, ...[swahili = '', place = '', first = '', english = '']: readonly string[]) => {
        const count = COUNTS.findIndex((names) => names.includes((swahili || english).toLowerCase())) + 2;
        if (plates.length < count) return said;
        const isLast = /mwisho|last/i.test(place || first);
        return (isLast ? plates.slice(-count) : plates.slice(0, count)).join(', ');
      });

/** A message with the name of the line at which it points: "Karanga Oils alilipa lini?" */
export function withLineNamed(typed: string, shown: ShownRows): string {
  const { lines } = shown;
  if (shown.each !== undefined && AT_THE_END.test(typed)) return typed;
  const words = withFewNamed(typed.replace(WHICH_THERE, ''), shown);
  const only = ONLY_NUMBER.exec(words)?.[2];
  const [called, another] = only ? lines.filter((line) => line.split(/[\s/]/).includes(only)) : [];
  if (called && !another) return words.replace(ONLY_NUMBER, `$1${called}`);
  const named = words.replace(IN_PLACE, (said: string, swahili = '', english = '', onList = '') => {
    const place = `${swahili}${english}`.toLowerCase();
    const isLast = place === 'mwisho' || place === 'last';
    const at = isLast ? lines.length - 1 : placeOf(place);
    // "Ya mwisho" alone is the latest one, and "ya kwanza" the largest.
    // "Third party insurance" is no line.
    const isAlone = !isLast && at > 0 && !OF_TIME.test(words) && (swahili !== '' || /\bone\b/i.test(said));
    const isOfLine = onList || isAlone || POINTS_AT_ONE.test(said);
    return (isOfLine && lines[at] && `${lines[at]} `) || said;
  });
  // "Wa pili?" goes on with who is the largest.
  const isBare =
    words.replace(IN_PLACE, '').replace(/\b(?:ni|nani|who|is)\b|\W+/gi, '') === '' &&
    !/\b(?:list|lista|orodha|hapo)\b/i.test(words);
  return isBare ? words : named.trim();
}

/** "And the second one?", "na wa pili?"; "na ya pili?" is a record. */
const ASKS_NEXT = /^\W*(?:(?:ok|okay|sawa|haya|basi)\W+)*(?:and|na|vipi|what about|how about)\s+(?!ya\s)/iu;

/** Below what was asked of one of some firms, people or trucks, whoever goes on to the second means the second of these. */
export function rowsPointedAt(words: string, { shown, names, plates, after }: AskedBefore): ShownRows | undefined {
  const [one, another] = [...names.map(({ name }) => name), ...plates];
  const list = [after, after?.after].find((each) => each?.shown?.each !== undefined)?.shown;
  const isOfList =
    one !== undefined && !another && list !== undefined && list.lines.length > 1 && list.lines.includes(one);
  return isOfList && ASKS_NEXT.test(words) ? list : shown;
}

/** "Na Mpaka?", "Ulinzi vs last month?": what a follow-up begins with */
const BEGINS =
  /^(\W*(?:(?:na|and|vipi|je|what about|how about|just|only)\s+)*(?:(?:[ywzl]a|hao|wale|of|for)\s+)?)(\p{L}{4,})(?=['’]s\b|\W|$)/iu;
const LONGEST = 7;

/**
 * "Mpaka vs last month?" below the agents means Mpaka Clearing Agents, though the word is also one for the border: in the
 * midst of a list, a word is the one line that begins with it.
 */
export function withLineBegun(words: string, before: AskedBefore | undefined): string {
  const [said = '', lead = '', word = ''] = BEGINS.exec(words) ?? [];
  if (!before?.shown || !isCommonWord(word.toLowerCase()) || textWords(words).length > LONGEST) return words;
  const isCalledSo = (line: string) => {
    const [first, ...more] = textWords(line);
    return first?.word === word.toLowerCase() && more.length > 0;
  };
  const { lines } = before.shown;
  const [line, another] = new Set(lines.filter(isCalledSo));
  return line && !another && lines.length > 1 ? lead + line + words.slice(said.length) : words;
}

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

/** "Who's driving the first one?"; "the first one" alone shows it. */
const IN_ITS_PLACE =
  /(?<=\p{L}\s+\S+\s.*)\bthe (first|second|third|fourth|fifth) (?:one|truck|trip|invoice|order)\b(?!\s+(?:to|that|which|we|they)\b)/iu;
export const withPlaceNamed = (words: string, numbers: readonly string[] = []): string =>
  words.replace(IN_ITS_PLACE, (said, place: string) => numbers[placeOf(place)] ?? said);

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
