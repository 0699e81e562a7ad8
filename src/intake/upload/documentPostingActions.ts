/*
 * Takes a document from the filled-in form to a posted entry in two steps, both started by
 * `confirmAndPost`. The first saves the edit and has the server confirm it; the second, allowed
 * only while that review still matches the form, posts it through the submission memory. Refusals
 * come back through `failureWords`, which either offers the similar payments or locks the document
 * as already posted.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { closeSubmission, getUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import { type DocumentReview, readDocumentReview, readPostingRefusal } from './documentReview';
import { buildDocumentReviewEdit, type DocumentReviewDraft, isReviewDraftComplete } from './documentReviewDraft';
import { DOCUMENT_REVIEW_BUSY_KEY, type DocumentReviewInternals, noMoneyMovedMessage } from './documentReviewInternals';

export const POST_BUTTON = 'post';
const SIMILAR = 'A similar payment already exists. Post this file only if it is a different payment.';
/**
 * Used both to send the post and to find its unsettled submissions later, so the two paths can't
 * drift apart.
 */
const postPath = ({ id }: DocumentReview) => apiPath`/document-reviews/${id}/post`;

export function createDocumentPostingActions({ token, viewModel }: DocumentReviewInternals) {
  const { getState, setState } = viewModel.store;

  async function reviewAmounts(review: DocumentReview, isDifferent: boolean): Promise<string> {
    // Taken once, before the first request, so that both requests carry the same draft even if the
    // user types meanwhile.
    const { entry } = getState();
    const edit = buildDocumentReviewEdit(entry, review);
    const path = apiPath`/document-reviews/${review.id}`;
    await mutateAuthedResource('PATCH', path, token, { action_type: entry.action, edited: edit });
    const body = { action_type: entry.action, confirmed: edit };
    const reply = await mutateAuthedResource(
      'POST',
      `${path}/confirm`,
      token,
      isDifferent ? { ...body, acknowledge_soft_duplicate: true } : body,
    );
    setState((state) => {
      // Every edit makes a new draft object, so identity shows whether the user typed during the
      // requests. If so, the review stays out of date and the next press reviews again, while
      // `summedUp` still records what the server holds.
      const isReviewed = state.entry === entry;
      return {
        review: readDocumentReview(reply),
        summedUp: entry,
        isReviewed,
        isDifferent: isReviewed && isDifferent,
        similar: [],
      };
    });
    return 'Nothing has moved. Check the amounts below, then Confirm & Post.';
  }

  async function post(review: DocumentReview, isDifferent: boolean): Promise<string> {
    const outcome = await submitOnce(token, {
      path: postPath(review),
      content: { acknowledge_soft_duplicate: isDifferent },
      title: `The document ${review.fileName}`,
      form: `document-review ${review.id}`,
      judge: () => 'booked',
    });
    // The original error is thrown on, because `failureWords` reads the refusal code from its
    // response. A new error would carry just the text.
    if (outcome.status === 'refused' && outcome.error) throw outcome.error;
    if (outcome.status !== 'booked')
      throw new Error(formatOutcomeMessage(outcome, 'The document was not posted.').join('. '));
    lock(readDocumentReview(outcome.answer));
    return 'Posted. The original file and financial fields are now read-only.';
  }

  /** Shows the document as it was posted, and allows no more changes. */
  function lock(review: DocumentReview): void {
    // The form goes back to the reviewed draft, which is what was posted. If 250000 was reviewed
    // and 300,000 typed afterwards, 250000 is shown.
    setState(({ entry, summedUp }) => ({
      review: { ...review, isLocked: true },
      entry: summedUp ?? entry,
      similar: [],
    }));
  }

  function failureWords(error: unknown, review: DocumentReview, sent: DocumentReviewDraft): string {
    const refusal = readPostingRefusal(error);
    if (refusal?.code === 'soft_duplicate') {
      // If the user has changed something since, these similar payments no longer apply.
      if (getState().entry === sent) setState({ similar: refusal.similar });
      return SIMILAR;
    }
    // Only `already_posted` can get here, since the similar payment case has returned above.
    if (refusal) {
      lock(review);
      // The document is posted, so the earlier attempt whose answer was lost is settled.
      for (const { key, path } of getUnconfirmedSubmissions()) if (path === postPath(review)) void closeSubmission(key);
      return `This file was already posted as ${refusal.transactionId}. It was not posted again.`;
    }
    return parseApiError(error, 'The document was not posted.');
  }

  return {
    async confirmAndPost(isDifferent: boolean): Promise<void> {
      const { review, entry, isReviewed, isDifferent: wasDifferent } = getState();
      if (!review || review.isLocked) return;
      if (!isReviewDraftComplete(entry)) {
        // Numbers that can't be read are reported by their own fields, so the flag is set for a
        // missing action alone.
        setState({ lacksAction: !entry.action, message: NO_MESSAGE });
        return focusFirstInvalidField();
      }
      // An acknowledgement given while reviewing also holds for posting, so the user isn't asked
      // twice. `change` resets it, as it applied to the old amounts.
      const acknowledged = isDifferent || wasDifferent;
      // `isReviewed` was read before the work starts and selects both the step and the wording of
      // its failure. Only the review step may say that no money has moved; a lost answer to a post
      // must not.
      await viewModel.runAction(
        DOCUMENT_REVIEW_BUSY_KEY,
        () => (isReviewed ? post(review, acknowledged) : reviewAmounts(review, acknowledged)),
        (error) => (isReviewed ? undefined : noMoneyMovedMessage(error)) ?? failureWords(error, review, entry),
        POST_BUTTON,
      );
    },
  };
}
