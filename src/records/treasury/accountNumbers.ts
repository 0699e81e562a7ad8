import { fieldText } from '@/core/json/jsonRecord';

/** Shorter ones stand in other numbers. */
export const SHORTEST_NUMBER = 6;
/** "A/C ****6980", "0820****411", "0325 **** 118"; a photo shows the stars as crosses, "0189¢ee371", or as other marks. */
const MASKED = /(?:((?<![\d.,:/-])\d{2,6}) |(\d*))[%°]?(?:[*x•+%°¢]{2,}|(?<=\d)[¢e]{2,}|\.{3,})[\s-]?(\d{2,6})\b/gi;
/** "06619****80": two digits at the end say little, unless so many stand before the stars. */
const [SHORT_END, ITS_START] = [2, 4];

export function plainNumber(number: unknown): string {
  return fieldText(number)
    .replace(/[^a-z0-9]/gi, '')
    .toUpperCase();
}

/** Does a text have a number, or `least` of its digits around stars? */
export function isNumberIn(text: string, number: string, least = 0): boolean {
  // Spreadsheets lose the zeros in front.
  const digits = number.replace(/^0+/, '');
  const isWhole = digits.length >= SHORTEST_NUMBER && plainNumber(text).includes(digits);
  // Many accounts end alike: what stands before the stars is of the number, too.
  const isMasked = ([, apart = '', start = apart, end = '']: RegExpExecArray) =>
    start.length + end.length >= least &&
    (end.length > SHORT_END || start.length >= ITS_START) &&
    number.endsWith(end) &&
    [number, digits].some((each) => each.startsWith(start));
  return isWhole || (number !== '' && [...text.matchAll(MASKED)].some(isMasked));
}
