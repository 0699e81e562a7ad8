import { correctOcrDigits } from '@/records/documents/ocrGlyphs';
import { collapseWhitespace } from '../../language/phrases';

const HEAD_LINES = 3;

/** Labelled fields, such as "Date: …", which may stand next to the issuer's name. */
const FIELDS = /\b[\w.]+\s*:.*$/;
const NO_NAMES =
  /\b(?:tax|fiscal|commercial|invoice|ankara|facture|bill(?:ed)?|original|copy|nakala|customer|client|mteja|date|tarehe|number|namba|terms|currency|page|(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|okt|nov|dec|des)[a-z]*(?=\W+\d)|\S*\d\S*)\b/gi;
const ADDRESS = /\b(?:p\.?\s*o\.?\s*box|s\.?l\.?p|street|road|avenue|plot|floor|tel|simu|phone|email|tin|vrn)\b|@/i;
const PAY_TO = /\bpay(?:able|ment)?\s+to\b/i;

/** Makes names comparable if a photo has digits for letters, as in "HARB0 L0GISTICS". */
function compact(text: string): string {
  return correctOcrDigits(text).replace(/[^A-Z\d]/g, '');
}

function issuerIn(line: string): string {
  const name = ADDRESS.test(line)
    ? ''
    : collapseWhitespace(
        line
          .replace(FIELDS, ' ')
          .replace(NO_NAMES, ' ')
          .replace(/[^\p{L}&' -]/gu, ' '),
      );
  return /\p{L}{4}/u.test(name) ? name : '';
}

/**
 * The name at the top of an invoice that another company has issued. Undefined if it's one of our own names, or if none
 * is readable.
 */
export function readExternalIssuer(text: string, customer: string, ownNames: readonly string[]): string | undefined {
  if (ownNames.length === 0) return undefined;
  const lines = text.split('\n').filter((line) => line.trim() && !(customer && line.includes(customer)));
  const head = lines.slice(0, HEAD_LINES);
  const signed = [...head, ...lines.filter((line) => PAY_TO.test(line))].map(compact);
  const isOurs = ownNames.some((name) => signed.some((line) => line.includes(compact(name))));
  return isOurs ? undefined : head.map(issuerIn).find(Boolean);
}
