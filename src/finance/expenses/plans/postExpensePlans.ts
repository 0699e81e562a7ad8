import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { submitOnce } from '@/core/http/submissionMemory';
import { hasLatestContent } from '@/core/http/unconfirmedSubmission';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { formatPlanDate } from '@/records/planDate';
import { buildEarlierRecord, type CorrectionRules, type EarlierRecord } from '@/ui/submissions/earlierRecord';

import { buildSubmissionKeys } from '../buildSubmissionKeys';
import type { InstallmentCalculation } from './expensePlan';

export const EXPENSE_PLANS_PATH = '/monthly-expense-installment-plans';

export interface PlanPostingResult {
  readonly saved: number;
  readonly left: readonly ListChoice[];
  readonly failures: readonly string[];
  readonly hasUnclear: boolean;
  /** Trucks for which an earlier attempt was booked with other values. */
  readonly earlier: readonly { readonly truck: ListChoice; readonly record: EarlierRecord }[];
  /** How many of the saved plans had already been sent before. */
  readonly repeated: number;
}

const CORRECTABLE: CorrectionRules = {
  fields: [
    'truck_id',
    'supplier_id',
    'expense_name',
    'description',
    'monthly_amount',
    'installment_count',
    'start_date',
  ],
  correct: (token, id, { start_date, ...facts }) =>
    mutateAuthedResource('PATCH', `${EXPENSE_PLANS_PATH}${apiPath`/${id}`}`, token, {
      ...facts,
      next_post_date: start_date,
    }),
};

/** Posts one plan after the other, even if one fails. */
export async function postExpensePlans(
  token: string,
  trucks: readonly ListChoice[],
  body: JsonRecord,
  formKey: string,
): Promise<PlanPostingResult> {
  const forms = buildSubmissionKeys(
    formKey,
    trucks.map(({ id }) => id),
  );
  const left: ListChoice[] = [];
  const failures: string[] = [];
  const earlier: PlanPostingResult['earlier'][number][] = [];
  let [hasUnclear, repeated] = [false, 0];
  for (const [at, truck] of trucks.entries()) {
    const content = { truck_id: truck.id, ...body };
    const outcome = await submitOnce(token, {
      path: EXPENSE_PLANS_PATH,
      content,
      form: forms[at],
      judge(answer, contents) {
        const plan = isJsonRecord(answer) ? { ...answer, start_date: answer.next_post_date } : {};
        return hasLatestContent(plan, contents) ? 'booked' : 'booked before';
      },
    });
    if (outcome.status === 'booked') repeated += outcome.isRepeat ? 1 : 0;
    else if (outcome.status === 'booked before') {
      earlier.push({ truck, record: buildEarlierRecord(outcome, content, CORRECTABLE) });
    } else {
      hasUnclear ||= outcome.status === 'unknown';
      left.push(truck);
      failures.push(`${truck.label}: ${formatOutcomeMessage(outcome, 'Failed')[1]}`);
    }
  }
  const saved = trucks.length - left.length - earlier.length;
  return { saved, left, failures, hasUnclear, earlier, repeated };
}

export function formatPlanPostingResult(
  { saved, failures, hasUnclear, repeated }: PlanPostingResult,
  { monthlyTzs, months }: InstallmentCalculation,
  startDate: string,
): readonly [title: string, message: string] {
  const lines = failures.join('\n');
  if (saved === 0) return [hasUnclear ? 'Not confirmed' : 'Failed', lines];
  if (lines) {
    const failed = hasUnclear ? 'Failed or unconfirmed' : 'Failed';
    return ['Partially saved', `${saved} plan(s) saved.\n\n${failed}:\n${lines}`];
  }
  const each = `${formatMoneyWhole(monthlyTzs)} × ${months} months = ${formatMoneyWhole(monthlyTzs * months)} per truck`;
  const first = `First post ${formatPlanDate(startDate)}. The posted installment is in TZS.`;
  const once = repeated > 0 ? `\n${repeated} of these had been sent before. Nothing was recorded twice.` : '';
  const title = saved === 1 ? 'Installment plan saved' : `${saved} installment plans saved`;
  return [title, `Each month: ${each}. ${first}${once}`];
}
