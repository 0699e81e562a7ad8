import { fieldText, isJsonRecord, isNoValue, isYesValue, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { moneyInt } from '@/records/payroll/payrollAmounts';

export interface BatchAmount {
  readonly employee_id: string;
  readonly amount: number;
  /** The balance that the form showed. If it has changed since then, the server doesn't pay this employee. */
  readonly expected_remaining?: number;
}

/**
 * The fields that every salary batch has. Each form adds its own. To record a reviewed batch, only `confirm` changes.
 */
export type SalaryBatch = {
  readonly confirm: false;
  readonly period_start: string;
  readonly period_end: string;
  readonly installment: InstallmentChoice;
  readonly paid_on: string;
  readonly batch_reference: string;
  readonly receipt: string | null;
  /** Everybody in the batch, including employees without an amount. */
  readonly payouts: readonly { readonly employee_id: string }[];
  readonly amounts: readonly BatchAmount[];
};

export interface SalaryBatchItem {
  readonly employeeId: string;
  readonly employeeName: string;
  /** "ready", "failed", or "duplicate" for a salary that was already paid. Empty if the server doesn't say. */
  readonly outcome: string;
  readonly reason: string;
  /** The amount to record, and the balance before. Null if the server doesn't say. */
  readonly recording: number | null;
  readonly remaining: number | null;
  readonly recipientDetail: string;
  readonly preferredMethod: string;
  readonly actualMethod: string;
  readonly selcomEligible: boolean;
}

/** The server's answer to a review or a recording. */
export interface SalaryBatchAnswer {
  readonly items: readonly SalaryBatchItem[];
  readonly blocked: boolean;
  readonly blockReason: string;
  readonly sendBlockReason: string;
  /** False if nothing was saved. */
  readonly wrote: boolean;
  readonly linked: boolean;
  readonly fundingSourceName: string;
  readonly batchTotal: number | null;
  readonly paidOn: string;
  /** How the batch changes the account, in the server's words. */
  readonly ledgerEffect: string;
}

export function readSalaryBatchAnswer(reply: unknown): SalaryBatchAnswer {
  const answer = isJsonRecord(reply) ? reply : {};
  return {
    items: readRecords(answer.items).map((item) => ({
      employeeId: fieldText(item.employeeId),
      employeeName: fieldText(item.employeeName),
      outcome: fieldText(item.outcome),
      reason: fieldText(item.reason),
      recording: amountOrNull(item.recording),
      remaining: amountOrNull(item.remaining),
      recipientDetail: fieldText(item.recipientDetail),
      preferredMethod: fieldText(item.preferredMethod),
      actualMethod: fieldText(item.actualMethod),
      selcomEligible: isYesValue(item.selcomEligible),
    })),
    blocked: isYesValue(answer.blocked),
    blockReason: fieldText(answer.blockReason),
    sendBlockReason: fieldText(answer.sendBlockReason),
    wrote: !isNoValue(answer.wrote),
    linked: isYesValue(answer.linked),
    fundingSourceName: fieldText(answer.fundingSourceName),
    batchTotal: amountOrNull(answer.batchTotal),
    paidOn: fieldText(answer.paidOn),
    ledgerEffect: isJsonRecord(answer.ledgerEffect) ? fieldText(answer.ledgerEffect.copy) : '',
  };
}

export function isReadyItem({ outcome }: SalaryBatchItem): boolean {
  return outcome === 'ready';
}

export function isPaidItem({ outcome }: SalaryBatchItem): boolean {
  return outcome === 'duplicate';
}

export function isBlockedItem({ outcome }: SalaryBatchItem): boolean {
  return outcome === 'failed';
}

/** Why some employees can't be paid, each with their name. */
export function previewItemReasons(answer: SalaryBatchAnswer): readonly string[] {
  return findUnpayableEmployees(answer).map(({ name, reason }) => `${name}: ${reason}`);
}

export function findUnpayableEmployees({ items }: SalaryBatchAnswer) {
  return items
    .filter((item) => !isReadyItem(item) && !isPaidItem(item))
    .map((item) => ({
      name: nameAmong(items, item),
      reason: item.reason || 'This payment cannot be recorded.',
    }));
}

/** Adds the phone number or account if several employees share a name. */
function nameAmong(items: readonly SalaryBatchItem[], { employeeName, recipientDetail }: SalaryBatchItem): string {
  const isShared = items.filter((other) => other.employeeName === employeeName).length > 1;
  return isShared && recipientDetail ? `${employeeName} (${recipientDetail})` : employeeName || 'Employee';
}

/** The batch is recorded, though perhaps without some of its employees. */
export function isSalaryBatchSaved(answer: SalaryBatchAnswer): boolean {
  if (!answer.wrote || answer.blocked) return false;
  return answer.items.length === 0 || answer.items.some((item) => isReadyItem(item) || isPaidItem(item));
}

/**
 * Names employees whom the server would pay a different amount than the form shows. For a typed 0, it may pay the full
 * balance.
 */
export function salaryAmountMismatchWarning(
  answer: SalaryBatchAnswer,
  { amounts }: Pick<SalaryBatch, 'amounts'>,
): string {
  const shown = new Map(amounts.map(({ employee_id, amount }) => [employee_id, moneyInt(amount)]));
  const people = answer.items
    .filter(isReadyItem)
    .filter(({ employeeId, recording }) => recording !== null && moneyInt(recording) !== (shown.get(employeeId) ?? 0))
    .map(({ employeeName }) => employeeName || 'an employee');
  if (people.length === 0) return '';
  return `The review and the form show different amounts for ${people.join(', ')}. Change the amount or leave them out, then review again.`;
}
