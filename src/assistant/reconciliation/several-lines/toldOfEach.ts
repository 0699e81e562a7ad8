import { tidy } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { amountsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { type Lines, linesByAmount, tellsWhatIs } from '@/assistant/reconciliation/which-line/lineWords';
import { namesAccount } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** "Parking 30,000 na 45,000 ya fundi | ni za T 103 DQC" */
const TOLD = /^(.+?)(?:\s+(?:zote|both|all|mbili))*\s+(?:ni|zilikuwa|are|were)\s+(?:(?:za|ya|of|for)\s+)?(.+)$/i;
const NAMES = /,\s+|\s+(?:na|and)\s+/i;
const JOINS = /^(?:ile|hiyo|hizo|zile|the|ya|za|wa|for|of)(?:\s+|$)|\s+(?:ya|za|wa|for|of)$/gi;

interface Named {
  readonly line: number;
  /** What else its name says: "parking", "fundi". */
  readonly what: string;
}

function namedByAmount(name: string, lines: readonly SpokenLine[]): Named | null {
  const [amount, another] = readNamedAmounts(name);
  const [line, ...others] = new Set(
    linesNamedIn(name, lines).flatMap((named) => (named.isPointed && named.lines.length === 1 ? named.lines : [])),
  );
  if (!amount || another || line === undefined || others.length > 0) return null;
  return { line, what: tidy(`${name.slice(0, amount.from)} ${name.slice(amount.to)}`).replace(JOINS, '') };
}

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [];
const shareWord = (one: string, other: string) => wordsIn(one).some((word) => wordsIn(other).includes(word));

/**
 * "Parking 30,000 na 45,000 ya fundi ni za T 103 DQC, fundi aliziba pancha": the same is told of several lines, each of which
 * has a name of its own, and what follows is about the one whose word it has.
 */
export function toldOfEach(words: string, lines: readonly SpokenLine[]): string | null {
  const [, subject = '', told = ''] = TOLD.exec(words) ?? [];
  const named = subject.split(NAMES).map((name) => namedByAmount(name, lines));
  const known = named.flatMap((each) => each ?? []);
  if (known.length < 2 || known.length < named.length || new Set(known.map(({ line }) => line)).size < known.length)
    return null;
  const [whose = '', ...more] = told.split(/[,;]\s+/);
  const isOfOne = (clause: string) => known.some(({ what }) => shareWord(clause, what));
  return known
    .map(({ line, what }) => {
      const own = more.filter((clause) => !isOfOne(clause) || shareWord(clause, what));
      return `mstari ${line} ni ${[[what, whose].filter(Boolean).join(' ya '), ...own].join(', ')}`;
    })
    .join(' na ');
}

const ENDS = /[.;:!]\s+|,\s+|\s+(?:na|and|halafu|then)\s+(?=\D{0,12}\d)/i;
const LOOSE_ENDS = /^(?:\W|(?:ni|ya|za|wa|kwa|ile|hiyo|the|was|is|for|of)\s)+|(?:\W|\s(?:ni|ya|za|kwa|for|of))+$/gi;

/** "45,000 fundi wa breki": the only line with this amount, and what stands beside it. */
function listedIn(clause: string, lines: Lines): Named | null {
  const [amount, another] = readNamedAmounts(clause);
  const [line, other] = linesByAmount(clause, lines);
  if (!amount || another || line === undefined || other !== undefined) return null;
  const what = `${clause.slice(0, amount.from)} ${clause.slice(amount.to)}`.trim();
  const isOrder = leaves(what) || what.search(PUTS_IN) >= 0 || tellsWhatIs(what);
  return /\p{L}{3}/u.test(what) && !isOrder ? { line, what: what.replace(LOOSE_ENDS, '') } : null;
}

/**
 * "Hizi ni za T 928 DVC. 45,000 fundi wa breki, elfu 10 parking": people list what each amount was for, and may name the truck of
 * all of them once. As commands; none where a clause says something else.
 */
export function amountsListed(words: string, lines: Lines, draft: BankReconDraft): readonly string[] {
  if (hasQuestionWord(words)) return [];
  const clauses = amountsInDigits(words)
    .split(ENDS)
    .filter((clause) => /\p{L}/u.test(clause));
  const listed = clauses.map((clause) => ({ clause, found: listedIn(clause, lines) }));
  const found = listed.flatMap((each) => each.found ?? []);
  const others = listed.flatMap((each) => (each.found ? [] : each.clause));
  const [truck = '', another] = new Set(others.flatMap(platesIn));
  const isBeside = (clause: string) => platesIn(clause).length > 0 || namesAccount(clause, draft);
  const areSeveral = found.length > 1 && new Set(found.map(({ line }) => line)).size === found.length;
  if (!areSeveral || another || !others.every((clause) => isBeside(clause) && !leaves(clause))) return [];
  return found.map(({ line, what }) => {
    const isOfAll = truck !== '' && platesIn(what).length === 0;
    return `mstari ${line} ni ${what}${isOfAll ? ` ya ${formatSystemTruckPlate(truck)}` : ''}`;
  });
}

const INVOICE = /(?<![\p{L}\d-])[A-Z]{2}-\d{3,}(?![\d-])/giu;

interface Place {
  readonly from: number;
  readonly invoice?: string;
  readonly amount?: number;
}

/** The numbers and amounts of a text, in their order. */
function placesIn(words: string): readonly Place[] {
  const invoices = [...words.matchAll(INVOICE)].map(({ 0: text, index: from }) => ({
    from,
    invoice: text.toUpperCase(),
  }));
  const rest = words.replace(INVOICE, (number) => '-'.repeat(number.length));
  const amounts = readNamedAmounts(rest).flatMap(({ value, from }) => (value === null ? [] : { from, amount: value }));
  return [...invoices, ...amounts].toSorted((one, other) => one.from - other.from);
}

/**
 * "QT-0340 imelipwa na ile 3,700, na QT-0342 na ile 2,900": as many invoices as amounts, one beside the other, each amount that
 * of a single line. As commands; none where anything is left over.
 */
export function invoicesPaired(words: string, lines: readonly SpokenLine[]): readonly string[] {
  const places = placesIn(words);
  const commands = places.flatMap((one, at) => {
    const other = places[at + 1];
    if (at % 2 === 1 || !other) return [];
    const [invoice, amount] = [one.invoice ?? other.invoice, one.amount ?? other.amount];
    const [line, another] = lines.filter((each) => each.amount === amount);
    return invoice && line && !another ? `mstari ${line.line} ni malipo ya invoice ${invoice}` : [];
  });
  return commands.length > 1 && commands.length * 2 === places.length ? commands : [];
}
