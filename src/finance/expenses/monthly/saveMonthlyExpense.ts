import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isClearRefusal, isRefusedSubmission } from '@/core/http/submissionKey';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';

import { earlierBooking, type MonthlyPosting, monthlyExpensePostings } from './monthlyExpenseBody';
import {
  type MonthlyExpenseDraft,
  monthlyExpenseErrors,
  TOO_SMALL,
  validateMonthlyExpensePayload,
} from './monthlyExpenseDraft';
import { emptyMonthlyExpense, monthlyExpenseForm, monthlyPostingSlice } from './monthlyExpenseForm';
import { registrationSplit } from './registrationTruckLoad';
import { buildRegistrationSplitPosting, type RegistrationSplitPosting } from './registrationTrucks';

type Told = readonly [title: string, message: string];

/** Posts the cost: on one truck, on each chosen one, or on those of a company name. */
export async function submitIndirectExpense(list: OpenList): Promise<void> {
  if (isSending(list)) return;
  const form = monthlyExpenseForm(list);
  const { draft } = form.state;
  const errors = monthlyExpenseErrors(draft);
  form.showErrors(errors);
  const messages = Object.values(errors);
  if (messages.length > 0) return showAlert('Missing details', messages.join('\n'));
  const split = draft.target === 'registration_name' ? companySplit(list, draft) : null;
  if (split && 'refusal' in split) return showAlert(...split.refusal);

  list.write(monthlyPostingSlice, { notice: '' });
  await sendForm(list, {
    form: {
      key: form.key,
      // A refused truck may follow on one that was charged: the key stays for both.
      refuse: (refused) => monthlyExpenseForm(list).showErrors(refused),
      finish: () => emptyMonthlyExpense(list, { payTo: draft.payTo }),
    },
    send: (token, key) => postAll(list, token, monthlyExpensePostings(draft, key, split)),
    success: (earlier) => (draft.sentTo && earlier.length > 0 ? earlierTold(earlier) : ['Success', savedText(draft)]),
    failure: ['Create failed', 'Failed to create indirect expense. The form was left as you entered it.'],
  });
}

/** Only the trucks of the company name and day that the form says now can be charged. */
function companySplit(
  list: OpenList,
  draft: MonthlyExpenseDraft,
): RegistrationSplitPosting | { readonly refusal: Told } {
  const split = registrationSplit(list, draft);
  const refuse = (message: string) => ({ refusal: ['Missing details', message] as const });
  if (split.status === 'loading') return refuse('The trucks of this registration name are still loading.');
  if (split.error) return refuse(split.error);
  const posting = buildRegistrationSplitPosting(split);
  if ('refusal' in posting) return posting;
  const isTooSmall = validateMonthlyExpensePayload(draft).amountInt < posting.truck_ids.length;
  return isTooSmall ? refuse(TOO_SMALL) : posting;
}

/** One after the other. Gives the amounts that the books hold of earlier tries in place of what was sent. */
async function postAll(list: OpenList, token: string, postings: readonly MonthlyPosting[]): Promise<readonly number[]> {
  const earlier: number[] = [];
  for (const [done, posting] of postings.entries()) {
    const booked = earlierBooking(posting, await postOne(list, token, posting, done, postings.length));
    if (booked !== null) earlier.push(booked);
  }
  return earlier;
}

async function postOne(list: OpenList, token: string, posting: MonthlyPosting, done: number, all: number) {
  const { path, key, body, sentTo } = posting;
  const { sentTo: before } = monthlyExpenseForm(list).state.draft;
  monthlyExpenseForm(list).type({ sentTo, unconfirmedKey: key });
  try {
    const reply = await mutateAuthedResource('POST', path, token, body, { idempotencyKey: key });
    monthlyExpenseForm(list).type({ unconfirmedKey: '' });
    return reply;
  } catch (error) {
    if (isClearRefusal(error)) monthlyExpenseForm(list).type({ sentTo: before });
    // A busy server says nothing of an earlier try under the same key.
    if (isRefusedSubmission(error)) monthlyExpenseForm(list).type({ unconfirmedKey: '' });
    if (done > 0) {
      const notice = `Saved on ${done} of ${all} trucks. Save again for the others: what is in the books stays as it is.`;
      list.write(monthlyPostingSlice, { notice });
      list.viewport.scrollToTop();
    }
    throw error;
  }
}

function earlierTold(amounts: readonly number[]): Told {
  const booked = amounts.map((amount) => formatMoneyWhole(amount)).join(', ');
  return [
    'Recorded once',
    `An earlier try had been saved, and stays in the books as it was: ${booked}. What the form said now was not posted in its place. Correct it in the list.`,
  ];
}

function savedText(draft: MonthlyExpenseDraft): string {
  const { target, trucks, splitMode } = draft;
  if (target === 'registration_name') {
    return 'Indirect expenses created (amount split across trucks for this registration).';
  }
  if (target === 'truck') return 'Indirect expense created.';
  const how = splitMode === 'split_total' ? 'split across trucks' : 'on each truck';
  const { amountInt } = validateMonthlyExpensePayload(draft);
  return `${trucks.length} indirect expense(s) created (${formatMoneyWhole(amountInt)} ${how}).`;
}
