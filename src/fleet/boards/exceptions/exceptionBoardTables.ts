import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';
import { codeToWords } from '@/core/text/codeToWords';

import type { StickyKeyTableColumn, StickyKeyTableRow } from './StickyKeyTable';

export interface ExceptionBoardTable {
  readonly id: string;
  readonly columns: readonly StickyKeyTableColumn[];
  readonly rows: readonly StickyKeyTableRow[];
}

/** Looks for the whole query, not its single words. Numbers are found by their digits without commas. */
export function matchesBoardQuery(query: string, ...values: readonly unknown[]): boolean {
  const wanted = query.trim().toLowerCase();
  return wanted === '' || values.some((value) => fieldText(value).toLowerCase().includes(wanted));
}

const number = new Intl.NumberFormat('en-US', { maximumFractionDigits: 3 });
const figure = (value: unknown) => number.format(amountOrZero(value));

function column(key: string, label: string): StickyKeyTableColumn {
  return { key, label };
}

function figures(key: string, label: string): StickyKeyTableColumn {
  return { key, label, isFigure: true };
}

/** Turns each list of a review report into a table. `open` shows the record of a row. */
export function buildExceptionBoardTables(
  reply: JsonRecord,
  query: string,
  open?: (moduleId: ModuleId, recordId: string) => void,
): readonly ExceptionBoardTable[] {
  const matching = (value: unknown, searched: (row: JsonRecord) => readonly unknown[]) =>
    readRecords(value)
      .map(inWords)
      .filter((row) => matchesBoardQuery(query, ...searched(row)));
  const opens = (moduleId: ModuleId | undefined, recordId: unknown) =>
    open && moduleId ? { onPress: () => open(moduleId, fieldText(recordId)) } : {};
  const diesel = isJsonRecord(reply.diesel) ? reply.diesel : {};
  return [
    {
      id: 'exceptions',
      columns: [
        column('title', 'Item'),
        column('kind', 'Kind'),
        column('severity', 'Severity'),
        column('detail', 'Detail'),
      ],
      rows: matching(reply.exceptions, ({ title, kind, severity, detail }) => [title, kind, severity, detail]).map(
        (row) => ({
          id: fieldText(row.id),
          cells: cellsOf(row, 'title', 'kind', 'severity', 'detail'),
          ...opens(readModuleId(row.openModuleId), row.openItemId),
        }),
      ),
    },
    {
      id: 'trucks',
      columns: [
        column('plate', 'Truck'),
        column('status', 'Status'),
        figures('revenue', 'Revenue (TZS)'),
        figures('verified', 'Verified costs (TZS)'),
        figures('profit', 'Profit (TZS)'),
      ],
      rows: matching(reply.lines, ({ plate, status, revenue, profit }) => [plate, status, revenue, profit])
        .sort((a, b) => amountOrZero(b.profit) - amountOrZero(a.profit))
        .map((row) => ({
          id: fieldText(row.truckId),
          cells: {
            ...cellsOf(row, 'plate', 'status'),
            revenue: figure(row.revenue),
            verified: figure(row.verifiedCosts),
            profit: figure(row.profit),
          },
          ...opens('trucks', row.truckId),
        })),
    },
    {
      id: 'trips',
      columns: [column('plate', 'Truck'), column('current', 'Stage'), column('flags', 'Flags')],
      rows: matching(reply.rows, ({ plate, current, missingPod, unclosed }) => [
        plate,
        current,
        missingPod ? 'pod' : '',
        unclosed ? 'unclosed' : '',
      ]).map((row) => ({
        id: `${fieldText(row.tripId)}-${fieldText(row.routeId)}`,
        cells: {
          ...cellsOf(row, 'plate', 'current'),
          flags: [row.missingPod ? 'Missing POD.' : '', row.unclosed ? 'Unclosed trip.' : ''].filter(Boolean).join(' '),
        },
        ...opens('trips', row.tripId),
      })),
    },
    {
      id: 'diesel',
      columns: [
        column('plate', 'Truck'),
        figures('litres', 'Litres'),
        figures('amount', 'Amount'),
        column('date', 'Date'),
      ],
      rows: matching(diesel.unmatchedFills, ({ plate, date, litres, amount }) => [plate, date, litres, amount]).map(
        (row) => ({
          id: fieldText(row.id),
          cells: { ...cellsOf(row, 'plate', 'date'), litres: fieldText(row.litres) || '0', amount: figure(row.amount) },
        }),
      ),
    },
  ];
}

function inWords(row: JsonRecord): JsonRecord {
  const codes = ['kind', 'severity', 'status', 'current'].filter((name) => name in row);
  return { ...row, ...Object.fromEntries(codes.map((name) => [name, codeToWords(fieldText(row[name]))])) };
}

function cellsOf(row: JsonRecord, ...names: readonly string[]): Readonly<Record<string, string>> {
  return Object.fromEntries(names.map((name) => [name, fieldText(row[name])]));
}

/** Spare parts that may have been bought twice, and why we think so. */
export function readDuplicateSpareParts(
  reply: JsonRecord,
  query: string,
): readonly { readonly id: string; readonly reason: string }[] {
  return readRecords(reply.spareParts)
    .map(({ id, reason }) => ({ id: fieldText(id), reason: fieldText(reason) }))
    .filter(({ reason }) => matchesBoardQuery(query, reason));
}
