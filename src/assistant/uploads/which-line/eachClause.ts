import { hasQuestionWord } from '@/assistant/language/questionTests';
import { amountsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutTimes } from '@/assistant/reading/amounts-days/timesOfDay';
import { wrapped } from '@/core/text/wrapped';

/** What is ordered of a line, from 1, in the way in which commands say it: "jumla 30,000". */
export interface LineOrder {
  readonly line: number;
  readonly order: string;
}

interface Named {
  readonly lines: readonly number[];
  /** By its number, truck, day or amount: words alone may belong to anything. */
  readonly isPointed: boolean;
  /** It says nothing else. */
  readonly isBare: boolean;
  /** What it says besides. */
  readonly rest: string;
}

/** How a list understands what is said of its lines. */
export interface ListReader {
  orderOfLine(clause: string): LineOrder | null;
  linesNamed(clause: string): Named | null;
  /** "Bei 40,000", said of a line that was named before. */
  orderFor(clause: string, line: number): string | null;
}

/** What may matter, and nobody knows how: to this line, as far as it is clear which one was spoken of. */
export interface Unread {
  readonly line?: number;
  readonly clause: string;
}

export interface Heard {
  readonly orders: readonly LineOrder[];
  readonly unread: readonly Unread[];
}

const CLAUSES =
  /[,;.]\s+(?:(?:na|and|lakini|but|ila|halafu|kisha|then)\s+)?|\s+(?:na|and|lakini|but|halafu|kisha|then)\s+(?!\d{1,3}(?![\d,.]*\d))/i;
const POINTS = /^(?:(?:[yzwl]a|ile|hiyo|the|that|for|of)\s+)+/i;
/** A sentence may begin with an amount; "na. 3" and "tar. 5" go on. */
export const SENTENCES = /(?<=\p{L}{2}|\d)[.!;]\s+(?=\p{L}|\d[\d,.]*(?:\d{3}|\s?[mk])\b)/iu;
/** "… na ulikuwa wa T 671 DXT", "… kwa hiyo 459,000" */
const GOES_ON =
  /^(?:(?:ni|iwe|\p{L}{1,2}likuwa|is|was|it|bei|lita|idadi|tarehe|price|date|kwa ?hiyo|hivyo|yaani|so|thus)\b)/iu;
