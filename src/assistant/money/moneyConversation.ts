import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';
import { normTruckPlate } from '@/records/trucks/plates';

import { beginsWithCommand, beginsWithRequest } from '../language/commandWords';
import { atStart, tidy, wholly } from '../language/phrases';
import { hasQuestionWord, namesSeveral } from '../language/questionTests';
import { withWholePlates } from '../lists/wholePlates';
import { withoutTerm } from '../reading/leavesOut';
import { asMeant, withAmountLast } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readAnswer, readOpening } from '../reading/readAnswer';
import { readReplyAmount } from '../reading/readReplyAmount';
import { platesIn } from '../reading/readReplyPlate';
import { verbForms } from '../reading/verbStems';
import { type LeftWords, leftOver, turnsRound } from '../reading/wordAccount';
import type { Conversation } from '../turn/conversation';
import { type DraftSlot, onlyOpenWork } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { withoutJoint } from './additions';
import { askedOfDraft } from './askedOfDraft';
import { changesAmount, clearsNote, readCorrection, withoutChangeWord, withoutSending } from './corrections';
import { partyNames } from './knownNames';
import type { MoneyKind } from './moneyKind';
import { notesIn, readingsOf } from './moneyReadings';
import { moneyRefusal } from './moneyRights';
import { type Fit, fitsOf } from './order-frame/fitting';
import type { OrderInPieces } from './order-frame/pieces';
import { OF_WHOLE, readOrderInPieces } from './order-frame/readOrder';
import { asTold, replyInPieces } from './order-frame/replyInPieces';
import { withOwnerNamed } from './personal/ownerOfTruck';
import { EDITS, type ReadReply, replyReader } from './readReply';
import { amountsIn, inShort, namesShare, withMillionsMeant, withoutAmountShown } from './shareOfAmount';
import { withRateMeant } from './slips/slipsOfDraft';
import { nameNotIn } from './talk/clauseFacts';
import { clausesOf } from './talk/clausesOf';
import { endingsOf } from './talk/endings';
import { endsAfterAll } from './talk/endsAfterAll';
import { isClearChange } from './talk/hearChange';
import { A_NAME, heldDrafts, type Open, WHAT_IS_RIGHT } from './talk/heldDrafts';
import { paragraphs, textsOf } from './talk/moneyTexts';
import { withNamesHeld } from './talk/namesNoted';
import { nextStepOf } from './talk/nextStep';
import { asksToNote, asNote, beginsWithGoods } from './talk/notedReply';
import { orderReader, type ReadOrder } from './talk/orderReader';
import { figuresLeft, passedOver, phrasesLeft, withNamesWeighed } from './talk/passedOver';
import { plainReplyReader } from './talk/plainReply';
import { replyAnswers } from './talk/replies';
import { clauseNotIn, replyInClauses } from './talk/replyInClauses';
import { restOf, shareBeside } from './talk/restOfReply';
import { withNamesSwapped } from './talk/swappedNames';
import { withSomeHeldBack, withTruckNamed, withTrucksMeant } from './talk/trucksMeant';
import { asksOfPaid, asksWhatWillBeLeft, linesAsked, tellOfPaid } from './talk/whatIsLeft';
import { deniesMoney, wrongFieldsIn } from './talk/wrongFields';

