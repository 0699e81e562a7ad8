import type { RecordKind } from '@/resource-list/contract/recordKind';

/** Every movement of money. */
export const transactionKind: RecordKind = {
  id: 'transactions',
  fits: (flags) => flags.isTransactionsListExact,
  card: {
    header: () => ({
      titleAction: { name: 'openTransactionDetailModal', label: 'Show', spoken: 'Show full transaction detail' },
      actions: [{ name: 'openTransactionDetailModal', label: 'Full detail', spoken: 'Full transaction detail' }],
    }),
  },
};
