import { NUMBER_UNITS } from '@/core/money/numberWords';

const UNIT = NUMBER_UNITS.join('|');

/** Matches an invoice number, but not the beginning of an amount such as "500,000" or "2 milioni". */
const REFERENCE = String.raw`([a-z0-9][\w/-]{1,40})\b(?![,.]\d|\s*(?:${UNIT}|tzs|tsh|usd)\b)`;
const REFERENCES: readonly RegExp[] = [
  new RegExp(String.raw`\b(?:invoice|ankara)\s*(?:nambari|namba|number|#)?\s*[:-]?\s*${REFERENCE}`, 'gi'),
  new RegExp(String.raw`(?:\b(?:nambari|namba|number)|#)\s*[:-]?\s*${REFERENCE}`, 'gi'),
  /\b((?:inv[-_]?\d|[a-z]{1,6}-\d\d)[\w/-]*)/gi,
];
const NO_REFERENCE = new RegExp(String.raw`^(?:20\d\d-\d\d-\d\d|\D*|\d[\d,.]*(?:${UNIT}))$`, 'i');

/** The invoice numbers in a text. Each has a digit. */
export function findAllInvoiceReferences(text: string): readonly string[] {
  const found = REFERENCES.flatMap((form) => [...text.matchAll(form)].map(([, reference = '']) => reference));
  return [...new Set(found.filter((reference) => !NO_REFERENCE.test(reference)))];
}

export function parseInvoiceRef(text: string): string | null {
  return findAllInvoiceReferences(text)[0] ?? null;
}

/** Removes an invoice number, because its digits can look like an amount or a phone number: "HL-0382 500000". */
export function removeInvoiceReference(text: string, reference: string | null): string {
  return reference ? text.replace(reference, ' ; ') : text;
}

const MONEY = /[,.]\d{3}|\b(?:kiasi|amount|tzs|tsh|usd|dola|dollars?|shilingi|laki|elfu|milioni|million)\b|\$/i;
const LONGEST_REFERENCE = 40;

/** Reads the answer to "Invoice ipi?" (which invoice?). Here, digits alone are an invoice number, not an amount. */
export function readReferenceWithoutLabel(text: string): string | null {
  const typed = text.trim().replace(/^#/, '');
  const isReference = /\d/.test(typed) && typed.length <= LONGEST_REFERENCE && /^(?:[a-z]+ )?[\w/-]+$/i.test(typed);
  return isReference && !MONEY.test(typed) && !NO_REFERENCE.test(typed) ? typed : null;
}
