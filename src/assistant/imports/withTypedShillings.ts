import { type ExpenseFileRow, roundCostFigures } from '@/records/documents/expenseFileRow';

import { readMentionedAmounts } from '../reading/mentionedAmounts';

const OUR_MONEY = /\b(?:hela|pesa|fedha) (?:yetu|zetu)\b/i;

/**
 * "Dola 300, iandike kwa shilingi 780,000" (300 dollars, book it as 780,000 shillings) sets the amount in shillings.
 */
export function withTypedShillings(row: ExpenseFileRow, words: string): ExpenseFileRow {
  const { currency, ...file } = row;
  if (!currency) return row;
  const isInShillings = OUR_MONEY.test(words) ? [null, 'TZS'] : ['TZS'];
  const said = readMentionedAmounts(words).filter(
    (named) => !named.isDoubtful && isInShillings.includes(named.currency),
  );
  const [total, another] = new Set(said.flatMap(({ value }) => (value && value > row.total ? value : [])));
  if (!total || another) return row;
  return { ...file, ...roundCostFigures({ qty: file.qty, unitPrice: total / file.qty, total }, 'TZS') };
}
