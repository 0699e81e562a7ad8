import { type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { readLineNumber } from '@/assistant/imports/importWords';
import { choosesLines } from '@/assistant/uploads/line-orders/sortedLines';
import { wrapped } from '@/core/text/wrapped';
import { sortedIn, waitingIn } from './lineCommand';

const CLAUSES = /[,;.!]\s+/;
/** "Iingize kwanza", "book it": the verb itself says that it is one. */
const BOOKS_IT = new RegExp(
  wrapped`
    ^\W*(?:(?:please|tafadhali|naomba|na|and|so|basi)\s+)*(?:
      (?:u|tu)?i(?:ingiz|ngiz|wek|andik|rekod|post|chapish)\p{L}*|
      (?:book|post|record|enter|add|save|ingiza|weka|andika|rekodi)\s+(?:it|that|this|hiyo|hii|ile)(?:\s+one)?
    )(?:\s+(?:kwanza|tu|pekee|sasa|only|now|please|tafadhali))*\W*$
  `,
  'iu',
);
const PAYMENT = /^mstari \d+ malipo (?!ni deni)/;
/** "Book the … one first": before the others. "Ya kwanza" is the first line. */
const BEFORE_OTHERS = /(?<!\b(?:[ywlz]a|the))\s+(?:kwanza|first)\W*$/i;

/** Does a message order one line of several, and say what has paid it? Its number, then. */
function lineOrdered(orders: readonly string[], words: string, open: ExpenseImportSession): number | null {
  const [line, another] = new Set(orders.map((order) => readLineNumber(order)?.line));
  if (line === undefined || another !== undefined || !orders.some((order) => PAYMENT.test(order))) return null;
  const isOrdered = words.split(CLAUSES).some((said) => {
    const clause = said.replace(BEFORE_OTHERS, '');
    if (BOOKS_IT.test(clause)) return true;
    const now = choosesLines(clause) ? sortedIn(clause, open)?.now : undefined;
    return now !== undefined && now !== 'all' && now.length === 1 && now[0] === line;
  });
  return isOrdered && waitingIn(open).length > 1 ? line : null;
}

/**
 * "Ya T 619 DKW iingize, nimelipa kutoka petty cash Dar": whoever orders one line, and says what has paid it, orders none of the
 * others. It is a list by itself, and the file waits behind it.
 */
export function withOthersBehind(
  orders: readonly string[],
  words: string,
  open: ExpenseImportSession,
): ExpenseImportSession {
  const line = lineOrdered(orders, words, open);
  if (line === null) return open;
  const rows = open.rows.map((row, at) => ({ ...row, line: lineAt(open.rows, at) }));
  return { ...open, rows: rows.filter((row) => row.line === line), index: 0, behind: { ...open, rows } };
}

/** The file that waits behind a list, without the line that was booked out of it. */
export function fileBehind({ rows, behind }: ExpenseImportSession, isBooked: boolean): ExpenseImportSession | null {
  if (!behind || !isBooked) return behind ?? null;
  const booked = rows.flatMap(({ line }) => line ?? []);
  return { ...behind, rows: behind.rows.filter(({ line }) => line === undefined || !booked.includes(line)), index: 0 };
}
