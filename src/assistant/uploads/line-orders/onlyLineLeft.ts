import { dayPlacesIn, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { LEAVES, WAITS } from '@/assistant/uploads/told/putOff';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

const CLAUSE_ENDS = /[,;.]\s+/;
const FIGURE = /(?<![\p{L}\d.,])\d[\d,]*(?![\p{L}\d])/gu;
const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];

/**
 * "Ile charge ya 20 ya tarehe 15 leave it first": the only line that has the day, the truck and the figures which are named, and
 * the words that any line has. Null where several have them, or none.
 */
export function onlyLineLeftOut(said: string, lines: readonly SpokenLine[]): number | null {
  const clause = said.split(CLAUSE_ENDS).find((each) => LEAVES.test(each) || WAITS.test(each));
  if (clause === undefined) return null;
  const plates = platesIn(clause);
  const days = dayPlacesIn(clause).map(({ day }) => day);
  const name = withoutDays(plates.reduce((left, plate) => left.replace(plate, ' '), clause)).replace(LEAVES, ' ');
  const figures = (name.match(FIGURE) ?? []).map((figure) => Number(figure.replaceAll(',', '')));
  const pointed = lines.filter(
    ({ truck, day, amount, dollars = amount }) =>
      plates.every((plate) => truckPlatesMatch(plate, truck)) &&
      days.every((each) => each === day) &&
      figures.every((figure) => [amount, dollars].some((own) => Math.abs(own) === figure)),
  );
  const saying = (word: string) => {
    const kind = costKindIn(word);
    const literal = lines.filter(({ words }) => wordsIn(words).includes(word));
    return literal.length > 0 || !kind
      ? literal
      : lines.filter((line) => (line.kind ?? costKindIn(line.words)) === kind);
  };
  const named = wordsIn(name)
    .map(saying)
    .filter(({ length }) => length > 0);
  const facts = plates.length + days.length + figures.length;
  const [only, another] = pointed.filter((line) => named.every((some) => some.includes(line)));
  // Another line may be called a charge, too: day and amount are surer.
  const [first, second] = only || facts < 2 ? [only, another] : pointed;
  return first && !second && facts + named.length > 0 ? first.line : null;
}
