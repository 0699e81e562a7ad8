import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { PAYABLE, type Settling, saysAny, saysOnly } from './settling';

const NOT_PAID =
  '(?:(?:zisizo|isiyo|(?:amba\\w+\\s+)?ha(?:zi|i|ya)ja)\\w*lipwa|ha(?:tu|wa)?ja\\w*lipa|unpaid|not (?:yet )?paid)(?:\\s+(?:kabisa|at all))?';
const IN_PART = '(?:(?:(?:zilizo|iliyo|zime|ime)lipwa|(?:tu|wa|a)me\\w*lipa)\\s+)?(?:nusu|sehemu|half|partly|part)';
const PAID = '(?:(?:zilizo|iliyo|zime|ime|yaliyo)(?:sha)?lipwa|paid)';
const EITHER = '\\s+(?:au|na|or|and)\\s+';
const HALF_OR_NOTHING = new RegExp(
  `\\b(?:${NOT_PAID}${EITHER}${IN_PART}|${IN_PART}(?:\\s+paid)?${EITHER}${NOT_PAID})\\b`,
  'i',
);
/** "Zilizolipwa na zisizolipwa": together they are all. */
const PAID_OR_NOT = new RegExp(`\\b(?:${PAID}${EITHER}${NOT_PAID}|${NOT_PAID}${EITHER}${PAID})\\b`, 'i');
const HALF_OR_ALL = /\b(?:nusu|sehemu|half|partly)\s+(?:au|na|or|and)\s+(?:zote|yote|kamili|fully|in full)\b/i;

/** "Nusu ya kwanza ililipwa lini?" asks for a payment, and "the first half of December" for days. */
const FIRST_PART =
  /\b(?:nusu|sehemu|awamu) ya (?:kwanza|pili|mwisho)\b(?!\s+ya)|\b(?:first|second|other) (?:half|part|instal\w+)\b(?!\s+of)/i;

const COMPLAINED_OF = [
  /\b\w*(?:lalamik|nung['’]?unik)\w*\s[^,.;?]*\b(?:ndogo|kidogo|kubwa|nyingi)\b[^?]*[,.;]\s*\S/i,
  /\bcomplain\w*\s[^,.;?]*\b(?:small|little|low|high|much)\b[^?]*[,.;]\s*\S/i,
];

const OTHERS = `safari|trip|wiki|siku|miezi|robo|saa|juma\\w+|ijumaa|alhamisi|${MONTHS}`;
/** "Safari ya T 229 DFC iliyopita", and no "safari za wiki iliyopita" */
const theOneBefore = (things: string) =>
  new RegExp(`\\b(?:${things})\\b(?:(?!\\b(?:${OTHERS})\\b)[^,.;?])*\\s(?:iliyopita|iliyotangulia)\\b`, 'i');

/** What chooses among the records beside other words, or only seems to. */
export const OF_CHOICES: readonly Settling[] = [
  // "Ambazo hazijalipwa, wateja wote": of whomever they are, each invoice is asked for.
  {
    written: /\b(?:wateja|customers?|clients?) wote\b|\ball (?:the |our )?(?:customers|clients)\b/i,
    isSo: (says) =>
      saysOnly(says, ['invoices', 'customers', 'unpaid', 'paid', 'which', 'file', 'mail']) && says.has('invoices'),
    drops: 'customers',
  },
  // "Invoice zote kwa kampuni zote tatu", "what we spent, all companies": of whichever of ours, and not of each by itself.
  {
    written: /\bkampuni (?:zetu )?zote\b|\ball (?:(?:of )?(?:the |our )?|(?:the )?\w+ )companies\b/i,
    isSo: (says) =>
      saysAny(says, [...PAYABLE, 'received', 'wentOut', 'trips']) &&
      !saysAny(says, ['compare', 'each', 'most', 'least']),
    drops: 'companies',
  },
  { written: theOneBefore('safari|trip'), isSo: (says) => says.has('trips'), drops: 'trips', adds: 'tripBefore' },
  // Of other things, no list knows which one came before.
  { written: theOneBefore('order|oda|invoice|ankara|posho|malipo'), isSo: () => true, adds: 'other' },
  // "Safari iliyopita ilienda wapi?" asks for a trip, and "… ilitumia ngapi?" for what it cost.
  {
    written: /./,
    isSo: (says) =>
      says.has('tripBefore') && !saysAny(says, ['invoices', 'expenses', 'paidOut', 'income', 'profit', ...COST_TYPES]),
    adds: 'trips',
  },
  // "Zisizolipwa kabisa au nusu" are all of which something is open.
  ...(['paid', 'paidOut', 'half', 'or'] as const).map(
    (drops): Settling => ({
      written: HALF_OR_NOTHING,
      isSo: (says) => saysAny(says, ['unpaid', 'owing', 'owed']),
      drops,
    }),
  ),
  ...(['paid', 'unpaid', 'payments', 'or'] as const).map(
    (drops): Settling => ({ written: PAID_OR_NOT, isSo: (says) => saysAny(says, PAYABLE), drops }),
  ),
  // "Yameidhinishwa au bado?" asks how each of them stands.
  {
    written: /(?:idhinish|pitish|approved)\p{L}*\s+(?:au|ama|or)\s+(?:bado|la|hapana|not)(?!\p{L})/iu,
    isSo: (says) => says.has('requests'),
    drops: 'approved',
  },
  ...(['other', 'half'] as const).map(
    (drops): Settling => ({ written: FIRST_PART, isSo: (says) => says.has('received') && says.has('when'), drops }),
  ),
  // "Nusu nyingine ni ngapi?" asks for what is left to pay, and for no other invoice.
  ...(['others', 'half'] as const).map(
    (drops): Settling => ({
      written: /\bnusu nyingine\b|\bother half\b(?!\s+of)/i,
      isSo: (says) => !says.has('received') && says.has(drops),
      drops,
      adds: 'unpaid',
    }),
  ),
  // "Zilizolipwa nusu au zote": no list has just these together.
  { written: HALF_OR_ALL, isSo: (says) => says.has('half'), adds: 'other' },
  ...(['most', 'least'] as const).flatMap((drops): readonly Settling[] => [
    // "Bei ya mwisho, ipi nafuu?" holds the newest prices against each other, and not the lowest that there were.
    { written: /./, isSo: (says) => says.has('perUnit') && says.has('last'), drops },
    // "Analalamika amepewa posho ndogo, tulimpa ngapi?": what he calls small is just what is asked for.
    ...COMPLAINED_OF.map((written): Settling => ({ written, isSo: () => true, drops })),
  ]),
];
