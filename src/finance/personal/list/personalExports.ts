import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { MatchingExportRows } from '@/core/server-calls/matchingRows';
import { fetchPersonalFinanceListPaged } from '@/core/server-calls/pagedLists';
import { readPersonalFinanceOwnerDisplayName, readPersonalFinanceOwnerId } from '@/records/expenses/personalOwner';
import { enrichPersonalFinanceItemWithRefs } from '@/records/expenses/personalRefs';
import { buildPersonalFinanceListSheet } from '@/reports/personal/personalFinanceSheet';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow, ReportWorkbookFile } from '@/reports/writers/reportModel';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import {
  csvLines,
  dateFilterInWords,
  exportHead,
  matchingExports,
  titleInFileName,
} from '@/resource-list/exports/exportParts';
import { generalPicture } from '@/resource-list/exports/generalExports';

import { personalNames } from './personalNames';
import { personalSlice } from './personalSlice';
import { personalSource } from './personalSource';

/** Every record that matches the filters, also those that the list hasn't loaded yet. */
async function resolvePersonalExportRows(list: OpenList): Promise<MatchingExportRows> {
  const { flags, session } = list.opening();
  const visible = list.rows('visible');
  if (!session.token || !flags.isPersonalListExact) {
    return { rows: visible, matched: visible.length, truncated: false };
  }
  const { search, ownerId, from, to } = personalSource.filters?.(list) ?? {};
  const filters = { kind: flags.personalKind, search, ownerId, from, to };
  const { rows, complete, paging } = await fetchPersonalFinanceListPaged(session.token, {
    ...filters,
    limit: 200,
    maxPages: 40,
  });
  const names = personalNames(list);
  return {
    rows: rows.map((row) => enrichPersonalFinanceItemWithRefs(row, names)),
    matched: Math.max(paging?.matched ?? 0, rows.length),
    truncated: !complete,
  };
}

function personalExportFilterLines(list: OpenList, { rows, matched, truncated }: MatchingExportRows) {
  const { personalOwnerFilterId: ownerId, personalOwnerFilterLabel: owner } = list.read(personalSlice);
  const { totals } = list.read(loadSlice).paging ?? {};
  const isPaged = list.opening().flags.isPersonalListExact;
  const whole = truncated
    ? `matching filter (stopped at ${formatWhole(rows.length)} of ${formatWhole(matched)})`
    : `all matching (${formatWhole(matched)})`;
  return exportHead(
    list,
    ['Owner', ownerId ? owner.trim() || ownerId : '(all owners)'],
    ['Description search', list.read(viewSlice).query.trim() || '(none)'],
    ['List date filter', dateFilterInWords(list)],
    ['Scope', isPaged ? whole : 'this page'],
    ['Rows in this file', rows.length],
    ['Matching in this filter', matched],
    [
      'Matching totals',
      totals?.tzs === undefined
        ? '(see file rows)'
        : `${formatMoneyWhole(totals.tzs)} · ${formatMoneyWhole(totals.usd ?? 0, 'USD')}`,
    ],
  );
}

function sheetOf(list: OpenList, rows: readonly JsonRecord[]): readonly ReportRow[] {
  return buildPersonalFinanceListSheet(rows, list.opening().props.primaryKey ?? 'description', personalNames(list));
}

const inFileName = (label: string) => label.toLowerCase().replace(/\s+/g, '-');

function reportOf(list: OpenList, exported: MatchingExportRows): ExportContent {
  const { props, flags } = list.opening();
  const label = flags.personalRecordLabel;
  return {
    title: `${label} — ${props.title} (${exported.rows.length})`,
    fileBase: `${inFileName(label)}-${props.title}`,
    tables: [
      { ...personalExportFilterLines(list, exported), sheet: 'Report info' },
      { heading: `${label} (matching filters)`, sheet: label, rows: sheetOf(list, exported.rows) },
    ],
  };
}

function csvOf(list: OpenList, exported: MatchingExportRows) {
  const [, ...head] = personalExportFilterLines(list, exported).rows;
  const kind = list.opening().flags.personalRecordLabel.replace(/\s+/g, '_');
  return {
    title: `${kind}-${titleInFileName(list)}`,
    csv: csvLines([...head, ...sheetOf(list, exported.rows)]),
  };
}

function workbooksByOwner(list: OpenList, exported: MatchingExportRows) {
  const label = list.opening().flags.personalRecordLabel;
  const groups = new Map<string, JsonRecord[]>();
  for (const row of exported.rows) {
    const owner = readPersonalFinanceOwnerId(row);
    const group = groups.get(owner);
    if (group) group.push(row);
    else groups.set(owner, [row]);
  }
  if (groups.size === 0) return { title: 'Export', refusal: 'No rows to export for the current filters.' };
  const dates = dateFilterInWords(list);
  const search = list.read(viewSlice).query.trim();
  const workbooks = [...groups].map(([ownerId, rows]): ReportWorkbookFile => {
    const name = (ownerId && readPersonalFinanceOwnerDisplayName(rows[0] ?? {}, personalNames(list))) || ownerId;
    const owner = fieldText(name) || 'Unknown owner';
    const head = exportHead(
      list,
      ['Owner', owner],
      ...(dates ? [['List date filter', dates]] : []),
      ...(search ? [['Description search', search]] : []),
      ['Rows', rows.length],
      ['Matching in this filter', exported.matched],
    );
    return {
      name: safeExportFileBase(`${label}-${owner}`),
      sheets: [
        { name: 'Report info', rows: head.rows },
        { name: label, rows: sheetOf(list, rows) },
      ],
    };
  });
  return { fileBase: `${inFileName(label)}-by-owner`, workbooks };
}

const exportOf = matchingExports(resolvePersonalExportRows);

export const personalExports: readonly ListExport[] = [
  exportOf('CSV', { format: 'csv', label: 'Export CSV' }, csvOf),
  exportOf('PDF', { format: 'pdf', label: 'Export PDF' }, reportOf),
  exportOf('Excel file', { format: 'xlsx', label: 'Export Excel' }, reportOf),
  exportOf(
    'ZIP',
    { format: 'zip', label: 'Export by owner ZIP', failure: 'Unable to create owner ZIP.' },
    workbooksByOwner,
  ),
  generalPicture,
];
