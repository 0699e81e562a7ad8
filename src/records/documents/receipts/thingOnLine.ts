import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';

/** "FTS-1184 Brake lining": its number in the shop's list */
const CODE = /(?<!\w)[A-Z]{2,5}-\d{3,}(?!\w)/g;
/** A tyre is a "12R22.5" or "12.00R20" all the same. */
const HOW_MUCH =
  /\d[\d,]*\.\d\d ?[A-E]\b|(?<![a-z\d.])(?:k|\$)?\d[\d.,]*\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?|pcs?|kgs?)?(?![a-z\d]|[.,]\d)|(?<!\w)[x@|[\]](?!\w)/gi;
const NO_THING =
  /^\W*(?:being|maelezo|details|narration|description|particulars)\b(?: payment)?(?: (?:of|for|ya|za))?|[.,:/=]+(?=\s|$)|\b(?:tzs|tshs?|usd)\b/gi;

/** "DIESEL 250.00 L @ 3,110", "Escort T 810 DVD 420,000": the thing without how much it was, and for whom. */
export function thingIn(line: string): string {
  return (
    [CODE, TANZANIAN, DAY_IN_LINE, HOW_MUCH, NO_THING]
      .reduce((left, other) => left.replace(other, ' '), line)
      .replace(/\s+/g, ' ')
      // Photos see the strokes of a table, and a lone letter is what is left of a code: "T30/30", "K 1,500".
      .replace(/^(?:\W|[Il]\s)+|(?:\b(?:truck|gari|lori|vehicle|[a-hj-z])\b|[^\p{L}\d)])+$/giu, '')
  );
}
