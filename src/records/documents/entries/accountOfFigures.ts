import { normTruckPlate } from '../../trucks/plates';
import type { ExpenseFileRow } from '../expenseFileRow';
import { daysOfLines } from './daysOfLines';
import { MOST_LINES, type Piece, piecesIn } from './linePieces';

const isSame = (one: number, other: number) => Math.abs(one - other) < Math.max(0.01, Math.abs(other) * 0.005);
const isMoney = ({ kind }: Piece) => kind === 'money' || kind === 'figure';
const figuresOf = (text: string) => (text.match(/\d+/g) ?? []).map(Number);

/** "780 ltrs at", "919 DBP": how many, a price, a plate or a day is no amount. */
function isOtherThanMoney(total: number, pieces: readonly Piece[]): boolean {
  return pieces.some((piece) => !isMoney(piece) && (piece.value === total || figuresOf(piece.text).includes(total)));
}

/** Lines may end in what was owed by then. */
function isRunning(left: Piece, total: number, others: readonly Piece[]): boolean {
  return others.some(({ value }) => isSame(Math.abs(left.value - value), total));
}

interface Beside {
  readonly pieces: readonly Piece[];
  /** Titles between the cost before it and its own line belong to it; a line with money, such as a sum, does not. */
  readonly above: readonly Piece[];
  /** All amounts, where no headings tell what stands beside one. */
  readonly others: readonly Piece[] | null;
  readonly readDay: (text: string) => string | null;
}

const hasAny = (pieces: readonly Piece[]) => pieces.length > 0;

/** What its own line says of a cost must have been taken: else its user is asked, with what stands there. */
function heldToLine(row: ExpenseFileRow, { pieces, above, others, readDay }: Beside): ExpenseFileRow {
  const { total, qty, unitPrice, truckHint, trailerHint, truckChoices = [], expenseDate, isUndated } = row;
  const amounts = pieces.filter(isMoney);
  if (!amounts.some(({ value }) => isSame(Math.abs(value), total)))
    return isOtherThanMoney(total, pieces) ? { ...row, doubt: 'amount' } : row;
  const left = amounts.filter(
    (piece) => piece.kind === 'money' && piece.value > total * 1.01 && ![qty, unitPrice].includes(piece.value),
  );
  if (others && left.some((piece) => !isRunning(piece, total, others)))
    return { ...row, doubt: 'amount', amounts: [total, ...left.map(({ value }) => value)] };
  const trucks = [...new Set(pieces.flatMap(({ kind, text }) => (kind === 'truck' ? text : [])))];
  const known = [truckHint, trailerHint, ...truckChoices].map(normTruckPlate);
  const isOther = trucks.length > 0 && !trucks.some((truck) => known.includes(normTruckPlate(truck)));
  const [days = []] = [pieces, above].map((each) => each.filter(({ kind }) => kind === 'day')).filter(hasAny);
  const isOfDay = !isUndated && days.some(({ text }) => figuresOf(text).includes(Number(expenseDate.slice(8))));
  const [day, another] = pieces.some((piece) => days.includes(piece)) ? days.map(({ text }) => readDay(text)) : [];
  // "Dar office, 29 Dec", above "guard (28/12)": a table also has costs of days before its own.
  const mayBeOwn = isUndated || (others === null && day && day < expenseDate);
  return {
    ...row,
    ...(isOther && { truckHint: '', truckChoices: trucks }),
    ...(!isOfDay &&
      days.length > 0 &&
      (mayBeOwn && day && !another ? { expenseDate: day, isUndated: undefined } : NO_DAY)),
  };
}

/** Alone in its cell, a day is what the heading says: perhaps that until which a paper holds. */
function isDayAlone({ kind, text, at }: Piece, line: string): boolean {
  const cell = line.slice(line.lastIndexOf('|', at) + 1).split('|')[0] ?? '';
  return kind === 'day' && cell.trim() === text.trim();
}

const NO_DAY = { isUndated: true, doubt: 'no day' } as const;

/**
 * The account of figures: each figure of a line is taken as what it is, or its cost waits. `isTable` says that headings tell
 * what stands beside the amounts.
 */
export function withFiguresTaken(
  rows: readonly ExpenseFileRow[],
  lines: readonly string[],
  isTable = false,
): readonly ExpenseFileRow[] {
  if (lines.length > MOST_LINES) return rows;
  const pieces = lines.map(piecesIn);
  const others = isTable ? null : pieces.flat().filter(isMoney);
  const own = [...new Set(rows.map(({ rowIndex }) => rowIndex))].sort((one, other) => one - other);
  const before = new Map(own.map((rowIndex, at) => [rowIndex, own[at - 1]]));
  const readDay = daysOfLines(lines, pieces);
  const denied = isTable ? [] : pieces.flat().flatMap(({ kind, value }) => (kind === 'denied' ? value : []));
  return rows.map((row) => {
    const { rowIndex, doubt, isUndated } = row;
    const last = before.get(rowIndex);
    const between = last === undefined ? [] : pieces.slice(last + 1, rowIndex);
    const above = between.filter((ofTitle) => !ofTitle.some(({ kind }) => kind === 'money')).flat();
    const isOfHeading = (piece: Piece) => isTable && isUndated && isDayAlone(piece, lines[rowIndex] ?? '');
    const ofLine = (pieces[rowIndex] ?? []).filter((piece) => !isOfHeading(piece));
    // "Ni 45,000 sio 35,000", said of it elsewhere
    if (!doubt && denied.includes(row.total)) return { ...row, doubt: 'amount' };
    return doubt ? row : heldToLine(row, { pieces: ofLine, above, others, readDay: (text) => readDay(text, rowIndex) });
  });
}
