import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { COURTESY } from '@/assistant/reading/yes-no/readAnswer';
import { wrapped } from '@/core/text/wrapped';
import { anywhere, oneOf, tidy } from '../language/phrases';
import { asksToWrite } from '../language/questionTests';
import { verbForms } from '../reading/verbStems';
import type { AssistantAction } from '../requests/assistantAction';
import { readRequest } from '../requests/readRequest';
import { clockIn, withHalfHours } from './clockIn';
import { DEFAULT_HOUR, scheduleOf, WEEKDAYS } from './scheduleRequest';

const DAY_NAMES = WEEKDAYS.map(([name]) => name).join('|');
const A_DAY = new RegExp(`\\b(?:${DAY_NAMES})s?\\b`, 'i');
/** "Tarehe 1", "the last working day", "mwisho" of a month */
const DAY_OF_MONTH =
  `tarehe\\s+\\w+|(?:siku\\s+ya\\s+)?(?:kwanza|mwisho(?:ni)?|mwanzo(?:ni)?)|` +
  `(?:the\\s+)?(?:first|second|last|end|start|beginning|\\d+(?:st|nd|rd|th))(?:\\s+(?:working|business|week|day|${DAY_NAMES}))*`;
const OF = '(?:(?:[yzw]a|mwa|of)\\s+)?(?:the\\s+)?';
/** "Tarehe 1 ya kila mwezi" is "kila tarehe 1 ya mwezi". */
const OF_EACH_MONTH = new RegExp(
  `(?<!\\bkila\\s+)\\b(?:(?:on|at)\\s+)?(${DAY_OF_MONTH})\\s+${OF}(?:kila\\s+mwezi|(?:each|every)\\s+month)\\b`,
  'i',
);
/** "Gharama za kila mwezi", "safari za kesho" and "Hati — wiki ijayo" say which are meant, not when they shall come. */
const SAYS_WHICH = '(?<!(?:\\b(?:ya|za|la|wa|cha|vya|of|for)|—)\\s+)';
const EACH = new RegExp(
  `${SAYS_WHICH}\\b(?:kila|every|each)\\s+((?:siku (?:ya )?)?(?:${DAY_NAMES})s?(?:(?:\\s*,\\s*|\\s+(?:na|and|hadi|mpaka|to)\\s+)(?:kila\\s+|every\\s+)?(?:${DAY_NAMES})s?)*|` +
    `(?:${DAY_OF_MONTH})\\s+${OF}(?:mwezi|month)|month[- ]end|` +
    'siku (?:ya|za) kazi|tarehe (?:\\d+|mosi|moja|mbili|tatu|nne|tano|kumi)(?: (?:ya|of) (?:kila )?mwezi)?|\\d+(?:st|nd|rd|th)|siku|day|weekday|weekend|mwezi|month|wiki|week|mwaka|year|saa(?! \\d)|hour|' +
    'asubuhi|morning|mchana|afternoon|jioni|evening|usiku|night|' +
    'baada ya\\s+\\S+(?:\\s+\\S+)?|(?:second|other|two|three|\\d+)\\s+\\w+|mwisho wa\\s+\\w+|end of (?:the )?\\w+)\\b',
  'i',
);
/** "Monthly expenses" are a list. */
const OFTEN = /\b(?:daily|weekly|monthly|yearly|hourly)\b(?=\s*(?:$|[,.!\d]|(?:at|on|by|via|to|kwa|saa)\b))/i;
const LATER = new RegExp(
  `${SAYS_WHICH}\\b(?:${oneOf(
    'kesho, keshokutwa, kesho kutwa, tomorrow, baadaye, later, wiki ijayo, mwezi ujao, next week, next month, mwisho wa mwezi, ' +
      'mwisho wa wiki, end of month, end of the month',
  )}|(?:next|on|siku ya)\\s+(?:${DAY_NAMES}))\\b`,
  'i',
);
/** "… kila siku, jumapili hapana": there is a day on which they shall not come. */
const BUT_DAY = new RegExp(
  `[\\s,]*(?:\\b(?:isipokuwa|ispokuwa|kasoro|bila|ila|sio|siyo|except|but not|not)(?:\\s+(?:siku ya|on))?\\s+(?:${DAY_NAMES})s?\\b|` +
    `\\b(?:${DAY_NAMES})s?\\s+(?:hapana|sio|siyo|usitume|no|not)\\b)`,
  'i',
);
const IS_OF = /\b(?:[ywzl]a|cha|vya|of|for)\s+$/i;
const DAILY = /^(?:siku|day|daily|asubuhi|morning|mchana|afternoon|jioni|evening|usiku|night)$/i;
/** "Kuanzia sasa kila mwisho wa mwezi niandalie …" */
const FROM_NOW_ON =
  /^(?:kuanzia|tangu|from|starting)\s+(?:sasa|leo|now|today)(?:\s+(?:on|onwards?|hivi|na kuendelea))?[\s,]+/i;
