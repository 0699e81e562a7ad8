import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { isTown } from '../answers/logistics/places';

const ADDRESS = /[^\s,;@<(]+@[^\s,;@]+\.[a-z]{2,}/i;
/** "Mtumie Godfrey", "watumie", "email it to Grace", "kwa email yao", "tuma kwa mteja" */
const TO_OTHERS = new RegExp(
  wrapped`
    \b(?:u|ni|tu|ku)?(?:mu?|wa)tum(?:ie|ia)(?:ni)?\b|
    \b(?:e-?mail|barua pepe)\s+(?:yao|yake|zao|ya\s+(?:mteja|wateja|supplier|msambazaji|mmiliki|dereva))\b|
    \b(?:their|his|her)\s+e-?mail\b|\b(?:e-?mail|send|forward)\s+(?:him|her|them)\b|
    \b(?:e-?mail|send|forward)\s+(?:it|this|that|these|those)\s+to\s+(?!(?:me|my|us|our|the)\b|whatsapp|e-?mail)|
    \btuma\b.*\bkwa\s+(?:mteja|wateja|supplier|msambazaji|mmiliki|dereva)\b
  `,
  'i',
);

/** "Tuma kwa email ya Grace", "itume whatsapp kwa Hamisi Mkumbo", "send to Hamisi on whatsapp" */
const RECIPIENT = new RegExp(
  [
    String.raw`(?<=\b(?:kwa|to)\s+(?:e-?mail|barua pepe|whats\s?app)\s+)(?:ya|kwa)\s+(NAME)(?=\W*$)`,
    String.raw`(?<=\b(?:e-?mail|barua pepe|whats\s?app)\s+)(?:kwa|to)\s+(NAME)(?=\W*$)`,
    String.raw`\b(?:kwa|to)\s+(NAME)(?=\s+(?:(?:kwa|kwenye|on|via|by)\s+)?(?:e-?mail|barua pepe|whats\s?app)\W*$)`,
    // "Email list ya madeni kwa Elisha"
    String.raw`(?<=^\W*(?:e-?mail)\s+.*)\b(?:kwa|to)\s+(NAME)(?=\W*$)`,
  ]
    .join('|')
    .replaceAll('NAME', String.raw`\p{L}{3,}(?:\s+\p{L}{3,}){0,2}?`),
  'iu',
);

/** "Share hiyo list na mteja", "tuma kwa boss" */
const SOMEBODY = new RegExp(
  wrapped`
    \s+(?:kwa|na|to|with)\s+(?:(?:the|our|my)\s+)?(?:
      mteja|customer|client|supplier|msambazaji|mmiliki|owner|dereva|driver|boss|bosi|mkurugenzi|director|meneja|
      manager
    )(?:\s+(?:mwenyewe|wake|wetu|huyo))?(?=\W*$)
  `,
  'i',
);

/** "Itume kwa whatsapp kwa 0754 218 330", "… to +255754218330" */
const TO_NUMBER =
  /\s+(?:(?:kwa|kwenye|kwenda|to|on|at)\s+)?(?:(?:hii\s+)?(?:namba|number|no\.?)\s+(?:(?:hii|ya)\s+)?)?(?:0|\+?\s?2\d\d)(?:[\s-]?\d){9}(?!\d)/i;

/** Who gets what was answered is none of its subject. */
export function withoutRecipient(typed: string): string {
  const words = typed.replace(SOMEBODY, '').replace(TO_NUMBER, '');
  const found = RECIPIENT.exec(words);
  const name = found?.slice(1).find(Boolean) ?? '';
  const isKnown = (word: string) => isCommonWord(word.toLowerCase()) || isTown(word) || periodPlacesIn(word).length > 0;
  return !found || name.split(/\s+/).some(isKnown) ? words : words.replace(found[0], '');
}

export function hasAddressOfOthers(words: string): boolean {
  const [address] = ADDRESS.exec(words) ?? [];
  return address !== undefined && address.toLowerCase() !== ASSISTANT_EMAIL_TO.toLowerCase();
}

/** "… kwenye email ya x@y", "…, her email is x@y": the address with what calls it one */
const CALLED_ADDRESS = new RegExp(
  `[\\s,]*\\b(?:(?:(?:kwa|kwenye|kwenda|to|at|by|via|ya|ni|is|his|her|their|the|anwani|address|e-?mail|barua pepe|yake|yao|hii|this)\\b[\\s:]*)*)${ADDRESS.source}`,
  'i',
);
export const withoutAddress = (words: string) => words.replace(CALLED_ADDRESS, '');

/** Whether somebody else shall get it: "nitumie" and "my email" are the user's own. */
export function isForOthers(words: string): boolean {
  return ADDRESS.test(words) ? hasAddressOfOthers(words) : TO_OTHERS.test(words) || withoutRecipient(words) !== words;
}
