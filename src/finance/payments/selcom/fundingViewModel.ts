/*
 * Joins the shared funding state with the recorder into the one object that the panel uses. Edits
 * go through `change`, while flags and messages are set on the store directly. The recorder works
 * on the same store, so it sees what was typed last. `restore` should run first, since it replaces
 * the current draft if one was stored.
 */
import type { StoreApi } from 'zustand/vanilla';
import type { SelcomFundingDraft } from './fundingDraft';
import { createFundingInternals, type FundingState } from './fundingInternals';
import type { SelcomFundingRecord } from './fundingRecord';
import { createFundingTransferRecorder } from './fundingTransferRecorder';
import { storedFundingDraft } from './storedFundingDraft';

export interface FundingViewModel {
  readonly store: StoreApi<FundingState>;
  /** Loads the saved draft from the device. */
  restore(): Promise<void>;
  load(): Promise<void>;
  change(part: Partial<SelcomFundingDraft>): void;
  chooseKind(kind: SelcomFundingDraft['kind']): void;
  chooseSource(id: string, label: string): void;
  changeSource(): void;
  review(): void;
  record(asReceived: boolean): Promise<void>;
  confirmRecord(record: SelcomFundingRecord): Promise<void>;
}

/** Records transfers that were already made to the company's account at Selcom. It sends no money. */
export function createFundingViewModel(token: string): FundingViewModel {
  const internals = createFundingInternals(token);
  const { store, keep, change, load } = internals;
  const { getState, setState } = store;
  return {
    store,
    load,
    change,
    ...createFundingTransferRecorder(internals),

    async restore() {
      const stored = await storedFundingDraft.read();
      setState({ isRestored: true });
      // Without a stored draft the current one is kept, so that its id is there after a restart.
      void keep(stored ?? getState().draft);
    },

    chooseKind(kind) {
      // A source belongs to one kind, so the chosen one and the search are dropped with it.
      change({ kind, sourceId: '', sourceName: '', search: '', reviewing: false });
      setState({ isChangingSource: false });
    },

    chooseSource(sourceId, sourceName) {
      change({ sourceId, sourceName, reviewing: false });
      setState({ isChangingSource: false });
    },

    changeSource() {
      // The old source stays chosen until another one is picked. Only the list opens again.
      change({ search: '', reviewing: false });
      setState({ isChangingSource: true });
    },

    review() {
      // Checks nothing itself: incomplete entries are stopped when recording.
      change({ reviewing: true });
      setState({ error: '', result: '' });
    },
  };
}
