import { parseApiError } from '@/core/http/errorSentences';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import type { OwnerPayoutInternals } from './ownerPayoutInternals';
import { buildOwnerRequestBody } from './ownerPayoutState';
import type { OwnerRequestFormActions } from './ownerRequestFormActions';
import { plainOwnerFieldMessage } from './ownerRequestRules';
import { checkUnconfirmedOwnerRequest, type OwnerRequestOutcome, sendOwnerRequest } from './sendOwnerRequest';

const FIX_FIELDS = 'Fix the highlighted fields. The request was not saved and no cash was reserved.';
const SUBMITTED = 'Request submitted. The amount is reserved until Admin decides. This is not a payment.';
const SAVED_ALREADY = 'This request was already saved. Extra cash was not reserved.';
const SAVED_BEFORE =
  "What you see here wasn't sent, because your earlier request had already arrived. Check My requests. Submit again only if you want a second request.";
const NOT_FOUND =
  'The network timed out before a confirmation arrived. The request was not found, so you can retry with the same details. Cash was not reserved twice.';
const UNKNOWN = 'The network timed out. Check My requests before retrying so a saved request is not sent twice.';

/** Sends a new request exactly once, and shows the result. `owner` is the id of the signed-in owner. */
export function createOwnerRequestSender(
  { token, viewModel, say, begin, press }: OwnerPayoutInternals,
  { checkForm, closeForm }: OwnerRequestFormActions,
  owner: string,
) {
  const { getState, setState } = viewModel.store;
  /**
   * Set while an unconfirmed request is being looked up. `submit` waits for it, and sends nothing if it returns a
   * message.
   */
  let hearing: Promise<string> | undefined;

  function submitFailure(error: unknown): string {
    const refused = parseApiValidationFieldMap(error);
    const errors = {
      amount: plainOwnerFieldMessage('amount', refused.amount),
      purpose: plainOwnerFieldMessage('purpose', refused.purpose),
    };
    if (errors.amount || errors.purpose) {
      setState({ errors, formStep: 'open' });
      return FIX_FIELDS;
    }
    return parseApiError(error, 'The request was not saved. Cash was not reserved.');
  }

  /** Returns the message for a request that the server has saved. Empty if it hasn't. */
  function takeSaved(end: OwnerRequestOutcome): string {
    if (end.status !== 'saved' && end.status !== 'saved before') return '';
    setState({ savedId: end.id, tab: 'pending' });
    // The form stays open, because the owner may want to send the changed values as a second request.
    if (end.status === 'saved before') return SAVED_BEFORE;
    closeForm();
    return end.isRepeat ? SAVED_ALREADY : SUBMITTED;
  }

  async function hearOfEarlier(): Promise<string> {
    const { form, account } = getState();
    const end = await checkUnconfirmedOwnerRequest(token, owner, buildOwnerRequestBody({ form, account }));
    if (!end) return '';
    const isSame = getState().form === form && getState().account === account;
    const goodNews = takeSaved(end.status === 'saved' && !isSame ? { ...end, status: 'saved before' } : end);
    if (goodNews) say(goodNews);
    else if (end.status === 'unknown' && getState().line.text === NOT_FOUND) say(UNKNOWN, true);
    return goodNews;
  }

  return {
    /** Call this each time the requests are loaded, because an unconfirmed one may have arrived since. */
    async hearLateAnswer(): Promise<void> {
      if (![NOT_FOUND, UNKNOWN].includes(getState().line.text)) return;
      hearing = hearOfEarlier().finally(() => {
        hearing = undefined;
      });
      await hearing;
    },

    async submit(): Promise<void> {
      if (getState().busy.size > 0) return;
      begin();
      if (!checkForm()) {
        setState({ formStep: 'open' });
        return say(FIX_FIELDS, true);
      }
      const work = async () => {
        const heard = await hearing;
        if (heard) return heard;
        const end = await sendOwnerRequest(token, owner, buildOwnerRequestBody(getState()));
        const goodNews = takeSaved(end);
        if (goodNews) return goodNews;
        if (end.status === 'refused') throw end.error;
        throw new Error(end.status === 'not found' ? NOT_FOUND : UNKNOWN);
      };
      await press('submit', work, submitFailure);
    },
  };
}
