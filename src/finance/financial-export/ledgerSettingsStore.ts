import { createStore, type StoreApi } from 'zustand/vanilla';

import { createTaskQueue } from '@/core/actions/taskQueue';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';
import { resolveFinancialExportLedgerCategory } from '@/records/expenses/ledgerCategories';

import {
  DEFAULT_LEDGER_SETTINGS,
  type LedgerSettings,
  readLedgerSettings,
  serializeLedgerSettings,
} from './ledgerSettings';

/** Shared by all users of the device. */
const KEY = 'qim_financial_export_ui_v1';

export interface LedgerSettingsState {
  readonly settings: LedgerSettings;
  /** A new function only if the assignments have changed, because the list redraws all its rows for a new one. */
  readonly resolve: (typeName: string) => string;
  readonly isRestored: boolean;
}

export interface LedgerSettingsStore {
  readonly store: StoreApi<LedgerSettingsState>;
  restore(): Promise<void>;
  change(naming: LedgerSettings): void;
}

export function createLedgerSettingsStore(): LedgerSettingsStore {
  const store = createStore<LedgerSettingsState>(() => ({ ...stateOf(DEFAULT_LEDGER_SETTINGS), isRestored: false }));
  const inTurn = createTaskQueue();
  /** False until the saved categories have been loaded. If loading fails, saving would overwrite them. */
  let maySave = false;

  const save = (naming: LedgerSettings) =>
    inTurn(() => keyValueStore.set(KEY, serializeLedgerSettings(naming))).catch((error: unknown) =>
      log.warn("Couldn't save the ledger categories.", error),
    );

  return {
    store,
    async restore() {
      try {
        const naming = readLedgerSettings(await keyValueStore.get(KEY));
        maySave = true;
        store.setState({ ...stateOf(naming), isRestored: true });
        await save(naming);
      } catch (error) {
        log.warn("Couldn't load the ledger categories.", error);
        store.setState({ isRestored: true });
      }
    },
    change(naming) {
      if (naming === store.getState().settings) return;
      store.setState(stateOf(naming));
      if (maySave) void save(naming);
    },
  };
}

function stateOf(naming: LedgerSettings): Pick<LedgerSettingsState, 'settings' | 'resolve'> {
  return {
    settings: naming,
    resolve: (typeName) => resolveFinancialExportLedgerCategory(typeName, naming.assignments),
  };
}
