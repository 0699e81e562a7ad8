import { wrapped } from '@/core/text/wrapped';

/** "(cash 200,000)" tells what became of the money. */
const HOW_PAID = String.raw`\b(?:paid|cash|advance|kianzio|taslimu|imelipwa|tumelipa)\W*(?:(?:usd|tzs|tshs?)\W*)?\d`;
const EXPLAINED = new RegExp(
  wrapped`
    \((?=[^()\n]*\d)(?=[^()\n]*(?:\p{L}{3}|\$))(?![^()\n]*${HOW_PAID})[^()\n]*\)
    (?=\W{0,4}(?:(?:tzs|tshs?)\W{0,2})?\d{1,3}(?:,\d{3})+(?![\d/-]))
  `,
  'giu',
);

/** "Rwanda road toll (152 USD, paid for you) 395,200": what explains an amount in front of it is none, and names no currency. */
export const withoutAsides = (text: string) => text.replace(EXPLAINED, ' ');
