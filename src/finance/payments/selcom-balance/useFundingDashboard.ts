import { useEffect, useState } from 'react';

import { pause } from '@/core/actions/abortableWait';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';

import { type FundingDashboard, readFundingDashboard, readSelcomBalanceCheck } from './fundingDashboard';

/** The payments that are selected on the screen around the card. */
export interface SelectedPaymentAmounts {
  readonly selectedPrincipal?: number;
  readonly selectedFeesKnown?: boolean;
  readonly selectedFees?: number;
}

interface DashboardState {
  /** The last answer, which stays if reloading fails. Null before the first answer. */
  readonly dashboard: FundingDashboard | null;
  /** The query for the selected payments that `dashboard` belongs to. */
  readonly askedFor: string;
  readonly error: string;
  readonly loading: boolean;
}

/** Milliseconds from the last change of an amount until the figures load. */
const STILL_MS = 300;
const DASHBOARD = '/payments/selcom/funding-dashboard';
const NOTHING_KNOWN = readFundingDashboard(null);

export function useFundingDashboard(
  token: string | null | undefined,
  { selectedPrincipal = 0, selectedFeesKnown = false, selectedFees = 0 }: SelectedPaymentAmounts,
) {
  const [state, setState] = useState<DashboardState>({
    dashboard: null,
    askedFor: '',
    error: '',
    loading: Boolean(token),
  });
  const [gate] = useState(createLatestRequestGuard);
  const query = `selected_principal=${atLeastZero(selectedPrincipal)}&fees_known=${selectedFeesKnown}&selected_fees=${atLeastZero(selectedFees)}`;

  /** Only the latest call counts. Late answers of earlier calls are ignored. */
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
        const { available, error } = readSelcomBalanceCheck(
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

  // Only a press on the button asks Selcom for a new balance.
  useAutoLoad(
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

/** Removes the figures that belong to other selected payments. */
function withoutSelection(dashboard: FundingDashboard): FundingDashboard {
  const { selected, depositRequired } = NOTHING_KNOWN;
  return { ...dashboard, selected, depositRequired };
}

function atLeastZero(amount: number): number {
  return Math.max(0, Math.round(amount)) || 0;
}
