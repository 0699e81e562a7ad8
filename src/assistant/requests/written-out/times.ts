import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

const ANOTHER_TIME = String.raw`\b(?:${MONTHS}|mwezi|wiki|month|week)\b`;

/** Days, months and years that people name in another way. */
export const OTHER_TIMES: readonly OtherWords[] = [
  [/\b(?:the )?(?:present|current) (?=(?:week|month|year)\b)/gi, 'this '],
  [/\bkesho\s+kutwa\b/gi, 'keshokutwa'],
  [/\bwithin (?:an?|one|the) week\b/gi, 'within 7 days'],
  [/\bwithin (?:an?|one|the) month\b/gi, 'within 30 days'],
  // "Wiki iliyopita na hii", "last week and this one"
  [
    /\b(wiki|mwezi|mwaka) (iliyopita|uliopita|jana) na (?:ya |wa )?(hii|huu)\b(?!\s+\p{L}*(?:wiki|mwezi|mwaka))/giu,
    '$1 $2 na $1 $3',
  ],
  // "Wiki iliyopita na ile ya kabla yake", "last week and the one before it"
  [
    /\b(wiki|mwezi|mwaka) (iliyopita|uliopita) (na|vs\.?|dhidi ya|au) (?:ile |ule )?[yw]a kabla(?: (?:yake|ya hapo|ya hiyo|ya huo))?(?=\W|$)/gi,
    '$1 $2 $3 $1 ya kabla yake',
  ],
  [
    /\blast (week|month|year) (and|vs\.?|against|with|to) the one before(?: (?:it|that))?\b/gi,
    'last $1 $2 the $1 before',
  ],
  // "Mwezi huu vs uliopita", "this month against last"
  [
    /\b(mwezi|mwaka|wiki) (huu|hii) (vs\.?|versus|dhidi ya|au|kulinganisha na|ukilinganisha na) (?:ile |ule |wa |ya )?(uliopita|iliyopita)\b/gi,
    '$1 $2 $3 $1 $4',
  ],
  [
    /\bthis (week|month|year) (vs\.?|versus|against|and|or|compared (?:to|with)) last\b(?!\s+(?:week|month|year))/gi,
    'this $1 $2 last $1',
  ],
  [/\blast (week|month|year) and this(?: one)?\b(?!\s+(?:week|month|year))/gi, 'last $1 and this $1'],
  // "The costs from last week", but "from last week on"
  [/\bfrom (?=(?:yesterday|last (?:week|month|year))\b(?!\s+(?:on|onwards?|to|until|till|up)\b))/gi, 'of '],
  // "Ni zaidi ya Oktoba?", but "zaidi ya mwezi mmoja"
  [
    new RegExp(`\\bzaidi ya(?=\\s+(?:(?:${MONTHS})|(?:mwezi|wiki|mwaka)\\s+(?:uliopita|iliyopita|jana))\\b)`, 'gi'),
    'nyingi kuliko',
  ],
  [/\b(?:(?:earlier )?this (?:morning|afternoon|evening)|tonight)\b/gi, 'today'],
  [/\b(?:asubuhi|mchana|jioni|usiku) (?:hii|huu|ya leo|wa leo)\b/gi, 'leo'],
  // "T 810 oct" is no plate.
  [/(?<=\bt\s?\d{3}\s+)(?=(?:jan|feb|mar|apr|jun|jul|aug|sep|okt|oct|nov)\b)/gi, 'mwezi '],
  // "Ripoti ya gharama za mwezi kwa kila gari": of this month, and not those of each month
  [/\b((?:gharama|matumizi|mapato|faida) [yz]a mwezi)(?= (?:kwa|ya|za) kila )/gi, '$1 huu'],
  // "Mwaka mzima uliopita"; without "uliopita" it is this year.
  [/\b(wiki|mwezi|mwaka) (?:nzima|mzima|yote|wote) (?=(?:iliyopita|uliopita|hii|huu)\b)/gi, '$1 '],
  [/\bmwaka (?:mzima|wote)\b/gi, 'mwaka huu'],
  // "Ya mwezi mzima", "faida ya gari hili mwezi mzima", but "imekaa mwezi mzima", right behind its verb, and "mwezi mzima wa Novemba"
  ...[
    ['mwezi (?:mzima|wote)|(?:the )?(?:whole|entire) month', 'mwezi huu'],
    ['wiki (?:nzima|yote)|(?:the )?(?:whole|entire) week', 'wiki hii'],
  ].map(
    ([said, written]) =>
      [
        new RegExp(
          wrapped`
            (?<!${ANOTHER_TIME}.*|\bbeen\b.*|\b(?:(?:[aiu]|zi|li|ya|wa|tu)(?:me|li|na)[a-z]+|a|kila)\s+)\b(?:${said ?? ''})\b
            (?!\s+(?:[wy]a|of)\b|.*${ANOTHER_TIME})
          `,
          'gi',
        ),
        written ?? '',
      ] as const,
  ),
  // "Kabla october haijaisha"
  [
    /\bkabla\s+(?:ya\s+)?((?:mwezi|mwaka|wiki)\s+(?:huu|hii|wa\s+\w+)|(?!ya\b|ha)[a-z]+)\s+(?:ha[a-z]{1,2}jaisha|ku?w?isha)\b/gi,
    'hadi mwisho wa $1',
  ],
  // "Mishahara ya Oktoba itakuwa bei gani?", where no time to come is named
  [
    new RegExp(
      wrapped`
        (?<!\b(?:ujao|ijayo|kesho|next|mwakani|baada ya|kama|tuki\w+|niki\w+)\b.*)\b(?:i|zi|li|ya|u)takuwa\s+
        (?=(?:bei|kiasi|ngapi|shilingi|sh|jumla)\b)
        (?!.*\b(?:ujao|ijayo|kesho|next|mwakani|baada ya|tuki\w+|niki\w+)\b)
      `,
      'gi',
    ),
    'ni ',
  ],
  // "Zinazoisha ndani ya miezi mitatu ijayo"
  [/(?<=\bndani ya (?:siku|wiki|miezi|miaka)\s+\S+)\s+(?:i|zi|u)ja(?:y|z)?o\b/gi, ''],
  [/\b(?:kwa\s+)?siku ya\s+(?=(?:leo|jana|juzi|tarehe)\b)/gi, ''],
  // Lately, on no day in particular
  [/\b(?:(?:ni\s+)?[ywzl]a\s+)?juzi\s?juzi\b/gi, ''],
  [/\blast night\b/gi, 'jana'],
  // "Wiki iliyoisha Jumapili"
  [
    /(?<=\b(?:wiki iliyo|mwezi ulio|mwaka ulio))(?:isha|malizika|kwisha)(?: (?:jumapili|jumamosi|juzi|jana))?\b/gi,
    'pita',
  ],
  [/\btokea\b/gi, 'tangu'],
  // "On the road since?"
  [/\bsince(?=\W*$)/i, 'since when'],
  // "Before the end of the year", "mwisho wa mwezi", also where "kabla" above has told it so
  [/\b(end of|mwisho wa)\s+(?:the\s+)?(?:year|mwaka)\b(?!\s+(?:huu|uliopita|wa|20))/gi, '$1 mwaka huu'],
  [/\b(end of|mwisho wa)\s+(?:the\s+)?(?:month|mwezi)\b(?!\s+(?:huu|uliopita|ujao|wa|\d))/gi, '$1 mwezi huu'],
  // "Tangu mwezi wa tisa uanze"
  [
    new RegExp(
      wrapped`
        \b(
          mwezi (?:wa \w+|huu)|mwaka huu|wiki hii|(?:septemb|oktob|octob|novemb|desemb|decemb)\w+|a[gu]+ost\w*|jul\w+|
          jun\w*
        ) (?:uanze|ianze|umeanza|imeanza|ulipoanza|ilipoanza|uliisha)\b
      `,
      'gi',
    ),
    '$1',
  ],
];
