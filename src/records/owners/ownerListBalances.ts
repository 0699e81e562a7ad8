import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { buildListQuery } from '@/core/server-calls/listCalls';

import { ownerName, readOwnerPhoneForExport, truckOwnerReportUserId } from './ownerIdentity';
import { resolveOwnerPositions, type SignedPosition, sumSignedPositions } from './ownerPositions';
import { recalculateTruckOwnerFinanceRoot } from './ownerReportRoot';
import { pickNumber } from './reportFields';
import { normalizeTruckOwnerDetailPayload } from './reportPayload';
import { type TruckOwnerPeriod, truckOwnerQueryDates } from './truckOwnerPeriod';

/** What the company and an owner owe each other. */
export interface OwnerListBalance {
  readonly available: SignedPosition;
  /** The unpaid invoices in shillings. Null if unknown. */
  readonly unpaid: number | null;
  readonly balanceWhenPaid: SignedPosition;
}

export interface TruckOwnerListBalance extends OwnerListBalance {
  readonly ownerName: string;
  readonly phone: string;
}

export const UNKNOWN_OWNER_BALANCE: OwnerListBalance = { available: null, unpaid: null, balanceWhenPaid: null };

const TIMEOUT_MS = 45_000;
const UNPAID = ['unpaid_invoices_amount', 'unpaid_invoices', 'unpaidInvoices', 'unpaid_amount', 'total_unpaid'];

export function truckOwnerListBalanceFromRoot(root: JsonRecord): OwnerListBalance {
  const { currentPosition, positionWhenPaid } = resolveOwnerPositions(root);
  return { available: currentPosition, unpaid: pickNumber(root, UNPAID, null), balanceWhenPaid: positionWhenPaid };
}

const readRowOnce = memoizeByObject(truckOwnerListBalanceFromRoot);

/**
 * The balance that is already in the list of owners. Null if a period was chosen, because this balance is for all time.
 */
export function readOwnerListBalanceFromRow(row: JsonRecord, period: TruckOwnerPeriod): OwnerListBalance | null {
  const { from, to } = truckOwnerQueryDates(period);
  const balance = readRowOnce(row);
  const isStated = balance.available !== null || balance.balanceWhenPaid !== null;
  return isStated && !from && !to ? balance : null;
}

/**
 * Null if the balance can't be loaded, so that the other owners' balances still can, or if the dates are in the wrong
 * order.
 */
export async function fetchTruckOwnerListBalanceFromReport(
  ownerId: string,
  token: string,
  period: TruckOwnerPeriod,
): Promise<OwnerListBalance | null> {
  const { from, to } = truckOwnerQueryDates(period);
  if (!looksLikeUuid(ownerId) || (from && to && from > to)) return null;
  const query = buildListQuery({ from, to });
  const address = apiPath`/reports/truck-owners/${ownerId}` + (query && `?${query}`);
  try {
    // The time limit includes retries, and waiting for other requests.
    const request = fetchAuthedResource(address, token, { timeoutMs: TIMEOUT_MS, priority: true });
    const { value: answer } = await waitWithBudget(request, TIMEOUT_MS);
    const report = normalizeTruckOwnerDetailPayload(Array.isArray(answer) ? answer[0] : answer);
    const isEmpty = Object.keys(report).length === 0;
    return isEmpty ? null : truckOwnerListBalanceFromRoot(recalculateTruckOwnerFinanceRoot(report));
  } catch {
    return null;
  }
}

export async function fetchTruckOwnerListBalanceForRow(
  row: JsonRecord,
  token: string,
  period: TruckOwnerPeriod,
): Promise<TruckOwnerListBalance> {
  const read =
    readOwnerListBalanceFromRow(row, period) ??
    (await fetchTruckOwnerListBalanceFromReport(truckOwnerReportUserId(row), token, period));
  return { ownerName: ownerName(row) || '—', phone: readOwnerPhoneForExport(row), ...(read ?? UNKNOWN_OWNER_BALANCE) };
}

/** The balances of all owners together. If an amount is missing, its sum is null. */
export function sumOwnerBalances(balances: readonly OwnerListBalance[]): OwnerListBalance {
  return {
    available: sumSignedPositions(balances.map(({ available }) => available)),
    unpaid: sumSignedPositions([0, ...balances.map(({ unpaid }) => unpaid)]),
    balanceWhenPaid: sumSignedPositions(balances.map(({ balanceWhenPaid }) => balanceWhenPaid)),
  };
}
