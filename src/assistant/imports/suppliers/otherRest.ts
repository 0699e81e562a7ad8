import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** "Kwao bado TZS 2,000,000, kwetu TZS 1,000,000": what is left of a line by its paper, where the books have another rest. */
export function otherRest({ file, status, systemUnpaid }: ExpenseImportRow): string {
  const { owedOnPaper, currency } = file;
  if (status !== 'posted_ok' || currency || owedOnPaper === undefined || systemUnpaid === undefined) return '';
  if (Math.abs(owedOnPaper - systemUnpaid) <= 1) return '';
  return `kwao bado ${formatMoneyWhole(owedOnPaper)}, kwetu ${formatMoneyWhole(systemUnpaid)}`;
}

/** "Imelipwa 20,000", on the supplier's own list: until somebody says which account that left, all of it would be owed. */
export function paidOnPaper({ rows }: ExpenseImportSession, ready: readonly number[]): readonly string[] {
  const paid = ready.flatMap((at) => {
    const { file, paidBy } = rows[at] ?? {};
    const part = file && !file.currency && !paidBy ? file.total - (file.owedOnPaper ?? file.total) : 0;
    return part > 0 ? { line: lineAt(rows, at), part } : [];
  });
  const [first] = paid;
  const texts = paid.map(({ line, part }) => `mstari ${line} ${formatMoneyWhole(part)}`);
  return first
    ? [
        `⚠ Karatasi inasema tumeshalipa: ${texts.join(', ')}. Ilitoka akaunti gani? Sema mf. "mstari ${first.line} imelipwa na petty cash Tunduma", la sivyo inabaki deni.`,
      ]
    : [];
}
