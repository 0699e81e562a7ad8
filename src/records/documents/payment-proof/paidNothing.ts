import { wrapped } from '@/core/text/wrapped';

/**
 * "Paid 0.00", "Amount paid: nil", "Kilicholipwa 0", "Amount received -", "Status: NOT PAID", "haijalipwa": the field is there on each bill, and says that
 * nobody has paid.
 */
const PAID_NOTHING = new RegExp(
  wrapped`
    \b(?:
      (?:(?:amount|total|sum|already)\s+)?(?:paid|received)(?:\s+(?:amount|so\s+far|to\s+date))?|
      (?:kiasi\s+)?(?:ki|i|zi)li(?:cho|yo|zo)lipwa|(?:i|zi|ya|ki)me(?:sha)?lipwa|(?:d[eé]j[aà]\s+)?pay[eé]e?
    )\b\W{0,3}(?:(?:tzs|tshs?|usd|us\$|\$)\W{0,2})?(?:0(?:[.,]0+)?(?![\d.,%/:-]*\d)|(?:nil|none|zero|hakuna|sifuri)\b)|
    \b(?:amount|total)\s+(?:paid|received)[ \t]*[-–—][ \t]*$|
    (?<!\b(?:if|when|unless|bills?|invoices?|amounts?)\s+)\bnot\s+(?:yet\s+)?(?:been\s+)?paid\b|
    \bha[iyz]\w*jalipwa\b
  `,
  'gim',
);

/** The text with such fields said in a word that everybody below understands. */
export const withNothingPaid = (text: string) => text.replace(PAID_NOTHING, 'UNPAID');

export const saysNothingPaid = (text: string): boolean => /\bUNPAID\b/.test(withNothingPaid(text));
