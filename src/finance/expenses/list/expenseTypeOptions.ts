import { oncePer } from '@/core/json/oncePer';
import { type ExpenseTypeOption, expenseTypeRowsToPickOptions } from '@/records/expenses/lists/expenseLabels';
import type { OpenList } from '@/resource-list/contract/openList';
import { referenceList } from '@/resource-list/engine/referenceLists';

const optionsOf = oncePer(expenseTypeRowsToPickOptions);

export function expenseTypeOptions(list: OpenList): readonly ExpenseTypeOption[] {
  return optionsOf(referenceList(list, 'expenseTypes').rows);
}
