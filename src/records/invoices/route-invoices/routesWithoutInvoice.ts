import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, type GetOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { hasErrorStatus, isNotFoundError } from '@/core/http/errorTests';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';

import { filterGoReturnRoutesMissingInvoice } from './routeInvoiceIndex';

export interface RoutesWithoutInvoiceOptions extends GetOptions {
  /** Includes finished routes, but never cancelled ones. */
  readonly allStatuses?: boolean;
}

export interface CachedRoutesOptions extends GetOptions {
  /** Asks the server even if the cached list is fresh. */
  readonly forceRefresh?: boolean;
  readonly includeAllStatuses?: boolean;
}

interface KeptList {
  readonly at: number;
  readonly token: string;
  readonly routes: readonly JsonRecord[];
}

const CACHE_MS = 10_000;
const DEDICATED_TIMEOUT_MS = 25_000;
const DEDICATED_PATHS = ['/routes/without-invoice', '/routes/going-return-without-invoice'];

let cache: { active?: KeptList; all?: KeptList } = {};

/** Uses a new object, so that a request that is still running can't cache an outdated list. */
export function invalidateRoutesWithoutInvoiceCache(): void {
  cache = {};
}

watchOutdatedAnswers(() => DEDICATED_PATHS, invalidateRoutesWithoutInvoiceCache);

/**
 * The going and return routes without an invoice. Callers at about the same time, as on the home screen, share one
 * answer.
 */
export async function fetchRoutesGoingReturnWithoutInvoice(
  token: string,
  { forceRefresh = false, includeAllStatuses = false, ...options }: CachedRoutesOptions = {},
): Promise<readonly JsonRecord[]> {
  const mode = includeAllStatuses ? 'all' : 'active';
  const target = cache;
  const kept = target[mode];
  if (!forceRefresh && kept?.token === token && Date.now() - kept.at < CACHE_MS) return kept.routes;
  const routes = await fetchRoutesGoingReturnWithoutInvoiceUncached(token, {
    ...options,
    allStatuses: includeAllStatuses,
  });
  target[mode] = { at: Date.now(), token, routes };
  return routes;
}

export async function fetchRoutesGoingReturnWithoutInvoiceUncached(
  token: string,
  { allStatuses = false, priority = true, ...options }: RoutesWithoutInvoiceOptions = {},
): Promise<readonly JsonRecord[]> {
  const reading = { ...options, priority };
  const listed = allStatuses ? null : await fetchDedicatedRoutesWithoutInvoiceParallel(token, reading);
  return listed === null ? compareRoutesWithInvoices(token, allStatuses, reading) : normalizeApiListResponse(listed);
}

/** The server's own list, or null if this server doesn't have one. */
export async function fetchDedicatedRoutesWithoutInvoiceParallel(
  token: string,
  { timeoutMs = DEDICATED_TIMEOUT_MS, priority = true, signal }: GetOptions = {},
): Promise<unknown> {
  const answers = await Promise.allSettled(
    DEDICATED_PATHS.map((path) => fetchAuthedResource(path, token, { timeoutMs, priority, signal })),
  );
  const list = answers.find((answer) => answer.status === 'fulfilled');
  if (list) return list.value;
  const failures = answers
    .map((answer): unknown => (answer.status === 'rejected' ? answer.reason : null))
    .filter((failure) => failure !== null && !isRecoverableDedicatedRoutesWithoutInvoiceError(failure));
  if (failures.length) throw failures.at(-1);
  return null;
}

/** True if the server doesn't know the address, or takes its last part for the id of a route. */
export function isRecoverableDedicatedRoutesWithoutInvoiceError(error: unknown): boolean {
  if (hasErrorStatus(error, 404, 405)) return true;
  const body = error instanceof ApiRequestError && error.status === 400 ? error.response?.data : null;
  return isJsonRecord(body) && String(body.message).toLowerCase().includes('valid route id');
}

/**
 * For servers without their own list. Fails if some invoices can't be loaded, because their routes would seem to have
 * none.
 */
async function compareRoutesWithInvoices(
  token: string,
  allStatuses: boolean,
  options: GetOptions,
): Promise<readonly JsonRecord[]> {
  const reading = readAllInvoices(token);
  // A failure only matters if there are routes to compare.
  reading.catch(() => {});
  let routes: readonly JsonRecord[];
  try {
    routes = normalizeApiListResponse(await fetchAuthedResource('/routes', token, options));
  } catch (error) {
    if (isNotFoundError(error)) return [];
    throw error;
  }
  return filterGoReturnRoutesMissingInvoice(routes, { allStatuses, invoices: await reading });
}

async function readAllInvoices(token: string): Promise<readonly JsonRecord[]> {
  const { rows, complete } = await fetchInvoicesListPaged(token);
  if (!complete) throw new Error("Couldn't load all invoices. Try again.");
  return rows;
}
