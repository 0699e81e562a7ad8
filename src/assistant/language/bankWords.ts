import { normalizeAssistantText } from '@/records/matching/assistantText';
import { anywhere } from './phrases';

const BANK = anywhere('nmb, crdb, dtb, stanbic, equity, exim, ncb, amana');
/** Banks whose statements can be reconciled. Amana's can't. */
const STATEMENT_BANK = anywhere('nmb, crdb, dtb, stanbic, equity, exim, ncb');

/** The first bank that a text names, in capital letters. */
export function bankIn(text: string | null | undefined): string | undefined {
  return BANK.exec(normalizeAssistantText(text))?.[0].toUpperCase();
}

export function statementBankIn(text: string | null | undefined): string | undefined {
  return STATEMENT_BANK.exec(normalizeAssistantText(text))?.[0].toUpperCase();
}
