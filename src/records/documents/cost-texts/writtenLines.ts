import { numberWord } from '@/core/money/numberWords';
import { SAYS_SUM } from '@/records/documents/entries/jobs';
import { DAY_IN_LINE, readWeekday } from '@/records/documents/sheets/sheetDays';
import { LETTERS_OF_PLATE } from '@/records/documents/truck-papers/fleetPlates';
import { costKindIn } from '@/records/expenses/costKind';

/** "[19/10, 18:02] Saidi Tunduma: parking 15,000", copied out of a chat. */
const SENT =
  /^\[?(\d{1,2}[/.]\d{1,2}(?:[/.]\d{2,4})?),? +\d{1,2}[:.]\d{2}(?:[:.]\d{2})?(?: ?[ap]m)?\]?(?: ?-)? ([^:]{2,40}): ?(.*)$/i;
/** "Leo nimelipa parking" */
const TOLD = /^(?:(?:leo|jana|na|pia|halafu|ni|(?:ni|tu)me(?:lipa|toa|nunua))\s+)+/i;
const DAY_AT_END = /^(.*\S)\s*\((\d{1,2}[/.-]\d{1,2})\)\W*$|^(.*\d{3}(?:\/=?)?)\s+(\d{1,2}\/(?:0?[1-9]|1[0-2]))$/;
/** "Elfu 10", "laki 2" */
const UNIT_FIRST = /\b(elfu|laki|milioni)\s+(\d{1,3}(?:\.\d)?|[a-z]{3,})\b(?![,./-]\d| na )/gi;
const UNITS: Readonly<Record<string, number>> = { elfu: 1e3, laki: 1e5, milioni: 1e6 };

/** "DVG 321", with its halves turned round. */
const TURNED_PLATE = /(?<!\d ?)\b(?!AGO|ACC|ADV|BAG|BOX|CHQ|DAR|DAY|DSM)([A-E][A-Z]{2}) ?(\d{3})\b(?![,.]\d)(?=\D+\d)/g;

/** "Esther T726DLK: parking 15,000" */
function plateOfSender(line: string): string {
  const [plate = ''] = /\bT ?\d{3} ?[A-Z]{3}\b(?=[^:]*: )/.exec(line) ?? [];
  return plate && `${plate} `;
}

const SENTENCE_END = /(?<=[\p{L}\d)]{3}\.)\s+(?=\p{Lu})/u;

/** "Jumla ni 100,000. Imelipwa na petty cash Tunduma." */
export const sentencesIn = (line: string): readonly string[] => line.split(SENTENCE_END);

/** What was said of a message in a copied chat, without who has sent it, and when. */
export const withoutSender = (line: string) => line.replace(SENT, '$3');

const GOES_ON = /^(?:na|pia|and|also)\s/i;
const OWN_PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/i;

/** "Na mzani 15,000", right below what the same person has said of a truck, is of that truck. */
export function withTrucksGoingOn(lines: readonly string[]): readonly string[] {
  let [truck, teller] = ['', ''];
  return lines.map((line) => {
    const [, , sender = ''] = SENT.exec(line) ?? [];
    const own = OWN_PLATE.exec(line)?.[0] ?? '';
    const goesOn = !own && sender === teller && GOES_ON.test(withoutSender(line).trim());
    [truck, teller] = [goesOn ? truck : own, sender];
    return goesOn && truck ? `${line} ${truck}` : line;
  });
}

const NUMBERED = /^\s*\d{1,3}[.)]\s+/;
const hasAmount = (line = '') => /\d,\d{3}|(?<![\d/.-])\d{4,}(?![\d/-])/.test(line.replace(DAY_IN_LINE, ' '));
const LAST_FIGURE = /\s+\d[\d,.]*(?:\/[=-])?\s*$/;

/**
 * "3. Parking T 103 DNG", and below it "(petty cash) 10,000", or "2. Ulinzi Escort Services" and "T 810 DVD escort 400,000": in
 * a numbered list of trucks' costs, all that stands before the next number is one cost.
 */
export function withNumberedWhole(lines: readonly string[]): readonly string[] {
  const goesOn = lines.map((line, at) => {
    const [next = '', afterNext = ''] = lines.slice(at + 1);
    const isEnd = (each: string) => NUMBERED.test(each) || SAYS_SUM.test(each);
    const isBegun = NUMBERED.test(line) && !hasAmount(line) && hasAmount(next) && !isEnd(next);
    return isBegun && (isEnd(afterNext) || !hasAmount(afterNext)) && OWN_PLATE.test(line) !== OWN_PLATE.test(next);
  });
  return lines.flatMap((line, at) => {
    if (goesOn[at - 1]) return [];
    const next = lines[at + 1]?.trim() ?? '';
    if (!goesOn[at]) return line;
    // Whoever was paid stands behind what it was for.
    return OWN_PLATE.test(line)
      ? `${line} ${next}`
      : next.replace(LAST_FIGURE, ` (${line.replace(NUMBERED, '').trim()})$&`);
  });
}

