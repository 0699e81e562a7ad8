/*
 * Pairs accounts with invoices when one message gives several invoices an account each.
 * `accountsNamedIn` has the message cut into pieces, and `accountsByInvoice` keeps the accounts
 * that fit a single record, then looks for an invoice only in the words between the previous
 * account and this one. The labels come back under lower-case invoice numbers, so a lookup must
 * use lower case too.
 */
import type { Turn } from '../../turn/turn';
import type { OrderInPieces } from '../order-frame/pieces';
import { readOrderInPieces } from '../order-frame/readOrder';

/** By the number of an invoice, in small letters. */
export type AccountOf = Readonly<Partial<Record<string, string>>>;

/** Each account belongs to the invoice that is named last before it, by its number or only "HL one". */
export function accountsByInvoice(
  { words, pieces }: Pick<OrderInPieces, 'words' | 'pieces'>,
  numbers: readonly string[],
): AccountOf | undefined {
  const places = pieces.flatMap((piece) => {
    const [record, another] = (piece.is === 'name' && piece.named.account?.records) || [];
    return record && !another ? { from: piece.from, to: piece.to, label: record.label } : [];
  });
  const said = words.toLowerCase();
  const found = places.flatMap(({ from, label }, at) => {
    const before = said.slice(places[at - 1]?.to ?? 0, from);
    const [last] = numbers
      .map((each) => each.toLowerCase())
      .map((number) => ({
        number,
        at: Math.max(
          before.lastIndexOf(number),
          before.search(new RegExp(`\\b${number.replace(/\W?\d.*$/, '')} (?:one|ya|iende)\\b`)),
        ),
      }))
      .filter((each) => each.at >= 0)
      .toSorted((a, b) => b.at - a.at);
    return last ? [[last.number, label] as const] : [];
  });
  // One pair is no division, and an invoice paired with two accounts is unclear. Either way the
  // result is undefined, never half a map.
  const isOfEach = found.length > 1 && new Set(found.map(([number]) => number)).size === found.length;
  return isOfEach ? Object.fromEntries(found) : undefined;
}

export async function accountsNamedIn(turn: Turn, numbers: readonly string[]): Promise<AccountOf | undefined> {
  return accountsByInvoice(await readOrderInPieces(turn, turn.words), numbers);
}