/** "… 374,400", "… sh 374,400" */
export function isOnlyAmount(clause: string): boolean {
  const [amount] = readNamedAmounts(clause);
  return /^\d[\d,]*$/.test(clause) || (amount?.from === 0 && amount.to === clause.length);
}
/** "… sio 45,000", "Kassim hakupata 200" say what was wrong; other figures, and what is not to be done, must be heard. */
const IS_DENIED =
  /^(?:si|sio|siyo|not)\b|\b(?:(?:ha(?:wa|tu|i|zi)?ku|siku)\p{L}{3,}|(?:didn'?t|did not|never) \p{L}+)\s+(?:\p{L}+\s+)?\d[\d,.]*\W*$/iu;
const MATTERS =
  /\d|\b(?:usi(?!ku\b)\p{L}{3,}|don'?t|[iz]?i?(?:toe|ache|ondoe|ruke|fute)|toa|acha|futa|ondoa|ruka|skip|remove|drop|leave)\b/iu;

/** "…, sijui Charles kaitoa wapi", "…, bank hawajasema ni ya nani", "…, namuuliza Baraka nani kalipa" only wonder, or ask somebody else, beside what is said. */
const WONDERS = new RegExp(
  wrapped`
    (?<=^|[\s,;.])(?:
      (?:sijui|hatujui|sielewi|(?:\w+\s+)?ha(?:wa)?ja(?:tu)?(?:sema|eleza|jibu)|i (?:don'?t|do not) know|no idea)\s[^,;.?]*|
      (?:(?:na|ni|tu|tuna|nita|tuta)(?:mu?|wa)uliz[ae]|(?:nita|tuta)uliza|(?:i|we)(?:'ll| will) ask)\s[^,;.?\d]*
      (?=[,;.?]|$)
    )
  `,
  'gi',
);

/** Does a clause do nothing else? */
export const onlyWonders = (clause: string) => clause.replace(WONDERS, '').trim() === '';

/** "Bei ya mstari 2 ni 45,000" tells a price, and "bei ya tairi" asks for it. */
const TELLS_PRICE = /^\W*(?:bei|price)\s+(?:[yz]a|of)\s+(?=[^?]*\b(?:ni|iwe|ilikuwa|is|was)\s+\d)/i;

/** "What they call kazi ya Iringa was a tyre", "…, what we paid is 85,000" tells what it was. */
const TELLS_WHAT = /(?:^|[,;.]\s)\W*what (?:they|we|he|she|it|i)\s(?=[^?]*\s(?:is|was|are|were)\s[^?]*$)/i;

/** "500 is what they deducted" */
const IS_WHAT = /(?<=\S\s+)(?:is|was|are|were)\s+what\s+(?=(?:they|we|he|she|it|i|the)\s)/giu;

/** "Paid from what we have with them" */
const OF_WHAT = /(?<=(?<!\p{L})(?:from|out of|off|with|using|by|on)\s+)what(?=\s+(?:they|we|he|she|it|i)\s)/giu;

/** "He has signed, that's why" */
const THAT_IS_WHY = /(?<!\p{L})(?:that['’]?s|that is|which is) why(?!\p{L})/giu;

/** Does a message about lines ask something? */
export const asksOfLines = (words: string) =>
  hasQuestionWord(
    [WONDERS, TELLS_PRICE, TELLS_WHAT, IS_WHAT, OF_WHAT, THAT_IS_WHY]
      .reduce((left, told) => left.replace(told, ''), words)
      .trim() || words,
  );

export const matters = (clause: string) => MATTERS.test(withoutTimes(clause)) && !IS_DENIED.test(clause);

/** "… acha, ipo kwenye order SO-0123 tayari": behind a line that is left out, whatever has no amount and orders nothing */
const onlySaysWhy = (clause: string) => !matters(clause.replace(/\d/g, '')) && readNamedAmounts(clause).length === 0;

/**
 * A sentence clause by clause: each may name its line, or go on about the one before it, "… zilikuwa 3, bei 40,000". A mere
 * name shares the order behind it. What is left over is told, so that nothing is booked past it.
 */
export function hearClauses(words: string, { orderOfLine, linesNamed, orderFor }: ListReader): Heard | null {
  const clauses = amountsInDigits(words)
    .replace(WONDERS, '')
    .split(CLAUSES)
    .flatMap((clause) => clause.trim() || []);
  if (clauses.length < 2) return null;
  const orders: LineOrder[] = [];
  const open: { readonly line: number; readonly clause: string; readonly isBare: boolean }[] = [];
  let unread: readonly Unread[] = [];
  let subject: number | undefined;
  for (const clause of clauses) {
    const told = orderOfLine(clause);
    const named = told ? null : linesNamed(clause);
    // "Posho ya Thomas ni 230,000 na ya Jackson 240,000"
    const beside = named?.rest.replace(POINTS, '') ?? '';
    const [line, more] = orders.length > 0 && isOnlyAmount(beside) ? (named?.lines ?? []) : [];
    const amount = line !== undefined && more === undefined ? orderFor(beside, line) : null;
    const own = told ?? (amount && line !== undefined ? { line, order: amount } : null);
    // "Mstari 4, T 160 DXJ ni lita 180": one of the truck's lines is named already.
    const isAgain = open.some(({ line, isBare }) => isBare && line === subject && named?.lines.includes(line));
    const isOfOther = named?.isPointed === true && !isAgain && !GOES_ON.test(clause) && !isOnlyAmount(clause);
    const alone = own || isOfOther || subject === undefined ? null : orderFor(clause, subject);
    const found = own ?? (alone && subject !== undefined ? { line: subject, order: alone } : null);
    if (found) {
      const { line: meant, order } = found;
      orders.push(...open.flatMap(({ line, isBare }) => (isBare && line !== meant ? { line, order } : [])), found);
      subject = meant;
      // "Ya pili inabishaniwa, iache" has told why, and so have the figures of a line that is left out.
      open.splice(0, open.length, ...open.filter(({ line, isBare }) => !isBare && line !== meant));
      if (order === 'ruka') unread = unread.filter(({ line }) => line !== meant);
      continue;
    }
    const [only, another] = named?.lines ?? [];
    if (named && only !== undefined && another === undefined) {
      subject = only;
      // "… itoe, ya Bujumbura" only says once more which one, and "… itoe, T 249 DGQ haina invoice" why.
      const last = orders.at(-1);
      const isToldAgain = last?.line === only && (named.isBare || last.order === 'ruka' || !matters(named.rest));
      if (!isToldAgain && (named.isPointed || named.isBare || matters(clause)))
        open.push({ line: only, clause, isBare: named.isBare });
    } else if (matters(clause) && !(orders.at(-1)?.order === 'ruka' && onlySaysWhy(clause))) {
      unread = [...unread, { line: subject, clause }];
    }
  }
  return orders.length > 0
    ? { orders, unread: [...unread, ...open].map(({ line, clause }) => ({ line, clause })) }
    : null;
}

/** The same of a sentence with a single clause, too. */
export function hearOrders(words: string, reader: ListReader): Heard | null {
  const only = reader.orderOfLine(words);
  return hearClauses(words, reader) ?? (only && { orders: [only], unread: [] });
}
