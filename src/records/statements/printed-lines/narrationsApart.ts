import { narratedSide } from '@/records/statements/narratedSide';
import type { ReadStatement } from '@/records/statements/statementLine';
import { isHeadingAgain } from '@/records/statements/tableHeadings';
import { BEGINS } from './printedDays';

const MONEY = /\d(?:,\d{3}|\.\d\d)(?!\d)/;
const BESIDE_FIGURES = /\b(?:tzs|tsh|usd|dr|cr|balance|bal|salio)\b|[^a-z]+/gi;

/** "+ TZS 250,000.00" */
const APART = /([-+])\s+(?=(?:tzs|tsh|usd)\b)/i;

/** "Sat 10/10/2026  + TZS 250,000.00  Balance TZS 151,963,500.00": no word tells what it was. */
const isWordless = (line: string) => behindDay(line).replace(BESIDE_FIGURES, '') === '';

/** What stands behind the day of a line that has one and tells an amount. */
function behindDay(line: string): string {
  const day = BEGINS.exec(line);
  const rest = day ? line.slice(day[0].length) : '';
  return MONEY.test(rest) ? rest : '';
}

const LEAST_DAYS = 2;

/** "Mon 12 Oct 2026", alone above its lines: each of them gets it. */
function withDaysAbove(lines: readonly string[]): readonly string[] {
  const isDay = (line: string) => BEGINS.exec(line)?.[0].trim() === line;
  if (lines.filter(isDay).length < LEAST_DAYS) return lines;
  let day = '';
  return lines.flatMap((line) => {
    if (isDay(line)) day = line;
    else if (day && MONEY.test(line) && !BEGINS.test(line)) return `${day}  ${line}`;
    return isDay(line) ? [] : line;
  });
}

const isText = (line: string | undefined): line is string =>
  line !== undefined &&
  /[a-z]{3}/i.test(line) &&
  !BEGINS.test(line) &&
  !/\d[,.]\d{2,3}(?:\s?[cd]r)?\s*$/i.test(line) &&
  !isHeadingAgain([line]);

const FRAME =
  /\b(?:statement|taarifa|transactions|miamala|page|ukurasa|thank you|asante|printed|generated)\b|^\W*(?:account|akaunti|a\/c)\b.*\d{6}/i;
/** "Account 06619236980", above all lines, or "Thank you", below them: no word of any line. */
export const isFrame = (text: string): boolean => FRAME.test(text);

/** Narrations in lines of their own, above or below the figures, put behind their days: the ways in which the file has them. */
export function withNarrationsBeside(printed: readonly string[]): readonly (readonly string[])[] {
  const trimmed = printed.map((line) => line.trim()).filter(Boolean);
  const lines = withDaysAbove(trimmed);
  if (lines !== trimmed) return [lines];
  const rows = lines.flatMap((line, at) => (behindDay(line) ? at : []));
  if (rows.length < 2 || !rows.every((row) => isWordless(lines[row] ?? ''))) return [];
  const [above, below] = [(rows[0] ?? 0) - 1, (rows.at(-1) ?? 0) + 1];
  const sides = [-1, 1].filter((step) => rows.every((row) => isText(lines[row + step])));
  const sure = sides.filter((step) => !isFrame(lines[step < 0 ? above : below] ?? ''));
  return (sure.length > 0 ? sure : sides).flatMap((step) => {
    const taken = new Set<number>();
    const joined = lines.map((line, row) => {
      if (!rows.includes(row)) return line;
      const texts: string[] = [];
      // Between two rows, all of it belongs to one of them; at the ends a title or a foot follows.
      const other = rows[rows.indexOf(row) + step];
      for (let at = row + step; isText(lines[at]) && (other !== undefined || texts.length === 0); at += step) {
        taken.add(at);
        texts.push(lines[at] ?? '');
      }
      const [day = ''] = BEGINS.exec(line) ?? [];
      return `${day.trim()} ${(step < 0 ? texts.reverse() : texts).join(' ')}  ${line.slice(day.length).replace(APART, '$1')}`;
    });
    return [joined.filter((_, at) => !taken.has(at))];
  });
}

/** Lines of which the words say that their money went the other way, and those of which they tell too little. */
export function contradicted({ lines }: ReadStatement): number {
  return lines.filter(({ narration, movement }) => {
    const side = narratedSide(narration);
    return movement.is !== 'moved' || (side !== 0 && side !== Math.sign(movement.amount));
  }).length;
}
