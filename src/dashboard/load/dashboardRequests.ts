import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { hasErrorStatus, isMissingRouteLikeError, isUnknownAddressError } from '@/core/http/errorTests';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { isAdminRole } from '@/core/roles/roles';
import { BALANCE_TRANSFER_ROUTE_MISSING, fetchBalanceTransferList } from '@/core/server-calls/balanceTransferList';
import { shouldSwallowDashboardFetchError } from '@/core/session/sessionTexts';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import { DASHBOARD_ROW_LIMIT } from './dashboardData';
import type { DashboardAnswers, DashboardRequest } from './mergedDashboardData';

const UNBILLED_TIMEOUT_MS = 25_000;
const LIVE_TIMEOUT_MS = 20_000;

/** One load of the home screen's data, with its requests. */
export interface DashboardLoadRun {
  readonly token: string;
  readonly role: string;
  /** Whether this load includes the request. The caller then sends it at once. */
  begins(read: DashboardRequest): boolean;
  /** Throws if the session has ended, so that nothing more is sent. */
  check(): void;
  /** Called with the answers that arrived together, even if the load then fails. */
  take(answers: DashboardAnswers): void;
  /** Called if a request fails although the server has this address and the user may see the data. */
  miss(): void;
}

/** If one of these fails, the load continues, even without a connection. */
const STANDS_ALONE: ReadonlySet<DashboardRequest> = new Set([
  'balance-transfer',
  'routesWithoutInvoice',
  'invoices',
  'routes',
  'documentCounts',
  'liveVehicles',
]);

/** The addresses as `whatWritesChange.ts` has them. */
export const DASHBOARD_REQUEST_PATHS: Readonly<Record<DashboardRequest, string>> = {
  stats: '/stats',
  assetValues: '/dashboard/owners/asset-values',
  suppliers: '/suppliers',
  ceoSummary: '/dashboard/ceo-summary',
  summary: '/dashboard/summary',
  truckOwners: '/reports/truck-owners',
  expenses: '/expenses',
  personalExpenses: '/personal-expenses',
  monthlyExpenses: '/monthly-expenses',
  personalRevenues: '/personal-revenues',
  'cash-transfer': '/cash-transfer',
  'balance-transfer': '/balance-transfer',
  'supplier-topups': '/supplier-topups',
  'cash-deposit': '/cash-deposit',
  'cash-withdraw': '/cash-withdraw',
  users: '/users',
  tracking: '/tracking',
  trips: '/trips',
  routesWithoutInvoice: '/routes/without-invoice',
  invoices: '/invoices',
  routes: '/routes',
  documentCounts: '/trucks/documents/expiry-counts',
  liveVehicles: '/tracking/vehicles/live',
};

type Wave = readonly (readonly [read: DashboardRequest, ask: () => Promise<unknown>])[];

/** Loads the figures of the home screen, ahead of all other requests. */
export async function fetchDashboardScreenDataFast(run: DashboardLoadRun): Promise<void> {
  const get = (path: string) => () => fetchAuthedResource(path, run.token, { priority: true });
  await readWave(run, [
    ['stats', get('/stats')],
    ['assetValues', get('/dashboard/owners/asset-values')],
    ['ceoSummary', get('/dashboard/ceo-summary?include_indirect_expenses=true')],
    ['summary', get('/dashboard/summary')],
  ]);
}

/** Loads the lists in groups, so that the first ones appear before the longest have arrived. */
export async function fetchDashboardScreenDataRestDeferred(run: DashboardLoadRun): Promise<void> {
  const { token } = run;
  const get = (path: string) => () => fetchAuthedResource(path, token);
  const unbilled = { timeoutMs: UNBILLED_TIMEOUT_MS, priority: true };
  const live = { timeoutMs: LIVE_TIMEOUT_MS, priority: true };
  await readWave(run, [
    ['documentCounts', () => readTruckDocumentExpiryCounts(token)],
    ['routesWithoutInvoice', () => fetchRoutesGoingReturnWithoutInvoice(token, unbilled)],
    ['suppliers', get('/suppliers')],
    ['truckOwners', isAdminRole(run.role) ? get('/reports/truck-owners') : async () => []],
    ['users', get('/users')],
  ]);
  await readWave(run, [
    ['routes', get('/routes')],
    ['invoices', get(`/invoices?limit=${DASHBOARD_ROW_LIMIT}`)],
  ]);
  await readWave(run, [['liveVehicles', () => fetchAuthedResource('/tracking/vehicles/live', token, live)]]);
  await readWave(run, [
    ['expenses', get(`/expenses?limit=${DASHBOARD_ROW_LIMIT}`)],
    ['personalExpenses', get('/personal-expenses')],
    ['monthlyExpenses', get('/monthly-expenses')],
    ['personalRevenues', get('/personal-revenues')],
  ]);
  await readWave(run, [
    ['cash-transfer', get('/cash-transfer')],
    ['balance-transfer', async () => (await fetchBalanceTransferList(token)).rows],
    ['supplier-topups', get('/supplier-topups')],
    ['cash-deposit', get('/cash-deposit')],
    ['cash-withdraw', get('/cash-withdraw')],
  ]);
  await readWave(run, [
    ['trips', get(`/trips?limit=${DASHBOARD_ROW_LIMIT}`)],
    ['tracking', get('/tracking')],
  ]);
}

async function readWave(run: DashboardLoadRun, wave: Wave): Promise<void> {
  run.check();
  const arrived: { [Read in DashboardRequest]?: unknown } = {};
  try {
    await Promise.all(
      wave.map(async ([read, ask]) => {
        if (!run.begins(read)) return;
        try {
          arrived[read] = (await ask()) ?? null;
        } catch (error) {
          if (endsRun(error) && !STANDS_ALONE.has(read)) throw error;
          if (!isRefused(error)) run.miss();
        }
      }),
    );
  } finally {
    run.take({ ...arrived });
  }
}

function endsRun(error: unknown): boolean {
  return !shouldSwallowDashboardFetchError(error) || isLikelyOfflineError(error);
}

/** True if the role may not see the data, or the server doesn't have it. Users needn't know. */
function isRefused(error: unknown): boolean {
  const isMissing = error instanceof Error && error.message === BALANCE_TRANSFER_ROUTE_MISSING;
  return isMissing || hasErrorStatus(error, 403, 404) || isMissingRouteLikeError(error);
}

/** Older servers have only a list of expiring documents. */
export async function readTruckDocumentExpiryCounts(token: string): Promise<unknown> {
  const counts = await fetchAuthedResource('/trucks/documents/expiry-counts', token).catch((error: unknown) => {
    if (isUnknownAddressError(error)) return null;
    throw error;
  });
  if (isJsonRecord(counts)) return counts;
  const expiring = normalizeApiListResponse(await fetchAuthedResource('/trucks/documents/expiring?days=30', token));
  return { expiringCount: expiring.length, expiredCount: 0 };
}
