/*
 * Keeps the home screen's data up to date without changing earlier objects: each function returns
 * a new record or a part of one. Server answers are laid over the earlier data, and a request
 * without an answer leaves its part alone. For the device, the data is split into figures and
 * lists, which come back in two steps: the figures replace everything, then the lists fill the
 * gaps. Two arrays hold the rows of two requests each, so a stored position must travel with each
 * array to let one half be replaced alone.
 */
import { savedRows } from '@/core/caches/savedRecord';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type LiveVehicle, parseLiveFleetPayload } from '@/records/gps/liveVehicle';

import { type DashboardData, type DashboardStatCard, EMPTY_DASHBOARD_DATA, type ServerRows } from './dashboardData';
import { mergeTransfers, TRANSFER_SOURCES, type TransferSource } from './mergeTransfers';
import {
  normalizeDashboardOperationalCounts,
  normalizeTruckDocumentExpiryCounts,
  readCeoSummaryCounts,
  readCountOrNull,
  readDashboardSummaryCounts,
  readStatsCounts,
  readTransferActivityCount,
} from './operationalCounts';
import { buildStatCards } from './statCards';

/** Requests that fill one list each, and the names of these lists. */
const LISTS = {
  suppliers: 'suppliers',
  truckOwners: 'creditors',
  expenses: 'expenses',
  personalExpenses: 'personalExpenses',
  monthlyExpenses: 'indirectExpenses',
  personalRevenues: 'personalRevenues',
  invoices: 'invoices',
  users: 'users',
  trips: 'dashboardTrips',
} as const satisfies Readonly<Record<string, keyof DashboardData>>;

export type DashboardRequest =
  | keyof typeof LISTS
  | TransferSource
  | 'stats'
  | 'assetValues'
  | 'ceoSummary'
  | 'summary'
  | 'routes'
  | 'tracking'
  | 'routesWithoutInvoice'
  | 'documentCounts'
  | 'liveVehicles';

/** The server's answers by request. If a request failed, it is missing here, and its earlier data stays. */
export type DashboardAnswers = { readonly [Read in DashboardRequest]?: unknown };

/** `cards` and `tripRouteRows` each combine two answers. These numbers say where the second one begins. */
interface Seams {
  /**
   * Cards before this index come from `stats`, the rest from `assetValues`.
   */
  readonly assetCardsFrom: number;
  /**
   * Rows before this index come from `routes`, the rest from `tracking`.
   */
  readonly trackingRowsFrom: number;
}

export interface MergedDashboardData extends DashboardData, Seams {}

export const EMPTY_MERGED_DASHBOARD: MergedDashboardData = {
  ...EMPTY_DASHBOARD_DATA,
  assetCardsFrom: 0,
  trackingRowsFrom: 0,
};

/**
 * Later spreads win over `before`, and each adds fields only for requests that have an answer.
 * Only `undefined` means no answer: a `ceoSummary` of null is an answer, and it clears the earlier
 * summary.
 */
export function mergeDashboardAnswers(before: MergedDashboardData, answers: DashboardAnswers): MergedDashboardData {
  const { stats, ceoSummary, summary, routesWithoutInvoice, documentCounts } = answers;
  const liveVehicles = positionsOf(answers.liveVehicles);
  // The keys of `LISTS` are request names and the values are field names, so the answer to
  // `truckOwners` ends up in `creditors`.
  const lists = Object.entries(LISTS).flatMap(([read, list]) => {
    const rows = rowsOf(answers, read);
    return rows ? [[list, rows] as const] : [];
  });
  return {
    ...before,
    ...Object.fromEntries(lists),
    ...cardsWith(before, answers),
    ...routeRowsWith(before, answers),
    ...transfersWith(before, answers),
    // If there are no vehicles at all, the tracking service is down. Then the last known positions stay.
    ...(liveVehicles.length > 0 && { liveVehicles }),
    ...(stats !== undefined && { transferActivityCount: readTransferActivityCount(stats) }),
    ...(ceoSummary !== undefined && { ceoSummary: isJsonRecord(ceoSummary) ? ceoSummary : null }),
    ...(routesWithoutInvoice !== undefined && {
      routesWithoutInvoiceCount: normalizeApiListResponse(routesWithoutInvoice).length,
    }),
    ...(documentCounts !== undefined && {
      truckDocumentExpiryCounts: normalizeTruckDocumentExpiryCounts(documentCounts),
    }),
    operationalCounts: {
      ...before.operationalCounts,
      ...(stats !== undefined && readStatsCounts(stats)),
      ...(ceoSummary !== undefined && readCeoSummaryCounts(ceoSummary)),
      ...(summary !== undefined && readDashboardSummaryCounts(summary)),
    },
  };
}

function positionsOf(answer: unknown): readonly LiveVehicle[] {
  // The vehicles may be wrapped in `data` or be the answer itself. An answer that isn't a record
  // goes to the parser as it is.
  return parseLiveFleetPayload(isJsonRecord(answer) ? (answer.data ?? answer) : answer).vehicles;
}

function rowsOf(answers: Readonly<Record<string, unknown>>, read: string): ServerRows | undefined {
  // The difference between `undefined` and an empty list must survive here: callers keep the
  // earlier rows for the first and replace them for the second.
  return answers[read] === undefined ? undefined : normalizeApiListResponse(answers[read]);
}

