import { isTown } from '@/assistant/answers/logistics/places';
import { anywhere, oneOf, wholly } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { verbForms } from '@/assistant/reading/verbStems';
import { isNearWord, textWords } from '@/records/matching/mentions';
import { EMAIL, kindOf, type NewParty, PHONE, parseCrudCreateRequest, TIN } from './newPartyRequest';

/** "Wafungulie jina" opens it for them, "nifungulie mteja Twiga" shows one. */
const OPENS_FOR_THEM = '\\b(?:[ut]u?)?(?:wa|m)fungulie\\b';
const MAKES = `(?:${verbForms('ongez-, sajil-, sajili, andikish-, und-, ingiz-, tengenez-')}|${OPENS_FOR_THEM}|${oneOf('add, added, create, register, registered, set up, enter, onboard')}\\b)`;
const CUSTOMER = 'mteja|wateja|customers?|clients?';
const SUPPLIER = '(?:ma)?suppliers?|(?:ma)?sapulaya|vendors?|msambazaji|wasambazaji|muuzaji|wauzaji';
const OF_CUSTOMERS = new RegExp(`\\b(?:${CUSTOMER})\\b`, 'i');
const OF_SUPPLIERS = new RegExp(`\\b(?:${SUPPLIER})\\b`, 'i');
/** "Muandike … kuwa mteja", "put them on the customer list": what else is written down makes nobody. */
const PUTS_AMONG = `(?:${verbForms('wek-, andik-')}|\\b(?:put|list|save|wawe|awe|iwe))\\b.*\\b(?:kwenye|katika|kwa|kama|kuwa|as|on|in|into|to|among)\\s+(?:(?:orodha|list)\\s+(?:ya|of)\\s+)?(?:(?:the|our|an?|new)\\s+)*(?:${CUSTOMER}|${SUPPLIER})\\b`;
/** "Sajili …", "mteja mpya …", but not "ongeza simu ya mteja …", which changes somebody known. */
const MAKES_ONE = new RegExp(
  `${MAKES}(?!\\s+(?:simu|namba|tin|e-?mail|phone|number|contact)\\b)|\\b(?:${CUSTOMER}|${SUPPLIER})\\s+(?:wetu\\s+)?mpya\\b|\\bnew\\s+(?:\\w+\\s+)?(?:${CUSTOMER}|${SUPPLIER})\\b|${PUTS_AMONG}`,
  'iu',
);
/** "Sajli", "registr" */
const MISSPELT = ['sajili', 'ongeza', 'ingiza', 'andikisha', 'register', 'create'];
/** Other data, and records that aren't theirs. */
const OF_OTHERS = anywhere(
  'contact, contact person, mhusika, msimamizi, muulizie, mtu wa kuwasiliana, box, slp, vrn, invoice, ankara, statement, order, safari, trip, salio, balance, akaunti, account, badili, badilisha, rekebisha, change, correct',
);
/** "Simba Ceramics", "Rungwe Garage" */
const NAME = /(?<![\p{L}\d])\p{Lu}[\p{L}\d'’&-]*(?:\s+(?:&\s+)?\p{Lu}[\p{L}\d'’&-]*)+/gu;
/** What may stand before a name, written large: "Jina Rungwe Garage", "Add Tembo Tyres". */
const NO_NAME = wholly(
  'jina, name, type, aina, kundi, kind, category, kazi, ni, please, tafadhali, naomba, tin, simu, phone, mteja, supplier, customer',
);
const LEADS = new RegExp(`^(?:${MAKES}|\\p{L}+itwa)$`, 'iu');
const IN_PLACE =
  /(?:^|[\s,;.])(?:(?:mji|town|city|wa|from|in|at|yupo|yuko|wapo|wako|kutoka)\s+|(?<=[,;]\s*))(\p{Lu}\p{L}+)(?=\s*(?:[,;.:]|$|\s(?:na|and|as|kama)\s))/gu;

/** "Juma Mwinyi anasema …", "Juma Mwinyi from operations wants …": who asks for it is nobody new. */
const ASKS_FOR_IT =
  /^\s+(?:(?:wa|from|of)\s+\p{L}+\s+)?(?:(?:ana|ame|ka)(?:sema|omba|taka|agiza|niambia|niomba|pendekeza)|says|said|wants|wanted|asks|asked|is asking|told)(?!\p{L})/iu;

