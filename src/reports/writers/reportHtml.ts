import { truncateText } from '@/core/text/cutText';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';

import { singleLineHtml } from './htmlText';
import { NARROW_MARGINS, type PageLayout, pageLayoutCss, READABLE_MARGINS } from './pageLayout';
import { formatWithThousandsSeparators } from './recordSheet';
import { isReportAmount, type ReportCell, type ReportRow, type ReportSection, reportCellText } from './reportModel';
import { isAmountCell, isBlankCell, isTotalRow, isUnbreakableCell } from './reportRows';
import { findOverflowingColumns, hasLongWord, measureTable } from './tableLayout';
import { isNumericHeading } from './tableTotals';

export interface ReportLayout {
  readonly landscape?: boolean;
  /** Larger text, and each section on its own page. */
  readonly readablePrint?: boolean;
}

/** In millimetres. Printers can't print at the edge of the paper. */
const FOOTER_MARGIN = 14;
/** Most characters of the title, which shares its line with the company's name. */
const LONGEST_FOOTER = 80;

/** The top of a printed report, with the company's name and, if available, its logo. */
export function brandHeaderHtml(logoDataUri: string | null): string {
  const logo = logoDataUri ? `<img src="${logoDataUri}" alt="">` : '';
  return `<header>${logo}<div>${HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</div></header>`;
}

/** Every page names the company and the report, in case sheets get mixed up. */
export function reportPageLayout(title: string, { landscape, readablePrint }: ReportLayout): PageLayout {
  return {
    margins: { ...(readablePrint && !landscape ? READABLE_MARGINS : NARROW_MARGINS), bottom: FOOTER_MARGIN },
    footer: { left: HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME, right: `${truncateText(title, LONGEST_FOOTER)}  /  ` },
  };
}

/** Builds a report as one HTML document. Run it with `runInSlices`. */
export function* buildReportHtml(
  title: string,
  sections: readonly ReportSection[],
  brandHeader: string,
  layout: ReportLayout = {},
): Generator<void, string> {
  const parts = [
    '<!DOCTYPE html><html><head><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<style>${reportStyles(layout, reportPageLayout(title, layout))}</style></head><body>${brandHeader}<h1>${singleLineHtml(title)}</h1>`,
  ];
  for (const [index, { heading, rows, note }] of sections.entries()) {
    parts.push(`<h2${layout.readablePrint && index > 0 ? ' class="new-page"' : ''}>${singleLineHtml(heading)}</h2>`);
    yield* writeTable(parts, rows, layout);
    if (note) parts.push(`<p class="note">${withWholeFigures(singleLineHtml(note))}</p>`);
  }
  parts.push('</body></html>');
  return parts.join('');
}

function* writeTable(parts: string[], rows: readonly ReportRow[], layout: ReportLayout): Generator<void, void> {
  const [header, ...records] = rows;
  if (!header) {
    parts.push('<p>No data.</p>');
    return;
  }
  const columns = header.map(reportCellText).map((heading) => ({
    heading,
    hasFigures: isNumericHeading(heading),
    currency: namedCurrency(heading),
  }));
  const body = records.map((row) => row.map((cell, column) => printedCell(cell, columns[column])));
  const table = yield* measureTable([header, ...body]);
  const lineWidth = LINE_WIDTHS[layout.landscape ? 'landscape' : layout.readablePrint ? 'readable' : 'portrait'];
  const below = findOverflowingColumns(table, lineWidth / SMALLEST_TYPE);
  const width = table.widths.reduce((sum, each, column) => (below.has(column) ? sum : sum + each), 0);
  const heads = columns.flatMap(({ heading }, column) =>
    below.has(column) ? [] : `<th>${singleLineHtml(heading)}</th>`,
  );
  parts.push(`<table${smallerType(lineWidth / width, layout)}><thead><tr>${heads.join('')}</tr></thead><tbody>`);
  for (const row of body) {
    const cells = row.flatMap((cell, column) =>
      below.has(column) ? [] : tableCell(cell, table.amountColumns.has(column)),
    );
    const facts = row.flatMap((cell, column) =>
      below.has(column) && !isBlankCell(cell) ? factBelow(columns[column]?.heading, cell) : [],
    );
    const look = [isTotalRow(row) ? 'total' : '', facts.length > 0 ? 'continued' : ''].filter(Boolean).join(' ');
    parts.push(`<tr${look && ` class="${look}"`}>${cells.join('')}</tr>`);
    if (facts.length > 0) parts.push(`<tr class="rest"><td colspan="${cells.length}">${facts.join(' · ')}</td></tr>`);
    yield;
  }
  parts.push('</tbody></table>');
}

