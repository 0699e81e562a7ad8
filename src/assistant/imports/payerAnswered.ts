import { wrapped } from '@/core/text/wrapped';
import type { ExpenseImportSession } from './importTypes';
import { lacksPayer, payerNamed, possiblePayers } from './linePayer';

/** "Ile ya Dar", "nimetoa ya Tunduma", "it was the Dar one" */
const LEADS_TO_NAME = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ni|ile|hiyo|hela|pesa|ilikuwa|\p{L}*(?:toa|toka|lipa|lipwa|tumia)|it|was|is|that|of|in|one|taken|used|
      (?:ya|kwa) (?:huko|kule|pale)
    )(?!\p{L})|[,.!]
  `,
  'giu',
);

/** "Ya Tunduma", "cash, Dar", where it was asked which account has paid: the only one of those that it may be. */
export function payerAnswered(words: string, { rows, payers = [] }: ExpenseImportSession): string | null {
  const [row] = rows.filter((each) => !each.isSkipped && lacksPayer(each));
  if (!row || /[\d?]/.test(words)) return null;
  const possible = possiblePayers(row, payers);
  const name = words.replace(LEADS_TO_NAME, ' ');
  const inCash = possible.filter(({ isCash }) => isCash);
  const payer = payerNamed(inCash, name) ?? payerNamed(possible, name);
  return payer ? `imelipwa na ${payer.label}` : null;
}
