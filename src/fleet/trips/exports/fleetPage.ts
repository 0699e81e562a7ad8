import { documentHtml } from '@/reports/documents/documentHtml';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME as COMPANY } from '@/reports/sharing/companyName';
import { escapeHtml } from '@/reports/writers/htmlText';
import type { PageLayout } from '@/reports/writers/pageLayout';

import {
  FLEET_EXPORT_COLUMNS,
  FLEET_EXPORT_HEADERS,
  type FleetExportPayload,
  financeLines,
  formatFleetExportDate,
  formatFleetExportText,
} from './fleetPayload';

export const FLEET_PAGE_LAYOUT: PageLayout = {
  margins: { top: 10, right: 7, bottom: 14, left: 7 },
  footer: { left: '', right: 'Page ' },
};

/** A landscape page with the company's name, the filters, the totals and a table of the trips. */
export function tripFleetPdfHtml(payload: FleetExportPayload, logoDataUri: string | null): string {
  const logo = logoDataUri ? `<img src="${logoDataUri}" alt="${COMPANY}">` : '';
  const facts = headLines(payload).map((line) => `<p>${escapeHtml(line)}</p>`);
  const wide = `colspan="${FLEET_EXPORT_COLUMNS.length}"`;
  const titles = FLEET_EXPORT_HEADERS.map((title) => `<th>${title}</th>`);
  const rows = payload.rows.map((row) => {
    const cells = FLEET_EXPORT_COLUMNS.map(({ field, kind }) => {
      const value = row[field];
      return kind === 'text' ? formatFleetExportText(value) : formatFleetExportDate(value, kind === 'moment');
    });
    return `<tr>${cells.map((cell) => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`;
  });
  return documentHtml({
    title: 'Fleet trip list',
    layout: FLEET_PAGE_LAYOUT,
    paper: 'A4 landscape',
    styles: STYLES,
    content: `<div class="head">${logo}<div><h1>${COMPANY}</h1>${facts.join('')}</div></div>
      <table><thead><tr>${titles.join('')}</tr></thead>
      <tbody>${rows.join('') || `<tr><td ${wide}>No trips match these filters.</td></tr>`}</tbody>
      <tfoot><tr><td ${wide}>${COMPANY} — page numbers continue on each page</td></tr></tfoot></table>`,
  });
}

function headLines(payload: FleetExportPayload): readonly string[] {
  const { generatedAt, total, truncated, filters } = payload;
  return [
    'Fleet trip list',
    `Report date (Africa/Dar_es_Salaam): ${formatFleetExportDate(generatedAt, true)}`,
    `Total trips: ${total}${truncated ? ' (export reached the safety limit)' : ''}`,
    `Filters: ${filters || 'All trips'}`,
    ...financeLines(payload),
    'Closed trips show the last known GPS position. A missing place is not guessed.',
  ];
}

const STYLES = `
  body { font: 10px/1.4 Helvetica, Arial, sans-serif }
  .head { display: flex; gap: 12px; margin-bottom: 8px }
  .head img { height: 42px }
  h1 { font-size: 14px }
  table { table-layout: fixed; font-size: 7.5px; line-height: 1.25 }
  th, td { padding: 2px 3px; border: 0.5px solid #94a3b8; overflow-wrap: anywhere }
  th { background: #0f172a; font-weight: 700; color: #fff }
  thead { display: table-header-group }
  tfoot { display: table-footer-group }
`;
