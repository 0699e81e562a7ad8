import { fieldText } from '@/core/json/jsonRecord';

import { isTown } from '../../answers/logistics/places';
import { isSituationDescription } from '../../reading/isSituationDescription';
import type { CommandPiece } from './commandPieces';
import { startsWithPeopleVerb } from './partiesWithContext';

type Pieces = readonly CommandPiece[];

/**
 * Verbs that tell what happened, such as "wanasubiri" (they are waiting) or "finished", but not nouns such as "ulinzi"
 * (security).
 */
const TELLS_DEED = new RegExp(
  `^(?:${[
    String.raw`(?:ni|u|a|tu|wa|i|zi|li|ya|ku|ki|vi|pa)me\p{L}{3,}`,
    String.raw`(?:ni|a|tu|wa(?!na(?:ume|wake|funzi))|i|zi|li|ya|ki|vi)na(?:\p{L}{3,})?|kuna|pana`,
    String.raw`(?:ni|a|tu)li\p{L}{3,}|(?:wa|i|zi|li|ya|ki|vi)li\p{L}{4,}`,
    String.raw`(?:ni|a|tu|wa(?!taalamu)|i|zi|li|ya)ta\p{L}{3,}`,
    String.raw`(?:si|hu|ha(?:tu|m|wa|i|zi|li|ya|ku)?)(?:(?:ku|ja|ta)\p{L}{2,}|na)`,
    String.raw`ka(?:kwam|umi|umw|ugu|farik|pat|fik|anguk|gong)\p{L}+`,
    String.raw`(?!need|feed|speed)\p{L}{3,}ed|bought|sold|made|done|broke|went|came|will`,
  ].join('|')})$`,
  'iu',
);
const OF_GOODS = /(?<!\p{L})(?:[ywlz]a|cha|vya)\s+$/iu;

const IS_WHEN = /^(?:(?:i|zi|li|ya)liku(?:w)?a|it|was|tarehe|ila|lakini|but|date|the)$/i;
/** What a remark may consist of. The second list is for remarks next to a clause that orders something. */
const MAY_TELL: readonly CommandPiece['is'][] = ['plain', 'small', 'cost', 'verb', 'name'];
const MAY_TELL_BESIDE: readonly CommandPiece['is'][] = [...MAY_TELL, 'day', 'whole', 'label'];
/** These `turn` words may change an order, but in a remark they only say when: "bado" (not yet), "kabla" (before). */
const TELLS_WHEN =
  /^(?:ha\p{L}{4,}|(?:ni|tu|wa|a|u)ta\p{L}{3,}|ijayo|ujao|next|bado|later|baadaye|badae|kabla|before)$/iu;

const AT_PLACE = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|na|and)$/i;

const isDeed = ({ is }: CommandPiece) => is === 'verb' || is === 'topic';

/**
 * Where the order continues after a reason: "kwa sababu ya mvua kutoka petty cash Dar" (because of the rain, from petty
 * cash Dar).
 */
const goesOn = (piece: CommandPiece, at: number, pieces: Pieces) =>
  piece.is === 'stop' ||
  (piece.is === 'name' && piece.named.account !== undefined) ||
  (piece.is === 'side' && pieces[at + 1]?.is === 'name');

const idsOf = ({ named }: Extract<CommandPiece, { is: 'name' }>) =>
  Object.values(named)
    .flatMap(({ records }) => records.map(({ row }) => fieldText(row.id)))
    .join();

function clausesOf(pieces: Pieces): readonly Pieces[] {
  const clauses: CommandPiece[][] = [[]];
  for (const piece of pieces) {
    if (piece.is === 'reason') clauses.push([]);
    clauses.at(-1)?.push(piece);
    if (piece.is === 'stop') clauses.push([]);
  }
  return clauses.filter((clause) => clause.length > 0);
}

/**
 * Turns each remark into one `aside` piece, so that its verbs don't count as the order's: "…, mafundi wanasubiri" (the
 * mechanics are waiting).
 */
