import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import type { PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';
import type { Choice } from '@/ui/typeahead/choicePickerProps';

export interface AllocationOwner {
  readonly id: string;
  readonly name: string;
  readonly trucks: readonly Choice[];
}

/** The editor's fields, as typed. */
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

/** Null if something is missing or invalid. A blank amount means the full salary. */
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

/** Only a blank field gets the default. An unreadable amount stays invalid. */
function defaultOf(typed: string, fallback: number): number {
  return Number.isNaN(parseAmountInput(typed)) ? Number.NaN : fallback;
}
