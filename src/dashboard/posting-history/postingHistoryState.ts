import { createStore, type StoreApi } from 'zustand/vanilla';

import type { DashboardData } from '../load/dashboardData';
import type { TransferSort } from './dashboardTransfers';
import { POSTED_KINDS, type PostedKind } from './postedKinds';
import type { PosterSort } from './posters';

export interface WhoPostedState {
  readonly isShown: boolean;
  /** YYYY-MM-DD; an empty day leaves its side open. */
  readonly from: string;
  readonly to: string;
  readonly kinds: ReadonlySet<PostedKind>;
  readonly onlyPosted: boolean;
  readonly sort: PosterSort;
  /** Whose records show; without an id those of everybody. */
  readonly user: { readonly id: string; readonly label: string };
  readonly search: string;
  /** The users whose records are listed. */
  readonly opened: ReadonlySet<string>;
  /** How many users are listed. */
  readonly listed: number;
}

export interface PostingHistoryState {
  readonly showsMyExpenses: boolean;
  readonly transfers: { readonly isShown: boolean; readonly search: string; readonly sort: TransferSort };
  readonly whoPosted: WhoPostedState;
}

/** The screen makes one and keeps it: the section around the cards may close and open again. */
export type PostingHistoryStore = StoreApi<PostingHistoryState>;

/** What each card of the history is given. */
export interface PostingHistoryProps {
  readonly data: DashboardData;
  /** Of `createPostingHistory`. */
  readonly history: PostingHistoryStore;
}

export const USERS_AT_A_TIME = 20;

const FIRST_REPORT: WhoPostedState = {
  isShown: false,
  from: '',
  to: '',
  kinds: new Set(POSTED_KINDS),
  onlyPosted: false,
  sort: 'amount',
  user: { id: '', label: '' },
  search: '',
  opened: new Set(),
  listed: USERS_AT_A_TIME,
};

export function createPostingHistory(): PostingHistoryStore {
  return createStore<PostingHistoryState>(() => ({
    showsMyExpenses: false,
    transfers: { isShown: false, search: '', sort: 'newest' },
    whoPosted: FIRST_REPORT,
  }));
}

export function changeTransfers({ setState }: PostingHistoryStore, change: Partial<PostingHistoryState['transfers']>) {
  setState(({ transfers }) => ({ transfers: { ...transfers, ...change } }));
}

/** Another choice of users starts their list anew; a user who is picked shows with the records open. */
export function changeWhoPosted({ setState }: PostingHistoryStore, change: Partial<WhoPostedState>): void {
  setState(({ whoPosted }) => {
    const next = { ...whoPosted, ...change };
    const isOtherUser = next.user.id !== whoPosted.user.id;
    const isOtherList =
      isOtherUser ||
      next.search !== whoPosted.search ||
      next.onlyPosted !== whoPosted.onlyPosted ||
      next.sort !== whoPosted.sort;
    return {
      whoPosted: {
        ...next,
        ...(isOtherList && { listed: USERS_AT_A_TIME }),
        ...(isOtherUser && { opened: new Set(next.user.id ? [next.user.id] : []) }),
      },
    };
  });
}
