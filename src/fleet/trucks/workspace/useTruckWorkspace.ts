import { createContext, use } from 'react';
import { useStore } from 'zustand';

import type { DeskState } from '@/core/desks/desk';
import { canMutateByRole, isAdminRole, isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';
import { canDeleteExpenseOrInvoice, canEditRecords, recordRoleKind } from '@/navigation/roles/recordRights';

import type { TruckReferenceDesk, TruckReferences } from './truckReferences';
import type { TruckView } from './truckView';
import type { WorkspaceDesk, WorkspaceState } from './workspaceDesk';

interface TruckWorkspace {
  /** The truck that is on the screen. */
  readonly view: TruckView;
  readonly desk: WorkspaceDesk;
  readonly references: TruckReferenceDesk;
}

export const TruckWorkspaceContext = createContext<TruckWorkspace | null>(null);

export function useTruckWorkspace(): TruckWorkspace {
  const workspace = use(TruckWorkspaceContext);
  if (!workspace) throw new Error('useTruckWorkspace needs a TruckWorkspaceContext.');
  return workspace;
}

/** `select` must not create an object or array, or the component would be drawn without end. */
export function useWorkspaceState<Selected>(select: (state: DeskState<WorkspaceState>) => Selected): Selected {
  return useStore(useTruckWorkspace().desk.store, select);
}

export function useTruckReference<Selected>(select: (state: TruckReferences) => Selected): Selected {
  return useStore(useTruckWorkspace().references.store, select);
}

export function useTruckRights() {
  const { currentRole, currentRoles } = useAuth();
  return {
    mayChange: canMutateByRole(currentRole),
    mayEdit: canEditRecords(currentRole, true),
    mayDelete: canDeleteExpenseOrInvoice(currentRole, true),
    seesOwnerLines: isTruckOwnerRole(currentRoles) || isAdminRole(currentRoles),
    seesSalaries: canViewCompanySalaries(currentRoles),
    mayVoid: isAdminRole(currentRoles) || recordRoleKind(currentRole) === 'accountant',
  };
}
