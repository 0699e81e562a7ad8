import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { saveOnce } from '@/core/http/saveOnce';
import { isClearRefusal, newRequestKey } from '@/core/http/submissionKey';
import { closeSubmission, loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatNameList } from '@/core/text/formatNameList';
import { addCalendarDays } from '@/core/time/calendarDays';
import {
  buildGroupMemberBody,
  buildGroupTruckBodies,
  type CostGroupDraft,
  changedEmployees,
  type GroupMemberBody,
  removedMembers,
  sameTruckSplit,
} from './costGroupDraft';
import {
  COST_GROUPS_PATH,
  type CostGroupMember,
  fetchCostGroup,
  fetchCostGroups,
  readCostGroup,
  type SalaryCostGroup,
} from './costGroups';

interface CreatedGroup {
  readonly group: SalaryCostGroup;
  /** False if an earlier attempt was saved, without the user's latest changes. */
  readonly isAsSent: boolean;
}

/** Creates a group only once. If the answer is lost, the list shows whether it was saved. */
export async function createCostGroup(token: string, entries: CostGroupDraft): Promise<CreatedGroup> {
  const name = entries.name.trim();
  const content = {
    name,
    method: entries.method,
    active: entries.active,
    effective_on: entries.effectiveOn,
    trucks: buildGroupTruckBodies(entries),
    members: entries.employees.map((employee) => buildGroupMemberBody(entries, employee)),
  };
  let known = await fetchCostGroups(token, '');
  const end = await saveOnce(
    token,
    { path: COST_GROUPS_PATH, content, form: 'new cost group', title: `The group ${name}` },
    {
      findSimilar: (sent) => known.filter((group) => group.name === sent.name),
      readId: ({ id }) => id,
      async reload() {
        known = await fetchCostGroups(token, '');
      },
    },
  );
  if (end.status === 'stored') return { group: readCostGroup(end.answer), isAsSent: true };
  const id = end.row?.id ?? known.find((group) => group.name === name)?.id;
  if (!id)
    throw new Error(
      'An earlier version of this group was saved, although the connection dropped. Check the list before you save again.',
    );
  return { group: await fetchCostGroup(token, id), isAsSent: end.isAsSent };
}

/** An employee whose change isn't saved yet. */
export interface UnsavedMember {
  readonly id: string;
  readonly name: string;
}

/** Employees who still have to be added, changed or removed, compared with the saved group. */
export function findUnsavedMembers(
  now: SalaryCostGroup,
  opened: SalaryCostGroup,
  entries: CostGroupDraft,
): readonly UnsavedMember[] {
  const named = (id: string, name: string, code: string) => ({ id, name: code ? `${name} (${code})` : name });
  return [
    ...changedEmployees(entries, opened)
      .filter((employee) => !isAsSent(memberOf(now, employee.id), buildGroupMemberBody(entries, employee)))
      .map(({ id, label, code }) => named(id, label, code)),
    ...removedMembers(entries, opened)
      .filter(({ employeeId }) => memberOf(now, employeeId))
      .map(({ employeeId, employeeName, employeeCode }) => named(employeeId, employeeName, employeeCode)),
  ];
}

/**
 * Saves only what the user has changed since the group was opened, so that colleagues' changes stay. After a failure, a
 * retry sends only the rest. Calls `onStored` for each saved employee.
 */
export async function saveCostGroupChanges(
  token: string,
  opened: SalaryCostGroup,
  entries: CostGroupDraft,
  onStored: (employeeId: string) => void = () => {},
): Promise<SalaryCostGroup> {
  const { id } = opened;
  const { effectiveOn } = entries;
  let now = await fetchCostGroup(token, id);
  if (!sameTruckSplit(opened, entries)) {
    if (entries.method === 'fixed') refuseWithoutAmounts(now, opened, entries);
    if (now.effectiveFrom !== effectiveOn || !sameTruckSplit(now, entries)) {
      const split = { method: entries.method, effective_on: effectiveOn, trucks: buildGroupTruckBodies(entries) };
      now = readCostGroup(await post(token, apiPath`/hr/salary-cost-groups/${id}/split`, split));
    }
  }

  for (const { employeeId } of removedMembers(entries, opened)) {
    const member = memberOf(now, employeeId);
    if (member) await endMembership(token, id, member, effectiveOn);
    onStored(employeeId);
  }
  for (const employee of changedEmployees(entries, opened)) {
    await bringMember(
      token,
      now,
      { ...buildGroupMemberBody(entries, employee), effective_on: effectiveOn },
      employee.label,
    );
    onStored(employee.id);
  }

  const name = entries.name.trim();
  if (name !== opened.name && name !== now.name) {
    await post(token, apiPath`/hr/salary-cost-groups/${id}/name`, { name });
  }

  const saved = await fetchCostGroup(token, id);
  if (findUnsavedMembers(saved, opened, entries).length > 0) throw new Error('Some changes were not saved.');
  return saved;
}

