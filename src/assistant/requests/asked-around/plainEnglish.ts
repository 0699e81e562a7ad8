import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from '../written-out/otherWords';

/** What English says in a roundabout way, in the words that `said-with/` knows. */
const PLAIN_ENGLISH: readonly OtherWords[] = [
  // "How long has each of Jengo's trucks been there?"
  [/\beach (?:one )?of (?=(?:the|our|their|his|her|my)\b|\p{Lu}|t ?\d)/gu, ''],
  // "And customers, what have they paid us?"
  [
    /^(\W*(?:(?:and|ok|so|now|but) )*)((?:\p{L}+ ){0,3}\p{L}+), ((?:what|how|when|where|which)\b[^,.;]*?\b(?:have|has|had|do|does|did|are|is|were|was) )(?:they|he|she|it)\b/iu,
    '$1$3$2',
  ],
  // "How much money did we make from Jengo?"
  [
    /\bhow much(?: money)? (?:did|do|have|has) (?:we|you) (?:ma[dk]e|earn(?:ed)?) (?=(?:from|with|on|off)\b)/gi,
    'what revenue ',
  ],
  // "Money in during December", but "is there money in the account"
  [/\bmoney in (?=(?:in|for|since|from|today|yesterday|this|last)\b)/gi, 'money received '],
  // "Which trucks did we send to Lubumbashi?"
  [
    /\b(trucks?|lorr(?:y|ies)|vehicles?|drivers?|trips?|loads?) (?:(?:that |which )?(?:did |have |has )?we(?: have|['’]ve)? (?:sen[dt]|dispatch(?:ed)?)|(?:was|were|got) (?:sent|dispatched)) (?=to\b)/gi,
    '$1 that went ',
  ],
  // "Is T 899 DDC available for a trip to Arusha?"
  [
    /\b(free|available|idle|empty) (?:for|to (?:do|take|make)) (?:an?|the|another|his|her|its|our)? ?(?:new |next )?(?:trip|load|job|journey)(?: (?:to|from) \p{Lu}\p{L}+)?/gu,
    '$1',
  ],
  [/\b(?:the )?(?:last|latest|most recent) trip (?:of|by) (?=t ?\d{3})/gi, 'safari ya mwisho ya '],
  // "Did our price per litre move between November and December?"
  [
    new RegExp(
      wrapped`
        \b(?:did|has|have)\s+((?:\p{L}+\s+){1,5}?)(?:moved?|changed?|r[io]sen?|f[ae]ll(?:en)?|drop(?:ped)?|(?:go|gone) (?:up|down))\s+
        (?:much\s+)?between\s+(${MONTHS})\s+and\s+(?=(?:${MONTHS})\b)
      `,
      'giu',
    ),
    '$1in $2 and ',
  ],
  [/\b(?:deliveries|consignments)\b/gi, 'trips'],
  // "And after taking out its expenses?"
  [
    /\bafter (?:taking (?:out|off|away)|deducting|removing|subtracting) (?=(?:\p{L}+ ){0,2}(?:expenses|costs)\b)/giu,
    'without ',
  ],
  // "So are we up or down?"
  [/\b(?:are|is|were|was) (?:we|it|they|that|this) up or down\b/gi, 'has it gone up or gone down'],
  // "Kasumbalesa Transit Desk" is an agent.
  [/\bin transit\b/gi, 'on the road'],
  // "Do we still have money with Rusumo Border Services?"
  [
    /\b(?:(?:do we|have we) (?:still |already )?(?:have |got )?|is there )(?:any |some )?(?:money|funds|cash|credit)(?: left| available)? with (?=\p{Lu})/giu,
    'what is our balance with ',
  ],
  // "How much cash did we take out of the bank?"
  [
    /\bhow much (?:cash|money) (?:did|have) we (?:take[n]?|draw[n]?|get|got|withdraw[n]?) (?:out )?(?:of|from) (?:the )?(?:bank|accounts?)\b/gi,
    'withdrawals from the bank',
  ],
  // "What do mechanics earn?", but "what do our trucks earn?"
  [
    /\b(?:what|how much) do (?:the |our )?(?!we\b|i\b|you\b|they\b|trucks|lorries|vehicles|trips|routes|loads|owners|customers|suppliers)(\p{L}+(?: \p{L}+)?s) (?:earn|make|get paid)\b/giu,
    'salaries of $1',
  ],
  // "A breakdown of the December expenses", but that of a truck is one
  [
    /\b(?:an? |the )?(?:detailed |full |complete )?breakdown of (?=(?:\p{L}+ ){0,3}(?:expenses|costs|spending|payments|invoices|revenue|income|debts?|salaries|balances?)\b)/giu,
    '',
  ],
  [/\bdriving for (?=\p{Lu})/gu, 'driving the trucks of '],
  // "Which drivers are off this week?"
  [
    /\b(drivers?|staff|employees|who|anyone|anybody)((?:['’]?s| is| are)?) off(?= (?:today|tomorrow|this|next|on)\b|\W*$)/gi,
    '$1$2 on leave',
  ],
  // "Where can I reach Abdallah?", "I need to call the driver who's closest to Mbeya"
  [
    /\b(?:(?:where|how) (?:can|do|could) (?:i|we)|i (?:need|want|have|['’]d like) to) (?:reach|contact|call|ring|phone|get hold of|get in touch with|speak (?:to|with))\b/gi,
    'phone number of',
  ],
  [/\b(?:the )?(?:closest|nearest) to\b/gi, 'near'],
  // "How much does it cost us to run a truck to Kigali?"
  [
    /\bdoes it cost(?: us)? to (?:run|send|drive|get) (?:a|one) (?:truck|lorry|vehicle) (?=to\b)/gi,
    'do we spend on average on a trip ',
  ],
  // "Which supplier gets most of our money?"
  [
    /\b((?:which|what) \p{L}+|who) (?:gets?|receives?|takes?) (?:the )?(?:most|biggest share)(?: of)?(?: our| the)? money\b/giu,
    '$1 did we pay most',
  ],
  [
    /\b(?:people|staff|employees|ppl|men)(?: (?:that|who))?(?: do we have)? (?:work(?:ing)?|are) (?:in|at) (?:the |our )?(?:garage|workshop)\b/gi,
    'mechanics',
  ],
  // "The biggest invoice we've ever sent"
  [
    /(?<=\b(?:biggest|largest|smallest|oldest|latest|invoices?)\b[^.?!]*) (?:that )?we(?:['’]ve| have)? ever (?:sent|issued|raised|written|made|billed)\b/gi,
    '',
  ],
  // "What's happening with T 221 DVF?"
  [
    /\bwhat(?:['’]?s| is| are) (?:happening|going on|up|the (?:story|latest|news|situation|matter)) (?:with|on|about|at|for) (?=\S)/gi,
    'status of ',
  ],
  [/\bcontact (?:details|information|info|numbers?) (?:for|of)\b/gi, 'phone number of'],
  [/^\W*(?:please |kindly )?share(?: with (?:me|us))? (?=(?:the|an?|all|our|his|her|their)\b)/i, 'give me '],
  [/\b(trips?|trucks?|loads?|routes?) (?:that |which )?(?:end|finish|terminate)s?(?: up)? in (?=\p{Lu})/gu, '$1 to '],
  // "Which trucks have we not heard from since yesterday?"
  [
    /\b(?:have|has) (?:we |anyone |anybody )?(?:not|n['’]?t) (?:been )?heard (?:from|of)\b|\bhaven['’]?t (?:we )?heard from\b/gi,
    'have not posted position',
  ],
  [/\b(rate) (?:that )?we (?:used|got)\b/gi, '$1'],
  // "Still waiting to be cleared at Kasumbalesa"
  [/\b(?:waiting|yet) (?:to be cleared|to clear|for clearance)(?: at)?(?= \p{Lu})/gu, 'at the border'],
  // "Insurances that fall due in January"
  [
    /\b((?:insurances?|papers?|documents?|licen[cs]es?|permits?|latra|comesa|inspections?|certificates?)\b[^.?!,]*?\b)(?:falls? due|(?:is|are|comes?|coming) (?:due|up)(?: for renewal)?|due(?: for renewal)?|up for renewal|lapse[sd]?|need(?:s|ing)? renew(?:al|ing))\b/gi,
    '$1expiring',
  ],
  // What is due to arrive is owed by nobody.
  [
    /\b(?:(?:is|are) )?due (?:to (?:arrive|get|be) |in )(?=(?:in |at |to )?(?!(?:Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec)[a-z]*\b)\p{Lu})/gu,
    'will arrive ',
  ],
];

export const inPlainEnglish = (words: string) =>
  PLAIN_ENGLISH.reduce((text, [written, meant]) => text.replace(written, meant), words);
