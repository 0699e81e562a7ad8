import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import { sumOwnerBalances, type TruckOwnerListBalance } from '@/records/owners/ownerListBalances';
import { ownerPositionText, PROJECTED_POSITION_LABEL } from '@/records/owners/ownerPositions';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

/** What the company and each owner owe each other, with the total below. */
export function buildTruckOwnerListBalanceSheet(balances: readonly TruckOwnerListBalance[]): readonly ReportRow[] {
  return [
    ['Owner name', 'Phone', 'Current position', 'Outstanding invoices', PROJECTED_POSITION_LABEL],
    ...[...balances, { ownerName: 'TOTAL', phone: '', ...sumOwnerBalances(balances) }].map(balanceRow),
  ];
}

function balanceRow({ ownerName, phone, available, unpaid, balanceWhenPaid }: TruckOwnerListBalance): ReportRow {
  return [ownerName, phone, ownerPositionText(available), outstanding(unpaid), ownerPositionText(balanceWhenPaid)];
}

function outstanding(unpaid: number | null): ReportCell {
  return unpaid === null ? '—' : amountCell(formatMoneyTwoDecimals(unpaid), unpaid);
}
