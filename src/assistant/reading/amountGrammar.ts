import { roundToCents } from '@/core/money/amounts';

import { isNumber, type MoneyToken } from './moneyTokens';

/** Result of reading an amount. `next` is the token after it, and `value` is NaN if the text is ambiguous. */
interface Read {
  readonly value: number;
  readonly next: number;
}

/** A number with its unit: "laki 5" and "500 elfu" are both 500,000. Without a unit word, `unit` is 1. */
interface Term extends Read {
  readonly unit: number;
  readonly count: number;
  /** Whether the unit follows the number, as in "500 elfu". In "laki 5", the unit comes first. */
  readonly isTrailing: boolean;
}

type Tokens = readonly MoneyToken[];

const THOUSAND = 1e3;
const HUNDRED_THOUSAND = 1e5;

/** "1.250" is 1,250, but "1.250 milioni" is 1.25 million. "1,5" means one and a half only if a unit follows. */
function figureValue(text: string, unit: number): number {
  const digits = text.replaceAll(' ', ',');
  const hasUnit = unit > 1;
  if (/^\d+$/.test(digits)) return Number(digits);
  if (/^\d+,\d{1,2}$/.test(digits)) return hasUnit ? Number(digits.replace(',', '.')) : Number.NaN;
  // Ambiguous: "elfu 50,000" (thousand 50,000) may name the thousands twice, and "1.500k" may be 1,500 or 1,500,000.
  const isGrouped = /^[1-9]\d{0,2}(?:,\d{3})+(?:\.\d+)?$/.test(digits);
  if (hasUnit && (isGrouped || (unit === THOUSAND && /\.\d{3}$/.test(digits)))) return Number.NaN;
  if (isGrouped) return Number(digits.replaceAll(',', ''));
  if (!hasUnit && /^[1-9]\d{0,2}(?:\.\d{3})+(?:,\d{1,2})?$/.test(digits))
    return Number(digits.replaceAll('.', '').replace(',', '.'));
  return /^\d*\.\d+$/.test(digits) ? Number(digits) : Number.NaN;
}

/** Reads a number without its unit, such as "mia tano" (500). */
function readPart(tokens: Tokens, at: number, unit: number): Read | null {
  const [token, next] = [tokens[at], tokens[at + 1]];
  if (token?.kind === 'figure') return { value: figureValue(token.text, unit), next: at + 1 };
  if (token?.kind === 'one' && (next?.kind === 'unit' || next?.kind === 'hundred'))
    return next.kind === 'unit' ? { value: 1, next: at + 1 } : { value: 100, next: at + 2 };
  if (token?.kind === 'number')
    return next?.text === 'hundred' ? { value: token.value * 100, next: at + 2 } : { value: token.value, next: at + 1 };
  if (token?.kind !== 'hundred') return null;
  const digit = next?.kind === 'number' ? next.value : Number(next?.kind === 'figure' ? next.text : Number.NaN);
  return token.text === 'mia' && digit < 10 ? { value: 100 * digit, next: at + 2 } : { value: 100, next: at + 1 };
}

/** Only smaller numbers than this can be added: "mia mbili na hamsini" is 250, but "tano na hamsini" is 5 and 50. */
function lowestPlace(value: number): number {
  if (!(value < THOUSAND && value > 0)) return 0;
  return [100, 10].find((place) => value % place === 0) ?? 1;
}

/** Reads a fraction, such as "nusu" (half) or "robo tatu" (three quarters). */
function readFraction(tokens: Tokens, at: number): Read | null {
  const [token, next] = [tokens[at], tokens[at + 1]];
  if (token?.kind === 'number' && token.value === 3 && next?.text === 'quarters') return { value: 0.75, next: at + 2 };
  if (token?.kind !== 'part') return null;
  return token.text === 'robo' && next?.text === 'tatu'
    ? { value: 0.75, next: at + 2 }
    : { value: token.value, next: at + 1 };
}

const isUnit = (token: MoneyToken | undefined) => token?.kind === 'unit';
const leads = (token: MoneyToken | undefined) => token?.kind === 'unit' && token.canPrecedeNumber;

/** Skips one token of each kind, in this order, such as "ya" in "nusu ya milioni" (half of a million). */
function past(tokens: Tokens, at: number, ...kinds: readonly MoneyToken['kind'][]): number {
  let next = at;
  for (const kind of kinds) if (tokens[next]?.kind === kind) next++;
  return next;
}

