/*
 * Turns the user's yes or no on a held money draft into the answer of the turn. A yes goes through
 * the device check and the posting, and the status that comes back decides whether the draft stays
 * open, continues with a rest, or ends. A no sends nothing and only drops the draft. Records
 * already booked travel with the draft from one try to the next, so each answer can name them. New
 * bookings also get a line in the session's audit trail.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { onlyOpenWork } from '../../turn/draftSlots';
import { noteInTrail } from '../../turn/finishTurn';
import type { AssistantTurnResult, EndedDraft, Turn } from '../../turn/turn';
import { type Booked, confirmAndPost, mayBeBooked, type Posted } from '../confirmAndPost';
import type { MoneyKind, Receipt } from '../moneyKind';
import { feeBeside } from '../slips/slipsOfDraft';
import type { HeldDrafts, OpenDraft } from './heldDrafts';
import { ANSWERS, moduleNameOf, paragraphs, textsOf, whatIsBooked } from './moneyTexts';

const CHECKED = 'Imethibitishwa kwa Face ID / alama ya kidole.';
const REPEATED = 'Ilitumwa zaidi ya mara moja, lakini imerekodiwa mara moja tu.';
const NOT_KNOWN =
  'Hatuna uhakika kama imerekodiwa. Andika "ndio" kuituma tena: haitarekodiwa mara mbili. Au angalia kwanza kwenye';
const MAY_BE_BOOKED = 'Lakini huenda imerekodiwa tayari. Angalia kwenye';
const EARLIER_TRY = 'Kilichorekodiwa ni ulichotuma mwanzo:';
const ANOTHER = 'Hii ya sasa haijarekodiwa. Je, ni nyingine?';

export interface Endings<Draft> {
  book(open: OpenDraft<Draft>, turn: Turn): Promise<AssistantTurnResult>;
  cancel(open: OpenDraft<Draft>, turn: Turn): AssistantTurnResult;
}

/** Ends a draft: it's booked after a yes, or cancelled. The answer says what is in the books. */
export function endingsOf<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  { holding }: HeldDrafts<Draft>,
): Endings<Draft> {
  const { slot } = kind;
  const summaryOf = (draft: Draft) => kind.summary({ draft, errors: [], names: [], notes: [] });

  function cancel({ draft, id, booked }: OpenDraft<Draft>, { session }: Turn): AssistantTurnResult {
    // An earlier try with this id may have reached the books without an answer, so cancelling the
    // draft doesn't prove that nothing was recorded.
    const doubt = mayBeBooked(id) ? `${MAY_BE_BOOKED} ${moduleNameOf(kind, draft)}.` : '';
    return {
      message: paragraphs(textsOf(kind, draft).cancelled, doubt, whatIsBooked(booked)),
      session: onlyOpenWork(session),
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
        // Stores the progress under the same id while the posting still runs, so a turn that
        // breaks off leaves the records booked so far in the session.
        keep: async (now) => options.keepSession?.(holding(session, { ...open, booked: now })),
      },
      (sendOnce) => kind.post(draft, turn, sendOnce),
    );
    const result = afterPosting(posted, open, turn);
    // Records marked as earlier came from a previous submission, so they don't count as work of
    // this one.
    const done = posted.booked.filter(({ isEarlier }) => !isEarlier);
    // Nothing new means no new line: with two records booked before and a third that fails, the
    // count stays at two and the result goes back as it is.
    if (done.length === 0 || (posted.status !== 'done' && done.length === booked.length)) return result;
    const titlesOf = (records: readonly Booked[]) => records.map(({ title }) => title).join(', ');
    const [newest, ...older] = result.session.auditTrail;
    // A series that was interrupted and continued has only one line in the audit trail.
    const goesOn = newest && booked.length > 0 && titlesOf(booked).startsWith(newest.command);
    const noted = goesOn ? { ...result.session, auditTrail: older } : result.session;
    return { ...result, session: noteInTrail(noted, titlesOf(done) || turn.words, kind.action, 'executed', options) };
  }

  function afterPosting(posted: Posted<Receipt<Draft>>, open: OpenDraft<Draft>, turn: Turn): AssistantTurnResult {
    const { draft } = open;
    // Keeps the draft open with whatever this try has booked, so that the next yes starts from
    // there. The id stays the same unless the caller changes it.
    const stay = (message: string, changed: Partial<OpenDraft<Draft>> = {}): AssistantTurnResult => ({
      message,
      suggestions: ANSWERS,
      session: holding(turn.session, { ...open, booked: posted.booked, ...changed }),
    });
    switch (posted.status) {
      case 'not confirmed':
        return stay(posted.message);
      case 'unknown':
        // The id must stay: sending again under the same one is what lets the answer promise that
        // nothing is recorded twice.
        return {
          ...stay(paragraphs(`${NOT_KNOWN} ${moduleNameOf(kind, draft)}.`, whatIsBooked(posted.booked))),
          suggestions: [...ANSWERS, `Fungua ${moduleNameOf(kind, draft)}`],
        };
      case 'failed': {
        const { failed, refused } = textsOf(kind, draft);
        const reason = parseApiError(posted.error, failed);
        const sentence = refused ? `${refused}\nSababu: ${reason}` : reason;
        // A refused try is over, so the next yes goes out as a new submission, while the records
        // already booked stay with the draft.
        return stay(paragraphs(sentence, whatIsBooked(posted.booked)), { id: newSubmissionId() });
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
    receipt: Receipt<Draft>,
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
    // The draft isn't finished here: either the receipt belongs to an earlier submission, or a
    // part is left over. What remains gets a new id and an empty list of bookings, since it is a
    // separate submission. Without a rest, the current draft itself is kept and its summary is
    // shown again.
    if (isEarlier || rest) {
      const next = { ...open, draft: rest ?? draft, id: newSubmissionId(), booked: [] };
      const summary = isEarlier ? summaryOf(next.draft) : '';
      return {
        message: isEarlier ? paragraphs(EARLIER_TRY, message, ANOTHER, summary) : message,
        session: { ...holding(session, next), ...last },
        suggestions: suggestions ?? ANSWERS,
      };
    }
    const checked = wasChecked && textsOf(kind, draft).tellsDeviceCheck ? CHECKED : '';
    // A fee is only brought up beside money that was really booked, and its order then comes
    // before the other suggestions.
    const fee = outcome === 'booked' ? feeBeside(open.papers, draft) : null;
    return {
      message: paragraphs(message, checked, isRepeat ? REPEATED : '', fee?.told),
      session: { ...onlyOpenWork(session), ...last },
      suggestions: fee ? [fee.order, ...(suggestions ?? [])] : suggestions,
      ended: { slot, draft, outcome },
    };
  }

  return { book, cancel };
}
