import { numberWord } from '@/core/money/numberWords';

/** The numbers that records go by, as they are written. */
export interface KnownNumbers {
  /** "T744DBK" */
  readonly plates: readonly string[];
  /** "HL-0378" */
  readonly invoices: readonly string[];
}

interface Word {
  readonly from: number;
  readonly to: number;
  readonly text: string;
}

interface Figures {
  readonly digits: string;
  /** The word behind them. */
  readonly next: number;
}

const ZERO = /^(?:sifuri|sufuri|ziro|zero|oh|o)$/;
const PLATE_BEGINS = /^(?:t|ti|tee)$/;
const IS_TRUCK = /^(?:lori|gari|truck)$/;
const IS_INVOICE = /^(?:invoice|ankara|inv|namba|number|no)$/;
const [PLATE_DIGITS, PLATE_LETTERS] = [3, 3];
const [FEWEST, MOST] = [3, 6];

const SPOKEN =
  '(?:sifuri|sufuri|ziro|zero|oh|moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi|\\p{L}+(?:ini|teen|ty)|one|two|three|four|five|six|seven|eight|nine|ten|eleven|twelve|double|mia|hundred|na|and|\\d)';
/** Three figures after each other, said one by one, or letters that are: only then the records are looked into. */
const MAY_BE_DICTATED = new RegExp(
  `(?<!\\p{L})${SPOKEN}(?:[\\s,-]+${SPOKEN}){2}(?!\\p{L})|\\d\\s+[a-z]\\s+[a-z]\\s+[a-z](?!\\p{L})`,
  'iu',
);
export const mayBeDictated = (words: string) => MAY_BE_DICTATED.test(words);

const numberOf = (word: string | undefined) => {
  const known = word ? numberWord(word) : undefined;
  return known?.kind === 'number' ? known.value : undefined;
};

/** "Mia tisa thelathini na nane", "nine hundred and thirty eight" */
function hundredsAt(words: readonly Word[], at: number): Figures | null {
  const [first, second] = words.slice(at, at + 2).map(({ text }) => text);
  const count = numberOf([first, second].find((word) => numberWord(word ?? '')?.kind !== 'hundred'));
  const isHundreds = [first, second].some((word) => numberWord(word ?? '')?.kind === 'hundred');
  if (!isHundreds || count === undefined || count > 9) return null;
  const isJoined = /^(?:na|and)$/.test(words[at + 2]?.text ?? '');
  const [rest] = figuresAt(words, at + (isJoined ? 3 : 2)).filter(({ digits }) => digits.length < 3);
  return { digits: String(count * 100 + Number(rest?.digits ?? 0)), next: rest?.next ?? at + 2 };
}

/** What the word at a place adds to a row of figures, in each way that it can be meant: "forty four" is 44, or 40 and 4. */
function figuresAt(words: readonly Word[], at: number): readonly Figures[] {
  const [word = '', second, third] = words.slice(at, at + 3).map(({ text }) => text);
  if (/^\d{1,4}$/.test(word)) return [{ digits: word, next: at + 1 }];
  if (ZERO.test(word)) return [{ digits: '0', next: at + 1 }];
  const again = word === 'double' ? (numberOf(second) ?? (ZERO.test(second ?? '') ? 0 : undefined)) : undefined;
  if (again !== undefined && again < 10) return [{ digits: `${again}${again}`, next: at + 2 }];
  const hundreds = hundredsAt(words, at);
  if (hundreds) return [hundreds];
  const value = numberOf(word);
  if (value === undefined) return [];
  const alone = { digits: String(value), next: at + 1 };
  const isJoined = second === 'na' || second === 'and';
  // "Kumi na nne"
  if (value < 20 && !(value === 10 && isJoined)) return [alone];
  const one = numberOf(isJoined ? third : second);
  return one !== undefined && one < 10
    ? [{ digits: String(value + one), next: at + (isJoined ? 3 : 2) }, alone]
    : [alone];
}

/** Each row of figures that begins at a place, the longest first. */
function rowsFrom(words: readonly Word[], at: number, before = ''): readonly Figures[] {
  return figuresAt(words, at)
    .flatMap(({ digits, next }) => {
      const row = before + digits;
      return row.length > MOST ? [] : [...rowsFrom(words, next, row), { digits: row, next }];
    })
    .toSorted((a, b) => b.digits.length - a.digits.length);
}

/** What a letter is called, where it isn't said as it is written. */
const LETTERS: Readonly<Record<string, string>> = {
  ...{ ay: 'a', bee: 'b', cee: 'c', see: 'c', dee: 'd', eff: 'f', ef: 'f', gee: 'g', aitch: 'h', jay: 'j', kay: 'k' },
  ...{ el: 'l', ell: 'l', em: 'm', en: 'n', pee: 'p', cue: 'q', queue: 'q', kyu: 'q', ar: 'r', ess: 's', es: 's' },
  ...{ tee: 't', ti: 't', vee: 'v', vii: 'v', ex: 'x', eks: 'x', wai: 'y', why: 'y', zed: 'z', zee: 'z' },
};

