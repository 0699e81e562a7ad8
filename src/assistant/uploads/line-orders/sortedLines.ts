import { keepsOurs, NOT_OURS } from '@/assistant/imports/line-orders/orderInWords';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import { LEAVES, putOffIn, WAITS } from '@/assistant/uploads/told/putOff';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { PUTS_IN } from './bookingOrders';

/** A list that lies open, as an order to book it sees it. */
export interface OrderedList {
  /** Those that still wait. */
  readonly lines: readonly SpokenLine[];
  /** "Zote za petty cash" are all lines of a list of petty cash. */
  meansAll(clause: string): boolean;
  /** What is said of a single line, as a command: "mstari 3 jumla 30,000". */
  commandFor(clause: string): string | null;
}

/** What shall be booked now, and what has to wait. */
export interface SortedLines {
  readonly now: readonly number[] | 'all';
  readonly later: readonly number[];
  /** What else is said of single lines, as commands. */
  readonly told: readonly string[];
  /** Nobody knows what this means for which lines: nothing is booked past it. */
  readonly unknown: readonly string[];
}

const ALL = String.raw`zote|yote|vyote|all|everything|both|(?:ny|z|m)ingine|others?|rest|remaining|zili(?:zo)?baki\w*|ili(?:yo)?baki\w*`;
/** The company has no others to book: "weka za magari yetu tu, za Simba achana nazo". */
const OURS = '(?:magari|malori|gari|lori) [ylz]etu|our (?:own )?(?:trucks|ones)';
const OF_ALL = new RegExp(String.raw`\b(?:${ALL}|${OURS}|of them)\b`, 'gi');
/** "HC-0982 bado hawajakubali", "bado tunabishana nao" */
export const DISPUTED =
  /\b(?:(?:ha|hawa|hatu)ja(?:kubali|afiki|patana|thibitish)\w*|(?:a|wa)mekataa|ha(?:wa)?taki|(?:tu|wa|a)nabishan\w+|disput\w+)\b/i;
const OUT = new RegExp([WAITS, NOT_OURS, LEAVES, DISPUTED].map(({ source }) => source).join('|'), 'gi');
const RIGHT =
  /\b(?:(?:(?:i|zi|ya)[kpm]o|ni|is|are|looks?) )?(?:sawa|poa|safi|sahihi|fine|ok|okay|good|right|correct|(?:wa|a|tu)mekubali\w*|agreed)\b/gi;
/** "Ya kwanza" is the first one. */
const FOR_NOW = /(?<!\b(?:[ywlz]a|hiyo|ile)\s+)\bkwanza\b|(?<!\b(?:the|that)\s+)\bfirst\W*$/gi;
const ONLY = /\b(?:tu|pekee|only|just)\b/gi;
/** They join, point, or tell no line from another. */
const BESIDE = new RegExp(
  wrapped`
    \b(?:
      kwanza|kidogo|for now|tu|pekee|only|just|sasa|now|ndio|ndiyo|yes|no|in|pia|also|too|moja kwa moja|
      (?:till|until|hadi|mpaka)\s+\S+|na|and|ya|za|wa|la|the|of|for|that|those|these|this|ones?|hiyo|hizo|hii|hizi|
      ile|zile|mi?stari|lines?|kwenye (?:mfumo|vitabu|list|orodha|faili|file)|yake|yao|zake|zao|zetu|jumla|totals?
    )\b|[^\p{L}\d]+
  `,
  'giu',
);

const EXCEPT = `ila|lakini|but|except(?: for)?|isipokuwa|kasoro|bila|apart from|without`;
/** "1, 2 and 4" is one list. */
const BREAKS = new RegExp(
  wrapped`
    (
      [;.]\s+|[\s,]+(?:${EXCEPT}|halafu|kisha|then)\s+(?:not\s+)?|,\s+(?:sio|siyo|si|not)\s+(?!yet\b)(?=\D+$)|
      ,\s+(?!(?:mstari\s+)?\d{1,3}(?:\s*(?:,|&|na\b|and\b)|\s*$))
    )
  `,
  'i',
);
const EXCEPTS = new RegExp(String.raw`\b(?:${EXCEPT})\b`, 'i');
const DENIES = /\b(?:sio|siyo|si|not)\b/i;
/** "Sijui", "simjui", "hatujajua bado" */
export const DOES_NOT_KNOW = String.raw`\b(?:si|hatu)(?:ja|ku|ki|m|i|zi|wa|ya)*(?:ju[ai]|fahamu|elew[ai]|kumbuk[ai]|tambu[ai]?)\b`;
/** "Sijui ni ya nani", "huyo simjui" */
export const DOUBTS = new RegExp(
  String.raw`${DOES_NOT_KNOW}|\bsina uhakika\b|\b(?:don'?t|do not|not) (?:know|sure|remember|recogni[sz]e)\b`,
  'i',
);
const ON_CONDITION =
  /\b(?:kabla|baada|before|after|if|ikiwa|kama|(?:ni|u|tu|wa|a)(?:ki(?:sha)?|taka(?:po)?)\p{L}{3,}|mpaka|hadi|until|once|when)\b/iu;
