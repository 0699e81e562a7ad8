import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import type { Meaning } from '@/assistant/requests/meanings';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isVerb, meaningAt } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';
import { type TextWord, textWords } from '@/records/matching/mentions';
import { withWhatIsLeft } from './butNot';

/** "Ondoa yale ambayo bado yanapakia" */
const THOSE_THAT =
  /^(?:(?:zile|yale|wale|those|the ones)\s+)?(?:(?:ambazo|ambayo|ambao|that are|which are)\s+)?(?:(?:bado|still)\s+)?(?=\S)/i;
/** Only below an answer, or behind what is asked for: elsewhere they hand out or delete something. */
export const TAKES_OUT = wrapped`
  (?:(?:u|i|zi|wa|ya)?(?:to|ondo|ach|punguz)(?:a|e|eni)|(?:ni|tu)(?:tole|ondole)e|
  remove|drop|skip|exclude|(?:leave|take) out|take off)
`;
const FROM_SUM = /\s+(?:kwenye|katika|kutoka|in|from)\s+(?:the\s+)?(?:hesabu|jumla|orodha|list|total|sum|count)\b/i;
const WHAT_IS_LEFT =
  /[\s,.]+(?:(?:zi|i|ya|li)(?:me|ta|na)?baki\w*\s+(?:\w*ngapi|kiasi gani)|(?:how much|what)(?:['’]s| is| do we have)?\s+(?:left|remains?))\W*$/i;
const AN_ACCOUNT = /\b(?:akaunti|accounts?|petty cash)\b/i;
const TAKES_OFF = new RegExp(`^${TAKES_OUT}$`);
const TAKES_OFF_FIRST = new RegExp(
  `^\\W*(?:(?:sasa|basi|now|ok|sawa)\\W+)?${TAKES_OUT}\\s+(?:(?:na|pia|also)\\s+)?(?=\\S)`,
  'i',
);
/** Whoever names what shall be made of it wants it handed out: "toa invoice za Kopa PDF". */
export const HANDS_OUT = /\b(?:pdf|excel|csv|xlsx|picha|print|faili|file|whats\s?app|e-?mail)\b/i;
const WITHOUT = new RegExp(
  wrapped`
    ^(?:(?:zile|yale|wale|those|ambazo|ambayo|ambao)\s+)*(?:zisizo|yasiyo|wasio|hazina|hayana|hawana)\s+(?:na\s+)?|
    ^(?:(?:those|ones|the ones)\s+)*(?:without|with no)\s+
  `,
  'i',
);
/** "Zilizolipwa" and cost types are a part of what is asked for, and so may be who is named. */
const PARTS: readonly (Meaning | undefined)[] = [...COST_TYPES, 'expenses', 'paid', ...TRIP_STAGES];

function beginsWithPart(next: readonly TextWord[]): boolean {
  const said = next.map(({ word }) => meaningAt([word])?.says).find((each) => each !== null);
  return PARTS.includes(said);
}

/** "Gharama toa diesel", "madeni ya wateja toa Twiga": behind what is asked for, it leaves out what stands next. */
export const takesOff = (words: string, { word }: TextWord, next: readonly TextWord[], isName: boolean): boolean =>
  TAKES_OFF.test(word) && !HANDS_OUT.test(words) && (isName || beginsWithPart(next));

/** "Tuna pesa kiasi gani kwenye akaunti zote?" */
const isOfAllAccounts = ({ says, names }: AskedBefore) =>
  (says.includes('banks') || says.includes('balance')) && names.every(({ kind }) => kind === 'company');

/** "Toa akaunti ya mishahara, zimebaki ngapi?" only takes it off: the answer tells what is left. */
export const withoutWhatIsLeft = (words: string) =>
  TAKES_OFF_FIRST.test(words) ? words.replace(WHAT_IS_LEFT, '') : words;

/** Below the invoices of one customer or truck, "toa za Twiga" wants those of another: he can't be left out. */
const OF_ANOTHER = /\bto[ae]\s+(?:(?:na|pia)\s+)?[ywzl]a\s/i;

/** "Toa diesel", "ondoa zisizo na dereva": below an answer, it is told again without these. */
export function withTakenOff(words: string, before: AskedBefore | undefined): string {
  const [verb = ''] = TAKES_OFF_FIRST.exec(words) ?? [];
  if (!verb || !before?.says.length || HANDS_OUT.test(words)) return withWhatIsLeft(words);
  const rest = words.slice(verb.length).replace(THOSE_THAT, '').replace(FROM_SUM, '');
  const [lacking = ''] = WITHOUT.exec(rest) ?? [];
  if (lacking) return `zenye ${rest.slice(lacking.length)}`;
  if (isOfAllAccounts(before) && AN_ACCOUNT.test(rest)) return `bila ${rest}`;
  const [first] = textWords(rest.replace(/^(?:(?:zile|hizo|hao|those|the)\s+)?(?:[ywzl]a|of)\s+/i, ''));
  // "Toa ya mishahara" below anything else hands out nobody's pay.
  const isOfPay = first !== undefined && meaningAt([first.word])?.says === 'salaries' && /^[ywzl]a\s/i.test(rest);
  if (isOfPay && !before.says.includes('salaries')) return `bila ${rest}`;
  const isSubject = first === undefined || isVerb(first.word) || (meaningAt([first.word])?.says ?? null) !== null;
  const isOfOne = before.plates.length === 1 || before.names.some(({ kind }) => kind !== 'company' && !isPlace(kind));
  if (isOfOne && !isSubject && OF_ANOTHER.test(words)) return `na ${rest}`;
  const isName = !isSubject && !isOfOne;
  return isName || beginsWithPart(textWords(rest)) ? `bila ${rest}` : withWhatIsLeft(words);
}
