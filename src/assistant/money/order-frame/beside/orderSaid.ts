import type { Piece } from '../pieces';
import { isCost, isLabelOfTruck, type Pieces, type TextOf } from './pieceKinds';

/** What an order says anywhere: the same for each of its pieces. */
export interface OrderSaid {
  readonly words: string;
  readonly pieces: Pieces;
  readonly textOf: TextOf;
  has(kind: Piece['is']): boolean;
  /** Has it such a verb or noun? */
  isSaid(deed: string): boolean;
  readonly isOfTrucks: boolean;
  /** A cost of a truck that it names. */
  readonly isOfCost: boolean;
  /** That one is owed already. */
  readonly isCostPaid: boolean;
}

/** A piece, and what stands around it. */
export interface Spot {
  readonly piece: Piece;
  readonly at: number;
  readonly text: string;
  /** The pieces before it, as they are meant. */
  readonly meant: Pieces;
  readonly before: Piece | undefined;
  readonly next: Piece | undefined;
}

const isOfTruck = (piece: Piece) =>
  ['truck', 'fleet', 'leftOut'].includes(piece.is) ||
  isLabelOfTruck(piece) ||
  (piece.is === 'name' && (piece.named.company?.doubt ?? 1) < 1);

export const isDeedOf = (piece: Piece, deed: string) =>
  (piece.is === 'verb' && piece.sense === deed) || (piece.is === 'topic' && piece.topic === deed);

export function orderSaid(words: string, pieces: Pieces, textOf: TextOf): OrderSaid {
  const has = (kind: Piece['is']) => pieces.some(({ is }) => is === kind);
  const isSaid = (deed: string) => pieces.some((piece) => isDeedOf(piece, deed));
  const isOfCost = has('truck') && pieces.some(isCost);
  const isCostPaid = isOfCost && (isSaid('pay') || isSaid('debt')) && !isSaid('put');
  return { words, pieces, textOf, has, isSaid, isOfTrucks: pieces.some(isOfTruck), isOfCost, isCostPaid };
}
