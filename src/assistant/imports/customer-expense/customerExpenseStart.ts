import { createPhraseRegex } from '../../language/phrases';
import { isQuestionMessage } from '../../language/questionChecks';

export const CUSTOMER_EXPENSE_START = createPhraseRegex(
  'pakia expense kwa mteja, customer expense, expense kutoka invoice, expense kwa mteja, scan fuel, pakia fomu ya mafuta, ' +
    'fuel form, post expense from customer, malipo kutoka invoice ya mteja',
);

export function isCustomerExpenseStart(text: string): boolean {
  return CUSTOMER_EXPENSE_START.test(text) && !isQuestionMessage(text);
}
