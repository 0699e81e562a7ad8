/*
 * Loads the expenses or monthly costs of one truck, whichever way the server can list them. Both
 * loaders share one loop that tries three requests in turn and stops at the first that yields
 * rows. The list of the whole company comes last and is filtered here by truck id or plate. The
 * rows found then get the names of the records they refer to.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { enrichExpenseRowWithRefs, loadExpenseRefLookups } from '@/records/expenses/lists/expenseLookups';
import { expenseMatchesTruckPlateQuery } from '@/records/expenses/lists/expenseSearch';

/** A truck's expenses on its routes. Fails only if the server doesn't answer at all. */
export function loadTruckRouteExpenses(token: string, truckId: string, plate = ''): Promise<readonly JsonRecord[]> {
  return loadWithTruckFallback(token, '/expenses', truckId, plate);
}

/** A truck's monthly costs. */
export function loadTruckIndirectExpenses(token: string, truckId: string, plate = ''): Promise<readonly JsonRecord[]> {
  return loadWithTruckFallback(token, '/monthly-expenses', truckId, plate);
}

/** Not every server can list one truck's expenses, so this tries other requests until one returns some. */
async function loadWithTruckFallback(
  token: string,
  family: '/expenses' | '/monthly-expenses',
  truckId: string,
  plate: string,
): Promise<readonly JsonRecord[]> {
  // From narrow to wide. Only the last list is filtered below, by its place, so another request
  // must go before it.
  const ways = [
    family + apiPath`/trucks/${truckId}`,
    `${family}?${new URLSearchParams({ truck_id: truckId.trim(), limit: '1000' })}`,
    `${family}?limit=1000`,
  ];
  let failure: unknown;
  let hasAnswer = false;
  for (const [place, path] of ways.entries()) {
    try {
      const rows = normalizeApiListResponse(await fetchAuthedResource(path, token));
      hasAnswer = true;
      const isOfCompany = place === ways.length - 1;
      const found = isOfCompany ? rows.filter((row) => expenseRowBelongsToTruck(row, truckId, plate)) : rows;
      // An empty list doesn't end the loop, as a wider request may still find rows.
      if (found.length > 0) return await withNames(found, token);
    } catch (error) {
      failure = error;
    }
  }
  // One empty answer and two failed requests give an empty list. Three failed requests throw the
  // last error.
  if (!hasAnswer) throw failure;
  return [];
}

async function withNames(expenses: readonly JsonRecord[], token: string): Promise<readonly JsonRecord[]> {
  // Loaded once for the whole list, and only when there are rows to name.
  const lookups = await loadExpenseRefLookups(token);
  return expenses.map((expense) => enrichExpenseRowWithRefs(expense, lookups));
}

export function expenseRowBelongsToTruck(expense: JsonRecord, truckId: string, plate = ''): boolean {
  const id = truckId.trim();
  // Without this, a blank id would equal the empty text of an expense that has no truck id.
  if (!id) return false;
  if ([expense.truck_id, expense.truckId].some((value) => fieldText(value) === id)) return true;
  // An empty plate would match every expense of the company.
  return plate.trim() !== '' && expenseMatchesTruckPlateQuery(expense, plate);
}
