import { type NumberWord, readNumberWord } from '@/core/money/numberWords';

type Counted = Extract<NumberWord, { readonly value: number }> & { readonly word: string };

/** Words that may stand directly before a written-out amount, as in "the sum of shillings". */
const BEFORE = /^(?:words?|maneno|sum|of|shill?ings?|shilingi|tshs?|tzs|usd|dollars?|kiasi|figures?)$/i;
const BEHIND = /^(?:shill?ings?|shilingi|tshs?|tzs|tanzania\w*|usd?|dollars?|only|tu)$/i;
const OF_MONEY = /^(?:usd?|dollars?|shill?ings?)$/i;
/** Smaller numbers in words count as money only if a currency follows them. */
const LEAST = 1000;

const IN_ENGLISH = /^(?:hundred|thousand|million|billion)s?$/;

/** OCR often reads letters as digits, as in "0ne mi1lion". */
function counted(word: string): Counted | 'and' | null {
  const letters = word.replace(/0/g, 'o').replace(/5/g, 's');
  const known = /[a-z]/i.test(word)
    ? (readNumberWord(letters.replace(/1/g, 'l')) ?? readNumberWord(letters.replace(/1/g, 'i')))
    : undefined;
  if (known?.kind === 'and') return 'and';
  const isNumber = known?.kind === 'number' || known?.kind === 'hundred' || known?.kind === 'unit';
  return isNumber ? { ...known, word: word.toLowerCase() } : null;
}

/** Value of words below 1,000, such as "mia nane na hamsini" (850). Null if they aren't one number. */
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

/** Value of a whole number in words, such as "milioni moja na laki mbili" (1,200,000). Null if it is ambiguous. */
function amountOf(words: readonly Counted[], below = Number.POSITIVE_INFINITY): number | null {
  if (words.length === 0) return 0;
  const [first, ...others] = words;
  const at = words.findIndex(({ kind }) => kind === 'unit');
  const unit = words[at];
  if (!first || !unit) return belowThousand(words);
  if (unit.value >= below) return null;
  const sumOf = (count: number | null, rest: readonly Counted[]) => {
    const more = amountOf(rest, unit.value);
    // Amounts never end in single shillings, so "elfu kumi na mbili" is 12,000, not 10,002. English is never ambiguous.
    const isSum = more !== null && (more % 50 === 0 || unit.word === 'thousand');
    const isRest = more === 0 || (isSum && more < unit.value && more >= unit.value / 1000);
    return count && isRest ? count * unit.value + more : null;
  };
  if (at > 0) return sumOf(belowThousand(words.slice(0, at)), words.slice(at + 1));
  // An English unit can't come first: "million four hundred thousand" has lost its number.
  if (IN_ENGLISH.test(unit.word)) return null;
  // In Swahili the unit comes first, as in "elfu kumi na mbili" (12,000). Its number may end after any word.
  const ways = others.flatMap(
    (_, place) => sumOf(belowThousand(others.slice(0, place + 1)), others.slice(place + 1)) ?? [],
  );
  const [value, another] = new Set(ways);
  return value !== undefined && another === undefined ? value : null;
}

/** The amount that a document writes out in words. Null if it isn't clear. */
export function readAmountInWords(text: string): number | null {
  const pieces = text.replace(/(?<=[a-z])-(?=[a-z])/gi, ' ').match(/[a-z\d]+|\n|[^\s\w]/gi) ?? [];
  const found = new Set<number>();
  let words: Counted[] = [];
  let before = '\n';
  /** The start was unreadable, as in "Two million four hundre! fifty thousand". */
  let isTorn = false;
  for (const [at, piece] of [...pieces, '\n', '.'].entries()) {
    const word = counted(piece);
    const next = pieces[at + 1] ?? '';
    if (
      word === 'and' ||
      (piece === '\n' && words.length > 0 && (counted(next) || BEHIND.test(next))) ||
      (piece === ',' && words.length > 0)
    )
      continue;
    if (word) {
      words.push(word);
      continue;
    }
    const isBegun = BEFORE.test(before) || !/\w/.test(before);
    // A currency or "only" always ends an amount. Other signs need a clear beginning too.
    const isEnded = BEHIND.test(piece) || (isBegun && !/\w/.test(piece));
    const value = words.length > 1 && isEnded ? amountOf(words) : null;
    if (value && !isTorn && (value >= LEAST || OF_MONEY.test(piece))) found.add(value);
    isTorn = (isTorn || (words.length > 0 && !isEnded)) && piece !== '\n' && !BEHIND.test(piece);
    words = [];
    before = piece;
  }
  const [amount, another] = found;
  return amount !== undefined && another === undefined ? amount : null;
}
