import { countWord } from '@/core/money/numberWords';
import { isTown } from '../../answers/logistics/places';
import { LEAVES_OUT as LEAVES_WORD } from '../../reading/leavesOut';
import { isOrdinaryWord, SHOPS } from '../../reading/ordinaryWords';
import { isWeekday } from '../../reading/readReplyDate';
import type { Piece } from './pieces';
import { JOINS } from './purposes';

type Pieces = readonly Piece[];
type TextOf = (piece: Piece | undefined) => string;

const asPlain = ({ from, to }: Piece): Piece => ({ from, to, is: 'plain' });
const asSmall = ({ from, to }: Piece): Piece => ({ from, to, is: 'small' });
const isDeed = (piece: Piece | undefined) => piece?.is === 'verb' || piece?.is === 'topic';
const isCost = (piece: Piece | undefined) => piece?.is === 'cost' || (piece?.is === 'name' && piece.isCost);
const isWord = (piece: Piece | undefined) => piece?.is === 'plain' || isCost(piece);
const isCompany = (piece: Piece | undefined) => piece?.is === 'name' && piece.named.company !== undefined;
const isOwner = (piece: Piece | undefined) => piece?.is === 'name' && piece.named.owner !== undefined;
const isLabelOfTruck = (piece: Piece) => piece.is === 'label' && piece.sort === 'truck';

/** "Diesel ya gari" names no truck; "magari yote ya HARBO CARRIERS" does. */
function labelOfTruck(piece: Piece, pieces: Pieces, at: number): Piece {
  const next = pieces.slice(at + 1).find((other) => !['small', 'whole', 'label', 'stop'].includes(other.is));
  if (next?.is === 'fleet' || pieces[at - 1]?.is === 'fleet') return asSmall(piece);
  // "Iweke kwenye gharama za lori" says of what kind it is.
  const [where, kind] = [pieces[at - 3], pieces[at - 2]];
  if (kind?.is === 'topic' && kind.topic === 'expense' && where?.is === 'small' && at > 3) return asSmall(piece);
  // "HARBO CARRIERS magari yote", "… trucks except T 948 DHV", but "HARBO CARRIERS gari la ofisi"
  const isAlone = next?.is === 'leftOut' || !['small', 'plain', 'cost'].includes(pieces[at + 1]?.is ?? '');
  const isBehind = isCompany(pieces[at - 1]) && isAlone;
  return next?.is === 'truck' || isCompany(next) || isBehind ? piece : asPlain(piece);
}

const OF_DAY = /^(?:[yz]a|of|from)$/i;
const PAYMENT = /^(?:payments?|malipo)$/i;
const OF_MONTH = /^(?:[yzw]a|for|of)\s/i;
const OF_WHAT = /^(?:[yz]a|of|for|on)$/i;
const THING = /^(?:deposit|shift|fund|move|issue|transfer|use)$/i;
const TITLE = /^(?:mama|baba|mzee|dada|kaka|bwana|bi|ndugu|boss|bosi)$/i;
const NOT_ALL = /\s(?:yote|zote|lote)$|^not\s/i;
const PEOPLE = /^(?:(?:truck )?owners|wamiliki|customers|wateja|suppliers|wasambazaji)$/i;
const MESSAGE = /^(?:statement|taarifa|sms|message|meseji|ujumbe)$/i;
const DOLLARS = /^(?:usd|dola|dollars?)$/i;
/** "Ulinzi hao hao" */
const THE_SAME = /^(?:huyo|hao|hiyo|hilo|yule|ile|lile)$/i;
const SHOP = new RegExp(`^(?:${SHOPS}|kampuni|company)$`, 'i');
const THOSE = /^(?:wale|yule|hawa|those)$/i;
const PART = /^(?:nusu|half)$/i;
const PART_OWED = /^(?:nusu|half|robo|quarter)$/i;
const CONNECTS = /^(?:lakini|ila|but)$/i;
const RECORDS = /^(?:(?:i|zi|u)?(?:wek|ingiz|andik)\p{L}*|add|put)$/iu;
const HIS = /^(?:his|her|their|my|our)$/i;
/** "Aliyekuja", "zilizolipwa" */
const WHO_DID = /^(?:a|wa|i|zi|li|ya|tu|ni|u)(?:li|na|ta)(?:ye|yo|zo|lo|cho|vyo|o)\p{L}{2,}$/iu;
const IS_PAST =
  /(?<!\p{L})(?:(?:ni|tu|a|wa|i|zi|ka)(?:me|li)\p{L}{2,}|\p{L}{3,}ed|took|paid|spent|bought|gave|sent|made)(?!\p{L})/iu;

