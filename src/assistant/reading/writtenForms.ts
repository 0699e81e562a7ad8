import { readNumberWord } from '@/core/money/numberWords';

type Form = readonly [written: RegExp, meant: string | ((...found: string[]) => string)];

/** Matches words with which people begin to speak, such as "eh, naomba …" (please). */
const WISHES = new RegExp(
  String.raw`^(?:(?:eh+|e?ah+|aa+h*|mm+h*|uh+|um+|erm?|yaani|habari(?: za \w+)?|hello|hi|hey|(?:good )?(?:morning|afternoon|evening)|` +
    'mambo(?: vipi)?|shikamoo|salaam|samahani(?: sana)?|apologies|sorry|(?:na|nina|naku|tuna)?omba(?: msaada wa)?|(?:ni)?nataka|tunataka|' +
    `e{2,}h?|hall?o+|niaje|so(?! that|-?\\d)|kwa ?hiyo|hivyo|labda|huenda|tumekubaliana(?: kuwa| kwamba)?|tumeamua|maybe|perhaps|nadhani|nafikiri|i think|i guess|ni?ngependa|tungependa|nahitaji|tafadhali|please|pls|kindly|sasa|hebu|basi|u?nisaidie(?=\\s+ku)|i (?:want|need|would like)(?: to)?|` +
    String.raw`can you|could you|let'?s|boss|bosi)\b[\s,.]*)+`,
  'i',
);
const STEMS = 'hamish|ongez|wek|andik|lip|tum|jaz|to|und|tengenez|ingiz|pelek';
/** "Kuhamisha" (to transfer) and "uhamishe" (transfer it) become "hamisha". "Mto" is a customer's name and stays. */
const ORDER_FORMS: readonly Form[] = [
  [new RegExp(`^ku(${STEMS})a\\b`, 'i'), '$1a'],
  [new RegExp(`^(?:u|tu|mu|m)(${STEMS})e\\b`, 'i'), '$1a'],
  [/^(?:ku|u|tu)(rekodi)\b/i, '$1'],
  // "Utoaji wa fedha 300000" (withdrawal of money) becomes "toa fedha 300000".
  [new RegExp(`^u(${STEMS})aji\\s+(?:wa|ya|kwa)\\b`, 'i'), '$1a'],
];

const DIGITS = 'moja|mbili|tatu|nne|tano|sita|saba|nane|tisa';
/** Matches a day in words: "tarehe kumi na tano" (the 15th). */
const DAY_IN_WORDS = new RegExp(
  String.raw`(?<=\b(?:tarehe|date)\s+)(?:(?:ya|iwe|ni)\s+)?((?:kumi|ishirini|thelathini)(?:\s+na\s+(?:${DIGITS}))?|mosi|${DIGITS})\b`,
  'gi',
);
const dayInFigures = (_: string, said = '') => {
  const numbers = said.split(/\s+na\s+/i).map((word) => readNumberWord(word.replace(/^mosi$/i, 'moja')));
  return String(numbers.reduce((sum, number) => sum + (number?.kind === 'number' ? number.value : 0), 0));
};

/** Turns "tarehe nane" (the 8th) into "tarehe 8". */
export const convertDayWordsToNumbers = (words: string) => words.replace(DAY_IN_WORDS, dayInFigures);

/** Abbreviations and misspellings that people type on phones. */
const SHORT: Readonly<Record<string, string>> = {
  lkn: 'lakini',
  bt: 'but',
  tar: 'tarehe',
  trh: 'tarehe',
  trf: 'transfer',
  tfr: 'transfer',
  sory: 'sorry',
  ops: 'operations',
  inv: 'invoice',
  tpup: 'topup',
  dsm: 'dar',
  tdm: 'tunduma',
  moro: 'morogoro',
  'p expense': 'personal expense',
  'p revenue': 'personal revenue',
  tfdhl: 'tafadhali',
  tafdhl: 'tafadhali',
  mbna: 'mbona',
  hbr: 'habari',
  naomb: 'naomba',
  andka: 'andika',
  ebu: 'hebu',
  ktk: 'katika',
  kwny: 'kwenye',
  frm: 'from',
  fo: 'for',
  u: 'you',
  r: 'are',
};
const EACH_SHORT = new RegExp(`\\b(?:${Object.keys(SHORT).join('|')})\\b(?![-_/\\d&.])`, 'gi');
/** Matches misspellings of "kwa ajili ya" (for), such as "kwajili ya". */
const SHORT_SAKE = /\bkwa(?:\s?aj\p{L}{0,4}|ji[lr]\p{L}{0,2})\s+ya(?!\p{L})/giu;
/** Matches "n" instead of "ni" (I) before a verb: "nmetoa" (I withdrew). */
const SHORT_I = /\bn(?=(?:me|li|ta)\p{L}{3})/giu;
/** "PC" means petty cash before "Dar" or "Tunduma" and at the end. Elsewhere, it may be a computer. */
const SHORT_TILL = /\bpc(?=\s+(?:ya\s+)?(?:dar|tunduma)\b|[\s.]*$)/gi;

