import { importIn } from '@/assistant/imports/importState';
import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { FUNDS } from '@/assistant/imports/payers/linePayer';
import { recordIn } from '@/assistant/imports/told/partsOfLine';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import type { Turn } from '@/assistant/turn/turn';
import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { businessDay } from '@/core/time/businessTime';
import { paysAll } from './allOwedPaid';
import { paymentSaid, payOrders, paysOwed } from './payOrders';

const OF_PAYMENT: readonly Fact['is'][] = ['party', 'paid', 'funds', 'day'];

/**
 * "Ndio ni hiyo hiyo, imelipwa jana toka operations", below a receipt of costs that the books have as owed, and "zilipe zote kwenye
 * salio letu kwao", below their supplier's list, as the order that pays them. Any other words stay as they are.
 */
export async function asPaymentOfOwed(turn: Turn): Promise<string> {
  const { words, session } = turn;
  const open = importIn(session);
  const [row] = open?.rows ?? [];
  const isOwed = open !== null && payOrders(open).length === open.rows.length;
  const isOfAll = paysAll(words);
  if (!row || !isOwed || (paysOwed(words, open) && !isOfAll) || asksOfLines(words)) return words;
  const told = factsIn(words, await readRecordNames(turn), []);
  const account = recordIn(told.facts, row, 'account');
  const isOfFunds = !account && told.facts.some(({ is }) => is === 'funds');
  const payer = isOfFunds ? FUNDS : open.payers?.find(({ id }) => id === account?.row.id);
  const [day, otherDay] = told.facts.flatMap((fact) => (fact.is === 'day' ? fact.day : []));
  // "Wanadai hizi, zilipe zote": that they are owed is why.
  const isOther = told.facts.some(
    ({ is, isDenied }) => isDenied || !(OF_PAYMENT.includes(is) || (isOfAll && is === 'owed')),
  );
  if (!payer || otherDay || isOther || restMatters(told, open.rows.length > 1)) return words;
  const withPayment = (each: ExpenseImportRow): ExpenseImportRow => ({
    ...each,
    paidBy: payer,
    // A list has the days of the costs, and a receipt that of its payment.
    file: { ...each.file, expenseDate: day ?? (open.isStatement ? businessDay() : each.file.expenseDate) },
  });
  return paymentSaid({ ...open, rows: open.rows.map(withPayment) }) ?? words;
}
