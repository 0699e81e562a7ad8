/*
 * Runs the whole view model against a fake transport, from choosing a file to posting it or
 * reading a truck's routes. Each test supplies its own answers through `uploaded`. They cover
 * recovery: a post whose answer was lost, and a failed read that is tried again.
 */
import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { documentPicker } from '@/platform/documentPicker';

import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createDocumentReviewViewModel } from './documentReviewViewModel';

/**
 * Stands for a request that was sent but got no answer, which leaves open whether the server acted
 * on it.
 */
const LOST = new TransportFailure('ECONNABORTED', 'timeout');
const REVIEW = { id: 'r1', original_filename: 'slip.pdf', extracted: { amount: 250000 } };
const ok = (data: object): Answer => ({ data: { success: true, data } });

/**
 * Brings the view model to the point where the next press reviews the amounts. An `answer` that
 * returns undefined falls back to the plain review, so a test spells out only the requests it
 * cares about.
 */
async function uploaded(answer: (method: string, url: string) => Answer | undefined) {
  answerRequests(({ method, url }) => answer(method, url) ?? ok(REVIEW));
  const slip = { name: 'slip.pdf', mime: 'application/pdf', uri: 'slip', addTo: () => {} };
  jest.spyOn(documentPicker, 'choose').mockResolvedValue(slip);
  const viewModel = createDocumentReviewViewModel('token');
  const press = () => viewModel.confirmAndPost(false);
  await viewModel.upload();
  viewModel.change({ action: 'supplier_topup' });
  return { viewModel, press };
}

it('shows what was posted when the answer was lost and another amount typed since', async () => {
  let isPosted = false;
  const { viewModel, press } = await uploaded((_, url) => {
    if (isPosted) {
      return { status: 409, data: { success: false, details: { code: 'already_posted', transaction_id: 'TX-1' } } };
    }
    // The first post is recorded as done although its answer is lost. From then on, each request
    // is refused as already posted.
    isPosted = url.endsWith('/post');
    return isPosted ? LOST : undefined;
  });
  // The first press reviews the amounts and the second posts them, which leaves one unconfirmed
  // submission.
  await press();
  await press();
  expect(getUnconfirmedSubmissions()).toHaveLength(1);
  // The edit cancels the review, so the next press starts with the review step and not a second
  // post. Its refusal locks the document and brings back the reviewed 250000.
  viewModel.change({ amount: '300,000' });
  await press();
  expect(viewModel.store.getState()).toMatchObject({
    review: { isLocked: true },
    entry: { amount: '250000' },
    message: { text: 'This file was already posted as TX-1. It was not posted again.' },
  });
  // The submission is closed without being awaited, so the test gives it a moment before looking.
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect(getUnconfirmedSubmissions()).toEqual([]);
});

it('reads the routes of a truck again after a failure', async () => {
  let isOnline = false;
  const { viewModel } = await uploaded((_, url) => {
    if (!url.endsWith('/open-routes')) return undefined;
    return isOnline ? ok({ routes: [{ route_id: 7, route_number: 'R-7' }] }) : { status: 403 };
  });
  const until = async (status: string) => {
    // `chooseTruck` and `readRoutes` aren't awaited here, so the status is polled. If it never
    // comes, the test runner's time limit ends the test.
    while (viewModel.store.getState().routes?.status !== status) await new Promise((resolve) => setTimeout(resolve, 5));
  };
  viewModel.chooseTruck({ id: 't1', label: 'T 100 AAA' });
  await until('failed');
  isOnline = true;
  void viewModel.readRoutes();
  await until('ready');
  // One request for the failed read and one for the retry, so nothing else read the routes in
  // between.
  expect(sentRequests.filter(({ url }) => url.endsWith('/open-routes'))).toHaveLength(2);
});
