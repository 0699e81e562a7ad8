import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { ChangedByColleagueError, LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { formatDeviceNumber, formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { fetchExpensesListPaged } from '@/core/server-calls/pagedLists';
import { readTruckIdFromRow } from '@/records/registrations/truckOfRow';

import { type ExpenseRecord, readExpense } from '../expense';
import { readExpenseId } from '../expenseId';
import { type ExpenseValues, hasDifferentAmounts } from './buildExpenseCorrection';

interface OpenCorrection {
  readonly expense: JsonRecord;
  readonly opened: ExpenseValues;
  readonly typed: ExpenseValues;
  /** The values of an expense, as the form reads them when it's opened. */
  valuesOf(expense: JsonRecord): ExpenseValues;
  /** Gets the expense with its new amounts, and the amounts as text. The form must compare with these from now on. */
  compareWith(latest: JsonRecord, newAmounts: string): void;
}

/**
 * Call this before you send a correction. Quantity, unit price and total are sent together, and so are the account and
 * its dollars, so an old form could undo a colleague's correction. If it would, this throws and nothing may be sent. The
 * next "Save" goes through. If the expense can't be found, the server decides.
 */
export async function requireUnchangedAmounts(token: string, correction: OpenCorrection): Promise<void> {
  const { expense, opened, typed, valuesOf, compareWith } = correction;
  if (!hasDifferentAmounts(opened, typed)) return;
  const found = await latestExpense(token, expense).catch(() => {
    throw new Error(LATEST_NOT_LOADED);
  });
  if (!found) return;
  const record = readExpense(found);
  const { quantity: item_number, unitPrice: item_price, total: total_amount } = record;
  const [payer, earlierPayer] = [record, readExpense(expense)].map((each) => each.supplierId || each.accountId);
  // Some lists leave out who pays.
  const isPayerKnown = record.accountDollars !== null || (payer !== '' && payer !== earlierPayer);
  const latest = { ...expense, item_number, item_price, total_amount, ...(isPayerKnown && buildPayerFields(record)) };
  const values = valuesOf(latest);
  if (!hasDifferentAmounts(opened, values) || !hasDifferentAmounts(values, typed)) return;
  const amount = amountsText(record);
  compareWith(latest, amount);
  throw new ChangedByColleagueError({ amount });
}

/** Either a supplier or an account pays, with the dollars that a dollar account pays. */
function buildPayerFields(record: ExpenseRecord): JsonRecord {
  return {
    supplier_id: record.supplierId,
    supplier: null,
    supplier_name: record.supplierName,
    account_id: record.accountId,
    account: null,
    account_name: record.accountLabel,
    fx_tzs_per_usd: record.rate,
    exchange_rate_tzs_per_usd: null,
    account_book_amount: record.accountDollars,
  };
}

/** The server can't send a single expense. The list of its truck is the shortest that contains it. */
async function latestExpense(token: string, expense: JsonRecord): Promise<JsonRecord | undefined> {
  const id = readExpenseId(expense);
  const findIn = (rows: readonly JsonRecord[]) => rows.find((row) => readExpenseId(row) === id);
  const truckId = readTruckIdFromRow(expense);
  if (truckId) {
    return findIn(normalizeApiListResponse(await fetchAuthedResource(apiPath`/expenses/trucks/${truckId}`, token)));
  }
  const search = new AbortController();
  const { rows } = await fetchExpensesListPaged(token, {
    includeQa: true,
    limit: 200,
    maxPages: 20,
    signal: search.signal,
    onPage: (page) => findIn(page.rows) && search.abort(),
  });
  return findIn(rows);
}

/** Such as "TZS 300,000 (2 × 150,000)". */
function amountsText({ quantity, unitPrice, total }: ExpenseRecord): string {
  const sum = formatMoneyWhole(total ?? 0);
  if (!quantity || quantity === 1 || !unitPrice) return sum;
  return `${sum} (${formatDeviceNumber(quantity, 0, 3)} × ${formatWhole(unitPrice)})`;
}