/** "Mkuki wanataka 4m", "Gurudumu need money": whoever says so of them wants it to be given. */
const WANTS = /^(?:(?:a|wa)na(?:taka|hitaji|omba)|(?:a|wa)meomba|needs?|wants?)(?! to\b)/i;
/** "Wametuletea bili", "sent us a bill" brings no money. */
const BILL = /^(?:bili|bills?|invoices?|ankara)$/i;
const BROUGHT = /^(?:(?:a|wa)(?:me|li)(?:tu)?let\p{L}+|brought|delivered|issued)$/iu;
/** "Bima mpya", "new weighbridge subscription": each one that is recorded is new. */
const NEW = /^(?:mpya|new)$/i;

/** Behind "ya" they say which: "chakula cha mchana", "tiketi ya basi". */
const TELLS_WHICH = /^(?:asubuhi|mchana|jioni|morning|afternoon|evening|basi)$/i;

const USES = /^(?:u|tu)?(?:tumi[ae]|chuku[ae]|to[ae])$/i;

/** What a piece means beside its neighbours, where that is something else than alone. */
export function besideOthers(words: string, pieces: Pieces): Pieces {
  const textOf: TextOf = (piece) => (piece ? words.slice(piece.from, piece.to) : '');
  const staying = withoutStaying(words, pieces);
  const named = withoutContrast(
    withTrucksLeftOut(withNamesJoined(withCostsPaid(withJourneys(staying, textOf), textOf), textOf), textOf),
    textOf,
  );
  const known = withPriceOfAll(withFleets(named, textOf), textOf);
  const has = (kind: Piece['is']) => known.some(({ is }) => is === kind);
  const lastSaid = known.findLastIndex(({ is }) => is !== 'small' && is !== 'stop');

  /** "We need 3m for casual labour on Saturday", but "I paid 3m for labour on Saturday" */
  function isDayOfGoods(piece: Piece, at: number): boolean {
    const isForGoods = known.slice(0, at).some((each) => each.is === 'sake' || /^(?:for|[yz]a)$/i.test(textOf(each)));
    return isForGoods && isWeekday(textOf(piece).replace(/^on\s+/i, '')) && !IS_PAST.test(words);
  }

  /** "Waliokuja jana kutoka Mbeya", "rent from his shop": it goes on with the words before it. */
  function tellsOfGoods(piece: Piece, at: number, before: Piece): boolean {
    const next = known[at + 1];
    if (piece.is === 'day') return (!has('invoice') && WHO_DID.test(textOf(before))) || isDayOfGoods(piece, at);
    if (piece.is !== 'side') return false;
    const [beside, end] = known.slice(at + 1).filter(({ is }) => is !== 'small');
    // "Taxi to the bank"
    if (piece.side === 'to' && beside?.is === 'label' && (end?.is ?? 'stop') === 'stop') return true;
    const isPlace = next?.is === 'plain' && (piece.side === 'to' || isTown(textOf(next)));
    // "Toa 75,000 petty cash …, taxi ya mgeni kutoka airport"
    const isKnownSource = known.some((each) => each.is === 'name' && (each.named.account?.doubt ?? 1) < 1);
    if (isKnownSource && next?.is === 'plain') return true;
    return isPlace || (HIS.test(textOf(next)) && known[at + 2]?.is === 'plain');
  }

  /** "Chai ya mwezi" is no cost of a truck, and "deni la duka" waits in no books of ours. */
  function isOfOthers(piece: Piece, at: number): boolean {
    if (piece.is !== 'topic' || has('truck') || has('cost') || has('fleet')) return false;
    if (piece.topic === 'debt') return true;
    const isOfTrucks = known.some(
      (each) => isLabelOfTruck(each) || isCompany(each) || (each.is === 'name' && each.isCost),
    );
    return piece.topic === 'monthly' && OF_MONTH.test(textOf(piece)) && known[at - 1]?.is === 'plain' && !isOfTrucks;
  }

  /** "Mpaka wanahitaji 3m, tumia akaunti ya operations": it comes from there. */
  function isUsed(piece: Piece, at: number): boolean {
    const next = known.slice(at + 1).find(({ is }) => is !== 'small' && is !== 'label');
    const hasAmount = known.slice(0, at).some(({ is }) => is === 'amount');
    return piece.is === 'verb' && USES.test(textOf(piece)) && next?.is === 'name' && hasAmount;
  }

  const isWanted = (piece: Piece, before: Piece | undefined) =>
    (piece.is === 'small' || piece.is === 'verb') && WANTS.test(textOf(piece)) && before?.is === 'name';

  function isBillBrought(piece: Piece, at: number): boolean {
    const bill = known.slice(at).find((each) => each.is !== 'small' && each.is !== 'verb');
    const brings = [known[at - 1], piece].some(
      (each) => each?.is === 'verb' && /let|tum|se?nt|brought|poke|pat|recei|got/i.test(textOf(each)),
    );
    // "Morogoro Diesel wameleta service contract ya T 938 DBQ"
    if (piece.is === 'verb' && BROUGHT.test(textOf(piece)) && isCost(bill)) return true;
    return brings && BILL.test(textOf(bill)) && (piece.is === 'verb' || piece === bill);
  }

  const isOfTrucks =
    ['truck', 'fleet', 'leftOut'].some((each) => known.some(({ is }) => is === each)) ||
    known.some((piece) => isLabelOfTruck(piece) || (piece.is === 'name' && (piece.named.company?.doubt ?? 1) < 1));
  const isOfCost = has('truck') && known.some(isCost);
  const isSaid = (deed: string) =>
    known.some(
      (piece) => (piece.is === 'verb' && piece.sense === deed) || (piece.is === 'topic' && piece.topic === deed),
    );
  const isCostPaid = isOfCost && (isSaid('pay') || isSaid('debt')) && !isSaid('put');

  /** "Lipa bima ya T 504 DWS, ile ya jana": the cost is that old, and paid today. Its month tells which one it is. */
  const isDayOfCost = (piece: Piece, at: number): piece is Extract<Piece, { is: 'day' }> =>
    piece.is === 'day' && isCostPaid && OF_DAY.test(textOf(known[at - 1])) && !PAYMENT.test(textOf(known[at - 2]));

  /** "Oil change"; "chakula cha mchana", but "toa 50,000 mchana" */
  const isOfThing = (piece: Piece, at: number) =>
    (/^change$/i.test(textOf(piece)) && known[at - 1]?.is === 'plain') ||
    (TELLS_WHICH.test(textOf(piece)) &&
      /^(?:cha|ya|for)$/i.test(textOf(known[at - 1])) &&
      ['name', 'plain'].includes(known[at - 2]?.is ?? '')) ||
    // "Safari ya boss", "mahari ya kaka yake"
    (TITLE.test(textOf(piece)) &&
      JOINS.test(textOf(known[at - 1])) &&
      isWord(known[at - 2]) &&
      known[at + 1]?.is !== 'name');

  /** "Deni la duka" is what for; "deni la 265,000" and "iko wazi" say nothing of others. */
  function ofOthers(piece: Piece, at: number): Piece {
    const text = textOf(piece);
    const next = known.slice(at + 1).find(({ is }) => is !== 'small');
    if (/wazi$|^open$|dai$|^we /i.test(text) || (/^deni/i.test(text) && next?.is !== 'plain')) return asSmall(piece);
    const isOwed = piece.is === 'topic' && piece.topic === 'debt' && !/^deni/i.test(text);
    return isOwed ? { from: piece.from, to: piece.to, is: 'turn' } : asPlain(piece);
  }

  /** "Office deposit", "night shift", "toa 5m operations, deposit ya kiwanja": what moves money may be a thing, too. */
  function isThing(piece: Piece, at: number): boolean {
    const [before, next] = [known[at - 1], known[at + 1]];
    // "Tyre check T 160 DXJ 35k"
    if (piece.is === 'method') return has('truck') && /^check$/i.test(textOf(piece)) && isWord(before);
    const isLast = next === undefined || next.is === 'stop';
    const isTaken =
      known.some((each) => each.is === 'side' && each.side === 'from') ||
      known
        .slice(0, at)
        .some(
          (each) =>
            (each.is === 'verb' && each.sense === 'take') || (each.is === 'topic' && each.topic === 'withdrawal'),
        );
    const isPaid = isTaken && /^deposit$/i.test(textOf(piece)) && (next?.is === 'plain' || OF_WHAT.test(textOf(next)));
    return piece.is === 'verb' && ((THING.test(textOf(piece)) && before?.is === 'plain' && isLast) || isPaid);
  }

  /** "Kurekodi" is asked for, and "ya kurekebisha mlango" is paid, as in "85,000 kurekebisha geti". */
  const isWork = (piece: Piece, at: number) =>
    known[at + 1]?.is === 'plain' &&
    (/^(?:[yzw]a|kwa ajili ya)$/i.test(textOf(known[at - 1]))
      ? /^ku\p{L}{4,}$/iu.test(textOf(piece))
      : /^kurekebisha$/i.test(textOf(piece)) && known.slice(0, at).some(({ is }) => is === 'amount'));

  /** What says nothing here: "mama" before a name, "ingiza" behind an order, "nusu" beside how much that is. */
  function saysNothing(piece: Piece, at: number, before: Piece | undefined): boolean {
    const [text, next] = [textOf(piece), known[at + 1]];
    // "Kwa wale wakala wa mpakani Rusumo"
    const named = known.findIndex((each, index) => index > at && each.is !== 'plain' && each.is !== 'small');
    const those = known.findLastIndex((each, index) => index < at && each.is !== 'plain' && !JOINS.test(textOf(each)));
    // "Invoice ya Mlima Steel ya jana" is that old, and was paid today.
    const isOfBill = known.slice(0, at).some((each) => each.is === 'topic' && each.topic === 'bill');
    if (piece.is === 'day') return isOfBill && !isOfCost && before?.is === 'small' && OF_DAY.test(textOf(before));
    // "Earned 950,000 from trailer hire"
    const isEarned = known
      .slice(0, at)
      .some(
        (each) => (each.is === 'verb' && each.sense === 'earn') || (each.is === 'topic' && each.topic === 'revenue'),
      );
    if (piece.is === 'side' && piece.side === 'from' && next?.is === 'plain') return isEarned;
    if (piece.is === 'plain' && NEW.test(text)) return has('truck') && (known.some(isCost) || isSaid('monthly'));
    // "Wana salio la ziada", but "funds za escort ya wiki"
    const of = before?.is === 'small' && JOINS.test(textOf(before)) ? known[at - 2] : undefined;
    if (piece.is === 'plain' && of?.is === 'topic' && of.topic === 'balance' && !isOrdinaryWord(text)) return true;
    // "Garage ni Morogoro Diesel Clinic"
    if (piece.is === 'plain' && SHOP.test(text) && /^(?:ni|is)$/i.test(textOf(next)) && known[at + 2]?.is === 'name')
      return true;
    if (piece.is === 'plain' && THE_SAME.test(text) && [before, known[at - 2]].some((each) => each?.is === 'name'))
      return true;
    // "Statement ya Kilimo Savings: …" tells where the money came in.
    const where = known[at + 2];
    if (piece.is === 'plain' && MESSAGE.test(text) && OF_DAY.test(textOf(next)) && where?.is === 'name')
      return where.named.account !== undefined;
    // "Laki nne hao hao Bima Salama"
    if (piece.is === 'plain' && THE_SAME.test(text) && next?.is === 'name' && before?.is === 'amount') return true;
    if (piece.is === 'plain' && THOSE.test(textOf(known[those])) && known[named]?.is === 'name') return true;
    if (piece.is === 'plain') return TITLE.test(text) && isOwner(next) && before?.is !== 'small';
    // "T 103 DQC na T 693 DPT za Abdallah Athumani"
    if (isOwner(piece)) return has('sharing') && before?.is === 'small' && known[at - 2]?.is === 'truck';
    // "HC-0319, jumla 1,950,000", "mabati na saruji, jumla 2,340,000"
    if (piece.is === 'sharing' && piece.sharing === 'whole')
      return has('invoice') || (!isOfTrucks && has('name') && next?.is === 'amount');
    // "Lipa ankara ya bima ya T 504 DWS", "gps invoice": that of its supplier.
    if (
      piece.is === 'topic' &&
      piece.topic === 'bill' &&
      [known[at - 1], JOINS.test(textOf(next)) ? known[at + 2] : next].some(isCost)
    )
      return true;
    // "Paid on HL-0359, wire transfer"
    if (piece.is === 'topic' && piece.topic === 'transfer' && has('invoice')) return true;
    if (isDeed(piece)) return at === lastSaid && RECORDS.test(text) && known.slice(0, at).some(isDeed);
    if (piece.is !== 'turn') return false;
    const beside = next?.is === 'stop' ? known[at + 2] : next;
    // "Lipa laki mbili tu, tusiimalize yote"
    if (NOT_ALL.test(text)) return has('amount');
    // "Nusu ya deni la bima, yaani 240,000" tells how much that is; "nusu ya 500,000" doesn't.
    const amount = known.findIndex((each, index) => index > at && each.is === 'amount');
    if (PART.test(text) && known.slice(at, Math.max(amount, at)).some(({ is }) => is === 'stop')) return true;
    // "Deni ni 85,000, lakini kwa sasa lipa 50,000": what is left out would be named at once.
    if (CONNECTS.test(text)) return !['name', 'truck', 'fleet', 'label'].includes(beside?.is ?? '');
    // "Mizani ya Oktoba bado, ilipe"
    const isPaidNow = known.slice(at).some((each) => each.is === 'verb' && each.sense === 'pay');
    if (/^bado$/i.test(text)) return isPaidNow;
    const isInDollars = known.some((each) => each.is === 'amount' && each.currency === 'USD');
    // "Mpaka needs dollars. Send them USD 2,500"
    return (DOLLARS.test(text) && isInDollars) || (PART.test(text) && beside?.is === 'amount');
  }

  /** "The owners' dinner", "owners share", "wateja wa Lubumbashi", "customer lunch", "registration ya trailer" */
  function namesNobody(label: Piece, at: number): boolean {
    const next = known.slice(at + 1).find(({ is }) => is !== 'small');
    if (PEOPLE.test(textOf(label))) return next === undefined || next.is === 'plain' || next.is === 'stop';
    const isWhose = /^['’]/.test(words.slice(label.to)) && known[at + 1]?.is === 'plain';
    if (label.is === 'label' && label.sort === 'company' && JOINS.test(textOf(known[at + 1])))
      return next?.is === 'plain' || next?.is === 'truck';
    return isWhose || (next?.is === 'plain' && isOrdinaryWord(textOf(next)));
  }

  const meant: Piece[] = [];
  /** "Nauli ya Khadija kwenda benki": what "kwenda" belongs to, "benki" does, too. */
  function isGoalOfGoods(label: Piece, at: number): boolean {
    const side = known.findLastIndex(({ is }, index) => index < at && is !== 'small');
    return label.is === 'label' && known[side]?.is === 'side' && meant[side]?.is === 'plain';
  }
  for (const [at, piece] of known.entries()) {
    const [before, next] = [meant.at(-1), known[at + 1]];
    // "Fire extinguishers, all trucks" is all for them.
    const isOfTrucks = next !== undefined && isLabelOfTruck(next) && labelOfTruck(next, known, at + 1).is === 'plain';
    if (isLabelOfTruck(piece)) meant.push(labelOfTruck(piece, known, at));
    else if (isGoalOfGoods(piece, at) || (piece.is === 'label' && namesNobody(piece, at))) meant.push(asPlain(piece));
    // "Jina Dashcam rental" is what a cost is called, "first aid kit" a thing.
    else if (/^jina$/i.test(textOf(piece)) && next?.is === 'plain' && has('truck')) meant.push(asSmall(piece));
    else if (/^first$/i.test(textOf(piece)) && next?.is === 'plain') meant.push(asPlain(piece));
    // "Ni ya kurekebisha mlango"
    else if ((piece.is === 'small' && (isWork(piece, at) || isOfThing(piece, at))) || isThing(piece, at))
      meant.push(asPlain(piece));
    else if (isDayOfCost(piece, at))
      meant.push({ from: piece.from, to: piece.to, is: 'month', month: Number(piece.day.slice(5, 7)) });
    else if (isCostPaid && !has('amount') && PART_OWED.test(textOf(piece)))
      meant.push({ from: piece.from, to: piece.to, is: 'part', of: /^[nh]/i.test(textOf(piece)) ? 2 : 4 });
    else if (isWanted(piece, before)) meant.push({ from: piece.from, to: piece.to, is: 'verb', sense: 'give' });
    else if (isBillBrought(piece, at)) meant.push(asSmall(piece));
    else if (isUsed(piece, at)) meant.push({ from: piece.from, to: piece.to, is: 'side', side: 'from' });
    // "Cash 1.5m kutoka operations" orders it; "cash 1.5m kwa HL-0370" has come in.
    else if (at === 0 && piece.is === 'method' && piece.method === 'cash' && next?.is === 'amount' && !has('invoice'))
      meant.push({ from: piece.from, to: piece.to, is: 'verb', sense: 'take' });
    else if (isOfOthers(piece, at)) meant.push(ofOthers(piece, at));
    else if (saysNothing(piece, at, before)) meant.push(asSmall(piece));
    else if (piece.is === 'whole' && isOfTrucks) meant.push(asPlain(piece));
    else if (before?.is === 'plain' && tellsOfGoods(piece, at, before)) meant.push(asPlain(piece));
    else meant.push(piece);
  }
  return meant;
}

const JOURNEY =
  /^(?:nauli|usafiri|usafirishaji|safari|tiketi|teksi|taxi|boda|bodaboda|bajaji|mzigo|mizigo|fare|transport|tickets?|trip|delivery|luggage|parcel)$/i;

/**
 * "Nauli ya Daudi kwenda Kibaha", "kwa ajili ya Kibaha land rates": the town is part of what is paid, and no supplier
 * there.
 */
function withJourneys(pieces: Pieces, textOf: TextOf): Pieces {
  const ofTown = (piece: Piece | undefined) => piece?.is === 'name' && isTown(textOf(piece).split(' ')[0] ?? '');
  const isOfJourney = (at: number) => {
    const begin = pieces.findLastIndex(({ is }, index) => index < at && (is === 'stop' || is === 'verb'));
    return pieces.slice(begin + 1, at).some((piece) => JOURNEY.test(textOf(piece)));
  };
  const isTold = (at: number) => {
    const before = pieces[at - 1];
    const isGoal = before?.is === 'side' && before.side === 'to' && isOfJourney(at - 1);
    return ofTown(pieces[at]) && (isGoal || (before?.is === 'sake' && pieces[at + 1]?.is === 'plain'));
  };
  return pieces.map((piece, at) => (isTold(at) || (piece.is === 'side' && isTold(at + 1)) ? asPlain(piece) : piece));
}

const PART_OF_IT = /^(?:part|partial|sehemu)$/i;
/** Beside any other deed a payment is only what the money is for: "toa 100k operations, malipo ya bima ya …". */
const MAY_PAY_COST: readonly string[] = ['put', 'make', 'pay', 'monthly', 'expense', 'debt'];

/** "Make a part payment of 150,000 on the T 919 DBP service contract" pays what is owed, and is no cost of its own. */
function withCostsPaid(pieces: Pieces, textOf: TextOf): Pieces {
  const isOther = (piece: Piece) =>
    (piece.is === 'verb' && !MAY_PAY_COST.includes(piece.sense)) ||
    (piece.is === 'topic' && !MAY_PAY_COST.includes(piece.topic));
  const isPayment = (piece: Piece | undefined) => PAYMENT.test(textOf(piece));
  const isPartOfIt = (piece: Piece, at: number) =>
    PART_OF_IT.test(textOf(piece)) && pieces.slice(Math.max(at - 2, 0), at + 3).some(isPayment);
  // "T 281 DWZ service, part payment 100,000": whatever it is called, it is owed.
  const isOwed = pieces.some(isCost) || pieces.some(isPartOfIt);
  if (!pieces.some(({ is }) => is === 'truck') || !isOwed || pieces.some(isOther)) return pieces;
  return pieces.map((piece, at) => {
    // Where nothing is owed, it is a new cost all the same.
    if (isPayment(piece)) return { from: piece.from, to: piece.to, is: 'topic', topic: 'debt' };
    const isPart = isPartOfIt(piece, at);
    // "Weka malipo ya …"
    const isRecorded = piece.is === 'verb' && piece.sense === 'put' && pieces.slice(at + 1, at + 4).some(isPayment);
    return isPart || isRecorded ? asSmall(piece) : piece;
  });
}

/** "Operations, HARBO", "Mkuki 5m ya Makambako": two names of one record say together which it is. */
function withNamesJoined(pieces: Pieces, textOf: TextOf): Pieces {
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
      // "Fund QIM, 4m, QIM collections": that account has its whole name already, and QIM is a supplier.
      const isOther = Object.values(piece.named).some(({ doubt }) => doubt < first.named.doubt);
      if (isOther && textOf(other).toLowerCase().includes(textOf(piece).toLowerCase())) continue;
      const doubt = Math.min(first.named.doubt, second.named.doubt);
      // "Makambako is low, so top up Mkuki": the town only tells which one.
      const [kept, left] = first.named.doubt > second.named.doubt ? [second.at, first.at] : [first.at, second.at];
      joined[kept] = { ...(kept === first.at ? piece : other), named: { [sort]: { records: shared, doubt } } };
      joined[left] = asSmall(left === first.at ? piece : other);
    }
  }
  // "Mkuki 3m toka Makambako kwenda Chalinze": both are theirs.
  const suppliers = joined.map((piece) => (piece.is === 'name' ? (piece.named.supplier?.records ?? []) : []));
  const single = suppliers.flatMap((records) => (records.length === 1 ? records : []));
  const isOfOthers = (piece: Piece) => {
    const records = suppliers[joined.indexOf(piece)] ?? [];
    return records.length > 1 && records.every((record) => single.includes(record));
  };
  return joined.map((piece) => (isOfOthers(piece) ? asSmall(piece) : piece));
}

