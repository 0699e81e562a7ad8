import { notesIn, type Readings } from '@/assistant/money/draft-changes/moneyReadings';
import { type ReadReply, replyReader } from '@/assistant/money/draft-changes/readReply';
import type { MoneyKind } from '@/assistant/money/moneyKind';
import { replyInPieces } from '@/assistant/money/order-frame/replyInPieces';
import type { ReplySteps } from '@/assistant/money/talk/replySteps';
import type { Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { nameNotIn } from './clauseFacts';
import { clausesOf } from './clausesOf';
import { isClearChange } from './hearChange';
import { clauseNotIn, replyInClauses } from './replyInClauses';

/** Reads all that a reply says to an open draft. */
export function wholeReplyReaders<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  readings: Readings<Draft>,
): Pick<ReplySteps<Draft>, 'readReply' | 'readClauses'> {
  const readWords = replyReader(kind, readings);
  const hasClauses = (turn: Turn) => kind.frames !== undefined && clausesOf(turn.words).length > 1;

  /** Each clause of a reply by itself: whoever reads them as one may take the first and lose the others. */
  const readClauses = async (draft: Draft, turn: Turn) =>
    (await restOfOrder(kind, draft, turn)) ?? (hasClauses(turn) ? replyInClauses(kind, draft, turn, readWords) : null);

  /** By its clauses, else in the words of the kind, then by what the records know of its pieces. */
  async function readReply(draft: Draft, turn: Turn): Promise<ReadReply<Draft>> {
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
  }

  return { readReply, readClauses };
}

/** "Fuel float, generator ya yard" gives what was asked for, and says what for, as the order itself could have. */
async function restOfOrder<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
): Promise<ReadReply<Draft> | null> {
  const lacking = kind.missing(draft);
  if (lacking === null || Object.keys(notesIn(draft)).length > 0) return null;
  const read = await replyInPieces(kind, draft, turn, { mayNote: true });
  const isNoted = read !== null && Object.keys(notesIn(read.merged)).length > 0;
  return isNoted && kind.missing(read.merged) !== lacking ? read : null;
}
