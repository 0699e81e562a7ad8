import type { Piece } from '../pieces';
import { PAYMENT } from './costsPaid';
import { labelOfTruck } from './fleets';
import { type OrderSaid, orderSaid, type Spot } from './orderSaid';
import { goesOnWithGoods, isPartOfGoods } from './partOfGoods';
import { asPlain, asSmall, isCompany, isCost, isLabelOfTruck, type Pieces, type TextOf } from './pieceKinds';
import { OF_DAY, saysNothing } from './saysNothing';

const OF_MONTH = /^(?:[yzw]a|for|of)\s/i;
const PART_OWED = /^(?:nusu|half|robo|quarter)$/i;
/** "Mkuki wanataka 4m", "Gurudumu need money": whoever says so of them wants it to be given. */
const WANTS = /^(?:(?:a|wa)na(?:taka|hitaji|omba)|(?:a|wa)meomba|needs?|wants?)(?! to\b)/i;
/** "Wametuletea bili", "sent us a bill" brings no money. */
const BILL = /^(?:bili|bills?|invoices?|ankara)$/i;
const BROUGHT = /^(?:(?:a|wa)(?:me|li)(?:tu)?let\p{L}+|brought|delivered|issued)$/iu;
const BRINGS = /let|tum|se?nt|brought|poke|pat|recei|got/i;
const USES = /^(?:u|tu)?(?:tumi[ae]|chuku[ae]|to[ae])$/i;

/** What a piece means at its place; null where this rule doesn't know. */
type Rule = (spot: Spot, said: OrderSaid) => Piece | null;

/** "Lipa bima ya T 504 DWS, ile ya jana": the cost is that old, and paid today. Its month tells which one it is. */
function monthOfCost({ piece, at }: Spot, { pieces, textOf, isCostPaid }: OrderSaid): Piece | null {
  const isDayOfCost = isCostPaid && OF_DAY.test(textOf(pieces[at - 1])) && !PAYMENT.test(textOf(pieces[at - 2]));
  return piece.is === 'day' && isDayOfCost
    ? { from: piece.from, to: piece.to, is: 'month', month: Number(piece.day.slice(5, 7)) }
    : null;
}

function partOwed({ piece: { from, to }, text }: Spot, { has, isCostPaid }: OrderSaid): Piece | null {
  const isPart = isCostPaid && !has('amount') && PART_OWED.test(text);
  return isPart ? { from, to, is: 'part', of: /^[nh]/i.test(text) ? 2 : 4 } : null;
}

function wanted({ piece: { from, to, is }, text, before }: Spot): Piece | null {
  const isWanted = (is === 'small' || is === 'verb') && WANTS.test(text) && before?.is === 'name';
  return isWanted ? { from, to, is: 'verb', sense: 'give' } : null;
}

function isBillBrought({ piece, at, text }: Spot, { pieces, textOf }: OrderSaid): boolean {
  const bill = pieces.slice(at).find((each) => each.is !== 'small' && each.is !== 'verb');
  // "Morogoro Diesel wameleta service contract ya T 938 DBQ"
  if (piece.is === 'verb' && BROUGHT.test(text) && isCost(bill)) return true;
  const brings = [pieces[at - 1], piece].some((each) => each?.is === 'verb' && BRINGS.test(textOf(each)));
  return brings && BILL.test(textOf(bill)) && (piece.is === 'verb' || piece === bill);
}

/** "Mpaka wanahitaji 3m, tumia akaunti ya operations": it comes from there. */
function used({ piece: { from, to, is }, at, text }: Spot, { pieces }: OrderSaid): Piece | null {
  const next = pieces.slice(at + 1).find((each) => each.is !== 'small' && each.is !== 'label');
  const hasAmount = pieces.slice(0, at).some((each) => each.is === 'amount');
  return is === 'verb' && USES.test(text) && next?.is === 'name' && hasAmount
    ? { from, to, is: 'side', side: 'from' }
    : null;
}

