/*
 * Works out, from a supplier's own statement, what they say is owed or which lines they show as
 * paid. The words must refer to the statement and the session must be one; then a debt word leads
 * to the sum and a word for paying leads to the list of paid lines. Null means that the question
 * isn't for here or that the sum can't be trusted to be whole.
 */
import { nameOfLine } from '@/assistant/imports/importTexts';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { receiptsIn } from '@/assistant/imports/suppliers/supplierReceipts';
import { anywhere } from '@/assistant/language/phrases';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

const ASKS_DEBT = anywhere(
  'tunadaiwa, wanatudai, anatudai, deni, salio, balance, owe, do we owe, we owe, outstanding, inabaki, imebaki, still open, unpaid',
);
const OF_THEM = new RegExp(
  wrapped`
    \b(?:
      kwa mujibu|kwenye (?:hii )?(?:statement|karatasi|orodha|list|faili)|(?:statement|karatasi|orodha|list) (?:yao|hii)|
      kwa (?:hii|hizi|hiyo|list|orodha)|wa(?:na|me)sema|according to|(?:by|on|in|from) (?:this|their)|they say
    )\b
  `,
  'i',
);

const ASKS_PAID = /\b(?:tume(?:sha)?lipa|(?:i|zi)me(?:sha)?lipwa|paid)\b/i;

/** "Zipi wamesema tumelipa?": the lines on which their own paper has a payment. */
function paidLines({ rows, supplierLabel }: ExpenseImportSession): string | null {
  const paid = rows.flatMap((row) => {
    // A line without a rest on paper counts as unpaid: the fallback makes its part 0, and the test
    // below drops it.
    const part = row.file.total - (row.file.owedOnPaper ?? row.file.total);
    return part > 0 ? { part, text: `• ${nameOfLine(row)}: wamepokea ${formatMoneyWhole(part)}` } : [];
  });
  const sum = paid.reduce((all, { part }) => all + part, 0);
  return paid.length === 0
    ? null
    : [`Kwa mujibu wa ${supplierLabel} tumelipa ${formatMoneyWhole(sum)}:`, ...paid.map(({ text }) => text)].join('\n');
}

/** "Tunadaiwa kiasi gani kwa mujibu wao?": what a supplier's own statement comes to, and not what the books have. */
export function tellOwedOnStatement(words: string, open: ExpenseImportSession): string | null {
  const { rows, credits = [], moved = [], supplierLabel, isStatement } = open;
  if (!isStatement || !asksOfLines(words) || !OF_THEM.test(words)) return null;
  // Debt words go first, so a question that has both kinds gets the sum and not the list of
  // payments.
  if (!ASKS_DEBT.test(words)) return ASKS_PAID.test(words) ? paidLines(open) : null;
  const received = receiptsIn(credits);
  // One credit that couldn't be read, one moved entry or one row in another currency would make
  // the total wrong, so any of them stops the answer.
  const isWhole = received.length === credits.length && moved.length === 0 && rows.every(({ file }) => !file.currency);
  if (!isWhole) return null;
  const charged = rows.reduce((sum, { file }) => sum + file.total, 0);
  // "Imelipwa", "Baki": each line may tell itself what was paid on it.
  const ofLines = rows.reduce((sum, { file }) => sum + file.total - (file.owedOnPaper ?? file.total), 0);
  // Payments on single lines are the starting value, and the separate receipts are added to them.
  // Lines of 500,000 and 250,000 with 0 and 150,000 left give 600,000 paid, and so 150,000 owed
  // when there are no credits.
  const paid = received.reduce((sum, { amount }) => sum + amount, ofLines);
  return (
    `Kwa mujibu wa ${supplierLabel}: **${formatMoneyWhole(charged - paid)}** ` +
    `(wametoza ${formatMoneyWhole(charged)}, wamepokea ${formatMoneyWhole(paid)}). Deni la kabla ya mistari hii halimo.`
  );
}