/** "Bado haijarekodiwa" waits for nothing. */
const NOT_BOOKED = /\bha(?:i|zi|ya)ja(?:rekod|wek|ingi|post|chapish)\w*/i;
/** "Zote ambazo bado hazijawekwa" */
const OF_LACKING = new RegExp(String.raw`(zote|yote|all)\s+(?:(?:ambazo|ambayo|bado)\s+)*${NOT_BOOKED.source}`, 'gi');

const plain = (text: string) => text.replace(BESIDE, ' ').replace(/\s+/g, ' ').trim();
const saysNothing = (text: string) => {
  const rest = plain(text);
  return rest === '' || isPolite(rest);
};

const COUNTS = [
  ...[
    'moja|one|1',
    'mbili|(?:mi|wa)wili|two|2',
    '(?:mi|wa)?tatu|three|3',
    '(?:mi|wa)?nne|four|4',
    '(?:mi|wa)?tano|five|5',
  ],
  ...['sita|six|6', 'saba|seven|7', '(?:mi)?nane|eight|8', 'tisa|nine|9', 'kumi|ten|10'],
];
const PLACES = ['kwanza|first', 'pili|second', 'tatu|third', 'nne|fourth', 'tano|fifth'];
const isOneOf = (names: string, text: string) => new RegExp(`^(?:${names})$`, 'i').test(text);
/** "Wanne", "four": 0 for any other word */
export const countIn = (text: string) => COUNTS.findIndex((names) => isOneOf(names, text)) + 1;

const POINTS = /\b(?:hiyo|hizo|hizi|ile|zile|the|those|these|ones?|mi?stari|lines?)\b/gi;

const withoutPointers = (part: string) => part.replace(POINTS, ' ').replace(/\s+/g, ' ').trim();

/** "Hizo nne", "mistari minne": how many they are. "Ya nne" and "mstari nne" are one line. */
const countedIn = (part: string) => (/\b(?:mstari|line)\b/i.test(part) ? 0 : countIn(withoutPointers(part)));

/** "Tatu za kwanza", "the last two", "ya pili", "hizo nne" where four are left */
export function byPlace(part: string, lines: readonly SpokenLine[]): readonly SpokenLine[] {
  const place = withoutPointers(part);
  const [, count, end, inEnglish, ofEnglish] = /^(\w+) [zy]a (kwanza|mwisho)$|^(first|last) (\w+)$/i.exec(place) ?? [];
  const many = countIn(count ?? ofEnglish ?? '');
  if (many > 0) return /kwanza|first/i.test(end ?? inEnglish ?? '') ? lines.slice(0, many) : lines.slice(-many);
  const counted = countedIn(part);
  if (counted > 0) return counted === lines.length ? lines : [];
  const only = place.replace(/^[ywlz]a /i, '');
  if (isOneOf('mwisho|last', only)) return lines.slice(-1);
  const at = PLACES.findIndex((names) => isOneOf(names, only));
  const own = lines.find(({ line }) => line === at + 1) ?? lines[at];
  return at >= 0 && own ? [own] : [];
}

const numberOnly = (part: string) =>
  Number(/^(?:(?:mi?stari|lines?|the|ya|wa|namba|no\.?)\s+)*(\d{1,3})$/i.exec(part.trim())?.[1] ?? 0);

const linesNamed = (part: string, lines: readonly SpokenLine[]) =>
  linesNamedIn(part, lines).find(({ rest }) => saysNothing(rest))?.lines ?? [];

