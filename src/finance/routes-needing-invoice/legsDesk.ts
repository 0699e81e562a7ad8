import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { failedWithStatus } from '@/core/http/errorTests';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import {
  fetchRoutesGoingReturnWithoutInvoice,
  invalidateRoutesWithoutInvoiceCache,
} from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { enrichRouteRowsWithTruck } from '@/records/routes/truckPlates';

import { type LegExpenses, readUnbilledLegs, sumLegExpenses, type UnbilledLeg } from './unbilledLeg';

export interface LegsState {
  readonly legs: readonly UnbilledLeg[];
  /** Null when nothing is being loaded; "again" keeps the legs that are there. */
  readonly loading: 'first' | 'again' | null;
  /** False until a load has succeeded: no legs are then not the same as none to bill. */
  readonly isLoaded: boolean;
  readonly error: string;
  readonly expenses: ReadonlyMap<string, LegExpenses>;
  readonly isLoadingExpenses: boolean;
}

/** The legs of one open screen. */
export interface LegsDesk {
  readonly store: StoreApi<LegsState>;
  /** Whenever the screen is looked at. A busy server is left alone. */
  visit(token: string | null): Promise<void>;
  /** Because the user asks for it. */
  reload(token: string): Promise<void>;
  /** These legs have their invoice now. Ends when the list is there without them. */
  billed(token: string, legIds: readonly string[]): Promise<void>;
}

const COOL_DOWN_MS = 120_000;
const WAIT_A_LITTLE = 'Subiri dakika 1–2; usivute upya mara kwa mara.';

/** After the server has had too many requests, no screen asks by itself for a while. */
let coolDownEnd = 0;

export function createLegsDesk(): LegsDesk {
  const store = createStore<LegsState>(() => ({
    legs: [],
    loading: 'first',
    isLoaded: false,
    error: '',
    expenses: new Map(),
    isLoadingExpenses: false,
  }));
  const gate = createLatestGate();
  const expenseGate = createLatestGate();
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

  /** Without an answer the legs keep what is known of their expenses. */
  async function loadExpenses(token: string, legs: readonly UnbilledLeg[]): Promise<void> {
    const ids = legs.map(({ id }) => id).filter(Boolean);
    if (ids.length === 0) return;
    const pass = expenseGate.enter();
    store.setState({ isLoadingExpenses: true });
    const reply = await fetchAuthedResource('/expenses', token).catch(() => null);
    if (!pass.current) return;
    store.setState({
      isLoadingExpenses: false,
      ...(reply !== null && { expenses: sumLegExpenses(ids, normalizeApiListResponse(reply)) }),
    });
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
      // In place of a load that began before the invoice was there.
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
  return failedWithStatus(error, 429) || /too many/i.test(said) || /too many attempt/i.test(String(error));
}

function messageOf({ message }: JsonRecord): string {
  return String(message ?? '');
}
