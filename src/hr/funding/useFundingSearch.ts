import { useRef, useState } from 'react';

import { pause } from '@/core/actions/abortableWait';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import type { FundingSource } from '@/records/funding/fundingSources';

import type { FundingKind } from './fundingLists';
import { FUNDING_SOURCES, findFunding } from './fundingReads';

interface FundingSearch {
  readonly token: string;
  readonly kind: FundingKind;
  readonly query: string;
  readonly forbidSalaryAccount: boolean;
  onMessage(text: string): void;
}

interface Found {
  readonly kind: FundingKind;
  /** The text that was searched for. */
  readonly text: string;
  readonly rows: readonly FundingSource[];
}

const TYPING_MS = 180;

/** Searches the accounts of one kind. If a search fails, the last results stay. */
export function useFundingSearch({ token, kind, query, forbidSalaryAccount, onMessage }: FundingSearch) {
  const [found, setFound] = useState<Found>();
  /** Accounts from all searches so far, because the user may pick a row from an earlier result. */
  const known = useRef(new Map<string, FundingSource>());
  const [isLoading, setLoading] = useState(false);
  const [gate] = useState(createLatestRequestGuard);
  const text = query.trim();

  async function search(isAgain: boolean): Promise<void> {
    const pass = gate.enter();
    if (!token) return;
    setLoading(true);
    if (text && !isAgain) await pause(TYPING_MS);
    if (!pass.current) return;
    try {
      const rows = await findFunding(token, { kind, text, forbidSalaryAccount });
      if (!pass.current) return;
      for (const source of rows) known.current.set(`${kind} ${source.id}`, source);
      setFound({ kind, text, rows });
    } catch (error) {
      if (pass.current) onMessage(parseApiError(error, 'Existing company accounts could not be loaded.'));
    } finally {
      if (pass.current) setLoading(false);
    }
  }
  // Each payment changes the balances, so the search is repeated.
  useAutoLoad([FUNDING_SOURCES], (isAgain) => void search(isAgain), `${token} ${kind} ${forbidSalaryAccount} ${text}`);

  return {
    rows: found?.kind === kind ? found.rows : [],
    isLoading,
    /** `rows` are the results for the current text. */
    isAnswered: found?.kind === kind && found.text === text,
    sourceOf: (id: string | number) => known.current.get(`${kind} ${id}`) ?? null,
  };
}
