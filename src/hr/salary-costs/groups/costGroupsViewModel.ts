import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { LOADING } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';

import type { GroupMethod } from '../selection/truckShares';
import type { CostGroupDraft } from './costGroupDraft';
import { COST_GROUPS_PATH, fetchCostGroups, type SalaryCostGroupSummary } from './costGroups';
import {
  COST_GROUP_BUSY_KEY,
  type CostGroupsHost,
  type CostGroupsInternals,
  type CostGroupsState,
  createInitialCostGroupsState,
} from './costGroupsState';
import { createGroupCostActions } from './groupCostActions';
import { createGroupPageActions } from './groupPageActions';
import { createGroupRemovalActions } from './groupRemovalActions';
import { createGroupSaveActions } from './groupSaveActions';

const TYPING_MS = 200;

export interface CostGroupsViewModel extends ViewModel<CostGroupsState> {
  /** Reports changes to `host`. Returns a function that stops this. */
  follow(host: CostGroupsHost): () => void;
  find(search: string): void;
  showArchived(isShown: boolean): void;
  chooseMonth(month: string): void;
  open(groupId: string, mode: 'view' | 'edit'): Promise<void>;
  /** Finds a group by its name, even if the list doesn't show it. */
  openNamed(name: string, wish: 'edit' | 'remove'): Promise<void>;
  startNew(): void;
  cancel(): void;
  hasUnsaved(): boolean;
  /** Edits the group on screen. `isForPeople` scrolls to its employees. */
  edit(isForPeople: boolean): void;
  change(part: Partial<CostGroupDraft>): void;
  chooseMethod(method: GroupMethod): void;
  save(): Promise<void>;
  previewEntries(): Promise<void>;
  saveMonth(): Promise<void>;
  switchActive(): Promise<void>;
  planRemoval(groupId: string): Promise<void>;
  remove(): Promise<void>;
  restore(group: SalaryCostGroupSummary): Promise<void>;
}

export function createCostGroupsViewModel(token: string, isForEmployee = false): CostGroupsViewModel {
  const viewModel: ViewModel<CostGroupsState> = createViewModel<CostGroupsState>(
    createInitialCostGroupsState(isForEmployee ? 'create' : 'list'),
    tell,
  );
  const { getState, setState } = viewModel.store;
  function tell(text: string, isError = false): void {
    setState({ message: { text, isError } });
  }

  let follower: CostGroupsHost | null = null;
  const host: CostGroupsHost = {
    onChanged: () => follower?.onChanged(),
    onCreated(group) {
      if (isForEmployee) follower?.onCreated(group);
    },
  };
  const internals: CostGroupsInternals = { token, viewModel, host, tell };
  /** If the user opens or deletes several groups quickly, only the last request counts. */
  const wishes = createLatestRequestGuard();
  const pages = createGroupPageActions(internals);
  const month = createGroupCostActions(internals);
  const removal = createGroupRemovalActions(internals, pages, wishes);

  const readList = autoLoadField(viewModel, 'list', {
    dependsOn: [COST_GROUPS_PATH],
    async load() {
      const { search, showsArchived } = getState();
      const rows = await withReadableError(
        fetchCostGroups(token, search, showsArchived),
        'Saved groups could not be loaded.',
      );
      void month.readCosts(rows);
      void pages.readViewed();
      return rows;
    },
  });
  let typing: ReturnType<typeof setTimeout> | undefined;

  return {
    ...viewModel,
    follow(next) {
      follower = next;
      return () => {
        follower = null;
      };
    },
    find(search) {
      setState({ search });
      clearTimeout(typing);
      typing = setTimeout(() => void readList(), TYPING_MS);
    },
    showArchived(showsArchived) {
      wishes.close();
      setState({ showsArchived, plan: null, list: LOADING });
      void readList();
    },
    async openNamed(name, wish) {
      const mine = wishes.enter();
      try {
        const group = (await fetchCostGroups(token, name)).find((row) => row.name === name);
        if (!mine.current) return;
        if (!group) return tell(`There is no active group named ${name}.`, true);
        if (wish === 'remove') return await removal.planRemoval(group.id);
        if (getState().busy.get(COST_GROUP_BUSY_KEY) === 'save') return void refuseCloseWhileSending();
        if (!pages.hasUnsaved() || (await confirmDiscard('group'))) await pages.open(group.id, 'edit');
      } catch (error) {
        if (mine.current) tell(parseApiError(error, 'Could not open this group.'), true);
      }
    },
    ...pages,
    ...month,
    ...removal,
    ...createGroupSaveActions(internals, pages),
  };
}
