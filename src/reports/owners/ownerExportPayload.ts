import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  fetchOwnerTrucksForReport,
  fetchUnpaidInvoicesForOwner,
  type OwnerReport,
} from '@/records/owners/ownerReportReads';
import { extractOwnerTrucksFromRoot, recalculateTruckOwnerFinanceRoot } from '@/records/owners/ownerReportRoot';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { FileRefusal } from '@/reports/writers/fileFailure';

export interface TruckOwnerExportPayload {
  readonly rootRec: JsonRecord;
  readonly ownerTrucks: readonly JsonRecord[];
}

/** Reads what a file of an owner's report needs beside the report. No file goes out without its invoices or trucks. */
export async function loadTruckOwnerReportExportPayload(
  token: string,
  ownerId: string,
  { root, lacksInvoices }: OwnerReport,
  days: OwnerQueryDates,
): Promise<TruckOwnerExportPayload> {
  const [invoices, trucks] = await Promise.all([
    lacksInvoices ? fetchUnpaidInvoicesForOwner(ownerId, token, days) : root.owner_unpaid_invoices,
    fetchOwnerTrucksForReport(ownerId, token).catch(() => null),
  ]);
  if (!invoices) {
    throw new FileRefusal('The unpaid invoices could not be read. Without them the report is not complete: try again.');
  }
  const ownerTrucks = trucks ?? extractOwnerTrucksFromRoot(root);
  if (!trucks && ownerTrucks.length === 0) {
    throw new FileRefusal(
      'The trucks of this owner could not be read. Without them the report is not complete: try again.',
    );
  }
  return { rootRec: recalculateTruckOwnerFinanceRoot({ ...root, owner_unpaid_invoices: invoices }), ownerTrucks };
}
