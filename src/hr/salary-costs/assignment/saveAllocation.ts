/*
 * Reads and saves the links between an employee's salary cost and trucks: direct assignments,
 * group memberships and amounts borne by truck owners. Each save function first reads what is
 * stored, then gives `store` the content together with a lookup that can recognise an earlier
 * attempt among those records. `store` hands both to `saveOnce` and turns a found record with
 * other values into an error. The lookups read local variables that `reload` replaces, so
 * `findSimilar` compares with the list fetched last.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { type RecordLookup, saveOnce } from '@/core/http/saveOnce';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import type { PendingDirectAssignment, PendingGroupMembership, PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';
import { truckPickOption } from '@/hr/shell/truckPickOption';
import { type OwnerPersonalLine, readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { fetchCostGroup } from '../groups/costGroups';
import { type AllocationOwner, readAllocationOwners } from './ownerAllocation';

/*
 * The allocation editors and the employee form both save through this file. If one of them loses an answer, the other
 * still finds what was saved, and no share is counted twice.
 */

interface DirectTruckAssignment {
  readonly id: string;
  readonly registration: string;
  readonly effectiveFrom: string;
  /** Empty if the assignment has no end date. */
  readonly effectiveTo: string;
}

export interface TruckAssignments {
  readonly directs: readonly DirectTruckAssignment[];
  /** Names of the groups that the employee is in now. */
  readonly groups: readonly string[];
}

export const DIRECT_ASSIGNMENTS_PATH = '/hr/direct-truck-assignments';
export const ALLOCATION_TRUCKS_PATH = '/hr/allocation/trucks';
export const OWNER_ALLOCATIONS_PATH = '/hr/owner-personal-allocations';

export async function fetchTruckAssignments(token: string, employeeId: string): Promise<TruckAssignments> {
  const query = new URLSearchParams({ hr_employee_id: employeeId });
  const reply = await fetchAuthedResource(`${DIRECT_ASSIGNMENTS_PATH}?${query}`, token);
  // A reply that isn't an object counts as having no assignments and no groups.
  const { directs, groups } = isJsonRecord(reply) ? reply : { directs: [], groups: [] };
  // Memberships with an end date are left out of `groups`, while direct assignments are returned
  // whether or not they have one.
  return {
    directs: readRecords(directs).map((row) => ({
      id: fieldText(row.id),
      registration: fieldText(row.registration),
      effectiveFrom: fieldText(row.effectiveFrom),
      effectiveTo: fieldText(row.effectiveTo),
    })),
    groups: readRecords(groups)
      .filter(({ effectiveTo }) => !fieldText(effectiveTo))
      .map(({ groupName }) => fieldText(groupName)),
  };
}

export async function fetchAllocationTrucks(token: string): Promise<readonly TypeaheadOption[]> {
  // `flatMap` with `?? []` drops a row for which `truckPickOption` gives no option, so the list
  // has no gaps.
  return readRecords(await fetchAuthedResource(ALLOCATION_TRUCKS_PATH, token)).flatMap(
    (row) => truckPickOption(row) ?? [],
  );
}

export async function fetchAllocationOwners(token: string): Promise<readonly AllocationOwner[]> {
  return readAllocationOwners(await fetchAuthedResource(`${OWNER_ALLOCATIONS_PATH}/owners`, token));
}

/** The amounts that truck owners bear for this employee. */
export async function fetchOwnerPersonalLines(
  token: string,
  employeeId: string,
): Promise<readonly OwnerPersonalLine[]> {
  const reply = await fetchAuthedResource('/hr/employee-workspace', token);
  const rows = readRecords(isJsonRecord(reply) ? reply.rows : []).map(readEmployeeWorkspaceRow);
  // An employee who isn't among the rows gives an empty list, the same as one for whom no owner
  // bears anything.
  return rows.find(({ id }) => id === employeeId)?.ownerPersonal ?? [];
}

/**
 * One save as `store` needs it: the request, plus the lookup members by which `saveOnce` can
 * compare it with stored records of type `Row`.
 */
interface Allocation<Row> extends RecordLookup<Row> {
  readonly path: string;
  readonly content: JsonRecord;
  readonly form: string;
  readonly title: string;
  /** The error if an earlier attempt was saved with different values. `row` is the saved record. */
  earlierWords(row: Row | undefined): string;
}

async function store<Row>(token: string, allocation: Allocation<Row>): Promise<void> {
  // In the callers below, the rest that goes into `lookup` is `findSimilar`, `readId` and
  // `reload`.
  const { path, content, form, title, earlierWords, ...lookup } = allocation;
  const end = await saveOnce(token, { path, content, form, title }, lookup);
  // A found record that equals what was sent counts as success. One with other values must throw,
  // or the user would believe that the new values were stored.
  if (end.status === 'found' && !end.isAsSent) throw new Error(earlierWords(end.row));
}

