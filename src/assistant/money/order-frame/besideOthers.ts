import { withCostsPaid } from './beside/costsPaid';
import { withFleets, withPriceOfAll } from './beside/fleets';
import { withoutContrast, withoutStaying, withTrucksLeftOut } from './beside/leftOut';
import { meantBeside } from './beside/meantBeside';
import { withCarriers, withJourneys, withNamesJoined, withPayers } from './beside/namesBeside';
import type { Pieces, TextOf } from './beside/pieceKinds';
import type { Piece } from './pieces';

/** Each of them looks at the whole order, and the next one at what it has made of it. */
const STEPS: readonly ((pieces: Pieces, textOf: TextOf) => Pieces)[] = [
  withCarriers,
  withPayers,
  withJourneys,
  withCostsPaid,
  withNamesJoined,
  withTrucksLeftOut,
  withoutContrast,
  withFleets,
  withPriceOfAll,
];

/** What a piece means beside its neighbours, where that is something else than alone. */
export function besideOthers(words: string, pieces: readonly Piece[]): readonly Piece[] {
  const textOf: TextOf = (piece) => (piece ? words.slice(piece.from, piece.to) : '');
  const known = STEPS.reduce((found, step) => step(found, textOf), withoutStaying(words, pieces));
  return meantBeside(words, known, textOf);
}
