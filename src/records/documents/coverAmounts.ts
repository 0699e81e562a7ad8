/*
 * Turns the text of an insurance card into premium, levy, total and issuer. For a single card,
 * readCover ranks its sources: figures that add up come first, then the amount behind each label,
 * then amounts stacked under a line of labels, and last a whole block of labels above a block of
 * amounts. A later source only fills kinds that are still empty, so the order of these steps is
 * their ranking. For cards side by side, readCoverAt picks values by position instead. Both end in
 * checkedCover, which compares the total with premium plus levy.
 */
import { parseGroupedMoney } from '@/core/money/groupedMoney';

import { type CardCover, formatPlainAmount } from './documentIntake';
import { createWholeWordRegex } from './documentWords';
import { readPaidAmount } from './paidAmount';

type CoverKind = 'premium' | 'levy' | 'totalAmount';
const KINDS: readonly CoverKind[] = ['premium', 'levy', 'totalAmount'];
type Amounts = Partial<Record<CoverKind, string>>;

interface CoverMark {
  readonly kind: CoverKind;
  readonly start: number;
  readonly end: number;
}

const MARKS =
  /\b(?:(?<levy>tax\s*(?:&|and)\s*lev(?:y|ies))|(?<premium>premium|prime)|(?<totalAmount>total(?:\s+amount)?))\b/gi;

function coverMarks(line: string): readonly CoverMark[] {
  // One match fills exactly one named group, so each label gives one mark. The end of a mark is
  // where its amount may begin, and its start is where the amount of the label before it has to
  // stop.
  return [...line.matchAll(MARKS)].flatMap(({ 0: label, index: start, groups }) =>
    KINDS.filter((kind) => groups?.[kind]).map((kind) => ({ kind, start, end: start + label.length })),
  );
}

function kindsOf(marks: readonly CoverMark[]): readonly CoverKind[] {
  return [...new Set(marks.map(({ kind }) => kind))];
}

const PLATES = /\bT ?\d{3} ?[A-Z]{3}\b/g;
const DATES = /\d{1,2}[/.-]\d{1,2}[/.-]\d{2,4}|\d{4}-\d\d-\d\d/g;
/**
 * The grouped form is tried first, so that "1 250 000.00" is taken whole and not as its first
 * three digits. An ungrouped number without decimals needs at least three digits, which keeps out
 * list numbers and percentages such as 18.
 */
const MONEY =
  /(\b(?:TZS|TSH|USD)[\s:]*)?(\d{1,3}(?:[\s.,]+\d{3}(?!\d))+(?:[.,]\d{1,2}(?!\d))?|\d+[.,]\d{1,2}(?!\d)|\d{3,})/gi;
/** Longer numbers are account or policy numbers. */
const MOST_DIGITS = 9;

/** Plain digits. Amounts with a currency come first. */
function moneyIn(text: string): readonly string[] {
  // Plates and dates are blanked before the search, or "T 123 ABC" would offer 123 and a date its
  // year.
  const found = [...text.replace(PLATES, ' ').replace(DATES, ' ').matchAll(MONEY)].flatMap(([, currency, number]) => {
    const value = parseGroupedMoney(number);
    const digits = String(value ?? '');
    return digits && digits.length <= MOST_DIGITS ? [{ digits, isNamed: currency !== undefined }] : [];
  });
  return [...found.filter(({ isNamed }) => isNamed), ...found.filter(({ isNamed }) => !isNamed)].map(
    ({ digits }) => digits,
  );
}

/**
 * Each label owns the text up to the next label, and the last one the rest of the line. In
 * "Premium 100,000 Tax & Levy 18,000", the premium can't reach the 18,000 even if its own amount
 * is lacking. If a label is repeated, its first amount stays.
 */
function amountsOnLine(line: string, marks = coverMarks(line)): Amounts {
  const amounts: Amounts = {};
  for (const [index, { kind, end }] of marks.entries()) {
    amounts[kind] ??= moneyIn(line.slice(end, marks[index + 1]?.start))[0];
  }
  return amounts;
}

