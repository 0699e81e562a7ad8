import { isBankAccountDirectoryEndpoint, isOperationalQaRecord } from '@/records/testRecords';
import type { RowPipeline } from '@/resource-list/contract/recordKind';

import { bankAccountSlice } from './bankAccountSlice';

interface BankAccountInputs {
  readonly hidesTestAccounts: boolean;
}

export const bankAccountRows: RowPipeline<BankAccountInputs> = {
  getInputs(list) {
    const isDirectory = isBankAccountDirectoryEndpoint(list.getSetup().props.endpoint);
    return { hidesTestAccounts: isDirectory && !list.read(bankAccountSlice).bankAccountIncludeQa };
  },
  narrow: (rows, { hidesTestAccounts }) =>
    hidesTestAccounts ? rows.filter((row) => !isOperationalQaRecord(row)) : rows,
};
