/*
 * Loads the rows of a module and puts them in a file, or shows the first few in the chat. The
 * handlers share one course: moduleExportRefusal checks the request, loadModuleRows reads the
 * rows, and the list is cut to MOST_ROWS while the full number is kept as found. The module list
 * goes straight to shareRows; the data handlers build a snapshot first, which can be exported
 * again without another load. The files themselves are made in shareRows, which adds a table of
 * information to the list.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { findModule } from '@/navigation/modules/registry';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { type ReportRow, type ReportSection, reportCellText } from '@/reports/writers/reportModel';
import type { SharedFileFormat } from '@/reports/writers/shareReportTables';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { AssistantActionResult } from '../actions/actionResult';
import type { AssistantDataSnapshot } from '../actions/dataSnapshot';
import { moduleTitle } from '../actions/moduleAccess';
import type { ReportFormat } from '../requests/assistantAction';
import {
  buildActionPreview,
  buildRefusedPreview,
  createExportHandler,
  REPORT_FORMAT_LABELS,
} from './createExportHandler';
import { buildGenericModuleListSheet } from './dataTable';
import { buildShortInvoiceTable } from './invoiceExports';
import { loadModuleRows, type ModuleRequest, moduleExportRefusal, type NoRowsTexts } from './moduleRows';

/**
 * Loaded on first use. Excel and CSV exports don't need it, because tableFor builds their sheet
 * without it.
 */
const paper = lazyCode(() => import('./buildPrintedTable'));

/**
 * The cut comes after loading, so it shortens the file but not the request, and the full number is
 * still known for the notes.
 */
const MOST_ROWS = 500;
/**
 * Excel accepts at most 31 characters in a sheet name, so a long title has to be cut.
 */
const LONGEST_SHEET_NAME = 28;
const SHOWN_ROWS = 5;
const SHOWN_COLUMNS = 3;
const SIGN_IN = 'Tafadhali ingia tena ili ku-export.';
const DATA_CHIPS = ['Export PDF', 'Toa Excel', 'CSV', 'Picha'];

/**
 * Here and in DATA_TEXTS, an empty search picks the sentence that mentions no filter. The refusal
 * and the empty result of one handler must use the same set, or its answers change language.
 */
const LIST_TEXTS: NoRowsTexts = {
  special: (title) => `${title} uses a special export screen — open it from Menu.`,
  hidden: (title) => `Your role cannot access ${title}.`,
  noList: (title) => `${title} has no list endpoint to export.`,
  nothing: (title, search) => (search ? `No rows in ${title} matched "${search}".` : `No data in ${title} to export.`),
};
const DATA_TEXTS: NoRowsTexts = {
  special: (title) => `${title} ina export maalum — fungua kutoka Menu.`,
  hidden: (title) => `Huna ruhusa ya ${title}.`,
  noList: (title) => `${title} haina data list.`,
  nothing: (title, search) =>
    search ? `Hakuna data katika ${title} kwa "${search}".` : `Hakuna data katika ${title}.`,
};

interface SharedRows extends ModuleRequest {
  readonly title: string;
  readonly fileBase: string;
  /**
   * shareRows writes all of these and doesn't apply MOST_ROWS itself; a caller that wants a
   * shorter file cuts them first.
   */
  readonly rows: readonly JsonRecord[];
  /** Number of rows before the list was shortened. */
  readonly found: number;
}

/** A table that begins with the most useful columns. */
async function shortTable(moduleId: ModuleId, rows: readonly JsonRecord[]): Promise<readonly ReportRow[]> {
  return moduleId === 'invoices' ? buildShortInvoiceTable(rows) : (await paper.load()).buildReadableRows(rows);
}

