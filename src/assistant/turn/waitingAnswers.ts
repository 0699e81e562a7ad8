import { fieldText } from '@/core/json/jsonRecord';
import { runAssistantAction } from '../actions/actionHandlers';
import { hasUnconfirmedPartySave } from '../actions/newPartyHandler';
import { applyPositionCorrection } from '../actions/positionReport';
import { changeFileFormat } from '../exports/buildFileAction';
import { isLastAnswerExportRequest } from '../exports/exportRequest';
import { isQuestionMessage } from '../language/questionChecks';
import { mentionsFileFormat, reportFormatFromText } from '../language/reportFormats';
import { hasUnconfirmedSubmission } from '../money/confirmAndPost';
import { readYesOrNo } from '../reading/readYesOrNo';
import { confirmOrRun } from '../requests/answerRequest';
import type { AssistantAction } from '../requests/assistantAction';
import { applyPartyCorrection } from '../requests/newParty';
import type { Conversation } from './conversation';
import { describeActiveAssistantDraft, draftInterruptedNote, findOpenDraftSlots, hasClosableDraft } from './draftSlots';
import { finalizeTurnResult } from './finishTurn';
import type { AssistantSession } from './session';
import type { AssistantTurnResult, Turn } from './turn';

const IN_DOUBT = 'Hatuna uhakika kama ofisi imepokea rekodi ya kwanza: iangalie kwenye orodha.';

/** An export, an email or a new record that was shown to the user and waits for a yes. */
export const pendingAction: Conversation<AssistantAction> = {
  slot: 'pendingAction',
  isStart: () => false,
  belongsToDraft: (action, turn) => readYesOrNo(turn.typedText) !== null || corrected(action, turn.typedText) !== null,
  async answer(turn) {
    const { typedText, session, options } = turn;
    const action = session.pendingAction;
    const asked = action?.askedWith ?? '';
    const next = action && (typedText ? corrected(action, typedText) : action);
    // After a correction or a request to wait, show the action again. Only a yes runs it.
    if (next) return confirmOrRun(next, { ...turn, typedText: asked }, true);
    const said = readYesOrNo(typedText);
    if (!action || said === null) return null;
    const rest = { ...session, pendingAction: null };
    if (said === 'no') {
      const message = hasUnconfirmedPartySave(action)
        ? `Sitajaribu tena. ${IN_DOUBT}`
        : 'Imefutwa — sikufanya chochote. / Cancelled — nothing was done.';
      return { message, session: rest };
    }
    const {
      dataSnapshot,
      proposal: _,
      told: __,
      waitsOn,
      ...reply
    } = await runAssistantAction(action, {
      ...options,
      userText: asked,
      shown: session.lastDataSnapshot,
    });
    if (waitsOn) return { ...reply, session };
    const result = { ...reply, session: dataSnapshot ? { ...rest, lastDataSnapshot: dataSnapshot } : rest };
    return finalizeTurnResult(result, asked || typedText, action, options, dataSnapshot);
  },
};

/**
 * Applies a correction to the waiting action, such as another file format or new details of a customer. Null if the
 * reply doesn't correct it.
 */
function corrected(action: AssistantAction, words: string): AssistantAction | null {
  if (action.kind === 'crud_create') return applyPartyCorrection(action, words);
  if (action.kind === 'post_position') return applyPositionCorrection(action, words);
  return mentionsFileFormat(words) && isLastAnswerExportRequest(words)
    ? changeFileFormat(action, reportFormatFromText(words))
    : null;
}

export async function answerUnexpectedYesOrNo({ typedText, session }: Turn): Promise<AssistantTurnResult | null> {
  const said = readYesOrNo(typedText);
  if (said === null) return null;
  const message =
    said === 'yes'
      ? 'Hakuna kitu kinachosubiri — sema kwanza unachotaka nifanye, kisha thibitisha kwa ndio.'
      : 'Hakuna kitu kinachosubiri uthibitisho.';
  // This reply doesn't change what "toa Excel" (give me Excel) exports.
  const handsOut = session.handsOut && { ...session.handsOut };
  return { message, session: { ...session, handsOut }, suggestions: ['Nisaidie leo', 'Unaweza nini?'] };
}

const PUTS_RIGHT = /^(?:(?:hapana|samahani|no|sorry)\W+)*(?:sio|siyo|si|not)\s/i;

/**
 * Asks for a new order after a correction such as "sio kutoa, ni topup" (not a withdrawal, a top-up), which no draft
 * can apply.
 */
export async function askForClearCorrection({
  typedText,
  session,
  isBeside,
}: Turn): Promise<AssistantTurnResult | null> {
  const isOpen = isBeside || hasClosableDraft(session);
  if (!isOpen || !PUTS_RIGHT.test(typedText) || isQuestionMessage(typedText)) return null;
  const message =
    'Sijaelewa unachosahihisha, kwa hiyo sijabadilisha chochote. ' +
    'Andika ombi lote upya: nifanye nini, kiasi gani, kutoka wapi na kwenda wapi.';
  return { message, session };
}

/**
 * Closes what waits for a yes, without a note to the user. Slips and customer costs only close if the request starts a
 * draft.
 */
export function closePendingDraft(turn: Turn, starting: readonly (keyof AssistantSession)[]): Turn {
  const { session } = turn;
  // Slips and customer costs end only when the user says so, or when another draft starts.
  const isBeforeMoney = session.slipBatchDraft ?? session.customerInvoiceExpenseDraft;
  if (isBeforeMoney && starting.length > 0) return withClosedDraft(turn);
  const { pendingAction: dropped } = session;
  if (!dropped) return turn;
  return {
    ...turn,
    session: { ...session, pendingAction: null },
    isClosedDraftUnconfirmed: hasUnconfirmedPartySave(dropped),
  };
}

/** Prepares the note about the draft that this request closes, with a warning if it may already have been saved. */
export function withClosedDraft(turn: Turn, asked?: 'work'): Turn {
  const { session } = turn;
  const isInDoubt = findOpenDraftSlots(session).some((slot) =>
    hasUnconfirmedSubmission(fieldText(session[slot]?.postingId)),
  );
  return { ...turn, closedDraft: describeActiveAssistantDraft(session, asked), isClosedDraftUnconfirmed: isInDoubt };
}

/** The note about the draft that this request has closed. */
export function closedDraftNote({ closedDraft, isClosedDraftUnconfirmed: isInDoubt }: Turn): string {
  const doubt = isInDoubt
    ? '\n\nDraft hiyo huenda imerekodiwa, lakini hatukupata uthibitisho. Iangalie kabla ya kuirudia.'
    : '';
  return draftInterruptedNote(closedDraft) + doubt;
}
