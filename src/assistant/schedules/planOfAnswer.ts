/*
 * Turns words that only say when something shall come into a plan for the answer that stands above
 * them. onlyWhen reduces the message to its day and hour, answerAbove finds a title for what was
 * last handed out, and the two are joined into one sentence that planIn can read and answerRequest
 * can carry out. Nothing is saved here. With no title to go by, whoever may plan is asked to name
 * the report. saysNotWhat also serves planChange.ts, which gives it what is left of a change
 * without its day and hour.
 */
import { COURTESY } from '@/assistant/reading/yes-no/readAnswer';
import { roleAllowsAction } from '../actions/roleGate';
import { fileOf } from '../exports/fileOf';
import { anywhere, oneOf, tidy } from '../language/phrases';
import { verbForms } from '../reading/verbStems';
import { answerRequest } from '../requests/answerRequest';
import { readRequest } from '../requests/readRequest';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { clockIn } from './clockIn';
import { asWish, planIn } from './planIn';
import { WEEKDAYS } from './scheduleRequest';

const DAY = `(?:siku\\s+ya\\s+)?(?:${WEEKDAYS.map(([name]) => name).join('|')})s?`;
const PART_OF_DAY = 'asubuhi|morning|mchana|afternoon|jioni|evening|usiku|night';
/** "Kila wiki jumatano", "every morning" */
const HOW_OFTEN = new RegExp(
  `\\b(?:(?:kila|every|each)\\s+(?:(?:wiki|week)[\\s,]+(?:on\\s+)?)?(?:${DAY}|siku|day|${PART_OF_DAY}|wiki|week|(?:mwisho\\s+wa\\s+)?mwezi|month(?:[ -]end)?)|daily|weekly|monthly)\\b`,
  'i',
);
/** "Nitumiwe", "ije", "iwe inanijia", "nikumbushe", "fanya hivyo": it shall come, and nothing says what. */
const COMES = new RegExp(
  `\\b(?:${verbForms('tum-, let-, pat-, fik-, fany-, wek-, kumbush-, onyesh-, pang-')}|` +
    '(?:[iu]|li|zi|ya)?(?:na|ta)?(?:ni|tu)?(?:kuja|jie|jia|je|we)\\b|' +
    `${oneOf('nipe, unipe, send, email, mail, get, give, show, remind, set, set up, put, do, make, come, comes, coming, repeat, schedule')}\\b)`,
  'gi',
);
const SAYS_NOT_WHAT = anywhere(
  `${COURTESY}, hii, hiyo, hizi, hizo, hilo, hili, haya, hayo, hivi, hivyo, hivo, hivyo hivyo, this, that, these, those, it, them, the same, ` +
    'list, lista, orodha, ripoti, report, taarifa, reminder, kumbusho, ukumbusho, ratiba, file, faili, yenyewe, zenyewe, automatically, ' +
    'by itself, moja kwa moja, tena, pia, vilevile, too, also, again, halafu, alafu, kisha, then, nataka, ninataka, nahitaji, i, want, need, would like, ' +
    'kwangu, kwetu, me, us, to, with, for, of, a, an, the, on, at, in, na, and, ya, za, kwa, as, by, before, kabla, ' +
    'kila, every, each, siku, only, pekee, muda uleule, muda ule ule, saa ileile, saa ile ile, time, badala yake, instead, ' +
    'bora, afadhali, heri, actually, rather, better, wait, is, would be',
  'gi',
);
/**
 * SAYS_NOT_WHAT has no file formats, so onlyWhen takes these out itself before it calls
 * saysNotWhat.
 */
const WAYS = anywhere('via, email, e-mail, mail, barua pepe, pdf, excel, csv, whatsapp', 'gi');

/** "Jumapili hapana" */
const LEAVES_OUT = /(?<!\p{L})(?:hapana|no|not|si[oy]*|usi\p{L}+|bila|except|but)(?!\p{L})/iu;

