import type { FigureRole } from './figureRoles';
import { figuresIn, type PrintedFigure } from './printedFigures';

/** "$55", at the beginning of a line: photos see it in a stamp, a shadow or the pattern of a table. */
const STRAY_SIGN = /^\W*\$\s?\d{1,2}(?![\d,.])/gm;
const NAMED: readonly (FigureRole | undefined)[] = ['total', 'amount', 'moved'];

/** "0662 007] $54": in the middle of a line, only where the amount is in shillings. */
const STRAY_WITHIN = /\$\s?\d{1,2}(?![\d,.])/g;
/** "$95,000/=" are 595,000 shillings. */
const MISREAD_FIVE = /(?<![a-z])\$(?=\d\d(?:,\d{3})+\s?\/[=-])/gi;

/** Where a paper says what its amount is, no stray sign makes dollars of it. */
export function withoutStraySigns(printed: string): string {
  const text = printed.replace(MISREAD_FIVE, '5');
  const isNamed = ({ role }: PrintedFigure) => NAMED.includes(role);
  const inShillings = text.replace(STRAY_WITHIN, '');
  if (figuresIn(inShillings).some((each) => isNamed(each) && each.currency === 'TZS')) return inShillings;
  const rest = text.replace(STRAY_SIGN, '');
  return rest !== text && figuresIn(rest).some(isNamed) ? rest : text;
}
