import { countWord } from '@/core/money/numberWords';
import type { Piece } from '../pieces';
import { asPlain, asSmall, isCompany, isLabelOfTruck, isOwner, type Pieces, type TextOf } from './pieceKinds';

/** "Diesel ya gari" names no truck; "magari yote ya HARBO CARRIERS" does. */
export function labelOfTruck(piece: Piece, pieces: Pieces, at: number): Piece {
  const next = pieces.slice(at + 1).find((other) => !['small', 'whole', 'label', 'stop'].includes(other.is));
  if (next?.is === 'fleet' || pieces[at - 1]?.is === 'fleet') return asSmall(piece);
  // "Iweke kwenye gharama za lori" says of what kind it is.
  const [where, kind] = [pieces[at - 3], pieces[at - 2]];
  if (kind?.is === 'topic' && kind.topic === 'expense' && where?.is === 'small' && at > 3) return asSmall(piece);
  // "HARBO CARRIERS magari yote", "… trucks except T 948 DHV", but "HARBO CARRIERS gari la ofisi"
  const isAlone = next?.is === 'leftOut' || !['small', 'plain', 'cost'].includes(pieces[at + 1]?.is ?? '');
  const isBehind = isCompany(pieces[at - 1]) && isAlone;
  return next?.is === 'truck' || isCompany(next) || isBehind ? piece : asPlain(piece);
}

/** "Matairi mawili ya T 103 DQC, kila moja 550,000": each of the things that are counted, and not of the trucks. */
export function withPriceOfAll(pieces: Pieces, textOf: TextOf): Pieces {
  const isOfTrucks = pieces.filter(({ is }) => is === 'truck').length > 1 || pieces.some(({ is }) => is === 'fleet');
  const isEach = (piece: Piece) => piece.is === 'sharing' && piece.sharing === 'each' && !OF_TRUCK.test(textOf(piece));
  const counted = pieces.find((piece, at) => piece.is === 'plain' && pieces[at - 1]?.is === 'plain' && countOf(piece));
  const count = counted && countOf(counted);
  if (isOfTrucks || !count || !pieces.some(isEach)) return pieces;
  return pieces.map((piece) =>
    isEach(piece)
      ? { ...piece, is: 'sharing', sharing: 'whole' }
      : piece.is === 'amount'
        ? { ...piece, value: piece.value * count }
        : piece,
  );

  function countOf(piece: Piece): number {
    const count = countWord(textOf(piece)) ?? 0;
    return count > 1 && count < 100 ? count : 0;
  }
}

const OF_TRUCK = /gari|lori|truck|mmoja/i;

const SEVERAL = /^(?:magari|malori|trucks)$/i;

/** "Malori mawili ya Abdallah Athumani", "all three trucks" */
const SIZES = [
  /^(?:mawili|mbili|two)$/i,
  /^(?:matatu|tatu|three)$/i,
  /^(?:manne|nne|four)$/i,
  /^(?:matano|tano|five)$/i,
  /^(?:sita|six)$/i,
];
const sizeSaid = (text: string) => SIZES.findIndex((size) => size.test(text)) + 2;
const isSize = (text: string) => sizeSaid(text) > 1;

/** "Magari yote ya Mariam Shayo", "Mariam Shayo magari yake yote": not she, but her trucks are meant. */
export function withFleets(pieces: Pieces, textOf: TextOf): Pieces {
  const isMonthly = pieces.some((piece) => piece.is === 'topic' && piece.topic === 'monthly');
  // "Insurance for Mwajuma Shirima's truck, monthly cost": the only one that he has.
  const isOnlyOne = (at: number) => isMonthly && [pieces[at - 1], pieces[at + 1], pieces[at + 2]].some(isOwner);
  // "Magari yote", "gari zote", "lori tatu"
  const isMany = (piece: Piece | undefined, at: number) =>
    SEVERAL.test(textOf(piece)) || pieces[at + 1]?.is === 'whole' || isSize(textOf(pieces[at + 1]));
  const labels = pieces.flatMap((piece, at) =>
    isLabelOfTruck(piece) && (isMany(piece, at) || isOnlyOne(at)) ? at : [],
  );
  const isCount = (piece: Piece, at: number) =>
    piece.is === 'plain' && isSize(textOf(piece)) && labels.some((label) => Math.abs(label - at) < 3);
  const count = pieces.find(isCount);
  const holders = labels.flatMap((at) => {
    const isBetween = (piece: Piece) =>
      ['small', 'whole'].includes(piece.is) || piece === count || (piece.is === 'label' && piece.sort === 'owner');
    const next = pieces.slice(at + 1).find((piece) => !isBetween(piece));
    return [next, pieces[at - 1]].find((each) => isCompany(each) || isOwner(each)) ?? [];
  });
  return pieces.map((piece) => {
    // "Three trucks had tracking: T 321 DVG, …"
    const isNamed = count !== undefined && pieces.some(({ is }) => is === 'truck');
    if (isNamed && labels.some((label) => pieces[label] === piece)) return asSmall(piece);
    if (piece === count && (isNamed || holders.length > 0)) return asSmall(piece);
    if (piece.is !== 'name' || !holders.includes(piece)) return piece;
    const { company, owner } = piece.named;
    // "Magari yote ya QIM" are none of that supplier.
    if (company) return { ...piece, named: { company: { ...company, doubt: 0 } } };
    const isOne = labels.every((at) => !isMany(pieces[at], at));
    const size = count ? sizeSaid(textOf(count)) : isOne ? 1 : undefined;
    return owner ? { from: piece.from, to: piece.to, is: 'fleet', owners: owner.records, size } : piece;
  });
}
