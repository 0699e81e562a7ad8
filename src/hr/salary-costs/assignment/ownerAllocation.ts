import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import type { PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';
import type { Choice } from '@/ui/typeahead/pickedChoice';

export interface AllocationOwner {
  readonly id: string;
  readonly name: string;
  readonly trucks: readonly Choice[];
}

/** What the editor holds, as it was typed. */
export interface OwnerEntries {
  readonly label: string;
  readonly componentAmount: string;
  readonly owner: Choice;
  readonly truck: Choice;
  readonly effectiveOn: string;
  readonly mode: 'amount' | 'share';
  readonly amount: string;
  readonly share: string;
}

export function readOwners(reply: unknown): readonly AllocationOwner[] {
  const rows = isJsonRecord(reply) ? reply.data : reply;
  return recordsIn(rows).map((owner) => ({
    id: fieldText(owner.id),
    name: fieldText(owner.name) || fieldText(owner.id),
    trucks: recordsIn(owner.trucks).map(({ id, registration }) => ({
      id: fieldText(id),
      label: fieldText(registration) || fieldText(id),
    })),
  }));
}

/** Null while something is missing or can't be read. A blank amount is the salary, and all of it. */
export function pendingOwnerAllocation(entries: OwnerEntries, defaultSalary: number): PendingOwnerAllocation | null {
  const { owner, truck, effectiveOn, mode } = entries;
  const label = entries.label.trim();
  const componentAmount =
    parseAmountInput(entries.componentAmount) || defaultOf(entries.componentAmount, defaultSalary);
  const amount = parseAmountInput(entries.amount) || defaultOf(entries.amount, componentAmount);
  const sharePercent = parseAmountInput(entries.share);
  const isWhole = componentAmount > 0 && (mode === 'amount' ? amount > 0 : sharePercent > 0);
  if (!owner.id || !label || !isWhole) return null;
  return {
    ownerId: owner.id,
    truckId: truck.id || null,
    label,
    componentAmount,
    effectiveOn,
    amount: mode === 'amount' ? amount : null,
    sharePercent: mode === 'share' ? sharePercent : null,
  };
}

/** An amount that can't be read stays so: the salary doesn't take its place. */
function defaultOf(typed: string, fallback: number): number {
  return Number.isNaN(parseAmountInput(typed)) ? Number.NaN : fallback;
}
