/*
 * Tells from the wording whether a message measures its rows against something else. One check
 * looks for a comparing word followed by a name or thing, the other two look at the periods
 * already found. All work on offsets into the same words, so places must come from that very text.
 */
import type { PeriodPlace } from '@/assistant/language/periods/calendarPeriods';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';
import { textWords } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import type { Place } from './places';
import { isCostType } from './wordByWord';

/**
 * The end anchor lets only linking words stand between the comparison and the period: "kuliko
 * mwezi wa " before "Agosti" passes.
 */
const HELD_AGAINST =
  /\b(?:kuliko|than|against|dhidi ya|versus|vs\.?|linganisha(?:ni)? na)\s+(?:(?:[ywzl]a|in|of|mwezi|wa|ile|hii)\s+)*$/i;

/** "Order kubwa zaidi ya Gurudumu" is the largest of theirs. */
const THAN =
  /(?:(?<!\b(?:kubwa|ndogo|dogo|mkubwa|mdogo|nyingi|wengi|mengi|kidogo|zamani|mpya|bora|ghali|karibuni|muhimu)\s+)\bzaidi ya|\bkuliko|\bthan)\s+(?=[\p{L}\d])/giu;

const THE_OTHERS =
  /^(?:(?:[a-z]+\s+)?(?:[wzy]ote|lote|vyote|[mwzy]?engine|(?:ny|z|j|l)ingine)|ha[py]o|any|all|every|the (?:others?|rest)|others?|one)\b/i;

/** "Nani anadaiwa zaidi ya Twiga?", "above its price": no list holds its rows against what is neither a figure nor a time. */
export function isHeldAgainst(words: string, isKnown: (place: Place) => boolean): boolean {
  // One comparison that passes all four tests is enough; the place given to isKnown covers the
  // comparing words and the space behind them, not what follows.
  return [...words.matchAll(THAN)].some(({ 0: text, index }) => {
    const to = index + text.length;
    const next = textWords(words.slice(to)).map(({ word }) => word);
    // "Imelipwa zaidi ya bei yake"
    const isPhrase = (meaningAt(textWords(words.slice(index)).map(({ word }) => word))?.length ?? 0) > 2;
    const isOfCosts = isCostType(meaningAt(next)?.says ?? 'other');
    return !isKnown({ from: index, to }) && !THE_OTHERS.test(words.slice(to)) && !isPhrase && !isOfCosts;
  });
}

const COMPARES: readonly Meaning[] = ['compare', 'changed', 'most', 'least', 'or'];

const BESIDE = new RegExp(
  wrapped`
    ^\s*,\s*$|
    ^[\s,]*(?:
      (?:
        na|and|au|or|vs\.?|versus|kuliko|than|against|dhidi ya|je|pia|ya|za|wa|la|ile|hii|iliyopita|
        (?:uki|tuki)?linganisha(?:ni)?(?: na)?|compared (?:to|with)|kwa
      )\b[\s,]*
    )+$
  `,
  'i',
);

/**
 * With fewer than two places this is true, so the caller checks the count first.
 */
function areBeside(places: readonly PeriodPlace[], words: string): boolean {
  const inOrder = [...places].sort((a, b) => a.from - b.from);
  // Dropping the first place makes inOrder[at] the one before: "Mwezi huu na uliopita" leaves " na
  // ", which passes, while a bare space fails.
  return inOrder.slice(1).every(({ from }, at) => BESIDE.test(words.slice(inOrder[at]?.to, from)));
}

/** "Kuliko Agosti?", "than last week" */
export function areTimesHeldAgainst(words: string, periods: readonly PeriodPlace[]): boolean {
  return periods.some(({ from }) => HELD_AGAINST.test(words.slice(0, from)));
}

/** "Mwezi huu na uliopita" */
export function comparesTimes(words: string, says: ReadonlySet<Meaning>, periods: readonly PeriodPlace[]): boolean {
  return periods.length > 1 && (COMPARES.some((said) => says.has(said)) || areBeside(periods, words));
}
