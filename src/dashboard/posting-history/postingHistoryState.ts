import { createStore, type StoreApi } from 'zustand/vanilla';

import type { DashboardData } from '../load/dashboardData';
import type { TransferSort } from './dashboardTransfers';
import { POSTED_RECORD_KINDS, type PostedRecordKind } from './postedRecordKinds';
import type { PosterSort } from './posters';

export interface WhoPostedState {
  readonly isShown: boolean;
  /** Dates as YYYY-MM-DD; empty means no limit. */
  readonly from: string;
  readonly to: string;
  readonly kinds: ReadonlySet<PostedRecordKind>;
  readonly onlyPosted: boolean;
  readonly sort: PosterSort;
  /** Only this user's records are shown. If the id is empty, everyone's are. */
  readonly user: { readonly id: string; readonly label: string };
  readonly search: string;
  /** Ids of the users whose records are expanded. */
  readonly opened: ReadonlySet<string>;
  /** How many users the list shows. */
  readonly listed: number;
}

export interface PostingHistoryState {
  readonly showsMyExpenses: boolean;
  readonly transfers: { readonly isShown: boolean; readonly search: string; readonly sort: TransferSort };
  readonly whoPosted: WhoPostedState;
}

/** Create it in the screen. There it survives when the user closes the section with the cards. */
export type PostingHistoryStore = StoreApi<PostingHistoryState>;

/** Properties of each card in the posting history. */
export interface PostingHistoryProps {
  readonly data: DashboardData;
  /** Created with `createPostingHistoryStore`. */
  readonly history: PostingHistoryStore;
}

export const USERS_PER_PAGE = 20;

const FIRST_REPORT: WhoPostedState = {
  isShown: false,
  from: '',
  to: '',
  kinds: new Set(POSTED_RECORD_KINDS),
  onlyPosted: false,
  sort: 'amount',
  user: { id: '', label: '' },
  search: '',
  opened: new Set(),
  listed: USERS_PER_PAGE,
};

export function createPostingHistoryStore(): PostingHistoryStore {
  return createStore<PostingHistoryState>(() => ({
    showsMyExpenses: false,
    transfers: { isShown: false, search: '', sort: 'newest' },
    whoPosted: FIRST_REPORT,
  }));
}

export function changeTransfersState(
  { setState }: PostingHistoryStore,
  change: Partial<PostingHistoryState['transfers']>,
) {
  setState(({ transfers }) => ({ transfers: { ...transfers, ...change } }));
}

/** Changed filters show the first users again. A chosen user's records are expanded at once. */
export function changeWhoPostedState({ setState }: PostingHistoryStore, change: Partial<WhoPostedState>): void {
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
        ...(isOtherList && { listed: USERS_PER_PAGE }),
        ...(isOtherUser && { opened: new Set(next.user.id ? [next.user.id] : []) }),
      },
    };
  });
}