/** A line as people write it, in the order in which papers have it: its day in front, and plates the right way round. */
export function inOrderOfPapers(numbered: string): string {
  const line = numbered.replace(/^\d{1,3}[.)]\s+(?=\D)/, '');
  const [, sentOn, , said] = SENT.exec(line) ?? [];
  const [, inBrackets, dayThere, plain, dayHere] = DAY_AT_END.exec(line) ?? [];
  const [text, day] = [inBrackets ?? plain, dayThere ?? dayHere];
  // A bare figure answers somebody's question.
  if (sentOn && !/[a-z]/i.test(said ?? '')) return '';
  const ordered = sentOn ? `${sentOn} ${plateOfSender(line)}${said?.replace(TOLD, '')}` : day ? `${day} ${text}` : line;
  // "AGO 330" stands in papers, which are in capitals.
  if (!/[a-z]{3}/.test(ordered)) return ordered;
  const inDigits = (whole: string, unit: string, count: string, at: number) => {
    const word = numberWord(count);
    // "Laki tano hamsini na nane elfu", spelt out below a bill
    const [next = ''] = /^ [a-z]+/i.exec(ordered.slice(at + whole.length)) ?? [];
    if (!Number(count) && numberWord(next.trim())) return whole;
    const size = Number(count) || (word?.kind === 'number' ? word.value : 0);
    return size ? String(size * (UNITS[unit.toLowerCase()] ?? 1)) : whole;
  };
  return ordered.replace(TURNED_PLATE, 'T $2 $1').replace(UNIT_FIRST, inDigits);
}

/** "3. Posho Kassim 200,000", as `inOrderOfPapers` leaves it */
export const numberedLines = (text: string): ReadonlySet<string> =>
  new Set(
    text
      .split(/\r?\n/)
      .flatMap((line) => (NUMBERED.test(line) ? inOrderOfPapers(line.replace(/\s+/g, ' ').trim()).trim() : [])),
  );

/** Does it say nothing but the day of the lines below it: "Jumatatu 19", "19/10"? */
export function isDayAlone(line: string): boolean {
  return /^(?:tarehe |date )?\d{1,2}[/.-](?:0?[1-9]|1[0-2])\W*$/i.test(line) || readWeekday(line) !== null;
}

const PLATE_WITHOUT_T = /(?<![\w.,/-]|\bT )\d{3} ?[A-Z]{3}\b/;
const SURE_WITHOUT_T = new RegExp(String.raw`(?<![\w.,/-]|\bT )\d{3} ?${LETTERS_OF_PLATE}`);
const DASH_BEFORE_AMOUNT = /(?<=[\p{L})]) [-–—] ?(?=\d{1,3}(?:,\d{3})|\d{3})/u;

/** What most of the lines with an amount have in common is the way in which their list is written. */
function areWritten(lines: readonly string[], way: RegExp): boolean {
  const priced = lines.filter((line) => /\d{3}/.test(line.replace(DAY_IN_LINE, ' ')));
  return priced.length > 1 && priced.filter((line) => way.test(line)).length * 2 > priced.length;
}

/** "636 DEX Magreth - 120,000": trucks without their "T", and a dash that makes no credit of what each driver got. */
export function asListIsWritten(lines: readonly string[]): readonly string[] {
  const haveShortPlates = areWritten(lines, SURE_WITHOUT_T);
  const haveDashes = areWritten(lines, DASH_BEFORE_AMOUNT);
  return lines.map((line) => {
    const whole = haveShortPlates ? line.replace(PLATE_WITHOUT_T, 'T $&') : line;
    return haveDashes ? whole.replace(DASH_BEFORE_AMOUNT, ' ') : whole;
  });
}

const BETWEEN_COSTS = /(?<=\d{3}|\dk)\s*(?:[,;+&]|\bna\b)\s+(?=[a-z]{3})/i;
const IN_FRONT = /^(?:\d{1,2}[/.-]\d{1,2}(?:[/.-]\d{2,4})?\s+)?(?:T ?\d{3} ?[A-Z]{3}(?:\s*[:–-])?\s+)?/;

/** "T810DVD pancha 30,000 na parking 15,000" are two costs of that truck. */
export function costsInLine(line: string): readonly string[] {
  const [front = ''] = IN_FRONT.exec(line) ?? [];
  const parts = line.slice(front.length).split(BETWEEN_COSTS);
  const areCosts = parts.every((part) => costKindIn(part) !== null && /\d{2}/.test(part));
  return parts.length > 1 && areCosts ? parts.map((part) => front + part) : [line];
}
