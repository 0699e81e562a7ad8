import type { ListOpening, ListSlice } from '@/resource-list/contract/openList';
import { isReopened } from '@/resource-list/engine/isReopened';

/** Whose records are shown. The label is what the picker shows; only a picked owner has an id. */
export interface PersonalListState {
  readonly personalOwnerFilterId: string;
  readonly personalOwnerFilterLabel: string;
}

export const personalSlice: ListSlice<PersonalListState> = {
  id: 'personal',
  first: ownerOf,
  follow(_state, now, before) {
    const isNamedAnew = isReopened(now, before, 'initialPersonalOwnerFilterId', 'initialPersonalOwnerFilterLabel');
    return isNamedAnew && (ownerOf(now).personalOwnerFilterId || !now.flags.isPersonalList) ? ownerOf(now) : {};
  },
};

function ownerOf({ props, flags }: ListOpening): PersonalListState {
  const id = flags.isPersonalList ? (props.initialPersonalOwnerFilterId?.trim() ?? '') : '';
  return {
    personalOwnerFilterId: id,
    personalOwnerFilterLabel: id && (props.initialPersonalOwnerFilterLabel?.trim() || id),
  };
}
