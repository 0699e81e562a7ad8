import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';

import type { Turn } from '../../turn/turn';
import { readCorrection } from '../corrections';
import type { MoneyKind } from '../moneyKind';
import type { ReadReply } from '../readReply';
import { fitsOf } from './fitting';
import type { Filled, OrderFrame } from './orderFrame';
import type { OrderInPieces } from './pieces';
import { readOrderInPieces } from './readOrder';

const NOTHING: Filled = { parties: {}, isWhole: false, trucks: [], purposes: [] };
/** They say that something else takes the place of what was there. */
const INSTEAD = /\b(?:badala yake|instead|ilikuwa|ilikua|it was)\b/gi;
const ANY_DEED = [
  ...(['take', 'spend', 'pay', 'give', 'move', 'put', 'reduce', 'earn'] as const),
  ...(['withdrawal', 'transfer', 'topup', 'balance', 'expense'] as const),
];
/** What may speak against a reply, and how much worse any other way to read it has to be. */
const [MOST, CLEARLY] = [1.1, 0.5];

/** What a reply fills in an open draft, if every word of it has a place there: "operations", "lipa 200k tu kwa sasa". */
function filledBy(order: OrderInPieces, frame: OrderFrame<unknown>): Filled | null {
  const { pieces } = order;
  const hasDeed = pieces.some(({ is }) => is === 'verb' || is === 'topic');
  const isOther = hasDeed && ['amount', 'name'].every((each) => pieces.some(({ is }) => is === each));
  // "Toa 50000 CRDB" is an order of its own.
  if (
    isOther ||
    order.note !== null ||
    pieces.some(({ is }) => is === 'turn' || is === 'condition' || is === 'denial')
  ) {
    return null;
  }
  const slots = Object.fromEntries(
    Object.entries(frame.slots).map(([name, slot]) => [name, { ...slot, isKey: undefined }]),
  );
  const open = { ...frame, slots, needs: [], needsDeed: undefined, besides: ANY_DEED };
  const [best, next] = fitsOf(order, open)
    .filter(({ told, filled, weight }) => weight.against <= MOST && told.length === 0 && filled.purposes.length === 0)
    .toSorted((a, b) => a.weight.sum - b.weight.sum);
  return best && !(next && next.weight.sum - best.weight.sum < CLEARLY) ? best.filled : null;
}

/** The open draft with what a reply puts into its slots; null where the reply says anything else. */
export async function replyInPieces<Draft extends JsonRecord>(
  { frames = [] }: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
): Promise<ReadReply<Draft> | null> {
  const frame = frames.find(({ isOf }) => isOf?.(draft) ?? true);
  const words = readCorrection(turn.words).meant.replace(INSTEAD, ' ').trim();
  const order = frame && words ? await readOrderInPieces({ ...turn, words }, words).catch(() => null) : null;
  const filled = order && frame ? filledBy(order, frame) : null;
  const draftOf = frame?.reply ?? frame?.draft;
  // Dollars may need another account, too.
  if (!filled || !draftOf || (filled.amount?.currency === 'USD' && !frame?.reply)) return null;
  const [said, unsaid] = [await draftOf(filled, turn), await draftOf(NOTHING, turn)];
  const isNew = (field: string) => !(unsaid && field in unsaid) || !isSameData(said?.[field], unsaid[field]);
  const isNamed = (field: string) => field.endsWith('Id') && isNew(field.replace(/Id$/, 'Label'));
  // A new name never keeps the record of the one before: it is looked up like any that is typed, with its currency.
  const changes = Object.keys(said ?? {})
    .filter((field) => field !== 'currency' && (isNew(field) || isNamed(field)))
    .map((field) => [field, isNamed(field) ? undefined : said?.[field]]);
  const merged: Draft = { ...draft, ...Object.fromEntries(changes) };
  return unsaid && changes.length > 0 && !isSameData(merged, draft)
    ? { merged, turn, left: [], isTaken: true, isMissed: false, ways: [] }
    : null;
}
