import { costKindIn } from '@/records/expenses/costKind';

import { isTown } from '../../../answers/logistics/places';
import type { Piece } from '../pieces';
import { asPlain, asSmall, type Pieces, type TextOf } from './pieceKinds';

const JOURNEY =
  /^(?:nauli|usafiri|usafirishaji|safari|tiketi|teksi|taxi|boda|bodaboda|bajaji|mzigo|mizigo|fare|transport|tickets?|trip|delivery|luggage|parcel)$/i;

/**
 * "Nauli ya Daudi kwenda Kibaha", "kwa ajili ya Kibaha land rates": the town is part of what is paid, and no supplier
 * there.
 */
export function withJourneys(pieces: Pieces, textOf: TextOf): Pieces {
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

const OFFICE = /^(?:ofisi(?:ni)?|office)$/i;
const IS_OWN = /^(?:yake|yao|wake|binafsi|personal|private|his|her|their)$/i;

/** "Nimpe Agnes Bakari anunue mafuta ya jenereta ya ofisi": whoever carries the office's money owns trucks besides, and it isn't hers. */
export function withCarriers(pieces: Pieces, textOf: TextOf): Pieces {
  const says = (word: RegExp) =>
    pieces.some((piece) =>
      textOf(piece)
        .split(/\s+/)
        .some((each) => word.test(each)),
    );
  const isOfOwner = pieces.some((piece) => piece.is === 'topic' && piece.topic === 'personal');
  if (isOfOwner || says(IS_OWN)) return pieces;
  const isOfOffice = says(OFFICE);
  // "Frank Makame yuko Kasumbalesa hana hela ya kula": he drives, too, and drivers get allowances.
  const isAllowance = costKindIn(pieces.map(textOf).join(' ')) === 'allowance';
  return pieces.map((piece) => {
    if (piece.is !== 'name' || !piece.named.owner) return piece;
    if (!isOfOffice && !(isAllowance && piece.named.driver)) return piece;
    const { owner: _, ...named } = piece.named;
    return Object.keys(named).length > 0 ? { ...piece, named } : asPlain(piece);
  });
}

/** "Pwani wamelipa invoice": people have paid, and not the bank that is called so as well. */
export function withPayers(pieces: Pieces, textOf: TextOf): Pieces {
  return pieces.map((piece, at) => {
    const customer = piece.is === 'name' && piece.named.account ? piece.named.customer : undefined;
    const next = pieces[at + 1];
    const havePaid = next?.is === 'verb' && next.sense === 'earn' && /^(?:wa|a)(?:me|li)/i.test(textOf(next));
    return piece.is === 'name' && customer && havePaid
      ? { ...piece, named: { customer: { ...customer, doubt: 0 } } }
      : piece;
  });
}

/** "Operations, HARBO", "Mkuki 5m ya Makambako": two names of one record say together which it is. */
export function withNamesJoined(pieces: Pieces, textOf: TextOf): Pieces {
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
