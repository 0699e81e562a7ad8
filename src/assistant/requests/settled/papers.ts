import type { Meaning } from '../meanings';
import { ASKS, KINDS_OF_PAPER, type Settling, saysAny, saysOnly } from './settling';

const PAPERS = '(?:vibali|kibali|hati|nyaraka|papers|documents|docs|permits?)';

const A_KIND = '(?:ma)?(?:bima|insurances?|comesa|latra|inspections?)';

const PAPERS_AND_A_KIND = new RegExp(
  `\\b(?:${PAPERS}\\s+(?:\\w+\\s+)?(?:na|au|ama|and|or)\\s+${A_KIND}|${A_KIND}\\s+(?:\\w+\\s+)?(?:na|au|ama|and|or)\\s+${PAPERS})\\b(?!\\s+(?:[zy]a|of)\\s+${A_KIND}\\b)`,
  'i',
);

const INSURANCE_AND_PERMITS = /\binsurances?\s+(?:and|or)\s+permits?\b|\bpermits?\s+(?:and|or)\s+insurances?\b/i;

/** "Bima au hati yoyote", "insurance or any other paper": the last of them takes in all. */
const OR_ANY_PAPER = new RegExp(
  `\\b(?:au|ama|or|na|and)\\s+(?:${PAPERS}\\s+(?:[yz]o[yz]ote|nyingine|zingine)|(?:any|other|any other)\\s+(?:papers?|documents?|${PAPERS}))\\b`,
  'i',
);

/** "Orodha nzima ya latra", "the full list of insurance papers", "hati zote za bima" */
const WHOLE_LIST = new RegExp(
  `\\b(?:(?:list|lista|orodha)\\s+(?:nzima|yote|kamili)|(?:full|whole|complete|entire)\\s+list|(?:${PAPERS}|${A_KIND})\\s+z?[yz]ote|all\\s+(?:(?:the|our|of the)\\s+)*(?:${A_KIND}\\s+)?${PAPERS})\\b`,
  'i',
);

const ENDS: readonly Meaning[] = ['papers', 'licences', 'contracts', 'passports', ...KINDS_OF_PAPER];

