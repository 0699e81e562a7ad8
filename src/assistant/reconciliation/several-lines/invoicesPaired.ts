import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';

const INVOICE = /(?<![\p{L}\d-])[A-Z]{2}-\d{3,}(?![\d-])/giu;

interface Place {
  readonly from: number;
  readonly invoice?: string;
  readonly amount?: number;
}

/** The numbers and amounts of a text, in their order. */
function placesIn(words: string): readonly Place[] {
  const invoices = [...words.matchAll(INVOICE)].map(({ 0: text, index: from }) => ({
    from,
    invoice: text.toUpperCase(),
  }));
  const rest = words.replace(INVOICE, (number) => '-'.repeat(number.length));
  const amounts = readNamedAmounts(rest).flatMap(({ value, from }) => (value === null ? [] : { from, amount: value }));
  return [...invoices, ...amounts].toSorted((one, other) => one.from - other.from);
}

/**
 * "QT-0340 imelipwa na ile 3,700, na QT-0342 na ile 2,900": as many invoices as amounts, one beside the other, each amount that
 * of a single line. As commands; none where anything is left over.
 */
export function invoicesPaired(words: string, lines: readonly SpokenLine[]): readonly string[] {
  const places = placesIn(words);
  const commands = places.flatMap((one, at) => {
    const other = places[at + 1];
    if (at % 2 === 1 || !other) return [];
    const [invoice, amount] = [one.invoice ?? other.invoice, one.amount ?? other.amount];
    const [line, another] = lines.filter((each) => each.amount === amount);
    return invoice && line && !another ? `mstari ${line.line} ni malipo ya invoice ${invoice}` : [];
  });
  return commands.length > 1 && commands.length * 2 === places.length ? commands : [];
}