export interface MoneyConversation<Draft> extends Conversation<unknown> {
  readonly slot: DraftSlot;
  /** Where such records are looked up. */
  readonly modules: readonly string[];
  /** The open draft, if there is one. */
  openIn(session: AssistantSession): Draft | null;
  /**
   * Lays a slip into the open draft, or into a new one. A turn without words then asks on, or sums up. The session stays
   * the same when the draft has that slip already, or may not change any more.
   */
  takeSlip?(turn: Turn, slip: SlipHints, uri: string, key?: string | null): AssistantSession;
  /** Is what comes besides the open draft a part of it? Else it is an order of its own. */
  joins(turn: Turn): Promise<boolean>;
  readOrder(turn: Turn): Promise<ReadOrder>;
  /** An order in pieces, in each way that this kind can have it: the best first. */
  fitsOf(order: OrderInPieces): readonly Fit[];
  /** Do the books have what the order is about? */
  isInBooks(fit: Fit, turn: Turn): Promise<boolean>;
  /**
   * Asks on, or sums up. Of the message as it was typed, the reply names what the order has passed over. A share is that
   * of the whole which the books tell: "nusu".
   */
  answerFit(fit: Fit, turn: Turn, message?: string, share?: string): Promise<AssistantTurnResult | null>;
  /** The same as was booked before, but for somebody else: null where the kind is for nobody. */
  again(booked: JsonRecord, name: string, turn: Turn): Promise<AssistantTurnResult> | null;
  /** What was booked before with what a text says in its place: "8000 nyingine ya bahasha". */
  like(booked: JsonRecord, turn: Turn): Promise<AssistantTurnResult>;
  /** The same where every word has a place in it: "kwa Fundi 800k". */
  likeInPieces(booked: JsonRecord, turn: Turn): Promise<AssistantTurnResult | null>;
  /** For a draft that was filled elsewhere, such as from a statement's line: asks on, or sums up. `left` isn't in it. */
  goOn(draft: Draft, turn: Turn, left?: readonly LeftWords[]): Promise<AssistantTurnResult>;
}

