import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { hasErrorStatus } from '@/core/http/errorTests';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import {
  fetchRoutesGoingReturnWithoutInvoice,
  invalidateRoutesWithoutInvoiceCache,
} from '@/records/invoices/route-invoices/routesWithoutInvoice';
import {
  firstExpenseDay,
  type LegExpenses,
  readUnbilledLegs,
  sumLegExpenses,
  type UnbilledLeg,
} from '@/records/invoices/route-invoices/unbilledLeg';
import { enrichRouteRowsWithTruck } from '@/records/routes/truckPlates';

export interface LegsState {
  readonly legs: readonly UnbilledLeg[];
  /** "again" keeps the old routes on screen. Null if nothing is loading. */
  readonly loading: 'first' | 'again' | null;
  /** While false, an empty list doesn't mean that every route has its invoice. */
  readonly isLoaded: boolean;
  readonly error: string;
  readonly expenses: ReadonlyMap<string, LegExpenses>;
  readonly isLoadingExpenses: boolean;
}

export interface LegsViewModel {
  readonly store: StoreApi<LegsState>;
  /** Call this when the screen appears. Does nothing while the server is too busy. */
  visit(token: string | null): Promise<void>;
  /** Call this when the user asks for new data. */
  reload(token: string): Promise<void>;
  /** Removes routes that have an invoice now, and reloads the list. */
  billed(token: string, legIds: readonly string[]): Promise<void>;
}

const EXPENSES_TIMEOUT_MS = 120_000;
const COOL_DOWN_MS = 120_000;
const WAIT_A_LITTLE = 'Subiri dakika 1–2; usivute upya mara kwa mara.';

/** Until this time, screens don't load by themselves, because the server was too busy. */
let coolDownEnd = 0;

export function createLegsViewModel(): LegsViewModel {
  const store = createStore<LegsState>(() => ({
    legs: [],
    loading: 'first',
    isLoaded: false,
    error: '',
    expenses: new Map(),
    isLoadingExpenses: false,
  }));
  const gate = createLatestRequestGuard();
  const expenseGate = createLatestRequestGuard();
  let isAsking = false;

  async function load(token: string, isForced: boolean): Promise<void> {
    const pass = gate.enter();
    isAsking = true;
    store.setState({ loading: store.getState().isLoaded ? 'again' : 'first' });
    try {
      const rows = await fetchRoutesGoingReturnWithoutInvoice(token, { forceRefresh: isForced });
      if (!pass.current) return;
      coolDownEnd = 0;
      const legs = readUnbilledLegs(rows);
      store.setState({ legs, isLoaded: true, error: '', loading: null });
      void loadExpenses(token, legs);
      const complete = await enrichRouteRowsWithTruck(rows, token);
      if (pass.current && complete !== rows) store.setState({ legs: readUnbilledLegs(complete) });
    } catch (error) {
      if (pass.current) store.setState({ error: failureSentence(error) });
    } finally {
      if (pass.current) {
        isAsking = false;
        store.setState({ loading: null });
      }
    }
  }

  /** If the expenses can't be loaded, the previous ones stay. */
  async function loadExpenses(token: string, legs: readonly UnbilledLeg[]): Promise<void> {
    const ids = legs.map(({ id }) => id).filter(Boolean);
    if (ids.length === 0) return;
    const pass = expenseGate.enter();
    store.setState({ isLoadingExpenses: true });
    const from = firstExpenseDay(legs);
    const path = `/reports/expenses${from && `?from=${from}`}`;
    const rows = await fetchAuthedResource(path, token, { timeoutMs: EXPENSES_TIMEOUT_MS }).then(
      normalizeApiListResponse,
      () => null,
    );
    if (!pass.current) return;
    store.setState({ isLoadingExpenses: false, ...(rows && { expenses: sumLegExpenses(ids, rows) }) });
  }

  return {
    store,
    async visit(token) {
      const { isLoaded, error } = store.getState();
      const isBusy = Date.now() < coolDownEnd;
      if (token && !isBusy) return load(token, false);
      const mustWait = isBusy && !isLoaded && !error;
      store.setState({ loading: null, ...(mustWait && { error: WAIT_A_LITTLE }) });
    },
    async reload(token) {
      coolDownEnd = 0;
      if (!isAsking) await load(token, true);
    },
    async billed(token, legIds) {
      coolDownEnd = 0;
      invalidateRoutesWithoutInvoiceCache();
      store.setState(({ legs }) => ({ legs: legs.filter(({ id }) => !legIds.includes(id)) }));
      // Replaces a load that started before the invoice was saved.
      await load(token, true);
    },
  };
}

function failureSentence(error: unknown): string {
  const sentence = parseApiError(error, 'Imeshindwa kupakia routes.');
  if (!isRateLimited(error)) return sentence;
  coolDownEnd = Date.now() + COOL_DOWN_MS;
  return /wait|subiri/i.test(sentence) ? sentence : `${sentence} ${WAIT_A_LITTLE}`;
}

function isRateLimited(error: unknown): boolean {
  const body: unknown = error instanceof ApiRequestError ? error.response?.data : null;
  const said = isJsonRecord(body) ? messageOf(body) : '';
  return hasErrorStatus(error, 429) || /too many/i.test(said) || /too many attempt/i.test(String(error));
}

function messageOf({ message }: JsonRecord): string {
  return String(message ?? '');
}
