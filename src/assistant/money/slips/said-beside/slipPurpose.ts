import type { PartyNames } from '@/assistant/money/names/knownNames';
import { supplierPaid } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { type SlipBatchDraft, type SlipBatchItem, slipShillings } from '@/assistant/money/slips/slipBatch';
import type { SlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { withFundsNamed } from '@/assistant/reading/costs/supplierFunds';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { wrapped } from '@/core/text/wrapped';
import { inferSlipActionFromHints, isCashDrawn } from '@/records/documents/slipHints';
import { onlyTruckIn } from '@/records/documents/truck-papers/fleetPlates';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { formatPlateForDisplay } from '@/records/trucks/plates';

/** A truck's own cost is that of the truck on all slips, unless the user names another one. */
export function truckOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [truck, another] = new Set(items.map(({ hints }) => hints.truckPlate));
  const isItsOwn = action === 'monthly_expense' && truck && !another && !onlyTruckIn(reply);
  return isItsOwn ? ` truck ${formatPlateForDisplay(truck)}` : '';
}

/** What a slip is recorded as, by what the company's records know of it or by its own words. */
export function likelyActionOf({ hints, invoices = [], into }: SlipBatchItem): SlipBatchAction | null {
  if (invoices.length === 1) return 'invoice_payment';
  // "CASH WITHDRAWAL" says so, also where its amount is torn off.
  const isTorn = isCashDrawn(hints) && hints.amountNeedsReview && hints.amountsFound?.length === 0;
  const isOwn = (slipShillings(hints) > 0 || isTorn) && !into;
  return isOwn ? inferSlipActionFromHints(hints) : null;
}

/** The only invoice that the slips name is paid, unless the user names another one. */
export function invoiceOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [invoice, another] = new Set(items.flatMap(({ invoices }) => invoices ?? []));
  const isMeant = action === 'invoice_payment' && invoice && !another && invoiceRefsIn(reply).length === 0;
  return isMeant ? ` ${invoice}` : '';
}

const DENIED_INVOICE = /\b(?:si|sio|siyo|not)\s+(?:(?:ya|for)\s+)?[a-z]{1,6}-\d+/gi;

/** "HC-0306 hakuna, ni HC-0360": the only one that a reply names of those that the slips may pay. */
export function invoiceAmong({ items }: SlipBatchDraft, reply: string): string {
  const said = invoiceRefsIn(reply.replace(DENIED_INVOICE, ' ')).map((number) => number.toUpperCase());
  const named = items.flatMap(({ invoices = [] }) => invoices).filter((invoice) => said.includes(invoice));
  const [invoice = '', another] = new Set(named);
  return another ? '' : invoice;
}

/** One deposit may be for several invoices: those on the slips that a payment of one of them leaves open. */
export function otherInvoicesOn({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): readonly string[] {
  const named = items.flatMap(({ hints, invoices = [] }) => {
    const printed = invoiceNumbersIn(hints.rawText ?? '');
    return invoices.filter((number) => printed.includes(number));
  });
  const isPaid = (number: string) => reply.toUpperCase().includes(number);
  return action === 'invoice_payment' && named.some(isPaid) ? named.filter((number) => !isPaid(number)) : [];
}

/** "…, imetoka petty cash Dar", "kutoka salary account", "tulilipa cash petty cash Dar" */
const LEADS_TO_ACCOUNT = new RegExp(
  wrapped`
    [\s,;]*(?:
      \b(?:
        pesa|hela|fedha|cash|(?:tu|ni)(?:me|li)(?:sha)?(?:i|zi)?lipi?a|(?:i|zi|ya)(?:me|li)(?:sha)?lipwa(?: na)?|
        (?:i|zi)?(?:me)?toka|kutoka|[yz]ote|from|we|paid|it|all|in full|by|kwa|kwenye|benki?|bank|akaunti|account|ya|out|
        of|the|our
      )\b\s*
    )*$
  `,
  'i',
);
const CURRENCY = /(?:\b(?:ya|kwa|in|of)\s+)?\b(?:dola|dollars?|usd|shilingi|tzs)\b/gi;

/** What words say that money was for: neither the account that has paid, nor when or how much it was. */
export function purposeSaid(said: string, { account }: PartyNames): string {
  const [place] = namePlacesIn(said, account).toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const rest = place ? `${said.slice(0, place.from).replace(LEADS_TO_ACCOUNT, '')} ${said.slice(place.to)}` : said;
  const amounts = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  const words = amounts.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), rest);
  return purposeIn(withoutDays(words.replace(CURRENCY, ' ')).replace(/^[^\p{L}\d]+/u, ''));
}

/** "Imelipwa kwa balance yao" says what has paid a cost, and not what it is called: the other words, and whether it does. */
export function withoutFunds(
  { items, isFromFunds }: SlipBatchDraft,
  said: string,
  names: PartyNames,
): { readonly rest: string; readonly isFromFunds?: true } {
  const supplier = supplierPaid(items, names);
  const rest = supplier ? withFundsNamed(said, supplier, '') : said;
  return { rest, isFromFunds: rest !== said || isFromFunds || undefined };
}
