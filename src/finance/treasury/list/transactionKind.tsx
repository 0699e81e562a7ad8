import type { CardHeader, RowAction } from '@/resource-list/contract/cardHeader';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

const TransactionDetail = createLazyComponent(() =>
  import('./TransactionDetail').then((code) => code.TransactionDetail),
);

const openTransactionDetailModal: RowAction = (list, transaction) =>
  list.openDialog(<TransactionDetail record={transaction} />);

const HEADER: Partial<CardHeader> = {
  titleAction: {
    name: 'show',
    run: openTransactionDetailModal,
    label: 'Show',
    spoken: 'Show full transaction detail',
  },
  actions: [
    {
      name: 'detail',
      run: openTransactionDetailModal,
      label: 'Full detail',
      spoken: 'Full transaction detail',
    },
  ],
};

export const transactionKind: RecordKind = {
  card: { header: () => HEADER },
};
