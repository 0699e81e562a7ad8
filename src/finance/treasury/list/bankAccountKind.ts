import type { RecordKind } from '@/resource-list/contract/recordKind';

import { BankAccountSummary } from './BankAccountSummary';
import { bankAccountCard, readBankAccountId } from './bankAccountCard';
import { bankAccountRows } from './bankAccountRows';

export const bankAccountKind: RecordKind = {
  id: 'bankAccounts',
  fits: (flags) => flags.isBankAccountsEndpoint,
  rowId: readBankAccountId,
  rows: bankAccountRows,
  summary: BankAccountSummary,
  card: bankAccountCard,
};
