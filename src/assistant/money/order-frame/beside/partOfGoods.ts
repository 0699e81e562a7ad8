import { isWeekday } from '@/assistant/reading/amounts-days/readReplyDate';
import { isTown } from '../../../answers/logistics/places';
import { isOrdinaryWord } from '../../../reading/ordinaryWords';
import type { Piece } from '../pieces';
import { JOINS } from '../purposeRuns';
import { isDeedOf, type OrderSaid, type Spot } from './orderSaid';
import { isWord } from './pieceKinds';

const OF_WHAT = /^(?:[yz]a|of|for|on)$/i;
const THING = /^(?:deposit|shift|fund|move|issue|transfer|use)$/i;
export const TITLE = /^(?:mama|baba|mzee|dada|kaka|bwana|bi|ndugu|boss|bosi)$/i;
const PEOPLE = /^(?:(?:truck )?owners|wamiliki|customers|wateja|suppliers|wasambazaji)$/i;
const HIS = /^(?:his|her|their|my|our)$/i;
/** "Aliyekuja", "zilizolipwa" */
const WHO_DID = /^(?:a|wa|i|zi|li|ya|tu|ni|u)(?:li|na|ta)(?:ye|yo|zo|lo|cho|vyo|o)\p{L}{2,}$/iu;
const IS_PAST =
  /(?<!\p{L})(?:(?:ni|tu|a|wa|i|zi|ka)(?:me|li)\p{L}{2,}|\p{L}{3,}ed|took|paid|spent|bought|gave|sent|made)(?!\p{L})/iu;
/** Behind "ya" they say which: "chakula cha mchana", "tiketi ya basi". */
const TELLS_WHICH = /^(?:asubuhi|mchana|jioni|morning|afternoon|evening|basi)$/i;

/** "Nauli ya Khadija kwenda benki": what "kwenda" belongs to, "benki" does, too. */
function isGoalOfGoods({ at, meant }: Spot, { pieces }: OrderSaid): boolean {
  const side = pieces.findLastIndex(({ is }, index) => index < at && is !== 'small');
  return pieces[side]?.is === 'side' && meant[side]?.is === 'plain';
}

/** "The owners' dinner", "owners share", "wateja wa Lubumbashi", "customer lunch", "registration ya trailer" */
function namesNobody({ piece, at, text }: Spot, { words, pieces, textOf }: OrderSaid): boolean {
  const next = pieces.slice(at + 1).find(({ is }) => is !== 'small');
  if (PEOPLE.test(text)) return next === undefined || next.is === 'plain' || next.is === 'stop';
  const isWhose = /^['’]/.test(words.slice(piece.to)) && pieces[at + 1]?.is === 'plain';
  if (piece.is === 'label' && piece.sort === 'company' && JOINS.test(textOf(pieces[at + 1])))
    return next?.is === 'plain' || next?.is === 'truck';
  return isWhose || (next?.is === 'plain' && isOrdinaryWord(textOf(next)));
}

/** "Kurekodi" is asked for, and "ya kurekebisha mlango" is paid, as in "85,000 kurekebisha geti". */
function isWork({ at, text, next }: Spot, { pieces, textOf }: OrderSaid): boolean {
  if (next?.is !== 'plain') return false;
  return /^(?:[yzw]a|kwa ajili ya)$/i.test(textOf(pieces[at - 1]))
    ? /^ku\p{L}{4,}$/iu.test(text)
    : /^kurekebisha$/i.test(text) && pieces.slice(0, at).some(({ is }) => is === 'amount');
}

/** "Oil change"; "chakula cha mchana", but "toa 50,000 mchana" */
function isOfThing({ at, text, next }: Spot, { pieces, textOf }: OrderSaid): boolean {
  const [thing, joint] = [pieces[at - 2], pieces[at - 1]];
  const tellsWhich =
    TELLS_WHICH.test(text) &&
    /^(?:cha|ya|for)$/i.test(textOf(joint)) &&
    (thing?.is === 'name' || thing?.is === 'plain');
  // "Safari ya boss", "mahari ya kaka yake"
  const isWhose = TITLE.test(text) && JOINS.test(textOf(joint)) && isWord(thing) && next?.is !== 'name';
  return (/^change$/i.test(text) && joint?.is === 'plain') || tellsWhich || isWhose;
}

/** "Office deposit", "night shift", "toa 5m operations, deposit ya kiwanja": what moves money may be a thing, too. */
function isThing({ piece, at, text, next }: Spot, { pieces, textOf, has }: OrderSaid): boolean {
  const before = pieces[at - 1];
  // "Tyre check T 160 DXJ 35k"
  if (piece.is === 'method') return has('truck') && /^check$/i.test(text) && isWord(before);
  if (piece.is !== 'verb') return false;
  const isLast = next === undefined || next.is === 'stop';
  if (THING.test(text) && before?.is === 'plain' && isLast) return true;
  const isTaken =
    pieces.some((each) => each.is === 'side' && each.side === 'from') ||
    pieces.slice(0, at).some((each) => isDeedOf(each, 'take') || isDeedOf(each, 'withdrawal'));
  return isTaken && /^deposit$/i.test(text) && (next?.is === 'plain' || OF_WHAT.test(textOf(next)));
}

/** Does a piece that could say something of the order only belong to what is paid? */
export function isPartOfGoods(spot: Spot, said: OrderSaid): boolean {
  const { piece, text, next } = spot;
  if (piece.is === 'label' && (isGoalOfGoods(spot, said) || namesNobody(spot, said))) return true;
  // "First aid kit"
  if (/^first$/i.test(text) && next?.is === 'plain') return true;
  return (piece.is === 'small' && (isWork(spot, said) || isOfThing(spot, said))) || isThing(spot, said);
}

/** "We need 3m for casual labour on Saturday", but "I paid 3m for labour on Saturday" */
function isDayOfGoods({ at, text }: Spot, { words, pieces, textOf }: OrderSaid): boolean {
  const isForGoods = pieces.slice(0, at).some((each) => each.is === 'sake' || /^(?:for|[yz]a)$/i.test(textOf(each)));
  return isForGoods && isWeekday(text.replace(/^on\s+/i, '')) && !IS_PAST.test(words);
}

/** "Taxi to the bank", "rent from his shop" */
function isSideOfGoods(side: Extract<Piece, { is: 'side' }>, at: number, { pieces, textOf }: OrderSaid): boolean {
  const next = pieces[at + 1];
  const [beside, end] = pieces.slice(at + 1).filter(({ is }) => is !== 'small');
  if (side.side === 'to' && beside?.is === 'label' && (end?.is ?? 'stop') === 'stop') return true;
  if (HIS.test(textOf(next)) && pieces[at + 2]?.is === 'plain') return true;
  // "Toa 75,000 petty cash …, taxi ya mgeni kutoka airport"
  const isKnownSource = pieces.some((each) => each.is === 'name' && (each.named.account?.doubt ?? 1) < 1);
  return next?.is === 'plain' && (isKnownSource || side.side === 'to' || isTown(textOf(next)));
}

/** "Waliokuja jana kutoka Mbeya": it goes on with the words before it. */
export function goesOnWithGoods(spot: Spot, said: OrderSaid): boolean {
  const { piece, at, before } = spot;
  if (before?.is !== 'plain') return false;
  if (piece.is === 'day')
    return (!said.has('invoice') && WHO_DID.test(said.textOf(before))) || isDayOfGoods(spot, said);
  return piece.is === 'side' && isSideOfGoods(piece, at, said);
}