/** The road that all money takes: it is filled in, named, checked, summed up, and booked after a yes. */
export function moneyConversation<Draft extends JsonRecord>(kind: MoneyKind<Draft>): MoneyConversation<Draft> {
  const { slot, modules, takeSlip } = kind;
  const changing = atStart(kind.changeWords.join(','));
  const alone = kind.loneWords && wholly(kind.loneWords.join(','));
  const ownVerb = kind.verbs ? new RegExp(`^${verbForms(kind.verbs)}\\s+`, 'i') : null;
  const drafts = heldDrafts(kind);
  const { openIn } = drafts;
  const readings = readingsOf(kind);
  const readWords = replyReader(kind, readings);
  const hasClauses = (turn: Turn) => kind.frames !== undefined && clausesOf(turn.words).length > 1;
  /** "Fuel float, generator ya yard" gives what was asked for, and says what for, as the order itself could have. */
  async function restOfOrder(draft: Draft, turn: Turn): Promise<ReadReply<Draft> | null> {
    const lacking = kind.missing(draft);
    if (lacking === null || Object.keys(notesIn(draft)).length > 0) return null;
    const read = await replyInPieces(kind, draft, turn, { mayNote: true });
    const isNoted = read !== null && Object.keys(notesIn(read.merged)).length > 0;
    return isNoted && kind.missing(read.merged) !== lacking ? read : null;
  }
  /** Each clause of a reply by itself: whoever reads them as one may take the first and lose the others. */
  const readClauses = async (draft: Draft, turn: Turn) =>
    (await restOfOrder(draft, turn)) ?? (hasClauses(turn) ? replyInClauses(kind, draft, turn, readWords) : null);
  /** By its clauses, else in the words of the kind, then by what the records know of its pieces. */
  const readReply: typeof readWords = async (draft, turn) => {
    const inClauses = await readClauses(draft, turn);
    if (inClauses) return inClauses;
    const read = await readWords(draft, turn);
    if (!kind.frames) return read;
    const leaves = (words: string) => readings.leaves(words, read.merged);
    const unheard = read.isTaken ? await clauseNotIn(read.merged, draft, turn, leaves) : null;
    const missed = (isTypedEnough: boolean) => (read.isTaken ? nameNotIn(read.merged, read.turn, isTypedEnough) : null);
    // "Operations" is no note of a revenue, but where it went; so it is in "550k operations".
    if (!unheard && isClearChange(read, draft) && !(await missed(false))) return read;
    const inPieces = await replyInPieces(kind, draft, turn);
    if (inPieces) return inPieces;
    const left = (await missed(true)) ?? [];
    const whole = { ...read, left: [...read.left, left, unheard ?? []].flat() };
    const isWhole = read.isTaken && whole.left.length === 0 && read.ways.length === 0;
    return (isWhole || hasClauses(turn) ? null : await replyInClauses(kind, draft, turn, readWords)) ?? whole;
  };
  const goOn = nextStepOf(kind, drafts);
  const holdNames = withNamesHeld(drafts, goOn);
  const readOrder = orderReader(kind, readings, drafts, goOn);
  const readPlainReply = plainReplyReader(kind, readings, readReply);
  const answerOpen = replyAnswers({
    kind,
    drafts,
    readings,
    readReply,
    readClauses,
    readPlainReply,
    goOn,
    endings: endingsOf(kind, drafts),
  });

  /** The turn as it starts a draft, if it does. A question starts nothing that posts, unless it names an amount. */
  function startOf(turn: Turn): Turn | null {
    const asks = hasQuestionWord(turn.words) || namesSeveral(turn.words);
    // "Je ile transfer ya 500000 iliingia?" orders none.
    if (asks && (readReplyAmount(turn.words) === null || !beginsWithCommand(turn.words))) return null;
    return [turn, reworded(turn, withAmountLast)].find((each) => kind.starts(each)) ?? null;
  }

  /** Does the reply give what was asked for? */
  function answersQuestion({ draft, asked }: Open<Draft>, turn: Turn): boolean {
    if (!asked || hasQuestionWord(turn.words) || beginsWithCommand(turn.words)) return false;
    const merged = kind.merge(draft, turn);
    return [A_NAME, WHAT_IS_RIGHT].includes(asked) ? !isSameData(merged, draft) : kind.missing(merged) !== asked;
  }

  function changes({ words, session }: Turn): boolean {
    const { rest } = readOpening(words);
    const reply = tidy(withoutChangeWord(rest));
    const open = kind.adjusts && openIn(session);
    if (open && [reply, rest].some((each) => kind.adjusts?.(open.draft, each))) return true;
    const isChange = changing.test(reply) && !hasQuestionWord(reply) && !beginsWithRequest(reply);
    return (
      isChange ||
      clearsNote(reply) ||
      asksToNote(reply) ||
      // "Weka 4,850, benki imekata 50"
      changesAmount(clausesOf(words)[0] ?? words) ||
      namesShare(reply) ||
      alone?.test(reply.replace(/[.!]+$/, '')) === true
    );
  }

  /** As it was typed, with the trucks and the millions of an open draft that it only touches. */
  function asTyped(asked: Turn): Turn {
    const { draft, papers } = openIn(asked.session) ?? {};
    if (!draft) return asked;
    return reworded(asked, (typed) => {
      const said = typed.replace(SIGHS, '');
      const words = asked.session.isSummaryPast ? withoutOtherOne(said) : said;
      const named = withTrucksMeant(withRateMeant(words, draft, papers), draft);
      const whole = withoutTerm(withSomeHeldBack(named, draft));
      return withoutAmountShown(withMillionsMeant(whole, draft), draft);
    });
  }

  async function answer(typed: Turn): Promise<AssistantTurnResult | null> {
    const open = openIn(typed.session);
    const asked = open ? await withNamesSwapped(await withTruckNamed(asTyped(typed), open.draft), open.draft) : typed;
    const turn = reworded(asked, asMeant);
    const start = open ? null : startOf(turn);
    if (!open && !start) return null;
    const refusal = moneyRefusal(turn, modules, textsOf(kind, open?.draft ?? null));
    if (refusal) return { message: refusal, session: onlyOpenWork(turn.session) };
    if (!open && start) return holdNames(await (await readOrder(start)).answer(start.session, asked.words), {}, asked);
    if (!open) return null;
    return answerOpen(open, turn, { words: asked.words, typed: typed.words });
  }

  /** "Lipa nusu NMB" goes on with the payment that is open: without an amount, it is no order of its own. */
  function withoutOwnVerb(turn: Turn): string {
    const rest = ownVerb ? turn.words.replace(ownVerb, '') : turn.words;
    return rest !== turn.words && !kind.starts(turn) && readNamedAmounts(rest).length === 0 ? rest : '';
  }

  async function draftOf({ frame, filled }: Fit, turn: Turn): Promise<Draft | null> {
    const meant = kind.frames?.find((each) => each === frame);
    return (await meant?.draft(filled, turn)) ?? null;
  }

  return {
    slot,
    modules,
    starts: (turn) => startOf(reworded(turn, asMeant)) !== null,
    changes: (_, turn) => changes(reworded(asTyped(turn), asMeant)),
    continues(_, typed) {
      const asked = asTyped(typed);
      const turn = reworded(asked, asMeant);
      const open = openIn(turn.session);
      const { words } = turn;
      if (!open) return false;
      if (words === '' || readAnswer(words) !== null || changes(turn)) return true;
      const { says, rest } = readOpening(words);
      if (says && !beginsWithCommand(rest)) return !asksOfPaid(words);
      return answersQuestion(open, turn);
    },
    async takes(typed) {
      const asked = await withTruckNamed(asTyped(typed), openIn(typed.session)?.draft ?? {});
      const turn = reworded(asked, asMeant);
      const open = openIn(turn.session);
      const isCorrection = EDITS.test(withoutJoint(turn.words)) || readCorrection(turn.words).denied !== '';
      // "Kulipa vibarua" says what the money of a summary is for.
      const mayNote = isCorrection || SAYS_WHAT_FOR.test(restOf(asked));
      const note = open && mayNote ? asNote(restOf(asked), open, await partyNames(turn)) : null;
      if (note) return answer({ ...asked, words: note, text: note });
      // "Mgao wa wamiliki wa magari" asks for no list, where nobody has said yet what the money is for.
      if (open && beginsWithGoods(asked.words) && asNote(asked.words, open)) return answer(asked);
      const shown = open && [inShort(open.draft, restOf(asked)) ?? [], amountsIn(restOf(asked), open.draft)].flat();
      if (shown && shown.length > 0) return answer(asked);
      const isWrong =
        wrongFieldsIn(turn.words, open?.draft ?? {}).length > 0 ||
        (deniesMoney(turn.words) && !hasQuestionWord(turn.words) && !beginsWithCommand(turn.words));
      if (open && kind.frames && isWrong) return answer(asked);
      if (open && kind.frames && (await endsAfterAll(asked.words, open.draft, turn))) return answer(asked);
      if (open && (await readPlainReply(open, turn, asked.words))) return answer(asked);
      const isOther = beginsWithCommand(turn.words) && !isCorrection && !changes(turn);
      const sent = open ? withoutSending(turn.words, open.draft) : turn.words;
      const goesOn = sent !== turn.words ? sent : isOther ? withoutOwnVerb(turn) : '';
      const rest = open ? await tellOfPaid(kind, open.draft, turn) : '';
      if (rest || (open && asksAboutDraft(turn.words, open.draft))) {
        const again = await answer({ ...asked, words: '', text: '' });
        return (
          again && { ...again, message: paragraphs(rest || linesAsked(asked.words, again.message), again.message) }
        );
      }
      if (!open || hasQuestionWord(turn.words)) return null;
      if (isOther && !goesOn) return (await replyInPieces(kind, open.draft, turn)) ? answer(asked) : null;
      const reply = goesOn || restOf(turn);
      const [share = reply] = await shareBeside(reply, open.draft, turn);
      const isMeant =
        (await kind.own?.(open.draft, turn)) ||
        (await readReply(open.draft, { ...turn, words: share, text: share })).isTaken;
      return isMeant ? answer(goesOn ? { ...asked, words: goesOn, text: goesOn } : asked) : null;
    },
    answer,
    openIn: (session) => openIn(session)?.draft ?? null,
    async joins(turn) {
      const open = openIn(turn.session);
      return open !== null && (await kind.joins?.(open.draft, turn)) === true;
    },
    readOrder,
    fitsOf: (order) => (kind.frames ?? []).flatMap((frame) => fitsOf(order, frame)),
    isInBooks: async (fit, turn) => (await draftOf(fit, turn)) !== null,
    async answerFit(fit, turn, message = turn.words, share = '') {
      const refusal = moneyRefusal(turn, modules, textsOf(kind, null));
      if (refusal) return { message: refusal, session: onlyOpenWork(turn.session) };
      const whole = await draftOf(fit, turn);
      const [part] = share && whole ? amountsIn(share, whole) : [];
      if (!whole || (share && !part)) return null;
      const draft = part ? kind.merge(whole, { ...turn, words: part, text: part }) : whole;
      const [told, asides] = await Promise.all(
        [fit.told, fit.asides].map((texts) => withNamesWeighed(readings, texts.map(asTold), { turn, draft })),
      );
      const held = normTruckPlate(JSON.stringify(draft));
      // "Thomas Sabuni mwenye T 509 DUC": his truck only tells who he is.
      const token = turn.options.token ?? '';
      const order = await withOwnerNamed(await withWholePlates(turn.words, token), token);
      const isMissing = (truck: string) => !held.includes(normTruckPlate(truck));
      const clauses = message === turn.words ? [] : await passedOver(readings, message, { turn, draft });
      const besides = (asides ?? []).filter(
        ({ isNamed, text }) => isNamed || turnsRound(text) || platesIn(text).some(isMissing),
      );
      const named = [...fit.told, ...fit.filled.purposes, ...besides.map(({ text }) => text)];
      const unsaid = phrasesLeft(readings, await readOrderInPieces(turn, turn.words), draft, named);
      // "The printer ink finished": where nothing else says what the money was for, that may.
      const isOnly = fit.frame.hasReason && fit.filled.note === undefined && fit.filled.purposes.length === 0;
      const result = await goOn(draft, turn, null, [
        ...clauses,
        // Without one of several, the cost would be that of the others; a single one may only tell which invoice is meant.
        ...(fit.trucks.length > 1 ? fit.trucks.filter(isMissing) : []).map((text) => ({
          text,
          isWeighty: true,
          isPlain: false,
        })),
        ...[...(told ?? []), ...unsaid].map((each) => (isOnly ? { ...each, isMissed: true } : each)),
        ...besides,
        ...figuresLeft(readings, order.replace(OF_WHOLE, '$1'), draft)
          .filter((text) => fit.told.every((each) => !each.includes(text)))
          .map((text) => ({ ...asTold(text), isWeighty: MAY_BE_DAY.test(text) })),
      ]);
      return holdNames(result, {}, { ...turn, words: message });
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
      return kind.isFor ? this.goOn(kind.merge(kind.read(booked), { ...turn, words, text: words }), turn) : null;
    },
    like(booked, turn) {
      const before = { ...booked, reference: undefined, slipUri: undefined };
      return this.goOn(kind.merge(kind.read(before), turn), turn);
    },
    async likeInPieces(booked, turn) {
      const before = kind.read({ ...booked, reference: undefined, slipUri: undefined });
      const read = await replyInPieces(kind, before, turn);
      return read && this.goOn(read.merged, turn);
    },
    async goOn(draft, turn, left) {
      const result = await goOn(draft, turn, openIn(turn.session), left);
      return result ?? { message: textsOf(kind, draft).failed, session: turn.session };
    },
  };
}