/** "Matairi mawili ya T 103 DQC, kila moja 550,000": each of the things that are counted, and not of the trucks. */
function withPriceOfAll(pieces: Pieces, textOf: TextOf): Pieces {
  const isOfTrucks = pieces.filter(({ is }) => is === 'truck').length > 1 || pieces.some(({ is }) => is === 'fleet');
  const isEach = (piece: Piece) => piece.is === 'sharing' && piece.sharing === 'each' && !OF_TRUCK.test(textOf(piece));
  const counted = pieces.find((piece, at) => piece.is === 'plain' && pieces[at - 1]?.is === 'plain' && countOf(piece));
  const count = counted && countOf(counted);
  if (isOfTrucks || !count || !pieces.some(isEach)) return pieces;
  return pieces.map((piece) =>
    isEach(piece)
      ? { ...piece, is: 'sharing', sharing: 'whole' }
      : piece.is === 'amount'
        ? { ...piece, value: piece.value * count }
        : piece,
  );

  function countOf(piece: Piece): number {
    const count = countWord(textOf(piece)) ?? 0;
    return count > 1 && count < 100 ? count : 0;
  }
}

const OF_TRUCK = /gari|lori|truck|mmoja/i;

const SEVERAL = /^(?:magari|malori|trucks)$/i;

