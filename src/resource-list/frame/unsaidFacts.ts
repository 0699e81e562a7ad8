import { looksLikeUuid } from '@/core/json/looksLikeUuid';

const BETWEEN = /( · | \| | — |\n)/;
/** Two amounts may be equal by chance: without its label, an amount says something else. */
const FIGURE = /^([A-Z]{3} )?-?[\d,.]+$/i;

/**
 * Of a line such as "Truck: T 103 DNG | Type: going", what the texts above it don't say yet. Under another label
 * the same value says something else. Ids say nothing to anybody.
 */
export function unsaidFacts(line: string, above: readonly string[]): string {
  const said = new Set(above.flatMap(factsIn));
  const saidWithLabel = new Set([...said].map(valueIn).filter((value) => !FIGURE.test(value)));
  const parts = line.split(BETWEEN);
  let text = '';
  for (let index = 0; index < parts.length; index += 2) {
    const fact = parts[index] ?? '';
    const value = valueIn(fact);
    const isLabelled = value !== fact.trim();
    const isSaid = said.has(fact.toLowerCase()) || said.has(value.toLowerCase());
    if (isSaid || (!isLabelled && saidWithLabel.has(value.toLowerCase())) || looksLikeUuid(value)) continue;
    text += (text && (parts[index - 1] ?? '')) + fact;
  }
  return text;
}

export function factsIn(text: string): readonly string[] {
  // Where a balance is told, it is what is unpaid.
  return text.toLowerCase().replaceAll('balance: ', 'unpaid: ').split(BETWEEN);
}

function valueIn(fact: string): string {
  return fact.slice(fact.indexOf(': ') + 1).trim();
}
