import type { RequestPass } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { ChangedByColleagueError } from '@/core/json/mergeWithLatest';
import { joinFilled } from '@/core/json/recordFields';
import { countWithNoun } from '@/core/text/countWithNoun';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import {
  type CostGroupDraft,
  formatAffectedPastMonths,
  hasTruckCostChanges,
  mergeTruckSplitWithLatest,
  sameTruckSplit,
  validateCostGroupDraft,
} from './costGroupDraft';
import { fetchCostGroup, readCostGroup, type SalaryCostGroup } from './costGroups';
import { COST_GROUP_BUSY_KEY, type CostGroupsInternals } from './costGroupsState';
import { type GroupPageActions, unsavedMembersMessage } from './groupPageActions';
import { createCostGroup, findUnsavedMembers, saveCostGroupChanges } from './saveCostGroup';

const NO_PAYMENT = 'No salary payment was created.';
const NOT_SAVED = 'Could not save this group. Your name, trucks, and employees are still here.';

/** Saves the editor's content, and shows the group as the server has it. */
export function createGroupSaveActions(
  { token, viewModel, host, tell }: CostGroupsInternals,
  { pageOnView, fill }: GroupPageActions,
) {
  const { getState, setState } = viewModel.store;

  function showSaved(group: SalaryCostGroup, mine: RequestPass): void {
    if (!mine.current) return;
    fill(group, 'view');
    host.onCreated(group);
  }

  async function saveNew(entries: CostGroupDraft, mine: RequestPass): Promise<string> {
    const { group, isAsSent } = await createCostGroup(token, entries);
    host.onChanged();
    const { name, effectiveFrom } = group;
    if (!isAsSent) {
      if (mine.current) {
        fill(group, 'edit');
        setState({ entries });
      }
      throw new Error(
        `${name} was already saved, although the connection dropped. Press "Save Changes" to save your latest changes.`,
      );
    }
    if (effectiveFrom !== entries.effectiveOn) {
      if (mine.current) fill(group, 'edit');
      throw new Error(`${otherDayWords(group, entries)} ${NO_PAYMENT}`);
    }
    showSaved(group, mine);
    return savedWords(group, effectiveFrom);
  }

  /** Returns what to send, so that trucks that a colleague has removed since don't bear the cost again. */
  async function withLatestTrucks(
    opened: SalaryCostGroup,
    typed: CostGroupDraft,
    mine: RequestPass,
  ): Promise<CostGroupDraft> {
    if (sameTruckSplit(opened, typed)) return typed;
    const latest = await requireLatestRecord(fetchCostGroup(token, opened.id));
    const { entries, needsCheck } = mergeTruckSplitWithLatest(opened, typed, latest);
    if (!needsCheck) return entries;
    const { method, trucks } = latest;
    if (mine.current) setState({ opened: { ...opened, method, trucks }, entries });
    const names = trucks.map(({ truckId, registration, share }) => joinFilled([registration || truckId, share], ' '));
    throw new ChangedByColleagueError({ trucks: names.join(', ') });
  }

  async function saveChanges(opened: SalaryCostGroup, typed: CostGroupDraft, mine: RequestPass): Promise<string> {
    const entries = await withLatestTrucks(opened, typed, mine);
    const stored = new Set<string>();
    const group = await saveCostGroupChanges(token, opened, entries, (id) => stored.add(id)).catch(
      async (error: unknown) => {
        const now = await fetchCostGroup(token, opened.id).catch(() => null);
        const unsaved = findUnsavedMembers(now ?? opened, opened, entries).filter(({ id }) => now || !stored.has(id));
        if (mine.current) setState({ unsaved });
        throw new Error(
          joinFilled([parseApiError(error, NOT_SAVED), unsavedMembersMessage(unsaved), storedWords(now)], ' '),
        );
      },
    );
    host.onChanged();
    const { effectiveFrom } = group;
    if (!sameTruckSplit(opened, entries) && effectiveFrom !== entries.effectiveOn) {
      if (mine.current) fill(group, 'edit');
      throw new Error(`${otherDayWords(group, entries)} Trucks and payroll history were left unchanged.`);
    }
    showSaved(group, mine);
    return savedWords(group, hasTruckCostChanges(entries, opened) ? entries.effectiveOn : effectiveFrom);
  }

  return {
    async save(): Promise<void> {
      const { entries, opened } = getState();
      const complaint = validateCostGroupDraft(entries, opened);
      if (complaint) return tell(complaint, true);
      const months = hasTruckCostChanges(entries, opened) ? formatAffectedPastMonths(entries.effectiveOn) : '';
      if (months && !(await confirmEarlier(entries.effectiveOn, months))) return;
      const mine = pageOnView();
      await viewModel.runAction(
        COST_GROUP_BUSY_KEY,
        () => (opened ? saveChanges(opened, entries, mine) : saveNew(entries, mine)),
        NOT_SAVED,
        'save',
      );
    },
    async switchActive(): Promise<void> {
      const { opened, entries } = getState();
      const active = !entries.active;
      if (!opened) return setState({ entries: { ...entries, active } });
      const mine = pageOnView();
      await viewModel.runAction(
        COST_GROUP_BUSY_KEY,
        async () => {
          const path = apiPath`/hr/salary-cost-groups/${opened.id}/active`;
          const reply = await mutateAuthedResource('POST', path, token, { active });
          const isActive = isJsonRecord(reply) && reply.id ? readCostGroup(reply).active : active;
          if (mine.current) {
            setState((now) => ({
              opened: now.opened && { ...now.opened, active: isActive },
              entries: { ...now.entries, active: isActive },
            }));
          }
          return `${opened.name} is ${isActive ? 'active' : 'inactive'}.`;
        },
        'Could not change group status.',
        'active',
      );
    },
  };
}

function confirmEarlier(day: string, months: string): Promise<boolean> {
  const question = `A change from ${day} on also affects the truck costs ${months}. Saved payroll months stay as they are.`;
  return confirmAction('Change earlier months?', question, { confirmText: 'Save' });
}

function otherDayWords({ effectiveFrom }: SalaryCostGroup, { effectiveOn }: CostGroupDraft): string {
  return `The effective date is still ${effectiveFrom || 'missing'}. ${effectiveOn} was not stored.`;
}

/** Tells the user what was saved before the failure. */
function storedWords(now: SalaryCostGroup | null): string {
  if (!now) return 'We couldn\'t check what was saved. Press "Save Changes" to try again.';
  return `The group now has ${groupSize(now)}. Press "Save Changes" to save the rest.`;
}

function savedWords(group: SalaryCostGroup, effectiveOn: string): string {
  const lacksAmounts = group.method === 'fixed' && group.members.length === 0 && group.trucks.length > 0;
  const amounts = lacksAmounts ? ' Fixed amounts were not saved, because the group has no employees yet.' : '';
  return `Saved ${group.name} with ${groupSize(group)}. Effective date ${effectiveOn}. ${NO_PAYMENT}${amounts}`;
}

function groupSize({ members, trucks }: SalaryCostGroup): string {
  return `${countWithNoun(members.length, 'employee')} and ${countWithNoun(trucks.length, 'truck')}`;
}
