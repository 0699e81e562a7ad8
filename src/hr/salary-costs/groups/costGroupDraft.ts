import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { mergeListWithLatest } from '@/core/json/mergeListWithLatest';
import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { formatNameList } from '@/core/text/formatNameList';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import type { ChosenEmployee } from '../selection/employeeSelection';
import type { ChosenTruck } from '../selection/truckSelection';
import { type GroupMethod, validateGroupTruckShares } from '../selection/truckShares';
import type { CostGroupMember, SalaryCostGroup } from './costGroups';

type Amounts = Readonly<Record<string, string>>;

/** The fields of the group editor. */
export interface CostGroupDraft {
  readonly name: string;
  readonly method: GroupMethod;
  readonly trucks: readonly ChosenTruck[];
  readonly employees: readonly ChosenEmployee[];
  /** Amounts typed for one employee and one truck. See `memberTruckAmountKey`. */
  readonly amounts: Amounts;
  /** The members' saved amounts. Used until the user types others. */
  readonly savedAmounts: Amounts;
  /** The day from which changes to trucks, method and employees apply. */
  readonly effectiveOn: string;
  readonly active: boolean;
}

export function memberTruckAmountKey(employeeId: string, truckId: string): string {
  return `${employeeId} ${truckId}`;
}

export function getCurrentMonthStart(): string {
  return `${businessDay().slice(0, 7)}-01`;
}

export function createEmptyCostGroupDraft(): CostGroupDraft {
  return {
    name: '',
    method: 'equal',
    trucks: [],
    employees: [],
    amounts: {},
    savedAmounts: {},
    effectiveOn: getCurrentMonthStart(),
    active: true,
  };
}

/** Fills the editor with a saved group. */
export function openedGroupSelection(group: SalaryCostGroup): CostGroupDraft {
  const { name, method, members, effectiveFrom, active } = group;
  const month = getCurrentMonthStart();
  const isAhead = effectiveFrom > month;
  return {
    name,
    method: method ?? 'equal',
    trucks: group.trucks.map(({ truckId, registration, share }) => ({
      id: truckId,
      label: registration || truckId,
      registrationName: registration,
      ownerName: '',
      share: method === 'fixed' ? amountOfAll(members, truckId) : share,
    })),
    employees: members.map(({ employeeId, employeeName, employeeCode, employeePercent }) => ({
      id: employeeId,
      label: employeeName,
      code: employeeCode,
      sharePercent: String(employeePercent ?? ''),
    })),
    amounts: {},
    savedAmounts: Object.fromEntries(
      members.flatMap(({ employeeId, fixedAmounts }) =>
        fixedAmounts.map(({ truckId, amount }) => [memberTruckAmountKey(employeeId, truckId), typedAmount(amount)]),
      ),
    ),
    // Earlier months stay unchanged, unless the user chooses an earlier date.
    effectiveOn: isAhead ? effectiveFrom : month,
    active,
  };
}

function typedAmount(amount: number): string {
  return formatDecimalAmountTyping(String(amount));
}

/** The amount that this truck bears for every member. Empty if it differs between members. */
function amountOfAll(members: readonly CostGroupMember[], truckId: string): string {
  const all = new Set(members.map(({ fixedAmounts }) => fixedAmounts.find((each) => each.truckId === truckId)?.amount));
  const [amount] = all;
  return amount && all.size === 1 ? typedAmount(amount) : '';
}

/**
 * The amount typed for this employee, even if empty. Otherwise the amount typed for the truck, or else the saved one.
 */
export function memberTruckAmountText(
  { amounts, savedAmounts }: CostGroupDraft,
  employeeId: string,
  truck: ChosenTruck,
): string {
  const key = memberTruckAmountKey(employeeId, truck.id);
  return amounts[key] ?? (truck.share.trim() ? truck.share : (savedAmounts[key] ?? ''));
}

export function sameTruckSplit(group: SalaryCostGroup | null, { method, trucks }: CostGroupDraft): boolean {
  if (!group || group.method !== method || group.trucks.length !== trucks.length) return false;
  const shares = new Map(group.trucks.map(({ truckId, share }) => [truckId, share]));
  return trucks.every(({ id, share }) => shares.has(id) && (!hasShares(method) || shares.get(id) === share));
}

interface SplitOverLatest {
  readonly entries: CostGroupDraft;
  /** The user has to check the new list of trucks before anything is sent. */
  readonly needsCheck: boolean;
}

/** Puts the user's changes to the trucks into the latest list, because the server replaces the whole list. */
export function mergeTruckSplitWithLatest(
  opened: SalaryCostGroup,
  entries: CostGroupDraft,
  latest: SalaryCostGroup,
): SplitOverLatest {
  const [before, now] = [openedGroupSelection(opened), openedGroupSelection(latest)];
  if (sameTruckSplit(latest, before) || sameTruckSplit(latest, entries)) return { entries, needsCheck: false };
  const { list: trucks } = mergeListWithLatest(before.trucks, entries.trucks, now.trucks, {
    key: ({ id }) => id,
    value: ({ share }) => share,
  });
  const method = entries.method === before.method ? now.method : entries.method;
  // Only an equal split is right for any trucks. Other shares depend on each other.
  const needsCheck = [before, entries, now].some((split) => split.method !== 'equal');
  return { entries: { ...entries, method, trucks }, needsCheck };
}

/** For the other methods, the server expects trucks without a share. */
function hasShares(method: GroupMethod): method is 'percent' | 'weight' {
  return method === 'percent' || method === 'weight';
}

