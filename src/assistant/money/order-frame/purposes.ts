import { tellsState } from '@/assistant/reading/left-out/withoutStory';
import { mayBePurpose, purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import type { Piece } from './pieces';
import { clearestOf, namesGoods, type Phrase, phraseOf, type Said, takerIn } from './purposePhrases';
import { isJoint, type PlacedOrder, runsIn, tellingRuns, textIn } from './purposeRuns';

/** A comma, and perhaps who did what: ", kachukua " */
const IS_NEXT_CLAUSE = /^\s*,\s*(?:\p{L}+\s+)?$/u;

const OUTRIGHT = /(?<!\p{L})(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:[yz]a|for|kwa ajili ya)\s+(\S.*)$/iu;

/** "Refill it", "top them up": what is done to somebody is no purpose. */
const DONE_TO = /^\p{L}+\s+(?:it|them|him|her|that|this)(?!\p{L})/iu;

/** "Frank Shirima ametibiwa Aga Khan": what was done for somebody is what his money is for. */
const WAS_DONE_FOR = /^(?:a|wa)(?:me|li)(?!ambi|itw|on)\p{L}{3,}wa\s+\p{L}/iu;

/** No word that anybody could say */
const IS_CODE = /^[^aeiou]{3,}$/i;

/** What comes before them is what was paid or earned. */
const IS_OF_COST: readonly string[] = ['personal', 'revenue', 'monthly'];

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

/** What a kind of money makes of the words of its orders. */
interface OfKind {
  /** Any reason tells what its money is for. */
  readonly hasReason?: boolean;
  /** Somebody gets the money as funds. */
  readonly isFunded?: boolean;
}

type TextPart = Pick<Said, 'text'>;

const isPurpose = ({ text }: TextPart) => mayBePurpose(text) && !tellsState(text);
const textOfEach = (parts: readonly TextPart[]) => parts.map(({ text }) => text);

const isLone = ({ text, isIntroduced, isOwnClause, isReceiver }: Phrase) =>
  !isIntroduced && !isOwnClause && !isReceiver && !/\s/.test(text);

/** "Gurudumu's main account", but "hospital personal expense", "greasing ya mwezi" */
function tellsWhich({ to }: Phrase, pieces: readonly Piece[]): boolean {
  const next = pieces.find(({ from }) => from >= to);
  return (next?.is === 'label' && next.sort !== 'truck') || (next?.is === 'topic' && !IS_OF_COST.includes(next.topic));
}

/** Clauses that order nothing, and those of them that say what the money is for. */
function asidesIn({ words, pieces }: PlacedOrder, { hasReason }: OfKind) {
  const asides = pieces.flatMap((piece) => (piece.is === 'aside' ? { ...piece, text: textIn(words, piece) } : []));
  // "Tulimnunulia Zainabu Bakari jokofu": the deed alone says nothing.
  const isOnlyDeed = (text: string) => !/\s/.test(text) && tellsDeed(text) && !namesGoods(text);
  const whys = asides.filter(({ tells, text }) => tells === 'goods' || (hasReason && tells && !isOnlyDeed(text)));
  return { asides, whys };
}

/** Does an order begin with a word that says nothing, where its kind should stand? */
function isCalledOther({ words, pieces, isTaken }: PlacedOrder, phrases: readonly Phrase[]): boolean {
  const [first, joint, whose] = pieces
    .slice(pieces.findIndex(({ is }) => is !== 'small' && is !== 'stop'))
    .filter(({ is }) => is !== 'label');
  const opening = phrases.find(({ from, isIntroduced }) => from === first?.from && !isIntroduced);
  if (!opening) return false;
  if (DONE_TO.test(words.slice(opening.from))) return true;
  if (/\s/.test(opening.text)) return false;
  const next = pieces.find(({ is, from }) => from > opening.from && is !== 'small');
  // "XQJ Frank Shirima 650000"
  if (next?.is === 'name' && isTaken(next) && IS_CODE.test(opening.text)) return true;
  const namesReceiver = pieces.some((piece) => piece.is === 'name' && !piece.named.account);
  return phrases.length > 1
    ? isJoint(words, joint) && whose !== undefined && isTaken(whose)
    : next?.is === 'amount' && !namesReceiver;
}

/** "Mpaka wametu-overcharge 180,000", "walitutoza zaidi": where nothing else says why funds grow, that does. */
function deedIn({ from, to }: Said, { words, pieces }: PlacedOrder): TextPart | [] {
  const before = pieces.findLast((piece) => piece.to < from);
  const isOfDeed = before?.is === 'small' && tellsDeed(textIn(words, before));
  const text = words.slice(isOfDeed ? before.from : from, to);
  return tellsDeed(text.replace('-', '').split(' ')[0] ?? '') ? { text } : [];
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

/**
 * Plain words in a row, with what joins them, tell what an order is for. `isTaken` tells what has a place of its own. What
 * `hasReason` is told by any that is given.
 */
export function purposesIn(
  words: string,
  pieces: readonly Piece[],
  isTaken: (piece: Piece) => boolean,
  ofKind: OfKind = {},
): Purposes {
  const { hasReason = false, isFunded = false } = ofKind;
  const order = { words, pieces, isTaken };
  const runs = runsIn(order);
  const phrases = tellingRuns(runs)
    .map((run) => phraseOf(run, order))
    .filter(({ text }) => text !== '');
  const { asides, whys } = asidesIn(order, ofKind);
  // "Mbna toa 75k ya mafuta": beside what is said at length, a single word is none.
  const hasOther = !phrases.every(isLone) || (hasReason && whys.length > 0);
  const isCrumb = (each: Phrase) => isLone(each) && (hasOther || isFunded || tellsWhich(each, pieces));
  const crumbs = phrases.filter(isCrumb);
  const filled = phrases.filter((each) => !isCrumb(each));
  const said = filled.filter(isPurpose);
  const others = filled.filter((each) => !isPurpose(each));

  /** "Photocopy, kachukua Saidi Mbwana": where a clause names no goods, the word before its comma says what for. */
  function withWordBefore({ from, to, text }: Said): string {
    const word = phrases.find(({ isBehind, to: end }) => isBehind && IS_NEXT_CLAUSE.test(words.slice(end, from)));
    return word && isPurpose(word) && !namesGoods(text) ? purposeIn(words.slice(word.from, to)) : text;
  }

  function reasonsIn(): readonly TextPart[] {
    if (said.length > 0) return [];
    const tales = others.length > 0 ? [] : whys.map((why) => ({ text: withWordBefore(why) }));
    if (!hasReason) return tales;
    const deeds = isFunded
      ? [...crumbs, ...others].flatMap((each) => deedIn(each, order))
      : others.filter(({ text }) => WAS_DONE_FOR.test(text));
    return [...tales, ...deeds];
  }

  const reasons = reasonsIn();
  // "Owner Amani Urio asked us to pay his land rent"
  const reason = reasons.find(({ text }) => namesGoods(text)) ?? reasons[0];
  const isLeft = ({ text }: TextPart) => !reason?.text.includes(text);
  const { best, receiver, isClear, passed } = clearestOf(words, said);
  const taker = receiver?.text ?? asides.map(({ text }) => takerIn(text)).find(Boolean);
  return {
    said: textOfEach(said),
    noted: best && [taker, withWordBefore(best)].filter(Boolean).join(', '),
    isNamed: best?.isNamed ?? false,
    isClear,
    passed,
    told: textOfEach(others.filter(isLeft)),
    reason: reason && wantedIn(reason.text),
    isCalledOther: isCalledOther(order, phrases),
    asides: textOfEach([...crumbs, ...asides].filter(isLeft)),
    mayBeNames: said.filter(({ isIntroduced }) => !isIntroduced).length,
    taken: new Set(runs.flat()),
  };
}