/** Nothing is left but that it shall come, and perhaps that it shall be otherwise than before. */
export function saysNotWhat(words: string): boolean {
  const rest = words.replace(COMES, ' ').replace(SAYS_NOT_WHAT, ' ');
  const { says, left } = readRequest(rest);
  // A digit left over may be a number that means something, and a "no" leaves something out, so
  // either counts as content. The rest must give readRequest nothing it knows and nothing it
  // doesn't.
  return !/\d/.test(rest) && !LEAVES_OUT.test(rest) && says.size + left.length === 0;
}

const SENDS = /^\W*(?:(?:naomba|tafadhali|please)\s+)*(?:u?nitumie|tuma|send(?:\s+me)?|e?mail(?:\s+me)?)\s+/i;
const BY_MAIL = /\b(?:e-?mail|barua pepe)\b/i;
const FORMAT = /\b(?:pdf|excel|csv)\b/i;
const WHICH = 'Sijaweka ratiba: taja ripoti yenyewe, mfano "Kila jumatatu 8:00 nitumie invoice ambazo hazijalipwa".';

/** "Iwe inakuja yenyewe kila ijumaa saa 10 jioni": when it shall come, where the words say nothing else. */
function onlyWhen(words: string): string | null {
  const [often = ''] = HOW_OFTEN.exec(words) ?? [];
  // The hour is looked for only beside the rhythm. From "every evening at 7" the clock is read
  // without "evening", but both go into the result, where planIn reads them together again.
  const beside = words.replace(often, ' ');
  const clock = clockIn(beside)?.said ?? '';
  const rest = beside.replace(clock, ' ');
  // A rhythm alone isn't enough: "kila ijumaa" has no verb of coming and gives null, as does a
  // text that ends in a question mark.
  const isWish = often !== '' && !words.trim().endsWith('?') && rest.replace(COMES, '') !== rest;
  return isWish && saysNotWhat(rest.replace(WAYS, ' ')) ? tidy(`${often} ${clock}`) : null;
}

/** The list that was told last, or the file that was asked for, the same way as it went out. */
function answerAbove({ handsOut, lastDataSnapshot, conversationMemory }: AssistantSession, words: string) {
  if (handsOut?.isOlder) return undefined;
  // A mailed file is wrapped in email_file; what it holds decides where the title comes from.
  const file = handsOut?.kind === 'email_file' ? handsOut.file : handsOut;
  const isOfShown = file?.kind === 'rows' || file?.kind === 'export_shown';
  const isListed = file && file.kind !== 'rows' && file.kind !== 'voucher' && fileOf(file, 'pdf') !== null;
  // Shown rows go by the title of their snapshot, other files by the command that asked for them.
  const title = isOfShown ? lastDataSnapshot?.title : isListed && conversationMemory.lastUserCommand;
  if (!title) return undefined;
  const [format = ''] = FORMAT.exec(words) ?? [];
  const isMailed = !BY_MAIL.test(title) && (BY_MAIL.test(words) || handsOut?.kind === 'email_file');
  // The caller puts its own "nitumie" before the title, so a verb of sending at its start goes:
  // "nitumie invoices" becomes "invoices", and then "kila ijumaa nitumie invoices".
  return tidy(`${title.replace(SENDS, '')} ${format} ${isMailed ? 'kwa email' : ''}`);
}

/** When a plan is due, nobody knows which answer stood above it: it is kept by the title of that list. */
export async function planAnswerAbove(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  const words = asWish(turn.words);
  const when = isAnythingOpen(session) ? null : onlyWhen(words);
  if (when === null) return null;
  const title = answerAbove(session, words);
  // Without a title, "ripoti" fills the gap so that planIn still yields an action for the role
  // check; that sentence is answered only where the role may not plan.
  const named = `${when} nitumie ${title ?? 'ripoti'}`;
  const plan = planIn(named);
  if (!plan) return null;
  const mayPlan = roleAllowsAction(options.userContext, plan).allowed;
  return title || !mayPlan ? answerRequest({ ...turn, words: named }) : { message: WHICH, session };
}
