import { readExpenseId } from '@/records/expenses/expenseId';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

const MoveExpenseDialog = createLazyComponent(
  async () => (await import('@/ui/expenses/MoveExpenseDialog')).MoveExpenseDialog,
);

export const openMoveExpenseDialog: RowAction = (list, expense, reload) => {
  const { token } = list.getSetup().session;
  const expenseId = readExpenseId(expense);
  if (!token || !expenseId) return;
  const onMoved = async () => {
    list.closeDialog();
    await reload();
    list.getSetup().props.onListMutated?.();
  };
  list.openDialog(
    <MoveExpenseDialog token={token} expenseId={expenseId} onClose={list.closeDialog} onMoved={() => void onMoved()} />,
  );
};
