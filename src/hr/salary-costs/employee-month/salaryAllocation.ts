/*
 * Converts between the split in the form, the parts sent to the server and the replies that come
 * back. A split is checked by `isAllocationSplitComplete` and turned into parts by
 * `buildAllocationParts`, while `readAllocationPreview` and `readSuggestedSplit` read the answers.
 * The functions share no state, and a reply that isn't a record is read as an empty one instead of
 * being rejected.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { readTruckAmounts } from '../groups/groupAllocation';

/**
 * The ids are sent as `method` and matched against the server's suggestions, and `as const` turns
 * them into the `SalaryAllocationMethod` type.
 */
export const SALARY_ALLOCATION_METHODS = [
  { id: 'one_truck', label: 'One truck' },
  { id: 'equal', label: 'Equal split' },
  { id: 'percent', label: 'Percentage' },
  { id: 'fixed', label: 'Fixed amount' },
  { id: 'company', label: 'Company / office' },
] as const;
type SalaryAllocationMethod = (typeof SALARY_ALLOCATION_METHODS)[number]['id'];

export interface AllocationTruckChoice {
  readonly id: string;
  readonly label: string;
  /** A percentage or an amount, as typed. */
  readonly share: string;
}

export interface SalaryAllocationSplit {
  readonly method: SalaryAllocationMethod;
  readonly trucks: readonly AllocationTruckChoice[];
}

/** Only checks that nothing is missing. The server checks whether the shares fit the cost. */
export function isAllocationSplitComplete({ method, trucks }: SalaryAllocationSplit): boolean {
  // A company cost goes to no truck, so trucks still in the state don't matter.
  if (method === 'company') return true;
  if (method === 'one_truck') return trucks.length === 1;
  // A blank share fails before it is parsed, and zero is accepted. Percentages of 60 and 30 pass,
  // although they add up to 90.
  const hasShares = method === 'equal' || trucks.every(({ share }) => share.trim() && parseAmountInput(share) >= 0);
  // The length test is needed even for typed shares, because `every` is true for an empty list.
  return trucks.length > 1 && hasShares;
}

export function buildAllocationParts({ method, trucks }: SalaryAllocationSplit): readonly JsonRecord[] {
  if (method === 'company') return [];
  // Spreading `false` adds nothing, so parts for `one_truck` and `equal` hold only a `truckId`.
  return trucks.map(({ id, share }) => ({
    truckId: id,
    ...(method === 'percent' && { percent: parseAmountInput(share) }),
    ...(method === 'fixed' && { amount: parseAmountInput(share) }),
  }));
}

/** The server's suggested split, with truck names from `options`. Null if the method is unknown. */
export function readSuggestedSplit(
  suggestion: JsonRecord,
  options: readonly TypeaheadOption[],
): SalaryAllocationSplit | null {
  // Takes the id from the list above and not from the reply, which gives it the narrow type.
  const method = SALARY_ALLOCATION_METHODS.find(({ id }) => id === suggestion.method)?.id;
  if (!method) return null;
  if (method === 'company') return { method, trucks: [] };
  const trucks = readRecords(suggestion.parts).map((part) => {
    const id = fieldText(part.truckId);
    // `String` lets a numeric option id match the text id of the part. A truck that isn't among
    // the options is labelled with its id.
    const label = options.find((option) => String(option.id) === id)?.label ?? id;
    // Only percentages and fixed amounts have a share to type. It becomes text, because the form
    // keeps shares as typed.
    const share = method === 'percent' ? part.percent : method === 'fixed' ? part.amount : '';
    return { id, label, share: fieldText(share) };
  });
  return { method, trucks };
}

interface AllocatedTrucks {
  readonly lines: ReturnType<typeof readTruckAmounts>;
  readonly allocatedTotal: number;
  readonly unallocatedBalance: number;
}

/** The saved allocation of one employee and month. */
export interface SalaryAllocation extends AllocatedTrucks {
  readonly id: string;
  /**
   * Kept exactly as received, because a correction sends it back as `expected_version`.
   */
  readonly version: unknown;
  readonly effectiveOn: string;
  readonly status: string;
}

export interface SalaryAllocationPreview {
  readonly preview: AllocatedTrucks | null;
  readonly existing: SalaryAllocation | null;
  readonly operationalTruck: string;
  readonly suggestion: JsonRecord | null;
  readonly costBasisLabel: string;
  readonly costNote: string;
  readonly grossSalary: number;
  readonly allowances: number;
  readonly employerStatutory: number;
  readonly sourceAmount: number;
  readonly netPay: number | null;
  /**
   * True only when the reply has `fromPayrollLine: false`. A missing flag doesn't count as
   * provisional.
   */
  readonly isProvisional: boolean;
  readonly previewError: string;
}

/**
 * `preview` and `existing` are read independently, so either can be null while the salary figures
 * are still filled in.
 */
export function readAllocationPreview(reply: unknown): SalaryAllocationPreview {
  const record = isJsonRecord(reply) ? reply : {};
  const preview = nestedRecord(record, 'preview');
  const existing = nestedRecord(record, 'existing');
  const truck = nestedRecord(record, 'operationalTruck') ?? {};
  return {
    preview: preview && allocatedTrucks(preview),
    existing: existing && {
      ...allocatedTrucks(existing),
      id: fieldText(existing.id),
      version: existing.version,
      effectiveOn: fieldText(existing.effectiveOn),
      status: fieldText(existing.status) || 'saved',
    },
    operationalTruck: fieldText(truck.registration) || fieldText(truck.id),
    suggestion: nestedRecord(record, 'suggestion'),
    costBasisLabel: fieldText(record.costBasisLabel),
    costNote: fieldText(record.costNote),
    grossSalary: amountOrZero(record.grossSalary),
    allowances: amountOrZero(record.allowances),
    employerStatutory: amountOrZero(record.employerStatutory),
    sourceAmount: amountOrZero(record.sourceAmount),
    netPay: amountOrNull(record.netPay),
    isProvisional: record.fromPayrollLine === false,
    previewError: fieldText(record.previewError),
  };
}

function allocatedTrucks(record: JsonRecord): AllocatedTrucks {
  return {
    lines: readTruckAmounts(record.lines),
    allocatedTotal: amountOrZero(record.allocatedTotal),
    unallocatedBalance: amountOrZero(record.unallocatedBalance),
  };
}
