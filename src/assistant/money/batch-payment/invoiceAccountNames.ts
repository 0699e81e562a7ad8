import type { Turn } from '../../turn/turn';
import type { CommandInPieces } from '../command-frame/commandPieces';
import { readCommandInPieces } from '../command-frame/readCommandInPieces';

/** Account names by invoice number, in lower case. */
export type InvoiceAccountNames = Readonly<Partial<Record<string, string>>>;

/** The letters before the digits of an invoice number. */
const seriesOf = (number: string) => /^[a-z]+/.exec(number.toLowerCase())?.[0] ?? '';

/**
 * Which account the user names for each invoice. It comes after the invoice's number, or after its letters as in "HL
 * one".
 */
export function matchAccountsToInvoices(
  { words, pieces }: Pick<CommandInPieces, 'words' | 'pieces'>,
  numbers: readonly string[],
): InvoiceAccountNames | undefined {
  const places = pieces.flatMap((piece) => {
    const [record, another] = (piece.is === 'name' && piece.named.account?.records) || [];
    return record && !another ? { from: piece.from, to: piece.to, label: record.label } : [];
  });
  const said = words.toLowerCase();
  const series = numbers.map(seriesOf);
  const called = numbers.map((number, at) => {
    const own = series[at];
    // "HL one" is clear only if a single invoice begins with HL.
    const isOnly = own && series.indexOf(own) === series.lastIndexOf(own);
    return { number: number.toLowerCase(), short: isOnly ? new RegExp(`\\b${own} (?:one|ya|iende)\\b`) : null };
  });
  const found = places.flatMap(({ from, label }, at) => {
    const before = said.slice(places[at - 1]?.to ?? 0, from);
    const [last] = called
      .map(({ number, short }) => ({
        number,
        at: Math.max(before.lastIndexOf(number), short ? before.search(short) : -1),
      }))
      .filter((each) => each.at >= 0)
      .toSorted((a, b) => b.at - a.at);
    return last ? [[last.number, label] as const] : [];
  });
  const isOfEach = found.length > 1 && new Set(found.map(([number]) => number)).size === found.length;
  return isOfEach ? Object.fromEntries(found) : undefined;
}

export async function readInvoiceAccountNames(
  turn: Turn,
  numbers: readonly string[],
): Promise<InvoiceAccountNames | undefined> {
  return matchAccountsToInvoices(await readCommandInPieces(turn, turn.typedText), numbers);
}
