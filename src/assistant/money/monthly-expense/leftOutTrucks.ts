import { comesBesides } from '@/assistant/money/draft-changes/additions';
import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import { IS_LEFT_OUT, LEAVES_OUT } from '@/assistant/reading/left-out/leavesOut';
import { platePlacesIn, platesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';
import { normTruckPlate } from '@/records/trucks/plates';
import { tidy } from '../../language/phrases';

const PLATE = String.raw`[a-z]\s?-?\d{2,4}\s?-?(?:[a-z]{2,4}\b)?`;
const TRUCK = String.raw`(?:(?:ya|la|za|hii|hizi|hilo|the|namba|plate|gari|magari|lori|malori|trucks?)\b[\s,:-]*)*`;
const PLATES = String.raw`${TRUCK}(${PLATE}(?:(?:[\s,&]+(?:na|wala|and|nor|pamoja na)?\s*)${TRUCK}${PLATE})*)`;
const OUT = new RegExp(String.raw`\b${LEAVES_OUT}\b[\s,:]*(?:na\s+)?${PLATES}`, 'gi');
/** "T 125 DEF isiwepo" */
const IS_OUT = new RegExp(String.raw`\b${PLATES}[\s,]+${IS_LEFT_OUT}\b`, 'gi');
/** "Kwa magari yote ila T 125 DEF" */
const IS_BUT = new RegExp(String.raw`\b(?:ila|lakini|but)\s+${PLATES}`, 'gi');
const TAKES_BACK = new RegExp(
  String.raw`\b(?:ongeza|iongeze|rudisha|irudishe|weka(?: tena)?|iweke|add|include|jumuisha|pamoja na|ruhusu)\b[\s,:]*(?:na\s+)?${PLATES}`,
  'gi',
);
const ALL =
  /\b(?:rudisha|reset)\s+(?:magari|malori|lori|trucks?)?\s*(?:yote|zote|all)?|\b(?:magari|malori|lori|gari)\s+(?:yote|zote)\b|\ball trucks\b/i;
const EACH_PLATE = new RegExp(PLATE, 'gi');

export interface TruckChanges {
  /** Plates as typed. */
  readonly out: readonly string[];
  readonly back: readonly string[];
  readonly isAll: boolean;
  /** What the text says besides. */
  readonly rest: string;
  /** The same, still with "magari yote": "magari yote ya QIM" names a company. */
  readonly withAll: string;
}

function platesOf(words: string, phrase: RegExp): readonly string[] {
  return [...words.matchAll(phrase)].flatMap(([, plates = '']) => plates.match(EACH_PLATE)?.map(tidy) ?? []);
}

/** Who takes no part in a shared cost, and who does again: "isipokuwa T 125 DEF na T 999 AAA", "ondoa lori …". */
export function readTruckChanges(words: string): TruckChanges {
  const named = words.replace(OUT, ' ');
  const others = named.replace(IS_OUT, ' ');
  const out = [...platesOf(words, OUT), ...platesOf(named, IS_OUT), ...platesOf(others, IS_BUT)];
  const left = others.replace(IS_BUT, ' ');
  const back = platesOf(left, TAKES_BACK);
  const rest = left.replace(TAKES_BACK, ' ').replace(/\b(?:lakini|ila|but)\s*$/i, ' ');
  return { out, back, isAll: ALL.test(rest), rest: tidy(rest.replace(ALL, ' ')), withAll: tidy(rest) };
}

/** "Na hiyo T 810 DVD", "kumbe na T 514 DFL", "the same for …": before the first truck that a reply names. */
const AND_TRUCK =
  /(?<!\p{L})(?:na|and|plus|pia|also|pamoja na|same for|hivyo ?hivyo kwa)\s+(?:(?:hiyo|hii|hilo|lile|ile|ya|la|kwa|gari|lori|truck|that|the)\s+)*$/iu;
/** "T 876 DPT nayo iingie", "T 810 DVD inahusika", "… kwa zote mbili" */
const JOINS_IN = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      pia|vile ?vile|nayo|nalo|nazo|humo|too|also|as well|joins?|included?|
      (?:u|tu)?(?:i|li|zi|ya)?(?:na|me)?(?:ingi[ae]|husik[ae]|ongez(?:a|e|we)|jumuish(?:a|e|we))|
      (?:zote|yote|both|all)(?:\s+(?:mbili|tatu|nne|mawili|matatu|manne|two|three|four|of them))?
    )(?!\p{L})
  `,
  'iu',
);

/** The trucks that a reply adds to those of an open cost. */
export function trucksJoiningIn(words: string): readonly string[] {
  const { out } = readTruckChanges(words);
  const plates = platesIn(words);
  if (out.length > 0) return [];
  const before = words.slice(0, words.indexOf(plates[0] ?? ''));
  return AND_TRUCK.test(before) || JOINS_IN.test(words) ? plates : [];
}

/** "Swap T 476 DMU for T 491 DFG", "badilisha T 476 DMU na T 491 DFG" */
const SWAPS =
  /(?:swap|replace|exchange|change|badili\w*)\s+(?<denied>.+?)\s+(?:for|with|by|to|kwa|na|iwe|kuwa)\s+(?<meant>\S.*)$/i;

/** One truck that takes the place of another: "badala ya T 899 DDC iwe T 905 DDE". */
export function trucksReplacedIn(words: string): { readonly out: readonly string[]; readonly back: readonly string[] } {
  const { denied = '', meant = '' } = SWAPS.exec(words)?.groups ?? readCorrection(words);
  return { out: platesIn(denied), back: platesIn(meant) };
}

const JOINT = /^[\s,&]*(?:(?:na|and|wala|nor|[yl]a|gari|lori|truck|the)\s+)*$/iu;
const DENIES_NEXT = new RegExp(
  String.raw`(?<!\p{L})(?:${LEAVES_OUT}|do(?:n['’]?t| not))\s+(?:(?:ku)?lip\p{L}+\s+|pay(?:ing)?\s+)?${TRUCK}$`,
  'iu',
);
const DENIES_LAST = new RegExp(
  String.raw`^[\s,]+(?:${IS_LEFT_OUT}|no(?=\s*(?:$|[,.;])))(?!\p{L})(?<behind>.*)$`,
  'isu',
);
/** "That one no, T 221 DVF" */
const DENIES_SHOWN =
  /(?<!\p{L})(?:(?:sio|siyo|si|not)\s+(?:hiyo|hii|hilo|hili|that|this|it)|(?:hiyo|hii|hilo|hili|that one|this one)\s+(?:sio|siyo|hapana|no|acha|iache))(?!\p{L})/iu;
/** "T 103 DNG kwanza": the others wait. */
const ONLY = /(?<!\p{L})(?:tu|only|just|pekee|peke yake|peke yao|alone|kwanza|first)(?!\p{L})/iu;
/** "Toa T 810 DVD, T 221 DVF ibaki" */
const STAYS = /^\s+(?:(?:u?(?:i|li|zi|ya))?(?:baki|lip|wek)\p{L}*|stays?|remains?|is (?:fine|ok)|sawa)(?!\p{L})/iu;

/** The trucks that a reply leaves out, each row of them by what stands before or behind it. */
function trucksDenied(words: string, isShown: (plate: string) => boolean): readonly string[] {
  const places = platePlacesIn(words);
  const behind = (at: number) => words.slice(places[at]?.to, places[at + 1]?.from);
  const rows: { readonly plates: string[]; readonly lead: string; behind: string }[] = [];
  for (const [at, { plate, from }] of places.entries()) {
    const lead = words.slice(places[at - 1]?.to ?? 0, from);
    const last = JOINT.test(lead) && !STAYS.test(behind(at)) ? rows.at(-1) : undefined;
    if (last) {
      last.plates.push(plate);
      last.behind = behind(at);
    } else rows.push({ plates: [plate], lead, behind: behind(at) });
  }
  return rows.flatMap(({ plates, lead, behind }, at) => {
    const said = DENIES_LAST.exec(behind)?.groups;
    // "T 221 DVF sio T 810 DVD": what wasn't to be paid is not left out.
    const isOfNext = rows[at + 1] !== undefined && !/\S/.test(said?.behind ?? '') && !plates.some(isShown);
    return DENIES_NEXT.test(lead) || (said && !isOfNext) ? plates : [];
  });
}

/**
 * The trucks whose costs are paid after a reply to a summary of those `before`: "not T 810 DVD, T 221 DVF", "only …",
 * "… too". What wasn't to be paid can't be left out: behind a "not", it takes the place of the other. Null where the
 * reply doesn't say what becomes of them.
 */
export function trucksPaidAfter(words: string, before: readonly string[]): readonly string[] | null {
  const isShown = (plate: string) => before.includes(normTruckPlate(plate));
  const denied = [...trucksDenied(words, isShown), ...trucksReplacedIn(words).out].map(normTruckPlate).filter(isShown);
  const out = DENIES_SHOWN.test(words) && before.length === 1 ? before : denied;
  const meant = platesIn(words)
    .map(normTruckPlate)
    .filter((plate) => !out.includes(plate));
  const joining = meant.filter((plate) => !isShown(plate));
  if (ONLY.test(words) && meant.length > 0) return meant;
  const staying = before.filter((plate) => !out.includes(plate));
  if (out.length > 0) return staying.length + joining.length > 0 ? [...staying, ...joining] : null;
  const isBesides =
    comesBesides(words) || trucksJoiningIn(words).length > 0 || before.every((each) => meant.includes(each));
  return joining.length > 0 && isBesides ? [...before, ...joining] : null;
}