export function mergeRemarkPieces(words: string, pieces: Pieces): Pieces {
  const clauses = clausesOf(pieces);
  const has = (clause: Pieces, kind: CommandPiece['is']) => clause.some(({ is }) => is === kind);
  const core = pieces.some(({ is }) => is === 'amount') ? 'amount' : 'whole';
  if (clauses.length < 2 || !(has(pieces, core) || pieces.some(isDeed))) return pieces;
  const textOf = ({ from, to }: CommandPiece) => words.slice(from, to);

  /**
   * Whether a name in a remark means a record. "Mpaka needs money" is about the supplier Mpaka, "fundi anasubiri" (the
   * mechanic is waiting) isn't about the supplier Fundi.
   */
  function isSomebody(piece: CommandPiece, next: CommandPiece | undefined, before: CommandPiece | undefined): boolean {
    if (piece.is !== 'name') return false;
    // The order names this record itself: "Rusumo wana nyingi kuliko Mpaka, hamishia Mpaka 3m" (Rusumo have more than
    // Mpaka, move 3m to Mpaka).
    const isNamedAgain = pieces.some(
      (other) => other.from > piece.to && other.is === 'name' && idsOf(other) === idsOf(piece),
    );
    if (isNamedAgain) return false;
    // Suppliers: "inatolewa na Ulinzi Escort Services" (provided by …), "salio la Bima Salama ni kubwa mno" (the
    // balance of … is too high).
    const isDoer = /\p{L}{3}wa\s+na\s+$/iu.test(words.slice(0, piece.from));
    const hasFunds = /(?:salio|balance|funds|hela)\s+(?:la|ya|za|of)\s+$/i.test(words.slice(0, piece.from));
    // Only a place: "ofisi ya Tunduma" (the Tunduma office), "gari limekwama Morogoro" (the truck is stuck in
    // Morogoro).
    const isPlace = before && ((before.is === 'small' && AT_PLACE.test(textOf(before))) || isTown(textOf(piece)));
    if (isPlace && !isDoer && !hasFunds) return false;
    const { driver: _, ...named } = piece.named;
    return (
      Object.values(named).some(({ doubt }) => doubt < 2) ||
      (next !== undefined && startsWithPeopleVerb(words.slice(next.from)))
    );
  }

  function isAside(clause: Pieces, said: Pieces, text: string): boolean {
    if (clause[0]?.is === 'reason') return true;
    const isBeside = clauses.some((each) => each !== clause && each.some(isDeed));
    // A clause that names an account is part of the order: "…, zimeingia Kilimo" (the money went to the Kilimo
    // account).
    const isOfAccount = said.some((piece) => piece.is === 'name' && piece.named.account !== undefined);
    // Verbs of spending may only tell something: "…, mpishi amenunua gesi" (the cook has bought gas).
    const isOrder = said.some((piece) => isDeed(piece) && !(piece.is === 'verb' && piece.sense === 'spend'));
    if (said.some(isDeed) && (said.length === 1 || (isOrder && !isBeside) || isOfAccount)) return false;
    // "Gari T 790 DAW limekwama" (the truck is stuck) is a remark, "T 790 DAW imeisha bima" (its insurance has expired)
    // belongs to the order.
    const isOfTrucks = pieces.some(
      (piece) => piece.is === 'cost' || (piece.is === 'topic' && piece.topic === 'monthly'),
    );
    const mayTell = (piece: CommandPiece) =>
      (isBeside && piece.is === 'truck' && !isOfTrucks) ||
      (isBeside ? MAY_TELL_BESIDE : MAY_TELL).includes(piece.is) ||
      (isBeside && piece.is === 'topic' && piece.topic === 'balance') ||
      (isBeside && piece.is === 'turn' && TELLS_WHEN.test(textOf(piece)));
    // "…, ilikuwa jana" (it was yesterday) is no remark: it gives the day of the order.
    const telling = said.filter((piece) => piece.is !== 'day' && !IS_WHEN.test(textOf(piece)));
    // After "ya" (of) comes a noun, even if it looks like a verb: "nyama ya sikukuu" (meat for the holiday).
    const isNoun = (piece: CommandPiece) => OF_GOODS.test(words.slice(0, piece.from));
    const tells =
      telling.some((piece) => TELLS_DEED.test(textOf(piece)) && !isNoun(piece)) ||
      (telling.length > 0 && isSituationDescription(text));
    return tells && said.every(mayTell);
  }

  return clauses.flatMap((clause) => {
    const isReason = clause[0]?.is === 'reason';
    const end = clause.findIndex(isReason ? goesOn : ({ is }) => is === 'stop');
    const said = clause.slice(isReason ? 1 : 0, end < 0 ? undefined : end);
    const [begin, last] = [said[0], said.at(-1)];
    const text = words.slice(begin?.from, last?.to);
    if (!begin || !last || has(clause, core) || !isAside(clause, said, text)) return clause;
    const people = isReason ? [] : said.filter((piece, index) => isSomebody(piece, said[index + 1], said[index - 1]));
    // Names in a remark stay, because the order may need them: "Rusumo wamebakiwa na nyingi" (Rusumo have a lot left).
    const told: Pieces = [...people, { from: begin.from, to: last.to, is: 'aside' }];
    return [...told, ...clause.slice(end < 0 ? clause.length : end)];
  });
}
