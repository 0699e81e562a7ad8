import { collapseWhitespace } from '../../language/phrases';
import { LEADING_EXCLUSION_WORDS, TRAILING_EXCLUSION_WORDS } from '../../reading/exclusionWords';
import { platesIn } from '../../reading/readReplyPlate';

const PLATE = String.raw`[a-z]\s?-?\d{2,4}\s?-?(?:[a-z]{2,4}\b)?`;
const TRUCK = String.raw`(?:(?:ya|la|za|hii|hizi|hilo|the|namba|plate|gari|magari|lori|malori|trucks?)\b[\s,:-]*)*`;
const PLATES = String.raw`${TRUCK}(${PLATE}(?:(?:[\s,&]+(?:na|wala|and|nor|pamoja na)?\s*)${TRUCK}${PLATE})*)`;
const OUT = new RegExp(String.raw`\b${LEADING_EXCLUSION_WORDS}\b[\s,:]*(?:na\s+)?${PLATES}`, 'gi');
/** As in "T 125 DEF isiwepo" (T 125 DEF shouldn't be included). */
const IS_OUT = new RegExp(String.raw`\b${PLATES}[\s,]+${TRAILING_EXCLUSION_WORDS}\b`, 'gi');
/** As in "kwa magari yote ila T 125 DEF" (for all trucks except T 125 DEF). */
const IS_BUT = new RegExp(String.raw`\b(?:ila|lakini|but)\s+${PLATES}`, 'gi');
const TAKES_BACK = new RegExp(
  String.raw`\b(?:ongeza|iongeze|rudisha|irudishe|weka(?: tena)?|iweke|add|include|jumuisha|pamoja na|ruhusu)\b[\s,:]*${PLATES}`,
  'gi',
);
const ALL =
  /\b(?:rudisha|reset)\s+(?:magari|malori|lori|trucks?)?\s*(?:yote|zote|all)?|\b(?:magari|malori|lori|gari)\s+(?:yote|zote)\b|\ball trucks\b/i;
const EACH_PLATE = new RegExp(PLATE, 'gi');

export interface TruckChanges {
  /** Plates as typed: `out` no longer shares the cost, `back` shares it again. */
  readonly out: readonly string[];
  readonly back: readonly string[];
  readonly isAll: boolean;
  readonly rest: string;
  /** Like `rest`, but still with "magari yote" (all trucks), which introduces a company in "magari yote ya QIM". */
  readonly withAll: string;
}

function platesOf(words: string, phrase: RegExp): readonly string[] {
  return [...words.matchAll(phrase)].flatMap(
    ([, plates = '']) => plates.match(EACH_PLATE)?.map(collapseWhitespace) ?? [],
  );
}

/**
 * Reads which trucks leave a shared cost, and which come back: "isipokuwa T 125 DEF na T 999 AAA" (except T 125 DEF and
 * T 999 AAA).
 */
export function readTruckChanges(words: string): TruckChanges {
  const named = words.replace(OUT, ' ');
  const others = named.replace(IS_OUT, ' ');
  const out = [...platesOf(words, OUT), ...platesOf(named, IS_OUT), ...platesOf(others, IS_BUT)];
  const left = others.replace(IS_BUT, ' ');
  const back = platesOf(left, TAKES_BACK);
  const rest = left.replace(TAKES_BACK, ' ').replace(/\b(?:lakini|ila|but)\s*$/i, ' ');
  return {
    out,
    back,
    isAll: ALL.test(rest),
    rest: collapseWhitespace(rest.replace(ALL, ' ')),
    withAll: collapseWhitespace(rest),
  };
}

/** Adds the truck that follows: "na hiyo T 810 DVD" (and that T 810 DVD). */
const AND_TRUCK =
  /(?<!\p{L})(?:na|and|plus|pia|also|pamoja na)\s+(?:(?:hiyo|hii|hilo|lile|ile|ya|la|kwa|gari|lori|truck|that|the)\s+)*$/iu;
/** Adds the truck before it: "T 876 DPT nayo iingie" (include T 876 DPT, too). */
const JOINS_IN =
  /(?<!\p{L})(?:pia|vile ?vile|nayo|nalo|nazo|humo|too|also|as well|joins?|included?|(?:u|tu)?(?:i|li|zi|ya)?(?:na|me)?(?:ingi[ae]|husik[ae]|ongez(?:a|e|we)|jumuish(?:a|e|we))|(?:zote|yote|both|all)(?:\s+(?:mbili|tatu|nne|mawili|matatu|manne|two|three|four|of them))?)(?!\p{L})/iu;

/** The trucks that a reply adds to the open cost. */
export function readAddedTrucks(words: string): readonly string[] {
  const { out } = readTruckChanges(words);
  const plates = platesIn(words);
  if (out.length > 0) return [];
  const before = words.slice(0, words.indexOf(plates[0] ?? ''));
  return AND_TRUCK.test(before) || JOINS_IN.test(words) ? plates : [];
}
