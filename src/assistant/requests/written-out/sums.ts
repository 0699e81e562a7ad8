import { wrapped } from '@/core/text/wrapped';
import { NAMED_PAID_NOTHING, WITH_NOTHING_PAID } from './nothingPaid';
import type { OtherWords } from './otherWords';

/** What is added up, compared, charged and paid. */
const PICTURE = wrapped`
  (?<=^|[.!?,]\s*)(?:(?:naomba|(?:ni|tu)?(?:pe|patie|onyeshe)|give me|i (?:need|want))\s+)?
  (?:the |an? )?(?:full |whole )?(?:picha|picture)\s+
`;

const LESS_COSTS = wrapped`
  \b(?:(?:baada ya )?(?:uki|ku|tuki)?(?:toa|ondoa)|minus|less|after|net of|without)\s+(?:the\s+|her\s+|his\s+|their\s+|all\s+)*
  (?:gharama|matumizi|costs?|expenses)((?:\s+(?:zake|yake|zao|yao))?)(?:\s+(?:zote|yote))?\b(?!\s+[yz]a\b)
`;

export const OF_SUMS: readonly OtherWords[] = [
  // "Wafanyakazi wote, madereva wakiwemo": a part of all chooses nothing.
  [
    /(?<=(?<!\p{L})(?:wote|zote|yote|all)(?!\p{L}).*)[\s,]+(?:na\s+)?\p{L}+\s+(?:wa|z?i|ya|u|li)kiwemo(?!\p{L}|\s+\p{L})/giu,
    '',
  ],
  // "Bima ngapi, mizani ngapi?": beside the other monthly costs, it is one of them, and nobody who is called so.
  [
    /\b(?:mizani|weighbridge)\b(?=.*\b(?:bima|insurance|service contracts?)\b)|(?<=\b(?:bima|insurance|service contracts?|monthly)\b.*)\b(?:mizani|weighbridge)\b(?!\s+weigh)/gi,
    'weighing',
  ],
  // "Nani anafuata baada ya Kopa Ridge kwa kudaiwa?", "after Kopa Ridge, who has the biggest debt?"
  [
    new RegExp(
      wrapped`
        (?<!\p{L})(?:\p{L}+nafuata\s+)?(?:baada ya|after)\s+(?!(?:ku|siku|wiki|mwezi|saa|hapo|hi|the|a|my|our|th|\d)\S*\s)
        (?=\S+(?:\s\S+)?[\s,]+(?:kwa ku\p{L}+wa|who has|who owes|which customer|nani (?:ana|ni|mwenye)|mteja gani)(?!\p{L}))
      `,
      'giu',
    ),
    'isipokuwa ',
  ],
  // "Which route pays well?", but customers pay early or late
  [/(?<=\b(?:routes?|destinations?|trucks?|trips?)\s(?:\p{L}+\s)?)pays?(?:\s+us)?\s+well\b/giu, 'earns most'],
  // "Tumepata ngapi, tumetumia ngapi, tumebaki na ngapi": the profit tells what it is made of.
  [
    /\btu(?:li|me)(?:pata|ingiza)\b[^.?]*\btu(?:li|me)tumia\b[^.?]*\btu\w*baki\w*(?:\s+(?:na|ni))?(?:\s+(?:\w*ngapi|kiasi gani|nini))?/gi,
    'faida',
  ],
  [WITH_NOTHING_PAID, 'ambazo hazijalipwa kabisa'],
  [NAMED_PAID_NOTHING, 'za $1ambazo hazijalipwa kabisa'],
  // "Kuliko wateja wengine wote", "than any other customer": the one at the top is asked for, and none of the others.
  [
    /\b(?:kuliko|kupita|kushinda)\s+(?:\p{L}+\s+)?(?:ny|mw|[wmyzlj])?(?:engine|ingine|enzake|enzao)(?:\s+[wyz]ote)?(?!\p{L})/giu,
    'kuliko wote',
  ],
  [
    /\bthan\s+(?:(?:any|all)\s+)?(?:of\s+)?(?:the\s+)?(?:any(?:body|one)(?:\s+else)?|others?(?:\s+\p{L}+)?|rest)(?!\p{L})/giu,
    'kuliko wote',
  ],
  // Whichever was issued first is the oldest, but "iliyotangulia" alone is the one before.
  [/(?<!\p{L})(?:i|li)li(?:yo|lo)?(?:to|andik|tum|tengenez|funguli)\p{L}*wa kwanza(?!\p{L})/giu, 'ya zamani zaidi'],
  [/(?<!\p{L})\p{L}+tangulia (?:ku\p{L}+ )?kuliko [zyw]ote(?!\p{L})/giu, 'ya zamani zaidi'],
  [/(?<!\p{L})ya nyuma (?:zaidi|kabisa)(?!\p{L})/giu, 'ya zamani zaidi'],
  [/\b(?:was |were )?(?:issued|sent|dated|written) (?:first|earliest)\b/gi, 'ya zamani zaidi'],
  // "Pesa zetu zilizoko nje kwa wateja" are what they owe.
  [/\b((?:pesa|hela|fedha)(?:\s+[yz]etu)?)\s+(?:z|i|y)\p{L}{0,6}[kp]o\s+nje\b(?!\s+ya)/giu, '$1 tunazodai'],
  // "Salio la deni lake ni sifuri", "whose balance is zero"
  [
    /\b(?:salio|deni|balance|debt)\b(?:\s+(?:la|ya|of|deni|debt|yake|lake|yao|lao))*\s+(?:ni|is)\s+(?:sifuri|zero|nil|0(?![\d.,]))/gi,
    'deni sifuri',
  ],
  // "The last price of diesel we paid at Makambako"
  [/\b([Pp]rice\b[^,.?]*?)\s+(?:(?:that\s+)?we(?:\s+last)?\s+paid\s+)?at\s+(?=\p{Lu})/gu, '$1 '],
  // "Store tumebakiwa na tairi mpya ngapi?": those in the store are all new.
  [
    /(?<=\b(?:store|stoo|stock|ghala(?:ni)?)\b.*\b(?:ma)?tairi)\s+mpya\b|\bnew\s+(?=ty?i?res?\b.*\b(?:store|stock)\b)/gi,
    '',
  ],
  // "Jengo wanasema invoice ya tarehe 14 December wameshalipa"
  [/\b((?:invoice|ankara)\s+ya\s+tarehe\s[^,.?]*?)\s+w?ame(?:sha)?(?:i)?lipa\b/gi, '$1 imelipwa'],
  // "How does this week's diesel compare to last week?", "this month's income next to last month's"
  [/\bhow (?:do|does|did)\s+(?=[^,.?]*\bcompared?\b)/gi, ''],
  [
    /\b(?:next to|beside|alongside)\s+(?=(?:(?:the|that of)\s+)?(?:last|this|previous|yesterday|day before|week before|month before)\b)/gi,
    'compared with ',
  ],
  // "Add the dollar accounts together"
  [/\badd(?:ing)?\s+(?:up\s+)?((?:[^\s,.;?]+\s+){1,6}?)(?:together|up)\b/gi, 'total $1'],
  // "Nani ndio mbaya zaidi?"
  [/(?<=\p{L} )ndi(?:o|yo|ye|e|zo)\s+(?=\p{L})/giu, ''],
  // "A summary of how the company did this month"
  [
    /\bhow\s+(?:(?:did|has|have)\s+)?(?:the\s+)?(?:company|business|we)\s+(?:did|do|done|performed?)\b(?=.*\b(?:week|month|year|today|yesterday)\b)/gi,
    'summary',
  ],
  [/\b(?:short|brief|quick)\s+(?=summary\b)/gi, ''],
  // No sum: "and the dollar one", "the TZS part"
  [/\b(dollars?|usd|shillings?|tzs) (?:ones?|part|side|portion|half)\b(?: of (?:it|them|that|those))?/gi, '$1'],
  // "Gharama za safari tu, usiweke za mwezi": the costs of trips hold none of these.
  [
    new RegExp(
      wrapped`
        (?<=\b(?:trips?|safari)\b.*)[\s,]+(?:bila|sio|siyo|usi\p{L}+e|without|not|exclude|excluding)\s+
        (?:(?:gharama\s+)?za\s+(?:kila\s+)?mwezi|monthly(?:\s+(?:ones|expenses|costs))?)(?=\W*$|[,.;])
      `,
      'giu',
    ),
    '',
  ],
  // "Nipe picha yao yote: wanadaiwa ngapi, …" asks what follows, and for no file.
  [new RegExp(`${PICTURE}(?:(?:[yw]a(?:o|ke)|[yw]ote|nzima|kamili)\\s*)+:`, 'gi'), ''],
  [new RegExp(`${PICTURE}(?:ya|of)\\s+([^:.?!]+?)(?:\\s+(?:yote|nzima|kamili))?(?=:\\s)`, 'gi'), '$1'],
  // "Nipe picha ya kampuni", "what's new?"
  [/\b(?:picha (?:nzima|ya (?:kampuni|biashara))|full picture|big picture)\b/gi, 'hali nzima'],
  [/\b(?:kuna )?(?:mapya gani|jipya gani|nini kipya)\b|\bwhat(?:'s| is) new\b/gi, 'hali nzima'],
  [/\bhow(?:'s| is) business\b/gi, 'hali nzima'],
  // "Wanadaiwa milioni ngapi?"
  [/\b(?:milioni|laki|elfu)\s+(?=ngapi\b|gani\b)/gi, 'kiasi '],
  // "Break it down per truck", "break down the expenses of …"
  [
    new RegExp(
      wrapped`
        \bbreak\s+(?:it|that|this|them|these|those)\s+down\b|
        \bbreak\s+down
        (?=\s+(?:the|our|my|his|her|their|its|all|what)\b|\s[^,.?]*\b(?:costs?|expenses|spending|gharama|matumizi)\b)
      `,
      'gi',
    ),
    'mchanganuo',
  ],
  // "Oldest first": the order says which are told.
  [/(?<=\b\p{L}{2,}est)\s+(?:ones?\s+)?first\b/giu, ''],
  // "What did we spend, broken down by type", "split it by company"
  [
    /\b(?:broken|split|divided?)\s+(?:(?:it|them|this|that|these|those)\s+)?(?:down\s+|up\s+)?(?=(?:by|into|per)\s)/gi,
    '',
  ],
  // "Mapato yake baada ya kutoa matumizi", "income minus costs"
  [new RegExp(String.raw`\b(?:mapato|kipato|income|revenue)((?:\s+[yz]a(?:ke|o))?)\s+${LESS_COSTS}`, 'gi'), 'faida$1'],
  // "Ukitoa gharama inabaki ngapi?", "what is left after costs?": of what, the talk tells.
  [new RegExp(String.raw`${LESS_COSTS}[\s,]+(?:zi|i|ya|tu)(?:na|ta|me)?baki\w*`, 'gi'), 'toa gharama$1'],
  [
    new RegExp(String.raw`\b(?:what(?:['’]?s| is| remains)?|how much is)\s+(?:left\s+)?${LESS_COSTS}`, 'gi'),
    'toa gharama',
  ],
  // "Faida kiasi gani ukitoa mafuta, posho na border": it is what is left without the costs.
  [
    /(?<=\b(?:faida|profit)\b.*)\s+(?:ukitoa|ukiondoa|tukitoa|baada ya kutoa|minus|less|after)\s+(?:the\s+)?\p{L}+(?:,\s*\p{L}+)+,?\s+(?:na|and)\s+\p{L}+/giu,
    '',
  ],
  // "Gawa kwa kila sheli", but "Gawa lori" gives one a load.
  [/\bgawa (?=kwa\b)/gi, 'gawanya '],
  // "Zigawanye kwa aina yake"
  [/\b(kwa (?:kila )?aina) (?:[yz]ake|[yz]ao)\b/gi, '$1'],
  // "What did we charge Jengo?" asks for the invoice.
  [
    /\bwhat (?:(?:did|do|have) we (?:charged?|billed?|invoiced?)|(?:are|were) we (?:charging|billing|invoicing))\b/gi,
    'how much invoice',
  ],
  // "Ambazo wamemaliza kulipa": they are paid.
  [/\bamba(?:zo|yo)\s+(?:wa|a)me(?:sha)?(?:maliza\s+ku)?lipa\b/gi, 'zilizolipwa'],
  // "Na zile walizolipa", but "pesa walizolipa"
  [
    /(?<!\b(?:pesa|fedha|hela|kiasi|malipo)\s+)\b(?:wa|a)li(?:zo|yo)lipa\b(?!\s+(?:sehemu|nusu|kidogo|kiasi))/gi,
    'zilizolipwa',
  ],
  // "Ukitoa za dola" leaves the shillings.
  [
    new RegExp(
      wrapped`
        \b(?:(?:u|tu|ni)ki(?:toa|ondoa|acha)|bila|sio|isipokuwa|ispokuwa|kasoro|without|except|excluding)\s+
        (?:[zy]a\s+|the\s+)?(?:dola|dollars?|usd)\b(?!\s+(?:ngapi|gani))
      `,
      'gi',
    ),
    'za shilingi',
  ],
  // "Break last week down by company"
  [
    /\b(?:break|split|divide)\s+(?:(?:it|them|this|that|these|those)\s+)?((?:\w+\s+){0,3}?)(?:down|up)\s+(?=(?:by|per)\s)/gi,
    '$1',
  ],
  // What breaks down is a truck, and what is broken down a sum.
  [
    /\b(?:breakdown|mchanganuo)\s+(?=(?:[yzl]a|of)\s+(?:the\s+)?(?:gharama|matumizi|expenses?|costs?|madeni|deni)\b)/gi,
    'kwa aina ',
  ],
];
