import type { Piece } from './pieces';

/** Between two words they make them one: "mafuta ya pikipiki", "sabuni na mifagio". */
export const JOINS = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|the|a|an|(?:pamoja )?na|and)$/i;
/** "Mama yake", "wiki hii" */
const WHOSE = /^(?:(?:[ywlz]|kw)(?:ake|ao|etu|angu)|chake|h(?:ii|uu|aya|izi))$/i;
const TELLS_WHICH = /^(?:this|last|next|his|her|their|our|my)$/i;
/** "Kulipa wakili", "kununua sabuni" say what for. */
const TO_DO = /^ku\p{L}{3,}$/iu;
/** They belong to the words around them only if they are joined to them: "ada ya transfer". */
const MAY_JOIN: readonly Piece['is'][] = [
  ...(['verb', 'topic', 'label', 'side', 'month', 'method', 'truck', 'trip', 'whole'] as const),
];

/** An order of which it is known what has a place of its own. */
export interface PlacedOrder {
  readonly words: string;
  readonly pieces: readonly Piece[];
  isTaken(piece: Piece): boolean;
}

/** Pieces in a row that tell one thing. */
export type Run = [Piece, ...Piece[]];

export const textIn = (words: string, { from, to }: Piece) => words.slice(from, to);

export const isJoint = (words: string, piece: Piece | undefined) =>
  piece?.is === 'sake' || (piece?.is === 'small' && JOINS.test(textIn(words, piece)));

/** What stands right before a piece. */
interface Before {
  /** Words that tell something, which may go on. */
  readonly isOpen: boolean;
  /** What stands between these and the piece. */
  readonly joints: readonly Piece[];
  /** Something was told before, however far away. */
  readonly hasTold: boolean;
}

/** Does a piece that could order something only belong to the words before it? */
function isJoined(piece: Piece, at: number, { words, pieces, isTaken }: PlacedOrder, { isOpen, joints }: Before) {
  const next = pieces.slice(at + 1).find(({ is }) => is !== 'small' && is !== 'stop');
  // "Matairi ya gari lake binafsi"
  if (isOpen && /^binafsi$/i.test(textIn(words, piece)) && WHOSE.test(textIn(words, pieces[at - 1] ?? piece)))
    return true;
  // "Taxi ya kwenda benki"
  if (isOpen && joints.length === 0 && pieces[at - 1]?.is === 'side') return true;
  // "School fees for owner Salum Mkumbo", "school fees as a personal expense"
  const isOfName = piece.is === 'label' && next !== undefined && isTaken(next);
  // "Rented it out and earned 650,000"
  const isEarned = piece.is === 'verb' && piece.sense === 'earn';
  const hasJoint = isOpen && joints.length > 0 && joints.every((joint) => isJoint(words, joint));
  return hasJoint && MAY_JOIN.includes(piece.is) && !isOfName && !isEarned;
}

/** Does a piece go on with the words before it, or begin to tell? */
function isSaid(piece: Piece, at: number, order: PlacedOrder, before: Before): boolean {
  const { words, pieces, isTaken } = order;
  if (isTaken(piece)) return false;
  // "Tunduma is running low"
  if (piece.is === 'name' && pieces[at + 1]?.is === 'aside') return false;
  const next = pieces.slice(at + 1).find(({ is }) => is !== 'small' && is !== 'stop');
  // "GPS ya magari ya HARBO CARRIERS"
  if (piece.is === 'label' && piece.sort === 'truck' && next) return before.isOpen && !isTaken(next);
  // A month without a place of its own only tells more: "October permits".
  if (['plain', 'cost', 'name', 'month'].includes(piece.is) || isJoined(piece, at, order, before)) return true;
  // "Mafuta T 103 DQC"
  if (piece.is === 'truck') return before.joints.length === 0 && before.hasTold;
  const isFirst = pieces.slice(0, at).every(({ is }) => is === 'small');
  return piece.is === 'verb' && !isFirst && TO_DO.test(textIn(words, piece));
}

/** "Parking ya Mizani, Magreth" */
function isDriverNext(at: number, { words, pieces }: PlacedOrder): boolean {
  const [comma, name, end] = pieces.slice(at, at + 3);
  const isDriver = name?.is === 'name' && Object.keys(name.named).join() === 'driver';
  return comma?.is === 'stop' && textIn(words, comma) === ',' && isDriver && (end?.is ?? 'stop') === 'stop';
}

/** "For this week's diesel" */
function withWhich(run: Run, { words, pieces }: PlacedOrder): Run {
  const before = pieces[pieces.indexOf(run[0]) - 1];
  const tellsWhich = before?.is === 'small' && TELLS_WHICH.test(textIn(words, before));
  return tellsWhich && /['’]s\b/.test(textIn(words, run[0])) ? [before, ...run] : run;
}

/** All that an order tells in words without a place of their own. */
export function runsIn(order: PlacedOrder): readonly Run[] {
  const runs: Run[] = [];
  let joints: Piece[] = [];
  let isOpen = false;
  for (const [at, piece] of order.pieces.entries()) {
    const isWhose = isOpen && joints.length === 0 && WHOSE.test(textIn(order.words, piece));
    if (isSaid(piece, at, order, { isOpen, joints, hasTold: runs.length > 0 })) {
      if (isOpen) runs.at(-1)?.push(...joints, piece);
      else runs.push([piece]);
      [isOpen, joints] = [true, []];
    } else if (isWhose) runs.at(-1)?.push(piece);
    else if (piece.is === 'small' || piece.is === 'sake' || (isOpen && isDriverNext(at, order))) joints.push(piece);
    else [isOpen, joints] = [false, []];
  }
  return runs.map((run) => withWhich(run, order));
}

/** Those that may say what the money is for. */
export function tellingRuns(runs: readonly Run[]): readonly Run[] {
  // "Kumlipa Mariam" tells whom, not what for.
  const saying = runs.filter((run) => run.some(({ is }) => is !== 'verb'));
  // "Puncture 45,000 T 504 DWS": a truck alone tells less than any word.
  const naming = saying.filter((run) => run.some(({ is }) => is !== 'truck'));
  return naming.length > 0 ? naming : saying;
}
