import { createStartPhraseRegex, phrasePattern } from '../language/phrases';
import { removePoliteWords } from './removePoliteWords';
import { isCancelText } from './replyWords';

/** Polite words. They don't answer a question. */
export const POLITE_WORDS =
  'tafadhali, please, pls, plz, tnx, thx, thanx, cheers, nashukuru, ninashukuru, tunashukuru, appreciated, ubarikiwe, barikiwa, asante, asanteni, ahsante, shukrani, sana, thanks, thank you, kabisa, tu, basi, boss, bosi, mkuu, ' +
  'kaka, dada, ndugu, rafiki, yangu, wangu, sir, madam, haraka, upesi, sasa hivi, sasa, now, right now, hapo hapo, asap, quickly, kindly, samahani, sorry, ' +
  'naomba, bwana, jamani, kwa sasa, for now, oh, ooh, ah, aah, oops, pole, poleni, usumbufu, chap';

const YES =
  "that's correct, thats correct, that is correct, hiyo ni sawa, hiyo ni sahihi, all good, ndio, ndiyo, ndo, naam, yes, yeah, yep, yap, yup, y, k, sure, right, go on, go, fine, looks right, looks good, i'm sure, im sure, nina uhakika, ni sahihi, iko sahihi, ni sawa, iko sawa, ni vizuri, ni nzuri, that's fine, thats fine, that is fine, nakubali, tunakubali, nimekubali, that's right, thats right, ok, okay, okey, sawa, poa, haya, thibitisha, nathibitisha, nimethibitisha, confirm, " +
  'confirmed, proceed, endelea, tuendelee, twende, do it, go ahead, sahihi, correct, unaweza kuendelea, you may proceed, no objection, i have no objection, sina pingamizi, hakuna shida, haina shida';
/** Verbs that may follow a yes: "sawa, tuma" (OK, send it) confirms. "Tuma laki tano" (send 500,000) is a new order. */
const DONE =
  'fanya, ifanye, tuma, itume, lipa, ilipe, post, posti, weka, iweke, rekodi, irekodi, record, save, hifadhi, hamisha, transfer, ' +
  'send, pay, book, chapisha, toa, andika, iandike, ongeza, iongeze, jaza, ijaze, ingiza, topup, top up, withdraw, itoe';
const IT =
  'tena, ile, zile, na ile, na hiyo, na hii, hiyo, hii, hizo, hizi, hivyo, hivo, hilo, hili, it, this, that, them, all, is, ni, iko, all good, vizuri, malipo, payment, muamala, ' +
  'ombi, agizo, request, order, transaction';
/** Phrases after a yes that ask for no changes. */
const AS_SHOWN =
  'perfect, exactly, hasa, kama ilivyo, kama hivyo, as it is, as is, as shown, ipo sawa, zipo sawa, hakuna mabadiliko, bila mabadiliko, ' +
  'no changes, no change, umeelewa, umeelewa vizuri, kwa msaada, kwa msaada wako';
/** Phrases for several records. "Ndio yote" isn't among them, because "yote" (all of it) may mean another amount. */
const ALL_OF_THEM =
  'zote mbili, zote tatu, yote mawili, yote matatu, both, both of them, all of them, all three, to both, to all, to all three, ' +
  'to all of them, pay them, pay him, pay her, pay it, send it, mark it';
const NOT_YET =
  'nitakuambia, nitakujulisha, baada ya, subiri, subirini, usubiri, ngoja, ngojea, bado, baadaye, badae, wait, hold on, hold, one moment, moment, later, kesho, ' +
  'tomorrow, sio sasa, siyo sasa, si sasa, sio leo, siyo leo, not now, not yet, not today, kwanza, kidogo, a minute, a bit, ' +
  'sina uhakika, sina hakika, not sure, nipe muda, nipe dakika, dakika moja, dakika mbili, dakika tano, dakika chache';
const NO_MORE =
  "futa, ifute, ifutwe, isitishwe, tuache, tuiache, delete it, delete, ghairi, cancel, stop, acha, iache, achana nayo, sitisha, isitishe, don't, dont, do not, " +
  'leave it, leave that, leave that one, leave this one, forget about it, forget about that, drop, skip, skip it, skip this, skip this one, ruka, iruke, drop it, achana, potezea, ipotezee, no need, haina haja, hakuna haja, sihitaji, sitaki, nimeghairi, nimeahirisha, anza upya, tuanze upya, start over, start again, never mind, nevermind, nope, nah, scratch that, scratch it, forget it, no, hapana';
