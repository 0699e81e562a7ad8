import { mayBePurpose, purposeIn, tellsStory } from '../../reading/mayBePurpose';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { isPoliteSentence } from '../../reading/withoutPoliteness';
import { tellsState } from '../../reading/withoutStory';
import { tellsDeed } from '../../reading/wordAccount';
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
  ...(['verb', 'topic', 'label', 'side', 'month', 'method', 'truck', 'trip', 'whole'] as const),
];

/** "Ya chakula", but not "na Mungu akubariki" */
const INTRODUCES = /^(?:[ywlz]a|cha|vya|of|for|kwa ajili ya)$/i;
/** "Ya mahari... natania, ni ya matangazo" */
const SAYS_OUTRIGHT = /(?<!\p{L})(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:[ywlz]a|cha|vya|for|kwa ajili ya)\s+$/iu;
/** "Mafuta, sabuni na mifagio" is one list. */
const LISTS = /^\s*,\s*(?:(?:na|and)\s+)?$/i;

/** "Toa 200k kulipia mafundi wa geti" says no more than "ya mafundi wa geti". */
const withoutPaying = (purpose: string) => purpose.replace(/^(?:kulipi?a|to pay(?: for)?)\s+(?=\S)/i, '');

const namesGoods = (text: string) => text.split(/\s+/).some(isOrdinaryWord);

export interface Purposes {
  /** All that may be what the money is for, as typed. */
  readonly said: readonly string[];
  /** The one phrase of it that is; two phrases never make a note. */
  readonly noted?: string;
  /** It has a word before it such as "ya". */
  readonly isNamed: boolean;
  /** That, or it names goods. */
  readonly isClear: boolean;
  /** Others that are as clear as that one: they are named back. */
  readonly passed: readonly string[];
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
    // "Matairi ya gari lake binafsi"
    if (isOpen && /^binafsi$/i.test(textOf(piece)) && WHOSE.test(textOf(pieces[at - 1] ?? piece))) return true;
    // "School fees for owner Salum Mkumbo"
    const isOfName = piece.is === 'label' && next !== undefined && isTaken(next);
    if (isOpen && isJoint(pieces[at - 1]) && MAY_JOIN.includes(piece.is) && !isOfName) return true;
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
  const core = pieces.findIndex((piece) => isTaken(piece) || piece.is === 'verb' || piece.is === 'topic');
  const told = telling.map((run) => {
    const [from, to] = [run[0].from, run.at(-1)?.to ?? run[0].to];
    const before = pieces[pieces.indexOf(run[0]) - 1];
    const isNamed = before !== undefined && (before.is === 'sake' || INTRODUCES.test(textOf(before)));
    const isClear = run.some((piece) => piece.is === 'cost' || namesGoods(textOf(piece)));
    const isBehind = pieces.indexOf(run[0]) > core;
    const [joint, whose] = pieces.slice(pieces.indexOf(run.at(-1) ?? run[0]) + 1);
    // "Mkopo wa Agnes Maro"
    const isOfSomebody = isJoint(joint) && whose?.is === 'name' && isTaken(whose);
    const isPhrase = /\s/.test(words.slice(from, to)) || isOfSomebody;
    const isOwnClause =
      isBehind && before?.is === 'stop' && (pieces[pieces.indexOf(run.at(-1) ?? run[0]) + 1]?.is ?? 'stop') === 'stop';
    return {
      ...{
        from,
        to,
        text: isNamed ? purposeIn(words.slice(from, to)) : withoutPaying(purposeIn(words.slice(from, to))),
      },
      isIntroduced: isJoint(before) || run[0].is !== 'plain' || isOrdinaryWord(textOf(run[0])),
      // "Jmn toa 25k": a single word before the order says nothing of it.
      clearness: clearnessOf({
        isOutright: SAYS_OUTRIGHT.test(words.slice(0, from)),
        isNamed,
        isClear,
        isBehind,
        isPhrase,
      }),
      isNamed,
      isOwnClause,
    };
  });
  const all = told.filter(({ text }) => text !== '');
  // "Mbna toa 75k ya mafuta": beside what is said at length, a single word is none.
  const isLone = ({ text, isIntroduced, isOwnClause }: (typeof all)[number]) =>
    !isIntroduced && !isOwnClause && !/\s/.test(text);
  const asides = pieces.flatMap((piece) => (piece.is === 'aside' ? { text: textOf(piece), ...piece } : []));
  const hasOther = all.some(({ isIntroduced }) => isIntroduced) || (hasReason && asides.some(({ tells }) => tells));
  // "Gurudumu's main account"
  const tellsWhich = ({ to }: (typeof all)[number]) => {
    const next = pieces.find(({ from }) => from >= to);
    return next?.is === 'label' || next?.is === 'topic';
  };
  const crumbs = all.filter((each) => isLone(each) && (hasOther || tellsWhich(each)));
  const filled = all.filter((each) => !crumbs.includes(each));
  // "Tulimnunulia Zainabu Bakari jokofu": the deed alone says nothing.
  const isOnlyDeed = (text: string) => !/\s/.test(text) && tellsDeed(text) && !namesGoods(text);
  const reasons =
    filled.length > 0
      ? []
      : asides.filter(({ tells, text }) => tells === 'goods' || (hasReason && tells && !isOnlyDeed(text)));
  // "Owner Amani Urio asked us to pay his land rent"
  const reason = reasons.find(({ text }) => namesGoods(text)) ?? reasons[0];
  const isPurpose = ({ text }: { readonly text: string }) => mayBePurpose(text) && !tellsState(text);
  const said = filled.filter(isPurpose);
  const others = filled.filter((each) => !isPurpose(each));
  return {
    said: said.map(({ text }) => text),
    ...clearestOf(words, said),
    told: others.map(({ text }) => text),
    reason: reason && wantedIn(reason.text),
    asides: [...crumbs, ...asides].flatMap((each) => (each === reason ? [] : each.text)),
    mayBeNames: said.filter(({ isIntroduced }) => !isIntroduced).length,
    taken: new Set(runs.flat()),
  };
}

