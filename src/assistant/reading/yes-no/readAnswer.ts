import { atStart, oneOf } from '@/assistant/language/phrases';
import { isInHaste } from '@/assistant/language/spelling';
import { withoutPoliteness } from '@/assistant/reading/left-out/withoutPoliteness';
import { withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { remembered } from '@/core/text/remembered';
import { wrapped } from '@/core/text/wrapped';
import { isCancelText } from './replyWords';

/** They say nothing of what is asked. */
export const COURTESY =
  'tafadhali, please, pls, plz, tnx, thx, thanx, cheers, nashukuru, ninashukuru, tunashukuru, appreciated, ubarikiwe, barikiwa, asante, asanteni, ahsante, shukrani, sana, thanks, thank you, kabisa, tu, basi, boss, bosi, mkuu, ' +
  'kaka, dada, ndugu, rafiki, yangu, wangu, sir, madam, haraka, upesi, sasa hivi, sasa, now, right now, hapo hapo, asap, quickly, kindly, samahani, sorry, ' +
  'naomba, bwana, bana, jamani, kwa sasa, for now, then, oh, ooh, ah, aah, oops, pole, poleni';

const YES =
  "that's correct, thats correct, that's the one, that is the one, that is correct, hiyo ni sawa, hiyo ni sahihi, all good, ndio, ndiyo, ndo, naam, yes, yeah, yep, yap, yup, y, k, sure, right, go on, go, fine, looks right, looks good, i'm sure, im sure, nina uhakika, ni sahihi, iko sahihi, ni sawa, iko sawa, ni vizuri, ni nzuri, that's fine, thats fine, that is fine, nakubali, tunakubali, nimekubali, that's right, thats right, ok, okay, okey, sawa, poa, haya, thibitisha, nathibitisha, nimethibitisha, confirm, " +
  'confirmed, proceed, endelea, tuendelee, twende, do it, go ahead, sahihi, correct, unaweza kuendelea, you may proceed, no objection, i have no objection, sina pingamizi, hakuna shida, haina shida, ' +
  'absolutely, certainly, of course, bila shaka, very well, exactly, ndivyo, ndivyo ilivyo, hivyo hivyo, good to go, all set, inakubalika, naona iko sawa, looks perfect';
/** What a yes may be for: "sawa, tuma" says it once more, "tuma laki tano" something else. */
const DONE =
  'fanya, ifanye, tuma, itume, lipa, ilipe, post, posti, weka, iweke, rekodi, irekodi, record, save, hifadhi, hamisha, transfer, ' +
  "do, do so, do that, let's do it, let's go, submit, approve, pitisha, ipitishe, ipeleke, " +
  'send, pay, book, close, settle, funga, chapisha, toa, andika, iandike, ongeza, iongeze, sajili, register, add, create, jaza, ijaze, ingiza, topup, top up, withdraw, itoe';
const IT =
  'tena, ile, zile, na ile, na hiyo, na hii, hiyo hiyo, hii hii, that one, this one, hiyo, hii, hizo, hizi, hivyo, hivo, hilo, hili, it, this, that, the one, them, all, is, ni, iko, all good, vizuri, malipo, payment, payments, muamala, ' +
  'ombi, agizo, request, order, transaction';
/** Behind a yes, they say that nothing is to be changed. */
const AS_SHOWN =
  'perfect, exactly, hasa, kama ilivyo, kama hivyo, as it is, as is, as shown, ipo sawa, zipo sawa, hakuna mabadiliko, bila mabadiliko, ' +
  'no changes, no change, umeelewa, umeelewa vizuri, kwa msaada, kwa msaada wako, ' +
  "complete, it's complete, imekamilika, kamili, done, that will do, that will be all, that's all, everything is there, as you have it, " +
  'yote yapo, kila kitu kipo, ndio yote, hakuna tatizo, nimeridhika, nina hakika, i am sure, nilimaanisha hiyo, that is what i meant';
/** Of several records; "ndio yote" may be another amount. */
const ALL_OF_THEM =
  'zote mbili, zote tatu, hizo mbili, hizo tatu, yote mawili, yote matatu, the two, the three, both, both of them, all of them, all three, to both, to all, to all three, ' +
  'to all of them, pay them, pay him, pay her, pay it, send it, mark it';
const NOT_YET =
  'nitakuambia, nitakujulisha, baada ya, subiri, ngoja, bado, baadaye, baadae, badaye, badae, wait, hang on, bear with me, give me a moment, give me a minute, give me a sec, hold on, hold, one moment, moment, sec, a sec, one sec, just a sec, a second, one second, just a second, brb, later, kesho, ' +
  'tomorrow, sio sasa, siyo sasa, si sasa, sio leo, siyo leo, not now, not yet, not today, kwanza, kidogo, a minute, a bit, ' +
  'sina uhakika, sina hakika, not sure, nipe muda, nipe dakika, dakika moja, dakika mbili, dakika tano, dakika chache';
const NO_MORE =
  "futa, ifute, ifutwe, isitishwe, tuache, tuiache, delete it, delete, ghairi, cancel, stop, acha, iache, achana nayo, sitisha, isitishe, don't, dont, do not, " +
  'leave it, leave that, leave that one, leave this one, tuachane, tuachane nayo, forget about it, forget about that, drop, skip, skip it, skip this, skip this one, ruka, iruke, drop it, achana, potezea, ipotezee, no need, haina haja, hakuna haja, sihitaji, sitaki, nimeghairi, nimeahirisha, sigusi, siigusi, sitagusa, sitaigusa, siweki, siiweki, siandiki, siiandiki, siingizi, siiingizi, anza upya, tuanze upya, start over, start again, never mind, nevermind, nope, nah, scratch that, scratch it, forget it, no, hapana';
const BUT = 'lakini, lkn, ila, but, bt, however';

const GAP = String.raw`[\s,.;:!–—-]+`;
const begins = (list: string) => new RegExp(`^${oneOf(list)}(?:${GAP}|$)`, 'i');
/** "Ndio limalize", "sawa zilipwe", "ndio msajili" */
const DONE_TO_IT =
  '(?:tu|u)?(?:(?:i|li|zi|ya)(?:(?:lip|maliz|wek|fany|hamish|andik|ongez|jaz|ingiz|fung|pelek)(?:e|we)|malizi[ew]+|(?:tum|rekodi)(?:e|we)?)|' +
  '(?:m|mu|mw|wa)(?:sajili(?:we)?|(?:andikish|ongez|wek|ingiz|andik)(?:e|we)))';
/** In a hurry, or as it is spoken: "ndioo", "ndyo", "yesss", "eeh". */
const HASTY_YES =
  'n+di*y*i*o+|ye+s+|ya+h+|ok+|oka+y+|(?:sawa)+a*|po+a+|e{2,}h*|e+n?he+|inatosha(?=[\\s,.]+(?:ndi|yes))';
/** Who had to be asked first. */
const AGREED =
  '(?:boss?i?|mkuu|meneja|manager|mkurugenzi|director|ceo|mhasibu|accountant)\\s+(?:ame|ka)(?:kubali|ruhusu|idhinisha|thibitisha|sema\\s+(?:sawa|ndiy?o|ok|poa))|(?:ime|ame)(?:kubaliwa|kubalika|idhinishwa)|approved|(?:ame|wame|ka)(?:kubali|idhinisha|ruhusu)(?=[\\s,.]+(?:ndi|yes|endelea|fanya|sawa|proceed)|\\W*$)';
const SAYS_YES = new RegExp(`^(?:${oneOf(YES)}|${HASTY_YES}|${AGREED})(?:${GAP}|$)`, 'i');
/** "Hold this one back", "keep it for now", "iweke pembeni" */
const SET_ASIDE = [
  String.raw`(?:then\s+)?hold\s+(?:(?:it|this|that)(?:\s+one)?|back|off|on)(?:\s+(?:back|off|for now|on))*`,
  String.raw`(?:keep|put|leave|park)\s+(?:it|this|that)(?:\s+one)?\s+(?:aside|for now|pending|there|on hold)`,
  String.raw`(?:hiyo|hii|hilo|that|this|it)(?:\s+one)?\s+(?:baaday?e|badae|later)`,
  wrapped`
    (?:i|tu|tui)?ach[ae]\s+kwanza|park\s+(?:it|this|that)|
    (?:i|li)?(?:weke|weka|ache|kae)\s+(?:pembeni|hapo|pending|kiporo)|(?:tu|u)?(?:i|li)shikili[ae]|pending
  `,
].join('|');
/** "Tusubiri", "nangojea" */
const WE_WAIT = '(?:u|tu(?:na)?|ni(?:na)?|na)?(?:m|wa|i)?(?:subiri|ngoj[ae]+)(?:ni)?';
/** "Usitume bado" */
const NOT_DONE_YET = String.raw`usi(?!ku\b)[a-z]{3,}\s+(?:bado|kwanza)|(?:don['’]?t|do not)\s+[a-z]+\s+(?:it\s+)?yet|${SET_ASIDE}|${WE_WAIT}`;
const SAYS_NOT_YET = new RegExp(`^(?:${NOT_DONE_YET}|${oneOf(NOT_YET)})(?:${GAP}|$)`, 'i');
/** "Basi sitoi", "then we won't send it" */
const WE_DONT =
  "(?:si|hatu)(?:ta)?(?:i|li|zi)?(?:to|lip|tum|wek|rekod|hamish|ongez|andik)[ai]|(?:i|we) (?:won['’]?t|will not)(?: (?:do|pay|take|send|withdraw|record|book))?";
const SAYS_NO_MORE = new RegExp(`^(?:${oneOf(NO_MORE)}|${WE_DONT})(?:${GAP}|$)`, 'i');
const SAYS_BUT = begins(BUT);
const nothingBut = (...lists: readonly string[]) =>
  new RegExp(`^(?:(?:${oneOf(lists.join(','))}|${HASTY_YES}|${DONE_TO_IT})(?:${GAP}|$))*$`, 'i');
const SAYS_NOTHING_NEW = nothingBut(COURTESY, YES, DONE, IT);
const ONLY_YES = nothingBut(COURTESY, YES, DONE, IT, ALL_OF_THEM, AS_SHOWN);
/** "Achana na hii ya pili": the one that is open */
const THIS_ONE = 'ya pili, ya tatu, ya mwisho, the second, the second one, the last one, second one, last one';
const ONLY_ENDS = nothingBut(COURTESY, DONE, IT, NO_MORE, THIS_ONE);
/** "Tuache kwa leo, tutafanya kesho", "tuache mpaka ijumaa" */
const SAYS_WHEN = nothingBut(
  COURTESY,
  IT,
  NOT_YET,
  'jioni, mchana, asubuhi, usiku, tonight, morning, afternoon, evening, this, in, the, kwa leo, for today, tutafanya, nitafanya, we will do it, mpaka, hadi, until, till, for, wiki ijayo, next week, mwezi ujao, next month, ' +
    'jumatatu, jumanne, jumatano, alhamisi, ijumaa, jumamosi, jumapili, monday, tuesday, wednesday, thursday, friday, saturday, sunday',
);
const IS_POLITE = begins(COURTESY);
const OPENS_POLITELY = new RegExp(
  `^(?:${oneOf(`${COURTESY}, hebu, ebu, on second thought, on second thoughts, actually, well, oh, ah, aah, au, or, mh, mhh, mmh, hm, hmm, apologies, vizuri, safi, good, great, perfect, excellent`)}${GAP})+`,
  'i',
);

/** "Great, put that in a PDF": what stands before an order or an answer, and is neither. */
export const withoutPraise = (words: string) => words.trim().replace(OPENS_POLITELY, '');

const ANSWERS = [SAYS_YES, SAYS_NOT_YET, SAYS_NO_MORE];
/** Alone, these are a yes, too. */
const GOES_ON = begins(
  "fanya, ifanye, tuma, itume, do, do so, do that, let's do it, submit, approve, pitisha, ipitishe, ipeleke",
);
/** "Usifanye hivyo", "usitume", "isitumwe"; "usigawe" only says how, and "usijali" nothing. */
const FORBIDS = new RegExp(
  wrapped`
    ^(?:(?:tu|i|zi)si(?=(?:tum|lip|rekod|andik|wek|fany|endele|ingi)[a-z]*\W*$)|usi)
    (?!ku\b|gaw|chambu|changany|gus|badil|sahau|chele|jali|ogop|ongez|punguz)[a-z]{2,}\b[\s,.;:!–—-]*
  `,
  'i',
);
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

const THUMB = /\u{1F44D}\p{Emoji_Modifier}?|\u2705|\u{1F44C}/gu;

/** "K Banda ni nani?" names somebody. */
const INITIAL = /^[KY]\s+\p{Lu}\p{Ll}/u;

const KNOWN = [...new Set([COURTESY, YES, DONE, IT, ALL_OF_THEM, AS_SHOWN, NOT_YET, NO_MORE].join().split(/[\s,]+/))];
const SHORTEST = 3;

/** The word of an answer that somebody has typed; undefined where it is none, or may be several. */
const answerWord = remembered((said: string): string | undefined => {
  // "Ops" is an account, and no "oops".
  const typed = withoutShortForms(said);
  if (typed !== said || KNOWN.includes(typed) || typed.length < SHORTEST) return KNOWN.find((known) => known === typed);
  const near = KNOWN.filter((known) => isInHaste(typed, known)).toSorted((one, other) => one.length - other.length);
  return near[0]?.length === near[1]?.length ? undefined : near[0];
});

/** "Ndo hvyo", "bas ndio weka hyo" as it was meant: beside a word that no answer has, it stays as it was typed. */
function asAnswer(words: string): string {
  const meant = new Map<string, string>();
  for (const [typed] of words.toLowerCase().matchAll(/[\p{L}'’]+|\d/gu)) {
    const word = answerWord(typed);
    if (!word) return words;
    meant.set(typed, word);
  }
  return words.replace(/[\p{L}'’]+/gu, (typed) => {
    const word = meant.get(typed.toLowerCase()) ?? typed;
    return word === typed.toLowerCase() ? typed : word;
  });
}

/** "Ndio, lakini subiri" begins with the wish to wait, "sawa ila laki tatu" with a yes to something else. */
export function readOpening(typed: string): ReplyOpening {
  if (INITIAL.test(typed)) return { says: null, rest: typed };
  const words = asAnswer(typed);
  const said = withoutPoliteness(words.replace(THUMB, ' ndio ')).trim();
  const plain = said.replace(OPENS_POLITELY, '');
  let rest = ANSWERS.some((answer) => answer.test(plain)) ? plain : said;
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

const ENDS_IT = /^(?:ghairi|cancel|sitisha|isitishe)\W*$/i;

/** "Hiyo topup ifutwe" */
const ENDS_LAST = /\b(?:ifutwe|isitishwe)\W*$/i;

const CALLS_OFF = new RegExp(
  wrapped`
    (?:
      [,.;!–—-]\s*|\bbasi\s+|^(?:(?:ok(?:ay)?|sawa|[ao]+h+|kumbe)\s+)+|
      ^(?:hii|hiyo|hilo|this|that)\s+(?:[^,.;\d]{0,20}\s)?|^(?=(?:haina|hakuna|hamna) haja|no need)
    )(?:basi\s+|tu\s+)?
    (?:
      acha|iache|tuache|achana nayo|ghairi|sitisha|futa|cancel(?: it)?|leave it|let it go|drop it|forget it|never ?mind|
      (?:haina|hakuna|hamna) haja|no need|(?<=basi\s)tusi(?:i|zi)?(?:andik|rekod|wek|ingiz)e
    )(?:\s+(?:tu|basi|hiyo|tena|then|so))?
    \W*$|^never ?mind\s*[,.;–—-](?!.*\b(?:yes|ndio|ndiyo|go ahead|do it|book|record)\b)
  `,
  'i',
);

const NO_AND_WHY = String.raw`^(?:hapana|no|nah|nope)[\s,.;–—-]+`;
/** "Nitaifanya", "we'll pay it", but no "nitawalipia" */
const DONE_LATER = wrapped`
  (?:
    (?:ni?|tu|a|wa)ta(?:i|li|zi|ya)?(?:fany|rekod|lip|andik|ingiz|wek|tum|maliz)(?!i?ia)\p{L}*|
    (?:i|we)(?:['’]ll| will) (?:(?:re)?do|pay|record|book|send|post|finish)(?: (?:it|that|this))?
  )(?!\p{L})
`;
/** "No, not today" refuses, "not today" alone waits. */
const NOT_TODAY = new RegExp(String.raw`${NO_AND_WHY}(?:not|siy?o|si)\s+(?:today|leo)\W*$`, 'iu');
/** "Hapana, nitaifanya kesho", "hapana, mteja kasema atalipa kesho", but no "hapana, kesho", which may be its day. */
const NOT_BEFORE = new RegExp(String.raw`${NO_AND_WHY}(?:[^\d,.;]*\s)?${DONE_LATER}\s+(?<when>\S.*)$`, 'iu');
/** "Hapana, bosi atalipa mwenyewe" */
const OTHERS_DO_IT = new RegExp(
  String.raw`${NO_AND_WHY}[^\d]*(?:(?:a|wa)(?:ta|me|na)\p{L}{3,}\s+m?wenyewe|(?:will|has|have|['’]ll)\s[^\d]*(?:him|her|them)sel(?:f|ves))\W*$`,
  'iu',
);

/** "Hapana, bado wana 40m. Acha": whatever the reason, nothing shall be done. */
export function callsOff(words: string): boolean {
  const plain = withoutPoliteness(words);
  const said = plain.trim().replace(OPENS_POLITELY, '');
  const { when = '' } = NOT_BEFORE.exec(said)?.groups ?? {};
  return (
    CALLS_OFF.test(plain) ||
    [OTHERS_DO_IT, NOT_TODAY].some((test) => test.test(said)) ||
    (when !== '' && SAYS_WHEN.test(when))
  );
}

/** "Basi acha, nitatumia benki kesho", "sikuona. Basi acha nitamtumia jioni": it is done in another way. */
const DOES_OTHERWISE = new RegExp(
  wrapped`
    (?:^|^(?!.*(?<!\p{L})(?:yes|nd[iy]+o|weka|post\p{L}*|lipa|rekodi|andika|book|record|endelea)(?!\p{L}))[^\d]*[,.;!]\s+)
    (?:(?:basi|ok(?:ay)?|sawa|so)\s+)*
    (?:acha|iache|tuache|ghairi|futa|cancel(?: it)?|stop|leave it|let it go|drop it)(?:\s+(?:tu|basi|hiyo|then))?
    (?:[,.;–—-]\s*(?:\p{L}+\s+){0,2}?|\s+(?=(?:ni|tu)ta|(?:i|we|he|she)(?:['’]ll| will)\s))
    (?:(?:ni|tu|a|wa)ta(?!fadhali|yari)\p{L}{3,}|\p{L}+(?:['’]ll| will|\s+gets)\s)
  `,
  'iu',
);

export const doesOtherwise = (words: string) => DOES_OTHERWISE.test(words.trim().replace(OPENS_POLITELY, ''));

/** "Usirekodi", "tuache mpaka ijumaa", but no "hapana, 53,000" and no "acha T 105 DYL". */
export function onlyEnds(words: string): boolean {
  if (ENDS_LAST.test(words) && ONLY_ENDS.test(words)) return true;
  const ends = [SAYS_NO_MORE, FORBIDS].find((test) => test.test(words));
  const more = ends ? words.replace(ends, '') : '';
  const isForLater = !STARTS_WITH_NO.test(words) && SAYS_WHEN.test(more);
  return ends !== undefined && (isForLater || SAYS_NOTHING_NEW.test(more) || ONLY_ENDS.test(more));
}

/** "Hapana sio wa gari, ni ofisi tu" turns down a part of it, and says what is meant. */
const PUTS_PART_RIGHT =
  /^\W*(?:hapana|no|nope)[\s,.;–—-]+(?:sio|siyo|si|not)\s+(?!(?:leo|sasa|kesho|now|today|yet|lazima)\b)[^,.;]+[,.;–—]+\s*(?:ni|it['’]?s|just|only|[ywzl]a|for)\s+\p{L}{3}/iu;

/** Whether a reply says yes or no to what was asked, and nothing else; null when it says something else, too. */
export function readAnswer(typed: string): 'yes' | 'no' | null {
  const words = asAnswer(typed);
  if (callsOff(words) || doesOtherwise(words)) return 'no';
  const { says, rest } = readOpening(words);
  // "Subiri, ghairi"
  if (says === 'wait') return ENDS_IT.test(rest) ? 'no' : null;
  if (PUTS_PART_RIGHT.test(words)) return null;
  if (isCancelText(words)) return 'no';
  if (onlyEnds(rest)) return 'no';
  return (says === 'yes' || GOES_ON.test(rest)) && ONLY_YES.test(rest) ? 'yes' : null;
}

/** "Usiandike mpaka nipate risiti", "Saidi alete risiti kwanza", "kiasi sina uhakika", "nimeambiwa tusubiri", "swift haijafika" */
const PUTS_OFF = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu)(?:na)?(?:m|wa|i)?(?:subiri|ngoj[ae]+)|(?:told|asked|have|has|want|wants) (?:(?:me|us) )?to wait|
      ha(?:i|zi|ja|wa)ja(?:fika|ingia|ja)|
      (?:usi(?!ku)\p{L}{3,}|(?:don['’]?t|do not)\s+\p{L}+(?:\s+(?:it|that|this))?)\s+
      (?:bado|kwanza|mpaka|hadi|kabla|until|till|before|yet)|(?:sina|hatuna)\s+(?:uhakika|hakika)|(?:si|hatu)jui|
      (?:si|hatu)(?:ja)?(?:i|zi)?on[ia]\s+(?:hela|pesa|fedha|malipo|bado)|not sure|
      (?:
        nataka|lazima|(?:i|we) (?:want|need|have) to|let (?!me)\p{L}+ (?!pay|give|send|take|put|add)\p{L}+|
        (?:ni|(?:a|wa)(?!lip|pew|pat|to[el]|chuku|tum|wek|ongez|hamish))(?!me|li|na)\p{L}{3,}e(?!\p{L})
      )\s[^\d,.;]*(?:kwanza|first)|(?:ni|tu)(?:po|ko) (?:kwenye|katika|kwa) (?:simu|kikao|mkutano)|
      (?:i['’]?m|i am) (?:on (?:a|the) (?:call|phone)|in a meeting)|
      ^(?:dakika [\p{L}\d]+|(?:a|one|two|five|\d+) min(?:ute)?s?)$
    )(?!\p{L})
  `,
  'iu',
);
/** "Nitathibitisha kesho", "natafuta risiti", "let me find the slip": whoever does something first changes nothing yet. */
const DOES_FIRST = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni?ta|tuta|ni?na|na|tuna)(?:ku|m|wa|i|li)?
      (?:rudi|ambi|julish|thibitish|kuja|endele|tafut|angali|uliz|pigi|hakiki|kagu|chec?k|fikiri)\p{L}*|
      (?:
        (?:(?:i|we)(?:['’]ll| will)|^will|let me)\s+(?:(?:just|first|quickly)\s+)?(?:
          be back|come back|get back|let you know|continue|confirm|check|ask|verify|see|call|find|look|search|think|
          talk
        )|^(?:checking|looking for|asking|calling|confirming)
      )
    )(?!\p{L})
  `,
  'iu',
);
/** "Nitamwambia Elisha alipe kesho", "ntamtuma mtu akalipie", "I'll ask her to pay it": somebody else will do it. */
const OTHERS_WILL = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni?|tu)ta(?:mw?|wa|ongea|ongelea)\p{L}*\s(?:\p{L}+\s+){0,3}?(?:a|wa)(?:ka)?(?:i|li|zi|m)?(?:lip|fany|maliz|shughulik|peleke|nunu|tum)\p{L}*e|
      (?:i|we)(?:['’]ll|\s+will)\s+(?:tell|ask|get|have|send|let)\s+(?:\p{L}+\s+){1,3}?
      (?:to\s+)?(?:pay|do|settle|sort|handle|finish|buy|send)
    )(?!\p{L})
  `,
  'iu',
);
const WE_DO =
  /(?<!\p{L})(?:(?:ni?|tu)ta(?!fadhali|yari|shukuru)\p{L}{3,}|(?:(?:i|we)(?:['’]ll| will)|let(?:['’]?s| us))\s+\p{L}+(?:\s+(?:it|that|this))?)(?!\p{L})/iu;
/** "Nitaconfirm baadae", "let's do it next week, thanks": whatever it is. But no "the rest I'll pay tomorrow" */
export function doesLater(clause: string): boolean {
  const when = clause.replace(WE_DO, ' ').trim();
  return when !== '' && when !== clause.trim() && SAYS_WHEN.test(when);
}

/** "Nimeshaiweka jana nadhani", "I already entered it": whoever says so has to look first. */
const IN_BOOKS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu)(?:me|li)sha(?:i|zi|li)?(?:wek|rekodi|ingiz|andik)\p{L}+|
      (?:i|zi|li)(?:me|li)sha(?:wek|rekodi|ingiz|andik)wa|
      (?:(?:i|we)(?:['’]ve| have)?|was|is|has been) already (?:entered|recorded|booked|posted)
    )(?!\p{L})
  `,
  'iu',
);
export const tellsInBooks = (clause: string) => IN_BOOKS.test(clause);

/** Does a clause wait, or tell what is done before or later? Its day is then none of the money's. */
export function putsOff(clause: string): boolean {
  const { says, rest } = readOpening(clause);
  return (
    says === 'wait' || [PUTS_OFF, DOES_FIRST, OTHERS_WILL, IN_BOOKS].some((test) => test.test(rest)) || doesLater(rest)
  );
}