/** "Malori mawili ya Abdallah Athumani", "all three trucks" */
const SIZES = [
  /^(?:mawili|mbili|two)$/i,
  /^(?:matatu|tatu|three)$/i,
  /^(?:manne|nne|four)$/i,
  /^(?:matano|tano|five)$/i,
  /^(?:sita|six)$/i,
];
const sizeSaid = (text: string) => SIZES.findIndex((size) => size.test(text)) + 2;
const isSize = (text: string) => sizeSaid(text) > 1;

/** "Magari yote ya Mariam Shayo", "Mariam Shayo magari yake yote": not she, but her trucks are meant. */
function withFleets(pieces: Pieces, textOf: TextOf): Pieces {
  const isMonthly = pieces.some((piece) => piece.is === 'topic' && piece.topic === 'monthly');
  // "Insurance for Mwajuma Shirima's truck, monthly cost": the only one that he has.
  const isOnlyOne = (at: number) => isMonthly && [pieces[at - 1], pieces[at + 1], pieces[at + 2]].some(isOwner);
  // "Magari yote", "gari zote", "lori tatu"
  const isMany = (piece: Piece | undefined, at: number) =>
    SEVERAL.test(textOf(piece)) || pieces[at + 1]?.is === 'whole' || isSize(textOf(pieces[at + 1]));
  const labels = pieces.flatMap((piece, at) =>
    isLabelOfTruck(piece) && (isMany(piece, at) || isOnlyOne(at)) ? at : [],
  );
  const isCount = (piece: Piece, at: number) =>
    piece.is === 'plain' && isSize(textOf(piece)) && labels.some((label) => Math.abs(label - at) < 3);
  const count = pieces.find(isCount);
  const holders = labels.flatMap((at) => {
    const isBetween = (piece: Piece) =>
      ['small', 'whole'].includes(piece.is) || piece === count || (piece.is === 'label' && piece.sort === 'owner');
    const next = pieces.slice(at + 1).find((piece) => !isBetween(piece));
    return [next, pieces[at - 1]].find((each) => isCompany(each) || isOwner(each)) ?? [];
  });
  return pieces.map((piece) => {
    // "Three trucks had tracking: T 321 DVG, …"
    const isNamed = count !== undefined && pieces.some(({ is }) => is === 'truck');
    if (isNamed && labels.some((label) => pieces[label] === piece)) return asSmall(piece);
    if (piece === count && (isNamed || holders.length > 0)) return asSmall(piece);
    if (piece.is !== 'name' || !holders.includes(piece)) return piece;
    const { company, owner } = piece.named;
    // "Magari yote ya QIM" are none of that supplier.
    if (company) return { ...piece, named: { company: { ...company, doubt: 0 } } };
    const isOne = labels.every((at) => !isMany(pieces[at], at));
    const size = count ? sizeSaid(textOf(count)) : isOne ? 1 : undefined;
    return owner ? { from: piece.from, to: piece.to, is: 'fleet', owners: owner.records, size } : piece;
  });
}

