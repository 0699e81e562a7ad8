import { type NumberWord, numberWord } from '@/core/money/numberWords';

type Counted = Extract<NumberWord, { readonly value: number }> & { readonly word: string };

/** "Amount in words:", "the sum of shillings", "TZS" */
const BEFORE = /^(?:words?|maneno|sum|of|shill?ings?|shilingi|tshs?|tzs|usd|dollars?|kiasi|figures?)$/i;
const BEHIND = /^(?:shill?ings?|shilingi|tshs?|tzs|tanzania\w*|usd?|dollars?|onl\w?|tu)$/i;
const OF_MONEY = /^(?:usd?|dollars?|shill?ings?)$/i;
/** A smaller number that a paper writes out may count something. */
const LEAST = 1000;

const IN_ENGLISH = /^(?:hundred|thousand|million|billion)s?$/;

/** Photos take letters for digits: "0ne mi1lion". */
function counted(word: string): Counted | 'and' | null {
  const letters = word.replace(/0/g, 'o').replace(/5/g, 's');
  // "K" alone is a currency.
  const known = /[a-z]{2}/i.test(word)
    ? (numberWord(letters.replace(/1/g, 'l')) ?? numberWord(letters.replace(/1/g, 'i')))
    : undefined;
  if (known?.kind === 'and') return 'and';
  const isNumber = known?.kind === 'number' || known?.kind === 'hundred' || known?.kind === 'unit';
  return isNumber ? { ...known, word: word.toLowerCase() } : null;
}

/** "Eight hundred fifty", "mia nane na hamsini"; nothing for what is no single number. */
function belowThousand(words: readonly Counted[]): number | null {
  const at = words.findIndex(({ kind }) => kind === 'hundred');
  const leads = words[at]?.word === 'mia';
  const [hundreds, rest]: readonly [Counted | undefined, readonly Counted[]] =
    at < 0 ? [undefined, words] : leads ? [words[at + 1], words.slice(at + 2)] : [words[0], words.slice(at + 1)];
  if (at > (leads ? 0 : 1) || (at >= 0 && !(hundreds && hundreds.value < 10))) return null;
  const isOne = rest.every(
    ({ kind, value }, place) => kind === 'number' && (place === 0 ? rest.length === 1 || value % 10 === 0 : value < 10),
  );
  return isOne && rest.length <= 2
    ? 100 * (hundreds?.value ?? 0) + rest.reduce((sum, { value }) => sum + value, 0)
    : null;
}

/** "One million two hundred thousand", "milioni moja na laki mbili", "milioni moja mia mbili elfu" */
function amountOf(words: readonly Counted[], below = Number.POSITIVE_INFINITY): number | null {
  if (words.length === 0) return 0;
  const [first, ...others] = words;
  const at = words.findIndex(({ kind }) => kind === 'unit');
  const unit = words[at];
  if (!first || !unit) return belowThousand(words);
  if (unit.value >= below) return null;
  const sumOf = (count: number | null, rest: readonly Counted[]) => {
    const more = amountOf(rest, unit.value);
    // No sum ends in single shillings: "elfu kumi na mbili" are twelve thousand. In English, nothing is unclear.
    const isSum = more !== null && (more % 50 === 0 || unit.word === 'thousand');
    const isRest = more === 0 || (isSum && more < unit.value && more >= unit.value / 1000);
    return count && isRest ? count * unit.value + more : null;
  };
  if (at > 0) return sumOf(belowThousand(words.slice(0, at)), words.slice(at + 1));
  // "(T)wo million four hundred thousand" has lost its first word.
  if (IN_ENGLISH.test(unit.word)) return null;
  // In Swahili the unit may lead: its number ends where the rest is one.
  const ways = others.flatMap(
    (_, place) => sumOf(belowThousand(others.slice(0, place + 1)), others.slice(place + 1)) ?? [],
  );
  const [value, another] = new Set(ways);
  return value !== undefined && another === undefined ? value : null;
}

/** "Four 1 million n five ive hundred": photos of a form see a stroke of its boxes, and the end of a word twice. */
function isShred(piece: string, before = ''): boolean {
  return piece === '1' || (/^[a-z]+$/i.test(piece) && piece !== before && before.endsWith(piece));
}

/** "(ON)E MILLION FIVE HUNDRED THOUSAND": a fold has taken the first word, and only one figure has the rest. */
function withoutBeginning([unit, ...rest]: readonly Counted[], figures: readonly number[]): number | null {
  const left = unit?.kind === 'unit' && IN_ENGLISH.test(unit.word) ? amountOf(rest, unit.value) : null;
  const [amount, another] = new Set(figures.filter((each) => unit && each > unit.value && each % unit.value === left));
  return left && amount !== undefined && another === undefined ? amount : null;
}

const UNITS = [1e9, 1e6, 1e5, 1e3];
const LAKH = 1e5;

/** Each way in which people write a whole amount out, in English and in Swahili, as what its words are worth. */
function waysToWrite(amount: number, units = UNITS): readonly (readonly number[])[] {
  const [unit, ...smaller] = units;
  if (!unit) {
    const [hundreds, rest] = [Math.floor(amount / 100), amount % 100];
    const tens = [rest - (rest % 10), rest % 10];
    return [
      [hundreds, hundreds && 100, ...(rest < 20 ? [rest] : tens)],
      [hundreds && 100, hundreds, ...tens],
    ].map((words) => words.filter((word) => word > 0));
  }
  const without = amount < unit || unit === LAKH ? waysToWrite(amount, smaller) : [];
  if (amount < unit) return without;
  const counts = waysToWrite(Math.floor(amount / unit), []);
  const rests = waysToWrite(amount % unit, smaller);
  const ways = counts.flatMap((count) =>
    rests.flatMap((rest) => [
      [...count, unit, ...rest],
      [unit, ...count, ...rest],
    ]),
  );
  return [...without, ...ways];
}