function readWhole(tokens: Tokens, at: number, unit: number): Read | null {
  const first = readPart(tokens, at, unit);
  if (!first) return null;
  let { value, next } = first;
  for (let place = lowestPlace(value); place > 1; ) {
    const start = past(tokens, next, 'and');
    const part = readPart(tokens, start, unit);
    const isApart = tokens[start]?.kind === 'figure' && start === next;
    if (!part || isApart || !(part.value < place)) break;
    [value, next, place] = [value + part.value, part.next, lowestPlace(part.value)];
  }
  return { value, next };
}

const MOST_DECIMALS = 6;

/** Reads a number with spoken decimals: "moja nukta tano" (1.5) or "one point two five". */
function readCount(tokens: Tokens, at: number, unit: number): Read | null {
  const whole = readWhole(tokens, at, unit);
  if (!whole || tokens[whole.next]?.kind !== 'point') return whole;
  let [digits, next] = ['', whole.next + 1];
  for (
    let part = readWhole(tokens, next, HUNDRED_THOUSAND);
    part && digits.length < MOST_DECIMALS;
    part = readWhole(tokens, next, HUNDRED_THOUSAND)
  ) {
    digits += String(part.value);
    next = part.next;
  }
  return digits ? { value: Number(`${whole.value}.${digits}`), next } : whole;
}

/** Adds "na nusu" (and a half) after a unit. */
function withFraction(tokens: Tokens, count: Read): Read {
  const fraction = readFraction(tokens, past(tokens, count.next, 'and', 'one'));
  return fraction && !isUnit(tokens[past(tokens, fraction.next, 'of', 'one')])
    ? { value: count.value + fraction.value, next: fraction.next }
    : count;
}

const goesOn = (token: MoneyToken | undefined) => isNumber(token) || isUnit(token) || token?.kind === 'part';

/** Reads a unit and the number after it: "laki na nusu" is 150,000. "Elfu chache" (a few thousand) is ambiguous. */
function readLeading(tokens: Tokens, at: number, unit: number): Term {
  const behind = tokens[at + 1]?.text === '.' ? at + 2 : at + 1;
  const isOne = /^(?:and|less)$/.test(tokens[at + 1]?.kind ?? '') && goesOn(tokens[at + 2]);
  const count = readCount(tokens, behind, unit) ?? { value: isOne ? 1 : Number.NaN, next: at + 1 };
  const { value, next } = withFraction(tokens, count);
  return { unit, count: value, value: value < THOUSAND ? value * unit : Number.NaN, next, isTrailing: false };
}

/** Reads a number and the unit after it, such as "hamsini elfu" (50,000). The unit may be missing. */
function readTrailing(tokens: Tokens, at: number): Term | null {
  const lone = readFraction(tokens, at);
  const count = lone ? { value: 0, next: at } : readCount(tokens, at, 1);
  if (!count) return null;
  const part = lone ?? readFraction(tokens, past(tokens, count.next, 'and', 'one'));
  const behindPart = part ? past(tokens, part.next, 'of', 'one') : count.next;
  const hasPart = part !== null && isUnit(tokens[behindPart]);
  const unitAt = hasPart ? behindPart : count.next;
  const token = tokens[unitAt];
  if (token?.kind !== 'unit') return lone ? null : { ...count, unit: 1, count: count.value, isTrailing: true };

  const whole = lone ? 0 : (readCount(tokens, at, token.value)?.value ?? Number.NaN);
  const { value, next } = withFraction(tokens, { value: whole + (hasPart ? part.value : 0), next: unitAt + 1 });
  return { unit: token.value, count: value, value: value * token.value, next, isTrailing: true };
}

function readTerm(tokens: Tokens, at: number): Term | null {
  const token = tokens[at];
  return token?.kind === 'unit' && token.canPrecedeNumber
    ? readLeading(tokens, at, token.value)
    : readTrailing(tokens, at);
}

/**
 * Value of a number without a unit after a larger one: in "laki mbili na hamsini", 50 means 50,000. NaN if it's
 * ambiguous, as in "one million fifty".
 */
