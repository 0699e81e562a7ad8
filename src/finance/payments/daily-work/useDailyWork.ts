import { useCallback, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { formatBusinessTime } from '@/core/time/businessTime';

import { type DailyWorkSummary, readDailyWorkSummary } from './dailyWorkSummary';

export interface DailyWork {
  /** The last answer, which stays if reloading fails. Null before the first answer. */
  readonly summary: DailyWorkSummary | null;
  readonly error: string;
  readonly isRefreshing: boolean;
  /** Time of the last answer. May be empty. */
  readonly loadedAt: string;
}

const FAILURE = 'Daily work could not be loaded.';

/** Loads what is waiting for payment or approval today, and reloads it after changes. */
export function useDailyWork(token: string | null): DailyWork & { reload(): void } {
  const [work, setWork] = useState<DailyWork>({
    summary: null,
    error: '',
    isRefreshing: token !== null,
    loadedAt: '',
  });
  const [gate] = useState(createLatestRequestGuard);

  const load = useCallback(async () => {
    const pass = gate.enter();
    const tell = (part: Partial<DailyWork>) => pass.current && setWork((before) => ({ ...before, ...part }));
    if (!token) return tell({ isRefreshing: false });
    tell({ isRefreshing: true, error: '' });
    try {
      const summary = readDailyWorkSummary(await fetchAuthedResource('/requests-approvals/daily-work', token));
      tell({ summary, loadedAt: formatBusinessTime(Date.now()), isRefreshing: false });
    } catch (error) {
      tell({ error: parseApiError(error, FAILURE) || FAILURE, isRefreshing: false });
    }
  }, [token, gate]);

  useAutoLoad(['/requests-approvals'], () => void load(), token ?? '');
  return { ...work, reload: () => void load() };
}
