import { beginsWithVerb } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isVerb } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';

/** What a clause turns down, and how. */
export interface TurnedDown {
  /**
   * "Sio ya Mwanza" may have something else in its place, "toa za Kopa" may hand them out, and "Kopa nimeongea nao" may tell
   * why he is asked about. "Kopa niachie" only leaves him out, and so does "bila Kopa", which every reader knows.
   */
  readonly way: 'denied' | 'taken off' | 'settled' | 'left out' | 'excepted';
  /** "Ya Mwanza"; empty where the whole answer is turned down: "sio hiyo", "hapana". */
  readonly out: string;
  /** What the clause asks besides: "apart from Kopa who owes us?" */
  readonly rest: string;
  /** Behind the verb may stand what is left out, too: "gharama zote usihesabu mafuta". */
  readonly next?: string;
}

const WISHES = wrapped`
  (?:
    (?:(?:ni)?na|nili(?:kuwa\s+na)?|nime|tuna|tuli)?(?:maanisha|ulizia|taka|sema)(?:\s+(?:tu|kusema|kuona))?|naomba|nipe|u?nionyeshe|
    i(?:['’]m|\s+was)?\s+(?:only\s+|just\s+)?(?:mean|meant|said|want|wanted|need|needed|asked\s+(?:for|about)|asking\s+(?:for|about))|
    bali|badala\s+yake|instead|(?:give|send|show)\s+me|(?:weka|baki[sz]h?a|keep)(?=\s+(?:[ywzl]a|the)\s)
  )
`;
const WISH = new RegExp(`^${WISHES}\\s+`, 'i');
/**
 * "Hapana nilitaka …", "sikumaanisha Twiga namaanisha Baobab": a wish begins a clause, and so does "…, sio Ngowi". "The ones
 * not working" says which ones, and turns nothing down.
 */
const CLAUSE_ENDS = new RegExp(
  wrapped`
    (?<=[,.;!?–—])\s+|\s+[–-]\s+|\s+(?=${WISHES}\s)|(?<!\b(?:every\p{L}*|all))\s+(?=(?:ila|lakini|but)\s)|
    (?<!\b(?:amba\p{L}+|that|which|who|are|is|was|were|do|does|did|but|and|na|ila|lakini|zote|yote|all)),?\s+(?=(?:na\s+|and\s+)?(?:sio|siyo|not(?!\s+(?:necessary|relevant|yet|been|paid|(?!(?:count|includ)ing)\p{L}{3,}(?:ing|ed))(?!\p{L})))\s)
  `,
  'iu',
);
const OPENING = new RegExp(
  wrapped`
    ^\W*(?:(?:
      hapana|no|nope|nah|a+h*|o+h*|mh+|samahani|sorry|boss|bosi|bwana|kaka|dada|basi|sasa|ok|sawa|ngoja|please|tafadhali|actually|
      ni|it['’]s|its(?=\s+(?:the|those|not|for|about)\s)|just|only|ila|lakini|but|na|and
    )(?!\p{L})[\s,.!–—-]*)*
  `,
  'iu',
);
const trimmed = (words: string) => words.replace(/[\s,.;!?–—-]+$/, '').trim();

export const clausesIn = (words: string): readonly string[] =>
  words
    .trim()
    .split(CLAUSE_ENDS)
    .filter((clause) => /[\p{L}\d]/u.test(clause));

/** What is meant, without "sorry" and "I meant" before it. */
export function withoutWish(clause: string): string {
  const said = clause.replace(OPENING, '').replace(WISH, '');
  return said === clause ? said : withoutWish(said);
}

