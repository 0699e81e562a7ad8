import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseRowTimeMs } from '@/records/expenses/lists/expenseDates';
import { fetchSupplierExpensesPage, SUPPLIER_EXPENSES_PAGE_SIZE } from '@/records/suppliers/supplierExpensesPage';
import { fetchSupplierFunds, type SupplierFunds } from '@/records/suppliers/supplierFunds';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import { type ExportDateRange, filterRecordsByStatementRange } from '@/reports/writers/exportDates';

import type { SupplierExpenseExportEntry } from './expenseTables';

export interface SupplierStatementExportData {
  readonly supplier: JsonRecord;
  readonly balance: SupplierFunds;
  /** Invoice payments that are listed under this supplier. */
  readonly transactions: readonly JsonRecord[];
  readonly expenses: readonly JsonRecord[];
  readonly orders: readonly JsonRecord[];
}

export const EXPENSE_DATE_FIELDS = ['expense_date', 'date', 'created_at', 'updated_at'];

const MOST_PAGES = 500;
const NAME = fieldList('supplier_name', 'name', 'label', 'id', 'supplier_id', 'uuid');

/**
 * Loads all expenses of a supplier, without duplicates. Throws if one page fails, because half a list would look
 * complete.
 */
export async function fetchAllSupplierExpenses(token: string, supplierId: string): Promise<readonly JsonRecord[]> {
  const { signal } = new AbortController();
  const expenses = new Map<string, JsonRecord>();
  let received = 0;
  for (let page = 0; page < MOST_PAGES; page += 1) {
    const { items, total } = await fetchSupplierExpensesPage(token, supplierId, { offset: received, signal });
    const before = expenses.size;
    for (const [index, expense] of items.entries()) {
      expenses.set(readExpenseId(expense) || `${received + index}`, expense);
    }
    received += items.length;
    // If the server sends no total, the list ends with a page of another size, or with one that brings no new expenses.
    const isEnd =
      total === null ? items.length !== SUPPLIER_EXPENSES_PAGE_SIZE || expenses.size === before : received >= total;
    if (items.length === 0 || isEnd) break;
  }
  return [...expenses.values()];
}

/** Loads the expenses of the given suppliers within the range of days, newest first. */
export async function fetchSupplierExpensesForModuleExport(
  token: string,
  suppliers: readonly JsonRecord[],
  range: ExportDateRange | null,
): Promise<readonly SupplierExpenseExportEntry[]> {
  const entries: SupplierExpenseExportEntry[] = [];
  for (const supplier of suppliers) {
    const id = readSupplierId(supplier);
    if (!id) continue;
    const supplierName = firstFilledText(supplier, NAME);
    const expenses = await fetchAllSupplierExpenses(token, id);
    const kept = filterRecordsByStatementRange(expenses, EXPENSE_DATE_FIELDS, range?.fromYmd, range?.toYmd);
    entries.push(...kept.map((expense) => ({ supplierName, expense })));
  }
  return entries
    .map((entry) => ({ entry, time: expenseRowTimeMs(entry.expense) }))
    .sort((a, b) => b.time - a.time)
    .map(({ entry }) => entry);
}

export async function loadSupplierStatementExportData(
  token: string,
  supplierId: string,
): Promise<SupplierStatementExportData> {
  const [supplier, balance, transactions, expenses, orders] = await Promise.all([
    fetchAuthedResource(apiPath`/suppliers/${supplierId}`, token),
    fetchSupplierFunds(token, supplierId),
    fetchCompleteList(token, apiPath`/transactions/suppliers/${supplierId}`),
    fetchAllSupplierExpenses(token, supplierId),
    fetchCompleteList(token, apiPath`/stock-orders/suppliers/${supplierId}`),
  ]);
  return { supplier: isJsonRecord(supplier) ? supplier : {}, balance, transactions, expenses, orders };
}
