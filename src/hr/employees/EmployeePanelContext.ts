import { createContext, use } from 'react';
import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';

import type { ViewModelState } from '@/core/view-models/viewModel';
import type { EmployeePanels } from '@/hr/shell/hrPanelProps';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import type { ShownMessage } from '@/ui/pages/Notice';

import type { ProfilePanel } from './profile/profilePanel';
import type { WorkforceState } from './workforce/workforceInternals';
import type { WorkforceViewModel } from './workforce/workforceViewModel';

interface EmployeePanelValue {
  readonly token: string;
  readonly canPay: boolean;
  readonly onMessage: ShowHrMessage;
  /** The latest message, for windows that cover the message line of the page: see `ToldInWindow`. */
  readonly messageStore: StoreApi<ShownMessage>;
  /** Selects an employee on all HR tabs. Empty for none. */
  onEmployeeId(id: string): void;
  readonly panels: EmployeePanels;
  /** The employee list with the month's pay. */
  readonly workforce: WorkforceViewModel;
  /** The employee record or form that is open next to the list. */
  readonly profile: ProfilePanel;
}

export const EmployeePanelContext = createContext<EmployeePanelValue | null>(null);

export function useEmployeePanel(): EmployeePanelValue {
  const value = use(EmployeePanelContext);
  if (!value) throw new Error('useEmployeePanel must be used within EmployeeProfilePanel');
  return value;
}

export function useWorkforceState<Part>(select: (state: ViewModelState<WorkforceState>) => Part): Part {
  return useStore(useEmployeePanel().workforce.store, select);
}
