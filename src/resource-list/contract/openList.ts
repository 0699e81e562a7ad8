import type { ReactElement } from 'react';

import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

import type { RecordKind } from './recordKind';
import type { Row } from './row';

/** What the signed-in user may do with the records of this list. */
export interface ListRights {
  readonly canMutate: boolean;
  readonly canEdit: boolean;
  readonly canDelete: boolean;
  readonly canManageBankDetails: boolean;
  readonly canManageUsers: boolean;
}

export interface ListSession {
  readonly token: string | null;
  readonly userId: string;
  /** Under which the device keeps what belongs to this user. */
  readonly userKey: string;
  readonly roles: readonly string[];
}

/** What the list is open for, and for whom. Replaced as a whole whenever any of it changes. */
export interface ListOpening {
  readonly props: ResourceListScreenProps;
  readonly flags: EndpointFlags;
  /** Those that the endpoint fits, in the order in which they take their places. */
  readonly kinds: readonly RecordKind[];
  readonly session: ListSession;
  readonly rights: ListRights;
}

/** One owner's part of the list's state. Only the folder that defines it writes it. */
export interface ListSlice<S extends object> {
  readonly id: string;
  first(opening: ListOpening): S;
  /** What changes by itself with the opening: filters that follow the screen's properties, forms that close. */
  follow?(state: S, now: ListOpening, before: ListOpening): Partial<S>;
}

/**
 * The rows on their way from the server to the screen:
 * `loaded`, `sorted` and searched, `dated` by the date filter, `filtered` by chips, `visible`.
 * Each list keeps its identity until it really changes, so counts over it can be read with `oncePer`.
 */
export type RowStage = 'loaded' | 'sorted' | 'dated' | 'filtered' | 'visible';

/** The list's place on the screen, or that of a form that takes the whole screen; without one, nothing scrolls. */
export interface ListViewport {
  scrollToTop(): void;
  /** Brings a visible row near the top. */
  scrollToRow(index: number): void;
}

/** One open list, for whoever adds to it. Views read it through `useListState`, actions and effects at once. */
export interface OpenList {
  opening(): ListOpening;
  read<S extends object>(slice: ListSlice<S>): S;
  write<S extends object>(slice: ListSlice<S>, change: Partial<S> | ((state: S) => Partial<S>)): void;
  /** Those of the opening. */
  kinds(): readonly RecordKind[];
  rows(stage: RowStage): readonly Row[];
  /** Which record a row is: rows with the same id are one. A row without an id equals only itself. */
  rowId(row: Row): string;
  /**
   * Puts records that were saved, found or completed in the place of the rows with their ids, others at the
   * end. `areNew`: the server has them only since now. Loads that are under way don't undo it.
   */
  putRows(rows: readonly Row[], options?: { readonly areNew?: boolean }): void;
  /** Takes out the records with these row ids, which the server has no more. */
  removeRows(rowIds: readonly string[]): void;
  /** Asks the server again, whatever the device has. Ends when the answer is shown, and never fails. */
  reload(): Promise<void>;
  /** For writes that come in bursts: one reload, a moment after the last of them. */
  reloadSoon(): void;
  loadMore(): Promise<void>;
  /** Runs a moment later, once: a new call with the same key replaces the waiting one. Closing the list drops it. */
  later(key: string, ms: number, run: () => void): void;
  /** Draws a dialog over the list, whichever kinds it shows. It stays until it is closed or another one comes. */
  openDialog(dialog: ReactElement): void;
  closeDialog(): void;
  readonly viewport: ListViewport;
  /** Whether the user sees it: other screens and tabs may cover it. */
  isOnView(): boolean;
  subscribe(listener: () => void): () => void;
}
