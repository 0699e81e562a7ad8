import { createContext, use } from 'react';
import { useStore } from 'zustand';

import type { DeskState } from '@/core/desks/desk';

import type { ApprovalsDesk } from './approvalsDesk';
import type { ApprovalsState } from './approvalsState';

export const ApprovalsDeskContext = createContext<ApprovalsDesk | null>(null);

export function useApprovals(): ApprovalsDesk {
  const desk = use(ApprovalsDeskContext);
  if (!desk) throw new Error('useApprovals must be used within ApprovalsDeskContext.');
  return desk;
}

export function useApprovalsDesk() {
  const desk = useApprovals();
  return { desk, state: useStore(desk.store) };
}

/** For cards in a long list. A card only renders again when this part of the state changes. */
export function useApprovalsPart<Part>(part: (state: DeskState<ApprovalsState>) => Part): Part {
  return useStore(useApprovals().store, part);
}
