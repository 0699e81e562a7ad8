import { isTown } from '@/assistant/answers/logistics/places';
import { literally } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import type { PartyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { orderWordAt } from '@/assistant/money/order-frame/orderWords';
import type { Open } from '@/assistant/money/talk/heldDrafts';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, isWeekday } from '@/assistant/reading/amounts-days/readReplyDate';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { isOrdinaryWord, isWorkOfCompanies } from '@/assistant/reading/ordinaryWords';
import { mayBePurpose, purposeIn, tellsStory } from '@/assistant/reading/words-left/mayBePurpose';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { namePlacesIn, tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { NOTES } from './namesNoted';
import { labelWith } from './swappedNames';

type Summary = Pick<Open<JsonRecord>, 'draft' | 'isWaiting'>;

const noteOf = ({ draft }: Summary) => NOTES.map((field) => fieldText(draft[field])).find(Boolean) ?? '';

/** "Ya chai", "kwa ajili ya …", "kununua …", "alinunua godoro" */
const SAYS_WHAT_FOR =
  /^(?:(?:ni|ilikuwa|it was|its|it's)\s+)?(?:ya|za|wa|kwa ajili ya|for|ku(?!toka|wenda)[a-z]{4,}|(?:ni|a|tu|wa)(?:me|li)(?:nunu|kodi|lipi)[a-z]+)\s+\p{L}{3}/iu;

const AGREES = /[,.;]\s*(?:ndi[yi]?o|yes|sawa|ok(?:ay)?|poa)\W*$/i;

/** "… za courier", "ni ya wageni", "for the guards" */
const INTRODUCES = /(?:^|\s)(?:[yzwl]a|cha|kwa ajili ya|for)\s+$/i;

/** Does a word before it say that a part of a reply is what the money is for? */
export function isIntroduced(purpose: string, reply: string): boolean {
  return purpose !== '' && INTRODUCES.test(reply.slice(0, Math.max(0, reply.indexOf(purpose))));
}

/** "Andika ni deni la septemba", "and mention it is for the Tunduma office" */
const ASKS_TO_NOTE = new RegExp(
  wrapped`
    ^(?:(?:na|and|pia|also|please|tafadhali)\s+)*(?:
      (?:andika|taja|ongeza|mention|write|say|add|note)\s+(?:(?:kuwa|kwamba|that)\s+)?
      (?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:(?:for|[yz]a)\s+)?|
      (?:andika|taja|mention|write|note)\s+(?:for|[yz]a|kwa ajili ya)\s+
    )(?=\p{L}{3})
  `,
  'iu',
);

/** "Andika 'rambirambi Urio' tu": just these words. */
const QUOTED =
  /^(?:(?:na|and|pia|also|please|tafadhali|naomba|just)\s+)*(?:u?(?:andik|wek)[ae]|iwe|write|put|say|note)\s+["'‘’“](\S.*\S)["'’”](?:\s+(?:tu|only|pekee))?\W*$/i;

/** "Ya nini? Ni chakula cha wageni", "nilisahau kusema ni za nini. Ni za sare": whoever asks himself tells it. */
const ASKS_HIMSELF = new RegExp(
  wrapped`
    ^(?:na\s+)?(?:
      (?:(?:i|(?:nili|nime)sahau)\s+)?(?:forgot to say|kusema|kuandika)\s+(?:ni\s+)?
      (?:[yz]a nini|what (?:it['’]?s|it (?:is|was)) for)[\s.,;:]+|(?:[yz]a nini|what for|for what)\s*\?+\s*
    )(?:ni\s+|it['’]?s\s+)?(?:[yz]a\s+|for\s+)?(?=\p{L}{3})
  `,
  'iu',
);
const withoutAsking = (reply: string) => reply.replace(ASKS_TO_NOTE, '').replace(ASKS_HIMSELF, '');

/** "It is T 919 DBP, put that in the note too" */
const IN_NOTE = new RegExp(
  wrapped`
    ^(?:(?:ni|it['’]?s|it is)\s+)?(\S.*?)[\s,.;]+(?:(?:na|and)\s+)?(?:i?wek[ae]|i?andik[ae]|put|add|write)\s+
    (?:(?:that|it|this|hiyo|hilo)\s+)?(?:in|on|to|kwenye|katika)\s+(?:the\s+)?(?:notes?|maelezo|description)
    (?:\s+(?:too|also|as well|pia))?\W*$
  `,
  'i',
);

/** "Andika renewal T 504 DWS kwenye maelezo" */
const INTO_NOTE = new RegExp(
  wrapped`
    ^(?:(?:na|and|pia|also|please|tafadhali)\s+)*(?:i?wek[ae]|i?andik[ae]|taja|put|add|write)\s+(?:pia\s+)?(\S.*?)
    \s+(?:in|on|to|kwenye|katika)\s+(?:the\s+)?(?:notes?|maelezo|description)(?:\s+(?:too|also|as well|pia))?\W*$
  `,
  'i',
);

const IN_QUOTES = /^["'‘’“](.*)["'’”]$/;

/** "Andika pia", "write that" */
const WRITES_MORE =
  /^(?:(?:na|and|pia|also|please|tafadhali)\s+)*(?:andika|taja|mention|write|note)\s+(?:(?:pia|also|hapo|kuwa|kwamba|that)\s+)*(?=\p{L}{3})/iu;
const SAYS_THAT = /\s(?:kuwa|kwamba|that)\s/i;
const SAYS_ALSO = /\s(?:pia|also)\s/i;
/** "Risiti italetwa ijumaa" */
const TELLS_OF_OTHERS = /^\S+\s.*(?<!\p{L})(?:a|wa|i|zi|ya|li|ki|vi|u)(?:me|li|na|ta)\p{L}{2,}/iu;

/** "Amepokea Neema", "received by Neema": who has taken the money moves none. */
const WHO_HAS_IT =
  /(?<!\p{L})(?:(?:a|wa|ka)(?:me|li)?(?:i|zi)?(?:poke|chuku)\p{L}+|(?:i|zi)(?:me|li)(?:pokele|chukuli)wa na|received)(?!\p{L})/iu;

/** "Andika pia risiti italetwa ijumaa", "write that the boss knows": what somebody does is no money to be recorded. */
function writtenBesides(reply: string, draft: JsonRecord): string {
  const [opening = ''] = WRITES_MORE.exec(reply) ?? [];
  const said = reply.slice(opening.length);
  const hasIt = WHO_HAS_IT.test(said);
  if (
    !opening ||
    movesMoney(said.replace(WHO_HAS_IT, ' ')) ||
    readNamedAmounts(said).length + invoiceRefsIn(said).length > 0
  )
    return '';
  // "Andika pia latra" below a cost of a truck is another cost.
  const isGoods =
    SAYS_ALSO.test(opening) &&
    !('expenseName' in draft) &&
    mayBePurpose(said) &&
    said.split(/\s+/).some(isOrdinaryWord);
  return isGoods || hasIt || SAYS_THAT.test(opening) || TELLS_OF_OTHERS.test(said) ? said : '';
}

/** "Add a note", "weka na" before the note itself */
const ONLY_OPENS =
  /^(?:(?:na|and|pia|also|please|tafadhali|naomba|just|add|ongeze?a|i?weka|put|i?andika|write|an?|to|the|my|kwenye|hapo)(?:\s+|$))*$/i;

/** "Maelezo yawe …", "no, note: …", "sababu: …": it takes the place of what was noted. */
const TAKES_PLACE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|ya)we|(?:i|ya)?(?:andikwe|someke|seme)|badil\p{L}*|rekebish\p{L}*|sahihi\p{L}*|change|edit|fix|correct|
      replace|should|hapana|no|siy?o|not|reason|sababu|purpose|kusudi
    )(?!\p{L})
  `,
  'iu',
);
const IN_PLACE_OR_ALONE = /(?<!\p{L})(?:badala ya|instead(?: of)?|(?:tu|only|pekee)\W*$)(?!\p{L})/iu;

/** "Iwe 600k, maelezo: …" */
const OTHER_CLAUSE = /(?<!(?<!\p{L})(?:hapana|no|nope))[,.;]\s+/iu;

function isNotedInstead(reply: string, note: string): boolean {
  const [opening = ''] = reply.slice(0, reply.lastIndexOf(note)).split(OTHER_CLAUSE).slice(-1);
  return TAKES_PLACE.test(opening) || IN_PLACE_OR_ALONE.test(note);
}

/** "Note: …" joins what the money is for, unless the reply says that it takes its place. */
export function joinedNotes(now: JsonRecord, before: JsonRecord, reply: string): JsonRecord {
  const { note } = readNote(reply);
  if (note === null || isNotedInstead(reply, note)) return {};
  const joined = NOTES.flatMap((field) => {
    const [was, is] = [before, now].map((draft) => fieldText(draft[field]));
    return was && is && !was.includes(is) && !is.includes(was) ? [[field, `${was}, ${is}`]] : [];
  });
  return Object.fromEntries(joined);
}

/** "Sababu ibadilishe: matairi ya pikipiki", "the reason is tea for guests" */
const REASON_IS = new RegExp(
  wrapped`
    ^(?:badili\p{L}*\s+)?(?:the\s+)?(?:sababu|lengo|kusudi|reason|purpose)(?:\s+yake)?
    (?:\s+i?badil\p{L}+|\s+(?:is|ni|sio|siyo|si)\s+(?:wrong|makosa|sahihi|hiyo))?(?:
      \s*[:,–-]\s*|
      \s+
      (?:ni|iwe|is|it was|ilikuwa|should (?:be|read|say)|to|i?andik(?:a|e|we)|isomeke|iseme|iwekwe|weka|write|put)
      \s+|(?<=[,:]\s*)(?:ni|iwe|it was|it['’]?s|ilikuwa)\s+
    )+(?:[yz]a\s+|for\s+)?(?!(?:wrong|not|sio|siyo|makosa)(?!\p{L}))(?=\p{L}{3})
  `,
  'iu',
);

/** "Jina andika Hospital": what it is booked as */
const CALLED =
  /^(?:the\s+)?(?:jina|name)(?:\s+(?:lake|yake|la gharama))?\s+(?:(?:i|li)?andik(?:a|e|we)|(?:i|li)itwe|should (?:read|say)|write)\s+(\p{L}.*)$/iu;
/** "Isomeke rent ya Q4", "write it as puncture" */
const READS =
  /^(?:(?:na|and|please|tafadhali)\s+)*(?:(?:i|li)(?:someke|andikwe|ite|itwe)|(?:call|name)\s+it|(?:write|put)\s+it\s+(?:down\s+)?as)\s+(\p{L}.*)$/iu;

/** "Isiitwe family support, andika msiba" */
const NOT_CALLED =
  /^(?:(?:i|li)si(?:itwe|andikwe|someke)|don['’]?t call it)\s+[^,.;]+[,.;]\s*(?:(?:i?andik(?:a|e|we)|ii?t(?:e|we)|weka|iwe|ni|bali|call it|write)\s+)?(\p{L}.*)$/iu;

/** "Iite msiba badala ya family support" */
const IN_PLACE_OF = /[\s,]+(?:badala ya|instead of|(?:na\s+|and\s+)?(?:siy?o|not))\s+\p{L}.*$/iu;

function nameSaid(reply: string): string {
  const said = withoutOnly(reply).replace(IN_PLACE_OF, '');
  const [, called = ''] = CALLED.exec(said) ?? [];
  const written = withoutReason((READS.exec(said) ?? NOT_CALLED.exec(said))?.[1] ?? '');
  const isName = mayBePurpose(written) && dayPlacesIn(written).length + readNamedAmounts(written).length === 0;
  return called || (isName ? written : '');
}
const saysName = (reply: string) => nameSaid(reply) !== '';

export function asksToNote(reply: string): boolean {
  if ([QUOTED, IN_NOTE, INTO_NOTE, REASON_IS].some((asks) => asks.test(reply)) || saysName(reply)) return true;
  const said = withoutAsking(reply);
  return said !== reply && mayBePurpose(said) && dayPlacesIn(said).length === 0 && readNamedAmounts(said).length === 0;
}

/** "Hizo ni fedha za bati" */
const TELLS_MONEY = new RegExp(
  wrapped`
    ^(?:(?:hii|hizo|hizi|hiyo|hayo|it|that|this|those|zote|yote)\s+)?
    (?:(?:ni|ilikuwa|zilikuwa|is|was|are)|(?<=it|that)['’]s)\s+(?:fedha|hela|pesa|money|gharama|malipo)\s+
    (?:kwa ajili ya|[yz]a|for)\s+(?=\p{L}{3})
  `,
  'iu',
);

/** What a whole sentence says that money is for. */
export const purposeTold = (sentence: string) => purposeIn(sentence.trim().replace(TELLS_MONEY, ''));

/** "Toner ya printer, auditor anataka maelezo kamili" notes only the toner. */
function withoutReason(written: string): string {
  const parts = written.split(/(?<=[,.;])\s+/);
  const end = parts.findIndex((part, at) => at > 0 && tellsStory(part));
  return end < 0
    ? written
    : parts
        .slice(0, end)
        .join(' ')
        .replace(/[,.;]$/, '');
}

const WRITES =
  /^(?:(?:tafadhali|please|just)\s+)?(?:i?andik(?:[ae]|we)|isomeke|write)\s+(?:(?:vizuri|hivi|sababu)\s*:?\s+)?/i;
/** "Ada ya shule", "weekly share ya owners" */
const NAMES_GOODS = /^\p{L}{3,}(?:\s+\p{L}{3,})?\s+(?:[yzlw]a|cha|vya|of|for)\s+\p{L}{3}/u;

/** "Msaada wa familia", but "msaada wa kutuma pesa" asks for help. */
const GIVES_SUPPORT = /^(?:msaada|support)\s+(?:wa|kwa|for|to)\s+(?!ku|jinsi|namna|haraka|wako)\p{L}{3}/iu;

/** "Mgao wa wamiliki", "trip allowance for the new drivers", but not "unpaid insurance" */
export function beginsWithGoods(reply: string): boolean {
  if (GIVES_SUPPORT.test(reply)) return true;
  const [thing = ''] = reply.trim().split(/[\s,.]+(?:[yzlw]a|cha|vya|of|for)\s/i);
  const words = thing.split(/\s+/);
  const isPlain = words.length <= MOST_OF_THING && words.every((word) => orderWordAt(word, 0) === null);
  return isOrdinaryWord(words[0] ?? '') || (isPlain && isOrdinaryWord(words.at(-1) ?? ''));
}
const MOST_OF_THING = 3;

/** "Faini za magari Tunduma" were paid there, and out of no till of that town. */
export const isCostAt = (reply: string) =>
  /^\p{L}+(?:\s+\p{L}+)+$/u.test(reply) &&
  NAMES_GOODS.test(reply) &&
  beginsWithGoods(reply) &&
  isTown(reply.split(/\s+/).at(-1) ?? '') &&
  !/(?<!\p{L})(?:[yzlw]a|kwa|from|kutoka|toka|of|petty|cash)\s+\p{L}+$/iu.test(reply);

const GOODS = String.raw`\p{L}{3,}(?:\s+(?:[yzwl]a|cha|vya|of|for)\s+\p{L}{3,}){0,2}`;
const LISTS_GOODS = new RegExp(String.raw`^${GOODS}(?:\s*,\s*${GOODS})*(?:\s+(?:na|and)\s+|\s*,\s*)${GOODS}$`, 'u');

/** "School fees" */
const NAMES_COST = /^\p{L}{3,}\s+(\p{L}{3,})$/u;

/** Whether that is so is seen with the names of the records. */
function mayListGoods(reply: string): boolean {
  const said = reply.trim().replace(IT_IS, '');
  const [, cost = ''] = NAMES_COST.exec(said) ?? [];
  return isOrdinaryWord(cost) || [LISTS_GOODS, NAMES_GOODS].some((goods) => goods.test(said));
}

/** "Stempu na bahasha", "uniform za walinzi", where no record is called so. */
function listsGoods(reply: string, names: PartyNames): boolean {
  const words = reply.split(/[\s,]+/).filter((word) => !/^(?:na|and|[yzwl]a|cha|vya|of|for|the)$/i.test(word));
  const isPlain = (word: string) =>
    (orderWordAt(word, 0) === null || /^owners$/i.test(word)) && !tellsDeed(word) && !isWeekday(word) && !isTown(word);
  return (
    mayListGoods(reply) &&
    namePlacesIn(reply, names.customers).length === 0 &&
    piecesIn(reply, names).every(({ is }) => is !== 'party') &&
    words.every((word) => isOrdinaryWord(word) || isPlain(word))
  );
}

/** "Change to house rent", "no, house rent": what it was for gives way to other goods. */
const INSTEAD = new RegExp(
  wrapped`
    ^(?:
      (?:hapana|no|nope)[\s,.]+(?:(?:ni|its|it['’]s|it is|iwe)\s+)?|
      (?:badili\p{L}*|change)\s+(?:(?:it|that|hiyo)\s+)?(?:iwe|kuwa|to|into)\s+|(?:iwe|make it)\s+
    )(?:[yz]a\s+|for\s+)?(?=\p{L}{3})
  `,
  'iu',
);
const maySayInstead = (reply: string) => INSTEAD.test(reply) && reply.split(/\s+/).some(isOrdinaryWord);

export function noteInstead(reply: string, open: Summary, names: PartyNames | undefined): string | null {
  const { draft } = open;
  if (!names || !(noteOf(open) || draft.expenseName) || draft.mode === 'pay') return null;
  const said = withoutOnly(reply.replace(INSTEAD, ''));
  const isGoods = maySayInstead(reply) && !namesCompanies(said);
  const isFree = piecesIn(said, names).every(({ is }) => is !== 'party') && mayBePurpose(said) && !tellsStory(said);
  return isGoods && isFree && dayPlacesIn(said).length + readNamedAmounts(said).length === 0
    ? `${'expenseName' in draft ? 'expense name' : NOTE_IS} ${said}`
    : null;
}

const withoutOnly = (reply: string) => reply.replace(/\s+(?:tu|only|pekee)\W*$/i, '');

/** "Hiyo ni ya miezi miwili" says more of what it is for. */
const OF_TIME = new RegExp(
  wrapped`
    ^(?:(?:hiyo|hii|hizo|it|that|this)\s+)?(?:(?:ni|is|was|ilikuwa)\s+)?(?:[yz]a|for)\s+(
      (?:miezi|wiki|siku|robo|months?|weeks?|days?|(?:\d+|two|three|four|six)\s+(?:months|weeks|days)|q[1-4])
      (?!\p{L}).*
    )$
  `,
  'iu',
);
/** "Ya T 403 DGH", where no truck has a place of its own: whose fuel it is */
const OF_TRUCK =
  /^(?:(?:hiyo|hii|it|that)\s+)?(?:(?:ni|is|was|ilikuwa)\s+)?(?:[yzl]a|for)\s+(?:(?:gari|lori|truck)\s+)?(T \d{3} [A-Z]{3})\W*$/u;
const IT_IS = /^(?:(?:hiyo|hii|hizo|it|that|this)\s+)?(?:ni|is|was|ilikuwa)\s+(?=\p{L}{3,}\s+[yz]a\s)/iu;

/** "Mizani na Ulinzi" are two who get money. */
const namesCompanies = (reply: string) => {
  const words = reply.trim().split(/[\s,]+(?:(?:na|and)\s+)?/i);
  return words.length > 1 && words.every(isWorkOfCompanies);
};
const OF_MONEY = /^(?:deposit|refund|advance|rejesho|amana)$/i;

/** "Simu inaita" keeps somebody busy, and costs nothing. */
const HAPPENS_NOW = /^\p{L}+\s+(?:i|zi|li|u)na\p{L}{2,}a$/iu;

const LAUGHS = /[\s,.]+(?:lol|haha\w*|hehe\w*)\W*$/i;

/** "Mpaka Clearing Agents ndiyo": whom the summary has already, the money isn't for. */
function repeatsName(reply: string, draft: JsonRecord): boolean {
  const labels = Object.keys(draft).filter((field) => field.endsWith('Label'));
  return labels.some((field) => {
    const label = fieldText(draft[field]).toLowerCase();
    return label !== '' && reply.trim().toLowerCase().startsWith(label);
  });
}

const STEM = 4;
/** "Not tyres" is about the note "tyre guy". */
function sharesWord(note: string, denied: string): boolean {
  const stems = (text: string) => (text.toLowerCase().match(/\p{L}{4,}/gu) ?? []).map((word) => word.slice(0, STEM));
  return note.toLowerCase().includes(denied.toLowerCase()) || stems(denied).some((stem) => stems(note).includes(stem));
}

/** "Hospital sio ada" below "school fees": where goods are denied, only the note can be meant, but no part of a name. One of several may be. */
const deniesOnlyThing = (note: string, denied: string, draft: JsonRecord) =>
  /^\p{L}+(?:\s\p{L}+)?$/u.test(note) &&
  denied.split(/\s+/).some(isOrdinaryWord) &&
  !denied.split(/\s+/).some(isWorkOfCompanies) &&
  !labelWith(draft, denied) &&
  !('expenseName' in draft);

/** The note as a whole: nothing joins the one that was there. */
const NOTE_IS = 'maelezo yawe';

/** May what nobody has called a note be one? Only where the summary has none yet. */
export function mayBeNoted(remark: string, open: Summary): boolean {
  return asNote(remark, open) !== null || (noteOf(open) === '' && NAMES_GOODS.test(remark));
}

/**
 * A reply that only says what the money of a summary is for: "chakula cha mafundi" where it has no note yet, and "sio
 * stempu, ni ya courier" where it says something else.
 */
export function asNote(reply: string, open: Summary, names?: PartyNames): string | null {
  const { draft, isWaiting } = open;
  const [, quoted] = QUOTED.exec(reply) ?? [];
  if (!isWaiting) return null;
  const before = noteOf(open);
  const { note, rest } = readNote(reply);
  if (note !== null) {
    const label = isNotedInstead(reply, note) ? NOTE_IS : 'maelezo';
    return before && ONLY_OPENS.test(rest) ? `${label} ${note}` : null;
  }
  // "Simu imeisha, ndio" agrees to what is shown.
  if (repeatsName(reply, draft) || (AGREES.test(reply) && !SAYS_WHAT_FOR.test(reply))) return null;
  if (quoted) return `${NOTE_IS} ${quoted}`;
  if (REASON_IS.test(reply)) return `${NOTE_IS} ${purposeIn(withoutOnly(reply).replace(REASON_IS, ''))}`;
  const called = nameSaid(reply);
  // "Jina andika Pendo Tarimo" is whose it is.
  if (called && names && piecesIn(called, names).some(({ is }) => is === 'party')) return null;
  if (called) return `${'expenseName' in draft ? 'expense name' : NOTE_IS} ${called}`;
  const [, added] = IN_NOTE.exec(reply) ?? INTO_NOTE.exec(reply) ?? [];
  if (added) return `${NOTE_IS} ${[before, purposeIn(added.replace(IN_QUOTES, '$1'))].filter(Boolean).join(', ')}`;
  // "Ya miezi yote" is no note of a cost that is booked by the month.
  if ('expenseName' in draft && /^(?:ni\s+)?ya\s+miezi\s/i.test(reply)) return null;
  const [, time] = OF_TIME.exec(reply) ?? [];
  if (time && before && !('expenseName' in draft)) return `${NOTE_IS} ${before}, ${time}`;
  const [, truck] = OF_TRUCK.exec(reply) ?? [];
  if (truck && !('expenseName' in draft || 'invoiceId' in draft))
    return `${NOTE_IS} ${before ? `${before} ya ` : ''}${truck}`;
  const { denied, meant } = readCorrection(reply.replace(LAUGHS, ''));
  const isOther = denied !== '' && (sharesWord(before, denied) || deniesOnlyThing(before, denied, draft));
  // "Ni petty cash Dar, sio hii ya mafuta"
  if (isOther && names && namePlacesIn(meant, names.account).length > 0) return null;
  // "Hii ilikuwa jumatatu, na ni ya chuo sio shule" says more.
  if (isOther && /[,.;]\s/.test(meant)) return null;
  if (hasQuestionWord(isOther ? meant : withoutAsking(reply))) return null;
  if (asksToNote(reply)) {
    return `${NOTE_IS} ${[before, purposeIn(withoutAsking(reply))].filter(Boolean).join(', ')}`;
  }
  const besides = writtenBesides(reply, draft);
  if (besides) return `${NOTE_IS} ${[before, besides].filter(Boolean).join(', ')}`;
  // "Andika ada ya muhula wa pili"
  const written = withoutReason(reply.replace(WRITES, ''));
  if (WRITES.test(reply) && NAMES_GOODS.test(written) && mayBePurpose(written)) return `${NOTE_IS} ${written}`;
  const saysGoods =
    (beginsWithGoods(reply) && !namesCompanies(reply)) ||
    SAYS_WHAT_FOR.test(reply) ||
    names?.purposes.has(normalizeAssistantText(reply)) ||
    (names !== undefined && listsGoods(reply.trim().replace(IT_IS, ''), names));
  // "Chai na vitafunwa", where the note is "chai"
  const isMore = before !== '' && new RegExp(`^${literally(before)}\\s+(?:na|[yzwl]a|cha|for|of)\\s`, 'i').test(reply);
  // "Ni salary ya mlinzi" names no account: it is what was to be noted.
  const [thing = ''] = reply.replace(IT_IS, '').split(/\s+/);
  const isThing = IT_IS.test(reply) && !('expenseName' in draft) && (isOrdinaryWord(thing) || OF_MONEY.test(thing));
  const isFirst = isMore || isThing || (before === '' && denied === '' && saysGoods);
  // "Mpasho? Namaanisha posho": the other words of the note stay.
  const other = purposeIn(meant.replace(/^(?:sababu|lengo|kusudi|reason|purpose)\s+/i, ''));
  // "Farm harvest, not rent" is all of it where that was "shop rent"; of "ada ya shule" only the last word is another.
  const isOneOfThem = new RegExp(`(?<!\\p{L})(?:[yzwl]a|cha|vya|na|of|for|and)\\s+${literally(denied)}`, 'iu');
  // "Ada ya chuo, sio shule" says the whole note again, and so does "sio nauli ni chakula cha mafundi".
  const isWhole =
    !before.toLowerCase().includes(denied.toLowerCase()) ||
    (other.includes(' ') && !isOneOfThem.test(before)) ||
    (NAMES_GOODS.test(other) && before.toLowerCase().startsWith(denied.toLowerCase())) ||
    (other.includes(' ') && before.toLowerCase().startsWith(other.toLowerCase().split(' ')[0] ?? ''));
  const put = () => (isWhole ? other : before.replace(new RegExp(literally(denied), 'i'), () => other));
  const purpose = isOther ? put() : purposeIn(reply.replace(IT_IS, ''));
  const isClear =
    mayBePurpose(purpose) &&
    !HAPPENS_NOW.test(purpose) &&
    !tellsStory(purpose) &&
    readNamedAmounts(purpose).length === 0;
  return (isOther || isFirst) && isClear ? `${NOTE_IS} ${purpose}` : null;
}
