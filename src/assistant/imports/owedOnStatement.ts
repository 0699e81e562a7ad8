/*
 * Answers a question about what is owed "according to them" from the open statement alone: the sum
 * of its rows less the receipts read from its credits. It gives null when the words ask something
 * else or when the statement can't be summed completely.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

import { anywhere } from '../language/phrases';
import { asksOfLines } from '../uploads/eachClause';
import type { ExpenseImportSession } from './importTypes';
import { receiptsIn } from './supplierReceipts';

const ASKS_DEBT = anywhere(
  'tunadaiwa, wanatudai, anatudai, deni, salio, balance, owe, do we owe, we owe, outstanding, inabaki, imebaki',
);
const OF_THEM = new RegExp(
  wrapped`
    \b(?:
      kwa mujibu|kwenye (?:hii )?(?:statement|karatasi|orodha|faili)|(?:statement|karatasi|orodha) (?:yao|hii)|
      kwa (?:hii|hizi|hiyo|list|orodha)|wanasema|according to|by their|on (?:this|their)|they say
    )\b
  `,
  'i',
);

/** "Tunadaiwa kiasi gani kwa mujibu wao?": what a supplier's own statement comes to, and not what the books have. */
export function tellOwedOnStatement(words: string, open: ExpenseImportSession): string | null {
  const { rows, credits = [], moved = [], supplierLabel, isStatement } = open;
  // Asking about debt isn't enough: "tunadaiwa na nani?" matches ASKS_DEBT but points at no paper,
  // so it gets null.
  if (!isStatement || !asksOfLines(words) || !ASKS_DEBT.test(words) || !OF_THEM.test(words)) return null;
  const received = receiptsIn(credits);
  // A credit without a readable amount makes the two lengths differ. That, an entry in `moved` or
  // a row with a currency of its own would make the difference below wrong, so no figure is given.
  const isWhole = received.length === credits.length && moved.length === 0 && rows.every(({ file }) => !file.currency);
  if (!isWhole) return null;
  const charged = rows.reduce((sum, { file }) => sum + file.total, 0);
  const paid = received.reduce((sum, { amount }) => sum + amount, 0);
  return (
    `Kwa mujibu wa ${supplierLabel}: **${formatMoneyWhole(charged - paid)}** ` +
    `(wametoza ${formatMoneyWhole(charged)}, wamepokea ${formatMoneyWhole(paid)}). Deni la kabla ya mistari hii halimo.`
  );
}
