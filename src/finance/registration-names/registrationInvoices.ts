import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { runInSlices } from '@/core/actions/runInSlices';
import { parseApiError } from '@/core/http/errorSentences';
import { buildListQuery, dedupeRows } from '@/core/server-calls/listCalls';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert } from '@/platform/dialogs';
import { FINANCIAL_EXPORT_REGISTRATION_TAG } from '@/records/expenses/registrationExport';
import { type RegistrationPeriodRule, truckIdsForRegistrationPeriodFetch } from '@/records/registrations/periodRules';
import { rowBelongsToRegistrationExport } from '@/records/registrations/registrationMatch';
import type { ExportRangeText } from '@/reports/exportRanges';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { readInvoiceId } from '../invoices/list/invoiceId';

export interface RegistrationName {
  readonly id: string;
  readonly label: string;
}

/** The invoices of one registration name in one period. */
interface RegistrationSales {
  readonly invoices: Loaded<readonly Row[]>;
  readonly isReading: boolean;
  /** Number of the latest request. Answers to earlier requests are ignored. */
  readonly read: number;
}

interface RegistrationInvoicesState {
  /** For each registration name: the typed period, and the one whose invoices are shown. */
  readonly ranges: Readonly<Record<string, { readonly typed: ExportRangeText; readonly applied: ExportRangeText }>>;
  readonly registrationSales: Readonly<Record<string, RegistrationSales>>;
  /** Invoices from this request or earlier ones may be outdated. */
  readonly lastOldRead: number;
  readonly includeVatOnTzsInvoices: boolean;
}

export const ALL_DATES: ExportRangeText = { from: '', to: '' };
/** The server needs long for all invoices of several years. */
const TIMEOUT_MS = 120_000;
/** With more ids, the address becomes too long for the server. */
const TRUCKS_AT_ONCE = 100;
const NONE = { ranges: {}, registrationSales: {} };
const ALL = { typed: ALL_DATES, applied: ALL_DATES };

export const registrationInvoicesSlice: ListSlice<RegistrationInvoicesState> = {
  id: 'registrationInvoices',
  createInitialState: () => ({ ...NONE, lastOldRead: 0, includeVatOnTzsInvoices: false }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : NONE),
};

export function getRegistrationInvoiceRanges(list: OpenList, registrationId: string) {
  return list.read(registrationInvoicesSlice).ranges[registrationId] ?? ALL;
}

/** Undefined until the user loads the invoices. */
export function getLoadedRegistrationSales(list: OpenList, registrationId: string): RegistrationSales | undefined {
  const key = registrationSalesKey(registrationId, getRegistrationInvoiceRanges(list, registrationId).applied);
  return list.read(registrationInvoicesSlice).registrationSales[key];
}

export function registrationSalesKey(registrationId: string, { from, to }: ExportRangeText): string {
  return ['reg-inv', registrationId, from.trim(), to.trim()].join('\t');
}

export function changeRegistrationInvoiceRange(
  list: OpenList,
  registrationId: string,
  range: Partial<ExportRangeText>,
): void {
  const { typed, applied } = getRegistrationInvoiceRanges(list, registrationId);
  setRanges(list, registrationId, { typed: { ...typed, ...range }, applied });
}

function setRanges(list: OpenList, registrationId: string, range: RegistrationInvoicesState['ranges'][string]): void {
  list.write(registrationInvoicesSlice, ({ ranges }) => ({ ranges: { ...ranges, [registrationId]: range } }));
}

/** Returns what is wrong with a period, or null. */
export function dateRangeErrorMessage({ from, to }: ExportRangeText): string | null {
  if ([from, to].some((day) => day.trim() !== readIsoDay(day))) return 'Use YYYY-MM-DD.';
  return from && to && from > to ? 'Start date must be on or before end date.' : null;
}

/** Loads the invoices of a registration name. If that fails, tells the user and returns null. */
export async function loadRegistrationInvoices(
  list: OpenList,
  registrationId: string,
  range?: ExportRangeText,
): Promise<readonly Row[] | null> {
  if (range) setRanges(list, registrationId, { typed: range, applied: range });
  try {
    return await readSales(list, registrationId, { isForced: true });
  } catch (error) {
    void showAlert('Invoices', invoiceLoadFailureMessage(error));
    return null;
  }
}

/**
 * Like `loadRegistrationInvoices`, but `rules` decide about trucks that changed their registration name. Throws if any
 * request fails, because a statement must be complete. Unless `isForced`, uses cached invoices.
 */
