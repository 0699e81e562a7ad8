import { normalizeAssistantText } from '@/records/matching/assistantText';
import { convertQuestionToCommand, RECORDING_REQUEST_END } from '../reading/removePoliteWords';
import { isExplanatoryMessage } from './explanationTest';
import { findPeriodRanges } from './periodRanges';
import { createPhraseRegex, createStartPhraseRegex, phrasePattern } from './phrases';
import { isAssistantChitchat } from './smallTalk';

const EXPLAINED = createPhraseRegex(
  'invoice, ankara, mteja, customer, benk, bank, supplier, wasambazaji, transfer, statement, post, lipa, salio, reconcil, ' +
    'linganisha, route, lori, trip, gharama, expense, kubaliana, help, nisaidie, nielewe',
);
const RECORDS_MONEY = createPhraseRegex(
  'personal expense, personal expenses, personal revenue, personal revenues, toa kutoka supplier, balance transfer, ' +
    'cash withdraw, supplier topup, pakia slip, scan invoice, post personal, weka personal, record personal',
);
const SHOWING = createPhraseRegex(
  'nionyeshe, nielekeze, nataka kuona, naomba kuona, niweke kwenye, peleka kwenye, nifungue, fungua, open, show',
);
const ASKED = createPhraseRegex('ngapi, nini, why, kwa nini, lini, wapi, nani');
const COMMANDING = new RegExp(
  `^(?:please )?${phrasePattern('open, show, go to, fungua, export, nitumie, nipe, tuma, fanya, create, send, email, post, weka, record')}\\b`,
);
const COMMANDED = createPhraseRegex(
  'fanya balance transfer, balance transfer kutoka, nitumie ripoti, email me, export bank, personal expense, personal revenue',
);
const ASKING = createPhraseRegex('nini, ngapi, how many, how much, why, what is, what are, je, lini, wapi, nani');
/** Matches "salio" or "balance" with a name behind it. */
const NAMED_BALANCE = /\b(?:salio|balance)\s+(?!(?:la|ya|of)\b|ngapi|nini|jumla|supplier|wasambazaji|benk|bank)\S/;
const LETTERED_BALANCE =
  /\b(?:salio|balance)\s+(?!(?:la|ya|of)\b|ngapi|nini|jumla|supplier|wasambazaji|msambazaji|benk|bank|invoice|ankara)[a-z0-9]/;
const QUESTION_WORD = createStartPhraseRegex(
  'what, how, why, when, who, where, which, can you, could you, tell me, do you, are there, is there, je, nini, ngapi, ' +
    'lini, wapi, nani, jinsi, mnaweza, unaweza',
);
const ABOUT_YOU = createPhraseRegex(
  'unaweza nini, what can you, who are you, wewe ni nani, msaidizi wako, help me understand, nifundishe',
);
const BUSINESS = createPhraseRegex(
  'salio, balance, available, jumla, profit, faida, matumizi, gharama, invoice, ankara, lori, supplier, wasambazaji, ' +
    'route, trip, mteja, benk, malipo, mfumo, system, lipwa, haijalipwa, hazijalipwa, zisizolipwa, unpaid, paid, ' +
    'tracking, fuatilia, mmiliki, deni, wadaiwa',
);
const WANTS_TO_KNOW = createPhraseRegex(
  'ngapi, nini, lini, wapi, nani, kuna, ipo, haipo, je, how, what, tell, show, eleza, niambie, taarifa, hesabu, idadi, ' +
    'jumla, ni, gani, salio la, balance ya, salio ya, bei ya, gharama ya, lori, mteja',
);

/** Whether the text is a question for the company's server and not a command. The order of these conditions matters. */
export function isAssistantQuestion(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said) return false;
  if (isExplanatoryMessage(text) && EXPLAINED.test(said)) return true;
  if (RECORDS_MONEY.test(said) || (SHOWING.test(said) && !ASKED.test(said))) return false;
  if ((COMMANDING.test(said) || COMMANDED.test(said)) && !ASKING.test(said)) return NAMED_BALANCE.test(said);
  if (said.endsWith('?') || QUESTION_WORD.test(said) || ABOUT_YOU.test(said)) return true;
  return BUSINESS.test(said) && (WANTS_TO_KNOW.test(said) || LETTERED_BALANCE.test(said));
}