/** Creates and shares the file. Returns the format that it really has. */
async function shareRows(shared: SharedRows, format: ReportFormat): Promise<SharedFileFormat> {
  const { title, moduleId, searchQuery = '', invoiceFilter, rows, found } = shared;
  // With 1200 rows found and 500 kept, the note reads "Showing first 500 of 1200 rows." When both
  // numbers are equal, there is no note.
  const count = rows.length;
  // The endpoint is a technical detail, so it is listed in Excel and CSV files but left out of
  // PDFs and pictures.
  const isForPeople = format === 'pdf' || format === 'picture';
  const information = [
    ['Field', 'Value'],
    ['Module', moduleTitle(moduleId)],
    ...(isForPeople ? [] : [['Endpoint', findModule(moduleId).endpoint]]),
    ['Generated', formatExportGeneratedDate()],
    ['Rows exported', count],
    ...(found > count ? [['Note', `Showing first ${count} of ${found} rows.`]] : []),
    ...(searchQuery ? [['Filter', searchQuery]] : []),
    ...(invoiceFilter ? [['Invoice filter', invoiceFilter]] : []),
  ];
  const about = { heading: 'Report information', sheet: 'Info', rows: information };
  const table = await tableFor(format, moduleId, rows);
  const list = { heading: title, sheet: title.slice(0, LONGEST_SHEET_NAME), ...table };
  // A picture shows only the first lines, so the list comes first.
  const tables = format === 'picture' ? [list, about] : [about, list];
  const { shareTables } = await reportWriters.load();
  const options = { compactUuids: true };
  // The search goes into the name if there is one, otherwise fileBase does: invoices without a
  // search give "invoices-list" from the list export and "invoices-data" from a snapshot.
  return shareTables(`${title} (${count})`, tables, `${moduleId}-${searchQuery || shared.fileBase}`, format, options);
}

/** PDFs and pictures contain only columns that people read. Excel and CSV files contain all. */
async function tableFor(
  format: ReportFormat,
  moduleId: ModuleId,
  rows: readonly JsonRecord[],
): Promise<Pick<ReportSection, 'rows' | 'note'>> {
  // This has to come before the general case, which would give a picture of invoices the same
  // printed table as a PDF.
  if (format === 'picture' && moduleId === 'invoices') return { rows: await buildShortInvoiceTable(rows) };
  const isForPeople = format === 'pdf' || format === 'picture';
  return isForPeople ? (await paper.load()).buildPrintedTable(rows) : { rows: buildGenericModuleListSheet(rows) };
}

/** Exports the list of any module. */
export const moduleListExportHandler = createExportHandler<'export_module_list'>({
  refusal: (request, options) => moduleExportRefusal(request, options, LIST_TEXTS),
  async preview(request, token) {
    const { moduleId, searchQuery = '', format } = request;
    // Everything is loaded just to count it, since the search and the days are applied here in the
    // app and not by the server.
    const { length: count } = await loadModuleRows(token, request);
    const title = moduleTitle(moduleId);
    if (count === 0) return buildRefusedPreview(LIST_TEXTS.nothing(title, searchQuery));
    // With 1200 rows the second line reads "Rows: 500 (first 500 of 1200)", with 80 it reads
    // "Rows: 80".
    return buildActionPreview(
      `Nita-export orodha ya ${title}:`,
      `Rows: ${count > MOST_ROWS ? `${MOST_ROWS} (first ${MOST_ROWS} of ${count})` : count}`,
      searchQuery && `Filter: ${searchQuery}`,
      `Format: ${REPORT_FORMAT_LABELS[format]}`,
    );
  },
  async run(request, token) {
    const { moduleId, searchQuery = '', format } = request;
    // Loaded anew, not taken over from the preview. The list may have changed in between, so the
    // empty case is handled here too.
    const found = await loadModuleRows(token, request);
    const title = moduleTitle(moduleId);
    if (found.length === 0) return { message: LIST_TEXTS.nothing(title, searchQuery) };
    const rows = found.slice(0, MOST_ROWS);
    const shown = searchQuery ? `${title} — ${searchQuery}` : title;
    // The rest of the request is spread in so that shareRows can list the search and the invoice
    // filter. The title after it already contains the search.
    const shared = await shareRows({ ...request, title: shown, fileBase: 'list', rows, found: found.length }, format);
    const of = found.length > rows.length ? ` of ${found.length}` : '';
    return { message: `Exported ${rows.length}${of} row(s) from ${title} as ${shared}.`, exported: true };
  },
});

/** Loads the rows that a user has asked for. Returns a sentence if there are none. */
async function fetchFlexibleModuleData(request: ModuleRequest, token: string): Promise<AssistantDataSnapshot | string> {
  const { moduleId, searchQuery = '', invoiceFilter } = request;
  const rows = await loadModuleRows(token, request);
  const title = moduleTitle(moduleId);
  // A string in place of a snapshot is the finished answer; both callers test for it with typeof
  // before they use any rows.
  if (rows.length === 0) return DATA_TEXTS.nothing(title, searchQuery);
  return {
    title: joinFilled([title, invoiceFilter, searchQuery], ' — '),
    moduleId,
    endpoint: findModule(moduleId).endpoint,
    rows: rows.slice(0, MOST_ROWS),
    found: rows.length,
    searchQuery: searchQuery || undefined,
    invoiceFilter,
    fetchedAt: new Date().toISOString(),
  };
}

