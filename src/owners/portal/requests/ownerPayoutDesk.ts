/*
 * Builds the state and the actions of the panel where an owner requests cash and follows earlier
 * requests. Everything lives in one desk store: the form, the payout account, the message line and
 * the loaded lists. Writes go through `press`, which clears the last message, lets one write run
 * at a time and puts the outcome in the line. A submitted request ends as saved, refused, not
 * found or unknown. After the last two, the next load of the list asks the server about that
 * request first, and a submit made meanwhile waits for the answer.
 */
import { LOADING } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { codeWords } from '@/core/text/codeWords';
import { type AccountEntry, EMPTY_ACCOUNT, withChannel } from '@/records/payouts/accountEntry';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { refusedFields } from '@/ui/keyboard/refusedFields';

import { PAYOUT_AVAILABILITY, readOwnerAvailability } from '../ownerPortalRecords';
import { createAccountSteps, type Fallback, namedFavourite } from './accountSteps';
import {
  accountProblem,
  destinationBody,
  EMPTY_FORM,
  FIRST_STATE,
  formProblems,
  isPaidOut,
  type OwnerPayoutState,
  type ReceiveThrough,
  type RequestForm,
  requestBody,
  SILENT,
} from './ownerPayoutState';
import {
  type OwnerPayoutRequest,
  type OwnerRequestTab,
  readOwnerRequestDetails,
  readOwnerRequests,
} from './ownerRequest';
import { plainOwnerFieldMessage } from './ownerRequestRules';
import { earlierRequest, PAYOUT_REQUESTS, type RequestEnd, sendOwnerRequest } from './sendOwnerRequest';

/**
 * Taken from what the factory returns, so a new action there becomes part of this type without a
 * second declaration.
 */
export type OwnerPayoutDesk = ReturnType<typeof createOwnerPayoutDesk>;

interface OwnerPayoutSeat {
  readonly token: string;
  /** The id of the signed-in owner. */
  readonly owner: string;
  /** The days that the figures are of; empty for all. */
  readonly from?: string;
  readonly to?: string;
  /**
   * If left out, the panel starts with the form closed.
   */
  readonly startsWithForm?: boolean;
}

/** What an owner does with a request that was made. */
interface OwnerStep {
  /**
   * Last segment of the address that the step is sent to, after the id of the request.
   */
  readonly action: string;
  /** In the user's words. */
  readonly title: string;
  readonly body?: JsonRecord;
}

const LOADING_FAILED = 'Could not load owner requests.';
const FIX_FIELDS = 'Fix the highlighted fields. The request was not saved and no cash was reserved.';
const SUBMITTED = 'Request submitted. The amount is reserved until Admin decides. This is not a payment.';
const SAVED_ALREADY = 'This request was already saved. Extra cash was not reserved.';
const SAVED_BEFORE =
  'An earlier try of this request was saved, as it was then. What you have changed since is not in it. Submit again only if you want another request.';
/**
 * This text and `UNKNOWN` also serve as a marker. The load of `requests` compares the message line
 * with both to decide whether an earlier request has to be asked about, so the line must hold them
 * unchanged.
 */
const NOT_FOUND =
  'The network timed out before a confirmation arrived. The request was not found, so you can retry with the same details. Cash was not reserved twice.';
const UNKNOWN = 'The network timed out. Check My requests before retrying so a saved request is not sent twice.';

