import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { businessDay, LONG_MONTHS, twoDigits } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { daysBetween } from '../answers/reading/days';
import { dayPlacesIn, MONTHS, OF_WEEK, readReplyDate } from '../reading/readReplyDate';

/** From its first to its last day. */
export interface Period {
  readonly from: string;
  readonly to: string;
  /** As replies name it. */
  readonly name: string;
}

export interface PeriodPlace {
  readonly period: Period;
  readonly from: number;
  readonly to: number;
}

type Found = readonly (string | undefined)[];

const LAST = '[iu]li?y?op[ia]?ta';
/** "Wiki iliyopita", "wiki ya jana", "last week"; "wiki hii na iliyopita", "this week and last". */
const lastOf = (swahili: string, english: string) =>
  new RegExp(
    String.raw`\b(?:${swahili}\s+(?:${LAST}|(?:[wy]a\s+)?jana)|last\s+${english}|(?<=\b${swahili}\s+(?:hii|huu)\s+(?:\w+\s+)?na\s+(?:[iu]le\s+)?)${LAST}|(?<=\bthis\s+${english}\s+and\s+)last)\b`,
    'gi',
  );
const nextOf = (swahili: string, english: string) =>
  new RegExp(String.raw`\b(?:${swahili}\s+(?:ujao|ijayo)|next\s+${english})\b`, 'gi');
const thisOf = (swahili: string, english: string) =>
  new RegExp(
    String.raw`\b(?:${swahili}\s+(?:hii|huu)|(?:hii|huu)\s+${swahili}(?!\s+(?:[iu]li|[iu]ja|wa\b))|(?:this|current)\s+${english})\b`,
    'gi',
  );

