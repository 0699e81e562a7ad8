import { costCalledIn } from '@/assistant/reading/costs/standingCosts';
import { tellsState } from '@/assistant/reading/left-out/withoutStory';
import { wrapped } from '@/core/text/wrapped';
import { isDeed, type Pieces } from './beside/pieceKinds';
import { namesNoBank } from './orderWords';
import type { Piece } from './pieces';
import { textIn } from './purposeRuns';

/** "Wanasubiri", "imeisha", "hajafika", "ina hela nyingi": but no "ulinzi", "umeme", "mtandao" or "alignment". */
const SWAHILI_DEED = [
  String.raw`(?:ni|u|a|tu|wa|i|zi|li|ya|ku|ki|vi|pa)me\p{L}{3,}`,
  String.raw`(?:ni|a|tu|wa(?!na(?:ume|wake|funzi))|i|zi|li|ya|ki|vi)na(?:\p{L}{3,})?|kuna|pana`,
  String.raw`(?:ni|a|tu)li\p{L}{3,}|(?:wa|i|zi|li|ya|ki|vi)li\p{L}{4,}`,
  String.raw`(?:ni|a|tu|wa(?!taalamu)|i|zi|li|ya)ta\p{L}{3,}`,
  String.raw`(?!siku(?:kuu|mbi)|hatu[ar]|haki[mk]|hatari)(?:si|hu|ha(?:tu|m|wa|i|zi|li|ya|ku)?)(?:(?:ku|ja|ta)\p{L}{2,}|na)`,
  String.raw`ka(?:wa|tu|ni|m|i|zi|li)?(?:kwam|umi|umw|ugu|farik|pat|fik|anguk|gong|lip|pelek|saidi|kop|rudish)\p{L}+`,
].join('|');
const ENGLISH_DEED = String.raw`(?!need|feed|speed)\p{L}{3,}ed|bought|sold|made|done|broke|went|came|got|spoke|met|saw|heard|told|said|began|left|will|should|must`;
export const TELLS_DEED = new RegExp(`^(?:(?=\\p{L}+[aeiou]$)(?:${SWAHILI_DEED})|${ENGLISH_DEED})$`, 'iu');

const OF_GOODS = /(?<!\p{L})(?:[ywlz]a|cha|vya|of|for|an?)\s+$/iu;

const IS_WHEN = /^(?:(?:i|zi|li|ya)liku(?:w)?a|it|was|tarehe|ila|lakini|but|date|the)$/i;
/** What may stand in a clause that orders nothing, and what only beside an order: "…, kesho nitaleta risiti". */
const MAY_TELL: readonly Piece['is'][] = ['plain', 'small', 'cost', 'verb', 'name'];
const MAY_TELL_BESIDE: readonly Piece['is'][] = [...MAY_TELL, 'day', 'whole', 'label'];
/** They leave nothing out, and take nothing back. */
const TELLS_WHEN =
  /^(?:ha\p{L}{4,}|(?:ni|tu|wa|a|u)ta\p{L}{3,}|ijayo|ujao|next|bado|later|baadaye|badae|kabla|before)$/iu;

