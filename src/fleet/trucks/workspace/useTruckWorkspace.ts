/*
 * Gives the components of the truck workspace the truck on view, selected parts of two stores, and
 * what the user may do. The selecting hooks find their store through `useTruckWorkspace`, so they
 * work only below a provider of `TruckWorkspaceContext`. The permissions come from `useAuth` and
 * don't need that provider.
 */
import { createContext, use } from 'react';
import { useStore } from 'zustand';
import { canMutateByRole, isAdminRole, isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import type { ViewModelState } from '@/core/view-models/viewModel';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';
import { canDeleteExpenseOrInvoice, canEditRecords, recordRoleKind } from '@/navigation/roles/recordRights';

import type { TruckReferences, TruckReferenceViewModel } from './truckReferences';
import type { TruckView } from './truckView';
import type { TruckWorkspaceState, TruckWorkspaceViewModel } from './truckWorkspaceViewModel';

interface TruckWorkspace {
  /** The truck that is on the screen. */
  readonly view: TruckView;
  readonly viewModel: TruckWorkspaceViewModel;
  readonly references: TruckReferenceViewModel;
}

/**
 * The default is null rather than an empty workspace, so that a missing provider is noticed at
 * once.
 */
export const TruckWorkspaceContext = createContext<TruckWorkspace | null>(null);

export function useTruckWorkspace(): TruckWorkspace {
  const workspace = use(TruckWorkspaceContext);
  if (!workspace) throw new Error('useTruckWorkspace needs a TruckWorkspaceContext.');
  return workspace;
}

/** `select` must not create an object or array, or the component would be drawn without end. */
export function useTruckWorkspaceState<Selected>(
  select: (state: ViewModelState<TruckWorkspaceState>) => Selected,
): Selected {
  return useStore(useTruckWorkspace().viewModel.store, select);
}

/**
 * The references have a store of their own, so changes in the workspace's state don't run this
 * `select`. It must not create an object or array either.
 */
export function useTruckReference<Selected>(select: (state: TruckReferences) => Selected): Selected {
  return useStore(useTruckWorkspace().references.store, select);
}

/**
 * Some rights follow the one current role, others the whole set of roles; `mayVoid` accepts an
 * admin in the set or an accountant as the current role. The object is new on each call, so it
 * can't serve as a stable dependency.
 */
export function useTruckPermissions() {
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
