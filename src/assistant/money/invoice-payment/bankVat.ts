import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import type { InvoicePaymentDraft } from './paymentDraft';

/** Invoices in shillings are recorded without VAT, but customers' bank payments include it. */
export const TZS_INVOICE_VAT_RATE = INVOICE_EXPORT_VAT_RATE;
export const TZS_INVOICE_VAT_MULTIPLIER = 1 + TZS_INVOICE_VAT_RATE;

const UNPAID = fieldList('unpaid_amount', 'balance');
const CURRENCY = fieldList('invoice_type', 'currency');
const LONGEST_DESCRIPTION = 500;
/** Amounts that differ by less than this count as equal. */
const TOLERANCE = { shillings: 500, share: 0.02 };

export interface NetAmount {
  readonly net: number;
  readonly usedVatNet: boolean;
  readonly gross: number;
}

export function grossBankAmountFromTzsInvoiceNet(net: number): number {
  return Math.round(Math.abs(net) * TZS_INVOICE_VAT_MULTIPLIER);
}

export function netInvoiceAmountFromBankGross(amount: number): NetAmount {
  const gross = Math.round(Math.abs(amount));
  return { net: Math.round(gross / TZS_INVOICE_VAT_MULTIPLIER), usedVatNet: gross > 0, gross };
}

export function formatTzsVatRuleShort(): string {
  return 'Invoice TZS = bila VAT (net). Benk = na VAT pamoja (×1.18). Hii ni kawaida — si kosa.';
}

export function formatTzsVatPairExplainer(bankGross: number, invoiceNet: number): string {
  const [gross, net, vat] = [bankGross, invoiceNet, bankGross - invoiceNet].map((amount) => formatMoneyWhole(amount));
  return `${formatTzsVatRuleShort()} Benk ${gross} (gross) = invoice ${net} (net) + VAT ${vat}.`;
}

/** A possible explanation for a line on the bank statement that matches no record. */
export function suggestVatGapForUnmatchedBank(amount: number): string | null {
  const { net, usedVatNet, gross } = netInvoiceAmountFromBankGross(amount);
  if (!usedVatNet) return null;
  return `Inaweza kuwa malipo ya invoice ${formatMoneyWhole(net)} (bila VAT) — benk imeonyesha gross ${formatMoneyWhole(gross)} (×1.18).`;
}

export interface VatAdjustment {
  readonly draft: InvoicePaymentDraft;
  readonly vatNote?: string;
}

/**
 * Records a bank payment without VAT if it equals the invoice's balance plus VAT. Pass the amount as typed: otherwise
 * VAT is subtracted twice.
 */
export function applyTzsVatToInvoicePaymentDraft(
  draft: InvoicePaymentDraft,
  invoice: JsonRecord | null | undefined,
): VatAdjustment {
  const { paymentType, amount = 0, description = '' } = draft;
  const unpaid = parseMoneyDigitsOnly(firstPresent(invoice, UNPAID));
  const isInDollars = /usd/i.test(firstPresentText(invoice, CURRENCY));
  const { net, gross } = netInvoiceAmountFromBankGross(amount);
  const isNear = Math.abs(unpaid - net) <= Math.max(TOLERANCE.shillings, TOLERANCE.share * unpaid);
  if (paymentType !== 'bank' || amount <= 0 || unpaid <= 0 || isInDollars || !isNear || amount === unpaid) {
    return { draft };
  }
  const remark = `TZS net (benk gross ${gross})`;
  return {
    draft: {
      ...draft,
      amount: unpaid,
      netOfVat: unpaid,
      description: [description, remark].filter(Boolean).join(' — ').slice(0, LONGEST_DESCRIPTION),
    },
    vatNote: formatTzsVatPairExplainer(gross, unpaid),
  };
}
