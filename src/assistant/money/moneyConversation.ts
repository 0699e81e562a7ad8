import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';

import { beginsWithCommand, beginsWithRequest } from '../language/commandWords';
import { collapseWhitespace, createExactPhraseRegex, createStartPhraseRegex } from '../language/phrases';
import { isQuestionMessage, mentionsSeveralRecords } from '../language/questionChecks';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { findUnexplainedWords } from '../reading/findUnexplainedWords';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readReplyAmount } from '../reading/readReplyAmount';
import { readReplyOpening, readYesOrNo } from '../reading/readYesOrNo';
import { moveAmountToEnd, standardizeMoneyWords } from '../reading/standardizeMoneyWords';
import type { Conversation } from '../turn/conversation';
import { type DraftSlot, keepOnlyParentDrafts } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import type { CommandInPieces } from './command-frame/commandPieces';
import { type FrameMatch, findFrameMatches } from './command-frame/findFrameMatches';
import { buildIgnoredWords, readReplyByPieces } from './command-frame/readReplyByPieces';
import { isAmountChange, isDeleteNoteRequest, readCorrection, removeChangeWord } from './corrections';
import { missingPermissionMessage } from './missingPermissionMessage';
import type { MoneyConversationConfig } from './moneyConversationConfig';
import { createMoneyTextReader } from './moneyTextReader';
import { createReplyReader, EDIT_VERBS } from './replyReader';
import { mentionsAmountShare, readShareAmounts } from './shareOfAmount';
import { createCommandReader, type UnderstoodCommand } from './talk/commandReader';
import { createDraftFinisher } from './talk/draftFinisher';
import { createDraftReplyHandler, removeYesOrNo, replaceNamedShare } from './talk/draftReplyHandler';
import { createDraftStore, type OpenDraft, UNKNOWN_NAME } from './talk/draftStore';
import { findIgnoredParts, markImportantNames } from './talk/findIgnoredParts';
import { readMoneyTexts } from './talk/moneyTexts';
import { createNextStep } from './talk/nextStep';
import { isNoteRequest, readNoteReply } from './talk/noteReplies';
import {
  findNameMissingInDraft,
  isCancellationWithReason,
  isClearChange,
  readReplyByClauses,
} from './talk/readReplyByClauses';

export interface MoneyConversation<Draft> extends Conversation<unknown> {
  readonly slot: DraftSlot;
  /** The modules that list such records. */
  readonly modules: readonly ModuleId[];
  /** The open draft, or null. */
  openIn(session: AssistantSession): Draft | null;
  /**
   * Adds a slip to the open draft, or to a new one. Call `answer` without words afterwards. Returns the same session if
   * the draft can't take the slip.
   */
  takeSlip?(turn: Turn, slip: SlipHints, uri: string, key?: string | null): AssistantSession;
  readOrder(turn: Turn): Promise<UnderstoodCommand>;
  /** The ways in which an order can be a payment of this kind. */
  fitsOf(order: CommandInPieces): readonly FrameMatch[];
  /** False if the order pays an invoice or a cost that isn't in the books. */
  isInBooks(fit: FrameMatch, turn: Turn): Promise<boolean>;
  /**
   * Asks the next question or shows the summary. `message` is the text as typed: the answer names what the order has
   * ignored of it.
   */
  answerFit(fit: FrameMatch, turn: Turn, message?: string): Promise<AssistantTurnResult | null>;
  /** Repeats a booked order for somebody else. Null if payments of this kind aren't for anybody in particular. */
  again(booked: JsonRecord, name: string, turn: Turn): Promise<AssistantTurnResult> | null;
  /** Repeats a booked order with changes, such as "8000 nyingine ya bahasha" (another 8000 for envelopes). */
  like(booked: JsonRecord, turn: Turn): Promise<AssistantTurnResult>;
  /** Does the same, but returns null unless every word is understood. */
  likeInPieces(booked: JsonRecord, turn: Turn): Promise<AssistantTurnResult | null>;
  /**
   * Asks the next question or shows the summary for a draft that was filled elsewhere, for example from a statement's
   * line.
   */
  goOn(draft: Draft, turn: Turn): Promise<AssistantTurnResult>;
}

/**
 * All payments by chat take the same steps: fill in the draft, find the records, check it, show the summary, and book
 * it after a yes.
 */
