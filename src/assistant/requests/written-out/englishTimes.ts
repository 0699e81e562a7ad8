/*
 * Rewrites spoken spans of time into plain day counts, day ranges or "this" and "last" periods, as
 * pairs of a pattern and its replacement. Some entries build on the output of earlier ones, so the
 * order counts: "past fortnight" becomes "past 2 weeks", which a later entry turns into "last 2
 * weeks". Parts of a month go through one helper that puts day numbers before the month's name.
 */
import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import type { OtherWords } from './otherWords';

/**
 * The month is only looked ahead at, so it stays in the text; without a month behind it, "early"
 * or "first week" is left alone.
 */
const OF_MONTH = String.raw`(?:\s+(?:of|in|ya|wa))?\s+(?=(?:${MONTHS})\b)`;
/**
 * "First half of December" gives "1 to 15 December": the space after the days replaces the one the
 * match took.
 */
const inMonth = (said: string, days: string): OtherWords => [
  new RegExp(String.raw`\b(?:${said})${OF_MONTH}`, 'gi'),
  `${days} `,
];

/** Times as people speak of them, most in English, in the words that `writtenPeriods.ts` reads. */
export const ENGLISH_TIMES: readonly OtherWords[] = [
  [/\bfortnight\b/gi, '2 weeks'],
  [/\b(?:year[- ]to[- ]date|ytd)\b/gi, 'this year'],
  [/\b(?:month[- ]to[- ]date|mtd)\b/gi, 'this month'],
  [/\b(?:earlier|later|sometime) (?=(?:this|last) (?:week|month|year)\b)/gi, ''],
  [/\b(?:the |this )?past week\b/gi, 'last 7 days'],
  [/\b(?:the |this )?past month\b/gi, 'last 30 days'],
  [/\b(?:the )?(?:previous|prior|preceding) (?=(?:week|month|year)\b)/gi, 'last '],
  [/\b(last|past) (?:few|several|couple of) days\b/gi, '$1 7 days'],
  [/\bsiku chache (?=zilizopita\b|[yz]a nyuma\b)/gi, 'siku 7 '],
  [/\b(last|past) couple of (?=(?:weeks|months)\b)/gi, '$1 2 '],
  [/\b(last|past) (?:few|several) (?=(?:weeks|months)\b)/gi, '$1 3 '],
  [/\b(?:last|past) (?=2 weeks\b)/gi, 'last '],
  // "Over the last two weeks", "during December", but "over 30 days"
  [/\b(?:during|throughout|in the course of)\b/gi, 'in'],
  [/\b(?:over|across) (?=(?:the )?(?:last|past|this|whole|entire|previous|christmas|weekend)\b)/gi, 'in '],
  inMonth('(?:the )?first half|nusu ya kwanza', '1 to 15'),
  inMonth('(?:the )?(?:second|last|other) half|nusu ya (?:pili|mwisho)', '16 to 31'),
  inMonth('(?:the )?first week', '1 to 7'),
  inMonth('(?:the )?second week|wiki ya pili', '8 to 14'),
  inMonth('(?:the )?third week|wiki ya tatu', '15 to 21'),
  inMonth('(?:the )?(?:fourth|last) week', '22 to 31'),
  inMonth('early', '1 to 10'),
  inMonth('mid(?:dle)?-?|the middle|katikati', '11 to 20'),
  inMonth('late(?! in)', '21 to 31'),
];
