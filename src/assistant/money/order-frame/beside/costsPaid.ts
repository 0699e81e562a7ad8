import type { Piece } from '../pieces';
import { asSmall, isCost, type Pieces, type TextOf } from './pieceKinds';

export const PAYMENT = /^(?:payments?|malipo)$/i;
const PART_OF_IT = /^(?:part|partial|sehemu)$/i;
/** Beside any other deed a payment is only what the money is for: "toa 100k operations, malipo ya bima ya …". */
const MAY_PAY_COST: readonly string[] = ['put', 'make', 'pay', 'monthly', 'expense', 'debt'];

/** "Make a part payment of 150,000 on the T 919 DBP service contract" pays what is owed, and is no cost of its own. */
export function withCostsPaid(pieces: Pieces, textOf: TextOf): Pieces {
  const isOther = (piece: Piece) =>
    (piece.is === 'verb' && !MAY_PAY_COST.includes(piece.sense)) ||
    (piece.is === 'topic' && !MAY_PAY_COST.includes(piece.topic));
  const isPayment = (piece: Piece | undefined) => PAYMENT.test(textOf(piece));
  const isPartOfIt = (piece: Piece, at: number) =>
    PART_OF_IT.test(textOf(piece)) && pieces.slice(Math.max(at - 2, 0), at + 3).some(isPayment);
  // "T 281 DWZ service, part payment 100,000": whatever it is called, it is owed.
  const isOwed = pieces.some(isCost) || pieces.some(isPartOfIt);
  if (!pieces.some(({ is }) => is === 'truck') || !isOwed || pieces.some(isOther)) return pieces;
  return pieces.map((piece, at) => {
    // Where nothing is owed, it is a new cost all the same.
    if (isPayment(piece)) return { from: piece.from, to: piece.to, is: 'topic', topic: 'debt' };
    const isPart = isPartOfIt(piece, at);
    // "Weka malipo ya …"
    const isRecorded = piece.is === 'verb' && piece.sense === 'put' && pieces.slice(at + 1, at + 4).some(isPayment);
    return isPart || isRecorded ? asSmall(piece) : piece;
  });
}
