import { fieldText } from '@/core/json/jsonRecord';
import { runAssistantAction } from '../actions/actionTable';
import { mayBeStored } from '../actions/newParty';
import { correctedPosition } from '../actions/positionReport';
import { inFormat } from '../exports/fileOf';
import { asksToHandOut } from '../exports/handOutRequest';
import { hasQuestionWord } from '../language/questionTests';
import { namesFileFormat, reportFormatFromText } from '../language/reportFormats';
import { mayBeBooked } from '../money/postOnce';
import { readAnswer } from '../reading/readAnswer';
import { confirmOrRun } from '../requests/answerRequest';
import type { AssistantAction } from '../requests/assistantAction';
import { correctedParty } from '../requests/newParty';
import type { Conversation } from './conversation';
import { describeActiveAssistantDraft, draftInterruptedNote, hasClosableDraft, openDrafts } from './draftSlots';
import { finalizeTurnResult } from './finishTurn';
import type { AssistantSession } from './session';
import type { AssistantTurnResult, Turn } from './turn';

const IN_DOUBT = 'Huenda rekodi ya kwanza ilifika kwenye server: angalia orodha yake.';

/** An export, a mail or a new record that was shown and waits for a yes. */
export const pendingAction: Conversation<AssistantAction> = {
  slot: 'pendingAction',
  starts: () => false,
  continues: (action, turn) => readAnswer(turn.words) !== null || corrected(action, turn.words) !== null,
  async answer(turn) {
    const { words, session, options } = turn;
    const action = session.pendingAction;
    const asked = action?.askedWith ?? '';
    const next = action && (words ? corrected(action, words) : action);
    // Whoever waits, or puts something right, sees it again: only a yes carries it out.
    if (next) return confirmOrRun(next, { ...turn, words: asked }, true);
    const said = readAnswer(words);
    if (!action || said === null) return null;
    const rest = { ...session, pendingAction: null };
    if (said === 'no') {
      const message = mayBeStored(action)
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
    return finalizeTurnResult(result, asked || words, action, options, dataSnapshot);
  },
};

/** The action as a reply changes it: what is known of somebody new can be put right, and "sio pdf, excel" is heard. */
function corrected(action: AssistantAction, words: string): AssistantAction | null {
  if (action.kind === 'crud_create') return correctedParty(action, words);
  if (action.kind === 'post_position') return correctedPosition(action, words);
  return namesFileFormat(words) && asksToHandOut(words) ? inFormat(action, reportFormatFromText(words)) : null;
}

export async function nothingWaits({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  const said = readAnswer(words);
  if (said === null) return null;
  const message =
    said === 'yes'
      ? 'Hakuna kitu kinachosubiri — sema kwanza unachotaka nifanye, kisha thibitisha kwa ndio.'
      : 'Hakuna kitu kinachosubiri uthibitisho.';
  // What was answered before is still above it.
  const handsOut = session.handsOut && { ...session.handsOut };
  return { message, session: { ...session, handsOut }, suggestions: ['Nisaidie leo', 'Unaweza nini?'] };
}

const PUTS_RIGHT = /^(?:(?:hapana|samahani|no|sorry)\W+)*(?:sio|siyo|si|not)\s/i;

/** "Sio kutoa, ni topup …" below a summary that nobody could change by it: it asks about nobody's figures. */
export async function askWhatIsMeant({ words, session, isBeside }: Turn): Promise<AssistantTurnResult | null> {
  const isOpen = isBeside || hasClosableDraft(session);
  if (!isOpen || !PUTS_RIGHT.test(words) || hasQuestionWord(words)) return null;
  const message =
    'Sijaelewa unachosahihisha, kwa hiyo sijabadilisha chochote. ' +
    'Andika agizo jipya lote: la kufanya nini, kiasi, kutoka wapi na kwenda wapi.';
  return { message, session };
}

/** Another request ends a preview without a word. */
export function dropOpenDraft(turn: Turn, starting: readonly (keyof AssistantSession)[]): Turn {
  const { session } = turn;
  // These end by their own words, or when money takes their place.
  const isBeforeMoney = session.slipBatchDraft ?? session.customerInvoiceExpenseDraft;
  if (isBeforeMoney && starting.length > 0) return closing(turn);
  const { pendingAction: dropped } = session;
  if (!dropped) return turn;
  return { ...turn, session: { ...session, pendingAction: null }, mayBeBooked: mayBeStored(dropped) };
}

/** The turn with what is to be told of the draft that it ends, with money or with other work. */
export function closing(turn: Turn, asked?: 'work'): Turn {
  const { session } = turn;
  const isInDoubt = openDrafts(session).some((slot) => mayBeBooked(fieldText(session[slot]?.postingId)));
  return { ...turn, closedDraft: describeActiveAssistantDraft(session, asked), mayBeBooked: isInDoubt };
}

/** What a reply says of a draft that the request has ended. */
export function closedDraftNote({ closedDraft, mayBeBooked: isInDoubt }: Turn): string {
  const doubt = isInDoubt ? '\n\nDraft hiyo huenda imerekodiwa: jibu la server halikufika. Iangalie kwanza.' : '';
  return draftInterruptedNote(closedDraft) + doubt;
}