/** "Asked us to pay his land rent": what is paid is the purpose, where it is named. */
function wantedIn(reason: string): string {
  const [, wanted = ''] =
    /^.*(?:to (?:pay|buy)(?: for)?|(?:ku|tu|ni)(?:m|wa)?(?:lip|nunu)\p{L}+)\s+(\S.*)$/iu.exec(reason) ?? [];
  return purposeIn(namesGoods(wanted) ? wanted : reason);
}

/** What speaks for a phrase; the first counts most. */
function clearnessOf(
  signs: Readonly<Record<'isOutright' | 'isNamed' | 'isClear' | 'isBehind' | 'isPhrase', boolean>>,
): number {
  const { isOutright, isNamed, isClear, isBehind, isPhrase } = signs;
  const worth = [isPhrase, isBehind, isClear, isNamed, isOutright];
  return worth.reduce((sum, isSo, at) => sum + (isSo ? 2 ** at : 0), 0);
}

/** Surely what the money is for: a joining word or goods say so. */
const CLEAR = 4;

interface Phrase {
  readonly from: number;
  readonly to: number;
  readonly text: string;
  readonly isNamed: boolean;
  /** 0 where it says nothing by itself. */
  readonly clearness: number;
}

const clauseAround = (words: string, at: number) =>
  `${
    words
      .slice(0, at)
      .split(/[,;.!]/)
      .at(-1) ?? ''
  }${words.slice(at).split(/[,;.!]/)[0] ?? ''}`;

/** Of all phrases that may be the note: the clearest, with the list that it is part of. */
function clearestOf(
  words: string,
  phrases: readonly Phrase[],
): Pick<Purposes, 'noted' | 'isNamed' | 'isClear' | 'passed'> {
  const lists: Phrase[] = [];
  // "Wallahi wananisumbua", "pole kwa usumbufu"
  const isChat = ({ from, text }: Phrase) =>
    (tellsStory(text) && !namesGoods(text)) || isPoliteSentence(clauseAround(words, from));
  for (const phrase of phrases.filter((each) => each.clearness > 0 && !isChat(each))) {
    const before = lists.at(-1);
    const isListed =
      before &&
      phrase.clearness >= CLEAR &&
      before.clearness >= CLEAR &&
      LISTS.test(words.slice(before.to, phrase.from));
    if (!isListed) lists.push(phrase);
    else lists[lists.length - 1] = { ...before, to: phrase.to, text: purposeIn(words.slice(before.from, phrase.to)) };
  }
  const [best] = lists.toSorted((a, b) => b.clearness - a.clearness);
  return {
    noted: best?.text,
    isNamed: best?.isNamed ?? false,
    isClear: (best?.clearness ?? 0) >= CLEAR,
    passed: lists.filter((each) => each !== best && each.clearness >= CLEAR).map(({ text }) => text),
  };
}
