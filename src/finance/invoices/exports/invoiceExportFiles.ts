import { runInSlices } from '@/core/actions/runInSlices';
import {
  buildInvoiceListSheet,
  buildInvoiceListSheetWithOverdueDays,
  type ExportVatTest,
  formatInvoiceListExportVatSetting,
} from '@/reports/invoices/invoiceListSheet';
import {
  buildInvoiceListExcelSheetsCustomerAllUnpaidTzsByRegistrationName,
  buildInvoiceListExcelSheetsSummaryByCustomer,
} from '@/reports/invoices/invoiceWorkbooks';
import type { ReportRow } from '@/reports/writers/reportModel';
import type { ExportRefusal, ExportTable, ListExportResult } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import {
  buildExportInfoTable,
  formatListDateFilter,
  formatQuotedCsv,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';

import { type InvoiceStatusFilter, invoiceSlice } from '../list/invoiceSlice';
import { createInvoiceExportVatCheck, getInvoiceExportVatMode } from './invoiceExportVat';
import { enrichInvoiceRowsForExport } from './wholeInvoices';

const STATUS_IN_WORDS: Readonly<Record<InvoiceStatusFilter, string>> = {
  all: 'All',
  unpaid: 'Unpaid only',
  paid: 'Paid only',
  not_submitted: 'Not submitted',
  submitted: 'Submitted',
  follow_up_due: 'Follow-up due',
};

const fileBase = (list: OpenList) => `invoices-${listTitleForFileName(list)}`;

export async function buildInvoiceCsv(list: OpenList): Promise<ListExportResult> {
  const exported = await shownInvoices(list);
  if ('refusal' in exported) return exported;
  const { invoices, hasVat } = exported;
  return { title: fileBase(list), csv: formatQuotedCsv(await runInSlices(buildInvoiceListSheet(invoices, hasVat))) };
}

export async function buildInvoiceListReport(list: OpenList): Promise<ListExportResult> {
  const exported = await shownInvoices(list);
  if ('refusal' in exported) return exported;
  const { invoices, hasVat, head } = exported;
  const rows = await runInSlices(buildInvoiceListSheet(invoices, hasVat));
  return {
    title: `Invoices — ${list.getSetup().props.title} (${invoices.length})`,
    fileBase: fileBase(list),
    tables: [head, { heading: 'Invoices', rows }],
    options: { landscape: true },
  };
}

export async function buildInvoiceWorkbook(list: OpenList): Promise<ListExportResult> {
  const exported = await shownInvoices(list, chosenCustomer);
  if ('refusal' in exported) return exported;
  const { invoices, hasVat, head, isOfOneCustomer } = exported;
  const build = isOfOneCustomer
    ? buildInvoiceListExcelSheetsCustomerAllUnpaidTzsByRegistrationName
    : buildInvoiceListExcelSheetsSummaryByCustomer;
  return { fileBase: fileBase(list), sheets: await runInSlices(build(invoices, hasVat, head.rows)) };
}

function chosenCustomer(list: OpenList): readonly ReportRow[] {
  const { invoiceCustomerFilterId: id, invoiceCustomerFilterText: name } = list.read(invoiceSlice);
  return id ? [['Customer', name.trim() || id]] : [];
}

/** Exports all overdue invoices, not only those that the reminder names. */
export async function buildOverdueInvoicesReport(list: OpenList, overdue: readonly Row[]): Promise<ListExportResult> {
  const scope = ['Scope', 'Unpaid invoices older than 30 days'];
  const { invoices, hasVat, head } = await exportedInvoices(list, overdue, scope);
  const rows = await runInSlices(buildInvoiceListSheetWithOverdueDays(invoices, hasVat));
  return {
    title: `Overdue invoices (>30d) — ${list.getSetup().props.title} (${invoices.length})`,
    fileBase: `invoices-overdue-30d-${listTitleForFileName(list)}`,
    tables: [
      { ...head, sheet: 'Report info' },
      { heading: 'Overdue invoices', rows },
    ],
    options: { landscape: true },
  };
}

interface ExportedInvoices {
  readonly invoices: readonly Row[];
  readonly hasVat: ExportVatTest;
  readonly head: ExportTable;
  /** True for all unpaid invoices of one customer. The workbook then groups them by registration name. */
  readonly isOfOneCustomer: boolean;
}

/** The invoices on screen, after all pages have loaded. Otherwise the file would be incomplete. */
async function shownInvoices(
  list: OpenList,
  factsOf: (list: OpenList) => readonly ReportRow[] = () => [],
): Promise<ExportedInvoices | ExportRefusal> {
  await loadEnd(list);
  const { loadError } = list.read(loadStateSlice);
  if (loadError) return { title: 'Export', refusal: loadError };
  return exportedInvoices(list, list.rows('visible'), ...factsOf(list));
}

/** Reads the filters before waiting for details, because the user may change them meanwhile. */
async function exportedInvoices(
  list: OpenList,
  rows: readonly Row[],
  ...facts: readonly ReportRow[]
): Promise<ExportedInvoices> {
  const hasVat = createInvoiceExportVatCheck(list);
  const head = invoiceHead(list, ...facts, ['Rows', rows.length]);
  const isOfOneCustomer = getInvoiceExportVatMode(list) === 'all_unpaid_tzs' && chosenCustomer(list).length > 0;
  return { invoices: await enrichInvoiceRowsForExport(list, rows), hasVat, head, isOfOneCustomer };
}

function loadEnd(list: OpenList): Promise<void> {
  return new Promise((resolve) => {
    const isOver = () => list.read(loadStateSlice).loading === null;
    if (isOver()) return resolve();
    const stop = list.subscribe(() => {
      if (!isOver()) return;
      stop();
      resolve();
    });
  });
}

function invoiceHead(list: OpenList, ...facts: readonly ReportRow[]) {
  const dates = formatListDateFilter(list);
  return buildExportInfoTable(
    list,
    ...(dates ? [['List date filter', dates]] : []),
    ['Status filter', STATUS_IN_WORDS[list.read(invoiceSlice).invoiceStatusFilter]],
    ['Export VAT (18%)', formatInvoiceListExportVatSetting(getInvoiceExportVatMode(list))],
    ...facts,
  );
}
