import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { buildGroupMemberBody, buildGroupTruckBodies, type CostGroupDraft } from './costGroupDraft';
import { COST_GROUPS_PATH } from './costGroups';

interface TruckAmount {
  readonly truckId: string;
  readonly plate: string;
  readonly amount: number;
}

/** What each truck would bear of the group's cost in one month. */
export interface SalaryCostGroupPreview {
  readonly month: string;
  readonly groupName: string;
  readonly employerCostTotal: number;
  readonly groupAllocatedTotal: number;
  readonly companyShareTotal: number;
  readonly trucks: readonly TruckAmount[];
  readonly employees: readonly {
    readonly id: string;
    readonly name: string;
    readonly employerCost: number;
    readonly allocatedTotal: number;
    readonly companyShare: number;
    readonly lines: readonly TruckAmount[];
  }[];
}

function readPreview(month: string, reply: unknown): SalaryCostGroupPreview {
  const preview = isJsonRecord(reply) ? reply : {};
  return {
    month,
    groupName: fieldText(preview.groupName),
    employerCostTotal: amountOrZero(preview.employerCostTotal),
    groupAllocatedTotal: amountOrZero(preview.groupAllocatedTotal),
    companyShareTotal: amountOrZero(preview.companyShareTotal),
    trucks: readTruckAmounts(preview.trucks),
    employees: readRecords(preview.employees).map((employee) => ({
      id: fieldText(employee.employeeId),
      name: [employee.employeeName, employee.employeeCode].map(fieldText).filter(Boolean).join(' · '),
      employerCost: amountOrZero(employee.employerCost),
      allocatedTotal: amountOrZero(employee.allocatedTotal),
      companyShare: amountOrZero(employee.companyShare),
      lines: readTruckAmounts(employee.lines),
    })),
  };
}

export function readTruckAmounts(rows: unknown): readonly TruckAmount[] {
  return readRecords(rows).map((row) => ({
    truckId: fieldText(row.truckId),
    plate: fieldText(row.registration) || fieldText(row.truckId),
    amount: amountOrZero(row.amount),
  }));
}

/** Previews the unsaved group in the editor. */
export async function fetchUnsavedGroupPreview(
  token: string,
  month: string,
  entries: CostGroupDraft,
): Promise<SalaryCostGroupPreview> {
  const body: JsonRecord = {
    method: entries.method,
    trucks: buildGroupTruckBodies(entries),
    members: entries.employees.map((employee) => {
      const { employee_percent, ...member } = buildGroupMemberBody(entries, employee);
      return employee_percent === null ? member : { ...member, employee_percent };
    }),
  };
  const path = `${COST_GROUPS_PATH}/preview`;
  return readPreview(
    month,
    await fetchAuthedResourcePost(path, token, { payroll_month: month, ...body }, { onlyReads: true, priority: true }),
  );
}

/** The monthly cost of a group's members. Requested with low priority, because the list needs one request per group. */
export async function fetchGroupCost(token: string, month: string, groupId: string): Promise<number> {
  const body = { payroll_month: month, group_id: groupId };
  const reply = await fetchAuthedResourcePost(`${COST_GROUPS_PATH}/preview`, token, body, { onlyReads: true });
  return readPreview(month, reply).employerCostTotal;
}

/** Fixes a month's costs, so that later changes to the group don't affect it. */
export async function saveGroupMonthCosts(
  token: string,
  groupId: string,
  month: string,
  leftOut: readonly string[],
): Promise<void> {
  await mutateAuthedResource('POST', apiPath`/hr/salary-cost-groups/${groupId}/months`, token, {
    payroll_month: month,
    individual_overrides: leftOut,
  });
}
