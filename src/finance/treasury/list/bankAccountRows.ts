import { isOperationalQaRecord } from '@/records/testRecords';
import type { RowStages } from '@/resource-list/contract/recordKind';

import { bankAccountSlice } from './bankAccountSlice';

interface BankAccountInputs {
  readonly hidesTestAccounts: boolean;
}

export const bankAccountRows: RowStages<BankAccountInputs> = {
  inputs(list) {
    const { isBankAccountDirectory } = list.opening().flags;
    return { hidesTestAccounts: isBankAccountDirectory && !list.read(bankAccountSlice).bankAccountIncludeQa };
  },
  narrow: (rows, { hidesTestAccounts }) =>
    hidesTestAccounts ? rows.filter((row) => !isOperationalQaRecord(row)) : rows,
};
