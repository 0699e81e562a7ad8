import { getExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import type { RoutesAndTrips } from './expenseBatchLines';
import { supplierExpenseForms } from './supplierComposer';

export function useSupplierExpenseForm(supplier: Row) {
  return useRecordForm(supplierExpenseForms, readSupplierId(supplier));
}

export function useRoutesAndTrips(): RoutesAndTrips {
  const routes = useListState(getExpenseRoutes);
  const trips = useListState((list) => readReferenceList(list, 'trips').rows);
  return { routes, trips };
}
