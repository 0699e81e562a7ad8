import { collapseWhitespace, createPhraseRegex, phrasePattern } from '../language/phrases';
import { isWritingRequest } from '../language/questionChecks';
import { mentionsFileFormat } from '../language/reportFormats';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { POLITE_WORDS } from '../reading/readYesOrNo';
import type { AssistantAction } from '../requests/assistantAction';
import { readTimeOfDay } from './readTimeOfDay';
import { buildReportSchedule, DEFAULT_SCHEDULE_HOUR, WEEKDAYS_BY_NAME } from './scheduleCommands';

const DAY_NAMES = WEEKDAYS_BY_NAME.map(([name]) => name).join('|');
/**
 * "Gharama za kila mwezi" (monthly costs) and "safari za kesho" (tomorrow's trips) say what the user wants, not when to
 * send it.
 */
const SAYS_WHICH = '(?<!\\b(?:ya|za|la|wa|cha|vya|of|for)\\s+)';
const EACH = new RegExp(
  `${SAYS_WHICH}\\b(?:kila|every|each)\\s+((?:siku (?:ya )?)?(?:${DAY_NAMES})s?(?:(?:\\s*,\\s*|\\s+(?:na|and|hadi|mpaka|to)\\s+)(?:kila\\s+|every\\s+)?(?:${DAY_NAMES})s?)*|` +
    'siku (?:ya|za) kazi|tarehe \\d+(?: (?:ya|of) (?:kila )?mwezi)?|\\d+(?:st|nd|rd|th)|siku|day|weekday|weekend|mwezi|month|wiki|week|mwaka|year|saa(?! \\d)|hour|' +
    'asubuhi|morning|mchana|afternoon|jioni|evening|usiku|night|' +
    'baada ya\\s+\\S+(?:\\s+\\S+)?|(?:second|other|two|three|\\d+)\\s+\\w+|mwisho wa\\s+\\w+)\\b',
  'i',
);
/** "Monthly expenses" is the name of a list, not a schedule. */
const OFTEN = /\b(?:daily|weekly|monthly|yearly|hourly)\b(?=\s*(?:$|[,.!\d]|(?:at|on|by|via|to|kwa|saa)\b))/i;
const LATER = new RegExp(
  `${SAYS_WHICH}\\b(?:${phrasePattern(
    'kesho, keshokutwa, kesho kutwa, tomorrow, baadaye, later, wiki ijayo, mwezi ujao, next week, next month, mwisho wa mwezi, ' +
      'mwisho wa wiki, end of month, end of the month',
  )}|(?:next|on|siku ya)\\s+(?:${DAY_NAMES}))\\b`,
  'i',
);
const IS_OF = /\b(?:[ywzl]a|cha|vya|of|for)\s+$/i;
const DAILY = /^(?:siku|day|daily|asubuhi|morning|mchana|afternoon|jioni|evening|usiku|night)$/i;
const PLANNING =
  /^(?:weka ratiba|set schedule|schedule|ratiba|(?:u?ni|u?tu)?pangi?[ae])\b\s*[:-]?\s*(?:ya ripoti\s+|ya\s+(?=kila))?/i;
const POLITE = new RegExp(
  `^(?:(?:${phrasePattern(`${POLITE_WORDS}, nataka, ninataka, can you, could you, i want you to, i want`)})\\b[\\s,]*)+`,
  'i',
);
const GIVES = 'nipe, unipe, tupe, nipatie, unipatie, give';
const SENDS = new RegExp(
  `^(?:${buildVerbPattern('tum-, nitum-, to-, tol-, let-, nilet-')}|${phrasePattern(`${GIVES}, export, send, email, mail, share, print, download, pakua, fanya`)}\\b)(?:\\s+me\\b)?\\s*`,
  'i',
);
/** What to do follows after these words, as in "nikumbushe …" (remind me to …). */
const REMINDS = /^(?:u?ni?kumbushe|remind me(?: to)?)\s+/i;
/** If the request names no format, only these verbs show that it asks for a mail. */
const MAILS = new RegExp(`^(?:${buildVerbPattern('tum-, nitum-')}|(?:send|email|mail)\\b)`, 'i');
/**
 * "Magari yatakayofika kesho" (trucks that will arrive tomorrow) and "magari mangapi" (how many trucks) are questions,
 * not schedules.
 */
