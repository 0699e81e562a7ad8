import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { loadLogoForReport } from '@/reports/sharing/companyLogo';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import { A4_LANDSCAPE_SIZE } from '@/reports/writers/pageLayout';
import { sharePrintableHtml } from '@/reports/writers/printableHtml';

import { buildTripFilterQuery, type TripFilters } from '../finding/tripFilters';
import { FLEET_PAGE_LAYOUT, tripFleetPdfHtml } from './fleetPage';
import { readFleetExport } from './fleetPayload';
import { tripFleetWorkbookBase64 } from './fleetWorkbook';

const TIMEOUT_MS = 90_000;
const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const TITLE = { reportTitle: 'HARBO fleet trips' };

/** Exports all trips that match the filters, not only those that the screen has loaded. */
export async function shareFleetTrips(token: string, filters: TripFilters, kind: 'pdf' | 'xlsx'): Promise<void> {
  const path = `/trips/fleet-export?${buildTripFilterQuery(filters)}`;
  const answer = await fetchAuthedResource(path, token, { timeoutMs: TIMEOUT_MS });
  if (!isJsonRecord(answer)) throw new Error('The trip list could not be exported.');
  const payload = readFleetExport(answer);
  const stamp = payload.generatedAt.replace(/\D/g, '').slice(0, 14) || 'fleet';
  const name = `HARBO-fleet-trips-${stamp}`;
  if (kind === 'xlsx') {
    await shareAttachmentFromBase64(await tripFleetWorkbookBase64(payload), `${name}.xlsx`, XLSX_TYPE, TITLE);
    return;
  }
  const html = tripFleetPdfHtml(payload, await loadLogoForReport());
  await sharePrintableHtml({ html, landscape: true, size: A4_LANDSCAPE_SIZE, layout: FLEET_PAGE_LAYOUT }, name, TITLE);
}
