import { createStore, type StoreApi } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { createLatestRequestGuard, type RequestPass } from '@/core/actions/latestRequestGuard';
import { getWafCooldownRemainingMs } from '@/core/http/apiClient';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { type AutoReload, createAutoReload } from '@/core/server-calls/autoReload';

import { hasNeedsActionCounts, type NeedsActionCounts, readInboxCounts } from './needsAction';

const TIMEOUT_MS = 20_000;
const MOST_RETRIES = 2;
const RETRY_MS = 1_200;
const RETRY_SPREAD_MS = 400;
const UNBILLED = ['/routes/going-return-without-invoice', '/routes/without-invoice'] as const;
const READS = ['/requests-approvals/inbox', '/fleet/faults', ...UNBILLED];

export interface NeedsActionState {
  readonly checks: NeedsActionCounts;
  readonly error: string;
  /** True until the first check has answered. */
  readonly loading: boolean;
  readonly refreshing: boolean;
  readonly loadedAt: Date | null;
}

type LoadMode =
  /** The first load and its retries. */
  | 'normal'
  /** The user has asked for a reload, or the data is out of date. Cancels a load that is still running. */
  | 'manual';

/** Belongs to one user. Create a new one for the next. */
export interface NeedsActionViewModel {
  readonly store: StoreApi<NeedsActionState>;
  readonly followed: AutoReload;
  start(): () => void;
  refresh(): void;
}

export function createNeedsActionViewModel(token: string): NeedsActionViewModel {
  const store = createStore<NeedsActionState>(() => ({
    checks: {},
    error: '',
    loading: true,
    refreshing: false,
    loadedAt: null,
  }));
  const followed = createAutoReload(
    () => READS,
    () => void load('manual'),
  );
  const gate = createLatestRequestGuard();
  let abort = new AbortController();
  let isRunning = false;
  let retries = 0;

  /** Shows each result as soon as it arrives. Returns whether any check has answered, and whether any has failed. */
  async function runChecks(pass: RequestPass, { signal }: AbortController) {
    const asked = { timeoutMs: TIMEOUT_MS, priority: true, signal };
    const rowsAt = async (path: string) =>
      normalizeApiListResponse(await fetchAuthedResource(path, token, asked)).length;
    const outcome = { answered: false, failed: false };
    const check = async (ask: () => Promise<NeedsActionCounts>, whenFailed: NeedsActionCounts) => {
      let found = whenFailed;
      try {
        found = await ask();
        outcome.answered = true;
      } catch (error) {
        if (signal.aborted || isCanceled(error)) return;
        outcome.failed = true;
      }
      if (pass.current) store.setState(({ checks }) => ({ checks: { ...checks, ...found }, loading: false }));
    };
    await Promise.all([
      check(async () => readInboxCounts(await fetchAuthedResource('/requests-approvals/inbox', token, asked)), {
        'new-requests': 'failed',
        diesel: 'failed',
      }),
      check(async () => ({ breakdowns: await rowsAt('/fleet/faults?status=open') }), { breakdowns: 'failed' }),
      check(async () => ({ invoices: await requestFirstKnownAddress(UNBILLED, () => !signal.aborted, rowsAt) }), {
        invoices: 'failed',
      }),
    ]);
    return outcome;
  }

  async function load(mode: LoadMode): Promise<void> {
    if (isRunning && mode !== 'manual') return;
    const isQuiet = mode !== 'normal' && hasNeedsActionCounts(store.getState().checks);
    const coolDownMs = getWafCooldownRemainingMs();
    if (coolDownMs > 0) {
      const error = `Server is cooling down. Retry in ${Math.ceil(coolDownMs / 1000)}s.`;
      if (!isQuiet) store.setState({ error, loading: false });
      return;
    }
    if (mode === 'manual') retries = 0;
    abort.abort();
    abort = new AbortController();
    const mine = abort;
    const pass = gate.enter();
    isRunning = true;
    followed.markLoadStarted();
    store.setState({ refreshing: true, ...(!isQuiet && { loading: true, error: '' }) });

    const { answered, failed } = await runChecks(pass, mine);
    if (!pass.current) return;
    store.setState(({ error }) => ({ error: errorAfter({ answered, failed, isQuiet, error }), loadedAt: new Date() }));
    if (!failed) retries = 0;
    const isRetried = failed && !answered && !isQuiet && retries < MOST_RETRIES;
    if (isRetried) {
      retries += 1;
      await pause(RETRY_MS * 2 ** (retries - 1) + Math.floor(Math.random() * RETRY_SPREAD_MS), mine.signal);
      if (!pass.current) return;
    }
    isRunning = false;
    store.setState({ loading: false, refreshing: false });
    if (isRetried) await load('normal');
  }

  return {
    store,
    followed,
    start() {
      void load('normal');
      return () => {
        gate.close();
        abort.abort();
        isRunning = false;
      };
    },
    refresh: () => void load('manual'),
  };
}

interface Ending {
  readonly answered: boolean;
  readonly failed: boolean;
  readonly isQuiet: boolean;
  /** The error that is on screen. */
  readonly error: string;
}

function errorAfter({ answered, failed, isQuiet, error }: Ending): string {
  if (!failed) return '';
  if (isQuiet) return (!answered && error) || 'Some checks did not refresh.';
  return answered ? error : 'Work list could not load.';
}

/** Requests are also cancelled when the session ends. */
function isCanceled(error: unknown): boolean {
  return error instanceof ApiRequestError && error.code === 'ERR_CANCELED';
}
