import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseTruckOwnerReportForPrint, type TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { extractOwnerTrucksFromRoot, ownerTruckRowsHaveFinancialRollups } from '@/records/owners/ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries, type OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';
import { pickNumber } from '@/records/owners/reportFields';

/** The data for one truck owner's report, both printed and as a workbook. */
export interface TruckOwnerReportInput {
  /** The report as the server sent it. */
  readonly root: JsonRecord;
  readonly ownerName: string;
  /** YYYY-MM-DD. Empty means no limit on that side. */
  readonly fromDate: string;
  readonly toDate: string;
  /** If missing, the trucks in `root` are used. */
  readonly ownerTrucks?: readonly JsonRecord[];
  readonly logoDataUri?: string | null;
}

export function readOwnerReportFigures({
  root,
  ownerName,
  fromDate,
  toDate,
}: TruckOwnerReportInput): TruckOwnerReportFigures {
  return parseTruckOwnerReportForPrint(root, ownerName, fromDate, toDate);
}

/**
 * Trucks in the report have figures for its period. The separate list of all trucks only has figures for all time, or
 * none.
 */
export function readOwnerReportTrucks(
  { root, ownerTrucks = [] }: TruckOwnerReportInput,
  { unpaidInvoices }: TruckOwnerReportFigures,
): readonly OwnerTruckSummary[] {
  const reported = extractOwnerTrucksFromRoot(root);
  const hasOwn = ownerTrucks.length === 0 || ownerTruckRowsHaveFinancialRollups(reported);
  const trucks = hasOwn ? reported : ownerTrucks;
  return buildTruckOwnerPerTruckSummaries(trucks, unpaidInvoices);
}

/** Payments to the owner, and what can still be paid out after deducting employee loans. */
export function readOwnerAccountFigures(root: JsonRecord) {
  return {
    paymentsToOwner: pickNumber(root, ['confirmed_payments_in_period']),
    openingBalance: pickNumber(root, ['opening_balance_tzs']),
    closingBalance: pickNumber(root, ['closing_balance_tzs']),
    beforeLoanHold: pickNumber(root, ['available_balance_before_loan_hold', 'available_to_request_before_loan_hold']),
    employeeLoans: pickNumber(root, ['less_outstanding_employee_loans', 'outstanding_employee_loans_total_tzs']),
    afterLoanHold: pickNumber(root, ['available_for_payout_after_loan_hold', 'available_to_request']),
  };
}
