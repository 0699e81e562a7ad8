import type { RecordKind } from '@/resource-list/contract/recordKind';

import { BankAccountSummary } from './BankAccountSummary';
import { bankAccountCard } from './bankAccountCard';
import { bankAccountRows } from './bankAccountRows';
import { bankAccountSlice } from './bankAccountSlice';

export const bankAccountKind: RecordKind = {
  id: 'bankAccounts',
  fits: (flags) => flags.isBankAccountsEndpoint,
  slice: bankAccountSlice,
  rows: bankAccountRows,
  summary: BankAccountSummary,
  card: bankAccountCard,
};