function fill(into: Amounts, found: Amounts): void {
  for (const kind of KINDS) into[kind] ??= found[kind];
}

const NO_COMPANY = createWholeWordRegex(
  'signature, underwriter, souscripteur, premium, prime, levy, total, policy, registration',
);
const COMPANY = createWholeWordRegex('insurance, corporation, ltd, limited, company, bima');

/** Undefined if the text isn't the name of a company. */
export function companyName(text: string): string | undefined {
  const name = text.replace(/\s+/g, ' ').replace(/^[:/ -]+|[:/ -]+$/g, '');
  // A name needs a word such as "insurance" or "ltd", and none of the words that label other
  // fields, so a neighbouring label isn't taken for the insurer.
  const fits = name.length >= 8 && name.length <= 80 && !NO_COMPANY.test(name) && COMPANY.test(name);
  return fits ? name : undefined;
}

const INSURER = createWholeWordRegex('insurer, assureur');
const BEGINS_WITH_INSURER = /^\s*(?:insurer|assureur)\b/i;
const AFTER_INSURER =
  /\b(?:address|adresse|premium|prime|policy|registration|underwriter|signature|souscripteur)\b|\btax\s*&\s*(?=[a-z0-9])/i;

function issuerOnLine(line: string): string | undefined {
  if (!INSURER.test(line)) return undefined;
  // Cutting at the next field's label keeps its value out of the name. The replacement below then
  // drops the label itself, also where it stands in two languages, as in "Insurer / Assureur:".
  const [named = ''] = line.split(AFTER_INSURER, 1);
  const value = named.replace(/^.*?\b(?:insurer|assureur)\b(?:\s*\/?\s*\b(?:insurer|assureur)\b)?/i, '');
  const words = value.split(/\s+/).filter((word) => !/^(?:insurer|assureur|[/:.-]*)$/i.test(word));
  return companyName(words.join(' '));
}

const WORDS = /[a-z]/i;
const CURRENCY = /\b(?:TZS|TSH|USD)\b/gi;

/**
 * Takes the first amount of each line, and stops at the first line that has none or has letters
 * other than a currency. A blank line therefore ends the stack as well.
 */
function stackedAmounts(lines: readonly string[]): readonly string[] {
  const amounts: string[] = [];
  for (const line of lines) {
    const [amount] = WORDS.test(line.replace(CURRENCY, '')) ? [] : moneyIn(line);
    if (!amount) break;
    amounts.push(amount);
  }
  return amounts;
}

function paired(kinds: readonly CoverKind[], amounts: readonly string[]): Amounts {
  return Object.fromEntries(kinds.map((kind, index) => [kind, amounts[index]]));
}

/** Reads a block of labels (premium, levy and total) with a block of amounts below it. */
function amountsBelowBlock(lines: readonly string[]): Amounts {
  // From each line in turn, gathers the labels that follow one another without amounts. A block
  // counts only if it has all three kinds and at least three amounts right below. They are paired
  // in the order in which the labels first appear, so "Total" on top takes the top amount.
  for (const start of lines.keys()) {
    let end = start;
    const marks: CoverMark[] = [];
    for (; end < lines.length; end += 1) {
      const onLine = coverMarks(lines[end] ?? '');
      if (onLine.length === 0 || hasAmount(amountsOnLine(lines[end] ?? '', onLine))) break;
      marks.push(...onLine);
    }
    const kinds = kindsOf(marks);
    const amounts = stackedAmounts(lines.slice(end)).slice(0, kinds.length);
    if (kinds.length === KINDS.length && amounts.length === kinds.length) return paired(kinds, amounts);
  }
  return {};
}

function hasAmount(amounts: Amounts): boolean {
  return KINDS.some((kind) => amounts[kind]);
}

export type Cover = Omit<CardCover, 'category' | 'currency'>;

