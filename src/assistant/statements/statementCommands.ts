import { normalizeAssistantText } from '@/records/matching/assistantText';

import { collapseWhitespace, createPhraseRegex } from '../language/phrases';

const POSTING = [
  /\b(?:post|weka|save|create|unda|fanya|upload|check|kagua|apost|tupost)\b[\s\S]{0,40}?\b(?:invoice|ankara)\b/i,
  /\b(?:invoice|ankara|hizi|those|zilizo|these)\b[\s\S]{0,40}?\b(?:post|weka|zote|zisizokuwa|those|hizi|these)\b/i,
  /\bpost (?:those|these) invoices?\b/i,
  /\bweka\s+(?:hizi|those|these)\s+invoices?\b/i,
];
const STATEMENT = createPhraseRegex(
  'customer statement, statement ya mteja, statement ya invoice, taarifa ya mteja, taarifa ya invoice, ' +
    'kagua statement ya mteja, check customer statement, invoice statement, statement ya ankara, mteja statement',
);
const AGREED = createPhraseRegex(
  'tumekubaliana, tume kubaliana, tumeongea, amekubali, ame kubali, amekubaliana, wamekubali, wame kubali, wamekubaliana, ' +
    'ameafiki, wameafiki, customer agreed, they agreed, tumepatana',
);
/** These orders also mean that the customer agrees. */
const ALLOWED = createPhraseRegex('ndio post, post zote, post invoice zote, ruhusa post invoice, post zisizokuwa');
const MISSING = createPhraseRegex(
  'post zisizokuwa, post missing, weka zisizokuwa, weka zote, ziweke zote, ziweke, post hiyo iliyobaki, post iliyobaki, post zilizobaki, weka iliyobaki, weka zilizobaki, anza kuzipost, post invoice zisizokuwa, unda zisizokuwa',
);

/** Also true for most texts that create a single invoice. */
export function isPostCustomerInvoiceCommand(text: string): boolean {
  return POSTING.some((phrase) => phrase.test(text));
}

export function mentionsCustomerStatement(text: string): boolean {
  return STATEMENT.test(normalizeAssistantText(text));
}

export function beginsWithCustomerStatement(text: string): boolean {
  return STATEMENT.exec(normalizeAssistantText(text))?.index === 0;
}

export function isCustomerInvoiceStatementCommand(text: string): boolean {
  return isPostCustomerInvoiceCommand(text) || mentionsCustomerStatement(text);
}

export function isCustomerStatementAgreeCommand(text: string): boolean {
  return mentionsAgreement(text) || ALLOWED.test(normalizeAssistantText(text));
}

/** Orders such as "post zote" (post all) don't count here. */
export function mentionsAgreement(text: string): boolean {
  return AGREED.test(normalizeAssistantText(text));
}

export function isInvoiceBatchPostMissingRequest(text: string): boolean {
  return isPostCustomerInvoiceCommand(text) || MISSING.test(normalizeAssistantText(text));
}

/** The first pattern that matches decides. */
const NAMING = [
  /\b(?:customer statement|statement ya mteja|statement ya invoice|taarifa ya mteja|invoice statement|taarifa ya invoice)\s+(?:(?:ya|for|of|kwa)\s+)?(.+)/i,
  /\b(?:mteja|customer|wateja)\s+(.+?)\s+(?:statement|taarifa|invoice)/i,
  /\b(?:kwa|for)\s+(?:mteja|customer)\s+(.+)/i,
];
const NO_NAME = createPhraseRegex(
  'excel, pdf, picha, picture, upload, file, invoice, ankara, statement, taarifa',
  'gi',
);

/** Empty if the text names no customer. */
export function extractCustomerQueryFromStatementCommand(text: string): string {
  const named = NAMING.map((pattern) => pattern.exec(text)?.[1]).find((name) => name !== undefined) ?? '';
  return collapseWhitespace(named.replace(/^\s*(?:ya|for|of|kwa)\s+/i, '').replace(NO_NAME, ' '));
}
