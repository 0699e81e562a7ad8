import { type ExpenseImportSession, positionOf } from '@/assistant/imports/importTypes';
import { isPutIn, readLineNumber } from '@/assistant/imports/importWords';
import { linesToldAmong } from '@/assistant/imports/line-orders/lineCommand';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isDollarRate } from '@/assistant/lists/lastRate';
import { numberFirst } from '@/assistant/uploads/which-line/lineOrdinals';
import { wrapped } from '@/core/text/wrapped';
import { inShillings, isIn } from './exchangedLines';
import { FIGURE, figuresAlone } from './worthSaid';

type Open = ExpenseImportSession;

const SAYS_RATE = /\b(?:rate|kursi?|kiwango)\b/i;
/** "Dola zote 2,600", but "dola 1,500" are so many dollars. */
const OF_DOLLARS = /\b(?:dola|dollars?|usd)\b(?!\s*\d)/i;
const SO_MANY_DOLLARS = /(?:\b(?:dola|dollars?|usd)|\$)\s*\d|\d\s*(?:usd|dola|dollars?)\b/i;
const CLAUSES = /[,;.]\s+|\s+(?:ila|lakini|isipokuwa|kasoro|na|and|but|except(?: for)?)\s+/i;
const OTHERS = /\b(?:(?:z|ny)ingine|zilizobaki|others?|the rest)\b/i;
/** They name no line. */
const BESIDE_RATE = new RegExp(
  wrapped`
    \b(?:
      rate|kursi?|kiwango|dola|dollars?|usd|tzs|shilingi|zote|yote|all|weka|iwe|tumia|use|kwa|ya|za|wa|ni|
      (?:i|zi)likuwa|is|was|at|of|for|the|ile|zile|hiyo
    )\b|[^\p{L}\d]+
  `,
  'giu',
);

interface LineRate {
  readonly rate: number;
  readonly positions: readonly number[];
  /** All that no other clause names. */
  readonly isOfOthers: boolean;
}

/** "Scanner rate ni 2,650", "mstari 2 kwa 2,620", "zingine 2,600"; null for a clause that says something else. */
function rateIn(clause: string, open: Open, waiting: readonly number[]): LineRate | null {
  const { line, rest = clause } = readLineNumber(numberFirst(clause)) ?? {};
  const [rate = 0, another] = figuresAlone(rest);
  if (!isDollarRate(rate) || another !== undefined) return null;
  const name = rest.replace(FIGURE, ' ').replace(BESIDE_RATE, ' ').trim();
  const isOfOthers = line === undefined && (name === '' || OTHERS.test(name));
  const named = line === undefined ? linesToldAmong(name, open, waiting) : [line];
  const positions = named.map((each) => positionOf(open.rows, each)).filter((at) => waiting.includes(at));
  return isOfOthers || positions.length > 0 ? { rate, positions: isOfOthers ? [] : positions, isOfOthers } : null;
}

/** What a dollar was worth for single lines; none where a message says anything else, or the same of all. */
export function ratesOfLines(words: string, open: Open): readonly LineRate[] {
  const waiting = open.rows.flatMap((row, at) => (isIn(row, 'USD') ? at : []));
  const namesRate = SAYS_RATE.test(words) || (OF_DOLLARS.test(words) && !SO_MANY_DOLLARS.test(words));
  if (!namesRate || hasQuestionWord(words) || waiting.length === 0) return [];
  const clauses = words.split(CLAUSES).filter((clause) => clause.trim() && !isPutIn(clause));
  const rates = clauses.map((clause) => rateIn(clause, open, waiting));
  const areOfSome = rates.some((each) => each?.positions.length);
  return areOfSome && rates.every((each) => each !== null) ? rates : [];
}

export function withRatesOfLines(open: Open, rates: readonly LineRate[]): Open {
  const named = rates.flatMap(({ positions }) => positions);
  const others = open.rows.flatMap((_, at) => (named.includes(at) ? [] : at));
  return rates.reduce(
    (now, { rate, positions, isOfOthers }) =>
      inShillings(now, { currency: 'USD', rate }, isOfOthers ? others : positions),
    open,
  );
}
