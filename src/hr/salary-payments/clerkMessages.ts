/*
 * Words the previews and results of salary batches for the clerk. Where the server's answer has
 * something to report, employees are named with a sum or a reason; otherwise the short message for
 * the result is used.
 */
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';

import { joinFirstItems, shortBatchResultMessage } from './batchResultMessage';
import type { SalaryBatchResult } from './recordSalaries';
import { isBlockedItem, isPaidItem, isReadyItem, previewItemReasons, type SalaryBatchAnswer } from './salaryBatch';

/** Why a previewed batch can't be recorded. Empty if it can. */
export function batchPreviewProblemMessage(answer: SalaryBatchAnswer): string {
  // A blocked answer reports its block reason alone. Otherwise the reasons of the items are
  // joined, and if there are none, the empty text means that the batch can be recorded.
  if (answer.blocked) return answer.blockReason || 'This preview is blocked.';
  return joinFirstItems(previewItemReasons(answer), ' ');
}

/** The result of a batch, with each employee's name. */
export function clerkBatchResultMessage(end: SalaryBatchResult, reference: string): string {
  const answer = end.status === 'recorded' || end.status === 'refused' ? end.answer : null;
  // An answer that gives no words, for example one without items or a block reason, falls through
  // to the short message.
  return (answer && answerWords(answer, end.status === 'recorded')) || shortBatchResultMessage(end, reference);
}

/** The result without names, because the form already lists them. */
export function salariesRecordedMessage(answer: SalaryBatchAnswer): string {
  // The total counts the ready items, so this only fits the answer of a batch that was recorded.
  const paid = formatPayableTotal(answer);
  return paid && `Salary payments recorded. ${paid}.`;
}

/** How many employees can be paid, and the total. Empty if nobody can. */
export function formatPayableTotal({ items }: SalaryBatchAnswer): string {
  const payable = items.filter(isReadyItem);
  const sum = formatMoneyWhole(sumWholeShillings(payable, ({ recording }) => recording));
  return payable.length > 0 ? `${countWithNoun(payable.length, 'employee')}, ${sum}` : '';
}

function answerWords({ blockReason, items }: SalaryBatchAnswer, isRecorded: boolean): string {
  // Ready items count as succeeded only if the batch was recorded; after a refusal they appear in
  // neither list. In a recorded batch with one ready item of 50,000 and one paid before, the first
  // is listed with its sum and the second as "already recorded".
  const done = items
    .filter((item) => isPaidItem(item) || (isRecorded && isReadyItem(item)))
    .map((item) => {
      const sum = isPaidItem(item) ? 'already recorded' : formatMoneyWhole(item.recording ?? 0);
      return `${item.employeeName} ${sum}`;
    });
  const failed = items
    .filter(isBlockedItem)
    .map(({ employeeName, reason }) => `${employeeName}: ${reason || 'Failed'}`);
  return joinFilled(
    [
      blockReason,
      done.length > 0 && `Succeeded: ${joinFirstItems(done)}`,
      failed.length > 0 && `Failed: ${joinFirstItems(failed)}`,
    ],
    '\n',
  );
}
