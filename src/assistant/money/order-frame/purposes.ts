import { mayBePurpose, purposeIn } from '../../reading/mayBePurpose';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { tellsState } from '../../reading/withoutStory';
import type { Piece } from './pieces';

/** Between two words they make them one: "mafuta ya pikipiki", "sabuni na mifagio". */
export const JOINS = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|the|a|an|na|and)$/i;
/** "Mama yake", "wiki hii" */
const WHOSE = /^(?:[ywlz](?:ake|ao|etu|angu)|chake|h(?:ii|uu|aya|izi))$/i;
/** "Kulipa wakili", "kununua sabuni" say what for. */
const TO_DO = /^ku\p{L}{3,}$/iu;
/** They belong to the words around them only if they are joined to them: "ada ya transfer". */
const MAY_JOIN: readonly Piece['is'][] = [
  ...(['verb', 'topic', 'label', 'side', 'month', 'method', 'truck', 'trip', 'whole'] as const),
];

export interface Purposes {
  /** What the money is for, as typed. */
  readonly said: readonly string[];
  /** What is told besides: nobody may take it for an order. */
  readonly told: readonly string[];
  /** A clause of its own that tells why. */
  readonly reason?: string;
  /** Other clauses that order nothing. */
  readonly asides: readonly string[];
  /** How many of them nothing introduces: they may as well be a name that nobody knows. */
  readonly mayBeNames: number;
  /** The pieces that belong to either. */
  readonly taken: ReadonlySet<Piece>;
}

/**
 * Plain words in a row, with what joins them, tell what an order is for. `isTaken` tells what has a place of its own. What
 * `hasReason` is told by any that is given.
 */
export function purposesIn(
  words: string,
  pieces: readonly Piece[],
  isTaken: (piece: Piece) => boolean,
  hasReason = false,
): Purposes {
  const textOf = ({ from, to }: Piece) => words.slice(from, to);
  const isJoint = (piece: Piece | undefined) =>
    piece?.is === 'sake' || (piece?.is === 'small' && JOINS.test(textOf(piece)));
  const runs: [Piece, ...Piece[]][] = [];
  let joints: Piece[] = [];
  let isOpen = false;

  /** Does a piece go on with the words before it, or begin to tell? */
  function isSaid(piece: Piece, at: number): boolean {
    if (isTaken(piece)) return false;
    // "Tunduma is running low"
    if (piece.is === 'name' && pieces[at + 1]?.is === 'aside') return false;
    const next = pieces.slice(at + 1).find(({ is }) => is !== 'small' && is !== 'stop');
    // "GPS ya magari ya HARBO CARRIERS"
    if (piece.is === 'label' && piece.sort === 'truck' && next) return isOpen && !isTaken(next);
    // A month without a place of its own only tells more: "October permits".
    if (['plain', 'cost', 'name', 'month'].includes(piece.is)) return true;
    if (isOpen && isJoint(pieces[at - 1]) && MAY_JOIN.includes(piece.is)) return true;
    const isFirst = pieces.slice(0, at).every(({ is }) => is === 'small');
    // "Mafuta T 103 DQC"
    return piece.is === 'truck'
      ? joints.length === 0 && runs.length > 0
      : piece.is === 'verb' && !isFirst && TO_DO.test(textOf(piece));
  }

  for (const [at, piece] of pieces.entries()) {
    if (isSaid(piece, at)) {
      if (isOpen) runs.at(-1)?.push(...joints, piece);
      else runs.push([piece]);
      [isOpen, joints] = [true, []];
    } else if (isOpen && WHOSE.test(textOf(piece))) runs.at(-1)?.push(...joints.splice(0), piece);
    else if (piece.is === 'small' || piece.is === 'sake') joints.push(piece);
    else [isOpen, joints] = [false, []];
  }
  // "Kumlipa Mariam" tells whom, not what for.
  const telling = runs.filter((run) => run.some(({ is }) => is !== 'verb'));
  const told = telling.map((run) => ({
    text: purposeIn(words.slice(run[0].from, run.at(-1)?.to)),
    isIntroduced:
      isJoint(pieces[pieces.indexOf(run[0]) - 1]) || run[0].is !== 'plain' || isOrdinaryWord(textOf(run[0])),
  }));
  const all = told.filter(({ text }) => text !== '');
  // "Mbna toa 75k ya mafuta": beside what is said at length, a single word is none.
  const isLone = ({ text, isIntroduced }: (typeof all)[number]) => !isIntroduced && !/\s/.test(text);
  const asides = pieces.flatMap((piece) => (piece.is === 'aside' ? { text: textOf(piece), ...piece } : []));
  const hasOther = all.some(({ isIntroduced }) => isIntroduced) || (hasReason && asides.some(({ tells }) => tells));
  const crumbs = hasOther ? all.filter(isLone) : [];
  const filled = all.filter((each) => !crumbs.includes(each));
  const reasons = filled.length > 0 ? [] : asides.filter(({ tells }) => tells === 'goods' || (hasReason && tells));
  const reason = reasons[0]?.text;
  const isPurpose = ({ text }: { readonly text: string }) => mayBePurpose(text) && !tellsState(text);
  return {
    said: filled.filter(isPurpose).map(({ text }) => text),
    told: filled.filter((each) => !isPurpose(each)).map(({ text }) => text),
    reason,
    asides: [...crumbs, ...asides].flatMap(({ text }) => (text === reason ? [] : text)),
    mayBeNames: filled.filter((each) => isPurpose(each) && !each.isIntroduced).length,
    taken: new Set(runs.flat()),
  };
}
