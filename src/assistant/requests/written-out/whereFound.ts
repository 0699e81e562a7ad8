import { wrapped } from '@/core/text/wrapped';
import { PLACE_NAMES } from '../../answers/logistics/places';
import type { OtherWords } from './otherWords';

/** Where trucks and people are, and how they are reached. */
export const WHERE_FOUND: readonly OtherWords[] = [
  // "Who do I call at Jengo about their invoices?", "what's the number of Jengo Cement?"
  [
    /\bwho (?:do|should|can|must) (?:i|we) (?:call|phone|ring)\b((?:\s+(?:at|from|of)\s+[^,.?]+?)?)(?:\s+about\b[^,.?]*)?(?=[,.?]|$)/gi,
    'phone number$1',
  ],
  [/\bthe number (?=(?:of|for)\s+(?:\p{Lu}[\p{L}&]*\s*)+(?:[,.?!]|$))/gu, 'the phone number '],
  // "And their drivers numbers"
  [/(?<=\b(?:driver|owner|customer|supplier)s?['’]?s?\s+)numbers\b/gi, 'phone numbers'],
  // "Simu ya mhasibu wao"
  [/\b(simu|namba) ya (?:mhasibu|meneja|mkurugenzi) (?=wao\b|wake\b|wa\b)/gi, '$1 ya mtu '],
  // "Yapo mji wa Ndola", "in the town of Ndola"
  [
    new RegExp(
      String.raw`\b(?:mji wa|mjini|jiji la|jijini|nchi ya|nchini|the (?:town|city) of)\s+(?=(?:dar|${PLACE_NAMES.join('|')})\b)`,
      'gi',
    ),
    '',
  ],
  // "Wale wa Kigali wako wapi?": whoever is on that road
  [
    new RegExp(
      String.raw`^\W*(?:(?:na|je|sasa)\s+)*(?:(?:wale|zile|yale|hao|hizo|hayo)\s+)?(?:wa|za|ya)\s+(?=(?:dar(?: es salaam)?|${PLACE_NAMES.join('|')})\s+(?:wa|zi|ya)(?:[kp]o|me\p{L}*fika)\s+wapi\b)`,
      'giu',
    ),
    'magari ya ',
  ],
  // "Yako hapo border ya Kasumbalesa"
  [
    new RegExp(
      String.raw`\b(?:hapo|hapa|huko|kule|pale)\s+(?=(?:border|boda|mpakani|mpaka wa|${PLACE_NAMES.join('|')})\b)`,
      'gi',
    ),
    '',
  ],
  // "Waliobaki Chalinze ni nani?", "who is left at Chalinze?": no money, and no supplier there
  ...(['wa', 'ya', 'zi'] as const).map(
    (they): OtherWords => [
      new RegExp(
        String.raw`(?<!\b(?:pesa|hela|fedha|salio|mafuta|lita)\s(?:[yz]etu\s)?)\b${they}li[yz]?obaki(?:a)?\s+(?:(?:hapo|huko|pale)\s+)?(?=(?:dar|${PLACE_NAMES.join('|')})\b)`,
        'gi',
      ),
      they === 'wa' ? 'madereva walioko ' : `${they}li${they[0]}oko `,
    ],
  ),
  [
    new RegExp(
      String.raw`\b(?:who|which(?: trucks| ones| drivers)?) (?:is|are) (?:still )?left (?:at|in) (?=(?:dar|${PLACE_NAMES.join('|')})\b)`,
      'gi',
    ),
    'which trucks are at ',
  ],
  // "Nipe wote wa hapo Kasumbalesa na namba za simu": whoever is there with a truck
  [
    new RegExp(
      String.raw`\bwote\s+wa(?:lio[kp]o)?\s+(?:(?:hapo|huko|pale)\s+)?(?=(?:dar|${PLACE_NAMES.join('|')})\s+(?:na|pamoja na)\s+(?:namba|simu)\b)`,
      'gi',
    ),
    'madereva walioko ',
  ],
  // "How can I reach the driver of … by phone?"
  [
    /\bhow (?:do|can|could|should) (?:i|we) (?:reach|call|phone|ring|contact|get (?:hold of|in touch with)|speak (?:to|with)|talk (?:to|with))\b/gi,
    'phone number of',
  ],
  // "Madereva, na walipofika": how far they have come, and not who has arrived
  [/(?<=\b(?:na|mahali)\s+)(?:mahali\s+)?(a|wa|i|zi|li|ya)lipofik(?:a|ia)(?=\s*(?:[,.;?]|$))/gi, 'mahali $1lipo'],
  // "Lubumbashi-bound trucks"
  [new RegExp(String.raw`\b(dar|${PLACE_NAMES.join('|')})[-\s]bound\b`, 'gi'), 'going to $1'],
  // "What have we spent on it since it left Dar?", "tangu itoke Dar": on the trip that it is on
  [
    new RegExp(
      wrapped`
        \b(?:
          since (?:it|he|she) (?:left|departed|set off|started)(?: from)?|
          (?:tangu|toka) (?:i|li|a)(?:lipo)?(?:ondok|tok)[ea]
        )\s+(?:dar(?: es salaam)?|${PLACE_NAMES.join('|')})\b
      `,
      'gi',
    ),
    'safari hii',
  ],
  [/\bmtu wa ku(?:wasiliana|ongea|zungumza) na(?:o|ye)(?:\s+ni)?(?:\s+nani)?(?=\W*$)/gi, 'simu yao'],
  // "Naongea na nani pale?"
  [
    /\b(?:nina|ni|na|tu|tuna)?(?:ongea|ongee|wasiliana|wasiliane|zungumza|zungumze)\s+na\s+(?:nani|nan)\b|\bwho (?:do|should|can) (?:i|we) (?:talk|speak|write) to\b/gi,
    'mtu wa kuongea naye',
  ],
  // "Magari ya hapa Dar"
  [/\bhapa\s+(?=(?:dar|tanzania|bongo|nchini|mjini|kwetu)\b)/gi, ''],
  // What stands in the yard waits for a trip.
  [
    /\b(?:(?:ya|zi|li|i)(?:me|li[yzl]?o)(?:kaa|paki|simama|lala)|yuko|ziko|zipo|yapo|yako|iko|liko|standing|sitting|parked|idle)\s+(?:tu\s+)?(?:kwenye\s+|in the\s+|at the\s+)?(?:yard|yadi)\b/gi,
    'hayana safari',
  ],
];
