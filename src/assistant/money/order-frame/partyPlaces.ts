import { isWorkOfCompanies } from '../../reading/ordinaryWords';
import type { Sense, Side, Topic } from './orderWords';
import type { Piece } from './pieces';
import { JOINS } from './purposeRuns';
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
const GET_IT =
  /^wa(?!ta)\p{L}+(?:we|(?<=chuku)e)$|^(?:a|wa)na(?:taka|hitaji|omba)$|^(?:a|wa)me(?:omba|pokea|pata)$|^(?:needs?|wants?)(?!\p{L})/iu;
/** "Rusumo wamebakiwa na nyingi", "Mpaka needs dollars": no town does so. */
const IS_OF_PEOPLE =
  /^(?:wa(?:me|na|li)\p{L}+|wana|needs?|wants?|ha(?:s|ve) (?:too much|plenty|lots|a lot|more|money|funds))(?!\p{L})/iu;
export const isOfPeople = (behind: string) => IS_OF_PEOPLE.test(behind);
/** "Kibaha watoe 900k kwa Gurudumu", "Fundi irudishe 3m QIM": who does it gives, and whoever stands behind gets it. */
const GIVES =
  /^(?:(?:wa|a|i)(?:me|li|na|ta)?(?:to|tum|hamish|pelek|rudish|rejesh)[ae]|(?:a|i)(?:me|li|na|ta)?lip[ae])$/i;
/** "Gurudumu ahamishie Kibaha 3m" */
const GIVES_THEM = /^(?:wa|a)(?:me|li|na)?\p{L}{3,}(?:i|e)[ae]$/iu;

const SENDS = /^(?:\p{L}{0,4}(?:tum|hamish|rudish|rejesh)(?:a|e|ia|ie)|\p{L}{0,2}pelek\p{L}+|send|sent)$/iu;
const PAYS = new RegExp(`${SENDS.source}|^(?:\\p{L}{0,4}lip(?:a|e)|pay|paid)$`, 'iu');

