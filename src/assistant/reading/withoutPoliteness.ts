import { tidy } from '../language/phrases';

/** A sentence of nothing else asks for nothing: "Good morning.", "Naomba urekodi.", "Thank you in advance." */
const POLITE: ReadonlySet<string> = new Set(
  (
    'habari za ya mama baba dada kaka asubuhi mchana jioni leo mambo vipi hujambo hamjambo shikamoo salaam salamu natumaini mzima wazima salama nzuri njema ' +
    'uko mko boss bosi mkuu ndugu asante asanteni ahsante shukrani nashukuru tunashukuru sana mno kwa msaada wako wenu ushirikiano mapema ' +
    'samahani usumbufu pole poleni kazi siku tafadhali naomba ninaomba nakuomba tunaomba urekodi uiandike uirekodi uandike uiweke rekodi ' +
    'malipo hayo hii hiyo hizi good morning afternoon evening day hi hello hey dear sir madam team thank thanks you in advance very much so ' +
    'for your help assistance support appreciated regards best kind apologies sorry the trouble inconvenience have a nice hope are well i am ' +
    'we all please kindly record it this them'
  ).split(' '),
);

/** "Baraka hapa." */
const SAYS_WHO = /^\p{Lu}\p{L}+ (?:hapa|here)\W*$/u;
const isPoliteSentence = (sentence: string) =>
  SAYS_WHO.test(sentence.trim()) ||
  (sentence.toLowerCase().match(/[\p{L}\d']+/gu) ?? []).every((word) => POLITE.has(word));

const TITLES = /\b(?:(?:mr|mrs|ms|bw|dkt|dr)\b\.?|bi\.|(?:bi|bwana|mzee|ndugu)(?=\s+\p{Lu}))\s+(?=\p{L})/giu;
/** "No. 5" and "Tsh. 500" go on. */
const SENTENCE_END = /(?<!\b(?:no|na|tsh|tzs|sh|shs|inv|ref|mil))([.!])\s+|\n+/i;

/** "Can you record it?" orders what stands before it. */
export const ASKS_TO_BOOK =
  /(?<=[.,!]\s*)(?:(?:can|could|will|would) you (?:please )?(?:record|book|post|enter) (?:it|this|that)|unaweza ku(?:i|zi)(?:rekodi|andika|weka|ingiza))(?: please| tafadhali)?\s*\?\s*$/i;

/** What somebody asks for, without the greeting before it, the thanks behind it and the titles of those it names. */
export function withoutPoliteness(words: string): string {
  const plain = words.replace(ASKS_TO_BOOK, '').replace(TITLES, '');
  const sentences = plain.split(SENTENCE_END).filter((part) => part !== undefined && !/^[.!]?$/.test(part.trim()));
  const telling = sentences.filter((sentence) => !isPoliteSentence(sentence));
  if (telling.length === 0 || sentences.length === 1) return plain;
  return tidy(telling.join(', '));
}
