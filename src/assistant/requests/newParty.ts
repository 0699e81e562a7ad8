import { isTown } from '../answers/logistics/places';
import { collapseWhitespace, createPhraseRegex, phrasePattern } from '../language/phrases';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { isActionVerb } from '../reading/findUnexplainedWords';
import type { AssistantAction } from './assistantAction';

type NewParty = Omit<AssistantAction<'crud_create'>, 'kind'>;
type Fields = Partial<Omit<NewParty, 'entity'>>;

const MAKES = `\\b(?:${buildVerbPattern('ongez-, sajil-, sajili, andikish-, und-, wek-')}|${phrasePattern('add, create, register')}\\b)`;
const PARTY = 'mteja|wateja|customer|supplier|msambazaji|wasambazaji';
/** "Add supplier balance" puts money into a supplier's account. */
const ORDER = new RegExp(
  `${MAKES}\\s+(?:an?\\s+)?(?:new\\s+)?(${PARTY})\\b(?!\\s+(?:balance|salio)\\b)(?:\\s+(?:wetu|mpya|new)\\b)*[\\s:,-]*`,
  'i',
);
/** "Tuna mteja mpya anaitwa …" (we have a new customer called …). */
const NEWCOMER = new RegExp(
  `\\b(${PARTY})\\s+(?:wetu\\s+)?(?:mpya|mwingine)\\b(?=.*(?:\\b${phrasePattern('anaitwa, wanaitwa, inaitwa, aitwaye, jina lake, kwa jina')}\\b|\\S@\\S|\\d{9}))[\\s:,-]*|` +
    `\\bnew\\s+(${PARTY})\\b(?=.*\\b${phrasePattern('called, named, name is')}\\b)[\\s:,-]*`,
  'i',
);
const IS_CUSTOMER = /^(?:mteja|wateja|customer)$/i;

/** A phone number, together with a word before it such as "simu" (phone). */
const PHONE =
  /(?:\b(?:namba|nambari|simu|phone|number|tel|mobile|yake|ya|ni|is)\b[\s:.-]*)*(?<![\p{L}\d])(\+?\d(?:[\s-]?\d){8,14})(?!\d)/iu;
const TIN = /\btin\b(?:\s*(?:namba|number|no\.?|yake|ya|ni|is))*[\s:.-]*(\d{3}[\s-]?\d{3}[\s-]?\d{3})(?!\d)/i;
const EMAIL = /(?:\b(?:e-?mail|barua pepe|address|yake|ya|ni|is)\b[\s:.-]*)*([^\s,;@]+@[^\s,;@]+\.[a-z]+)/i;
/** Words that announce a place, a contact person or a name. */
const LABEL = new RegExp(
  `\\b(?:(${phrasePattern('location, mahali, mkoa, anwani, address, yupo, yuko, wapo, ipo, iko, anapatikana, located in, based in')})|` +
    `(${phrasePattern('contact person, contact, mhusika, msimamizi, mtu wa kuwasiliana, muulizie')})|` +
    `(${phrasePattern('anaitwa, wanaitwa, inaitwa, aitwaye, anayeitwa, called, named, kwa jina la, kwa jina, jina lake, jina, name')}))\\b` +
    '[\\s:.-]*(?:(?:ni|is|ya|la|wa|liwe|iwe|kuwa|to)\\s+)?',
  'gi',
);
const THANKS =
  /(?:[\s,.]+(?:(?:kwenye|katika) mfumo|(?:to|in) the system|tafadhali|please|pls|kindly|asante(?:ni)?|ahsante|thanks|thank you)(?:\s+sana)?)+$/i;
/** A request at the end, such as "…, please add", isn't part of the data. */
const REQUESTS =
  /[\s,.]+(?:na\s+)?(?:naomba|nakuomba|ninaomba|nataka|hebu|please add|(?:u|m)?(?:mu|m)?(?:ingize|weke|sajili|ongeze))\b.*$/is;
