import { isTown } from '../../answers/logistics/places';
import { isWeekday } from '../../reading/readReplyDate';
import type { CommandPiece } from './commandPieces';
import { JOINING_WORDS } from './purposes';

type Pieces = readonly CommandPiece[];
type TextOf = (piece: CommandPiece | undefined) => string;

const asPlain = ({ from, to }: CommandPiece): CommandPiece => ({ from, to, is: 'plain' });
const asSmall = ({ from, to }: CommandPiece): CommandPiece => ({ from, to, is: 'small' });
const isDeed = (piece: CommandPiece | undefined) => piece?.is === 'verb' || piece?.is === 'topic';
const isCompany = (piece: CommandPiece | undefined) => piece?.is === 'name' && piece.named.company !== undefined;
const isOwner = (piece: CommandPiece | undefined) => piece?.is === 'name' && piece.named.owner !== undefined;
const isLabelOfTruck = (piece: CommandPiece) => piece.is === 'label' && piece.sort === 'truck';

/** "Diesel ya gari" (diesel for the car) names no truck, but "magari yote ya HARBO CARRIERS" (all trucks of …) does. */
function labelOfTruck(piece: CommandPiece, pieces: Pieces, at: number): CommandPiece {
  const next = pieces.slice(at + 1).find((other) => !['small', 'whole', 'label', 'stop'].includes(other.is));
  if (next?.is === 'fleet' || pieces[at - 1]?.is === 'fleet') return asSmall(piece);
  // "Iweke kwenye gharama za lori" (put it under truck costs) only tells the kind of cost.
  const [where, kind] = [pieces[at - 3], pieces[at - 2]];
  if (kind?.is === 'topic' && kind.topic === 'expense' && where?.is === 'small' && at > 3) return asSmall(piece);
  // "HARBO CARRIERS magari yote" (all trucks) means the company's trucks, "HARBO CARRIERS gari la ofisi" (the office
  // car) doesn't.
  const isAlone = next?.is === 'leftOut' || !['small', 'plain', 'cost'].includes(pieces[at + 1]?.is ?? '');
  const isBehind = isCompany(pieces[at - 1]) && isAlone;
  return next?.is === 'truck' || isCompany(next) || isBehind ? piece : asPlain(piece);
}

const OF_MONTH = /^(?:[yzw]a|for|of)\s/i;
const THING = /^(?:deposit|shift|fund|move|issue|transfer|use)$/i;
const TITLE = /^(?:mama|baba|mzee|dada|kaka|bwana|bi|ndugu|boss|bosi)$/i;
const DOLLARS = /^(?:usd|dola|dollars?)$/i;
const THOSE = /^(?:wale|yule|hawa|those)$/i;
const PART = /^(?:nusu|half)$/i;
const RECORDS = /^(?:(?:i|zi|u)?(?:wek|ingiz|andik)\p{L}*|add|put)$/iu;
const HIS = /^(?:his|her|their|my|our)$/i;
/** Verbs that describe a noun: "aliyekuja" (who came), "zilizolipwa" (which were paid). */
const WHO_DID = /^(?:a|wa|i|zi|li|ya|tu|ni|u)(?:li|na|ta)(?:ye|yo|zo|lo|cho|vyo|o)\p{L}{2,}$/iu;
const IS_PAST =
  /(?<!\p{L})(?:(?:ni|tu|a|wa|i|zi|ka)(?:me|li)\p{L}{2,}|\p{L}{3,}ed|took|paid|spent|bought|gave|sent|made)(?!\p{L})/iu;

const USES = /^(?:u|tu)?(?:tumi[ae]|chuku[ae])$/i;

