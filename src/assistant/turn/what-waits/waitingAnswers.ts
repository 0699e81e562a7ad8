import { runAssistantAction } from '@/assistant/actions/actionTable';
import { agreesToPosition, correctedPosition } from '@/assistant/actions/correctedPosition';
import { mayBeStored } from '@/assistant/actions/newParty';
import { inFormat } from '@/assistant/exports/fileOf';
import { handOutIn } from '@/assistant/exports/handOutRequest';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesFileFormat, reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import { mayBeBooked } from '@/assistant/money/booking/postOnce';
import { isPolite, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { confirmOrRun } from '@/assistant/requests/answerRequest';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { correctedParty, isPhoneNumber } from '@/assistant/requests/pages-forms/partyGoesOn';
import { readMessage } from '@/assistant/requests/readMessage';
import type { Conversation } from '@/assistant/turn/conversation';
import {
  describeActiveAssistantDraft,
  draftInterruptedNote,
  hasClosableDraft,
  openDrafts,
} from '@/assistant/turn/draftSlots';
import { finalizeTurnResult } from '@/assistant/turn/finishTurn';
import { withAnswerAtHand } from '@/assistant/turn/handOut';
import type { AssistantSession, PendingAction } from '@/assistant/turn/session';
import { recordedIn } from '@/assistant/turn/trail';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';

const STILL_WAITS = '(Nilichokuonyesha bado kinasubiri: andika ndio kukiona tena, au ghairi.)';
const NOT_DONE_YET = 'Bado sijafanya hivi, nasubiri ndio yako:';
const IN_DOUBT = 'Huenda rekodi ya kwanza ilifika kwenye server: angalia orodha yake.';

/** An export, a mail or a new record that was shown and waits for a yes. */
export const pendingAction: Conversation<AssistantAction> = {
  slot: 'pendingAction',
  starts: () => false,
  continues: (action, { words }) =>
    saidOf(action, words) !== null || isPolite(words) || corrected(action, words) !== null,
  async answer(turn) {
    const { words, session, options } = turn;
    const action = session.pendingAction;
    const asked = action ? requestOf(action) : '';
    const isOnlyShown = words === '' || isPolite(words) || (action?.kind.startsWith('email_') && onlyThanks(words));
    const next = action && (isOnlyShown ? action : corrected(action, words));
    // "Iweke kwenye pdf" says all that a file still lacks.
    if (next?.kind.startsWith('export_') && namesFileFormat(words)) return confirmOrRun(next, turn);
    if (next) return showAgain(next, turn);
    const said = action && saidOf(action, words);
    if (!action || !said || (await wantsOthers(action, turn))) return null;
    if (said === 'no' && MEANS_THIS.test(afterNo(words))) return showAgain(action, turn);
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
      told,
      waitsOn,
      ...reply
    } = await runAssistantAction(action, {
      ...options,
      userText: asked,
      shown: session.lastDataSnapshot,
    });
    if (waitsOn) return { ...reply, session };
    // "Wana deni?" is asked of whoever was entered.
    const lastAsked = told ? { says: [], periods: [], ...told } : rest.conversationMemory.lastAsked;
    const known = { ...rest, conversationMemory: { ...rest.conversationMemory, lastAsked } };
    const result = { ...reply, session: dataSnapshot ? { ...known, lastDataSnapshot: dataSnapshot } : known };
    return finalizeTurnResult(result, asked || words, action, options, dataSnapshot);
  },
};

/** "Ok asante" takes leave of the chat as often as it agrees, and a mail can't be called back. */
const onlyThanks = (words: string): boolean => {
  const thanks = /^\W*(?:ok(?:ay)?|sawa|poa|haya)\W+((?:a?h?sante|shukrani|nashukuru|than|thx|tnx).*)$/is.exec(
    words,
  )?.[1];
  return thanks !== undefined && isPolite(thanks);
};

/** Where a truck is may be agreed to in many words: "ndio, amefika saa tano". */
const saidOf = (action: AssistantAction, words: string) =>
  action.kind === 'post_position' && agreesToPosition(action, words) ? 'yes' : readAnswer(words);

