import type { PaySchedule, SplitMode } from './salaryProfile';

interface ScheduleInput {
  /** Monthly salary in shillings. Null if there is none, or if the typed text isn't a number. */
  readonly gross: number | null;
  readonly nssf: number;
  readonly loanDeduction: number;
  readonly schedule: PaySchedule | '';
  readonly splitMode: SplitMode | '';
  /** The amount for the 15th, for a custom split. */
  readonly fifteenth: number | null;
}

interface Installments {
  readonly fifteenth: number | null;
  readonly monthEnd: number;
}

/** Amounts in whole shillings. Null means unknown. */
export interface SchedulePreview {
  readonly gross: number | null;
  readonly deductions: number;
  readonly net: number | null;
  readonly fifteenth: number | null;
  readonly monthEnd: number | null;
  readonly total: number | null;
  /** Why the installments don't add up to the net salary. Empty if they do. */
  readonly fault: string;
}

const NO_SPLIT = 'Choose an equal split or enter the 15th amount. A schedule without installment amounts is not ready.';
const NO_FIFTEENTH = 'Enter the 15th amount. Month-end is the remaining net. No amount was invented.';

/** If the amount is odd, the 15th gets the extra shilling. */
function equalSplit(net: number): { readonly fifteenth: number; readonly monthEnd: number } {
  const fifteenth = Math.round(net / 2);
  return { fifteenth, monthEnd: Math.round(net) - fifteenth };
}

/** Calculates the month's installments. Nothing is saved. */
export function previewSalarySchedule(input: ScheduleInput): SchedulePreview {
  const gross = input.gross === null ? null : Math.round(input.gross);
  const deductions = deducted(input.nssf) + deducted(input.loanDeduction);
  const left = gross === null ? null : gross - deductions;
  const flags = [
    left !== null && left < 0 && 'Deductions exceed salary',
    left === null && 'Salary missing',
    !input.schedule && 'Missing payment schedule',
  ].filter(Boolean);
  const paid = left === null || flags.length > 0 ? flags.join('. ') : installmentsOf(left, input);
  const installments = typeof paid === 'string' ? null : paid;
  return {
    gross,
    deductions,
    net: left !== null && left >= 0 ? left : null,
    fifteenth: installments?.fifteenth ?? null,
    monthEnd: installments?.monthEnd ?? null,
    total: installments && (installments.fifteenth ?? 0) + installments.monthEnd,
    fault: typeof paid === 'string' ? paid : '',
  };
}

/** Rounds to whole shillings. Negative or unreadable deductions count as 0. */
function deducted(amount: number): number {
  return amount > 0 ? Math.round(amount) : 0;
}

function installmentsOf(net: number, { schedule, splitMode, fifteenth }: ScheduleInput): Installments | string {
  if (schedule === 'monthly') return { fifteenth: null, monthEnd: net };
  if (!splitMode) return NO_SPLIT;
  if (splitMode === 'equal') return equalSplit(net);
  if (fifteenth === null || !Number.isFinite(fifteenth)) return NO_FIFTEENTH;
  const first = Math.round(fifteenth);
  if (first < 0) return 'The 15th amount cannot be negative.';
  if (first > net) return 'The 15th amount cannot be more than monthly net.';
  return { fifteenth: first, monthEnd: net - first };
}
