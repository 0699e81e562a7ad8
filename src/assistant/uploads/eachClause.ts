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
}

/** How a list understands what is said of its lines. */
export interface ListReader {
  orderOfLine(clause: string): LineOrder | null;
  linesNamed(clause: string): Named | null;
  /** "Bei 40,000", said of a line that was named before. */
  orderFor(clause: string, line: number): string | null;
}

interface Heard {
  readonly orders: readonly LineOrder[];
  /** What may matter, and nobody knows to which line or how. */
  readonly unread: readonly string[];
}

const CLAUSES =
  /[,;.]\s+(?:(?:na|and|lakini|but|ila|halafu|kisha|then)\s+)?|\s+(?:na|and|lakini|but|halafu|kisha|then)\s+(?!\d{1,3}(?![\d,.]*\d))/i;
/** "… na ulikuwa wa T 671 DXT" */
const GOES_ON = /^(?:ni|iwe|\p{L}{1,2}likuwa|is|was|it|bei|lita|idadi|tarehe|price|date)\b/iu;
/** "… sio 45,000" says what was wrong; figures and what is not to be done must not go by unheard. */
const IS_DENIED = /^(?:si|sio|siyo|not)\b/i;
const MATTERS =
  /\d|\b(?:usi(?!ku\b)\p{L}{3,}|don'?t|[iz]?i?(?:toe|ache|ondoe|ruke|fute)|toa|acha|futa|ondoa|ruka|skip|remove|drop|leave)\b/iu;

/**
 * A sentence clause by clause: each may name its line, or go on about the one before it, "… zilikuwa 3, bei 40,000". A mere
 * name shares the order behind it. What is left over is told, so that nothing is booked past it.
 */
export function hearClauses(words: string, { orderOfLine, linesNamed, orderFor }: ListReader): Heard | null {
  const clauses = words.split(CLAUSES).flatMap((clause) => clause.trim() || []);
  if (clauses.length < 2) return null;
  const orders: LineOrder[] = [];
  const open: { readonly line: number; readonly clause: string; readonly isBare: boolean }[] = [];
  const unread: string[] = [];
  let subject: number | undefined;
  for (const clause of clauses) {
    const own = orderOfLine(clause);
    const named = own ? null : linesNamed(clause);
    const isOfOther = named?.isPointed === true && !GOES_ON.test(clause);
    const alone = own || isOfOther || subject === undefined ? null : orderFor(clause, subject);
    const found = own ?? (alone && subject !== undefined ? { line: subject, order: alone } : null);
    if (found) {
      orders.push(...open.flatMap(({ line, isBare }) => (isBare ? { line, order: found.order } : [])), found);
      subject = found.line;
      // "Ya pili inabishaniwa, iache" has told why.
      open.splice(0, open.length, ...open.filter(({ line, isBare }) => !isBare && line !== subject));
      continue;
    }
    const [only, another] = named?.lines ?? [];
    if (named && only !== undefined && another === undefined) {
      subject = only;
      if (named.isPointed || named.isBare || MATTERS.test(clause))
        open.push({ line: only, clause, isBare: named.isBare });
    } else if (MATTERS.test(clause) && !IS_DENIED.test(clause)) unread.push(clause);
  }
  return orders.length > 0 ? { orders, unread: [...unread, ...open.map(({ clause }) => clause)] } : null;
}
