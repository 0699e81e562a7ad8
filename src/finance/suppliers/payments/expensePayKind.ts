import { readExpenseId } from '@/records/expenses/expenseId';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { isSending } from '@/resource-list/forms/sendForm';

import { PayBar } from './PayBar';
import { payFilterRows } from './payFilter';
import { createPayableExpenseCheck, isExpenseSelectedToPay, toggleExpenseToPay } from './paySelection';
import { SupplierBatchBar } from './SupplierBatchBar';

/** Lets the user pay several expenses of any list together. */
export const expensePayKind: RecordKind = {
  rows: payFilterRows,
  header: { filters: SupplierBatchBar },
  bars: PayBar,
  card: {
    buttons: 1,
    header(expense, list) {
      if (!readExpenseId(expense) || !createPayableExpenseCheck(list)(expense)) return {};
      const isSelected = isExpenseSelectedToPay(list, expense);
      const label = isSelected ? 'Unselect' : 'Select';
      return {
        isSelected,
        actions: [{ name: 'pay', run: toggleExpenseToPay, label, disabled: isSending(list), keepsCardState: true }],
      };
    },
  },
};
