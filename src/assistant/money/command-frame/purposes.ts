import { canBePurpose, readPurposeText } from '../../reading/canBePurpose';
import { isSituationDescription } from '../../reading/isSituationDescription';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import type { CommandPiece } from './commandPieces';

/** Words that join two others into one phrase: "mafuta ya pikipiki" (fuel for the motorbike). */
export const JOINING_WORDS = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|the|a|an|na|and)$/i;
/** Words that tell whose or which: "mama yake" (his mother), "wiki hii" (this week). */
const WHOSE = /^(?:(?:[ywlz]|kw)(?:ake|ao|etu|angu)|chake|h(?:ii|uu|aya|izi))$/i;
const TELLS_WHICH = /^(?:this|last|next|his|her|their|our|my)$/i;
/** Verbs that tell a purpose: "kulipa wakili" (to pay the lawyer). */
const TO_DO = /^ku\p{L}{3,}$/iu;
/** These belong to a purpose only if a word such as "ya" joins them to it: "ada ya transfer" (the transfer fee). */
const MAY_JOIN: readonly CommandPiece['is'][] = [
  ...(['verb', 'topic', 'label', 'side', 'month', 'method', 'truck', 'trip', 'whole', 'small'] as const),
];

/** Introduces a purpose: "ya chakula" (for food). "Na" (and) doesn't: "na Mungu akubariki" (and God bless you). */
const INTRODUCES = /^(?:[ywlz]a|cha|vya|of|for|kwa ajili ya)$/i;

/** Leaves out the verb in "kulipia mafundi wa geti" (to pay the gate repairmen), which adds nothing. */
const withoutPaying = (purpose: string) => purpose.replace(/^(?:kulipi?a|to pay(?: for)?)\s+(?=\S)/i, '');

export interface Purposes {
  /** What the money may be for, as typed. */
  readonly said: readonly string[];
  /** Words that can't be a purpose. The reply repeats them. */
  readonly told: readonly string[];
  /** Remarks: clauses that order nothing. */
  readonly asides: readonly string[];
  /** No purpose is given, but a remark may serve as one. */
  readonly hasReason: boolean;
  /** Number of purposes without an introduction such as "ya" (for). They may also be unknown names. */
  readonly mayBeNames: number;
  readonly taken: ReadonlySet<CommandPiece>;
}

/**
 * Finds what the money is for: ordinary words in a row. `isTaken` is true for pieces that fill a slot. With
 * `hasReason`, a remark may serve as the purpose.
 */
export function findCommandPurposes(
  words: string,
  pieces: readonly CommandPiece[],
  isTaken: (piece: CommandPiece) => boolean,
  hasReason = false,
): Purposes {
  const textOf = ({ from, to }: CommandPiece) => words.slice(from, to);
  const isJoint = (piece: CommandPiece | undefined) =>
    piece?.is === 'sake' || (piece?.is === 'small' && JOINING_WORDS.test(textOf(piece)));
  const runs: [CommandPiece, ...CommandPiece[]][] = [];
  let joints: CommandPiece[] = [];
  let isOpen = false;

  /** Whether a piece continues a purpose or begins one. */
  function isSaid(piece: CommandPiece, at: number): boolean {
    if (isTaken(piece)) return false;
    // The name belongs to the remark after it: "Tunduma is running low".
    if (piece.is === 'name' && pieces[at + 1]?.is === 'aside') return false;
    const next = pieces.slice(at + 1).find(({ is }) => is !== 'small' && is !== 'stop');
    // In "GPS ya magari ya HARBO CARRIERS" (GPS for the trucks of HARBO CARRIERS), the purpose is only "GPS" if the
    // company fills a slot.
    if (piece.is === 'label' && piece.sort === 'truck' && next) return isOpen && !isTaken(next);
    // A month that fills no slot belongs to the purpose: "October permits".
    if (['plain', 'cost', 'name', 'month'].includes(piece.is)) return true;
    // "Binafsi" means "own" in "matairi ya gari lake binafsi" (tyres for his own car), not a personal expense.
    if (isOpen && /^binafsi$/i.test(textOf(piece)) && WHOSE.test(textOf(pieces[at - 1] ?? piece))) return true;
    // "Owner" belongs to the name, not to the purpose: "school fees for owner Salum Mkumbo".
    const isOfName = piece.is === 'label' && next !== undefined && isTaken(next);
    if (isOpen && isJoint(pieces[at - 1]) && MAY_JOIN.includes(piece.is) && !isOfName && !isJoint(piece)) return true;
    const isFirst = pieces.slice(0, at).every(({ is }) => is === 'small');
    // A plate right after the purpose belongs to it: "mafuta T 103 DQC" (fuel for T 103 DQC).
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
  // In "for this week's diesel", "this" belongs to the purpose.
  for (const run of runs) {
    const before = pieces[pieces.indexOf(run[0]) - 1];
    if (before?.is === 'small' && TELLS_WHICH.test(textOf(before)) && /['’]s\b/.test(textOf(run[0])))
      run.unshift(before);
  }
  // "Kumlipa Mariam" (to pay Mariam) tells who is paid, not what for.
  const telling = runs.filter((run) => run.some(({ is }) => is !== 'verb'));
  const told = telling.map((run) => {
    const purpose = readPurposeText(words.slice(run[0].from, run.at(-1)?.to));
    const before = pieces[pieces.indexOf(run[0]) - 1];
    const isNamed = before !== undefined && (before.is === 'sake' || INTRODUCES.test(textOf(before)));
    return {
      text: isNamed ? purpose : withoutPaying(purpose),
      isIntroduced: isJoint(before) || run[0].is !== 'plain' || isOrdinaryWord(textOf(run[0])),
    };
  });
  const all = told.filter(({ text }) => text !== '');
  const asides = pieces.filter(({ is }) => is === 'aside').map(textOf);
  const isPurpose = ({ text }: { readonly text: string }) => canBePurpose(text) && !isSituationDescription(text);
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
