/*
 * Takes the form for a new payout request through the steps 'closed', 'open' and 'review'.
 * `review` moves on only when `checkForm` finds no problem, and `leaveReview` goes back with the
 * entries kept. The request's fields and the payout account are separate parts of the store, so
 * opening, closing and choosing a payment method have to keep the two in step.
 */
import { EMPTY_PAYOUT_ACCOUNT, withPayoutChannel } from '@/records/payouts/payoutAccountDraft';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import type { OwnerPayoutInternals } from './ownerPayoutInternals';
import {
  EMPTY_OWNER_REQUEST_DRAFT,
  isPayoutChannel,
  type OwnerPayoutMethod,
  type OwnerRequestDraft,
  validateOwnerRequest,
} from './ownerPayoutState';
import { withNamedFavouriteAccount } from './payoutAccountActions';

export type OwnerRequestFormActions = ReturnType<typeof createOwnerRequestFormActions>;

export function createOwnerRequestFormActions({ viewModel, say, begin }: OwnerPayoutInternals) {
  const { getState, setState } = viewModel.store;

  function checkForm(): boolean {
    const problems = validateOwnerRequest(getState());
    if (!problems) return true;
    // An account problem is kept in the account itself, apart from the errors of the other fields.
    setState(({ account }) => ({ errors: problems.errors, account: { ...account, error: problems.account } }));
    say(problems.line, true);
    focusFirstInvalidField();
    return false;
  }

  function closeForm(): void {
    // The kind survives, so the next request starts with the one chosen last.
    setState(({ form }) => ({
      formStep: 'closed',
      form: { ...EMPTY_OWNER_REQUEST_DRAFT, kind: form.kind },
      account: EMPTY_PAYOUT_ACCOUNT,
      editing: null,
    }));
  }

  /** Asks the owner, unless the form is empty. */
  async function mayDiscard(): Promise<boolean> {
    const { form, account } = getState();
    // Only typed text counts, and blanks count as empty. A chosen kind or payment method alone is
    // dropped without a question.
    const texts = [form.amount, form.purpose, form.attachment, account.draft.account];
    return texts.every((text) => text.trim() === '') || confirmDiscard('request');
  }

  return {
    checkForm,
    closeForm,
    mayDiscard,

    openForm(): void {
      begin();
      // Favourites that haven't loaded are treated like none: the form opens without an account
      // filled in.
      const [favourite] = getState().favourites.value ?? [];
      setState({ formStep: 'open', addingTo: '' });
      // A payment method chosen earlier isn't replaced by the first favourite.
      if (!favourite || getState().form.through) return;
      // The full account number is only loaded when the owner chooses a favourite.
      const account = { ...withNamedFavouriteAccount(EMPTY_PAYOUT_ACCOUNT, favourite), loadingFavouriteId: '' };
      setState(({ form }) => ({ account, form: { ...form, through: 'account' } }));
    },
    async cancelForm(): Promise<void> {
      // Comes before `begin`, so an owner who decides to stay keeps the messages on screen.
      if (!(await mayDiscard())) return;
      begin();
      closeForm();
    },
    review(): void {
      begin();
      if (checkForm()) setState({ formStep: 'review' });
    },
    leaveReview: () => setState({ formStep: 'open' }),
    enter(change: Partial<OwnerRequestDraft>): void {
      begin();
      setState(({ form }) => ({ form: { ...form, ...change } }));
    },
    receiveThrough(through: OwnerPayoutMethod): void {
      begin();
      const { account } = getState();
      const isAccount = isPayoutChannel(through);
      // With a method that isn't an account, the entered account is kept for a later switch back.
      const changed = isAccount ? withPayoutChannel(account, through) : account;
      // The form stores 'account' for every payout channel, and the account holds which channel it
      // is. A switch also withdraws the confirmation, so the recipient has to be confirmed again.
      setState(({ form }) => ({
        account: { ...changed, isConfirmed: false },
        form: { ...form, through: isAccount ? 'account' : through },
      }));
    },
  };
}
