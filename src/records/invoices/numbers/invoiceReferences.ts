import { joinPatternLines } from '@/core/text/joinPatternLines';
import { LONG_MONTHS, SHORT_MONTHS } from '@/core/time/businessTime';

import { normalizeAssistantText } from '@/records/matching/assistantText';

/** Words that look like invoice numbers, but aren't. */
const NO_REFERENCES: ReadonlySet<string> = new Set(
  (
    'invoice ankara check kagua angalia post zimepost hazijapost number date customer registration name usd tzs total ' +
    'amount'
  ).split(' '),
);

const SWAHILI_MONTHS = 'januari februari machi aprili mei juni julai agosti septemba oktoba novemba desemba'.split(' ');

/** A customer's own format: "2024-MAR12" and "20240315-7". */
const MONTH_AND_SERIAL = String.raw`20\d\d-[a-z]+\d{2,}`;
const DAY_AND_SERIAL = String.raw`20\d{6}-\d{1,3}`;

const LABELLED_LINE = /^(?:invoice|ankara|namba|#|no\.?|number)\s*[:-]\s*(.+)$/i;
const TOKEN = new RegExp(
  `\\b(?:inv[-_]?[a-z0-9][a-z0-9_/-]{0,40}|${MONTH_AND_SERIAL}|${DAY_AND_SERIAL}|\\d{0,4}0+[a-z][a-z0-9_/-]{1,40}|[a-z]{1,6}[-_]?\\d{2,8})\\b`,
  'gi',
);
const LISTED = /^(?:inv|0+[a-z]|[a-z][-_]?\d{2,}$)/i;
const LISTED_SERIAL = new RegExp(`^(?:${MONTH_AND_SERIAL}|${DAY_AND_SERIAL})$`, 'i');

export function normalizeKopelInvoiceToken(text: string): string {
  return text.replace(/\s+/g, '').toUpperCase();
}

export function collectKopelStyleInvoiceRefs(text: string): readonly string[] {
  const found = [MONTH_AND_SERIAL, DAY_AND_SERIAL].flatMap(
    (form) => text.match(new RegExp(`\\b${form}\\b`, 'gi')) ?? [],
  );
  return [...new Set(found.map(normalizeKopelInvoiceToken))];
}

/** Everything that may be an invoice number. Too many are better than too few, because each one is looked up. */
export function extractInvoiceRefsFromText(text: string | null | undefined): readonly string[] {
  const typed = text ?? '';
  const isReference = (word: string) => !NO_REFERENCES.has(word.toLowerCase());
  const labelled = typed.split(/[\r\n]+/).flatMap(
    (line) =>
      LABELLED_LINE.exec(line.trim())?.[1]
        ?.split(/[,;|\t]/)[0]
        ?.trim() || [],
  );
  const tokens = (typed.match(TOKEN) ?? []).filter(isReference).map(normalizeKopelInvoiceToken);
  const listed = typed.split(/[,;|\r\n\t]+/).flatMap((piece) => {
    const item = piece.trim().replace(/^#/, '');
    if (item.length < 2 || item.length > 45 || !isReference(item)) return [];
    if (LISTED.test(item)) return item;
    return LISTED_SERIAL.test(item.replace(/\s+/g, '')) ? normalizeKopelInvoiceToken(item) : [];
  });
  return [...new Set([...labelled, ...tokens, ...collectKopelStyleInvoiceRefs(typed), ...listed])];
}

const MONTH = [...SHORT_MONTHS, ...LONG_MONTHS, ...SWAHILI_MONTHS].join('|');
/** Text that looks like an invoice number: amounts, dates, months with their year, and plates. */
const BESIDE_NUMBERS = [
  /(?:\b(?:usd?|tzs|tshs?)\b|\b(?:usd|tzs|tshs?)(?=\d)|\$)[.\s]*\d[\d,.]*/gi,
  /(?<![\w,.-])\d{1,3}(?:,\d{3})+(?:\.\d+)?(?![\w,])/g,
  new RegExp(`(?<![\\w-])\\d{1,2}[-/. ]?(?:${MONTH})[-/., ]*(?:20)?\\d\\d(?![\\w-])`, 'gi'),
  new RegExp(`(?<![\\w-])(?:${MONTH})[-/., ]*20\\d\\d(?![\\w-])`, 'gi'),
  /\bT ?\d{3} ?[a-z]{3}\b/gi,
];

const ITS_LABEL = /^(?:invoices?|ankara)\W+(?:(?:no|number|namba)\b\W*)?/i;

/** "INV 101" is a number, but "invoice za KOPEL" (invoices of KOPEL) isn't. */
function isNumber(reference: string): boolean {
  const [first = '', ...others] = reference.split(/\s+/);
  return others.every((word) => /\d/.test(word)) && /\d/.test(others.at(-1) ?? first);
}

/** The invoice numbers in a text, each once, without the amounts, dates and plates beside them. */
export function findInvoiceNumbers(text: string): readonly string[] {
  const numbers = BESIDE_NUMBERS.reduce((rest, other) => rest.replace(other, '\t'), text);
  const found = new Map<string, string>();
  for (const reference of extractInvoiceRefsFromText(numbers)) {
    const number = reference.replace(ITS_LABEL, '').trim();
    const key = normalizeKopelInvoiceToken(number);
    if (isNumber(number) && !found.has(key)) found.set(key, number);
  }
  const references = new Set(found.values());
  const holdsAnother = (number: string) => number.split(/\s+/).some((word) => word !== number && references.has(word));
  return [...references].filter((number) => !holdsAnother(number));
}

/** True if several lines have an invoice number. Each invoice then has its own amounts and truck. */
export function hasSeveralInvoiceLines(text: string): boolean {
  return text.split('\n').filter((line) => findInvoiceNumbers(line).length > 0).length > 1;
}

const CHECK_PHRASE = new RegExp(joinPatternLines`
  \b(?:
    kagua invoice|check invoice|angalia invoice|invoice zimepost|invoice posted|invoice hazijapost|hazijapost|
    zimepost|batch invoice|invoice list|orodha ya invoice|kagua ankara|angalia ankara
  )\b
`);

/** True for questions such as "kagua invoice" (check the invoices). */
export function isInvoiceBatchCheckRequest(text: string): boolean {
  const asked = normalizeAssistantText(text);
  const checksInvoices = /\b(?:kagua|check|angalia)\b/.test(asked) && /\b(?:invoice|ankara)\b/.test(asked);
  return CHECK_PHRASE.test(asked) || (checksInvoices && extractInvoiceRefsFromText(text).length >= 2);
}

export function parseInvoiceBatchCheckFromText(text: string): readonly string[] {
  const references = extractInvoiceRefsFromText(text);
  return isInvoiceBatchCheckRequest(text) || references.length >= 2 ? references : [];
}
