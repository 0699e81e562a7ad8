/*
 * Carries a confirmed draft into the books, or drops it, and builds the answer and the next
 * session from the outcome. Booking runs in one direction: the draft is posted, the posting status
 * picks the answer, and a completed posting is then read from its receipt. Unless the posting
 * completes, the draft stays open with the records booked so far, so that another yes can go on
 * from there. The audit entry comes last, because it is added to the session that the answer
 * already holds.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { keepOnlyParentDrafts } from '../../turn/draftSlots';
import { withAuditEntry } from '../../turn/finishTurn';
import type { AssistantTurnResult, EndedDraft, Turn } from '../../turn/turn';
import { type BookedRecord, confirmAndPost, hasUnconfirmedSubmission, type PostingResult } from '../confirmAndPost';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { findUnrecordedFee } from '../slips/slipsOfDraft';
import { unconfirmedMessage } from '../unconfirmedMessages';
import type { DraftStore, OpenDraft } from './draftStore';
import { bookedPaymentsMessage, draftModuleTitle, joinParagraphs, readMoneyTexts, SUMMARY_ANSWERS } from './moneyTexts';

const CHECKED = 'Imethibitishwa kwa Face ID / alama ya kidole.';
const REPEATED = 'Ilishatumwa kabla, lakini imerekodiwa mara moja tu.';
const MAY_BE_BOOKED = 'Lakini huenda imerekodiwa tayari. Angalia kwenye';
/**
 * "What was booked is what you sent at first." It stands before the receipt, and `ANOTHER` after
 * it says that the present draft isn't booked.
 */
const EARLIER_TRY = 'Kilichorekodiwa ni ulichotuma mwanzo:';
const ANOTHER = 'Hii ya sasa haijarekodiwa. Je, ni nyingine?';

export interface DraftFinisher<Draft> {
  /**
   * Doesn't look at `isWaiting`, so the caller must make sure that the summary was shown and
   * answered with yes.
   */
  book(open: OpenDraft<Draft>, turn: Turn): Promise<AssistantTurnResult>;
  cancel(open: OpenDraft<Draft>, turn: Turn): AssistantTurnResult;
}