/** For requests that can safely be sent twice, such as a new name. */
function post(token: string, path: string, body: JsonRecord): Promise<unknown> {
  return mutateAuthedResource('POST', path, token, body, { idempotencyKey: newRequestKey() });
}

/** Ends a membership on the day before `effectiveOn`. */
export async function endMembership(
  token: string,
  groupId: string,
  { employeeId, effectiveFrom }: CostGroupMember,
  effectiveOn: string,
): Promise<void> {
  await post(token, apiPath`/hr/salary-cost-groups/${groupId}/members/end`, {
    hr_employee_id: employeeId,
    effective_to: getMembershipEndDate(effectiveOn, effectiveFrom),
  });
}

/** Adds or changes a member. The server can't change an existing membership, so it is ended and a new one is added. */
async function bringMember(token: string, group: SalaryCostGroup, content: MemberContent, name: string): Promise<void> {
  const { hr_employee_id: employeeId, effective_on: effectiveOn } = content;
  const member = memberOf(group, employeeId);
  if (!member) return addMember(token, group, content, name);
  await closeEarlierTry(group, employeeId);
  if (isAsSent(member, content)) return;
  await endMembership(token, group.id, member, effectiveOn);
  const left = { ...group, members: group.members.filter((other) => other !== member) };
  await addMember(token, left, content, name).catch(async (error: unknown) => {
    if (isClearRefusal(error)) await putBack(token, group.id, member, effectiveOn);
    throw error;
  });
}

/** Throws if a colleague has added members without fixed amounts, because the trucks would bear nothing for them. */
function refuseWithoutAmounts(
  now: SalaryCostGroup,
  opened: SalaryCostGroup,
  { employees, trucks }: CostGroupDraft,
): void {
  const known = new Set([...opened.members.map(({ employeeId }) => employeeId), ...employees.map(({ id }) => id)]);
  const lacking = now.members.filter(
    ({ employeeId, fixedAmounts }) =>
      !known.has(employeeId) && !trucks.every(({ id }) => fixedAmounts.some(({ truckId }) => truckId === id)),
  );
  if (lacking.length === 0) return;
  const names = formatNameList(lacking.map(({ employeeName }) => employeeName));
  throw new Error(
    `${names} joined the group in the meantime. Select them too, and enter their amounts for each truck.`,
  );
}

function memberOf({ members }: SalaryCostGroup, employeeId: string): CostGroupMember | undefined {
  return members.find((member) => member.employeeId === employeeId);
}

function isAsSent(member: CostGroupMember | undefined, body: GroupMemberBody): boolean {
  const amounts = new Map(member?.fixedAmounts.map(({ truckId, amount }) => [truckId, amount]));
  return (
    member?.employeePercent === body.employee_percent &&
    (body.fixed_amounts.length === 0 || amounts.size === body.fixed_amounts.length) &&
    body.fixed_amounts.every(({ truck_id, amount }) => amounts.get(truck_id) === amount)
  );
}

/** The day before a change, but never before the membership began. */
export function getMembershipEndDate(effectiveOn: string, began: string): string {
  const before = addCalendarDays(effectiveOn, -1);
  return before > began ? before : began;
}

/** Adds a member only once, because the server would count a second membership as a second share. */
async function addMember(token: string, group: SalaryCostGroup, content: MemberContent, name: string): Promise<void> {
  let { members } = group;
  await saveOnce(
    token,
    { path: membersOf(group.id), content, form: formOf(content.hr_employee_id), title: `${name} in ${group.name}` },
    {
      findSimilar: ({ hr_employee_id: sent }) => members.filter(({ employeeId }) => employeeId === fieldText(sent)),
      readId: ({ employeeId, effectiveFrom }) => `${employeeId} ${effectiveFrom}`,
      async reload() {
        members = (await fetchCostGroup(token, group.id)).members;
      },
    },
  );
}

type MemberContent = GroupMemberBody & { readonly effective_on: string };

function membersOf(groupId: string): string {
  return apiPath`/hr/salary-cost-groups/${groupId}/members`;
}

function formOf(employeeId: string): string {
  return `member ${employeeId}`;
}

/** Restores a membership that was ended, after the server has refused the new one. */
async function putBack(token: string, groupId: string, member: CostGroupMember, effectiveOn: string): Promise<void> {
  const { employeeId, employeePercent, fixedAmounts } = member;
  const content: MemberContent = {
    hr_employee_id: employeeId,
    employee_percent: employeePercent,
    fixed_amounts: fixedAmounts.map(({ truckId, amount }) => ({ truck_id: truckId, amount })),
    effective_on: effectiveOn,
  };
  // If this fails too, the error message names the missing employees.
  await mutateAuthedResource('POST', membersOf(groupId), token, content).catch(() => {});
}

/** Forgets earlier attempts to add this member. Otherwise, adding the employee again later would count as a retry. */
async function closeEarlierTry({ id }: SalaryCostGroup, employeeId: string): Promise<void> {
  const earlier = (await loadUnconfirmedSubmissions()).filter(
    ({ path, form }) => path === membersOf(id) && form === formOf(employeeId),
  );
  for (const { key } of earlier) await closeSubmission(key);
}
