import { fieldList, firstPresent } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import type { RecordKind, RowStages } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { sortRows } from '@/resource-list/engine/sortStage';

const OWED = fieldList('unpaid_amount', 'balance_amount');
const TOTAL = fieldList('total_amount', 'amount');

interface DebtInputs {
  readonly endpoint: string;
  readonly primaryKey: string;
}

const debtRows: RowStages<DebtInputs> = {
  inputs(list) {
    const { endpoint, primaryKey = 'name' } = list.opening().props;
    return { endpoint, primaryKey };
  },
  order: (rows, { endpoint, primaryKey }) => sortRows(rows, endpoint, primaryKey, (a, b) => debt(b) - debt(a)),
};

/** Where nothing is named as owed, the total says how large the account is. */
function debt(row: Row): number {
  return readableAmount(firstPresent(row, OWED)) || readableAmount(firstPresent(row, TOTAL));
}

/** Who owes the company and whom it owes, the largest sum first. */
export const debtKind: RecordKind = {
  rows: debtRows,
};