/** Premium, levy and total if the figures add up, whatever their labels say. */
function provenAmounts(region: string): Amounts {
  const { paid, beforeVat } = readPaidAmount(region, { isBill: true });
  // The levy is what lies between the two figures: 118,000 paid and 100,000 before VAT leave
  // 18,000. Without a positive difference nothing is proven, and the labels decide.
  if (!paid || !beforeVat || beforeVat >= paid) return {};
  return {
    premium: formatPlainAmount(beforeVat),
    levy: formatPlainAmount(paid - beforeVat),
    totalAmount: formatPlainAmount(paid),
  };
}

export function readCover(region: string): Cover {
  const lines = region.split('\n');
  const amounts = provenAmounts(region);
  let issuer: string | undefined;
  for (const [index, line] of lines.entries()) {
    const marks = coverMarks(line);
    const onLine = amountsOnLine(line, marks);
    fill(amounts, onLine);
    issuer ??= issuerOnLine(line) ?? (BEGINS_WITH_INSURER.test(line) ? companyName(lines[index + 1] ?? '') : undefined);
    // Labels of this line that still lack an amount. If one of them was already filled from
    // elsewhere, the stack below isn't used for this line.
    const open = kindsOf(marks).filter((kind) => !onLine[kind]);
    if (open.length === 0 || open.some((kind) => amounts[kind])) continue;
    const below = stackedAmounts(lines.slice(index + 1));
    // The counts have to be equal, because only position ties an amount to its label: two labels
    // above three amounts could be paired in more than one way.
    if (below.length === open.length) fill(amounts, paired(open, below));
  }
  if (!hasAmount(amounts)) fill(amounts, amountsBelowBlock(lines));
  return checkedCover({ ...amounts, issuer }, region);
}

/** For cards side by side: the first amount of each kind belongs to the first card. */
export function readCoverAt(text: string, index: number, count: number): Cover {
  const lines = text.split('\n');
  const onLines = lines.map((line) => amountsOnLine(line));
  const at = (values: readonly (string | undefined)[]) => {
    const found = values.filter(Boolean);
    // Position tells the card only if each card has given one value. With two cards, a premium
    // found on one line or on three lines is left undefined rather than given to the wrong card.
    return found.length === count ? found[index] : undefined;
  };
  const amounts = KINDS.map((kind) => [kind, at(onLines.map((amountsOf) => amountsOf[kind]))]);
  return checkedCover({ ...Object.fromEntries(amounts), issuer: at(lines.map(issuerOnLine)) }, text);
}

const TOTAL = createWholeWordRegex('total');
const ANOTHER_FIELD = createWholeWordRegex(
  'premium, prime, policy, registration, comesa, yellow card, vehicle, insurer',
);

function isPrintedTotal(text: string, total: string): boolean {
  const lines = text.split('\n');
  return lines.some((line, index) => {
    if (!TOTAL.test(line)) return false;
    // The amount may stand up to two lines below the word "total", but not past a line that
    // belongs to another field.
    const below = lines.slice(index + 1, index + 3);
    const end = below.findIndex(
      (next) => ANOTHER_FIELD.test(next) || coverMarks(next).some(({ kind }) => kind !== 'totalAmount'),
    );
    return [line, ...below.slice(0, end < 0 ? undefined : end)].some((shown) => moneyIn(shown).includes(total));
  });
}

/** If the total isn't premium plus levy, one of the three was misread. Then it only appears in a note. */
function checkedCover(cover: Cover, text: string): Cover {
  const { premium, levy, totalAmount: read } = cover;
  if (!premium || !levy) return cover;
  const sum = String(Number(premium) + Number(levy));
  // With premium 100,000 and levy 18,000, a total read as 113,000 is replaced by 118,000 if that
  // sum is printed beside or below a "total". Otherwise the total stays empty, and both figures go
  // into their own fields and the note.
  if (read === sum || isPrintedTotal(text, sum)) return { ...cover, totalAmount: sum };
  const printed = read ? `Printed total ${read} is unverified.` : 'Printed total was not read.';
  return {
    ...cover,
    totalAmount: undefined,
    ocrTotal: read,
    calculatedTotal: sum,
    amountNote: `${printed} Calculated total ${sum} is premium + tax & levy and was not read from the card.`,
  };
}