const PLANNING = new RegExp(
  wrapped`
    ^(?:
      (?:(?:u?ni)?wek(?:a|ee)|set|create|add)\s+(?:me\s+)?(?:an?\s+)?(?:reminder|k?u?kumbusho)(?=.*\b(?:kila|every|each)\s)|
      (?:u?ni)?wek(?:a|ee) (?:ratiba|utaratibu|(?:moja|nyingine)(?= [ywz]a ))|set (?:schedule|one|it up)|set\s?up(?:\s+an?)?|schedule|ratiba|
      (?:u?ni|u?tu)?pangi?[ae]
    )\b[\s,:-]*(?:ya ripoti\s+|ya\s+(?=kila))?
  `,
  'i',
);
const POLITE = new RegExp(
  `^(?:(?:${oneOf(`${COURTESY}, halafu, alafu, kisha, then, na, and, nataka, ninataka, can you, could you, i want you to, i want`)})\\b[\\s,]*)+`,
  'i',
);
const GIVES = 'niwekee, niwe napata, niwe ninapata, nipate, nipe, unipe, tupe, nipatie, unipatie, give';
const SENDS = new RegExp(
  `^(?:${verbForms('tum-, nitum-, to-, tol-, let-, nilet-, andal-')}|${oneOf(`${GIVES}, export, send, email, mail, share, print, download, pakua, fanya`)}\\b)(?:\\s+me\\b)?\\s*`,
  'i',
);
/** "Tumetumia ngapi kila mwezi?" tells what was used, and sends nothing. */
const IS_DONE = /^(?:ni|tu|a|wa|i|zi|li|ya)(?:me|li)/i;
/** "… ziende kwa Grace kwa email" */
const GOES = /\b(?:(?:z|y)?iende|yaende|zije|zifike)\s+(?:kwa|kwenye)\b/i;
/** "I want the bank balances every day at 6" */
const WANTS =
  /^(?:\W*(?:please|tafadhali)\W+)?(?:(?:i|we)(?: want| need|['’]d like| would like)|(?:na|nina|tuna)(?:taka|hitaji|omba))\b/i;
/** "…, excel kwa email yangu": nobody only asks so. */
const COMES = /\b(?:pdf|excel|xlsx|csv|whats\s?app|(?:kwa|kwenye|to|by|via)\s+(?:my\s+)?(?:e-?mail|barua pepe))\b/i;
/** "Kila siku saa 1 niambie …", but "nionyeshe safari za kila siku" is meant now. */
const SHOWS = new RegExp(`^(?:${verbForms('amb-, onyesh-, taj-, julish-')}|(?:tell|show|let)\\s+(?:me|us)\\b)`, 'i');
/** That is where they come anyway. */
const IN_CHAT =
  /[\s,]*\b(?:(?:here\s+)?(?:in|on)\s+(?:the|this)\s+chat(?:\s+is\s+(?:fine|ok(?:ay)?))?|hapa(?:hapa)?\s+kwenye\s+chat)\b/i;
const WHY = /[\s,]+(?:maa?na|kwa ?sababu|because|since|ili|so that)\s.*$/i;
/** "…, anakuja ofisini saa nane", "…, I'm meeting them at 2": what somebody does at that hour is no plan for the answer. */
const HAPPENS_THEN = new RegExp(
  wrapped`
    ,\s+(?!.*\b(?:kila|every|each)\b)(?:\p{L}+\s+){0,3}?(?:
      (?:ni|tu|a|wa)(?:na|ta|me)(?!taka|hitaji|omba|penda)\p{L}{3,}|
      (?:na|ta|me)(?:kuja|fika|kutana|ondoka|ingia|pita|pitia|safiri|subiri)|
      (?:ana|wana|tuna|nina) (?:kikao|mkutano|appointment)|
      (?:(?:am|is|are) |\p{L}+['’](?:m|s|re) )(?:here|\p{L}+ing)|
      meet|have an?(?: \p{L}+)? (?:meeting|call)
    )(?!\p{L})[^,]*$
  `,
  'iu',
);
/** "…, natafuta mbili za kupakia kesho asubuhi": what it is needed for comes then, and not the answer. */
const NEEDED_THEN =
  /,\s+(?:and\s+|na\s+)?(?:(?:ni|tu)?na(?:tafuta|hitaji|taka)|(?:i|we)(?:['’]m| am|['’]re| are)? (?:need|want|have|looking for))\s+(?!kesho|tomorrow|later|baadaye|by |on |it\b|them\b|[yzh]i[yz]o\b)(?!.*\b(?:ripoti|reports?|pdf|excel|e-?mail)\b)[^,]*$/i;
/** "… uwe unanitumia" */
const IS_TO = /[\s,]*\buwe\s+unanitumia\b/i;
/** Behind them stands what shall be done: a reminder is always for later. */
const REMINDS = /^(?:u?ni?kumbushe|remind me(?: to)?)\s+/i;
/** Without a format, only the verb tells that it shall be mailed. */
const MAILS = new RegExp(`^(?:${verbForms('tum-, nitum-')}|(?:send|email|mail)\\b)`, 'i');
/** "Email me … in excel": the verb alone names the mail. */
const BY_MAIL = /^e?mail\b/i;
/** "Magari yatakayofika kesho" and "magari mangapi" ask, but not "customers who owe us". */
const ASKS =
  /\b(?:\w*ngapi|gani|nini|lini|nani|how|what|\w+taka[a-z]o\w+)\b|(?:^|[,.;:]|\b(?:me|and|see|know))\s*\b(?:which|who)\b/i;
const JOINING =
  /^(?:na|and|with|uwe|the|kwamba|ya|saa)\s+(?=\S)|\s+(?:na|and|at|kuanzia|starting|from|on|tarehe \d+)$/i;
const FORMATS = anywhere('pdf, excel, xlsx, csv, picha, picture, png', 'gi');
const LEAST_MONEY = 1000;
/** Whoever names nothing but a format has to say of what. */
const SHORTEST_NAME = 4;

function withoutEnds(text: string): string {
  const left = tidy(
    text
      .replace(/^(?:[\s,;:]|tarehe \d+\b)+|[\s,;:]+$/gi, '')
      .replace(JOINING, '')
      .replace(JOINING, ''),
  );
  return left === text ? left : withoutEnds(left);
}

/** "Invoice ambazo hazijalipwa, kila Jumatano saa 3": nobody who names only records and an hour asks about that hour. */
function isOfRecords(rest: string): boolean {
  const { says, left } = readRequest(rest);
  return says.size > 0 && left.length === 0;
}

/** "Jtatu", "kila cku" */
const SHORTENED: readonly (readonly [RegExp, string])[] = [
  [/\bj(?:u?m)?a?(tatu|nne|tano|mosi|pili)\b/gi, 'juma$1'],
  [/\b[cs]ku\b/gi, 'siku'],
  [/\bkla\b/gi, 'kila'],
  [/\bjion\b/gi, 'jioni'],
  [/\b(?:each|every) day of the week\b/gi, 'every day'],
  [/\basbuhi\b/gi, 'asubuhi'],
  // "Daily report 7:30am: …", "set up a weekly report on Fridays … with …"
  [/^(?:set\s?up\s+)?(?:an?\s+)?daily reports?\b[\s,:]*/i, 'set schedule every day '],
  [/^(?:set\s?up\s+)?(?:an?\s+)?weekly reports?\b[\s,:]*(?:on\s+)?(?=[a-z]+days?\b)/i, 'set schedule every '],
];
/** "Mondays 8am", "on Fridays at 10", but not "trucks loaded on Mondays" */
const EACH_WEEK = new RegExp(`(?:^|(?<=[,.:;]\\s*|\\bup\\s+))(?:on\\s+)?((?:${DAY_NAMES}))s\\b`, 'gi');
/** "Salio la akaunti zote, nitumie kila Ijumaa" */
const SENT_BEHIND = new RegExp(
  `^([^,]+),\\s+(${verbForms('tum-, nitum-, let-, nilet-')}|nipe|nipatie|niambie|nionyeshe|send (?:it|them)(?: to)?(?: me)?)\\s+(?=kila|every|each)`,
  'i',
);
/** "Ijumaa zote", "siku zote" */
const ALL_DAYS = new RegExp(`\\b(?:kila\\s+)?(siku|${DAY_NAMES})\\s+zote\\b`, 'gi');
/** "Orodha ya madeni iwe inakuja kwangu kila …" */
const COMES_TO_ME =
  /^(.+?)[\s,]+(?:[iu]|li|zi|ya)we\s+(?:[iu]|li|zi|ya)na(?:kuja|nijia|nifikia|tumwa|letwa)\b(?:\s+(?:kwangu|kwetu))?/i;
/** "Can I get this every day at 6?", "naweza kupata hii kila siku?" want it, and ask nothing. */
const MAY_I =
  /^(\W*(?:(?:ok(?:ay)?|sawa|je|please|tafadhali)\W+)?)(?:(?:can|could|may) (?:i|we) (?:please )?(?:get|have|receive)|(?:na|tuna|ni|tu)(?:we)?weza ku(?:pata|pokea|tumiwa|letewa))\s+(.*?)\W*$/is;
export const asWish = (text: string): string => text.replace(MAY_I, '$1nipe $2');

const PARTS = /[.!;]\s+|,\s+(?=(?:basi|kwa hiyo|hivyo|so|therefore)\b)/i;
const SO = /^(?:basi|kwa hiyo|hivyo|so|therefore)[\s,]+/i;

/**
 * What a text wants to have again and again, or later. Of several sentences, those before the last may only say why:
 * "Tuna kikao kila wiki. Kwa hiyo kila Jumatatu nitumie …"
 */
export function planIn(text: string): AssistantAction<'manage_schedule'> | null {
  const written = SHORTENED.reduce((left, [short, whole]) => left.replace(short, whole), withHalfHours(asWish(text)))
    .replace(ALL_DAYS, 'kila $1')
    .replace(EACH_WEEK, 'every $1')
    .replace(SENT_BEHIND, '$2 $1 ')
    .replace(COMES_TO_ME, 'nitumie $1');
  const parts = written.split(PARTS);
  const last = parts.length > 1 ? planOf((parts.at(-1) ?? '').replace(SO, '')) : null;
  return last && parts.slice(0, -1).every((part) => planOf(part) === null) ? last : planOf(written);
}

/**
 * What a text wants to have again and again, or later, wherever it says so: "nitumie invoices PDF kwa email kila jumatatu
 * 8am". Null for a request that is meant now.
 */
function planOf(text: string): AssistantAction<'manage_schedule'> | null {
  const typed = text
    .replace(WHY, '')
    .replace(HAPPENS_THEN, '')
    .replace(NEEDED_THEN, '')
    .replace(IN_CHAT, '')
    .replace(IS_TO, ' nitumie')
    .replace(BUT_DAY, '')
    .replace(OF_EACH_MONTH, 'kila $1 ya mwezi')
    .trim();
  // "Nipangie ajenda ya kikao"
  if (asksToWrite(typed)) return null;
  const polite = typed.replace(POLITE, '');
  const isPlanned = [PLANNING, FROM_NOW_ON].some((form) => form.test(polite));
  const said = polite.replace(FROM_NOW_ON, '').replace(PLANNING, '');
  const each = EACH.exec(said);
  const later = LATER.exec(said.replace(each?.[0] ?? '', ' '))?.[0];
  const often = OFTEN.exec(said)?.[0];
  const beside = tidy(
    [each?.[0] ?? '', later ?? '', often ?? ''].reduce((left, part) => left.replace(part, ' '), said),
  );
  const named = clockIn(beside);
  // "Kila asubuhi saa 1"
  const clock = clockIn(`${each?.[1] ?? ''} ${beside}`);
  // "Kikao cha saa moja" only says which it is, or how long.
  const isOfThing = IS_OF.test(beside.slice(0, named ? beside.indexOf(named.said) : 0));
  const isTimed = named !== null && !isOfThing && /\d|saa/i.test(named.said);
  if (typed.endsWith('?') || !(each || later || often || isTimed)) return null;

  // "Ijumaa jioni, kila wiki"
  const weekday = /^(?:wiki|week)$/i.test(each?.[1] ?? '') ? (A_DAY.exec(beside)?.[0] ?? '') : '';
  const wish = tidy(beside.replace(named?.said ?? '', ' ').replace(weekday, ' ')).replace(/\s+(?=[,.;])/g, '');
  const wished = wish.replace(POLITE, '');
  const rest = wished.replace(REMINDS, '');
  const isQuestion = ASKS.test(rest);
  const isReminder = rest !== wished && !isQuestion;
  const isWanted =
    each !== null &&
    isTimed &&
    ([COMES, SHOWS].some((form) => form.test(rest)) ||
      (!isQuestion && (isOfRecords(rest) || [typed, wish].some((said) => WANTS.test(said)))));
  const isOrder =
    isPlanned ||
    isWanted ||
    isReminder ||
    (each !== null && GOES.test(rest)) ||
    (SENDS.test(rest) && !IS_DONE.test(rest)
      ? each !== null || !isQuestion
      : (each?.index ?? said.search(OFTEN)) === 0 && !isQuestion);
  // Money is asked about where it is ordered.
  const isOfMoney = readNamedAmounts(rest).some(({ value }) => value !== null && value >= LEAST_MONEY);
  if (!isOrder || (isOfMoney && !isReminder)) return null;
  const wanted = withoutEnds(rest.replace(SENDS, '').replace(SHOWS, ''));
  const command = BY_MAIL.test(rest) || (MAILS.test(rest) && !namesFileFormat(wanted)) ? withoutEnds(rest) : wanted;
  if (tidy(wanted.replace(FORMATS, '')).length < SHORTEST_NAME) return null;

  const time = clock ?? { hour: DEFAULT_HOUR, minute: 0 };
  const days = WEEKDAYS.filter(([name]) => new RegExp(`\\b${name}s?\\b`, 'i').test(weekday || (each?.[1] ?? '')));
  const daily = DAILY.test(each?.[1] ?? often ?? '');
  const isOfMonth = /\b(?:month|mwezi)$/i.test(each?.[1] ?? '');
  const isKnown =
    !later && !isOfMonth && !BUT_DAY.test(text) && (days.length === 1 || daily || (isPlanned && !each && !often));
  const schedule = scheduleOf({ command, daily, weekday: days[0]?.[1], ...time });
  return { kind: 'manage_schedule', operation: isKnown ? 'add' : 'refuse', schedule };
}
