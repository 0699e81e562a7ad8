import { createLatestGate, type GatePass } from '@/core/actions/latestGate';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { inWords, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { counted } from '@/records/payroll/payrollAmounts';
import { isWholeMonth } from '@/records/payroll/payrollMonth';
import { confirmAction, confirmDiscard } from '@/ui/dialogs/confirmAction';
import { NOTHING_TOLD, type Told } from '@/ui/pages/Notice';

import type { GroupMethod } from '../selection/truckShares';
import {
  COST_GROUPS,
  fetchCostGroup,
  fetchCostGroups,
  fetchRemovalPlan,
  readCostGroup,
  type SalaryCostGroup,
  type SalaryCostGroupRemovalPlan,
  type SalaryCostGroupSummary,
  UNCONFIGURED,
} from './costGroups';
import {
  changesCosts,
  earlierMonths,
  emptyEntries,
  type GroupEntries,
  openedGroupSelection,
  previewComplaint,
  sameTruckSplit,
  saveComplaint,
} from './groupEntries';
import { fetchGroupCost, previewGroup, type SalaryCostGroupPreview, saveGroupMonth } from './groupPreview';
import { createGroup, saveOpenedGroup } from './saveGroup';

type GroupsMode = 'list' | 'view' | 'edit' | 'create';

interface GroupsState {
  readonly mode: GroupsMode;
  readonly search: string;
  readonly showsArchived: boolean;
  readonly list: Loaded<readonly SalaryCostGroupSummary[]>;
  /** The payroll month of all costs; it may be half typed. */
  readonly month: string;
  /** What the groups' members cost, in words, by group and month. */
  readonly costs: ReadonlyMap<string, string>;
  readonly opened: SalaryCostGroup | null;
  readonly entries: GroupEntries;
  /** Another one for each group that the editor was filled with. */
  readonly filling: number;
  /** The editor is opened for its employees. */
  readonly isForPeople: boolean;
  /** Members whose payroll month is left out of the group. */
  readonly leftOut: readonly string[];
  readonly preview: SalaryCostGroupPreview | null;
  readonly plan: SalaryCostGroupRemovalPlan | null;
  readonly told: Told;
}

export interface GroupsDesk extends Desk<GroupsState> {
  /** Whom to tell; gives back how to end it. */
  follow(host: Host): () => void;
  find(search: string): void;
  showArchived(isShown: boolean): void;
  chooseMonth(month: string): void;
  open(groupId: string, mode: 'view' | 'edit'): Promise<void>;
  /** For a host that knows a group by its name, whatever the list shows. */
  openNamed(name: string, wish: 'edit' | 'remove'): Promise<void>;
  startNew(): void;
  cancel(): void;
  /** Opens the editor for the group that is on view. */
  edit(isForPeople: boolean): void;
  change(part: Partial<GroupEntries>): void;
  chooseMethod(method: GroupMethod): void;
  save(): Promise<void>;
  previewEntries(): Promise<void>;
  saveMonth(): Promise<void>;
  switchActive(): Promise<void>;
  planRemoval(groupId: string): Promise<void>;
  remove(): Promise<void>;
  restore(group: SalaryCostGroupSummary): Promise<void>;
}

interface Host {
  onChanged(): void;
  /** A group was made for somebody who is being assigned. */
  onCreated(group: SalaryCostGroup): void;
}

/** What changes a group is done one after another. */
export const GROUP_CHANGE = 'group';
export const GROUP_PREVIEW = 'preview';
const TYPING_MS = 200;
const NO_PAYMENT = 'No salary payment was created.';

export function costKey(groupId: string, month: string): string {
  return `${groupId} ${month}`;
}

export function createGroupsDesk(token: string, isForEmployee = false): GroupsDesk {
  const first: GroupsState = {
    mode: isForEmployee ? 'create' : 'list',
    search: '',
    showsArchived: false,
    list: LOADING,
    month: businessDay().slice(0, 7),
    costs: new Map(),
    opened: null,
    entries: emptyEntries(),
    filling: 0,
    isForPeople: false,
    leftOut: [],
    preview: null,
    plan: null,
    told: NOTHING_TOLD,
  };
  const desk = createDesk(first, (text, isError) => tell(text, isError));
  const { getState, setState } = desk.store;
  const tell = (text: string, isError = false) => setState({ told: { text, isError } });

  // Whatever is answered for a group that the user has left changes nothing any more.
  const pages = createLatestGate();
  let page: GatePass = pages.enter();
  const planned = createLatestGate();
  const runs = createLatestGate();
  let host: Host | null = null;
  /** What the editor was filled with: whatever differs from it is the user's. */
  let filled = first.entries;
  /** A percentage is no amount: each method finds the shares that were typed for it. */
  let typedShares = new Map<GroupMethod, ReadonlyMap<string, string>>();
  let typing: ReturnType<typeof setTimeout> | undefined;
  let monthTyping: ReturnType<typeof setTimeout> | undefined;

  const readList = readInto<GroupsState, 'list'>(desk, 'list', {
    of: [COST_GROUPS],
    async ask() {
      const { search, showsArchived } = getState();
      const rows = await inWords(fetchCostGroups(token, search, showsArchived), 'Saved groups could not be loaded.');
      void readCosts(rows);
      void readViewed();
      return rows;
    },
  });

  /** People come into the group that is on view from other pages too. */
  async function readViewed(): Promise<void> {
    const { mode, opened } = getState();
    if (mode !== 'view' || !opened) return;
    const mine = page;
    const group = await fetchCostGroup(token, opened.id).catch(() => null);
    if (!group || !mine.current || getState().mode !== 'view') return;
    filled = openedGroupSelection(group);
    setState({ opened: group, entries: filled });
  }

  /** One after another: thirty groups at once would hold up the whole app. */
  async function readCosts(rows: readonly SalaryCostGroupSummary[]): Promise<void> {
    const run = runs.enter();
    const { month } = getState();
    if (!isWholeMonth(month)) return;
    for (const { id, memberCount } of rows) {
      if (memberCount === 0) continue;
      const cost = await fetchGroupCost(token, month, id).then(formatMoneyWhole, (error: unknown) =>
        parseApiError(error, 'Period employer cost could not be loaded.'),
      );
      if (!run.current) return;
      setState(({ costs }) => ({ costs: new Map(costs).set(costKey(id, month), cost) }));
    }
  }

  // What was previewed was for other entries, and so was what went well: on a phone it would cover half of them.
  function change(part: Partial<GroupEntries>): void {
    setState(({ entries, told }) => ({
      entries: { ...entries, ...part },
      preview: null,
      told: told.isError ? told : NOTHING_TOLD,
    }));
  }

  function turnTo(state: Partial<GroupsState>): GatePass {
    page = pages.enter();
    filled = state.entries ?? filled;
    if (state.entries) typedShares = new Map();
    setState({ preview: null, leftOut: [], isForPeople: false, ...state });
    return page;
  }

  function fill(group: SalaryCostGroup, mode: GroupsMode): void {
    const entries = openedGroupSelection(group);
    turnTo({ mode, opened: group, entries, filling: getState().filling + 1 });
  }

  async function open(groupId: string, mode: 'view' | 'edit'): Promise<void> {
    const isView = mode === 'view';
    const filling = getState().filling + 1;
    const mine = turnTo({ mode, opened: null, entries: emptyEntries(), filling, plan: null });
    tell(isView ? 'Opening group details…' : 'Opening the saved group for editing…');
    try {
      const group = await fetchCostGroup(token, groupId);
      if (!mine.current) return;
      fill(group, mode);
      const { name, members } = group;
      if (isView) tell(`Viewing ${name}. Nothing was changed.`);
      else if (members.length === 0) tell(`Editing ${name}. ${UNCONFIGURED}. No employees were assigned.`);
      else tell(`Editing ${name}. Saved trucks, employees, and split were loaded.`);
    } catch (error) {
      if (!mine.current) return;
      turnTo({ mode: 'list' });
      tell(parseApiError(error, `Could not open this group${isView ? '' : ' for editing'}.`), true);
    }
  }

  async function planRemoval(groupId: string): Promise<void> {
    const mine = planned.enter();
    setState({ plan: null, told: NOTHING_TOLD });
    try {
      const plan = await fetchRemovalPlan(token, groupId);
      if (mine.current) setState({ plan });
    } catch (error) {
      if (mine.current) tell(parseApiError(error, 'This group could not be checked. Nothing was removed.'), true);
    }
  }

  async function saveNew(entries: GroupEntries, mine: GatePass): Promise<string> {
    const { group, isAsSent } = await createGroup(token, entries);
    host?.onChanged();
    const { name, effectiveFrom } = group;
    if (!isAsSent) {
      if (mine.current) {
        fill(group, 'edit');
        setState({ entries });
      }
      throw new Error(
        `${name} was saved before, when no answer came. Press "Save Changes" to bring what you changed since.`,
      );
    }
    if (effectiveFrom !== entries.effectiveOn) {
      if (mine.current) fill(group, 'edit');
      throw new Error(
        `The effective date is still ${effectiveFrom || 'missing'}. ${entries.effectiveOn} was not stored. ${NO_PAYMENT}`,
      );
    }
    if (mine.current) {
      fill(group, 'view');
      if (isForEmployee) host?.onCreated(group);
    }
    return savedWords(group, effectiveFrom);
  }

  async function saveChanges(opened: SalaryCostGroup, entries: GroupEntries, mine: GatePass): Promise<string> {
    const group = await saveOpenedGroup(token, opened, entries).catch(async (error: unknown) => {
      const sentence = parseApiError(
        error,
        'Could not save this group. Your name, trucks, and employees are still here.',
      );
      throw new Error(`${sentence} ${await storedWords(opened.id)}`);
    });
    host?.onChanged();
    const { effectiveFrom } = group;
    if (!sameTruckSplit(opened, entries) && effectiveFrom !== entries.effectiveOn) {
      if (mine.current) fill(group, 'edit');
      throw new Error(
        `The effective date is still ${effectiveFrom || 'missing'}. ${entries.effectiveOn} was not stored. Trucks and payroll history were left unchanged.`,
      );
    }
    if (mine.current) {
      fill(group, 'view');
      if (isForEmployee) host?.onCreated(group);
    }
    return savedWords(group, changesCosts(entries, opened) ? entries.effectiveOn : effectiveFrom);
  }

  /** After a failure the user reads how far it has come. */
  async function storedWords(groupId: string): Promise<string> {
    const now = await fetchCostGroup(token, groupId).catch(() => null);
    if (!now) return "What is stored now can't be read; the next save reads it first.";
    return `Stored now: ${groupSize(now)}. "Save Changes" sends only what is missing.`;
  }

  return {
    ...desk,
    follow(next) {
      host = next;
      return () => {
        host = null;
      };
    },
    find(search) {
      setState({ search });
      clearTimeout(typing);
      typing = setTimeout(() => void readList(), TYPING_MS);
    },
    showArchived(showsArchived) {
      planned.close();
      setState({ showsArchived, plan: null, list: LOADING });
      void readList();
    },
    chooseMonth(month) {
      runs.close();
      setState({ month, preview: null });
      clearTimeout(monthTyping);
      monthTyping = setTimeout(() => void readCosts(getState().list.value ?? []), TYPING_MS);
    },
    open,
    async openNamed(name, wish) {
      const mine = planned.enter();
      try {
        const group = (await fetchCostGroups(token, name)).find((row) => row.name === name);
        if (!mine.current) return;
        if (!group) return tell(`There is no active group named ${name}.`, true);
        if (wish === 'remove') return await planRemoval(group.id);
        const { mode, entries } = getState();
        const isHalfDone = (mode === 'edit' || mode === 'create') && entries !== filled;
        if (!isHalfDone || (await confirmDiscard('group'))) await open(group.id, 'edit');
      } catch (error) {
        if (mine.current) tell(parseApiError(error, 'Could not open this group.'), true);
      }
    },
    startNew() {
      turnTo({ mode: 'create', opened: null, entries: emptyEntries(), filling: getState().filling + 1 });
      tell('New group. Truck and employee selections from the previous group were cleared.');
    },
    cancel() {
      turnTo({ mode: 'list' });
      tell('Cancelled. The saved group was not changed.');
    },
    edit: (isForPeople) => setState({ mode: 'edit', isForPeople, told: NOTHING_TOLD }),
    change,
    chooseMethod(method) {
      const { entries } = getState();
      typedShares.set(entries.method, new Map(entries.trucks.map(({ id, share }) => [id, share])));
      const shares = typedShares.get(method);
      change({ method, trucks: entries.trucks.map((truck) => ({ ...truck, share: shares?.get(truck.id) ?? '' })) });
    },
    async save() {
      const { entries, opened } = getState();
      const complaint = saveComplaint(entries, opened);
      if (complaint) return tell(complaint, true);
      const months = changesCosts(entries, opened) ? earlierMonths(entries.effectiveOn) : '';
      if (months && !(await confirmEarlier(entries.effectiveOn, months))) return;
      const mine = page;
      await desk.press(
        GROUP_CHANGE,
        () => (opened ? saveChanges(opened, entries, mine) : saveNew(entries, mine)),
        'Could not save this group. Your name, trucks, and employees are still here.',
        'save',
      );
    },
    async previewEntries() {
      const { entries, month } = getState();
      if (!isWholeMonth(month)) return tell('Use YYYY-MM for the payroll month.', true);
      const complaint = previewComplaint(entries);
      if (complaint) return tell(complaint, true);
      await desk.press(
        GROUP_PREVIEW,
        async () => {
          const preview = await previewGroup(token, month, entries);
          const now = getState();
          if (now.entries === entries && now.month === month) setState({ preview });
          return '';
        },
        'Could not preview this group.',
      );
    },
    async saveMonth() {
      const { opened, month, leftOut } = getState();
      if (!opened) return;
      if (!isWholeMonth(month)) return tell('Use YYYY-MM for the payroll month.', true);
      await desk.press(
        GROUP_CHANGE,
        async () => {
          await saveGroupMonth(token, opened.id, month, leftOut);
          return `Payroll month ${month} saved. Later group edits will not change it. No expense or salary payment was created.`;
        },
        'Could not save this payroll month. Your entries are still here.',
        'month',
      );
    },
    async switchActive() {
      const { opened, entries } = getState();
      const active = !entries.active;
      if (!opened) return setState({ entries: { ...entries, active } });
      const mine = page;
      await desk.press(
        GROUP_CHANGE,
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
    planRemoval,
    async remove() {
      const { plan } = getState();
      if (!plan || plan.action === 'blocked') return;
      await desk.press(
        GROUP_CHANGE,
        async () => {
          const reply = await mutateAuthedResource(
            'POST',
            apiPath`/hr/salary-cost-groups/${plan.groupId}/remove`,
            token,
            { confirm_name: plan.name },
          );
          if (getState().plan === plan) setState({ plan: null });
          if (getState().opened?.id === plan.groupId) turnTo({ mode: 'list', opened: null });
          host?.onChanged();
          const isArchived = isJsonRecord(reply) && reply.action === 'archived';
          return isArchived
            ? `${plan.name} was archived. Its history stays, and it is off the active lists.`
            : `${plan.name} was deleted.`;
        },
        'The group was not removed.',
        'remove',
      );
    },
    async restore({ id, name }) {
      await desk.press(
        GROUP_CHANGE,
        async () => {
          await mutateAuthedResource('POST', apiPath`/hr/salary-cost-groups/${id}/restore`, token, {});
          host?.onChanged();
          return `${name} is back on the active list.`;
        },
        `${name} was not restored.`,
        id,
      );
    },
  };
}

function groupSize({ members, trucks }: SalaryCostGroup): string {
  return `${counted(members.length, 'employee')} and ${counted(trucks.length, 'truck')}`;
}

function savedWords(group: SalaryCostGroup, effectiveOn: string): string {
  const lacksAmounts = group.method === 'fixed' && group.members.length === 0 && group.trucks.length > 0;
  const amounts = lacksAmounts ? ' No amounts were saved: they come with the employees.' : '';
  return `Saved ${group.name} with ${groupSize(group)}. Effective date ${effectiveOn}. ${NO_PAYMENT}${amounts}`;
}

function confirmEarlier(day: string, months: string): Promise<boolean> {
  const question = `A change on ${day} also changes the truck costs ${months}, except in payroll months that were saved.`;
  return confirmAction('Change earlier months?', question, { confirmText: 'Save' });
}
