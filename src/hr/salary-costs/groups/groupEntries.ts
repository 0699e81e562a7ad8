import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import type { ChosenEmployee } from '../selection/employeeSelection';
import type { ChosenTruck } from '../selection/truckSelection';
import { type GroupMethod, validateGroupTruckShares } from '../selection/truckShares';
import type { SalaryCostGroup } from './costGroups';

/** What the editor of a group holds. */
export interface GroupEntries {
  readonly name: string;
  readonly method: GroupMethod;
  readonly trucks: readonly ChosenTruck[];
  readonly employees: readonly ChosenEmployee[];
  /** Amounts that were typed for one employee and one truck, by `amountKey`. */
  readonly amounts: Readonly<Record<string, string>>;
  readonly effectiveOn: string;
  readonly active: boolean;
}

export function amountKey(employeeId: string, truckId: string): string {
  return `${employeeId} ${truckId}`;
}

export function firstOfMonth(): string {
  return `${businessDay().slice(0, 7)}-01`;
}

export function emptyEntries(effectiveOn = firstOfMonth()): GroupEntries {
  return { name: '', method: 'equal', trucks: [], employees: [], amounts: {}, effectiveOn, active: true };
}

/** A saved group as the editor shows it. Amounts of members aren't copied: they stay as they are. */
export function openedGroupSelection(group: SalaryCostGroup): GroupEntries {
  return {
    name: group.name,
    method: group.method ?? 'equal',
    trucks: group.trucks.map(({ truckId, registration, share }) => ({
      id: truckId,
      label: registration || truckId,
      registrationName: registration,
      ownerName: '',
      share,
    })),
    employees: group.members.map(({ employeeId, employeeName, employeeCode, employeePercent }) => ({
      id: employeeId,
      label: employeeName,
      code: employeeCode,
      sharePercent: String(employeePercent ?? ''),
    })),
    amounts: {},
    effectiveOn: group.effectiveFrom || firstOfMonth(),
    active: group.active,
  };
}

/** An amount that was typed and emptied is none; where nobody typed one, the truck's counts. */
function amountText({ amounts }: GroupEntries, employeeId: string, truck: ChosenTruck): string {
  return amounts[amountKey(employeeId, truck.id)] ?? truck.share;
}

/** Whom the user has put into the group since it was opened. */
export function addedEmployees({ employees }: GroupEntries, opened: SalaryCostGroup | null): readonly ChosenEmployee[] {
  const before = new Set(opened?.members.map(({ employeeId }) => employeeId));
  return employees.filter(({ id }) => !before.has(id));
}

/** In whose place the group still has what it had: a share or amounts that were typed for members aren't sent. */
export function keptWithOldShare(
  entries: GroupEntries,
  opened: SalaryCostGroup,
  saved: SalaryCostGroup,
): readonly string[] {
  const sharesIn = ({ members }: SalaryCostGroup) =>
    new Map(members.map((member) => [member.employeeId, member.employeePercent]));
  const stored = sharesIn(saved);
  const before = sharesIn(opened);
  return entries.employees
    .filter(({ id, sharePercent }) => {
      const typed = sharePercent.trim() ? parseAmountInput(sharePercent) : null;
      const hasAmount = before.has(id) && Object.keys(entries.amounts).some((key) => key.startsWith(`${id} `));
      // A share that nobody typed here may be a colleague's by now.
      const isTyped = before.get(id) !== typed;
      return stored.has(id) && ((isTyped && stored.get(id) !== typed) || hasAmount);
    })
    .map(({ label }) => label);
}

export function sameTruckSplit(group: SalaryCostGroup | null, { method, trucks }: GroupEntries): boolean {
  if (!group || group.method !== method || group.trucks.length !== trucks.length) return false;
  const shares = new Map(group.trucks.map(({ truckId, share }) => [truckId, share]));
  return trucks.every(({ id, share }) => shares.get(id) === share);
}

/** Whether every amount is there for those who come into a group that is split by amounts. */
function hasAmounts(entries: GroupEntries, employees: readonly ChosenEmployee[]): boolean {
  if (entries.method !== 'fixed') return true;
  const texts = employees.flatMap(({ id }) => entries.trucks.map((truck) => amountText(entries, id, truck)));
  return texts.every((text) => text.trim() !== '' && parseAmountInput(text) >= 0);
}

/** With whom the cost can be shared out before anything is saved. */
export function isPreviewable(entries: GroupEntries): boolean {
  const { method, trucks, employees } = entries;
  return (
    employees.length > 0 &&
    validateGroupTruckShares(method, trucks).ok &&
    hasAmounts(entries, employees) &&
    !wrongShare(entries)
  );
}

function wrongShare({ employees }: GroupEntries): ChosenEmployee | undefined {
  return employees.find(({ sharePercent }) => {
    const share = parseAmountInput(sharePercent);
    return sharePercent.trim() !== '' && !(share > 0 && share <= 100);
  });
}

/** Why a group can't be saved as it stands; null when it can. */
export function saveComplaint(entries: GroupEntries, opened: SalaryCostGroup | null): string | null {
  const name = entries.name.trim();
  if (name.length < 2 && name !== opened?.name) {
    return 'Enter a group name of at least 2 characters. Nothing was saved.';
  }
  if (!payrollMonthPeriod(entries.effectiveOn)) return 'Choose the effective date. Nothing was saved.';
  if (!isSplitReady(entries, opened)) {
    return 'The split is not ready to save. Check the selected trucks and shares. Your entries are still here.';
  }
  const wrong = wrongShare({ ...entries, employees: addedEmployees(entries, opened) });
  return wrong ? `Enter a share between 0 and 100 for ${wrong.label}, or leave it blank for a single group.` : null;
}

function isSplitReady(entries: GroupEntries, opened: SalaryCostGroup | null): boolean {
  const { method, trucks, employees } = entries;
  const added = addedEmployees(entries, opened);
  // Renaming a group, or taking people out of it, needs nothing of its split.
  if (added.length === 0 && sameTruckSplit(opened, entries)) return true;
  if (opened && method === 'fixed') {
    return (employees.length === 0 || trucks.length > 1) && hasAmounts(entries, added);
  }
  const hasShares = method === 'equal' || trucks.every(({ share }) => share.trim());
  const isSmall = employees.length === 0 && trucks.length < 2;
  return hasShares && (isSmall || validateGroupTruckShares(method, trucks).ok) && hasAmounts(entries, added);
}

export function truckBodies({ method, trucks }: GroupEntries): readonly JsonRecord[] {
  return trucks.map(({ id, share }) => ({
    truck_id: id,
    ...((method === 'percent' || method === 'weight') && { [method]: parseAmountInput(share) }),
  }));
}

export function memberBody(entries: GroupEntries, { id, sharePercent }: ChosenEmployee): JsonRecord {
  return {
    hr_employee_id: id,
    employee_percent: sharePercent.trim() ? parseAmountInput(sharePercent) : null,
    fixed_amounts:
      entries.method === 'fixed'
        ? entries.trucks.map((truck) => ({
            truck_id: truck.id,
            amount: parseAmountInput(amountText(entries, id, truck)),
          }))
        : [],
  };
}
