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
  /** "Mizani wapewe 1m": they are several, and no work that is paid for. */
  readonly isCompany: boolean;
  /** "Supplier Mizani" */
  readonly label: Sort | null;
  /** "Fundi wa Gurudumu", "ada ya shule ya Agnes Maro": it tells whose thing the words before are. */
  readonly isJoined: boolean;
  /** Other words that say something stand right beside it. */
  readonly isBeside: boolean;
}

type Sides = Partial<Record<Sense | Topic, Side>>;
/** Whoever stands behind one of these gets the money, or gives it. */
const BEHIND: Sides = {
  ...{ give: 'to', put: 'to', pay: 'to', topup: 'to' },
  ...{ take: 'from', reduce: 'from', move: 'from', transfer: 'from' },
};
/** "SELCOM ipe PUMA", "Gurudumu ongeza 2m" */
const BEFORE: Sides = { give: 'from', put: 'to', topup: 'to', take: 'from', reduce: 'from' };
/** "Mizani wapewe 1m", "Ulinzi wachukue 700k": they get it. */
const GET_IT = /^wa(?!ta)\p{L}+(?:we|(?<=chuku)e)$/iu;
/** "Rusumo wamebakiwa na nyingi", "Mpaka needs dollars": no town does so. */
const IS_OF_PEOPLE = /^(?:wa(?:me|na|li)\p{L}+|needs?|wants?)(?!\p{L})/iu;
export const isOfPeople = (behind: string) => IS_OF_PEOPLE.test(behind);
/** "Kibaha watoe 900k kwa Gurudumu": whoever stands behind gets it. */
const GIVES = /^(?:wa|a|i)(?:me|li)?to[ae]$/i;
/** "Gurudumu ahamishie Kibaha 3m" */
const GIVES_THEM = /^(?:wa|a)(?:me|li|na)?\p{L}{3,}(?:i|e)[ae]$/iu;

type Pieces = readonly Piece[];

const isWord = (piece: Piece | undefined) => piece?.is === 'plain' || piece?.is === 'cost';
const isJoint = (piece: Piece | undefined) => piece?.is === 'small' || piece?.is === 'sake';

function sideIn(pieces: Pieces, sides: Sides): Side | null {
  const deeds = pieces.flatMap((piece) =>
    piece.is === 'verb' ? piece.sense : piece.is === 'topic' ? piece.topic : [],
  );
  return deeds.map((deed) => sides[deed]).findLast(Boolean) ?? null;
}

/** The words before a name that say where it stands, and of what sort it is: "kutoka kwenye salio la supplier". */
function announced(pieces: Pieces, at: number): Pick<PartyPlace, 'side' | 'label'> {
  let label: Sort | null = null;
  for (const before of pieces.slice(0, at).toReversed()) {
    if (before.is === 'side') return { side: before.side, label };
    if (before.is === 'label' && before.sort !== 'truck') label ??= before.sort;
    else if (before.is !== 'small' && !(before.is === 'topic' && before.topic === 'balance')) break;
  }
  const next = pieces[at + 1];
  // "Fundi > Iringa", "Fundi kwenda Iringa"
  return { side: next?.is === 'side' && next.side === 'to' ? 'from' : null, label };
}

export function partyPlacesIn(words: string, pieces: Pieces): readonly PartyPlace[] {
  const textOf = (piece: Piece | undefined) => (piece ? words.slice(piece.from, piece.to) : '');
  const joins = (piece: Piece | undefined) => isJoint(piece) && JOINS.test(textOf(piece));

  /** "Peleka salio la Mizani 1.1m kwa Iringa", "tuma 2m za Rusumo kwa Ulinzi": whose funds are sent gives them. */
  function sendsFundsOf(at: number): boolean {
    const next = pieces.findIndex(({ is }, index) => index > at && is === 'name');
    const [funds, joint, receives] = [pieces[at - 2], pieces[at - 1], pieces[next - 1]];
    const areFunds = funds?.is === 'amount' || (funds?.is === 'topic' && funds.topic === 'balance');
    const isSent = pieces.slice(0, at).some((piece) => piece.is === 'verb' && piece.sense === 'give');
    const isTo = /^kwa$/i.test(textOf(receives)) || (receives?.is === 'side' && receives.side === 'to');
    return areFunds && isSent && isTo && /^[lyz]a$/i.test(textOf(joint));
  }

  function placeOf(piece: NamePiece, at: number): PartyPlace {
    const [joint, next] = [pieces[at - 1], pieces[at + 1]];
    const lastName = pieces.findLastIndex(({ is }, index) => index < at && is === 'name');
    const nextName = pieces.findIndex(({ is }, index) => index > at && is === 'name');
    const behind = pieces.slice(at + 1, nextName < 0 ? undefined : nextName).slice(0, 2);
    const getsIt = next?.is === 'verb' && GET_IT.test(textOf(next));
    const isCompany = getsIt || isOfPeople(textOf(next));
    const giver = pieces[lastName + 1];
    const isGiven =
      (lastName >= 0 && sendsFundsOf(lastName)) ||
      (lastName >= 0 &&
        giver?.is === 'verb' &&
        ((GIVES.test(textOf(giver)) && /^kwa$/i.test(textOf(joint))) ||
          (giver === joint && GIVES_THEM.test(textOf(joint)))));
    const isGiver =
      sendsFundsOf(at) || (next?.is === 'verb' && GIVES_THEM.test(textOf(next)) && pieces[at + 2]?.is === 'name');
    const isNobody = Object.values(piece.named).every(({ doubt }) => doubt >= 1);
    // "260,000 na Iringa" is paid to them.
    const isOfAmount = isNobody && pieces[at - 2]?.is === 'amount' && !/^(?:na|and|with)$/i.test(textOf(joint));
    const isJoined = joins(joint) && (isWord(pieces[at - 2]) || isOfAmount);
    const isListed = joins(next) && isWord(pieces[at + 2]);
    // "Kununua sabuni"
    const isBought = joint?.is === 'verb' && /^ku/i.test(textOf(joint)) && at > 1;
    return {
      piece,
      ...announced(pieces, at),
      // "From the QIM funds"
      ...(/^funds$/i.test(textOf(next)) && { label: 'supplier' as const }),
      hint: isGiven
        ? 'to'
        : isGiver
          ? 'from'
          : (sideIn(pieces.slice(lastName + 1, at), BEHIND) ?? (getsIt ? 'to' : sideIn(behind, BEFORE))),
      isCompany,
      isJoined,
      isBeside: isWord(joint) || isWord(next) || isJoined || isListed || isBought,
    };
  }

  return pieces.flatMap((piece, at) => (piece.is === 'name' ? placeOf(piece, at) : []));
}
