import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import { documentHtml, factTableHtml } from '@/reports/documents/documentHtml';
import type { ReportPictureRow } from '@/reports/sharing/pictureLines';
import { singleLineHtml } from '@/reports/writers/htmlText';
import { READABLE_MARGINS } from '@/reports/writers/pageLayout';

import type { InvoicePdfBankDetails } from './invoicePdfBank';
import type { ProfessionalInvoiceModel } from './invoicePdfModel';

export const INVOICE_PAGE_LAYOUT = { margins: READABLE_MARGINS };

export function buildProfessionalInvoiceHtml(invoice: ProfessionalInvoiceModel): string {
  const { fromName, fromAddress, fromPhone, customerName, customerLocation, bankDetails } = invoice;
  const content = [
    '<h1>INVOICE</h1>',
    `<section class="head"><div class="issuer"><h2>${singleLineHtml(fromName.toUpperCase())}</h2>`,
    `${paragraph(fromAddress)}${paragraph(fromPhone)}</div><div class="numbers">`,
    factTableHtml([
      { label: 'Invoice No.', value: invoice.invoiceNumber },
      ...taxIds(invoice.fromTin, invoice.fromVrn),
    ]),
    '</div></section>',
    `<section class="box"><p class="caption">Bill To</p><h2>${singleLineHtml(customerName)}</h2>`,
    `${paragraph(customerLocation)}${factTableHtml(taxIds(invoice.customerTin, invoice.customerVrn))}</section>`,
    `<p class="date">Date: ${singleLineHtml(invoice.invoiceDate)}</p>`,
    particularsTable(invoice),
    `<p class="truck">TRUCK: ${singleLineHtml(invoice.truckDisplay)}</p>`,
    bankDetails && bankDetailsHtml(bankDetails),
    `<section class="total"><p>Total</p><b>${singleLineHtml(invoice.totalPrimary)}</b>`,
    `${paragraph(invoice.totalSecondary)}</section>`,
  ];
  return documentHtml({
    title: `Invoice ${invoice.invoiceNumber}`,
    layout: INVOICE_PAGE_LAYOUT,
    styles: STYLES,
    content: content.filter(Boolean).join(''),
  });
}

function paragraph(text: string): string {
  return text && `<p>${singleLineHtml(text)}</p>`;
}

function taxIds(tin: string, vrn: string): readonly ReportPictureRow[] {
  return [
    { label: 'TIN', value: tin || '--' },
    { label: 'VRN', value: vrn || '--' },
  ];
}

function particularsTable(invoice: ProfessionalInvoiceModel): string {
  const { invoiceType, amountHeader, particulars, quantity, lineAmountPrimary, lineAmountSecondary, vat } = invoice;
  // VAT is always in TZS, so in a USD invoice its amounts need the currency's name.
  const shillings = invoiceType === 'usd' ? formatMoneyWhole : formatWhole;
  const sum = (label: string, amount: number) =>
    `<tr class="sum"><td colspan="2">${label}</td><td class="figure">${shillings(amount)}</td></tr>`;
  const vatRows = vat
    ? sum('Subtotal (TZS)', vat.base) + sum(`VAT ${Math.round(INVOICE_EXPORT_VAT_RATE * 100)}%`, vat.amount)
    : '';
  return `<table class="items"><thead><tr><th>Particulars</th><th class="quantity">Qty</th>
    <th class="figure">${amountHeader}</th></tr></thead><tbody><tr><td><b>1</b> ${singleLineHtml(particulars)}</td>
    <td class="quantity">${singleLineHtml(quantity)}</td>
    <td class="figure"><b>${singleLineHtml(lineAmountPrimary)}</b>${paragraph(lineAmountSecondary)}</td></tr>
    ${vatRows}</tbody></table>`;
}

function bankDetailsHtml(bank: InvoicePdfBankDetails): string {
  const rows = [
    { label: 'Bank', value: bank.bankName },
    { label: 'Account name', value: bank.accountName },
    { label: 'Account no.', value: bank.accountNumber },
    { label: 'Branch', value: bank.branchName },
    { label: 'Branch code', value: bank.branchCode },
    { label: 'SWIFT/BIC', value: bank.swiftBic },
    { label: 'IBAN', value: bank.iban },
    { label: 'Currency', value: bank.currency },
  ];
  const filled = factTableHtml(rows.filter(({ value }) => value));
  return `<section class="box bank"><p class="caption">Payment Details</p>${filled}</section>`;
}

const STYLES = `
  body { max-width: 720px }
  h1 {
    padding-bottom: 10px; border-bottom: 2px solid #0b1c33; font-size: 22px; font-weight: 700;
    letter-spacing: 0.3em; text-indent: 0.3em; text-align: center; color: #0b1c33;
  }
  h2 { font-size: 14px; font-weight: 700 }
  section { break-inside: avoid }
  .head { display: flex; margin-top: 18px }
  .issuer { width: 58%; padding-right: 24px }
  .issuer h2 { margin-bottom: 2px; font-size: 15px }
  .numbers { width: 42% }
  .numbers td, .box td { font-weight: 600; overflow-wrap: anywhere }
  .numbers th { width: 90px }
  .numbers th, .box th { padding: 2px 8px 2px 0; font-weight: 400; color: #475569 }
  .numbers td, .box td { padding: 2px 0 }
  .box { margin-top: 18px; padding: 12px 14px; border: 1px solid #94a3b8; border-radius: 6px }
  .box th { width: 110px }
  .box table { margin-top: 6px }
  .caption { font-size: 11px; font-weight: 700; color: #475569 }
  .date { margin-top: 18px; font-weight: 600 }
  .items { margin-top: 8px; table-layout: fixed }
  .items th { width: 58%; padding: 8px 10px; background: #0b1c33; color: #fff }
  .items th.quantity { width: 12% }
  .items th.figure { width: 30% }
  .items td { padding: 10px; border-bottom: 1px solid #cbd5e1 }
  .items td b { margin-right: 6px }
  .items .figure { text-align: right; font-variant-numeric: tabular-nums }
  .items .figure b { margin-right: 0; font-size: 14px }
  .items .figure p { font-size: 10px; color: #475569 }
  .items .quantity { text-align: center }
  .items .sum td { padding: 6px 10px; text-align: right; color: #334155 }
  .truck { margin-top: 12px; font-weight: 700 }
  .total { width: 280px; margin: 24px 0 0 auto; padding: 12px 14px; border: 1px solid #94a3b8; border-radius: 6px; text-align: right }
  .total p:first-child { font-size: 12px; font-weight: 700; color: #0b1c33 }
  .total b { font-size: 20px; font-weight: 800; white-space: nowrap }
  .total p { color: #475569 }
`;