/** "Kibaha wamekataa", "Gurudumu hawana tairi", "operations imefungwa": whoever is out of it neither gives nor gets. */
export const IS_OUT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:a|wa|i|zi|li|u)(?:me|li|na)(?:kata[al]|gom|sus|shind(?=wa)|fung(?=(?:a|wa|iwa)(?!\p{L})))\p{L}*|
      ha(?:wa|i|zi|li)?(?:taki|kubali|wezi|jibu|po|patikani|pokei|uzi|toi|fanyi)(?!\p{L})|
      ha(?:wa|i|zi|li)?na(?:\s+(?!(?:hela|pesa|fedha|salio|funds?|money|kitu|chochote|mafuta)(?!\p{L}))\p{L}+)|
      refused?|declined?|closed|shut|unavailable|(?:won|can|did|do|does|is|are)n['’]t
    )(?!\p{L})
  `,
  'iu',
);

/** "Boss paid from his own pocket": no account has a part in it. */
const OWN_MONEY =
  /(?<!\p{L})(?:from|out of|kutoka|toka|kwenye)\s+(?:(?:his|her|their|my)\s+(?:own\s+)?(?:pockets?|money)|mfuko\p{L}*\s+(?:w|kw)ake)(?!\p{L})/iu;

/** "Kwa sababu ya mvua kutoka petty cash Dar": the order goes on. */
const goesOn = (piece: Piece, at: number, pieces: Pieces) =>
  piece.is === 'stop' ||
  (piece.is === 'name' && piece.named.account !== undefined) ||
  (piece.is === 'side' && pieces[at + 1]?.is === 'name');

export function clausesOf(words: string, pieces: Pieces): readonly Pieces[] {
  const clauses: Piece[][] = [[]];
  for (const piece of pieces) {
    if (piece.is === 'reason') clauses.push([]);
    clauses.at(-1)?.push(piece);
    // "Hakuna benki ni credit note yao" says two things.
    if (piece.is === 'stop' || (piece.is === 'topic' && namesNoBank(words.slice(piece.from, piece.to))))
      clauses.push([]);
  }
  return clauses.filter((clause) => clause.length > 0);
}

/** An order of several clauses, and what all of them say together. */
export interface OrderInClauses {
  readonly words: string;
  readonly pieces: Pieces;
  readonly clauses: readonly Pieces[];
  /** "Gari T 790 DAW limekwama", but "T 790 DAW imeisha bima" */
  readonly isOfTrucks: boolean;
}

/** A clause, without what goes on behind it. */
export interface Clause {
  readonly whole: Pieces;
  readonly said: Pieces;
  readonly rest: Pieces;
  readonly text: string;
  /** "Kwa sababu …" */
  readonly isReason: boolean;
}

export function clauseOf(words: string, whole: Pieces): Clause {
  const isReason = whole[0]?.is === 'reason';
  const end = whole.findIndex(isReason ? goesOn : ({ is }) => is === 'stop');
  const said = whole.slice(isReason ? 1 : 0, end < 0 ? undefined : end);
  const text = words.slice(said[0]?.from, said.at(-1)?.to);
  return { whole, said, rest: end < 0 ? [] : whole.slice(end), text, isReason };
}

/** May such a piece stand in a clause that orders nothing? */
function mayTell(
  piece: Piece,
  { said, text }: Clause,
  isBeside: boolean,
  { words, isOfTrucks }: OrderInClauses,
): boolean {
  if (!isBeside) return MAY_TELL.includes(piece.is);
  // "The printer has no toner", but "sio leo", "subiri"
  const isOfSubject = said.slice(0, said.indexOf(piece)).some(({ is }) => is === 'plain');
  return (
    MAY_TELL_BESIDE.includes(piece.is) ||
    // "Weighbridge za 816 na 476 tumeshazilipa, clear zote" tells which.
    (piece.is === 'truck' && !isOfTrucks && costCalledIn(text) === '') ||
    (piece.is === 'topic' && piece.topic === 'balance') ||
    (piece.is === 'turn' && (TELLS_WHEN.test(textIn(words, piece)) || isOfSubject))
  );
}

/** Does it tell what somebody did, or how something stands? */
function tellsSomething({ said, text }: Clause, words: string): boolean {
  // "…, ilikuwa jana" is the day of the order.
  const telling = said.filter((piece) => piece.is !== 'day' && !IS_WHEN.test(textIn(words, piece)));
  // "Nyama ya sikukuu": a noun follows, whatever it looks like.
  const isNoun = (piece: Piece) => OF_GOODS.test(words.slice(0, piece.from));
  return (
    telling.some((piece) => TELLS_DEED.test(textIn(words, piece)) && !isNoun(piece)) ||
    (telling.length > 0 && (tellsState(text) || IS_OUT.test(text)))
  );
}

/** Is a clause told beside an order, and none of it? */
export function isAside(clause: Clause, order: OrderInClauses): boolean {
  const { whole, said, text, isReason } = clause;
  if (isReason || OWN_MONEY.test(text)) return true;
  const isBeside = order.clauses.some((each) => each !== whole && each.some(isDeed));
  // "Frank Mtui 300000, ameleta jana", "…, zimeingia Kilimo"
  const isOfAccount = said.some((piece) => piece.is === 'name' && piece.named.account !== undefined);
  // "…, mpishi amenunua gesi"
  const isOrder = said.some((piece) => isDeed(piece) && !(piece.is === 'verb' && piece.sense === 'spend'));
  if (said.some(isDeed) && (said.length === 1 || (isOrder && !isBeside) || isOfAccount)) return false;
  return tellsSomething(clause, order.words) && said.every((piece) => mayTell(piece, clause, isBeside, order));
}
