/*
 * Replaces words such as "that invoice" with the number that the open statement gives, if exactly
 * one fits.
 */
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';

import { readRequest } from '../requests/readRequest';
import type { AssistantSession } from '../turn/session';
import { isReconDraft } from './reconciliationTypes';

/**
 * A phrase followed by "ya", "za", "of" or "for" doesn't match, as in "invoice hiyo ya Twiga".
 */
const THAT_INVOICE =
  /(?<!\p{L})(?:(?:that|this) invoice|(?:invoice|ankara) (?:hiyo|hii|ile)|(?:hiyo|hii|ile) (?:invoice|ankara))(?!\p{L})(?!\s+(?:[yz]a|of|for)\s)/iu;

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "Does Twiga still owe us that invoice?", while a statement lies open: the only one that its lines name beside Twiga. */
export function withInvoiceOnStatement(words: string, { bankReconDraft: draft }: AssistantSession): string {
  if (!isReconDraft(draft) || !THAT_INVOICE.test(words) || invoiceNumbersIn(words).length > 0) return words;
  const { left: named } = readRequest(words.replace(THAT_INVOICE, ' '));
  // Only money received counts, and each remaining word must be a whole word of the narration.
  const numbers = draft.uploadedLines
    .filter(({ narration, credit }) => credit > 0 && named.every((word) => wordsIn(narration).includes(word)))
    .flatMap(({ narration }) => invoiceNumbersIn(narration));
  // The set lets a number that stands on several lines count once.
  const [only, another] = new Set(numbers);
  return only && !another ? words.replace(THAT_INVOICE, only) : words;
}