const SAYS_NO = /\b(?:hapana|no|nope|nah)\b/i;
const IS_WRONG = /^(?:wrong(?:\s+\p{L}+)?|ume(?:kosea|nielewa vibaya)|(?:sio|si)\s+sahihi)$/iu;
const DENIES = new RegExp(
  wrapped`
    ^(?:
      sio|siyo|si|not|wala|(?:si(?:ku|ja)|hatuku)(?:maanisha|taka|uliz(?:i?a)|sema|omba)(?:\s+kuhusu)?|
      (?:si|hatu)(?:taki|hitaji)|i\s+(?:did|do)(?:n['’]?t|\s+not)\s+(?:mean|want|need|ask\s+(?:for|about)|say)
    )\s+(.+)$
  `,
  'i',
);
/** "Only the trucks, no trailers" */
const WITHOUT_ANY = /^\W*(?:and\s+)?no\s+(\p{L}{3,}(?:\s+\p{L}+)?)\W*$/iu;
/** "Hiyo", "all of them", "kweli": it names nothing that could be left out. */
const IS_THE_ANSWER = new RegExp(
  wrapped`
    ^(?:(?:
      hi[yz]o|hi[iz]i?|hilo|hili|hayo|haya|huyo|hao|hivyo|hapo|ile|zile|lile|yale|yule|wale|yenyewe|zote|yote|wote|
      kweli|sahihi|sawa|that|this|those|these|it|them|all|of|the|ones?|what|right|so|true|correct|bwana|boss|bosi|tu|hizo
    )\W*)+$
  `,
  'i',
);

/** "Si lilikuwa na safari?" asks for a yes, and "sio ya Kopa?" whether it is his. */
function deniedIn(clause: string, isFirst: boolean, next: string): string | null {
  if (/\?\s*$/.test(clause)) return null;
  const [, lacking] = isFirst ? [] : (WITHOUT_ANY.exec(clause) ?? []);
  if (lacking) return lacking;
  const said = trimmed(clause.replace(OPENING, ''));
  // "Hapana nilitaka safari zake", "wrong month, I meant October"
  if (WISH.test(next.replace(OPENING, '')) && (said === '' ? SAYS_NO.test(clause) : IS_WRONG.test(said))) return '';
  const out = DENIES.exec(said)?.[1];
  if (!out || (/^si\s/i.test(said) && isVerb(/^\p{L}+/u.exec(out)?.[0].toLowerCase() ?? ''))) return null;
  return IS_THE_ANSWER.test(out) ? '' : out;
}

