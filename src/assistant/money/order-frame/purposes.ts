import { mayBePurpose, purposeIn, tellsStory } from '../../reading/mayBePurpose';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { namesStandingCost } from '../../reading/standingCosts';
import { isPoliteSentence } from '../../reading/withoutPoliteness';
import { tellsState } from '../../reading/withoutStory';
import { tellsDeed } from '../../reading/wordAccount';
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

const isSaidInClause = ({ is }: Piece) => is !== 'small';

/** "Ya chakula", but not "na Mungu akubariki" */
const INTRODUCES = /^(?:[ywlz]a|cha|vya|of|for|kwa ajili ya)$/i;
/** "Ya mahari... natania, ni ya matangazo" */
const SAYS_OUTRIGHT = /(?<!\p{L})(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:[ywlz]a|cha|vya|for|kwa ajili ya)\s+$/iu;
/** "Peter Chacha" */
const IS_PERSON = /^\p{Lu}\p{Ll}+(?: \p{Lu}\p{Ll}+)+$/u;
/** No party of the books: a driver gets no money of his own. */
const isNobodys = (piece: Piece) =>
  piece.is === 'plain' || (piece.is === 'name' && Object.keys(piece.named).every((sort) => sort === 'driver'));

/** "Mafuta, sabuni na mifagio" is one list. */
const LISTS = /^\s*,\s*(?:(?:na|and)\s+)?$/i;

/** A comma, and perhaps who did what: ", kachukua " */
const IS_NEXT_CLAUSE = /^\s*,\s*(?:\p{L}+\s+)?$/u;

const OUTRIGHT = /(?<!\p{L})(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:[yz]a|for|kwa ajili ya)\s+(\S.*)$/iu;