/** Ends a draft: it's booked after a yes, or cancelled. The answer says what is in the books. */
export function createDraftFinisher<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  { holding }: DraftStore<Draft>,
): DraftFinisher<Draft> {
  const { slot } = kind;
  const summaryOf = (draft: Draft) => kind.summary({ draft, errors: [], names: [], notes: [] });

  function cancel({ draft, id, booked }: OpenDraft<Draft>, { session }: Turn): AssistantTurnResult {
    // Cancelling ends only the draft. An attempt without a known outcome may still have reached
    // the books, so the answer names the place to check.
    const doubt = hasUnconfirmedSubmission(id) ? `${MAY_BE_BOOKED} ${draftModuleTitle(kind, draft)}.` : '';
    return {
      message: joinParagraphs(readMoneyTexts(kind, draft).cancelled, doubt, bookedPaymentsMessage(booked)),
      session: keepOnlyParentDrafts(session),
      ended: { slot, draft, outcome: 'cancelled' },
    };
  }

  async function book(open: OpenDraft<Draft>, turn: Turn): Promise<AssistantTurnResult> {
    const { session, options } = turn;
    const { draft, id, booked } = open;
    const posted = await confirmAndPost(
      {
        token: options.token ?? '',
        id,
        booked,
        deviceCheck: kind.deviceCheck(draft),
        // Stores the records under the unchanged id, so that an interrupted series continues
        // instead of starting again.
        keep: async (now) => options.saveSession?.(holding(session, { ...open, booked: now })),
      },
      (sendOnce) => kind.post(draft, turn, sendOnce),
    );
    const result = afterPosting(posted, open, turn);
    const done = posted.booked.filter(({ isEarlier }) => !isEarlier);
    // Without a new record there is nothing to audit. If two were booked before and a retry fails
    // with the same two, the trail stays as it is; with a third one, it gets an entry even though
    // the series failed.
    if (done.length === 0 || (posted.status !== 'done' && done.length === booked.length)) return result;
    const titlesOf = (records: readonly BookedRecord[]) => records.map(({ title }) => title).join(', ');
    const [newest, ...older] = result.session.auditTrail;
    // A series that was interrupted and continued has only one line in the audit trail.
    const goesOn = newest && booked.length > 0 && titlesOf(booked).startsWith(newest.command);
    const noted = goesOn ? { ...result.session, auditTrail: older } : result.session;
    return {
      ...result,
      session: withAuditEntry(noted, titlesOf(done) || turn.typedText, kind.action, 'executed', options),
    };
  }

  function afterPosting(
    posted: PostingResult<BookingReceipt<Draft>>,
    open: OpenDraft<Draft>,
    turn: Turn,
  ): AssistantTurnResult {
    const { draft } = open;
    // Keeps the draft open with what is booked by now. The id stays too unless `changed` brings
    // another.
    const stay = (message: string, changed: Partial<OpenDraft<Draft>> = {}): AssistantTurnResult => ({
      message,
      suggestions: SUMMARY_ANSWERS,
      session: holding(turn.session, { ...open, booked: posted.booked, ...changed }),
    });
    switch (posted.status) {
      case 'not confirmed':
        return stay(posted.message);
      case 'unknown':
        // The id must stay here: `hasUnconfirmedSubmission` finds the open attempt by it, and so
        // do the warning in `cancel` and the store's `isBeside`.
        return {
          ...stay(
            joinParagraphs(
              unconfirmedMessage(open.id, draftModuleTitle(kind, draft)),
              bookedPaymentsMessage(posted.booked),
            ),
          ),
          suggestions: [...SUMMARY_ANSWERS, `Fungua ${draftModuleTitle(kind, draft)}`],
        };
      case 'failed': {
        const { failed, refused } = readMoneyTexts(kind, draft);
        const reason = parseApiError(posted.error, failed);
        const sentence = refused ? `${refused}\nSababu: ${reason}` : reason;
        // A failed attempt is over, so the next yes sends under a new id. Records booked before
        // the failure are kept.
        return stay(joinParagraphs(sentence, bookedPaymentsMessage(posted.booked)), { id: newSubmissionId() });
      }
      case 'done':
        return afterReceipt(posted.done, open, turn, {
          isRepeat: posted.booked.some(({ isRepeat }) => isRepeat),
          wasChecked: posted.usedBiometric,
          outcome: posted.booked.length > 0 ? 'booked' : 'not needed',
        });
    }
  }

  function afterReceipt(
    receipt: BookingReceipt<Draft>,
    open: OpenDraft<Draft>,
    { session }: Turn,
    {
      isRepeat,
      wasChecked,
      outcome,
    }: { readonly isRepeat: boolean; readonly wasChecked: boolean; readonly outcome: EndedDraft['outcome'] },
  ): AssistantTurnResult {
    const { message, suggestions, last, rest, isEarlier } = receipt;
    const { draft } = open;
    // The conversation goes on, so `ended` is left out. Either the receipt belongs to an earlier
    // attempt and this draft is still to be booked, or `rest` is what remains of it.
    if (isEarlier || rest) {
      // `booked` starts empty, since the reply handler refuses changes to a draft that has booked
      // records.
      const next = { ...open, draft: rest ?? draft, id: newSubmissionId(), booked: [] };
      const summary = isEarlier ? summaryOf(next.draft) : '';
      return {
        message: isEarlier ? joinParagraphs(EARLIER_TRY, message, ANOTHER, summary) : message,
        session: { ...holding(session, next), ...last },
        suggestions: suggestions ?? SUMMARY_ANSWERS,
      };
    }
    const checked = wasChecked && readMoneyTexts(kind, draft).tellsDeviceCheck ? CHECKED : '';
    // A draft that needed no booking gets no question about a fee. If a fee is found, its order
    // becomes the first suggestion.
    const fee = outcome === 'booked' ? findUnrecordedFee(open.papers, draft) : null;
    return {
      message: joinParagraphs(message, checked, isRepeat ? REPEATED : '', fee?.told),
      session: { ...keepOnlyParentDrafts(session), ...last },
      suggestions: fee ? [fee.order, ...(suggestions ?? [])] : suggestions,
      ended: { slot, draft, outcome },
    };
  }

  return { book, cancel };
}
