/*
 * Turns owner balances into a table with a heading, a row for each owner in the given order, and a
 * last row of totals. The totals join the list as one more balance, so they are formatted by the
 * same code as the owners. Without owners, the total is the only row below the heading.
 */
import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import { sumOwnerBalances, type TruckOwnerListBalance } from '@/records/owners/ownerListBalances';
import { currentPositionLabel, PROJECTED_POSITION_LABEL } from '@/records/owners/ownerPositions';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

import { signedPositionCell } from './ownerSummaryRows';

/** What the company and each owner owe each other, with a total. `from` is the first day of the period, or empty. */
export function buildTruckOwnerListBalanceSheet(
  balances: readonly TruckOwnerListBalance[],
  from: string,
): readonly ReportRow[] {
  return [
    ['Owner name', 'Phone', currentPositionLabel(from), 'Outstanding invoices', PROJECTED_POSITION_LABEL],
    ...[...balances, { ownerName: 'TOTAL', phone: '', ...sumOwnerBalances(balances) }].map((balance) => [
      balance.ownerName,
      balance.phone,
      signedPositionCell(balance.available, from),
      outstanding(balance.unpaid),
      signedPositionCell(balance.balanceWhenPaid, from),
    ]),
  ];
}

function outstanding(unpaid: number | null): ReportCell {
  // Null becomes a dash, while zero is still written as an amount, so the two stay distinct.
  return unpaid === null ? '—' : amountCell(formatMoneyTwoDecimals(unpaid), unpaid);
}
