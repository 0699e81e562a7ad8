import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { isExplanatoryMessage } from '@/assistant/language/guessed-commands/explanationTest';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { ASKS_TO_BOOK, asOrdered } from '@/assistant/reading/left-out/withoutPoliteness';
import { wrapped } from '@/core/text/wrapped';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { verbForms } from '../reading/verbStems';
import { anywhere, atStart, oneOf } from './phrases';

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
  'au bado, au hapana, au nusu, au la, ama bado, ama hapana, ama la, ama bdo, au bdo, or not, ikoje, zikoje, likoje, mbona, ngapi, ngap, ngp, gan, nini, jinsi, how, hows, what, whats, why, je, lini, wapi, nani, gani, kwa nini, kubwa kuliko, ndogo kuliko, mangapi, wangapi, vingapi, mingapi, kingapi, shingapi, zipi, yupi, yapi, lipi, kipi, wepi, zozote, yoyote, yeyote, lolote, chochote, wowote, ipi, upi, is there any, are there any',
);

/** "Gharama zilizozidi milioni mbili", but "refund ya premium iliyozidi" */
const ASKS_ABOVE = /\b(?:zilizozidi|zinazozidi|iliyozidi|yaliyozidi|waliozidi|wanaozidi)\s+[^\s,.;]/i;

/** "Did we top up …", "should we move …" */
const ASKS_WHETHER =
  /^(?:(?:did|have|has|had|should|shall|does|do|is|are|was|were)\s+(?:we|i|he|she|they|it|you|there|any)|(?:did|has|does)\s+\w+)\b/i;

/** "Kuna balance transfer inasubiri", but "kuna gharama ya 50,000 imetoka" */
const ASKS_IF_THERE = /^(?:bado\s+)?kuna\s[^,.;\d]*\s(?:i|zi|ya|li|wa|a)(?:na|me|li)\p{L}+\W*$/iu;

/** "Who took 450,000 from petty cash", but "when they have paid, …" */
const ASKS_WHICH = /^(?:and\s+)?(?:which|who|whose|where|when (?:did|was|were|is|will))\b/i;

/**
 * "402 DAB service contract yake imelipwa": whoever has paid it names the invoice, how much, when, or from what, or tells it
 * behind a comma.
 */
export const ASKS_IF_COST_PAID =
  /^(?!.*(?:\b[a-z]{1,6}-\d|\d{4}|\b(?:kutoka|kwa|na|petty|from|leo|jana|tayari)\b))(?:[^\s,]+\s+){3,}(?:i|zi|ya)(?:me|li)lipwa\W*$/i;

/** "Is HL-0382 paid", "HL-0382 paid yet", "SO-0119 ishalipwa": but "was not paid" tells it. */
const ASKS_IF_PAID = new RegExp(
  wrapped`
    ^\S+\s+(?:i|zi|ya)shalipwa\W*$|
    (?:i|zi|ya)(?:me|mesha|sha)lipwa\s+kweli\W*$|
    ^(?:is|are|was|were)(?:n['’]?t)?\s+(?!not\b|\d|being\b)\S.*\s(?:paid|settled|cleared)\b|
    ^(?!.*(?:\bnot\b|n['’]?t\b)).*\b(?:paid|settled|cleared)\s+yet\W*$
  `,
  'i',
);

/** "Ile withdrawal ya 18m ya operations imepita": whoever tells what became of it orders none. */
const ASKS_WHAT_BECAME = new RegExp(
  wrapped`
    ^(?:na\s+)?(?:(?:ile|zile|hiyo|hizo|hii)\s|(?:withdraw(?:al)?|transfer|top-?up|malipo|payment)\s)[^,.;]*\s
    (?:i|zi|ya)(?:me|mesha|sha|li)(?:pit|idhinish|thibitish|kubali[wk])\p{L}+\W*$
  `,
  'iu',
);

