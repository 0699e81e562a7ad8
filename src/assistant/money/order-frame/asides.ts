import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';

import { isTown } from '../../answers/logistics/places';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { type Clause, clauseOf, clausesOf, IS_OUT, isAside, type OrderInClauses, TELLS_DEED } from './asideClauses';
import { deedOf, isDeed, type Pieces } from './beside/pieceKinds';
import { isOfPeople } from './partyPlaces';
import type { Piece } from './pieces';
import { JOINS, textIn } from './purposeRuns';

type NamePiece = Extract<Piece, { is: 'name' }>;

/** "Jana sikukuona", "kesho nitaleta risiti" are only chat; "tumenunua kufuli" isn't. */
const OF_US = /^(?:ni|tu|u(?=me|na)|si|hu|hatu|ham)(?!(?:me|li|na)\p{L}{0,2}(?:nunu|uz|tengenez|kodi|lip))/iu;

/** "Agnes Maro yuko hapa, mpe 300k" */
const IS_HERE =
  /(?<!\p{L})(?:yuko|yupo|wako|wapo|ame(?:fika|kuja)|wame(?:fika|kuja)|ana(?:subiri|piga)|wana(?:subiri|piga)|called|waiting|here)(?!\p{L})/iu;
/** "The tyre people called again", "Mpaka wana salio kubwa" */
const SAYS_NOT_WHY =
  /(?<!\p{L})(?:called|phoned|on the phone|(?:a|wa)(?:me|li)(?:ni|tu)?pigi?a(?: simu)?|salio|balance|funds)(?!\p{L})/iu;
/** "Jana nilisahau kuandika: …" is of that day. */
const FORGOT = /sahau|forg[oe]t/i;
/** Of what we paid, it is the day of the payment. */
const WE_BOUGHT =
  /(?<!\p{L})(?:(?:ni|tu)(?:li|me|ka)\p{L}{0,4}(?:nunu|lip)\p{L}+|(?:we|i)(?: have)?(?: \p{L}+){0,9} (?:bought|paid|spent))(?!\p{L})/iu;
