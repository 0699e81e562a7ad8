import { postOnce } from '@/core/desks/postOnce';
import { apiPath } from '@/core/http/apiPath';
import type { PendingDirectAssignment, PendingGroupMembership, PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';

/** Who bears somebody's salary, chosen and not saved yet: it waits for the save of the employee. */
export type PendingAllocation =
  | ({ readonly kind: 'direct' } & PendingDirectAssignment)
  | ({ readonly kind: 'group' } & PendingGroupMembership)
  | ({ readonly kind: 'owner_personal' } & PendingOwnerAllocation);

const NO_PAYMENT = 'No salary payment was created.';

/** Saves it, and says so. */
export async function postAllocation(token: string, employeeId: string, pending: PendingAllocation): Promise<string> {
  const employee = { hr_employee_id: employeeId };
  switch (pending.kind) {
    case 'direct': {
      const { truckId, truckLabel, role, effectiveFrom, effectiveTo } = pending;
      await postOnce(token, '/hr/direct-truck-assignments', {
        ...employee,
        truck_id: truckId,
        role,
        effective_from: effectiveFrom,
        ...(effectiveTo && { effective_to: effectiveTo }),
      });
      return `Assigned to ${truckLabel} from ${effectiveFrom}. ${NO_PAYMENT}`;
    }
    case 'group': {
      const { groupId, groupName, effectiveOn, employeePercent, fixedAmounts } = pending;
      await postOnce(token, apiPath`/hr/salary-cost-groups/${groupId}/members`, {
        ...employee,
        effective_on: effectiveOn,
        ...(employeePercent !== null && { employee_percent: employeePercent }),
        fixed_amounts: fixedAmounts,
        // With a share, the employee's other groups keep theirs.
        replace_existing: employeePercent === null,
      });
      return `Added to ${groupName} from ${effectiveOn}. ${NO_PAYMENT}`;
    }
    case 'owner_personal': {
      const { ownerId, truckId, label, componentAmount, effectiveOn, amount, sharePercent } = pending;
      await postOnce(token, '/hr/owner-personal-allocations', {
        ...employee,
        component_id: componentId(label),
        component_label: label,
        component_amount: componentAmount,
        owner_id: ownerId,
        truck_id: truckId,
        effective_on: effectiveOn,
        amount,
        share_percent: sharePercent,
      });
      return `Truck owner personal expense saved from ${effectiveOn}. ${NO_PAYMENT}`;
    }
  }
}

/** The server tells the parts of a salary by it. */
export function componentId(label: string): string {
  const words = label
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  return words.slice(0, 80) || 'salary';
}

/** What somebody is about to change, in words. */
export function allocationChangeSummary(from: string, to: string, day: string): string {
  return `${from || 'Not allocated'} → ${to}, effective ${day || 'no date'}. Allocation splits employer cost across trucks. It does not pay salary, create another expense, or change a trip driver.`;
}
