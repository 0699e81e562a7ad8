import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { PeriodPlace } from '@/assistant/language/periods/calendarPeriods';
import type { Meaning } from '@/assistant/requests/meanings';
import { currencyIn } from '@/assistant/requests/reader/currency';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { kindsOfWords } from '@/assistant/requests/said-with/wordKinds';
import { CHOOSES, mentionsOf, NO_SUBJECT, topicOf } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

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

/**
 * "Kati ya hizo za QIM ni ngapi?" below what a customer owes, and then "mwezi huu wamelipa ngapi?": one of our companies has
 * chosen among the rows above, and chooses none of another list.
 */
export function withoutChoice(read: ReadRequest, asked: AskedBefore): AskedBefore {
  const wider = asked.after?.names ?? [];
  const isIn = (names: AskedBefore['names'], name: string) => names.some((each) => each.name === name);
  const added = asked.names.filter(({ name }) => !isIn(wider, name));
  const isChoice =
    wider.length > 0 &&
    added.length > 0 &&
    added.every(({ kind }) => kind === 'company') &&
    wider.every(({ name }) => isIn(asked.names, name));
  if (!isChoice || read.names.length > 0) return asked;
  const list = topicOf({ ...read, names: mentionsOf({ names: wider }), pointsBack: false });
  return list === undefined || list === asked.answered?.about ? asked : { ...asked, names: wider };
}

/** "Ukitoa dizeli?" below the allowances, which hold none: it is left out of the costs that were asked for before. */
export const asksOfWider = (leftOut: Iterable<string>, { says }: AskedBefore): boolean =>
  [...leftOut].some((said) => COST_TYPES.some((type) => type === said)) &&
  COST_TYPES.some((type) => says.includes(type));

const NO = '(?:(?:hapana|no|basi|sasa|sawa|ok|okay|now)\\W+)*';
const TAKES_BACK =
  '(?:(?:tu)?rudi(?:a)? (?:kwenye|kwa)|(?:go )?back to|(?:ondoa|toa|acha|remove|drop) (?:hiyo|hizo|hicho|hilo|that|it|the filter)[\\s,.]+(?:na\\s+|and\\s+)?(?:(?:ni)?onyeshe|nipe|show(?: me)?))';
const BACK_TO_ALL = new RegExp(
  `^\\W*(?:${NO}${TAKES_BACK}\\s+|(?:hapana|no)\\W+)(?:\\p{L}+\\s+)?(?:[zyw]ote|all)(?:\\s+(?:of\\s+)?(?:them|these|those))?(?:\\W*$|\\W+(?:(?:na|and|then|kisha|halafu)\\s+)?)`,
  'iu',
);

/** What people say who want to see all of it again. */
const OF_ALL = {
  all: { words: 'zote, yote, wote, vyote, all, everything, everybody, full, whole, nzima, kamili, currencies' },
  either: { words: 'au, ama, or, either' },
  back: {
    words: 'back, again, tena, mwanzo, mwanzoni, beginning, before, put, weka, add, include',
    forms: /(?:rud|rej|ongez|jumuish)\p{L}+$/u,
  },
  not: {
    words: "si, sio, siyo, not, bila, without, forget, remove, drop, ignore, regardless, hazitoshi, haitoshi, don't",
    forms:
      /^(?:(?:ni|tu)me(?:sha)?(?:zi|i|wa|ya)ona|(?:u|i|zi)?(?:ondo|ach|to|sahau|puuz)\p{L}*|kujali|siku(?:taka|hitaji|maanisha)|nimekosea)$/u,
  },
  limit: {
    words:
      'mwezi, miezi, month, months, siku, days, wiki, weeks, tarehe, dates, kichujio, filter, both, sarafu, currency, kuchagua',
  },
} as const;

/** Whoever hasn't paid them owes them. */
const STILL_OPEN: readonly string[] = ['unpaid', 'owed', 'debt'];

/** "Rudisha na za dola", "put the dollar ones back", but "rudi kwenye za dola" */
const TOO = /^(?!.*\b(?:kwenye|kwa|back to)\b).*\b(?:na|pia|hata|pamoja|too|also|as well|including|even|back)\b/i;

