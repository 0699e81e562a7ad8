/*
 * Tells whether a message opens the booking of customer expenses: one of the fixed phrases must
 * occur, and no question word beside it.
 */
import { anywhere } from '../../language/phrases';
import { hasQuestionWord } from '../../language/questionTests';

export const START = anywhere(
  'pakia expense kwa mteja, customer expense, expense kutoka invoice, expense kwa mteja, scan fuel, pakia fomu ya mafuta, ' +
    'fuel form, post expense from customer, malipo kutoka invoice ya mteja',
);

export function isCustomerExpenseStart(text: string): boolean {
  return START.test(text) && !hasQuestionWord(text);
}