/** "Ilifanyika jumamosi", "hela ilipokelewa jana", "it was done on Friday" */
const WAS_DONE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|zi|li|ya|ki|vi)(?:li|me)(?:sha)?(?:fany|lip|pok|nunu|tengenez|chuku|tole)\p{L}+|
      (?:hela|pesa|fedha|money|payment|cash|malipo)\s+
      (?:(?:i|zi|ya)(?:li|me)(?:ingi|fik|j|tok)\p{L}+|came|arrived|landed)|
      (?:was|were|got)\s+(?:\p{L}+\s+)?(?:done|made|paid|received|bought|repaired|fixed|collected)
    )(?!\p{L})
  `,
  'iu',
);

const MOVES_MONEY: readonly string[] = ['take', 'give', 'move', 'pay', 'topup', 'transfer', 'withdrawal', 'balance'];
const IS_PAST = /^(?:ni|tu|a|wa|i|zi|li|ka)(?:me|li)\p{L}{2,}|^ka\p{L}{4,}|ed$|^(?:took|taken|paid|sent|gave|given)$/iu;

/** "Fuel float haina kitu": an account without money gives none, while a supplier without money may get some. */
const IS_EMPTY = /(?<!\p{L})(?:ha(?:wa|i|ku)na|(?:i|li)me(?:sha)?isha|empty|(?:has|have) (?:no|nothing))(?!\p{L})/iu;

const AT_PLACE = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|na|and)$/i;

const IS_SOMEWHERE =
  /^(?:[aiuw]a?(?:ko|po)|[yzl]i?(?:ko|po)|is|are|was|were|broke|stuck|(?:ni|a|tu|wa|i|li|zi)(?:end|fik|rud|safiri)[ei]?|going|travelling)$/i;
/** "Imefika Tunduma": money arrives in accounts, and everything else in towns. */
const MONEY_ARRIVES =
  /^(?:(?:hela|pesa|fedha|money|malipo)\s+)?(?:(?:i|zi|ya)(?:me|li)(?:sha)?fika|arrived)(?!\p{L})/iu;
const WITH_WHOM = /^(?:na|and|with|kwa|to|for|[yzwl]a|cha|of)$/i;

/** "Dereva amelipa faini Kasumbalesa": he pays on the road, and into nobody's funds. */
const DRIVER_PAYS =
  /(?<!\p{L})(?:dereva|driver)(?!\p{L})[^,.;]*\s(?:(?:ka|ame|ali)(?:lip|nunu)\p{L}*|paid|bought)(?!\p{L})/iu;

/** "Parking Tunduma 30,000": was it bought from somebody else than the supplier whom a town names? */
function isBoughtFromOthers({ named }: NamePiece, bought: CostKind | null): boolean {
  const sells = (named.supplier?.records ?? []).map(({ row }) => costKindIn(fieldText(row.supplier_type)));
  return bought !== null && sells.length > 0 && sells.every((kind) => kind !== null && kind !== bought);
}

const FILLS_FUNDS: readonly string[] = ['put', 'move', 'topup', 'transfer', 'balance', 'monthly', 'debt'];

/** "Lipa Iringa 300,000", "kwa Iringa", but "lipa Iringa parking": does somebody of that town get the money? */
function isPaidTo(pieces: Pieces, at: number, words: string): boolean {
  const [before, next] = [pieces[at - 1], pieces[at + 1]];
  const isTo = before?.is === 'side' || (before?.is === 'small' && /^(?:kwa|to)$/i.test(textIn(words, before)));
  return isTo || (before !== undefined && isDeed(before) && next?.is !== 'plain');
}

/**
 * "Gari limekwama Tunduma", "the mechanic is in Tunduma", "kalipia parking Tunduma": it tells where, and nobody of that town
 * gives or gets anything.
 */
export function withPlaces(words: string, pieces: Pieces): Pieces {
  const textOf = ({ from, to }: Piece) => words.slice(from, to);
  const fillsFunds = pieces.some((piece) => piece.is === 'cost' || FILLS_FUNDS.includes(deedOf(piece)));
  // "Chakula" is bought, though a shop has it in its name.
  const isTrade = ({ named }: NamePiece) => Object.values(named).every(({ doubt }) => doubt >= 2);
  const isNamed = (piece: Piece) => piece.is === 'name' && !isTown(textOf(piece)) && !isTrade(piece);
  const bought = costKindIn(pieces.map((piece) => (isNamed(piece) ? '' : textOf(piece))).join(' '));
  // "Lipa parking ya T 810 DVD Kasumbalesa": what a truck costs on the road is paid in a town.
  const isOnRoad = bought !== null && !fillsFunds && pieces.some(({ is }) => is === 'truck');
  return pieces.map((piece, at) => {
    if (piece.is !== 'name' || !isTown(textOf(piece))) return piece;
    const begin = pieces.findLastIndex(({ is }, index) => index < at && is !== 'small' && is !== 'plain') + 1;
    const before = pieces.slice(begin, at).map(textOf);
    const { account } = piece.named;
    if (account && MONEY_ARRIVES.test(words)) return { ...piece, named: { account } };
    const deed = before.findLastIndex((text) => IS_SOMEWHERE.test(text) || TELLS_DEED.test(text));
    const isThere = deed >= 0 && !before.slice(deed + 1).some((text) => WITH_WHOM.test(text));
    const { supplier: _, ...others } = piece.named;
    const isOfOthers = DRIVER_PAYS.test(words) || isBoughtFromOthers(piece, bought);
    const isOnlyPlace =
      (isOnRoad && !isPaidTo(pieces, at, words)) ||
      (before.length > 0 && !WITH_WHOM.test(before.at(-1) ?? '') && isOfOthers);
    if (isThere || (isOnlyPlace && Object.keys(others).length === 0)) {
      return { from: piece.from, to: piece.to, is: 'plain' };
    }
    return isOnlyPlace ? { ...piece, named: others } : piece;
  });
}

const idsOf = ({ named }: NamePiece) =>
  Object.values(named)
    .flatMap(({ records }) => records.map(({ row }) => fieldText(row.id)))
    .join();

/** "Withdraw 420k, the fridge was repaired on Friday": the money goes out today. */
const isDoneNow = ({ words, pieces }: OrderInClauses) =>
  pieces.some(
    (piece) =>
      (piece.is === 'topic' && MOVES_MONEY.includes(piece.topic)) ||
      (piece.is === 'verb' && MOVES_MONEY.includes(piece.sense) && !IS_PAST.test(textIn(words, piece))),
  );

const isSupplier = (piece: Piece) => piece.is === 'name' && (piece.named.supplier?.doubt ?? 2) < 1;

/** "Ofisi ya Tunduma", "gari limekwama Morogoro", but "inatolewa na Ulinzi", "salio la Bima Salama ni kubwa mno" */
function isOnlyPlace(piece: NamePiece, before: Piece | undefined, words: string): boolean {
  const [said, behind] = [words.slice(0, piece.from), words.slice(piece.to)];
  const isDoer = /\p{L}{3}wa\s+na\s+$/iu.test(said);
  const hasFunds =
    /(?:salio|balance|funds|hela)\s+(?:la|ya|za|of)\s+$/i.test(said) ||
    /^\s+(?:kuna|wana|ina|has|have)\s+(?:a\s+)?(?:salio|hela|pesa|fedha|money|funds|balance)(?!\p{L})/iu.test(behind);
  const isJoined = before?.is === 'small' && AT_PLACE.test(textIn(words, before));
  return before !== undefined && (isJoined || isTown(textIn(words, piece))) && !isDoer && !hasFunds;
}

/** "Fundi anasubiri" is about a man, and not about the shop that has the word in its name; "Mpaka needs money" is. */
function isSomebody(piece: Piece, at: number, said: Pieces, { words, pieces, isOfTrucks }: OrderInClauses): boolean {
  // "Wana salio kubwa kuliko Ulinzi"
  if (piece.is !== 'name' || /(?<!\p{L})(?:kuliko|than)\s+$/iu.test(words.slice(0, piece.from))) return false;
  // "Nina bili ya Mizani Weighbridge Agents": of a truck's cost, nobody else would be its supplier.
  if (isOfTrucks && isSupplier(piece) && !pieces.some((other) => other !== piece && isSupplier(other))) return true;
  // "Rusumo wana nyingi kuliko Mpaka, hamishia Mpaka 3m" names them once more where they belong.
  const isNamedAgain = pieces.some(
    (other) => other.from > piece.to && other.is === 'name' && idsOf(other) === idsOf(piece),
  );
  if (isNamedAgain || isOnlyPlace(piece, said[at - 1], words)) return false;
  const { driver: _, ...named } = piece.named;
  const next = said[at + 1];
  return (
    Object.values(named).some(({ doubt }) => doubt < 2) || (next !== undefined && isOfPeople(words.slice(next.from)))
  );
}

/** Whoever is spoken of beside an order may have a part in it: "Rusumo wamebakiwa na nyingi". */
function spokenOfIn({ said, text, isReason }: Clause, order: OrderInClauses) {
  const spokenOf = isReason ? [] : said.filter((piece, at) => isSomebody(piece, at, said, order));
  const areAccounts = spokenOf.every((piece) => piece.is === 'name' && piece.named.account !== undefined);
  const isOut = spokenOf.length > 0 && (IS_OUT.test(text) || (areAccounts && IS_EMPTY.test(text)));
  return { isOut, people: isOut ? [] : spokenOf };
}

/** Does a clause tell what the money is for, and does it name that? */
function whyTold({ said, text }: Clause, people: Pieces, words: string): 'goods' | 'reason' | null {
  // "Hakuna benki hapo" says which way the money goes, and not why.
  const isOfWay = said.some((piece) => piece.is === 'label' && ['account', 'supplier'].includes(piece.sort));
  if (isOfWay || SAYS_NOT_WHY.test(text)) return null;
  const isNamed = (piece: Piece) => piece.is === 'name' && Object.values(piece.named).some(({ doubt }) => doubt < 2);
  const hasGoods = said.some(
    (piece) => !isNamed(piece) && !people.includes(piece) && textIn(words, piece).split(/\s+/).some(isOrdinaryWord),
  );
  if (hasGoods) return 'goods';
  const isChat = said.map((piece) => textIn(words, piece)).some((each) => TELLS_DEED.test(each) && OF_US.test(each));
  return isChat || IS_HERE.test(text) ? null : 'reason';
}

/** "Jana gari iliharibika, fundi akachukua 80,000": he took it on the day on which the story began. */
const WENT_ON = /(?<!\p{L})(?:ni|u|a|tu|wa|i|zi|li|ya)ka(?!t[ai]k)\p{L}{3,}a(?!\p{L})/iu;

/** Is a day that is told beside an order that of its money? */
function tellsDayOfMoney({ said, text }: Clause, order: OrderInClauses): boolean {
  const textOfAll = (clause: Pieces) => order.words.slice(clause[0]?.from, clause.at(-1)?.to);
  // "It landed in QIM dollars yesterday"
  if (FORGOT.test(text) || said.some((piece) => piece.is === 'name' && piece.named.account !== undefined)) return true;
  // "Ijumaa tuliwanunulia chakula, ikafika laki nne"
  const isOnlyDay = order.pieces.filter(({ is }) => is === 'day').length === 1;
  const goesOn = order.clauses.some(
    (clause) => clause.some(({ is }) => is === 'amount') && WENT_ON.test(textOfAll(clause)),
  );
  return isOnlyDay && (goesOn || WE_BOUGHT.test(text) || (WAS_DONE.test(text) && !isDoneNow(order)));
}

/** One piece of all that a clause tells, but for whoever and whatever may belong to the order. */
function toldIn(clause: Clause, order: OrderInClauses): Pieces {
  const { said } = clause;
  const { isOut, people } = spokenOfIn(clause, order);
  // "T 229 DFC imekamatwa, tumelipa faini 250,000": no other truck is named, so the money is for this one.
  const isOnlyTruck = order.pieces.filter(({ is }) => is === 'truck').length === 1;
  const tells = isOut ? null : whyTold(clause, people, order.words);
  const isOfOrder = (piece: Piece, at: number) => {
    const next = said[at + 1];
    return (
      people.includes(piece) ||
      (piece.is === 'truck' && isOnlyTruck) ||
      (piece.is === 'day' && tellsDayOfMoney(clause, order)) ||
      // "Owner Frank Mtui sold maize"
      (piece.is === 'label' && next !== undefined && people.includes(next)) ||
      (piece.is === 'small' && at === 0 && JOINS.test(textIn(order.words, piece)))
    );
  };
  const told: Piece[] = [];
  for (const [at, piece] of said.entries()) {
    const before = told.at(-1);
    if (isOfOrder(piece, at)) told.push(piece);
    // "The Mkuki in Chalinze is nearly out"
    else if (before?.is === 'aside') told[told.length - 1] = { ...before, to: piece.to };
    else told.push({ from: piece.from, to: piece.to, is: 'aside', tells });
  }
  return told;
}

/**
 * What somebody tells beside an order is one piece: "…, mafundi wa AC wanasubiri", "the fridge needs repair". Neither its
 * verbs nor its names are those of the order.
 */
export function withAsides(words: string, pieces: Pieces): Pieces {
  const clauses = clausesOf(words, pieces);
  const core = pieces.some(({ is }) => is === 'amount') ? 'amount' : 'whole';
  const hasCore = (clause: Pieces) => clause.some(({ is }) => is === core);
  if (clauses.length < 2 || !(hasCore(pieces) || pieces.some(isDeed))) return pieces;
  const isOfTrucks = pieces.some(
    (piece) => piece.is === 'cost' || (piece.is === 'topic' && ['monthly', 'debt'].includes(piece.topic)),
  );
  const order = { words, pieces, clauses, isOfTrucks };
  return clauses.flatMap((whole) => {
    const clause = clauseOf(words, whole);
    const isTold = clause.said.length > 0 && !hasCore(whole) && isAside(clause, order);
    return isTold ? [...toldIn(clause, order), ...clause.rest] : whole;
  });
}
