import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import type { ExpenseTotals } from '@/records/expenses/expenseAmounts';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

const OPTIONS = { timeoutMs: 120_000 };
const SUPPLIER_ID = fieldList('supplier_id', 'id');

export async function fetchSuppliersModuleExpenseRollup(token: string): Promise<ExpenseTotals> {
  const reply = await fetchAuthedResource('/expenses/suppliers-module-rollup', token, OPTIONS);
  if (!isJsonRecord(reply) || !holdsTotals(reply)) throw new Error("Couldn't load the totals.");
  return totalsOf(reply);
}

export async function fetchSuppliersPerSupplierExpenseRollup(
  token: string,
): Promise<ReadonlyMap<string, ExpenseTotals>> {
  const rows = await fetchCompleteList(token, '/expenses/suppliers-expense-rollup-by-supplier', OPTIONS);
  const rollups = rows.map((row) => [firstFilledText(row, SUPPLIER_ID), totalsOf(row)] as const);
  return new Map(rollups.filter(([supplierId]) => supplierId !== ''));
}

function holdsTotals({ total, paid, unpaid }: JsonRecord): boolean {
  return [total, paid, unpaid].some((value) => value !== undefined && value !== null);
}

function totalsOf({ total, paid, unpaid }: JsonRecord): ExpenseTotals {
  return {
    total: parseMoneyDigitsOnly(total),
    paid: parseMoneyDigitsOnly(paid),
    unpaid: parseMoneyDigitsOnly(unpaid),
  };
}