function weekOf(day: string, name: string): Period {
  const sinceMonday = (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;
  const from = addCalendarDays(day, -sinceMonday);
  return { from, to: addCalendarDays(from, 6), name };
}

function monthOf(year: number, month: number, name = `${LONG_MONTHS[month - 1]} ${year}`): Period {
  const first = `${year}-${twoDigits(month)}`;
  return { from: `${first}-01`, to: `${first}-${new Date(Date.UTC(year, month, 0)).getUTCDate()}`, name };
}

export function thisMonth(): Period {
  const today = businessDay();
  return monthOf(Number(today.slice(0, 4)), Number(today.slice(5, 7)), 'mwezi huu');
}

const isMonth = ({ from, to }: Period) =>
  from.endsWith('-01') && addCalendarDays(to, 1).endsWith('-01') && from.slice(0, 7) === to.slice(0, 7);

/** What a month, a week or a day is held against. */
export function periodBefore(period: Period): Period {
  const { from, to } = period;
  const lastDay = addCalendarDays(from, -1);
  const [year, month] = [Number(lastDay.slice(0, 4)), Number(lastDay.slice(5, 7))];
  if (isMonth(period)) return monthOf(year, month);
  const before = { from: addCalendarDays(from, -daysBetween(from, to) - 1), to: lastDay };
  return { ...before, name: before.from === before.to ? lastDay : `${before.from} – ${lastDay}` };
}

/** Three months from January on. */
function quarter([, english = '', swahili = '']: Found, today: string): Period {
  const isLast = /last|iliyopita/i.test(english + swahili);
  const months =
    Number(today.slice(0, 4)) * 12 + Math.floor((Number(today.slice(5, 7)) - 1) / 3) * 3 - (isLast ? 3 : 0);
  const [first, last] = [months, months + 2].map((month) => monthOf(Math.floor(month / 12), (month % 12) + 1));
  return { from: first?.from ?? today, to: last?.to ?? today, name: isLast ? 'robo iliyopita' : 'robo hii' };
}

const yearOf = (year: number, name: string): Period => ({ from: `${year}-01-01`, to: `${year}-12-31`, name });

const MONTH_STARTS = ['ja', 'f', 'ma[rc]', 'ap', 'm[ae][yi]', 'jun', 'jul', 'a[ug]', 's', 'o', 'n', 'd'];
/** "Mwezi wa tisa", from January to December. */
const COUNTED_MONTHS = ['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'].concat(
  'kumi na moja',
  'kumi na mbili',
);
const numberOfMonth = (name: string) =>
  Number(name) ||
  COUNTED_MONTHS.indexOf(name.toLowerCase().replace(/\s+/g, ' ')) + 1 ||
  MONTH_STARTS.findIndex((start) => new RegExp(`^${start}`, 'i').test(name)) + 1;

/** "Novemba" is the last one that has begun. */
function namedMonth([, name = '', ofYear]: Found, today: string): Period {
  const month = numberOfMonth(name);
  const year = Number(today.slice(0, 4));
  return monthOf(Number(ofYear) || (month > Number(today.slice(5, 7)) ? year - 1 : year), month);
}

export function lastDays(days: number, name = `siku ${days} zilizopita`): Period {
  const today = businessDay();
  return { from: addCalendarDays(today, -days), to: today, name };
}

const LONG_AGO = '2000-01-01';

/** All days that there are. */
export const untilToday = (name = 'hadi leo'): Period => ({ from: LONG_AGO, to: businessDay(), name });

const DAYS_IN: readonly (readonly [unit: RegExp, days: number, name: string])[] = [
  [/wiki|week/i, 7, 'wiki'],
  [/miezi|mwezi|month/i, 30, 'miezi'],
  [/./, 1, 'siku'],
];

/** "Wiki mbili", "3 months" */
function timeIn([text = '', swahili, english]: Found): { readonly days: number; readonly name: string } | null {
  const count = /^(?:an?|[mn]zima)$/i.test(swahili ?? english ?? '') ? 1 : countWord(swahili ?? english ?? '');
  if (!count) return null;
  const [, days, name] = DAYS_IN.find(([unit]) => unit.test(text)) ?? [/./, 1, ''];
  return { days: count * days, name: `${name} ${count}` };
}

/** "Wiki mbili zilizopita", "last 3 months" */
function lastFew(found: Found): Period | null {
  const time = timeIn(found);
  return time && lastDays(time.days, `${time.name} zilizopita`);
}

/** "Zaidi ya siku 60" */
function longerThan(found: Found, today: string): Period | null {
  const time = timeIn(found);
  return time && { from: LONG_AGO, to: addCalendarDays(today, -time.days - 1), name: `zaidi ya ${time.name}` };
}

/** "Zimekaa wiki mbili bila kulipwa", "30 days overdue" */
function asLongAs(found: Found, today: string): Period | null {
  const time = timeIn(found);
  return time && { from: LONG_AGO, to: addCalendarDays(today, -time.days), name: `${time.name} au zaidi` };
}

/** How long something has lasted, and not when it was. */
export const isAge = ({ name }: Period) => name.startsWith('zaidi ya') || name.endsWith('au zaidi');

const WHICH_HAS = '(?:i|zi|ya|wa|li)(?:li|me|na)?(?:yo|zo|lo|o|cho)?';
/** "Lililozidi siku 30", "imepitiliza mwezi" */
const HAS_PASSED = `${WHICH_HAS}(?:pit(?:a|isha|iliza)|zidi|fikisha)`;
const HAS_STAYED = `(?:${WHICH_HAS}|ulio|ume)kaa`;

const DAY_OF_MONTH = String.raw`(\d{1,2})(?:st|nd|rd|th)?`;
const UNTIL = '(?:hadi|mpaka|to|till?|until)';
const OF_MONTH = String.raw`\s+(?:of\s+|ya\s+)?(?:mwezi\s+(?:wa\s+)?)?(huu|uliopita|this month|last month|${MONTHS})\b(?:\s+(20\d\d)\b)?`;

/** "Tarehe 11 hadi 15 Oktoba". Without a month it is the last one in which it has begun. */
function daysOfMonth([, first = '', last = '', month = '', year]: Found, today: string): Period {
  const isBefore = month ? /^(?:uliopita|last)/i.test(month) : Number(first) > Number(today.slice(8));
  const lastMonth = addCalendarDays(`${today.slice(0, 8)}01`, -1);
  const named = month && !/^(?:huu|uliopita|this|last)/i.test(month) && namedMonth(['', month, year], today).from;
  const start = (named || (isBefore ? lastMonth : today)).slice(0, 8);
  const [from, to] = [start + first.padStart(2, '0'), start + last.padStart(2, '0')];
  return { from, to, name: `${from} – ${to}` };
}

const TIME = '(wiki|week|mwezi|month|mwaka|year)';

/** "Kabla ya mwezi kuisha", "by the end of the week": the one that goes on. */
function untilItsEnd([, whole, atEnd, ofEnd]: Found, today: string): Period {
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

const PERIODS: readonly (readonly [written: RegExp, read: (found: Found, today: string) => Period | null])[] = [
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
      const day = `${countWord(said) ?? 1}`;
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
      const day = `${today.slice(5) < '12-25' ? year - 1 : year}-12-25`;
      const { from, to } = weekOf(day, day);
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
      const lastDay = addCalendarDays(`${today.slice(0, 8)}01`, -1);
      return monthOf(Number(lastDay.slice(0, 4)), Number(lastDay.slice(5, 7)), 'mwezi uliopita');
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
      const nextMonth = addCalendarDays(`${today.slice(0, 8)}28`, 7);
      return monthOf(Number(nextMonth.slice(0, 4)), Number(nextMonth.slice(5, 7)), 'mwezi ujao');
    },
  ],
  // "Not moved for 3 days" are those that stand since then, or longer.
  [/\bfor\s+(\d+)\s+days\b/gi, ([, days = ''], today) => longerThan(['days', `${Number(days) - 1}`], today)],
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
      const [year, month] = [Number(today.slice(0, 4)), Number(today.slice(5, 7)) - months + 1];
      if (months < 2 || month < 1) return null;
      return { from: monthOf(year, month).from, to: today, name: `miezi ${months}` };
    },
  ],
  [
    /\b(?:ndani ya siku|within|in the next|next)\s+(\d{1,3}|[a-z]+)(?:\s+days)?\b(?<=siku \S+|days)/gi,
    ([, said = ''], today) => {
      const days = countWord(said) ?? 0;
      return { from: addCalendarDays(today, -days), to: addCalendarDays(today, days), name: `ndani ya siku ${days}` };
    },
  ],
  // "Ndani ya wiki mbili"
  [
    /\b(?:ndani\s+ya\s+(?:wiki|miezi)\s+([a-z]+|\d+)|(?:within|(?:in\s+)?(?:the\s+)?next)\s+([a-z]+|\d+)\s+(?:weeks|months))\b(?!\s+(?:z?ili[zy]opita|[yz]a nyuma))/gi,
    (found, today) => {
      const time = timeIn(found);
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

const MONTHS_ALONE: typeof PERIODS = [
  // "Mwisho wa Septemba"
  [
    new RegExp(
      String.raw`\b(?:mwisho(?:ni)?\s+[wm]a|end\s+of)\s+(?:mwezi\s+(?:wa\s+)?)?(${MONTHS})\b(?:\s+(20\d\d)\b)?`,
      'gi',
    ),
    (found, today) => {
      const { to } = namedMonth(found, today);
      return { from: to, to, name: to };
    },
  ],
  // "Mwezi wa tisa na wa kumi"
  [
    new RegExp(
      String.raw`(?<=\bmwezi\s+wa\s+\w+\s+(?:na|and|au|or|ama)\s+)(?:mwezi\s+)?wa\s+(${COUNTED_MONTHS.toReversed().join('|')})\b`,
      'gi',
    ),
    namedMonth,
  ],
  // "Mwezi huu wa 12" says it twice.
  [
    new RegExp(
      String.raw`(?<=\bmwezi\s+(?:huu|uliopita)\s+)wa\s+(${COUNTED_MONTHS.toReversed().join('|')}|1[0-2]|[1-9])\b`,
      'gi',
    ),
    namedMonth,
  ],
  // "Mwezi wa tisa vs huu wa kumi", "mwezi wa 9 kiasi gani na wa 10 kiasi gani"
  [
    new RegExp(
      wrapped`
        (?<=\bmwezi\s+(?:wa\s+)?\w+\b.*\b(?:na|and|au|or|vs\.?|versus|kuliko)\s+)(?:huu\s+|ule\s+)?wa\s+
        (sita|saba|nane|tisa|kumi(?:\s+na\s+(?:moja|mbili))?|1[0-2]|[1-9])\b
      `,
      'gi',
    ),
    namedMonth,
  ],
  [new RegExp(String.raw`\bmwezi\s+wa\s+(${COUNTED_MONTHS.toReversed().join('|')})\b`, 'gi'), namedMonth],
  [/\b(?:mwezi|month)\s+(?:wa\s+)?(1[0-2]|[1-9])\b(?:\s+(20\d\d)\b)?/gi, namedMonth],
  // "May I see …" and "we may get …" name no month.
  [
    new RegExp(
      String.raw`\b(?:mwezi\s+(?:wa\s+)?)?(?!may\s+(?:i|we)\b|(?<=\b(?:i|we|you|they|he|she|it|there)\s+)may\b)(${MONTHS})\b(?:\s+(20\d\d)\b)?`,
      'gi',
    ),
    namedMonth,
  ],
];

/** "Mwezi uliopita", "jana" */
const COUNTED_BACK = /^(?:mwezi|wiki|mwaka|robo|siku|jana|juzi)\b/;

/** "Zinazoisha Januari" means the next one, and no month that has gone by. */
export function nextSuch(period: Period): Period {
  if (period.to >= businessDay() || COUNTED_BACK.test(period.name)) return period;
  const nextYear = (day: string) => `${Number(day.slice(0, 4)) + 1}${day.slice(4)}`;
  return {
    from: nextYear(period.from),
    to: nextYear(period.to),
    name: period.name.replace(/\b20\d{2}\b/g, (year) => `${Number(year) + 1}`),
  };
}

const IS_RANGE = / – /;
/** "Kabla ya Desemba" */
const BEFORE = new RegExp(
  wrapped`
    \b(?:
      (kabla\s+ya|before|prior to|(?:older|earlier) than)|hadi|(?<!\b(?:[ywzl]a|kwenye|\w*vuka)\s+)mpaka|until|up to
    )\s+((?:the\s+)?end\s+of\s+|mwisho(?:ni)?\s+[wm]a\s+)?(?:mwezi\s+(?:wa\s+)?|tarehe\s+)?$
  `,
  'i',
);

function untilThen({ period, from, to }: PeriodPlace, words: string): PeriodPlace {
  const until = BEFORE.exec(words.slice(0, from));
  if (!until) return { period, from, to };
  // "Before the end of the year" has the whole year.
  const isBefore = until[1] !== undefined && until[2] === undefined;
  const last = isBefore ? addCalendarDays(period.from, -1) : period.to;
  const name = `${isBefore ? 'kabla ya' : 'hadi'} ${period.name}`;
  return { period: { from: LONG_AGO, to: last, name }, from: until.index, to };
}

const SINCE = new RegExp(
  wrapped`
    \b(?:
      tangu|since|(?:ku|i|zi|u)?anz(?:ia|a|e)(?:\s+na)?|toka|(?:starting|beginning)(?:\s+(?:from|on|with))?|
      as (?:from|of)|on or after|from|kutoka
    )\s+(?:mwanzo(?:ni)?\s+[wm]a\s+|the\s+(?:(?:start|beginning)\s+of\s+)?)?(?:mwezi\s+(?:wa\s+)?)?$
  `,
  'i',
);

/** "Baada ya tarehe 10" begins on the next day. */
const AFTER = /\b(?:baada\s+ya|after|(?:later|newer) than)\s+(?:the\s+)?(?:mwezi\s+(?:wa\s+)?)?$/i;

function afterwards({ period, from, to }: PeriodPlace, words: string, today: string): PeriodPlace | null {
  const after = AFTER.exec(words.slice(0, from));
  if (!after || period.to >= today) return null;
  const next = { from: addCalendarDays(period.to, 1), to: today, name: `baada ya ${period.name}` };
  return { period: next, from: after.index, to };
}

/** "20 December or later", "tarehe 20 na kuendelea" */
const AND_LATER =
  /^\s*(?:(?:or|and) (?:later|after(?:wards)?|since)|onwards?|(?:na |au )?(?:kuendelea|baadaye|baada ya hapo))(?!\p{L})/iu;

function sinceThen({ period, from, to }: PeriodPlace, today: string): PeriodPlace {
  return { period: { from: period.from, to: today, name: `tangu ${period.from}` }, from, to };
}

/** "Anza tarehe 20", "starting 20 December" begin nothing but these days. */
const BEGINS = /^(?:\w*anz|start|begin)/i;

/** "Unpaid invoices from November", "receipts from yesterday" are those of that time; only "from 20 December" begins there. */
const OUT_OF = /(?<!\b(?:as|on|starting|beginning)\s+)\bfrom\s+$/i;
const isOfTime = ({ from, period }: PeriodPlace, words: string) =>
  OUT_OF.test(words.slice(0, from)) && (isMonth(period) || COUNTED_BACK.test(period.name));

/** The days since a time, where the words around it say so. */
function withDaysSince(place: PeriodPlace, words: string, today: string): PeriodPlace {
  const since = isOfTime(place, words) ? null : SINCE.exec(words.slice(0, place.from));
  const from = since && BEGINS.test(since[0]) ? since.index : place.from;
  if (IS_RANGE.test(place.period.name)) return { ...place, from };
  if (place.period.from > today) return place;
  const next = afterwards(place, words, today);
  if (next) return next;
  const later = AND_LATER.exec(words.slice(place.to))?.[0] ?? '';
  return since || later !== '' ? sinceThen({ ...place, from, to: place.to + later.length }, today) : place;
}

/** "Wa pili" is rather the second of a list. */
const ONLY_COUNTED =
  /^(\W*(?:(?:na|and|je|vipi)\s+)?(?:ule\s+)?)(?=wa\s+(?:sita|saba|nane|tisa|kumi(?:\s+na\s+(?:moja|mbili))?|1[0-2]|[6-9])(?:\s+je)?\W*$)/i;

/** "Wa tisa?" below the figures of August is September. */
export function withMonthNamed(words: string, asked: readonly Period[]): string {
  return asked.some(isMonth) ? words.replace(ONLY_COUNTED, '$1mwezi ') : words;
}

const DAY_ALONE = /^(?:tarehe\s+|(?:on\s+)?(?:the\s+)?(?=\d+[a-z]))\d+(?:st|nd|rd|th)?$/i;
const MONTH_BEHIND = /^\s*(?:(?:[yw]a|of)\s+)?$/;

/** "Tarehe 15 mwezi uliopita", "the 15th of last month" is one day. */
function withDaysOfMonths(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const joined: PeriodPlace[] = [];
  for (const next of [...places].sort((a, b) => a.from - b.from)) {
    const before = joined.at(-1);
    const isOfMonth = DAY_ALONE.test(words.slice(before?.from, before?.to)) && next.period.from.endsWith('-01');
    if (before && isOfMonth && MONTH_BEHIND.test(words.slice(before.to, next.from))) {
      const day = next.period.from.slice(0, 8) + before.period.from.slice(8);
      joined[joined.length - 1] = { period: { from: day, to: day, name: day }, from: before.from, to: next.to };
    } else joined.push(next);
  }
  return joined;
}

const ONLY_BRACKET = /^\s*\(?\s*$/;

/** "Christmas (25/12)" is one day, told twice. */
function withoutDaysAgain(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const told: PeriodPlace[] = [];
  for (const next of places) {
    const before = told.at(-1);
    const isSame = before?.period.from === next.period.from && before.period.to === next.period.to;
    if (isSame && ONLY_BRACKET.test(words.slice(before.to, next.from)))
      told[told.length - 1] = { ...before, to: next.to + (words[next.to] === ')' ? 1 : 0) };
    else told.push(next);
  }
  return told;
}

const GOES_UNTIL = new RegExp(`^\\s*(?:${UNTIL}|[-–])\\s*$`, 'i');
/** "Kati ya Agosti na Oktoba" */
const BETWEEN = /\b(?:kati\s+ya|between)\s+(?:mwezi\s+(?:wa\s+)?)?$/i;
const AND = /^\s*(?:na|and)\s*$/i;
const OR = /^\s*(?:au|or|ama)\s*$/i;

/** "Jana au juzi": on one of these days. */
function eitherDay(before: PeriodPlace, next: PeriodPlace, words: string): PeriodPlace | null {
  const days = [before.period, next.period].sort((a, b) => a.from.localeCompare(b.from));
  const [first, last] = days;
  const areBeside =
    first && last && days.every(({ from, to }) => from === to) && daysBetween(first.to, last.from) === 1;
  if (!areBeside || !OR.test(words.slice(before.to, next.from))) return null;
  const period = { from: first.from, to: last.to, name: `${before.period.name} au ${next.period.name}` };
  return { period, from: before.from, to: next.to };
}

/** "Wiki hii na ijayo": nothing of what is yet to come can be held against it. */
function withNext(before: PeriodPlace, next: PeriodPlace, words: string): PeriodPlace | null {
  const [first, last] = [before.period, next.period];
  const goesOn = last.from > businessDay() && addCalendarDays(first.to, 1) === last.from;
  if (!goesOn || !AND.test(words.slice(before.to, next.from))) return null;
  return {
    period: { from: first.from, to: last.to, name: `${first.name} na ${last.name}` },
    from: before.from,
    to: next.to,
  };
}

const HOLDS_AGAINST = /linganish|linganisho|\b(?:tofauti|difference|compar\w*|versus|vs)\b/i;
const OF_EACH = /\b(?:kila|each|every|per)\s+(?:siku|mwezi|wiki|moja|mmoja|day|month|week|one)\b/i;

/** "Tofauti kati ya Oktoba na Novemba", "kati ya juzi na jana, kila siku": each of them, and not all days from one to the other. */
function areApart({ period: first }: PeriodPlace, { period: last }: PeriodPlace, words: string): boolean {
  const areBeside = addCalendarDays(first.to, 1) === last.from || addCalendarDays(last.to, 1) === first.from;
  return HOLDS_AGAINST.test(words) || (areBeside && OF_EACH.test(words));
}

/** "Septemba hadi Oktoba", "jumatatu mpaka ijumaa" */
function withRanges(places: readonly PeriodPlace[], words: string): readonly PeriodPlace[] {
  const joined: PeriodPlace[] = [];
  for (const next of places) {
    const before = joined.at(-1);
    const isBetween =
      before !== undefined && AND.test(words.slice(before.to, next.from)) && BETWEEN.test(words.slice(0, before.from));
    if (isBetween && areApart(before, next, words)) {
      joined.push(next);
      continue;
    }
    // "Kati ya jana na juzi" begins with the later one.
    const isTurned = isBetween && addCalendarDays(next.period.to, 1) === before.period.from;
    const [first, last] = isTurned ? [next.period, before.period] : [before?.period, next.period];
    // Monday to Friday is a week that has gone.
    const from = first && first.from > last.to ? addCalendarDays(first.from, -7) : first?.from;
    const isRange = isBetween || GOES_UNTIL.test(words.slice(before?.to, next.from));
    if (before && first && from && from <= last.to && isRange) {
      const period = { from, to: last.to, name: `${from} – ${last.to}` };
      joined[joined.length - 1] = { period, from: before.from, to: next.to };
      continue;
    }
    const either = before && (eitherDay(before, next, words) ?? withNext(before, next, words));
    if (either) joined[joined.length - 1] = either;
    else joined.push(next);
  }
  return joined;
}

const DAY_NAMES: ReadonlyMap<string, string> = new Map([
  ['leo', 'leo'],
  ['today', 'leo'],
  ['jana', 'jana'],
  ['yesterday', 'jana'],
  ['juzi', 'juzi'],
  ['day before yesterday', 'juzi'],
  ['the day before yesterday', 'juzi'],
]);

/** The times that a text names, a day or more each, in their order. */
export function periodPlacesIn(words: string): readonly PeriodPlace[] {
  const today = businessDay();
  const written = ([form, read]: (typeof PERIODS)[number]) =>
    [...words.matchAll(form)].flatMap((found) => {
      const period = read(found, today);
      return period ? { period, from: found.index, to: found.index + found[0].length } : [];
    });
  const days = dayPlacesIn(words).map(({ day, ...place }) => {
    const name = words.slice(place.from, place.to).toLowerCase();
    return { period: { from: day, to: day, name: DAY_NAMES.get(name) ?? day }, ...place };
  });
  const places: PeriodPlace[] = [];
  // "Tarehe 7 mwezi huu" is a day, and no month.
  const isOfDay = ({ from, to }: PeriodPlace) =>
    days.some((day) => day.from <= from && to <= day.to && to - from < day.to - day.from);
  const periods = PERIODS.flatMap(written).filter((place) => !isOfDay(place));
  // "5 Machi" is a day before it is a month.
  for (const place of [...periods, ...days, ...MONTHS_ALONE.flatMap(written)]) {
    if (places.every(({ from, to }) => place.to <= from || to <= place.from)) places.push(place);
  }
  const found = withoutDaysAgain(withDaysOfMonths(places, words), words).map((place) =>
    withDaysSince(place, words, today),
  );
  return withRanges(found, words).map((place) => untilThen(place, words));
}