/** New members, and members whose share or amounts have changed since the group was opened. */
export function changedEmployees(entries: CostGroupDraft, opened: SalaryCostGroup | null): readonly ChosenEmployee[] {
  if (!opened) return entries.employees;
  const before = openedGroupSelection(opened);
  const members = new Map(before.employees.map((employee) => [employee.id, employee]));
  return entries.employees.filter((employee) => {
    const member = members.get(employee.id);
    if (!member) return true;
    const [was, is] = [buildGroupMemberBody(before, member), buildGroupMemberBody(entries, employee)];
    const hasOtherAmounts = entries.method === 'fixed' && !isSameData(was.fixed_amounts, is.fixed_amounts);
    return was.employee_percent !== is.employee_percent || hasOtherAmounts;
  });
}

export function removedMembers({ employees }: CostGroupDraft, opened: SalaryCostGroup): readonly CostGroupMember[] {
  const chosen = new Set(employees.map(({ id }) => id));
  return opened.members.filter(({ employeeId }) => !chosen.has(employeeId));
}

/** True if the trucks' costs change. A new name or date alone doesn't change them. */
export function hasTruckCostChanges(entries: CostGroupDraft, opened: SalaryCostGroup | null): boolean {
  return (
    !opened ||
    !sameTruckSplit(opened, entries) ||
    changedEmployees(entries, opened).length > 0 ||
    removedMembers(entries, opened).length > 0
  );
}

/**
 * The past months that a change on this day affects, such as "from July 2026 to September 2026". Empty if there are
 * none.
 */
export function formatAffectedPastMonths(day: string): string {
  const today = getCurrentMonthStart();
  const first = payrollMonthPeriod(day)?.label;
  const last = payrollMonthPeriod(addCalendarDays(today, -1))?.label;
  if (day >= today || !first || !last) return '';
  return first === last ? `of ${first}` : `from ${first} to ${last}`;
}

/** What is wrong with the employees' shares or amounts. Null if nothing is. */
function peopleComplaint(entries: CostGroupDraft, employees: readonly ChosenEmployee[]): string | null {
  const wrong = employees.find(({ sharePercent }) => {
    const share = parseAmountInput(sharePercent);
    return sharePercent.trim() !== '' && !(share > 0 && share <= 100);
  });
  if (wrong) return `Enter a share between 0 and 100 for ${wrong.label}, or leave it blank for a single group.`;
  if (entries.method !== 'fixed') return null;
  const lacking = employees.filter(({ id }) =>
    entries.trucks.some((truck) => {
      const text = memberTruckAmountText(entries, id, truck);
      return !text.trim() || !(parseAmountInput(text) >= 0);
    }),
  );
  return lacking.length === 0
    ? null
    : `Enter an amount for each truck for ${formatNameList(lacking.map(({ label }) => label))}.`;
}

/** Why the cost can't be previewed. Null if it can. */
export function validateCostGroupPreview(entries: CostGroupDraft): string | null {
  const { method, trucks, employees } = entries;
  if (employees.length === 0) return 'Choose at least one employee to preview the allocation.';
  const check = validateGroupTruckShares(method, trucks);
  return check.ok ? peopleComplaint(entries, employees) : check.error;
}

/** Why the group can't be saved. Null if it can. */
export function validateCostGroupDraft(entries: CostGroupDraft, opened: SalaryCostGroup | null): string | null {
  const name = entries.name.trim();
  if (name.length < 2 && name !== opened?.name) {
    return 'Enter a group name of at least 2 characters. Nothing was saved.';
  }
  if (opened && !hasTruckCostChanges(entries, opened)) {
    const isOnlyDay = name === opened.name && entries.effectiveOn !== openedGroupSelection(opened).effectiveOn;
    return isOnlyDay ? 'Nothing was saved. A new effective date needs a change of trucks, method or employees.' : null;
  }
  if (!payrollMonthPeriod(entries.effectiveOn)) return 'Choose the effective date. Nothing was saved.';
  if (!isSplitReady(entries, opened)) {
    return 'The split is not ready to save. Check the selected trucks and shares. Your entries are still here.';
  }
  const complaint = peopleComplaint(entries, changedEmployees(entries, opened));
  return complaint && `${complaint} Nothing was saved.`;
}

function isSplitReady(entries: CostGroupDraft, opened: SalaryCostGroup | null): boolean {
  const { method, trucks, employees } = entries;
  // Removing employees works even if the split is incomplete.
  if (sameTruckSplit(opened, entries) && changedEmployees(entries, opened).length === 0) return true;
  const isSmall = employees.length === 0 && trucks.length < 2;
  if (isSmall) return !hasShares(method) || trucks.every(({ share }) => share.trim());
  return validateGroupTruckShares(method, trucks).ok;
}

export function buildGroupTruckBodies({ method, trucks }: CostGroupDraft): readonly JsonRecord[] {
  return trucks.map(({ id, share }) => ({
    truck_id: id,
    ...(hasShares(method) && { [method]: parseAmountInput(share) }),
  }));
}

export function buildGroupMemberBody(entries: CostGroupDraft, { id, sharePercent }: ChosenEmployee): GroupMemberBody {
  return {
    hr_employee_id: id,
    employee_percent: sharePercent.trim() ? parseAmountInput(sharePercent) : null,
    fixed_amounts:
      entries.method === 'fixed'
        ? entries.trucks.map((truck) => ({
            truck_id: truck.id,
            amount: parseAmountInput(memberTruckAmountText(entries, id, truck)),
          }))
        : [],
  };
}

/** A group membership, as sent to the server. */
export type GroupMemberBody = {
  readonly hr_employee_id: string;
  readonly employee_percent: number | null;
  readonly fixed_amounts: readonly { readonly truck_id: string; readonly amount: number }[];
};
