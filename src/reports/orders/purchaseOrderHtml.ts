/*
 * Builds the purchase order as an HTML document, along with its share title, file name and printed
 * page footer. The page is put together in reading order: brand header, order facts, items and
 * total, then a closing part that depends on the audience. The field readers return plain text, so
 * escaping happens here, at the point where the text enters the HTML. The layout and the styles
 * travel separately to documentHtml, which wraps them around the content.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { documentHtml } from '@/reports/documents/documentHtml';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { escapeHtml } from '@/reports/writers/htmlText';
import type { PageLayout } from '@/reports/writers/pageLayout';
import { brandHeaderHtml } from '@/reports/writers/reportHtml';
import {
  formatOrderAmount,
  formatPurchaseOrderLongDate,
  getPurchaseOrderLineRows,
  isPurchaseForCustomerOrder,
  MISSING_VALUE,
  orderNumber,
  type PurchaseOrderAudience,
  purchaseOrderPaymentRows,
  purchaseOrderTypeLabel,
  readOrderCurrency,
  readOrderCustomer,
  readOrderSupplier,
  readOrderTruck,
} from './purchaseOrderFields';

export function purchaseOrderPdfShareTitle(order: JsonRecord, audience: PurchaseOrderAudience): string {
  return `HARBO Purchase Order ${orderNumber(order) || 'order'} (${copyName(audience)})`;
}

export function purchaseOrderPdfFileSlug(order: JsonRecord, audience: PurchaseOrderAudience): string {
  // An order without a number still gets a usable name, such as
  // "HARBO_Purchase_Order_order_Supplier".
  return `HARBO_Purchase_Order_${orderNumber(order) || 'order'}_${copyName(audience)}`;
}

function copyName(audience: PurchaseOrderAudience): string {
  // The share title, the file name and the badge on the page take their wording from here, so they
  // change together.
  return audience === 'supplier' ? 'Supplier' : 'Internal';
}

/** Every page names the company and the order, in case sheets get mixed up. */
export function purchaseOrderPageLayout(order: JsonRecord): PageLayout {
  // The number isn't HTML-escaped here, because the footer text ends up in a CSS content string,
  // where HTML entities would be printed as they are.
  return {
    margins: { top: 16, right: 14, bottom: 18, left: 14 },
    footer: { left: HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME, right: `${orderNumber(order) || MISSING_VALUE}  /  ` },
  };
}

/**
 * The audience decides only the part after the total. That choice keeps the customer, the truck,
 * the charges and the payments off the supplier's copy, so a new internal fact belongs in
 * detailLines or paymentBlock and not among the parts that both copies share.
 */
export function buildPurchaseOrderHtml(
  order: JsonRecord,
  audience: PurchaseOrderAudience,
  logoDataUri: string | null,
): string {
  // Holds the plain number. The content below escapes it wherever it is used, while the title is
  // passed on as it is.
  const number = orderNumber(order) || MISSING_VALUE;
  const currency = readOrderCurrency(order);
  // The entries are joined without a separator, and some are not complete by themselves: the
  // parties section opens in the supplier entry and closes in the currency entry, so those three
  // must stay together and in order.
  const content = [
    brandHeaderHtml(logoDataUri),
    `<p class="copy"><span>${copyName(audience)} Copy</span></p><h1>Purchase Order</h1>`,
    `<p class="number">${escapeHtml(number)}</p>`,
    `<p class="date">${escapeHtml(formatPurchaseOrderLongDate(order.order_date))}</p>`,
    `<section class="parties"><div><h2>Supplier</h2><p class="party">${escapeHtml(readOrderSupplier(order) || MISSING_VALUE)}</p></div>`,
    `<div><h2>Order details</h2><p class="party">${escapeHtml(purchaseOrderTypeLabel(order))}</p>`,
    `<p>Currency ${escapeHtml(currency)}</p></div></section>`,
    `<h2>Order items</h2>${itemTable(order, currency)}`,
    `<section class="total"><span>Total Order Value</span><b>${money(order.total_order_price, currency)}</b></section>`,
    audience === 'supplier' ? instructions(order) : detailLines(order, currency) + paymentBlock(order, currency),
    `<footer>${HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME} · ${escapeHtml(number)}</footer>`,
  ];
  return documentHtml({
    title: `Purchase Order ${number}`,
    layout: purchaseOrderPageLayout(order),
    styles: STYLES,
    content: content.join(''),
  });
}

/**
 * Returns text that is already escaped, currency included, since the currency comes from the
 * order. Escaping it again would show entities to the reader.
 */
function money(value: unknown, currency: string): string {
  return escapeHtml(formatOrderAmount(value, currency) || MISSING_VALUE);
}

function itemTable(order: JsonRecord, currency: string): string {
  // The line number goes in without escaping because it is made from the row's index and not from
  // the order.
  const rows = getPurchaseOrderLineRows(order).map(({ no, description, qty, unitPrice, lineTotal }) => {
    // Follows the order of the last three column headings.
    const figures = [qty, unitPrice, lineTotal].map((text) => `<td class="figure">${escapeHtml(text)}</td>`);
    return `<tr><td>${no}</td><td>${escapeHtml(description)}</td>${figures.join('')}</tr>`;
  });
  // The currency stands once in the headings, so the cells hold bare numbers.
  const unit = escapeHtml(currency);
  // Without rows the joined text is empty, and a single cell across the five columns says so.
  return `<table class="items"><thead><tr><th>No.</th><th>Description</th><th class="figure">Qty</th>
    <th class="figure">Unit Price (${unit})</th><th class="figure">Line Total (${unit})</th></tr></thead>
    <tbody>${rows.join('') || '<tr><td colspan="5" class="none">No line items</td></tr>'}</tbody></table>`;
}

