import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { normTruckPlate } from '@/records/trucks/plates';

/** A line of an open file, as far as questions choose it. */
interface NamedLine {
  readonly name: string;
  readonly words?: string;
  readonly truck?: string;
  readonly litres?: number;
  readonly currency: string;
}

export const ASKS_SUM =
  /\b(?:jumla|\w*jumlish\w+|total|sum|\w*ngapi|kiasi gani|how (?:much|many)|comes? to|(?:add|sum) up|the whole|altogether|what (?:did|do|does) \w+ (?:spend|cost|charge|want))\b/i;
/** "Total for T 748 DUG pls", "nijumlishie za T 748 DUG" */
const SUMS_UP =
  /^\W*(?:\p{L}*jumlish\p{L}+|(?:(?:the|give me|nipe|naomba)\s+)*(?:total|sum|jumla)\s+(?:for|of|[yz]a|kwa))\s/iu;

/** Whoever says what they come to asks for no sum. */
export const ordersSum = (words: string) =>
  SUMS_UP.test(words) && !/\d/.test(platesIn(words).reduce((said, plate) => said.replace(plate, ''), words));
const IN_LITRES = /\b(?:lita|lit(?:re|er)s?|ltrs?)\b/i;
const IN_DOLLARS = /\b(?:dola|dollars?|usd)\b/i;
/** "Bila PAYE na NSSF" */
const WITHOUT =
  /\b(?:bila|isipokuwa|ukitoa|ukiacha|kasoro|sio|without|except|excluding|not)\s+(.+?)(?=[\s,]+(?:ni|jumla|kiasi|ngapi|how)\b|[?;.]|$)/i;
/** What such a question has besides the names of its lines. */
const BESIDE_NAMES = new Set(
  (
    'jumla ujumla total sum together share sehemu ngapi mangapi mingapi wangapi kiasi gani how much many what ni je is are was were did do does they we it ' +
    'ya za wa la kwa the of for in on all zote yote peke yake yao pekee tu only alone just ina zina ilikuwa zilikuwa ' +
    'sh shs tsh tzs shilingi shillings dola dollar dollars usd lita litre litres liter liters ltr ltrs ' +
    'hapo humu hii hizi hiyo hizo ile zile this these that those kwenye katika ndani statement faili file orodha list ' +
    'mstari mistari line lines lori gari magari truck trucks watu wafanyakazi people staff ' +
    'sawa ok okay haya basi hebu kwanza tafadhali please pls boss niambie nipe hesabu nijumlishie jumlisha ' +
    'altogether whole then now sheet paper karatasi according per list their both naomba kujua nijulishe unijulishe nijumlishie add up come comes to ' +
    'mara mbili fill fills filled times appear appears us ' +
    'give gave given got get take took taken put cost costs charge charged pay went to from bank benki benk'
  ).split(' '),
);
/** "Wameipa", "imejazwa", "tumetoa": any line of costs tells of that. */
const GIVES = new RegExp(wrapped`
  ^(?:(?:wa|tu|a|i|zi|li|ya)(?:me|li|na|ta)|ka)(?:tu|wa|zi|i|m)?(?:
    pa|pewa|pata|to(?:a|lewa)|wek(?:a|ea|ewa|wa)|jaz(?:a|wa|ia)|chuku(?:a|liwa)|nunu(?:a|liwa)|gharimu|chaj(?:i|iwa)|kat(?:a|wa)|
    fika|kuja
  )$
`);

/** Does a word choose no lines, wherever it stands in such a question? */
export const isBesideNames = (word: string) => BESIDE_NAMES.has(word) || GIVES.test(word);

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
const plateOf = (truck: string) => normTruckPlate(truck).toLowerCase();
const withPlatesJoined = (text: string) =>
  platesIn(text).reduce((said, plate) => said.replace(plate, plateOf(plate)), text);

/** "Parking na tozo" are two names. */
const namesIn = (text: string): readonly (readonly string[])[] =>
  text
    .split(/,|\s(?:na|and|au|or)\s/i)
    .map((part) => wordsIn(part).filter((word) => !isBesideNames(word)))
    .filter((name) => name.length > 0);

/** A line has a word, or is of the kind of cost that it means: "mafuta" for "Diesel". */
function readersOf<Line extends NamedLine>(lines: readonly Line[]) {
  const ownOf = ({ name, words = '', truck = '' }: Line) => new Set([...wordsIn(`${name} ${words}`), plateOf(truck)]);
  const all = new Set(lines.flatMap((line) => [...ownOf(line)]));
  return lines.map((line) => {
    const own = ownOf(line);
    const has = (word: string) => {
      // "Mpaka" is a supplier's name where a line says so, and else the border.
      const kind = all.has(word) ? null : costKindIn(word);
      return own.has(word) || (kind !== null && kind === costKindIn(`${line.name} ${line.words ?? ''}`));
    };
    return { line, has };
  });
}

/**
 * "Mishahara peke yake, bila PAYE, ni ngapi?": the lines that such a question sums up. None where it says anything that no
 * line has: then it may ask of something else.
 */
export function linesAskedFor<Line extends NamedLine>(question: string, lines: readonly Line[]): readonly Line[] {
  if (!ASKS_SUM.test(question)) return [];
  const said = withPlatesJoined(question);
  const [behind = '', without = ''] = WITHOUT.exec(said) ?? [];
  const plates = new Set(lines.flatMap(({ truck }) => (truck ? plateOf(truck) : [])));
  const kept = said.replace(behind, ' , ');
  const trucks = wordsIn(kept).filter((word) => plates.has(word));
  const names = namesIn(kept)
    .map((name) => name.filter((word) => !plates.has(word)))
    .filter((name) => name.length > 0);
  const leftOut = namesIn(without);
  if (trucks.length + names.length + leftOut.length === 0) return [];
  const read = readersOf(lines);
  const isKnown = [...names, ...leftOut].every((name) => read.some(({ has }) => name.every(has)));
  if (!isKnown) return [];
  const chosen = read.flatMap(({ line, has }) => {
    const isNamed = names.length === 0 || names.some((name) => name.every(has));
    const isOfTruck = trucks.length === 0 || trucks.includes(plateOf(line.truck ?? ''));
    return isNamed && isOfTruck && !leftOut.some((name) => name.every(has)) ? line : [];
  });
  const inDollars = IN_DOLLARS.test(question) ? chosen.filter(({ currency }) => currency === 'USD') : chosen;
  return IN_LITRES.test(question) ? inDollars.filter(({ litres }) => litres !== undefined) : inDollars;
}