/** "The two suppliers", "suppliers wawili", where there are so many */
function linesCounted(part: string, lines: readonly SpokenLine[]): readonly number[] {
  const words = withoutPointers(part).split(' ');
  const at = words.findIndex((word) => countIn(word) > 1);
  const named = at >= 0 ? linesNamed(words.toSpliced(at, 1).join(' '), lines) : [];
  return named.length === countIn(words[at] ?? '') ? named : [];
}

/** Lines that are named, by whatever stands in them, where nothing else is said. */
export function linesAlone(words: string, lines: readonly SpokenLine[]): readonly number[] {
  const parts = words
    .split(/\s*(?:,(?!\d{3}\b)|&|\bna\b|\band\b)\s*/i)
    .filter((part) => !saysNothing(part) || /kwanza/i.test(part));
  const found = parts.map((part) => {
    const number = numberOnly(part);
    if (number) return lines.some(({ line }) => line === number) ? [number] : [];
    const placed = byPlace(part, lines);
    if (placed.length > 0) return placed.map(({ line }) => line);
    const named = linesNamed(part, lines);
    return named.length > 0 ? named : linesCounted(part, lines);
  });
  return found.every(({ length }) => length > 0) ? [...new Set(found.flat())] : [];
}

const NUMBERED = /\b(?:mi?stari|lines?|rows?)\s*#?(\d{1,3})\b(?![.,]\d)/gi;

/** The lines with these numbers, be they in the books already, or the only one that a clause is about, whatever it says. */
function linesSpokenOf(clause: string, lines: readonly SpokenLine[]): readonly number[] {
  const numbers = [...clause.matchAll(NUMBERED)].map(([, number]) => Number(number));
  if (numbers.length > 0) return numbers;
  const [first, ...others] = linesNamedIn(clause, lines).filter((named) => named.lines.length === 1);
  const [line] = first?.lines ?? [];
  return line && others.every((named) => named.lines.includes(line)) ? [line] : [];
}

interface Clause {
  readonly text: string;
  /** "… isipokuwa ya Kopa" */
  readonly isException: boolean;
  /** "…, siyo ya Kopa" */
  readonly isDenial: boolean;
}

/** Shall something be left out, or wait? */
export const leaves = (text: string) => text.search(OUT) >= 0;
/** Shall something be booked? */
export const puts = (text: string) => text.replace(OUT, ' ').search(PUTS_IN) >= 0;
/** Shall lines be booked or not, whatever else is said of them? */
export const choosesLines = (text: string) => leaves(text) || puts(text);
const saysBoth = (text: string) => leaves(text) && puts(text);

/** "Leave out the fees and post the others" are two orders. */
function apart(text: string): readonly string[] {
  const joints = saysBoth(text) ? [...text.matchAll(/\s+(?:na|and)\s+/gi)] : [];
  const halves = joints.map(({ 0: joint, index }) => [text.slice(0, index), text.slice(index + joint.length)]);
  return halves.find((each) => !each.some(saysBoth)) ?? [text];
}

function clausesOf(words: string): readonly Clause[] {
  const parts = ` ${words}`.split(BREAKS);
  return parts.flatMap((part, at) => {
    const joint = parts[at - 1] ?? '';
    const isDenial = DENIES.test(joint);
    const isException = isDenial || EXCEPTS.test(joint);
    return at % 2 === 0 && part.trim() ? apart(part.trim()).map((text) => ({ text, isException, isDenial })) : [];
  });
}

