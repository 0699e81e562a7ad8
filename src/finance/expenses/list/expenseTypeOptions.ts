import { memoizeByObject } from '@/core/json/memoizeByObject';
import { type ExpenseTypeOption, expenseTypeRowsToPickOptions } from '@/records/expenses/lists/expenseLabels';
import type { OpenList } from '@/resource-list/contract/openList';
import { readReferenceList } from '@/resource-list/engine/referenceLists';

const optionsOf = memoizeByObject(expenseTypeRowsToPickOptions);

export function expenseTypeOptions(list: OpenList): readonly ExpenseTypeOption[] {
  return optionsOf(readReferenceList(list, 'expenseTypes').rows);
}