/** Papers of trucks, trailers and people. */
export const OF_PAPERS: readonly Settling[] = [
  // "Leseni yake bado inafanya kazi?": until when, it tells itself.
  { written: /./, isSo: (says) => says.has('inUse') && saysAny(says, ENDS) && !says.has('trucks'), drops: 'inUse' },
  // "Karatasi za trela T 219 EBL", "karatasi yoyote inayoisha kesho?"
  {
    written:
      /\b(?:ma)?karatasi\s+(?:[yz]a\s+(?:trela|trailer|tela|(?:ma)?gari|(?:ma)?lori)|[yz]o[yz]ote|zinazo\w+|inayo\w+)\b/i,
    isSo: (says) =>
      saysAny(says, ['trailers', 'trucks', 'expiring', 'expired']) && !saysAny(says, ['file', ...KINDS_OF_PAPER]),
    drops: 'trailers',
    adds: 'papers',
  },
  // "Bima tunakata kwa nani?"
  {
    written: /\b(?:kwa|toka|kutoka) (?:kampuni gani|nani)\b|\b(?:from|with) (?:whom|who|which company)\b/i,
    isSo: (says) => says.has('insurance') && saysOnly(says, ['insurance', 'companies', ...ASKS]),
    adds: 'suppliers',
  },
  // "Gari zinazohitaji bima mpya wiki ijayo": theirs runs out.
  {
    written: /\b(?:\w*hitaji|needs?|kukat(?:a|iwa)|renew\w*)\b.*\b(?:mpya|new)\b/i,
    isSo: (says) => says.has('began') && saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    drops: 'began',
    adds: 'expiring',
  },
  // Where a whole list is wanted, those that don't run out soon are part of it.
  {
    written: WHOLE_LIST,
    isSo: (says) =>
      saysAny(says, ['papers', ...KINDS_OF_PAPER]) &&
      saysOnly(says, ['papers', 'trucks', 'trailers', 'file', 'mail', 'whatsapp', ...KINDS_OF_PAPER, ...ASKS]),
    adds: 'evenValid',
  },
  // "Documents running out this month", "papers that ended": they end, and of things there are few left.
  ...(['least', 'balance'] as const).map(
    (drops): Settling => ({
      written: /\b(?:runs?|ran|running) out\b/i,
      isSo: (says) => says.has(drops) && saysAny(says, ENDS),
      drops,
      adds: 'expiring',
    }),
  ),
  {
    written: /\bended\b/i,
    isSo: (says) => says.has('closed') && saysAny(says, ENDS),
    drops: 'closed',
    adds: 'expired',
  },
  // "Are all documents of T 125 DEF still valid?": how each of them stands, and not only those that soon run out
  {
    written: /^(?=.*\bt\s?\d{3}\s?[a-z]{3}\b).*\b(?:valid|halali|hai)\b/i,
    isSo: (says) => says.has('papers') && says.has('expiring'),
    drops: 'expiring',
  },
  // "Tulirenew bima zipi?": no paper tells when it was renewed.
  {
    written: /\brenewed\b|\b\w+(?:li|me)(?:sha)?(?:[yz]o)?renew\w*/i,
    isSo: (says) => says.has('expiring'),
    drops: 'expiring',
    adds: 'other',
  },
  // "Bima itafikia ukomo lini?"
  {
    written: /fikia\s+(?:ki|u)komo\b/i,
    isSo: (says) => says.has('expiring') && says.has('arrives'),
    drops: 'arrives',
  },
  // "Hati zinazokaribia?"
  {
    written: /\b(?:zi|i|ya|li)na[zyl]okaribia\W*$/i,
    isSo: (says) => saysOnly(says, ['papers', 'trucks', 'trailers', 'that', ...KINDS_OF_PAPER, ...ASKS]),
    adds: 'expiring',
  },
  // "Truck insurance za mwezi huu jumla ngapi": the sum of it is money, and no paper.
  {
    written: /\bjumla\s+(?:[yzn]\w*\s+)?\w*ngapi\b|\btotal\b/i,
    isSo: (says) => says.has('insurance') && !saysAny(says, ['papers', 'expiring', 'expired', 'comesa', 'latra']),
    drops: 'count',
    adds: 'amount',
  },
  // "Insurance ya truck tu", "truck insurance": not those of trailers
  {
    written:
      /\b(?:trucks?|lori|malori|gari|magari)\s+(?:tu|only|pekee)\b|\b(?:ki|vi)chwa\b|\b(?:only|just)\s+(?:the\s+)?trucks?\b|\btruck (?:insurance|comesa|latra)\b|\b(?:insurance|comesa|latra) truck\b/i,
    // What isn't paid is a cost of each month.
    isSo: (says) =>
      saysAny(says, ['papers', ...KINDS_OF_PAPER]) &&
      !saysAny(says, ['trailers', 'monthly', 'amount', 'paid', 'unpaid', 'paidOut', 'owing', 'debt']),
    drops: 'trucks',
    adds: 'horses',
  },
  // "Insurance or permits": of a truck's papers, its inspection is neither.
  { written: INSURANCE_AND_PERMITS, isSo: (says) => says.has('papers') && says.has('insurance'), adds: 'latra' },
  { written: INSURANCE_AND_PERMITS, isSo: (says) => says.has('latra'), drops: 'papers', adds: 'comesa' },
  // "Vibali au bima zinazoisha": of all papers, these are a part.
  ...KINDS_OF_PAPER.map(
    (drops): Settling => ({ written: PAPERS_AND_A_KIND, isSo: (says) => says.has('papers') && says.has(drops), drops }),
  ),
  ...KINDS_OF_PAPER.map(
    (drops): Settling => ({ written: OR_ANY_PAPER, isSo: (says) => says.has(drops), drops, adds: 'papers' }),
  ),
  { written: OR_ANY_PAPER, isSo: (says) => says.has('papers'), drops: 'others' },
  // "Nani mkataba wake unaisha?"
  {
    written: /\bmkataba\b/i,
    isSo: (says) => says.has('onContract') && saysAny(says, ['expiring', 'expired']),
    drops: 'onContract',
    adds: 'contracts',
  },
  ...(['contracts', 'expiring'] as const).map(
    (adds): Settling => ({ written: /maliz\w* mkataba\b/i, isSo: () => true, drops: 'onContract', adds }),
  ),
  // "When does his licence run out?", "inafika mwisho lini?"
  ...(['least', 'last', 'balance'] as const).map(
    (drops): Settling => ({
      written: /\brun(?:s|ning)? out\b|\bfika mwisho\b|\b\w+fika mwisho\b/i,
      isSo: (says) => saysAny(says, ['papers', 'licences', 'passports', 'contracts', ...KINDS_OF_PAPER]),
      drops,
      adds: 'expiring',
    }),
  ),
  // "Limekatiwa bima ya kiasi gani?", "imewekewa bima": it was insured, and nothing came in or was taken off.
  ...(['deducted', 'received', 'topUps'] as const).map(
    (drops): Settling => ({
      written: /(?:kati|wekew)\w*\s+(?:\w+\s+)?(?:bima|insurance)\b/i,
      isSo: (says) => says.has('insurance') && says.has(drops),
      drops,
    }),
  ),
  // "Imesajiliwa kwa jina gani?"
  { written: /sajiliwa\b|\bregistered\b/i, isSo: (says) => says.has('began'), drops: 'began', adds: 'companies' },
];
