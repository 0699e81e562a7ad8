import { isCalendarDay } from '@/core/time/calendarDays';
import { type Cell, cellAmount, cellText } from '@/records/documents/sheetCells';
import { dayReader } from '@/records/documents/sheetDays';

import type { BankReconLine } from './reconciliationTypes';

export interface StatementSheet {
  readonly lines: readonly BankReconLine[];
  /** What stands above the columns, a text for each row. */
  readonly head: readonly string[];
}

/** Nothing happened there. */
export const IS_BALANCE =
  /\b(?:(?:opening|closing) balance|balance (?:[bc]\/?[df]|brought|carried)|salio la (?:kuanzia|mwanzo|mwisho))\b/i;

/** The amount of a cell, below 0 for "(500.00)", "500 DR" and "-500"; 0 for what is none. */
export function parseMoney(cell: Cell): number {
  const amount = cellAmount(cell);
  return /\bdr\b/i.test(cellText(cell)) ? -Math.abs(amount) : amount;
}

/** Reads the days of a column as YYYY-MM-DD; empty for what is none. */
export function statementDays(column: readonly Cell[]): readonly string[] {
  const read = dayReader(column);
  return column.map((cell) => {
    const day = read(cell) ?? '';
    return isCalendarDay(day) ? day : '';
  });
}

interface Movement {
  readonly date: string;
  readonly narration: string;
  /** Below 0 for money that left the account. */
  readonly amount: number;
  readonly balance?: number;
}

export function lineOf({ date, narration, amount, balance }: Movement, index: number): BankReconLine {
  const [debit, credit] = [Math.max(0, -amount), Math.max(0, amount)];
  const id = `${date || 'row'}-${index}-${narration.slice(0, 24)}-${debit}-${credit}`;
  return { id, date, narration, debit, credit, balance };
}

/** A line without a day of its own has that of the line above; the first ones have that of the first with a day. */
export function withDays<Line extends { readonly date: string }>(lines: readonly Line[]): readonly Line[] {
  let date = lines.find((line) => line.date)?.date ?? '';
  return lines.map((line) => {
    date = line.date || date;
    return line.date ? line : { ...line, date };
  });
}
