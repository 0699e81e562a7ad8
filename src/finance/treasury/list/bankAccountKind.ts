import type { RecordKind } from '@/resource-list/contract/recordKind';

import { bankAccountRows } from './bankAccountRows';
import { bankAccountSlice } from './bankAccountSlice';

export const bankAccountKind: RecordKind = {
  id: 'bankAccounts',
  fits: (flags) => flags.isBankAccountsEndpoint,
  slice: bankAccountSlice,
  rows: bankAccountRows,
};