/** "15-13", "32nd": without the day that was given, a yes would book today's. */
const MAY_BE_DAY = /^\d{1,2}(?:st|nd|rd|th|(?:[-./]\d{1,4}){1,2})$/i;

/** "Oh no, Kibaha Tyre" says no more than "no, …". */
const SIGHS = /^(?:(?:o+h+|a+h+|oops|a+i|eh|au)[\s,.!]+)+(?=(?:no|hapana)(?!\p{L}))/iu;

/** "Leave that one. Yes for 221": what was asked about in between */
const LEAVES_OTHER = new RegExp(
  wrapped`
    ^(?:(?:ok|okay|sawa)[\s,.]+)?(?:leave|skip|forget|acha|ruka|achana na)\s+(?:that|the other|hiyo|hilo|ile)
    (?:\s+(?:one|nyingine))?\s*[,.;]\s*(?=(?:yes|ndiy?o)(?!\p{L}))
  `,
  'iu',
);
/** "Yes, save the first one": what was summed up before */
const THE_FIRST =
  /(?<=(?:yes|ndiy?o)(?!\p{L}).*)\s+(?:(?:the )?(?:first|earlier) one|(?:ile )?ya (?:kwanza|awali))\W*$/iu;
/** Behind another answer, a yes only brings the summary back. */
const withoutOtherOne = (words: string) => words.replace(LEAVES_OTHER, '').replace(THE_FIRST, '');

