import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { type Cell, cellAmount, cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_PIECE, dayReader, monthNamedIn } from '@/records/documents/sheets/sheetDays';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

type Rows = readonly (readonly Cell[])[];

/** "Payé" is "paye", as its letters are compared. */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').trim();

const IS_OPEN = new RegExp(
  wrapped`
    ^\W*(?:
      (?:open|unpaid|not (?:yet )?paid|outstanding|pending|haijalipwa|bado)\W*$|
      (?:to be paid|a payer|on hold|awaiting|(?:en )?litige|disputed?|(?:i|zi|tu)ta\w*lip\w+)\b
    )
  `,
  'i',
);
const IS_PAID = new RegExp(
  wrapped`
    ^\W*(?:(?:fully|already|now|deja|was|is) )*(?:
      paid|settled|cleared|remitted|payee?s?|reglee?s?|(?:i|zi)me(?:sha)?lipwa|tume(?:sha)?lipa
    )\b(?!\W+(?:in part|part)\b)
  `,
  'i',
);
/** "50% paid", "half paid", "imelipwa nusu" */
const PART_PAID =
  /^\W*(?:(?:(\d{1,2})\s?%|half|nusu)\W+(?:is |was |already |i?me)*(?:paid|settled|\w*lipwa|payee?s?|reglee?s?)|(?:paid|settled|\w*lipw?a|payee?s?)\W+(?:[\d/.-]+\W+)?(?:(\d{1,2})\s?%|half|nusu))/i;
/** "Transferred 29/12/2026", "cheque 29/12", "TT 28/12": money that was sent on that day */
const SENT = new RegExp(
  wrapped`
    \b(?:
      transfer(?:red)?|cheque|check|chq|eft|rtgs|tiss|swift|tt|wired?|deposit(?:ed)?|remit(?:ted)?|virements?|viree?|hundi|cash|
      (?:i|zi|tu|wa)me(?:sha)?(?:tum|lip|hamish)w?a|paid|settled|payee?|reglee?
    )\b
  `,
  'i',
);
/** "Cheque ready 28/12", "sent back 20/12": it may still come, or has gone back. */
const HELD_UP =
  /\b(?:ready|prepared|signed|awaiting|waiting|pending|approv\w+|to (?:be|follow)|will|next|plan\w*|due|not|back|bounced|return\w*|reject\w*|cancel\w*|stopp?ed|failed|hold|tayari|(?:i|zi|tu|wa)ta\w+|bado|ha(?:i|zi|wa|tu)ja\w+|prevue?|prochain\w*|en attente)\b/i;
/** In a line of text, a remark stands behind the last amount. */
const BEHIND_AMOUNT = /(?<=\d[.,]\d{2,3}(?:\s?(?:usd|tzs|tshs?))?)\s+(?=\p{L})/iu;
const TODAY = /\b(?:today|this morning|leo|aujourd)/i;
const YESTERDAY = /\b(?:yesterday|jana|hier)\b/i;

function dayIn(text: string): string | undefined {
  // "24.12" stands for a day only behind such a word.
  const day = text.match(DAY_PIECE)?.[0] ?? /\b\d{1,2}\.\d{1,2}\b/.exec(text)?.[0];
  const read = day && dayReader([])(day);
  if (read) return read;
  return TODAY.test(text) ? businessDay() : YESTERDAY.test(text) ? addCalendarDays(businessDay(), -1) : undefined;
}

const SAYS_SENT = String.raw`(?:paid|sent|payee?|reglee?|settled|\w+lip\w+|\w+tum\w+)`;
/** "Paid 850 on 29/12", "USD 850 sent", "850 paid": elsewhere, a figure without commas may be the number of a cheque. */
const BARE_AMOUNT = new RegExp(
  wrapped`
    (?:\b${SAYS_SENT}\s+(?:(?:usd|tzs|tshs?|sh)\b\W*|\$)?|\b(?:usd|tzs|tshs?)\W*|\$|^(?=\d+\s+${SAYS_SENT}\b))
    (\d{3,}(?:\.\d\d)?)(?![\d.,/-]*\d)
  `,
  'gi',
);

/** "Paid 29/12 - 3,900,000" */
function amountIn(text: string): number | undefined {
  const undated = text.replace(DAY_PIECE, ' ');
  const parted = undated.match(/(?<![\d.,/-])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\d/])/g);
  const [only, another] = parted ?? [...undated.matchAll(BARE_AMOUNT)].map(([, figure]) => figure);
  return another ? undefined : cellAmount(only) || undefined;
}

