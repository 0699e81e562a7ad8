import { isSameData } from '@/core/json/isSameData';

import type { Filled, OrderFrame } from './orderFrame';
import type { OrderInPieces, Piece } from './pieces';

const FACTS = [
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
] as const;
type Fact = Extract<Piece, { is: (typeof FACTS)[number] }>;
export const isFact = (piece: Piece): piece is Fact => FACTS.some((is) => is === piece.is);
/** "Jumla 910,000, igawanywe" says twice that it is shared. */
const saysSame = ({ from: _, to: __, ...fact }: Fact, { from: ___, to: ____, ...other }: Fact) =>
  isSameData(fact, other);

/** "Cash 1.5m kwa cheki": it only says that money is taken out. */
const isCash = (fact: Fact) => fact.is === 'method' && fact.method === 'cash';

/** What a kind takes of the facts of an order. */
export interface KindFacts {
  readonly filled: Omit<Filled, 'parties' | 'purposes'>;
  readonly isPriced: boolean;
  /** Null where no cash is spoken of, or it makes no difference. */
  readonly takesCash: boolean | null;
  /** Ways to pay that have no place. Where there is no choice of them, cash goes without saying. */
  readonly otherMethods: readonly Piece[];
  /** "Kila moja 30,000", "igawanywe" */
  readonly sharing: Piece | undefined;
  isTaken(piece: Piece): boolean;
}

/** Of facts that an order has once, the first counts. */
function takenBy(frame: OrderFrame<unknown>, facts: readonly Fact[]): readonly Fact[] {
  const takes = ({ is }: Fact) => is === 'amount' || is === 'day' || frame.facts?.some((fact) => fact === is);
  const isFirst = (fact: Fact) => {
    const alike = facts.filter(({ is }) => is === fact.is);
    const mayBeSeveral = fact.is === 'truck' || fact.is === 'leftOut' || (fact.is === 'month' && frame.isOwed);
    return mayBeSeveral || (alike.find((each) => !isCash(each)) ?? alike[0]) === fact;
  };
  return facts.filter((fact) => takes(fact) && isFirst(fact));
}

export function kindFactsOf({ words, pieces, note }: OrderInPieces, frame: OrderFrame<unknown>): KindFacts {
  const facts = pieces.filter(isFact);
  const taken = takenBy(frame, facts);
  const factOf = <Is extends Fact['is']>(is: Is) =>
    taken.find((fact): fact is Extract<Fact, { is: Is }> => fact.is === is);
  const nameBefore = (piece: Piece) => {
    const before = pieces[pieces.indexOf(piece) - 1];
    return before?.is === 'name' ? words.slice(before.from, before.to) : '';
  };
  /** "Hamisi Minja 100k, Omary Ngowi 100k": each has got as much. */
  const isOfAnother = (piece: Piece, each: Piece) =>
    piece.is === 'amount' &&
    nameBefore(piece) !== '' &&
    nameBefore(each) !== '' &&
    nameBefore(piece) !== nameBefore(each);
  const isSaidBy = (is: 'verb' | 'topic', text: RegExp) =>
    pieces.some((piece) => piece.is === is && text.test(words.slice(piece.from, piece.to)));
  // "Cash from operations" orders a withdrawal.
  const saysCash = isSaidBy('verb', /^cash$/i);
  const isCashDrawn = isSaidBy('topic', /^cash w/i);
  const isIntoFunds = Object.values(frame.slots).some(({ side }) => side === 'to');
  const mayTakeCash = frame.facts?.includes('method') || (isIntoFunds ? false : null);
  const leftOut = taken.flatMap((fact) => (fact.is === 'leftOut' ? fact.plate : []));
  return {
    filled: {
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
    },
    isPriced: (['amount', 'whole', 'part'] as const).some((fact) => factOf(fact) !== undefined),
    takesCash: saysCash || facts.some(isCash) ? mayTakeCash : null,
    otherMethods: facts.filter((fact) => fact.is === 'method' && !isCash(fact) && !taken.includes(fact)),
    sharing: factOf('sharing'),
    isTaken: (piece) =>
      isFact(piece) && taken.some((each) => each === piece || (saysSame(each, piece) && !isOfAnother(piece, each))),
  };
}
