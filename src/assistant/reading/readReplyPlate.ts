import { normTruckPlate } from '@/records/trucks/plates';

/** Letters that can't end a plate: "m 20 laki" is an amount, and in "T103 ni DNG", "ni" means "is". */
const NO_LETTERS = ['laki', 'lak', 'tzs', 'tsh', 'usd', 'ni', 'is', 'gps'];
const WHOLE = /\b([a-z])[\s-]?(\d{2,4})[\s-]?([a-z]{2,4})\b/gi;
/** Matches the first part of a plate, as in "lori T514" or "T 876". */
const BEGINNING = /\b(?:(?:lori|truck|gari)\s+([a-z]\s?\d{2,4})|(t\s\d{3}))\b/i;

/** The plates in a text, as they're written. If there is no complete one, the first part of a plate counts. */
export function platesIn(words: string): readonly string[] {
  const whole = [...words.matchAll(WHOLE)].flatMap(([plate, , , letters = '']) =>
    NO_LETTERS.includes(letters.toLowerCase()) ? [] : plate,
  );
  const [, named, beginning = named] = BEGINNING.exec(words) ?? [];
  return whole.length === 0 && beginning ? [beginning] : whole;
}

export function findPlateRanges(
  words: string,
): readonly { readonly plate: string; readonly from: number; readonly to: number }[] {
  let at = 0;
  return platesIn(words).map((plate) => {
    const from = words.indexOf(plate, at);
    at = from + plate.length;
    return { plate, from, to: at };
  });
}

/** The plate in a reply, without blanks: "T125DEF" for "lori t 125 def Insurance". */
export function readReplyPlate(words: string): string | null {
  const [plate] = platesIn(words);
  return plate === undefined ? null : normTruckPlate(plate);
}
