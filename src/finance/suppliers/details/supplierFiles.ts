import { fieldText } from '@/core/json/jsonRecord';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import { buildExpensesSection, filterSupplierExpensesByPayStatusExport } from '@/reports/suppliers/expenseTables';
import { buildSupplierStatementSections } from '@/reports/suppliers/supplierStatement';
import { loadSupplierStatementExportData } from '@/reports/suppliers/supplierStatementData';
import type { ListExport, ListExportResult } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { REVERSED_RANGE_MESSAGE } from '@/resource-list/engine/dateFilter';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { runExport } from '@/resource-list/exports/runExport';

import { filterSupplierLedgerRows } from '../ledger/ledgerRows';
import { loadAllSupplierExpenses } from '../ledger/supplierLedger';
import { getSupplierPanel } from '../ledger/supplierPanelSlice';
import { supplierExportRange } from '../list/supplierExportRange';
import { buildSupplierDraft, readSupplierName } from '../records/supplierForm';
import { getSupplierDetail } from './supplierDetail';

export type SupplierFileFormat = 'pdf' | 'xlsx';

/** Covers the dates chosen in the supplier's details, or else in the list. */
export async function exportSupplierStatement(
  list: OpenList,
  supplier: Row,
  format: SupplierFileFormat,
): Promise<void> {
  const wanted: ListExport = { format, buildContent: (open) => statementOf(open, supplier) };
  await runExport(list, wanted);
}

async function statementOf(list: OpenList, supplier: Row): Promise<ListExportResult> {
  const id = readSupplierId(supplier);
  const { token } = list.getSetup().session;
  if (!token) return { title: 'Export', refusal: 'Not signed in.' };
  if (!id) return { title: 'Export', refusal: 'Supplier id missing.' };
  const range = supplierExportRange(getSupplierDetail(list, id), list.read(viewStateSlice).listDateFilter);
  if (!range) return { title: 'Date range', refusal: REVERSED_RANGE_MESSAGE };
  const data = await loadSupplierStatementExportData(token, id);
  const current = { ...supplier, ...data.supplier };
  const { phone_number: phone, email, location } = buildSupplierDraft(current);
  const name = readSupplierName(current) || id;
  const profile = { name, phone, email, location, status: fieldText(current.status) };
  return {
    title: `Supplier statement — ${name}`,
    fileBase: `${name.replace(/\s+/g, '_')}-supplier-statement`,
    tables: buildSupplierStatementSections(profile, data, range),
    options: { landscape: true, compactUuids: true },
  };
}

/** Exports all expenses that match the panel's filters, not only those on screen. */
export async function exportSupplierExpenses(list: OpenList, supplier: Row, format: SupplierFileFormat): Promise<void> {
  await runExport(list, { format, buildContent: (open) => expensesOf(open, supplier) });
}

async function expensesOf(list: OpenList, supplier: Row): Promise<ListExportResult> {
  const id = readSupplierId(supplier);
  // A colleague may have paid some expenses since the panel has loaded them.
  const { rows, isComplete, error } = await loadAllSupplierExpenses(list, id, { forced: true });
  if (!isComplete) return { title: 'Export failed', refusal: error || "Couldn't load all expenses. Try again." };
  const panel = getSupplierPanel(list, id);
  const label = panel.payStatus === 'all' ? '' : panel.payStatus;
  const shown = filterSupplierExpensesByPayStatusExport(filterSupplierLedgerRows(rows, panel), panel.payStatus);
  const name = readSupplierName(supplier) || 'Supplier';
  return {
    title: `Supplier expenses — ${name}${label && ` (${label})`}`,
    fileBase: `${name.replace(/\s+/g, '_')}-expenses-${panel.payStatus}`,
    tables: [{ ...buildExpensesSection(shown, label), sheet: label || 'Expenses' }],
    options: { landscape: true },
  };
}
