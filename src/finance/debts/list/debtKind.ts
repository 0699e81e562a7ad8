import { readFirstDualAmount } from '@/records/rowAmounts';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind, RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { sortRows } from '@/resource-list/engine/sortStage';
import { createDualAmountReader } from '@/resource-list/labels/endpointRules';

/** A rough exchange rate, used only to sort debts in different currencies. */
const TZS_PER_USD = 2_600;

interface DebtInputs {
  readonly endpoint: string;
  readonly primaryKey: string;
}

const debtRows: RowPipeline<DebtInputs> = {
  getInputs(list) {
    const { endpoint, primaryKey = 'name' } = list.getSetup().props;
    return { endpoint, primaryKey };
  },
  order: (rows, { endpoint, primaryKey }) => sortRows(rows, endpoint, primaryKey, (a, b) => worth(b) - worth(a)),
};

/** Sorts by the unpaid amount, or by the total if the row has no unpaid amount. */
function worth(row: Row): number {
  const debt = readFirstDualAmount(row, 'unpaid_amount', 'balance_amount', 'total_amount', 'amount');
  return debt ? debt.tzs + debt.usd * TZS_PER_USD : 0;
}

const owed = createDualAmountReader('unpaid_amount', 'balance_amount');
const paid = createDualAmountReader('paid_amount');
const total = createDualAmountReader('total_amount');

function debtCard(row: Row, list: OpenList): Partial<CardHeader> {
  const isOurs = list.getSetup().flags.path.includes('/reports/creditors');
  const figure = (text: string, value: string) => ({ label: text, value: value || '—' });
  return {
    secondary: '',
    lines: [
      { ...figure(isOurs ? 'Balance:' : 'Unpaid:', owed(row)), strong: true },
      figure('Paid:', paid(row)),
      figure('Total:', total(row)),
    ],
  };
}

/** The list of debts, owed to the company and by it, largest first. */
export const debtKind: RecordKind = {
  rows: debtRows,
  money: {
    readAmount: (row) =>
      readFirstDualAmount(row, 'unpaid_amount', 'balance_amount') ?? readFirstDualAmount(row, 'total_amount', 'amount'),
  },
  card: { header: debtCard },
};
