import { useState } from 'react';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useFreshReads } from '@/core/server-calls/useFreshReads';

import { type CeoPeriod, type CeoSmartDashboardPayload, ceoSmartPath, readCeoSmart } from './ceoSmart';

export type LoadedCeoSmart = Loaded<CeoSmartDashboardPayload | null>;

const NO_PERIOD: LoadedCeoSmart = { status: 'failed', message: 'Choose a valid From and To date.' };
const FAILURE = 'Could not load the CEO dashboard.';

/** Loads the figures of a period. If the user chooses another one, the old figures disappear at once. */
export function useCeoSmart(token: string, period: CeoPeriod): LoadedCeoSmart {
  const path = ceoSmartPath(period);
  const wanted = `${token} ${path}`;
  const [answer, setAnswer] = useState<{ readonly of: string; readonly state: LoadedCeoSmart } | null>(null);
  const [gate] = useState(createLatestGate);
  const read = () => {
    if (path === null) return;
    const pass = gate.enter();
    const show = (state: LoadedCeoSmart) => pass.current && setAnswer({ of: wanted, state });
    fetchAuthedResource(path, token).then(
      (data) => show(ready(readCeoSmart(data))),
      (error: unknown) => show(failed(LOADING, parseApiError(error, FAILURE) || FAILURE)),
    );
  };
  useFreshReads(['/dashboard'], read, wanted);
  if (path === null) return NO_PERIOD;
  return answer?.of === wanted ? answer.state : LOADING;
}
