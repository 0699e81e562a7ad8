import { asTheRightOne, readCorrection } from '@/assistant/money/draft-changes/corrections';
import type { ReadReply } from '@/assistant/money/draft-changes/readReply';
import { amountsIn, inShort, numberCorrected } from '@/assistant/money/draft-changes/shareOfAmount';
import type { MoneyKind } from '@/assistant/money/moneyKind';
import { partyNames } from '@/assistant/money/names/knownNames';
import { asTold } from '@/assistant/money/order-frame/replyInPieces';
import { keepsWrong } from '@/assistant/money/talk/names-notes/wrongFields';
import type { LeftWords } from '@/assistant/reading/words-left/wordAccount';
import type { Turn } from '@/assistant/turn/turn';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { holds, idsOf, isRemark, piecesIn } from './clauseFacts';
import { clausesOf } from './clausesOf';
import { hearChange, hearOwn } from './hearChange';
import { type Heard, type Reply, UNCLEAR, withLeft } from './heard';
import { DENIES, hearDenial, hearTold, saysNoMore } from './hearTold';

/** "400k kwanza, 200k kesho": the rest is for another day. */
const IS_LATER = new RegExp(
  wrapped`
    (?:\d|(?:other|second|nyingine|(?:ili|zili)(?:yo|zo)baki|rest|remaining|balance)(?!\p{L})).*\s
    (?:kesho|baadaye|badae|(?:wiki|mwezi) (?:ijayo|ujao)|tomorrow|later|next (?:week|month))\W*$
  `,
  'iu',
);

type Leaves = (words: string) => readonly LeftWords[];

/** A clause that a reply, read as one, hasn't put into the draft: no yes may pass it by. */
export async function clauseNotIn(
  now: JsonRecord,
  before: JsonRecord,
  turn: Turn,
  leaves: Leaves,
): Promise<LeftWords | null> {
  const clauses = clausesOf(turn.words);
  for (const clause of clauses.length > 1 ? clauses : []) {
    const isDenial = DENIES.test(clause) && !readCorrection(clause).denied;
    const ids = isDenial ? (await piecesIn(clause.replace(DENIES, ''), turn)).pieces.flatMap(idsOf) : [];
    const isHeard =
      isDenial ||
      leaves(clause).length === 0 ||
      (await isRemark(clause, before, turn)) ||
      (await isRemark(clause, now, turn));
    if (!isHeard || holds(now, ids)) return { text: clause, isWeighty: true, isPlain: false };
  }
  return null;
}

/** "Tumelipa nusu tu, weka hiyo nusu" halves it once. */
const isShareTaken = (clause: string, draft: JsonRecord, merged: JsonRecord) =>
  merged.amount !== draft.amount && !/\d/.test(clause) && amountsIn(clause, draft).includes(`kiasi ${merged.amount}`);

/** "3.5 please, and put yesterday's date on it": a clause in words that say by themselves what changes. */
function inFull(typed: string, rightOne: string, merged: JsonRecord): string {
  const [share, another] = amountsIn(rightOne, merged);
  return (
    (another ? null : share) ??
    numberCorrected(merged, rightOne) ??
    inShort(merged, rightOne === typed ? rightOne : `ni ${rightOne}`) ??
    rightOne
  );
}

async function hearClause<Draft extends JsonRecord>(
  typed: string,
  heard: Heard<Draft>,
  reply: Reply<Draft>,
): Promise<Heard<Draft> | typeof UNCLEAR> {
  const { draft, turn } = reply;
  const rightOne = asTheRightOne(typed);
  if (saysNoMore(rightOne, reply)) return heard;
  if (IS_LATER.test(rightOne) && !isSameData(heard.merged, draft)) return withLeft(heard, asTold(rightOne));
  if (isShareTaken(rightOne, draft, heard.merged)) return heard;
  const clause = inFull(typed, rightOne, heard.merged);
  const denial = await hearDenial(clause, heard, reply);
  if (denial) return denial;
  const order = await piecesIn(clause, turn);
  const now = { ...heard, before: order.pieces.flatMap(idsOf) };
  return (
    hearTold(clause, order, now, reply) ?? (await hearOwn(clause, now, reply)) ?? (await hearChange(clause, now, reply))
  );
}

const NOTHING_HEARD = {
  left: [],
  denied: [],
  before: [],
  isLeftAlone: false,
  wrong: [],
  notes: [],
  saysNote: false,
  confirms: false,
};

/** A reply of several clauses, each of which changes the draft, says what the money is for, or only tells why. */
export async function replyInClauses<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
  readWords: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft>>,
): Promise<ReadReply<Draft> | null> {
  const clauses = clausesOf(turn.words);
  const names = await partyNames(turn);
  const reply = { kind, draft, turn, clauses, isSeveral: clauses.length > 1, names, readWords };
  let heard: Heard<Draft> = { merged: draft, ...NOTHING_HEARD };
  for (const clause of clauses) {
    const next = await hearClause(clause, heard, reply);
    if (next === UNCLEAR) return null;
    heard = next;
  }
  const { merged, left, denied, isLeftAlone, wrong, notes, saysNote, confirms } = heard;
  // Whom else it shall be has to be said: no other way to read the reply may find somebody in it.
  if (isLeftAlone && holds(merged, denied))
    return { merged: draft, turn, left: [], isTaken: false, isMissed: true, ways: [] };
  // "Toa kwenye salio lao. Ni ile ya mwezi huu", where both are shown
  if (confirms && isSameData(merged, draft) && denied.length + wrong.length === 0)
    return { merged: draft, turn, left, isTaken: false, isMissed: false, ways: [] };
  // "Sio Kibaha" has to say who it is.
  const isLeft = wrong.some((clause) => keepsWrong(clause, draft, merged));
  if (holds(merged, denied) || isSameData(merged, draft) || isLeft) return null;
  const note = notes.filter(Boolean).join('\n');
  return { merged, turn, left, isTaken: true, isMissed: false, ways: [], saysNote, note };
}
