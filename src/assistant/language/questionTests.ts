import { normalizeAssistantText } from '@/records/matching/assistantText';
import { ASKS_TO_BOOK, asOrdered } from '../reading/withoutPoliteness';
import { periodPlacesIn } from './askedPeriod';
import { isExplanatoryMessage } from './explanationTest';
import { anywhere, atStart, oneOf } from './phrases';
import { isAssistantChitchat } from './smallTalk';

const EXPLAINED = anywhere(
  'invoice, ankara, mteja, customer, benk, bank, supplier, wasambazaji, transfer, statement, post, lipa, salio, reconcil, ' +
    'linganisha, route, lori, trip, gharama, expense, kubaliana, help, nisaidie, nielewe',
);
const RECORDS_MONEY = anywhere(
  'personal expense, personal expenses, personal revenue, personal revenues, toa kutoka supplier, balance transfer, ' +
    'cash withdraw, supplier topup, pakia slip, scan invoice, post personal, weka personal, record personal',
);
const SHOWING = anywhere(
  'nionyeshe, nielekeze, nataka kuona, naomba kuona, niweke kwenye, peleka kwenye, nifungue, fungua, open, show',
);
const ASKED = anywhere('ngapi, nini, why, kwa nini, lini, wapi, nani');
const COMMANDING = new RegExp(
  `^(?:please )?${oneOf('open, show, go to, fungua, export, nitumie, nipe, tuma, fanya, create, send, email, post, weka, record')}\\b`,
);
const COMMANDED = anywhere(
  'fanya balance transfer, balance transfer kutoka, nitumie ripoti, email me, export bank, personal expense, personal revenue',
);
const ASKING = anywhere('nini, ngapi, how many, how much, why, what is, what are, je, lini, wapi, nani');
/** The balance of somebody whom the text names. */
const NAMED_BALANCE = /\b(?:salio|balance)\s+(?!(?:la|ya|of)\b|ngapi|nini|jumla|supplier|wasambazaji|benk|bank)\S/;
const LETTERED_BALANCE =
  /\b(?:salio|balance)\s+(?!(?:la|ya|of)\b|ngapi|nini|jumla|supplier|wasambazaji|msambazaji|benk|bank|invoice|ankara)[a-z0-9]/;
const QUESTION_WORD = atStart(
  'what, how, why, when, who, where, which, can you, could you, tell me, do you, are there, is there, je, nini, ngapi, ' +
    'lini, wapi, nani, jinsi, mnaweza, unaweza',
);
const ABOUT_YOU = anywhere(
  'unaweza nini, what can you, who are you, wewe ni nani, msaidizi wako, help me understand, nifundishe',
);
const BUSINESS = anywhere(
  'salio, balance, available, jumla, profit, faida, matumizi, gharama, invoice, ankara, lori, supplier, wasambazaji, ' +
    'route, trip, mteja, benk, malipo, mfumo, system, lipwa, haijalipwa, hazijalipwa, zisizolipwa, unpaid, paid, ' +
    'tracking, fuatilia, mmiliki, deni, wadaiwa',
);
const WANTS_TO_KNOW = anywhere(
  'ngapi, nini, lini, wapi, nani, kuna, ipo, haipo, je, how, what, tell, show, eleza, niambie, taarifa, hesabu, idadi, ' +
    'jumla, ni, gani, salio la, balance ya, salio ya, bei ya, gharama ya, lori, mteja',
);

/** A question for the server's assistant rather than a command; the first rule that decides wins. */
export function isAssistantQuestion(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said) return false;
  if (isExplanatoryMessage(text) && EXPLAINED.test(said)) return true;
  if (RECORDS_MONEY.test(said) || (SHOWING.test(said) && !ASKED.test(said))) return false;
  if ((COMMANDING.test(said) || COMMANDED.test(said)) && !ASKING.test(said)) return NAMED_BALANCE.test(said);
  if (said.endsWith('?') || QUESTION_WORD.test(said) || ABOUT_YOU.test(said)) return true;
  return BUSINESS.test(said) && (WANTS_TO_KNOW.test(said) || LETTERED_BALANCE.test(said));
}