const DENIES = /^(?:sio|siyo|si|wala|not)$/i;
const INTRODUCES = /^(?:[ykwlz]?wa|[ylz]a|cha|vya|kwa ajili ya|an?|the|for|of)$/i;
/** "Sio ya chai ni ya maji" */
const BUT_IS = /^(?:ni|ile|bali|iwe)$/i;
/** What an order tells once, whatever else it says that it isn't. */
const TOLD_ONCE: readonly Piece['is'][] = ['amount', 'day', 'month', 'method'];
const IS_KIND: readonly Piece['is'][] = ['plain', 'cost', 'topic', 'label'];

/** "Ni ya kwake binafsi, sio ya gari", "sio ya mwezi huu, ile ya mwezi wa tisa": what it isn't says nothing of what it is. */
function withoutContrast(pieces: Pieces, textOf: TextOf): Pieces {
  const denied = pieces.flatMap((piece, at) => {
    if (piece.is !== 'turn' || !DENIES.test(textOf(piece))) return [];
    const end = pieces.findIndex((each, index) => index > at && (each.is === 'stop' || BUT_IS.test(textOf(each))));
    const run = pieces.slice(at, end < 0 ? undefined : end);
    const [first, ...more] = run.filter(({ is }) => is !== 'small').slice(1);
    const isToldElse = ({ is }: Piece) =>
      TOLD_ONCE.includes(is) && pieces.some((each) => each.is === is && !run.includes(each));
    const isIntroduced = first?.is === 'topic' || INTRODUCES.test(textOf(run[1]));
    const says = first ? [first, ...more] : [];
    const isContrast = says.every(isToldElse) || (isIntroduced && says.every(({ is }) => IS_KIND.includes(is)));
    return says.length > 0 && isContrast ? run : [];
  });
  return pieces.map((piece) => (denied.includes(piece) ? asSmall(piece) : piece));
}

