import { wrapped } from '@/core/text/wrapped';

const FILE = '(?:pdf|excel|csv|faili|files?|ripoti|reports?|document|spreadsheet)';
const NEAT = '(?:safi|nzuri|vizuri|kiofisi|clean|nice|neat|tidy|professional)';
/** What each file has anyway, or has not. */
const PARTS = wrapped`
  (?:jumla|totals?|logo|headings?|headers?|vichwa|page numbers?)
  (?!\s+(?:ya|of|is|ni)\s+(?:tzs|usd|\$|\d))
  (?:\s+(?:chini|juu|mwishoni|(?:at|on) (?:the )?(?:bottom|top|end)|ya kampuni|yetu|of (?:the|our) company))*
`;
/** "PDF safi ya …", "a clean PDF of …", "… iliyo safi na yenye jumla chini", "… iliyopangwa vizuri, with our logo" */
const LOOKS = new RegExp(
  wrapped`
    (?<=${FILE}\s)${NEAT}(?!\p{L})|(?<!\p{L})${NEAT}\s+(?=${FILE}(?!\p{L}))|
    (?:[\s,]+(?:na|and))?[\s,]+(?:
      (?:(?:iliyo|ilio|iwe|ikae|yenye|ambayo iko|that is|which is)(?:\s+(?:imepangwa|imekaa))?|iliyopangwa|iliyokaa|ipangwe)\s+${NEAT}|
      (?:yenye|iwe na|ikiwa na|with|that has|showing)\s+(?:(?:the|our|a)\s+)?${PARTS}
    )(?!\p{L})
  `,
  'giu',
);

/** "… kwa tarehe, pamoja na supplier, kwenye excel": each row of a file has them anyway. */
const COLUMN = '(?:suppliers?|tarehe|dates?|kiasi|amounts?)';
const COLUMNS = new RegExp(
  wrapped`
    [\s,]+(?:(?:pamoja na|with|showing)\s+(?:the\s+)?${COLUMN}(?:(?:\s*,\s*|\s+(?:na|and)\s+)(?:the\s+)?${COLUMN})*|
    kwa tarehe|by date)(?=\s*(?:[,.;]|$|\s(?:kwenye|katika|kwa|in|as|pdf|excel|csv)(?!\p{L})))
  `,
  'giu',
);

const ONE = '(?:invoices?|ankara|orders?|oda|safari|trips?|mstari|line|row|item|moja|mmoja|one)';
/** "… kwenye excel, invoice kwa invoice", "one by one", "kila invoice na mstari wake": a file has a row for each anyway. */
const ROW_BY_ROW = new RegExp(
  wrapped`
    (?:[\s,]+|^)(?:
      (${ONE})\s+(?:(?:kwa|by|baada ya)\s+)?\1|
      (?:kila|each|every)\s+${ONE}\s+(?:(?:na|kwenye|katika|ikae|iwe|on|in|with)\s+)+(?:(?:its|an?|the)\s+)?(?:own\s+)?(?:mstari|line|row)(?:\s+(?:wake|moja|yake))?
    )(?!\p{L})
  `,
  'giu',
);

/** "Nipe picha ya wiki iliyopita", "the picture of this month": how things are, and no photo. */
const HOW_THINGS_ARE = new RegExp(
  wrapped`
    (?<!\p{L})(?:picha|(?:(?:a|the)\s+)?(?:(?:big|full|whole|quick|clear)\s+)?picture)\s+(?:(?:kamili|nzima|halisi)\s+)?
    (?:ya|of)\s+(?=(?:(?:the|this|last)\s+)?(?:wiki|mwezi|mwaka|siku|leo|jana|biashara|hali|kampuni|week|month|year|business)(?!\p{L}))
  `,
  'giu',
);

/** "Nipe picha ya leo kwa ufupi": how this day goes. */
const HOW_DAY_IS = /(?<!\p{L})picha\s+(?:(?:kamili|nzima|halisi)\s+)?(?=ya leo(?!\p{L}))/giu;

/** "Escort na matairi kwenye jedwali moja", "in one table" */
const IN_TABLE =
  /\s+(?:(?:kwenye|katika|kwa)\s+(?:jedwali|table)(?:\s+moja)?|(?:in|as) (?:one|a|the same) table)(?!\p{L})/giu;

/** How a file shall look chooses no records: "safi" there is no Safina. */
export function withoutLooks(typed: string): string {
  const words = typed.replace(HOW_DAY_IS, 'hali ').replace(HOW_THINGS_ARE, '').replace(IN_TABLE, '');
  return new RegExp(FILE, 'i').test(words)
    ? words.replace(LOOKS, '').replace(COLUMNS, '').replace(ROW_BY_ROW, '').replace(/ {2,}/g, ' ')
    : words;
}
