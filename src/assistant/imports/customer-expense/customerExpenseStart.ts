import { normTruckPlate, readCellPlate } from '@/records/trucks/plates';

import { createPhraseRegex } from '../../language/phrases';
import { isQuestionMessage } from '../../language/questionChecks';

export const CUSTOMER_EXPENSE_START = createPhraseRegex(
  'pakia expense kwa mteja, customer expense, customer expense from invoice, expense kutoka invoice, expense kwa mteja, ' +
    'scan fuel, pakia fomu ya mafuta, fuel form, post expense from customer, malipo kutoka invoice ya mteja',
);

export function isCustomerExpenseStart(text: string): boolean {
  return CUSTOMER_EXPENSE_START.test(text) && !isQuestionMessage(text);
}

/**
 * "Expense kwa mteja" (expense for a customer), alone or with a truck, books a cost. "Customer expense mwezi huu" (this
 * month) asks for records.
 */
export function isCustomerExpenseCommand(text: string): boolean {
  const rest = text.replace(CUSTOMER_EXPENSE_START, '');
  return isCustomerExpenseStart(text) && normTruckPlate(rest) === readCellPlate(rest);
}
