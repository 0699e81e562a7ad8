import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import { markRemarkClauses } from '../../reading/findUnusedClauses';
import { isNumber, moneyTokens } from '../../reading/moneyTokens';
import { readNoteOrPurpose } from '../../reading/readNote';
import { platesIn } from '../../reading/readReplyPlate';
import { hasOnlyPoliteWords, mentionsCancellation, readReplyOpening, readYesOrNo } from '../../reading/readYesOrNo';
import { readTextAfterNo } from '../../reading/replyWords';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { isAmountIncrease, isDeleteNoteRequest, removeApprovalWords, removeReportedSpeech } from '../corrections';
import { knownNames, loadPartyNames } from '../knownNames';
import type { MoneyConversationConfig } from '../moneyConversationConfig';
import { isSameExceptNotes, type MoneyTextReader, readNoteFields } from '../moneyTextReader';
import type { UnderstoodReply } from '../replyReader';
import {
  completeShortAmount,
  findPossibleAmounts,
  readCorrectedAmount,
  readExactAmount,
  readShareAmounts,
  replaceShareByAmount,
} from '../shareOfAmount';
import { unconfirmedChangeMessage } from '../unconfirmedMessages';
import type { DraftFinisher } from './draftFinisher';
import { type DraftStore, type OpenDraft, UNKNOWN_NAME } from './draftStore';
import { askWhichMeaning, readChosenName, readMeaningChoice } from './meaningChoice';
import { bookedPaymentsMessage, changeReplyExample, joinParagraphs, SUMMARY_ANSWERS } from './moneyTexts';
import { type NextStep, UNCLEAR_WORDS_MESSAGE } from './nextStep';
import { canBecomeNote, isPurposeIntroduced, mayListGoods, readNoteReply } from './noteReplies';
import { hasFinalYes, isCancellationWithReason } from './readReplyByClauses';