function nameIn(words: string): string | null {
  const names = [...words.matchAll(NAME)].flatMap(({ 0: said, index }) => {
    if (ASKS_FOR_IT.test(words.slice(index + said.length))) return [];
    const parts = said.split(/\s+/);
    const from = parts.findIndex((part) => !NO_NAME.test(part) && !LEADS.test(part));
    const name = parts.slice(from).join(' ');
    return from >= 0 && parts.length - from > 1 && !isTown(name) ? name : [];
  });
  const [name, ...others] = names;
  return name && others.every((other) => other === name) ? name : null;
}

/** "New customer: Simba Ceramics": nothing else is said. */
const ONLY_NEW = new RegExp(
  `^\\W*(?:new\\s+(?:${CUSTOMER}|${SUPPLIER})|(?:${CUSTOMER}|${SUPPLIER})\\s+mpya)(?:\\s+(?:wa|ya|of|for)\\s+\\w+)?\\W*$`,
  'i',
);
/** "Tumepata mteja mpya, Simba Ceramics, muweke kwenye system" */
const PUTS_IN_BOOKS = `${verbForms('wek-, andik-')}\\s+(?:kwenye|katika|in|into)\\s+(?:mfumo|system|vitabu|orodha|list)\\b`;
const ENTERS = new RegExp(`${MAKES}|${PUTS_AMONG}|${PUTS_IN_BOOKS}`, 'iu');

/** "Can you put … on our customer list?" */
const POLITELY = /^\W*(?:(?:can|could|would|will) you|una?weza)\s+(.*?)\?*\W*$/is;

/** Without a phone number or TIN, somebody has to say that he shall be entered. */
function isEntered(text: string, name: string): boolean {
  return !hasQuestionWord(text.replace(POLITELY, '$1')) && (ENTERS.test(text) || ONLY_NEW.test(text.replace(name, '')));
}

function townIn(rest: string): string | undefined {
  const town = textWords(rest).find(({ word }) => isTown(word));
  if (town) return rest.slice(town.from, town.to);
  return [...rest.matchAll(IN_PLACE)]
    .map(([, place = '']) => place)
    .find((place) => !kindOf(place) && !NO_NAME.test(place));
}

/**
 * "Grace anaomba tumuingize mteja Simba Ceramics wa Morogoro, simu …": a new customer or supplier whose data stand in any
 * order. He is told by a name of several words; null for any other text.
 */
function partyTold(words: string): NewParty | null {
  const tin = TIN.exec(words)?.[1];
  const withoutTin = words.replace(TIN, ' ');
  const phone = PHONE.exec(withoutTin)?.[1]?.replace(/[\s-]/g, '');
  const text = withoutTin.replace(PHONE, ' , ');
  const isCustomer = OF_CUSTOMERS.test(text);
  const isNew =
    MAKES_ONE.test(text) || textWords(text).some(({ word }) => MISSPELT.some((verb) => isNearWord(word, verb)));
  const isOne = isCustomer !== OF_SUPPLIERS.test(text) && isNew;
  if (!isOne || EMAIL.test(text) || OF_OTHERS.test(text) || hasMoney(text)) return null;
  const name = nameIn(text);
  if (!name || !((phone ?? tin) || isEntered(text, name))) return null;
  const rest = text.replace(name, ' , ');
  const location = townIn(rest);
  const sells = isCustomer
    ? undefined
    : [...textWords(rest).toReversed(), ...textWords(name).toReversed()].map(({ word }) => kindOf(word)).find(Boolean);
  return {
    entity: isCustomer ? 'customer' : 'supplier',
    name,
    ...(sells && { sells }),
    ...(phone && { phone }),
    ...(tin && { tin }),
    ...(location && { location }),
  };
}

/** "Town Morogoro", "Ifakara and": what stands beside the town is no part of it. */
const BESIDE_TOWN = /^(?:mji|town)\s|\s(?:na|and)$/i;

/** A new customer or supplier with all its data; null where no more than a name is told. */
export function newPartyIn(words: string): NewParty | null {
  const told = partyTold(words);
  const ordered = told && parseCrudCreateRequest(words);
  // An order that begins with the name tells more: whom to ask for, and what has no place.
  if (ordered?.name !== told?.name) return told;
  if (!told || !ordered) return ordered;
  const { location = '' } = ordered;
  return { ...told, ...ordered, ...((!location || BESIDE_TOWN.test(location)) && { location: told.location }) };
}
