/*
 * Records transfers that have already been made, under one submission id per transfer, so that a
 * retry isn't booked as a second one. The draft is first kept with its id and then posted. A
 * booked answer is settled into the shared store, and a failed one shows an error. If it is
 * unknown whether the server saved the transfer, the records are loaded and searched for that id.
 * Confirming a saved record takes a separate, shorter path without the draft.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal, newSubmissionId } from '@/core/http/submissionKey';
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import { isJsonRecord, isYesValue } from '@/core/json/jsonRecord';
import {
  buildFundingTransfer,
  emptySelcomFundDraft,
  type FundingTransfer,
  isSameFundingTransfer,
  prepareFundingDraft,
  readBookedFundingTransfer,
  type SelcomFundingDraft,
} from './fundingDraft';
import { type FundingInternals, findSelectedFundingSource, SELCOM_FUNDING_PATH } from './fundingInternals';
import { readFundingRecord, type SelcomFundingRecord } from './fundingRecord';
import { formatMoneyInCurrency, fundingReviewReady, type SelcomFundingSourceRow } from './fundingRules';
import { storedFundingDraft } from './storedFundingDraft';

const CONFIRMED =
  'Confirmed received. Source reduced once. Disbursement books increased once. Selcom was not paid again.';
const NOT_RECORDED = 'Funding was not recorded.';
const PENDING = 'Pending. This did not send money and did not increase Selcom books.';
const DUPLICATE = 'This reference already exists. Books were not posted again.';

export function createFundingTransferRecorder({ token, store, keep, change, load, run }: FundingInternals) {
  const { getState, setState } = store;

  /** Called when the server has saved the transfer. Text that the user has typed since then stays. */
  async function settle(sent: FundingTransfer, status: 'confirmed' | 'pending' | 'duplicate'): Promise<void> {
    // Read now and not taken from the caller, because the user may have typed while the request
    // was running.
    const { draft } = getState();
    if (status !== 'confirmed') {
      setState({ result: status === 'pending' ? PENDING : DUPLICATE });
      // The draft stays, with a mark that the server already holds this transfer under its id.
      // Confirming it unchanged then reuses the id, while a changed amount gets a new one.
      return keep({ ...draft, reviewing: false, sent: { ...sent, isHeld: true } });
    }
    setState({ result: CONFIRMED });
    // If the next draft can't be saved on the device, a restart must not bring back the old one.
    void storedFundingDraft.remove();
    // If the reference was changed from SLIP-1 to SLIP-2 during the request, the draft no longer
    // equals what was sent. It then stays as the next transfer, with a new id. Otherwise the form
    // is emptied.
    const isTypedOn = !isSameFundingTransfer(buildFundingTransfer(draft), sent);
    return keep(
      isTypedOn
        ? { ...draft, submissionId: newSubmissionId(), reviewing: false, sent: undefined }
        : emptySelcomFundDraft(),
    );
  }

  /** Looks for an unconfirmed transfer among the records, because it may have been saved. */
  async function lookFor(sent: FundingTransfer, submissionId: string, asReceived: boolean): Promise<void> {
    // The records in the store may be older than the transfer, so they are loaded again before the
    // search.
    await load();
    const found = getState().records?.find((record) => record.submissionId === submissionId);
    // If the user asked to confirm, a record that is still pending isn't enough: the error stays
    // and the confirmation can be retried.
    const isDone = found && (found.status === 'confirmed' || !asReceived);
    // The id alone isn't enough, the rounded amounts must match too. With 13,000 in the record and
    // 12,000 sent, nothing is settled.
    if (!isDone || Math.round(found.amount) !== Math.round(sent.amount)) return;
    await closeSubmission(submissionId);
    setState({ error: '' });
    await settle(sent, found.status === 'confirmed' ? 'confirmed' : 'pending');
  }

  // The draft's submission id is both the form's name and the key for a new submission. The server
  // gets it as `client_request_id`, which is how the transfer can be found among the records
  // later.
  function send(draft: ReturnType<typeof prepareFundingDraft>, source: SelcomFundingSourceRow, asReceived: boolean) {
    const { submissionId, sent } = draft;
    const body = fundingBody(draft, source, asReceived);
    return submitOnce(token, {
      path: SELCOM_FUNDING_PATH,
      content: body,
      title: `${source.name} · ${formatMoneyInCurrency(source.currency, sent.amount)}`,
      form: submissionId,
      newKey: submissionId,
      send: ({ idempotencyKey: id }) =>
        mutateAuthedResource('POST', SELCOM_FUNDING_PATH, token, { id, client_request_id: id, ...body }),
      // Two tabs may have the same draft with the same id. Then the answer may be about the other tab's transfer.
      judge: (reply) => (isSameFundingTransfer(transferIn(reply, sent), sent) ? 'booked' : 'booked before'),
    });
  }

  async function recordDraft(asReceived: boolean): Promise<void> {
    const source = findSelectedFundingSource(getState());
    const draft = prepareFundingDraft(getState().draft, getState().records ?? []);
    // Checked again here because the fields or the balance may differ from what was reviewed. It
    // ends before anything is kept or sent.
    if (!source || fundingReviewReady(draft, source)) return;
    // If the app is closed before the answer arrives, the retry needs this id.
    await keep(draft);
    const { sent } = draft;
    const outcome = await send(draft, source, asReceived);
    switch (outcome.status) {
      case 'booked':
        await settle(sent, replyStatus(outcome.answer));
        return load();
      case 'booked before': {
        // What the server has under this id, which differs from what was just typed.
        const held = transferIn(outcome.answer, sent);
        // The draft remembers the earlier transfer and not the typed one. The typed one therefore
        // counts as changed and gets its own id on the next attempt.
        await settle(held, 'duplicate');
        const facts = `${formatMoneyInCurrency(source.currency, held.amount)} · ${held.date} · ${held.reference}`;
        // Must come after settling, which writes the general duplicate text into the same field.
        setState({ result: `An earlier transfer is already recorded: ${facts}. Nothing else was recorded.` });
        return load();
      }
      default:
        setState({ error: 'error' in outcome ? parseApiError(outcome.error, NOT_RECORDED) : NOT_RECORDED });
        change({ reviewing: false });
        // Comes after the error is set, because a successful search clears it. Outcomes other than
        // "unknown" skip the search.
        if (outcome.status === 'unknown') await lookFor(sent, outcome.unconfirmed.key, asReceived);
    }
  }

  return {
    record: (asReceived: boolean) => run(asReceived ? 'confirm' : 'pending', () => recordDraft(asReceived)),

    confirmRecord: ({ id }: SelcomFundingRecord) =>
      run(id, async () => {
        try {
          await mutateAuthedResource('POST', SELCOM_FUNDING_PATH + apiPath`/${id}/confirm`, token, {});
          setState({ result: CONFIRMED });
        } catch (error) {
          setState({ error: parseApiError(error, 'Funding was not confirmed.') });
          // After a clear refusal there is nothing new to load. After any other error the
          // confirmation may still have reached the server, so the records are loaded again while
          // the error stays.
          if (isClearRefusal(error)) return;
        }
        await load();
      }),
  };
}

/**
 * What was sent is passed along so that an answer such as `{ status: 'confirmed' }`, which names
 * no amount, still counts as the sent transfer.
 */
function transferIn(reply: unknown, sent: FundingTransfer): FundingTransfer {
  return readBookedFundingTransfer(readFundingRecord(isJsonRecord(reply) ? reply : {}), sent);
}

function fundingBody(draft: SelcomFundingDraft, source: SelcomFundingSourceRow, asReceived: boolean) {
  const { kind, date, reference, proof } = draft;
  return {
    source_kind: kind,
    source_id: source.id,
    amount: buildFundingTransfer(draft).amount,
    currency: source.currency,
    transfer_date: date,
    reference: reference.trim(),
    proof_name: proof.trim() || null,
    confirm: asReceived,
  };
}

function replyStatus(reply: unknown) {
  const { duplicate, status } = isJsonRecord(reply) ? reply : {};
  // A duplicate takes precedence over the status. Anything not plainly confirmed counts as
  // pending, so books aren't reported as increased without the server's word.
  return isYesValue(duplicate) ? 'duplicate' : status === 'confirmed' ? 'confirmed' : 'pending';
}
