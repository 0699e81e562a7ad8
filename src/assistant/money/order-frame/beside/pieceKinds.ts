import type { Piece } from '../pieces';

export type Pieces = readonly Piece[];
/** What was typed for a piece; nothing where there is none. */
export type TextOf = (piece: Piece | undefined) => string;

export const asPlain = ({ from, to }: Piece): Piece => ({ from, to, is: 'plain' });
export const asSmall = ({ from, to }: Piece): Piece => ({ from, to, is: 'small' });
export const isDeed = (piece: Piece | undefined) => piece?.is === 'verb' || piece?.is === 'topic';
/** What a verb or a noun of an order wants; empty for any other piece. */
export const deedOf = (piece: Piece) => (piece.is === 'verb' ? piece.sense : piece.is === 'topic' ? piece.topic : '');
export const isCost = (piece: Piece | undefined) => piece?.is === 'cost' || (piece?.is === 'name' && piece.isCost);
export const isWord = (piece: Piece | undefined) => piece?.is === 'plain' || isCost(piece);
export const isCompany = (piece: Piece | undefined) => piece?.is === 'name' && piece.named.company !== undefined;
export const isOwner = (piece: Piece | undefined) => piece?.is === 'name' && piece.named.owner !== undefined;
export const isLabelOfTruck = (piece: Piece) => piece.is === 'label' && piece.sort === 'truck';
