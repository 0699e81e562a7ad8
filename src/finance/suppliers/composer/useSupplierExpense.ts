import { expenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { Row } from '@/resource-list/contract/row';
import { referenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import type { RoutesAndTrips } from './expenseBatchLines';
import { supplierExpenseForms } from './supplierComposer';

export function useSupplierExpense(supplier: Row) {
  return useRecordForm(supplierExpenseForms, readSupplierId(supplier));
}

export function useRoutesAndTrips(): RoutesAndTrips {
  const routes = useListState(expenseRoutes);
  const trips = useListState((list) => referenceList(list, 'trips').rows);
  return { routes, trips };
}
