/*
 * Holds the ways in which Swahili and English text writes a time, each as a pattern with a reader
 * that gets the match's groups and today's date. A reader gives a first and a last day, both
 * included, or null where the words name no usable time. Small builders make the patterns for
 * last, this and next, and timeIn reads counted units for the readers of durations. Group order
 * ties a pattern to its reader, so a new capturing group shifts what the reader gets. The names
 * are more than labels: other code tells ranges, ages and times counted back by how they are
 * worded.
 */
import { MONTHS, OF_WEEK, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { twoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import {
  type Found,
  LONG_AGO,
  lastDays,
  monthOf,
  type Period,
  type PeriodForm,
  untilToday,
  weekOf,
  yearOf,
} from './calendarPeriods';
import { namedMonth } from './namedMonths';

/**
 * Loose on purpose about spelling: besides "iliyopita" and "uliopita" it takes "iliopita" and
 * "iliyopta".
 */
const LAST = '[iu]li?y?op[ia]?ta';
/** "Wiki iliyopita", "wiki ya jana", "last week"; "wiki hii na iliyopita", "this week and last". */
const lastOf = (swahili: string, english: string) =>
  new RegExp(
    String.raw`\b(?:${swahili}\s+(?:${LAST}|(?:[wy]a\s+)?jana)|last\s+${english}|(?<=\b${swahili}\s+(?:hii|huu)\s+(?:\w+\s+)?na\s+(?:[iu]le\s+)?)${LAST}|(?<=\bthis\s+${english}\s+and\s+)last)\b`,
    'gi',
  );
/**
 * Both "ujao" and "ijayo" go with either noun, so a wrong agreement is still understood.
 */
const nextOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:ujao|ijayo)|next\s+${english})\b`, 'gi');
/** "Tathmini ya wiki" */
const OVERVIEW = String.raw`(?<=\b(?:tathmini|muhtasari|summary|hesabu)\s+(?:\w+\s+)?[ywz]a\s+)`;
/**
 * The bare noun counts only behind a word such as "tathmini" and at the end or before punctuation.
 * "Tathmini ya wiki iliyopita" is thereby left to lastOf.
 */
const thisOf = (swahili: string, english: string) =>
  new RegExp(
    String.raw`\b(?:${OVERVIEW}${swahili}(?=\s*(?:$|[:,.;?]))|${swahili}\s+(?:hii|huu)|(?:hii|huu)\s+${swahili}(?!\s+(?:[iu]li|[iu]ja|wa\b))|(?:this|current)\s+${english})\b`,
    'gi',
  );

/** Three months from January on. */
function quarter([, english = '', swahili = '']: Found, today: string): Period {
  const isLast = /last|iliyopita/i.test(english + swahili);
  // Months are counted through from year 0, so that going back three crosses the new year. In
  // February 2026 this is 24312 - 3 = 24309, which is year 2025 with remainder 9, hence October to
  // December 2025.
  const months =
    Number(today.slice(0, 4)) * 12 + Math.floor((Number(today.slice(5, 7)) - 1) / 3) * 3 - (isLast ? 3 : 0);
  const [first, last] = [months, months + 2].map((month) => monthOf(Math.floor(month / 12), (month % 12) + 1));
  return { from: first?.from ?? today, to: last?.to ?? today, name: isLast ? 'robo iliyopita' : 'robo hii' };
}

/**
 * The first unit found wins, and the last pattern takes whatever is left as days. A month counts
 * as 30 days here, so "3 months" is 90 days under the name "miezi 3".
 */
const DAYS_IN: readonly (readonly [unit: RegExp, days: number, name: string])[] = [
  [/wiki|week/i, 7, 'wiki'],
  [/miezi|mwezi|month/i, 30, 'miezi'],
  [/./, 1, 'siku'],
];

/** "Wiki mbili", "3 months" */
function timeIn([text = '', swahili, english]: Found): { readonly days: number; readonly name: string } | null {
  // "A week" and "mwezi mzima" have no number and count as one. Only one of the two groups is
  // filled, depending on which language matched.
  const count = /^(?:an?|[mn]zima)$/i.test(swahili ?? english ?? '') ? 1 : countWord(swahili ?? english ?? '');
  // No count, or a count of zero, drops the match instead of making a period of no length.
  if (!count) return null;
  const [, days, name] = DAYS_IN.find(([unit]) => unit.test(text)) ?? [/./, 1, ''];
  return { days: count * days, name: `${name} ${count}` };
}

/** "Wiki mbili zilizopita", "last 3 months" */
function lastFew(found: Found): Period | null {
  const time = timeIn(found);
  // Today is included on top of the days counted back: "wiki mbili zilizopita" on 2025-12-31 runs
  // from 2025-12-17 to 2025-12-31.
  return time && lastDays(time.days, `${time.name} zilizopita`);
}

/** "Zaidi ya siku 60" */
function longerThan(found: Found, today: string): Period | null {
  const time = timeIn(found);
  // One day further back than the count, as exactly 30 days is not more than 30: on 2025-12-31 the
  // last day is 2025-11-30. isAge knows these periods by the beginning of the name.
  return time && { from: LONG_AGO, to: addCalendarDays(today, -time.days - 1), name: `zaidi ya ${time.name}` };
}

/** "Zimekaa wiki mbili bila kulipwa", "30 days overdue" */
function asLongAs(found: Found, today: string): Period | null {
  const time = timeIn(found);
  // Here the full count is enough, so 30 days on 2025-12-31 reach up to 2025-12-01, a day later
  // than in longerThan. isAge looks for "au zaidi" at the end of the name.
  return time && { from: LONG_AGO, to: addCalendarDays(today, -time.days), name: `${time.name} au zaidi` };
}

/**
 * A subject prefix, then a tense and a relative, both optional: "i-me", "li-li-lo". It has no
 * capturing group, which keeps the counts behind it in the places timeIn reads.
 */
const WHICH_HAS = '(?:i|zi|ya|wa|li)(?:li|me|na)?(?:yo|zo|lo|o|cho)?';
/** "Lililozidi siku 30", "imepitiliza mwezi" */
const HAS_PASSED = `${WHICH_HAS}(?:pit(?:a|isha|iliza)|zidi|fikisha)`;
/**
 * "Ulio" and "ume" are spelled out because WHICH_HAS has no prefix "u".
 */
const HAS_STAYED = `(?:${WHICH_HAS}|ulio|ume)kaa`;

/**
 * One group for the number alone, without its "st" or "th". Two of these and then OF_MONTH give
 * the four groups that daysOfMonth takes.
 */
const DAY_OF_MONTH = String.raw`(\d{1,2})(?:st|nd|rd|th)?`;
/**
 * It must not capture, or the last day would move out of its group. The joining of ranges builds
 * on the same words.
 */
export const UNTIL = '(?:hadi|mpaka|to|till?|until)';
const OF_MONTH = String.raw`\s+(?:of\s+|ya\s+)?(?:mwezi\s+(?:wa\s+)?)?(huu|uliopita|this month|last month|${MONTHS})\b(?:\s+(20\d\d)\b)?`;

/** "Tarehe 11 hadi 15 Oktoba". Without a month it is the last one in which it has begun. */
function daysOfMonth([, first = '', last = '', month = '', year]: Found, today: string): Period {
  // Without a month, a first day later than today's means the month before: "tarehe 11 hadi 15" on
  // 2025-12-05 is in November.
  const isBefore = month ? /^(?:uliopita|last)/i.test(month) : Number(first) > Number(today.slice(8));
  const lastMonth = addCalendarDays(`${today.slice(0, 8)}01`, -1);
  // The empty string stands where the whole match would be, as namedMonth skips that place.
  // Without a year it picks the last such month that has begun.
  const named = month && !/^(?:huu|uliopita|this|last)/i.test(month) && namedMonth(['', month, year], today).from;
  const start = (named || (isBefore ? lastMonth : today)).slice(0, 8);
  // "16 to 31 November" ends with the month.
  const { to: end } = monthOf(Number(start.slice(0, 4)), Number(start.slice(5, 7)));
  // Both ends are cut to the length of the month, and two digits keep the days comparable as text.
  const dayOf = (day: string) => start + twoDigits(Math.min(Number(day), Number(end.slice(8))));
  const [from, to] = [dayOf(first), dayOf(last)];
  // The spaced dash in the name marks a range, so a "kutoka" before it does not stretch it to
  // today.
  return { from, to, name: `${from} – ${to}` };
}

const TIME = '(wiki|week|mwezi|month|mwaka|year)';

/** "Kabla ya mwezi kuisha", "by the end of the week": the one that goes on. */
function untilItsEnd([, whole, atEnd, ofEnd]: Found, today: string): Period {
  // Each wording has its own group, and one of them is filled. The pattern also takes in the
  // "kabla ya" or "hadi" before it, so untilThen finds none there and the period begins with the
  // current week, month or year, not LONG_AGO.
  const said = (whole ?? atEnd ?? ofEnd ?? '').toLowerCase();
  const year = Number(today.slice(0, 4));
  if (/^(?:wiki|week)$/.test(said)) return weekOf(today, 'hadi mwisho wa wiki');
  if (/^(?:mwaka|year)$/.test(said)) return yearOf(year, 'hadi mwisho wa mwaka');
  return monthOf(year, Number(today.slice(5, 7)), 'hadi mwisho wa mwezi');
}

/** "Mteja bora wa mwezi", "the customer of the week": of the one that goes on. */
function ofTheTime([, swahili = '', english = '']: Found, today: string): Period {
  const year = Number(today.slice(0, 4));
  if (/^(?:wiki|week)$/i.test(swahili + english)) return weekOf(today, 'wiki hii');
  if (/^(?:mwaka|year)$/i.test(swahili + english)) return yearOf(year, 'mwaka huu');
  return monthOf(year, Number(today.slice(5, 7)), 'mwezi huu');
}

/**
 * Order is precedence, since a later form cannot claim words that an earlier one holds. "Zaidi ya
 * siku 30 zilizopita" must meet longerThan first, or lastFew would take "siku 30 zilizopita" as
 * the last 30 days. Each pattern needs the g flag for matchAll.
 */
export const PERIODS: readonly PeriodForm[] = [
  [
    new RegExp(
      String.raw`\b(?:tarehe|dates?)\s+${DAY_OF_MONTH}\s*(?:${UNTIL}|[-–])\s*(?:tarehe\s+)?${DAY_OF_MONTH}\b(?:${OF_MONTH})?`,
      'gi',
    ),
    daysOfMonth,
  ],
  [
    new RegExp(
      String.raw`\b(?:kati\s+ya|between)\s+(?:tarehe\s+)?${DAY_OF_MONTH}\s+(?:na|and)\s+(?:tarehe\s+)?${DAY_OF_MONTH}\b(?:${OF_MONTH})?`,
      'gi',
    ),
    daysOfMonth,
  ],
  // "Tarehe moja"
  [
    /\btarehe\s+(moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi)\b(?!\s+na\b)/gi,
    ([, said = ''], today) => {
      // "Kumi na tano" is kept out by the lookahead, as it would be read as the 10th.
      const day = `${countWord(said) ?? 1}`;
      // The same day as both ends brings in the rule for the month: "tarehe tano" on the 3rd is
      // the 5th of last month.
      const { from } = daysOfMonth(['', day, day], today);
      return { from, to: from, name: from };
    },
  ],
  [new RegExp(String.raw`\b${DAY_OF_MONTH}\s*(?:${UNTIL}|[-–])\s*${DAY_OF_MONTH}${OF_MONTH}`, 'gi'), daysOfMonth],
  // "Lililozidi siku 30", "zaidi ya siku 30 zilizopita", "from over 30 days ago"
  [
    new RegExp(
      wrapped`
        \b(?:
          (?:
            zaidi ya|z?ili[zy]opita|${HAS_PASSED}
          )\s+(?:siku|wiki|m[iw]ezi)(?:\s+zaidi\s+ya)?\s+([a-z]+|\d+)(?:\s+z?ili[zy]opita)?|
          (?:from\s+)?(?:over|older than|longer than|more than)\s+([a-z]+|\d+)\s+(?:days?|weeks?|months?)
          (?:\s+(?:old|ago))?
        )\b
      `,
      'gi',
    ),
    longerThan,
  ],
  [
    new RegExp(
      wrapped`
        \b(?:
          (?:${HAS_STAYED}\s+|(?<=\b${HAS_STAYED}\s+(?!siku|wiki|m[iw]ezi)\w+\s+))
          (?:siku|wiki|m[iw]ezi)\s+([a-z]+|\d+)|
          ([a-z]+|\d+)\s+(?:whole\s+)?(?:days?|weeks?|months?)\s+(?=(?:unpaid|overdue)\b)
        )\b
      `,
      'gi',
    ),
    asLongAs,
  ],
  // "Imepitiliza mwezi bila kulipwa", but "zilizopita mwezi Novemba"
  [
    new RegExp(String.raw`\b${HAS_PASSED}\s+(?:wiki|mwezi)(?=\s*(?:[,.;?!]|$)|\s+(?:bila|ha[iz]i?ja)\w*)`, 'gi'),
    ([text = ''], today) => longerThan([text, 'moja'], today),
  ],
  [
    new RegExp(
      wrapped`
        \b(?:
          (?:ndani ya\s+)?(?:siku|wiki|miezi)\s+([a-z]+|\d+)\s+(?:hizi\s+)?(?:z?ili[zy]opita|[yz]a (?:nyuma|mwisho))|
          (?:last|past)\s+([a-z]+|\d+)\s+(?:days|weeks|months)
        )\b
      `,
      'gi',
    ),
    lastFew,
  ],
  // "Mgao wa Jumapili", "siku ya Ijumaa"
  [
    new RegExp(
      String.raw`(?<!\b(?:kila|every|each|next)\b[^,;]*\s)\b(?:siku\s+ya\s+)?${OF_WEEK}(?!\s+(?:ijayo|next))`,
      'gi',
    ),
    ([said = '']) => {
      // "Kila", "every", "each" or "next" earlier in the same clause keeps a weekday from getting
      // here, since it then names no single past day.
      const day = readReplyDate(said);
      return day ? { from: day, to: day, name: day } : null;
    },
  ],
  // "Wiki mbili hizi", "hizi siku tatu", "these two weeks"
  [
    new RegExp(
      wrapped`
        \b(?:siku|wiki|miezi)\s+([a-z]+|\d+)\s+hi(?:zi|i)\b|\bhizi\s+(?:siku|wiki|miezi)\s+([a-z]+|\d+)\b|
        \bthese\s+(?:last\s+|past\s+)?([a-z]+|\d+)\s+(?:days|weeks|months)\b
      `,
      'gi',
    ),
    ([text, behind, before, english]) => lastFew([text, behind ?? before, english]),
  ],
  // "Za miezi ya nyuma tu"
  [
    /\b(?:miezi\s+(?:ya\s+nyuma|iliyotangulia|iliyopita)|(?:the\s+)?(?:previous|earlier)\s+months)\b/gi,
    (_, today) => ({ from: LONG_AGO, to: addCalendarDays(`${today.slice(0, 8)}01`, -1), name: 'kabla ya mwezi huu' }),
  ],
  [
    new RegExp(
      wrapped`
        \b(?:
          (?<=\b(?:tangu|toka|kuanzia|kutoka|since|from)\s+(?:the\s+)?)
          (?:mwanzo(?:ni)?\s+[wm]a|(?:start|beginning)\s+of(?:\s+the)?)\s+(?:mwezi|month)(?!\s+wa)|
          mwezi\s+(?:uanze|umeanza|ulipoanza)
        )\b
      `,
      'gi',
    ),
    (_, today) => monthOf(Number(today.slice(0, 4)), Number(today.slice(5, 7)), 'mwezi huu'),
  ],
  [
    new RegExp(
      wrapped`
        \b(?:
          (?<=\b(?:tangu|toka|kuanzia|kutoka|since|from)\s+(?:the\s+)?)
          (?:mwanzo(?:ni)?\s+[wm]a|(?:start|beginning)\s+of(?:\s+the)?)\s+(?:mwaka|year)|
          mwaka\s+(?:uanze|umeanza|ulipoanza)
        )\b
      `,
      'gi',
    ),
    (_, today) => yearOf(Number(today.slice(0, 4)), 'mwaka huu'),
  ],
  // The last one that has been
  [
    /\b(?:(?:wiki|siku(?:kuu)?)\s+ya\s+)?(?:[ck]h?rist?mas+i?|x-?mas|noeli)(?:\s+(?:day|week))?\b/gi,
    ([said = ''], today) => {
      const year = Number(today.slice(0, 4));
      // Month and day compare as text. On 25 December itself it is already this year's, on the
      // 24th still last year's.
      const day = `${today.slice(5) < '12-25' ? year - 1 : year}-12-25`;
      const { from, to } = weekOf(day, day);
      // The week is the one from Monday to Sunday around the day: for 2025 it is 2025-12-22 to
      // 2025-12-28.
      return /wiki|week/i.test(said) ? { from, to, name: `${from} – ${to}` } : { from: day, to: day, name: day };
    },
  ],
  [/\b(?:mwaka|year)\s+(?:wa\s+)?(20\d\d)\b/gi, ([, year]) => yearOf(Number(year), `mwaka ${year}`)],
  [
    new RegExp(
      wrapped`
        \b(?:kabla\s+ya|kabla|before|by|hadi|mpaka|until|till?)\s+(?:the\s+)?(?:
          ${TIME}\s+(?:huu\s+|hii\s+)?(?:ku?isha|ha[iu]jaisha|[iu]ishe|ends?|is\s+over)|
          (?:mwisho\s+wa|end\s+of(?:\s+the|\s+this)?)\s+${TIME}(?:\s+(?:huu|hii))?
          (?!\s+(?:wa|ya|uliopita|iliyopita|ujao|ijayo|\d))|${TIME}[\s-]end
        )\b
      `,
      'gi',
    ),
    untilItsEnd,
  ],
  [lastOf('wiki', '(?:week|wk)'), (_, today) => weekOf(addCalendarDays(today, -7), 'wiki iliyopita')],
  [thisOf('wiki', '(?:week|wk)'), (_, today) => weekOf(today, 'wiki hii')],
  [
    lastOf('mwezi?', 'month'),
    (_, today) => {
      // The day before the first of this month lies in the last one, also across the new year:
      // 2026-01-15 leads to 2025-12-31.
      const lastDay = addCalendarDays(`${today.slice(0, 8)}01`, -1);
      return monthOf(Number(lastDay.slice(0, 4)), Number(lastDay.slice(5, 7)), 'mwezi uliopita');
    },
  ],
  // "Q4", "Q3 2026"
  [
    /\bq([1-4])(?:\s+(?:of\s+)?(20\d\d))?\b/gi,
    ([said = '', number = '', year], today) => {
      // The quarter's number times three is its last month, so Q4 goes from 12 - 2 = 10 to 12.
      // Without a year it is that of today.
      const [first, last] = [-2, 0].map((before) =>
        monthOf(Number(year ?? today.slice(0, 4)), Number(number) * 3 + before),
      );
      return first && last ? { from: first.from, to: last.to, name: said.toUpperCase() } : null;
    },
  ],
  // The one that goes on, or else the last one
  [
    /\b(?:(?:the|last|this|wa|ya)\s+)?(?:weekend|wikendi|wikiendi)\b(?!\s+(?:ijayo|hii))/gi,
    (_, today) => {
      const week = weekOf(today, '');
      // Five days after Monday is Saturday, two days before it is the Saturday of the week before.
      // On Wednesday 2025-12-10 this gives 2025-12-06, and from Saturday 2025-12-13 on it gives
      // that day.
      const saturday = addCalendarDays(week.from, today >= addCalendarDays(week.from, 5) ? 5 : -2);
      const sunday = addCalendarDays(saturday, 1);
      return { from: saturday, to: sunday, name: `${saturday} – ${sunday}` };
    },
  ],
  [/\b(this|last)\s+quarter\b|\brobo\s+(hii|iliyopita)\b/gi, quarter],
  [
    /\b(?:the\s+)?(?:week|wk)\s+before(?:\s+(?:that|last))?\b/gi,
    (_, today) => weekOf(addCalendarDays(today, -14), 'wiki iliyotangulia'),
  ],
  // "Wiki hii na ijayo"
  [
    /(?<=\bwiki\s+hii\s+(?:\w+\s+)?na\s+(?:ile\s+)?)ijayo\b|(?<=\bthis\s+(?:week|wk)\s+and\s+)next\b(?!\s+(?:week|wk))/gi,
    (_, today) => weekOf(addCalendarDays(today, 7), 'wiki ijayo'),
  ],
  [nextOf('wiki', '(?:week|wk)'), (_, today) => weekOf(addCalendarDays(today, 7), 'wiki ijayo')],
  [
    nextOf('mwezi?', 'month'),
    (_, today) => {
      // The 28th exists in every month, and seven days later is always in the next one, between
      // the 4th and the 7th. Adding a month to today's own day could name a day that does not
      // exist.
      const nextMonth = addCalendarDays(`${today.slice(0, 8)}28`, 7);
      return monthOf(Number(nextMonth.slice(0, 4)), Number(nextMonth.slice(5, 7)), 'mwezi ujao');
    },
  ],
  // "Not moved for 3 days" are those that stand since then, or longer.
  [
    /\bfor\s+(\d+|[a-z]+)\s+days(?:\s+(?:or (?:more|longer)|already|now))?\b/gi,
    ([, said = ''], today) => {
      const days = countWord(said);
      // One less, because longerThan leaves out the exact count: "for 3 days" asks for more than 2
      // and so ends three days ago. The word "days" is there for timeIn to find the unit.
      return days ? longerThan(['days', `${days - 1}`], today) : null;
    },
  ],
  // "Jumla tangu mwanzo" also lifts the days that were named before it.
  [
    /\b(?:(?:tangu|toka|kuanzia)\s+mwanzo(?!\s+[wm]a\b)|since\s+the\s+(?:start|beginning)(?!\s+of\b)|(?:of\s+)?all\s+time)\b/gi,
    () => untilToday('tangu mwanzo'),
  ],
  // "Siku zaidi ya 8", "zaidi ya wiki"
  [/\b(?:siku|wiki|miezi)\s+zaidi\s+ya\s+([a-z]+|\d+)\b/gi, longerThan],
  [
    /\bzaidi\s+ya\s+(?:wiki|mwezi)\b(?!\s+(?:\d|moja|mbili|tatu|nne|huu|uliopita|hii|iliyopita|wa\b))/gi,
    ([text = ''], today) => longerThan([text, 'moja'], today),
  ],
  [
    /\bm[iw]ezi\s+(?:hii|hiyo)\s+([a-z]+|\d+)\b/gi,
    ([, said = ''], today) => {
      const months = countWord(said) ?? 0;
      // The current month is one of those counted: "miezi hii 3" in December starts in month 12 -
      // 3 + 1 = 10.
      const [year, month] = [Number(today.slice(0, 4)), Number(today.slice(5, 7)) - months + 1];
      // One month is no series, and a start before January gives no period, as monthOf needs a
      // month from 1 to 12.
      if (months < 2 || month < 1) return null;
      return { from: monthOf(year, month).from, to: today, name: `miezi ${months}` };
    },
  ],
  [
    /\b(?:ndani ya siku|within|in the next|next)\s+(\d{1,3}|[a-z]+)(?:\s+days)?\b(?<=siku \S+|days)/gi,
    ([, said = ''], today) => {
      const days = countWord(said) ?? 0;
      // It reaches both ways, as "within" may mean what has been or what is to come: 7 days on
      // 2025-12-10 are 2025-12-03 to 2025-12-17.
      return { from: addCalendarDays(today, -days), to: addCalendarDays(today, days), name: `ndani ya siku ${days}` };
    },
  ],
  // "Ndani ya wiki mbili"
  [
    /\b(?:ndani\s+ya\s+(?:wiki|miezi)\s+([a-z]+|\d+)|(?:within|(?:in\s+)?(?:the\s+)?next)\s+([a-z]+|\d+)\s+(?:weeks|months))\b(?!\s+(?:z?ili[zy]opita|[yz]a nyuma))/gi,
    (found, today) => {
      const time = timeIn(found);
      // Two weeks are 14 days back and 14 ahead. The zero only fills in for an unread count, which
      // the next line turns into null.
      const [from, to] = [-1, 1].map((way) => addCalendarDays(today, way * (time?.days ?? 0)));
      return time && from && to ? { from, to, name: `ndani ya ${time.name}` } : null;
    },
  ],
  [thisOf('mwezi?', 'month'), (_, today) => monthOf(Number(today.slice(0, 4)), Number(today.slice(5, 7)), 'mwezi huu')],
  [
    new RegExp(
      wrapped`
        \b(?:
          (?<=\b\w*(?:bora|kubwa|dogo|zaidi|ongoza|moja|sana|juu)\s+)[wyzl]a\s+(wiki|mwezi|mwaka)
          (?!\s+(?:h[iu]|[iu]l[ie]|[iu]ja|wa\b|ya\b|\d|mzima|nzima|${MONTHS}))|
          (?<!\b(?:end|start|beginning|middle|rest|days?|weeks?|months?|part|half|time|first|last|\d+(?:st|nd|rd|th)?)\s+)
          of\s+the\s+(week|month|year)(?!\s+(?:of|before|after|to)\b)
        )\b
      `,
      'gi',
    ),
    ofTheTime,
  ],
  [lastOf('mwaka', 'year'), (_, today) => yearOf(Number(today.slice(0, 4)) - 1, 'mwaka uliopita')],
  [thisOf('mwaka', 'year'), (_, today) => yearOf(Number(today.slice(0, 4)), 'mwaka huu')],
];
