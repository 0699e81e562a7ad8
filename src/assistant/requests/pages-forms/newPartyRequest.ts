import { isTown } from '@/assistant/answers/logistics/places';
import { SUPPLIER_TYPES } from '@/assistant/answers/records/accounts-debts/balances';
import { oneOf, tidy } from '@/assistant/language/phrases';
import { verbForms } from '@/assistant/reading/verbStems';
import { tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { textWords } from '@/records/matching/mentions';

export type NewParty = Omit<AssistantAction<'crud_create'>, 'kind'>;
type Fields = Partial<Omit<NewParty, 'entity'>>;

const MAKES = `\\b(?:${verbForms('ongez-, sajil-, sajili, andikish-, und-, wek-')}|${oneOf('add, create, register')}\\b)`;
const PARTY = 'mteja|wateja|customer|client|supplier|msambazaji|wasambazaji';
const IS_KNOWN = `(?=.*(?:\\b${oneOf('anaitwa, wanaitwa, inaitwa, kinaitwa, linaitwa, aitwaye, jina lake, kwa jina, called, named, name is')}\\b|\\S@\\S|(?:\\d[\\s-]?){9}))`;
/** "Fungua mteja Twiga" opens one; with a phone number behind it, he is new. */
const ORDER = new RegExp(
  `(?:${MAKES}|\\b${verbForms('tengenez-, fungu-')}\\b(?=\\s+(?:${PARTY})\\b)${IS_KNOWN})\\s+(?:an?\\s+)?(?:new\\s+)?(${PARTY})\\b(?:\\s+(?:wetu|mpya|new|for us)\\b)*[\\s:,-]*`,
  'i',
);
/** "Tuna mteja mpya anaitwa …" tells of somebody whom the books don't have yet. */
const NEWCOMER = new RegExp(
  `\\b(${PARTY})\\s+(?:wetu\\s+)?(?:mpya|mwingine)\\b${IS_KNOWN}[\\s:,-]*|` +
    `\\b(?:tu|ni)mepata\\s+(${PARTY})\\s+mpya\\b(?=.*\\b(?:wapo|yupo|wako|yuko)\\b)(?:\\s+(?:leo|jana))?[\\s:,!.-]*|` +
    `\\bnew\\s+(${PARTY})\\b${IS_KNOWN}[\\s:,-]*`,
  'i',
);
const IS_CUSTOMER = /^(?:mteja|wateja|customer|client)$/i;

/** With the word that announces it, if there is one. */
export const PHONE =
  /(?:\b(?:namba|nambari|simu|phone|number|tel|mobile|yake|yao|ya|ni|is)\b[\s:.-]*)*(?<![\p{L}\d])(\+?\d(?:[\s-]?\d){8,14})(?!\d)/iu;
export const TIN =
  /\btin\b(?:\s*(?:namba|number|no\.?|yake|yao|ya|ni|is))*[\s:.-]*(\d{3}[\s-]?\d{3}[\s-]?\d{3})(?!\d)/i;
export const EMAIL = /(?:\b(?:e-?mail|barua pepe|address|yake|yao|ya|ni|is)\b[\s:.-]*)*([^\s,;@]+@[^\s,;@]+\.[a-z]+)/i;
/** "TIN yao", "their phone": whose it is, goes without saying. */
const LABELLED =
  'tin|vrn|simu|phone|namba|nambari|number|e-?mail|barua pepe|contact|anwani|address|mahali|location|aina';
const WHOSE = new RegExp(
  `(?<=\\b(?:${LABELLED}))\\s+[ywlz](?:ao|ake)\\b|\\b(?:their|its|his|her)\\s+(?=(?:${LABELLED}|name)\\b)`,
  'gi',
);
/** "Aina iwe …", "jina ni …" */
export const IS = '(?:(?:ni|is|ya|la|wa|liwe|iwe|kuwa|to|be)\\s+)?';
/** What follows one of these is a place, whoever answers there, or the name. */
const LABEL = new RegExp(
  `\\b(?:(${oneOf('location, mahali, mkoa, anwani, address, yupo, yuko, wapo, wako, ipo, iko, kipo, kiko, lipo, liko, anapatikana, wanapatikana, inapatikana, located, situated, based in, based at')})|` +
    `(${oneOf('contact person, contact, mhusika, msimamizi, mtu wa kuwasiliana, muulizie')}(?:\\s+(?:naye|nae|nao))?(?:\\s+(?:wao|wake))?(?:\\s+anaitwa)?)|` +
    `(${oneOf('anaitwa, wanaitwa, inaitwa, kinaitwa, linaitwa, aitwaye, anayeitwa, called, named, kwa jina la, kwa jina, jina lake, jina, name')}))\\b` +
    `[\\s:.-]*${IS}(?:(?:in|at|kwenye|huko|pale|hapo)\\s+)?`,
  'gi',
);
const WHAT_LACKS = '(?:e-?mail|barua pepe|vrn|tin|simu|phone|contact(?: person)?)';
/** "…, hawana email wala VRN" says what there is nothing to write of. */
const ALL_LACKING = `${WHAT_LACKS}(?:\\s*(?:,|\\b(?:na|wala|au|or|and|nor|no)\\b)\\s*${WHAT_LACKS})*`;
const HAS_NO = '(?:ha(?:wa|i)?na|hakuna|hamna|bila|no|without)';
const LACKS = new RegExp(
  `[\\s,.]+(?:na\\s+|and\\s+)?(?:${HAS_NO}\\s+${ALL_LACKING}|${ALL_LACKING}\\s+(?:${HAS_NO}|none))\\b`,
  'gi',
);
const THANKS =
  /(?:[\s,.]+(?:(?:kwenye|katika) mfumo|(?:to|in) the system|tafadhali|please|pls|kindly|asante(?:ni)?|ahsante|thanks|thank you)(?:\s+sana)?)+$/i;
/** "…, naomba umuingize kwenye mfumo": what shall be done is no part of who it is. */
const REQUESTS =
  /[\s,.]+(?:na\s+)?(?:naomba|nakuomba|ninaomba|nataka|hebu|please add|(?:u|m)?(?:mu|m)?(?:ingize|weke|sajili|ongeze))\b.*$/is;
const AT_ENDS = /^[\s"'“”,;:.–—-]+|[\s"'“”,;:–—-]+$/g;
/** "Ifakara.", but not "Twiga Co." */
const FULL_STOP = /(?<!(?:^|\s)(?:ltd|co|inc|bros|corp|\p{L}))\.$/iu;
const BEHIND_NAME = /\s*,\s*(?!(?:ltd|limited|co|company|inc|llc|sons)\b)(.*)$/is;
const IS_NAME = /^\p{Lu}\p{L}+(?:\s\p{Lu}\p{L}+)?$/u;
/** "Isack Sanga, same number": a person's name ends at the comma, or before the words that are written small. */
const PERSON = /^(\p{Lu}[^\s,]*(?:\s\p{Lu}[^\s,]*)+(?=\s\p{Ll})|[^,]*)[\s,]*(.*)$/su;
const BOX = String.raw`\b(?:p\.?\s?o\.?\s*box|s\.?\s?l\.?\s?p\b|sanduku la posta)`;
const HAS_BOX = new RegExp(BOX, 'i');
/** "Ifakara, P.O. Box 212" is one address. */
const BEFORE_BOX = new RegExp(`\\s*,\\s*(?=${BOX})`, 'i');
/** Parts the texts that are left beside a phone number. */
const GAP = '\n';

/** "Ni gereji ya umeme wa magari Dodoma" says what they do, and where. */
function townOnly(said: string): string {
  const town = /^(?:ni|is|are)\s/i.test(said) ? textWords(said).find(({ word }) => isTown(word)) : undefined;
  return said.slice(town?.from);
}

/** A name, and whatever is said of how to reach it, with or without labels: "Jumbo 0712345678 Kariakoo". */
export function fieldsIn(typed: string): Fields {
  const said = typed.replace(WHOSE, '');
  const tin = TIN.exec(said)?.[1];
  const text = said.replace(TIN, '').replace(LACKS, '').replace(REQUESTS, '');
  const phone = PHONE.exec(text)?.[1]?.replace(/[\s-]/g, '');
  const email = EMAIL.exec(text)?.[1];
  const [before = '', ...behind] = text
    .replace(PHONE, GAP)
    .replace(EMAIL, GAP)
    .replace(LABEL, (_, place?: string, person?: string) => `${GAP}${place ? '@' : person ? '&' : '='}`)
    .split(GAP)
    .map((part) => part.trim().replace(THANKS, '').replace(AT_ENDS, '').replace(FULL_STOP, ''));
  const named = (mark: string) => tidy(behind.find((part) => part.startsWith(mark))?.slice(1) ?? '');
  const loose = tidy(behind.find((part) => /^[^@=&]/.test(part)) ?? '');
  const called = named('=') || tidy(before);
  // "Uyole Auto wa Mbeya": where they are is no part of the name.
  const [, inTown = called, town = ''] =
    /^(.+)(?:\s+(?:wa|ya|kutoka|from|in|at)\s+|\s*,\s*)([a-z]+(?:\s[a-z]+){0,2})$/i.exec(called) ?? [];
  // "Songwe Spares, vipuri": what they sell is no part of the name, either.
  const [whole = '', behindName] = (isTown(town) ? inTown : called).split(BEHIND_NAME);
  const name = whole.trim();
  const [, contact = '', behindContact] = PERSON.exec(named('&')) ?? [];
  const known = named('@') || (isTown(town) ? town : loose);
  // "Kilombero Mills, Ifakara, contact Joel": whom to ask for stands elsewhere.
  const besides = (behindName ?? '').replace(BEFORE_BOX, ' ').split(/\s*,\s*/);
  const isPlace = (part: string) => IS_NAME.test(part) && !meaningAt(textWords(part).map(({ word }) => word));
  // Two words may be somebody's name, unless he is named already.
  const mayBePlace = (part: string) => isPlace(part) && (contact !== '' || !part.includes(' '));
  // "…, matairi, Tabora mjini"
  const where = known
    ? undefined
    : (besides.find((part) => hasTown(part) || HAS_BOX.test(part)) ?? besides.find(mayBePlace));
  const place = where ? townOnly(where) : known;
  const unused = [...besides.filter((part) => part !== where), behindContact].filter(Boolean).join(', ');
  return {
    ...(name && { name }),
    ...(phone && { phone }),
    ...(tin && { tin }),
    ...(unused && { unused: unused.trim() }),
    ...(email && { email }),
    ...(contact && { contact }),
    ...(place && !place.split(' ').some(tellsDeed) && { location: place }),
  };
}

const ANOTHER = new RegExp(`[\\s,]+(?:na|and)\\s+(?=(?:${PARTY})\\s+\\S)`, 'i');

/** "Ongeza supplier X na mteja Y" as an order for each; null for any other text. */
export function newPartiesIn(text: string): readonly string[] | null {
  const order = ORDER.exec(text);
  const [first = '', another] = order?.index === 0 ? text.split(ANOTHER) : [];
  return order && another ? [first, `${order[0].split(/\s/, 1)[0]} ${another}`] : null;
}

const SELLS = /\b(\w+)\s+(supplier|vendor)\b/i;

/** "Add a fuel supplier X" as "add a supplier wa fuel X". */
function withKindBehind(text: string): string {
  return text.replace(SELLS, (said, kind: string, party: string) => (kindOf(kind) ? `${party} wa ${kind}` : said));
}

/** What suppliers of some kind sell; undefined for any other word. */
export function kindOf(said: string): Meaning | undefined {
  const words = textWords(said).map(({ word }) => word);
  const kind = meaningAt(words);
  return kind?.says && kind.says in SUPPLIER_TYPES && kind.length === words.length ? kind.says : undefined;
}

interface WithoutKind {
  readonly sells?: Meaning;
  readonly rest: string;
}

/** "Wa mafuta" says what they sell, and is no part of the name. */
function withoutKind(said: string): WithoutKind {
  for (const words of [
    /^(?:[wyz]a|of|for)\s+(\w+\s+\w+)(?:[\s,:-]+|\W*$)/i,
    /^(?:[wyz]a|of|for)\s+(\w+)(?:[\s,:-]+|\W*$)/i,
  ]) {
    const [kind = '', word = ''] = words.exec(said) ?? [];
    const sells = kindOf(word);
    if (sells) return { sells, rest: said.slice(kind.length) };
  }
  return { rest: said };
}

const IS_KIND = '(?:aina|type|category|(?:a|wa)nauza|sells?|selling)(?:\\s+(?:ya|ni|is|of))?|[wy]a';
/** The last two words, or the last one, with what announces them. */
const LAST_WORDS = [2, 1].map(
  (count) => new RegExp(`^(.*?)(?:[\\s,]+(${IS_KIND}))?[\\s,]+(\\w+(?:\\s+\\w+){${count - 1}})\\W*$`, 'is'),
);

/** "Kilwa Lubricants spare parts" are called "Kilwa Lubricants"; "Simba Spares" and "Kibo garage" are called so, and sell it. */
function withoutLastKind(name: string): WithoutKind {
  for (const words of LAST_WORDS) {
    const [, before = '', isKind, last = ''] = words.exec(name) ?? [];
    const sells = kindOf(last);
    const isBehindName = isKind !== undefined || (/\p{Lu}\S*\s+\S/u.test(before) && !/\p{Lu}/u.test(last));
    if (sells) return { sells, rest: isBehindName ? before : name };
  }
  return { rest: name };
}

const SELLS_IN_CLAUSE = new RegExp(
  `\\s*(?:[,;.]|\\b(?:na|and)(?=\\s+(?:wanauza|anauza|sells?)\\b))\\s*(?:(?:ni|is|are)\\s+)?(?:(?:${IS_KIND}|an?)\\s+)?` +
    '(\\w+(?:\\s\\w+)?)(?=\\s*(?:[,;.]|$)|\\s+(?:in|at|wapo|yupo|wako|yuko|ipo|iko|[wyz]a)\\s)',
  'gi',
);

const OF_WHAT = /^\s+[wyz]a\s/i;
/** "Ni garage ya Same Kilimanjaro" */
const OF_PLACE = /^\s+[wyz]a\s+\p{Lu}/u;

/** "…, wapo Tunduma, ni wa tairi, …": it stands by itself, and belongs to no name and no place. */
export function withoutKindClause(said: string): WithoutKind {
  const behind = ({ 0: clause, index }: RegExpExecArray) => said.slice(index + clause.length);
  const clause = [...said.matchAll(SELLS_IN_CLAUSE)].find(
    (found) => kindOf(found[1] ?? '') && (!OF_WHAT.test(behind(found)) || OF_PLACE.test(behind(found))),
  );
  if (!clause) return { rest: said };
  const place = OF_PLACE.test(behind(clause)) ? ', wapo' : '';
  return { sells: kindOf(clause[1] ?? ''), rest: said.replace(clause[0], place) };
}

const IS_CALLED = /\b(?:\p{L}{1,3}na(?:ye|yo|cho|lo)?itwa|called|named|by the name of|kwa jina la)\s+(?=\S)/iu;
/** "Add Mikumi Garage to the suppliers, 0715 …" */
const NAMED_AMONG = new RegExp(
  `^\\W*(?:(?:naomba|nakuomba|please|tafadhali|hebu)\\s+)*${MAKES}\\s+([^,.;\\d]+?)\\s+(?:kwenye|katika|kwa|to|in|into|among|as|kama)\\s+` +
    '(?:(?:orodha|list)\\s+(?:ya|of)\\s+)?(?:(?:the|our|an?)\\s+)?(?:new\\s+)?(wateja|wasambazaji|customers|clients|suppliers)\\b(?:\\s+(?:wetu|wapya))?(.*)$',
  'is',
);
/** "…, muweke kwenye suppliers", "add them to our customers" */
const PUT_AMONG = new RegExp(
  `[\\s,.;]+(?:(?:na|and|naomba|please|tafadhali|hebu)\\s+)*(?:${verbForms('wek-, ongez-, sajili, sajil-, andikish-, ingiz-')}|` +
    `${oneOf('add, put, register, create')}\\b)(?:\\s+(?:it|them|him|her))?\\s+(?:kwenye|katika|kwa|kama|kuwa|as|to|in|into|among)\\s+` +
    `(?:(?:orodha|list)\\s+ya\\s+)?(?:(?:the|our|an?)\\s+)?(?:new\\s+)?(${PARTY}|customers|clients|suppliers)\\b[^,.;]*$`,
  'i',
);

const partyCalled = (word = '') => (/^(?:customer|client|mteja|wateja)/i.test(word) ? 'mteja' : 'supplier');

/** "… tutaanza kuchukua kwake" */
const WHAT_WE_DO = /[\s,]+(?:ambaye\s+)?(?:tu|ni)(?:ta|na|me|li)\p{L}{3,}[^,.;]*/iu;
const hasTown = (said: string) => textWords(said).some(({ word }) => isTown(word));

/** "Tumepata kituo kipya cha mafuta kinaitwa X, kipo Mbagala, muweke kwenye suppliers" as "ongeza supplier wa mafuta X, …". */
function withOrderFirst(text: string): string {
  const [, named = '', among = '', rest = ''] = NAMED_AMONG.exec(text) ?? [];
  // "Add balance to suppliers" names nobody.
  if (/^\p{Lu}/u.test(named)) return `ongeza ${partyCalled(among)} ${named}${rest}`;
  const order = PUT_AMONG.exec(text);
  const told = text.slice(0, order?.index ?? 0);
  const called = IS_CALLED.exec(told);
  if (!order || !called) return text;
  const kind = textWords(told.slice(0, called.index)).findLast(({ word }) => kindOf(word))?.word;
  const party = partyCalled(order[1]);
  const who = told.slice(called.index + called[0].length).replace(WHAT_WE_DO, '');
  // "Kuna jamaa wa matairi pale Tunduma anaitwa …"
  const town = hasTown(who) ? undefined : textWords(told.slice(0, called.index)).findLast(({ word }) => isTown(word));
  const where = town ? `, wapo ${told.slice(town.from, town.to)}` : '';
  return `ongeza ${party} ${kind && party === 'supplier' ? `wa ${kind} ` : ''}${who}${where}`;
}

const WANTS = /^(?:wants?|needs?|asks?|is|has|who|that)\b/i;

/** "Tumeongeza wateja wangapi?" */
const COUNTS = /^\w*ngapi\b/i;

/** A new customer or supplier in one sentence; null where nobody is named. */
export function parseCrudCreateRequest(typed: string): NewParty | null {
  const text = withKindBehind(withOrderFirst(typed));
  const order = ORDER.exec(text) ?? NEWCOMER.exec(text);
  if (!order) return null;
  const said = text.slice(order.index + order[0].length);
  const entity = IS_CUSTOMER.test(order[1] ?? order[2] ?? order[3] ?? '') ? 'customer' : 'supplier';
  const { sells: first, rest: behindKind } = withoutKind(said);
  const { sells: beside, rest } = entity === 'supplier' ? withoutKindClause(behindKind) : { rest: behindKind };
  const { name: called = '', unused = '', ...others } = fieldsIn(rest);
  const { sells: ofName, rest: name } = entity === 'supplier' ? withoutLastKind(called) : { rest: called };
  // "Mteja mpya anataka bei …" tells what somebody wants.
  if (name.length < 2 || WANTS.test(name) || COUNTS.test(name) || tellsDeed(name.split(' ', 1)[0] ?? '')) return null;
  const last = entity === 'supplier' ? withoutLastKind(unused).sells : undefined;
  const sells = first ?? beside ?? last ?? ofName;
  return { entity, name, ...(sells && { sells }), ...(unused && !last && { unused }), ...others };
}

/** "Ongeza mteja" names nobody yet: the list has the form. */
export function listForNewParty(text: string): AssistantAction<'navigate_module'> | null {
  const order = ORDER.exec(text);
  if (!order || withoutKind(text.slice(order.index + order[0].length)).rest.replace(/[.!?\s]+/g, '') !== '')
    return null;
  const moduleId = IS_CUSTOMER.test(order[1] ?? '') ? 'customers' : 'suppliers';
  return { kind: 'navigate_module', moduleId, hint: 'create_row' };
}