const ASKED_OF_DRAFT =
  'je, gani, nani, ngapi, nini, ipi, lini, wapi, tena, kweli, what, which, who, whom, how, much, when, where, again, ' +
  'akaunti, account, benk, bank, supplier, mmiliki, owner, tarehe, siku, date, day, kutoka, kwenda, from, to, inatoka, inaenda, ' +
  'itatoka, itaenda, inaingia, itaingia, inalipwa, analipwa, anapata, anapokea, gets, get, paid, money, pesa, hela, umeweka, umeandika, nimeweka, nimeandika, does, did, will, was, have, come, go, going, you, i, put, write, on, one, ' +
  'hizo, hizi, za, mwezi, month, jumla, total, kiasi, sh, tsh, shilingi, yote, zote, pamoja, all, together, altogether';
/** The summary of a transfer says what its giver has left. */
const ASKED_OF_GIVER = `${ASKED_OF_DRAFT}, itabaki, itabakiwa, watabaki, watabakiwa, atabaki, atabakiwa, be, left, remain, at, in, with, after, afterwards, then, there, this, baada, baadaye`;

/** "Kulipa vibarua", "ok lakini andika taxi ya airport" */
const SAYS_WHAT_FOR = /^(?:ku\p{L}{3}|i?andik[ae]\s)/iu;

/** Where a truck is, and what an account holds */
const OF_RECORD =
  /(?<!\p{L})(?:(?:where|whose|wapi|ya nani)(?!\p{L}).*\bT \d|T \d.*(?<!\p{L})(?:wapi|ya nani)(?!\p{L})|how much(?!\p{L}).*\s(?:in|on)\s)/iu;

/** "Hii inatoka akaunti gani?": the summary says so. */
function asksAboutDraft(words: string, draft: JsonRecord): boolean {
  const isAsked = hasQuestionWord(words) && !OF_RECORD.test(words);
  const { toSupplierLabel, ...giver } = draft;
  return (
    isAsked &&
    ((askedOfDraft(words, draft) === words &&
      leftOver(words, { result: draft, vocabulary: ASKED_OF_DRAFT }).length === 0) ||
      (Boolean(toSupplierLabel) &&
        asksWhatWillBeLeft(words) &&
        leftOver(words, { result: giver, vocabulary: ASKED_OF_GIVER }).length === 0))
  );
}

function reworded(turn: Turn, change: (words: string) => string): Turn {
  return { ...turn, words: change(turn.words), text: change(turn.text) };
}