/** "d b k", "dbk", "d bk", "dee bee kay" */
function lettersFrom(words: readonly Word[], at: number, count: number): { letters: string; next: number } | null {
  let letters = '';
  let next = at;
  while (letters.length < count) {
    const [text = '', second] = words.slice(next, next + 2).map((word) => word.text);
    const isDouble = text === 'double' && (second === 'you' || second === 'u');
    const said = isDouble ? 'w' : (LETTERS[text] ?? text);
    if (!/^[a-z]{1,3}$/.test(said)) break;
    letters += said;
    next += isDouble ? 2 : 1;
  }
  return letters.length === count ? { letters, next } : null;
}

interface Written {
  readonly text: string;
  readonly next: number;
}

function plateFrom(words: readonly Word[], at: number, plates: readonly string[]): Written | null {
  const hasT = PLATE_BEGINS.test(words[at]?.text ?? '');
  const rows = rowsFrom(words, hasT ? at + 1 : at).filter(({ digits }) => digits.length === PLATE_DIGITS);
  const whole = rows.flatMap(({ digits, next }) => {
    const end = lettersFrom(words, next, PLATE_LETTERS);
    const isSpelt = hasT && end !== null && end.next - next === PLATE_LETTERS;
    return end && (isSpelt || plates.includes(`T${digits}${end.letters.toUpperCase()}`))
      ? { text: `T ${digits} ${end.letters.toUpperCase()}`, next: end.next }
      : [];
  });
  const isNamed = hasT || IS_TRUCK.test(words[at - 1]?.text ?? '');
  // "For the truck five hundred thousand" is money.
  const isUnit = (at: number) =>
    numberWord(words[at]?.text ?? '')?.kind === 'unit' && figuresAt(words, at + 1).length === 0;
  const isEnd = ({ next }: Figures) => figuresAt(words, next).length === 0 && !isUnit(next);
  const begun = rows.find((row) => isEnd(row) && plates.some((plate) => plate.startsWith(`T${row.digits}`)));
  return whole[0] ?? (isNamed && begun ? { text: `T ${begun.digits}`, next: begun.next } : null);
}

const withoutZeros = (digits: string) => digits.replace(/^0+/, '');
const partsOf = (invoice: string) => /^([a-z]+)\W*(\d+)$/i.exec(invoice)?.slice(1) ?? [];

function invoiceFrom(words: readonly Word[], at: number, invoices: readonly string[]): Written | null {
  for (const series of new Set(invoices.map((invoice) => partsOf(invoice)[0] ?? ''))) {
    const begin = series ? lettersFrom(words, at, series.length) : null;
    if (begin?.letters !== series.toLowerCase()) continue;
    const rows = rowsFrom(words, begin.next).filter(({ digits }) => digits.length >= FEWEST);
    const ofSeries = invoices.filter((invoice) => partsOf(invoice)[0] === series);
    for (const { digits, next } of rows) {
      const known = ofSeries.find((invoice) => withoutZeros(partsOf(invoice)[1] ?? '') === withoutZeros(digits));
      if (known) return { text: known, next };
    }
    // One that is paid, or isn't there: whoever looks for it says so.
    const asLong = rows.find(({ digits }) => digits.length === partsOf(ofSeries[0] ?? '')[1]?.length);
    if (asLong) return { text: `${series}-${asLong.digits}`, next: asLong.next };
  }
  const isAfterLabel = IS_INVOICE.test(words[at - 1]?.text ?? '');
  const row = rowsFrom(words, isAfterLabel ? at : words.length).find(({ digits }) =>
    invoices.some((invoice) => digits.length >= FEWEST && invoice.endsWith(digits)),
  );
  return row ? { text: row.digits, next: row.next } : null;
}

/**
 * Plates and the numbers of invoices as the records write them, where somebody has dictated them: "t saba nne nne d b k",
 * "hl sifuri tatu saba nane". What isn't one stays as it is: it may be an amount.
 */
export function withDictatedNumbers(said: string, { plates, invoices }: KnownNumbers): string {
  const words = [...said.matchAll(/\p{L}+|\d+/gu)].map(
    ({ 0: text, index }): Word => ({ from: index, to: index + text.length, text: text.toLowerCase() }),
  );
  let written = '';
  let end = 0;
  for (let at = 0; at < words.length; ) {
    const found = invoiceFrom(words, at, invoices) ?? plateFrom(words, at, plates);
    const [from, to] = [words[at]?.from ?? 0, words[(found?.next ?? 0) - 1]?.to ?? 0];
    const typed = said.slice(from, to);
    const isOneByOne =
      found !== null && !/[.;:/]|,\S/.test(typed) && !/^[a-z]{0,4}[\s-]?\d+(?:[\s-]?[a-z]{3})?$/i.test(typed);
    if (found && isOneByOne) {
      written += said.slice(end, from) + found.text;
      end = to;
    }
    at = found?.next ?? at + 1;
  }
  return written + said.slice(end);
}
