import type { ReportPictureRow } from '@/reports/sharing/pictureLines';
import { escapeHtml, singleLineHtml } from '@/reports/writers/htmlText';
import { type PageLayout, pageLayoutCss } from '@/reports/writers/pageLayout';

interface DocumentParts {
  readonly title: string;
  readonly layout: PageLayout;
  /** Size and orientation of the paper, as CSS writes them: "A4 landscape". */
  readonly paper?: string;
  readonly styles: string;
  /** HTML with escaped values. */
  readonly content: string;
}

/** Page template for the company's printed documents. Vouchers have their own, smaller one. */
export function documentHtml({ title, layout, paper, styles, content }: DocumentParts): string {
  return `<!DOCTYPE html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>${escapeHtml(title)}</title>
<style>${pageLayoutCss(layout, paper)}${DOCUMENT_STYLES}${styles}</style></head><body>${content}</body></html>`;
}

/** A table with one fact per row, and its label on the left. */
export function factTableHtml(facts: readonly ReportPictureRow[]): string {
  const rows = facts.map(
    ({ label, value }) => `<tr><th scope="row">${singleLineHtml(label)}</th><td>${singleLineHtml(value)}</td></tr>`,
  );
  return `<table>${rows.join('')}</table>`;
}

const DOCUMENT_STYLES = `
  :root { color-scheme: light; -webkit-print-color-adjust: exact; print-color-adjust: exact }
  * { box-sizing: border-box }
  body { margin: 0 auto; font: 12px/1.45 system-ui, -apple-system, Roboto, sans-serif; color: #0f172a }
  header { text-align: center }
  header img { display: block; max-width: 240px; max-height: 56px; margin: 0 auto 6px }
  header div { font-size: 14px; font-weight: 700; letter-spacing: 0.06em; text-transform: uppercase }
  h1, h2, p { margin: 0 }
  table { width: 100%; border-collapse: collapse }
  th { font-weight: 600; text-align: left }
  th, td { vertical-align: top; overflow-wrap: break-word }
  tr { break-inside: avoid }
`;
