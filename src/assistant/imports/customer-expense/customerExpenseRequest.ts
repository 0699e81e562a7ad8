import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { fetchExpensesListPaged } from '@/core/server-calls/pagedLists';
import { removeGeneratedDescription } from '@/records/documents/expenseFileRow';
import { isFuelLabel } from '@/records/documents/fuelWords';
import { readExpense } from '@/records/expenses/expense';

import type { CustomerExpenseDraft } from './expenseDraft';
import type { ResolvedExpense } from './expenseResolution';

const LONGEST_KEY = 120;

/** Tells costs of the same day and price apart, such as a truck wash and a seal. */
function whatFor({ expenseTypeLabel, description = '' }: CustomerExpenseDraft): readonly string[] {
  return isFuelLabel(expenseTypeLabel) ? [] : [description.trim()];
}

const noteOf = ({ draft, type }: ResolvedExpense) =>
  removeGeneratedDescription(draft.description ?? '') || type?.label || 'Customer invoice expense';

/** What a yes will send. The summary shows the same values. */
export function buildCustomerExpenseRequest(resolved: ResolvedExpense): JsonRecord | undefined {
  const { draft, route, type, invoice } = resolved;
  if (!route || !type || !invoice) return undefined;
  const { quantity, unitPrice, totalAmount, expenseDate, expenseCurrency } = draft;
  const { routeId } = route;
  return {
    path: apiPath`/expenses/${routeId}`,
    content: {
      expense_type_id: type.id,
      item_number: quantity,
      item_price: unitPrice,
      total_amount: totalAmount,
      description: noteOf(resolved),
      expense_date: expenseDate,
      expense_currency: expenseCurrency,
      invoice_payment_from_customer: true,
      invoice_id: invoice.id,
      ...(invoice.rate && invoice.rate > 1 && { exchange_rate_tzs_per_usd: invoice.rate }),
      client_request_id: ['invexp', routeId, invoice.id, expenseDate, totalAmount, ...whatFor(draft)]
        .join('-')
        .slice(0, LONGEST_KEY),
    },
    invoice: invoice.header,
    owed: { ...invoice.unpaid },
  };
}

/** The server would treat an equal expense of the same trip and day as a duplicate. */
export async function isExpenseAlreadyBooked(token: string, resolved: ResolvedExpense): Promise<boolean> {
  const { draft, route } = resolved;
  const { rows, complete } = await fetchExpensesListPaged(token, {
    search: route?.truck,
    limit: 200,
    maxPages: Number.POSITIVE_INFINITY,
  });
  const isEqual = (row: JsonRecord) => {
    const { routeId, day, total, totalUsd, description } = readExpense(row);
    const what = isFuelLabel(draft.expenseTypeLabel) ? description : noteOf(resolved);
    const amount = draft.expenseCurrency === 'usd' ? totalUsd : total;
    return (
      routeId === route?.routeId && day === draft.expenseDate && amount === draft.totalAmount && what === description
    );
  };
  if (rows.some((row) => fieldText(row.id) && isEqual(row))) return true;
  if (!complete)
    throw new Error('Hakuna kilichorekodiwa, kwa sababu hatukuweza kuona expense zote za lori hili. Jaribu tena.');
  return false;
}
