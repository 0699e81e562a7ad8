import { createStore, type StoreApi } from 'zustand/vanilla';

import { createTurns } from '@/core/actions/turns';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';
import { resolveFinancialExportLedgerCategory } from '@/records/expenses/ledgerCategories';

import { BUILT_IN_NAMING, type LedgerNaming, readLedgerNaming, storedLedgerNaming } from './ledgerNaming';

/** The device keeps it for whoever uses it. */
const KEY = 'qim_financial_export_ui_v1';

export interface LedgerNamingState {
  readonly naming: LedgerNaming;
  /** Another function only when the assignments differ: the list draws all its rows anew for it. */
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
  /** False when nobody knows what the device holds: it must not be overwritten then. */
  let maySave = false;

  const save = (naming: LedgerNaming) =>
    inTurn(() => keyValueStore.set(KEY, storedLedgerNaming(naming))).catch((error: unknown) =>
      log.warn('The ledger naming was not saved.', error),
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
        log.warn('The ledger naming could not be read.', error);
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
