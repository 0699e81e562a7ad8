import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { printedText } from './htmlText';
import type { ReportRow, ReportSection } from './reportModel';

export interface ReportLayout {
  readonly landscape?: boolean;
  /** Larger type, one section on each page. */
  readonly readablePrint?: boolean;
}

/** The company's head of a printed report, with the logo where there is one. */
export function brandHeaderHtml(logoDataUri: string | null): string {
  const logo = logoDataUri ? `<img src="${logoDataUri}" alt="">` : '';
  return `<header>${logo}<div>${HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</div></header>`;
}

/** Writes a report as one document. Yields wherever the work may pause. */
export function* buildReportHtml(
  title: string,
  sections: readonly ReportSection[],
  brandHeader: string,
  layout: ReportLayout = {},
): Generator<void, string> {
  const parts = [
    '<!DOCTYPE html><html><head><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<style>${reportStyles(layout)}</style></head><body>${brandHeader}<h1>${printedText(title)}</h1>`,
  ];
  for (const [index, { heading, rows }] of sections.entries()) {
    parts.push(`<h2${layout.readablePrint && index > 0 ? ' class="new-page"' : ''}>${printedText(heading)}</h2>`);
    yield* writeTable(parts, rows, layout);
  }
  parts.push('</body></html>');
  return parts.join('');
}

function* writeTable(
  parts: string[],
  [header, ...rows]: readonly ReportRow[],
  layout: ReportLayout,
): Generator<void, void> {
  if (!header) {
    parts.push('<p>No data.</p>');
    return;
  }
  const isWhole = figuresFit([header, ...rows.slice(0, 100)], layout);
  const look = isWhole ? ' class="whole-figures"' : header.length > COLUMNS_IN_FULL_SIZE ? ' class="dense"' : '';
  parts.push(`<table${look}><thead>${tableRow(header, 'th')}</thead><tbody>`);
  for (const row of rows) {
    parts.push(tableRow(row, 'td'));
    yield;
  }
  parts.push('</tbody></table>');
}

function tableRow(cells: ReportRow, tag: 'th' | 'td'): string {
  const row = cells.map((cell) => {
    const text = printedText(cell);
    return `<${tag}${isFigure(text) ? ' class="figure"' : ''}>${text}</${tag}>`;
  });
  return `<tr>${row.join('')}</tr>`;
}

/** Dates, amounts, plates and the like, which read badly when they are broken into lines. */
function isFigure(text: string): boolean {
  return text.length <= 18 && /\d/.test(text);
}

/** Next to more of them, an amount would be broken in its middle. */
const COLUMNS_IN_FULL_SIZE = 20;

/** Longer ones are ids and the like, which may be broken. */
const LONGEST_WHOLE_WORD = 16;

/** Tells whether the page has room for unbroken figures and for the other columns as well. */
function figuresFit(rows: readonly ReportRow[], { landscape, readablePrint }: ReportLayout): boolean {
  const widths: number[] = [];
  for (const row of rows) {
    for (const [column, cell] of row.entries()) {
      const text = printedText(cell);
      const unbroken = isFigure(text) ? text.length : Math.min(longestWord(text), LONGEST_WHOLE_WORD);
      widths[column] = Math.max(widths[column] ?? 0, unbroken + 2);
    }
  }
  const charactersInLine = (landscape ? 220 : 145) / (readablePrint ? 1.6 : 1);
  return widths.reduce((sum, width) => sum + width, 0) < charactersInLine;
}

function longestWord(text: string): number {
  return Math.max(...text.split(' ').map((word) => word.length));
}

function reportStyles({ landscape, readablePrint }: ReportLayout): string {
  const [body, title, heading, cell, cellSpace] = readablePrint
    ? ['16px', '20px', '18px', '13px', '8px']
    : ['10px', '15px', '13px', '8px', '3px 5px'];
  const page = landscape ? 'size: landscape; margin: 8mm' : readablePrint ? 'size: A4; margin: 12mm' : 'margin: 8mm';
  return `
    @page { ${page} }
    :root { color-scheme: light; -webkit-print-color-adjust: exact; print-color-adjust: exact }
    body { margin: 0; padding: 10px; font: ${body} system-ui, -apple-system, Roboto, sans-serif; color: #0f172a }
    ${landscape ? 'body { max-width: 100% }' : ''}
    header { margin-bottom: 10px; padding-bottom: 8px; border-bottom: 1px solid #cbd5e1; text-align: center }
    header img { display: block; max-width: 220px; max-height: 48px; margin: 0 auto 4px }
    header div { font-size: 13px; font-weight: 700; letter-spacing: 0.06em }
    h1 { margin: 0 0 10px; font-size: ${title} }
    h2 { margin: 14px 0 6px; font-size: ${heading}; break-after: avoid }
    h2.new-page { break-before: page }
    p { margin: 0 }
    table { width: 100%; border-collapse: collapse }
    tr { break-inside: avoid }
    th, td {
      padding: ${cellSpace}; border: 1px solid #cbd5e1; font-size: ${cell}; line-height: 1.35;
      vertical-align: top; overflow-wrap: break-word;
    }
    .whole-figures .figure { white-space: nowrap }
    .dense th, .dense td { padding: 2px; font-size: 6.5px }
    th { background: #f1f5f9; font-weight: 600; text-align: left }
  `;
}
