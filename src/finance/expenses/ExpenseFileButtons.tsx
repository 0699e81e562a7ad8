import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { CardButton } from '@/resource-list/frame/CardButton';

import { type ExpenseExportActions, expenseExportSlice } from './expenseExportActions';

interface ExpenseFileButtonsProps {
  readonly expense: Row;
  readonly files: ExpenseExportActions;
}

export function ExpenseFileButtons({ expense, files }: ExpenseFileButtonsProps) {
  const exportingId = useListState((list) => list.read(expenseExportSlice).exportingExpenseId);
  const isExporting = useListState((list) => exportingId !== '' && exportingId === list.rowId(expense));
  const buttons = [
    { name: 'pdf', run: files.pdf, label: isExporting ? 'Exporting…' : 'PDF (this expense)' },
    { name: 'excel', run: files.xlsx, label: 'Excel (this expense)' },
    { name: 'picture', run: files.picture, label: 'Picture (this expense)' },
  ];
  return buttons.map((action) => (
    <CardButton key={action.name} row={expense} action={{ ...action, disabled: exportingId !== '' }} />
  ));
}
