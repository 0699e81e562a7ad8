import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import type { Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { HANDS_OUT } from './takenOff';

/** What a list or a sum does with its rows: a Swahili verb that means it begins so. */
const HOLD = '(?:wek|hesab|juml|jumu|ony?esh|ongez|ingi|onek|ti[ae]|taj|let|chang)';
/** To whom or what a Swahili verb is done: "waache", "uzitoe". "Tulitoa invoice" and "niliacha" only tell what was done. */
const IT = '(?!(?:u|tu|m|ni)li\\p{L}+a(?!\\p{L}))(?:u|tu|m|ni)?(?:ni|tu|mw?|mu|wa|i|ya|zi|li|ki|vi)?';
/** Leave, skip, ignore, forget, set aside, remove; "toa" hands out, and only "mtoe", "zitoe" take out. "Macha" is a name. */
const LEAVE = wrapped`
  (?!macha(?!\p{L}))(?:(?:${IT}(?:ach(?:a|e|ana|ie|ia|ilie)|ruk[ae]|puuz(?:a|e|ia|ie)|ondo(?:a|e|lee)|teng(?:a|e)|sahau)|
  (?!(?:u|tu|m)litoa(?!\p{L}))(?:u|tu|m)?(?:mw?|mu|wa|i|ya|zi|li|ki|vi)to[ae])(?:ni)?)
`;
/** "Mbali na Kopa", "ukimtoa Twiga", "besides diesel": what stands next is left out. */
const STANDS_BEFORE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?<!(?:[iu]|zi|li|ya|yu|wa|ni)(?:[kp]o)?\s)mbali\s+na|nje\s+ya(?=\s+(?:(?:[yz]ile|wale|yale|hizo|hao)\s+)?[ywzl]a\s)|pasipo(?:\s+na)?|bila\s+ku\p{L}*(?:hesab|jumu|juml|wek|taj|gus)\p{L}+|
      (?:u|ni|tu|m)ki(?:mw?|wa|i|ya|zi|li)?(?:to[ae]|ondoa|acha(?:na)?|ruka|tenga|sahau)(?:\s+na)?|
      (?:achana|sahau|puuza|ruka)(?!\s+na(?:zo|yo|lo|ye|o)(?!\p{L}))(?:\s+na)?|
      (?<!(?:n['’]?t|not|never)\s)(?:forget(?:\s+about)?|skip(?:ping)?|drop(?:ping)?|ignor(?:e|ing))|(?:leav|hid|exclud|keep|cut|tak)(?:e|ing)?\s+out|hid(?:e|ing)|not\s+includ\p{L}+|besides|apart\s+from|aside\s+from|other\s+than|save\s+for|never\s*mind|not\s+counting|leaving\s+(?:out|aside)|no\s+need\s+(?:for|of)|(?:do\s+not|don['’]?t)\s+(?:bother\s+with|worry\s+about|need|want|count|include|show|add|list|put|mix(?:\s+in)?)|
      ^(?:u|m|tu)si(?:zi|i|ya|wa|li|ki|vi|mw?)?${HOLD}\p{L}*(?:\s+(?:na|pamoja\s+na)(?=\s))?
    )\s+(?=\S)
  `,
  'iu',
);
/** "Sitaki akamatwe", "sitaki kukwama": what nobody wants to happen is no part of what is asked. */
const TO_HAPPEN = wrapped`
  \s+(?:ku(?!(?:i|zi|wa|ya|m)?(?:on|ju|sik|${HOLD}))\p{L}{3,}a|(?!zi(?:${HOLD}|on))(?:ni|u|tu|a|wa|i|zi|ya)(?!${HOLD})\p{L}{3,}e)(?!\p{L})
