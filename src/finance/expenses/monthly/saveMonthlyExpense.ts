import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import {
  buildRegistrationSplitPosting,
  type RegistrationSplitPosting,
} from '@/records/expenses/monthly/registrationTrucks';
import type { OpenList } from '@/resource-list/contract/openList';
import { isSending } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';
import { buildSubmissionKeys } from '../buildSubmissionKeys';
import { buildCorrectableMonthlySubmission } from './buildCorrectableMonthlySubmission';
import { buildMonthlyExpensePostings, chargedTruckIds } from './monthlyExpenseBody';
import {
  AMOUNT_TOO_SMALL_MESSAGE,
  type MonthlyExpenseDraft,
  monthlyExpenseChargeType,
  validateMonthlyExpense,
  validateMonthlyExpensePayload,
} from './monthlyExpenseDraft';
import { getMonthlyExpenseForm, monthlyExpenseFormSlice, resetMonthlyExpenseForm } from './monthlyExpenseForm';
import { getRegistrationSplit } from './registrationSplit';

type Told = readonly [title: string, message: string];

export async function submitIndirectExpense(list: OpenList): Promise<void> {
  if (isSending(list)) return;
  const form = getMonthlyExpenseForm(list);
  const { draft } = form.state;
  const errors = validateMonthlyExpense(draft);
  form.showErrors(errors);
  const messages = Object.values(errors);
  if (messages.length > 0) return showAlert('Missing details', messages.join('\n'));
  const split = draft.target === 'registration_name' ? companySplit(list, draft) : null;
  if (split && 'refusal' in split) return showAlert(...split.refusal);

  list.write(monthlyExpenseFormSlice, { notice: '' });
  const key = `mexp-${form.key}`;
  const keys = split ? [key] : buildSubmissionKeys(key, chargedTruckIds(draft));
  await submitBookingForm(list, {
    form: {
      key: form.key,
      // Keep the form's key, because a new one would charge some trucks twice.
      showRefusal: (refused) => getMonthlyExpenseForm(list).showErrors(refused),
      startAnother() {
        getMonthlyExpenseForm(list).showRefusal({});
        getMonthlyExpenseForm(list).updateDraft({ sentTo: '' });
      },
      closeAndReset: () => resetMonthlyExpenseForm(list, { payTo: draft.payTo }),
    },
    submissions: (token) =>
      buildMonthlyExpensePostings(draft, split).map((posting, at) =>
        buildCorrectableMonthlySubmission(token, posting, keys[at] ?? key, draft.sentTo !== ''),
      ),
    stopped(done, all) {
      getMonthlyExpenseForm(list).updateDraft({ sentTo: monthlyExpenseChargeType(draft.target) });
      const notice = `Saved on ${done} of ${all} trucks. Save again for the others. Nothing is recorded twice.`;
      list.write(monthlyExpenseFormSlice, { notice });
      list.viewport.scrollToTop();
    },
    failed() {
      const isOpen = getUnconfirmedSubmissions().some(({ form: sent }) => sent.startsWith(key));
      if (isOpen) getMonthlyExpenseForm(list).updateDraft({ sentTo: monthlyExpenseChargeType(draft.target) });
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
  const split = getRegistrationSplit(list, draft);
  const refuse = (message: string) => ({ refusal: ['Missing details', message] as const });
  if (split.status === 'loading') return refuse('The trucks of this registration name are still loading.');
  if (split.error) return refuse(split.error);
  const posting = buildRegistrationSplitPosting(split);
  if ('refusal' in posting) return posting;
  const isTooSmall = validateMonthlyExpensePayload(draft).amountInt < posting.truck_ids.length;
  return isTooSmall ? refuse(AMOUNT_TOO_SMALL_MESSAGE) : posting;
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
