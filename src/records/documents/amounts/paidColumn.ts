import { agree, sumOf } from './figureSums';
import type { PrintedFigure } from './printedFigures';

const HEADS_PAID = /\b(?:paid|paying|payment now|(?:zi|i|tu|ki)(?:me|li|na)(?:yo|cho)?lip\w+)\b/i;
const HEADS_REST = /\b(?:balance|outstanding|due|unpaid|baki|salio|deni)\b/i;
/** With the totals below them */
const LEAST_ROWS = 3;

/**
 * "Invoice total | Paid now", above several invoices and the totals of both columns: the sums prove which figures are of one
 * column, and what was paid of the invoices is never more than they are for.
 */
export function totalOfPaidColumn(figures: readonly PrintedFigure[], text: string): PrintedFigure | undefined {
  const lines = text.split(/[\n\f]/);
  const heads = lines.slice(0, (figures[0]?.line ?? 1) - 1).join('\n');
  if (figures.length < 2 * LEAST_ROWS || figures.length % 2 > 0 || !HEADS_PAID.test(heads) || HEADS_REST.test(heads))
    return undefined;
  const [one, other] = [0, 1].map((column) => figures.filter((_, at) => at % 2 === column));
  const areSummed = [one, other].every((column = []) => agree(sumOf(column.slice(0, -1)), column.at(-1)?.amount ?? 0));
  const [whole = [], paid = []] = [one, other].toSorted((a, b) => (b?.at(-1)?.amount ?? 0) - (a?.at(-1)?.amount ?? 0));
  const isPart = paid.every(({ amount }, at) => amount <= (whole[at]?.amount ?? 0));
  // No VAT and no fee is as much as what it was taken for.
  const isAnyPaidInFull = paid.some(({ amount }, at) => amount === whole[at]?.amount);
  return areSummed && isPart && isAnyPaidInFull ? paid.at(-1) : undefined;
}
