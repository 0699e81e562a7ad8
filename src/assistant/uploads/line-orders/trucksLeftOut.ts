import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { normTruckPlate } from '@/records/trucks/plates';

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

/** The only truck of a list with these digits, where they are no line's number, amount or litres. */
function truckWith(digits: string, lines: readonly SpokenLine[]): string {
  const isFigure = lines.some((each) =>
    [each.line, each.amount, each.dollars, each.litres].some((figure) => figure === Number(digits)),
  );
  const trucks = new Set(lines.flatMap(({ truck }) => (normTruckPlate(truck).includes(digits) ? truck : [])));
  const [only = digits, another] = trucks;
  return isFigure || another ? digits : only;
}

/** "Post zote kasoro ya 671 na 742" leaves out trucks, and no lines with such numbers. */
export const withTrucksLeftOut = (words: string, lines: readonly SpokenLine[]) =>
  words.replace(LEFT_OUT, (said) => said.replace(/\d{3}/g, (digits) => truckWith(digits, lines)));