const ASKS = anywhere(
  'au bado, au hapana, au nusu, au la, or not, ngapi, ngap, ngp, gan, nini, jinsi, how, what, why, je, lini, wapi, nani, gani, kwa nini, zilizozidi, zinazozidi, iliyozidi, yaliyozidi, waliozidi, wanaozidi, kubwa kuliko, ndogo kuliko, mangapi, wangapi, vingapi, mingapi, kingapi, shingapi, zipi, yupi, yapi, lipi, zozote, yoyote, yeyote, lolote, chochote, wowote, ipi, upi, is there any, are there any',
);

/** "Did we top up …", "should we move …" */
const ASKS_WHETHER =
  /^(?:(?:did|have|has|had|should|shall|does|do|is|are|was|were)\s+(?:we|i|he|she|they|it|you|there|any)|(?:did|has|does)\s+\w+)\b/i;

/** "Angalia kama kuna …", "hebu cheki kama wamelipa" */
const WHETHER =
  /\b(?:cheki|check|angalia|hakikisha|niambie|kujua|ujue|ulizia|uliza)\s+kama\b|\bkama\s+(?:kuna|bado|ni\s+kweli|(?:ha)?(?:ni|tu|a|wa|i|zi|li|ya)(?:me|mesha|li|na|ja)(?!vyo)[a-z]{2,})\b/i;

/** "Wewe ungekubali?", "unaona ni bei nzuri?" */
const OPINION = /\b(?:unaona(?:je)?|unadhani|unashauri)\b|\b(?:u|m)nge(?:kubali|kataa|fany|shauri|chagu|sem)/i;
/** "Bei ya tairi" */
const PRICE = /^(?:bei|price)\s+(?:[yz]a|of)\b/i;
/** "Hesabu 15% ya 48,000,000" */
const RECKONS = /^(?:(?:ni)?(?:pig(?:a|ie)\s+)?hesabu|calculate|work out)\s+\d/i;

/** Wants to hear what the assistant thinks: whatever amounts it tells, nothing is to be booked. */
export function asksOpinion(words: string): boolean {
  return OPINION.test(words);
}

/** "Pwani settled what was left on HC-0344" */
const PAYS_WHAT = /^(?!(?:has|have|had|did|do|does|who|when|how)\b)(.*\b(?:settled?|cleared?|paid|pay))\s+what\b/i;

/** Asks, whatever it is about: such a text is no answer, and starts nothing that posts. */
export function hasQuestionWord(words: string): boolean {
  const said = asOrdered(words).replace(ASKS_TO_BOOK, '').replace(PAYS_WHAT, '$1').trim();
  return said.endsWith('?') || [ASKS, ASKS_WHETHER, WHETHER, OPINION, PRICE, RECKONS].some((form) => form.test(said));
}

const WRITES =
  /(?:^|[,.;]\s*|\b(?:naomba|tafadhali|please|can you|could you|help me(?: to)?|nisaidie(?: ku)?)\s*)(?:(?:u?ni)?tafsiri\w*|translate|(?:(?:u?ni)?(?:andik|tung|andali|pangi)(?:a|e|ie)|write|draft|compose)\s+(?:\w+\s+){0,5}?(?:ajenda|agenda|ujumbe|meseji|sms|barua|tangazo|utangulizi|hotuba|message|letter|e-?mail|whatsapp|text|reminder|reply|apology|speech|introduction))\b/i;

/** A text to be written or translated: whatever it speaks of, it asks nothing of the records. */
export function asksToWrite(words: string): boolean {
  return WRITES.test(words);
}

const SEVERAL =
  /^(?:(?:personal|monthly|indirect)\s+)?(?:expenses|revenues|withdraw(?:al)?s|transfers|top-?ups|payments)\s+(?:za|of|for)\b/i;
/** Swahili has one form for one and for several. */
const OWN_MONEY = /^(?:revenue|mapato|matumizi|gharama)\s+binafsi\s+[yz]a\b/i;
/** "Agnes Maro personal expenses za mwezi huu" */
const OF_DAYS =
  /\b(?:expenses?|revenues?|withdraw(?:al)?s?|transfers?|top-?ups?|payments?|matumizi|gharama|malipo)\s+(?:za|of|from)\s+$/i;
