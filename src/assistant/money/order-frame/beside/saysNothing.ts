import { isOrdinaryWord, SHOPS } from '../../../reading/ordinaryWords';
import type { Piece } from '../pieces';
import { JOINS } from '../purposeRuns';
import { isDeedOf, type OrderSaid, type Spot } from './orderSaid';
import { TITLE } from './partOfGoods';
import { isCost, isDeed, isOwner } from './pieceKinds';

export const OF_DAY = /^(?:[yz]a|of|from)$/i;
const NOT_ALL = /\s(?:yote|zote|lote)$|^not\s/i;
const MESSAGE = /^(?:statement|taarifa|sms|message|meseji|ujumbe)$/i;
const DOLLARS = /^(?:usd|dola|dollars?)$/i;
/** "Ulinzi hao hao" */
const THE_SAME = /^(?:huyo|hao|hiyo|hilo|yule|ile|lile)$/i;
const SHOP = new RegExp(`^(?:${SHOPS}|kampuni|company)$`, 'i');
const THOSE = /^(?:wale|yule|hawa|those)$/i;
const PART = /^(?:nusu|half)$/i;
const CONNECTS = /^(?:lakini|ila|but)$/i;
const RECORDS = /^(?:(?:i|zi|u)?(?:wek|ingiz|andik)\p{L}*|add|put)$/iu;
/** "Bima mpya", "new weighbridge subscription": each one that is recorded is new. */
const NEW = /^(?:mpya|new)$/i;

/** "Invoice ya Mlima Steel ya jana" is that old, and was paid today. */
function isDayOfBill({ at, before }: Spot, { pieces, textOf, isOfCost }: OrderSaid): boolean {
  const isOfBill = pieces.slice(0, at).some((each) => each.is === 'topic' && each.topic === 'bill');
  return isOfBill && !isOfCost && before?.is === 'small' && OF_DAY.test(textOf(before));
}

/** "Earned 950,000 from trailer hire" */
const isSourceOfIncome = (side: Extract<Piece, { is: 'side' }>, { at, next }: Spot, { pieces }: OrderSaid) =>
  side.side === 'from' &&
  next?.is === 'plain' &&
  pieces.slice(0, at).some((each) => isDeedOf(each, 'earn') || isDeedOf(each, 'revenue'));

/** "Wana salio la ziada", but "funds za escort ya wiki" */
function isOfFunds({ at, text, before }: Spot, { pieces, textOf }: OrderSaid): boolean {
  const funds = before?.is === 'small' && JOINS.test(textOf(before)) ? pieces[at - 2] : undefined;
  return funds?.is === 'topic' && funds.topic === 'balance' && !isOrdinaryWord(text);
}

/** "Kwa wale wakala wa mpakani Rusumo" */
function isAmidThose(at: number, { pieces, textOf }: OrderSaid): boolean {
  const named = pieces.findIndex((each, index) => index > at && each.is !== 'plain' && each.is !== 'small');
  const those = pieces.findLastIndex((each, index) => index < at && each.is !== 'plain' && !JOINS.test(textOf(each)));
  return THOSE.test(textOf(pieces[those])) && pieces[named]?.is === 'name';
}

function isWordOfName(spot: Spot, said: OrderSaid): boolean {
  const { at, text, before, next } = spot;
  const { pieces, textOf } = said;
  const behind = pieces[at + 2];
  if (isOfFunds(spot, said)) return true;
  // "Garage ni Morogoro Diesel Clinic"
  if (SHOP.test(text) && /^(?:ni|is)$/i.test(textOf(next)) && behind?.is === 'name') return true;
  // "Ulinzi hao hao", "laki nne hao hao Bima Salama"
  const isSame =
    [before, pieces[at - 2]].some((each) => each?.is === 'name') || (next?.is === 'name' && before?.is === 'amount');
  if (THE_SAME.test(text) && isSame) return true;
  // "Statement ya Kilimo Savings: …" tells where the money came in.
  if (MESSAGE.test(text) && OF_DAY.test(textOf(next)) && behind?.is === 'name')
    return behind.named.account !== undefined;
  return isAmidThose(at, said) || (TITLE.test(text) && isOwner(next) && before?.is !== 'small');
}

/** "Lipa ankara ya bima ya T 504 DWS", "gps invoice": that of its supplier. */
const isBillOfCost = (at: number, next: Piece | undefined, { pieces, textOf }: OrderSaid) =>
  [pieces[at - 1], JOINS.test(textOf(next)) ? pieces[at + 2] : next].some(isCost);

/** "…, ingiza" behind an order */
function isRecordedAgain({ at, text }: Spot, { pieces }: OrderSaid): boolean {
  const last = pieces.findLastIndex(({ is }) => is !== 'small' && is !== 'stop');
  return at === last && RECORDS.test(text) && pieces.slice(0, at).some(isDeed);
}

/** Words that could turn an order round, and only tell how much it is. */
function turnsNothing({ at, text, next }: Spot, { pieces, has }: OrderSaid): boolean {
  const beside = next?.is === 'stop' ? pieces[at + 2] : next;
  // "Lipa laki mbili tu, tusiimalize yote"
  if (NOT_ALL.test(text)) return has('amount');
  // "Nusu ya deni la bima, yaani 240,000" tells how much that is; "nusu ya 500,000" doesn't.
  const amount = pieces.findIndex((each, index) => index > at && each.is === 'amount');
  if (PART.test(text))
    return beside?.is === 'amount' || pieces.slice(at, Math.max(amount, at)).some(({ is }) => is === 'stop');
  // "Deni ni 85,000, lakini kwa sasa lipa 50,000": what is left out would be named at once.
  if (CONNECTS.test(text)) return !['name', 'truck', 'fleet', 'label'].includes(beside?.is ?? '');
  // "Mizani ya Oktoba bado, ilipe"
  if (/^bado$/i.test(text)) return pieces.slice(at).some((each) => each.is === 'verb' && each.sense === 'pay');
  // "Mpaka needs dollars. Send them USD 2,500"
  return DOLLARS.test(text) && pieces.some((each) => each.is === 'amount' && each.currency === 'USD');
}

/** What says nothing here: "mama" before a name, "ingiza" behind an order, "nusu" beside how much that is. */
export function saysNothing(spot: Spot, said: OrderSaid): boolean {
  const { piece, at, text, before, next } = spot;
  const { pieces, has, isSaid, isOfTrucks } = said;
  switch (piece.is) {
    case 'day':
      return isDayOfBill(spot, said);
    case 'side':
      return isSourceOfIncome(piece, spot, said);
    case 'plain':
      return NEW.test(text) ? has('truck') && (pieces.some(isCost) || isSaid('monthly')) : isWordOfName(spot, said);
    case 'name':
      // "T 103 DQC na T 693 DPT za Abdallah Athumani"
      return isOwner(piece) && has('sharing') && before?.is === 'small' && pieces[at - 2]?.is === 'truck';
    case 'sharing':
      // "HC-0319, jumla 1,950,000", "mabati na saruji, jumla 2,340,000"
      return piece.sharing === 'whole' && (has('invoice') || (!isOfTrucks && has('name') && next?.is === 'amount'));
    case 'topic':
      if (piece.topic === 'bill' && isBillOfCost(at, next, said)) return true;
      // "Paid on HL-0359, wire transfer"
      return (piece.topic === 'transfer' && has('invoice')) || isRecordedAgain(spot, said);
    case 'verb':
      return isRecordedAgain(spot, said);
    case 'turn':
      return turnsNothing(spot, said);
    default:
      return false;
  }
}