interface PrintedColumn {
  readonly heading: string;
  readonly hasFigures: boolean;
  /** Null if the heading names no currency, or several. */
  readonly currency: string | null;
}

function namedCurrency(heading: string): string | null {
  const [currency = null, ...others] = heading.match(/\b(?:TZS|USD)\b/g) ?? [];
  return others.length === 0 ? currency : null;
}

/** Removes the currency if the column's heading already names it. Adds thousands separators to plain numbers. */
function printedCell(cell: ReportCell, column: PrintedColumn | undefined): ReportCell {
  const text = reportCellText(cell);
  if (column?.currency && isAmountCell(cell) && text.startsWith(`${column.currency} `)) {
    const digits = text.slice(column.currency.length + 1);
    return isReportAmount(cell) ? { ...cell, text: digits } : digits;
  }
  const amount = isReportAmount(cell) ? cell.amount : cell;
  return column?.hasFigures && typeof amount === 'number' && text === String(amount)
    ? formatWithThousandsSeparators(amount)
    : cell;
}

function factBelow(heading: string | undefined, cell: ReportCell): string {
  return `<b>${singleLineHtml(heading)}:</b> ${withWholeFigures(singleLineHtml(cell))}`;
}

function tableCell(cell: ReportCell, isAmongAmounts: boolean): string {
  const text = reportCellText(cell).trim();
  const isWhole = isUnbreakableCell(cell);
  const look = [
    isWhole ? ' figure' : '',
    isAmongAmounts && (text === '—' || isAmountCell(cell)) ? ' amount' : '',
    hasLongWord(text) ? ' breakable' : '',
  ].join('');
  const content = isWhole ? singleLineHtml(text) : withWholeFigures(singleLineHtml(text));
  return look ? `<td class="${look.slice(1)}">${content}</td>` : `<td>${content}</td>`;
}

/** Prevents line breaks inside amounts and dates. */
function withWholeFigures(text: string): string {
  if (!/\d/.test(text)) return text;
  return text
    .replace(/\b(TZS|USD) (?=[-−\d])/g, '$1\u00A0')
    .replace(/\b\d{4}-\d\d-\d\d\b/g, '<span class="figure">$&</span>');
}

/** The width that a table can have on A4 or letter paper, in pixels. */
const LINE_WIDTHS = { landscape: 976, portrait: 714, readable: 684 };

/** In pixels, which is 7 points on paper. Smaller text would be unreadable. */
const SMALLEST_TYPE = 9.4;

/** Reduces the font size until a wide table fits, because its numbers must not be broken. */
function smallerType(fitting: number, layout: ReportLayout): string {
  const size = Math.floor(10 * fitting) / 10;
  return size < cellSizeOf(layout) ? ` style="font-size: ${size}px"` : '';
}

function cellSizeOf({ readablePrint }: ReportLayout): number {
  return readablePrint ? 13 : 10;
}

/** The width of the heading "S/N". Firefox would break it after the slash. */
const SERIAL_NUMBER_WIDTH = '1.8em';

function reportStyles(layout: ReportLayout, page: PageLayout): string {
  const { landscape, readablePrint } = layout;
  const [body, title, heading, cellSpace] = readablePrint
    ? ['16px', '20px', '18px', '0.615em']
    : ['10px', '15px', '13px', '0.3em 0.5em'];
  return `
    ${pageLayoutCss(page, landscape ? 'landscape' : readablePrint ? 'A4' : 'auto')}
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
    table { width: 100%; border-collapse: collapse; font-size: ${cellSizeOf(layout)}px; line-height: 1.35 }
    tr { break-inside: avoid }
    th, td { padding: ${cellSpace}; border: 1px solid #cbd5e1; vertical-align: top; overflow-wrap: break-word }
    th { background: #f1f5f9; font-weight: 600; text-align: left }
    th:first-child { min-width: ${SERIAL_NUMBER_WIDTH} }
    .figure { white-space: nowrap }
    .amount { text-align: right; font-variant-numeric: tabular-nums }
    .breakable { overflow-wrap: anywhere }
    .total { font-weight: 700 }
    .continued { break-after: avoid }
    .rest td { background: #f8fafc }
    .rest b { font-weight: 600 }
    .note { margin-top: 6px }
  `;
}
