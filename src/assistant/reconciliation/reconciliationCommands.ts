import { normalizeAssistantText } from '@/records/matching/assistantText';
import { anywhere, tidy } from '../language/phrases';

/** What people say when they want a bank statement held against the books. */
const STARTS = [
  /\b(?:bank reconcil|bank statement reconcil)\w*/,
  anywhere(
    'reconcile bank, linganisha benk, kagua statement ya benk, taarifa ya benk, statement ya benk, rekebisha benk, ' +
      'balance ya benk na mfumo',
  ),
];
const STATEMENT = anywhere('bank statement, benk statement');
const COMPARING = anywhere('reconcil, linganisha, kagua, verify, match');
const BARE = /^(?:(?:bank|bank statement) reconcil\w*|reconcile bank|linganisha benk|benk statement|bank statement)$/;

export function isBankReconciliationCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return STARTS.some((phrase) => phrase.test(said)) || (STATEMENT.test(said) && COMPARING.test(said));
}

/** The first that fits decides, even when nothing is left of the name. */
const NAMING = [
  /\b(?:bank reconcil\w*|reconcile bank|linganisha benk|statement ya benk)\s+(?:ya|for|of|kwa)\s+(.+)/i,
  /\b(?:linganisha benk|bank reconcil\w*|reconcile bank)\s+([a-z0-9][a-z0-9\s-]{1,30})\s*$/i,
  /\b(?:benk|bank|akaunti)\s+(.+?)\s+(?:statement|reconcil)/i,
];
const NO_NAME = /\b(?:excel|pdf|picha|upload|file|linganisha|reconcil\w*)\b/gi;

export function extractBankQueryFromReconCommand(text: string): string {
  const named = NAMING.map((pattern) => pattern.exec(text)?.[1]).find((name) => name !== undefined) ?? '';
  return tidy(named.replace(NO_NAME, ' '));
}

function namesNoBank(text: string): boolean {
  if (extractBankQueryFromReconCommand(text).length >= 2) return false;
  return isBankReconciliationCommand(text) || BARE.test(normalizeAssistantText(text));
}

/** The bank that a text names: in a command, or as a bare reply to the question for it. */
export function resolveBankQueryForRecon(text: string): string | undefined {
  const named = extractBankQueryFromReconCommand(text);
  if (named.length >= 2) return named;
  const reply = text.trim();
  return reply.length < 2 || namesNoBank(text) || isBankReconciliationCommand(text) ? undefined : reply;
}
