import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { storeOnce } from '@/core/http/storeOnce';
import { newRequestKey } from '@/core/http/submissionKey';
import { closeSubmission, readSubmissions } from '@/core/http/submissionMemory';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';

import type { ChosenEmployee } from '../selection/employeeSelection';
import {
  COST_GROUPS,
  type CostGroupMember,
  fetchCostGroup,
  fetchCostGroups,
  readCostGroup,
  type SalaryCostGroup,
} from './costGroups';
import {
  addedEmployees,
  type GroupEntries,
  memberBody,
  openedGroupSelection,
  sameTruckSplit,
  truckBodies,
} from './groupEntries';

interface CreatedGroup {
  readonly group: SalaryCostGroup;
  /** False for an earlier try without an answer, which was sent before the last changes. */
  readonly isAsSent: boolean;
}

/** Makes a group once, also when its answer is lost: then the list tells whether it is there. */
export async function createGroup(token: string, entries: GroupEntries): Promise<CreatedGroup> {
  const name = entries.name.trim();
  const content = {
    name,
    method: entries.method,
    active: entries.active,
    effective_on: entries.effectiveOn,
    trucks: truckBodies(entries),
    members: entries.employees.map((employee) => memberBody(entries, employee)),
  };
  let known = await fetchCostGroups(token, '');
  const end = await storeOnce(
    token,
    { path: COST_GROUPS, content, form: 'new cost group', title: `The group ${name}` },
    {
      alike: (sent) => known.filter((group) => group.name === sent.name),
      idOf: ({ id }) => id,
      async readAgain() {
        known = await fetchCostGroups(token, '');
      },
    },
  );
  if (end.status === 'stored') return { group: readCostGroup(end.answer), isAsSent: true };
  const id = end.row?.id ?? known.find((group) => group.name === name)?.id;
  if (!id) throw new Error('An earlier try was saved in place of this one. Look at the list before you save again.');
  return { group: await fetchCostGroup(token, id), isAsSent: end.isAsSent };
}

/**
 * Brings a saved group to what the user has changed since it was opened, and nothing else: what a colleague has
 * changed stays. It begins with what the server has now, so that after a failure only the rest is sent.
 */
export async function saveOpenedGroup(
  token: string,
  opened: SalaryCostGroup,
  entries: GroupEntries,
): Promise<SalaryCostGroup> {
  const { id } = opened;
  const { effectiveOn } = entries;
  // All of these say how something shall be: sent twice, they change nothing more.
  const post = (path: string, body: JsonRecord) =>
    mutateAuthedResource('POST', path, token, body, { idempotencyKey: newRequestKey() });

  let now = await fetchCostGroup(token, id);
  // The server takes day and trucks together: who changes one of them sends the other as it is now.
  const split = sameTruckSplit(opened, entries) ? openedGroupSelection(now) : entries;
  const splitOn = (opened.effectiveFrom === effectiveOn && now.effectiveFrom) || effectiveOn;
  if (splitOn !== now.effectiveFrom || !sameTruckSplit(now, split)) {
    now = readCostGroup(
      await post(apiPath`/hr/salary-cost-groups/${id}/split`, {
        method: split.method,
        effective_on: splitOn,
        trucks: truckBodies(split),
      }),
    );
  }

  const chosen = new Set(entries.employees.map((employee) => employee.id));
  const removed = opened.members.filter(({ employeeId }) => !chosen.has(employeeId));
  for (const { employeeId } of removed) {
    const member = memberOf(now, employeeId);
    if (!member) continue;
    await post(apiPath`/hr/salary-cost-groups/${id}/members/end`, {
      hr_employee_id: employeeId,
      effective_to: lastDayOf(member, effectiveOn),
    });
  }
  const added = addedEmployees(entries, opened);
  const addMember = memberAdder(token, now, entries);
  for (const employee of added) await addMember(employee);

  const name = entries.name.trim();
  if (name !== opened.name && name !== now.name) await post(apiPath`/hr/salary-cost-groups/${id}/name`, { name });

  const saved = await fetchCostGroup(token, id);
  const wrong = [
    ...added.filter((employee) => !memberOf(saved, employee.id)).map(({ label }) => label),
    ...removed.filter(({ employeeId }) => memberOf(saved, employeeId)).map(({ employeeName }) => employeeName),
  ];
  if (wrong.length > 0) throw new Error(`This was not stored for ${wrong.join(', ')}. Press "Save Changes" again.`);
  return saved;
}

function memberOf({ members }: SalaryCostGroup, employeeId: string): CostGroupMember | undefined {
  return members.find((member) => member.employeeId === employeeId);
}

/** The day before the change, but never before the membership began. */
function lastDayOf({ effectiveFrom }: CostGroupMember, effectiveOn: string): string {
  const before = addCalendarDays(effectiveOn, -1);
  return before > effectiveFrom ? before : effectiveFrom;
}

/** Puts people into the group one after another, and nobody twice: a share that is there doubled counts double. */
function memberAdder(token: string, group: SalaryCostGroup, entries: GroupEntries) {
  let { members } = group;
  return async (employee: ChosenEmployee): Promise<void> => {
    const { id, label } = employee;
    const path = apiPath`/hr/salary-cost-groups/${group.id}/members`;
    const form = `member ${id}`;
    if (members.some(({ employeeId }) => employeeId === id)) return closeEarlierTry(path, form);
    await storeOnce(
      token,
      {
        path,
        content: { ...memberBody(entries, employee), effective_on: entries.effectiveOn },
        form,
        title: `${label} in ${group.name}`,
      },
      {
        alike: ({ hr_employee_id: sent }) => members.filter(({ employeeId }) => employeeId === fieldText(sent)),
        idOf: ({ employeeId, effectiveFrom }) => `${employeeId} ${effectiveFrom}`,
        async readAgain() {
          members = (await fetchCostGroup(token, group.id)).members;
        },
      },
    );
  };
}

/** It has arrived: whoever leaves and comes back later is sent as somebody new. */
async function closeEarlierTry(path: string, form: string): Promise<void> {
  const earlier = (await readSubmissions()).filter((open) => open.path === path && open.form === form);
  for (const { key } of earlier) await closeSubmission(key);
}
