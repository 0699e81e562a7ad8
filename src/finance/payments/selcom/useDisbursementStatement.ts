import { useEffect, useState } from 'react';

import { pause } from '@/core/actions/abortableWait';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useVisitState } from '@/core/navigation/newVisit';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { lazyCode } from '@/ui/lazy/lazyCode';

import {
  buildStatementQueryString,
  createInitialStatementQuery,
  readSelcomStatement,
  type SelcomStatement,
  type SelcomStatementQuery,
} from './disbursementStatement';

export type DisbursementStatementState = ReturnType<typeof useDisbursementStatement>;

/** Milliseconds from the last change of a filter until the statement loads. */
const STILL_MS = 300;
const STATEMENT = '/payments/selcom/statement';
const NOT_LOADED = 'The disbursement statement could not be loaded. Balances were not changed.';
const download = lazyCode(async () => (await import('@/reports/sharing/downloadHrFile')).downloadHrFile);

/** The statement for the current filters. If loading fails, the old one stays. */
export function useDisbursementStatement(token: string | null) {
  const [filters, setFilters] = useVisitState(createInitialStatementQuery);
  const [statement, setStatement] = useState<Loaded<SelcomStatement>>(LOADING);
  const [isReading, setReading] = useState(false);
  const [exportError, setExportError] = useState('');
  const [guard, isExporting] = useActionGuard();
  const [gate] = useState(createLatestRequestGuard);
  const query = buildStatementQueryString(filters);

  const read = async (waitMs = 0) => {
    const pass = gate.enter();
    if (!token) return;
    await pause(waitMs);
    if (!pass.current) return;
    setReading(true);
    setExportError('');
    try {
      const answer = readSelcomStatement(await fetchAuthedResource(`${STATEMENT}?${query}`, token));
      if (pass.current) setStatement(ready(answer));
    } catch (error) {
      const sentence = parseApiError(error, NOT_LOADED);
      if (pass.current) setStatement((before) => failed(before, sentence));
    }
    if (pass.current) setReading(false);
  };

  const waits = (isAgain: boolean) => !isAgain && statement !== LOADING;
  useAutoLoad([STATEMENT], (isAgain) => void read(waits(isAgain) ? STILL_MS : 0), `${token} ${query}`);
  useEffect(() => gate.close, [gate]);

  return {
    filters,
    change: (part: Partial<SelcomStatementQuery>) => setFilters((before) => ({ ...before, ...part })),
    statement: statement.value,
    isReading,
    error: exportError || (isReading ? '' : (statement.message ?? '')),
    reload: () => void read(),
    isExporting,
    save: (format: 'pdf' | 'xlsx') =>
      guard(async () => {
        if (!token) return;
        setExportError('');
        try {
          const save = await download.load();
          await save(`${STATEMENT}/export?${query}&format=${format}`, token);
        } catch (error) {
          setExportError(parseApiError(error, format === 'pdf' ? 'PDF export failed' : 'Excel export failed'));
        }
      }),
  };
}
