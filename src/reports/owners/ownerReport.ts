import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseTruckOwnerReportForPrint, type TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { extractOwnerTrucksFromRoot, ownerTruckRowsHaveFinancialRollups } from '@/records/owners/ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries, type OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';
import { pickNumber } from '@/records/owners/reportFields';

/** What the printed report and the workbook of one truck owner are made of. */
export interface TruckOwnerReportInput {
  /** As the server sent it. */
  readonly root: JsonRecord;
  readonly ownerName: string;
  /** Empty where the report has no bound. */
  readonly fromDate: string;
  readonly toDate: string;
  /** Without any, the report's own trucks. */
  readonly ownerTrucks?: readonly JsonRecord[];
  readonly logoDataUri?: string | null;
}

export function ownerReportFigures({
  root,
  ownerName,
  fromDate,
  toDate,
}: TruckOwnerReportInput): TruckOwnerReportFigures {
  return parseTruckOwnerReportForPrint(root, ownerName, fromDate, toDate);
}

/** The report's own trucks have the figures of its days; the list of all trucks has those of all time, or none. */
export function ownerReportTrucks(
  { root, ownerTrucks = [] }: TruckOwnerReportInput,
  { unpaidInvoices }: TruckOwnerReportFigures,
): readonly OwnerTruckSummary[] {
  const reported = extractOwnerTrucksFromRoot(root);
  const hasOwn = ownerTrucks.length === 0 || ownerTruckRowsHaveFinancialRollups(reported);
  const trucks = hasOwn ? reported : ownerTrucks;
  return buildTruckOwnerPerTruckSummaries(trucks, unpaidInvoices);
}

/** What the owner was paid, and what may still be paid out while employees owe the company. */
export function ownerAccountFigures(root: JsonRecord) {
  return {
    paymentsToOwner: pickNumber(root, ['confirmed_payments_in_period']),
    openingBalance: pickNumber(root, ['opening_balance_tzs']),
    closingBalance: pickNumber(root, ['closing_balance_tzs']),
    beforeLoanHold: pickNumber(root, ['available_balance_before_loan_hold', 'available_to_request_before_loan_hold']),
    employeeLoans: pickNumber(root, ['less_outstanding_employee_loans', 'outstanding_employee_loans_total_tzs']),
    afterLoanHold: pickNumber(root, ['available_for_payout_after_loan_hold', 'available_to_request']),
  };
}
