import { useEffect, useState } from 'react';

import { pause } from '@/core/actions/abortableWait';
import { createLatestGate } from '@/core/actions/latestGate';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useFreshReads } from '@/core/server-calls/useFreshReads';

import { type FundingDashboard, readBalanceCheck, readFundingDashboard } from './fundingDashboard';

/** The payments that the screen around the card has selected. */
export interface SelectedPayments {
  readonly selectedPrincipal?: number;
  readonly selectedFeesKnown?: boolean;
  readonly selectedFees?: number;
}

interface DashboardState {
  /** The last answer; a failure keeps it. Null before the first. */
  readonly dashboard: FundingDashboard | null;
  /** The selection that its figures are about. */
  readonly askedFor: string;
  readonly error: string;
  readonly loading: boolean;
}

/** An amount that is being typed is asked about once it stands still. */
const STILL_MS = 300;
const DASHBOARD = '/payments/selcom/funding-dashboard';
const NOTHING_KNOWN = readFundingDashboard(null);

export function useFundingDashboard(
  token: string | null | undefined,
  { selectedPrincipal = 0, selectedFeesKnown = false, selectedFees = 0 }: SelectedPayments,
) {
  const [state, setState] = useState<DashboardState>({
    dashboard: null,
    askedFor: '',
    error: '',
    loading: Boolean(token),
  });
  const [gate] = useState(createLatestGate);
  const query = `selected_principal=${atLeastZero(selectedPrincipal)}&fees_known=${selectedFeesKnown}&selected_fees=${atLeastZero(selectedFees)}`;

  /** Runs one read at a time: an answer that was overtaken changes nothing. */
  const run = async (waitMs: number, read: (token: string) => Promise<(before: DashboardState) => DashboardState>) => {
    const pass = gate.enter();
    if (!token) {
      setState((before) => ({ ...before, loading: false }));
      return;
    }
    setState((before) => ({ ...before, error: '', loading: true }));
    await pause(waitMs);
    if (!pass.current) return;
    const change = await read(token);
    if (pass.current) setState((before) => ({ ...change(before), loading: false }));
  };

  const load = (selection: string, refresh: boolean, waitMs = 0) =>
    run(waitMs, async (session) => {
      const path = `${DASHBOARD}?${selection}&refresh=${refresh}`;
      try {
        const dashboard = readFundingDashboard(await fetchAuthedResource(path, session));
        return (before) => ({ ...before, dashboard, askedFor: selection });
      } catch (failure) {
        const error = parseApiError(failure) || 'Unavailable';
        return (before) => ({ ...before, error });
      }
    });

  const checkBalance = () =>
    run(0, async (session) => {
      try {
        const { available, error } = readBalanceCheck(
          await fetchAuthedResource('/payments/selcom/balance?refresh=true', session),
        );
        return ({ dashboard, ...before }) => ({
          ...before,
          dashboard: { ...(dashboard ?? NOTHING_KNOWN), available },
          error,
        });
      } catch (failure) {
        const error = parseApiError(failure, 'Balance could not be refreshed.') || 'Balance could not be refreshed.';
        return (before) => ({ ...before, error });
      }
    });

  // Only a press asks Selcom itself.
  useFreshReads(
    [DASHBOARD],
    (isAgain) => void load(query, false, !isAgain && state.dashboard ? STILL_MS : 0),
    `${token} ${query}`,
  );
  useEffect(() => gate.close, [gate]);

  const { dashboard, askedFor, error, loading } = state;
  return {
    dashboard: dashboard && askedFor !== query ? withoutSelection(dashboard) : dashboard,
    error,
    loading,
    reload: () => load(query, true),
    checkBalance,
  };
}

/** What other payments need says nothing about these. */
function withoutSelection(dashboard: FundingDashboard): FundingDashboard {
  const { selected, depositRequired } = NOTHING_KNOWN;
  return { ...dashboard, selected, depositRequired };
}

function atLeastZero(amount: number): number {
  return Math.max(0, Math.round(amount)) || 0;
}