const BUT = 'lakini, lkn, ila, but, bt, however';

const GAP = String.raw`[\s,.;:!–—-]+`;
const begins = (list: string) => new RegExp(`^${phrasePattern(list)}(?:${GAP}|$)`, 'i');
/** Spellings of yes in a hurry or as spoken: "ndioo", "ndyo", "yesss", "eeh". */
const HASTY_YES = 'n+di*y*i*o+|ye+s+|ok+|oka+y+|(?:sawa)+a*|po+a+|e{2,}h*|e+n?he+|inatosha(?=[\\s,.]+(?:ndi|yes))';
/** Matches "the boss has agreed" and similar phrases, which mean yes. */
const AGREED =
  '(?:boss?i?|mkuu|meneja|manager|mkurugenzi|director|ceo|mhasibu|accountant)\\s+(?:ame|ka)(?:kubali|ruhusu|idhinisha|thibitisha|sema\\s+(?:sawa|ndiy?o|ok|poa))|(?:ime|ame)(?:kubaliwa|idhinishwa)|approved|(?:ame|wame|ka)(?:kubali|idhinisha|ruhusu)(?=[\\s,.]+(?:ndi|yes|endelea|fanya|sawa|proceed)|\\W*$)';
const SAYS_YES = new RegExp(`^(?:${phrasePattern(YES)}|${HASTY_YES}|${AGREED})(?:${GAP}|$)`, 'i');
const SAYS_NOT_YET = begins(NOT_YET);
const SAYS_NO_MORE = begins(NO_MORE);
const SAYS_BUT = begins(BUT);
/**
 * Matches replies that end in "lakini" or "but", such as "ndio lakini…" (yes, but…). The user hasn't said yet what to
 * change.
 */
const ENDS_IN_BUT = new RegExp(`\\s${phrasePattern(BUT)}(?:${GAP}${phrasePattern(POLITE_WORDS)})*[\\s.…]*$`, 'i');
const nothingBut = (...lists: readonly string[]) =>
  new RegExp(`^(?:(?:${phrasePattern(lists.join(','))}|${HASTY_YES})(?:${GAP}|$))*$`, 'i');
const SAYS_NOTHING_NEW = nothingBut(POLITE_WORDS, YES, DONE, IT);
const ONLY_YES = nothingBut(POLITE_WORDS, YES, DONE, IT, ALL_OF_THEM, AS_SHOWN);
const ONLY_ENDS = nothingBut(POLITE_WORDS, DONE, IT, NO_MORE);
/** Matches the end of "tuache kwa leo, tutafanya kesho" (let's leave it for today, we'll do it tomorrow). */
const SAYS_WHEN = nothingBut(
  POLITE_WORDS,
  IT,
  NOT_YET,
  'kwa leo, for today, tutafanya, nitafanya, we will do it, mpaka, hadi, until, till, for, wiki ijayo, next week, mwezi ujao, next month, ' +
    'jumatatu, jumanne, jumatano, alhamisi, ijumaa, jumamosi, jumapili, monday, tuesday, wednesday, thursday, friday, saturday, sunday',
);
const IS_POLITE = begins(POLITE_WORDS);
const OPENS_POLITELY = new RegExp(
  `^(?:${phrasePattern(`${POLITE_WORDS}, on second thought, on second thoughts, actually, well, oh, ah, aah, apologies, vizuri, safi, good, great, perfect, excellent`)}${GAP})+`,
  'i',
);
const ANSWERS = [SAYS_YES, SAYS_NOT_YET, SAYS_NO_MORE];
/** "Fanya" (do it) and "tuma" (send it) alone mean yes, too. */
const GOES_ON = begins('fanya, ifanye, tuma, itume');
/** Matches a prohibition, such as "usitume" (don't send). */
const FORBIDS = /^usi(?!ku\b)[a-z]{2,}\b[\s,.;:!–—-]*/i;
const STARTS_WITH_NO = createStartPhraseRegex('no, hapana');

export function hasOnlyPoliteWords(words: string): boolean {
  return new RegExp(`^(?:${phrasePattern(POLITE_WORDS)}(?:${GAP}|$))+$`, 'i').test(words.trim());
}

export interface ReplyOpening {
  /** Whether the reply begins with a yes or asks to wait. "Yes, but wait" counts as waiting. */
  readonly answer: 'yes' | 'wait' | null;
  readonly rest: string;
}