export function createMoneyConversation<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
): MoneyConversation<Draft> {
  const { slot, modules, takeSlip } = kind;
  const changing = createStartPhraseRegex(kind.changeWords.join(','));
  const alone = kind.loneWords && createExactPhraseRegex(kind.loneWords.join(','));
  const ownVerb = kind.verbs ? new RegExp(`^${buildVerbPattern(kind.verbs)}\\s+`, 'i') : null;
  const drafts = createDraftStore(kind);
  const { openIn } = drafts;
  const readings = createMoneyTextReader(kind);
  const readWords = createReplyReader(kind, readings);
  /** Tries the words of this kind first, then the names in the company's records, then each clause by itself. */
  const readReply: typeof readWords = async (draft, turn) => {
    const read = await readWords(draft, turn);
    if (!kind.frames) return read;
    const missed = (isTypedEnough: boolean) =>
      read.isTaken ? findNameMissingInDraft(read.merged, read.turn, isTypedEnough) : null;
    // In a reply about a revenue, "operations" or "550k operations" names the account that received the money, and
    // isn't a note.
    if (isClearChange(read, draft) && !(await missed(false))) return read;
    const inPieces = await readReplyByPieces(kind, draft, turn);
    if (inPieces) return inPieces;
    const left = (await missed(true)) ?? [];
    const whole = { ...read, left: [...read.left, left].flat() };
    const isWhole = read.isTaken && whole.left.length === 0 && read.ways.length === 0;
    return (isWhole ? null : await readReplyByClauses(kind, draft, turn, readWords)) ?? whole;
  };
  const goOn = createNextStep(kind, drafts);
  const readOrder = createCommandReader(kind, readings, drafts, goOn);
  const answerOpen = createDraftReplyHandler(kind, {
    drafts,
    readings,
    readReply,
    goOn,
    endings: createDraftFinisher(kind, drafts),
  });

  /**
   * The turn if it starts a draft, otherwise null. A question does so only if it begins with a command and has an
   * amount.
   */
  function startOf(turn: Turn): Turn | null {
    const asks = isQuestionMessage(turn.typedText) || mentionsSeveralRecords(turn.typedText);
    // "Je ile transfer ya 500000 iliingia?" (did that transfer of 500000 arrive?) orders nothing.
    if (asks && (readReplyAmount(turn.typedText) === null || !beginsWithCommand(turn.typedText))) return null;
    return [turn, reworded(turn, moveAmountToEnd)].find((each) => kind.starts(each)) ?? null;
  }

  /** Does the reply answer the last question? */
  function answersQuestion({ draft, asked }: OpenDraft<Draft>, turn: Turn): boolean {
    if (!asked || isQuestionMessage(turn.typedText) || beginsWithCommand(turn.typedText)) return false;
    const merged = kind.merge(draft, turn);
    return asked === UNKNOWN_NAME ? !isSameData(merged, draft) : kind.missing(merged) !== asked;
  }

  function changes({ typedText, session }: Turn): boolean {
    const { rest } = readReplyOpening(typedText);
    const reply = collapseWhitespace(removeChangeWord(rest));
    const open = kind.adjusts && openIn(session);
    if (open && [reply, rest].some((each) => kind.adjusts?.(open.draft, each))) return true;
    const isChange = changing.test(reply) && !isQuestionMessage(reply) && !beginsWithRequest(reply);
    return (
      isChange ||
      isDeleteNoteRequest(reply) ||
      isNoteRequest(reply) ||
      isAmountChange(typedText) ||
      mentionsAmountShare(reply) ||
      alone?.test(reply.replace(/[.!]+$/, '')) === true
    );
  }

  async function answer(asked: Turn): Promise<AssistantTurnResult | null> {
    const turn = reworded(asked, standardizeMoneyWords);
    const open = openIn(turn.session);
    const start = open ? null : startOf(turn);
    if (!open && !start) return null;
    const refusal = missingPermissionMessage(turn, modules, readMoneyTexts(kind, open?.draft ?? null));
    if (refusal) return { message: refusal, session: keepOnlyParentDrafts(turn.session) };
    if (!open) return start && (await readOrder(start)).answer(start.session, asked.typedText);
    return answerOpen(open, turn, asked.typedText);
  }

  /**
   * "Lipa nusu NMB" (pay half, NMB) has no amount of its own, so it goes on with the open draft. Returns the reply
   * without its verb.
   */
  function withoutOwnVerb(turn: Turn): string {
    const rest = ownVerb ? turn.typedText.replace(ownVerb, '') : turn.typedText;
    return rest !== turn.typedText && !kind.starts(turn) && readMentionedAmounts(rest).length === 0 ? rest : '';
  }

  async function draftOf({ frame, filled }: FrameMatch, turn: Turn): Promise<Draft | null> {
    const meant = kind.frames?.find((each) => each === frame);
    return (await meant?.draft(filled, turn)) ?? null;
  }

  return {
    slot,
    modules,
    isStart: (turn) => startOf(reworded(turn, standardizeMoneyWords)) !== null,
    changes: (_, turn) => changes(reworded(turn, standardizeMoneyWords)),
    belongsToDraft(_, asked) {
      const turn = reworded(asked, standardizeMoneyWords);
      const open = openIn(turn.session);
      const { typedText } = turn;
      if (!open) return false;
      if (typedText === '' || readYesOrNo(typedText) !== null || changes(turn)) return true;
      const { answer, rest } = readReplyOpening(typedText);
      if (answer && !beginsWithCommand(rest)) return true;
      return answersQuestion(open, turn);
    },
    async takes(asked) {
      const turn = reworded(asked, standardizeMoneyWords);
      const open = openIn(turn.session);
      const isCorrection = EDIT_VERBS.test(turn.typedText) || readCorrection(turn.typedText).denied !== '';
      // "Kulipa vibarua" (to pay day labourers) is a note for the open draft.
      const note = open && SAYS_WHAT_FOR.test(removeYesOrNo(asked)) ? readNoteReply(removeYesOrNo(asked), open) : null;
      if (note) return answer({ ...asked, typedText: note, normalizedText: note });
      if (open && readShareAmounts(removeYesOrNo(asked), open.draft).length > 0) return answer(asked);
      if (open && kind.frames && (await isCancellationWithReason(asked.typedText, open.draft, turn)))
        return answer(asked);
      const isOther = beginsWithCommand(turn.typedText) && !isCorrection && !changes(turn);
      const goesOn = isOther ? withoutOwnVerb(turn) : '';
      if (open && asksAboutDraft(turn.typedText, open.draft))
        return answer({ ...asked, typedText: '', normalizedText: '' });
      if (!open || isQuestionMessage(turn.typedText)) return null;
      if (isOther && !goesOn) return (await readReplyByPieces(kind, open.draft, turn)) ? answer(asked) : null;
      const reply = goesOn || removeYesOrNo(turn);
      const [share = reply] = await replaceNamedShare(reply, open.draft, turn);
      const isMeant =
        (await kind.own?.(open.draft, turn)) ||
        (await readReply(open.draft, { ...turn, typedText: share, normalizedText: share })).isTaken;
      return isMeant ? answer(goesOn ? { ...asked, typedText: goesOn, normalizedText: goesOn } : asked) : null;
    },
    answer,
    openIn: (session) => openIn(session)?.draft ?? null,
    readOrder,
    fitsOf: (order) => (kind.frames ?? []).flatMap((frame) => findFrameMatches(order, frame)),
    isInBooks: async (fit, turn) => (await draftOf(fit, turn)) !== null,
    async answerFit(fit, turn, message = turn.typedText) {
      const refusal = missingPermissionMessage(turn, modules, readMoneyTexts(kind, null));
      if (refusal) return { message: refusal, session: keepOnlyParentDrafts(turn.session) };
      const draft = await draftOf(fit, turn);
      if (!draft) return null;
      const told = await markImportantNames(readings, fit.told.map(buildIgnoredWords), { turn, draft });
      const clauses = message === turn.typedText ? [] : await findIgnoredParts(readings, message, { turn, draft });
      return goOn(draft, turn, null, [...clauses, ...told]);
    },
    takeSlip:
      takeSlip &&
      ((turn, slip, uri, key = slipKey(slip)) => {
        const open = openIn(turn.session);
        const slips = open?.slips ?? [];
        if (key && slips.includes(key)) return turn.session;
        const draft = takeSlip(open?.draft ?? kind.start(turn), slip, uri);
        if (open && (open.booked.length > 0 || drafts.isBeside(open, draft))) return turn.session;
        return drafts.holding(turn.session, {
          draft,
          id: drafts.idOf(open, draft),
          asked: '',
          isWaiting: false,
          booked: [],
          slips: key ? [...slips, key] : slips,
          papers: open?.papers,
        });
      }),
    again(booked, name, turn) {
      const words = `${kind.isFor} ${name}`;
      return kind.isFor
        ? this.goOn(kind.merge(kind.read(booked), { ...turn, typedText: words, normalizedText: words }), turn)
        : null;
    },
    like(booked, turn) {
      const before = { ...booked, reference: undefined, slipUri: undefined };
      return this.goOn(kind.merge(kind.read(before), turn), turn);
    },
    async likeInPieces(booked, turn) {
      const before = kind.read({ ...booked, reference: undefined, slipUri: undefined });
      const read = await readReplyByPieces(kind, before, turn);
      return read && this.goOn(read.merged, turn);
    },
    async goOn(draft, turn) {
      const result = await goOn(draft, turn, openIn(turn.session));
      return result ?? { message: readMoneyTexts(kind, draft).failed, session: turn.session };
    },
  };
}

