import type { JsonRecord } from '@/core/json/jsonRecord';
import { documentHtml } from '@/reports/documents/documentHtml';
import { COMPANY_SLOGAN } from '@/reports/sharing/companyName';
import { escapeHtml } from '@/reports/writers/htmlText';
import type { PageLayout } from '@/reports/writers/pageLayout';
import { brandHeaderHtml, reportPageLayout } from '@/reports/writers/reportHtml';
import { type TrackingStageEvent, totalRouteDaysLabel, trackingStageEvents } from './stageEvents';
import { readTrackedRoute } from './trackedRoute';

export interface TrackingReportInput {
  readonly title: string;
  /** The filters that selected the routes. */
  readonly customer: string;
  readonly routeTypes: string;
  readonly scope?: string;
  readonly generated: string;
  readonly items: readonly JsonRecord[];
  readonly logoDataUri?: string | null;
}

/** Idle times from this number of days on are highlighted. */
const LONG_IDLE_DAYS = 3;

export function trackingReportLayout({ title }: Pick<TrackingReportInput, 'title'>): PageLayout {
  return reportPageLayout(title, { landscape: true });
}

export function buildTrackingReportHtml(report: TrackingReportInput): string {
  const { title, items } = report;
  const routes = items.map(routeBlock).join('') || '<p>No routes match the current filters.</p>';
  return documentHtml({
    title,
    layout: trackingReportLayout(report),
    paper: 'A4 landscape',
    styles: STYLES,
    content: `${brandHeaderHtml(report.logoDataUri ?? null)}<p class="slogan">${escapeHtml(COMPANY_SLOGAN)}</p>
      <h1>${escapeHtml(title)}</h1><p class="intro">${escapeHtml(introLine(report))}</p>${routes}`,
  });
}

function introLine({ customer, generated, routeTypes, scope, items }: TrackingReportInput): string {
  const trucks = `${items.length} ${items.length === 1 ? 'truck' : 'trucks'}`;
  return [`Customer: ${customer}`, `Generated ${generated}`, routeTypes, scope, trucks, 'Landscape']
    .filter((fact) => fact !== undefined && fact.trim() !== '')
    .join(' · ');
}

function routeBlock(row: JsonRecord, index: number): string {
  const route = readTrackedRoute(row);
  const events = trackingStageEvents(row, route);
  const totalDays = totalRouteDaysLabel(events, { offloadingEnd: route.stages.offloadingEnd.stamp });
  const facts = [
    ['Driver', route.driver],
    ['Phone', route.driverPhone],
    ['Trailer', route.trailer],
    ['Client', route.client],
    ['Position', route.position],
  ].map(([label, value]) => `<span>${label} <b>${shown(value)}</b></span>`);
  return `<section><div class="head"><b>Trip ${shown(route.tripNumber)}</b><b>${shown(route.truck)}</b>
    <b>${shown(route.route)}</b></div><p class="facts">${facts.join('')}</p>
    <table><thead><tr><th>Stage</th><th>Date</th><th>Idle days</th></tr></thead>
    <tbody>${events.map(stageRow).join('')}</tbody></table>
    <div class="foot"><span>S/N ${index + 1}</span><span>Total route days: <b>${shown(totalDays)}</b></span></div></section>`;
}

function stageRow({ stage, date, idle }: TrackingStageEvent, index: number): string {
  const look = date === '—' ? ' class="open"' : index % 2 === 0 ? ' class="shaded"' : '';
  const isLong = Number.parseInt(idle, 10) >= LONG_IDLE_DAYS;
  return `<tr${look}><td>${escapeHtml(stage)}</td><td>${escapeHtml(date)}</td><td${isLong ? ' class="long"' : ''}>${idle}</td></tr>`;
}

function shown(text: string | undefined): string {
  return escapeHtml(text || '—');
}

const STYLES = `
  body { font-size: 11px; line-height: 1.35 }
  header img { max-height: 42px }
  .slogan { padding-bottom: 8px; border-bottom: 3px solid #0f172a; text-align: center; color: #475569 }
  h1 { margin-top: 12px; font-size: 17px; font-weight: 700 }
  .intro { margin: 2px 0 12px; color: #475569 }
  section { margin-bottom: 12px; border: 1px solid #cbd5e1; break-inside: avoid }
  .head { display: flex; gap: 16px; padding: 5px 10px; background: #0f172a; font-size: 12px; color: #fff }
  .head b { flex: 1 }
  .head b:last-child { flex: 2; text-align: right }
  .facts { display: flex; flex-wrap: wrap; gap: 2px 20px; padding: 4px 10px; color: #64748b }
  .facts b { font-weight: 600; color: #0f172a }
  table { table-layout: fixed }
  th, td { padding: 1px 10px; border-top: 1px solid #e2e8f0 }
  th { background: #e2e8f0 }
  .open td { color: #94a3b8 }
  .shaded td { background: #f8fafc }
  tr .long { background: #fde68a; font-weight: 600; color: #78350f }
  .foot { display: flex; justify-content: space-between; padding: 4px 10px; border-top: 1px solid #cbd5e1 }
`;
