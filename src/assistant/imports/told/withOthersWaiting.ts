import { wrapped } from '@/core/text/wrapped';

import { choosesLines } from '../../uploads/sortedLines';
import type { ExpenseImportSession } from '../importTypes';
import { readLineNumber } from '../importWords';
import { sortedIn, waitingIn } from '../lineCommand';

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

/**
 * "Ya T 619 DKW iingize, nimelipa kutoka petty cash Dar": whoever orders one line, and says what has paid it, orders none of the
 * others. They wait.
 */
export function withOthersWaiting(
  orders: readonly string[],
  words: string,
  open: ExpenseImportSession,
): readonly string[] {
  const [line, another] = new Set(orders.map((order) => readLineNumber(order)?.line));
  if (line === undefined || another !== undefined || !orders.some((order) => PAYMENT.test(order))) return orders;
  const isOrdered = words.split(CLAUSES).some((said) => {
    const clause = said.replace(BEFORE_OTHERS, '');
    if (BOOKS_IT.test(clause)) return true;
    const now = choosesLines(clause) ? sortedIn(clause, open)?.now : undefined;
    return now !== undefined && now !== 'all' && now.length === 1 && now[0] === line;
  });
  const others = isOrdered ? waitingIn(open).filter((each) => each.line !== line) : [];
  return [...orders, ...others.map((each) => `mstari ${each.line} ruka`)];
}
