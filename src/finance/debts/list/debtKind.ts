import { fieldList, firstPresent } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind, RowStages } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { sortRows } from '@/resource-list/engine/sortStage';
import { moneyIn } from '@/resource-list/labels/endpointRules';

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

const owed = moneyIn(['unpaid_amount', 'balance_amount']);
const paid = moneyIn(['paid_amount']);
const total = moneyIn(['total_amount']);

function debtCard(row: Row, list: OpenList): Partial<CardHeader> {
  const isOurs = list.opening().flags.path.includes('/reports/creditors');
  const figure = (text: string, value: string) => ({ text, value: value || '—' });
  return {
    secondary: '',
    lines: [
      { ...figure(isOurs ? 'Balance:' : 'Unpaid:', owed(row)), strong: true },
      figure('Paid:', paid(row)),
      figure('Total:', total(row)),
    ],
  };
}

/** Who owes the company and whom it owes, the largest sum first. */
export const debtKind: RecordKind = {
  rows: debtRows,
  card: { header: debtCard },
};
