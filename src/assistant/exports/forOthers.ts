import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';

const ADDRESS = /[^\s,;@<(]+@[^\s,;@]+\.[a-z]{2,}/i;
/** "Mtumie Godfrey", "watumie", "email it to Grace", "kwa email yao", "tuma kwa mteja" */
const TO_OTHERS =
  /\b(?:u|ni|tu|ku)?(?:mu?|wa)tum(?:ie|ia)(?:ni)?\b|\b(?:e-?mail|barua pepe)\s+(?:yao|yake|zao)\b|\b(?:their|his|her)\s+e-?mail\b|\b(?:e-?mail|send|forward)\s+(?:him|her|them)\b|\b(?:e-?mail|send|forward)\s+(?:it|this|that|these|those)\s+to\s+(?!(?:me|my|us|our|the)\b|whatsapp|e-?mail)|\btuma\b.*\bkwa\s+(?:mteja|wateja|supplier|msambazaji|mmiliki|dereva)\b/i;

/** Whether somebody else shall get it: "nitumie" and "my email" are the user's own. */
export function isForOthers(words: string): boolean {
  const address = ADDRESS.exec(words)?.[0];
  return address ? address.toLowerCase() !== ASSISTANT_EMAIL_TO.toLowerCase() : TO_OTHERS.test(words);
}
