/*
 * Turns the proof of a statement into the message that its user reads. The verdict on balances
 * comes first and always has text. Warnings follow about words that contradict the direction of
 * the money, days outside the period, and rows that were left out; each of these adds nothing when
 * it has nothing to tell.
 */
import { bankLineAmount } from '@/assistant/reconciliation/matching/matchStatement';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { formatWithCents } from '@/core/money/moneyText';
import { narratedSide } from '@/records/statements/narratedSide';
import type { BankStatement } from './statementFile';

const LISTED = 5;
const OTHER_WORDS =
  'yana maneno ya upande mwingine (mfano "deposit" kwa pesa iliyotoka): huenda ni ya mstari wa jirani. Yaangalie kabla ya kuweka.';
/** One "deposit for tyres" is nothing odd. */
const ODD = { least: 3, share: 0.3 };
const LACKS_LINES =
  '⚠️ Salio la mwanzo pamoja na mistari hii haifiki salio la mwisho: huenda mistari mingine ya faili haikusomeka. Ihesabu kwanza.';
const BY_COLUMNS =
  'Statement haina salio la kila mstari, kwa hiyo hakuna linalothibitisha kiasi: nimefuata safu na alama zake.';

/** Whether the file's own balances bear its lines out, where they don't, and what of it isn't among them. */
export function proofText(statement: BankStatement): string {
  const { left, outside } = statement.proof;
  return [
    balanceText(statement),
    ...wordsText(statement),
    ...listText(
      `⚠️ Tarehe za mistari ${outside.length} haziko ndani ya kipindi cha statement — ziangalie kwanza`,
      outside.map(lineText),
    ),
    ...listText(
      `ℹ️ Mistari ${left.length} ya faili haikubadilisha salio au haina kiasi, kwa hiyo haimo`,
      left.map((words) => `• ${words.slice(0, LONGEST)}`),
    ),
  ].join('\n');
}

/** The balance proves amounts, and never the words beside them: what they say of their money does. */
function wordsText({ lines }: BankStatement): readonly string[] {
  const sided = lines.filter(({ narration, unclear }) => !unclear && narratedSide(narration) !== 0);
  const odd = sided.filter((line) => narratedSide(line.narration) !== Math.sign(bankLineAmount(line)));
  // Both limits must be passed: 3 odd lines of 9 warn, since 3 > 2.7, but 3 of 10 don't, since 3
  // isn't more than 3.
  const isOdd = odd.length >= ODD.least && odd.length > sided.length * ODD.share;
  return isOdd ? [`⚠️ Maelezo ya mistari ${odd.length} ${OTHER_WORDS}`] : [];
}

const LONGEST = 90;

/**
 * An empty list gives no title either. Seven texts show the first five and a last line that counts
 * the other 2.
 */
function listText(title: string, texts: readonly string[]): readonly string[] {
  if (texts.length === 0) return [];
  const more = texts.length > LISTED ? [`… na mengine ${texts.length - LISTED}.`] : [];
  return [`${title}:`, ...texts.slice(0, LISTED), ...more];
}

function balanceText({ lines, proof }: BankStatement): string {
  const unclear = lines.filter((line) => line.unclear).length;
  const waiting = unclear > 0 ? [`❔ Mistari ${unclear} haijulikani kama pesa iliingia au ilitoka.`] : [];
  if (!proof.hasBalances) return [`⚠️ ${BY_COLUMNS}`, ...waiting].join('\n');
  const { breaks } = proof;
  // Comes before the breaks, which are then not listed: lines that may be missing have to be
  // counted first.
  if (proof.lacksLines) return [LACKS_LINES, ...waiting].join('\n');
  if (breaks.length === 0) {
    // With 2 unclear lines of 10 it claims only 8, as the side of the others is still open.
    const all = unclear > 0 ? `${lines.length - unclear} kati ya ${lines.length}` : `yote ${lines.length}`;
    return [`✅ Salio linalingana kwa mistari ${all}.`, ...waiting].join('\n');
  }
  return [
    ...listText(`⚠️ Salio halilingani kwenye mistari ${breaks.length} kati ya ${lines.length}`, breaks.map(lineText)),
    ...waiting,
  ].join('\n');
}

function lineText(line: BankReconLine): string {
  // An unclear line has a size but no known side. Other amounts are signed, and the sign is
  // dropped here.
  const size = line.unclear?.size ?? Math.abs(bankLineAmount(line));
  return `• ${line.date}: ${line.narration.slice(0, 50)} — ${formatWithCents(size)}`;
}
