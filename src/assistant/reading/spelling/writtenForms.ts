import { DAY } from '@/assistant/reading/amounts-days/readReplyDate';
import { numberWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { MONTH_STARTS } from '@/records/documents/sheets/sheetDays';
import { levenshtein } from '@/records/matching/editDistance';

type Form = readonly [written: RegExp, meant: string | ((...found: string[]) => string)];

/** "Eh, naomba …": so people begin to speak, and to ask. */
const WISHES = new RegExp(
  String.raw`^(?:(?:eh+|e?ah+|aa+h*|mm+h*|uh+|um+|erm?|yaani|habari(?: za \w+)?|hello|hi|hey|(?:good )?(?:morning|afternoon|evening)|` +
    'mambo(?: vipi)?|shikamoo|salaam|samahani(?: sana)?|apologies|sorry|(?:na|nina|naku|tuna)?omba(?: msaada wa)?|(?:ni)?nataka|tunataka|' +
    `e{2,}h?|hall?o+|niaje|so(?! that|-?\\d)|kwa ?hiyo|hivyo|labda|huenda|tumekubaliana(?: kuwa| kwamba)?|tumeamua|maybe|perhaps|nadhani|nafikiri|i think|i guess|ni?ngependa|tungependa|nahitaji|tafadhali|please|pls|kindly|sasa|hebu|basi|u?nisaidie(?=\\s+ku)|i (?:want|need|would like)(?: to)?|` +
    String.raw`can you|could you|let'?s|boss|bosi)\b[\s,.]*)+`,
  'i',
);
const STEMS = 'hamish|ongez|wek|andik|lip|tum|jaz|to|und|tengenez|ingiz|pelek';
/** "Kuhamisha", "uhamishe" and "tuhamishe" are the same order as "hamisha"; "Mto" is a customer. */
const ORDER_FORMS: readonly Form[] = [
  [new RegExp(`^ku(${STEMS})a\\b`, 'i'), '$1a'],
  [new RegExp(`^(?:u|tu|mu|m)(${STEMS})e\\b`, 'i'), '$1a'],
  [/^(?:ku|u|tu)(rekodi)\b/i, '$1'],
  // "Utoaji wa fedha 300000 …"
  [new RegExp(`^u(${STEMS})aji\\s+(?:wa|ya|kwa)\\b`, 'i'), '$1a'],
];

const DIGITS = 'moja|mbili|tatu|nne|tano|sita|saba|nane|tisa';
/** "Tarehe kumi na tano" */
const DAY_IN_WORDS = new RegExp(
  String.raw`(?<=\b(?:tarehe|tar\.?|date)\s+)(?:(?:ya|iwe|ni)\s+)?((?:kumi|ishirini|thelathini)(?:\s+na\s+(?:${DIGITS}))?|mosi|ya kwanza|${DIGITS})\b`,
  'gi',
);
const dayInFigures = (_: string, said = '') => {
  const numbers = said.split(/\s+na\s+/i).map((word) => numberWord(word.replace(/^(?:mosi|ya kwanza)$/i, 'moja')));
  return String(numbers.reduce((sum, number) => sum + (number?.kind === 'number' ? number.value : 0), 0));
};

const ORDINALS =
  'first second third fourth fifth sixth seventh eighth ninth tenth eleventh twelfth thirteenth fourteenth fifteenth sixteenth seventeenth eighteenth nineteenth twentieth'.split(
    ' ',
  );
/** "The fifteenth of October", "twenty first October" */
const ORDINAL_DAY = new RegExp(
  String.raw`\b(?:the\s+)?(?:(twenty|thirty)[\s-]+)?(${ORDINALS.join('|')}|thirtieth)(?:\s+of)?(?=\s+(?:${MONTH_STARTS})[a-z]*\b)`,
  'gi',
);
const TENS: Readonly<Record<string, number>> = { twenty: 20, thirty: 30 };
const ordinalInFigures = (_: string, tens = '', day = '') =>
  String((TENS[tens.toLowerCase()] ?? 0) + (ORDINALS.indexOf(day.toLowerCase()) + 1 || 30));

/** "Tarehe nane" as "tarehe 8" */
export const withDaysInFigures = (words: string) =>
  words.replace(DAY_IN_WORDS, dayInFigures).replace(ORDINAL_DAY, ordinalInFigures);

/** Words that name nobody, as people type them in haste. */
const HASTY: Readonly<Record<string, string>> = {
  im: "i'm",
  hyo: 'hiyo',
  hio: 'hiyo',
  iyo: 'hiyo',
  hzo: 'hizo',
  izo: 'hizo',
  hvyo: 'hivyo',
  dk: 'dakika',
  mwz: 'mwezi',
  mwzi: 'mwezi',
  mwez: 'mwezi',
  wik: 'wiki',
  wki: 'wiki',
  das: 'days',
  dys: 'days',
  mnth: 'month',
  ulopita: 'uliopita',
  ilopita: 'iliyopita',
  sry: 'sorry',
  srry: 'sorry',
  sory: 'sorry',
  thx: 'thanks',
  tnx: 'thanks',
  lkn: 'lakini',
  nambie: 'niambie',
  nambia: 'niambie',
  wp: 'wapi',
  wap: 'wapi',
  ngai: 'ngapi',
  napi: 'ngapi',
  gai: 'gani',
  ktk: 'katika',
  kwny: 'kwenye',
  mbna: 'mbona',
  tfdhl: 'tafadhali',
  tafdhl: 'tafadhali',
  invois: 'invoice',
  invoisi: 'invoice',
  naoma: 'naomba',
  naoba: 'naomba',
  zke: 'zake',
  yke: 'yake',
  wke: 'wake',
  lke: 'lake',
  asbh: 'asubuhi',
  asbhi: 'asubuhi',
  asubh: 'asubuhi',
  mchna: 'mchana',
};
const EACH_HASTY = new RegExp(String.raw`(?<![\w.@&/-])(?:${Object.keys(HASTY).join('|')})(?![\w@&/-]|\.\w)`, 'gi');
/** "Cyo", "cjui", "cjapata": it sounds like "si", but "CMA" is a name. */
const SHORT_NOT =
  /(?<![\p{L}\d.@&/-])c(?=yo(?!\p{L})|na\s+u?hakika(?!\p{L})|ja\p{L}{3}|[bdfjkmptw][aeiou]\p{L}*i(?!\p{L}))/giu;
/** "Aya", "apo", "azipo", "akuna": many leave out the first letter as they speak. */
const WITHOUT_H =
  /(?<![\p{L}\d.@&/'-])(?=(?:aya|ap[ao]|uy[uo]|aw[ao]|ivi|ivyo|ebu|apana|aku(?:na|ja\p{L}{3,})|aipo|a(?:zi|wa|tu)(?:po|na|ja\p{L}{3,}))(?![\p{L}\d@&'-]))/giu;
