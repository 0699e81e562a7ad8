import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { runInSlices } from '@/core/actions/runInSlices';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { dedupeRows, listQuery } from '@/core/server-calls/listCalls';
import { leadingDay } from '@/core/time/leadingDay';
import { showAlert } from '@/platform/dialogs';
import { FINANCIAL_EXPORT_REGISTRATION_TAG } from '@/records/expenses/registrationExport';
import { type RegistrationPeriodRule, truckIdsForRegistrationPeriodFetch } from '@/records/registrations/periodRules';
import { rowBelongsToRegistrationExport } from '@/records/registrations/registrationMatch';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import type { ExportRange } from '../financial-export/exportRanges';
import { readInvoiceId } from '../invoices/list/invoiceId';

export interface RegistrationName {
  readonly id: string;
  readonly label: string;
}

/** The invoices of one registration name in one range. */
interface RegistrationSales {
  readonly invoices: Loaded<readonly Row[]>;
  readonly isReading: boolean;
  /** Tells the reads apart: an answer to an earlier one changes nothing. */
  readonly read: number;
}

interface RegistrationInvoicesState {
  /** What the date fields of each name show, and of which days its invoices are shown and exported. */
  readonly ranges: Readonly<Record<string, { readonly typed: ExportRange; readonly applied: ExportRange }>>;
  readonly registrationSales: Readonly<Record<string, RegistrationSales>>;
  /** What was read up to this one may be old: somebody has worked elsewhere since. */
  readonly lastOldRead: number;
  readonly includeVatOnTzsInvoices: boolean;
}

export const ALL_DATES: ExportRange = { from: '', to: '' };
/** All that a company has sold in years is a long answer. */
const TIMEOUT_MS = 120_000;
/** More ids make an address that servers refuse. */
const TRUCKS_AT_ONCE = 100;
const NONE = { ranges: {}, registrationSales: {} };
const ALL = { typed: ALL_DATES, applied: ALL_DATES };

export const registrationInvoicesSlice: ListSlice<RegistrationInvoicesState> = {
  id: 'registrationInvoices',
  first: () => ({ ...NONE, lastOldRead: 0, includeVatOnTzsInvoices: false }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : NONE),
};

export function rangesOf(list: OpenList, registrationId: string) {
  return list.read(registrationInvoicesSlice).ranges[registrationId] ?? ALL;
}

/** Undefined until somebody asks for them. */
export function shownSales(list: OpenList, registrationId: string): RegistrationSales | undefined {
  const key = registrationSalesKey(registrationId, rangesOf(list, registrationId).applied);
  return list.read(registrationInvoicesSlice).registrationSales[key];
}

export function registrationSalesKey(registrationId: string, { from, to }: ExportRange): string {
  return ['reg-inv', registrationId, from.trim(), to.trim()].join('\t');
}

export function typeInvoiceRange(list: OpenList, registrationId: string, range: Partial<ExportRange>): void {
  const { typed, applied } = rangesOf(list, registrationId);
  setRanges(list, registrationId, { typed: { ...typed, ...range }, applied });
}

function setRanges(list: OpenList, registrationId: string, range: RegistrationInvoicesState['ranges'][string]): void {
  list.write(registrationInvoicesSlice, ({ ranges }) => ({ ranges: { ...ranges, [registrationId]: range } }));
}

/** What is wrong with a range, or null. */
export function rangeProblem({ from, to }: ExportRange): string | null {
  if ([from, to].some((day) => day.trim() !== leadingDay(day))) return 'Use YYYY-MM-DD.';
  return from && to && from > to ? 'Start date must be on or before end date.' : null;
}

/** The invoices of a name, fresh from the server; null when they couldn't be read, which the user is told. */
export async function loadRegistrationInvoices(
  list: OpenList,
  registrationId: string,
  range?: ExportRange,
): Promise<readonly Row[] | null> {
  if (range) setRanges(list, registrationId, { typed: range, applied: range });
  try {
    return await readSales(list, registrationId, { isForced: true });
  } catch (error) {
    void showAlert('Invoices', failureText(error));
    return null;
  }
}

/**
 * The same with the trucks that ran under the name then, and without those that had left it. Fails when anything of
 * it can't be read: a statement must not lack invoices. Unless forced, what was read before will do.
 */
export async function loadRegistrationInvoicesForPeriod(
  list: OpenList,
  { id, label }: RegistrationName,
  { from, to, rules }: ExportRange & { readonly rules: readonly RegistrationPeriodRule[] },
  isForced: boolean,
): Promise<readonly Row[]> {
  setRanges(list, id, { typed: { from, to }, applied: { from, to } });
  const own = await readSales(list, id, { isForced });
  if (rules.length === 0) return own;
  const truckIds = truckIdsForRegistrationPeriodFetch(rules, label);
  const ofTrucks: Row[] = [];
  for (let start = 0; start < truckIds.length; start += TRUCKS_AT_ONCE) {
    // Up to the last day that was asked for: of several trucks, each left on a day of its own.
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
  // Some invoices have only the plate of their truck.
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
    // The server gave it for this name: only a rule about its truck takes it away.
    const invoice = isOwn.has(row) ? { ...row, [FINANCIAL_EXPORT_REGISTRATION_TAG]: label } : row;
    if (rowBelongsToRegistrationExport(invoice, label, rules, 'invoice', plates)) kept.push(row);
    yield;
  }
  return kept;
}

/** For after a payment: whatever was read before may show an old balance. Never fails. */
export async function readSalesAgain(list: OpenList, registrationId: string): Promise<void> {
  const shown = shownSales(list, registrationId);
  const key = registrationSalesKey(registrationId, rangesOf(list, registrationId).applied);
  list.write(registrationInvoicesSlice, { registrationSales: shown ? { [key]: shown } : {} });
  await readSales(list, registrationId, { isForced: true }).catch(() => {});
}

let lastRead = 0;

/** For when the list comes to the front: invoices may have been paid in another module. */
export function doubtSales(list: OpenList): void {
  list.write(registrationInvoicesSlice, { lastOldRead: lastRead });
}

async function readSales(
  list: OpenList,
  registrationId: string,
  { isForced }: { readonly isForced: boolean },
): Promise<readonly Row[]> {
  const range = rangesOf(list, registrationId).applied;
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
    settle(failed(shown, failureText(error)));
    throw error;
  }
}

async function fetchInvoices(list: OpenList, filters: Readonly<Record<string, string>>): Promise<readonly Row[]> {
  const { token } = list.opening().session;
  const path = `/reports/invoices?${listQuery(filters)}`;
  return normalizeApiListResponse(await fetchAuthedResource(path, token ?? '', { timeoutMs: TIMEOUT_MS }));
}

export function failureText(error: unknown): string {
  return parseApiError(error, 'Could not load invoices for this registration.');
}
