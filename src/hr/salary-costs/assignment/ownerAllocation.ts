/*
 * Turns the server's reply into owners with their trucks, and the typed fields into an allocation
 * that is ready to send. Both are plain functions without state, so the second can run on each
 * render.
 */
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import type { PendingOwnerAllocation } from '@/hr/shell/hrPanelProps';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

export interface AllocationOwner {
  readonly id: string;
  readonly name: string;
  readonly trucks: readonly PickerChoice[];
}

/** The editor's fields, as typed. */
export interface OwnerAllocationDraft {
  readonly label: string;
  readonly componentAmount: string;
  readonly owner: PickerChoice;
  readonly truck: PickerChoice;
  readonly effectiveOn: string;
  readonly mode: 'amount' | 'share';
  readonly amount: string;
  readonly share: string;
}

/**
 * Accepts a bare list or a record that holds the list under data. An owner without a name, or a
 * truck without a registration, is labelled with its id so that it can still be told apart in a
 * picker.
 */
export function readAllocationOwners(reply: unknown): readonly AllocationOwner[] {
  const rows = isJsonRecord(reply) ? reply.data : reply;
  return readRecords(rows).map((owner) => ({
    id: fieldText(owner.id),
    name: fieldText(owner.name) || fieldText(owner.id),
    trucks: readRecords(owner.trucks).map(({ id, registration }) => ({
      id: fieldText(id),
      label: fieldText(registration) || fieldText(id),
    })),
  }));
}

/** Null if something is missing or invalid. A blank amount means the full salary. */
export function buildPendingOwnerAllocation(
  entries: OwnerAllocationDraft,
  defaultSalary: number,
): PendingOwnerAllocation | null {
  const { owner, truck, effectiveOn, mode } = entries;
  const label = entries.label.trim();
  // A blank field takes the default salary, while text such as "abc" stays NaN.
  const componentAmount =
    parseAmountInput(entries.componentAmount) || defaultOf(entries.componentAmount, defaultSalary);
  // Needs the component amount from the step above: with 300000 there and a blank amount, the
  // owner bears all 300000.
  const amount = parseAmountInput(entries.amount) || defaultOf(entries.amount, componentAmount);
  const sharePercent = parseAmountInput(entries.share);
  // NaN is never greater than 0, so unreadable numbers are refused here without a test of their
  // own. Only the field of the chosen mode is looked at.
  const isWhole = componentAmount > 0 && (mode === 'amount' ? amount > 0 : sharePercent > 0);
  if (!owner.id || !label || !isWhole) return null;
  // The field of the other mode is sent as null, even if text is still left in it from before a
  // switch.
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
