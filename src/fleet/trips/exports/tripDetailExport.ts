import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { buildUserDisplayNameMap } from '@/reports/trucks/nameReaders';
import { tripReportMasterRowsToPdfSections } from '@/reports/trucks/reportTable';
import { buildTripSheetOwnerRouteDetail } from '@/reports/trucks/tripSheet';
import { stringifyVal } from '@/reports/trucks/truckTables';
import { shortenUuids } from '@/reports/writers/compactUuids';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import type { TripTrackingLines } from '../cards/trackingLines';
import { readRowPlate, readTripStableId } from '../records/recordIdentity';
import { tripDisplayName } from '../records/rowDisplay';

type Rows = readonly JsonRecord[];

/** One trip with everything that its file shows. */
export interface ExportedTrip {
  readonly trip: JsonRecord;
  readonly routes: Rows;
  readonly expenses: Rows;
  readonly invoices: Rows;
  readonly tracking: TripTrackingLines;
  /** The server's summary of the trip. It may contain extra rows for the file. */
  readonly workspacePack: JsonRecord;
  /** For rows that name the user who recorded them only by id. */
  readonly users: Rows;
}

const FILE_NAME = fieldList('trip_number', 'trip_name');
const TRIP_NUMBER = fieldList('trip_number');
const SHEET_NAME_LENGTH = 20;

export function buildTripsScreenTripDetailRows(of: ExportedTrip): readonly ReportRow[] {
  const { routes, tracking } = of;
  const extraRows = exportRowsOf(of.workspacePack);
  const context = { userNameById: buildUserDisplayNameMap(of.users) };
  // The report lists the routes of both fields, so one has to be empty.
  const trip = { ...of.trip, trip_routes: routes, routes: [] };
  const rows = buildTripSheetOwnerRouteDetail(trip, of.invoices, of.expenses, context);
  const afterNumber = rows.findIndex(([label]) => label === 'Trip number') + 1;
  return [
    ...rows.slice(0, afterNumber),
    ['Generated', formatExportGeneratedDate()],
    ['Truck', readRowPlate(trip) || '—'],
    ['Routes count', String(routes.length)],
    ['Tracking last posted', tracking.lastPosted],
    ['GPS location', tracking.gps],
    ...rows.slice(afterNumber),
    ...(extraRows.length > 0 ? [[''], ...extraRows] : []),
  ];
}

function exportRowsOf({ exportRows }: JsonRecord): readonly ReportRow[] {
  if (!Array.isArray(exportRows)) return [];
  return exportRows.filter((row) => Array.isArray(row)).map((row) => row.map(stringifyVal));
}

/** For example "trip_1041". */
export function tripDetailExportFileBase(trip: JsonRecord): string {
  const name = String(firstPresent(trip, FILE_NAME) ?? readTripStableId(trip)).trim();
  return safeExportFileBase(`trip-${name.replace(/[^\w.-]+/g, '-') || 'detail'}`);
}

export async function shareTripsScreenTripPdf(of: ExportedTrip): Promise<void> {
  const title = `Trip ${tripDisplayName(of.trip)} — full detail`;
  const sections = tripReportMasterRowsToPdfSections(buildTripsScreenTripDetailRows(of));
  await shareReportPdf(title, sections, tripDetailExportFileBase(of.trip), {
    landscape: true,
    compactUuids: true,
  });
}

export async function shareTripsScreenTripXlsx(of: ExportedTrip): Promise<void> {
  const number = String(firstPresent(of.trip, TRIP_NUMBER) ?? readTripStableId(of.trip));
  const name = `Trip_${number.slice(0, SHEET_NAME_LENGTH)}`;
  const rows = shortenUuids(buildTripsScreenTripDetailRows(of));
  await shareReportXlsx([{ name, rows }], tripDetailExportFileBase(of.trip));
}
