import { createStore, type StoreApi } from 'zustand/vanilla';

import { createTurns } from '@/core/actions/turns';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';
import { resolveFinancialExportLedgerCategory } from '@/records/expenses/ledgerCategories';

import { BUILT_IN_NAMING, type LedgerNaming, readLedgerNaming, storedLedgerNaming } from './ledgerNaming';

/** Shared by all users of the device. */
const KEY = 'qim_financial_export_ui_v1';

export interface LedgerNamingState {
  readonly naming: LedgerNaming;
  /** A new function only if the assignments have changed, because the list redraws all its rows for a new one. */
  readonly resolve: (typeName: string) => string;
  readonly isRestored: boolean;
}

export interface LedgerNamingStore {
  readonly store: StoreApi<LedgerNamingState>;
  restore(): Promise<void>;
  change(naming: LedgerNaming): void;
}

export function createLedgerNamingStore(): LedgerNamingStore {
  const store = createStore<LedgerNamingState>(() => ({ ...stateOf(BUILT_IN_NAMING), isRestored: false }));
  const inTurn = createTurns();
  /** False until the saved categories have been loaded. If loading fails, saving would overwrite them. */
  let maySave = false;

  const save = (naming: LedgerNaming) =>
    inTurn(() => keyValueStore.set(KEY, storedLedgerNaming(naming))).catch((error: unknown) =>
      log.warn("Couldn't save the ledger categories.", error),
    );

  return {
    store,
    async restore() {
      try {
        const naming = readLedgerNaming(await keyValueStore.get(KEY));
        maySave = true;
        store.setState({ ...stateOf(naming), isRestored: true });
        await save(naming);
      } catch (error) {
        log.warn("Couldn't load the ledger categories.", error);
        store.setState({ isRestored: true });
      }
    },
    change(naming) {
      if (naming === store.getState().naming) return;
      store.setState(stateOf(naming));
      if (maySave) void save(naming);
    },
  };
}

function stateOf(naming: LedgerNaming): Pick<LedgerNamingState, 'naming' | 'resolve'> {
  return { naming, resolve: (typeName) => resolveFinancialExportLedgerCategory(typeName, naming.assignments) };
}
