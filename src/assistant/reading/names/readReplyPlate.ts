import { normTruckPlate } from '@/records/trucks/plates';

/** "m 20 laki" is money, and "T103 ni DNG" tells the rest of a plate. */
const NO_LETTERS =
  'laki lak tzs tsh usd ni is gps na and for kwa ya la get got has had was are the did not can who now but yet her all any per'.split(
    ' ',
  );
const WHOLE = /\b([a-z])[\s-]?(\d{2,4})[\s-]?([a-z]{2,4})\b/gi;
/** "T 103 iko Morogoro", "T 103 ina …": no plate has an I or an O, which look like figures. */
const isWord = (plate: string) => /\s(?=[a-z]*[io])[a-z]+$/.test(plate);
/** "lori T514", "T 876": a beginning names a truck, too. */
const BEGINNING = /\b(?:(?:lori|truck|gari)\s+([a-z]\s?\d{2,4})|(t\s\d{3}))\b/i;
/** "T 403 DGH, T 999 na T 742 DZG", "T 632 ni T 632 DFU": so it does among others. */
const AMONG_WHOLE = /\bT \d{3}(?=\s*(?:[,.;]|$|\s(?:na|and|ni|is)\s))/g;

/** The plates of a text, whole, with their blanks. */
export function platesIn(words: string): readonly string[] {
  const whole = [...words.matchAll(WHOLE)].filter(
    ([plate, , , letters = '']) => !NO_LETTERS.includes(letters.toLowerCase()) && !isWord(plate),
  );
  if (whole.length === 0) {
    const [, named, beginning = named] = BEGINNING.exec(words) ?? [];
    return beginning ? [beginning] : [];
  }
  return [...whole, ...words.matchAll(AMONG_WHOLE)].toSorted((a, b) => a.index - b.index).map(([plate]) => plate);
}

export function platePlacesIn(
  words: string,
): readonly { readonly plate: string; readonly from: number; readonly to: number }[] {
  let at = 0;
  return platesIn(words).map((plate) => {
    const from = words.indexOf(plate, at);
    at = from + plate.length;
    return { plate, from, to: at };
  });
}

/** The truck that a reply names, such as "T125DEF" for "lori t 125 def Insurance". */
export function readReplyPlate(words: string): string | null {
  const [plate] = platesIn(words);
  return plate === undefined ? null : normTruckPlate(plate);
}
