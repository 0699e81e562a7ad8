import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import type { ExportViewModelState } from './exportState';
import type { ExportViewModel } from './exportViewModel';
import type { LedgerSettingsState, LedgerSettingsStore } from './ledgerSettingsStore';

/** What all parts of the screen share. */
export interface FinancialExportContextValue {
  readonly viewModel: ExportViewModel;
  readonly ledger: LedgerSettingsStore;
  readonly moduleTitle: string;
  /** True if the frame around the screen already shows the title. */
  readonly isFramed: boolean;
}

export const FinancialExportContext = createContext<FinancialExportContextValue | null>(null);

export function useFinancialExport(): FinancialExportContextValue & {
  readonly state: ExportViewModelState;
  readonly heads: LedgerSettingsState;
} {
  const screen = useContext(FinancialExportContext);
  if (!screen) throw new Error('useExportScreen must be used within FinancialExportScreen');
  return { ...screen, state: useStore(screen.viewModel.store), heads: useStore(screen.ledger.store) };
}
