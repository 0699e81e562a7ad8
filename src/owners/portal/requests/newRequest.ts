import { EMPTY_ACCOUNT, withChannel } from '@/records/payouts/accountEntry';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import { namedFavourite } from './accountSteps';
import type { OwnerPayoutInternals } from './ownerPayoutInternals';
import { EMPTY_FORM, formProblems, isPaidOut, type ReceiveThrough, type RequestForm } from './ownerPayoutState';

export type NewRequest = ReturnType<typeof createRequestForm>;

export function createRequestForm({ viewModel, say, begin }: OwnerPayoutInternals) {
  const { getState, setState } = viewModel.store;

  function checkForm(): boolean {
    const problems = formProblems(getState());
    if (!problems) return true;
    setState(({ account }) => ({ errors: problems.errors, account: { ...account, error: problems.account } }));
    say(problems.line, true);
    focusFirstInvalidField();
    return false;
  }

  function closeForm(): void {
    setState(({ form }) => ({
      formStep: 'closed',
      form: { ...EMPTY_FORM, kind: form.kind },
      account: EMPTY_ACCOUNT,
      editing: null,
    }));
  }

  return {
    checkForm,
    closeForm,
    /** Whether the owner would lose something by closing the panel. */
    hasTyped(): boolean {
      const { form, account } = getState();
      return [form.amount, form.purpose, form.attachment, account.draft.account].some((text) => text.trim() !== '');
    },

    openForm(): void {
      begin();
      const [favourite] = getState().favourites.value ?? [];
      setState({ formStep: 'open', addingTo: '' });
      if (!favourite || getState().form.through) return;
      // The full account number is only loaded when the owner chooses a favourite.
      const account = { ...namedFavourite(EMPTY_ACCOUNT, favourite), readingId: '' };
      setState(({ form }) => ({ account, form: { ...form, through: 'account' } }));
    },
    cancelForm(): void {
      begin();
      closeForm();
    },
    review(): void {
      begin();
      if (checkForm()) setState({ formStep: 'review' });
    },
    leaveReview: () => setState({ formStep: 'open' }),
    enter(change: Partial<RequestForm>): void {
      begin();
      setState(({ form }) => ({ form: { ...form, ...change } }));
    },
    receiveThrough(through: ReceiveThrough): void {
      begin();
      const { account } = getState();
      const isAccount = isPaidOut(through);
      const changed = isAccount ? withChannel(account, through) : account;
      setState(({ form }) => ({
        account: { ...changed, isConfirmed: false },
        form: { ...form, through: isAccount ? 'account' : through },
      }));
    },
  };
}