/** "Nitauliza kesho" tells what somebody will do, and of no line. */
const PLANS = /^\W*(?:(?:ni|tu|a|wa)ta\p{L}+|(?:i|we|he|she|they)(?:['’]ll| will))\b/iu;

type Said =
  | { readonly is: 'now'; readonly lines: readonly number[] | 'all' }
  /** `isSure` where it says nothing else of them. */
  | { readonly is: 'later'; readonly lines: readonly number[] | 'others'; readonly isSure: boolean }
  | { readonly is: 'command'; readonly command: string }
  | { readonly is: 'unknown'; readonly isOrder?: boolean }
  | { readonly is: 'nothing' | 'other request' };

const NOTHING: Said = { is: 'nothing' };
const UNKNOWN: Said = { is: 'unknown', isOrder: true };

/** "Zote pamoja na ada", "everything including the fees": they are a part of it. */
const INCLUDES = /[\s,]+(?:pamoja na|[iz]i?kiwemo|[iz]i?kijumuisha|hata|including|plus|together with|along with)\s/i;

/** "Zote na ada zake", "luku na zingine zote": what is named beside all lines leaves out none. */
function namesAllBeside(name: string, lines: readonly SpokenLine[]): boolean {
  const [whole = ''] = name.split(INCLUDES);
  const parts = whole.split(/\s+(?:na|and)\s+/i);
  const others = parts.filter((part) => !saysNothing(part.replace(OF_ALL, ' ')));
  return others.length < parts.length && others.every((part) => linesAlone(part, lines).length > 0);
}

/** What a clause names once its verbs are gone, and whether that is all of the list. */
function namedIn(text: string, lines: readonly SpokenLine[]) {
  const name = [OUT, PUTS_IN, RIGHT, FOR_NOW, ONLY].reduce((left, words) => left.replace(words, ' '), text);
  const some = name.replace(OF_ALL, ' ');
  const ofAll = some !== name;
  const isAll = ofAll && (saysNothing(some) || namesAllBeside(name, lines));
  return { name, ofAll, isAll, named: isAll ? [] : linesAlone(some, lines) };
}

function leftOut(text: string, { lines }: OrderedList): Said {
  const { name, isAll, named } = namedIn(text, lines);
  if (isAll) return { is: 'later', lines: 'others', isSure: true };
  if (named.length > 0) return { is: 'later', lines: named, isSure: true };
  const spokenOf = beginsWithCommand(text) ? [] : linesSpokenOf(withLineNumbers(name), lines);
  if (spokenOf.length > 0) return { is: 'later', lines: spokenOf, isSure: false };
  // "Iache kama ilivyo kwetu": what the books have is on no list of what they lack.
  return saysNothing(name) || PLANS.test(text) || keepsOurs(text) ? NOTHING : { is: 'unknown' };
}

/** "Chakula weka posho": what stands behind the verb is what its line shall be, and no other is left out. */
function setsKind(text: string): boolean {
  const [verb] = text.matchAll(PUTS_IN);
  const [before, behind] = [text.slice(0, verb?.index), text.slice((verb?.index ?? 0) + (verb?.[0].length ?? 0))];
  return verb !== undefined && !saysNothing(before) && costKindIn(behind) !== null;
}

function ordered(text: string, { lines, meansAll, commandFor }: OrderedList): Said {
  if (setsKind(text)) {
    const command = commandFor(text);
    return command ? { is: 'command', command } : { is: 'other request' };
  }
  const { name, ofAll, isAll, named } = namedIn(text, lines);
  if (named.length > 0) return { is: 'now', lines: named };
  // "Hizo tatu", of four: which of them, only their user knows.
  if (countedIn(name.replace(OF_ALL, ' ')) > 0) return { is: 'unknown', isOrder: true };
  if (isAll || meansAll(text)) return { is: 'now', lines: 'all' };
  if (saysNothing(name)) return NOTHING;
  return ofAll ? { is: 'unknown', isOrder: true } : { is: 'other request' };
}

/** What neither books nor leaves out: a line of which nobody understands it has to wait. */
function remarked(text: string, { lines, commandFor }: OrderedList): Said {
  const isDoubted = DOUBTS.test(text);
  const command = isDoubted ? null : commandFor(text);
  if (command) return { is: 'command', command };
  const isPointed = linesNamedIn(text, lines).some((named) => named.isPointed && named.lines.length === 1);
  if (isDoubted || isPointed) return { is: 'later', lines: linesSpokenOf(text, lines), isSure: false };
  if (hasQuestionWord(text)) return { is: 'other request' };
  return /\d/.test(text) || ON_CONDITION.test(text) || beginsWithCommand(text) ? { is: 'unknown' } : NOTHING;
}

const isRightAlone = (text: string) => saysNothing(text.replace(RIGHT, ' '));

function saidIn({ text, isException }: Clause, list: OrderedList): Said {
  const putOff = linesAlone(putOffIn(text).replace(OF_ALL, ' '), list.lines);
  if (putOff.length > 0) return { is: 'later', lines: putOff, isSure: true };
  if (saysBoth(text)) return { is: 'unknown' };
  if (puts(text)) return ordered(text, list);
  const changed = isException && !leaves(text) ? list.commandFor(text) : null;
  if (changed) return { is: 'command', command: changed };
  if (leaves(text) || isException) return leftOut(text, list);
  const { isAll, named } = namedIn(text, list.lines);
  if (isAll || (text.search(ONLY) >= 0 && named.length > 0)) return ordered(text, list);
  // "Ya Kopa ni sawa" says nothing of the others.
  return text.search(RIGHT) >= 0 && (named.length > 0 || isRightAlone(text)) ? NOTHING : remarked(text, list);
}

/** "Kila mtu alilipa mwenyewe isipokuwa tubes": an exception from what neither books nor leaves out. */
const isOfRemark = (text: string) => !choosesLines(text) && !saysNothing(text.replace(RIGHT, ' ').replace(OF_ALL, ' '));

/** Clause by clause. "Ile ya taa ni spea, siyo fundi" says once more what the line isn't, and leaves out nothing. */
function heardClauses(words: string, list: OrderedList) {
  const heard: { readonly said: Said; readonly text: string }[] = [];
  for (const clause of clausesOf(words)) {
    const before = heard.findLast(({ said }) => said.is !== 'nothing')?.said.is;
    const isOfCorrection = clause.isDenial && before === 'command';
    const last = heard.at(-1);
    const isUnclear =
      clause.isException && !choosesLines(clause.text) && last?.said.is === 'nothing' && isOfRemark(last.text);
    const said = isUnclear ? UNKNOWN : saidIn(clause, list);
    heard.push({ text: clause.text, said: isOfCorrection ? NOTHING : said });
  }
  return heard;
}

/** "Ya leo tu ndiyo mpya, iingize": why a line is to be booked */
const IS_NEW = /(?<!\p{L})(?:tu|ndi[yz]o|ni|mpya|only|is|are|the|new(?: ones?)?)(?!\p{L})|['’]s(?!\p{L})/giu;
const namedBefore = (text: string, lines: readonly SpokenLine[]) => linesAlone(text.replace(IS_NEW, ' '), lines);

/** "T 810 DVD. Iweke": an order that names none is about the line that was only named before it. */
function withNamesBefore(clauses: ReturnType<typeof heardClauses>, { lines }: OrderedList): typeof clauses {
  const order = clauses.findIndex(
    ({ said, text }) => said.is === 'now' && said.lines === 'all' && text.search(OF_ALL) < 0,
  );
  const name = clauses.findLastIndex(
    ({ said, text }, at) =>
      at < order && said.is === 'later' && !said.isSure && !DOUBTS.test(text) && namedBefore(text, lines).length > 0,
  );
  if (name < 0) return clauses;
  const named = namedBefore(clauses[name]?.text ?? '', lines);
  return clauses.map((clause, at) => {
    if (at === name) return { ...clause, said: NOTHING };
    return at === order ? { ...clause, said: { is: 'now', lines: named } } : clause;
  });
}

/**
 * "Weka 1 na 2, fee subiri", "zote sawa ila ya Kopa ngoja", "weka tatu za kwanza tu": what an order to book a list chooses
 * of it. Null where the words order nothing of the kind.
 */
export function sortedLines(words: string, list: OrderedList): SortedLines | null {
  const asked = words.replace(OF_LACKING, '$1');
  if (asked.includes('?') || NOT_BOOKED.test(asked)) return null;
  const clauses = withNamesBefore(heardClauses(asked, list), list);
  const all = clauses.map(({ said }) => said);
  if (all.some(({ is }) => is === 'other request')) return null;
  const chosen = all.flatMap((said) => (said.is === 'now' ? [said.lines] : []));
  const left = all.flatMap((said) => (said.is === 'later' ? [said] : []));
  const now = chosen.includes('all') ? 'all' : chosen.flat().filter((line) => typeof line === 'number');
  const later = left.flatMap(({ lines }) => (lines === 'others' ? [] : lines));
  const unknown = clauses.flatMap(({ said, text }) => (said.is === 'unknown' ? text : []));
  const isContrary = now === 'all' && left.some(({ lines }) => lines === 'others');
  const isOrder = now === 'all' || now.length > 0 || all.some((said) => said.is === 'unknown' && said.isOrder);
  if (!isOrder && (later.length === 0 || unknown.length > 0 || !left.every(({ isSure }) => isSure))) return null;
  const told = all.flatMap((said) => (said.is === 'command' ? said.command : []));
  return { now, later, told, unknown: isContrary ? [words] : unknown };
}

/** Those that an order leaves out, of the lines that wait. */
export function linesLeft({ now, later }: SortedLines, lines: readonly SpokenLine[]): readonly number[] {
  if (now === 'all' || now.length === 0) return later;
  return lines.flatMap(({ line }) => (now.includes(line) ? [] : line));
}