const ASKS = createPhraseRegex(
  'au bado, au hapana, au nusu, au la, or not, ngapi, ngap, ngp, gan, nini, jinsi, how, what, why, je, lini, wapi, nani, gani, kwa nini, zilizozidi, zinazozidi, iliyozidi, yaliyozidi, waliozidi, wanaozidi, kubwa kuliko, ndogo kuliko, mangapi, wangapi, vingapi, mingapi, kingapi, shingapi, zipi, yupi, yapi, lipi, zozote, yoyote, yeyote, lolote, chochote, wowote, ipi, upi, is there any, are there any',
);

/** Matches questions that begin with a verb, such as "Did we top up …" or "Should we move …". */
const ASKS_WHETHER =
  /^(?:(?:did|have|has|had|should|shall|does|do|is|are|was|were)\s+(?:we|i|he|she|they|it|you|there|any)|(?:did|has|does)\s+\w+)\b/i;

/** Matches indirect questions: "angalia kama kuna …" (check whether there is …). */
const WHETHER =
  /\b(?:cheki|check|angalia|hakikisha|niambie|kujua|ujue|ulizia|uliza)\s+kama\b|\bkama\s+(?:kuna|bado|ni\s+kweli|(?:ha)?(?:ni|tu|a|wa|i|zi|li|ya)(?:me|mesha|li|na|ja)(?!vyo)[a-z]{2,})\b/i;

/** Matches questions for an opinion, such as "unaona ni bei nzuri?" (do you think it's a good price?). */
const OPINION = /\b(?:unaona(?:je)?|unadhani|unashauri)\b|\b(?:u|m)nge(?:kubali|kataa|fany|shauri|chagu|sem)/i;
/** Matches questions about a price: "bei ya tairi" (price of a tyre). */
const PRICE = /^(?:bei|price)\s+(?:[yz]a|of)\b/i;
/** Matches calculations, such as "hesabu 15% ya 48,000,000" (calculate 15% of …). */
const RECKONS = /^(?:(?:ni)?(?:pig(?:a|ie)\s+)?hesabu|calculate|work out)\s+\d/i;

/** Whether the user asks for the assistant's opinion. Amounts in such a text aren't recorded. */
export function isOpinionQuestion(words: string): boolean {
  return OPINION.test(words);
}

/** In "Pwani settled what was left on HC-0344", "what" doesn't ask a question. */
const PAYS_WHAT = /^(?!(?:has|have|had|did|do|does|who|when|how)\b)(.*\b(?:settled?|cleared?|paid|pay))\s+what\b/i;

/** Whether the text is a question. If it is, it doesn't answer the assistant and doesn't record money. */
export function isQuestionMessage(words: string): boolean {
  const said = convertQuestionToCommand(words).replace(RECORDING_REQUEST_END, '').replace(PAYS_WHAT, '$1').trim();
  return said.endsWith('?') || [ASKS, ASKS_WHETHER, WHETHER, OPINION, PRICE, RECKONS].some((form) => form.test(said));
}

const WRITES =
  /(?:^|[,.;]\s*|\b(?:naomba|tafadhali|please|can you|could you|help me(?: to)?|nisaidie(?: ku)?)\s*)(?:(?:u?ni)?tafsiri\w*|translate|(?:(?:u?ni)?(?:andik|tung|andali|pangi)(?:a|e|ie)|write|draft|compose)\s+(?:\w+\s+){0,5}?(?:ajenda|agenda|ujumbe|meseji|sms|barua|tangazo|utangulizi|hotuba|message|letter|e-?mail|whatsapp|text|reminder|reply|apology|speech|introduction))\b/i;

/**
 * Whether the user wants a text written or translated. Such a request isn't about the company's records, whatever it
 * mentions.
 */
export function isWritingRequest(words: string): boolean {
  return WRITES.test(words);
}

const PAYMENTS = String.raw`(?:(?:personal|monthly|indirect)\s+)?(?:expenses|revenues|withdraw(?:al)?s|transfers|top-?ups|payments)`;
const SEVERAL = new RegExp(String.raw`^(?:${PAYMENTS}\s+(?:za|of|for)|data\s+(?:ya|za|of)\s+${PAYMENTS})\b`, 'i');
/** Phrases that are the same in singular and plural, such as "matumizi binafsi ya" (personal expenses of). */
const OWN_MONEY = /^(?:revenue|mapato|matumizi|gharama)\s+binafsi\s+[yz]a\b/i;
/** Matches the words before a period in "Agnes Maro personal expenses za mwezi huu" (of this month). */
const OF_DAYS =
  /\b(?:expenses?|revenues?|withdraw(?:al)?s?|transfers?|top-?ups?|payments?|matumizi|gharama|malipo)\s+(?:za|of|from)\s+$/i;