/** "PC Dar", "kasha dogo", "fedha ndogondogo" */
const CALLED_TILL =
  /\bpc(?=\s+(?:ya\s+)?(?:dar|tunduma)\b)|(?<!\p{L})(?:kasha dogo|kasha la (?:fedha|pesa|hela)|(?:fedha|pesa|hela) ndogo ?ndogo|cash ?box)(?!\p{L})/giu;
/** "Faida y safari", "trela z T 476 DMU"; a capital is that of a name. */
const SHORT_OF = /(?<![\p{L}\d.@&/'-])([ywzl])(?=\s+(?:\p{L}{2}|t?\s?\d{3}\s?[a-z]{3}(?!\p{L})))/gu;
/** "Sa 4 asubuhi" */
const SHORT_HOUR = /\bsa(?=\s+\d{1,2}\b(?![.,]\d))/gi;
/** "Sahv", "saizi", "saa hizi" */
const SPOKEN_NOW = /(?<![\p{L}\d.@&/'-])sa{1,2}\s?(?:hi?|i)[vz]i?(?![\p{L}\d@&'-])/giu;
/** "Rite now", "rght now" */
const RIGHT_NOW = /(?<![\p{L}\d.@&/'-])r[igh]{0,3}te?\s+now(?!\p{L})/giu;
/** "Ishafika", "zishalipwa": "imeshafika" in speech */
const HAS_DONE =
  /(?<![\p{L}\d.@&/'-])(i|zi|li|ya|a|wa|tu|ni)sha(?=(?:fik|ondok|ingi|vuk|tok|pak|shush|anz|rud|ish|pit|maliz|let|tum|pew|pok)\p{L}*a(?!\p{L}))/giu;
/** "Ilikua", "imekua": so "ilikuwa" is said */
const HAS_BEEN = /(?<![\p{L}\d.@&/'-])((?:a|i|zi|li|ya|u|wa|tu|ni)(?:li|me))kua(?!\p{L})/giu;
/** "Havent", "didn’t": "cant" and "wont" are words only in books. */
const NOT_SHORTENED =
  /(?<![\p{L}\d.@&/'-])(have|has|had|did|does|do|is|was|are|were|wo|ca|could|should|would)n['’]?t(?!\p{L})/giu;
/** "Iko na sh ngapi?" */
const IT_HAS = /\b(i|zi)ko\s+na(?=\s+(?:sh|tsh|shilingi|salio|balance|kiasi|hela|pesa|ngapi)\b)/gi;

/** "Itoke operations isiwe QIM", but not "PUMA isiwe" or "isiwe zaidi ya 500k" */
const LET_IT_NOT_BE =
  /(?:^|(?<=[\p{L}\d])(?:\s*,)?\s+(?:(?:na|ila|lakini|and|but)\s+)?)(?:i|zi|a|wa)siwe\s+(?=\p{L}{2})(?!(?:zaidi|chini|tena|sana|na|ila|lakini)(?!\p{L}))/giu;

/** Whoever speaks of next year lets nothing wait for tomorrow. */
const NEXT_YEAR = /\bmwaka\s+kesho\b/gi;

/** A message with such words in full, for whoever reads it. */
export const withHasteSpelt = (words: string) =>
  words
    .replace(EACH_HASTY, (word) => HASTY[word.toLowerCase()] ?? word)
    .replace(SHORT_NOT, 'si')
    .replace(NOT_SHORTENED, "$1n't")
    .replace(WITHOUT_H, 'h')
    .replace(SHORT_OF, '$1a')
    .replace(SHORT_HOUR, 'saa')
    .replace(SPOKEN_NOW, 'sasa hivi')
    .replace(RIGHT_NOW, 'right now')
    .replace(HAS_DONE, '$1mesha')
    .replace(HAS_BEEN, '$1kuwa')
    .replace(CALLED_TILL, 'petty cash')
    .replace(IT_HAS, '$1na')
    .replace(NEXT_YEAR, 'mwaka ujao')
    .replace(LET_IT_NOT_BE, (_, at: number) => (at === 0 ? 'sio ' : ', sio '));

/** As people type on a phone. Beside these words, names may be meant. */
const SHORT: Readonly<Record<string, string>> = {
  acc: 'account',
  acct: 'account',
  bal: 'balance',
  bt: 'but',
  tar: 'tarehe',
  trh: 'tarehe',
  trf: 'transfer',
  tfr: 'transfer',
  ops: 'operations',
  inv: 'invoice',
  ins: 'insurance',
  insp: 'inspection',
  subs: 'subscription',
  wb: 'weighbridge',
  tpup: 'topup',
  'w/d': 'withdraw',
  dsm: 'dar',
  tdm: 'tunduma',
  moro: 'morogoro',
  mexp: 'monthly expense',
  pexp: 'personal expense',
  prev: 'personal revenue',
  'p expense': 'personal expense',
  'p revenue': 'personal revenue',
  hbr: 'habari',
  naomb: 'naomba',
  andka: 'andika',
  ebu: 'hebu',
  frm: 'from',
  fo: 'for',
  u: 'you',
  r: 'are',
};
const EACH_SHORT = new RegExp(`\\b(?:${Object.keys(SHORT).join('|')})\\b(?![-_/\\d&.])`, 'gi');
/** "Kwa ajil ya", "kwajili ya" */
const SHORT_SAKE = /\bkwa(?:\s?aj\p{L}{0,4}|ji[lr]\p{L}{0,2})\s+ya(?!\p{L})/giu;
/** "Nmetoa", "ntalipa" */
const SHORT_I = /\bn(?=(?:me|li|ta)\p{L}{3})/giu;
/** "Ame-settle", "wamepay" */
const MIXED = /\b(?:ka|(?:a|wa|i|zi)(?:me|li))-?(pay|settle|clear)(?!\p{L})/giu;
const PAST: Readonly<Record<string, string>> = { pay: 'paid', settle: 'settled', clear: 'cleared' };
/** "Wamelpa", "amelip" */
const SHORT_PAID = /\b((?:a|wa|i|zi|tu|ni)me)(?:lpa|ilpa|lip|lipaa)(?!\p{L})/giu;
/** "Wamesha lipa" */
const APART = /(?<!\p{L})((?:a|wa|i|zi|tu|ni|li|ya)mesha)\s+(?=(?:lip|maliz|tum|rudish|poke)\p{L})/giu;
/** A computer is called so, too. */
const SHORT_TILL = /\bpc(?=[\s.]*$)/gi;

/** Whether money comes or goes: no letter too many or too few may turn that round. "Makato" is another word. */
const KINDS = ['revenue', 'revenues', 'income', 'mapato', 'matumizi', 'expense', 'expenses', 'gharama'];
/** Long enough that no other word is so near: "insurence", "weighbrige". */
const COSTS = ['insurance', 'weighbridge', 'subscription', 'inspection'];
const EACH_LONG = /(?<![\p{L}\d'-])\p{L}{5,}(?![\p{L}\d'-])/gu;
const lettersOf = (word: string) => [...word].sort().join('');
function withKindSpelt(word: string): string {
  const typed = word.toLowerCase();
  const isNear = (known: string) => known[0] === typed[0] && levenshtein(typed, known, 1) === 1;
  // "Insurnace"
  const isMixedUp = (known: string) => known !== typed && lettersOf(known) === lettersOf(typed);
  const near =
    KINDS.find((kind) => typed.length !== kind.length && isNear(kind)) ??
    COSTS.find((cost) => isNear(cost) || isMixedUp(cost));
  return near && !KINDS.includes(typed) ? near : word;
}

/** The same in whole words. */
export const withoutShortForms = (words: string) =>
  withHasteSpelt(words)
    .replace(EACH_LONG, withKindSpelt)
    .replace(EACH_SHORT, (word) => SHORT[word.toLowerCase()] ?? word)
    .replace(SHORT_SAKE, 'kwa ajili ya')
    .replace(SHORT_I, 'ni')
    .replace(MIXED, (_, verb: string) => PAST[verb.toLowerCase()] ?? verb)
    .replace(SHORT_PAID, '$1lipa')
    .replace(APART, '$1')
    .replace(SHORT_TILL, 'petty cash');

/** "Agnes Maro's rent", but no "that's fine" */
const POSSESSIVE = /(?<=\p{L})(?<!\b(?:that|it|he|she|let|what|there))['’]s\b/giu;
export const withoutPossessive = (words: string) => words.replace(POSSESSIVE, '');

/** What people write in another way than the readers of money know it, in the order in which it is changed. */
const FORMS: readonly Form[] = [
  [WISHES, ''],
  // "Nilisahau road licence …", "… nikasahau kuandika, iweke kwa tarehe ya jana"
  [/(?:^|[\s,]+)(?:ni|tu)(?:li|me|ka)sahau\b(?:\s+ku(?:i|zi)?(?:andika|weka|rekodi|ingiza)\b)?[\s,]*/gi, ' '],
  [/[\s,;]+(?:i|zi)(?:weke|andike|rekodi|ingize)\s+(?:kwa\s+)?(?=tarehe\b)/gi, ' '],
  [/^\s+/, ''],
  // "T 160 DXJ weka bima ya October"
  [/^(t ?\d{3} ?[a-z]{3})[\s,]+(weka|andika|rekodi|ingiza)\s+/i, '$2 $1 '],
  [/^raise\s+(?:an?\s+|the\s+)?(?=invoice\b)/i, 'create '],
  [/\binvoice\s+(?:no|nr)\b[.:]?\s+(?=[a-z]{1,4}[- ]?\d)/gi, 'invoice '],
  [/\bover\s+to\b/gi, 'to'],
  // "490,000 kama mwezi uliopita" is as much as then, and for no other month.
  [
    /(?<=\d\S*)\s+(?:kama|sawa na|like|same as)\s+(?:(?:ile|hiyo)\s+)?(?:[yz]a\s+)?(?:(?:mwezi|wiki|mwaka)\s+(?:uliopita|iliyopita|jana)|last\s+(?:month|week|year))\b/gi,
    '',
  ],
  // "Mlima Steel just paid …, it landed in our NMB account"
  [/\bjust\s+(?=paid\b)/gi, ''],
  [/[\s,]+(?:it|which)\s+(?:has\s+)?(?:landed|arrived|came|went|is|was)\s+(?:in(?:to)?|on)\s+(?:our\s+)?/gi, ' into '],
  // "Iliingia jana"
  [new RegExp(String.raw`^(?:i|zi)(?:li|me)(?:ingia|toka)\s+(?=${DAY}\W*$)`, 'i'), 'tarehe '],
  // "Iliingia operations", "ilitoka kwa QIM" answer where it came in, and who paid.
  [/^(?:i|zi)(?:li|me)ingia\s+(?:(?:kwenye|katika|kwa)\s+)?(?=\D+$)/i, 'benk '],
  [/^(?:i|zi)(?:li|me)toka\s+(?:(?:kwenye|katika|kwa)\s+)?(?=\D+$)/i, 'kutoka '],
  // "Cash ilitolewa operations", but "imetolewa na nani?"
  [
    /^(?:(?:pesa|hela|fedha|cash|money)\s+(?:i|zi)(?:li|me)to(?:ka|lewa)|(?:i|zi)(?:li|me)tolewa)\s+(?:(?:kwenye|katika|kwa)\s+)?(?!na\b|(?:leo|jana|juzi)\b|.*(?:\?|\b(?:wapi|lini|nani|gani|ipi|ngapi)\b))(?=\D+$)/i,
    'kutoka ',
  ],
  [
    /^(?:the\s+)?(?:cash|money)\s+(?:was|has been)\s+(?:taken|drawn|withdrawn)\s+(?:out of|from)\s+(?=[^\d?]+$)/i,
    'from ',
  ],
  // "Toa kwa Mkuki Makambako" answers who gives.
  [/^toa\s+kwa\s+(?!ajili\b)(?=\D+$)/i, 'kutoka '],
  ...ORDER_FORMS,
  [DAY_IN_WORDS, dayInFigures],
  [ORDINAL_DAY, ordinalInFigures],
  // "… halafu uniambie ikiwa tayari"
  [
    new RegExp(
      wrapped`
        [\s,]*(?:(?:halafu|kisha|then|na|and)\s+)?(?:u?ni(?:ambie|julishe|taarifu)|let me know|tell me)
        (?:\s+(?:ikiwa|ikishakuwa|uki\p{L}+|iki\p{L}+|when|once|if|tafadhali)\b[^\d,.]*)?$
      `,
      'iu',
    ),
    '',
  ],
  // "Operations, yaani ile ya shilingi sio ya dola"
  [/[,\s]+(?:yaani\s+)?ile ya (?:shilingi|tzs)(?:\s+(?:sio|siyo|si)\s+(?:ile\s+)?ya (?:dola|usd))?/gi, ' TZS'],
  [/[,\s]+(?:yaani\s+)?ile ya (?:dola|usd)(?:\s+(?:sio|siyo|si)\s+(?:ile\s+)?ya (?:shilingi|tzs))?/gi, ' USD'],
  [/[,\s]+the (?:shillings?|tzs) (?:one|account)\b/gi, ' TZS'],
  [/[,\s]+the (?:dollars?|usd) (?:one|account)\b/gi, ' USD'],
  [/\bop[ae]resheni\b/gi, 'operations'],
  // "Lipa 40,000, fund za Mizani"
  [/\bfund(?=\s+(?:[yz]a|[yz]ao|[yz]ake)\b)/gi, 'funds'],
  // "Move fuel funds Nuru Isaka to Mkuki Chalinze"
  [/^(move|transfer|shift)\s+fuel\s+(?=funds\b)/i, '$1 '],
  [/\b(?:ile|hiyo|that)\s+(?=(?:akaunti|account|benki?|bank)\b)/gi, ''],
  [/^chomoa\b/i, 'toa'],
  [/\bhl\s+(?=(?:dollars?|dola|usd|operations|ops)\b)/gi, 'harbo '],
  // "Hapana, mpeleke Morogoro"
  [/\b(?:i|zi|u|m|mu|wa)?(?:peleke|pelekee|pelekwe|hamishie)\b|(?<=\S\s)peleka\b/gi, 'kwenda'],
  [/\binapitia\b/gi, 'kupitia'],
  [/^(?:kinyume|geuza)[\s,]+(?=kutoka|toka|from)/i, ''],
  [/\bfrm\b/gi, 'from'],
  // "Badala yake topup …", "mlipie ada ya shule" is for somebody
  [/^(?:badala yake|instead)[\s,]+/i, ''],
  [
    /^(?:(?:halafu|hapo ?hapo|sasa|sawa|basi|pia|na|kisha)[\s,]+)*mlipie\s+(?=(?:ada|kodi|hospitali|matibabu|dawa|bili|bill|rent|school|nauli|tiketi)\b)/i,
    'personal expense ',
  ],
  // "Mpaka Clearing wameishiwa, waongezee" says why.
  [
    /[\s,]+(?:wa|a|i|li)me(?:ishiwa|pungukiwa|kwama)\b(?:\s+(?:salio|hela|pesa|mafuta|fedha)\b)?(?=\s*[,.]\s*\p{L}|\s+\p{L}*(?:ongez|wek|jaz|tum))/giu,
    '',
  ],
  [/^(\p{L}[\p{L} ]{3,40}?)[\s,]+(?:wa|m|mw)(?:ongez|wek)(?:e|ee|ea)[\s.!]*$/iu, 'topup $1'],
  // "Ongeza mapato ya Omary Bakari"
  [
    /^(?:ongeza|weka|ingiza|andika|rekodi|add|record|book)\s+(?:mapato|revenue)\s+(?:ya|of|for)\s+/i,
    'personal revenue ',
  ],
  [/^(?:ongeza|weka|ingiza|andika|rekodi|add|record|book)\s+matumizi\s+ya\s+(?!mwezi\b)/i, 'personal expense '],
  // "[20/10, 10:42] Elisha: Grace naomba …"
  [/^\[[^\]]{5,25}\]\s*[^:]{2,30}:\s*(?:\p{Lu}\p{L}+,?\s+(?=n?a?omba\b))?/iu, ''],
  // "Put 6 million on Bima Salama's account"
  [/^put\s+(.+?)\s+(?:on|into|onto|in)\s+/i, 'weka $1 kwa '],
  [/(?<=\p{L})['’]s (?:account|balance)\b/giu, ''],
  [POSSESSIVE, ''],
  // "Create an invoice", "book a personal revenue"
  [/^(create|make|book|record|add|pay|enter|post)\s+(?:an?|the)\s+(?:new\s+)?/i, '$1 '],
  [/\bout of\b/gi, 'from'],
  // "Benki ya Pwani, akaunti ya operations"
  [/(\b(?:benki?|bank)\b[^,;\d]{0,40}?)\s*,?\s+(?:akaunti|account)\s+(?:ya\s+)?(?=\p{L})/giu, '$1 '],
  // The till of the office
  [/\bpesa ndogo(?:[ -]ndogo)?\b/gi, 'petty cash'],
  [/\b(?:toka|kutka|ktoka|kutok)\b/gi, 'kutoka'],
  [/\bkw(?:nd|ed|en)a\b/gi, 'kwenda'],
  // "Itoke Iringa badala ya Morogoro"
  // "T 744 DBK itoke" leaves that truck out.
  [/\b(?:i|zi|li|ya)toke\b(?=\s+(?![a-z]\s?\d{3}))/gi, 'kutoka'],
  // "Chukua kwa SELCOM"
  [/^chukua\s+(?:kwa|kutoka)\s+(?=\D+$)/i, 'kutoka '],
  // "Ikatwe kwenye salio la PUMA", "kata kwa PUMA"
  [
    new RegExp(
      wrapped`
        \b(?:[iu]|zi|li|ya)?kat(?:we|wa|a|e)\s+(?:kwenye|kutoka|katika|kwa)\s+(?:
          (?:hela|pesa|fedha|deni)\s+
          (?:(?:la|ya|yetu|letu|lake|yao|lao|za|zetu|iliyoko|iliyopo|lililoko|kwa|pale)\s+)*
        )?(?=\p{L})
      `,
      'giu',
    ),
    'kutoka ',
  ],
  // "… 860,000 toa operations", but no "toa gari T 504 DWS"
  [
    /(?<=\d\S*\s(?:[^.;]*\s)?)toa\s+(?:kwenye\s+)?(?=\p{L}{3})(?!(?:gari|lori|truck|namba|hiyo|hii|hizo|pesa|hela|fedha|salio|kwa|maelezo)\b)/giu,
    'kutoka ',
  ],
  [/^(?:ni|m|u)?(?:tengenez|andali)(?:ee|ie|ea|ia)\s+(?=invoice|ankara)/i, 'tengeneza '],
  // "Take it out of QIM collections", "put down 130k from …"
  [/[,;]?\s*\b(?:and\s+)?(?:take|charge)\s+(?:it|this|that)\s+(?:out\s+)?(?:of|from|to)\b/gi, ' from'],
  [/^put(?: down\b|(?=\s+\S*\d\S*\s+for\b))/i, 'withdraw'],
  // "… and write that it is the weekly share"
  [
    /[,\s]+(?:and\s+)?(?:please\s+)?write\s+(?:that\s+)?(?:(?:it\s+(?:is|was)|it['’]s)\s+)?(?:for\s+)?(?=\p{L})/giu,
    ' maelezo ',
  ],
  // "…, haitoki kwenye akaunti yetu"
  [
    /[,;]\s*(?:haitoki|haitatoka|sio|siyo|si|not)\s+(?:kutoka\s+|from\s+|kwenye\s+)*(?:akaunti|benki?|account|bank)(?:\s+yetu)?(?=[\s,.]*$)/gi,
    '',
  ],
  // "SELCOM > PUMA 300000", "ziende PUMA"
  [/\s*(?:[-=]*>|→)\s*/g, ' kwenda '],
  [/\b(?:li|i|zi|ya|u)ende\b/gi, 'kwenda'],
  // "Sio nusu" is the whole of it.
  [/\b(?:sio|siyo|si|not)\s+(?:nusu|robo|half|a quarter)\b/gi, 'yote'],
  // "Itoke operations, alilipwa kwa benki": which one is said before.
  [/[,;]\s*\p{L}+lip(?:wa|a|ia)\s+kwa\s+(?:njia\s+ya\s+)?(?:benki?|bank)(?=\W*$)/giu, ''],
  // "A/C 0661****980" is an account, whatever digits are left of it.
  [/(?:\b(?:a\/c|acc(?:oun)?t|akaunti)\b[\s.:]*(?:no\b\.?\s*)?)?(?<!\w)\d*[*xX]{2,}\d+\b/gi, ''],
  // "HL 0370", "h l 0370": no amount begins with a nought.
  [/\b([a-z]) ([a-z]) (?=0\d{2,5}\b)/gi, '$1$2 '],
  [/\b(?!(?:sio|siyo|si|not|no|na|ni|ya|la|wa|to|ref|simu|tel)\b)([a-z]{2,3}) (0\d{2,5})\b(?! ?\d)/gi, '$1-$2'],
  // "Jina liwe Permit", "mmiliki awe Esther Swai"
  [/\b(?:li|u|a|ya|zi|ki|vi)we\b/gi, 'iwe'],
];

export function asWritten(words: string): string {
  return FORMS.reduce(
    (text, [written, meant]) =>
      typeof meant === 'string' ? text.replace(written, meant) : text.replace(written, meant),
    withoutShortForms(words),
  );
}
