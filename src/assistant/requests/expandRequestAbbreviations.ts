import { memoizeByText } from '@/core/text/memoizeByText';

/** Abbreviations and unusual phrases, with what replaces them before a message is read. */
const SHORT: readonly (readonly [written: RegExp, meant: string])[] = [
  [/\b(?:ngp|ngapp|ngpi|ngap)\b/gi, 'ngapi'],
  [/\b(?:gni|gn)\b/gi, 'gani'],
  [/\bnn\b/gi, 'nini'],
  [/\bwht\b/gi, 'what'],
  [/\b(?:wki|wk)\b(?=\s+(?:hii|ili|iyo|ija|ya))/gi, 'wiki'],
  [/\b(?:mwz|mwzi|mwez)\b/gi, 'mwezi'],
  [/\bcku\b/gi, 'siku'],
  // "The dollar one" doesn't mean one dollar.
  [/\b(dollars?|usd|shillings?|tzs) ones?\b/gi, '$1'],
  [/\btar(?:h|e)?\.?\s+(?=\d{1,2}\b)/gi, 'tarehe '],
  [/\bj3\b/gi, 'jumatatu'],
  [/\bj4\b/gi, 'jumanne'],
  [/\bj5\b/gi, 'jumatano'],
  [/\bP\s?&\s?L\b/gi, 'faida'],
  // The records have these words in English.
  [/\binjini\b/gi, 'engine'],
  [/\bbetri\b/gi, 'battery'],
  [/\bbreki\b/gi, 'brake'],
  [/\bumeme\b/gi, 'power'],
  [/\byadi\b/gi, 'yard'],
  // "Ime-approve" becomes "imeapprove" (is approved).
  [/\b([a-z]{1,5}(?:me|na|li|sha)(?:[yzl]?o|ye)?)-([a-z]+)\b/gi, '$1$2'],
  // "Tume lipa" becomes "tumelipa" (we have paid).
  [
    /\b((?:ni|tu|u|a|m|wa|i|zi|li|ya)me|ha(?:tu|wa|i|zi|li|ya)?ja)\s+(?=(?:lip|fik|paki|shush|tok|ondok|ish|anz|maliz|rudi|vuk|chelew|wek|poke)[a-z]*\b)/gi,
    '$1',
  ],
  // In "nipe no yake" (give me his number), "no" stands for "namba" (number).
  [/\bno\.?\s+(?=(?:yake|yao|zake|zao|ya)\b)/gi, 'namba '],
  [/\b(?:kwann|kwnn)\b/gi, 'kwa nini'],
  [/\bdolari\b/gi, 'dola'],
  [/\bhv\b/gi, 'hivi'],
  [/^\W*(?:remind me|nikumbushe)\s+(?=(?:what|how|who|which|when|where|deni|jina|namba|kama|ni|kazi|majukumu)\b)/i, ''],
  // "Tuma … kwa email yao" (send … to their email): the mail finds the address itself.
  [
    /(?<=\b(?:tuma|tumie|mtumie|watumie|pelekea|peleka|send)\b.*)\b(kwa|kwenye|to) (e-?mail|barua pepe) (?:yao|yake)\b/gi,
    '$1 $2',
  ],
  // "Kopa's invoices" becomes "Kopa invoices".
  [/\b(?!(?:what|who|where|how|that|it|let|there|here)['’])([a-z]{3,})['’]s\b/gi, '$1'],
  [/\b(?:zko|ziok)\b/gi, 'ziko'],
  [/\bofisini\b/gi, 'ofisi'],
  [/\bordha\b/gi, 'orodha'],
  [/\b(?:octoba|oktba)\b/gi, 'oktoba'],
  // "2nadaiwa" stands for "tunadaiwa" (we owe).
  [/\b2(?=(?:na|me|li)[a-z]{3})/gi, 'tu'],
  [/\b(?:picha (?:nzima|ya (?:kampuni|biashara))|full picture|big picture)\b/gi, 'hali nzima'],
  [/\b(?:kuna )?(?:mapya gani|jipya gani|nini kipya)\b|\bwhat(?:'s| is) new\b/gi, 'hali nzima'],
  [/\bleseni (?:ya|za) usafirishaji\b/gi, 'latra'],
  [/\b(?:milioni|laki|elfu)\s+(?=ngapi\b|gani\b)/gi, 'kiasi '],
  [/\btuli(?:yo|zo|cho|lo)\s+na(?:yo|zo|cho|lo)\b/gi, ''],
  [
    /\b(?:(?:yame|zime|lime|ime)kaa|yuko|ziko|zipo|yapo|yako|iko|liko|standing|parked|idle)\s+(?:tu\s+)?(?:kwenye\s+|in the\s+|at the\s+)?(?:yard|yadi)\b/gi,
    'hayana safari',
  ],
  [/\bmwaka (?:mzima|wote)\b/gi, 'mwaka huu'],
  [/\bmoro\b/gi, 'Morogoro'],
  [/\bsio\s+(?:shilingi|tsh|tzs)\b/gi, ''],
  // "Nionyeshe supplier topups screen" (show me that screen) becomes "fungua supplier topups" (open supplier topups).
  [/^\W*(?:(?:ni)?onyeshe?|show(?: me)?)\s+(?:the\s+)?(.+?)\s+(?:screen|skrini|page|ukurasa|module)\W*$/i, 'fungua $1'],
  [/\b(?:hakuna|hamna|haina|hazina|halina) (?:shida|tatizo|noma|neno)\W*$/i, 'sawa'],
  // "Bado?" (still?) asks how many are left.
  [/^\W*(?:na\s+)?bado\W*$/i, 'bado ngapi'],
  // "Wanalipaga" (they usually pay) becomes "wanalipa" (they pay).
  [/\b((?:a|wa|i|zi|ya|li|tu|hu)(?:na|li)\w{3,}a)ga\b/gi, '$1'],
  // "Weka za zamani juu" (put the old ones on top) asks for the oldest.
  [/^weka\s+(?=[ywzl]a\b|kwa\b)/i, ''],
  // "Pesa iliyoingia na kutoka" (money in and out) becomes "iliyoingia na iliyotoka" (that came in and went out).
  [/\b(\w*ingia(?:yo|zo)?)\s+na\s+kutoka\b(?!\s+(?:kwa|kwenye)\b)/gi, '$1 na iliyotoka'],
  [/\b(?:ma)?karatasi\s+(?=[yz]a\s+(?:gari|lori|t?\s?\d{3}\b))/gi, 'hati '],
  // "HC0350" becomes "HC-0350".
  [/\b(?!(?:no|ya|za|wa|la|na|of|ni)\b)([a-z]{2})\s?(?=0\d{3}\b(?!\s?\d))/gi, '$1-'],
  // "Invoice HL 0337" becomes "Invoice HL-0337".
  [/(?<=\b(?:invoice|inv|ankara|order|oda)\s+)(?!(?:ya|za|wa|la|na|no|of)\b)([a-z]{2,3})\s+(?=\d{4}\b)/gi, '$1-'],
  // "Deni la Baobab weka kwenye Excel" (put Baobab's debt into Excel) becomes "… kwa Excel" (in Excel).
  [/\b(?:na\s+)?(?:ni)?wek(?:a|e|ee)\s+(?:kwenye|katika|kwa|in)\s+(?=(?:excel|pdf|csv|xlsx|picha)\b)/gi, 'kwa '],
  [
    /\b(?:(?:yaliyo|zilizo|iliyo|lililo) na|yenye|zenye)\s+(?:safari|trip)\b(?!\s+(?:ngapi|nyingi|chache|zaidi))/gi,
    'yaliyo safarini',
  ],
  [/\bhow(?:'s| is) business\b/gi, 'how is the company doing'],
  // "Nimpelekee orodha" (that I bring him the list) becomes "nipe orodha" (give me the list).
  [/\bni(?:m|wa)?pelekee\b/gi, 'nipe'],
  // "Kabla hatujafunga mwezi nataka …" (before we close the month, I want …): the first part isn't part of the
  // question.
  [/^\W*kabla\s+(?:sija|haja|hatuja)\w+(?:\s+\w+){0,3}?\s+(?=(?:nataka|naomba|nipe|hebu|niambie|nionyeshe)\b)/i, ''],
  // "Si ulisema jana …" (didn't you say yesterday …) only introduces the question.
  [/^\W*(?:si\s+)?(?:u|m)li(?:sema|niambia|tuambia)\s+(?:(?:jana|juzi|leo|asubuhi)\s+)?(?:(?:kwamba|kuwa)\s+)?/i, ''],
  [/\b(?:kwa\s+)?siku ya\s+(?=(?:leo|jana|juzi)\b)/gi, ''],
  // "Magari yaliyo chini ya QIM TRANSPORT" (trucks under QIM TRANSPORT) belong to that company.
  [
    /\b(?:i|li|zi|ya)(?:li)?(?:yo|zo|lo|po|ko)\s+chini ya\s+(?!\d|(?:siku|wiki|mwezi|milioni|laki|elfu|dola|usd|tzs|sh)\b)/gi,
    'ya ',
  ],
  // "Linaloenda Arusha, hapana linalotoka Arusha" (going to Arusha, no, coming from Arusha): only the correction
  // counts.
  [/\b\p{L}+\s+(\p{L}{3,})[\s,.]+(?:hapana|samahani|no|sorry)[\s,.]+(?=\p{L}+\s+\1\b)/giu, ''],
  // "Toa zinazorudi, nataka zinazoenda tu" (drop those coming back, I only want those going there): only the second
  // part counts.
  [
    /^\W*(?:toa|ondoa|acha|achana na|remove|drop|leave out)\s+[^,.]+[,.]\s*(?:na\s+)?(?:(?:nataka|naomba|nipe|baki na|bakiza|i want|keep)\s+)+(?=.*\b(?:tu|pekee|only)\W*$)/i,
    '',
  ],
  // "No new position since Monday" means "bila position" (without a position).
  [
    /\b(?:position|positions|location|mahali)\s+(?:zake|zao|yake)?\s*(?:haija|hazija|hayaja|haja)(?:badilish|sasish|gus|badilik)\w*|\b(?:haija|hazija|hayaja|haja)(?:badilish|sasish|gus)\w*\s+(?:position|location|mahali)\w*|\bno new positions?\b|\b(?:have|has) not had (?:their|its) positions? \w+/gi,
    'bila position',
  ],
  // "Fungua sehemu ya payroll" (open the payroll section) becomes "fungua payroll" (open payroll).
  [/\b(?:u?ni)?fungu(?:a|e|lie)\s+(?:ile\s+|hiyo\s+)?(?:sehemu|ukurasa|page|section)\s+(?:[yw]a|of)\s+/gi, 'fungua '],
  [/\bopen (?:up )?(?:the )?(.+?) (?:page|section|screen)\b/gi, 'open $1'],
  [/simamishwa kazi\b/gi, 'simamishwa'],
  [/\b(wiki|mwezi|mwaka) (?:nzima|mzima|yote|wote) (?=(?:iliyopita|uliopita)\b)/gi, '$1 '],
  // "Juzi juzi" (recently) doesn't name a day.
  [/\b(?:(?:ni\s+)?[ywzl]a\s+)?juzi\s?juzi\b/gi, ''],
  // "Wanapiga simu kila siku" (they phone every day) only says why somebody asks.
  [
    /\b(?:wana|ana|ame|wame|kani)\w*pig\w*\s+simu(?:\s+kila(?:\s+baada ya)?\s+\w+(?:\s+(?:moja|mbili|tatu|tano|kumi|\d+)\b)?)?/gi,
    '',
  ],
  // "Nizipeleke kwa mkaguzi" (so that I can take them to the auditor) only says why somebody asks.
  [/[\s,]+ni(?:zi|i|ya)(?:pelek|tum|kabidh)e\s+kwa\s+\p{L}+\W*$/iu, ''],
  // "Put the balances into Excel" becomes "the balances in Excel".
  [/\bput\s+(.+?)\s+(?:in|into|on)\s+(?:an?\s+)?(?=(?:excel|pdf|csv|xlsx|spreadsheet)\b)/gi, '$1 in '],
  [/\band\s+(?:e-?mail|mail)\s+(?:it|them)\s+(?:to\s+)?me\b/gi, 'by email'],
  // A "breakdown of costs" lists their kinds. It isn't about a broken truck.
  [
    /\b(?:breakdown|mchanganuo)\s+(?=(?:[yzl]a|of)\s+(?:the\s+)?(?:gharama|matumizi|expenses?|costs?|madeni|deni)\b)/gi,
    'kwa aina ',
  ],
];

/** Replaces abbreviations and unusual phrases in a message. */
export const expandRequestAbbreviations = memoizeByText((words): string => {
  return SHORT.reduce((text, [written, meant]) => text.replace(written, meant), words);
});