const ASKS = /\b(?:\w*ngapi|gani|nini|lini|nani|how|what|which|who|\w+taka[a-z]o\w+)\b/i;
const JOINING = /^(?:na|and|uwe|the|kwamba|ya|saa)\s+(?=\S)|\s+(?:na|and|at|kuanzia|starting|from|on|tarehe \d+)$/i;
const FORMATS = createPhraseRegex('pdf, excel, xlsx, csv, picha, picture, png', 'gi');
const LEAST_MONEY = 1000;
/** A request must name something to send. "PDF" alone isn't enough. */
const SHORTEST_NAME = 4;

function withoutEnds(text: string): string {
  const left = collapseWhitespace(text.replace(JOINING, '').replace(JOINING, ''));
  return left === text ? left : withoutEnds(left);
}

/**
 * Reads a request that should run regularly or later: "nitumie invoices PDF kila jumatatu 8am" (send me the invoices
 * every Monday at 8). Null if the user wants it now.
 */
export function readScheduleRequest(text: string): AssistantAction<'manage_schedule'> | null {
  const typed = text.trim();
  // "Nipangie ajenda ya kikao" (plan an agenda for the meeting) asks for a text, not for a schedule.
  if (isWritingRequest(typed)) return null;
  const polite = typed.replace(POLITE, '');
  const isPlanned = PLANNING.test(polite);
  const said = polite.replace(PLANNING, '');
  const each = EACH.exec(said);
  const later = LATER.exec(said.replace(each?.[0] ?? '', ' '))?.[0];
  const often = OFTEN.exec(said)?.[0];
  const beside = collapseWhitespace(
    [each?.[0] ?? '', later ?? '', often ?? ''].reduce((left, part) => left.replace(part, ' '), said),
  );
  const named = readTimeOfDay(beside);
  // In "kila asubuhi saa 1" (every morning at 7), the time needs both parts: "asubuhi" (morning) and "saa 1" (the first
  // hour).
  const clock = readTimeOfDay(`${beside} ${each?.[1] ?? ''}`);
  // In "kikao cha saa moja" (the seven o'clock meeting, or a meeting of one hour), the time belongs to the meeting.
  const isOfThing = IS_OF.test(beside.slice(0, named ? beside.indexOf(named.said) : 0));
  const isTimed = named !== null && !isOfThing && /\d|saa/i.test(named.said);
  if (typed.endsWith('?') || !(each || later || often || isTimed)) return null;

  const rest = collapseWhitespace(beside.replace(named?.said ?? '', ' '))
    .replace(POLITE, '')
    .replace(REMINDS, '');
  const isQuestion = ASKS.test(rest);
  const isOrder = isPlanned || (SENDS.test(rest) ? each !== null || !isQuestion : each?.index === 0 && !isQuestion);
  // Requests to pay money are left to the conversations about payments.
  if (!isOrder || readMentionedAmounts(rest).some(({ value }) => value !== null && value >= LEAST_MONEY)) return null;
  const wanted = withoutEnds(rest.replace(SENDS, ''));
  const command = MAILS.test(rest) && !mentionsFileFormat(wanted) ? withoutEnds(rest) : wanted;
  if (collapseWhitespace(wanted.replace(FORMATS, '')).length < SHORTEST_NAME) return null;

  const time = clock ?? { hour: DEFAULT_SCHEDULE_HOUR, minute: 0 };
  const days = WEEKDAYS_BY_NAME.filter(([name]) => new RegExp(`\\b${name}s?\\b`, 'i').test(each?.[1] ?? ''));
  const daily = DAILY.test(each?.[1] ?? often ?? '');
  const isKnown = !later && (days.length === 1 || daily || (isPlanned && !each && !often));
  const schedule = buildReportSchedule({ command, daily, weekday: days[0]?.[1], ...time });
  return { kind: 'manage_schedule', operation: isKnown ? 'add' : 'refuse', schedule };
}
