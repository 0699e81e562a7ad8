import type { ListSlice, OpenListSetup } from '@/resource-list/contract/openList';
import { isListReopened } from '@/resource-list/engine/isListReopened';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

/** The owner filter. The label is the text in the picker. The id stays empty until an owner is chosen. */
export interface PersonalListState {
  readonly personalOwnerFilterId: string;
  readonly personalOwnerFilterLabel: string;
}

export const personalSlice: ListSlice<PersonalListState> = {
  id: 'personal',
  createInitialState: ownerOf,
  follow(_state, now, before) {
    const isNamedAnew = isListReopened(now, before, 'initialPersonalOwnerFilterId', 'initialPersonalOwnerFilterLabel');
    const isForOwner = ownerOf(now).personalOwnerFilterId || !now.flags.isPersonalList;
    return isNewVisit(now, before) || (isNamedAnew && isForOwner) ? ownerOf(now) : {};
  },
};

function ownerOf({ props, flags }: OpenListSetup): PersonalListState {
  const id = flags.isPersonalList ? (props.initialPersonalOwnerFilterId?.trim() ?? '') : '';
  return {
    personalOwnerFilterId: id,
    personalOwnerFilterLabel: id && (props.initialPersonalOwnerFilterLabel?.trim() || id),
  };
}
