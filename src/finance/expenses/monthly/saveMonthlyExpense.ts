import { openSubmissions } from '@/core/http/submissionMemory';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import {
  buildRegistrationSplitPosting,
  type RegistrationSplitPosting,
} from '@/records/expenses/monthly/registrationTrucks';
import type { OpenList } from '@/resource-list/contract/openList';
import { bookForm } from '@/resource-list/forms/bookForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { lineKeys } from '../lineKeys';
import { chargedTruckIds, monthlyExpensePostings } from './monthlyExpenseBody';
import {
  bookOf,
  type MonthlyExpenseDraft,
  monthlyExpenseErrors,
  TOO_SMALL,
  validateMonthlyExpensePayload,
} from './monthlyExpenseDraft';
import { emptyMonthlyExpense, monthlyExpenseForm, monthlyPostingSlice } from './monthlyExpenseForm';
import { monthlyFormSubmission } from './monthlySubmission';
import { registrationSplit } from './registrationTruckLoad';

type Told = readonly [title: string, message: string];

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
  const key = `mexp-${form.key}`;
  const keys = split ? [key] : lineKeys(key, chargedTruckIds(draft));
  await bookForm(list, {
    form: {
      key: form.key,
      // Keep the form's key, because a new one would charge some trucks twice.
      refuse: (refused) => monthlyExpenseForm(list).showErrors(refused),
      startAnother() {
        monthlyExpenseForm(list).refuse({});
        monthlyExpenseForm(list).type({ sentTo: '' });
      },
      finish: () => emptyMonthlyExpense(list, { payTo: draft.payTo }),
    },
    submissions: (token) =>
      monthlyExpensePostings(draft, split).map((posting, at) =>
        monthlyFormSubmission(token, posting, keys[at] ?? key, draft.sentTo !== ''),
      ),
    stopped(done, all) {
      monthlyExpenseForm(list).type({ sentTo: bookOf(draft.target) });
      const notice = `Saved on ${done} of ${all} trucks. Save again for the others. Nothing is recorded twice.`;
      list.write(monthlyPostingSlice, { notice });
      list.viewport.scrollToTop();
    },
    failed() {
      const isOpen = openSubmissions().some(({ form: sent }) => sent.startsWith(key));
      if (isOpen) monthlyExpenseForm(list).type({ sentTo: bookOf(draft.target) });
    },
    success: () => ['Success', savedText(draft)],
    failure: ['Create failed', 'Failed to create indirect expense. The form was left as you entered it.'],
  });
}

/** The trucks to charge, or the reason why they can't be charged yet. */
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
