import type { ReactElement } from 'react';

import type { ListSlice } from '@/resource-list/contract/openList';

export interface DialogState {
  /** What an action has opened over the list. */
  readonly dialog: ReactElement | null;
}

const NONE: DialogState = { dialog: null };

/** A dialog is about a record of the list that it was opened on, and for the user who opened it. */
export const dialogSlice: ListSlice<DialogState> = {
  id: 'dialog',
  first: () => NONE,
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : NONE,
};
