import { isSameData } from '@/core/json/isSameData';
import { normTruckPlate } from '@/records/trucks/plates';

import { isTown } from '../../answers/logistics/places';
import { isOrdinaryWord, isWorkOfCompanies } from '../../reading/ordinaryWords';
import { namesStandingCost } from '../../reading/standingCosts';
import { AGAINST, FOR, plus, type Weight } from './costs';
import type { FactName, Filled, OrderFrame, Party } from './orderFrame';
import type { Topic } from './orderWords';
import { type PartyPlace, partyPlacesIn } from './partyPlaces';
import type { OrderInPieces, Piece } from './pieces';
import { type Purposes, purposesIn } from './purposes';
import type { Sort } from './recordNames';
import { isSameRecord, type Seating, seatings } from './seating';

/** An order as one kind would have it. */
export interface Fit {
  /** How badly it fits, without what can still be asked for. */
  readonly weight: Weight;
  /** The same with it. */
  readonly cost: number;
  readonly filled: Filled;
  /** Parties and the amount, as far as they aren't said. */
  readonly lacks: number;
  readonly isPriced: boolean;
  /** Words that the reply has to name back. */
  readonly told: readonly string[];
  /** Clauses that order nothing: only if they name somebody else are they named, too. */
  readonly asides: readonly string[];
  /** Trucks, and what may say that there are more: "403, 999 na 742", "gari la Magreth". Each has to be in the draft. */
  readonly trucks: readonly string[];
  readonly frame: OrderFrame<unknown>;
}

const FACTS = [
  ...([
    'amount',
    'day',
    'month',
    'method',
    'whole',
    'part',
    'truck',
    'fleet',
    'leftOut',
    'invoice',
    'number',
    'trip',
    'sharing',
  ] as const),
] as const;
type Fact = Extract<Piece, { is: (typeof FACTS)[number] }>;
const isFact = (piece: Piece): piece is Fact => FACTS.some((is) => is === piece.is);
/** "Jumla 910,000, igawanywe" says twice that it is shared. */
const saysSame = ({ from: _, to: __, ...fact }: Fact, { from: ___, to: ____, ...other }: Fact) =>
  isSameData(fact, other);

/** Verbs and nouns with which money goes into funds, or out of them. */
const FUNDS: readonly string[] = ['topup', 'transfer', 'balance', 'monthly', 'put', 'move', 'reduce'];
const deedOf = (piece: Piece) => (piece.is === 'verb' ? piece.sense : piece.is === 'topic' ? piece.topic : '');

const isNeeded = (need: FactName | Topic | Sort, piece: Piece) =>
  piece.is === need ||
  (piece.is === 'name' && Object.keys(piece.named).includes(need)) ||
  (piece.is === 'topic' && piece.topic === need) ||
  (need === 'cost' && piece.is === 'name' && piece.isCost);

/** "Arusha-Dar", "trip" */
const isRoute = (text: string) =>
  text.split(/[\s-]+/).every((word) => isTown(word) || /^(?:trip|safari|route|ya|kwenda|to)$/i.test(word));

const WHICH_TRUCK =
  /^(?:(?:ni|[yz]a|kwa|for)\s+)*(?:gari|lori|truck|lorry)\s+(?:[yl]a|of|driven by|a(?:na|li)\p{L}*endesha)\s+\p{L}/iu;
/** "Gari analoendesha Magreth": of a truck's cost, it is no word of a note. */
export const saysWhichTruck = (text: string) => WHICH_TRUCK.test(text);

/** "Benki xyz", "kutoka xyz" */
function unknownNamesIn(pieces: readonly Piece[]): number {
  const namesNext = (piece: Piece) =>
    (piece.is === 'label' && piece.sort !== 'truck') || (piece.is === 'side' && piece.side === 'from');
  return pieces.filter((piece, at) => namesNext(piece) && pieces[at + 1]?.is === 'plain').length;
}

