import { mayBePurpose, purposeIn } from '../../reading/mayBePurpose';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { tellsState } from '../../reading/tellsState';
import type { Piece } from './pieces';

/** Between two words they make them one: "mafuta ya pikipiki", "sabuni na mifagio". */
export const JOINS = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|the|a|an|na|and)$/i;
/** "Mama yake", "wiki hii" */
const WHOSE = /^(?:(?:[ywlz]|kw)(?:ake|ao|etu|angu)|chake|h(?:ii|uu|aya|izi))$/i;
const TELLS_WHICH = /^(?:this|last|next|his|her|their|our|my)$/i;
/** "Kulipa wakili", "kununua sabuni" say what for. */
const TO_DO = /^ku\p{L}{3,}$/iu;
/** They belong to the words around them only if they are joined to them: "ada ya transfer". */
const MAY_JOIN: readonly Piece['is'][] = [
  ...(['verb', 'topic', 'label', 'side', 'month', 'method', 'truck', 'trip', 'whole', 'small'] as const),
];

/** "Ya chakula", but not "na Mungu akubariki" */
const INTRODUCES = /^(?:[ywlz]a|cha|vya|of|for|kwa ajili ya)$/i;

/** "Toa 200k kulipia mafundi wa geti" says no more than "ya mafundi wa geti". */
const withoutPaying = (purpose: string) => purpose.replace(/^(?:kulipi?a|to pay(?: for)?)\s+(?=\S)/i, '');

export interface Purposes {
  /** All that may be what the money is for, as typed. */
  readonly said: readonly string[];
  /** What is told besides: nobody may take it for an order. */
  readonly told: readonly string[];
  /** Clauses that order nothing. */
  readonly asides: readonly string[];
  /** Nothing else tells why, and one of them may. */
  readonly hasReason: boolean;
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
    // "Matairi ya gari lake binafsi"
    if (isOpen && /^binafsi$/i.test(textOf(piece)) && WHOSE.test(textOf(pieces[at - 1] ?? piece))) return true;
    // "School fees for owner Salum Mkumbo"
    const isOfName = piece.is === 'label' && next !== undefined && isTaken(next);
    if (isOpen && isJoint(pieces[at - 1]) && MAY_JOIN.includes(piece.is) && !isOfName && !isJoint(piece)) return true;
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
    } else if (isOpen && joints.length === 0 && WHOSE.test(textOf(piece)))
      runs.at(-1)?.push(...joints.splice(0), piece);
    else if (piece.is === 'small' || piece.is === 'sake') joints.push(piece);
    else [isOpen, joints] = [false, []];
  }
  // "For this week's diesel"
  for (const run of runs) {
    const before = pieces[pieces.indexOf(run[0]) - 1];
    if (before?.is === 'small' && TELLS_WHICH.test(textOf(before)) && /['’]s\b/.test(textOf(run[0])))
      run.unshift(before);
  }
  // "Kumlipa Mariam" tells whom, not what for.
  const telling = runs.filter((run) => run.some(({ is }) => is !== 'verb'));
  const told = telling.map((run) => {
    const purpose = purposeIn(words.slice(run[0].from, run.at(-1)?.to));
    const before = pieces[pieces.indexOf(run[0]) - 1];
    const isNamed = before !== undefined && (before.is === 'sake' || INTRODUCES.test(textOf(before)));
    return {
      text: isNamed ? purpose : withoutPaying(purpose),
      isIntroduced: isJoint(before) || run[0].is !== 'plain' || isOrdinaryWord(textOf(run[0])),
    };
  });
  const all = told.filter(({ text }) => text !== '');
  const asides = pieces.filter(({ is }) => is === 'aside').map(textOf);
  const isPurpose = ({ text }: { readonly text: string }) => mayBePurpose(text) && !tellsState(text);
  const said = all.filter(isPurpose);
  return {
    said: said.map(({ text }) => text),
    told: all.filter((each) => !isPurpose(each)).map(({ text }) => text),
    asides,
    hasReason: hasReason && all.length === 0 && asides.length > 0,
    mayBeNames: said.filter(({ isIntroduced }) => !isIntroduced).length,
    taken: new Set(runs.flat()),
  };
}
