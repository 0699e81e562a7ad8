/*
 * Prints a route report as one A4 page layout in HTML. `buildRouteReportHtml` joins the sections
 * in their printed order, and small helpers turn facts, days and stops into paragraphs and table
 * rows. The helpers escape the report's texts with `singleLineHtml` at the point where they enter
 * the markup, so text must be passed in raw and escaped just once. The report's audience and unit
 * decide which sections and columns appear.
 */
import { documentHtml } from '@/reports/documents/documentHtml';
import { singleLineHtml } from '@/reports/writers/htmlText';
import type { PageLayout } from '@/reports/writers/pageLayout';

import { brandingIssueBlocked, missingFieldsMessage, type RouteReport } from './routeReport';

export const ROUTE_REPORT_LAYOUT: PageLayout = { margins: { top: 10, right: 10, bottom: 10, left: 10 } };

/** The printed page of a delivery note, a daily route tracking or a delay report. */
export function buildRouteReportHtml(report: RouteReport, title: string): string {
  // The title's text decides whether this is a delivery note. It must stay equal to the delivery
  // note's entry in `ROUTE_REPORT_TITLES`, or the page loses its part for received cargo.
  const isNote = title === 'Delivery Note';
  // A missing company doesn't stop the page from being built. The reason is printed above the
  // heading instead.
  const blocked = brandingIssueBlocked(report);
  // Empty strings stand for parts that don't apply, and vanish when the list is joined.
  const content = [
    blocked ? warning(blocked) : '',
    heading(report, title),
    section('Transport details', transport(report, isNote)),
    report.missingFields.length > 0 ? warning(missingFieldsMessage(report)) : '',
    section('Arrival and offloading', [report.arrival, ...report.offloading].map(paragraph).join('')),
    section('Daily route tracking', daily(report) + paragraph(report.dailyNote)),
    section('Delay evidence', stops(report) + paragraph(`Total ${report.totals}`)),
    section('Customer claim', paragraph(report.customerClaim)),
    report.isInternal ? section('Internal monitoring', monitoring(report)) : '',
    `<p class="note">${singleLineHtml(report.factsNote)}</p>`,
    isNote ? received(report) : signatures('Prepared by', 'Customer acknowledgment'),
  ];
  return documentHtml({
    title,
    layout: ROUTE_REPORT_LAYOUT,
    paper: 'A4 portrait',
    styles: STYLES,
    content: content.join(''),
  });
}

/**
 * Empty text gives no element at all, so callers can pass optional texts without checking them.
 */
function paragraph(text: string): string {
  return text ? `<p>${singleLineHtml(text)}</p>` : '';
}

function warning(text: string): string {
  return `<p class="warning">${singleLineHtml(text)}</p>`;
}

/**
 * Only the title is escaped. `content` must already be HTML.
 */
function section(title: string, content: string): string {
  return `<h2>${singleLineHtml(title)}</h2>${content}`;
}

function heading({ facts, generatedLabel, isInternal, unit }: RouteReport, title: string): string {
  const fact = (name: string) => facts[name] ?? '';
  const registration = fact('registrationName');
  const company = fact('company') || registration || 'Registration Name missing — do not issue';
  // Adds the dot only between two filled texts. With an address and no phone, the address stands
  // alone. An empty first text gives "", and `paragraph` then leaves out the line.
  const beside = (first: string, second: string) => (first && second ? `${first} · ${second}` : first);
  const audience = isInternal ? 'internal' : 'customer';
  return [
    `<h1>${singleLineHtml(company)}</h1><p class="title">${singleLineHtml(title)}</p>`,
    registration && registration !== fact('company') ? paragraph(`Registration name ${registration}`) : '',
    paragraph(beside(fact('brandAddress'), fact('brandPhone'))),
    fact('brandTin') ? paragraph(beside(`TIN ${fact('brandTin')}`, fact('brandVrn') && `VRN ${fact('brandVrn')}`)) : '',
    paragraph(`Generated ${generatedLabel} · Africa/Dar_es_Salaam · ${audience} view · ${unit}`),
  ].join('');
}

type Pair = readonly [label: string, value: string];

/** Table rows with two facts side by side, or one fact across the whole width. */
function pairs(rows: readonly (readonly [Pair, Pair?])[]): string {
  // A row has four columns: two labels and two values. A single fact needs a span of 3 after its
  // label to fill the same width, 1 + 3 = 4.
  const cell = ([label, value]: Pair, span = 1) =>
    `<th scope="row">${singleLineHtml(label)}</th><td colspan="${span}">${singleLineHtml(value)}</td>`;
  return rows.map(([first, second]) => `<tr>${second ? cell(first) + cell(second) : cell(first, 3)}</tr>`).join('');
}

