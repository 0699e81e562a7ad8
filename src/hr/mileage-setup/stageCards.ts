import { parseAmountInput } from '@/core/money/amountTyping';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';

export type MileageStageMode = 'fixed' | 'percent';

export interface MileageStageDraft {
  /** Never changes, even if the card is moved or renamed. */
  readonly id: string;
  readonly name: string;
  readonly mode: MileageStageMode;
  readonly value: string;
  /** Whether this stage needs its own approval, in addition to the approval of the mileage request. */
  readonly requiresApproval: boolean;
  readonly geofence: string;
}

let count = 0;

export function makeStage(mode: MileageStageMode = 'fixed'): MileageStageDraft {
  count += 1;
  return { id: `mileage-stage-${count}`, name: '', mode, value: '', requiresApproval: true, geofence: '' };
}

/** Leaves out empty cards, which the user may fill in later. */
export function activeStages(stages: readonly MileageStageDraft[]): readonly MileageStageDraft[] {
  return stages.filter(({ name, value, geofence }) => [name, value, geofence].some((text) => text.trim() !== ''));
}

/** Null if there is no stage, or if amounts and percentages are mixed. */
export function findCommonStageMode(stages: readonly MileageStageDraft[]): MileageStageMode | null {
  const [first, ...others] = activeStages(stages);
  return first && others.every(({ mode }) => mode === first.mode) ? first.mode : null;
}

export function parseStageValue({ value }: MileageStageDraft): number {
  return parseAmountInput(value);
}

/**
 * Sum of the stages, in shillings or percent. Unreadable values count as 0. A template with such values can't be saved.
 */
export function allocatedTotal(stages: readonly MileageStageDraft[]): number {
  const active = activeStages(stages);
  const amountOf = (stage: MileageStageDraft) => parseStageValue(stage) || 0;
  return findCommonStageMode(stages) === 'percent'
    ? active.reduce((sum, stage) => sum + amountOf(stage), 0)
    : sumWholeShillings(active, amountOf);
}

export function updateMileageStage(
  stages: readonly MileageStageDraft[],
  id: string,
  part: Partial<Omit<MileageStageDraft, 'id'>>,
): readonly MileageStageDraft[] {
  return stages.map((stage) => (stage.id === id ? { ...stage, ...part } : stage));
}

export function moveMileageStage(
  stages: readonly MileageStageDraft[],
  id: string,
  step: -1 | 1,
): readonly MileageStageDraft[] {
  const from = stages.findIndex((stage) => stage.id === id);
  const [stage, neighbour] = [stages[from], stages[from + step]];
  if (!stage || !neighbour) return stages;
  return stages.with(from, neighbour).with(from + step, stage);
}
