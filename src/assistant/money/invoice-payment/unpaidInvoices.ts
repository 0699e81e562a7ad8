import type { JsonRecord } from '@/core/json/jsonRecord';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import { loadRequiredList } from '../../lists/loadRequiredList';
import { oncePerMessage } from '../../turn/oncePerMessage';

export function hasUnpaidAmount({ unpaid_amount, unpaid_amount_usd }: JsonRecord): boolean {
  return parseMoneyDigitsOnly(unpaid_amount) > 0 || parseMoneyDigitsOnly(unpaid_amount_usd) > 0;
}

export function hasExactUnpaidAmount({ unpaid_amount, unpaid_amount_usd }: JsonRecord, value: number): boolean {
  return [unpaid_amount, unpaid_amount_usd].some((owed) => parseMoneyDigitsOnly(owed) === value);
}

export async function loadUnpaidInvoices(token: string): Promise<readonly JsonRecord[]> {
  try {
    return await fetchCompleteList(token, '/invoices/unpaid');
  } catch {
    // Some servers don't have the list of unpaid invoices.
    return (await fetchCompleteList(token, '/invoices')).filter(hasUnpaidAmount);
  }
}

/** Loaded only once for each message, because both a batch and its payments need the list. */
export const loadUnpaidInvoicesOnce = oncePerMessage((turn) =>
  loadRequiredList('invoice ambazo hazijalipwa', loadUnpaidInvoices(turn.options.token ?? '')),
);