/** Whether words may be left of an amount that was written out: "One million five hundred" is no part of 1,250,000. */
function mayBeLeftOf(amount: number, words: readonly Counted[]): boolean {
  return waysToWrite(Math.floor(amount)).some(
    (way) => way.reduce((found, value) => (words[found]?.value === value ? found + 1 : found), 0) === words.length,
  );
}

const GROUPED = /(?<![\w,.])\d{1,3}(?:,\d{3})+(?![\w,])/;
const NUMBERS = /(?:\b(?:tzs|t?shs?|usd)\b[ .:]*)?(?<![\w,.])\d[\d,.]*(?:\/[=-]*)?(?![\w,])/gi;

/**
 * "One million two hundred and", "TZS 1,280,000/=", "eighty thousand only": what a form writes out may take two lines, with its
 * figures between or beside them.
 */
function withoutFigures(text: string): string {
  const lines = text.split(/[\n\f]/).map((line) => (GROUPED.test(line) ? line.replace(NUMBERS, ' ') : line));
  return lines.filter((line) => /\p{L}/u.test(line)).join('\n');
}

interface WrittenOut {
  /** Where the paper writes one amount out, once and to its end */
  readonly amount: number | null;
  /** Its first word stands behind what heads it: else a finger or a tear may hide some before it. */
  readonly isHeaded?: boolean;
  /** "Only" or a bracket stands behind it: at the end of its line, something may lie over the rest. */
  readonly isClosed?: boolean;
  /** Of what it writes out, only this can be read, and it is part of none of the figures. */
  readonly otherPiece: string | null;
  /** Or it is part of only this one. */
  readonly borneOut?: number;
}

/** "Two hundred and two thousand", and something else behind it: fewer words fit many amounts. */
const LEAST_WORDS = 4;

/** The amount that a paper writes out. `figures` are those that it prints. */
export function amountInWords(text: string, figures: readonly number[] = []): WrittenOut {
  const pieces =
    withoutFigures(text)
      .replace(/(?<=[a-z])-(?=[a-z])/gi, ' ')
      .replaceAll('&', ' and ')
      .match(/[a-z\d]+|\n|[^\s\w]/gi) ?? [];
  const found = new Map<number, Pick<WrittenOut, 'isHeaded' | 'isClosed'>>();
  const runs: (readonly Counted[])[] = [];
  let words: Counted[] = [];
  let before = '\n';
  /** "US dollars: Three hundred and fifty" */
  let wordBefore = '';
  /** "Two million four hundre! fifty thousand": what follows is only its end. */
  let isTorn = false;
  /** "Milioni sita na [aki nne": it goes on, whatever a photo has made of the next word. */
  let goesOn = false;
  for (const [at, piece] of [...pieces, '\n', '.'].entries()) {
    if (words.length > 0 && isShred(piece, pieces[at - 1])) continue;
    const word = counted(piece);
    const next = pieces[at + 1] ?? '';
    if (
      word === 'and' ||
      (piece === '\n' && words.length > 0 && (counted(next) || BEHIND.test(next))) ||
      (piece === ',' && words.length > 0)
    ) {
      goesOn ||= word === 'and';
      continue;
    }
    if (word) {
      words.push(word);
      // "Mia mbili na elfu tu" has lost what counts its thousands.
      goesOn &&= word.kind === 'unit';
      continue;
    }
    const isBegun = BEFORE.test(before) || !/\w/.test(before);
    // "Only" ends nothing but an amount, whatever a photo has made of the word before it.
    const isEnded = !goesOn && (BEHIND.test(piece) || (isBegun && !/\w/.test(piece)));
    const value = words.length > 1 && isEnded ? (amountOf(words) ?? withoutBeginning(words, figures)) : null;
    if (value && !isTorn && (value >= LEAST || OF_MONEY.test(piece) || OF_MONEY.test(wordBefore)))
      found.set(value, { isHeaded: BEFORE.test(before), isClosed: piece !== '\n' });
    isTorn = (isTorn || (words.length > 0 && !isEnded)) && piece !== '\n' && !BEHIND.test(piece);
    if (words.length > 1 && words.some(({ kind }) => kind === 'unit')) runs.push(words);
    words = [];
    goesOn = false;
    before = piece;
    if (/\w/.test(piece)) wordBefore = piece;
  }
  const [[amount, ends] = [], another] = found;
  if (amount !== undefined) return { ...ends, amount: another === undefined ? amount : null, otherPiece: null };
  const other = runs.find((run) => !figures.some((figure) => mayBeLeftOf(figure, run)));
  const run = runs.find(({ length }) => length >= LEAST_WORDS) ?? [];
  const [borneOut, more] = run.length > 0 ? new Set(figures.filter((figure) => mayBeLeftOf(figure, run))) : [];
  return {
    amount: null,
    otherPiece: other ? other.map(({ word }) => word).join(' ') : null,
    borneOut: more === undefined ? borneOut : undefined,
  };
}