/** "Toa 200k kulipia mafundi wa geti" says no more than "ya mafundi wa geti". */
const withoutPaying = (purpose: string) =>
  purpose.replace(
    /^(?:kulipi?a|(?:tu|ni)na(?:nunu|lipi)a|(?:we['’]re |we are )?buying|to pay(?: for)?|(?:to )?cover (?:for|his|her|their|the))\s+(?=\S)/i,
    '',
  );

/** "Faini ya polisi tuliyomlipia", "sold a plot and left 7m with us" */
const MONEY_MOVED =
  /\s+(?:(?:tu|ni)li(?:yo|zo|cho|lo)(?:m|wa)?lip\p{L}+|and\s+(?:left|brought|gave|sent|paid|deposited)|w?aka(?!la$)\p{L}{2,}a)$/iu;

const namesGoods = (text: string) => text.split(/\s+/).some(isOrdinaryWord);

/** "Tumeanza mkataba wa service": what was begun is the cost, and not that it was. */
function withoutDeed(purpose: string): string {
  const [, rest = ''] = /^\S+\s+(\S.*)$/s.exec(purpose) ?? [];
  return !mayBePurpose(purpose) && (namesGoods(rest) || namesStandingCost(rest)) && mayBePurpose(rest) ? rest : purpose;
}

/** "Refill it", "top them up": what is done to somebody is no purpose. */
const DONE_TO = /^\p{L}+\s+(?:it|them|him|her|that|this)(?!\p{L})/iu;

/** "Frank Shirima ametibiwa Aga Khan": what was done for somebody is what his money is for. */
const WAS_DONE_FOR = /^(?:a|wa)(?:me|li)(?!ambi|itw|on)\p{L}{3,}wa\s+\p{L}/iu;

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
  /** The order begins with a word in place of its kind that says none: "mapokezi ya owner …", "swap 2m". */
  readonly isCalledOther: boolean;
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
  { hasReason = false, isFunded = false }: { readonly hasReason?: boolean; readonly isFunded?: boolean } = {},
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
    // "School fees for owner Salum Mkumbo", "school fees as a personal expense"
    const isOfName = piece.is === 'label' && next !== undefined && isTaken(next);
    // "Rented it out and earned 650,000"
    const isEarned = piece.is === 'verb' && piece.sense === 'earn';
    if (isOpen && joints.length > 0 && joints.every(isJoint) && MAY_JOIN.includes(piece.is) && !isOfName && !isEarned)
      return true;
    const isFirst = pieces.slice(0, at).every(({ is }) => is === 'small');
    // "Mafuta T 103 DQC"
    return piece.is === 'truck'
      ? joints.length === 0 && runs.length > 0
      : piece.is === 'verb' && !isFirst && TO_DO.test(textOf(piece));
  }

  /** "Parking ya Mizani, Magreth" */
  function isDriverNext(at: number): boolean {
    const [comma, name, end] = pieces.slice(at, at + 3);
    const isDriver = name?.is === 'name' && Object.keys(name.named).join() === 'driver';
    return comma?.is === 'stop' && textOf(comma) === ',' && isDriver && (end?.is ?? 'stop') === 'stop';
  }

  for (const [at, piece] of pieces.entries()) {
    if (isSaid(piece, at)) {
      if (isOpen) runs.at(-1)?.push(...joints, piece);
      else runs.push([piece]);
      [isOpen, joints] = [true, []];
    } else if (isOpen && joints.length === 0 && WHOSE.test(textOf(piece)))
      runs.at(-1)?.push(...joints.splice(0), piece);
    else if (piece.is === 'small' || piece.is === 'sake' || (isOpen && isDriverNext(at))) joints.push(piece);
    else [isOpen, joints] = [false, []];
  }
  // "For this week's diesel"
  for (const run of runs) {
    const before = pieces[pieces.indexOf(run[0]) - 1];
    if (before?.is === 'small' && TELLS_WHICH.test(textOf(before)) && /['’]s\b/.test(textOf(run[0])))
      run.unshift(before);
  }
  // "Kumlipa Mariam" tells whom, not what for.
  const saying = runs.filter((run) => run.some(({ is }) => is !== 'verb'));
  // "Puncture 45,000 T 504 DWS": a truck alone tells less than any word.
  const naming = saying.filter((run) => run.some(({ is }) => is !== 'truck'));
  const telling = naming.length > 0 ? naming : saying;
  /** "Karo 750,000 Thomas Sabuni" */
  const isBare = pieces.every(({ is }) => is !== 'verb' && is !== 'topic');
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
    // "…, their refund", "…, ni credit note yao"
    const isAlone = [
      pieces.slice(0, pieces.indexOf(run[0])).findLast(isSaidInClause),
      pieces.slice(pieces.indexOf(run.at(-1) ?? run[0]) + 1).find(isSaidInClause),
    ].every((beside) => (beside?.is ?? 'stop') === 'stop');
    const isOwnClause = isBehind && isAlone;
    return {
      ...{
        from,
        to,
        text: withoutDeed(
          (isNamed ? purposeIn(words.slice(from, to)) : withoutPaying(purposeIn(words.slice(from, to)))).replace(
            MONEY_MOVED,
            '',
          ),
        ),
      },
      // "Wametupa discount 350k": what has come is the thing itself.
      isIntroduced:
        isJoint(before) ||
        (before?.is === 'verb' && before.sense === 'earn') ||
        run[0].is !== 'plain' ||
        isOrdinaryWord(textOf(run[0])),
      // "Jmn toa 25k": a single word before the order says nothing of it.
      // "Nimempa dereva wa T 103 DQC 200,000 posho": who gets it is named only where nothing says what for.
      clearness:
        before?.is === 'verb' && before.sense === 'give'
          ? LEAST
          : (isBare ? LEAST : 0) +
            clearnessOf({
              isOutright: SAYS_OUTRIGHT.test(words.slice(0, from)),
              isNamed,
              isClear,
              isBehind,
              isPhrase,
            }),
      isNamed,
      isOwnClause,
      isBehind,
      isPerson: IS_PERSON.test(words.slice(from, to)) && run.every(isNobodys),
    };
  });
  const all = told.filter(({ text }) => text !== '');
  // "Mbna toa 75k ya mafuta": beside what is said at length, a single word is none.
  const isLone = ({ text, isIntroduced, isOwnClause }: (typeof all)[number]) =>
    !isIntroduced && !isOwnClause && !/\s/.test(text);
  const asides = pieces.flatMap((piece) => (piece.is === 'aside' ? { text: textOf(piece), ...piece } : []));
  // "Tulimnunulia Zainabu Bakari jokofu": the deed alone says nothing.
  const isOnlyDeed = (text: string) => !/\s/.test(text) && tellsDeed(text) && !namesGoods(text);
  const whys = asides.filter(({ tells, text }) => tells === 'goods' || (hasReason && tells && !isOnlyDeed(text)));
  const hasOther = !all.every(isLone) || (hasReason && whys.length > 0);
  // "Gurudumu's main account", but "hospital personal expense", "greasing ya mwezi"
  const tellsWhich = ({ to }: (typeof all)[number]) => {
    const next = pieces.find(({ from }) => from >= to);
    return (
      (next?.is === 'label' && next.sort !== 'truck') || (next?.is === 'topic' && !IS_OF_COST.includes(next.topic))
    );
  };
  const crumbs = all.filter((each) => isLone(each) && (hasOther || isFunded || tellsWhich(each)));
  const filled = all.filter((each) => !crumbs.includes(each));
  const [first, joint, whose] = pieces
    .slice(pieces.findIndex(({ is }) => is !== 'small' && is !== 'stop'))
    .filter(({ is }) => is !== 'label');
  const next = pieces.find(({ is, from }) => from > (first?.from ?? 0) && is !== 'small');
  const isOfTaken = isJoint(joint) && whose !== undefined && isTaken(whose);
  const opening = all.find(({ from, isIntroduced }) => from === first?.from && !isIntroduced);
  const namesReceiver = pieces.some((piece) => piece.is === 'name' && !piece.named.account);
  const isLoneWord = opening !== undefined && !/\s/.test(opening.text);
  // "XQJ Frank Shirima 650000"
  const isCode = isLoneWord && next?.is === 'name' && isTaken(next) && IS_CODE.test(opening.text);
  const isCalledOther =
    isCode ||
    (isLoneWord && (all.length > 1 ? isOfTaken : next?.is === 'amount' && !namesReceiver)) ||
    (opening !== undefined && DONE_TO.test(words.slice(opening.from)));
  const isPurpose = ({ text }: { readonly text: string }) => mayBePurpose(text) && !tellsState(text);
  /** "Photocopy, kachukua Saidi Mbwana": where a clause names no goods, the word before its comma says what for. */
  function withWordBefore({ from, to, text }: Said): string {
    const word = all.find(({ isBehind, to: end }) => isBehind && IS_NEXT_CLAUSE.test(words.slice(end, from)));
    return word && isPurpose(word) && !namesGoods(text) ? purposeIn(words.slice(word.from, to)) : text;
  }
  const said = filled.filter(isPurpose);
  const others = filled.filter((each) => !isPurpose(each));
  /** "Mpaka wametu-overcharge 180,000", "walitutoza zaidi": where nothing else says why funds grow, that does. */
  const deeds = (hasReason && isFunded ? [...crumbs, ...others] : []).flatMap(({ from, to }) => {
    const before = pieces.findLast((piece) => piece.to < from);
    const deed = words.slice(before?.is === 'small' && tellsDeed(textOf(before)) ? before.from : from, to);
    return tellsDeed(deed.replace('-', '').split(' ')[0] ?? '') ? { text: deed } : [];
  });
  const done = hasReason && !isFunded ? others.filter(({ text }) => WAS_DONE_FOR.test(text)) : [];
  const tales = others.length > 0 ? [] : whys.map((why) => ({ text: withWordBefore(why) }));
  const reasons = said.length > 0 ? [] : [...tales, ...deeds, ...done];
  // "Owner Amani Urio asked us to pay his land rent"
  const reason = reasons.find(({ text }) => namesGoods(text)) ?? reasons[0];
  const isLeft = ({ text }: { readonly text: string }) => !reason?.text.includes(text);
  return {
    said: said.map(({ text }) => text),
    ...clearestOf(words, said, withWordBefore),
    told: others.filter(isLeft).map(({ text }) => text),
    reason: reason && wantedIn(reason.text),
    isCalledOther,
    asides: [...crumbs, ...asides].filter(isLeft).map(({ text }) => text),
    mayBeNames: said.filter(({ isIntroduced }) => !isIntroduced).length,
    taken: new Set(runs.flat()),
  };
}

/** "Asked us to pay his land rent": what is paid is the purpose, where it is named. */
function wantedIn(reason: string): string {
  // "Anasema ni za mazishi ya mjomba wake"
  const [, outright = ''] = OUTRIGHT.exec(reason) ?? [];
  if (outright) return purposeIn(outright);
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

/** No word that anybody could say */
const IS_CODE = /^[^aeiou]{3,}$/i;

/** What comes before them is what was paid or earned. */
const IS_OF_COST: readonly string[] = ['personal', 'revenue', 'monthly'];
const LEAST = 0.5;
/** Surely what the money is for: a joining word or goods say so. */
const CLEAR = 4;

interface Said {
  readonly from: number;
  readonly to: number;
  readonly text: string;
}

interface Phrase extends Said {
  readonly isNamed: boolean;
  /** "Peter Chacha, usafi wa ofisi": whoever got it belongs to what it was for. */
  readonly isPerson: boolean;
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
  wholeOf: (phrase: Said) => string,
): Pick<Purposes, 'noted' | 'isNamed' | 'isClear' | 'passed'> {
  const lists: Phrase[] = [];
  // "Wallahi wananisumbua", "pole kwa usumbufu"
  const isChat = ({ from, text }: Phrase) =>
    (tellsStory(text) && !namesGoods(text)) || isPoliteSentence(clauseAround(words, from));
  for (const phrase of phrases.filter((each) => each.clearness > 0 && !isChat(each))) {
    const before = lists.at(-1);
    const isListed =
      before &&
      // "…, Joseph, puncture"
      ((phrase.clearness >= CLEAR && before.clearness >= CLEAR) ||
        phrase.clearness === before.clearness ||
        phrase.isPerson ||
        before.isPerson) &&
      LISTS.test(words.slice(before.to, phrase.from));
    if (!isListed) lists.push(phrase);
    else
      lists[lists.length - 1] = {
        ...before,
        to: phrase.to,
        text: purposeIn(words.slice(before.from, phrase.to)),
        isPerson: before.isPerson && phrase.isPerson,
        clearness: Math.max(before.clearness, phrase.clearness),
      };
  }
  const [best] = lists.toSorted((a, b) => b.clearness - a.clearness);
  return {
    noted: best && wholeOf(best),
    isNamed: best?.isNamed ?? false,
    isClear: (best?.clearness ?? 0) >= CLEAR,
    passed: lists.filter((each) => each !== best && each.clearness >= CLEAR).map(({ text }) => text),
  };
}