/** Corrects the pieces that mean something else next to their neighbours than alone. */
export function adjustPiecesToContext(words: string, pieces: Pieces): Pieces {
  const textOf: TextOf = (piece) => (piece ? words.slice(piece.from, piece.to) : '');
  const known = withFleets(withTrucksLeftOut(withNamesJoined(pieces), textOf), textOf);
  const has = (kind: CommandPiece['is']) => known.some(({ is }) => is === kind);
  const lastSaid = known.findLastIndex(({ is }) => is !== 'small' && is !== 'stop');

  /**
   * The day belongs to the labour in "we need 3m for labour on Saturday", and to the payment in "I paid 3m for labour
   * on Saturday".
   */
  function isDayOfGoods(piece: CommandPiece, at: number): boolean {
    const isForGoods = known.slice(0, at).some((each) => each.is === 'sake' || /^(?:for|[yz]a)$/i.test(textOf(each)));
    return isForGoods && isWeekday(textOf(piece)) && !IS_PAST.test(words);
  }

  /**
   * Whether a day or a place only describes the words before it: "waliokuja jana kutoka Mbeya" (who came from Mbeya
   * yesterday).
   */
  function tellsOfGoods(piece: CommandPiece, at: number, before: CommandPiece): boolean {
    const next = known[at + 1];
    if (piece.is === 'day') return (!has('invoice') && WHO_DID.test(textOf(before))) || isDayOfGoods(piece, at);
    if (piece.is !== 'side') return false;
    const beside = known.slice(at + 1).find(({ is }) => is !== 'small');
    // In "taxi to the bank", the bank doesn't receive the money.
    if (piece.side === 'to' && beside?.is === 'label' && known.at(-1) === beside) return true;
    const isPlace = next?.is === 'plain' && (piece.side === 'to' || isTown(textOf(next)));
    // If an account is named, "kutoka" (from) names no second source: "toa 75,000 petty cash …, taxi kutoka airport" (a
    // taxi from the airport).
    const isKnownSource = known.some((each) => each.is === 'name' && (each.named.account?.doubt ?? 1) < 1);
    if (isKnownSource && next?.is === 'plain') return true;
    return isPlace || (HIS.test(textOf(next)) && known[at + 2]?.is === 'plain');
  }

  /**
   * "Chai ya mwezi" (tea for the month) isn't a truck's monthly cost, and "deni la duka" (a debt to a shop) isn't a
   * bill in our books.
   */
  function isOfOthers(piece: CommandPiece, at: number): boolean {
    if (piece.is !== 'topic' || has('truck') || has('cost') || has('fleet')) return false;
    if (piece.topic === 'debt') return true;
    const isOfTrucks = known.some(
      (each) => isLabelOfTruck(each) || isCompany(each) || (each.is === 'name' && each.isCost),
    );
    return piece.topic === 'monthly' && OF_MONTH.test(textOf(piece)) && known[at - 1]?.is === 'plain' && !isOfTrucks;
  }

  /**
   * "Tumia" (use) names the source: "Mpaka wanahitaji 3m, tumia akaunti ya operations" (Mpaka need 3m, use the
   * operations account).
   */
  function isUsed(piece: CommandPiece, at: number): boolean {
    const next = known.slice(at + 1).find(({ is }) => is !== 'small' && is !== 'label');
    const hasAmount = known.slice(0, at).some(({ is }) => is === 'amount');
    return piece.is === 'verb' && USES.test(textOf(piece)) && next?.is === 'name' && hasAmount;
  }

  /**
   * "Deni la duka" (a debt to a shop) is a purpose. In "deni la 265,000" (a debt of 265,000), the word adds nothing.
   */
  function ofOthers(piece: CommandPiece, at: number): CommandPiece {
    const text = textOf(piece);
    const next = known.slice(at + 1).find(({ is }) => is !== 'small');
    if (/wazi$|^open$/i.test(text) || (/^deni/i.test(text) && next?.is !== 'plain')) return asSmall(piece);
    const isOwed = piece.is === 'topic' && piece.topic === 'debt' && !/^deni/i.test(text);
    return isOwed ? { from: piece.from, to: piece.to, is: 'turn' } : asPlain(piece);
  }

  /** Verbs that are nouns here: "office deposit", "night shift". */
  function isThing(piece: CommandPiece, at: number): boolean {
    const [before, next] = [known[at - 1], known[at + 1]];
    const isLast = next === undefined || next.is === 'stop';
    return piece.is === 'verb' && THING.test(textOf(piece)) && before?.is === 'plain' && isLast;
  }

  /**
   * "Ya kurekebisha mlango" (for repairing the door) is a purpose. Without "ya", "kurekebisha" asks the assistant to
   * correct something.
   */
  const isWork = (piece: CommandPiece, at: number) =>
    /^ku\p{L}{4,}$/iu.test(textOf(piece)) &&
    /^(?:[yzw]a|kwa ajili ya)$/i.test(textOf(known[at - 1])) &&
    known[at + 1]?.is === 'plain';

  /**
   * Whether a piece adds nothing to the order: "mama" before a name, "ingiza" (enter) after the order, "nusu" (half) if
   * the amount follows.
   */
  function saysNothing(piece: CommandPiece, at: number, before: CommandPiece | undefined): boolean {
    const [text, next] = [textOf(piece), known[at + 1]];
    // Words between "wale" (those) and a name only describe it: "kwa wale wakala wa mpakani Rusumo" (to those border
    // agents, Rusumo).
    const named = known.findIndex((each, index) => index > at && each.is !== 'plain' && each.is !== 'small');
    const those = known.findLastIndex(
      (each, index) => index < at && each.is !== 'plain' && !JOINING_WORDS.test(textOf(each)),
    );
    // "Invoice ya Mlima Steel ya jana" (yesterday's invoice): this is the day of the invoice, not of the payment.
    const isOfBill = known.slice(0, at).some((each) => each.is === 'topic' && each.topic === 'bill');
    if (piece.is === 'day') return isOfBill && before?.is === 'small' && /^(?:[yz]a|of|from)$/i.test(textOf(before));
    // "From" names no account in "earned 950,000 from trailer hire".
    const isEarned = known.slice(0, at).some((each) => each.is === 'verb' && each.sense === 'earn');
    if (piece.is === 'side' && piece.side === 'from' && next?.is === 'plain') return isEarned;
    // Describes a balance: "wana salio la ziada" (they have extra balance).
    const of = before?.is === 'small' && JOINING_WORDS.test(textOf(before)) ? known[at - 2] : undefined;
    if (piece.is === 'plain' && of?.is === 'topic' && of.topic === 'balance') return true;
    if (piece.is === 'plain' && THOSE.test(textOf(known[those])) && known[named]?.is === 'name') return true;
    if (piece.is === 'plain') return TITLE.test(text) && isOwner(next) && before?.is !== 'small';
    // If the trucks are named, their owner adds nothing: "T 103 DQC na T 693 DPT za Abdallah Athumani" (… and … of
    // Abdallah Athumani).
    if (isOwner(piece)) return has('sharing') && before?.is === 'small' && known[at - 2]?.is === 'truck';
    // A payment of an invoice, not a transfer between suppliers: "paid on HL-0359, wire transfer".
    if (piece.is === 'topic' && piece.topic === 'transfer' && has('invoice')) return true;
    if (isDeed(piece)) return at === lastSaid && RECORDS.test(text) && known.slice(0, at).some(isDeed);
    if (piece.is !== 'turn') return false;
    const beside = next?.is === 'stop' ? known[at + 2] : next;
    // The amount is already halved in "nusu ya deni, yaani 240,000" (half of the debt, that is 240,000), but not in
    // "nusu ya 500,000" (half of 500,000).
    const amount = known.findIndex((each, index) => index > at && each.is === 'amount');
    if (PART.test(text) && known.slice(at, Math.max(amount, at)).some(({ is }) => is === 'stop')) return true;
    // "Mizani ya Oktoba bado, ilipe" (October's weighbridge fees are still open, pay them)
    if (/^bado$/i.test(text)) return beside?.is === 'verb' && beside.sense === 'pay';
    const isInDollars = known.some((each) => each.is === 'amount' && each.currency === 'USD');
    // The amount has its currency already: "Mpaka needs dollars. Send them USD 2,500".
    return (DOLLARS.test(text) && isInDollars) || (PART.test(text) && beside?.is === 'amount');
  }

  const meant: CommandPiece[] = [];
  for (const [at, piece] of known.entries()) {
    const [before, next] = [meant.at(-1), known[at + 1]];
    // In "fire extinguishers, all trucks", "all" belongs to the trucks. It doesn't mean the full amount.
    const isOfTrucks = next !== undefined && isLabelOfTruck(next) && labelOfTruck(next, known, at + 1).is === 'plain';
    if (isLabelOfTruck(piece)) meant.push(labelOfTruck(piece, known, at));
    // "The owners' dinner" names no truck owner.
    else if (piece.is === 'label' && next?.is === 'plain' && /^['’]/.test(words.slice(piece.to)))
      meant.push(asPlain(piece));
    else if ((piece.is === 'small' && isWork(piece, at)) || isThing(piece, at)) meant.push(asPlain(piece));
    else if (isUsed(piece, at)) meant.push({ from: piece.from, to: piece.to, is: 'side', side: 'from' });
    else if (isOfOthers(piece, at)) meant.push(ofOthers(piece, at));
    else if (saysNothing(piece, at, before)) meant.push(asSmall(piece));
    else if (piece.is === 'whole' && isOfTrucks) meant.push(asPlain(piece));
    else if (before?.is === 'plain' && tellsOfGoods(piece, at, before)) meant.push(asPlain(piece));
    else meant.push(piece);
  }
  return meant;
}

/**
 * Joins two names that only together identify a record: "Mkuki 5m ya Makambako" means the supplier "Mkuki Energies
 * Makambako".
 */
function withNamesJoined(pieces: Pieces): Pieces {
  const joined = [...pieces];
  for (const sort of ['account', 'supplier'] as const) {
    const places = joined.flatMap((piece, at) => {
      const named = piece.is === 'name' ? piece.named[sort] : undefined;
      return named && named.doubt < 2 ? { at, named } : [];
    });
    for (const [index, second] of places.entries()) {
      const first = places[index - 1];
      const before = joined.slice(first?.at, second.at);
      const [piece, other] = [first && joined[first.at], joined[second.at]];
      if (!first || piece?.is !== 'name' || other?.is !== 'name') continue;
      const shared = first.named.records.filter((record) => second.named.records.includes(record));
      const isNarrower =
        shared.length > 0 && shared.length < Math.max(first.named.records.length, second.named.records.length);
      if (!isNarrower || before.some(({ is }) => is === 'side' || is === 'verb')) continue;
      const doubt = Math.min(first.named.doubt, second.named.doubt);
      // In "Makambako is low, so top up Mkuki", the town tells which branch of Mkuki is meant.
      const [kept, left] = first.named.doubt > second.named.doubt ? [second.at, first.at] : [first.at, second.at];
      joined[kept] = { ...(kept === first.at ? piece : other), named: { [sort]: { records: shared, doubt } } };
      joined[left] = asSmall(left === first.at ? piece : other);
    }
  }
  return joined;
}

const SEVERAL = /^(?:magari|malori|trucks)$/i;

/** Numbers of trucks from two to six: "malori mawili" (two trucks), "all three trucks". */
const SIZES = [
  /^(?:mawili|mbili|two)$/i,
  /^(?:matatu|tatu|three)$/i,
  /^(?:manne|nne|four)$/i,
  /^(?:matano|tano|five)$/i,
  /^(?:sita|six)$/i,
];
const sizeSaid = (text: string) => SIZES.findIndex((size) => size.test(text)) + 2;
const isSize = (text: string) => sizeSaid(text) > 1;

/** "Magari yote ya Mariam Shayo" (all trucks of Mariam Shayo) means her trucks, not her. */
function withFleets(pieces: Pieces, textOf: TextOf): Pieces {
  const isMonthly = pieces.some((piece) => piece.is === 'topic' && piece.topic === 'monthly');
  // A truck without a plate is the owner's only one: "insurance for Mwajuma Shirima's truck, monthly cost".
  const isOnlyOne = (at: number) => isMonthly && [pieces[at - 1], pieces[at + 1], pieces[at + 2]].some(isOwner);
  const isMany = (piece: CommandPiece | undefined, at: number) =>
    SEVERAL.test(textOf(piece)) || pieces[at + 1]?.is === 'whole' || isSize(textOf(pieces[at + 1]));
  const labels = pieces.flatMap((piece, at) =>
    isLabelOfTruck(piece) && (isMany(piece, at) || isOnlyOne(at)) ? at : [],
  );
  const isCount = (piece: CommandPiece, at: number) =>
    piece.is === 'plain' && isSize(textOf(piece)) && labels.some((label) => Math.abs(label - at) < 3);
  const count = pieces.find(isCount);
  const holders = labels.flatMap((at) => {
    const isBetween = (piece: CommandPiece) =>
      ['small', 'whole'].includes(piece.is) || piece === count || (piece.is === 'label' && piece.sort === 'owner');
    const next = pieces.slice(at + 1).find((piece) => !isBetween(piece));
    return [next, pieces[at - 1]].find((each) => isCompany(each) || isOwner(each)) ?? [];
  });
  return pieces.map((piece) => {
    // The trucks are listed, so their number adds nothing: "three trucks had tracking: T 321 DVG, …".
    const isNamed = count !== undefined && pieces.some(({ is }) => is === 'truck');
    if (isNamed && labels.some((label) => pieces[label] === piece)) return asSmall(piece);
    if (piece === count && (isNamed || holders.length > 0)) return asSmall(piece);
    if (piece.is !== 'name' || !holders.includes(piece)) return piece;
    const { company, owner } = piece.named;
    // "Magari yote ya QIM" (all trucks of QIM) means the company "QIM TRANSPORT", not the supplier "QIM".
    if (company) return { ...piece, named: { company: { ...company, doubt: 0 } } };
    const isOne = labels.every((at) => !isMany(pieces[at], at));
    const size = count ? sizeSaid(textOf(count)) : isOne ? 1 : undefined;
    return owner ? { from: piece.from, to: piece.to, is: 'fleet', owners: owner.records, size } : piece;
  });
}

const LEAVES_OUT =
  /^(?:isipokuwa|ispokuwa|kasoro|bila|ila|lakini|but|except|excluding|without|minus|uki(?:ondo|ach|to)a|usi\p{L}+|wala|not|sio|siyo)$/iu;

/** Marks the trucks that don't share a cost: "isipokuwa T 879 DTL na T 676 DLG" (except T 879 DTL and T 676 DLG). */
function withTrucksLeftOut(pieces: Pieces, textOf: TextOf): Pieces {
  let isOut = false;
  return pieces.map((piece, at) => {
    if (piece.is === 'turn' || piece.is === 'denial') {
      const next = pieces.slice(at + 1).find(({ is }) => !['turn', 'denial', 'label', 'small'].includes(is));
      isOut = LEAVES_OUT.test(textOf(piece)) && next?.is === 'truck';
      return isOut ? asSmall(piece) : piece;
    }
    if (piece.is === 'truck' && isOut) return { ...piece, is: 'leftOut' };
    isOut &&= piece.is === 'small' || piece.is === 'stop' || isLabelOfTruck(piece);
    return piece;
  });
}