const ASKED_OF_DRAFT =
  'je, gani, nani, ngapi, nini, ipi, lini, wapi, tena, kweli, what, which, who, whom, how, much, when, where, again, ' +
  'akaunti, account, benk, bank, supplier, mmiliki, owner, tarehe, siku, date, day, kutoka, kwenda, from, to, inatoka, inaenda, ' +
  'itatoka, itaenda, umeweka, umeandika, nimeweka, nimeandika, does, did, will, was, have, left, remain, remaining, baki, itabaki, atabaki, inabaki, come, go, going, you, i, put, write';

/** A reply that says what the money is for: "kulipa vibarua" (to pay day labourers). */
const SAYS_WHAT_FOR = /^(?:ku\p{L}{3}|i?andik[ae]\s)/iu;

/** True for questions that the summary answers, such as "hii inatoka akaunti gani?" (which account is this from?). */
function asksAboutDraft(words: string, draft: JsonRecord): boolean {
  return (
    isQuestionMessage(words) && findUnexplainedWords(words, { result: draft, vocabulary: ASKED_OF_DRAFT }).length === 0
  );
}

function reworded(turn: Turn, change: (words: string) => string): Turn {
  return { ...turn, typedText: change(turn.typedText), normalizedText: change(turn.normalizedText) };
}