function cardsWith(
  before: MergedDashboardData,
  { stats, assetValues }: DashboardAnswers,
): Partial<MergedDashboardData> {
  if (stats === undefined && assetValues === undefined) return {};
  // Passing `undefined` for a missing answer makes `joined` reuse that half of the earlier cards.
  const [cards, assetCardsFrom] = joined(
    [before.cards, before.assetCardsFrom],
    stats === undefined ? undefined : buildStatCards(stats),
    assetValues === undefined ? undefined : buildStatCards(assetValues),
  );
  return { cards, assetCardsFrom };
}

function routeRowsWith(before: MergedDashboardData, answers: DashboardAnswers): Partial<MergedDashboardData> {
  const routes = rowsOf(answers, 'routes');
  const tracking = rowsOf(answers, 'tracking');
  if (!routes && !tracking) return {};
  const [rows, trackingRowsFrom] = joined([before.tripRouteRows ?? [], before.trackingRowsFrom], routes, tracking);
  // If the routes couldn't be loaded, an empty answer from tracking doesn't mean that there are none.
  const isKnown = routes || before.tripRouteRows || rows.length > 0;
  return { tripRouteRows: isKnown ? rows : null, trackingRowsFrom };
}

/**
 * Replaces one or both halves of a combined array and returns the new seam. With `[a, b, c]` and
 * seam 2, a new first half `[x]` gives `[x, c]` and seam 1, while a new second half `[d]` gives
 * `[a, b, d]` and seam 2. The defaults apply only to `undefined`, so an empty array empties its
 * half.
 */
function joined<Entry>(
  [before, seam]: readonly [readonly Entry[], number],
  first: readonly Entry[] = before.slice(0, seam),
  second: readonly Entry[] = before.slice(seam),
): readonly [readonly Entry[], number] {
  return [[...first, ...second], first.length];
}

function transfersWith(before: MergedDashboardData, answers: DashboardAnswers): Partial<MergedDashboardData> {
  const read = TRANSFER_SOURCES.flatMap((source) => {
    const rows = rowsOf(answers, source);
    return rows ? [[source, rows] as const] : [];
  });
  // Without any transfer answer, `transfers` isn't touched, so null stays null and saved rows can
  // still fill it.
  return read.length ? { transfers: mergeTransfers(before.transfers ?? [], Object.fromEntries(read)) } : {};
}

/**
 * Saving and restoring share these names, so a list added to `LISTS` takes part in both.
 */
const LIST_FIELDS = [...Object.values(LISTS), 'transfers', 'tripRouteRows'] as const;

/**
 * What the device saves for the next start. The lists are separate, because they take longer to load. Live positions
 * would be out of date.
 */
export function buildDashboardSnapshot(known: MergedDashboardData) {
  const { liveVehicles: _old, transferActivityCount: _unkept, ...stored } = known;
  const lists = Object.fromEntries(LIST_FIELDS.map((list) => [list, stored[list]]));
  // Every remaining field that isn't a list goes into the figures. A new field is therefore saved
  // without a change here, but `restoreDashboardFigures` must read it by name to bring it back.
  const figures = Object.fromEntries(Object.entries(stored).filter(([field]) => !(field in lists)));
  // The seam is saved beside the rows it divides, because the two are restored together.
  return { figures, lists: { ...lists, trackingRowsFrom: stored.trackingRowsFrom } };
}

/** Values that are missing or invalid in the saved copy count as not loaded. */
export function restoreDashboardFigures(stored: JsonRecord): MergedDashboardData {
  const { ceoSummary } = stored;
  return {
    ...EMPTY_MERGED_DASHBOARD,
    cards: (savedRows(stored.cards) ?? []).map(readCard),
    assetCardsFrom: readCountOrNull(stored.assetCardsFrom) ?? 0,
    routesWithoutInvoiceCount: readCountOrNull(stored.routesWithoutInvoiceCount),
    truckDocumentExpiryCounts: normalizeTruckDocumentExpiryCounts(stored.truckDocumentExpiryCounts),
    operationalCounts: normalizeDashboardOperationalCounts(stored.operationalCounts),
    ceoSummary: isJsonRecord(ceoSummary) ? ceoSummary : null,
  };
}

/** Saved lists load after the server's first answers, and fill only what is still missing. */
export function addSavedLists(known: MergedDashboardData, stored: JsonRecord): MergedDashboardData {
  // Only null or undefined counts as missing. An empty list from the server stays empty and isn't
  // filled with saved rows.
  const lists = LIST_FIELDS.map((list) => [list, known[list] ?? savedRows(stored[list])]);
  // The seam must come from the same place as the rows. If the server's rows are kept, a saved
  // seam would cut them at the wrong index.
  const trackingRowsFrom = known.tripRouteRows ? known.trackingRowsFrom : readCountOrNull(stored.trackingRowsFrom);
  return { ...known, ...Object.fromEntries(lists), trackingRowsFrom: trackingRowsFrom ?? 0 };
}

function readCard({ title, value }: JsonRecord): DashboardStatCard {
  return { title: fieldText(title), value: fieldText(value) };
}