const COSTS = atStart('matumizi, gharama, mapato, revenue, income, expenses, monthly expenses');
const WANTED = /^(?:(?:naomba|nataka|nipe|nipatie|give me|total|jumla ya)\s+)+/i;

/** "Personal expenses za Agnes Maro" and "nipe matumizi ya mwezi huu" want to see them. */
export function namesSeveral(words: string): boolean {
  const said = words.trim().replace(WANTED, '');
  const times = periodPlacesIn(said);
  const isOfDays = !/\d{4,}/.test(said) && times.some(({ from }) => OF_DAYS.test(said.slice(0, from)));
  return isOfDays || SEVERAL.test(said) || OWN_MONEY.test(said) || (COSTS.test(said) && times.length > 0);
}

const LOOKS = atStart('fungua, open, show, onyesha, nenda, go to, list, angalia, view, tafuta, find, search');
const WANTS_FILE = anywhere(
  'export, download, pakua, pdf, excel, xlsx, csv, picha, picture, email, barua pepe, report, ripoti',
);

/** "36k petty cash dar, picha za passport" has paid for them. */
const BEGINS_WITH_AMOUNT = /^(?:tzs|tsh|sh)?\s*\d[\d,.]*(?:\s?(?:k|m|elfu|laki|milioni)\b|(?<=\d{4,}|,\d{3})\s)/i;

/** "Fungua invoice mpya HL-0397 …" makes one. */
const OPENS_NEW = /^(?:fungua|open)\s+(?:(?:invoice|ankara)\s+mpya|an?\s+new\s+invoice)\s.*\b[a-z]{1,6}-?\d{2,}/i;

/** "I took 250,000 from petty cash for the police report" has paid for it. */
const SPENT_ON =
  /^(?:(?:i|we) (?:took|paid|gave|spent|withdrew|used|bought)|(?:ni|tu)(?:me|li)(?:to|lip|nunu|chuku)\p{L}+)\s.*\d.*\s(?:for|ya|za)\s[^,.;]*\b(?:report|ripoti|picha|pictures?)\b[^,.;]*$/iu;

/** Names a task only to see or have what was recorded: "Fungua cash withdraws". */
export function asksForRecords({ text, words }: { readonly text: string; readonly words: string }): boolean {
  return (
    (LOOKS.test(text) && !OPENS_NEW.test(words)) ||
    (WANTS_FILE.test(words) && !BEGINS_WITH_AMOUNT.test(words) && !SPENT_ON.test(words))
  );
}

const TASK = new RegExp(
  `^(?:please )?${oneOf('open, show, go to, fungua, export, nitumie, nipe, tuma, fanya, create, send, email, download, toa')}\\b`,
);
const STILL_ASKS = anywhere('nini, ngapi, how, what, je, eleza, niambie, salio, balance, kuna');
const TOPIC = anywhere(
  'invoice, ankara, truck, lori, magari, supplier, wasambazaji, expense, matumizi, gharama, route, safari, trip, customer, ' +
    'mteja, wateja, bank, benk, akaunti, payment, malipo, salio, balance, profit, faida, hasara, tracking, fuatilia, ' +
    'module, mfumo, system, ripoti, report, fuel, diesel, petrol, deposit, transfer, topup, user, watumiaji, staff, stock, ' +
    'inventory, owner, mmiliki, creditor, debtor, trailer, employee, guarantor, order, voucher, statement, ledger, ' +
    'financial, registration, mmiliki wa lori, audit, ukaguzi, kagua, kuna ngapi, ni ngapi, jumla ya, idadi ya, muhtasari, ' +
    'overview, stats, takwimu, hesabu, lipwa, haijalipwa, hazijalipwa, zisizolipwa, unpaid, paid, available, inapatikana, ' +
    'bado hazijalipwa',
);

/** About the business, and no bare command. */
export function isSystemRelatedQuery(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (!said || isAssistantChitchat(text)) return false;
  if (TASK.test(said) && !said.includes('?') && !STILL_ASKS.test(said)) return false;
  return TOPIC.test(said);
}
