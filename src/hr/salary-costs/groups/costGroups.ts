import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';

import { GROUP_METHODS, type GroupMethod } from '../selection/truckShares';

export const COST_GROUPS_PATH = '/hr/salary-cost-groups';

/** A group of employees whose salary cost is shared by several trucks. */
export interface SalaryCostGroup {
  readonly id: string;
  readonly name: string;
  /** Null if the server has none. */
  readonly method: GroupMethod | null;
  /** If the group has no date of its own, the first member's date. */
  readonly effectiveFrom: string;
  readonly active: boolean;
  readonly trucks: readonly CostGroupTruck[];
  /** Current members only. */
  readonly members: readonly CostGroupMember[];
}

interface CostGroupTruck {
  readonly truckId: string;
  readonly registration: string;
  /** Percentage or weight. Empty if the method doesn't use one. */
  readonly share: string;
}

export interface CostGroupMember {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly employeeCode: string;
  /** Null means 100%, for employees who are in no other group. */
  readonly employeePercent: number | null;
  readonly effectiveFrom: string;
  readonly fixedAmounts: readonly { readonly truckId: string; readonly amount: number }[];
}

export interface SalaryCostGroupSummary {
  readonly id: string;
  readonly name: string;
  readonly method: string;
  readonly memberCount: number;
  readonly truckCount: number | null;
  readonly effectiveFrom: string;
  readonly status: string;
}

/** Whether a group can be deleted or only archived, and why. */
export interface SalaryCostGroupRemovalPlan {
  readonly groupId: string;
  readonly action: 'blocked' | 'delete' | 'archive';
  readonly name: string;
  readonly reasons: readonly string[];
  readonly activeMembers: readonly CostGroupMember[];
}

export function readCostGroup(reply: unknown): SalaryCostGroup {
  if (!isJsonRecord(reply) || !fieldText(reply.id)) throw new Error("Couldn't load the group.");
  const method = GROUP_METHODS.find(({ id }) => id === reply.method)?.id ?? null;
  const members = openMembers(reply.members);
  return {
    id: fieldText(reply.id),
    name: fieldText(reply.name),
    method,
    effectiveFrom: fieldText(reply.effectiveFrom) || (members[0]?.effectiveFrom ?? ''),
    active: reply.active !== false,
    trucks: readRecords(reply.trucks).map((truck) => ({
      truckId: fieldText(truck.truckId),
      registration: fieldText(truck.registration),
      share: fieldText(method === 'weight' ? truck.weight : truck.percent),
    })),
    members,
  };
}

function openMembers(rows: unknown): readonly CostGroupMember[] {
  return readRecords(rows)
    .filter(({ effectiveTo }) => !fieldText(effectiveTo))
    .map((member) => ({
      employeeId: fieldText(member.employeeId),
      employeeName: fieldText(member.employeeName),
      employeeCode: fieldText(member.employeeCode),
      employeePercent: amountOrNull(member.employeePercent),
      effectiveFrom: fieldText(member.effectiveFrom),
      fixedAmounts: readRecords(member.fixedAmounts).map(({ truckId, amount }) => ({
        truckId: fieldText(truckId),
        amount: amountOrNull(amount) ?? 0,
      })),
    }));
}

function readSummary(row: JsonRecord): SalaryCostGroupSummary {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    method: fieldText(row.method),
    memberCount: amountOrNull(row.memberCount) ?? 0,
    truckCount: amountOrNull(row.truckCount),
    effectiveFrom: fieldText(row.effectiveFrom),
    status: fieldText(row.status),
  };
}

export async function fetchCostGroups(
  token: string,
  search: string,
  isArchived = false,
): Promise<readonly SalaryCostGroupSummary[]> {
  const query = new URLSearchParams({ q: search.trim(), ...(isArchived && { archived: '1' }) });
  return readRecords(await fetchAuthedResource(`${COST_GROUPS_PATH}?${query}`, token)).map(readSummary);
}

export async function fetchCostGroup(token: string, id: string): Promise<SalaryCostGroup> {
  return readCostGroup(await fetchAuthedResource(apiPath`/hr/salary-cost-groups/${id}`, token));
}

export async function fetchRemovalPlan(token: string, groupId: string): Promise<SalaryCostGroupRemovalPlan> {
  const reply = await fetchAuthedResource(apiPath`/hr/salary-cost-groups/${groupId}/removal`, token);
  const plan = isJsonRecord(reply) ? reply : {};
  return {
    groupId,
    action: plan.action === 'delete' || plan.action === 'archive' ? plan.action : 'blocked',
    name: fieldText(plan.name),
    reasons: Array.isArray(plan.reasons) ? plan.reasons.map(fieldText).filter(Boolean) : [],
    activeMembers: openMembers(plan.activeMembers),
  };
}

/** The truck split, as the list shows it. */
export function formatSplitMethod(method: string): string {
  return method ? `${method} split` : 'split not stored';
}

export const UNCONFIGURED_GROUP_MESSAGE = 'Unconfigured — no salary cost allocated';
