import { normalizeAssistantText } from '@/records/matching/assistantText';
import { createPhraseRegex } from './phrases';

const BANK = createPhraseRegex('nmb, crdb, dtb, stanbic, equity, exim, ncb, amana');
/** Banks whose statements can be reconciled. Amana's can't. */
const STATEMENT_BANK = createPhraseRegex('nmb, crdb, dtb, stanbic, equity, exim, ncb');

/** The first bank that a text names, in capital letters. */
export function readBankName(text: string | null | undefined): string | undefined {
  return BANK.exec(normalizeAssistantText(text))?.[0].toUpperCase();
}

export function readStatementBankName(text: string | null | undefined): string | undefined {
  return STATEMENT_BANK.exec(normalizeAssistantText(text))?.[0].toUpperCase();
}