/** "1,350,000 ipo QIM collections", "is in our dollar account": between an amount and an account that has it already */
const IS_IN =
  /^\s+(?:(?:i|zi|ya)(?:po|ko|mo)|is|are)\s+(?:(?:tayari|already|now|sasa|kwenye|katika|kwa|in|on|at|the|our|akaunti|account|benki|bank|ya)\s+)*$/iu;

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
  // "Thomas Maro, mwenye gari, …"
  const [apposed, end] = pieces.slice(at + 1).filter((piece, index) => index > 0 || piece.is !== 'stop');
  if (apposed?.is === 'label' && apposed.sort !== 'truck' && (end?.is ?? 'stop') === 'stop') label ??= apposed.sort;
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
    // "Laki tisa ya Mpaka Clearing hamishia Mizani"
    const isHandedOn = receives?.is === 'verb' && ['give', 'put', 'move'].includes(receives.sense);
    if (areFunds && isHandedOn && next > at && /^[lyz]a$/i.test(textOf(joint))) return true;
    const isSent = pieces.slice(0, at).some((piece) => piece.is === 'verb' && piece.sense === 'give');
    const isTo = /^kwa$/i.test(textOf(receives)) || (receives?.is === 'side' && receives.side === 'to');
    return areFunds && isSent && isTo && /^[lyz]a$/i.test(textOf(joint));
  }

  /** "Makambako wapewe 1.8m ya Chalinze": out of whose funds somebody gets it. */
  function givesOwnFunds(piece: NamePiece, at: number): boolean {
    const [receiver, gets, amount, joint] = pieces.slice(Math.max(at - 4, 0), at);
    const isGiven = gets?.is === 'verb' && GET_IT.test(textOf(gets)) && amount?.is === 'amount';
    const areSuppliers = [receiver, piece].every(
      (each) => each?.is === 'name' && (each.named.supplier?.doubt ?? 2) < 2,
    );
    return areSuppliers && isGiven && /^[lyz]a$/i.test(textOf(joint));
  }

  // A till pays whoever does the work.
  const isFromTill = /\bpetty\b/i.test(words);
  /** "Tuma 50k chakula", "peleka 900k fundi": goods and workmen are paid for, whoever has the word in his name. */
  const isPaidFor = (piece: Piece | undefined) =>
    piece?.is === 'name' && piece.named.supplier?.doubt === 2 && !isWorkOfCompanies(textOf(piece));
  /** "Tuma 500,000 kwa mizani" goes to whoever is called so, though the word means what they do as well. */
  function isSentTo(at: number): boolean {
    const isDone = (deed: RegExp) =>
      pieces.slice(0, at).some((piece) => piece.is === 'verb' && deed.test(textOf(piece)));
    // "Tuma 700k Mizani"
    if (pieces[at - 1]?.is === 'amount') return !isFromTill && !isPaidFor(pieces[at]) && isDone(SENDS);
    const isTo = /^kwa$/i.test(textOf(pieces[at - 1])) && pieces[at - 2]?.is === 'amount';
    return isTo && isDone(isFromTill ? SENDS : PAYS);
  }

  /** What an account has got, nobody has taken out of it, unless that is said, too. */
  function hasGot({ named, from }: NamePiece): boolean {
    const isTaken = pieces.some((piece) => piece.is === 'verb' && BEHIND[piece.sense] === 'from');
    const isThere = pieces.some((piece) => piece.is === 'amount' && IS_IN.test(words.slice(piece.to, from)));
    return named.account !== undefined && isThere && !isTaken;
  }

  const isSource = (at: number) => announced(pieces, at).side === 'from';

  function placeOf(piece: NamePiece, at: number): PartyPlace {
    const [joint, next] = [pieces[at - 1], pieces[at + 1]];
    const lastName = pieces.findLastIndex(({ is }, index) => index < at && is === 'name');
    const nextName = pieces.findIndex(({ is }, index) => index > at && is === 'name');
    const behind = pieces.slice(at + 1, nextName < 0 ? undefined : nextName).slice(0, 2);
    const getsIt = next?.is === 'verb' && GET_IT.test(textOf(next));
    // "Nimewatumia ulinzi 1.4m"
    const isGivenTo = joint?.is === 'verb' && joint.sense === 'give' && isWorkOfCompanies(textOf(piece));
    const isCompany = getsIt || isGivenTo || isOfPeople(textOf(next));
    const giver = pieces[lastName + 1];
    const isGiven =
      (lastName >= 0 && sendsFundsOf(lastName)) ||
      (lastName >= 0 &&
        giver?.is === 'verb' &&
        (GIVES.test(textOf(giver)) || (giver === joint && GIVES_THEM.test(textOf(joint)))));
    const isOwnFunds = givesOwnFunds(piece, at);
    const isGiver =
      isOwnFunds ||
      sendsFundsOf(at) ||
      (next?.is === 'verb' &&
        // "Gurudumu wanahitaji 2m, Rusumo watoe"
        ((GIVES.test(textOf(next)) && (nextName < 0 ? lastName >= 0 : !isSource(nextName))) ||
          (GIVES_THEM.test(textOf(next)) && pieces[at + 2]?.is === 'name')));
    const isNobody = Object.values(piece.named).every(({ doubt }) => doubt >= 1);
    // "260,000 na Iringa" is paid to them.
    const isOfAmount = isNobody && pieces[at - 2]?.is === 'amount' && !/^(?:na|and|with)$/i.test(textOf(joint));
    // "Toa 50k petty cash kwa ajili ya Kibaha Tyre" says what for; "tuma 2m kwa ajili ya Kibaha Tyre" goes to them.
    const isForSake = joint?.is === 'sake' && sideIn(pieces.slice(0, at), BEHIND) === 'from';
    const isBehindWord = !isOwnFunds && joins(joint) && (isWord(pieces[at - 2]) || isOfAmount);
    // "Nimepigiwa na Ulinzi" names no thing of theirs.
    const isJoined = isForSake || (isBehindWord && (isNobody || !/^(?:na|and|with)$/i.test(textOf(joint))));
    const isListed = joins(next) && isWord(pieces[at + 2]);
    // "Kununua sabuni"
    const isBought = joint?.is === 'verb' && /^ku/i.test(textOf(joint)) && at > 1;
    const said = announced(pieces, at);
    return {
      piece,
      ...said,
      // "Tuma 1m kwa Kibaha kwenda Gurudumu" takes it from there.
      ...(!said.side && !piece.named.account && isSentTo(at) && { side: 'to' as const }),
      ...(!said.side && hasGot(piece) && { side: 'to' as const }),
      // "From the QIM funds"
      ...(/^funds$/i.test(textOf(next)) && { label: 'supplier' as const }),
      hint: isGiven
        ? 'to'
        : isGiver
          ? 'from'
          : (sideIn(pieces.slice(lastName + 1, at), BEHIND) ?? (getsIt ? 'to' : sideIn(behind, BEFORE))),
      isCompany,
      isJoined,
      isBeside: isWord(joint) || isWord(next) || isBehindWord || isListed || isBought,
    };
  }

  return withOthersOpposite(pieces.flatMap((piece, at) => (piece.is === 'name' ? placeOf(piece, at) : [])));
}

/** "Hamisha Gurudumu 1m toka Rusumo": where one of two suppliers is said to give, the other gets it, whatever the verb. */
function withOthersOpposite(places: readonly PartyPlace[]): readonly PartyPlace[] {
  const [side, another] = new Set(places.flatMap((place) => (place.piece.named.supplier && place.side) || []));
  if (!side || another) return places;
  return places.map((place) =>
    !place.side && place.hint === side ? { ...place, hint: side === 'from' ? 'to' : 'from' } : place,
  );
}
