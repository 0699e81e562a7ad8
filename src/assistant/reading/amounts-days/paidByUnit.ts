/*
 * Turns a price told per day or per litre into the total, inside the message itself. Exactly one
 * undoubted amount must be there. Words right behind it can make it a daily rate; otherwise a
 * price that passes for a litre's is multiplied by the litres told. Without a clear price or
 * count, the text comes back unchanged.
 */
import { countWord } from '@/core/money/numberWords';
import { extractLitersFromText, isLitrePrice } from '@/records/documents/fuelWords';

import { readNamedAmounts } from './namedAmounts';

const DAY = '(?:siku|usiku|days?|nights?)';
const BY_DAY = /^\s*(?:kwa|kila|per|a|each|every|\/|@)\s*(?:siku|usiku|day|night)(?!\p{L})/iu;
const COUNTS = [String.raw`${DAY}\s+(\d{1,2}|\p{L}+)`, String.raw`(\d{1,2}|\p{L}+)\s+${DAY}`].map(
  (count) => new RegExp(String.raw`(?<![\p{L}\d])${count}(?![\p{L}\d])`, 'giu'),
);
const BY_LITRE = /^\s*(?:kwa|kila|per|a|\/)\s*(?:lita|lit(?:re|er)|ltr|l)(?!\p{L})/iu;

/** Null where none or several are told. */
function daysIn(words: string): number | null {
  const [days, another] = COUNTS.flatMap((count) =>
    [...words.matchAll(count)].flatMap(([, said = '']) => countWord(said) ?? []),
  );
  // Two counts give null, even equal ones, and so would a zero.
  return days && !another ? days : null;
}

/**
 * "Siku 3, 30,000 kwa siku" is 90,000, and "lita 300 kwa 3,050" 915,000. What is to be paid by the day for nobody knows how
 * long stays as it was typed.
 */
export function withUnitsPaid(words: string): string {
  // "@3050"
  const [price, another] = readNamedAmounts(words.replaceAll('@', ' ')).filter(({ isDoubtful }) => !isDoubtful);
  if (!price?.value || another) return words;
  const [before, behind] = [words.slice(0, price.from), words.slice(price.to)];
  const byDay = BY_DAY.exec(behind);
  const isByLitre = isLitrePrice(price.value, price.currency ?? 'TZS');
  // The rate's own "kwa siku" is cut out before days are counted, and the comma keeps the words on
  // either side from joining into a count.
  const units = byDay
    ? daysIn(`${before} , ${behind.slice(byDay[0].length)}`)
    : isByLitre && extractLitersFromText(words);
  if (!units) return words;
  const total = `${price.currency === 'USD' ? 'USD ' : ''}${price.value * units}`;
  // "Siku 3, 30,000 kwa siku" becomes "Siku 3, 90000": the unit goes too, so the total can't be
  // read as a rate again.
  return before.replace(/@\s*$/, '') + total + behind.replace(byDay ? BY_DAY : BY_LITRE, '');
}
