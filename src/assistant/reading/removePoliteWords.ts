import { collapseWhitespace } from '../language/phrases';

/** A sentence with only these words is polite, not a request: "Good morning.", "Naomba urekodi." (please record it). */
const POLITE: ReadonlySet<string> = new Set(
  (
    'habari za ya mama baba dada kaka asubuhi mchana jioni leo mambo vipi hujambo hamjambo shikamoo salaam salamu natumaini mzima wazima salama nzuri njema ' +
    'uko mko boss bosi mkuu ndugu asante asanteni ahsante shukrani nashukuru tunashukuru sana mno kwa msaada wako wenu ushirikiano mapema ' +
    'samahani usumbufu kukusumbua kuwasumbua wote wapendwa jamani yangu pole poleni kazi siku tafadhali naomba ninaomba nakuomba tunaomba urekodi uiandike uirekodi uandike uiweke rekodi ' +
    'malipo hayo hii hiyo hizi good morning afternoon evening day hi hello hey dear sir madam team thank thanks you in advance very much so ' +
    'for your help assistance support appreciated regards best kind apologies sorry the trouble inconvenience have a nice hope are well i am ' +
    'we all please kindly do record it this them to bother disturb everyone guys there mr mrs ms'
  ).split(' '),
);

const SAYS_WHO = /^\p{Lu}\p{L}+ (?:hapa|here)\W*$/u;
const isPoliteSentence = (sentence: string) =>
  SAYS_WHO.test(sentence.trim()) ||
  (sentence.toLowerCase().match(/[\p{L}\d']+/gu) ?? []).every((word) => POLITE.has(word));

const MONEY = String.raw`(?:\d{1,3}(?:,\d{3})+|\d{4,}|\d+(?:\.\d+)?\s?(?:k|m|elfu|laki|mil\p{L}*|thousand)(?!\p{L})|(?:elfu|laki|milioni)\s)`;
/** Matches orders in the form of a question, such as "Can you take 700k from petty cash for the uniforms?". */
const ORDERS_POLITELY = new RegExp(
  String.raw`^\s*(?:(?:can|could|would|will) (?:you|we)\s+(?:please\s+|kindly\s+)?(?=(?:take|withdraw|pay|top ?up|transfer|move|put|add|give|record|book|charge)\s(?!me\b)[^?]*${MONEY})|` +
    String.raw`(?:un|tun|mn)aweza\s+(?=ku(?:wa|m|i)?(?:to[al]|lip|hamish|ongez|wek|jaz|rekodi|tum)\p{L}*\s[^?]*${MONEY}))([^?]*)\?\s*$`,
  'iu',
);

/** Turns an order in the form of a question into a plain order. */
export const convertQuestionToCommand = (words: string) => words.replace(ORDERS_POLITELY, '$1');

const TITLES =
  /\b(?:(?:[Mm]rs?|MRS?|[Mm]s|[Bb]w|[Dd]kt|[Dd]r)\b\.?|[Bb]i\.|(?:[Bb]i|[Bb]wana|[Mm]zee|[Nn]dugu)(?=\s+\p{Lu}))\s+(?=\p{L})/gu;
/** Matches the end of a sentence. The dots in "No. 5" and "Tsh. 500" don't end one. */
const SENTENCE_END = /(?<!\b(?:no|na|tsh|tzs|sh|shs|inv|ref|mil))([.!])\s+|\n+/i;

/** Matches "Can you record it?" at the end. It isn't a question but an order. */
export const RECORDING_REQUEST_END =
  /(?<=[.,!]\s*)(?:(?:can|could|will|would) you (?:please )?(?:record|book|post|enter) (?:it|this|that)|unaweza ku(?:i|zi)(?:rekodi|andika|weka|ingiza))(?: please| tafadhali)?\s*\?\s*$/i;

/**
 * Matches greetings before a request, such as "good morning, may I have …". "Samahani" (sorry) alone corrects a
 * mistake.
 */
const GREETS =
  /^\s*((?:hi+|hello|hallo|hey|good (?:morning|afternoon|evening|day)|mambo|habari|shikamoo|salaam|salamu|niaje|hujambo|hamjambo|dear|(?:samahani|sorry|apologies)(?=\s+\p{L}))(?!\p{L})[^,;:.\d]{0,50})[,;:]\s*(?=\S)/iu;

function withoutGreeting(words: string): string {
  const [opening = '', greeting = ''] = GREETS.exec(words) ?? [];
  // A greeting with a name: "Hi Grace, …" or "Habari accounts, …".
  const isAddress = /^\s*(?:hi+|hello|hallo|hey|habari|dear|mambo|shikamoo)\s+\p{L}+\s*$/iu.test(greeting);
  return opening && (isAddress || isPoliteSentence(greeting)) ? withoutGreeting(words.slice(opening.length)) : words;
}

const IF_POSSIBLE =
  /[\s,]*\b(?:kama\s+(?:ina|ita)wezekana|(?:i|u)kiweze?kana|if\s+(?:at all\s+)?(?:possible|you can|that['’]?s ok(?:ay)?|it['’]?s ok(?:ay)?)|when you can)\b/gi;

/** Matches "…, alafu utaniambia salio jipya" (then tell me the new balance). */
const THEN_TELL_ME =
  /[\s,.]+(?:halafu|alafu|kisha|then|and)\s+(?:u(?:ta)?ni(?:ambi|julish|taarifu|onyesh)\p{L}*|(?:let me know|tell me|show me)(?!\p{L}))[^\d]*$/iu;

/** Matches the beginning of a request that interrupts something, such as "before you do: …" or "by the way, …". */
const DOES_FIRST =
  /^\s*(?:(?:before\s+(?:you\s+(?:do(?:\s+(?:that|it))?|continue)|we\s+(?:go on|continue)|that|this)|kabla\s+(?:ya\s+(?:hapo|hiyo|hilo|kuendelea)|hatuja\p{L}+|huja\p{L}+))\s*[,:–—-]+|(?:first of all|meanwhile|in the meantime|by the way|btw)[\s,:–—-]+)\s*(?=\p{L})/iu;

/** The request without greetings, thanks and titles such as "Mr". */
export function removePoliteWords(words: string): string {
  const plain = convertQuestionToCommand(withoutGreeting(words.replace(DOES_FIRST, '')))
    .replace(RECORDING_REQUEST_END, '')
    .replace(IF_POSSIBLE, '')
    .replace(THEN_TELL_ME, '')
    .replace(TITLES, '');
  const sentences = plain.split(SENTENCE_END).filter((part) => part !== undefined && !/^[.!]?$/.test(part.trim()));
  const telling = sentences.filter((sentence) => !isPoliteSentence(sentence));
  if (telling.length === 0 || sentences.length === 1) return plain;
  return collapseWhitespace(telling.map(withoutGreeting).join(', '));
}

/**
 * Removes "can you" or "unaweza" from a request for a change: "Can you date it 17 October?" isn't a question about the
 * draft.
 */
export function removeCanYou(words: string): string {
  const asked = words
    .trim()
    .replace(
      /^(?:je[\s,]+)?(?:can|could|would|will) you\s+(?:please\s+|kindly\s+)?(?=(?:change|make|put|date|set|add|use|move|take|write)\b)/i,
      '',
    );
  const order = asked.replace(
    /^(?:je[\s,]+)?(?:unaweza|utaweza)\s+ku(?=(?:badili|wek|andik|ongez|punguz|ondo)\p{L}*)/iu,
    '',
  );
  return order === words.trim() ? words : order.replace(/\?+\s*$/, '');
}
