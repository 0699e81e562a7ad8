/*
 * Answers how much the company pays in monthly installments and whether this month's are posted.
 * Rows from the server become plain records first, with the due flag worked out once against the
 * given day; the answer then filters them by the user's words and builds its sums and lines from
 * what is left. The loader takes `today` from its caller, so the flag and the month in the heading
 * come from the same day.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';

import { formatEnglishCount, includesQuery, sumOf, tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';

const MOST = 8;

/** A supplier's cost that is recorded in monthly installments. */
export interface Installment {
  readonly supplier: string;
  readonly truck: string;
  readonly expense: string;
  readonly amount: number;
  readonly posted: number;
  readonly count: number;
  /** An installment for this month or an earlier one still has to be recorded. */
  readonly isDue: boolean;
}

export async function loadInstallments(token: string, today: string): Promise<readonly Installment[]> {
  const plans = await loadApiRows('/monthly-expense-installment-plans', token);
  const month = today.slice(0, 7);
  return plans
    .filter(({ status }) => (fieldText(status) || 'active').toLowerCase() === 'active')
    .map((plan) => {
      // Months are compared as text, which works because year and month come first: on 2026-03-10,
      // a next date of 2026-03-28 is due, and 2026-04-01 isn't. A plan without a next date isn't
      // due.
      const next = fieldText(plan.next_post_date).slice(0, 7);
      return {
        supplier: fieldText(plan.supplier_name),
        truck: fieldText(plan.truck_registration_number),
        expense: fieldText(plan.expense_name),
        amount: Math.round(amountOrZero(plan.monthly_amount)),
        posted: Math.round(amountOrZero(plan.installments_posted)),
        count: Math.round(amountOrZero(plan.installment_count)),
        isDue: next !== '' && next <= month,
      };
    });
}

export async function answerInstallments(token: string, query: string): Promise<string> {
  const today = businessDay();
  // The sums below cover all plans that match, not just the ones that are listed.
  const plans = (await loadInstallments(token, today)).filter(({ supplier, truck, expense }) =>
    includesQuery(query, supplier, truck, expense),
  );
  const due = plans.filter(({ isDue }) => isDue);
  const amountOf = ({ amount }: Installment) => amount;
  return [
    query ? `Installment — ${query}` : `Total installment for ${today.slice(0, 7)}`,
    `${tzs(sumOf(plans, amountOf))} · ${formatEnglishCount(plans.length, 'active plan')}`,
    due.length > 0
      ? `Still to post this month: ${tzs(sumOf(due, amountOf))} (${due.length})`
      : 'This month is already posted.',
    '',
    ...(plans.length > 0
      ? [...plans]
          .sort((a, b) => b.amount - a.amount)
          .slice(0, MOST)
          .map(
            ({ truck, expense, amount, posted, count }) =>
              `• ${truck || 'Truck'} · ${expense || 'Installment'} · ${tzs(amount)} · ${posted}/${count}`,
          )
      : ['No active installment plans.']),
  ].join('\n');
}
