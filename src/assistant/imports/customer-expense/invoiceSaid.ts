import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { matters } from '@/assistant/uploads/which-line/eachClause';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import type { CustomerExpenseDraft } from './expenseDraft';
import { spokenLines } from './laterFills';
import { asksOf } from './pricesSaid';

const PAYS = /(?<!\p{L})(?:lipa|pay|(?:wa|a)me(?:sha)?lipa|paid)(?!\p{L})/iu;
/** "Wataikata kwenye …", "less it from …", "the fuel goes against …" */
const TAKES_OFF =
  /\p{L}*(?:kat[aew]|punguz)\p{L}*|(?<!\p{L})(?:deduct|less|against|off|mafuta|fuel|diesel|dizeli)(?!\p{L})/iu;

/** "Haikatwi kwenye HC-0282", "it doesn't come off HC-0282" */
const IS_NOT_TAKEN = /(?<!\p{L})(?:ha(?:i|zi|ya|tu|wa)\p{L}*(?:kat|punguz)\p{L}*|\p{L}+n['’]t|never)(?!\p{L})/iu;

const invoicesIn = (words: string) => invoiceRefsIn(words).filter((reference) => /^[a-z]+-\d/i.test(reference));
const onlyPays = (words: string) => PAYS.test(words) && !TAKES_OFF.test(words);

function invoiceOfOne(said: string, { totalAmount }: CustomerExpenseDraft): string | null {
  const [number, another] = invoicesIn(said);
  const sums = readNamedAmounts(number ? said.replace(number, ' ') : said).filter(({ isDoubtful }) => !isDoubtful);
  const isOther = sums.some(({ value }) => value !== totalAmount) || onlyPays(said);
  return !number || another || isOther ? null : number.toUpperCase();
}

interface LinesPointed {
  readonly lines: readonly number[];
  /** What else is said. */
  readonly rest: string;
}

/** All that go by their truck, day, amount or place. */
function linesPointedIn(words: string, lines: readonly SpokenLine[]): LinesPointed {
  const [named] = linesNamedIn(words, lines).filter(({ isPointed }) => isPointed);
  if (!named) return { lines: [], rest: words };
  const others = linesPointedIn(named.rest, lines);
  return { lines: [...named.lines, ...others.lines], rest: others.rest };
}

/** "Mstari 2 na 3" */
const NUMBERED = /\b(?:mi?stari|lines?)\s+\d{1,3}(?:\s*(?:,|na|and)\s*\d{1,3})*\b/gi;
const OF_ALL = /\b(?:zote|yote|all)\b/i;
const CLAUSES = /[,;.]\s+|\s+(?:na|and)\s+/i;
/** "Cut it from …", "mafuta haya yakatwe kwenye invoice yao …": that names no line, and means the whole list. */
const ONLY_TAKEN_OFF = new RegExp(
  wrapped`
    ^(?:\W|(?<!\p{L})(?:
      \p{L}*(?:kat[aew]|punguz)\p{L}*|(?:i|zi|ya)?(?:tok[ae]|toe|tolewe|weke|wekwe|ende)|cut|take[ns]?|deduct(?:ed)?|less|reduce|put|comes?|goes?|
      off|from|out|of|on|against|to|the|their|it|them|this|these|that|they|we|will|should|be|is|are|fuel|diesel|dizeli|
      mafuta|gharama|invoices?|ankara|no|namba|h[ai][iyz]?[aio]?|hiyo|hizo|hayo|kwenye|kutoka|katika|toka|kwa|[yzw]a|ni|yao|zao|
      sawa|ok(?:ay)?|yes|ndi[yo]+|please|tafadhali|basi|tu
    )(?!\p{L}))*$
  `,
  'iu',
);

/** The lines that come off one invoice, by number; none where more is said of them. */
function linesOfInvoice(clause: string, lines: readonly SpokenLine[]): readonly (readonly [number, string])[] {
  const [number, another] = invoicesIn(clause);
  if (!number || another || onlyPays(clause)) return [];
  const words = withLineNumbers(clause.replace(number, ' '));
  const numbers = (words.match(NUMBERED) ?? []).flatMap((each) => each.match(/\d+/g) ?? []).map(Number);
  const pointed = linesPointedIn(words.replace(NUMBERED, ' '), lines);
  const named = [...numbers, ...pointed.lines];
  // "They paid the stations themselves and take it off our invoice …": whatever else it tells, it names none of them.
  const namesSome = linesNamedIn(words, lines).some((each) => each.lines.length < lines.length);
  const takesOff = TAKES_OFF.test(words) && !/\d/.test(words) && !namesSome;
  const isOfAll = named.length === 0 && (OF_ALL.test(words) || ONLY_TAKEN_OFF.test(words) || takesOff);
  const meant = isOfAll ? lines.map(({ line }) => line) : named;
  return matters(pointed.rest) ? [] : meant.map((line) => [line, number.toUpperCase()] as const);
}

/** "Ya T 550 DMW ikatwe kwenye HC-0329, za T 748 DUG HC-0371" */
function invoicesOfList(said: string, draft: CustomerExpenseDraft): ReadonlyMap<number, string> {
  const lines = spokenLines(draft);
  const clauses = invoicesIn(said).length > 1 ? said.split(CLAUSES) : [said];
  const found = clauses.map((clause) => linesOfInvoice(clause, lines));
  return new Map(found.every(({ length }) => length > 0) ? found.flat() : []);
}

/**
 * "Ikatwe HC-0282, sio HL-0376": with the invoice that it comes off, where that isn't the one of its trip, and so for each cost
 * that a list has.
 */
export function withInvoiceSaid(words: string, draft: CustomerExpenseDraft): CustomerExpenseDraft | null {
  const said = withoutDenied(words);
  const [number] = invoicesIn(said);
  if (!number || IS_NOT_TAKEN.test(said) || asksOf(words, number)) return null;
  const { next = [], place = 1 } = draft;
  if (next.length === 0) {
    const invoice = invoiceOfOne(said, draft);
    return invoice ? { ...draft, invoiceSaid: invoice } : null;
  }
  const invoices = invoicesOfList(said, draft);
  if (invoices.size === 0) return null;
  const asSaid = <Cost extends { readonly invoiceSaid?: string }>(cost: Cost, line: number) => ({
    ...cost,
    invoiceSaid: invoices.get(line) ?? cost.invoiceSaid,
  });
  return { ...asSaid(draft, place), next: next.map((fill, at) => asSaid(fill, fill.place ?? place + at + 1)) };
}
