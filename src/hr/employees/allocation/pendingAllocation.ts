import {
  saveDirectAssignment,
  saveGroupMembership,
  saveOwnerAllocation,
} from '@/hr/salary-costs/assignment/saveAllocation';
import type { PendingDirectAssignment, PendingGroupMembership, PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';

/** Who will bear the employee's salary cost. Saved together with the employee. */
export type PendingAllocation =
  | ({ readonly kind: 'direct' } & PendingDirectAssignment)
  | ({ readonly kind: 'group' } & PendingGroupMembership)
  | ({ readonly kind: 'owner_personal' } & PendingOwnerAllocation);

const NO_PAYMENT = 'No salary payment was created.';

/** Saves the allocation and returns the message for the user. */
export async function savePendingAllocation(
  token: string,
  employeeId: string,
  pending: PendingAllocation,
): Promise<string> {
  switch (pending.kind) {
    case 'direct':
      await saveDirectAssignment(token, employeeId, pending);
      return `Assigned to ${pending.truckLabel} from ${pending.effectiveFrom}. ${NO_PAYMENT}`;
    case 'group':
      await saveGroupMembership(token, employeeId, pending);
      return `Added to ${pending.groupName} from ${pending.effectiveOn}. ${NO_PAYMENT}`;
    case 'owner_personal':
      await saveOwnerAllocation(token, employeeId, pending);
      return `Truck owner personal expense saved from ${pending.effectiveOn}. ${NO_PAYMENT}`;
  }
}

export function pendingAllocationText(pending: PendingAllocation): string {
  switch (pending.kind) {
    case 'direct':
      return `${pending.role} on ${pending.truckLabel} from ${pending.effectiveFrom}`;
    case 'group':
      return `${pending.groupName} from ${pending.effectiveOn}`;
    case 'owner_personal':
      return `${pending.label} borne by a truck owner from ${pending.effectiveOn}`;
  }
}

/** Tells the user what a new allocation would change. */
export function allocationChangeSummary(from: string, to: string, day: string): string {
  return `${from || 'Not allocated'} → ${to}, effective ${day || 'no date'}. Allocation splits employer cost across trucks. It does not pay salary, create another expense, or change a trip driver.`;
}