/** "Angalia kama kuna …", "hebu cheki kama wamelipa", "ni kweli au kakosea"; but "weka ya gereji kama haijalipwa" asks nothing */
const WHETHER = new RegExp(
  wrapped`
    \b(?:cheki|check|angalia|hakikisha|niambie|kujua|ujue|ulizia|uliza)\s+(?:kama|ni\s+kweli)\b|\bni\s+kweli\s+au\b|
    (?<!\b(?:na(?:ona|hisi)|inaonekana)\s|\b(?:u?i|u?zi|u|ya)?(?:wek|andik|ingiz)[ae]\s[^.;?]*)\bkama\s+
    (?:kuna|bado|ni\s+kweli|(?:ha)?(?:ni|tu|a|wa|i|zi|li|ya)(?:me|mesha|li|na|ja)(?!vyo)[a-z]{2,})\b
  `,
  'i',
);

/** "Naomba kuthibitisha kama ankara HL-0357 imelipwa", "please confirm whether …", but "thibitisha kama ilivyo" */
const MAKES_SURE = new RegExp(
  wrapped`
    \b(?:ku|ni|u|uni)?(?:thibitish|hakikish)i?[ae]\s+(?:
      iwapo|ikiwa|
      kama(?=\s+(?:kuna|bado|ni|(?:\S+\s+){0,4}(?:ha)?(?:a|wa|i|zi|li|ya)(?:me|mesha|sha|li|na|ja)(?!vyo)[a-z]{2,}))|
      (?:\S+\s+){0,3}[a-z]{2}-?\d+\s+(?:i|zi)(?:me|mesha|sha)lipwa
    )\b|\b(?:confirm|verify|make sure)\s+(?:if|whether)\b
  `,
  'i',
);
/** "Hali ya malipo ya HL-0357" */
const ASKS_STATE =
  /^(?:naomba\s+)?(?:hali|status)\s+(?:ya|za|of)\s+(?:malipo|payments?|invoices?|ankara)\b|\bpayment status\b/i;

/** "Hivi ni kweli tuna milioni 40 kwao", "una uhakika", "…, is that right", "… au nimekosea" */
const DOUBTS = new RegExp(
  wrapped`
    ^(?:hivi|eti|(?:hebu\s+)?ni kweli)\s|
    \b(?:una uhakika|are you sure|or am i wrong|is (?:that|it) (?:right|true|correct|so))\b|
    \bau\s+(?:ni(?:me|na)kose\p{L}+|sivyo|ni hasara)\b
  `,
  'iu',
);
/** "Niambie itanilipa", but "toa 50,000, halafu niambie salio" */
const WANTS_TO_HEAR = /(?<!\b(?:halafu|alafu|kisha|then|and|na)\s+)\b(?:u?niambie|tell me)\b/i;

/** "HC-0350 vp, wamelipa", but "vipi boss, lipa …", "mambo vipi, …" and "vipi kama …" */
const HOW_ABOUT =
  /^\W*(?:vipi|vp)\s+[^\s,]*\d|^\W*(?!(?:mambo|habari|salama|uko)\s+v)[^\s,]+(?:\s+[^\s,]+){0,4}\s+(?:vipi|vp)\b(?!\s+(?:kama|nikiweka|tukiweka)\b)/i;

/** "Naomba kujua T 928 DVC imeshashusha Mbeya", "I'd like to know …" */
const WISHES_TO_KNOW = new RegExp(
  wrapped`
    \b(?:naomba|tunaomba|(?:ni)?nataka|tunataka|(?:ni)?nahitaji|(?:ni|tu)ngependa|napenda)\s+ku
    (?:jua|fahamu|fahamishwa|julishwa)\b|\b(?:want|need|like|love)\s+to\s+(?:know|find out)\b
  `,
  'i',
);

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

/** "Pwani settled what was left on HC-0344", "clears what we owe for the tracker", "book what came in" */
const PAYS_WHAT =
  /^(?!(?:has|have|had|did|do|does|who|when|how)\b)(.*\b(?:settl(?:e[ds]?|ing)|clear(?:s|ed|ing)?|pa(?:id|ys?|ying)|book|post|enter|record|add)(?:\s+off)?)\s+what\b/i;