/** "Cash 1.5m kutoka operations" orders it; "cash 1.5m kwa HL-0370" has come in. */
function cashFirst({ piece, at, next }: Spot, { has }: OrderSaid): Piece | null {
  const isCash = at === 0 && piece.is === 'method' && piece.method === 'cash';
  return isCash && next?.is === 'amount' && !has('invoice')
    ? { from: piece.from, to: piece.to, is: 'verb', sense: 'take' }
    : null;
}

/** "Chai ya mwezi" is no cost of a truck, and "deni la duka" waits in no books of ours. */
function isOfOthers({ piece, at, text }: Spot, { pieces, has }: OrderSaid): boolean {
  if (piece.is !== 'topic' || has('truck') || has('cost') || has('fleet')) return false;
  if (piece.topic === 'debt') return true;
  const isOfTrucks = pieces.some(
    (each) => isLabelOfTruck(each) || isCompany(each) || (each.is === 'name' && each.isCost),
  );
  return piece.topic === 'monthly' && OF_MONTH.test(text) && pieces[at - 1]?.is === 'plain' && !isOfTrucks;
}

/** "Deni la duka" is what for; "deni la 265,000" and "iko wazi" say nothing of others. */
function ofOthers(spot: Spot, said: OrderSaid): Piece | null {
  if (!isOfOthers(spot, said)) return null;
  const { piece, at, text } = spot;
  const next = said.pieces.slice(at + 1).find(({ is }) => is !== 'small');
  if (/wazi$|^open$|dai$|^we /i.test(text) || (/^deni/i.test(text) && next?.is !== 'plain')) return asSmall(piece);
  const isOwed = piece.is === 'topic' && piece.topic === 'debt' && !/^deni/i.test(text);
  return isOwed ? { from: piece.from, to: piece.to, is: 'turn' } : asPlain(piece);
}

/** "Jina Dashcam rental" is what a cost is called. */
const isNameOfCost = ({ text, next }: Spot, { has }: OrderSaid) =>
  /^jina$/i.test(text) && next?.is === 'plain' && has('truck');

/** "Fire extinguishers, all trucks" is all for them. */
const isAllOfGoods = ({ piece, at, next }: Spot, { pieces }: OrderSaid) =>
  piece.is === 'whole' &&
  next !== undefined &&
  isLabelOfTruck(next) &&
  labelOfTruck(next, pieces, at + 1).is === 'plain';

/** The first that knows it decides. */
const RULES: readonly Rule[] = [
  ({ piece, at }, { pieces }) => (isLabelOfTruck(piece) ? labelOfTruck(piece, pieces, at) : null),
  (spot, said) => (isPartOfGoods(spot, said) ? asPlain(spot.piece) : null),
  (spot, said) => (isNameOfCost(spot, said) ? asSmall(spot.piece) : null),
  monthOfCost,
  partOwed,
  wanted,
  (spot, said) => (isBillBrought(spot, said) ? asSmall(spot.piece) : null),
  used,
  cashFirst,
  ofOthers,
  (spot, said) => (saysNothing(spot, said) ? asSmall(spot.piece) : null),
  (spot, said) => (isAllOfGoods(spot, said) || goesOnWithGoods(spot, said) ? asPlain(spot.piece) : null),
];

/** What each piece of an order means beside those before and behind it. */
export function meantBeside(words: string, pieces: Pieces, textOf: TextOf): Pieces {
  const said = orderSaid(words, pieces, textOf);
  const meant: Piece[] = [];
  for (const [at, piece] of pieces.entries()) {
    const spot = { piece, at, text: textOf(piece), meant, before: meant.at(-1), next: pieces[at + 1] };
    const known = RULES.reduce<Piece | null>((found, rule) => found ?? rule(spot, said), null);
    meant.push(known ?? piece);
  }
  return meant;
}
