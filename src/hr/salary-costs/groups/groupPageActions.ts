import { createLatestRequestGuard, type RequestPass } from '@/core/actions/latestRequestGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { formatNameList } from '@/core/text/formatNameList';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';

import type { GroupMethod } from '../selection/truckShares';
import { type CostGroupDraft, createEmptyCostGroupDraft, openedGroupSelection } from './costGroupDraft';
import { fetchCostGroup, type SalaryCostGroup, UNCONFIGURED_GROUP_MESSAGE } from './costGroups';
import type { CostGroupsInternals, CostGroupsMode, CostGroupsState } from './costGroupsState';

export type GroupPageActions = ReturnType<typeof createGroupPageActions>;

/** Opens and closes groups, and fills their editor. */
export function createGroupPageActions({ token, viewModel, tell }: CostGroupsInternals) {
  const { getState, setState } = viewModel.store;
  // Ignores late answers for a group that the user has closed.
  const pages = createLatestRequestGuard();
  let page: RequestPass = pages.enter();
  /** The editor's content when it was opened. Any difference is a change by the user. */
  let filled = getState().entries;
  /** Typed shares for each method, because a percentage makes no sense as an amount. */
  let typedShares = new Map<GroupMethod, ReadonlyMap<string, string>>();

  function turnTo(state: Partial<CostGroupsState>): RequestPass {
    page = pages.enter();
    filled = state.entries ?? filled;
    if (state.entries) typedShares = new Map();
    setState({ preview: null, leftOut: [], isForPeople: false, unsaved: [], ...state });
    return page;
  }

  function fill(group: SalaryCostGroup, mode: CostGroupsMode): void {
    const entries = openedGroupSelection(group);
    turnTo({ mode, opened: group, entries, filling: getState().filling + 1 });
  }

  // The preview is out of date, and on a phone the success message would cover half the fields.
  function change(part: Partial<CostGroupDraft>): void {
    setState(({ entries, message }) => ({
      entries: { ...entries, ...part },
      preview: null,
      message: message.isError ? message : NO_MESSAGE,
    }));
  }

  return {
    /** A pass that is no longer current once the user has opened another page. */
    pageOnView: () => page,
    turnTo,
    fill,
    hasUnsaved(): boolean {
      const { mode, entries } = getState();
      return (mode === 'edit' || mode === 'create') && entries !== filled;
    },

    /** Reloads the group on screen, because other pages can add employees to it. */
    async readViewed(): Promise<void> {
      const { mode, opened } = getState();
      if (mode !== 'view' || !opened) return;
      const mine = page;
      const group = await fetchCostGroup(token, opened.id).catch(() => null);
      if (!group || !mine.current || getState().mode !== 'view') return;
      filled = openedGroupSelection(group);
      setState({ opened: group, entries: filled });
    },

    async open(groupId: string, mode: 'view' | 'edit'): Promise<void> {
      const isView = mode === 'view';
      const filling = getState().filling + 1;
      const mine = turnTo({ mode, opened: null, entries: createEmptyCostGroupDraft(), filling, plan: null });
      tell(isView ? 'Opening group details…' : 'Opening the saved group for editing…');
      try {
        const group = await fetchCostGroup(token, groupId);
        if (!mine.current) return;
        fill(group, mode);
        tell(openedWords(group, mode));
      } catch (error) {
        if (!mine.current) return;
        turnTo({ mode: 'list' });
        tell(parseApiError(error, `Could not open this group${isView ? '' : ' for editing'}.`), true);
      }
    },
    startNew(): void {
      turnTo({ mode: 'create', opened: null, entries: createEmptyCostGroupDraft(), filling: getState().filling + 1 });
      tell('New group. Truck and employee selections from the previous group were cleared.');
    },
    cancel(): void {
      const { unsaved, opened } = getState();
      turnTo({ mode: 'list' });
      if (unsaved.length === 0) tell('Cancelled. The saved group was not changed.');
      else
        tell(`Cancelled. ${unsavedMembersMessage(unsaved)} Open ${opened?.name} again to add what is missing.`, true);
    },
    edit: (isForPeople: boolean) => setState({ mode: 'edit', isForPeople, message: NO_MESSAGE }),
    change,
    chooseMethod(method: GroupMethod): void {
      const { entries } = getState();
      typedShares.set(entries.method, new Map(entries.trucks.map(({ id, share }) => [id, share])));
      const shares = typedShares.get(method);
      change({ method, trucks: entries.trucks.map((truck) => ({ ...truck, share: shares?.get(truck.id) ?? '' })) });
    },
  };
}

/** Names the employees whose changes are missing, if a group was only partly saved. */
export function unsavedMembersMessage(people: CostGroupsState['unsaved']): string {
  return people.length === 0 ? '' : `Not saved: ${formatNameList(people.map(({ name }) => name))}.`;
}

function openedWords({ name, members }: SalaryCostGroup, mode: 'view' | 'edit'): string {
  if (mode === 'view') return `Viewing ${name}. Nothing was changed.`;
  if (members.length === 0) return `Editing ${name}. ${UNCONFIGURED_GROUP_MESSAGE}. No employees were assigned.`;
  return `Editing ${name}. Saved trucks, employees, and split were loaded.`;
}
