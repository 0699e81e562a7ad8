import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { isPoliteSentence } from '@/assistant/reading/left-out/withoutPoliteness';
import { mayBePurpose, purposeIn, tellsStory } from '@/assistant/reading/words-left/mayBePurpose';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import type { Piece } from './pieces';
import { isJoint, type PlacedOrder, type Run, textIn } from './purposeRuns';

/** "Ya chakula", but not "na Mungu akubariki" */
const INTRODUCES = /^(?:[ywlz]a|cha|vya|of|for|kwa ajili ya)$/i;
/** "Ya mahari... natania, ni ya matangazo" */
const SAYS_OUTRIGHT = /(?<!\p{L})(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:[ywlz]a|cha|vya|for|kwa ajili ya)\s+$/iu;
/** "Peter Chacha" */
const IS_PERSON = /^\p{Lu}\p{Ll}+(?: \p{Lu}\p{Ll}+)+$/u;
/** "…, kachukua Neema Mushi", "taken by Neema Mushi" */
const TAKES =
  '(?:(?:ka|a(?:me|li))(?:sha)?(?:chuku|poke)a|(?:i|zi)(?:me|li)(?:chukuli|pokele)wa na|(?:taken|received|collected) by)\\s+';
const HAS_TAKEN = new RegExp(`(?<!\\p{L})${TAKES}$`, 'iu');
const BEGINS_TAKEN = new RegExp(`^${TAKES}`, 'iu');
/** "Salum Pallangyo kaomba 50,000 ya kula, mpe", "CEO amechukua 400,000", "mlinzi wa yard amepewa 35,000" */
const GETS_IT =
  /^\s+(?:ka|a(?:me|na|li))(?:ni|tu)?(?:omb|hitaj|tak|chuku|pew|poke)\p{L}+|^\s+(?:has\s+|just\s+)*(?:needs?|wants?|asked|took|taken|got|received|withdrew)(?!\p{L})/iu;

/** Who has got the money, where a clause tells nothing else. */
export function takerIn(clause: string): string | undefined {
  const name = clause.replace(BEGINS_TAKEN, '');
  return name !== clause && IS_PERSON.test(name) ? name : undefined;
}

/** No party of the books: a driver gets no money of his own. */
const isNobodys = (piece: Piece) =>
  piece.is === 'plain' || (piece.is === 'name' && Object.keys(piece.named).every((sort) => sort === 'driver'));

/** "Mafuta, sabuni na mifagio" is one list. */
const LISTS = /^\s*,\s*(?:(?:na|and)\s+)?$/i;

