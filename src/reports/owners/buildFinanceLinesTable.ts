/*
 * Builds the table of an owner's income or cost lines, from header through rows to a closing
 * total. The kind decides the width: indirect costs have eleven columns, other kinds eight, and
 * header, rows and total must agree on it.
 */
import { formatWithCents } from '@/core/money/moneyText';
import type { OwnerFinanceKind, OwnerFinanceLine, OwnerFinanceLinesResult } from '@/records/owners/financeLines';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

const HEADER = [
  'Date',
  'Description',
  'Category',
  'Truck',
  'Amount',
  'Trip / route',
  'Payment status',
  'Reference',
] as const;
const ALLOCATION_HEADER = ['Allocation month', 'Method', 'Truck share'] as const;

export function financeTableHeader(kind: OwnerFinanceKind): readonly string[] {
  return kind === 'indirect_cost' ? [...HEADER, ...ALLOCATION_HEADER] : HEADER;
}

export function financeTableRows(kind: OwnerFinanceKind, lines: readonly OwnerFinanceLine[]): readonly ReportRow[] {
  return lines.map((line) => {
    const { date, description, category, truck, amount, tripRoute, paymentStatus, reference } = line;
    const cells = [date, description, category, truck, money(amount), tripRoute, paymentStatus, reference];
    if (kind !== 'indirect_cost') return cells;
    // A truck share of null leaves the cell blank, whereas a share of 0 is printed as an amount.
    return [...cells, line.allocationMonth, line.method, line.truckShare === null ? '' : money(line.truckShare)];
  });
}

function money(amount: number): ReportCell {
  return amountCell(formatWithCents(amount), amount);
}

export function buildFinanceLinesTable(
  kind: OwnerFinanceKind,
  { lines, total }: OwnerFinanceLinesResult,
): readonly ReportRow[] {
  // The total is taken from the result, not added up here. It stands in the fifth cell, under
  // Amount, and for indirect costs again in the eleventh, under Truck share.
  const sum = ['', '', '', 'Total', money(total), '', '', ''];
  return [
    financeTableHeader(kind),
    ...financeTableRows(kind, lines),
    kind === 'indirect_cost' ? [...sum, '', '', money(total)] : sum,
  ];
}
