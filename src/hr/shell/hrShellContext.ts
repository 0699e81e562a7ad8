/*
 * Hands the open HR module's shell to the components below it and lets them subscribe to parts of
 * its state or to its shared lists. Both other hooks go through `useHrShell`, so they too throw
 * outside a provider.
 */
import { createContext, use } from 'react';
import { useStore } from 'zustand';

import type { ViewModelState } from '@/core/view-models/viewModel';

import type { HrShell, HrState } from './hrShell';

export const HrShellContext = createContext<HrShell | null>(null);

export function useHrShell(): HrShell {
  const shell = use(HrShellContext);
  if (!shell) throw new Error('useHrShell must be used within HrScreen');
  return shell;
}

/**
 * `select` should return the same reference while the state is unchanged. One that builds a new
 * object or array on each call can make the component re-render without end.
 */
export function useHrState<Part>(select: (state: ViewModelState<HrState>) => Part): Part {
  return useStore(useHrShell().store, select);
}

/** The lists of employees, trucks and suppliers. Empty until they have loaded. */
export function useHrLists() {
  const { employees, trucks, suppliers } = useHrShell();
  return {
    employees: useStore(employees.store).rows.value ?? [],
    trucks: useStore(trucks.store).rows.value ?? [],
    suppliers: useStore(suppliers.store).rows.value ?? [],
  };
}
