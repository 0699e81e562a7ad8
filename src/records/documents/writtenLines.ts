import { readWeekday } from './sheetDays';

/** "[19/10, 18:02] Saidi Tunduma: parking 15,000", copied out of a chat. */
const SENT =
  /^\[?(\d{1,2}[/.]\d{1,2}(?:[/.]\d{2,4})?),? +\d{1,2}[:.]\d{2}(?:[:.]\d{2})?(?: ?[ap]m)?\]?(?: ?-)? [^:]{2,40}: ?(.*)$/i;
/** "Leo nimelipa parking" */
const TOLD = /^(?:(?:leo|jana|na|pia|halafu|ni|(?:ni|tu)me(?:lipa|toa|nunua))\s+)+/i;
const DAY_AT_END = /^(.*\S)\s*\((\d{1,2}[/.-]\d{1,2})\)\W*$/;
/** "DVG 321", with its halves turned round. */
const TURNED_PLATE = /(?<!\d ?)\b(?!AGO|ACC|ADV|BAG|BOX|CHQ|DAR|DAY|DSM)([A-E][A-Z]{2}) ?(\d{3})\b(?![,.]\d)(?=\D+\d)/g;

/** A line as people write it, in the order in which papers have it: its day in front, and plates the right way round. */
export function inOrderOfPapers(line: string): string {
  const [, sentOn, said] = SENT.exec(line) ?? [];
  const [, text, day] = DAY_AT_END.exec(line) ?? [];
  // A bare figure answers somebody's question.
  if (sentOn && !/[a-z]/i.test(said ?? '')) return '';
  const ordered = sentOn ? `${sentOn} ${said?.replace(TOLD, '')}` : day ? `${day} ${text}` : line;
  // "AGO 330" stands in papers, which are in capitals.
  return /[a-z]{3}/.test(ordered) ? ordered.replace(TURNED_PLATE, 'T $2 $1') : ordered;
}

/** Does it say nothing but the day of the lines below it: "Jumatatu 19", "19/10"? */
export function isDayAlone(line: string): boolean {
  return /^(?:tarehe |date )?\d{1,2}[/.-](?:0?[1-9]|1[0-2])\W*$/i.test(line) || readWeekday(line) !== null;
}
