import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import type { ExportViewModelState } from './exportState';
import type { ExportViewModel } from './exportViewModel';
import type { LedgerNamingState, LedgerNamingStore } from './ledgerNamingStore';

/** What all parts of the screen share. */
export interface ExportScreen {
  readonly viewModel: ExportViewModel;
  readonly ledger: LedgerNamingStore;
  readonly moduleTitle: string;
  /** True if the frame around the screen already shows the title. */
  readonly isFramed: boolean;
}

export const ExportScreenContext = createContext<ExportScreen | null>(null);

export function useExportScreen(): ExportScreen & {
  readonly state: ExportViewModelState;
  readonly heads: LedgerNamingState;
} {
  const screen = useContext(ExportScreenContext);
  if (!screen) throw new Error('useExportScreen must be used within FinancialExportScreen');
  return { ...screen, state: useStore(screen.viewModel.store), heads: useStore(screen.ledger.store) };
}