/**
 * Builds the table from the first SHOWN_ROWS rows only. For 12 rows it prints five lines and then
 * "… na mstari 7 zaidi."
 */
async function formatDataPreviewMessage(snapshot: AssistantDataSnapshot): Promise<string> {
  const { title, moduleId, rows, found = rows.length, searchQuery, invoiceFilter } = snapshot;
  const count = rows.length;
  // The first row of the table holds the column names. The default keeps an empty table from
  // failing below.
  const [header = [], ...lines] = await shortTable(moduleId, rows.slice(0, SHOWN_ROWS));
  const shown = header.slice(0, SHOWN_COLUMNS);
  // Names and cells are paired by position, so each line must have the same column order as the
  // header.
  const lineOf = (cells: ReportRow) => shown.map((name, at) => `${reportCellText(name)}: ${reportCellText(cells[at])}`);
  const of = found > count ? ` kati ya ${found}` : '';
  return [
    `📊 ${title} — ${count} mstari${of}`,
    ...(searchQuery ? [`Chujio: "${searchQuery}"`] : []),
    ...(invoiceFilter ? [`Hali: ${invoiceFilter}`] : []),
    'Muhtasari:',
    ...lines.map((cells) => `• ${lineOf(cells).join(' · ')}`),
    ...(count > SHOWN_ROWS ? ['', `… na mstari ${count - SHOWN_ROWS} zaidi.`] : []),
    '',
    '',
    '📤 Export — chagua format:',
    '"Export PDF" · "Toa Excel" · "CSV" · "Picha"',
  ].join('\n');
}

/** Exports rows that the chat has loaded earlier. */
export async function exportAssistantDataSnapshot(
  snapshot: AssistantDataSnapshot,
  format: ReportFormat,
): Promise<AssistantActionResult> {
  // A snapshot without found counts as complete, so neither the file nor the message speaks of
  // rows left out.
  const { title, rows, found = rows.length } = snapshot;
  if (rows.length === 0) return { message: `Hakuna data ya ku-export (${title}).` };
  const shared = await shareRows({ ...snapshot, fileBase: 'data', found }, format);
  // Looked up by the format that shareRows returned, not by the one asked for, so the message
  // names the file that was really made.
  const kind = { picture: 'picha', CSV: 'CSV', XLSX: 'Excel', PDF: 'PDF' }[shared];
  const of = found > rows.length ? ` kati ya ${found}` : '';
  return {
    message: `✓ ${rows.length}${of} mstari kutoka ${title} — ime-export kama ${kind}.`,
    exported: true,
    suggestions: DATA_CHIPS,
  };
}

/** Shows the first rows in the chat and saves the others for a later export. */
export const dataPreviewHandler = createExportHandler<'fetch_data'>({
  signIn: 'Tafadhali ingia tena.',
  refusal: (request, options) => moduleExportRefusal(request, options, DATA_TEXTS),
  async run(request, token) {
    const dataSnapshot = await fetchFlexibleModuleData(request, token);
    if (typeof dataSnapshot === 'string') return { message: dataSnapshot };
    // The snapshot goes back with the message, and it holds up to MOST_ROWS rows although the text
    // shows only a few.
    return { message: await formatDataPreviewMessage(dataSnapshot), suggestions: DATA_CHIPS, dataSnapshot };
  },
});

export const dataExportHandler = createExportHandler<'export_data'>({
  signIn: SIGN_IN,
  refusal: (request, options) => moduleExportRefusal(request, options, DATA_TEXTS),
  async run(request, token) {
    const dataSnapshot = await fetchFlexibleModuleData(request, token);
    if (typeof dataSnapshot === 'string') return { message: dataSnapshot };
    // The snapshot is returned beside the result of the export, so the same rows can go out again
    // in another format.
    return { ...(await exportAssistantDataSnapshot(dataSnapshot, request.format)), dataSnapshot };
  },
});
