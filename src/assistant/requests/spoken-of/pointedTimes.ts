import { daysBetween } from '@/assistant/answers/reading/days';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { isAge, type Period } from '@/assistant/language/periods/calendarPeriods';
import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { IS_OVER } from '@/assistant/requests/said-with/limitWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';
import { LONG_MONTHS } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

/** "Na wa nane?" behind a month is another one. */
const NEXT_MONTH =
  /^(?<first>\W*(?:na|vipi|je)\s+|\W*(?=wa\s+\w+\s+je\b))(?=wa\s+(?:kwanza|pili|tatu|nne|tano|sita|saba|nane|tisa|kumi)\b)/i;

/** "Ukilinganisha na uliopita", "na huu?" */
const THIS_OR_LAST = /(?<!\b(?:mwezi|mwaka|huu)\s(?:\w+\s)*)\b(?:ule\s+)?(huu|uliopita)(?=\s+je\b|\W*$)/i;

const MONTH_BEFORE =
  /\b(?:(?:the )?month before(?: (?:that|this|it)(?: one)?)?|(?:rudi )?nyuma mwezi mmoja|mwezi mmoja nyuma|mwezi (?:(?:wa )?kabla(?: ya hapo| yake)?|uliotangulia))\b/i;

const DAY_BEFORE =
  /\b(?:(?:the )?day before(?: (?:that|it))?|siku (?:moja |ya )?(?:kabla(?: (?:ya (?:hapo|hiyo)|yake))?|iliyotangulia))(?=\W*(?:je\W*)?$)/i;

const isYear = ({ from, to }: Period) => from.slice(0, 4) < to.slice(0, 4) || from.slice(5, 7) !== to.slice(5, 7);

const THAT = '(?:(?:hiyo|huo|ile|ule)(?:\\s?(?:hiyo|huo|ile|ule))?)';
/** "Mwezi huohuo", "wiki hiyo hiyo", "that month" */
const THAT_TIME = new RegExp(
  `\\b(?:(?:siku|tarehe|wiki|mwezi|mwaka) ${THAT}|(?:that|the same|same) (?:day|week|month|year))\\b`,
  'gi',
);

const OF_DAY = /^(?:siku|tarehe|that day|the same day|same day)/i;

const RANKS = ['most', 'least', 'longest'];

const monthOf = (day: string) => `${LONG_MONTHS[Number(day.slice(5, 7)) - 1]} ${day.slice(0, 4)}`;

/** Months that are told by the one that was spoken of. */
function withMonths(words: string, lastAsked: AskedBefore | undefined): string {
  const before = lastAsked?.periods[0];
  if (!before) return words;
  // "Na wa pili?" below whoever has paid most
  const isRanked = RANKS.some((rank) => lastAsked.says.includes(rank));
  const name = monthOf(addCalendarDays(`${before.from.slice(0, 8)}01`, -1));
  const isOfDay = before.from === before.to;
  return words
    .replace(isOfDay ? DAY_BEFORE : /$^/, addCalendarDays(before.from, -1))
    .replace(isRanked ? /$^/ : NEXT_MONTH, '$<first>mwezi ')
    .replace(THIS_OR_LAST, `${isYear(before) ? 'mwaka' : 'mwezi'} $1`)
    .replace(MONTH_BEFORE, name);
}

/** A time that is only pointed at is the one before it: of the same message, or of what was asked before. */
function withThatTime(words: string, lastAsked: AskedBefore | undefined): string {
  return words.replace(THAT_TIME, (said, at: number) => {
    const own = periodPlacesIn(words.slice(0, at)).at(-1)?.period;
    const { day } = lastAsked?.shown ?? {};
    const ofRecord = day && OF_DAY.test(said) ? { from: day, to: day, name: day } : undefined;
    const that = own ?? ofRecord ?? lastAsked?.periods[0];
    if (!that) return said;
    const isNamed = periodPlacesIn(that.name).some(({ period }) => period.from === that.from && period.to === that.to);
    return isNamed ? that.name : that.from === that.to ? that.from : `${that.from} hadi ${that.to}`;
  });
}

const BOTH_TIMES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:hizo|hizi) (?:siku|wiki) mbili|(?:siku|wiki) (?:(?:hizo|hizi|zote) mbili|mbili (?:hizo|hizi))|
      (?:hiyo|hii) miezi miwili|miezi (?:(?:hiyo|hii|yote) miwili|miwili (?:hiyo|hii))|
      (?:(?:over|in|for|across) )?(?:both|(?:those|these|the) two) (?:days|weeks|months)
    )(?!\p{L})
  `,
  'iu',
);

/** "Nani kalipa kubwa zaidi kwa hizo siku mbili?" below today and then yesterday: in one time, where nothing lies between. */
function withBothTimes(words: string, lastAsked: AskedBefore | undefined): string {
  const { periods = [], after } = lastAsked ?? {};
  const [one, other, more] = periods.length === 1 ? [...periods, ...(after?.periods ?? [])] : periods;
  // "Both months as excel" hands out what was told of each.
  if (!one || !other || more || !BOTH_TIMES.test(words) || namesFileFormat(words)) return words;
  const [first, last] = one.from < other.from ? [one, other] : [other, one];
  const areJoined = addCalendarDays(first.to, 1) === last.from;
  return words.replace(BOTH_TIMES, areJoined ? `${first.from} hadi ${last.to}` : `${first.name} na ${last.name}`);
}

const LENGTHS: readonly (readonly [written: RegExp, days: readonly [least: number, most: number]])[] = [
  [/^(?:day|siku)/i, [1, 1]],
  [/^(?:week|wiki)/i, [7, 7]],
  [/^(?:month|mwezi)/i, [28, 31]],
];
/** "The day before", "wiki ya kabla yake", but "the day before yesterday" */
const ONE_BEFORE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:the )?(?:(day|week|month) before(?: (?:that|it))?|(?:previous|preceding) (day|week|month))
      (?! (?:yesterday|last)(?!\p{L}))|
      (siku|wiki|mwezi) 
      (?:(?:[iu]liyo|[iu]lio)tangulia|(?:[yw]a )?kabla(?: (?:ya (?:hapo|hiyo|huo)|yake))?(?= *(?:[,.;?!]|$|tafadhali|please)))
    )(?!\p{L})
  `,
  'giu',
);