/** "…, ishaingia kwenye vitabu au niiweke", "is it in the books already or should I enter it": what is there is booked by nobody. */
export const ASKS_IF_BOOKED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tayari\s+)?(?:
        (?:i|zi|ya|li)(?:me(?:sha)?|sha|li)(?:ingi|andik|rekodi|wek)\p{L}*|(?:i|zi|ya|li)(?:po|ko|mo)
      )
      (?:\s+tayari)?(?:\s+(?:kwenye|katika)\s+(?:ma)?(?:vitabu|kitabu|mfumo|system|rekodi|books))?(?:\s+tayari)?\s*,?\s+
      (?:au|ama)\s+(?:bado\s+)?(?:ni|tu)(?:i|zi|ya|li)?(?:wek|ingiz|andik|rekodi)\p{L}*(?:\s+mimi)?|
      (?:is|are|has|have)\s+(?:it|that|this|they|these)\s+(?:been\s+)?(?:already\s+)?
      (?:in\s+the\s+(?:books|system)|recorded|entered|booked|posted)(?:\s+(?:already|yet))?
      (?:\s*,?\s+or\s+(?:should|shall|do|must)\s+(?:i|we)\s+(?:enter|record|book|post|add|put)\b.*)?
    )(?!\p{L})
  `,
  'iu',
);

/** "… itatosha au tuongeze kabla ya kesho", "… or should we wait": whoever names the other case wants to hear which it is. */
export const OR_ELSE = new RegExp(
  wrapped`
    \s+(?:au|ama|or)\s+(?:
      (?:ha|tu)\p{L}{4,}|(?:i|zi|ya|li|a|wa)(?:ta|na|me)\p{L}{3,}|(?:do|should|shall|must|will)\s+(?:i|we)(?!\p{L})
    )[^,.;?!]*
  `,
  'iu',
);

/** "Operations inatosha kulipa Nuru", but "salio linatosha kulipa, lipa" */
const ASKS_IF_ENOUGH = /(?<!\p{L})(?:i|zi|li|ya)(?:na|ta)tosha\s+ku\p{L}+[^,.;]*$/iu;

const QUESTIONS: readonly RegExp[] = [
  ...[
    ASKS,
    OR_ELSE,
    ASKS_IF_ENOUGH,
    ASKS_ABOVE,
    ASKS_WHICH,
    ASKS_WHETHER,
    ASKS_IF_THERE,
    ASKS_IF_COST_PAID,
    ASKS_IF_PAID,
    ASKS_IF_BOOKED,
    ASKS_WHAT_BECAME,
    WHETHER,
    MAKES_SURE,
  ],
  ...[HOW_ABOUT, ASKS_STATE, DOUBTS, WANTS_TO_HEAR, WISHES_TO_KNOW, OPINION, PRICE, RECKONS],
];

/** "Hauhusiani na gari lolote", "sio ya safari yoyote": behind a denial, "any" asks nothing. */
const DENIES_ANY =
  /(?<!\p{L})(?:ha\p{L}*hus[iu]\p{L}*|si|sio|siyo)(?:\s+[^\s,.;?]+){1,3}\s+(?:yoyo|yeyo|lolo|chocho|wowo|zozo)te(?!\p{L})/giu;

/** Asks, whatever it is about: such a text is no answer, and starts nothing that posts. */
export function hasQuestionWord(words: string): boolean {
  const said = asOrdered(words).replace(DENIES_ANY, '').replace(ASKS_TO_BOOK, '').replace(PAYS_WHAT, '$1').trim();
  return said.endsWith('?') || QUESTIONS.some((form) => form.test(said));
}

const WRITES = new RegExp(
  wrapped`
    (?:^|[,.;]\s*|\b(?:naomba|tafadhali|please|can you|could you|help me(?: to)?|nisaidie(?: ku)?)\s*)(?:
      (?:u?ni)?tafsiri\w*|translate|rewrite|rephrase|reword|paraphrase|proofread|
      (?:(?:u?ni)?(?:andik|tung|andali|pangi)(?:a|e|ie)|write|draft|compose)\s+(?:\w+\s+){0,5}?(?:
        ajenda|agenda|ujumbe|meseji|sms|barua|tangazo|utangulizi|hotuba|message|letter|e-?mail|whatsapp|text|
        reminder|reply|apology|speech|introduction|memo|makala|article|advert|post
      )
    )\b
  `,
  'i',
);

const EXAMPLE =
  /\b(?:u?ni(?:pe|patie|wekee|onyeshe)|naomba|toa|give (?:me|us)|show me|i need|with)\s+(?:an?\s+|some\s+)?(?:mfano|mifano|examples?|samples?)\b/i;

/** "Sentensi hii ni sahihi, "We have receive …"?": what stands in quotes is the text itself, and asks nothing. */
const QUOTED = /["“”](?:[^"“”\s]+\s+){3,}[^"“”]*["“”]/;
const OF_TEXT =
  /\b(?:sentensi|sentence|sarufi|grammar|spelling|wording|kiingereza|english|kiswahili|swahili|sahihisha|fupisha|correct|shorten|shorter|sounds?|polite)\b/i;

const asksAboutText = (words: string) => QUOTED.test(words) && OF_TEXT.test(words.replace(QUOTED, ' '));

/** "Ukiwa wewe ungefanyaje?" */
const IN_YOUR_PLACE = /\b(?:ukiwa|ungekuwa)\s+(?:ni\s+)?(?:wewe|mimi)\b|\bif you were (?:me|in my|i\b)/i;

/** A text to be written or translated, advice or an example: whatever it speaks of, it asks nothing of the records. */
export function asksToWrite(words: string): boolean {
  return WRITES.test(words) || EXAMPLE.test(words) || IN_YOUR_PLACE.test(words) || asksAboutText(words);
}

const SEVERAL = new RegExp(
  wrapped`
    ^(?:(?:personal|monthly|indirect)\s+)?(?:
      (?:expenses|revenues|withdraw(?:al)?s|transfers|top-?ups|payments)\s+(?:za|of|for)|
      (?:expense|revenue|withdraw(?:al)?|transfer|top-?up)\s+za
    )\b
  `,
  'i',
);
/** "Top up tulizofanya tarehe 25": those that were made are asked for, and no new one is ordered. */
const MADE_BEFORE =
  /^(?:(?:supplier|balance|cash)\s+)?(?:withdraw(?:al)?s?|transfers?|top[ -]?ups?|payments?)\s+(?:(?:ni|tu|u|a|wa)li|(?:i|zi|li|ya)li)(?:yo|zo|lo)\p{L}{3,}/iu;
/** Swahili has one form for one and for several. */
const OWN_MONEY = /^(?:revenue|mapato|matumizi|gharama)\s+binafsi\s+[yz]a\b/i;
/** "Agnes Maro personal expenses za mwezi huu" */
const OF_DAYS =
  /\b(?:expenses?|revenues?|withdraw(?:al)?s?|transfers?|top-?ups?|payments?|matumizi|gharama|malipo)\s+(?:za|of|from)\s+$/i;
const COSTS = atStart('matumizi, gharama, mapato, revenue, income, expenses, monthly expenses');
const WANTED = /^(?:(?:naomba|nataka|nipe|nipatie|give me)\s+)+/i;
const OWN_COSTS = /\b(?:personal\s+\w+|(?:matumizi|mapato|gharama|expenses?|revenues?)\s+binafsi)\b/i;
/** "Personal expenses Agnes Maro", and the other way round */
const OF_OWNER = /^personal\s+(?:expenses|revenues)\s+\p{L}|\p{L}\s+personal\s+(?:expenses|revenues)\b/iu;
/** "Kopa Ridge invoice na malipo october": two lists, and no payment. */
const BOTH_LISTS =
  /\b(?:invoices?|ankara)\b[^.;?]*(?:,|\b(?:na|and))\s+(?:malipo|payments?)\b|\b(?:malipo|payments?)\b[^.;?]*(?:,|\b(?:na|and))\s+(?:invoices?|ankara)\b/i;
/** "Twiga wamefanya malipo, invoice zote" tells that somebody has paid. */
const DID = /\b(?:ni|tu|a|wa)(?:me|li)\p{L}{3,}|\b(?:paid|received|got|made)\b/iu;
export const asksForBoth = (words: string) => BOTH_LISTS.test(words) && !DID.test(words);
const ORDERS_FIRST = new RegExp(
  `^(?:ku)?${verbForms('wek-, andik-, ingiz-, ongez-, rekodi, lip-, to-, add, book, record, pay')}\\s`,
  'i',
);
const AMOUNT = /\d{4,}|\d\s?(?:k|m)\b|\b(?:elfu|laki|milioni|million)\b/i;

/** "Jumla ya monthly expenses", "monthly expenses bila Gurudumu": without an amount, they are asked for. */
const ALL_OF_THEM = new RegExp(
  wrapped`
    ^(?:jumla\s+ya|(?:the\s+)?total\s+(?:of|for))\s+(?:personal|monthly|indirect)\s|
    \b(?:expenses|gharama|matumizi)\s+
    (?:bila|isipokuwa|ukiacha|except|excluding|without|(?:kwa\s+)?kila|per|for each|by)\s
  `,
  'i',
);

/** "Personal expenses za Agnes Maro" and "nipe matumizi ya mwezi huu" want to see them. */
export function namesSeveral(words: string): boolean {
  const said = words.trim().replace(WANTED, '');
  const times = periodPlacesIn(said);
  const isOfDays = !/\d{4,}/.test(said) && times.some(({ from }) => OF_DAYS.test(said.slice(0, from)));
  // "Personal expenses Mwajuma Shirima oktoba": nobody records a whole month without an amount.
  const isOfMonth = times.some(({ period }) => period.from < period.to) && OWN_COSTS.test(said);
  const isOrder = AMOUNT.test(said) || ORDERS_FIRST.test(said);
  return (
    isOfDays ||
    ((isOfMonth || [OF_OWNER, ALL_OF_THEM, MADE_BEFORE].some((form) => form.test(said)) || asksForBoth(said)) &&
      !isOrder) ||
    SEVERAL.test(said) ||
    OWN_MONEY.test(said) ||
    (COSTS.test(said) && times.length > 0)
  );
}

const LOOKS = atStart('fungua, open, show, onyesha, nenda, go to, list, angalia, view, tafuta, find, search');
/** "Nionyeshe gharama ambazo hazijalipwa", "… imebaki laki tano, hebu nioneshe order zote" */
const SHALL_BE_SHOWN =
  /(?:^|[,.;]\s*hebu\s+)(?:(?:please|tafadhali|naomba|nataka|i want to|let me)\s+)*(?:(?:u?ni|u?tu)?on(?:ye?|e)she|ku(?:zi|ya)?ona|show (?:me|us)|see)\s/i;
const WANTS_FILE = anywhere(
  'export, download, pakua, pdf, excel, xlsx, csv, picha, picture, email, barua pepe, report, ripoti',
);

/** "36k petty cash dar, picha za passport" has paid for them. */
const BEGINS_WITH_AMOUNT = /^(?:tzs|tsh|sh)?\s*\d[\d,.]*(?:\s?(?:k|m|elfu|laki|milioni)\b|(?<=\d{4,}|,\d{3})\s)/i;

/** "Fungua invoice mpya HL-0397 …" makes one. */
const OPENS_NEW = /^(?:fungua|open)\s+(?:(?:invoice|ankara)\s+mpya|an?\s+new\s+invoice)\s.*\b[a-z]{1,6}-?\d{2,}/i;

/** "I took 250,000 from petty cash for the police report" has paid for it. */
const SPENT_ON = new RegExp(
  wrapped`
    ^(?:(?:i|we) (?:took|paid|gave|spent|withdrew|used|bought)|(?:ni|tu)(?:me|li)(?:to|lip|nunu|chuku)\p{L}+)
    \s.*\d.*\s(?:for|ya|za)\s[^,.;]*\b(?:report|ripoti|picha|pictures?)\b[^,.;]*$
  `,
  'iu',
);

/** Names a task only to see or have what was recorded: "Fungua cash withdraws". */
export function asksForRecords({ text, words }: { readonly text: string; readonly words: string }): boolean {
  return (
    (LOOKS.test(text) && !OPENS_NEW.test(words)) ||
    SHALL_BE_SHOWN.test(words) ||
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
