import type { AskedBefore } from '../turn/conversationMemory';
import { CHOOSES, NO_SUBJECT } from './talkBefore';

const ASKS: readonly string[] = NO_SUBJECT;
/** The diesel is one of the costs, and an insurance one of the papers. */
const OF_ANY_KIND: readonly string[] = ['expenses', 'papers'];

/** Whether the second request asks for some of what the first one has asked for. */
function isNarrower(wide: AskedBefore, narrow: AskedBefore): boolean {
  const isKept = [
    wide.names.every(({ name }) => narrow.names.some((each) => each.name === name)),
    wide.plates.every((plate) => narrow.plates.includes(plate)),
    wide.numbers.every((number) => narrow.numbers.includes(number)),
    wide.periods.length === 0 || wide.periods[0]?.from === narrow.periods[0]?.from,
    !wide.currency || wide.currency === narrow.currency,
  ].every(Boolean);
  const chooses = narrow.says.some((said) => !ASKS.includes(said) && !wide.says.includes(said));
  const countLimits = ({
    names,
    plates,
    numbers,
    periods,
    currency,
    limit,
    search = [],
    except = [],
    leftOut = [],
  }: AskedBefore) =>
    [names, plates, numbers, periods, search, except, leftOut].reduce((sum, { length }) => sum + length, 0) +
    [currency, limit].filter(Boolean).length;
  return isKept && (chooses || countLimits(narrow) > countLimits(wide));
}

/** What a request asked for before follow-ups have narrowed it, or have put another name into its place. */
export function beforeNarrowed(asked: AskedBefore): AskedBefore | undefined {
  const earlier = [asked.after, asked.after?.after].filter((each) => each !== undefined);
  const wider = earlier.findLast((each) => isNarrower(each, asked));
  if (!wider) return undefined;
  // "Na leseni?" after the insurances: of those, all licences are meant.
  const isOther = wider.says.some((said) => !asked.says.includes(said) && !OF_ANY_KIND.includes(said));
  const chosen = CHOOSES.filter((said) => !wider.says.includes(said));
  return isOther ? { ...wider, says: asked.says.filter((said) => !chosen.some((each) => each === said)) } : wider;
}

const NO = '(?:(?:hapana|no|basi|sasa|sawa|ok|okay|now)\\W+)*';
const TAKES_BACK =
  '(?:(?:tu)?rudi(?:a)? (?:kwenye|kwa)|(?:go )?back to|(?:ondoa|toa|acha|remove|drop) (?:hiyo|hizo|hicho|hilo|that|it|the filter)[\\s,.]+(?:na\\s+|and\\s+)?(?:(?:ni)?onyeshe|nipe|show(?: me)?))';
const BACK_TO_ALL = new RegExp(
  `^\\W*(?:${NO}${TAKES_BACK}\\s+|(?:hapana|no)\\W+)(?:\\p{L}+\\s+)?(?:[zyw]ote|all)(?:\\s+(?:of\\s+)?(?:them|these|those))?(?:\\W*$|\\W+(?:(?:na|and|then|kisha|halafu)\\s+)?)`,
  'iu',
);

/** "Rudi kwenye zote, nipe kwa kila mteja": what follows is asked of all; null where nothing is taken back. */
export function askedOfAll(words: string, before: AskedBefore): { words: string; before: AskedBefore } | null {
  const wider = BACK_TO_ALL.test(words) ? beforeNarrowed(before) : undefined;
  return wider ? { words: words.replace(BACK_TO_ALL, ''), before: wider } : null;
}

const BEFORE_THAT =
  /^\W*(?:na\s+|and\s+)?(?:(?:ile|lile|yale|zile)\s+)?(?:[ywzl]a\s+)?(?:kabla (?:ya )?(?:hapo|hiyo|hayo|yake)|(?:the (?:one|time) )?before (?:that|it))(?:\s+je)?\W*$/i;

/** "Kabla ya hapo?" below the last payment: the last two. */
export function withTheOneBefore(words: string, before: AskedBefore | undefined): string {
  if (!before?.says.includes('last')) return words;
  return words.replace(BEFORE_THAT, `${(before.shown?.lines.length || 1) + 1} za mwisho`);
}