`;
/** "Kopa niachie mimi", "latra achana nazo", "diesel can wait": what stands before it is left out. */
const STANDS_BEHIND = wrapped`
  (?:pia\s+|tu\s+|basi\s+|kwanza\s+)?(?:
    ${LEAVE}|(?:u|m|tu)si(?!sahau|kose|ach|ruk|chelew|ku\b)\p{L}{3,}|(?:a|wa|i|zi|ya|li|ki|vi)si(?:we[pm]o|${HOLD}\p{L}*)|
    (?<!\b(?:au|ama|or)\s)hapana(?=(?:\s+(?:hapo|humo|pia))*$)|(?:si|hatu)(?:i|zi|wa|ya|m|li|ki)?(?:taki|hitaji)(?!${TO_HAPPEN})|
    ha(?:i|zi|wa|ya|li|u|tu)(?:tu|ni)?(?:hus|hitajik|hesabik)\p{L}*|
    (?:is|are)\s+(?:fine|ok|okay|sorted|done)|(?:(?:is|are)\s+)?not\s+(?:needed|necessary|required|relevant)|can\s+wait|(?:leave|skip|ignore|forget)\s+(?:it|them|that|those)|
    ha(?:i|zi|wa|ya|li)na\s+(?:maana|umuhimu|haja)|(?:do\s+not|don['’]?t)\s+(?:bother|worry)|
    (?:is|are|do|does)(?:n['’]?t|\s+not)\s+(?:matter|count|apply|concern|needed|relevant|interest)
  )
`;
/** "Diesel tayari ninazo", "za Mlima nishazipitia", "the border ones I have already": nobody needs to hear them. */
const IS_SETTLED = wrapped`
  (?:tayari\s+)?(?:
    (?:ni|tu)(?:me|mesha|sha|lisha|kwisha)(?:wa|i|ya|zi|li|m|mw)?
      (?:on|pat|ju|hesab|piti|maliz|angali|som|shughulik|kagu|chek|hakik|chuku|elew|fahamu|ongea|zungumz|print)\p{L}*|
    (?:ni|tu)na(?:zo|yo|lo)|(?:a|wa)na(?:zo|yo)\s+tayari|(?:ni|tu)?na(?:wa|i|ya|zi|li|m)?(?:jua|fahamu)|
    (?:ni|tu)ta(?:wa|i|ya|zi|li|m)?(?:shughulik|ongea|malizana)\p{L}*|
    (?:i|we)(?:['’]ve|\s+have)?(?:\s+already)?\s+(?:know|have|got|saw|seen|checked|counted|done|spoken|talked|handled)
  )
`;
/** "…, but not those of Kopa", "sio zile za Twiga", "neither Kopa nor Twiga". "Tyres, not diesel" says what is meant. */
const NOT_THOSE = new RegExp(
  wrapped`
    ^(?:
      neither\s+|
      not\s+(?:(?:(?:any\s+of\s+)?(?:those|the\s+ones)|any|ones)\s+|(?=(?:of|from|at|in|for|by|to|with|going)\s))(?:(?:going|heading)\s+to\s+)?|
      si(?:o|yo)?\s+(?:(?:zile|wale|yale|ile|yule|lile)\s+(?=[ywzl]a\s)|(?=(?:wa|ya|zi|i|li)li(?:o|yo|zo|lo)\p{L}*\s))
    )(?=\S)
  `,
  'iu',
);
const BEHIND = new RegExp(`^(.+?)\\s+(?:(${STANDS_BEHIND})|${IS_SETTLED})(?!\\p{L})`, 'iu');
/** "Tayari nimeona za diesel", "I know about Tunduma" */
const SEEN_ALREADY = new RegExp(`^(?=.*(?:tayari|already)|i\\s+know\\s)${IS_SETTLED}\\s+(?:about\\s+)?(.+)$`, 'iu');
const LEAVES_FIRST = new RegExp(`^\\W*${IT}(?:to|ondo|ach)(?:a|e|lee)\\s`, 'i');
/** "… ila ya Kopa na ya Jengo toa": without anything before it, that hands them out. */
const BUT_TAKEN_OUT =
  /^\W*(?:ila|lakini|but)\s+(.+?)\s+(?:(?:zi|ya|wa|i|m)?(?:to|ondo|ach)[ae]|(?:leave|take)\s+out)\W*$/iu;
const LEAVE_TO =
  /^(?:please\s+)?(?:leave|keep|take)\s+(.+?)\s+(?:to\s+(?:me|us|him|her|them|the\s+\p{L}+)|alone|aside|out)(?!\p{L})/iu;

const OPENS =
  /^[\s,.;]*(?:(?:ila|lakini|but|na|and|sasa|basi|ok|sawa|hapana|no|ngoja|please|tafadhali)(?!\p{L})[\s,]*)*/iu;
const POINTS =
  /(?<=^|\s(?:na|and)\s)(?:(?:hizo|hiyo|hao|huyo|hayo|zile|wale|yale|ile|yule|those|the(?:\s+ones)?)\s+)+/gi;
const CLAUSE_ENDS = /(?<=[,.;!?])\s+|\s+(?=(?:ila|lakini|but)\s)/i;

/** "Wengine je?", "zinabaki ngapi", "the rest?": that is what is left anyway. */
const WHAT_IS_LEFT = wrapped`
  ^(?:(?:
    (?:na|kuna|ni|vipi|je|nipe|naomba|nataka|(?:ni|u)?ni?onyeshe|jumla|total|yao|zao|yake|sasa|now|then|what|whats|how|much|many|about|show|give|me|
      who|which|where|are|is|there|do|does|we|have|any|the|all|of|them|hao|hizo|hayo|ile|zile|wale|yale|tu|only|just|\p{L}*ngapi|kiasi|gani|nani|zipi|wapi|(?:ya|zi|wa|i|li)ko)|
    (?:zi|i|wa|ya|li)(?:me|li|na|ta)?(?:zo|yo|o|lo)?baki\p{L}*|mengine|nyingine|zingine|lingine|wengine|mwingine|others?|rest|else|left|remain\p{L}*
  )\W*)*$
`;
const IS_LEFT = new RegExp(WHAT_IS_LEFT, 'iu');
const ELSE = /\s+else(?!\p{L})/iu;
const ONLY = /(?<!\p{L})(?:tu|pekee|peke yake|only|just)(?!\p{L})/iu;
const ASKS_NEXT =
  /\s+(?=(?:who|what|how|which|where|jumla|nani|wengine|zingine|nyingine|mengine|(?:zi|i|wa|ya)(?:na|me|ta)?baki\p{L}*|\p{L}*ngapi)(?!\p{L}))/iu;
/** Why it is left out: "boss handles them", "huyo ni wa boss", "nimeshazihesabu mwenyewe" */
const TELLS_WHY =
  /^\W*(?:(?:hi[yz]o|huyo|hao|hayo|hilo|they|he|she|it|that|those|i|we|boss|bosi)\s|(?:ni|tu|a|wa|i|zi)(?:me|li|na|ta)\p{L}{3,}|kwa sababu|maana|because|since)(?!.*(?:ngapi|gani|nani|\?))/iu;

/** "Bima Salama handles those", "Mariam anashughulika nao" */
const TELLS_OF_THEM =
  /^\W*(?!(?:show|give|list|send|tell|add|put|nipe|naomba|nataka|toa|weka|tuma|\p{L}*onyesh\p{L}*)\s)(?:\p{L}+\s+){2,5}(?:those|them|it|that|n(?:ao|azo|ayo)|h(?:izo|ao|ayo))\W*$/iu;
const isReason = (clause: string) =>
  TELLS_WHY.test(clause) || (TELLS_OF_THEM.test(clause) && !hasQuestionWord(clause) && !clause.includes('?'));

const asksOthers = (clause = '') => clause !== '' && IS_LEFT.test(clause.replace(OPENS, ''));

/** "Trela hazihitajiki", "drivers not needed": of each row, nobody wants to hear that. */
const NOT_NEEDED =
  /(?<!\p{L})(?:(?:si|hatu)\p{L}*hitaji|ha\p{L}+hitajik\p{L}*|not\s+(?:needed|necessary|required))\W*$/iu;
const TOLD_OF_EACH: readonly string[] = [
  'trailers',
  'drivers',
  'owners',
  'contact',
  'mail',
  'where',
  'when',
  'details',
];

const isToldOfEach = ({ says }: ReadRequest) => says.size > 0 && [...says].every((said) => TOLD_OF_EACH.includes(said));

interface Leaving {
  readonly out: string;
  /** What the same clause asks besides: "apart from Kopa who owes us?" */
  readonly rest: string;
  /** Who has seen to something wants the others; alone, it may only be told. */
  readonly isSettled: boolean;
  /** It only leaves something out of what was asked before it. */
  readonly isBehind?: true;
  /** Behind the verb may stand what is meant, too: "gharama zote usihesabu mafuta". */
  readonly next?: string;
}

/** "Comesa haihusiki Mbeya": whom it concerns isn't left out. */
const nextTo = (verb: string, behind: string) =>
  /^ha/i.test(verb) || /^\s*(?:kwa|kwenye|katika|for|to|in)\s/i.test(behind) ? '' : behind.trim();

function leavingIn(clause: string): Leaving | null {
  const said = clause.replace(OPENS, '').replace(/[\s,.;!?]+$/, '');
  const [to = '', aside] = LEAVE_TO.exec(said) ?? [];
  if (aside) return { out: aside, rest: said.slice(to.length), isSettled: false };
  const [, takenOut] = BUT_TAKEN_OUT.exec(clause) ?? [];
  if (takenOut) return { out: takenOut, rest: '', isSettled: false };
  const but = NOT_THOSE.exec(said);
  if (but) return { out: said.slice(but[0].length), rest: '', isSettled: false, isBehind: true };
  const before = STANDS_BEFORE.exec(said);
  if (before) {
    const [out = '', ...asked] = said.slice(before.index + before[0].length).split(ASKS_NEXT);
    return {
      out: out.replace(/\s+in$/i, ''),
      rest: [said.slice(0, before.index), ...asked].join(' ').trim(),
      isSettled: false,
    };
  }
  const seen = SEEN_ALREADY.exec(said)?.[1];
  if (seen) return { out: seen, rest: '', isSettled: true };
  const [all = '', out, leaves] = BEHIND.exec(said) ?? [];
  return out && !HANDS_OUT.test(said)
    ? { out, rest: '', isSettled: !leaves, next: leaves && nextTo(leaves, said.slice(all.length)) }
    : null;
}

const STATES = ['paid', 'unpaid', 'returning', 'expired', 'late'];
const PARTS: readonly string[] = [...COST_TYPES, ...PAPER_TYPES, ...TRIP_STAGES, ...STATES, 'salaries'];

/** Does it name somebody, or a part of what is asked for? */
export const namesPart = ({ says, names, plates, numbers, periods, currency, except, leftOut }: ReadRequest): boolean =>
  [names, plates, numbers, periods, except, leftOut].some(({ length }) => length > 0) ||
  currency !== undefined ||
  [...says].some((said) => PARTS.includes(said));

/** What a message asks, apart from what its answer shall do without. */
export interface AskedWithout {
  readonly asked: string;
  readonly out: string;
}

/**
 * People say in endless ways what they don't want to hear: "Kopa niachie mimi", "mbali na Twiga", "diesel tayari ninazo".
 * All of them are "bila …" behind what is asked, as every list understands it.
 */
export async function askedWithout(turn: Turn): Promise<AskedWithout | null> {
  const clauses = turn.words.split(CLAUSE_ENDS).filter((clause) => /[\p{L}\d]/u.test(clause.replace(OPENS, '')));
  const [first = '', ...others] = clauses;
  // "Ondoa za Mariam, nimeshaongea naye": what else the verb could mean, the list above tells.
  const isReasoned = isReason(others.at(-1) ?? '') && LEAVES_FIRST.test(first);
  if (isReasoned && turn.session.conversationMemory.lastAsked)
    return {
      asked: clauses
        .slice(0, -1)
        .join(' ')
        .replace(/[\s,.;!?]+$/, ''),
      out: '',
    };
  const leaving = clauses.map(leavingIn);
  if (!leaving.some(Boolean)) return null;
  // "Dereva nimempata" leaves nobody out.
  const isPart = async (words = '') => words !== '' && namesPart(await readPart(turn, words));
  const namesOne = async (words: string) => {
    const { names, plates, numbers } = await readPart(turn, words);
    return names.length + plates.length + numbers.length > 0;
  };
  const kept: string[] = [];
  const out: string[] = [];
  let isAnyUnneeded = false;
  for (const [at, clause] of clauses.entries()) {
    const found = leaving[at];
    const next = (await isPart(found?.next)) ? found?.next : undefined;
    const called = (next ?? found?.out ?? '').replace(POINTS, '');
    // "Kopa nimeongea nao, wanadaiwa ngapi?" is about him, and so may be "T 105 DYL iko wapi, Kopa nimeongea nao".
    const isMeant =
      !found?.isSettled ||
      /(?<!\p{L})(?:tayari|already)(?!\p{L})/iu.test(clause) ||
      asksOthers(clauses[at + 1]) ||
      (kept.length > 0 && !(await namesOne(kept.join(', '))));
    const isLeftOut =
      isMeant && !(found?.isBehind && kept.length === 0) && (next !== undefined || (await isPart(called)));
    const isUnneeded = found && !isLeftOut && kept.length > 0 && NOT_NEEDED.test(clause);
    if (isUnneeded && isToldOfEach(await readPart(turn, called))) {
      isAnyUnneeded = true;
      continue;
    }
    if (isLeftOut) out.push(called);
    const rest = isLeftOut ? (next ? found?.out : found?.rest) : clause;
    if (rest && !(out.length > 0 && !ONLY.test(rest) && isReason(rest))) kept.push(rest.replace(/[\s,.;!?]+$/, ''));
  }
  if (out.length === 0 && !isAnyUnneeded) return null;
  const asked = kept
    .filter((rest) => !IS_LEFT.test(rest))
    .join(', ')
    .replace(ELSE, '')
    .trim();
  // "Bima tu, latra achana nazo" says it twice.
  return { asked, out: ONLY.test(asked) ? '' : out.join(' na ') };
}

/** "… kabla sijaenda benki" is no part of what is asked. */
const REASON_BEHIND = /(?:[\s,]+(?:kabla|ili|maana|kwa sababu|before|because|since|so that)\s.*)?$/is;

export const withLeftOut = (asked: string, out: string) =>
  out ? asked.replace(REASON_BEHIND, (reason) => ` bila ${out}${reason}`).trim() : asked;
