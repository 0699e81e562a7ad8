import type { CommandPiece } from './commandPieces';
import type { CommandTopic, Side, VerbSense } from './commandWords';
import { JOINING_WORDS } from './purposes';
import type { NamedRecordType } from './recordNames';

type NamePiece = Extract<CommandPiece, { is: 'name' }>;

/** A name in an order, with what the words around it tell. */
export interface PartyWithContext {
  readonly piece: NamePiece;
  /** From a word such as "kutoka" (from): "kutoka NMB". */
  readonly side: Side | null;
  /** If no word such as "from" gives the side, a verb or the order of the names may: "punguza Isaka" (reduce Isaka). */
  readonly hint: Side | null;
  /** The verb is in the plural, so a company is meant, not a worker: "Mizani wapewe 1m" (give Mizani 1m). */
  readonly isCompany: boolean;
  /** The kind of record, if the user says it: "supplier Mizani". */
  readonly label: NamedRecordType | null;
  /** Only describes the words before it: "fundi wa Gurudumu" (Gurudumu's mechanic). */
  readonly isJoined: boolean;
  /** Ordinary words stand directly before or after it. */
  readonly isBeside: boolean;
}

type Sides = Partial<Record<VerbSense | CommandTopic, Side>>;
/** Whether a name after such a verb or noun gets the money or gives it. */
const BEHIND: Sides = {
  ...{ give: 'to', put: 'to', pay: 'to', topup: 'to' },
  ...{ take: 'from', reduce: 'from', move: 'from', transfer: 'from' },
};
/** Whether a name before such a verb or noun gets the money or gives it: "Gurudumu ongeza 2m" (add 2m to Gurudumu). */
const BEFORE: Sides = { give: 'from', put: 'to', topup: 'to', take: 'from', reduce: 'from' };
/** The name before such a verb gets the money: "Mizani wapewe 1m" (Mizani should be given 1m). */
const GET_IT = /^wa(?!ta)\p{L}+(?:we|(?<=chuku)e)$/iu;
/** Only people or companies do this, so the name before it isn't a town: "Mpaka needs dollars". */
const IS_OF_PEOPLE = /^(?:wa(?:me|na|li)\p{L}+|needs?|wants?)(?!\p{L})/iu;
export const startsWithPeopleVerb = (behind: string) => IS_OF_PEOPLE.test(behind);
/**
 * The name before such a verb gives, the one after it receives: "Kibaha watoe 900k kwa Gurudumu" (Kibaha should pay
 * 900k to Gurudumu).
 */
const GIVES = /^(?:wa|a|i)(?:me|li)?to[ae]$/i;
/** Verbs directly followed by the recipient: "Gurudumu ahamishie Kibaha 3m" (Gurudumu should move 3m to Kibaha). */
const GIVES_THEM = /^(?:wa|a)(?:me|li|na)?\p{L}{3,}(?:i|e)[ae]$/iu;

type Pieces = readonly CommandPiece[];

const isWord = (piece: CommandPiece | undefined) => piece?.is === 'plain' || piece?.is === 'cost';
const isJoint = (piece: CommandPiece | undefined) => piece?.is === 'small' || piece?.is === 'sake';

function sideIn(pieces: Pieces, sides: Sides): Side | null {
  const deeds = pieces.flatMap((piece) =>
    piece.is === 'verb' ? piece.sense : piece.is === 'topic' ? piece.topic : [],
  );
  return deeds.map((deed) => sides[deed]).findLast(Boolean) ?? null;
}

/**
 * Reads the words before a name that tell its side and its kind: "kutoka kwenye salio la supplier" (from the balance of
 * the supplier).
 */
function announced(pieces: Pieces, at: number): Pick<PartyWithContext, 'side' | 'label'> {
  let label: NamedRecordType | null = null;
  for (const before of pieces.slice(0, at).toReversed()) {
    if (before.is === 'side') return { side: before.side, label };
    if (before.is === 'label' && before.sort !== 'truck') label ??= before.sort;
    else if (before.is !== 'small' && !(before.is === 'topic' && before.topic === 'balance')) break;
  }
  const next = pieces[at + 1];
  // The first name gives the money: "Fundi > Iringa", "Fundi kwenda Iringa" (Fundi to Iringa).
  return { side: next?.is === 'side' && next.side === 'to' ? 'from' : null, label };
}

export function findPartiesWithContext(words: string, pieces: Pieces): readonly PartyWithContext[] {
  const textOf = (piece: CommandPiece | undefined) => (piece ? words.slice(piece.from, piece.to) : '');
  const joins = (piece: CommandPiece | undefined) => isJoint(piece) && JOINING_WORDS.test(textOf(piece));

  /**
   * Whether money of this party is sent to the next one: "tuma 2m za Rusumo kwa Ulinzi" (send 2m of Rusumo's money to
   * Ulinzi).
   */
  function sendsFundsOf(at: number): boolean {
    const next = pieces.findIndex(({ is }, index) => index > at && is === 'name');
    const [funds, joint, receives] = [pieces[at - 2], pieces[at - 1], pieces[next - 1]];
    const areFunds = funds?.is === 'amount' || (funds?.is === 'topic' && funds.topic === 'balance');
    const isSent = pieces.slice(0, at).some((piece) => piece.is === 'verb' && piece.sense === 'give');
    const isTo = /^kwa$/i.test(textOf(receives)) || (receives?.is === 'side' && receives.side === 'to');
    return areFunds && isSent && isTo && /^[lyz]a$/i.test(textOf(joint));
  }

  function placeOf(piece: NamePiece, at: number): PartyWithContext {
    const [joint, next] = [pieces[at - 1], pieces[at + 1]];
    const lastName = pieces.findLastIndex(({ is }, index) => index < at && is === 'name');
    const nextName = pieces.findIndex(({ is }, index) => index > at && is === 'name');
    const behind = pieces.slice(at + 1, nextName < 0 ? undefined : nextName).slice(0, 2);
    const getsIt = next?.is === 'verb' && GET_IT.test(textOf(next));
    const isCompany = getsIt || startsWithPeopleVerb(textOf(next));
    const giver = pieces[lastName + 1];
    // "Balance transfer PUMA 400000" only names who gets the money. The company's own supplier gives it.
    const isOnlyName = lastName < 0 && nextName < 0;
    const isGiven =
      (isOnlyName && /^balance transfer$/i.test(textOf(joint))) ||
      (lastName >= 0 && sendsFundsOf(lastName)) ||
      (lastName >= 0 &&
        giver?.is === 'verb' &&
        ((GIVES.test(textOf(giver)) && /^kwa$/i.test(textOf(joint))) ||
          (giver === joint && GIVES_THEM.test(textOf(joint)))));
    const isGiver =
      sendsFundsOf(at) || (next?.is === 'verb' && GIVES_THEM.test(textOf(next)) && pieces[at + 2]?.is === 'name');
    const isNobody = Object.values(piece.named).every(({ doubt }) => doubt >= 1);
    // A town describes the amount in "260,000 ya Iringa" (260,000 for Iringa), but not after "na" (and).
    const isOfAmount = isNobody && pieces[at - 2]?.is === 'amount' && !/^(?:na|and|with)$/i.test(textOf(joint));
    const isJoined = joins(joint) && (isWord(pieces[at - 2]) || isOfAmount);
    const isListed = joins(next) && isWord(pieces[at + 2]);
    const isBought = joint?.is === 'verb' && /^ku/i.test(textOf(joint)) && at > 1;
    return {
      piece,
      ...announced(pieces, at),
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
