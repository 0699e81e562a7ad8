import { spokenLines } from '@/assistant/imports/line-orders/lineCommand';

import { readerOfLines } from '@/assistant/uploads/which-line/readerOfLines';
import { wrapped } from '@/core/text/wrapped';
import { choicePlacesIn } from '../../uploads/told/choiceSaid';
import { type ExpenseImportRow, type ExpenseImportSession, rowOf } from '../importTypes';

const WENT_BACK = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|wa|ni|a)(?:li|me)(?:i|zi|wa)?(?:rudish|rejesh)\p{L}+|(?:i|zi|li|ya)(?:li|me)(?:rud|rej)\p{L}+|
      returned|sent back|(?:credit ?note|cn)(?:\s[\w-]*\d+)?
    )(?!\p{L})
  `,
  'giu',
);
const COUNTS = [/\b(?:moja|one|1)\b/i, /\b(?:mbili|mawili|two|2)\b/i, /\b(?:tatu|matatu|three|3)\b/i];
const ALL = /\b(?:zote|yote|both|all)\b/i;

/** As many as the credit note has? */
function isAsMuch(said: string, { takenBack }: ExpenseImportRow): boolean {
  const counted = COUNTS.findIndex((count) => count.test(said)) + 1;
  const isOther = counted > 0 && counted !== takenBack?.qty;
  return !isOther && !ALL.test(said) && !/\d/.test(COUNTS.reduce((left, count) => left.replace(count, ''), said));
}

/** Does a clause say that something of a line went back, as its credit note has it? */
function saysTakenBack(clause: string, open: ExpenseImportSession): boolean {
  const said = clause.replace(WENT_BACK, ' ');
  if (said === clause) return false;
  const named = readerOfLines(spokenLines(open), () => null).linesNamed(said);
  const lines = named?.isPointed ? named.lines.map((line) => rowOf(open.rows, line)) : open.rows;
  const lowered = lines.flatMap((row) => (row?.takenBack ? row : []));
  const [only, another] = lowered;
  const isOfOther = named?.isPointed && lowered.length < lines.length;
  return only !== undefined && !another && !isOfOther && isAsMuch(named?.isPointed ? named.rest : said, only);
}

/** "Usiihesabu" */
function onlyLeavesOut(clause: string): boolean {
  const out = choicePlacesIn(clause).filter(({ is }) => is === 'out');
  return (
    out.length > 0 &&
    out.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), clause).trim() === ''
  );
}

/**
 * "Tairi moja ya 671 tulirudisha, ipo kwenye credit note, usiihesabu": what went back is taken off already, and nothing is left
 * to be done for that.
 */
export function withoutTakenBackSaid(words: string, open: ExpenseImportSession): string {
  let isOfIt = false;
  const clauses = words.split(/[,;.]\s+/);
  const others = clauses.filter((clause) => {
    isOfIt = saysTakenBack(clause, open) || (isOfIt && onlyLeavesOut(clause));
    return !isOfIt;
  });
  return others.length < clauses.length ? others.join(', ') : words;
}