/** Whoever waits, or puts something right, sees it again: only a yes carries it out. */
async function showAgain(action: PendingAction, turn: Turn): Promise<AssistantTurnResult> {
  const shown = await confirmOrRun(action, { ...turn, words: requestOf(action) }, true);
  // Whoever says thanks may think that it is done.
  return isPolite(turn.words) || onlyThanks(turn.words)
    ? { ...shown, message: `${NOT_DONE_YET}\n\n${shown.message}` }
    : shown;
}

/** "Hapana, za Novemba", "hapana, ambazo hazijalipwa", "hapana ni ya mwezi huu", "hapana, nitumie ya Karanga" */
const CHOOSES =
  /^(?:(?:ni|it['’]?s|i meant?|ni(?:na|li)maanisha|ni?(?:na|li)taka|ni(?:tumi|p|lete)e|(?:send|give) me)\s+)?(?:[ywz]a|zile|ile|ambazo|only|just|the ones?|those)\s/i;
/** "No, that's the right one, send it", "hapana, hiyo hiyo": what is shown is meant after all. */
const MEANS_THIS =
  /^(?:ni\s+)?(?:hi[yz]o ?hi[yz]o|ile ?ile|zile ?zile)\b|\b(?:that|it)(?:['’]?s| is) (?:the (?:right|same) one|right|correct|fine)\b|(?<!\b(?:kama|if)\s)\bndi(?:yo|o)\b/i;

/** "Hapana, ya Ziwa Grain" below a mail wants the same of somebody else, or others of the rows. */
async function wantsOthers({ kind }: AssistantAction, turn: Turn): Promise<boolean> {
  const wanted = afterNo(turn.words);
  if (kind === 'crud_create' || !wanted) return false;
  const { names, plates, numbers, periods, says, left } = await readMessage(turn);
  if (left.length > 0) return false;
  const named = names.length + plates.length + numbers.length;
  return CHOOSES.test(wanted) ? named + periods.length + says.size > 0 : named > 0 && says.size === 0;
}

/** What the trail calls it: where a truck is may have been put right since it was told. */
function requestOf(action: PendingAction): string {
  return action.kind === 'post_position'
    ? action.positions.map(({ plate, place }) => `${plate}: ${place}`).join(', ')
    : (action.askedWith ?? '');
}

/** The action as a reply changes it: what is known of somebody new can be put right, and "sio pdf, excel" is heard. */
function corrected(action: AssistantAction, words: string): AssistantAction | null {
  if (action.kind === 'crud_create') return correctedParty(action, words);
  if (action.kind === 'post_position') return correctedPosition(action, words);
  // "0700555812": the summary says where its receiver is chosen.
  if (action.kind.startsWith('export_') && isPhoneNumber(words)) return action;
  const asked = handOutIn(words);
  return asked && namesFileFormat(asked) ? inFormat(action, reportFormatFromText(asked)) : null;
}

/** A yes right behind what was booked may doubt that it was. */
function tellNothingToAgree({ lastOrder, auditTrail }: AssistantSession): string {
  const [newest] = lastOrder?.isNew && lastOrder.isBooked ? recordedIn(auditTrail) : [];
  return newest
    ? `Hakuna kitu kinachosubiri: imesharekodiwa — ${newest.command}.`
    : 'Hakuna kitu kinachosubiri — sema kwanza unachotaka nifanye, kisha thibitisha kwa ndio.';
}

export async function nothingWaits({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  const { says, rest } = readOpening(words);
  // "Subiri kwanza, usitume", "don't send it yet"
  const said = says === 'wait' && rest === '' ? 'no' : readAnswer(says === 'wait' ? rest : words);
  // "Hapana hatujanunua, nilitaka kujua bei ni ngapi": what is asked behind it wants its answer.
  if (said === null || hasQuestionWord(rest)) return null;
  const message = said === 'yes' ? tellNothingToAgree(session) : 'Hakuna kitu kinachosubiri uthibitisho.';
  return { message, session: withAnswerAtHand(session), suggestions: ['Nisaidie leo', 'Unaweza nini?'] };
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

/** What nobody here has understood ends no preview: the next yes brings it back. */
export function withPreviewKept(
  result: AssistantTurnResult,
  { pendingAction: shown }: AssistantSession,
): AssistantTurnResult {
  if (!shown || !result.isPassedOn) return result;
  const message = `${result.message}\n\n${STILL_WAITS}`;
  return { ...result, message, session: { ...result.session, pendingAction: shown } };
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