/** "Toa 200k kulipia mafundi wa geti" says no more than "ya mafundi wa geti". */
const withoutPaying = (purpose: string) =>
  purpose.replace(
    /^(?:kulipi?a|(?:tu|ni)na(?:nunu|lipi)a|(?:we['’]re |we are )?buying|to pay(?: for)?|(?:to )?cover (?:for|his|her|their|the))\s+(?=\S)/i,
    '',
  );

/** "Faini ya polisi tuliyomlipia", "sold a plot and left 7m with us" */
const MONEY_MOVED =
  /\s+(?:(?:tu|ni)li(?:yo|zo|cho|lo)(?:m|wa)?lip\p{L}+|and\s+(?:left|brought|gave|sent|paid|deposited)|w?aka(?!la$)\p{L}{2,}a)$/iu;

export const namesGoods = (text: string) => text.split(/\s+/).some(isOrdinaryWord);

/** "Tumeanza mkataba wa service": what was begun is the cost, and not that it was. */
function withoutDeed(purpose: string): string {
  const [, rest = ''] = /^\S+\s+(\S.*)$/s.exec(purpose) ?? [];
  return !mayBePurpose(purpose) && (namesGoods(rest) || namesStandingCost(rest)) && mayBePurpose(rest) ? rest : purpose;
}

export interface Said {
  readonly from: number;
  readonly to: number;
  readonly text: string;
}

export interface Phrase extends Said {
  /** It has a word before it such as "ya". */
  readonly isNamed: boolean;
  /** Something shows that it is no name which nobody knows. */
  readonly isIntroduced: boolean;
  /** "…, their refund", "…, ni credit note yao" */
  readonly isOwnClause: boolean;
  /** It stands behind what the order begins with. */
  readonly isBehind: boolean;
  /** "Peter Chacha, usafi wa ofisi": whoever got it belongs to what it was for. */
  readonly isPerson: boolean;
  /** "Mpe Neema Mushi …" */
  readonly isReceiver: boolean;
  /** 0 where it says nothing by itself. */
  readonly clearness: number;
}

const LEAST = 0.5;
/** Surely what the money is for: a joining word or goods say so. */
const CLEAR = 4;

/** What speaks for a phrase; the last counts most. */
const clearnessOf = (signs: readonly boolean[]) => signs.reduce((sum, isSo, at) => sum + (isSo ? 2 ** at : 0), 0);

const isDeed = ({ is }: Piece) => is === 'verb' || is === 'topic';
const endsClause = (piece: Piece | undefined) => piece === undefined || piece.is === 'stop';

/** One thing that an order tells, and what around it says that the money is for it. */
export function phraseOf(run: Run, { words, pieces, isTaken }: PlacedOrder): Phrase {
  const [first, last] = [pieces.indexOf(run[0]), pieces.indexOf(run.at(-1) ?? run[0])];
  const [from, to] = [run[0].from, run.at(-1)?.to ?? run[0].to];
  const typed = words.slice(from, to);
  const [before, joint, whose] = [pieces[first - 1], pieces[last + 1], pieces[last + 2]];
  const isNamed = before !== undefined && (before.is === 'sake' || INTRODUCES.test(textIn(words, before)));
  const isBehind = first > pieces.findIndex((piece) => isTaken(piece) || isDeed(piece));
  const isAlone =
    endsClause(pieces.slice(0, first).findLast(({ is }) => is !== 'small')) &&
    endsClause(pieces.slice(last + 1).find(({ is }) => is !== 'small'));
  // "Mkopo wa Agnes Maro"
  const isOfSomebody = isJoint(words, joint) && whose?.is === 'name' && isTaken(whose);
  const signs = [
    // "Jmn toa 25k": a single word before the order says nothing of it.
    /\s/.test(typed) || isOfSomebody,
    isBehind,
    run.some((piece) => piece.is === 'cost' || namesGoods(textIn(words, piece))),
    isNamed,
    SAYS_OUTRIGHT.test(words.slice(0, from)),
  ];
  // "Karo 750,000 Thomas Sabuni"
  const isBare = !pieces.some(isDeed);
  // "Nimempa dereva wa T 103 DQC 200,000 posho": who gets it is named only where nothing says what for.
  const getsIt = run.every((piece) => piece.is !== 'name' || isNobodys(piece)) && GETS_IT.test(words.slice(to));
  const isPerson = getsIt || (IS_PERSON.test(typed) && run.every(isNobodys));
  const isReceiver =
    (before?.is === 'verb' && before.sense === 'give') || getsIt || (isPerson && HAS_TAKEN.test(words.slice(0, from)));
  const purpose = isNamed ? purposeIn(typed) : withoutPaying(purposeIn(typed));
  return {
    from,
    to,
    text: withoutDeed(purpose.replace(MONEY_MOVED, '')),
    isNamed,
    isIntroduced:
      isJoint(words, before) ||
      // "Wametupa discount 350k": what has come is the thing itself.
      (before?.is === 'verb' && before.sense === 'earn') ||
      run[0].is !== 'plain' ||
      isOrdinaryWord(textIn(words, run[0])),
    isOwnClause: isBehind && isAlone,
    isBehind,
    isPerson,
    isReceiver,
    clearness: isReceiver ? LEAST : (isBare ? LEAST : 0) + clearnessOf(signs),
  };
}

function clauseAround(words: string, at: number): string {
  const [before = ''] = words
    .slice(0, at)
    .split(/[,;.!]/)
    .slice(-1);
  return `${before}${words.slice(at).split(/[,;.!]/)[0] ?? ''}`;
}

/** "…, Joseph, puncture" */
function isListed(phrase: Phrase, before: Phrase, words: string): boolean {
  const areAlike =
    (phrase.clearness >= CLEAR && before.clearness >= CLEAR) ||
    phrase.clearness === before.clearness ||
    phrase.isPerson ||
    before.isPerson;
  return areAlike && LISTS.test(words.slice(before.to, phrase.from));
}

/** Phrases of which none is only chat; what was listed is one of them. */
function listsOf(words: string, phrases: readonly Phrase[]): readonly Phrase[] {
  const lists: Phrase[] = [];
  // "Wallahi wananisumbua", "pole kwa usumbufu"
  const isChat = ({ from, text }: Phrase) =>
    (tellsStory(text) && !namesGoods(text)) || isPoliteSentence(clauseAround(words, from));
  for (const phrase of phrases.filter((each) => each.clearness > 0 && !isChat(each))) {
    const before = lists.at(-1);
    if (before && isListed(phrase, before, words))
      lists[lists.length - 1] = {
        ...before,
        to: phrase.to,
        text: purposeIn(words.slice(before.from, phrase.to)),
        isPerson: before.isPerson && phrase.isPerson,
        clearness: Math.max(before.clearness, phrase.clearness),
      };
    else lists.push(phrase);
  }
  return lists;
}

/** Of all phrases that may be the note: the clearest, with the list that it is part of. */
export function clearestOf(words: string, phrases: readonly Phrase[]) {
  const lists = listsOf(words, phrases);
  const [best] = lists.toSorted((a, b) => b.clearness - a.clearness);
  return {
    best,
    /** Who got the money, where the books don't say it elsewhere. */
    receiver: lists.find((each) => each !== best && each.isPerson && each.isReceiver),
    isClear: (best?.clearness ?? 0) >= CLEAR,
    /** Others that are as clear. */
    passed: lists.filter((each) => each !== best && each.clearness >= CLEAR).map(({ text }) => text),
  };
}