const THUMB = /\u{1F44D}\p{Emoji_Modifier}?|\u2705|\u{1F44C}/gu;

/** Reads how a reply begins. "Ndio, lakini subiri" (yes, but wait) asks to wait. */
export function readReplyOpening(words: string): ReplyOpening {
  const said = removePoliteWords(words.replace(THUMB, ' ndio ')).trim();
  if (ENDS_IN_BUT.test(said)) return { answer: 'wait', rest: '' };
  const plain = said.replace(OPENS_POLITELY, '');
  let rest = ANSWERS.some((answer) => answer.test(plain)) ? plain : said;
  let says: ReplyOpening['answer'] = null;
  if (STARTS_WITH_NO.test(rest) && SAYS_NOT_YET.test(rest.replace(/^\w+[\s,.]*/, ''))) {
    rest = rest.replace(/^\w+[\s,.]*/, '');
  }
  for (;;) {
    const isYes = SAYS_YES.test(rest);
    const waits = SAYS_NOT_YET.test(rest);
    const found = [SAYS_YES, SAYS_NOT_YET, ...(says ? [SAYS_BUT, IS_POLITE] : [])].find((test) => test.test(rest));
    if (!found) return { answer: says, rest };
    says = waits ? 'wait' : (says ?? (isYes ? 'yes' : null));
    rest = rest.replace(found, '');
  }
}

const ENDS_IT = /^(?:ghairi|cancel|sitisha|isitishe)\W*$/i;

const ENDS_LAST = /\b(?:ifutwe|isitishwe)\W*$/i;

const CALLS_OFF =
  /(?:[,.;!–—-]\s*|\bbasi\s+|^(?:hii|hiyo|hilo|this|that)\s+(?:[^,.;\d]{0,20}\s)?)(?:basi\s+|tu\s+)?(?:acha|iache|tuache|ghairi|sitisha|futa|cancel(?: it)?|leave it|forget it|never ?mind)(?:\s+(?:tu|basi|hiyo|kwanza))?\W*$|^never ?mind\s*[,.;–—-](?!.*\b(?:yes|ndio|ndiyo|go ahead|do it|book|record)\b)/i;

/** Whether the user cancels, whatever the reason: "hapana, bado wana 40m. Acha" (no, they still have 40m. Leave it). */
export function mentionsCancellation(words: string): boolean {
  return CALLS_OFF.test(removePoliteWords(words));
}

/** Matches replies that cancel because it will be done in another way: "leave it, HR will do it". */
const DOES_OTHERWISE =
  /^(?:basi\s+)?(?:acha|iache|tuache|ghairi|futa|cancel(?: it)?|stop|leave it)(?:\s+(?:tu|basi|hiyo))?[,.;–—-]\s*(?:\p{L}+\s+){0,2}?(?:(?:ni|tu|a|wa)ta(?!fadhali|yari)\p{L}{3,}|\p{L}+(?:['’]ll| will)\s)/iu;

/**
 * Whether the reply only cancels, like "usirekodi" (don't record it). "Hapana, 53,000" (no, 53,000) changes the amount
 * instead.
 */
export function isOnlyCancellation(words: string): boolean {
  if (ENDS_LAST.test(words) && ONLY_ENDS.test(words)) return true;
  const ends = [SAYS_NO_MORE, FORBIDS].find((test) => test.test(words));
  const more = ends ? words.replace(ends, '') : '';
  const isPutOff = !STARTS_WITH_NO.test(words) && SAYS_WHEN.test(more);
  return ends !== undefined && (isPutOff || SAYS_NOTHING_NEW.test(more) || ONLY_ENDS.test(more));
}

/** Whether a reply is only a yes or a no. Null if it says anything else. */
export function readYesOrNo(words: string): 'yes' | 'no' | null {
  if (mentionsCancellation(words) || DOES_OTHERWISE.test(words.trim().replace(OPENS_POLITELY, ''))) return 'no';
  const { answer, rest } = readReplyOpening(words);
  // "Subiri, ghairi" (wait, cancel) means no.
  if (answer === 'wait') return ENDS_IT.test(rest) ? 'no' : null;
  if (isCancelText(words)) return 'no';
  if (isOnlyCancellation(rest)) return 'no';
  return (answer === 'yes' || GOES_ON.test(rest)) && ONLY_YES.test(rest) ? 'yes' : null;
}
