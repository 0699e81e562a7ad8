import { createContext, use } from 'react';
import { useStore } from 'zustand';

import type { DeskState } from '@/core/desks/desk';

import type { ApprovalsDesk } from './approvalsDesk';
import type { ApprovalsState } from './approvalsState';

export const ApprovalsDeskContext = createContext<ApprovalsDesk | null>(null);

export function useApprovals(): ApprovalsDesk {
  const desk = use(ApprovalsDeskContext);
  if (!desk) throw new Error('There are no approvals around this part.');
  return desk;
}

export function useApprovalsDesk() {
  const desk = useApprovals();
  return { desk, state: useStore(desk.store) };
}

/** For a card among many: it is drawn again only when this part of the state changes. */
export function useApprovalsPart<Part>(part: (state: DeskState<ApprovalsState>) => Part): Part {
  return useStore(useApprovals().store, part);
}
