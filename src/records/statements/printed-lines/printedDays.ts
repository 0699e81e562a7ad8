import { MONTH_STARTS } from '@/records/documents/sheets/sheetDays';
import type { Period } from '@/records/statements/tables/lineDays';

/** "AGO" is diesel. */
const MONTH = `(?!ago)(?:${MONTH_STARTS})`;

/** "21 Sep 26" */
const SPACED_YEAR = String.raw`\d{1,2}(?:st|nd|rd|th)?\s[a-z]{3,9}\s(?:\d{4}|\d\d)`;

const PLAIN_DAY = [
  String.raw`\d{4}[-/.]\d{1,2}[-/.]\d{1,2}(?:T\d\d:\d\d\S*)?`,
  String.raw`\d{4}[-/.]${MONTH}[a-z]*[-/.]\d{1,2}`,
  String.raw`${MONTH}[a-z]*[-/.]\d{1,2}[-/.]\d{4}`,
  // "20261015-01" is a reference.
  String.raw`20\d\d(?:0[1-9]|1[0-2])(?:0[1-9]|[12]\d|3[01])(?!-\d)`,
  String.raw`\d{1,2}[-/.]\d{1,2}[-/.](?:\d{4}|\d\d)`,
  String.raw`\d{1,2}[-/.][a-z]{3,9}[-/.](?:\d{4}|\d\d)`,
  String.raw`${MONTH}[a-z]*\s\d{1,2},?\s\d{4}`,
  String.raw`(?<!\d\.?\s)${MONTH}[a-z]*\s\d{1,2}(?![\d,.])`,
  String.raw`\d{1,2}${MONTH}(?:20)?\d\d`,
  String.raw`\d{1,2}[\s./-]?${MONTH}[a-z]*`,
  String.raw`\d{1,2}/\d{1,2}(?![/\d])`,
].join('|');

export const DAY = `${SPACED_YEAR}|${PLAIN_DAY}`;

const WEEKDAY =
  '(?:(?:mon|tues?|wed(?:nes)?|thu(?:rs?)?|fri|sat(?:ur)?|sun)(?:day)?|juma(?:tatu|nne|tano|mosi|pili)|alhamisi|ijumaa)';

const ONLY_WEEKDAY = new RegExp(`^${WEEKDAY}$`, 'i');

const NUMBER = String.raw`(?:\d{1,4}\.?\s+|\d{1,2}:\d\d(?::\d\d)?\W+|(?=\S*\d)(?=\S*[a-z])(?!(?:${DAY})\b)\w{5,}\s+)?`;

/** A number, a reference or a weekday may stand before the day, its time or the value date behind it. */
const beginning = (day: string, before = NUMBER) =>
  new RegExp(
    String.raw`^${before}(?:${WEEKDAY}[.,]?\s+)?((?:${day})\b)(?:\s+\d{1,2}:\d\d(?::\d\d)?(?:\s?[ap]m)?\b)?(?:\s+(?:${day})\b)?\s*`,
    'i',
  );

export const BEGINS = beginning(DAY);

const WITHOUT_YEAR = beginning(PLAIN_DAY);

/** "FEE 2026-12-29", "0099123 22/12/2026", "CHQ 000123 18 Dec 2026" */
const BEHIND_WORD = beginning(DAY, String.raw`(?!(?:${DAY})\b)\S+\s+(?:\d{3,}\s+)?`);

/** "9-9-9" for "29-12-2026" */
const formOf = (day: string) => day.replace(/\d+/g, '9').replace(/[a-z]+/gi, 'a');

/** Where most lines have their day behind a first word, it stands there in all: "FEE" has the place of the others' numbers. */
function behindWordsIn(lines: readonly string[]): BeginOf {
  const forms = lines.flatMap((line) => {
    const day = BEHIND_WORD.exec(line)?.[1];
    return day ? formOf(day) : BEGINS.test(line) ? '' : [];
  });
  const usual = [...new Set(forms)].find(
    (form) => form && forms.filter((each) => each === form).length * 2 > forms.length,
  );
  return (line) => {
    const found = BEHIND_WORD.exec(line);
    return found && formOf(found[1] ?? '') === usual ? found : null;
  };
}

/** "28 September 2026 - 05 October 2026", also with "Statement no. 51" behind it, is what the statement is about. */
const PERIOD = new RegExp(
  String.raw`^(?:${DAY})\s*(?:[-–—]|to|through|thru|until|till|hadi|mpaka)\s*(?:${DAY})(?!.*\d[.,]\d{2,3}\W*$)(?!\S*\w)`,
  'i',
);

/** "19 October 2026", above a summary or above the lines of that day. */
export const ONLY_DAY = new RegExp(String.raw`^\W*(?:${WEEKDAY}\W+)?(?:${DAY})\W*$`, 'i');

/** What a line begins with, if that is a day of its own. */
export type BeginOf = (line: string) => RegExpExecArray | null;

/** In "21 Sep 21 Sep" and "21 Sep 10 TYRES" no year stands behind the day: they would be far apart, or out of the period. */
export function beginningsIn(lines: readonly string[], period: Period | null): BeginOf {
  const years = lines.flatMap((line) => {
    const [, , year] = /^(\d{1,2}\w{0,2}\s[a-z]{3,9}\s)(\d\d|\d{4})$/i.exec(BEGINS.exec(line)?.[1] ?? '') ?? [];
    return year && !PERIOD.test(line) ? Number(year) % 100 : [];
  });
  const [first, last] = period
    ? [period.from, period.to].map((day) => Number(day.slice(2, 4)))
    : [Math.min(...years), Math.min(...years) + 1];
  const dated = lines.filter((line) => BEGINS.test(line)).length;
  const areYears = years.length * 2 > dated && years.every((year) => year >= (first ?? 0) && year <= (last ?? 0));
  const alone = lines.filter((line) => ONLY_DAY.test(line)).length;
  // Where most lines have their day, one that stands alone begins none.
  const isNone = (line: string) => PERIOD.test(line) || (alone * 2 < dated && ONLY_DAY.test(line));
  const behindWord = behindWordsIn(lines);
  return (line) => (isNone(line) ? null : ((areYears ? BEGINS : WITHOUT_YEAR).exec(line) ?? behindWord(line)));
}

/** "FEE" or "POS" in front of the day tells what a line is; a number or a weekday doesn't. */
export function wordBefore([begin, day = '']: RegExpExecArray): string {
  const [word = ''] = /^[a-z]{2,}(?:\s+\d{3,})?(?=\s)/i.exec(begin.slice(0, begin.indexOf(day))) ?? [];
  return ONLY_WEEKDAY.test(word) ? '' : word;
}