export async function saveDirectAssignment(
  token: string,
  employeeId: string,
  { truckId, truckLabel, role, effectiveFrom, effectiveTo }: PendingDirectAssignment,
): Promise<void> {
  let { directs } = await fetchTruckAssignments(token, employeeId);
  // Stored assignments carry a plate and no truck id, so a sent `truck_id` is translated before
  // comparing. This works only if the label is exactly the text in `registration`. At first, only
  // the truck of this save is known.
  let plates: ReadonlyMap<unknown, string> = new Map([[truckId, truckLabel]]);
  await store(token, {
    path: DIRECT_ASSIGNMENTS_PATH,
    content: {
      hr_employee_id: employeeId,
      truck_id: truckId,
      role,
      effective_from: effectiveFrom,
      effective_to: effectiveTo,
    },
    form: `truck of ${employeeId}`,
    title: `${role} on ${truckLabel}`,
    // `effective_to` passes through `fieldText` because the stored date did too, which gives both
    // sides the same form.
    findSimilar: (sent) =>
      directs.filter(
        (direct) =>
          direct.registration === plates.get(sent.truck_id) &&
          direct.effectiveFrom === sent.effective_from &&
          direct.effectiveTo === fieldText(sent.effective_to),
      ),
    readId: ({ id }) => id,
    async reload() {
      // An earlier attempt may have used another truck, so the plates of all trucks are needed.
      const [now, trucks] = await Promise.all([fetchTruckAssignments(token, employeeId), fetchAllocationTrucks(token)]);
      // Both variables change only after both requests succeed, so a failed reload leaves the old
      // pair together.
      directs = now.directs;
      // `Map` lookups don't convert types: a key of 7 wouldn't be found by the text "7", so the
      // ids become strings.
      plates = new Map(trucks.map(({ id, label }) => [String(id), label]));
    },
    earlierWords: (row) =>
      `Your last assignment${row ? ` to ${row.registration}` : ''} was saved, although the connection dropped. Check it before you save another one.`,
  });
}

export async function saveGroupMembership(
  token: string,
  employeeId: string,
  { groupId, groupName, effectiveOn, employeePercent, fixedAmounts }: PendingGroupMembership,
): Promise<void> {
  let { members } = await fetchCostGroup(token, groupId);
  // `replace_existing` follows from the share: 40 percent sends false, and null sends true.
  await store(token, {
    path: apiPath`/hr/salary-cost-groups/${groupId}/members`,
    content: {
      hr_employee_id: employeeId,
      effective_on: effectiveOn,
      employee_percent: employeePercent,
      fixed_amounts: fixedAmounts,
      // With a share, the employee also stays in their other groups.
      replace_existing: employeePercent === null,
    },
    form: `member ${employeeId}`,
    title: `A membership in ${groupName}`,
    // A share that is absent from the sent content becomes null, so it equals that of a member
    // without a share.
    findSimilar: ({ effective_on: from, employee_percent: percent = null }) =>
      members.filter(
        (member) =>
          member.employeeId === employeeId &&
          member.effectiveFrom === fieldText(from) &&
          member.employeePercent === percent,
      ),
    // The start date and the share serve as the id, for example "2024-05-01 40", or "2024-05-01
    // null" without a share.
    readId: ({ effectiveFrom, employeePercent: percent }) => `${effectiveFrom} ${percent}`,
    async reload() {
      members = (await fetchCostGroup(token, groupId)).members;
    },
    earlierWords: () =>
      `This employee was already added to ${groupName}, although the connection dropped. Check the share before you add another one.`,
  });
}

export async function saveOwnerAllocation(
  token: string,
  employeeId: string,
  { ownerId, truckId, label, componentAmount, effectiveOn, amount, sharePercent }: PendingOwnerAllocation,
): Promise<void> {
  const [owners, stored] = await Promise.all([
    fetchAllocationOwners(token),
    fetchOwnerPersonalLines(token, employeeId),
  ]);
  // Stored lines name their owner, while the content has an owner id, so ids are turned into names
  // for the comparison and the title. An unknown id gives undefined.
  const nameOf = (wanted: unknown) => owners.find(({ id }) => id === wanted)?.name;
  let lines = stored;
  await store(token, {
    path: OWNER_ALLOCATIONS_PATH,
    content: {
      hr_employee_id: employeeId,
      component_id: componentId(label),
      component_label: label,
      component_amount: componentAmount,
      owner_id: ownerId,
      truck_id: truckId,
      effective_on: effectiveOn,
      amount,
      share_percent: sharePercent,
    },
    form: `owner of ${employeeId}`,
    title: `${label} borne by ${nameOf(ownerId)}`,
    findSimilar: (sent) => {
      // The amount that a share comes to, in whole units: 25 percent of 90010 is 22502.5, which
      // rounds to 22503.
      const part = Math.round((amountOrZero(sent.component_amount) * amountOrZero(sent.share_percent)) / 100);
      // A sent amount wins, even if it is 0, because `??` passes on only null and undefined.
      // Otherwise, the share decides.
      const borne = sent.amount ?? part;
      // The index makes the ids of two lines with equal content differ. It is taken before the
      // filter, so it is the line's position in the whole list.
      return lines
        .map((line, index) => ({ ...line, id: `${index} ${JSON.stringify(line)}` }))
        .filter((line) => line.ownerName === nameOf(sent.owner_id) && line.amount === borne);
    },
    readId: ({ id }) => id,
    async reload() {
      lines = await fetchOwnerPersonalLines(token, employeeId);
    },
    earlierWords: () =>
      'Your last allocation was saved, although the connection dropped. Check it before you save another one.',
  });
}

/** The server identifies the parts of a salary by this id. */
function componentId(label: string): string {
  // Each run of other characters becomes one hyphen, and hyphens at the ends are removed: "Housing
  // & Fuel!" becomes "housing-fuel-" and then "housing-fuel".
  const words = label
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  // A label without any of the letters a to z or digits leaves nothing, and the id is then
  // "salary".
  return words.slice(0, 80) || 'salary';
}