function instructions(order: JsonRecord): string {
  // A blank description gives empty text, so the supplier sees no empty box. The internal copy
  // shows the same field under "Description".
  const text = fieldText(order.description);
  return text && `<section class="note"><h2>Instructions for supplier</h2><p>${escapeHtml(text)}</p></section>`;
}

function detailLines(order: JsonRecord, currency: string): string {
  // Charges and customer notes are left out for other order types, even if the record has them.
  const charges = isPurchaseForCustomerOrder(order)
    ? [
        ['Customer charge', formatOrderAmount(order.customer_charge, currency)],
        ['Service charge', formatOrderAmount(order.service_charge, currency)],
        ['Customer notes', fieldText(order.customer_notes)],
      ]
    : [];
  // A line without a value becomes empty text and disappears. That is why the charges call
  // formatOrderAmount directly: money would return a dash, and the line would stay.
  const lines = [
    ['Customer', readOrderCustomer(order)],
    ['Truck', readOrderTruck(order)],
    ...charges,
    ['Description', fieldText(order.description)],
  ].map(([label, value]) => value && `<div><dt>${label}</dt><dd>${escapeHtml(value)}</dd></div>`);
  // Without this test an order with none of these facts would show an empty bordered box.
  return lines.some(Boolean) ? `<dl class="note">${lines.join('')}</dl>` : '';
}

function paymentBlock(order: JsonRecord, currency: string): string {
  // The values are escaped here, before the map puts them into the tiles. Unlike the detail lines,
  // a tile stays and shows a dash if its value is missing.
  const tiles = [
    ['Paid', money(order.paid_amount, currency)],
    ['Outstanding', money(order.unpaid_amount, currency)],
    ['Payment status', escapeHtml(fieldText(order.payment_status) || MISSING_VALUE)],
  ].map(([label, value]) => `<div><span>${label}</span><b>${value}</b></div>`);
  // Fills the references and notes that purchaseOrderPaymentRows leaves empty. The amounts here
  // are in shillings, while the tiles above use the order's currency, so a dollar order can show
  // "USD 1,000" paid and "TZS 1,000" in the history.
  const rows = purchaseOrderPaymentRows(order).map(
    (cells) => `<tr>${cells.map((text) => `<td>${escapeHtml(text || MISSING_VALUE)}</td>`).join('')}</tr>`,
  );
  return `<section class="payments"><div class="tiles">${tiles.join('')}</div><h2>Payment history</h2>
    <table><thead><tr><th>Date</th><th>Amount</th><th>Reference</th><th>Note</th></tr></thead>
    <tbody>${rows.join('') || '<tr><td colspan="4" class="none">No payments recorded</td></tr>'}</tbody></table></section>`;
}

/**
 * The functions above read this constant only when they are called, so it can stand below them. In
 * print the footer element is hidden, because the page layout brings its own footer with the same
 * company and number. The pre-line rule keeps the line breaks typed into descriptions and notes,
 * which HTML would otherwise fold into spaces.
 */
const STYLES = `
  body { max-width: 720px }
  header { padding-bottom: 12px; border-bottom: 2px solid #0f7490 }
  h1 { margin-top: 10px; font-size: 24px; font-weight: 700 }
  h2 { margin: 20px 0 6px; font-size: 10px; letter-spacing: 0.08em; text-transform: uppercase; color: #64748b; break-after: avoid }
  .copy { margin-top: 14px }
  .copy span { display: inline-block; padding: 3px 10px; border-radius: 10px; background: #e0f2f7; font-size: 10px; font-weight: 700; color: #0f5f75 }
  .number { font-size: 15px; font-weight: 700 }
  .date, .parties p { color: #475569 }
  .parties { display: flex; gap: 32px }
  .parties div { flex: 1 }
  .parties .party { font-size: 14px; font-weight: 700; color: #0f172a }
  th { border-bottom: 1px solid #94a3b8; background: #f1f5f9; font-size: 10px; color: #475569 }
  th, td { padding: 7px 8px }
  td { border-bottom: 1px solid #e2e8f0 }
  .figure { text-align: right; font-variant-numeric: tabular-nums; white-space: nowrap }
  .none { padding: 16px; text-align: center; color: #64748b }
  .total {
    display: flex; justify-content: space-between; align-items: baseline; gap: 24px; width: 320px; max-width: 100%;
    margin: 16px 0 0 auto; padding: 12px 14px; border-radius: 8px; background: #f1f5f9; break-inside: avoid;
  }
  .total b { font-size: 17px; font-weight: 700; white-space: nowrap }
  .note { margin: 20px 0 0; padding: 12px 14px; border: 1px solid #e2e8f0; border-radius: 8px; break-inside: avoid }
  .note h2 { margin-top: 0 }
  .note p, dd { white-space: pre-line; overflow-wrap: anywhere }
  dl div { display: flex; gap: 16px; padding: 3px 0 }
  dt { width: 120px; flex-shrink: 0; color: #64748b }
  dd { margin: 0 }
  .payments { margin-top: 20px; break-inside: avoid }
  .tiles { display: flex; gap: 10px }
  .tiles div { flex: 1; padding: 10px 12px; border: 1px solid #e2e8f0; border-radius: 8px }
  .tiles span { display: block; font-size: 10px; color: #64748b }
  .tiles b { font-size: 14px; font-weight: 700 }
  footer { margin-top: 28px; font-size: 10px; text-align: center; color: #64748b }
  @media print { footer { display: none } }
`;
