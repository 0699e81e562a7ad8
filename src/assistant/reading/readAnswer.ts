import { atStart, oneOf } from '../language/phrases';
import { isCancelText } from './replyWords';

/** They say nothing of what is asked. */
export const COURTESY =
  'tafadhali, please, pls, plz, asante, asanteni, ahsante, shukrani, sana, thanks, thank you, kabisa, tu, basi, boss, bosi, mkuu, ' +
  'kaka, dada, ndugu, rafiki, yangu, wangu, sir, madam, haraka, upesi, sasa hivi, sasa, now, right now, asap, quickly, kindly, samahani, sorry, ' +
  'naomba, bwana, jamani, kwa sasa, for now';

const YES =
  'ndio, ndiyo, ndo, naam, yes, yeah, yep, yap, yup, ok, okay, okey, sawa, poa, haya, thibitisha, nathibitisha, nimethibitisha, confirm, ' +
  'confirmed, proceed, endelea, do it, go ahead, sahihi, correct';
/** What a yes may be for: "sawa, tuma" says it once more, "tuma laki tano" something else. */
const DONE =
  'fanya, ifanye, tuma, itume, lipa, ilipe, post, posti, weka, iweke, rekodi, irekodi, record, save, hifadhi, hamisha, transfer, ' +
  'send, pay, book, chapisha, toa, andika, iandike';
const IT =
  'hiyo, hii, hizo, hizi, hivyo, hivo, hilo, it, this, that, them, all, ni, iko, all good, vizuri, malipo, payment, muamala';
const NOT_YET =
  'subiri, subirini, usubiri, ngoja, ngojea, bado, baadaye, badae, wait, hold on, hold, one moment, moment, later, kesho, ' +
  'tomorrow, sio sasa, siyo sasa, si sasa, sio leo, siyo leo, not now, not yet, not today, kwanza, kidogo, a minute, a bit';
const NO_MORE =
  "futa, ifute, delete it, delete, ghairi, cancel, stop, acha, iache, achana nayo, sitisha, isitishe, don't, dont, do not, " +
  'never mind, nevermind, forget it, no, hapana';
const BUT = 'lakini, ila, but, however';

const GAP = String.raw`[\s,.;:!–—-]+`;
const begins = (list: string) => new RegExp(`^${oneOf(list)}(?:${GAP}|$)`, 'i');
/** In a hurry: "ndioo", "ndyo", "yesss". */
const HASTY_YES = 'n+di*y*i*o+|ye+s+|ok+|oka+y+|sawa+|po+a+';
/** Who had to be asked first. */
const AGREED =
  '(?:boss?i?|mkuu|meneja|manager|mkurugenzi|director|ceo)\\s+(?:ame|ka)(?:kubali|ruhusu|idhinisha|sema\\s+(?:sawa|ndiy?o|ok|poa))|(?:ime|ame)(?:kubaliwa|idhinishwa)|approved';
const SAYS_YES = new RegExp(`^(?:${oneOf(YES)}|${HASTY_YES}|${AGREED})(?:${GAP}|$)`, 'i');
const SAYS_NOT_YET = begins(NOT_YET);
const SAYS_NO_MORE = begins(NO_MORE);
const SAYS_BUT = begins(BUT);
const SAYS_NOTHING_NEW = new RegExp(
  `^(?:(?:${oneOf([COURTESY, YES, DONE, IT].join(','))}|${HASTY_YES})(?:${GAP}|$))*$`,
  'i',
);
const IS_POLITE = begins(COURTESY);
/** Alone, these are a yes, too. */
const GOES_ON = begins('fanya, ifanye, tuma, itume');
/** "Usifanye hivyo", "usitume". */
const FORBIDS = /^usi[a-z]{2,}\b[\s,.;:!–—-]*/i;
const STARTS_WITH_NO = atStart('no, hapana');

/** Nothing but courtesy. */
export function isPolite(words: string): boolean {
  return new RegExp(`^(?:${oneOf(COURTESY)}(?:${GAP}|$))+$`, 'i').test(words.trim());
}

export interface ReplyOpening {
  /** With which a reply begins: a yes, or the wish to wait, also behind a yes. */
  readonly says: 'yes' | 'wait' | null;
  /** What it says besides. */
  readonly rest: string;
}

/** "Ndio, lakini subiri" begins with the wish to wait, "sawa ila laki tatu" with a yes to something else. */
export function readOpening(words: string): ReplyOpening {
  let rest = words.trim();
  let says: ReplyOpening['says'] = null;
  if (STARTS_WITH_NO.test(rest) && SAYS_NOT_YET.test(rest.replace(/^\w+[\s,.]*/, ''))) {
    rest = rest.replace(/^\w+[\s,.]*/, '');
  }
  for (;;) {
    const isYes = SAYS_YES.test(rest);
    const waits = SAYS_NOT_YET.test(rest);
    const found = [SAYS_YES, SAYS_NOT_YET, ...(says ? [SAYS_BUT, IS_POLITE] : [])].find((test) => test.test(rest));
    if (!found) return { says, rest };
    says = waits ? 'wait' : (says ?? (isYes ? 'yes' : null));
    rest = rest.replace(found, '');
  }
}

/** Whether a reply says yes or no to what was asked, and nothing else; null when it says something else, too. */
export function readAnswer(words: string): 'yes' | 'no' | null {
  const { says, rest } = readOpening(words);
  if (says === 'wait') return null;
  if (isCancelText(words)) return 'no';
  const ends = [SAYS_NO_MORE, FORBIDS].find((test) => test.test(rest));
  if (ends) return SAYS_NOTHING_NEW.test(rest.replace(ends, '')) ? 'no' : null;
  return (says === 'yes' || GOES_ON.test(rest)) && SAYS_NOTHING_NEW.test(rest) ? 'yes' : null;
}
