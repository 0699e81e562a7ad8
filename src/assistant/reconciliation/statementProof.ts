import { formatWithCents } from '@/core/money/moneyText';

import { bankLineAmount } from './matchStatement';
import type { BankReconLine } from './reconciliationTypes';
import type { BankStatement } from './statementFile';

const LISTED = 5;
const BY_COLUMNS =
  'Statement haina salio la kila mstari, kwa hiyo hakuna linalothibitisha kiasi: nimefuata safu na alama zake.';

/** Whether the file's own balances bear its lines out, and where they don't. */
export function proofText({ lines, proof }: BankStatement): string {
  const unclear = lines.filter((line) => line.unclear).length;
  const waiting = unclear > 0 ? [`❔ Mistari ${unclear} haijulikani kama pesa iliingia au ilitoka.`] : [];
  if (!proof.hasBalances) return [`⚠️ ${BY_COLUMNS}`, ...waiting].join('\n');
  const { breaks } = proof;
  if (breaks.length === 0) {
    const all = unclear > 0 ? `${lines.length - unclear} kati ya ${lines.length}` : `yote ${lines.length}`;
    return [`✅ Salio linalingana kwa mistari ${all}.`, ...waiting].join('\n');
  }
  return [
    `⚠️ Salio halilingani kwenye mistari ${breaks.length} kati ya ${lines.length}:`,
    ...breaks.slice(0, LISTED).map(lineText),
    ...(breaks.length > LISTED ? [`… na mengine ${breaks.length - LISTED}.`] : []),
    ...waiting,
  ].join('\n');
}

function lineText(line: BankReconLine): string {
  const size = line.unclear?.size ?? Math.abs(bankLineAmount(line));
  return `• ${line.date}: ${line.narration.slice(0, 50)} — ${formatWithCents(size)}`;
}