function restBehind(last: Term, rest: Term, isJoined: boolean, isFigure: boolean): number {
  const { value } = rest;
  if (value >= THOUSAND) return isJoined ? value : Number.NaN;
  // "Elfu kumi kumi" means ten thousand each.
  const isEach = value === last.count && !isJoined && !last.isTrailing;
  if ((isFigure && !isJoined) || isEach || value < 10) return Number.NaN;
  if (last.unit === THOUSAND) return value >= 100 || (isJoined && !last.isTrailing) ? value : Number.NaN;
  if (value < 100) return last.isTrailing ? Number.NaN : value * THOUSAND;
  return last.unit === HUNDRED_THOUSAND ? value : Number.NaN;
}

/** Whether the unit belongs to the next number: "tairi 4 laki sita" is 4 tyres for 600,000, not 4 laki. */
function isOfNext(tokens: Tokens, first: Term, rest: Term): boolean {
  const unit = tokens[first.next - 1];
  const mayLead = leads(unit) && !/^[mb]illions?$/.test(unit?.text ?? '');
  return first.isTrailing && mayLead && rest.value < (first.unit === THOUSAND ? 100 : 10);
}

/** Adds up terms as long as their units get smaller: "milioni moja na laki tatu na elfu ishirini" is 1,320,000. */
function readSum(tokens: Tokens, at: number): Term | null {
  const first = readTerm(tokens, at);
  if (!first || first.unit === 1) return first;
  let [sum, last] = [first.value, first];
  for (;;) {
    const isJoined = tokens[last.next]?.kind === 'and';
    const start = isJoined || tokens[last.next]?.text === ',' ? last.next + 1 : last.next;
    const term = readTerm(tokens, start);
    if (!term || term.value >= last.unit || term.unit >= last.unit) break;
    if (term.unit > 1) {
      [sum, last] = [sum + term.value, term];
      continue;
    }
    if (start > last.next && !isJoined) break;
    const isSmall = tokens[at]?.kind === 'figure' || first.count < 10;
    if (last === first && !isJoined && isSmall && isOfNext(tokens, first, term)) return null;
    sum += restBehind(last, term, isJoined, tokens[start]?.kind === 'figure');
    last = { ...term, unit: last.unit };
    break;
  }
  return { ...first, value: sum, next: last.next, unit: last.unit };
}

const MOST = 1e12;

/**
 * Reads the whole amount that begins at this token. Null if there is no number, and NaN as `value` if it's ambiguous.
 */
export function readAmount(tokens: Tokens, at: number): { value: number; next: number; hasUnit: boolean } | null {
  const sum = readSum(tokens, at);
  if (!sum) return null;
  let { value, next } = sum;
  if (tokens[next]?.kind === 'less' && goesOn(tokens[next + 1])) {
    const less = readSum(tokens, next + 1);
    const isBare = less?.unit === 1 && less.value < THOUSAND;
    value -= (isBare ? restBehind(sum, less, true, false) : less?.value) ?? Number.NaN;
    next = less?.next ?? next + 1;
  }
  // "Kutoka laki 6 hadi laki 5" (from 600,000 to 500,000) is a change, not a choice between two amounts.
  const isChanged = /^(?:kutoka|from)$/.test(tokens[at - 1]?.text ?? '');
  while (!isChanged && tokens[next]?.kind === 'or' && goesOn(tokens[next + 1])) {
    value = Number.NaN;
    next = readSum(tokens, next + 1)?.next ?? next + 2;
  }
  let hasUnit = sum.unit > 1;
  // "Two fifty thousand" is ambiguous.
  while (!hasUnit && isWord(tokens[next - 1]) && isWord(tokens[next])) {
    const more = readSum(tokens, next);
    [value, next, hasUnit] = [Number.NaN, more?.next ?? next + 1, (more?.unit ?? 1) > 1];
  }
  while (hasUnit && goesOn(tokens[next]) && tokens[next]?.kind !== 'figure' && !beginsAnother(tokens, next)) {
    value = Number.NaN;
    next++;
  }
  return { value: value > 0 && value < MOST ? roundToCents(value) : Number.NaN, next, hasUnit };
}

const isWord = (token: MoneyToken | undefined) => isNumber(token) && token?.kind !== 'figure';
const beginsAnother = (tokens: Tokens, at: number) => leads(tokens[at]) && goesOn(tokens[at + 1]);
