/*
 * Builds the message that tells how far a statement's own balances confirm its lines. The verdict
 * on the balances comes first, then the lines dated outside the statement's period, then the rows
 * of the file that weren't counted. A list with nothing in it adds no text, not even its title.
 */
import { formatWithCents } from '@/core/money/moneyText';

import { bankLineAmount } from './matchStatement';
import type { BankReconLine } from './reconciliationTypes';
import type { BankStatement } from './statementFile';

const LISTED = 5;
const BY_COLUMNS =
  'Statement haina salio la kila mstari, kwa hiyo sikuweza kuthibitisha kiasi. Nimefuata column na alama (+/-) za statement.';

export function formatStatementProof(statement: BankStatement): string {
  const { left, outside } = statement.proof;
  return [
    balanceText(statement),
    ...listText(
      `⚠️ Tarehe za mistari ${outside.length} haziko ndani ya kipindi cha statement — ziangalie kwanza`,
      outside.map(lineText),
    ),
    ...listText(
      `ℹ️ Mistari ${left.length} ya faili haikubadilisha salio, kwa hiyo sijaihesabu`,
      left.map((words) => `• ${words.slice(0, LONGEST)}`),
    ),
  ].join('\n');
}

const LONGEST = 90;

function listText(title: string, texts: readonly string[]): readonly string[] {
  if (texts.length === 0) return [];
  // With 7 texts, five are shown and the last row says that 2 more exist.
  const more = texts.length > LISTED ? [`… na mengine ${texts.length - LISTED}.`] : [];
  return [`${title}:`, ...texts.slice(0, LISTED), ...more];
}

function balanceText({ lines, proof }: BankStatement): string {
  const unclear = lines.filter((line) => line.unclear).length;
  const waiting = unclear > 0 ? [`❔ Kwa mistari ${unclear}, hatujui kama pesa iliingia au ilitoka.`] : [];
  if (!proof.hasBalances) return [`⚠️ ${BY_COLUMNS}`, ...waiting].join('\n');
  const { breaks } = proof;
  if (breaks.length === 0) {
    // Unclear lines don't count as confirmed: 5 lines with 1 unclear read "4 kati ya 5".
    const all = unclear > 0 ? `${lines.length - unclear} kati ya ${lines.length}` : `yote ${lines.length}`;
    return [`✅ Salio linalingana kwa mistari ${all}.`, ...waiting].join('\n');
  }
  return [
    ...listText(`⚠️ Salio halilingani kwenye mistari ${breaks.length} kati ya ${lines.length}`, breaks.map(lineText)),
    ...waiting,
  ].join('\n');
}

function lineText(line: BankReconLine): string {
  // An unclear line has 0 as debit and as credit, so its amount has to come from `unclear`.
  const size = line.unclear?.size ?? Math.abs(bankLineAmount(line));
  return `• ${line.date}: ${line.narration.slice(0, 50)} — ${formatWithCents(size)}`;
}