const COSTS = createStartPhraseRegex('matumizi, gharama, mapato, revenue, income, expenses, monthly expenses');
const WANTED = /^(?:(?:naomba|nataka|nipe|nipatie|give me|total|jumla ya)\s+)+/i;

/** Whether the user wants to see several records, as in "nipe matumizi ya mwezi huu" (this month's expenses). */
export function mentionsSeveralRecords(words: string): boolean {
  const said = words.trim().replace(WANTED, '');
  const times = findPeriodRanges(said);
  const isOfDays = !/\d{4,}/.test(said) && times.some(({ from }) => OF_DAYS.test(said.slice(0, from)));
  return isOfDays || SEVERAL.test(said) || OWN_MONEY.test(said) || (COSTS.test(said) && times.length > 0);
}

const LOOKS = createStartPhraseRegex(
  'fungua, open, show, onyesha, nenda, go to, list, angalia, view, tafuta, find, search',
);
const WANTS_FILE = createPhraseRegex(
  'export, download, pakua, pdf, excel, xlsx, csv, picha, picture, email, barua pepe, report, ripoti',
);

/** "36k petty cash dar, picha za passport" pays for passport pictures. It doesn't ask for a picture. */
const BEGINS_WITH_AMOUNT = /^(?:tzs|tsh|sh)?\s*\d[\d,.]*(?:\s?(?:k|m|elfu|laki|milioni)\b|(?<=\d{4,}|,\d{3})\s)/i;

/** Matches "fungua invoice mpya HL-0397" (open a new invoice), which creates one. */
const OPENS_NEW = /^(?:fungua|open)\s+(?:(?:invoice|ankara)\s+mpya|an?\s+new\s+invoice)\s.*\b[a-z]{1,6}-?\d{2,}/i;

/** "I took 250,000 from petty cash for the police report" pays for a report. It doesn't ask for one. */
const SPENT_ON =
  /^(?:(?:i|we) (?:took|paid|gave|spent|withdrew|used|bought)|(?:ni|tu)(?:me|li)(?:to|lip|nunu|chuku)\p{L}+)\s.*\d.*\s(?:for|ya|za)\s[^,.;]*\b(?:report|ripoti|picha|pictures?)\b[^,.;]*$/iu;

/** Whether the user only wants to see records or get a file: "fungua cash withdraws" (open). */
export function isRecordViewRequest({
  normalizedText,
  typedText,
}: {
  readonly normalizedText: string;
  readonly typedText: string;
}): boolean {
  return (
    (LOOKS.test(normalizedText) && !OPENS_NEW.test(typedText)) ||
    (WANTS_FILE.test(typedText) && !BEGINS_WITH_AMOUNT.test(typedText) && !SPENT_ON.test(typedText))
  );
}

const TASK = new RegExp(
  `^(?:please )?${phrasePattern('open, show, go to, fungua, export, nitumie, nipe, tuma, fanya, create, send, email, download, toa')}\\b`,
);
const STILL_ASKS = createPhraseRegex('nini, ngapi, how, what, je, eleza, niambie, salio, balance, kuna');
const TOPIC = createPhraseRegex(
  'invoice, ankara, truck, lori, magari, supplier, wasambazaji, expense, matumizi, gharama, route, safari, trip, customer, ' +
    'mteja, wateja, bank, benk, akaunti, payment, malipo, salio, balance, profit, faida, hasara, tracking, fuatilia, ' +
    'module, mfumo, system, ripoti, report, fuel, diesel, petrol, deposit, transfer, topup, user, watumiaji, staff, stock, ' +
    'inventory, owner, mmiliki, creditor, debtor, trailer, employee, guarantor, order, voucher, statement, ledger, ' +
    'financial, registration, mmiliki wa lori, audit, ukaguzi, kagua, kuna ngapi, ni ngapi, jumla ya, idadi ya, muhtasari, ' +
    'overview, stats, takwimu, hesabu, lipwa, haijalipwa, hazijalipwa, zisizolipwa, unpaid, paid, available, inapatikana, ' +
    'bado hazijalipwa',
);

/** Whether the text is about the business, and not just a command. */
export function isSystemRelatedQuery(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said || isAssistantChitchat(text)) return false;
  if (TASK.test(said) && !said.includes('?') && !STILL_ASKS.test(said)) return false;
  return TOPIC.test(said);
}