function transport({ facts, driverPeriods, isInternal }: RouteReport, isNote: boolean): string {
  const fact = (name: string) => facts[name] ?? '';
  // A delivery note has a driver row even if no name is stored. The other documents leave the row
  // out.
  const driver = fact('driverName') || (isNote ? 'Driver name was not stored' : '');
  const rows: (readonly [Pair, Pair?])[] = [
    [
      ['Truck registration', fact('truck')],
      ['Trailer registration', fact('trailer')],
    ],
    [
      ['Trip number', fact('tripNumber')],
      ['Route number', fact('routeNumber')],
    ],
    [
      ['Customer / consignee', fact('consignee') || fact('customer')],
      ['Invoice', fact('invoiceNumber')],
    ],
    [
      ['Customer address', fact('customerAddress')],
      ['Consignee address', fact('consigneeAddress')],
    ],
    [
      ['Origin', fact('origin')],
      ['Destination', fact('destination')],
    ],
    [['Cargo', fact('cargo')]],
    [
      ['Quantity', fact('quantity')],
      ['Unit', fact('quantityUnit')],
    ],
    [['References', fact('references')]],
    [
      ['Route status', fact('routeStatus')],
      ['Trip status', fact('tripStatus')],
    ],
  ];
  if (driver) rows.push([['Driver', driver]]);
  // Customers don't see who drove when. `as const` makes each entry a pair, since a plain array of
  // strings wouldn't fit the type of `rows`.
  if (isInternal) rows.push(...driverPeriods.map((period) => [['Driver period', period]] as const));
  return `<table class="whole">${pairs(rows)}</table>`;
}

/**
 * What days, stops and the column titles have in common, so that one function can pick the columns
 * for all three.
 */
interface Timed {
  readonly hours: string;
  readonly days: string;
}

/**
 * Used for the header and the body alike, which keeps their columns in step. For 6 h and 0.25 d,
 * "hours" gives just "6 h", "days" just "0.25 d", and any other unit both.
 */
function timeCells(unit: string, { hours, days }: Timed): readonly string[] {
  return [...(unit === 'days' ? [] : [hours]), ...(unit === 'hours' ? [] : [days])];
}

function row(cells: readonly string[], tag: 'th' | 'td'): string {
  return `<tr>${cells.map((cell) => `<${tag}>${singleLineHtml(cell)}</${tag}>`).join('')}</tr>`;
}

const TIME_HEAD: Timed = { hours: 'Hours', days: 'Days' };

function daily({ daily: days, unit }: RouteReport): string {
  const head = row(['Date (EAT)', 'Recorded place / activity', ...timeCells(unit, TIME_HEAD)], 'th');
  // The time cells come last here, while in the table of stops the evidence follows them. Header
  // and body must change together.
  const body = days.map((day) => row([day.date, day.activity, ...timeCells(unit, day)], 'td')).join('');
  return `<table><thead>${head}</thead>${body}</table>`;
}

function stops({ stops: all, unit }: RouteReport): string {
  const head = row(['Location', 'Start (EAT)', 'End (EAT)', ...timeCells(unit, TIME_HEAD), 'Evidence'], 'th');
  const body = all.map((stop) =>
    row([stop.place, stop.start, stop.end, ...timeCells(unit, stop), stop.evidence], 'td'),
  );
  // Takes the place of the body if there are no stops, because joining an empty list gives "". The
  // table then says so, instead of ending after its header.
  const none = '<tr><td colspan="6">No closed stop was stored.</td></tr>';
  return `<table><thead>${head}</thead>${body.join('') || none}</table>`;
}

function monitoring({ gaps, borders, billingPreview }: RouteReport): string {
  // All gaps share one paragraph and all border entries another, while each billing line gets its
  // own.
  return [gaps.join(' '), borders.join(' '), ...billingPreview].map(paragraph).join('');
}

/**
 * The part of a delivery note that is filled in by hand on paper. Only the loaded quantity and its
 * unit are printed, to compare with what was received.
 */
function received({ facts }: RouteReport): string {
  // The label goes into the markup as it is, so it must be fixed text. The span of 3 matches the
  // four columns of `pairs`.
  const empty = (label: string) => `<tr><th scope="row">${label}</th><td colspan="3" class="empty"></td></tr>`;
  const quantity = pairs([
    [
      ['Quantity loaded', facts.quantity ?? ''],
      ['Unit', facts.quantityUnit ?? ''],
    ],
  ]);
  const taken =
    '<tr><th scope="row">Quantity received</th><td class="empty"></td><th scope="row">Condition</th><td>Good / Damaged / Shortage</td></tr>';
  const table = `<table>${quantity}${taken}${empty('Shortage / damage notes')}${empty('Received date and time')}</table>`;
  return `<div class="whole"><h2>Received cargo</h2>${table}${signatures('Receiver signature / stamp', 'Driver signature')}</div>`;
}

/**
 * Labels aren't escaped here either. Each one becomes a box to sign in, and the row has as many
 * boxes as labels.
 */
function signatures(...labels: readonly string[]): string {
  const boxes = labels.map((label) => `<td class="empty">${label}</td>`).join('');
  return `<table class="whole signatures"><tr>${boxes}</tr></table>`;
}

/**
 * The class names must match those in the markup above. `whole` keeps a table or the receipt from
 * being split across pages, and `break-after` keeps a heading with what follows it. Fixed columns
 * with `overflow-wrap` make a long value wrap inside its cell instead of widening the table.
 */
const STYLES = `
  body { font: 10px/1.35 system-ui, sans-serif }
  h1 { font-size: 15px; letter-spacing: 0.02em }
  h2 { margin: 8px 0 3px; font-size: 12px; break-after: avoid }
  .title { font-size: 12px; font-weight: 700 }
  .whole { break-inside: avoid }
  table { table-layout: fixed; margin-bottom: 4px }
  th, td { padding: 3px 4px; border: 1px solid #cbd5e1; overflow-wrap: anywhere }
  th[scope=row] { width: 22%; background: #f1f5f9 }
  .warning { margin: 4px 0; padding: 5px; border: 1px solid #f59e0b; background: #fef9c3 }
  .empty { height: 42px; border-color: #94a3b8 }
  .note { font-size: 9px }
`;
