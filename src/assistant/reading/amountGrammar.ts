import { roundedToCents } from '@/core/money/amounts';

import { isNumber, type Token } from './moneyTokens';

/** What stands at a place in the tokens; `next` is the first one behind it. NaN is what can't be read in one way. */
interface Read {
  readonly value: number;
  readonly next: number;
}

/** "Laki 5", "500 elfu", or a number without a unit, whose unit is 1. */
interface Term extends Read {
  readonly unit: number;
  readonly count: number;
  /** In Swahili a unit may stand before its number, and then it does so again. */
  readonly isTrailing: boolean;
}

type Tokens = readonly Token[];

const THOUSAND = 1e3;
const HUNDRED_THOUSAND = 1e5;

/** "1.250" are thousands, and decimals in "1.250 milioni"; "1,5" is one and a half only with a unit. */
function figureValue(text: string, unit: number): number {
  const digits = text.replaceAll(' ', ',');
  const hasUnit = unit > 1;
  if (/^\d+$/.test(digits)) return Number(digits);
  if (/^\d+,\d{1,2}$/.test(digits)) return hasUnit ? Number(digits.replace(',', '.')) : Number.NaN;
  // "Elfu 50,000" may be said twice, and "1.500k" be a million and a half.
  const isGrouped = /^[1-9]\d{0,2}(?:,\d{3})+(?:\.\d+)?$/.test(digits);
  if (hasUnit && (isGrouped || (unit === THOUSAND && /\.\d{3}$/.test(digits)))) return Number.NaN;
  if (isGrouped) return Number(digits.replaceAll(',', ''));
  if (!hasUnit && /^[1-9]\d{0,2}(?:\.\d{3})+(?:,\d{1,2})?$/.test(digits))
    return Number(digits.replaceAll('.', '').replace(',', '.'));
  return /^\d*\.\d+$/.test(digits) ? Number(digits) : Number.NaN;
}

/** "Tano", "mia tano", "five hundred", "75" */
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

/** Smaller numbers go on behind it: "mia mbili na hamsini", but "tano na hamsini" are two. */
function lowestPlace(value: number): number {
  if (!(value < THOUSAND && value > 0)) return 0;
  return [100, 10].find((place) => value % place === 0) ?? 1;
}

/** "Nusu", "robo tatu", "three quarters" */
function readFraction(tokens: Tokens, at: number): Read | null {
  const [token, next] = [tokens[at], tokens[at + 1]];
  if (token?.kind === 'number' && token.value === 3 && next?.text === 'quarters') return { value: 0.75, next: at + 2 };
  if (token?.kind !== 'part') return null;
  return token.text === 'robo' && next?.text === 'tatu'
    ? { value: 0.75, next: at + 2 }
    : { value: token.value, next: at + 1 };
}

const isUnit = (token: Token | undefined) => token?.kind === 'unit';
const leads = (token: Token | undefined) => token?.kind === 'unit' && token.leads;

/** Past words that say nothing here: "nusu ya milioni", "and a half". */
function past(tokens: Tokens, at: number, ...kinds: readonly Token['kind'][]): number {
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

/** "Moja nukta tano", "one point two five" */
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

/** "Na nusu" behind a unit is half of it, unless the half has a unit of its own. */
function withFraction(tokens: Tokens, count: Read): Read {
  const fraction = readFraction(tokens, past(tokens, count.next, 'and', 'one'));
  return fraction && !isUnit(tokens[past(tokens, fraction.next, 'of', 'one')])
    ? { value: count.value + fraction.value, next: fraction.next }
    : count;
}

const goesOn = (token: Token | undefined) => isNumber(token) || isUnit(token) || token?.kind === 'part';

/** "Laki tano", "mil. 1.2"; "laki na nusu" is one and a half of it. "Elfu chache" can't be read, "elfu 50000" is said twice. */
function readLeading(tokens: Tokens, at: number, unit: number): Term {
  const behind = tokens[at + 1]?.text === '.' ? at + 2 : at + 1;
  const isOne = /^(?:and|less)$/.test(tokens[at + 1]?.kind ?? '') && goesOn(tokens[at + 2]);
  const count = readCount(tokens, behind, unit) ?? { value: isOne ? 1 : Number.NaN, next: at + 1 };
  const { value, next } = withFraction(tokens, count);
  return { unit, count: value, value: value < THOUSAND ? value * unit : Number.NaN, next, isTrailing: false };
}

/** "Hamsini elfu", "1.5m", "two and a half million", "nusu laki"; also a number without a unit. */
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
  return token?.kind === 'unit' && token.leads ? readLeading(tokens, at, token.value) : readTrailing(tokens, at);
}

/**
 * A number without a unit behind a bigger one: "laki mbili na hamsini" has fifty thousand more, "elfu tano na mia tano"
 * five hundred. "Milioni moja na mia tano" and "one million fifty" may be either.
 */
function restBehind(last: Term, rest: Term, isJoined: boolean, isFigure: boolean): number {
  const { value } = rest;
  if (value >= THOUSAND) return isJoined ? value : Number.NaN;
  // "Elfu kumi kumi" are ten thousand each.
  const isEach = value === last.count && !isJoined && !last.isTrailing;
  if ((isFigure && !isJoined) || isEach || value < 10) return Number.NaN;
  if (last.unit === THOUSAND) return value >= 100 || (isJoined && !last.isTrailing) ? value : Number.NaN;
  if (value < 100) return last.isTrailing ? Number.NaN : value * THOUSAND;
  return last.unit === HUNDRED_THOUSAND ? value : Number.NaN;
}

/** "Tairi 4 laki sita", "watu 3 elfu hamsini": the first number counts something else, since no amount ends like this. */
function isOfNext(tokens: Tokens, first: Term, rest: Term): boolean {
  const unit = tokens[first.next - 1];
  const mayLead = leads(unit) && !/^[mb]illions?$/.test(unit?.text ?? '');
  return first.isTrailing && mayLead && rest.value < (first.unit === THOUSAND ? 100 : 10);
}

/** Terms add up while each has a smaller unit than the one before: "milioni moja na laki tatu na elfu ishirini". */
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

/** The amount that begins here, read as far as numbers go: null where none does. */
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
  // "Kutoka laki 6 hadi laki 5" changes it.
  const isChanged = /^(?:kutoka|from)$/.test(tokens[at - 1]?.text ?? '');
  while (!isChanged && tokens[next]?.kind === 'or' && goesOn(tokens[next + 1])) {
    value = Number.NaN;
    next = readSum(tokens, next + 1)?.next ?? next + 2;
  }
  let hasUnit = sum.unit > 1;
  // "Two fifty thousand"
  while (!hasUnit && isWord(tokens[next - 1]) && isWord(tokens[next])) {
    const more = readSum(tokens, next);
    [value, next, hasUnit] = [Number.NaN, more?.next ?? next + 1, (more?.unit ?? 1) > 1];
  }
  while (hasUnit && goesOn(tokens[next]) && tokens[next]?.kind !== 'figure' && !beginsAnother(tokens, next)) {
    value = Number.NaN;
    next++;
  }
  return { value: value > 0 && value < MOST ? roundedToCents(value) : Number.NaN, next, hasUnit };
}

const isWord = (token: Token | undefined) => isNumber(token) && token?.kind !== 'figure';
const beginsAnother = (tokens: Tokens, at: number) => leads(tokens[at]) && goesOn(tokens[at + 1]);