const PART_IS_BOOKED = 'Baadhi zimesharekodiwa. Andika "ndio" kuendelea na zilizobaki, au "ghairi" kuishia hapo.';
const UNCHANGED = 'Sijabadilisha kitu, kwa sababu sijaelewa';
const HOW_TO_CHANGE = 'Anza na kile unachotaka kubadilisha, mfano';
/** "Ndio, na 200000 …" (yes, and 200000 …) asks for another payment. A note or a date doesn't. */
const IN_ADDITION = /^(?:na|and|plus|pia|also|kisha|then|halafu)\b(?!\s+(?:maelezo|notes?|tarehe|date)\b)/i;
const SUMMARY_AGAIN = 'Andika "ndio" kuona muhtasari tena.';
const ONLY_YES = 'Kuthibitisha, andika "ndio" tu.';
const WAITS = 'Sawa, nasubiri.';
const AS_IT_WAS = 'ndio, kama ilivyo';
const KEEPS_IT =
  /(?<!\p{L})(?:kama (?:ilivyo|hivyo)|as (?:it is|is|shown)|no changes?|hakuna mabadiliko|it(?: is|['’]s) (?:right|fine|correct)|(?:ni|iko|ipo) (?:sawa|sahihi))(?!\p{L})/iu;
/** Says that something is wrong: "umekosea supplier" (you got the supplier wrong). */
const SAYS_WRONG = /(?<!\p{L})(?:wrong|incorrect|mistake|(?:ni|u|tu|m)(?:me|li)kosea|(?:ma)?kosa)(?!\p{L})/iu;
/** The same, and "sio ya Dar" (not the one in Dar) */
const PUTS_RIGHT = new RegExp(`${SAYS_WRONG.source}|(?<!\\p{L})(?:sio|siyo|not|hapana|no)(?!\\p{L})`, 'iu');
const DESCRIBES = /^(?:ni\s+)?(?:yule|huyu|ambaye|the one|the other)\b/i;
const BUT = /\b(?:ila|lakini|but)\b/i;

/** The reply without its yes or no, and without phrases that change nothing. */
export function removeYesOrNo({ typedText }: Turn): string {
  return removeApprovalWords(
    removeReportedSpeech(
      (readYesOrNo(typedText) === 'no' ? readTextAfterNo(typedText) : readReplyOpening(typedText).rest).trim(),
    ),
  );
}

/** For a share with a name, such as "nusu nmb" (half, NMB), the reply with its amount. Otherwise empty. */
export async function replaceNamedShare(reply: string, draft: JsonRecord, turn: Turn): Promise<readonly string[]> {
  const meant = replaceShareByAmount(draft, reply);
  return meant !== null && findNameRanges(reply, await knownNames(turn)).length > 0 ? [meant] : [];
}

const NO_NOTE = { note: undefined, notes: undefined, description: undefined };
/**
 * The draft's notes from before the reply. A remark such as "sifuri moja imezidi" (one zero too many) doesn't change
 * them.
 */
const notesOf = (draft: JsonRecord) =>
  Object.fromEntries(Object.keys(NO_NOTE).flatMap((field) => (field in draft ? [[field, draft[field]]] : [])));

/** Text that became the note, although the user didn't call it one. */
const remarkIn = (merged: JsonRecord, draft: JsonRecord) =>
  Object.keys(NO_NOTE)
    .map((field) => (merged[field] === draft[field] ? '' : fieldText(merged[field])))
    .find(Boolean) ?? '';

interface Steps<Draft extends JsonRecord> {
  readonly drafts: DraftStore<Draft>;
  readonly readings: MoneyTextReader<Draft>;
  readonly readReply: (draft: Draft, turn: Turn) => Promise<UnderstoodReply<Draft>>;
  readonly goOn: NextStep<Draft>;
  readonly endings: DraftFinisher<Draft>;
}

/**
 * Books, cancels or changes the open draft after a reply, or asks what the reply means. `words` is the text as typed.
 */
export function createDraftReplyHandler<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  { drafts, readings, readReply, goOn, endings }: Steps<Draft>,
) {
  const { holding, isBeside } = drafts;
  const example = changeReplyExample(kind);

  /** Does it say more than yes? "Ndio malizia" (yes, finish it) doesn't, "ndio tatu" (yes, three) does. */
  async function saysMore(words: string, { draft }: OpenDraft<Draft>, turn: Turn): Promise<boolean> {
    if (/\s/.test(words.trim()) || moneyTokens(words).some(isNumber)) return true;
    const isName = findNameRanges(words, await knownNames(turn)).length > 0;
    return isName || readings.leaves(words, draft).some(({ canBeNote }) => !canBeNote);
  }

  /** Does the reply fill a field, so that it's no note? "Ulinzi escort" may name the missing supplier. */
  async function saysFact(draft: Draft, turn: Turn): Promise<boolean> {
    const { merged, isTaken, left, saysNote } = await readReply(draft, turn);
    const isWhole = left.every(({ isTold }) => isTold);
    // "Weighbridge subscription, Mizani Weighbridge Agents" has a purpose and a supplier.
    const isMore = saysNote === true && !isSameExceptNotes(merged, draft);
    const isFact = isMore || isSameData(readNoteFields(merged), readNoteFields(draft));
    return isTaken && isWhole && !isSameData(merged, draft) && isFact;
  }

  /** Replies that don't need `merge`, such as "futa maelezo" (delete the note). */
  async function ownAnswer(draft: Draft, turn: Turn): ReturnType<NonNullable<typeof kind.own>> {
    if (isDeleteNoteRequest(turn.typedText)) return { draft: kind.read({ ...draft, ...NO_NOTE }) };
    return (await kind.own?.(draft, turn)) ?? null;
  }

  /** Says that the reply has changed nothing. The next yes shows the summary again, and doesn't book it. */
  function tellNotTaken(open: OpenDraft<Draft>, { session }: Turn, message: string): AssistantTurnResult {
    return { message, session: holding(session, { ...open, isWaiting: false }), suggestions: SUMMARY_ANSWERS };
  }

  async function answerOpen(open: OpenDraft<Draft>, turn: Turn, words: string): Promise<AssistantTurnResult | null> {
    if (
      readYesOrNo(words) !== 'yes' &&
      kind.frames &&
      (await isCancellationWithReason(readTextAfterNo(words) || words, open.draft, turn))
    ) {
      return endings.cancel(open, turn);
    }
    const said = readYesOrNo(words);
    const { answer, rest } = readReplyOpening(words);
    if (!answer && open.isWaiting && kind.frames && (await hasFinalYes(words, open.draft, turn))) {
      return goOn(open.draft, turn, open);
    }
    const typedRest = removeYesOrNo(turn);
    const names = mayListGoods(typedRest) ? await loadPartyNames(turn) : undefined;
    // After a yes, a note needs a "but": "ok ila chai na vitafunwa" (ok, but tea and snacks).
    const purpose = answer && !BUT.test(words) ? null : readNoteReply(typedRest, open, names);
    const isNote =
      purpose !== null && !(await saysFact(open.draft, { ...turn, typedText: typedRest, normalizedText: typedRest }));
    const short =
      readExactAmount(words) ??
      readCorrectedAmount(open.draft, words) ??
      (open.asked === 'invoiceNumber' && /^\d+$/.test(typedRest) ? null : completeShortAmount(open.draft, typedRest)) ??
      (isNote ? purpose : null);
    const given = readChosenName(open, typedRest) ?? short ?? typedRest;
    // "Yule ambaye hana gari" (the one without a truck) doesn't tell us which name is meant, so we ask again.
    const isUntold =
      (open.namesakes ?? []).length > 0 && !answer && DESCRIBES.test(given) && platesIn(given).length === 0;
    if (isUntold && !open.namesakes?.includes(given)) return goOn(open.draft, turn, open);
    const choice = await readMeaningChoice(
      open,
      { ...turn, typedText: given, normalizedText: given },
      readings,
      readReply,
    );
    const typedReply = choice.way ?? given;
    const shares = said === 'yes' ? [] : readShareAmounts(typedReply, open.draft);
    const amounts =
      said === 'yes' || shares.length > 0 ? shares : await replaceNamedShare(typedReply, open.draft, turn);
    const reply = amounts.length === 1 ? (amounts[0] ?? '') : isAmountIncrease(typedReply) ? '' : typedReply;
    const isEnd = !reply || mentionsCancellation(words) || readYesOrNo(reply) === 'no' || hasOnlyPoliteWords(reply);
    if (said === 'no' && isEnd) return endings.cancel(open, turn);
    const typed = said === 'yes' ? turn : { ...turn, typedText: reply, normalizedText: reply };
    const isPartBooked = open.booked.length > 0;
    const own = isPartBooked ? null : await ownAnswer(open.draft, typed);
    if (said === 'yes' && open.isWaiting && !own) return endings.book(open, turn);

    const isAnother = answer === 'yes' && IN_ADDITION.test(reply) && !/\b(?:instead|badala)\b/i.test(reply);
    const read = own || said === 'yes' || !reply || isAnother ? null : await readReply(open.draft, typed);
    const merged = own?.draft ?? read?.merged ?? open.draft;
    const saysNote = read?.saysNote || readNoteOrPurpose(reply).note !== null;
    const remark = own || !open.isWaiting || saysNote ? '' : remarkIn(merged, open.draft);
    // In "ada ya shule, itoke ops" (school fees, take it from ops), the first words are the note.
    const isNoted = remark === '' || canBecomeNote(remark, open) || isPurposeIntroduced(remark, reply);
    const meant = findPossibleAmounts(open.draft.amount, merged.amount, reply);
    const amount = meant.length === 1 ? { amount: meant[0] } : {};
    const changed = { ...merged, ...amount, ...(isNoted ? {} : notesOf(open.draft)) };
    const isOnlyRemark = !isNoted && isSameData(changed, open.draft) && !isSameData(merged, open.draft);
    // A draft that is partly booked or unconfirmed has to be finished before anything else is booked.
    if (isPartBooked || isBeside(open, changed)) {
      const message = joinParagraphs(
        isPartBooked ? PART_IS_BOOKED : unconfirmedChangeMessage(open.id),
        bookedPaymentsMessage(open.booked),
      );
      return { message, session: holding(turn.session, open), suggestions: SUMMARY_ANSWERS };
    }
    if (own?.message) {
      const asking = { ...open, draft: changed, asked: UNKNOWN_NAME, isWaiting: false };
      return { message: own.message, session: holding(turn.session, asking) };
    }
    const thousands = meant.length > 1 ? meant.map((each) => `kiasi ${each}`) : [];
    const ways =
      [amounts.slice(1).length > 0 ? amounts : [], thousands, read?.ways ?? []].find(({ length }) => length > 0) ?? [];
    if (ways.length > 0) return askWhichMeaning(drafts, open, turn.session, ways);
    // After a summary, a yes confirms it. Without a summary, the user has to choose first.
    const isDismissed = said === 'yes' && open.asked === '';
    if (choice.isOpen && !isDismissed)
      return askWhichMeaning(drafts, { ...open, draft: changed }, turn.session, open.ways ?? []);
    const isSilent = own || said === 'yes' || !words || (answer === 'wait' && !reply);
    const isUnclear = !read?.isTaken && (!read || read.isMissed || answer !== null);
    const isMissed = !isSilent && (isOnlyRemark || isUnclear);
    if (open.isWaiting && isMissed && !answer) {
      return tellNotTaken(open, turn, `${UNCHANGED} "${words}". ${HOW_TO_CHANGE} ${example}. ${SUMMARY_AGAIN}`);
    }
    const isKept = open.isWaiting && isMissed;
    // "Subiri, wametuma invoice ya 870k" (wait, they sent an invoice of 870k) says more than "wait".
    const isMore = async () => (answer === 'wait' ? moneyTokens(reply).some(isNumber) : saysMore(rest, open, turn));
    if (isKept && answer && (await isMore())) {
      return tellNotTaken(open, turn, `Sijaelewa: ${rest}. ${UNCLEAR_WORDS_MESSAGE} ${example}.`);
    }
    const passed = isNoted ? [] : [{ text: remark, mayChangeMeaning: false, canBeNote: true, isTold: true as const }];
    const left = [...passed, ...markRemarkClauses(reply, read?.left ?? [])];
    const next = await (isKept ? goOn(open.draft, turn, open) : goOn(changed, read?.turn ?? typed, open, left));
    const unclear = isKept ? `Sijaelewa: ${rest}. ${ONLY_YES}` : '';
    const note = own?.note ?? (answer === 'wait' && (isKept || !reply) ? WAITS : unclear);
    return next && { ...next, message: joinParagraphs(note, next.message) };
  }

  function askWhatIsRight(open: OpenDraft<Draft>, { session }: Turn, unplaced: string): AssistantTurnResult {
    const asking = { ...open, asked: UNKNOWN_NAME, isWaiting: false, unplaced };
    return {
      message: `Umesema "${unplaced}", lakini sijui iwe nini badala yake. Taja kilicho sahihi, mfano ${example}. Kama hakuna cha kubadilisha, andika "${AS_IT_WAS}".`,
      session: holding(session, asking),
      suggestions: [AS_IT_WAS, 'ghairi'],
    };
  }

  return async (open: OpenDraft<Draft>, turn: Turn, words: string): Promise<AssistantTurnResult | null> => {
    const isSettled = KEEPS_IT.test(words);
    if (open.unplaced && isSettled) return goOn(open.draft, turn, open);
    if (open.unplaced && (!words || readYesOrNo(words) === 'yes')) return askWhatIsRight(open, turn, open.unplaced);
    const result = await answerOpen(open, turn, words);
    const next = result && drafts.openIn(result.session);
    // A changed draft has a new id. Then the correction was understood.
    const isAsked = (next?.ways ?? []).length + (next?.namesakes ?? []).length > 0;
    if (!next || isAsked || isSettled || open.booked.length > 0 || next.id !== open.id) return result;
    const isUnplaced = open.isWaiting && (next.isWaiting ? SAYS_WRONG : PUTS_RIGHT).test(words);
    return isUnplaced ? askWhatIsRight(open, turn, words) : result;
  };
}
