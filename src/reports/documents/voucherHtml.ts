import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { singleLineHtml } from '@/reports/writers/htmlText';
import { factTableHtml } from './documentHtml';
import type { VoucherPage } from './voucherPage';

interface VoucherLayout {
  /** Repeats the company's name at the bottom. */
  readonly footer?: boolean;
}

/** Builds a voucher as a one-page HTML document, ready to print. */
export function buildVoucherHtml(
  { documentType, title, amountLabel, amount, lines, pictureUri }: VoucherPage,
  logoDataUri: string | null | undefined,
  { footer }: VoucherLayout = {},
): string {
  const picture =
    pictureUri && `<p class="proof"><img src="${singleLineHtml(pictureUri.replaceAll('"', ''))}" alt=""></p>`;
  return [
    '<!DOCTYPE html><html><head><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    `<style>${STYLES}</style></head><body><main><header>`,
    logoDataUri && `<img src="${logoDataUri}" alt="">`,
    `<div>${HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</div></header>`,
    `<p class="type">${singleLineHtml(documentType)}</p><h1>${singleLineHtml(title)}</h1>`,
    `<p class="amount-label">${singleLineHtml(amountLabel)}</p><p class="amount">${singleLineHtml(amount)}</p>`,
    factTableHtml(lines),
    picture,
    footer && `<footer>${HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</footer>`,
    '</main></body></html>',
  ]
    .filter(Boolean)
    .join('');
}

const STYLES = `
  :root { color-scheme: light; -webkit-print-color-adjust: exact; print-color-adjust: exact }
  body { margin: 0; padding: 24px 12px; font: 14px system-ui, -apple-system, Roboto, sans-serif; color: #0f172a; background: #f1f5f9 }
  main {
    box-sizing: border-box; max-width: 440px; margin: 0 auto; overflow: hidden; break-inside: avoid;
    border: 1px solid #e2e8f0; border-radius: 16px; background: #fff; box-shadow: 0 8px 24px rgb(15 23 42 / 0.08);
  }
  header { padding: 20px 24px 14px; border-bottom: 1px solid #e2e8f0; background: linear-gradient(#f8fafc, #fff); text-align: center }
  header img { display: block; max-width: 220px; max-height: 52px; margin: 0 auto 8px }
  header div { font-size: 13px; font-weight: 700; letter-spacing: 0.06em }
  p, h1 { margin: 0 24px; text-align: center; overflow-wrap: anywhere }
  .type { margin-top: 18px }
  .type, .amount-label { font-size: 11px; font-weight: 600; letter-spacing: 0.08em; text-transform: uppercase; color: #64748b }
  h1 { margin-top: 4px; font-size: 20px; font-weight: 700 }
  .amount-label { margin-top: 18px }
  .amount { margin-top: 2px; font-size: 28px; font-weight: 800 }
  table { width: calc(100% - 48px); margin: 18px 24px 20px; border-collapse: collapse; table-layout: fixed }
  tr { border-top: 1px solid #e2e8f0; break-inside: avoid }
  th, td { padding: 9px 0; vertical-align: top; line-height: 1.4; overflow-wrap: anywhere }
  th { width: 42%; font-weight: 400; text-align: left; color: #64748b }
  td { font-weight: 700; text-align: right }
  .proof { margin-bottom: 20px }
  .proof img { max-width: 100%; max-height: 240px; border: 1px solid #e2e8f0; border-radius: 8px }
  footer { margin: 0 24px; padding: 12px 0 16px; border-top: 1px solid #e2e8f0; font-size: 11px; text-align: center; color: #94a3b8 }
`;
