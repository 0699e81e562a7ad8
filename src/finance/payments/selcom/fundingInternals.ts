import { createStore } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import { emptySelcomFundDraft, type SelcomFundingDraft } from './fundingDraft';
import {
  readFundingRecords,
  readFundingSources,
  type SelcomFundingRecord,
  type SelcomFundingSources,
} from './fundingRecord';
import type { SelcomFundingSourceRow } from './fundingRules';
import { storedFundingDraft } from './storedFundingDraft';

export interface FundingState {
  readonly draft: SelcomFundingDraft;
  /** False until the saved draft has been loaded from the device. */
  readonly isRestored: boolean;
  readonly isChangingSource: boolean;
  /** Null until loaded. */
  readonly sources: SelcomFundingSources | null;
  readonly records: readonly SelcomFundingRecord[] | null;
  readonly loadError: string;
  readonly error: string;
  readonly result: string;
  /** "pending" or "confirm" while the draft is being recorded, or the id of the record that is being confirmed. */
  readonly running: string;
}

export const SELCOM_FUNDING_PATH = '/payments/selcom/funding';

/** Shared by all parts of the funding view model. */
export type FundingInternals = ReturnType<typeof createFundingInternals>;

export function createFundingInternals(token: string) {
  const store = createStore<FundingState>(() => ({
    draft: emptySelcomFundDraft(),
    isRestored: false,
    isChangingSource: false,
    sources: null,
    records: null,
    loadError: '',
    error: '',
    result: '',
    running: '',
  }));
  const { getState, setState } = store;
  const gate = createLatestRequestGuard();

  function keep(draft: SelcomFundingDraft): Promise<void> {
    setState({ draft });
    return storedFundingDraft.write(draft);
  }

  function change(part: Partial<SelcomFundingDraft>): void {
    void keep({ ...getState().draft, ...part });
  }

  async function load(): Promise<void> {
    const pass = gate.enter();
    try {
      const sources = readFundingSources(await fetchAuthedResource('/payments/selcom/funding-sources', token));
      if (pass.current) setState({ sources });
      const records = readFundingRecords(await fetchAuthedResource(SELCOM_FUNDING_PATH, token));
      if (pass.current) setState({ records, loadError: '' });
    } catch (error) {
      const loadError = parseApiError(error, 'Funding sources could not be loaded.');
      if (pass.current) setState({ loadError });
    }
  }

  async function run(name: string, work: () => Promise<void>): Promise<void> {
    if (getState().running) return;
    setState({ running: name, error: '', result: '' });
    try {
      await work();
    } finally {
      setState({ running: '' });
    }
  }

  return { token, store, keep, change, load, run };
}

/** The banks or the suppliers, depending on the kind chosen in the draft. */
export function selectableFundingSources({ sources, draft }: FundingState): readonly SelcomFundingSourceRow[] {
  return (draft.kind === 'bank' ? sources?.banks : sources?.suppliers) ?? [];
}

export function findSelectedFundingSource(state: FundingState): SelcomFundingSourceRow | null {
  const { sourceId } = state.draft;
  return (sourceId && selectableFundingSources(state).find(({ id }) => id === sourceId)) || null;
}
