import { looksLikeUuid } from '@/core/json/looksLikeUuid';

const BETWEEN = /( · | \| | — |\n)/;
/** Amounts can be equal by chance, so "TZS 5" doesn't repeat "Total: TZS 5". */
const FIGURE = /^([A-Z]{3} )?-?[\d,.]+$/i;

/**
 * Removes the facts from a line such as "Truck: T 103 DNG | Type: going" that the texts above it already show. The same
 * value under another label stays. Ids are always removed.
 */
export function removeRepeatedFacts(line: string, above: readonly string[]): string {
  const said = new Set(above.flatMap(splitFacts));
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

export function splitFacts(text: string): readonly string[] {
  // "Balance" and "Unpaid" mean the same.
  return text.toLowerCase().replaceAll('balance: ', 'unpaid: ').split(BETWEEN);
}

function valueIn(fact: string): string {
  return fact.slice(fact.indexOf(': ') + 1).trim();
}
