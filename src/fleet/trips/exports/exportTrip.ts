import { isReady } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { tripTrackingLines } from '../cards/trackingLines';
import { lookupTripExpenses, lookupTripInvoices } from '../data/groupedFinanceRows';
import { fetchTripRoutes, fetchTruckFinances, fetchWorkspacePack } from '../data/tripDetailRequests';
import { readTripStableId, readTripTruckId } from '../records/recordIdentity';
import { sortRoutesByDirection } from '../records/rowDisplay';
import type { TripsViewModel } from '../screen/tripsViewModel';
import type { ExportedTrip } from './tripDetailExport';

export type TripExportFormat = 'pdf' | 'xlsx';

export const TRIP_EXPORT_LABELS: Readonly<Record<TripExportFormat, string>> = {
  pdf: 'Export PDF',
  xlsx: 'Export Excel',
};

export const lazyTripFiles = lazyCode(() => import('./tripFiles'));

/** Names the running export. Only one trip can be exported at a time. */
export function tripExportKey(trip: JsonRecord, kind: TripExportFormat): string {
  return `${kind} ${readTripStableId(trip)}`;
}

export async function exportTrip(viewModel: TripsViewModel, trip: JsonRecord, kind: TripExportFormat): Promise<void> {
  if (viewModel.read().exporting) return;
  viewModel.write({ exporting: tripExportKey(trip, kind) });
  try {
    const whole = await readWholeTrip(viewModel, trip);
    const { shareTripsScreenTripPdf, shareTripsScreenTripXlsx, withSuppliersAndPayments } = await lazyTripFiles.load();
    const ledger = await withSuppliersAndPayments(viewModel.token, readTripTruckId(trip), whole);
    await (kind === 'pdf' ? shareTripsScreenTripPdf : shareTripsScreenTripXlsx)({ ...whole, ...ledger });
  } catch (error) {
    void showAlert(TRIP_EXPORT_LABELS[kind], parseApiError(error, 'Export failed.'));
  } finally {
    viewModel.write({ exporting: '' });
  }
}

/** Loads whatever the trip's card hasn't loaded yet, because a file must never hold only part of a trip. */
async function readWholeTrip({ token, read, derived }: TripsViewModel, trip: JsonRecord): Promise<ExportedTrip> {
  const tripId = readTripStableId(trip);
  const detail = read().tripDetails.get(tripId);
  const isRead = detail !== undefined && !detail.isLoading && !detail.hasFailed;
  const known = derived.moneyOf(read(), trip);
  const [money, fetched, pack] = await Promise.all([
    isRead && isReady(known) ? known.value : fetchTruckFinances(token, readTripTruckId(trip)),
    isRead ? detail.routes : fetchTripRoutes(token, trip),
    (isRead && detail.workspacePack) || fetchWorkspacePack(token, tripId),
  ]);
  if (!fetched || !pack) throw new Error("Couldn't load the whole trip, so no file was created. Try again.");

  const state = read();
  const routes = sortRoutesByDirection(fetched.length > 0 ? fetched : derived.routesOf(state, trip));
  return {
    trip,
    routes,
    expenses: lookupTripExpenses(money.expenses, tripId, routes),
    invoices: lookupTripInvoices(money.invoices, tripId, routes),
    tracking: tripTrackingLines(trip, [...routes, ...derived.trackingOf(state, trip)], state.liveVehicles),
    workspacePack: pack,
    users: state.lists.users,
  };
}
