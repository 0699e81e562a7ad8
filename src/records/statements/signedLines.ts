import { DAY_IN_LINE } from '../documents/sheetDays';
import { printedFigure } from './printedFigure';
import { AMOUNT } from './statementText';
import type { Row } from './tableHeadings';

const SIGNED = new RegExp(String.raw`^\s*([+–−-])\s*(${AMOUNT})\s+(\S.*)$`, 'i');
const AMOUNTS = new RegExp(AMOUNT, 'gi');

/**
 * "+ 250.00 Jengo Cement Works", between what the account held when the day began and when it ended: as a table; null where
 * the lines look otherwise.
 */
export function rowsOfSignedLines(lines: readonly string[]): readonly Row[] | null {
  let day = '';
  const rows = lines.flatMap((line): readonly Row[] => {
    const [, sign, size, words] = SIGNED.exec(line) ?? [];
    const amount = printedFigure(size)?.size;
    if (amount && day) return [[day, words, sign === '+' ? '' : amount, sign === '+' ? amount : '', '']];
    day = line.match(DAY_IN_LINE)?.[0] ?? day;
    const [balance, another] = line.match(AMOUNTS) ?? [];
    return day && balance && !another ? [[day, 'Balance', '', '', printedFigure(balance)?.size]] : [];
  });
  const first = lines.findIndex((line) => SIGNED.test(line));
  if (rows.filter(([, words]) => words !== 'Balance').length < 2) return null;
  return [...lines.slice(0, first).map((line) => [line]), ['Date', 'Details', 'Debit', 'Credit', 'Balance'], ...rows];
}
