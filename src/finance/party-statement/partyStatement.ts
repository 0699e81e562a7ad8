/*
 * Requests a supplier's or customer's statement and turns the answer into short figure lines for
 * the screen and into two report sections for export. The loaded record stays untyped, so each
 * formatter reads fields by name and copes with missing ones. The screen lines depend on the kind
 * of party, while the export takes whatever known totals the record has.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber } from '@/core/money/moneyText';
import {
  amountCell,
  type ReportCell,
  type ReportRow,
  type ReportSection,
  reportCellText,
} from '@/reports/writers/reportModel';

export type PartyKind = 'supplier' | 'customer';

/** Days as YYYY-MM-DD. An empty day leaves that end of the period open. */
interface StatementDays {
  readonly from: string;
  readonly to: string;
}

/**
 * Each entry holds the label, the field in the server's answer and an optional note. The order
 * here is the order on the screen.
 */
const FIGURES: Readonly<Record<PartyKind, readonly (readonly [label: string, name: string, note?: string])[]>> = {
  supplier: [
    ['Opening funds', 'opening_funds'],
    ['Receipts', 'receipts'],
    ['Expenditure', 'expenditure'],
    ['Available', 'available_balance'],
    ['Outstanding orders', 'outstanding_orders', '(not the same as available funds)'],
  ],
  customer: [
    ['Invoiced', 'invoiced'],
    ['Received', 'received'],
    ['Outstanding', 'outstanding'],
    ['Overdue', 'overdue'],
    ['No due date', 'undated_outstanding'],
  ],
};
/**
 * Joins the fields of both kinds, because the export isn't told which kind it has. Fields that a
 * statement lacks are dropped when the rows are built.
 */
const TOTALS = [...FIGURES.supplier, ...FIGURES.customer].map(([, name]) => name).concat('credit_limit', 'warning');
const AGES = [
  ['0–30', '0_30'],
  ['31–60', '31_60'],
  ['61–90', '61_90'],
  ['Over 90', 'over_90'],
] as const;

/** Null if the answer isn't a record. */
export async function loadPartyStatement(
  token: string,
  kind: PartyKind,
  partyId: string,
  days: StatementDays,
): Promise<JsonRecord | null> {
  const path =
    kind === 'supplier' ? apiPath`/suppliers/${partyId}/statement` : apiPath`/customers/${partyId}/statement`;
  // A failed request isn't caught here but rejects, so callers must handle both null and an error.
  const reply = await fetchAuthedResource(path + statementQuery(kind, days), token);
  return isJsonRecord(reply) ? reply : null;
}

/** For customers, `as_of` asks what they owed on the last day of the period. */
function statementQuery(kind: PartyKind, days: StatementDays): string {
  const [from, to] = [days.from.trim(), days.to.trim()];
  const query = new URLSearchParams();
  if (from) query.set('from', from);
  if (to) query.set('to', to);
  // The last day is `to`, or `from` if only a start was chosen. With `to` alone no `as_of` is
  // sent, and suppliers never get one.
  if (from && kind === 'customer') query.set('as_of', to || from);
  // Without parameters the result is empty, so the path doesn't end in a bare question mark.
  return query.size > 0 ? `?${query}` : '';
}

export function formatPartyStatementFigures(kind: PartyKind, statement: JsonRecord): readonly string[] {
  // Dropping the missing note avoids a space at the end of the line.
  const figures = FIGURES[kind].map(([label, name, note]) =>
    [label, figureText(statement[name]), note].filter(Boolean).join(' '),
  );
  // For suppliers this is false, and for customers without a warning it is empty. Either way only
  // the figures are returned.
  const warning = kind === 'customer' && fieldText(statement.warning);
  return warning ? [...figures, warning] : figures;
}

function figureText(value: unknown): string {
  const amount = amountValue(value);
  // A dash marks an amount that isn't a finite number, so it can't be mistaken for a real 0.
  return Number.isFinite(amount) ? formatDeviceNumber(amount, 0, 2) : '—';
}

export function buildPartyStatementSections(statement: JsonRecord): readonly ReportSection[] {
  const totals = TOTALS.flatMap((name) => {
    const value = cellOf(statement[name]);
    // An empty cell yields no row, which removes the fields of the other kind from the table.
    return value === '' ? [] : [[name, value]];
  });
  const { aging } = statement;
  // If the statement has an aging record, all four ranges get a row, with '0' for a blank one.
  // Without the record there are no age rows at all.
  const ages = isJsonRecord(aging) ? AGES.map(([label, name]) => [label, fieldText(aging[name]) || '0']) : [];
  return [
    { heading: 'Totals', rows: [['Field', 'Value'], ...totals, ...ages] },
    { heading: 'Lines', rows: lineRows(readRecords(statement.rows)) },
  ];
}

/** A table with one column for each field that any line has. */
function lineRows(lines: readonly JsonRecord[]): readonly ReportRow[] {
  if (lines.length === 0) return [['No lines']];
  // The Set keeps the order of first appearance: lines with fields a, b and then b, c give the
  // columns a, b, c.
  const names = [...new Set(lines.flatMap(Object.keys))];
  // The names form the header row. Each line is read in that same order, so its cells stay under
  // the right column even if it lacks a field.
  return [names, ...lines.map((line) => names.map((name) => cellOf(line[name])))];
}

function cellOf(value: unknown): ReportCell {
  if (typeof value === 'number') return amountCell(String(value), value);
  // The null check is needed because `typeof null` is also 'object'. Nested values are written as
  // JSON so that their content stays readable in one cell.
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : reportCellText(value);
}
