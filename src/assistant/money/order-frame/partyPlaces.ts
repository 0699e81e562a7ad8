import type { Sense, Side, Topic } from './orderWords';
import type { Piece } from './pieces';
import { JOINS } from './purposes';
import type { Sort } from './recordNames';

type NamePiece = Extract<Piece, { is: 'name' }>;

/** A name with what stands around it. */
export interface PartyPlace {
  readonly piece: NamePiece;
  /** "Kutoka NMB" */
  readonly side: Side | null;
  /** What a verb or the order of the names makes of it, where no word says so: "punguza Isaka". */
  readonly hint: Side | null;
  /** "Supplier Mizani" */
  readonly label: Sort | null;
  /** "Fundi wa Gurudumu", "ada ya shule ya Agnes Maro": it tells whose thing the words before are. */
  readonly isJoined: boolean;
  /** Other words that say something stand right beside it. */
  readonly isBeside: boolean;
}

/** A party behind one of these gets the money, or gives it. */
const BEHIND: Partial<Record<Sense | Topic, Side>> = {
  give: 'to',
  put: 'to',
  pay: 'to',
  topup: 'to',
  take: 'from',
  reduce: 'from',
  move: 'from',
  transfer: 'from',
};
/** "SELCOM ipe PUMA", "Gurudumu ongeza 2m" */
const BEFORE: Partial<Record<Sense | Topic, Side>> = {
  give: 'from',
  put: 'to',
  topup: 'to',
  take: 'from',
  reduce: 'from',
};

/** "Ulinzi wachukue 700k": they get it. */
const SHALL_TAKE = /^(?:a|wa)(?!ta)\p{L}+e$/iu;

const isWord = (piece: Piece | undefined) => piece?.is === 'plain' || piece?.is === 'cost';
const deedOf = (piece: Piece) => (piece.is === 'verb' ? piece.sense : piece.is === 'topic' ? piece.topic : null);

export function partyPlacesIn(words: string, pieces: readonly Piece[]): readonly PartyPlace[] {
  const textOf = ({ from, to }: Piece) => words.slice(from, to);
  const hasDeed = (between: readonly Piece[], sides: typeof BEHIND) => {
    const deeds = between.flatMap((piece) => deedOf(piece) ?? []);
    return deeds.map((deed) => sides[deed]).findLast(Boolean) ?? null;
  };
  return pieces.flatMap((piece, at) => {
    if (piece.is !== 'name') return [];
    let first = at - 1;
    let [side, label]: [Side | null, Sort | null] = [null, null];
    for (; first >= 0; first -= 1) {
      const before = pieces[first];
      if (before?.is === 'side') side = before.side;
      else if (before?.is === 'label' && before.sort !== 'truck') label ??= before.sort;
      else if (before?.is !== 'small' && !(before?.is === 'topic' && before.topic === 'balance')) break;
      if (side) break;
    }
    const next = pieces[at + 1];
    // "Fundi > Iringa", "Fundi kwenda Iringa"
    if (!side && next?.is === 'side' && next.side === 'to') side = 'from';
    const lastName = pieces.findLastIndex((each, index) => index < at && each.is === 'name');
    const nextName = pieces.findIndex((each, index) => index > at && each.is === 'name');
    const before = hasDeed(pieces.slice(lastName + 1, at), BEHIND);
    const takesIt = next?.is === 'verb' && next.sense === 'take' && SHALL_TAKE.test(textOf(next));
    const behind = takesIt
      ? 'to'
      : hasDeed(pieces.slice(at + 1, nextName < 0 ? undefined : nextName).slice(0, 2), BEFORE);
    const joint = pieces[at - 1];
    const isJoined =
      (joint?.is === 'small' || joint?.is === 'sake') &&
      JOINS.test(textOf(joint)) &&
      (isWord(pieces[at - 2]) || (pieces[at - 2]?.is === 'amount' && /^(?:ya|za|for)$/i.test(textOf(joint))));
    const isListed = next?.is === 'small' && JOINS.test(textOf(next)) && isWord(pieces[at + 2]);
    // "Kununua sabuni"
    const isBought = joint?.is === 'verb' && /^ku/i.test(textOf(joint)) && at > 1;
    const isBeside = isWord(joint) || isWord(next) || isJoined || isListed || isBought;
    return { piece, side, label, hint: before ?? behind, isJoined, isBeside };
  });
}
