import { type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { extractOwnerTrucksFromRoot, ownerTruckRowsHaveFinancialRollups } from '@/records/owners/ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries, type OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';
import { collectOwnerUnpaidInvoicesFromPayload } from '@/records/owners/ownerUnpaidInvoices';
import { pickNumber } from '@/records/owners/reportFields';
import type { TableColumn } from '@/ui/lists/DataTable';

import { fmtTzs } from './ownerSummaryLines';

const ID = fieldList('truck_id');
const PLATE = fieldList('registration_number');
const NAME = fieldList('registration_name');
const BRAND = fieldList('brand_name');

type TruckRow = Omit<OwnerTruckSummary, 'onTrip'> & { readonly onTrip: string };

/** True if the report contains figures for each truck. Otherwise the list of the owner's trucks has to be loaded. */
export function hasTruckFigures(root: JsonRecord): boolean {
  return readTruckSummaries(root).length > 0 || ownerTruckRowsHaveFinancialRollups(extractOwnerTrucksFromRoot(root));
}

/** The server's totals for each truck. Older servers don't send any. */
export function readTruckSummaries(root: JsonRecord): readonly TruckRow[] {
  return readRecords(root.truck_summaries).map((row) => summaryRow(row, firstFilledText(row, PLATE) || '—'));
}

export function readTruckGrandTotal(root: JsonRecord): TruckRow | null {
  const [total] = readRecords([root.truck_summaries_grand_total]);
  return total ? summaryRow(total, 'GRAND TOTAL') : null;
}

function summaryRow(row: JsonRecord, registrationNumber: string): TruckRow {
  return {
    truckId: firstFilledText(row, ID),
    registrationNumber,
    registrationName: firstFilledText(row, NAME) || '—',
    brandName: firstFilledText(row, BRAND) || '—',
    trailerReg: '—',
    onTrip: '—',
    income: pickNumber(row, ['revenue_tzs']),
    directExpenses: pickNumber(row, ['direct_expenses_tzs']),
    indirectExpenses: pickNumber(row, ['indirect_expenses_tzs']),
    netProfit: pickNumber(row, ['net_profit_loss_tzs']),
    unpaidAmount: pickNumber(row, ['unpaid_invoice_amount_tzs']),
    unpaidCount: 0,
    outstandingEmployeeLoans: pickNumber(row, ['outstanding_employee_loans_tzs']),
  };
}

export function ownerTruckRows(root: JsonRecord, listed: readonly JsonRecord[]): readonly TruckRow[] {
  const summaries = readTruckSummaries(root);
  if (summaries.length > 0) return summaries;
  const trucks = hasTruckFigures(root) || listed.length === 0 ? extractOwnerTrucksFromRoot(root) : listed;
  return buildTruckOwnerPerTruckSummaries(trucks, collectOwnerUnpaidInvoicesFromPayload(root));
}

const amount = (label: string, amountOf: (row: TruckRow) => number): TableColumn<TruckRow> => ({
  label,
  width: 100,
  isAmount: true,
  textOf: (row) => fmtTzs(amountOf(row)),
});

const PLATE_COLUMN: TableColumn<TruckRow> = { label: 'Truck', width: 92, textOf: (row) => row.registrationNumber };
const AMOUNT_COLUMNS: readonly TableColumn<TruckRow>[] = [
  amount('Income', ({ income }) => income),
  amount('Direct exp.', ({ directExpenses }) => directExpenses),
  amount('Indirect exp.', ({ indirectExpenses }) => indirectExpenses),
  amount('Net profit', ({ netProfit }) => netProfit),
  amount('Unpaid', ({ unpaidAmount }) => unpaidAmount),
  amount('Outstanding employee loans', ({ outstandingEmployeeLoans }) => outstandingEmployeeLoans),
];

export const TRUCK_SUMMARY_COLUMNS = [PLATE_COLUMN, ...AMOUNT_COLUMNS];
export const OWNER_TRUCK_TABLE_COLUMNS: readonly TableColumn<TruckRow>[] = [
  PLATE_COLUMN,
  { label: 'Reg. name', width: 110, textOf: ({ registrationName }) => registrationName },
  { label: 'Brand', width: 70, textOf: ({ brandName }) => brandName },
  { label: 'Trailer', width: 88, textOf: ({ trailerReg }) => trailerReg },
  { label: 'On trip', width: 92, textOf: ({ onTrip }) => onTrip },
  ...AMOUNT_COLUMNS,
];
