import type { ReactElement } from 'react';

import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

import type { RecordKind } from './recordKind';
import type { Row } from './row';

/** What the signed-in user may do with the records of this list. */
export interface ListPermissions {
  readonly canMutate: boolean;
  readonly canEdit: boolean;
  readonly canDelete: boolean;
  readonly canManageBankDetails: boolean;
  readonly canManageUsers: boolean;
}

export interface ListSession {
  readonly token: string | null;
  readonly userId: string;
  /** Cache key for this user's data on the device. */
  readonly userKey: string;
  readonly roles: readonly string[];
}

/** What the list shows, and for whom. Replaced as a whole when any of it changes. */
export interface OpenListSetup {
  readonly props: ResourceListScreenProps;
  readonly flags: EndpointFlags;
  /** The kinds that fit the endpoint, in the order of `src/root/recordKinds.ts`. */
  readonly kinds: readonly RecordKind[];
  readonly session: ListSession;
  readonly rights: ListPermissions;
}

/** One owner's part of the list's state. Only the folder that defines a slice writes to it. */
export interface ListSlice<S extends object> {
  readonly id: string;
  createInitialState(opening: OpenListSetup): S;
  /** What to change when the opening changes: filters that follow the screen's properties, or forms that close. */
  follow?(state: S, now: OpenListSetup, before: OpenListSetup): Partial<S>;
}

/**
 * The stages from loaded rows to visible ones: `loaded`; `sorted` and searched; `dated` by the date filter; `filtered`
 * by chips; `visible`. A stage returns the same array until its rows change, so `memoizeByObject` can cache figures by
 * it.
 */
export type RowStage = 'loaded' | 'sorted' | 'dated' | 'filtered' | 'visible';

/** Scrolls the list, or the form that takes its place. Does nothing while neither is on screen. */
export interface ListViewport {
  scrollToTop(): void;
  /** Scrolls a row near the top. `index` is its position among the visible rows. */
  scrollToRow(index: number): void;
}

/** One open list, as kinds use it. Views read it through `useListState`, actions and effects directly. */
export interface OpenList {
  getSetup(): OpenListSetup;
  read<S extends object>(slice: ListSlice<S>): S;
  write<S extends object>(slice: ListSlice<S>, change: Partial<S> | ((state: S) => Partial<S>)): void;
  /** The same as `getSetup().kinds`. */
  kinds(): readonly RecordKind[];
  rows(stage: RowStage): readonly Row[];
  /** Rows with the same id are the same record. A row without an id gets one of its own. */
  rowId(row: Row): string;
  /**
   * Replaces the rows with the same ids, and adds the others at the end. `areNew`: the records were just created on the
   * server. Loads that are still running don't undo the change.
   */
  putRows(rows: readonly Row[], options?: { readonly areNew?: boolean }): void;
  /** Removes rows whose records were deleted on the server. */
  removeRows(rowIds: readonly string[]): void;
  /** Loads the list from the server, even if it is cached. Resolves when the answer is on screen. Never throws. */
  reload(): Promise<void>;
  /** For several writes in a row: reloads once, shortly after the last one. */
  reloadSoon(): void;
  loadMore(): Promise<void>;
  /** Runs `run` once after `ms`. A new call with the same key replaces the waiting one. Closing the list cancels it. */
  runLater(key: string, ms: number, run: () => void): void;
  /** Shows a dialog over the list until it is closed or another one replaces it. */
  openDialog(dialog: ReactElement): void;
  closeDialog(): void;
  readonly viewport: ListViewport;
  /** False while another screen or tab covers the list. */
  isVisible(): boolean;
  subscribe(listener: () => void): () => void;
}