const SENDS: readonly string[] = ['give', 'move', 'transfer'];
/** "Tuma laki 5 kwenda Selcom": whoever gets it isn't known, and is no purpose. */
function isSentToUnknown(words: string, pieces: readonly Piece[]): boolean {
  const isUnknown = (piece: Piece | undefined) =>
    piece?.is === 'plain' &&
    !isRoute(words.slice(piece.from, piece.to)) &&
    !isOrdinaryWord(words.slice(piece.from, piece.to));
  return (
    pieces.some((piece) => SENDS.includes(deedOf(piece))) &&
    pieces.some((piece, at) => piece.is === 'side' && piece.side === 'to' && isUnknown(pieces[at + 1]))
  );
}

/** What the verbs and nouns of an order say of a kind: against it, and for it. */
function costsOfDeeds(
  frame: OrderFrame<unknown>,
  pieces: readonly Piece[],
  {
    isMeant,
    isTold,
    hasPurpose,
    takesCash,
  }: {
    readonly isMeant: boolean;
    readonly isTold: boolean;
    readonly hasPurpose: boolean;
    /** Null where no cash is spoken of, or it makes no difference. */
    readonly takesCash: boolean | null;
  },
): readonly number[] {
  const { verbs, verbsForPurpose = [], topics, besides = [] } = frame;
  const deeds = pieces.filter((piece) => deedOf(piece) !== '');
  const isOf = (names: readonly string[]) => deeds.some((piece) => names.includes(deedOf(piece)));
  const against = deeds
    .filter((piece) => ![...verbs, ...verbsForPurpose, ...topics, ...besides].some((deed) => deed === deedOf(piece)))
    .reduce((sum, { is }) => sum + (is === 'topic' ? AGAINST.otherNoun : AGAINST.otherVerb), 0);
  const isDone = takesCash === true || isOf(hasPurpose ? [...verbs, ...verbsForPurpose] : verbs);
  const byDeed = (isDone ? FOR.verb : 0) + (isOf(topics) ? FOR.noun : 0);
  if (frame.needsDeed && byDeed === 0) return [Number.POSITIVE_INFINITY];
  const isForSake = frame.isNoted && pieces.some(({ is }) => is === 'sake');
  const signs = byDeed + (isMeant ? FOR.need : 0) + (isForSake ? FOR.sake : 0);
  // "900k cash from operations, permits Kasumbalesa" goes into nobody's funds, unless a verb says so.
  const ofCash = takesCash === false && byDeed === 0 ? AGAINST.otherHint : 0;
  return [against, ofCash, signs, signs < 0 || isTold ? 0 : AGAINST.noSign];
}

