import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { readingsOf } from '@/assistant/money/draft-changes/moneyReadings';
import { amountsIn } from '@/assistant/money/draft-changes/shareOfAmount';
import { plainReplyReader } from '@/assistant/money/talk/changes-nothing/plainReply';
import { wholeReplyReaders } from '@/assistant/money/talk/clauses/wholeReply';
import { withNamesHeld } from '@/assistant/money/talk/names-notes/namesNoted';
import { withNamesSwapped } from '@/assistant/money/talk/names-notes/swappedNames';
import { withTruckNamed } from '@/assistant/money/talk/names-notes/trucksMeant';
import { replyAnswers } from '@/assistant/money/talk/replyAnswers';
import { leftOfFit } from '@/assistant/money/talk/unheard/leftOfFit';
import type { LeftWords } from '@/assistant/reading/words-left/wordAccount';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';
import { asMeant } from '../reading/moneyWords';
import type { Conversation } from '../turn/conversation';
import { type DraftSlot, onlyOpenWork } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import type { MoneyKind } from './moneyKind';
import { type Fit, fitsOf } from './order-frame/fitting';
import type { OrderInPieces } from './order-frame/pieces';
import { replyInPieces } from './order-frame/replyInPieces';
import { endingsOf } from './talk/endings';
import { type HeldDrafts, heldDrafts } from './talk/heldDrafts';
import { messageTaker } from './talk/messageTaker';
import { messageTests } from './talk/messageTests';
import { textsOf } from './talk/moneyTexts';
import { nextStepOf } from './talk/nextStep';
import { orderReader, type ReadOrder } from './talk/orderReader';
import { type ReplySteps, saying } from './talk/replySteps';
import { reworded, saidToDraft } from './talk/saidToDraft';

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
  const { slot, modules } = kind;
  const drafts = heldDrafts(kind);
  const { openIn } = drafts;
  const readings = readingsOf(kind);
  const readers = wholeReplyReaders(kind, readings);
  const goOn = nextStepOf(kind, drafts);
  const steps: ReplySteps<Draft> = {
    kind,
    drafts,
    readings,
    ...readers,
    readPlainReply: plainReplyReader(kind, readings, readers.readReply),
    goOn,
    endings: endingsOf(kind, drafts),
  };
  const answerOpen = replyAnswers(steps);
  const readOrder = orderReader(kind, readings, drafts, goOn);
  const holdNames = withNamesHeld(drafts, goOn);
  const tests = messageTests(kind);
  const take = messageTaker(steps, tests, answer);

  function refusalFor(turn: Turn, draft: Draft | null): AssistantTurnResult | null {
    const refusal = moneyRefusal(turn, modules, textsOf(kind, draft));
    return refusal ? { message: refusal, session: onlyOpenWork(turn.session) } : null;
  }

  async function answer(typed: Turn): Promise<AssistantTurnResult | null> {
    const open = openIn(typed.session);
    if (!open) return answerOrder(typed);
    const asked = await withNamesSwapped(await withTruckNamed(saidToDraft(typed, open), open.draft), open.draft);
    const turn = reworded(asked, asMeant);
    return refusalFor(turn, open.draft) ?? answerOpen(open, turn, { words: asked.words, typed: typed.words });
  }

  async function answerOrder(typed: Turn): Promise<AssistantTurnResult | null> {
    const start = tests.startOf(reworded(typed, asMeant));
    if (!start) return null;
    const refusal = refusalFor(start, null);
    return refusal ?? holdNames(await (await readOrder(start)).answer(start.session, typed.words), {}, typed);
  }

  async function draftOf({ frame, filled }: Fit, turn: Turn): Promise<Draft | null> {
    const meant = kind.frames?.find((each) => each === frame);
    return (await meant?.draft(filled, turn)) ?? null;
  }

  return {
    slot,
    modules,
    starts: (turn) => tests.startOf(reworded(turn, asMeant)) !== null,
    changes(_, turn) {
      const open = openIn(turn.session);
      return tests.changes(open, reworded(saidToDraft(turn, open), asMeant));
    },
    continues(_, turn) {
      const open = openIn(turn.session);
      return open !== null && tests.replies(open, reworded(saidToDraft(turn, open), asMeant));
    },
    async takes(turn) {
      const open = openIn(turn.session);
      return open && take(open, saidToDraft(turn, open));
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
      const refusal = refusalFor(turn, null);
      if (refusal) return refusal;
      const whole = await draftOf(fit, turn);
      const [part] = share && whole ? amountsIn(share, whole) : [];
      if (!whole || (share && !part)) return null;
      const draft = part ? kind.merge(whole, saying(turn, part)) : whole;
      const left = await leftOfFit(readings, fit, { turn, draft }, message);
      return holdNames(await goOn(draft, turn, null, left), {}, { ...turn, words: message });
    },
    takeSlip: slipTaker(kind, drafts),
    again(booked, name, turn) {
      return kind.isFor ? this.goOn(kind.merge(kind.read(booked), saying(turn, `${kind.isFor} ${name}`)), turn) : null;
    },
    like(booked, turn) {
      return this.goOn(kind.merge(kind.read(withoutProof(booked)), turn), turn);
    },
    async likeInPieces(booked, turn) {
      const read = await replyInPieces(kind, kind.read(withoutProof(booked)), turn);
      return read && this.goOn(read.merged, turn);
    },
    async goOn(draft, turn, left) {
      const result = await goOn(draft, turn, openIn(turn.session), left);
      return result ?? { message: textsOf(kind, draft).failed, session: turn.session };
    },
  };
}

/** Another payment has a number and a slip of its own. */
const withoutProof = (booked: JsonRecord) => ({ ...booked, reference: undefined, slipUri: undefined });

function slipTaker<Draft extends JsonRecord>(
  { takeSlip, start }: MoneyKind<Draft>,
  { openIn, holding, idOf, isBeside }: HeldDrafts<Draft>,
): MoneyConversation<Draft>['takeSlip'] {
  return (
    takeSlip &&
    ((turn, slip, uri, key = slipKey(slip)) => {
      const open = openIn(turn.session);
      const slips = open?.slips ?? [];
      if (key && slips.includes(key)) return turn.session;
      const draft = takeSlip(open?.draft ?? start(turn), slip, uri);
      if (open && (open.booked.length > 0 || isBeside(open, draft))) return turn.session;
      return holding(turn.session, {
        draft,
        id: idOf(open, draft),
        asked: '',
        isWaiting: false,
        booked: [],
        slips: key ? [...slips, key] : slips,
        papers: open?.papers,
      });
    })
  );
}