/** "Compare yesterday's diesel with the day before": before the time that the message itself has named. */
const withTimeBefore = (words: string) =>
  words.replace(ONE_BEFORE, (said, day?: string, previous?: string, siku?: string, at?: number) => {
    const named = periodPlacesIn(words.slice(0, at)).at(-1)?.period;
    const [, [least, most]] = LENGTHS.find(([written]) => written.test(day ?? previous ?? siku ?? '')) ?? [
      null,
      [0, 0],
    ];
    const length = named ? daysBetween(named.from, named.to) + 1 : 0;
    if (!named || length < least || length > most) return said;
    const to = addCalendarDays(named.from, -1);
    return most > 7 ? monthOf(to) : most > 1 ? `${addCalendarDays(named.from, -7)} hadi ${to}` : to;
  });

const ONLY_DAY = /^(?:tarehe|tar\.?|the)?\s*(\d{1,2})(?:st|nd|rd|th)?$/i;

/** "Hiyo ya tarehe 7" below what ends in January: that of this month. */
function withDayOfMonth(words: string, lastAsked: AskedBefore | undefined): string {
  const [month, another] = lastAsked?.periods ?? [];
  if (!month || another || isAge(month) || month.from === month.to) return words;
  return periodPlacesIn(words).reduceRight((said, { from, to }) => {
    const day = ONLY_DAY.exec(said.slice(from, to).trim())?.[1];
    const date = `${month.from.slice(0, 8)}${day?.padStart(2, '0')}`;
    return day && month.from <= date && date <= month.to ? `${said.slice(0, from)}${date}${said.slice(to)}` : said;
  }, words);
}

const LONE_DAY = /^\W*(?:(?:na|and|vipi|je|[yzwl]a)\s+)*(\d{1,2})(?:st|nd|rd|th)?(?=(?:\s+je)?\W*$)/i;

/** "Na 23?" below what was of the 22nd: the next day of that month. */
function withOtherDay(words: string, lastAsked: AskedBefore | undefined): string {
  const [day, another] = lastAsked?.periods ?? [];
  const said = LONE_DAY.exec(words)?.[1] ?? '';
  const isOfDay = day && !another && day.from === day.to && /\d/.test(day.name);
  return isOfDay && Number(said) > 0 && Number(said) < 32 ? `${day.from.slice(0, 8)}${said.padStart(2, '0')}` : words;
}

const HAS_PASSED =
  /(?<!\p{L})(?:(?:zi|i|li|ya)(?:me(?:sha)?|li(?:[yz]o|lo)?)pita|(?:already\s+)?passed)(?=(?:\s+(?:tayari|muda(?:\s+wake)?|already|je))?\W*$)/iu;

/** "Ambazo zimeshapita?" below papers that end next month: those that have ended. */
const withEndPassed = (words: string, lastAsked: AskedBefore | undefined) =>
  lastAsked?.says.includes('expiring') ? words.replace(HAS_PASSED, 'zimeisha') : words;

const BARE_NUMBER = new RegExp(
  String.raw`^\W*(?:(?:na|and|vipi|je|what about|how about|[yzw]a)\s+)*(?:${IS_OVER}\s+)?(?:(?:siku|days?)\s+)?(\d{1,3})(?=(?:\s+(?:je|days?))?\W*$)`,
  'i',
);

/** "Ya zaidi ya 60?" below debts of more than 30 days: as many days. */
function withAge(words: string, lastAsked: AskedBefore | undefined): string {
  const [before] = lastAsked?.periods ?? [];
  const [unit = ''] = (before && isAge(before) && /siku|wiki|miezi/.exec(before.name)) || [];
  return unit ? words.replace(BARE_NUMBER, `zaidi ya ${unit} $1`) : words;
}

/** A message with the names of the times that it only points at. */
export const withTimesPointedAt = (words: string, lastAsked: AskedBefore | undefined): string =>
  withMonths(
    withThatTime(
      withTimeBefore(
        withEndPassed(
          withDayOfMonth(withOtherDay(withAge(withBothTimes(words, lastAsked), lastAsked), lastAsked), lastAsked),
          lastAsked,
        ),
      ),
      lastAsked,
    ),
    lastAsked,
  );
