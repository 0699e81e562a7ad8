import type { ReactElement } from 'react';

import type { ListSlice } from '@/resource-list/contract/openList';

export interface DialogState {
  /** Opened with `list.openDialog`. */
  readonly dialog: ReactElement | null;
}

const NONE: DialogState = { dialog: null };

/** The dialog closes when the endpoint or the user changes, because it is about a record of the old list. */
export const dialogSlice: ListSlice<DialogState> = {
  id: 'dialog',
  createInitialState: () => NONE,
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : NONE,
};
