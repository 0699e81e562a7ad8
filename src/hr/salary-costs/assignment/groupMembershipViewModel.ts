/*
 * Holds the state for adding an employee to a cost group, and the checks that turn it into a
 * request. Typing a name drops the opened group and searches after a pause; opening a group loads
 * its full record with its trucks. buildPendingGroupMembership makes the payload from that state,
 * or null, and save uses the same function as the screen, so both agree on what is valid. The
 * reviewed text is cleared by opening, searching, a successful save and any change that doesn't
 * set amounts.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { parseAmountInput } from '@/core/money/amountTyping';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { allocationChangeSummary } from '@/hr/employees/allocation/pendingAllocation';
import type { PendingGroupMembership } from '@/hr/shell/hrPanelProps';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { getCurrentMonthStart } from '../groups/costGroupDraft';
import {
  COST_GROUPS_PATH,
  fetchCostGroup,
  fetchCostGroups,
  type SalaryCostGroup,
  type SalaryCostGroupSummary,
} from '../groups/costGroups';
import { saveGroupMembership } from './saveAllocation';

export interface GroupMembershipState {
  readonly search: string;
  readonly groups: Loaded<readonly SalaryCostGroupSummary[]>;
  /**
   * Null while nothing is open, and also while a group is still loading.
   */
  readonly group: SalaryCostGroup | null;
  readonly effectiveOn: string;
  readonly share: string;
  /** Typed amounts by truck id, for groups with fixed amounts. */
  readonly amounts: Readonly<Record<string, string>>;
  /** The summary that the user has reviewed. If the current summary differs, the user has to review again. */
  readonly reviewed: string;
}

export interface GroupMembershipViewModel extends ViewModel<GroupMembershipState> {
  find(search: string): void;
  open(groupId: string, failure?: string): Promise<void>;
  change(part: Partial<GroupMembershipState>): void;
  save(): Promise<boolean>;
}

/**
 * The wait starts again with each keystroke: three letters typed 100 ms apart cause one search,
 * 200 ms after the last.
 */
const TYPING_MS = 200;
export const INVALID_EMPLOYEE_SHARE_MESSAGE =
  'Enter an employee share between 0 and 100, or leave it blank for a single group.';

export function createGroupMembershipViewModel(
  token: string,
  employeeId: string,
  draft: { readonly share: string; readonly effectiveOn: string },
  onMessage: ShowHrMessage,
): GroupMembershipViewModel {
  const first: GroupMembershipState = {
    search: '',
    groups: LOADING,
    group: null,
    effectiveOn: draft.effectiveOn || getCurrentMonthStart(),
    share: draft.share,
    amounts: {},
    reviewed: '',
  };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = viewModel.store;
  // Lets only the latest opening write its answer to the store.
  const openings = createLatestRequestGuard();
  let typing: ReturnType<typeof setTimeout> | undefined;
  const readGroups = autoLoadField<GroupMembershipState, 'groups'>(viewModel, 'groups', {
    dependsOn: [COST_GROUPS_PATH],
    // The search text is read when the load runs, so a later reload uses what is in the field by
    // then.
    load: () => withReadableError(fetchCostGroups(token, getState().search), 'Saved groups could not be loaded.'),
  });

  return {
    ...viewModel,
    find(search) {
      // Typing another name deselects the group.
      openings.close();
      // The amounts go with the group, since they are keyed by the ids of its trucks.
      setState({ search, group: null, amounts: {}, reviewed: '' });
      clearTimeout(typing);
      typing = setTimeout(() => void readGroups(), TYPING_MS);
    },
    async open(groupId, failure = 'Could not open this allocation group.') {
      // Cancels a search that is still waiting, so it can't reload the list after the user has
      // picked a group.
      clearTimeout(typing);
      const mine = openings.enter();
      // Cleared before the load, so the former group can't be saved while the new one is on its
      // way.
      setState({ group: null, amounts: {}, reviewed: '' });
      try {
        const group = await fetchCostGroup(token, groupId);
        // If the user opens A and then B, a slow answer for A is dropped here and can't replace B.
        // The name goes into search directly, because find would deselect the group again.
        if (mine.current) setState({ group, search: group.name });
      } catch (error) {
        if (mine.current) onMessage(parseApiError(error, failure));
      }
    },
    // The reset is spread last, so it also wins over a reviewed text in part. A change that sets
    // amounts keeps the review, as the summary doesn't mention amounts.
    change: (part) => setState({ ...part, ...(part.amounts ? {} : { reviewed: '' }) }),
    save: () =>
      viewModel.runAction(
        'save',
        async () => {
          const state = getState();
          const { group } = state;
          const pending = buildPendingGroupMembership(state);
          // Checked again here, because save takes its own look at the store and may be called
          // without the screen's check.
          if (!group || !pending) throw new Error(INVALID_EMPLOYEE_SHARE_MESSAGE);
          await saveGroupMembership(token, employeeId, pending);
          // Another save of the same group has to be reviewed anew.
          setState({ reviewed: '' });
          return `${group.name} assigned. No expense or salary payment was created.`;
        },
        'Could not add this employee to the group. The group and share you entered were kept.',
      ),
  };
}

/**
 * A blank share is valid. "0" fails, "100" passes and "101" fails; unreadable text parses to NaN,
 * which fails both comparisons.
 */
export function isValidShare(text: string): boolean {
  const share = parseAmountInput(text);
  return text.trim() === '' || (share > 0 && share <= 100);
}

/** Null if something is missing or invalid. */
export function buildPendingGroupMembership(state: GroupMembershipState): PendingGroupMembership | null {
  const { group, effectiveOn, share, amounts } = state;
  if (!group || !isValidShare(share) || !hasAllAmounts(state)) return null;
  // A blank share goes out as null, not as 0. Amounts are sent only for the method 'fixed', one
  // for each truck in the group's order; other methods get an empty list.
  return {
    groupId: group.id,
    groupName: group.name,
    effectiveOn,
    employeePercent: share.trim() ? parseAmountInput(share) : null,
    fixedAmounts:
      group.method === 'fixed'
        ? group.trucks.map(({ truckId }) => ({ truckId, amount: parseAmountInput(amounts[truckId]) }))
        : [],
  };
}

/**
 * True without a group too, so callers must check for one separately. In a fixed group a typed 0
 * is accepted but a blank is not.
 */
export function hasAllAmounts({ group, amounts }: GroupMembershipState): boolean {
  if (group?.method !== 'fixed') return true;
  const texts = group.trucks.map(({ truckId }) => amounts[truckId] ?? '');
  // The length test is needed because every is true for an empty list, so a fixed group without
  // trucks would pass.
  return texts.length > 0 && texts.every((text) => text.trim() !== '' && parseAmountInput(text) >= 0);
}

/**
 * Group "North" with share "40" reads "North at 40% employee share", and a blank share leaves just
 * the name. The screen takes this text as the mark of what was reviewed, so a value left out of it
 * can change without a new review.
 */
export function membershipChangeSummary({ group, share, effectiveOn }: GroupMembershipState): string {
  const to = `${group?.name}${share.trim() && ` at ${share.trim()}% employee share`}`;
  return allocationChangeSummary('the current allocation', to, effectiveOn);
}