/** An owner's cash with the company, and the requests for it. Nothing here pays. */
export function createOwnerPayoutDesk({ token, owner, from = '', to = '', startsWithForm }: OwnerPayoutSeat) {
  const desk: Desk<OwnerPayoutState> = createDesk({
    ...FIRST_STATE,
    formStep: startsWithForm ? ('open' as const) : ('closed' as const),
  });
  const { getState, setState } = desk.store;
  // If just one end is given, the other is still sent, as an empty value. Without both, nothing is
  // added to the address.
  const period = from || to ? `?from=${encodeURIComponent(from)}&to=${encodeURIComponent(to)}` : '';

  /** Gives what the owner has read of an earlier request: nothing else is sent before that. */
  let hearing: Promise<string> | undefined;

  readInto(desk, 'requests', {
    of: [PAYOUT_REQUESTS],
    // The list is fetched after the question about the earlier request has settled, so a request
    // that turns out to be saved can already be in the list when `takeSaved` points to it. `begin`
    // clears the line, so the question is put only while one of the two messages still shows.
    async ask() {
      // It may have reached the server since.
      if ([NOT_FOUND, UNKNOWN].includes(getState().line.text)) {
        // Kept outside this function so that `submit` can wait for the same answer instead of
        // sending beside it. It is cleared on success and failure alike, or a later submit would
        // take an old answer for its own.
        hearing = hearOfEarlier().finally(() => {
          hearing = undefined;
        });
        await hearing;
      }
      return readOwnerRequests(await fetchAuthedResource(PAYOUT_REQUESTS, token));
    },
    failure: LOADING_FAILED,
  });
  readInto(desk, 'availability', {
    of: [PAYOUT_AVAILABILITY],
    // The period is part of the fetched address only; `of` names the address without it.
    ask: async () => readOwnerAvailability(await fetchAuthedResource(PAYOUT_AVAILABILITY + period, token)),
    failure: LOADING_FAILED,
  });
  const readDetails = readInto(desk, 'details', {
    of: [PAYOUT_REQUESTS],
    // With no request open there is nothing to fetch, and the details become null. The id is read
    // when the load runs, so a reload follows whichever request is open then.
    async ask() {
      const { openId } = getState();
      return openId ? readOwnerRequestDetails(await fetchAuthedResource(pathTo(openId), token)) : null;
    },
    failure: 'Could not open that request.',
  });

  const say = (text: string, isError = false) => setState({ line: { text, isError } });
  const setAccount = (account: AccountEntry) => setState({ account });

  /** What was said of the last press goes with the next one. */
  function begin(): void {
    const { account } = getState();
    setState({ line: SILENT, errors: {}, account: account.error ? { ...account, error: '' } : account });
  }

  /** One write at a time: none goes out beside another. What `work` gives is the good news. */
  async function press(button: string, work: () => Promise<string>, failure: Fallback): Promise<boolean> {
    if (getState().busy.size > 0) return false;
    begin();
    return desk.press(
      'panel',
      async () => {
        say(await work());
        return undefined;
      },
      (error) => {
        say(typeof failure === 'function' ? failure(error) : parseApiError(error, failure), true);
        return undefined;
      },
      button,
    );
  }

  // True if the form can be sent. Otherwise the problems are spread over three places: the field
  // errors, the error of the account and the message line. `review` leaves that line as it is,
  // while `submit` replaces it with `FIX_FIELDS`.
  function checkForm(): boolean {
    const problems = formProblems(getState());
    if (!problems) return true;
    setState({ errors: problems.errors });
    // Reads the account again rather than using an older copy, because `setAccount` replaces the
    // whole object.
    setAccount({ ...getState().account, error: problems.account });
    say(problems.line, true);
    refusedFields.tell();
    return false;
  }

  // Turns a failed submit into the text for the line. If the server refused the amount or the
  // purpose, the messages go to those fields and the form is reopened, since the owner may have
  // sent it from the review step. Other errors, including the not-found and unknown ones thrown by
  // `submit`, go through `parseApiError`.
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

  /** What the owner reads of a request that the server holds; empty for any other end. */
  function takeSaved(end: RequestEnd): string {
    if (end.status !== 'saved' && end.status !== 'saved before') return '';
    setState({ savedId: end.id, tab: 'pending' });
    // What was changed since may be wanted as another one.
    if (end.status === 'saved before') return SAVED_BEFORE;
    closeForm();
    return end.isRepeat ? SAVED_ALREADY : SUBMITTED;
  }

  // Asks about the earlier request with the body that the form gives now. The result is the
  // message shown, or empty if nothing was found to be saved, in which case a waiting `submit`
  // goes on to send.
  async function hearOfEarlier(): Promise<string> {
    const { form, account } = getState();
    const end = await earlierRequest(token, owner, requestBody({ form, account }));
    if (!end) return '';
    // Compares the objects from before the wait with those of now. `enter` makes a new form object
    // even for an equal value, so any entry in the meantime counts as a change. A saved request is
    // then treated as "saved before", which keeps the newer entries from being wiped.
    const isSame = getState().form === form && getState().account === account;
    const goodNews = takeSaved(end.status === 'saved' && !isSame ? { ...end, status: 'saved before' } : end);
    // The earlier message said that the request was not found. If the server can't confirm that
    // now, the line falls back to the more careful text.
    if (goodNews) say(goodNews);
    else if (end.status === 'unknown' && getState().line.text === NOT_FOUND) say(UNKNOWN, true);
    return goodNews;
  }

  // The kind survives: after a personal expense, the next form starts as a personal expense again.
  // Amount, purpose, account and the favourite being edited are dropped.
  function closeForm(): void {
    setState(({ form }) => ({
      formStep: 'closed',
      form: { ...EMPTY_FORM, kind: form.kind },
      account: EMPTY_ACCOUNT,
      editing: null,
    }));
  }

  // The busy check comes before `begin`, so a second press during a write doesn't wipe the
  // messages of the running one. `press` checks again for itself.
  async function submit(): Promise<void> {
    if (getState().busy.size > 0) return;
    begin();
    if (!checkForm()) {
      setState({ formStep: 'open' });
      return say(FIX_FIELDS, true);
    }
    const work = async () => {
      // If a reload is just asking about an earlier request, its answer decides. A non-empty one
      // means that the request is already saved, so it is shown as the result and nothing is sent.
      const heard = await hearing;
      if (heard) return heard;
      // The state is read after the wait, so the body holds what the form contains at the moment
      // of sending.
      const end = await sendOwnerRequest(token, owner, requestBody(getState()));
      const goodNews = takeSaved(end);
      if (goodNews) return goodNews;
      // The server's own error is passed on unchanged, because `submitFailure` reads the field
      // messages out of it.
      if (end.status === 'refused') throw end.error;
      throw new Error(end.status === 'not found' ? NOT_FOUND : UNKNOWN);
    };
    await press('submit', work, submitFailure);
  }

  const accounts = createAccountSteps({ desk, token, begin, press });

  // Fetches the list afresh, because the one in the store may date from before the step.
  async function standing(id: string): Promise<string> {
    const { items } = readOwnerRequests(await fetchAuthedResource(PAYOUT_REQUESTS, token));
    const request = items.find((one) => one.id === id);
    return request ? `The request reads "${codeWords(request.status)}" now.` : 'The request is no longer listed.';
  }

  // Runs a step on an existing request. For id 9 and the action "cancel", the path is that of the
  // requests followed by `/9/cancel`. An unclear end is thrown so that it shows as an error; any
  // other end that returns gives an empty text, which leaves the line blank.
  function act(button: string, id: string, { action, title, body }: OwnerStep): Promise<boolean> {
    const work = async () => {
      const path = pathTo(id) + apiPath`/${action}`;
      const end = await takeStep(token, { record: `request:${id}`, path, body, title }, () => standing(id));
      if (end.status === 'unclear') throw new Error(unclearStepWords(end, end.now));
      return '';
    };
    return press(button, work, 'Request failed.');
  }

  return {
    ...desk,
    /** Nothing of it is kept once the panel is closed. */
    hasTyped(): boolean {
      // Spaces alone don't count as typed, and neither do choices such as the kind or the way to
      // receive the money.
      const { form, account } = getState();
      return [form.amount, form.purpose, form.attachment, account.draft.account].some((text) => text.trim() !== '');
    },

    // Closes the entry of an account for an existing request, as both use the same `account`. The
    // first favourite is filled in only while no way to receive the money is chosen, so an earlier
    // choice and its account stay.
    openForm(): void {
      begin();
      const [favourite] = getState().favourites.value ?? [];
      setState({ formStep: 'open', addingTo: '' });
      if (!favourite || getState().form.through) return;
      // The number comes only with a favourite that was chosen.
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
    // Bank and mobile money are both stored as "account" in the form, with the channel kept in the
    // account itself. Choosing "bank" thus gives `through: 'account'`, while "internal" is stored
    // as it is. Either way the recipient has to be confirmed again.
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
    submit,

    ...accounts,
    async chooseFavourite(favourite: PayoutDestination): Promise<void> {
      begin();
      setState({ addingTo: '', formStep: 'open' });
      await accounts.fillFrom(favourite);
    },
    chooseTab: (tab: OwnerRequestTab) => setState({ tab }),
    toggleDetails(id: string): void {
      const isOpen = getState().openId === id;
      // The details return to loading in the same update, so those of the request opened before
      // don't appear under the new id.
      setState({ openId: isOpen ? '' : id, details: LOADING });
      if (!isOpen) void readDetails();
    },
    cancelRequest: ({ id }: OwnerPayoutRequest) =>
      act(`cancel ${id}`, id, { action: 'cancel', title: 'The cancellation' }),
    // Yes and no go to the same address; `accept` in the body tells them apart.
    answerIncrease: ({ id }: OwnerPayoutRequest, accept: boolean) =>
      act(`${accept ? 'accept' : 'decline'} ${id}`, id, {
        action: 'accept-increase',
        title: `Your ${accept ? 'yes' : 'no'} to the increase`,
        body: { accept },
      }),
    // The request form is closed because it shares `account` with this entry. The entry starts
    // with mobile money, whatever was chosen in the form.
    addDestination({ id }: OwnerPayoutRequest): void {
      begin();
      setState({ addingTo: id, formStep: 'closed', account: withChannel(getState().account, 'mobile_money') });
    },
    async saveDestination({ id }: OwnerPayoutRequest): Promise<void> {
      const { account } = getState();
      const problem = accountProblem(account);
      if (problem) return setAccount({ ...account, error: problem });
      const body = { payout_channel: account.channel, destination: destinationBody(account) };
      const step = { action: 'destination', title: 'The account for the money', body };
      // After a failure, or if another write was running, the entry stays open with its contents.
      if (!(await act(`destination ${id}`, id, step))) return;
      // What was entered meanwhile isn't saved.
      if (getState().account.draft === account.draft) setState({ addingTo: '', account: EMPTY_ACCOUNT, editing: null });
    },
  };
}

function pathTo(id: string): string {
  return PAYOUT_REQUESTS + apiPath`/${id}`;
}
