/*
 * Turns an owner's posted activity into two tables of rows, one with facts and totals about the
 * report and one with the numbered line items, and shares both as CSV text or as a PDF. One list
 * of columns gives the line items both their headings and their cells, so the two stay in step.
 * Both formats start from the same rows and differ only in how these are packed for sharing.
 */
import {
  formatPostedAmount,
  type OwnerPostedActivity,
  type OwnerPostedActivityRow,
  type PostedActivityTotals,
  postedActivityTotals,
} from '@/records/owners/postedActivity';
import { formatReadableCsv } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';
import { shareExportContent } from '@/resource-list/exports/shareExportContent';
import type { TableColumn } from '@/ui/lists/DataTable';

import { fmtTzs } from './ownerSummaryLines';

/**
 * The order here is the order of the exported cells, after the "No" column. Only a column with
 * isAmount can become a number cell in the export.
 */
export const POSTED_ACTIVITY_TABLE_COLUMNS: readonly TableColumn<OwnerPostedActivityRow>[] = [
  { label: 'Category', width: 80, textOf: ({ category }) => category },
  { label: 'Type', width: 130, textOf: ({ type }) => type },
  { label: 'Date', width: 92, textOf: ({ date }) => date },
  { label: 'Amount (TZS)', width: 120, isAmount: true, textOf: formatPostedAmount },
  { label: 'Truck', width: 96, textOf: ({ truck }) => truck },
  { label: 'Trip', width: 90, textOf: ({ trip }) => trip },
  { label: 'Route', width: 160, textOf: ({ route }) => route },
  { label: 'Customer', width: 130, textOf: ({ customer }) => customer },
  { label: 'Description', width: 150, textOf: ({ description }) => description },
];

/**
 * The name must be a key of the totals, so renaming a total without changing this list fails to
 * compile. The order is that of the lines in the export.
 */
const TOTALS: readonly (readonly [name: keyof PostedActivityTotals, label: string])[] = [
  ['income', 'Income (TZS)'],
  ['direct', 'Direct expenses (TZS)'],
  ['indirect', 'Indirect expenses (TZS)'],
  ['personal', 'Personal (TZS)'],
];

export function buildPostedActivityInformation(
  activity: OwnerPostedActivity,
  owner: string,
  range: string,
): readonly ReportRow[] {
  // A total that is null or undefined goes into its cell as NaN, not as 0, so that it can't pass
  // for a real total of zero.
  const totals = postedActivityTotals(activity);
  return [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['Owner', owner],
    ['Date range', range],
    ...TOTALS.map(([name, label]) => [label, amountCell(fmtTzs(totals[name]), totals[name] ?? Number.NaN)]),
    ['Line items', activity.rows.length],
  ];
}

export function buildPostedActivityTable({ rows }: OwnerPostedActivity): readonly ReportRow[] {
  return [
    ['No', ...POSTED_ACTIVITY_TABLE_COLUMNS.map(({ label }) => label)],
    ...rows.map((row, index) => [
      index + 1,
      ...POSTED_ACTIVITY_TABLE_COLUMNS.map(({ textOf, isAmount }): ReportCell => {
        // The heading says TZS, so only a row in TZS gets a number cell. An amount in another
        // currency stays plain text, and its number isn't passed on as shillings.
        return isAmount && row.currency === 'TZS' ? amountCell(textOf(row), row.amount) : textOf(row);
      }),
    ]),
  ];
}

/** Shares the booked activity as CSV text or as a PDF. */
export async function exportPostedActivity(
  format: 'csv' | 'pdf',
  activity: OwnerPostedActivity,
  owner: string,
  range: string,
): Promise<void> {
  const [information, lines] = [
    buildPostedActivityInformation(activity, owner, range),
    buildPostedActivityTable(activity),
  ];
  if (format === 'csv') {
    // A CSV text has no means of holding two tables, so line breaks set the facts apart from the
    // line items.
    const csv = `${formatReadableCsv(information)}\n\n${formatReadableCsv(lines)}`;
    return shareExportContent({ title: 'Posted activity export', csv }, 'csv');
  }
  const tables = [
    { heading: 'Report information', rows: information },
    { heading: 'Posted line items', rows: lines },
  ];
  const title = `Posted activity — ${owner}`;
  // Landscape gives more room to the ten columns: the row number and the nine of the column list.
  await shareExportContent(
    { title, tables, fileBase: `posted-activity-${owner}`, options: { landscape: true } },
    'pdf',
  );
}
