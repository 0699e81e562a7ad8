import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { wrapped } from '@/core/text/wrapped';
import { withoutWay } from '../../exports/handOutRequest';
import type { Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { CHOOSES } from '../talkBefore';
import { isWhole, mayBeOf } from './askedApart';
import { NEEDS, OF_EACH_ROW } from './clauses';
import { findAnswer, listOf } from './findAnswer';
import { isParty } from './standsAlone';

const COUNTS: readonly (readonly [count: number, words: string])[] = [
  [2, 'viwili|mawili|mbili|two|both'],
  [3, 'vitatu|matatu|tatu|three'],
  [4, 'vinne|manne|nne|four'],
  [5, 'vitano|matano|tano|five'],
];
const COUNT = COUNTS.map(([, words]) => words).join('|');
/** "Ameomba vitu vitatu: …", "I need two things, …" */
const ANNOUNCED = new RegExp(
  wrapped`
    ^.*?\b(?:(?:vitu|mambo|maswali|taarifa|ripoti|orodha|lists?)\s+(${COUNT})|(${COUNT})\s+(?:things|questions|lists|reports))\b
    (?:[^:,.]{0,20}[:,.–-])?\s*
  `,
  'isu',
);
const ALL_OF_THEM = new RegExp(
  `[\\s,]*\\b(?:[zvyw]+ote|all|hizo|hivyo)\\s+(${COUNT})\\b[^,]*$|[\\s,]*\\b(both)\\W*$`,
  'iu',
);
const BETWEEN = new RegExp(
  String.raw`\s*[,;]\s*(?:(?:na|and|pamoja na)\s+)?|\s+(?:na|and|pamoja na)\s+(?!${OF_EACH_ROW}\b)`,
  'giu',
);
/** Without a number, only a list with stops is surely one. */
const FEWEST = 3;

const countOf = (said = '') => COUNTS.find(([, words]) => new RegExp(`^(?:${words})$`, 'i').test(said))?.[0];

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.some(isParty) || plates.length + numbers.length > 0;

function topicOf(read: ReadRequest): string | undefined {
  const found = findAnswer(read, 'loosely');
  return found && 'action' in found ? (listOf(found) ?? found.action.kind) : undefined;
}

/**
 * Each says whole what it asks for, and none of them is only asked of those whom another one names. "Diesel, tairi na spare
 * za mwezi huu" are rows of one list.
 */
function standAlone(parts: readonly ReadRequest[]): boolean {
  if (new Set(parts.map(topicOf)).size === 1) return false;
  return parts.every(
    (part) =>
      isWhole(part) &&
      parts.every((other) => other === part || !isNamed(other) || isNamed(part) || !mayBeOf(part, other)),
  );
}

const JOINS_DAYS = /\s+(?:[ywzl]a|of|for|on|in|from|during|tangu|since)\s*$/iu;
const withoutEnds = (text: string) => text.replace(/^[\s.,;:?!–-]+|[\s.,;:?!–-]+$/gu, '').replace(JOINS_DAYS, '');

/**
 * "Muhtasari wa jana: safari, hela iliyoingia na gharama", "trips, money in and money out last week": days that are named
 * once, before a list or behind it, are those of each of its parts.
 */
async function partsInDays(turn: Turn): Promise<readonly string[] | null> {
  const { words } = turn;
  const [time, another] = periodPlacesIn(words);
  if (!time || another) return null;
  const [before, behind] = [words.slice(0, time.from), words.slice(time.to)].map(withoutEnds);
  const isHeaded = behind !== '';
  if (isHeaded) {
    const { says, names, plates } = await readPart(turn, before ?? '');
    if (names.length + plates.length > 0 || [...says].some((said) => said !== 'report')) return null;
  }
  const days = words.slice(time.from, time.to);
  const parts = (isHeaded ? behind : before)?.replace(NEEDS, '').split(BETWEEN).filter(Boolean) ?? [];
  if (parts.length < (isHeaded ? 2 : FEWEST)) return null;
  const read = await Promise.all(parts.map((part) => readPart(turn, `${part} ${days}`)));
  // "Bima, leseni na fitness zinazoisha January": the last word is said of them all.
  const isOfAll = !isHeaded && [...CHOOSES, 'expiring' as const].some((said) => read.at(-1)?.says.has(said));
  return !isOfAll && standAlone(read) ? read.map(({ words }) => words) : null;
}

/** Among things, "open trips" are some of them, and nothing is opened. */
const asThing = (part: string) => part.replace(/^open\s+(?=\p{L})(.*)$/iu, '$1 open');

/** "Vitu vitatu: madeni ya wateja, gharama za Novemba, na salio la benki": a list of that many questions. */
export async function countedParts(turn: Turn): Promise<readonly string[] | null> {
  const { words } = turn;
  const inDays = await partsInDays(turn);
  if (inDays) return inDays;
  const [announced = '', inFront, inEnglish] = ANNOUNCED.exec(words) ?? [];
  const [behind = '', counted, both] = ALL_OF_THEM.exec(words) ?? [];
  const count = countOf(inFront ?? inEnglish ?? counted ?? both);
  const listed = withoutWay(words.slice(announced.length, words.length - behind.length));
  const list = listed.replace(/[\s.,;:?!]+$/, '');
  const parts = list.split(BETWEEN).filter(Boolean).map(asThing);
  // "Muhtasari wa September: invoice, malipo na gharama": what stands before the colon holds for all.
  const isList = parts.length >= FEWEST && /[,;]/.test(list) && !/[:.?!]/.test(list);
  if (count ? parts.length !== count : !isList) return null;
  const read = await Promise.all(parts.map((part) => readPart(turn, part)));
  // "Bima, leseni na fitness zinazoisha January": the last word may be said of them all.
  const isOfLast = read.findIndex(({ periods }) => periods.length > 0) === read.length - 1;
  return standAlone(read) && (count || !isOfLast) ? parts : null;
}