export async function loadRegistrationInvoicesForPeriod(
  list: OpenList,
  { id, label }: RegistrationName,
  { from, to, rules }: ExportRangeText & { readonly rules: readonly RegistrationPeriodRule[] },
  isForced: boolean,
): Promise<readonly Row[]> {
  setRanges(list, id, { typed: { from, to }, applied: { from, to } });
  const own = await readSales(list, id, { isForced });
  if (rules.length === 0) return own;
  const truckIds = truckIdsForRegistrationPeriodFetch(rules, label);
  const ofTrucks: Row[] = [];
  for (let start = 0; start < truckIds.length; start += TRUCKS_AT_ONCE) {
    // The whole period for all trucks, because each truck left the name on a different day. The rules filter
    // afterwards.
    const asked = { truck_ids: truckIds.slice(start, start + TRUCKS_AT_ONCE).join(','), from, to };
    ofTrucks.push(...(await fetchInvoices(list, asked)));
  }
  return runInSlices(belongingTo(label, own, ofTrucks, rules));
}

function* belongingTo(
  label: string,
  own: readonly Row[],
  ofTrucks: readonly Row[],
  rules: readonly RegistrationPeriodRule[],
): Generator<void, readonly Row[]> {
  const isOwn = new Set(own);
  // Some invoices name their truck only by its plate.
  const plates = rules.map(({ truckId, truckPlate }) => ({
    truckId,
    plate: truckPlate,
    registrationName: '',
    registrationNameId: '',
    from: '',
    to: '',
  }));
  const kept: Row[] = [];
  for (const row of dedupeRows([...own, ...ofTrucks], readInvoiceId)) {
    // The server has assigned this invoice to the name, so only a rule about its truck can exclude it.
    const invoice = isOwn.has(row) ? { ...row, [FINANCIAL_EXPORT_REGISTRATION_TAG]: label } : row;
    if (rowBelongsToRegistrationExport(invoice, label, rules, 'invoice', plates)) kept.push(row);
    yield;
  }
  return kept;
}

/** Reloads the invoices after a payment and drops all other cached ones. Never throws. */
export async function reloadRegistrationSales(list: OpenList, registrationId: string): Promise<void> {
  const shown = getLoadedRegistrationSales(list, registrationId);
  const key = registrationSalesKey(registrationId, getRegistrationInvoiceRanges(list, registrationId).applied);
  list.write(registrationInvoicesSlice, { registrationSales: shown ? { [key]: shown } : {} });
  await readSales(list, registrationId, { isForced: true }).catch(() => {});
}

let lastRead = 0;

/** Marks loaded invoices as outdated when the list comes to the front, because they may have been paid elsewhere. */
export function markSalesOutdated(list: OpenList): void {
  list.write(registrationInvoicesSlice, { lastOldRead: lastRead });
}

async function readSales(
  list: OpenList,
  registrationId: string,
  { isForced }: { readonly isForced: boolean },
): Promise<readonly Row[]> {
  const range = getRegistrationInvoiceRanges(list, registrationId).applied;
  const key = registrationSalesKey(registrationId, range);
  const { registrationSales: known, lastOldRead } = list.read(registrationInvoicesSlice);
  const before = known[key];
  const isFresh = before !== undefined && before.read > lastOldRead;
  if (!isForced && isFresh && before.invoices.status === 'ready') return before.invoices.value;
  lastRead += 1;
  const read = lastRead;
  const put = (sales: Omit<RegistrationSales, 'read'>) =>
    list.write(registrationInvoicesSlice, ({ registrationSales }) => ({
      registrationSales: { ...registrationSales, [key]: { ...sales, read } },
    }));
  const settle = (invoices: Loaded<readonly Row[]>) => {
    if (list.read(registrationInvoicesSlice).registrationSales[key]?.read === read) put({ invoices, isReading: false });
  };
  const shown = before?.invoices ?? LOADING;
  put({ invoices: shown, isReading: true });
  try {
    const invoices = await fetchInvoices(list, { registration_id: registrationId, ...range });
    settle(ready(invoices));
    return invoices;
  } catch (error) {
    settle(failed(shown, invoiceLoadFailureMessage(error)));
    throw error;
  }
}

async function fetchInvoices(list: OpenList, filters: Readonly<Record<string, string>>): Promise<readonly Row[]> {
  const { token } = list.getSetup().session;
  const path = `/reports/invoices?${buildListQuery(filters)}`;
  return fetchCompleteList(token ?? '', path, { timeoutMs: TIMEOUT_MS });
}

export function invoiceLoadFailureMessage(error: unknown): string {
  return parseApiError(error, 'Could not load invoices for this registration.');
}