const AT_ENDS = /^[\s"'“”,;:.–—-]+|[\s"'“”,;:–—-]+$/g;
const BEHIND_NAME = /\s*,\s*(?!(?:ltd|limited|co|company|inc|llc|sons)\b)(.*)$/is;
/** Marks where a phone number, an email address or a label was taken out. */
const GAP = '\n';

/** Reads the name and contact details from a text, with or without labels: "Jumbo 0712345678 Kariakoo". */
function fieldsIn(said: string): Fields {
  const tin = TIN.exec(said)?.[1];
  const text = said.replace(TIN, '').replace(REQUESTS, '');
  const phone = PHONE.exec(text)?.[1]?.replace(/[\s-]/g, '');
  const email = EMAIL.exec(text)?.[1];
  const [before = '', ...behind] = text
    .replace(PHONE, GAP)
    .replace(EMAIL, GAP)
    .replace(LABEL, (_, place?: string, person?: string) => `${GAP}${place ? '@' : person ? '&' : '='}`)
    .split(GAP)
    .map((part) => part.trim().replace(THANKS, '').replace(AT_ENDS, ''));
  const named = (mark: string) => collapseWhitespace(behind.find((part) => part.startsWith(mark))?.slice(1) ?? '');
  const loose = collapseWhitespace(behind.find((part) => /^[^@=&]/.test(part)) ?? '');
  const typed = named('=') || collapseWhitespace(before);
  // In "Uyole Auto wa Mbeya" (Uyole Auto of Mbeya), the town isn't part of the name.
  const [, called = typed, town = ''] =
    /^(.+?)(?:\s+(?:wa|ya|kutoka|from|in|at)\s+|\s*,\s*)([a-z]+)$/i.exec(typed) ?? [];
  // In "Songwe Spares, vipuri" (spare parts), what they sell isn't part of the name.
  const [whole = '', unused] = isTown(town) ? [called] : typed.split(BEHIND_NAME);
  const name = whole.trim();
  const contact = named('&');
  const place = named('@') || (isTown(town) ? town : loose);
  return {
    ...(name && { name }),
    ...(phone && { phone }),
    ...(tin && { tin }),
    ...(unused && { unused: unused.trim() }),
    ...(email && { email }),
    ...(contact && { contact }),
    ...(place && !place.split(' ').some(isActionVerb) && { location: place }),
  };
}

const ANOTHER = new RegExp(`[\\s,]+(?:na|and)\\s+(?=(?:${PARTY})\\s+\\S)`, 'i');

/** Splits "ongeza supplier X na mteja Y" (add supplier X and customer Y) into two orders. Null for any other text. */
export function splitNewPartyCommand(text: string): readonly string[] | null {
  const order = ORDER.exec(text);
  const [first = '', another] = order?.index === 0 ? text.split(ANOTHER) : [];
  return order && another ? [first, `${order[0].split(/\s/, 1)[0]} ${another}`] : null;
}

/** Reads a new customer or supplier from a sentence. Null if it has no name. */
export function parseCrudCreateRequest(text: string): NewParty | null {
  const order = ORDER.exec(text) ?? NEWCOMER.exec(text);
  if (!order) return null;
  const { name = '', ...others } = fieldsIn(text.slice(order.index + order[0].length));
  if (name.length < 2) return null;
  return { entity: IS_CUSTOMER.test(order[1] ?? order[2] ?? '') ? 'customer' : 'supplier', name, ...others };
}

const CHANGES = createPhraseRegex(
  'jina, name, simu, phone, namba, nambari, email, barua pepe, mahali, location, mkoa, tin',
);

/** Only a phone number or an email address. */
const ONLY_REACHED = /^\+?\d(?:[\s-]?\d){8,14}$|^[^\s,;@]+@[^\s,;@]+\.[a-z]+$/i;

/**
 * Applies a correction such as "simu 0712345678" (phone …) to the new customer or supplier. Null for any other reply.
 */
export function applyPartyCorrection(
  action: AssistantAction<'crud_create'>,
  reply: string,
): AssistantAction<'crud_create'> | null {
  const said = reply.replace(
    /^(?:hapana|no|ndio|sawa|badilisha|weka|change|sahihisha|rekebisha|correct|fix)\b[\s,.:-]*/i,
    '',
  );
  if (said.search(CHANGES) !== 0 && !ONLY_REACHED.test(said.trim())) return null;
  const fields = fieldsIn(said);
  return Object.keys(fields).length > 0 ? { ...action, ...fields } : null;
}

/** "Ongeza mteja" (add a customer) without a name opens the list, which has the form. */
export function buildNewPartyListAction(text: string): AssistantAction<'navigate_module'> | null {
  const order = ORDER.exec(text);
  if (!order || text.slice(order.index + order[0].length).replace(/[.!?\s]+/g, '') !== '') return null;
  const moduleId = IS_CUSTOMER.test(order[1] ?? '') ? 'customers' : 'suppliers';
  return { kind: 'navigate_module', moduleId, hint: 'create_row' };
}
