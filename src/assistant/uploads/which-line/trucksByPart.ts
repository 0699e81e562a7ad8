import { isTown } from '@/assistant/answers/logistics/places';
import { readRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';
import { normTruckPlate } from '@/records/trucks/plates';
import type { SpokenLine } from './spokenLine';

/** The only truck of a list that has these digits or letters in its plate. */
function onlyTruckWith(part: string, lines: readonly { readonly truck?: string }[]): string | undefined {
  const having = lines.flatMap(({ truck = '' }) => (normTruckPlate(truck).includes(part.toUpperCase()) ? truck : []));
  const [only, another] = new Set(having);
  return another ? undefined : only;
}

const LETTERS_OF_PLATE = /(?<![\p{L}\d])(?<!\d\s)[a-z]{3}(?![\p{L}\d])/giu;

/** "DUG jumla ngapi?": the only truck of the file with these letters, where they mean nothing else. */
export function withTrucksOfFile(words: string, lines: readonly { readonly truck?: string }[]): string {
  if (!words.match(LETTERS_OF_PLATE)?.some((letters) => onlyTruckWith(letters, lines))) return words;
  const { left } = readRequest(words);
  return words.replace(LETTERS_OF_PLATE, (letters) => {
    const isOther = !left.includes(letters.toLowerCase()) || isTown(letters);
    return isOther ? letters : (onlyTruckWith(letters, lines) ?? letters);
  });
}

const LEFT_OUT = new RegExp(
  wrapped`
    (?<=
      \b(?:isipokuwa|kasoro|ila|bila|ukiacha|except|without|ruka|skip|acha|iache|ondoa|usiweke|usipost)
      (?:\s+(?:ile|zile|[yzl]a|for|that|the|of|gari|lori|truck))*\s+
    )\d{3}(?:(?:\s*,\s*|\s+(?:na|and)\s+)(?:[yzl]a\s+)?\d{3})*
    (?=\s*(?:[,;.]?\s|$))(?!\s*(?:elfu|laki|k|m|[a-z]{3})\b)
  `,
  'giu',
);

/** "Post zote kasoro ya 671 na 742" leaves out trucks, and no lines with such numbers, amounts or litres. */
export const withTrucksLeftOut = (words: string, lines: readonly SpokenLine[]) =>
  words.replace(LEFT_OUT, (said) =>
    said.replace(/\d{3}/g, (digits) => {
      const isFigure = lines.some((each) =>
        [each.line, each.amount, each.dollars, each.litres].includes(Number(digits)),
      );
      return isFigure ? digits : (onlyTruckWith(digits, lines) ?? digits);
    }),
  );
