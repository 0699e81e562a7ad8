import { MONTH_STARTS } from './sheetDays';

/** "6,800.0041,351.00": cents have two digits. */
const BEHIND_CENTS = /(\d\.\d\d)(?=\d{1,3}(?:,\d{3})*\.\d\d)/g;
/** "15OCT202615OCT2026", "01OCT26TRF" */
const BEHIND_DAY = new RegExp(String.raw`(\d{1,2}(?:${MONTH_STARTS})(?:20\d\d(?=[a-z\d])|\d\d(?=[a-z])))`, 'gi');
/** "25 SEPTT 790 DAWMIZANI", "4467T928DVC" */
const TRUCK = new RegExp(String.raw`(?<=\d|\b(?:${MONTH_STARTS})[a-z]*)(T ?\d{3} ?[A-Z]{3})`, 'gi');
const BEHIND_ACCOUNT = /(?<!\d)(\d{8,})(?=[A-Z])/g;
/** "SALIO ANZIA123,983,500.00" */
const BEHIND_WORDS = /([a-z]{3})(?=\d{1,3}(?:,\d{3})+\.\d\d)/gi;
const TELLING = [BEHIND_CENTS, BEHIND_DAY, TRUCK];
const ENDS = [BEHIND_CENTS, BEHIND_DAY, BEHIND_ACCOUNT, BEHIND_WORDS];
const LEAST_LINES = 2;

/** A PDF may have lost the blanks between its columns: "15OCT202615OCT2026INW SWIFT 6,800.0041,351.00" */
export function withColumnsApart(lines: readonly string[]): readonly string[] {
  const glued = lines.filter((line) => TELLING.some((end) => line.search(end) >= 0));
  if (glued.length < LEAST_LINES) return lines;
  return lines.map((line) => ENDS.reduce((rest, end) => rest.replace(end, '$1 '), line.replace(TRUCK, ' $1 ')));
}
