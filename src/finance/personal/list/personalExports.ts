import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import {
  readPersonalFinanceOwnerDisplayName,
  readPersonalFinanceOwnerId,
} from '@/records/expenses/personal/personalOwner';
import { buildPersonalFinanceListSheet } from '@/reports/personal/personalFinanceSheet';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow, ReportWorkbookFile } from '@/reports/writers/reportModel';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { loadAllMatchingRows, type MatchingRows } from '@/resource-list/engine/matchingRows';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import {
  buildExportInfoTable,
  createMatchingExportBuilder,
  formatExportScope,
  formatListDateFilter,
  formatQuotedCsv,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalPictureExport } from '@/resource-list/exports/generalExports';

import { isPersonalListExact, personalRecordLabel } from './personalLists';
import { getPersonalNameLookups } from './personalNames';
import { personalSlice } from './personalSlice';

function personalExportFilterLines(list: OpenList, found: MatchingRows) {
  const { personalOwnerFilterId: ownerId, personalOwnerFilterLabel: owner } = list.read(personalSlice);
  const { totals } = list.read(loadStateSlice).paging ?? {};
  const isPaged = isPersonalListExact(list.getSetup().flags);
  return buildExportInfoTable(
    list,
    ['Owner', ownerId ? owner.trim() || ownerId : '(all owners)'],
    ['Description search', list.read(viewStateSlice).query.trim() || '(none)'],
    ['List date filter', formatListDateFilter(list)],
    ['Scope', isPaged ? formatExportScope(found) : 'this page'],
    ['Rows in this file', found.rows.length],
    ['Matching in this filter', found.matched],
    [
      'Matching totals',
      totals?.tzs === undefined
        ? '(see file rows)'
        : `${formatMoneyWhole(totals.tzs)} · ${formatMoneyWhole(totals.usd ?? 0, 'USD')}`,
    ],
  );
}

function sheetOf(list: OpenList, rows: readonly JsonRecord[]): readonly ReportRow[] {
  return buildPersonalFinanceListSheet(
    rows,
    list.getSetup().props.primaryKey ?? 'description',
    getPersonalNameLookups(list),
  );
}

const inFileName = (label: string) => label.toLowerCase().replace(/\s+/g, '-');

function reportOf(list: OpenList, exported: MatchingRows): ExportContent {
  const { props, flags } = list.getSetup();
  const label = personalRecordLabel(flags);
  return {
    title: `${label} — ${props.title} (${exported.rows.length})`,
    fileBase: `${inFileName(label)}-${props.title}`,
    tables: [
      { ...personalExportFilterLines(list, exported), sheet: 'Report info' },
      { heading: label, rows: sheetOf(list, exported.rows) },
    ],
  };
}

function csvOf(list: OpenList, exported: MatchingRows) {
  const [, ...head] = personalExportFilterLines(list, exported).rows;
  const kind = personalRecordLabel(list.getSetup().flags).replace(/\s+/g, '_');
  return {
    title: `${kind}-${listTitleForFileName(list)}`,
    csv: formatQuotedCsv([...head, ...sheetOf(list, exported.rows)]),
  };
}

function workbooksByOwner(list: OpenList, exported: MatchingRows) {
  const label = personalRecordLabel(list.getSetup().flags);
  const groups = new Map<string, JsonRecord[]>();
  for (const row of exported.rows) {
    const owner = readPersonalFinanceOwnerId(row);
    const group = groups.get(owner);
    if (group) group.push(row);
    else groups.set(owner, [row]);
  }
  if (groups.size === 0) return { title: 'Export', refusal: 'No rows to export for the current filters.' };
  const dates = formatListDateFilter(list);
  const search = list.read(viewStateSlice).query.trim();
  const workbooks = [...groups].map(([ownerId, rows]): ReportWorkbookFile => {
    const name =
      (ownerId && readPersonalFinanceOwnerDisplayName(rows[0] ?? {}, getPersonalNameLookups(list))) || ownerId;
    const owner = fieldText(name) || 'Unknown owner';
    const head = buildExportInfoTable(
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

const exportOf = createMatchingExportBuilder(loadAllMatchingRows);

export const personalExports: readonly ListExport[] = [
  exportOf('CSV', { format: 'csv', label: 'Export CSV' }, csvOf),
  exportOf('PDF', { format: 'pdf', label: 'Export PDF' }, reportOf),
  exportOf('Excel file', { format: 'xlsx', label: 'Export Excel' }, reportOf),
  exportOf(
    'ZIP',
    { format: 'zip', label: 'Export by owner ZIP', failure: 'Unable to create owner ZIP.' },
    workbooksByOwner,
  ),
  generalPictureExport,
];