/** Replaces abbreviations with whole words. */
export const expandAbbreviations = (words: string) =>
  words
    .replace(EACH_SHORT, (word) => SHORT[word.toLowerCase()] ?? word)
    .replace(SHORT_SAKE, 'kwa ajili ya')
    .replace(SHORT_I, 'ni')
    .replace(SHORT_TILL, 'petty cash');

/**
 * Replacements that turn typed phrases into the standard words that the code for money expects. They run in this order.
 */
const FORMS: readonly Form[] = [
  [WISHES, ''],
  // "Nilisahau" (I forgot) is removed, and so is "iweke" (put it) before a date.
  [/(?:^|[\s,]+)(?:ni|tu)(?:li|me|ka)sahau\b(?:\s+ku(?:i|zi)?(?:andika|weka|rekodi|ingiza)\b)?[\s,]*/gi, ' '],
  [/[\s,;]+(?:i|zi)(?:weke|andike|rekodi|ingize)\s+(?:kwa\s+)?(?=tarehe\b)/gi, ' '],
  [/^\s+/, ''],
  // "T 160 DXJ weka bima" (put insurance) becomes "weka T 160 DXJ bima".
  [/^(t ?\d{3} ?[a-z]{3})[\s,]+(weka|andika|rekodi|ingiza)\s+/i, '$2 $1 '],
  [/^raise\s+(?:an?\s+|the\s+)?(?=invoice\b)/i, 'create '],
  [/\binvoice\s+(?:no|nr)\b[.:]?\s+(?=[a-z]{1,4}[- ]?\d)/gi, 'invoice '],
  [/\bover\s+to\b/gi, 'to'],
  // "Kutoka balance ya Bima Salama" (from the balance of …) becomes "kutoka Bima Salama".
  [/\b(kutoka|toka|from)\s+(?:kwenye\s+)?(?:balance|salio)\s+(?:ya|la|of)\s+(?=\p{L})/giu, '$1 '],
  // "490,000 kama mwezi uliopita" (like last month) is about the amount, not the month.
  [
    /(?<=\d\S*)\s+(?:kama|sawa na|like|same as)\s+(?:(?:ile|hiyo)\s+)?(?:[yz]a\s+)?(?:(?:mwezi|wiki|mwaka)\s+(?:uliopita|iliyopita|jana)|last\s+(?:month|week|year))\b/gi,
    '',
  ],
  // "Mlima Steel just paid …, it landed in our NMB account" becomes "Mlima Steel paid … into NMB account".
  [/\bjust\s+(?=paid\b)/gi, ''],
  [/[\s,]+(?:it|which)\s+(?:has\s+)?(?:landed|arrived|came|went|is|was)\s+(?:in(?:to)?|on)\s+(?:our\s+)?/gi, ' into '],
  // "Iliingia operations" (it came into operations) names the receiving account.
  [/^(?:i|zi)(?:li|me)ingia\s+(?:(?:kwenye|katika|kwa)\s+)?(?=\D+$)/i, 'benk '],
  [/^(?:i|zi)(?:li|me)toka\s+(?:(?:kwenye|katika|kwa)\s+)?(?=\D+$)/i, 'kutoka '],
  // "Cash ilitolewa operations" (was withdrawn from operations) names the account.
  [
    /^(?:(?:pesa|hela|fedha|cash|money)\s+(?:i|zi)(?:li|me)to(?:ka|lewa)|(?:i|zi)(?:li|me)tolewa)\s+(?:(?:kwenye|katika|kwa)\s+)?(?!na\b|(?:leo|jana|juzi)\b|.*(?:\?|\b(?:wapi|lini|nani|gani|ipi|ngapi)\b))(?=\D+$)/i,
    'kutoka ',
  ],
  [
    /^(?:the\s+)?(?:cash|money)\s+(?:was|has been)\s+(?:taken|drawn|withdrawn)\s+(?:out of|from)\s+(?=[^\d?]+$)/i,
    'from ',
  ],
  // "Toa kwa Mkuki Makambako" (take it from …) names the payer.
  [/^toa\s+kwa\s+(?!ajili\b)(?=\D+$)/i, 'kutoka '],
  ...ORDER_FORMS,
  [DAY_IN_WORDS, dayInFigures],
  // "… halafu uniambie ikiwa tayari" (then tell me when it's ready) is removed.
  [
    /[\s,]*(?:(?:halafu|kisha|then|na|and)\s+)?(?:u?ni(?:ambie|julishe|taarifu)|let me know|tell me)(?:\s+(?:ikiwa|ikishakuwa|uki\p{L}+|iki\p{L}+|when|once|if|tafadhali)\b[^\d,.]*)?$/iu,
    '',
  ],
  // "Operations, yaani ile ya shilingi" (I mean the one in shillings) becomes "operations TZS".
  [/[,\s]+(?:yaani\s+)?ile ya (?:shilingi|tzs)(?:\s+(?:sio|siyo|si)\s+(?:ile\s+)?ya (?:dola|usd))?/gi, ' TZS'],
  [/[,\s]+(?:yaani\s+)?ile ya (?:dola|usd)(?:\s+(?:sio|siyo|si)\s+(?:ile\s+)?ya (?:shilingi|tzs))?/gi, ' USD'],
  [/[,\s]+the (?:shillings?|tzs) (?:one|account)\b/gi, ' TZS'],
  [/[,\s]+the (?:dollars?|usd) (?:one|account)\b/gi, ' USD'],
  [/\boparesheni\b/gi, 'operations'],
  [/\b(?:ile|hiyo|that)\s+(?=(?:akaunti|account|benki?|bank)\b)/gi, ''],
  [/^chomoa\b/i, 'toa'],
  [/\bhl\s+(?=(?:dollars?|dola|usd|operations|ops)\b)/gi, 'harbo '],
  // "Mpeleke Morogoro" (take it to Morogoro) becomes "kwenda Morogoro" (to Morogoro).
  [/\b(?:i|zi|u|m|mu|wa)?(?:peleke|pelekee|pelekwe|hamishie)\b|(?<=\S\s)peleka\b/gi, 'kwenda'],
  [/\binapitia\b/gi, 'kupitia'],
  [/^(?:kinyume|geuza)[\s,]+(?=kutoka|toka|from)/i, ''],
  [/\bfrm\b/gi, 'from'],
  // "Badala yake" (instead) is removed. "Mlipie ada ya shule" (pay his school fees) is a personal expense.
  [/^(?:badala yake|instead)[\s,]+/i, ''],
  [
    /^(?:(?:halafu|hapo ?hapo|sasa|sawa|basi|pia|na|kisha)[\s,]+)*mlipie\s+(?=(?:ada|kodi|hospitali|matibabu|dawa|bili|bill|rent|school|nauli|tiketi)\b)/i,
    'personal expense ',
  ],
  // "Mpaka Clearing wameishiwa, waongezee" (they have run out, give them more) becomes "topup Mpaka Clearing".
  [
    /[\s,]+(?:wa|a|i|li)me(?:ishiwa|pungukiwa|kwama)\b(?:\s+(?:salio|hela|pesa|mafuta|fedha)\b)?(?=\s*[,.]\s*\p{L}|\s+\p{L}*(?:ongez|wek|jaz|tum))/giu,
    '',
  ],
  [/^(\p{L}[\p{L} ]{3,40}?)[\s,]+(?:wa|m|mw)(?:ongez|wek)(?:e|ee|ea)[\s.!]*$/iu, 'topup $1'],
  // "Ongeza mapato ya Omary Bakari" (add income of …) becomes "personal revenue Omary Bakari".
  [
    /^(?:ongeza|weka|ingiza|andika|rekodi|add|record|book)\s+(?:mapato|revenue)\s+(?:ya|of|for)\s+/i,
    'personal revenue ',
  ],
  [/^(?:ongeza|weka|ingiza|andika|rekodi|add|record|book)\s+matumizi\s+ya\s+(?!mwezi\b)/i, 'personal expense '],
  // Removes time and sender of a message that was copied from another chat: "[20/10, 10:42] Elisha: …".
  [/^\[[^\]]{5,25}\]\s*[^:]{2,30}:\s*(?:\p{Lu}\p{L}+,?\s+(?=n?a?omba\b))?/iu, ''],
  // "Put 6 million on Bima Salama's account" becomes "weka 6 million kwa Bima Salama".
  [/^put\s+(.+?)\s+(?:on|into|onto|in)\s+/i, 'weka $1 kwa '],
  [/(?<=\p{L})['’]s (?:account|balance)\b/giu, ''],
  // "Agnes Maro's rent" becomes "Agnes Maro rent". "That's" stays.
  [/(?<=\p{L})(?<!\b(?:that|it|he|she|let|what|there))['’]s\b/giu, ''],
  [/^(create|make|book|record|add|pay|enter|post)\s+(?:an?|the)\s+(?:new\s+)?/i, '$1 '],
  [/\bout of\b/gi, 'from'],
  // "Benki ya Pwani, akaunti ya operations" (operations account) becomes "benki ya Pwani operations".
  [/(\b(?:benki?|bank)\b[^,;\d]{0,40}?)\s*,?\s+(?:akaunti|account)\s+(?:ya\s+)?(?=\p{L})/giu, '$1 '],
  [/\bpesa ndogo(?:[ -]ndogo)?\b/gi, 'petty cash'],
  [/\b(?:toka|kutka|ktoka|kutok)\b/gi, 'kutoka'],
  [/\bkw(?:nd|ed|en)a\b/gi, 'kwenda'],
  // "Itoke Iringa" (take it from Iringa) names the payer. "T 744 DBK itoke" leaves out that truck.
  [/\b(?:i|zi|li|ya)toke\b(?=\s+(?![a-z]\s?\d{3}))/gi, 'kutoka'],
  [/^chukua\s+(?:kwa|kutoka)\s+(?=\D+$)/i, 'kutoka '],
  // "Ikatwe kwenye salio la PUMA" (deduct it from the balance of PUMA) becomes "kutoka PUMA".
  [
    /\b(?:[iu]|zi|li|ya)?kat(?:we|wa|a|e)\s+(?:kwenye|kutoka|katika|kwa)\s+(?:(?:salio|hela|pesa|fedha|deni)\s+(?:(?:la|ya|yetu|letu|lake|yao|lao|za|zetu|iliyoko|iliyopo|lililoko|kwa|pale)\s+)*)?(?=\p{L})/giu,
    'kutoka ',
  ],
  // "… 860,000 toa operations" (take it from operations) names the account. "Toa gari T 504 DWS" leaves out that truck.
  [
    /(?<=\d\S*\s(?:[^.;]*\s)?)toa\s+(?:kwenye\s+)?(?=\p{L}{3})(?!(?:gari|lori|truck|namba|hiyo|hii|hizo|pesa|hela|fedha|salio|kwa|maelezo)\b)/giu,
    'kutoka ',
  ],
  [/^(?:ni|m|u)?(?:tengenez|andali)(?:ee|ie|ea|ia)\s+(?=invoice|ankara)/i, 'tengeneza '],
  // "Take it out of QIM collections" becomes "from QIM collections", and "put down 130k" becomes "withdraw 130k".
  [/[,;]?\s*\b(?:and\s+)?(?:take|charge)\s+(?:it|this|that)\s+(?:out\s+)?(?:of|from|to)\b/gi, ' from'],
  [/^put(?: down\b|(?=\s+\S*\d\S*\s+for\b))/i, 'withdraw'],
  // "… and write that it is the weekly share" becomes the note.
  [
    /[,\s]+(?:and\s+)?(?:please\s+)?write\s+(?:that\s+)?(?:(?:it\s+(?:is|was)|it['’]s)\s+)?(?:for\s+)?(?=\p{L})/giu,
    ' maelezo ',
  ],
  // "…, haitoki kwenye akaunti yetu" (it doesn't come out of our account) is removed.
  [
    /[,;]\s*(?:haitoki|haitatoka|sio|siyo|si|not)\s+(?:kutoka\s+|from\s+|kwenye\s+)*(?:akaunti|benki?|account|bank)(?:\s+yetu)?(?=[\s,.]*$)/gi,
    '',
  ],
  // "SELCOM > PUMA 300000" and "ziende PUMA" (send them to PUMA) name the receiver.
  [/\s*(?:[-=]*>|→)\s*/g, ' kwenda '],
  [/\b(?:li|i|zi|ya|u)ende\b/gi, 'kwenda'],
  // "Sio nusu" (not half) means the full balance.
  [/\b(?:sio|siyo|si|not)\s+(?:nusu|robo|half|a quarter)\b/gi, 'yote'],
  // Removes masked account numbers, such as "A/C 0661****980".
  [/(?:\b(?:a\/c|acc(?:oun)?t|akaunti)\b[\s.:]*(?:no\b\.?\s*)?)?(?<!\w)\d*[*xX]{2,}\d+\b/gi, ''],
  // "HL 0370" and "h l 0370" are invoice numbers, because no amount begins with 0.
  [/\b([a-z]) ([a-z]) (?=0\d{2,5}\b)/gi, '$1$2 '],
  [/\b(?!(?:sio|siyo|si|not|no|na|ni|ya|la|wa|to|ref|simu|tel)\b)([a-z]{2,3}) (0\d{2,5})\b(?! ?\d)/gi, '$1-$2'],
  // "Liwe", "awe" and other forms of "shall be" become "iwe": "jina liwe Permit" (the name shall be Permit).
  [/\b(?:li|u|a|ya|zi|ki|vi)we\b/gi, 'iwe'],
];

export function standardizePhrases(words: string): string {
  return FORMS.reduce(
    (text, [written, meant]) =>
      typeof meant === 'string' ? text.replace(written, meant) : text.replace(written, meant),
    expandAbbreviations(words),
  );
}
