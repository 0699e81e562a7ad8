/*
 * Collects the unpaid invoices and the trucks for an export, then recalculates the report root
 * with those invoices in it. Both are loaded at the same time, but a failure means something
 * different for each. Trucks can fall back on those in the report, while without invoices there is
 * no file.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  fetchOwnerTrucksForReport,
  fetchUnpaidInvoicesForOwner,
  type OwnerReport,
} from '@/records/owners/ownerReportRequests';
import { extractOwnerTrucksFromRoot, recalculateTruckOwnerFinanceRoot } from '@/records/owners/ownerReportRoot';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { FileExportError } from '@/reports/writers/fileExportError';

export interface TruckOwnerExportPayload {
  readonly rootRec: JsonRecord;
  readonly ownerTrucks: readonly JsonRecord[];
}

/** Loads what a file of an owner's report needs besides the report. Throws if invoices or trucks can't be loaded. */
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
  // An empty list passes, because it is truthy. Only a missing value stops the export.
  if (!invoices) {
    throw new FileExportError("Couldn't load the unpaid invoices, so the report would be incomplete. Try again.");
  }
  const ownerTrucks = trucks ?? extractOwnerTrucksFromRoot(root);
  // A successful request that lists no trucks is accepted, so an owner without trucks still gets a
  // file. It takes a failed request and no trucks in the report to stop here.
  if (!trucks && ownerTrucks.length === 0) {
    throw new FileExportError("Couldn't load this owner's trucks, so the report would be incomplete. Try again.");
  }
  // The invoices go into a copy, so the caller's root keeps its own fields.
  return { rootRec: recalculateTruckOwnerFinanceRoot({ ...root, owner_unpaid_invoices: invoices }), ownerTrucks };
}