const LEAVES_OUT =
  /^(?:isipokuwa|ispokuwa|kasoro|bila|ila|lakini|but|except|excluding|without|minus|acha|leave|skip|uki(?:ondo|ach|to)a|usi\p{L}+|wala|not|sio|siyo)$/iu;

/** "Isipokuwa T 879 DTL na T 676 DLG": these trucks take no part. */
function withTrucksLeftOut(pieces: Pieces, textOf: TextOf): Pieces {
  let isOut = false;
  return pieces.map((piece, at) => {
    const leaves = LEAVES_OUT.test(textOf(piece));
    if (leaves || piece.is === 'turn' || piece.is === 'denial') {
      const next = pieces.slice(at + 1).find(({ is }) => !['turn', 'denial', 'label', 'small'].includes(is));
      isOut = leaves && next?.is === 'truck';
      return isOut ? asSmall(piece) : piece;
    }
    if (piece.is === 'truck' && isOut) return { ...piece, is: 'leftOut' };
    isOut &&= piece.is === 'small' || piece.is === 'stop' || isLabelOfTruck(piece);
    return piece;
  });
}

/** Behind what an order leaves as it is. In a reply, "ibaki" may also keep it in the summary. */
const STAYS =
  /^\s+(?:(?:one|ones|yake)\s+)?(?:stays?|remains?|waits?|(?:can|must|should|will|to)\s+(?:stay|remain|wait)|(?:i|zi|li|ya)(?:ta)?(?:baki|subiri|ngoj[ae])|(?:i|zi|li|ya)?ach(?:e|we)|usi\p{L}+(?=\s*(?:$|[,.;!])))(?!\p{L})/iu;