/** The order as a kind would have it, in each way that its names allow. */
export function fitsOf({ words, pieces, note }: OrderInPieces, frame: OrderFrame<unknown>): readonly Fit[] {
  const { slots, facts: own = [], needs, needsBesideTruck, topics, isNoted } = frame;
  if (needs?.some((group) => !pieces.some((piece) => group.some((need) => isNeeded(need, piece))))) return [];
  const isOfTrucks = needsBesideTruck && pieces.some(({ is }) => is === 'truck');
  if (isOfTrucks && !pieces.some((piece) => needsBesideTruck.some((deed) => deed === deedOf(piece)))) return [];
  const isCalled = pieces.some((piece) => piece.is === 'topic' && topics.includes(piece.topic));
  const facts = pieces.filter(isFact);
  const takes = ({ is }: Fact) => is === 'amount' || is === 'day' || own.some((fact) => fact === is);
  // "Cash 1.5m kwa cheki": it only says that money is taken out.
  const isCash = (fact: Fact) => fact.is === 'method' && fact.method === 'cash';
  const isFirst = (fact: Fact) => {
    const alike = facts.filter(({ is }) => is === fact.is);
    const mayBeSeveral = fact.is === 'truck' || fact.is === 'leftOut' || (fact.is === 'month' && frame.isOwed);
    return mayBeSeveral || (alike.find((each) => !isCash(each)) ?? alike[0]) === fact;
  };
  const taken = facts.filter((fact) => takes(fact) && isFirst(fact));
  const factOf = <Is extends Fact['is']>(is: Is) =>
    taken.find((fact): fact is Extract<Fact, { is: Is }> => fact.is === is);
  const isKnown = (fact: Fact) => taken.some((each) => each === fact || saysSame(each, fact));
  const isPriced = (['amount', 'whole', 'part'] as const).some((fact) => factOf(fact) !== undefined);
  // "Cash from operations" orders a withdrawal.
  const saysCash = pieces.some((piece) => piece.is === 'verb' && /^cash$/i.test(words.slice(piece.from, piece.to)));
  const isCashDrawn = pieces.some(
    (piece) => piece.is === 'topic' && /^cash w/i.test(words.slice(piece.from, piece.to)),
  );
  const isIntoFunds = Object.values(slots).some(({ side }) => side === 'to');
  const takesCash = saysCash || facts.some(isCash) ? own.includes('method') || (isIntoFunds ? false : null) : null;
  /** Where there is no choice of ways to pay, cash goes without saying. */
  const methods = facts.filter((fact) => fact.is === 'method' && fact.method !== 'cash' && !taken.includes(fact));
  const numbers = pieces.flatMap((piece) => {
    const text = words.slice(piece.from, piece.to);
    return piece.is === 'plain' && /^\d{3}$/.test(text) && own.includes('truck') ? text : [];
  });
  const leftOut = taken.flatMap((fact) => (fact.is === 'leftOut' ? fact.plate : []));
  const said = {
    amount: factOf('amount'),
    day: factOf('day')?.day,
    month: factOf('month')?.month,
    months: taken.flatMap((fact) => (fact.is === 'month' ? fact.month : [])),
    method: factOf('method')?.method ?? (saysCash || isCashDrawn ? 'cash' : undefined),
    isWhole: factOf('whole') !== undefined,
    part: factOf('part')?.of,
    sharing: factOf('sharing')?.sharing,
    trucks: taken.flatMap((fact) => (fact.is === 'truck' && !leftOut.includes(fact.plate) ? fact.plate : [])),
    fleet: factOf('fleet'),
    leftOut,
    invoice: factOf('invoice')?.number,
    number: factOf('number')?.number,
    trip: factOf('trip')?.number,
    note: note ?? undefined,
  };

  const places = partyPlacesIn(words, pieces);
  const isOnlyGiven = Object.values(slots).every(({ side }) => side === 'to');

  /** "Weka bima ya T 810 DVD" records a cost: of funds, it would say "salio". */
  const isOfTruck = isOnlyGiven && !isCalled && pieces.some(({ is }) => is === 'truck');
  /** "Ada ya chuo ya Pendo Tarimo, salio la Gurudumu" is paid from there: nobody says that it grows. */
  const isOfOwner =
    isOnlyGiven &&
    places.some(({ piece: { named } }) => (named.owner?.doubt ?? 2) < 1) &&
    !pieces.some((piece) => piece.is === 'verb' && piece.sense === 'put');

  /** "Kibaha wana 4m, hamishia Gurudumu 1.5m", "kutoka salio lao": where somebody gives it, funds don't just grow. */
  function hasGiver(seats: Seating['seats']): boolean {
    const mayGive = ({ piece: { named }, isJoined }: PartyPlace) =>
      !isJoined && [named.account, named.supplier].some((each) => each && each.doubt < 2);
    // "Kibaha wametupa credit note, ingiza kwenye salio la Kibaha" names one of them twice.
    const isSeated = ({ piece: { named } }: PartyPlace) =>
      [...seats].some(([{ piece }, { sort }]) => isSameRecord(piece.named[sort], named[sort]));
    return (
      pieces.some((piece) => piece.is === 'side' && piece.side === 'from') ||
      places.some((place) => !seats.has(place) && !isSeated(place) && mayGive(place))
    );
  }

  const taking = Object.values(slots).flatMap((slot) => slot.takes);
  /** "Load Ulinzi", but "ulinzi wa ofisi": behind one word that says nothing, it is somebody, and not what he sells. */
  function isBehindUnknown(piece: Piece): boolean {
    const at = pieces.indexOf(piece);
    const [earlier, before] = [pieces[at - 2], pieces[at - 1]];
    const name = words.slice(piece.from, piece.to);
    return (
      before?.is === 'plain' &&
      earlier?.is !== 'plain' &&
      !isOrdinaryWord(words.slice(before.from, before.to)) &&
      (isWorkOfCompanies(name) || /^\p{Lu}/u.test(name))
    );
  }
  const hasNoSlot = ({ piece }: PartyPlace) =>
    (['supplier', 'owner'] as const).some((sort) => {
      const { doubt = 3 } = piece.named[sort] ?? {};
      return !taking.includes(sort) && (doubt < 1 || (doubt === 2 && isBehindUnknown(piece)));
    }) && !Object.keys(piece.named).some((sort) => taking.some((each) => each === sort));

  /** "Ada ya shule ya Esther Swai imelipwa kutoka …": what is paid for an owner is his, and no cash of the office. */
  const isPaidForOwner =
    !taking.includes('owner') && places.some(({ piece: { named } }) => (named.owner?.doubt ?? 2) < 1);

  function fitWith({ seats, weight: ofNames }: Seating): Fit | null {
    const filled = [...seats.values()].map(({ slot }) => slot);
    const isEmpty = (name: string) => !filled.includes(name);
    const keys = Object.keys(slots).filter((name) => slots[name]?.isKey);
    if (!isCalled && keys.length > 0 && keys.every(isEmpty)) return null;
    const seated = [...seats.keys()].map(({ piece }): Piece => piece);
    const isSeated = (piece: Piece) =>
      seated.includes(piece) ||
      (piece.is === 'name' &&
        [...seats].some(([place, { sort }]) => isSameRecord(place.piece.named[sort], piece.named[sort])));
    const isNotedTruck = ({ is }: Piece) => is === 'truck' && needsBesideTruck !== undefined;
    const isTaken = (piece: Piece) => isSeated(piece) || (isFact(piece) && isKnown(piece));
    const purposes: Purposes = purposesIn(words, pieces, isTaken, {
      hasReason: frame.hasReason,
      // "The money Rusumo hold for us": a lone word is no purpose of money that somebody gets.
      isFunded: Object.values(slots).some(({ side }) => side === 'to'),
    });
    const besides = pieces.filter((piece) => !purposes.taken.has(piece));
    const lacking = Object.keys(slots).filter((name) => !slots[name]?.isOptional && isEmpty(name));
    const left = isNoted ? [] : purposes.said.filter((text) => !isRoute(text));
    const hasPurpose = purposes.said.length > 0 || purposes.reason !== undefined;
    /** What a cost is called, and which one is paid, is looked for in all of it. */
    const isSearched = !isNoted || frame.isCalled || frame.isOwed;
    const { noted, passed } = purposes;
    // An invoice tells what is paid: "wamemaliza deni" says no more.
    const isEnough = note === null ? purposes.isClear || !own.includes('invoice') : purposes.isNamed;
    // "Toa 20,000, parking, T 919 DBP": without a place of their own, the note names them, or an invoice tells which.
    const spokenTrucks = own.some((fact) => fact === 'truck' || fact === 'invoice')
      ? []
      : pieces.flatMap((piece) => (piece.is === 'truck' ? piece.plate : []));
    const ofNote = [
      ...(noted !== undefined && isEnough ? [noted] : []),
      ...spokenTrucks.filter((plate) => !normTruckPlate(noted).includes(normTruckPlate(plate))),
    ];
    // "T 810 DVD insurance Bima Salama 480k" is called by who sells it; "bima" alone names nobody.
    const isNamed =
      purposes.said.length > 0 ||
      // "Weighbridge Mizani, 80,000 kila moja": only such a cost is shared.
      factOf('sharing') !== undefined ||
      [...seats].some(
        ([{ piece }, { sort }]) =>
          (piece.named[sort]?.doubt ?? 2) < 2 && namesStandingCost(words.slice(piece.from, piece.to)),
      );
    const ofTrucks = own.includes('truck') ? purposes.said.filter(saysWhichTruck) : [];
    // "T 504 DWS … 30,000 kila moja": another one was meant, too.
    const each = said.trucks.length === 1 && said.sharing === 'each' ? factOf('sharing') : undefined;
    /** "1.8m ya Gurudumu, harbo ops": where nobody says what is done, whoever is named is no mere word of a note. */
    const isPassedOver = !takesCash && besides.every((piece) => deedOf(piece) === '') && places.some(hasNoSlot);
    const isTold = filled.length > 1 || (isNoted && hasPurpose);
    // "Withdrawal 1m, office rent": no account is called so.
    const lacksName = lacking.some((name) => slots[name]?.takes.some((sort) => sort !== 'account'));
    const mayBeNames = lacking.length > 0 && (lacksName || !isCalled || !purposes.isClear) ? purposes.mayBeNames : 0;
    const weight = plus(
      ofNames,
      !isPriced && filled.length > 1 && isNoted && purposes.said.length > 0 ? FOR.told : 0,
      ...costsOfDeeds(frame, besides, {
        isMeant: needs !== undefined,
        isTold,
        hasPurpose: hasPurpose && !isPaidForOwner,
        takesCash,
      }),
      isOfTruck || isOfOwner || (isOnlyGiven && hasGiver(seats)) ? AGAINST.wrongSide : 0,
      unknownNamesIn(pieces) * AGAINST.unknownName,
      isPassedOver ? AGAINST.leftName : 0,
      isSentToUnknown(words, pieces) && Object.values(slots).every(({ side }) => side !== 'to') ? AGAINST.wrongSide : 0,
      besides.filter((piece) => isFact(piece) && !isKnown(piece) && piece.is !== 'method' && !isNotedTruck(piece))
        .length * AGAINST.leftFact,
      left.length * AGAINST.leftWords,
      purposes.told.length * AGAINST.tale,
      purposes.isCalledOther && besides.every((piece) => deedOf(piece) === '') ? AGAINST.unknownDeed : 0,
      !isCalled && filled.some((name) => slots[name]?.isRare) ? AGAINST.rareSlot : 0,
      mayBeNames * AGAINST.mayBeName,
    );
    return {
      weight,
      cost:
        weight.sum +
        lacking.length * AGAINST.lackingParty +
        (isPriced ? 0 : AGAINST.lackingAmount) +
        (frame.isCalled && !isNamed ? AGAINST.lackingName : 0),
      filled: {
        ...said,
        note: said.note ?? purposes.reason,
        parties: partiesOf(seats),
        purposes: isSearched ? purposes.said.filter((text) => !ofTrucks.includes(text)) : ofNote,
      },
      lacks: lacking.length + (isPriced ? 0 : 1),
      isPriced,
      told: [
        ...left,
        ...(isSearched ? [] : passed),
        ...purposes.told,
        ...methods.map(({ from, to }) => words.slice(from, to)),
      ],
      asides: purposes.asides,
      trucks: [...said.trucks, ...numbers, ...ofTrucks, ...(each ? [words.slice(each.from, each.to)] : [])],
      frame,
    };
  }

  /** "Kutoka Nuru kwenda Tunduma": of those called so, whoever receives gives nothing. */
  function withoutOthers(parties: readonly (readonly [string, Party])[]) {
    const sure = parties.flatMap(
      ([
        ,
        {
          records: [record, another],
        },
      ]) => (another ? [] : record),
    );
    return parties.map(([slot, party]): readonly [string, Party] => {
      const [first, ...others] = party.records.filter((each) => !sure.includes(each));
      return [slot, first ? { ...party, records: [first, ...others] } : party];
    });
  }

  function partiesOf(seats: Seating['seats']): Filled['parties'] {
    const parties = [...seats].flatMap(([{ piece }, { slot, sort }]): (readonly [string, Party])[] => {
      const [first, ...others] = piece.named[sort]?.records ?? [];
      return first ? [[slot, { said: words.slice(piece.from, piece.to), sort, records: [first, ...others] }]] : [];
    });
    return Object.fromEntries(withoutOthers(parties));
  }

  const isFunded = frame.isFunded || pieces.some((piece) => FUNDS.includes(deedOf(piece)));
  return [...seatings(places, slots, isFunded)].flatMap((seating) => fitWith(seating) ?? []);
}
