import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { failedWithStatus, isMissingRouteLikeError, lacksAddress } from '@/core/http/errorTests';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { isAdminRole } from '@/core/roles/roles';
import { BALANCE_TRANSFER_ROUTE_MISSING, fetchBalanceTransferList } from '@/core/server-calls/balanceTransferList';
import { shouldSwallowDashboardFetchError } from '@/core/session/sessionTexts';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import { ROWS_READ } from './dashboardData';
import type { DashboardAnswers, DashboardRead } from './knownDashboard';

const UNBILLED_TIMEOUT_MS = 25_000;
const LIVE_TIMEOUT_MS = 20_000;

/** One run through the reads of the dashboard. */
export interface DashboardRun {
  readonly token: string;
  readonly role: string;
  /** Whether this run asks for it; it then does so at once. */
  begins(read: DashboardRead): boolean;
  /** Throws when the run's session has ended: nothing more is sent for it. */
  check(): void;
  /** Gets what arrived together, also when the run ends with it. */
  take(answers: DashboardAnswers): void;
  /** A read has failed on its own, although the server knows it and the user may read it. */
  miss(): void;
}

/** These never end a run, also when the session or the connection does. */
const STANDS_ALONE: ReadonlySet<DashboardRead> = new Set([
  'balance-transfer',
  'routesWithoutInvoice',
  'invoices',
  'routes',
  'documentCounts',
  'liveVehicles',
]);

/** As the table of what a write makes old knows them. */
export const READ_ADDRESSES: Readonly<Record<DashboardRead, string>> = {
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

type Wave = readonly (readonly [read: DashboardRead, ask: () => Promise<unknown>])[];

/** What the figures of the home screen need; passes by all other reads. */
export async function fetchDashboardScreenDataFast(run: DashboardRun): Promise<void> {
  const get = (path: string) => () => fetchAuthedResource(path, run.token, { priority: true });
  await readWave(run, [
    ['stats', get('/stats')],
    ['assetValues', get('/dashboard/owners/asset-values')],
    ['ceoSummary', get('/dashboard/ceo-summary?include_indirect_expenses=true')],
    ['summary', get('/dashboard/summary')],
  ]);
}

/** The lists, a few at a time, so that what is already here shows before the longest have come. */
export async function fetchDashboardScreenDataRestDeferred(run: DashboardRun): Promise<void> {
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
    ['invoices', get(`/invoices?limit=${ROWS_READ}`)],
  ]);
  await readWave(run, [['liveVehicles', () => fetchAuthedResource('/tracking/vehicles/live', token, live)]]);
  await readWave(run, [
    ['expenses', get(`/expenses?limit=${ROWS_READ}`)],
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
    ['trips', get(`/trips?limit=${ROWS_READ}`)],
    ['tracking', get('/tracking')],
  ]);
}

async function readWave(run: DashboardRun, wave: Wave): Promise<void> {
  run.check();
  const arrived: { [Read in DashboardRead]?: unknown } = {};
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

/** What isn't for this role, or not on this server, is no failure to speak of. */
function isRefused(error: unknown): boolean {
  const isMissing = error instanceof Error && error.message === BALANCE_TRANSFER_ROUTE_MISSING;
  return isMissing || failedWithStatus(error, 403, 404) || isMissingRouteLikeError(error);
}

/** Older servers only list what expires. */
export async function readTruckDocumentExpiryCounts(token: string): Promise<unknown> {
  const counts = await fetchAuthedResource('/trucks/documents/expiry-counts', token).catch((error: unknown) => {
    if (lacksAddress(error)) return null;
    throw error;
  });
  if (isJsonRecord(counts)) return counts;
  const expiring = normalizeApiListResponse(await fetchAuthedResource('/trucks/documents/expiring?days=30', token));
  return { expiringCount: expiring.length, expiredCount: 0 };
}