/**
 * "Zote, si za mwezi huu tu", "show me everything again": whoever wants all, and names only what has narrowed them, no
 * longer wants that.
 */
function wantsAll(words: string, before: AskedBefore, wider: AskedBefore): boolean {
  const times = periodPlacesIn(words);
  // "This month's"
  const rest = times
    .reduce((text, { from, to }) => text.replace(words.slice(from, to), ' '), words)
    .replace(/ ['’]s\b/g, ' ');
  // "The whole month" is a time.
  if (OF_TIME.test(rest)) return false;
  const onlyAll = kindsOfWords(rest, OF_ALL, []);
  const areOpen = wider.says.some((said) => STILL_OPEN.includes(said));
  const said = onlyAll ?? kindsOfWords(rest, OF_ALL, [...wider.says, ...(areOpen ? STILL_OPEN : [])]);
  const money = currencyIn(words, new Set());
  // Below those in shillings, whoever wants those in dollars, too, wants all.
  if (said && money && before.currency && money !== before.currency && !wider.currency)
    return (said.has('all') || said.has('back')) && TOO.test(words);
  if (!said?.has('all')) return false;
  const isNarrowing = ({ period: { from, to } }: PeriodPlace) =>
    before.periods.some((each) => each.from === from && each.to === to) &&
    !wider.periods.some((each) => each.from === from);
  const named = times.length > 0 || money !== undefined;
  if (named) return said.has('not') && times.every(isNarrowing);
  // "Zote, ziwe za shilingi au za dola"
  const isOfEither = before.currency !== undefined && said.has('either');
  return isOfEither || (!said.has('either') && (onlyAll !== null || said.has('back') || said.has('not')));
}

/** Below the one row of some days, or none, "nipe list ya zote" wants more than that: those of any day. */
const ofAnyDay = (before: AskedBefore): AskedBefore | undefined =>
  before.periods.length > 0 && (before.shown?.lines.length ?? 0) < 2 ? { ...before, periods: [] } : undefined;

/** "Rudi kwenye zote, nipe kwa kila mteja": what follows is asked of all; null where nothing is taken back. */
export function askedOfAll(words: string, before: AskedBefore): { words: string; before: AskedBefore } | null {
  const wider = beforeNarrowed(before) ?? ofAnyDay(before);
  if (!wider) return null;
  if (wantsAll(words, before, wider)) return { words: '', before: wider };
  return BACK_TO_ALL.test(words) ? { words: words.replace(BACK_TO_ALL, ''), before: wider } : null;
}

/** What people say who ask for the record before the one that was told. */
const OF_ONE_BEFORE = {
  before: { words: 'kabla, before, previous, preceding, prior, earlier', forms: /tangulia$|^(?:i|li|ya|a)liyopita$/u },
  not: { words: 'sio, siyo, si, not, bali' },
} as const;

/** How it came about, and who says so: the record before has it, too. */
const OF_RECORD: readonly Meaning[] = ['which', 'last', 'wentOut', 'made', 'received', 'took', 'file'];

/** "The previous month" */
const OF_TIME = /\b(?:mwezi|miezi|wiki|siku|mwaka|months?|weeks?|days?|years?)\b/i;

/** Orders and requests are numbered one after the other; invoices share their numbers among our companies. */
function numberBefore([number, another]: readonly string[]): string | undefined {
  if (!seriesOf(number) || another) return undefined;
  return number?.replace(/\d+$/, (digits) => `${Number(digits) - 1}`.padStart(digits.length, '0'));
}

/** "Kabla ya hapo?", "the previous one?": below the last payment the last two, below SO-0119 the order SO-0118. */
export function withTheOneBefore(words: string, before: AskedBefore | undefined): string {
  const number = before && numberBefore(before.numbers);
  if (!before || !(number || before.says.includes('last'))) return words;
  if (periodPlacesIn(words).length > 0 || OF_TIME.test(words)) return words;
  const said = kindsOfWords(words, OF_ONE_BEFORE, [...OF_RECORD, ...before.says]);
  if (!said?.has('before')) return words;
  return number ? `na ${number}?` : `${(before.shown?.lines.length || 1) + 1} za mwisho`;
}
