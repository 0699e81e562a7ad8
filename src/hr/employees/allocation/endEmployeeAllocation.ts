import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fetchTruckAssignments } from '@/hr/salary-costs/assignment/saveAllocation';
import { fetchCostGroup } from '@/hr/salary-costs/groups/costGroups';
import { endMembership, getMembershipEndDate } from '@/hr/salary-costs/groups/saveCostGroup';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';

type Allocated = Pick<EmployeeWorkspaceRow, 'id' | 'allocationKind' | 'groups'>;

/**
 * Ends an employee's allocation on the day before `unallocatedFrom`. Waits for all requests before it reports an error,
 * so that a reload shows what has ended.
 */
export async function endEmployeeAllocation(
  token: string,
  { id, allocationKind: kind, groups }: Allocated,
  unallocatedFrom: string,
): Promise<void> {
  const endDirect = async () => {
    const { directs } = await fetchTruckAssignments(token, id);
    const began = directs.filter(({ effectiveTo }) => !effectiveTo).map(({ effectiveFrom }) => effectiveFrom);
    await mutateAuthedResource('POST', apiPath`/hr/employee-workspace/${id}/end-direct`, token, {
      effective_to: getMembershipEndDate(unallocatedFrom, began.sort().at(-1) ?? ''),
    });
  };
  const endIn = async (groupId: string) => {
    const { members } = await fetchCostGroup(token, groupId);
    const member = members.find(({ employeeId }) => employeeId === id);
    if (member) await endMembership(token, groupId, member, unallocatedFrom);
  };
  const ends = [
    ...(kind === 'group' ? [] : [endDirect()]),
    ...(kind === 'direct' ? [] : groups.map((group) => endIn(group.id))),
  ];
  for (const end of await Promise.allSettled(ends)) if (end.status === 'rejected') throw end.reason;
}
