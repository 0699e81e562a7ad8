import { normTruckPlate } from '@/records/trucks/plates';

/** "m 20 laki" is money, and "T103 ni DNG" tells the rest of a plate. */
const NO_LETTERS = ['laki', 'lak', 'tzs', 'tsh', 'usd', 'ni', 'is', 'gps'];
const WHOLE = /\b([a-z])[\s-]?(\d{2,4})[\s-]?([a-z]{2,4})\b/gi;
/** "lori T514", "T 876": a beginning names a truck, too. */
const BEGINNING = /\b(?:(?:lori|truck|gari)\s+([a-z]\s?\d{2,4})|(t\s\d{3}))\b/i;

/** The plates of a text, whole, with their blanks. */
export function platesIn(words: string): readonly string[] {
  const whole = [...words.matchAll(WHOLE)].flatMap(([plate, , , letters = '']) =>
    NO_LETTERS.includes(letters.toLowerCase()) ? [] : plate,
  );
  const [, named, beginning = named] = BEGINNING.exec(words) ?? [];
  return whole.length === 0 && beginning ? [beginning] : whole;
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