interface PaidRemark {
  readonly isPaid: boolean;
  /** Where it says how much. */
  readonly amount?: number;
  /** Of its amount, where not all was paid. */
  readonly share?: number;
  readonly paidOn?: string;
}

/** What stands beside an invoice about its payment: "Paid 29/12", "payé le 28/12/2026", "settled yesterday", "on hold". */
export function paidRemarkIn(row: readonly Cell[]): PaidRemark | null {
  const texts = row.length === 1 ? cellText(row[0]).split(BEHIND_AMOUNT).slice(1) : row.map(cellText);
  for (const text of texts.map(plain)) {
    if (IS_OPEN.test(text)) return { isPaid: false };
    const [part, before, behind] = PART_PAID.exec(text) ?? [];
    if (part) return { isPaid: true, share: Number(before ?? behind ?? 50) / 100, paidOn: dayIn(text) };
    const [paidOn, amount] = [dayIn(text), amountIn(text)];
    const isSent = paidOn !== undefined && paidOn <= businessDay() && SENT.test(text) && !HELD_UP.test(text);
    if (IS_PAID.test(text) || isSent) return { isPaid: true, paidOn, ...(amount && { amount }) };
  }
  return null;
}

/** "Next run 15/01/2027:", "to follow", "itakayofuata": what stands below is still to be paid. */
const COMES_LATER =
  /\b(?:next|to follow|later|upcoming|scheduled|planned|to be paid|unpaid|not (?:yet )?paid|on hold|held|will (?:be )?pa(?:y|id)|(?:i|zi|tu|wa)ta\w*(?:lip|fuat)\w+|baadaye|prochain\w*|a payer)\b/i;

/** "Non échue", "hazijafika": whatever it denies, what stands below wasn't sent. */
const DENIES = /\b(?:not|non?|pas|un\w+ed|bado|ha(?:i|zi|tu|wa)ja\w*)\b/i;
/** A month that is named alone lies ahead where it comes before half a year is over. */
const MOST_MONTHS_AHEAD = 5;

function namesComingMonth(text: string): boolean {
  if (monthNamedIn(text) === 0) return false;
  const ahead = (monthNamedIn(text) - Number(businessDay().slice(5, 7)) + 12) % 12;
  return ahead > 0 && ahead <= MOST_MONTHS_AHEAD;
}

/** The rows, counting from 1, below a line of words that puts off what it heads. */
export function putOffBelow(rows: Rows, places: readonly number[]): (place: number) => boolean {
  const [first, last] = [Math.min(...places), Math.max(...places)];
  const heads = rows.flatMap((row, at) => {
    const place = at + 1;
    const text = plain(row.map(cellText).filter(Boolean).join(' '));
    const isRemark =
      /\p{L}/u.test(text) && invoiceNumbersIn(text).length === 0 && !row.some((cell) => saysSum(cell)) && place < last;
    if (!isRemark || places.includes(place) || row.some((cell) => typeof cell === 'number')) return [];
    const day = dayIn(text);
    const isLater =
      [COMES_LATER, DENIES].some((words) => words.test(text)) ||
      (day === undefined ? namesComingMonth(text) : day > businessDay());
    return place > first && (isLater || IS_PAID.test(text)) ? [{ place, isLater }] : [];
  });
  return (place) => heads.findLast((head) => head.place < place)?.isLater === true;
}

const SUMS_UP =
  /\b(?:totals?|jumla|transfer(?:red)?|sent|remitted|paid|payment|amount|net|montant|virement|tume(?:lipa|tuma))\b/i;

/** The figures below a list of payments that may be what was paid in all. */
export function sumsBelow(rows: Rows, places: readonly number[]): readonly number[] {
  const first = Math.min(...places);
  return rows.flatMap((row, at) => {
    const text = row.map(cellText).filter(Boolean).join(' ');
    if (at < first || places.includes(at + 1) || invoiceNumbersIn(text).length > 0 || !SUMS_UP.test(text)) return [];
    const cells =
      row.length === 1 ? (text.match(/\d{1,3}(?:[.,]\d{3})+(?:[.,]\d\d)?(?!\d)|\d+[.,]\d\d(?!\d)/g) ?? []) : row;
    return cells.flatMap((cell) => Math.abs(cellAmount(cell)) || []);
  });
}
