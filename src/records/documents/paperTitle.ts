import { wholeWords } from './documentWords';

/**
 * What papers are called, and what they are for then: a receipt proves a payment, a bill asks for one, an offer only
 * names a price, and goods bring papers along that may say what they are worth.
 */
const TITLES = {
  goods: wholeWords(
    'delivery note, delivery order, dispatch note, goods received note, grn, consignment note, waybill, way bill, bill of lading, packing list, interchange, gate pass, loading order, loading slip, manifest, cargo receipt, hati ya (?:mizigo|makabidhiano)',
  ),
  offer: wholeWords(
    'quotation, estimate, pro-?forma, pro forma, price list, purchase order, requisition, payment request, request for payment, agreement, contract, mkataba, nukuu ya bei, makadirio',
  ),
  receipt: wholeWords(
    'receipt, risiti, stakabadhi, cash sale, voucher, vocha, slip, ticket, tiketi, advice, confirmed, imethibitishwa, success\\w*, \\w+fanikiwa, deposit, withdrawal, transfer, transaction, muamala, ume[a-z]{3}[a-z]*',
  ),
  bill: wholeWords('invoice, ankara, bill'),
} as const;

export type PaperTitle = keyof typeof TITLES;
const NAMES = Object.keys(TITLES).filter((name): name is PaperTitle => name in TITLES);

/** The first that a paper names is its own title: those below it are papers that it refers to. */
export function titleOf(text: string): PaperTitle | undefined {
  return text.split('\n').flatMap((line) => NAMES.find((name) => TITLES[name].test(line)) ?? [])[0];
}

const PAID = /\b(?<!un|not |be )paid\b|\b(?:ime|ume|zime)lipwa\b|\breceived with thanks\b/i;

/** Whether the money on a paper is only a price or a value. */
export function isUnpaid(text: string): boolean {
  const title = titleOf(text);
  return (title === 'goods' || title === 'offer') && !PAID.test(text);
}