/** "Lipa ya August, ya October bado": in a list, "bado" would be about all of it. */
const NOT_YET = /^\s+(?:(?:one|yake)\s+)?(?:(?:ni|is)\s+)?(?:bado|not yet)(?=\s*(?:$|[,.;!]))/i;
const BEGINS_WITH_IT =
  /[,;]\s*(?:(?:ila|lakini|but)\s+)?(?:ile\s+ya|ya|the)\s+(?:mwezi\s+(?:wa\s+)?)?[\p{L}\d]+(?:\s+na\s+(?:moja|mbili))?$/iu;
/** "Leave the October one", "acha ya october" */
const LEAVES = new RegExp(String.raw`(?<!\p{L})${LEAVES_WORD}\s+(?:(?:[yz]a|ile|zile|the|that)\s+)*$`, 'iu');
/** Of what stays, an order may say how or until when; whatever else it says there may be about the others. */
const SAYS_HOW: readonly Piece['is'][] = ['small', 'plain', 'day', 'turn', 'cost', 'label'];

/**
 * "Pay the August insurance, October one stays": behind what is to be paid, this isn't. Where it doesn't say which others
 * are, it turns the order round.
 */
function withoutStaying(words: string, pieces: Pieces): Pieces {
  const pays = pieces.findIndex((piece) => piece.is === 'verb' && piece.sense === 'pay');
  const staying = pieces.flatMap((piece, at) => {
    if (pays < 0 || at < pays || (piece.is !== 'month' && piece.is !== 'truck')) return [];
    const leaves = piece.is === 'month' ? LEAVES.exec(words.slice(0, piece.from)) : null;
    const behind = words.slice(piece.to);
    const isNotYet = piece.is === 'month' && NOT_YET.test(behind) && BEGINS_WITH_IT.test(words.slice(0, piece.to));
    if (!leaves && !isNotYet && !STAYS.test(behind)) return [];
    const end = pieces.findIndex(({ is }, index) => index > at && is === 'stop');
    const told = pieces.slice(at + 1, end < 0 ? undefined : end);
    const isAlone = told.every((each) => SAYS_HOW.includes(each.is) || isCost(each));
    return { piece, isAlone, from: leaves?.index ?? piece.from, to: told.at(-1)?.to ?? piece.to };
  });
  const isSame = (piece: Piece) =>
    piece.is === 'month' && staying.some((each) => each.piece.is === 'month' && each.piece.month === piece.month);
  const hasOthers = pieces.some((piece) => piece.is === 'month' && !isSame(piece));
  return pieces.map((piece) => {
    const stays = staying.find((each) => each.piece === piece);
    if (stays && (!stays.isAlone || (piece.is === 'month' && !hasOthers)))
      return { from: piece.from, to: piece.to, is: 'turn' };
    if (stays && piece.is === 'truck') return { ...piece, is: 'leftOut' };
    const isTold = staying.some(({ isAlone, from, to }) => isAlone && from <= piece.from && piece.to <= to);
    return isTold || isSame(piece) ? asSmall(piece) : piece;
  });
}
