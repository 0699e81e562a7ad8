import { useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';

import { buildCeoSmartPath, type CeoPeriod, type CeoSmartDashboardPayload, readCeoSmartDashboard } from './ceoSmart';

export type LoadedCeoSmartDashboard = Loaded<CeoSmartDashboardPayload | null>;

const NO_PERIOD: LoadedCeoSmartDashboard = { status: 'failed', message: 'Choose a valid From and To date.' };
const FAILURE = 'Could not load the CEO dashboard.';

/** Loads the figures of a period. If the user chooses another one, the old figures disappear at once. */
export function useCeoSmartDashboard(token: string, period: CeoPeriod): LoadedCeoSmartDashboard {
  const path = buildCeoSmartPath(period);
  const wanted = `${token} ${path}`;
  const [answer, setAnswer] = useState<{ readonly of: string; readonly state: LoadedCeoSmartDashboard } | null>(null);
  const [gate] = useState(createLatestRequestGuard);
  const read = () => {
    if (path === null) return;
    const pass = gate.enter();
    const show = (state: LoadedCeoSmartDashboard) => pass.current && setAnswer({ of: wanted, state });
    fetchAuthedResource(path, token).then(
      (data) => show(ready(readCeoSmartDashboard(data))),
      (error: unknown) => show(failed(LOADING, parseApiError(error, FAILURE) || FAILURE)),
    );
  };
  useAutoLoad(['/dashboard'], read, wanted);
  if (path === null) return NO_PERIOD;
  return answer?.of === wanted ? answer.state : LOADING;
}