/** What a list or a sum does with its rows: a Swahili verb that means it begins so. */
const HOLD = '(?:wek|hesab|juml|jumu|ony?esh|ongez|ingi|onek|ti[ae]|taj|let|chang)';
/** For whom, and to whom or what: "usiniwekee", "waache". */
const IT = '(?:ni|tu)?(?:mw?|mu|wa|i|ya|zi|li|ki|vi)?';
/** They may also hand out or change a record. */
const TAKE_OFF = '(?:(?:u|i|zi|wa|ya)?(?:to|ondo|ach|punguz)(?:a|e|eni)|(?:ni|tu)(?:to|ondo)lee|remove|take\\s+off)';
const EXCEPTS = /^(?:bila(?!\s+ku)|isipokuwa|ispokuwa|kasoro|minus|without|except(?:\s+for)?)\s+/i;
/** "Mbali na Kopa", "ukimtoa Twiga", "besides diesel": what stands next is left out. */
const LEAVES_NEXT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?<!(?:[iu]|zi|li|ya|yu|wa|ni)(?:[kp]o)?\s)mbali\s+na|bila\s+ku\p{L}*${HOLD}\p{L}+|
      (?:u|ni|tu|m)ki${IT}(?:to[ae]|ondoa|acha(?:na)?|ruka|tenga|sahau)(?:\s+na)?|
      (?:achana|sahau|puuza|ruka)(?!\s+na(?:zo|yo|lo|ye|o)(?!\p{L}))(?:\s+na)?|
      (?<!(?:n['’]?t|not|never)\s)(?:forget(?:\s+about)?|(?:skip|drop)(?:ping)?|(?:ignor|exclud)(?:e|ing))|(?:leav|keep|tak)(?:e|ing)?\s+out|
      besides|(?:apart|aside)\s+from|other\s+than|not\s+(?:counting|includ\p{L}+)|(?:every\p{L}*|all)\s+but|
      (?:do\s+not|don['’]?t)\s+(?:bother\s+with|worry\s+about|need|want|count|include|show|add|list|put|mix(?:\s+in)?)|
      ^(?:u|m|tu)si${IT}${HOLD}\p{L}*(?:\s+(?:na|pamoja\s+na)(?=\s))?
    )\s+(?=\S)
  `,
  'iu',
);
/** "Leave Twiga out of it", "leave the dollar ones to me" */
const LEAVES_BETWEEN =
  /^(?:leave|keep|take)\s+(.+?)\s+(?:to\s+(?:me|us|him|her|them|the\s+\p{L}+)|alone|aside|out)(?!\p{L})(?:\s+of\s+it)?/iu;
/** "Kopa niachie mimi", "latra achana nazo", "diesel can wait": what stands before it is left out. "Macha" is a name, and "sitaki akamatwe" a fear; "tulitoa" tells what was done. */
const LEAVES_BEFORE = wrapped`
  (?:pia\s+|tu\s+|basi\s+|kwanza\s+)?(?:
    (?!macha(?!\p{L})|(?:u|tu|m|ni)li\p{L}+a(?!\p{L}))(?:u|tu|m|ni)?${IT}(?:ach(?:a|e|ana|ie|ia|ilie)|ruk[ae]|puuz(?:a|e|ia|ie)|ondo(?:a|e|lee)|teng(?:a|e)|sahau)(?:ni)?|
    (?!(?:u|tu|m)litoa(?!\p{L}))(?:u|tu|m)?(?:mw?|wa|i|ya|zi|li|ki|vi)to[ae](?:ni)?|
    (?:u|m|tu)si(?!sahau|kose|ach|ruk|chelew|ku\b)\p{L}{3,}|(?:a|wa|i|zi|ya|li|ki|vi)si(?:we[pm]o|${HOLD}\p{L}*)|
    (?<!\b(?:au|ama|or)\s)hapana(?=(?:\s+(?:hapo|humo|pia))*$)|(?:si|hatu)(?:i|zi|wa|ya|m|li|ki)?(?:taki|hitaji)(?=(?:\s+ku\p{L}*(?:on|ju|sik)\p{L}*)?(?:\s+(?:pia|tu|hapo|sasa|leo))*$)|
    ha(?:i|zi|wa|ya|li|u|tu)(?:tu|ni)?(?:hus|hitajik|hesabik)\p{L}*|can\s+wait|
    (?:(?:is|are)\s+)?not\s+(?:needed|necessary|required|relevant)|
    (?:is|are|do|does)(?:n['’]?t|\s+not)\s+(?:matter|count|apply|concern|needed|relevant|interest)
  )
`;
/** "Diesel tayari ninazo", "za Mlima nishazipitia", "the border ones I have already": nobody needs to hear them. */
const IS_SETTLED = wrapped`
  (?:tayari\s+)?(?:
    (?:ni|tu)(?:me|mesha|sha|lisha|kwisha)(?:wa|i|ya|zi|li|m|mw)?
      (?:on|pat|ju|hesab|piti|maliz|angali|som|shughulik|kagu|chek|hakik|chuku|elew|fahamu|ongea|zungumz|print)\p{L}*|
    (?:ni|tu)na(?:zo|yo|lo)|(?:ni|tu)?na(?:wa|i|ya|zi|li|m)?(?:jua|fahamu)|
    (?:ni|tu)ta(?:wa|i|ya|zi|li|m)?(?:shughulik|ongea|malizana)\p{L}*|
    (?<!\b(?:do|did)\s)(?:i|we)(?:['’]ve|\s+have)?(?:\s+already)?\s+(?:know|have|got|saw|seen|checked|counted|done|spoken|talked|handled)
  )
`;
const BEHIND = new RegExp(`^(.+?)\\s+(?:(${LEAVES_BEFORE})|(${TAKE_OFF})|${IS_SETTLED})(?!\\p{L})`, 'iu');
/** "Tayari nimeona za diesel", "I know about Tunduma" */
const SETTLED_FIRST = new RegExp(
  `^(?=tayari|(?:\\S+\\s+){1,2}already\\s|i\\s+know\\s)${IS_SETTLED}\\s+(?:about\\s+)?(.+)$`,
  'iu',
);
const TAKES_OFF = new RegExp(`^${TAKE_OFF}\\s+(?:(?:pia|na|also)\\s+)?(?=\\S)`, 'iu');
/** Whoever names what shall be made of it wants it handed out: "toa invoice za Kopa PDF". */
export const HANDS_OUT = /\b(?:pdf|excel|csv|xlsx|picha|print|faili|file|whats\s?app|e-?mail)\b/i;
const ASKS_NEXT =
  /(?<!\b(?:those|ones|people))\s+(?=(?:who|what|how|which|where|jumla|nani|wengine|zingine|nyingine|mengine|(?:zi|i|wa|ya)(?:na|me|ta)?baki\p{L}*|\p{L}*ngapi)(?!\p{L}))/iu;

/** "Hao wa Kopa", "those that are paid" say which ones. */
const WHICH_ONES = String.raw`(?:[ywzl]a|of|from|in|at|for|na|and|amba\p{L}+|that|which|who|ones?|wote|zote|yote|all|(?:wa|zi|ya|li|i)(?:li|na|si)(?:o|zo|yo|lo)\p{L}*|tu|only)(?!\p{L})`;
const TELLS_OF_IT = `(?:hao|wao|huyo|yeye|hi[yz]o|hilo|hayo|they|he|she|it|that|those|these)\\s+(?!${WHICH_ONES})\\S`;
const POINTS =
  /^(?:(?:pia|na|also|kwanza|zile|wale|yale|ile|hizo|hao|hiyo|those|the|all|ones?|which|that|are|amba[zy]?o|from|in|of)\s+)+/i;
/** "Toa Umoja hao wana makubaliano", "exclude Kopa from the list" */
const BESIDE = new RegExp(
  `\\s+(?:${TELLS_OF_IT}.*|(?:kwenye|katika|kutoka|hapo|humo|in|from|on)(?:\\s+(?:hiyo|the|that|this))?\\s*(?:hesabu|jumla|orodha|list|total|sum|count)?\\W*)$`,
  'iu',
);
const partOf = (words: string) => words.replace(POINTS, '').replace(BESIDE, '');

/** "Comesa haihusiki Mbeya": whom it concerns isn't left out. */
const nextTo = (verb: string, behind: string) =>
  /^ha/i.test(verb) || /^\s*(?:kwa|kwenye|katika|for|to|in)\s/i.test(behind) ? '' : behind.trim();

/** What a clause turns down; the one `next` to it tells whether "hapana" does. */
export function turnedDownIn(clause: string, isFirst = true, next = ''): TurnedDown | null {
  const denied = deniedIn(clause, isFirst, next);
  if (denied !== null) return { way: 'denied', out: partOf(denied), rest: '' };
  const said = trimmed(clause.replace(OPENING, ''));
  const [to = '', aside] = LEAVES_BETWEEN.exec(said) ?? [];
  if (aside) return { way: 'left out', out: partOf(aside), rest: said.slice(to.length).trim() };
  const firsts = [
    ['taken off', TAKES_OFF],
    ['excepted', EXCEPTS],
    ['left out', LEAVES_NEXT],
  ] as const;
  for (const [way, form] of firsts) {
    const before = form.exec(said);
    if (!before) continue;
    const [out = '', ...asked] = said.slice(before.index + before[0].length).split(ASKS_NEXT);
    const rest = [said.slice(0, before.index), ...asked].join(' ').trim();
    return { way, out: partOf(out), rest };
  }
  const seen = SETTLED_FIRST.exec(said)?.[1];
  if (seen) return { way: 'settled', out: partOf(seen), rest: '' };
  const [all = '', out, leaves, takesOff] = BEHIND.exec(said) ?? [];
  if (!out || HANDS_OUT.test(said)) return null;
  const verb = leaves ?? takesOff;
  return {
    way: leaves ? 'left out' : takesOff ? 'taken off' : 'settled',
    out: partOf(out),
    rest: '',
    next: verb && partOf(nextTo(verb, said.slice(all.length))),
  };
}

/** "…, nimeshaongea naye", "Bima Salama handles those": why something is left out chooses nothing. */
const IS_REASON = new RegExp(
  wrapped`
    ^\W*(?:
      ${TELLS_OF_IT}|(?:boss|bosi|i|we)\s|(?:ni|tu|a|wa|i|zi|ya|li|u)(?:me|li|na|ta)(?!yo|zo|lo|ye|o)\p{L}{3,}|kwa\s+(?:sababu|kuwa)|maana|kwani|because|since|
      (?:\p{L}+\s+){2,5}(?:those|them|it|that|n(?:ao|azo|ayo)|h(?:izo|ao|ayo))\W*$
    )
  `,
  'iu',
);
export const isReason = (clause: string) =>
  IS_REASON.test(clause) &&
  !WISH.test(clause) &&
  !beginsWithVerb(clause) &&
  !clause.includes('?') &&
  !hasQuestionWord(clause);

/** "Wengine je?", "zinabaki ngapi", "the rest?": that is what is left anyway. */
const IS_LEFT = new RegExp(
  wrapped`
    ^(?:(?:
      (?:na|kuna|ni|vipi|je|nipe|naomba|nataka|(?:ni|u)?ni?onyeshe|jumla|total|yao|zao|yake|sasa|now|then|what|whats|how|much|many|about|show|give|me|
        who|which|where|are|is|there|do|does|we|have|any|the|all|of|them|hao|hizo|hayo|ile|zile|wale|yale|tu|only|just|\p{L}*ngapi|kiasi|gani|nani|zipi|wapi|(?:ya|zi|wa|i|li)ko)|
      (?:zi|i|wa|ya|li)(?:me|li|na|ta)?(?:zo|yo|o|lo)?baki\p{L}*|mengine|nyingine|zingine|lingine|wengine|mwingine|others?|ones?|rest|else|left|remain\p{L}*
    )\W*)*$
  `,
  'iu',
);
export const isWhatIsLeft = (clause: string) => IS_LEFT.test(clause.replace(OPENING, ''));

/** What a message turns down, and what it means in its place, or asks besides. */
export interface LeftOut extends TurnedDown {
  /** Empty where nothing takes its place. */
  readonly meant: string;
  /** "Fungo, sio Ngowi": what is meant is said first, and may only be limited by the other. */
  readonly isMeantFirst: boolean;
}

/** "Trips closed but not invoiced" are both. */
const IS_EXCEPTION = /^\W*(?:ila|lakini|but)\s/i;

export function leftOutIn(words: string): LeftOut | null {
  const clauses = clausesIn(words);
  const found = clauses.map((clause, at) => turnedDownIn(clause, at === 0, clauses[at + 1]));
  const at = found.findIndex((each) => each !== null);
  const down = found[at];
  if (!down) return null;
  const before = trimmed([...clauses.slice(0, at).map(withoutWish), down.rest].join(' '));
  const behind = clauses.slice(at + 1).join(' ');
  if (before && !isWhatIsLeft(before))
    return behind || (down.way === 'denied' && IS_EXCEPTION.test(clauses[at] ?? ''))
      ? null
      : { ...down, meant: before, isMeantFirst: true };
  const meant = isReason(behind) || isWhatIsLeft(behind) ? '' : withoutWish(behind);
  return { ...down, meant, isMeantFirst: false };
}
