import { type ExpenseImportSession, isSettled, lineAt } from '@/assistant/imports/importTypes';

import { beginsWithCommand } from '@/assistant/language/commandWords';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { currenciesIn } from '@/core/money/namedCurrency';
import { orderIn } from './orderInWords';

/** What a receipt is asked about: "10,000" where its amount can't be read. */
function answerOf(words: string, { rows: [row], awaitingBulkConfirm }: ExpenseImportSession): string | null {
  if (!row || awaitingBulkConfirm) return null;
  const { file } = row;
  const amount = file.doubt === 'amount' ? readReplyAmount(words) : null;
  const [currency = ''] = currenciesIn(words);
  return amount ? `jumla ${amount} ${currency}`.trim() : null;
}

/** A receipt is the only line of its import: whatever is said of a line is said of it. `rest` is what follows a yes or no. */
export function orderOfOnlyLine(words: string, rest: string, open: ExpenseImportSession): string | null {
  const [row, another] = open.rows;
  if (!row || another || isSettled(row) || beginsWithCommand(words)) return null;
  const order = answerOf(words, open) ?? (rest ? orderIn(rest, row.file) : null);
  return order && `mstari ${lineAt(open.rows, 0)} ${order}`;
}
