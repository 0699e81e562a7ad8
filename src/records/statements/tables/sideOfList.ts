import { printedCells } from '@/records/documents/sheets/printedColumns';
import { cellText } from '@/records/documents/sheets/sheetCells';
import type { Side } from '@/records/statements/figureLine';
import { narratedSide } from '@/records/statements/narratedSide';
import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';
import { type Row, sideInWords } from '@/records/statements/tableHeadings';
import { rowText } from './statementTable';

/** Heads the names of those whose money came. */
const SENDERS =
  /^(?:(?:senders?|remitt[eo]rs?|pay[eo]rs?|depositors?|(?:ordering )?customers?|ordering party|mteja|wateja|mtumaji|mlipaji|aliye(?:tuma|lipa)|walio(?:tuma|lipa))(?:'?s)?(?: name)?|(?:received )?from|(?:ku)?toka(?: kwa)?)$/i;
/** Heads those who got it. */
const RECEIVERS =
  /^(?:(?:beneficiar(?:y|ies)|payees?|suppliers?|vendors?|(?:m|wa)sambazaji|recipients?|receivers?|creditors?|mpokeaji|mlipwaji|(?:aliye|walio)(?:lipwa|pokea|tumiwa))(?:'?s)?(?: name)?|(?:paid |sent )?to|(?:kwenda )?kwa)$/i;
const PAYS = /\b(?:standing orders?|cheques? (?:issued|drawn|register)|payroll|bulk pay\w*|disbursements?)\b/i;

const plain = (text: string) => text.replace(/\s+/g, ' ').trim();

const cellsOf = (row: Row) => row.flatMap((cell) => printedCells(cellText(cell)).map(({ text }) => text));

/** The only side that the texts tell; 0 for none, or both. */
function onlySide(sides: readonly Side[]): Side {
  const [side = 0, another] = new Set(sides.filter((each) => each !== 0));
  return another ? 0 : side;
}

const sidesOfNames = (row: Row): readonly Side[] =>
  cellsOf(row).flatMap((text) => (SENDERS.test(text) ? 1 : RECEIVERS.test(text) ? -1 : []));

/**
 * Whose names stand in a column tells more than what a payment was for: "fuel deposit", under "Receiver", went out. Further above,
 * "From" has the account that has paid them.
 */
const sideOfNames = (rows: readonly Row[]) =>
  onlySide(rows.map(sidesOfNames).findLast(({ length }) => length > 0) ?? []);

const sideOfTitles = (rows: readonly Row[]) =>
  onlySide(
    rows.map(rowText).map((text) => (PAYS.test(text) ? -1 : narratedSide(text) || sideInWords(text.toLowerCase()))),
  );

/** What stands above a list, or heads its names, tells which way all of it went; 0 where it doesn't. */
export const sideAbove = (rows: readonly Row[]) => sideOfNames(rows) || sideOfTitles(rows);

const isOpen = ({ movement }: StatementLine) => movement.is === 'open' && movement.lacksSide === true;
const isByWords = ({ movement }: StatementLine) => movement.is === 'moved' && movement.by === 'words';

/**
 * "Inward credits" or "Standing orders", and below it amounts of one kind: what stands above them, or heads their names, tells
 * which way all of them went. A list in which columns or balances tell the side of a line is none.
 */
export function withSideOfList(read: ReadStatement, rows: readonly Row[]): ReadStatement {
  const { lines } = read;
  const { words = '', day = '' } = lines[0] ?? {};
  // A day that stands above all lines is read into each.
  const start = rows.findIndex((row) => [words, words.replace(day, '')].map(plain).includes(plain(rowText(row))));
  if (start <= 0 || !lines.every((line) => isOpen(line) || isByWords(line))) return read;
  const above = rows.slice(0, start);
  const side = sideOfNames(above) || (lines.every(isOpen) ? sideOfTitles(above) : 0);
  if (side === 0) return read;
  const moved = (line: StatementLine): StatementLine => {
    const { movement } = line;
    const { fee = 0 } = movement;
    const size = movement.is === 'open' ? movement.size : Math.abs(movement.amount + fee);
    return { ...line, movement: { is: 'moved', amount: side * size - fee, by: 'words', ...(fee > 0 && { fee }) } };
  };
  return { ...read, lines: lines.map(moved) };
}
